/*
 * Buys goods, renews counters and changes currencies in a town that runs on the full tables, then
 * compares the answers with what the player owns in the store. Since the goods aren't known
 * beforehand, a test first looks at a counter and takes ids, prices and times from that answer.
 * Things are handed out straight through the ledger, so each test sets exactly what the player can
 * afford. Refusals are checked together with the counts, to show that nothing was taken.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>Counters and exchanges with the game's own tables.</summary>
public sealed class CornerShopTests : IDisposable
{
    private const int General = 1;
    private const int Guild = 6;
    private const int HighLevel = 600;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public CornerShopTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        Give((Thing.AccountExperience, HighLevel));
    }

    [Fact]
    public void A_good_is_sold_once_at_the_price_that_was_shown()
    {
        var shown = Look(General);
        // A good with "vt" 2 is paid for in diamonds, as the refusal below confirms; other goods
        // would make the counts at the end meaningless.
        var good = shown["item"]!.AsArray().First(static good => (int)good!["vt"]! == 2)!;
        // The sale is a factor on the price, and the cast cuts off any fraction. The diamonds that
        // are left at the end must match this to the last one.
        var price = (int)((float)shown["sale"]! * (int)good["v"]!);
        Assert.Equal("not_enough_diamonds", Buy(good));
        // Twice the price is given so that the second purchase fails because the good is sold out
        // and not for want of diamonds.
        Give((Thing.Diamonds, 2 * price));
        Assert.Equal("", Buy(good));
        Assert.Equal("sold_out", Buy(good));
        Assert.Equal((price, (int)good["at"]!), (Count(Thing.Diamonds), Count((int)good["id"]!)));
        // A good that is sold out stays on the counter with an amount of 0.
        Assert.Equal(0, (int)Look(General)["item"]!.AsArray().First(same => (int)same!["id"]! == (int)good["id"]!)!["at"]!);
    }

    [Fact]
    public void What_lies_on_another_counter_isnt_sold()
    {
        var good = Look(Guild)["item"]![0]!;
        Look(General);
        Give((Thing.GuildSeals, 1000), (Thing.Diamonds, 1000), (Thing.Gold, 100000));
        var offered = Look(General)["item"]!.AsArray().Select(static good => (int)good!["id"]!).ToArray();
        // The general counter may happen to offer the same id, and then a refusal can't be
        // expected. The guild seals must be untouched either way.
        if (!offered.Contains((int)good["id"]!))
            Assert.Equal("offer_over", Buy(good));
        Assert.Equal(1000, Count(Thing.GuildSeals));
    }

    [Fact]
    public void New_goods_come_in_time_or_for_their_price()
    {
        var first = Ids(Look(General));
        Assert.Equal(first, Ids(Refresh(price: 0)));
        Assert.NotEqual(0, (int)Refresh(price: 10)["ret"]!);
        Give((Thing.Diamonds, 100));
        // The player could pay, but the price sent isn't the one that is due, so it is refused and
        // the 100 diamonds stay whole.
        Assert.NotEqual(0, (int)Refresh(price: 1)["ret"]!);
        var paid = Refresh(price: 10);
        Assert.NotEqual(first, Ids(paid));
        Assert.Equal((1, 90), ((int)paid["bat"]!, Count(Thing.Diamonds)));
        // "gft" is the moment, in Unix seconds, from which new goods are free; the clock is set
        // exactly on it. The count of paid renewals then starts again at 0.
        town.Clock.Now = DateTimeOffset.FromUnixTimeSeconds((long)paid["gft"]!);
        var later = Refresh(price: 0);
        Assert.NotEqual(Ids(paid), Ids(later));
        Assert.Equal(0, (int)later["bat"]!);
    }

    [Fact]
    public void Diamonds_become_as_much_gold_as_was_said_and_only_so_often()
    {
        Give((Thing.Diamonds, 45));
        var counts = peer.Ask(9568);
        Assert.Equal((5, 0), ((int)counts["max"]!, (int)counts["bat"]!));
        var first = Change(1)["info"]![0]!;
        // The first change is free. Its gold is (4050 + 190) / 2 = 2120 times the factor that the
        // answer tells, so a factor of 2 would give 4240.
        Assert.Equal((0, (4050 + 10 * 19) / 2 * (int)first["times"]!), ((int)first["diamonds"]!, (int)first["golds"]!));
        var four = Change(4)["info"]!.AsArray();
        // The other four of the day cost 40 diamonds together, which leaves 5 of the 45.
        Assert.Equal((40, 5), (four.Sum(static one => (int)one!["diamonds"]!), Count(Thing.Diamonds)));
        Assert.Equal((int)first["golds"]! + four.Sum(static one => (int)one!["golds"]!), Count(Thing.Gold));
        Assert.NotEqual(0, (int)Change(1)["ret"]!);
        Assert.NotEqual(0, (int)Change(-1)["ret"]!);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)Change(1)["ret"]!);
    }

    /// <summary>
    /// The player begins with 60 red diamonds: 3 of them become 30 diamonds and leave 57, while 61,
    /// 0 and -2 are refused and change nothing.
    /// </summary>
    [Theory]
    [InlineData(3, 0, 57, 30)]
    [InlineData(61, 1, 60, 0)]
    [InlineData(0, 1, 60, 0)]
    [InlineData(-2, 1, 60, 0)]
    public void Red_diamonds_are_worth_ten(int count, int isRefused, int left, int diamonds)
    {
        Assert.Equal(isRefused, Math.Sign((int)peer.Ask(13392, $$"""{"ticket_num":{{count}}}""")["ret"]!));
        Assert.Equal((left, diamonds), (Count(Thing.RedDiamonds), Count(Thing.Diamonds)));
    }

    [Fact]
    public void Who_cant_pay_all_four_gets_none()
    {
        Give((Thing.Diamonds, 29));
        // The first change alone would have been free, but the four are settled as a whole, so not
        // even that one is made.
        Assert.NotEqual(0, (int)Change(4)["ret"]!);
        Assert.Equal((29, 0), (Count(Thing.Diamonds), Count(Thing.Gold)));
    }

    public void Dispose() => town.Dispose();

    private static int[] Ids(JsonNode told) => [.. told["item"]!.AsArray().Select(static good => (int)good!["id"]!)];

    private JsonNode Look(int counter) => peer.Ask(9477, $$"""{"arg1":{{counter}}}""");

    private JsonNode Refresh(int price) => peer.Ask(9479, $$"""{"arg1":{{General}},"v":{{price}}}""");

    private JsonNode Change(int count) => peer.Ask(9569, $$"""{"arg1":{{count}}}""");

    /// <summary>Says why not, or nothing.</summary>
    private string Buy(JsonNode good)
    {
        // The purchase always names counter 1, wherever the good was seen. The number that comes
        // back is looked up in the server's own table, so tests can compare names of reasons.
        var code = (int)peer.Ask(9478, $$"""{"arg1":1,"arg2":{{good["id"]}}}""")["ret"]!;
        return code == 0 ? "" : town.Server.Tables.Rows<Reason>("serverCode")[code].ServerName;
    }

    private int Count(int thing) => (int)town.Stored<Belongings>(player).Things.GetValueOrDefault(thing);

    private void Give(params (int Thing, long Count)[] things) => town.Server.Do(player, turn =>
    {
        foreach (var (thing, count) in things)
            turn.Ledger.Give(thing, count);
    });

    private sealed record Reason(string ServerName);
}
