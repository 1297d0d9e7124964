/*
 * Buys, gives and asks for offers in the arcade through a test peer, with tables from the test
 * pack. Give puts diamonds on the player's ledger, Buy and Send make the requests, and Reason
 * turns the reply's code into the name the server's table has for it, so an empty text means
 * success. What was really paid and received is then read from the stored state, not from the
 * reply. Limits by day are tested by moving the town's clock.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The Grand Arcade with the game's own tables.</summary>
public sealed class MallTests : IDisposable
{
    /// <summary>
    /// The label is the page an offer is bought from. An offer can stand on more than one, and
    /// buying it from a page it isn't on is refused.
    /// </summary>
    private const int ForYou = 0, Outfits = 1, Packs = 2, Drawings = 3, Deals = 4, Animals = 5;
    private const int BellTicket = 124002012;
    private const int Rowan = 201001000;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public MallTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
    }

    /// <summary>
    /// The cost is for the whole count: four of offer 3 at 10 diamonds make 40. Offer 2001 costs
    /// 130 apiece on either page, and 4013 is free but still delivered.
    /// </summary>
    [Theory]
    [InlineData(3, ForYou, 4, 40, 124002011)]
    [InlineData(2001, Packs, 2, 260, 111120100)]
    [InlineData(2001, ForYou, 1, 130, 111120100)]
    [InlineData(3001, Drawings, 1, 30, 122051100)]
    [InlineData(4007, Deals, 2, 240, BellTicket)]
    [InlineData(4013, Deals, 1, 0, 111140100)]
    public void Things_cost_what_their_offer_says(int id, int label, int count, int cost, int thing)
    {
        Give(1000);
        Assert.Equal("", Buy(id, label, count));
        Assert.Equal((1000 - cost, count), (Count(Thing.Diamonds), Count(thing)));
    }

    [Fact]
    public void Outfits_are_worn_and_mounts_join_at_once_and_nobody_pays_twice()
    {
        Give(2000);
        Assert.Equal((0, 0), (Offer(1001, ForYou, "have"), Offer(5004, Animals, "have")));
        Assert.Equal("", Buy(1001, Outfits));
        Assert.Equal("", Buy(5004, ForYou));
        Assert.Equal(901001020, town.Stored<Roster>(player).Heroes[Rowan].Outfit);
        Assert.Equal([601000400], town.Stored<Stables>(player).Owned);
        Assert.Equal((1, 1), (Offer(1001, Outfits, "have"), Offer(5004, Animals, "have")));
        // The second try goes through the other page each time, so ownership has to be checked by
        // the thing and not by where it was bought.
        Assert.Equal(("outfit_known", "already_taken"), (Buy(1001, ForYou), Buy(5004, Animals)));
        town.Kill();
        // 900 diamonds went for the outfit and the mount together. The refused tries took nothing,
        // and the numbers still hold after Kill.
        Assert.Equal((1100, 1), (Count(Thing.Diamonds), town.Stored<Stables>(player).Owned.Count));
    }

    [Fact]
    public void Friends_are_given_outfits_and_close_ones_give_one_back()
    {
        const int friend = 902, outfit = 1001;
        Give(2000);
        Assert.Equal("not_found", Send(Ask.GiveInMall, outfit, friend));
        town.Server.Do(player, static turn => Friends.Befriend(turn, friend));
        // An outfit can be given to a friend, a mount can't, even from its own page.
        Assert.Equal("wrong_choice", Send(Ask.GiveInMall, 5004, friend, Animals));
        Assert.Equal(("", "friend_has_it"), (Send(Ask.GiveInMall, outfit, friend), Send(Ask.GiveInMall, outfit, friend)));
        // One gift of 600 was paid for. The refused second one took no diamonds.
        Assert.Equal((1400, 15), (Count(Thing.Diamonds), town.Stored<Bonds>(player).Friends[friend].Closeness));

        // Who hardly knows the player says no, and doesn't like to be asked each day.
        Assert.Equal(("", "asked_lately"), (Send(Ask.AskInMall, outfit, friend), Send(Ask.AskInMall, outfit, friend)));
        // Asking succeeded as a request, yet brought no outfit: the friend was not close enough.
        Assert.Equal(0, Offer(outfit, Outfits, "have"));
        town.Clock.Now += TimeSpan.FromDays(7);
        // Closeness is raised by hand to 60, and the week has to pass as well, or the answer would
        // be asked_lately again.
        town.Server.Do(player, static turn => turn.Of<Bonds>().Friends[friend].Closeness = 60);
        Assert.Equal("", Send(Ask.AskInMall, outfit, friend));
        Assert.Equal((1400, 901001020), (Count(Thing.Diamonds), town.Stored<Roster>(player).Heroes[Rowan].Outfit));
        town.Clock.Now += TimeSpan.FromDays(7);
        // Another week has passed, so the refusal comes from owning the outfit and not from having
        // asked too soon.
        Assert.Equal("outfit_known", Send(Ask.AskInMall, outfit, friend));
    }

    private string Send(int request, int id, int friend, int label = Outfits) =>
        Reason(peer.Ask(request, $$"""{"id":{{id}},"label":{{label}},"friendId":{{friend}}}"""));

    [Fact]
    public void What_is_sold_only_so_often_comes_back_after_its_days()
    {
        Give(1000);
        // Three at once are more than the limit of two, and the refusal must not use up any of it.
        Assert.Equal("sold_out", Buy(4007, Deals, 3));
        Assert.Equal("", Buy(4007, Deals));
        town.Clock.Now += TimeSpan.FromDays(6);
        Assert.Equal("", Buy(4007, Deals));
        Assert.Equal("sold_out", Buy(4007, Deals));
        Assert.Equal((2, 0), (Offer(4007, Deals, "bought_amount"), Offer(4007, Deals, "isRetain")));
        // Seven days after the first purchase but only one after the second, both are forgotten.
        // The count starts over as a whole; purchases don't expire one by one.
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((0, 1), (Offer(4007, Deals, "bought_amount"), Offer(4007, Deals, "isRetain")));
        Assert.Equal("", Buy(4007, Deals, 2));
        // Four tickets at 120 make 480, which leaves 520.
        Assert.Equal((520, 4), (Count(Thing.Diamonds), Count(BellTicket)));
    }

    /// <summary>
    /// The lowest int is tried on a free offer, where no lack of diamonds could stop it. Offers 3
    /// and 3001 exist but not on the page named, and 5012 costs more than the 2000 given.
    /// </summary>
    [Theory]
    [InlineData(3, ForYou, 0, "wrong_amount")]
    [InlineData(3, ForYou, -5, "wrong_amount")]
    [InlineData(3, ForYou, 100, "wrong_amount")]
    [InlineData(4013, Deals, int.MinValue, "wrong_amount")]
    [InlineData(5004, Animals, 2, "wrong_amount")]
    [InlineData(3, Packs, 1, "offer_over")]
    [InlineData(3001, ForYou, 1, "offer_over")]
    [InlineData(3, -1, 1, "offer_over")]
    [InlineData(77777, ForYou, 1, "not_found")]
    [InlineData(1002, Outfits, 1, "hero_missing")]
    [InlineData(5012, Animals, 1, "not_enough_diamonds")]
    public void Whoever_is_refused_has_paid_nothing_and_got_nothing(int id, int label, int count, string reason)
    {
        Give(2000);
        // Copied to an array first, so that the comparison is with the things as they were before
        // the request.
        var before = town.Stored<Belongings>(player).Things.ToArray();
        Assert.Equal(reason, Buy(id, label, count));
        Assert.Equal(before, town.Stored<Belongings>(player).Things);
        Assert.Empty(town.Stored<Stables>(player).Owned);
    }

    [Fact]
    public void Energy_costs_more_each_time_and_is_sold_three_times_a_day()
    {
        Give(1000);
        var energy = (int)peer.Ask(1003)["thew"]!;
        // The price rises by 60 each time: 60, 120, then 180, which takes 1000 down to 640.
        foreach (var left in (int[])[940, 820, 640])
        {
            Assert.Equal("", Reason(peer.Ask(9476, """{"arg1":1,"arg2":1}""")));
            Assert.Equal((left, energy += 120), (Count(Thing.Diamonds), (int)peer.Ask(1003)["thew"]!));
        }

        Assert.Equal("no_tries_left", Reason(peer.Ask(9476, """{"arg1":1,"arg2":1}""")));
        // The tries are used up by now, but a bad choice is still named as such, so it is checked
        // before the tries are.
        Assert.Equal("wrong_choice", Reason(peer.Ask(9476, """{"arg1":1,"arg2":-3}""")));
        Assert.Equal("wrong_choice", Reason(peer.Ask(9476, """{"arg1":2,"arg2":1}""")));
        Assert.Equal(3, (int)peer.Ask(1003)["buyThew"]!);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)peer.Ask(1003)["buyThew"]!);
        Assert.Equal("", Reason(peer.Ask(9476, """{"arg1":1,"arg2":1}""")));
        // The new day brings back the first price as well as the tries: 640 - 60.
        Assert.Equal(580, Count(Thing.Diamonds));
    }

    public void Dispose() => town.Dispose();

    /// <summary>Says why not, or nothing.</summary>
    private string Buy(int id, int label, int count = 1) => Reason(peer.Ask(13061, $$"""{"id":{{id}},"label":{{label}},"count":{{count}},"index":1}"""));

    private string Reason(JsonNode reply) => (int)reply["ret"]! is not 0 and var code ? town.Server.Tables.Rows<Refused>("serverCode")[code].ServerName : "";

    /// <summary>
    /// Single also demands that the offer is on that page exactly once; otherwise the test fails
    /// here.
    /// </summary>
    private int Offer(int id, int label, string key) =>
        (int)peer.Ask(13060, $$"""{"label":{{label}}}""")["goods"]!.AsArray().Single(offer => (int)offer!["id"]! == id)![key]!;

    private int Count(int thing) => (int)town.Stored<Belongings>(player).Things.GetValueOrDefault(thing);

    private void Give(int diamonds) => town.Server.Do(player, turn => turn.Ledger.Give(Thing.Diamonds, diamonds));

    private sealed record Refused(string ServerName);
}
