/*
 * Rings the tower's bells and checks what they cost, what they bring and how often. Ring sends the
 * request, Give hands out tickets past it, and Count and Everything read back what is stored, so a
 * test compares the reply with what was really kept. The last theory leaves the peer out and draws
 * directly, often enough to measure each group's share against the percentages in the game's
 * texts.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The Bell Tower with the game's own tables.</summary>
public sealed partial class BellTowerTests : IDisposable
{
    private const int SmallTicket = 124002011;
    private const int Ticket = 124002012;
    private const int TokenTicket = 124002013;
    private const int Tansy = 201001700;
    private const int Common = 1;
    private const int Rare = 2;
    private const int Tokens = 3;
    /// <summary>
    /// An amount of account experience that the constructor gives, not the number of a level.
    /// </summary>
    private const int HighLevel = 600;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public BellTowerTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        Give((Thing.AccountExperience, HighLevel));
    }

    [Fact]
    public void The_first_call_is_free_and_brings_a_new_hero()
    {
        var reply = Ring(Common, 1, isFree: true);
        Assert.Equal("107001700", $"{reply["item"]![0]!["id"]}");
        // A conv_id would mean that the hero was known already and had been turned into tokens.
        Assert.Null(reply["item"]![0]!["conv_id"]);
        Assert.Contains(Tansy, town.Stored<Roster>(player).Heroes.Keys);
        Assert.Equal((1, 1), ((int)reply["gd"]!, town.Stored<Deeds>(player)[Deeds.Calls]));
    }

    [Fact]
    public void Who_is_known_already_leaves_tokens()
    {
        // Giving the card makes the hero known beforehand. The first call still brings that card,
        // now paid with a ticket, and it becomes 6 tokens.
        Give((107001700, 1), (SmallTicket, 1));
        var item = Ring(Common, 1, isFree: false)["item"]![0]!;
        Assert.Equal((106001700, 6), ((int)item["conv_id"]!, (int)item["conv_at"]!));
        Assert.Equal(6, Count(106001700));
    }

    /// <summary>
    /// Each row has to be refused as a whole. Counts of 0 and -1 are among them because their price
    /// would be nothing or less than nothing.
    /// </summary>
    [Theory]
    [InlineData(Common, 1, false)]      // no ticket
    [InlineData(Common, 10, true)]      // ten are never free
    [InlineData(Common, 0, false)]
    [InlineData(Common, -1, true)]
    [InlineData(Tokens, 1, true)]       // these never are
    [InlineData(7, 1, false)]
    public void What_isnt_paid_brings_nothing(int bell, int count, bool isFree)
    {
        var before = Everything();
        Assert.NotEqual(0, (int)Ring(bell, count, isFree)["ret"]!);
        Assert.Equal(before, Everything());
    }

    [Fact]
    public void Free_calls_come_ten_minutes_apart_and_five_a_day()
    {
        // Calls fall at minutes 0, 10, 20, 30 and 40, and a repeat without waiting is refused each
        // time.
        for (var call = 0; call < 5; call++)
        {
            Assert.Equal(0, (int)Ring(Common, 1, isFree: true)["ret"]!);
            Assert.NotEqual(0, (int)Ring(Common, 1, isFree: true)["ret"]!);
            town.Clock.Now += TimeSpan.FromMinutes(10);
        }

        // Ten minutes have passed since the fifth call, so only the limit of five a day can refuse
        // this one.
        Assert.NotEqual(0, (int)Ring(Common, 1, isFree: true)["ret"]!);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)Ring(Common, 1, isFree: true)["ret"]!);
    }

    [Fact]
    public void Every_tenth_rare_call_brings_a_hero_however_they_are_made()
    {
        // Ten single calls take 10 tickets and the call for ten takes 9, so 19 of the 24 are spent
        // and 5 remain.
        Give((Ticket, 15 + 9));
        int[] calls = [1, 1, 1, 1, 1, 10, 1, 1, 1, 1, 1];
        // Dividing by a million leaves the kind of a thing: 107001700 becomes 107. ToArray makes
        // the calls happen once, here.
        var drawn = calls.SelectMany(count => Ring(Rare, count, isFree: false)["item"]!.AsArray()).Select(static item => (int)item!["id"]! / 1_000_000).ToArray();
        Assert.Equal(20, drawn.Length);
        // The first draw and each tenth one count across calls: index 9 is the fifth draw within
        // the call for ten.
        Assert.Equal((Thing.HeroCards, Thing.HeroCards, Thing.HeroCards), (drawn[0], drawn[9], drawn[19]));
        Assert.Equal(5, Count(Ticket));
    }

    [Fact]
    public void A_server_that_stops_between_two_calls_keeps_both_sides_of_each()
    {
        Give((SmallTicket, 10));
        var brought = Ring(Common, 10, isFree: false)["item"]!.AsArray().Count;
        var before = Everything();
        town.Kill();
        // Count and Everything are read after the kill, so both the spent tickets and the things
        // they brought must have been stored by then.
        Assert.Equal((10, 0, before), (brought, Count(SmallTicket), Everything()));
    }

    [Fact]
    public void Only_featured_heroes_come_as_such_and_others_cost_diamonds()
    {
        // 100 calls for ten at 9 tickets each use up the 900. The 70 diamonds pay for exactly one
        // change of hero and one of tokens.
        Give((TokenTicket, 900), (Thing.Diamonds, 70));
        var featured = peer.Ask(9481);
        var hero = (int)featured["hero_card"]!;
        var tokens = featured["soul_stone"]!.AsArray().Select(static id => (int)id!).ToArray();
        // ToArray matters: without it, each of the two checks below would ring the bell again.
        var drawn = Enumerable.Range(0, 100).SelectMany(_ => Ring(Tokens, 10, isFree: false)["item"]!.AsArray()).ToArray();
        Assert.All(drawn.Where(static item => (int)item!["id"]! / 1_000_000 == Thing.HeroCards), item => Assert.Equal(hero, (int)item!["id"]!));
        Assert.All(drawn.Where(static item => (int)item!["at"]! == 10), item => Assert.Contains((int)item!["id"]!, tokens));

        Assert.NotEqual(hero, (int)peer.Ask(13074, """{"refreshType":2}""")["hero_card"]!);
        Assert.Empty(peer.Ask(13074, """{"refreshType":1}""")["soul_stone"]!.AsArray().Select(static id => (int)id!).Intersect(tokens));
        // A third change must fail, as the first two have taken all diamonds.
        Assert.NotEqual(0, (int)peer.Ask(13074, """{"refreshType":1}""")["ret"]!);
        Assert.Equal(0, Count(Thing.Diamonds));
    }

    /// <summary>Texts say how likely each group is, and for some how likely at every tenth call.</summary>
    [Theory]
    [InlineData(4, 400, SmallTicket)]
    [InlineData(2, 100, Ticket)]
    [InlineData(14, 500, TokenTicket)]
    public void The_stated_chances_are_the_real_ones(int draw, int pool, int ticket)
    {
        const int tens = 10_000;
        var groups = town.Server.Tables.Rows<Group>("server_pools").Where(group => group.Value.Pool == pool).ToArray();
        // Every group starts at zero, so one that is never drawn is still checked.
        var (ordinary, tenth) = (groups.ToDictionary(static group => group.Key, static _ => 0), groups.ToDictionary(static group => group.Key, static _ => 0));
        var turn = new Turn(town.Server, player);
        int[] featured = [.. Draws.Featured(turn, draw).SelectMany(static things => things.Take(3))];
        // Runs once more than is counted. Call 0 is left out below because a first call has a
        // result of its own, which would distort the shares.
        for (var call = 0; call <= tens; call++)
        {
            turn.Ledger.Give(ticket, 10);
            var drawn = Draws.Make(turn, draw, isFree: false, featured);
            for (var place = 0; call > 0 && place < 10; place++)
            {
                // A draw belongs to the first group that gives this thing in this number; First
                // throws if there is none. Place 9 is the tenth draw and is counted apart.
                var group = groups.First(group => group.Value.Gives.Any(gift => gift[0] == drawn[place].Thing && gift[1] == drawn[place].Count));
                (place == 9 ? tenth : ordinary)[group.Key]++;
            }
        }

        foreach (var (id, group) in groups)
        {
            // The first percentage is for the nine ordinary places, the second, if the text has
            // one, for the tenth. A text without any percentage fails at stated[0].
            var stated = Percent().Matches(town.Server.Tables.Text($"pool_{id}", "en")).Select(static match => double.Parse(match.Groups[1].Value)).ToArray();
            Check(id, stated[0], ordinary[id], 9 * tens);
            if (stated.Length > 1)
                Check(id, stated[1], tenth[id], tens);
        }

        // Allows five standard deviations of a binomial share, in percentage points. For 10% over
        // 90,000 draws that is 5 × √(10 × 90 / 90,000) = 0.5.
        static void Check(long id, double stated, int came, int calls) => Assert.True(
            Math.Abs(100.0 * came / calls - stated) < 5 * Math.Sqrt(stated * (100 - stated) / calls), $"{id} says {stated}% and came {came} times of {calls}");
    }

    public void Dispose() => town.Dispose();

    [GeneratedRegex(@"([\d.]+)%")]
    private static partial Regex Percent();

    /// <summary>
    /// arg1 is 0 for a free call and 1 for a paid one.
    /// </summary>
    private JsonNode Ring(int bell, int count, bool isFree) =>
        peer.Ask(9480, $$"""{"arg1":{{(isFree ? 0 : 1)}},"arg2":{{count}},"arg3":{{bell}}}""");

    /// <summary>
    /// Covers things with their counts and the heroes' ids, but not a hero's level or other
    /// documents.
    /// </summary>
    private string Everything() => string.Join(' ', town.Stored<Belongings>(player).Things) + string.Join(' ', town.Stored<Roster>(player).Heroes.Keys);

    private long Count(int thing) => town.Stored<Belongings>(player).Things.GetValueOrDefault(thing);

    private void Give(params (int Thing, long Count)[] things) => town.Server.Do(player, turn =>
    {
        foreach (var (thing, count) in things)
            turn.Ledger.Give(thing, count);
    });

    private sealed record Group(int Pool, long[][] Gives);
}
