/*
 * Takes a player through matches that are found, begun and ended in this order, with the full
 * tables, and checks points, cards and the pay of a season. The constructor gives enough
 * experience for the simple kind of match; the one with three a side gets more in its own test.
 * Each request has its number: 9600 finds, 9601 begins, 9603 ends, 9604 turns cards and 9605 tells
 * the record. Results are read from the record or the store, and the town's clock is moved to
 * reach the next day or month.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>Matches on the Sand Courts with the game's own tables.</summary>
public sealed class CourtsTests : IDisposable
{
    private const int Rowan = 201001000;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public CourtsTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.AccountExperience, 4000));
        peer.Listen();
    }

    [Fact]
    public void A_match_counts_once_and_three_are_all_of_a_day()
    {
        Assert.NotEqual(0, (int)End(1)["ret"]!); // none was ever found
        for (var match = 1; match <= 3; match++)
        {
            Assert.Equal(0, (int)Find()["ret"]!);
            Assert.NotEqual(0, (int)End(1)["ret"]!); // found, but not begun
            Assert.Equal(0, (int)peer.Ask(9601, """{"arg1":1}""")["ret"]!);
            Assert.Equal(0, (int)End(1)["ret"]!);
            // A second report of the same match isn't checked here; the record below shows that it
            // didn't count, with 3 matches and 3 times 15 points.
            End(1);
        }

        var record = peer.Ask(9605);
        Assert.Equal((0, 45, 3, 3), ((int)record["bat"]!, (int)record["score"]!, (int)record["winTimes"]!, (int)record["totalTimes"]!));
        Assert.NotEqual(0, (int)Find()["ret"]!);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)Find()["ret"]!);
    }

    [Fact]
    public void Points_bring_the_next_star_and_who_leaves_has_lost()
    {
        // One match a day keeps clear of the daily limit. Seven victories bring 7 * 15 = 105
        // points, of which 100 go into the next grade and 5 remain.
        for (var match = 0; match < 7; match++)
        {
            Find();
            peer.Ask(9601);
            End(1);
            town.Clock.Now += TimeSpan.FromDays(1);
        }

        Assert.Equal((2, 5), (town.Stored<CourtRecord>(player).Grade, town.Stored<CourtRecord>(player).Points));
        Find();
        peer.Ask(9601);
        // A login while a match is open ends it as lost: the points drop from 5 to 0, the match is
        // counted as the eighth, and a victory reported afterwards is refused.
        peer.Ask(1003); // logged in anew
        Assert.Equal((0, 2, 8), (town.Stored<CourtRecord>(player).Points, town.Stored<CourtRecord>(player).Last, town.Stored<CourtRecord>(player).Matches));
        Assert.NotEqual(0, (int)End(1)["ret"]!);
    }

    [Fact]
    public void In_a_match_of_three_a_side_neighbours_fill_up_both()
    {
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.AccountExperience, 100000));
        var found = Find(2);
        Assert.Equal((0, 2), ((int)found["ret"]!, (int)found["types"]!));
        string[] teams = ["mh1", "mh2", "mh3", "dh1", "dh2", "dh3"];
        // Each side has three heroes, and no hero may appear twice among the six.
        Assert.Equal(6, teams.Select(team => (int)found[team]!["1"]!["id"]!).Distinct().Count());
        // The first place is the player's own, so the range begins with the second.
        Assert.All(teams[1..], team => Assert.NotEqual("", (string?)found["names"]![team]));
        Assert.Equal(3, (int)peer.Ask(9601)["types"]!);
        // Both calls report the same match and must show the same cards. The record then proves
        // that it was counted once, with 15 points and 1 match.
        Assert.Equal($"{End(1)["item"]}", $"{End(1)["item"]}"); // told twice
        var record = peer.Ask(9605);
        Assert.Equal((15, 1), ((int)record["score"]!, (int)record["totalTimes"]!));
    }

    [Fact]
    public void Whoever_was_asked_along_fights_on_the_players_side()
    {
        const int create = 37120, candidates = 37162, invite = 37128;
        town.Clock.Now = new DateTimeOffset(2026, 3, 1, 18, 0, 0, TimeSpan.Zero);
        Assert.NotEqual(0, (int)peer.Ask(create)["ret"]!); // too early for the team's guest, but not for the courts
        foreach (var who in peer.Ask(candidates)["online_list"]!.AsArray())
        {
            if (town.Stored<Team>(player).IsFull)
                break;
            Assert.Equal(0, (int)peer.Ask(invite, $$"""{"destid":{{who!["playerid"]}}}""")["ret"]!);
            // An invitation isn't answered at once. The server is passed second by second, so that
            // it can act on the way instead of waking after one long jump.
            for (var second = 0; second < 12; second++)
            {
                town.Clock.Now = town.Clock.Now.AddSeconds(1);
                town.Server.Pass();
            }
        }

        var mates = town.Stored<Team>(player).Mates.Keys.ToArray();
        Assert.Equal(2, mates.Length);
        var names = Find(2)["names"]!;
        var known = peer.Ask(37166)["teamdata"]!["memberlist"]!.AsArray().ToDictionary(static member => (long)member!["playerid"]!, static member => (string)member!["name"]!);
        // Not just the names but their order must agree: the mates take the second and third place
        // as they stand in the team.
        Assert.Equal(mates.Select(mate => known[mate]), [(string)names["mh2"]!, (string)names["mh3"]!]);
    }

    [Fact]
    public void A_victory_deals_five_cards_of_which_the_first_is_free()
    {
        // Giving the difference sets the diamonds to exactly 30, whatever the player had before;
        // the amount is negative if there were more.
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.Diamonds, 30 - turn.Ledger.Count(Thing.Diamonds)));
        var cards = Win()["item"]!;
        Assert.Equal([0, 10, 20, 40, 60], Enumerable.Range(1, 5).Select(card => (int)cards[$"{card}"]!["cs"]!));
        Assert.NotEqual(0, (int)Turn("2")["ret"]!); // not its turn
        Assert.Equal(0, (int)Turn("1")["ret"]!);
        Assert.NotEqual(0, (int)Turn("1")["ret"]!);
        // Cards 2 to 5 cost 10 + 20 + 40 + 60 = 130, more than the 30 at hand. Had any been
        // turned, the next request for 2 and 3, which costs just those 30, would fail.
        Assert.NotEqual(0, (int)Turn("2,3,4,5")["ret"]!); // too dear, so none of them
        Assert.Equal(0, (int)Turn("2,3")["ret"]!);
        Assert.Equal(0, town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.Diamonds));
        Assert.All([1, 2, 3], card => Assert.True(Has(cards[$"{card}"]!)));
    }

    [Fact]
    public void Who_leaves_the_cards_gets_the_free_one_once()
    {
        var card = Win()["item"]!["1"]!;
        var before = Count(card);
        // The first login hands over the free card that was left lying, and the second must not do
        // so again. The count was taken after the victory, so the difference is the card alone.
        peer.Ask(1003);
        peer.Ask(1003);
        Assert.Equal(before + (long)card["at"]!, Count(card));
        Assert.NotEqual(0, (int)Turn("1")["ret"]!);
    }

    [Fact]
    public void The_season_pays_at_the_end_of_the_month()
    {
        Find();
        peer.Ask(9601);
        // One lost match is enough to be paid for the season.
        End(-1);
        peer.Ask(9605);
        var before = Owned();
        // On the last day of the month nothing is paid yet; a day later the first look at the
        // record pays, and the second doesn't.
        town.Clock.Now = new DateTimeOffset(2026, 3, 31, 12, 0, 0, TimeSpan.Zero);
        peer.Ask(9605);
        Assert.Equal(before, Owned());
        town.Clock.Now += TimeSpan.FromDays(1);
        peer.Ask(9605);
        var paid = Owned();
        Assert.NotEqual(before, paid);
        peer.Ask(9605);
        Assert.Equal(paid, Owned());

        // All belongings are put into one text, so a change in any of them shows without knowing
        // what the season pays.
        string Owned() => string.Join(", ", town.Stored<Belongings>(player).Things);
    }

    public void Dispose() => town.Dispose();

    private JsonNode Win()
    {
        Find();
        peer.Ask(9601);
        return End(1);
    }

    private JsonNode Turn(string cards) => peer.Ask(9604, $"{{\"arg1\":[{cards}]}}");

    private long Count(JsonNode card) => town.Stored<Belongings>(player).Things.GetValueOrDefault((int)card["id"]!);

    /// <summary>
    /// The player may have owned some of the thing before, so this asks for at least the card's
    /// amount.
    /// </summary>
    private bool Has(JsonNode card) => Count(card) >= (long)card["at"]!;

    private JsonNode Find(int kind = 1) => peer.Ask(9600, $"{{\"arg1\":{kind},\"arg2\":[{Rowan},0]}}");

    private JsonNode End(int outcome) => peer.Ask(9603, $"{{\"arg1\":{outcome}}}");
}
