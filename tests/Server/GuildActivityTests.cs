/*
 * Plays through what a guild shares: envelopes of gold, fruits, drinks and a guest. The
 * constructor puts the player into guild 10001 at noon, and the hours in the tests are counted
 * from there. Ok and Refused send a request and check its outcome, Later and the clock let time
 * pass, and Do edits stored state where chance or the neighbours would leave a result open.
 * Reconnect stands between an action and its check to show that the result was kept.
 */
using Harbour.Tests;
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>What a guild does together: envelopes, the tree, drinks, and its guest, each also after a restart.</summary>
public sealed class GuildActivityTests : TownTests
{
    private const int Quiet = 10001;
    private const int Coffee = 3;
    /// <summary>
    /// Labels of red points. GuildFlag follows the other two: lit while an envelope or fruit waits,
    /// out when the waiting envelope is opened. IsLit reads the newest message for a label and
    /// throws if none was heard.
    /// </summary>
    private const int GuildFlag = 30000000, EnvelopeFlag = 30020000, FruitFlag = 30030000;

    public GuildActivityTests() : base(new Town(pack: TestPack.Folder))
    {
        // Midday, when most are about.
        town.Clock.Now = new DateTimeOffset(2026, 6, 3, 12, 0, 0, TimeSpan.Zero);
        Do(static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 60_000);
            turn.Ledger.Give(Thing.Diamonds, 1000);
            turn.Ledger.Give(Thing.Gold, 100_000);
        });
        Ok(Ask.JoinGuild, $$"""{"arg1":{{Quiet}}}""");
        // Joining is answered after a moment; without this wait the tests would begin outside the
        // guild.
        Later(10);
    }

    [Fact]
    public void Neighbours_run_for_an_envelope_and_leave_the_player_a_share_for_an_hour()
    {
        Ok(Ask.HandOutEnvelope, """{"tId":1}""");
        Refused("limit_reached", Ask.HandOutEnvelope, """{"tId":1}""");
        Refused("wrong_choice", Ask.HandOutEnvelope, """{"tId":7}""");
        Assert.Equal([0, 1, 1, 1, 1, 1], Ok(Ask.EnvelopesLeft)["list"]!.AsArray().Select(static kind => (int)kind!["count"]!));
        Assert.Equal(95_000, Count(Thing.Gold));
        const int id = 1;

        // All others have come by, and one more than there are shares.
        Do(static turn =>
        {
            // Counts today's neighbour envelope as done, so that no second one gets into the
            // pages, where Listed accepts exactly one.
            turn.Of<EnvelopeBook>().Day = turn.Today;
            var coming = turn.Of<EnvelopeBook>().Envelopes[0].Coming;
            // 931 joins those on the way, and they are due in 30 seconds. The keys are copied
            // because the loop writes to the dictionary they come from.
            foreach (var who in coming.Keys.Append(931).ToArray())
                coming[who] = turn.Now + 30;
        });
        Later(3000);
        Reconnect();
        Assert.Equal(4, Takers(id).Length);
        Assert.Equal(0, (int)Listed(0)["state"]!);
        var before = Count(Thing.Gold);
        Assert.True(IsLit(EnvelopeFlag) && IsLit(GuildFlag));
        Ok(Ask.OpenEnvelope, $$"""{"id":{{id}}}""");
        Assert.False(IsLit(EnvelopeFlag) || IsLit(GuildFlag));
        Refused("already_taken", Ask.OpenEnvelope, $$"""{"id":{{id}}}""");
        // Four neighbours took shares and one was kept for the player; together they make up the
        // 5000 gold the envelope cost.
        Assert.Equal(5000, Takers(id).Sum(static taker => taker.Share));
        Assert.Equal(Count(Thing.Gold) - before, Takers(id).Single(taker => taker.Who == Player).Share);
        Assert.Equal(1, (int)Listed(3)["state"]!);

        Ok(Ask.Badges);
        Ok(Ask.HandOutEnvelope, """{"tId":2}""");
        Assert.True(IsLit(EnvelopeFlag));
        Do(static turn => turn.Of<EnvelopeBook>().Day = turn.Today + 1); // nobody thinks of another one
        // It is about 12:50, so 31 hours lead to about 19:50 on the next day. That is why Day was
        // set one ahead.
        town.Clock.Now += TimeSpan.FromHours(31);
        Ok(Ask.Fruits);
        Assert.False(IsLit(EnvelopeFlag));
        Refused("too_late", Ask.OpenEnvelope, $$"""{"id":{{id + 1}}}""");
        Refused("not_found", Ask.OpenEnvelope, """{"id":99}""");

        (long Who, long Share)[] Takers(int envelope) =>
            [.. Ok(Ask.Envelope, $$"""{"id":{{envelope}}}""")["list"]!.AsArray().Select(static taker => ((long)taker!["playerId"]!, (long)taker["getnum"]!))];
        JsonNode Listed(int page) => Assert.Single(Ok(Ask.Envelopes, $$"""{"type":{{page}}}""")["list"]!.AsArray())!;
    }

    [Fact]
    public void Once_a_day_a_neighbour_thinks_of_an_envelope()
    {
        Reconnect();
        for (var day = 1; day <= 2; day++)
        {
            Later(60);
            Later(600);
            // Last must be 1 after the first day and 2 after the second, so two envelopes in one
            // day would fail here.
            Assert.Equal(day, town.Stored<EnvelopeBook>(Player).Last);
            town.Clock.Now += TimeSpan.FromDays(1);
        }
    }

    [Fact]
    public void Fruits_ripen_in_eight_hours_are_swapped_for_finer_ones_and_picked_together()
    {
        var fruits = Fruits();
        Assert.Equal((8, 8 * 3600), (fruits.Length, (int)fruits[0]["remaintime"]!));
        Refused("too_early", Ask.PickFruits);
        var diamonds = Count(Thing.Diamonds);
        Do(static turn => turn.Of<Orchard>().Fruits.ForEach(static fruit => fruit.Kind = 3));
        for (var swap = 1; swap <= 5; swap++)
        {
            // A swap may bring a 4, which cannot be swapped again, so the fruit is set back to 3
            // before each try.
            Do(static turn => turn.Of<Orchard>().Fruits[2].Kind = 3);
            var swapped = Ok(Ask.SwapFruit, """{"id":2}""");
            Assert.InRange((int)swapped["type"]!, 3, 4);
            // Three swaps are free. The fourth gives (3, 1) and the fifth (3, 2); they cost 5 and
            // 10 diamonds, the 15 checked below.
            Assert.Equal((Math.Min(swap, 3), Math.Max(0, swap - 3)), ((int)swapped["freecout"]!, (int)swapped["diamondcount"]!));
        }

        Assert.Equal(diamonds - 5 - 10, Count(Thing.Diamonds));
        Do(static turn => turn.Of<Orchard>().Fruits[2].Kind = 4);
        Refused("not_possible", Ask.SwapFruit, """{"id":2}""");
        Later(8 * 3600);
        Assert.True(IsLit(FruitFlag));
        Reconnect();
        Assert.True(IsLit(FruitFlag) && IsLit(GuildFlag));
        Assert.All(Fruits(), static fruit => Assert.Equal(0, (int)fruit["remaintime"]!));
        Refused("not_possible", Ask.SwapFruit, """{"id":1}""");
        var seals = Count(Thing.GuildSeals);
        Ok(Ask.PickFruits);
        Assert.False(IsLit(FruitFlag));
        // Seven fruits of kind 3 bring 5 seals each and the one of kind 4 brings 8, so 43 in all.
        Assert.Equal(seals + 7 * 5 + 8, Count(Thing.GuildSeals));
        Assert.Equal(8 * 3600, (int)Fruits()[0]["remaintime"]!);

        JsonNode[] Fruits() => [.. Ok(Ask.Fruits)["list"]!.AsArray().OfType<JsonNode>()];
    }

    [Fact]
    public void The_fruit_in_the_middle_grows_with_what_everybody_gives()
    {
        Later(10 * 3600); // by now each neighbour has given something
        Assert.InRange(Middle(), 2, 3);
        for (var gift = 1; gift <= 3; gift++)
            Ok(Ask.GiveToGuild, """{"arg2":1}""");
        Assert.Equal(4, Middle());

        int Middle() => (int)Ok(Ask.Fruits)["list"]![0]!["type"]!;
    }

    [Fact]
    public void A_drink_helps_while_it_lasts_and_only_the_first_of_a_day_is_free()
    {
        var hero = town.Stored<Role>(Player).Hero;
        var (before, diamonds) = (Attack(), Count(Thing.Diamonds));
        Refused("wrong_choice", Ask.Drink, """{"alcohol_id":8}""");
        Ok(Ask.Drink, $$"""{"alcohol_id":{{Coffee}}}""");
        Reconnect();
        Assert.Equal(1.02, Attack() / before, 3);
        Assert.Equal(Coffee, (int)Ok(Ask.Drinks)["data"]!.AsArray().Single(static drink => (int)drink!["expire"]! > 0)!["alcohol_id"]!);
        // After the free coffee these three cost 10, 20 and 40 diamonds. A new drink replaces the
        // one before, so the coffee's 2 per cent is gone although its time is not up.
        for (var drink = 2; drink <= 4; drink++)
            Ok(Ask.Drink, """{"alcohol_id":1}""");
        Assert.Equal(diamonds - 10 - 20 - 40, Count(Thing.Diamonds));
        Assert.Equal(before, Attack());
        Ok(Ask.Drink, $$"""{"alcohol_id":{{Coffee}}}""");
        // One second past two hours the drink has worn off, and the game is told without asking.
        Assert.Contains(Later(7201), static message => message.Id == Say.HeroAttributes);
        Assert.Equal(before, Attack());

        double Attack()
        {
            var attack = 0.0;
            Do(turn => attack = HeroStrength.Of(turn, hero).Attributes[2]);
            return attack;
        }
    }

    [Fact]
    public void The_guest_remembers_who_came_and_sleeps_by_nine_on_her_second_day()
    {
        var guest = Ok(Ask.GuildGuest);
        Assert.Equal((1, 0, 1), ((int)guest["state"]!, (int)guest["count"]!, (int)guest["maxcount"]!));
        var hero = town.Stored<Role>(Player).Hero;
        Refused("line_up_empty", Ask.EnterGuildGuest, """{"hero":{"1":0}}""");
        Damage("""{"damage":1000}""");
        Assert.Equal((double)guest["curhp"]!, (double)Ok(Ask.GuildGuest)["curhp"]!);

        // The JSON itself closes with two braces, so the string takes three dollar signs and a
        // value stands in three braces.
        Ok(Ask.EnterGuildGuest, $$$"""{"hero":{"1":{{{hero}}},"2":0}}""");
        Damage("""{"damage":1000}""");
        Damage("""{"damage":500,"die":false}""");
        Reconnect();
        var after = Ok(Ask.GuildGuest);
        Assert.Equal(((double)guest["curhp"]! - 1500, 1), ((double)after["curhp"]!, (int)after["count"]!));
        Assert.Equal(1500, (long)after["ranklist"]!.AsArray().Single(row => (long)row!["playerId"]! == Player)!["damage"]!);
        Refused("no_tries_left", Ask.EnterGuildGuest, $$$"""{"hero":{"1":{{{hero}}}}}""");
        Assert.Contains(town.Stored<Letters>(Player).Held, static letter => letter is { Occasion: "guild_visit", HoldsThings: true });

        // Another guild's guest has heard of it.
        Do(static turn => turn.Of<GuildBook>().Houses[turn.Of<GuildBook>().Mine].Guest.HasCome = false);
        Assert.Equal(1, (int)Ok(Ask.GuildGuest)["count"]!);
        Refused("no_tries_left", Ask.EnterGuildGuest, $$$"""{"hero":{"1":{{{hero}}}}}""");
        Do(static turn => turn.Of<GuildBook>().Houses[turn.Of<GuildBook>().Mine].Guest.HasCome = true);

        // About 21:01 on the first day she is still awake. The next steps reach 09:01, with a new
        // try and part of her strength left, then 21:01 on the second day, when she sleeps.
        Later(9 * 3600 + 60);
        Assert.Equal((1, 1), ((int)Ok(Ask.GuildGuest)["state"]!, (int)Ok(Ask.GuildGuest)["count"]!));
        Later(12 * 3600);
        var tomorrow = Ok(Ask.GuildGuest);
        Assert.Equal((1, 0), ((int)tomorrow["state"]!, (int)tomorrow["count"]!));
        Assert.InRange((double)tomorrow["curhp"]! / (double)tomorrow["maxhp"]!, 0.3, 0.7);
        Later(12 * 3600);
        Assert.Equal((2, 0.0), ((int)Ok(Ask.GuildGuest)["state"]!, (double)Ok(Ask.GuildGuest)["curhp"]!));
        Assert.Single(town.Stored<Letters>(Player).Held, static letter => letter is { Occasion: "guild_guest", HoldsThings: true });
        Assert.Contains(town.Stored<EnvelopeBook>(Player).Envelopes, static envelope => envelope.Kind == Envelopes.GuestAsleep);
        // Just past midnight a third day begins, with a guest awake and an unused try.
        town.Clock.Now += TimeSpan.FromHours(3);
        Assert.Equal((1, 0), ((int)Ok(Ask.GuildGuest)["state"]!, (int)Ok(Ask.GuildGuest)["count"]!));
    }

    [Fact]
    public void Who_sees_the_guest_fall_asleep_did_all_that_was_left()
    {
        var hero = town.Stored<Role>(Player).Hero;
        Ok(Ask.GuildGuest);
        Do(static turn =>
        {
            var guest = turn.Of<GuildBook>().Houses[Quiet].Guest;
            // Raises what 931 has done, or 0 without an entry, until exactly 5000 is left for the
            // player.
            guest.Done[931] = guest.Done.GetValueOrDefault(931) + guest.Left - 5000;
        });
        Ok(Ask.EnterGuildGuest, $$$"""{"hero":{"1":{{{hero}}},"2":0}}""");
        town.Clock.Now += TimeSpan.FromSeconds(150);
        // The blow says 1000, but with die true the player is credited with the whole 5000.
        Damage("""{"damage":1000,"die":true}""");
        var after = Ok(Ask.GuildGuest);
        Assert.Equal((0, 2), ((int)after["curhp"]!, (int)after["state"]!));
        Assert.Equal(5000, (long)after["ranklist"]!.AsArray().Single(row => (long)row!["playerId"]! == Player)!["damage"]!);
    }

    /// <summary>
    /// Sent without waiting for a reply, so there is no ret to check; the effect shows in the next
    /// Ask.GuildGuest.
    /// </summary>
    private void Damage(string blows) => peer.Connection.Send(Peer.Frame(Ask.GuildGuestDamage, blows));

    /// <summary>What the game last heard of a red point.</summary>
    private bool IsLit(int flag) =>
        (int)peer.Heard.Last(message => message.Id == Say.RedFlag && (int)message.Body["label_id"]! == flag).Body["label_change"]! == 1;
}
