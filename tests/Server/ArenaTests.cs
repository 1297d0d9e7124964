/*
 * Fights on the stage as a game would, by numbered requests over a test connection, and checks
 * both the answers and the stored record. The constructor logs a player in and gives experience; a
 * test then lists opponents, enters a fight and ends it, in that order, since an end without an
 * entry is refused. Pauses, evenings and days pass only when a test moves the town's clock. The
 * record's Above starts at 0 for the first place, and Arena.PlaceAt turns it into the place a
 * player sees.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The Gladiators' Stage with the game's own tables: who wins climbs and is paid, once.</summary>
public sealed class ArenaTests : IDisposable
{
    private const int Rowan = 201001000;
    private const int Experience = 4000;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly long player;
    private Peer peer;

    public ArenaTests()
    {
        peer = town.Enter("Rowan");
        var login = peer.Ask(1003);
        (player, peer.LoginKey) = ((long)login["playerId"]!, (long)login["login_key"]!);
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.AccountExperience, Experience));
        peer.Listen();
    }

    private StageRecord Record => town.Stored<StageRecord>(player);

    [Fact]
    public void Who_wins_takes_the_place_and_is_paid_once()
    {
        var list = List();
        var (place, opponent) = ((int)list["rk"]!, list["item"]!["3"]![0]!);
        Assert.True((int)opponent["rk"]! < place);
        Assert.Equal("00000005", ((string)list["bht"]!)[7..]);

        Enter(opponent);
        var won = End(opponent, 1);
        // Record is read after the win, so Above is already the new value, and Above + 1 is the
        // rank just below, where the beaten opponent is reported.
        Assert.Equal(((int)opponent["rk"]!, Arena.PlaceAt(Record.Above + 1), 1, 6), ((int)won["mrk"]!, (int)won["drk"]!, (int)won["uprank"]!, (int)won["pvpcoin"]!));
        // Sending the same end again must bring the same answer and no second payment: the marks
        // stay at 6.
        Assert.Equal(won.ToJsonString(), End(opponent, 1).ToJsonString());
        Assert.Equal(6, Count(Thing.DuelMarks));

        // Nothing else is asked before the kill, so place and log must have been stored with the
        // win itself.
        town.Kill();
        Assert.Equal(((int)opponent["rk"]!, 1), (Arena.PlaceAt(Record.Above), Record.Log.Count));
    }

    [Fact]
    public void Who_loses_stays_and_gets_half()
    {
        var opponent = List()["item"]!["1"]![0]!;
        var before = Record.Above;
        Enter(opponent);
        Assert.Equal((0, 3), ((int)End(opponent, -1)["uprank"]!, Count(Thing.DuelMarks)));
        Assert.Equal(before, Record.Above);
        Assert.Equal(0, (int)peer.Ask(9621)["item"]![0]!["win"]!);
    }

    [Fact]
    public void Who_stands_first_still_finds_three_opponents_and_keeps_the_place()
    {
        List();
        // Nobody stands above 0, so all three cards have to come from below: places 2, 3 and 4.
        town.Server.Do(player, static turn => turn.Of<StageRecord>().Above = 0);
        var cards = List()["item"]!;
        Assert.Equal([2, 3, 4], new[] { "1", "2", "3" }.Select(card => (int)cards[card]![0]!["rk"]!));
        var opponent = cards["2"]![0]!;
        Enter(opponent);
        var won = End(opponent, 1);
        // Beating somebody lower moves neither side: the player stays at 1, the opponent at 3, and
        // the 6 marks are still paid.
        Assert.Equal((1, 3, 0, 6), ((int)won["mrk"]!, (int)won["drk"]!, (int)won["uprank"]!, (int)won["pvpcoin"]!));
        Assert.Equal(0, Record.Above);
    }

    [Fact]
    public void A_game_that_was_killed_has_lost_its_fight()
    {
        var opponent = List()["item"]!["1"]![0]!;
        Enter(opponent);
        town.Kill();
        var session = peer.Session;
        peer = town.Connect();
        peer.Session = session;
        peer.Ask(8704, $"{{\"session\":\"{session}\"}}");
        // 1003 is asked while the string is being built, so its answer supplies the key that 529
        // sends.
        peer.Ask(529, $"{{\"login_key\":{peer.Ask(1003)["login_key"]}}}");
        Assert.NotEqual(0, (int)End(opponent, 1)["ret"]!);
        // The open fight is closed as lost and pays nothing, not even the 3 marks of a fight lost
        // to its end.
        Assert.Equal((0L, 0), (Record.Opponent, Count(Thing.DuelMarks)));
        Assert.False(Record.Log[0].IsWon);
    }

    [Fact]
    public void Nobody_wins_fights_that_never_were()
    {
        var opponent = List()["item"]!["1"]![0]!;
        Assert.NotEqual(0, (int)End(opponent, 1)["ret"]!);
        Enter(opponent);
        // A fight is open here, but against somebody else, so this end is refused and the right
        // one below still counts.
        Assert.NotEqual(0, (int)peer.Ask(9619, """{"arg1":958,"arg2":1}""")["ret"]!);
        var below = Rankings.NeighboursOnStage(new Turn(town.Server, player))[^1];
        End(opponent, 1);
        // Moves past the pause between fights, so the two refusals that follow come from the
        // opponent and from the hero. The last entry, with both in order, is accepted.
        town.Clock.Now += TimeSpan.FromMinutes(5);
        Assert.NotEqual(0, (int)Enter(below, Rowan)["ret"]!);
        Assert.NotEqual(0, (int)Enter(958, 201002000)["ret"]!); // not the player's hero
        Assert.Equal(0, (int)Enter(958, Rowan)["ret"]!);
    }

    [Fact]
    public void Five_fights_a_day_with_a_pause_and_more_for_diamonds()
    {
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.Diamonds, 100));
        var opponent = List()["item"]!["1"]![0]!;
        for (var fight = 0; fight < 5; fight++)
        {
            Enter(opponent);
            End(opponent, -1);
            // Refused because of the pause. After the first fight Buy(1) lifts it and leaves four
            // fights; after the others two minutes on the clock do.
            Assert.NotEqual(0, (int)Enter((long)opponent["pid"]!, Rowan)["ret"]!);
            if (fight == 0)
                Assert.Equal(4, (int)Buy(1)["left_times"]!);
            else
                town.Clock.Now += TimeSpan.FromMinutes(2);
        }

        // The clock has moved on since the fifth fight, so this refusal comes from the day's
        // fights being used up.
        Assert.NotEqual(0, (int)Enter((long)opponent["pid"]!, Rowan)["ret"]!);
        // The tuple is built from left to right, so Record is read after the purchase: 5 + 1
        // bought - 5 fought leaves 1.
        Assert.Equal((0, 1), ((int)Buy(2)["ret"]!, 5 + Record.Bought - Record.Fought));
        Enter(opponent);
        End(opponent, -1);
        Assert.Equal(0, (int)Buy(2)["ret"]!);
        town.Clock.Now += TimeSpan.FromMinutes(2);
        Enter(opponent);
        Assert.NotEqual(0, (int)Buy(2)["ret"]!);
        // Three purchases were granted, for 60 diamonds in all; the refused one took nothing.
        Assert.Equal(100 - 50 - 5 - 5, Count(Thing.Diamonds));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal("00000005", ((string)List()["bht"]!)[7..]);
    }

    [Fact]
    public void Every_evening_the_place_is_paid_for()
    {
        List();
        town.Clock.Now += TimeSpan.FromHours(8);
        List();
        Assert.Empty(Paid());
        town.Clock.Now += TimeSpan.FromHours(2);
        List();
        // Asking twice must not pay twice: the list below still holds a single 6.
        List();
        Assert.Equal([6], Paid());
        town.Clock.Now += TimeSpan.FromDays(20);
        List();
        // Twenty days away bring one letter, for seven evenings at most: 6 * 7 = 42 marks.
        Assert.Equal([6, 6 * 7], Paid());

        long[] Paid() => [.. town.Stored<Letters>(player).Held.Where(static letter => letter.Occasion == "duel_rank")
            .Select(static letter => letter.Things.Find(static thing => thing[0] == Thing.DuelMarks)![1])];
    }

    [Fact]
    public void Each_day_somebody_from_below_tries_the_defenders()
    {
        var opponent = List()["item"]!["1"]![0]!;
        Enter(opponent);
        End(opponent, 1);
        // Above is the number of those ahead, so as an index it gives the first one below, who is
        // expected to attack.
        var (above, neighbour) = (Record.Above, Rankings.NeighboursOnStage(new Turn(town.Server, player))[Record.Above]);
        peer.Ask(1003);
        Assert.Single(Record.Log); // not on the same day
        town.Clock.Now += TimeSpan.FromDays(1);
        peer.Ask(1003);
        var fight = Record.Log[0];
        Assert.Equal((2, neighbour, false, false), (Record.Log.Count, fight.Opponent, fight.IsAttack, fight.IsWon)); // a beginner's Rowan alone holds nobody off
        // The lost defence costs one rank, and Change is the old place minus the new one.
        Assert.Equal((above + 1, Arena.PlaceAt(above) - Arena.PlaceAt(above + 1)), (Record.Above, fight.Change));
        peer.Ask(1003);
        Assert.Equal(2, Record.Log.Count);
    }

    public void Dispose() => town.Dispose();

    private JsonNode List() => peer.Ask(9616);

    /// <summary>
    /// For fights that must begin; the overload below returns the answer, so that a test can expect
    /// a refusal.
    /// </summary>
    private void Enter(JsonNode opponent) => Assert.Equal(0, (int)Enter((long)opponent["pid"]!, Rowan)["ret"]!);

    private JsonNode Enter(long opponent, int hero) => peer.Ask(9617, $"{{\"arg1\":{opponent},\"arg2\":{{\"1\":\"{hero}\",\"2\":\"0\"}}}}");

    /// <summary>
    /// An outcome of 1 is a win and -1 a loss.
    /// </summary>
    private JsonNode End(JsonNode opponent, int outcome) => peer.Ask(9619, $"{{\"arg1\":{opponent["pid"]},\"arg2\":{outcome},\"arg3\":\"\"}}");

    private JsonNode Buy(int what) => peer.Ask(9620, $"{{\"arg1\":{what}}}");

    private int Count(int thing)
    {
        var count = 0L;
        town.Server.Do(player, turn => count = turn.Ledger.Count(thing));
        return (int)count;
    }
}
