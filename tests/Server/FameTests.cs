/*
 * Asks for rankings, likes and titles in a town whose neighbours are written into its tables, so
 * that places and limits can be worked out beforehand. Time is moved day by day to see the
 * neighbours' results grow and the likes come back, and the player is connected anew to see what
 * was stored. Progress is made by giving experience through the ledger or by setting a run's state
 * directly, since no fights are played here. The helpers below turn each answer into a number or a
 * small table to compare.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Rankings, likes and titles as a game asks for them.</summary>
public sealed class FameTests : TownTests
{
    private const int Level = 30, Stars = 50;
    private const int Thea = 958, Viggo = 957;

    /// <summary>
    /// There are seven neighbours, five of the kind 'tide' and two of the kind 'hello', and with
    /// the player they fill eight places. Titles 1 and 2 ask for the same kind of progress, 3 and 7
    /// of it, so that some experience can earn the first and not the second.
    /// </summary>
    private const string Neighbours = """
        INSERT INTO serverCode VALUES (201, 'limit_reached'), (202, 'already_taken'), (203, 'not_yours');
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, ahead INTEGER, hero INTEGER, hours TEXT);
        INSERT INTO server_people VALUES (901, 'tide', 4, 201001000, '[]'), (902, 'tide', 1, 201001000, '[]'), (903, 'tide', -3, 201001000, '[]'),
            (904, 'tide', 6, 201001000, '[]'), (905, 'tide', 0, 201001000, '[]'), (957, 'hello', 10, 201001000, '[]'), (958, 'hello', 12, 201001000, '[]');
        INSERT INTO playerLevelUp VALUES (4, 6, 10, 120), (5, 6, 10, 120), (6, 6, 10, 120), (7, 6, 10, 120);
        CREATE TABLE title (title_id INTEGER PRIMARY KEY, attack REAL, server_count TEXT);
        INSERT INTO title VALUES (1, 8, '[5, 3]'), (2, 0, '[5, 7]'), (3, 0, '[43, 100]');
        """;

    public FameTests() : base(new Town(more: Neighbours))
    {
    }

    [Fact]
    public void The_player_stands_among_neighbours_who_keep_up_and_never_fall_back()
    {
        var before = Results(Stars);
        for (var day = 1; day < 60; day++)
        {
            town.Clock.Now += TimeSpan.FromDays(1);
            // The player learns on days 9, 18 and so on up to 54, six times in all, and stands
            // still between.
            if (day % 9 == 0)
                Learn(6);
            var now = Results(Stars);
            // From one day to the next a result may rise by 8 at most and never fall. A row that
            // vanished from the list would fail here too, as its key is looked up. Viggo is left
            // out of this rule.
            Assert.All(before.Where(static row => row.Key != Viggo), row => Assert.InRange(now[row.Key], row.Value, row.Value + 8));
            before = now;
        }

        var rows = Rank(Level)["rInfo"]!.AsArray();
        Assert.Equal(Enumerable.Range(1, 8), rows.Select(static row => (int)row!["ranking"]!));
        Assert.Equal(Thea, (int)rows[0]!["playerId"]!);
        var own = Rank(Level)["myRank"]!;
        // Rankings count from 1 and the array from 0, hence the 1 taken off.
        Assert.Equal("Rowan", (string)rows[(int)own["ranking"]! - 1]!["name"]!);
        Assert.Equal(Viggo, (int)Rank(Stars)["rInfo"]![1]!["playerId"]!);
    }

    [Fact]
    public void The_players_time_is_the_one_that_they_fought()
    {
        // 83 seconds are told as 01:23 and 605 as 10:05; list 90 reads the climb and list 100 the
        // watch.
        town.Server.Do(Player, static turn => (turn.Of<Climb>().Floor, turn.Of<Climb>().Seconds, turn.Of<Watch>().Best, turn.Of<Watch>().BestSeconds) = (3, 83, 2, 605));
        Assert.Equal(("01:23", "10:05"), ((string)Rank(90)["myRank"]!["clearanceTime"]!, (string)Rank(100)["myRank"]!["clearanceTime"]!));
    }

    [Fact]
    public void Five_likes_a_day_each_for_somebody_else_and_they_come_back_tomorrow()
    {
        var before = LikesOf(901);
        Assert.Equal(0, Like(901));
        Assert.Equal(202, Like(901));
        Assert.Equal(16, Like(17));
        Assert.Equal(before + 1, LikesOf(901));
        // With 901 these make five likes. The two refused ones didn't use up any, or the last of
        // these would already meet the limit.
        foreach (var who in new[] { 902, 903, 904, 905 })
            Assert.Equal(0, Like(who));
        Assert.Equal(201, Like(Thea));
        Reconnect();
        Assert.Equal((0, 0), ((int)Rank(Level)["praiseCount"]!, (int)Rank(Level)["myRank"]!["popularity"]!));
        town.Clock.Now += TimeSpan.FromDays(1);
        // Both the likes to give and those received are back at 5 on the next day, from 0 the day
        // before.
        Assert.Equal((5, 5), ((int)Rank(Level)["praiseCount"]!, (int)Rank(Level)["myRank"]!["popularity"]!));
    }

    [Fact]
    public void A_title_is_earned_worn_and_makes_heroes_stronger()
    {
        Assert.Equal(203, Wear(1));
        var weak = Power();
        Learn(18);
        Rank(Level);
        Assert.Equal([1], Titles().Select(static title => (int)title![0]!));
        Assert.Equal(203, Wear(2));
        Assert.Equal(0, Wear(1));
        // The power was asked before the experience was given, and it falls back to that number
        // once the title is taken off, so the 36 come from the title alone.
        Assert.Equal(weak + 36, Power());
        Reconnect();
        // The last number of the row says whether the title is worn, and it must outlast the new
        // connection.
        Assert.Equal(1, (int)Titles().Single()![3]!);
        peer.Ask(8513, """{"titleId":1,"oprType":2}""");
        Assert.Equal(weak, Power());
    }

    private JsonNode Rank(int list) => peer.Ask(8464, $$"""{"typeId":{{list}}}""");

    /// <summary>
    /// Keyed by player, so somebody who is listed twice makes this throw.
    /// </summary>
    private Dictionary<int, int> Results(int list) =>
        Rank(list)["rInfo"]!.AsArray().ToDictionary(static row => (int)row!["playerId"]!, static row => (int)row!["heroStarsCount"]!);

    private int LikesOf(int who) => (int)Rank(Level)["rInfo"]!.AsArray().Single(row => (int)row!["playerId"]! == who)!["popularity"]!;

    private int Like(int who) => (int)peer.Ask(8468, $$"""{"typeId":30,"destId":{{who}}}""")["ret"]!;

    private int Wear(int title) => (int)peer.Ask(8513, $$"""{"titleId":{{title}},"oprType":1}""")["ret"]!;

    private JsonArray Titles() => peer.Ask(8512)["titleInfo"]!.AsArray();

    private int Power() => (int)peer.Ask(10274, """{"heroId":201001000}""")["heros"]![0]!["fc"]!;

    /// <summary>
    /// Expects exactly one player in the town and throws otherwise.
    /// </summary>
    private void Learn(int experience) => town.Server.Do(town.Server.Playing.Keys.Single(), turn => turn.Ledger.Give(Thing.AccountExperience, experience));
}
