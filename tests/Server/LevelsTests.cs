/*
 * Plays levels, chests, sweeps and supplies through a test connection against a small chapter of
 * its own, and checks replies, purse and deeds. The constructor logs a player in and keeps the
 * login key, with which a new connection can take over after the server was killed. A story level
 * is entered with 9730 and settled with 9732, supplies with 9736 and 9738; the helpers at the end
 * wrap these messages. Give, Done and Count go round the connection and run a turn in the server
 * instead.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Levels as a game asks for them, honest or not: what is won is paid once, and only to who was there.</summary>
public sealed class LevelsTests : IDisposable
{
    private const int Rowan = 201001000;
    /// <summary>
    /// The codes from 201 to 210 must agree with the serverCode rows in Chapter; 15 and 5 are not
    /// inserted there.
    /// </summary>
    private const int Locked = 201, NoTries = 202, NoEnergy = 203, NoVouchers = 204, TooLate = 205, Taken = 206, NotFinished = 15, NothingToDo = 207,
        LimitReached = 208, WrongAmount = 209, WrongTeam = 210, NotOpen = 5;

    /// <summary>
    /// Rows added to the town's tables. Chapter 100 has the ordinary levels 101 and 103 and the
    /// elite level 102, at 6, 6 and 12 energy; 30100 and 30200 hold the supplies. Many expected
    /// numbers below come straight from here: 50 gold for a level, 20 diamonds for the chest at 3
    /// stars, 100 for the chapter, 20 for the first reset. Columns are added before the UPDATE that
    /// fills them, and vip is dropped first to be made anew with one row.
    /// </summary>
    private const string Chapter = """
        INSERT INTO serverCode VALUES (201, 'locked'), (202, 'no_tries_left'), (203, 'not_enough_energy'), (204, 'not_enough_vouchers'),
            (205, 'too_late'), (206, 'already_taken'), (207, 'nothing_to_do'), (208, 'limit_reached'), (209, 'wrong_amount'), (210, 'line_up_wrong');
        INSERT INTO unlockFunction (id, released, unlock_system_type) VALUES (2, 1, 1), (10, 1, 1), (13, 1, 1), (23, 1, 1), (26, 1, 1);
        CREATE TABLE worldMap (bigmap_id INTEGER PRIMARY KEY, system_id INTEGER, ordinary TEXT, elite TEXT, is_opened TEXT, chapter_reward TEXT,
            ordinary_reward TEXT);
        INSERT INTO worldMap VALUES
            (100, 2, '[101, 103]', '[102]', '[1]', '[[114000200, 100]]', '[[1, 3, 45, 20, 0, 0], [1, 6, 56, 30, 0, 0]]'),
            (30100, 13, '[30101, 30102]', '[]', '[1, 0, 1, 0, 1, 0, 1]', NULL, NULL),
            (30200, 13, '[30201]', '[]', '[1, 0, 1, 0, 1, 0, 1]', NULL, NULL), (30300, 13, NULL, NULL, NULL, NULL, NULL), (30400, 13, NULL, NULL, NULL, NULL, NULL),
            (30500, 13, NULL, NULL, NULL, NULL, NULL);
        CREATE TABLE dungeons (map_id INTEGER PRIMARY KEY, type INTEGER, game_type INTEGER, bigmap_id INTEGER, released INTEGER, power_cost INTEGER,
            time_limit INTEGER, gold INTEGER, "drop" INTEGER);
        INSERT INTO dungeons VALUES (101, 1, 1, 100, 1, 6, 300, 50, 0), (103, 1, 1, 100, 1, 6, 300, 50, 0), (102, 2, 1, 100, 1, 12, 300, 80, 0),
            (30101, 3, 8, 30100, 1, 0, 240, 200, 0), (30102, 3, 8, 30100, 1, 0, 240, 300, 0), (30201, 3, 6, 30200, 1, 0, 240, 40, 30201);
        ALTER TABLE dungeons ADD COLUMN star3_parameter TEXT;
        UPDATE dungeons SET star3_parameter = CASE map_id WHEN 103 THEN '[11, 1]' ELSE '[3]' END;
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, ahead INTEGER, hero INTEGER, hours TEXT);
        INSERT INTO server_people VALUES (901, 'hello', 4, 201001000, '[]'), (902, 'hello', 1, 201001000, '[]');
        CREATE TABLE LootData (ID INTEGER PRIMARY KEY, show TEXT, server_finds INTEGER);
        INSERT INTO LootData VALUES (30201, '[[110000100, 3]]', 15);
        ALTER TABLE dungeons ADD COLUMN first_prize INTEGER;
        ALTER TABLE dungeons ADD COLUMN server_swift INTEGER;
        UPDATE dungeons SET server_swift = 37;
        UPDATE dungeons SET first_prize = 1000103 WHERE map_id = 103;
        INSERT INTO LootData VALUES (1000103, '[[111009500, 1]]', 0);
        CREATE TABLE item_gifts (id INTEGER PRIMARY KEY, types INTEGER, piles INTEGER, item_random TEXT);
        INSERT INTO item_gifts VALUES (111009500, 11, 999, '[[105010100, 1, 1], [110000100, 1, 1]]');
        DROP TABLE vip; CREATE TABLE vip (id INTEGER PRIMARY KEY, reset_elite INTEGER);
        INSERT INTO vip VALUES (0, 1);
        CREATE TABLE buyReset (id INTEGER PRIMARY KEY, reset_stage TEXT);
        INSERT INTO buyReset VALUES (1, '[20, 50]');
        """;

    private readonly Town town = new(more: Chapter);
    private readonly long player;
    /// <summary>
    /// Not readonly, because some tests go on with a new connection.
    /// </summary>
    private Peer peer;

    public LevelsTests()
    {
        peer = town.Enter("Rowan");
        var login = peer.Ask(1003);
        (player, peer.LoginKey) = ((long)login["playerId"]!, (long)login["login_key"]!);
    }

    [Fact]
    public void A_victory_is_paid_once_however_often_it_is_told()
    {
        EnterLevel(101);
        var first = End(101);
        Assert.Equal((0, 50, 10), ((int)first["ret"]!, (int)first["gold"]!, (int)first["exp"]!));
        // The whole reply is compared, so the second telling must repeat the first word for word,
        // while the purse shows that only one was paid.
        Assert.Equal(first.ToJsonString(), End(101).ToJsonString());
        Assert.Equal(50, Count(Thing.Gold));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_two_pieces_the_third_star_brings_the_other_one_too(bool isWonAtOnce)
    {
        const int tray = 111009500, one = 105010100, other = 110000100;
        // Level 103 stays locked until 101 is won.
        EnterLevel(101);
        End(101);
        EnterLevel(103);
        End(103, stars: isWonAtOnce ? "[1,1,1]" : "[1,1,0]");
        peer.Ask(9475, $"{{\"arg1\":{tray},\"arg3\":1,\"arg4\":{one}}}");
        // The tray, the first prize of 103, gives the piece chosen in arg4. The other piece is
        // there already if the third star was won at once, and otherwise still to come.
        Assert.Equal((1, isWonAtOnce ? 1 : 0), (Count(one), Count(other)));
        // The first round brings the other piece if it was lacking; the second shows that further
        // full victories add none.
        for (var again = 0; again < 2; again++)
        {
            EnterLevel(103);
            End(103, stars: "[1,1,1]");
            Assert.Equal((1, 1), (Count(one), Count(other)));
        }
    }

    /// <summary>Old news would tell the story backwards: "further on, somebody forgot a cake", to who has won it.</summary>
    [Fact]
    public void Who_fights_on_without_hearing_somebody_out_is_told_what_comes_after_that()
    {
        // The tasks follow one another from 501 to 504. Three of them track a level, while 502 is
        // of the other type and tracks no level of this chapter; each pays 7 gold.
        const int second = 502, third = 503, fourth = 504;
        town.Change($"""
            CREATE TABLE taskDetails (taskid INTEGER PRIMARY KEY, require_type INTEGER, level INTEGER, follow INTEGER, reward_id INTEGER, Tracking_index TEXT);
            INSERT INTO taskDetails VALUES (501, 2, 1, {second}, 1, '101'), ({second}, 1, 1, {third}, 1, '9'), ({third}, 2, 1, {fourth}, 1, '103'), ({fourth}, 2, 1, 0, 1, '105');
            CREATE TABLE taskReward (id INTEGER PRIMARY KEY, "114000100" INTEGER, item TEXT);
            INSERT INTO taskReward VALUES (1, 7, NULL);
            """);
        // The key is taken from the old peer before the new one replaces it.
        var key = peer.LoginKey;
        peer = town.Connect();
        peer.Ask(529, $"{{\"login_key\":{key}}}");
        Win(101, "[1,1,1]");
        // Winning 101 pays the level's 50 but leaves the player at the first task, which has not
        // been handed in.
        Assert.Equal((TaskRow.First, 50), (town.Stored<Errand>(player).Task, Count(Thing.Gold)));
        Win(103, "[1,1,1]");
        // Winning 103 carries the player past the first two tasks and pays both: two levels at 50
        // and two tasks at 7 make 114. The third task tracks 103 itself and is the one now open.
        Assert.Equal((third, 100 + 2 * 7), (town.Stored<Errand>(player).Task, Count(Thing.Gold)));
    }

    [Fact]
    public void A_victory_counts_although_the_server_was_gone_meanwhile()
    {
        EnterLevel(101);
        // The fight has begun but is not settled, so the victory can only count if the entry was
        // stored and not just held in memory.
        town.Kill();
        var key = peer.LoginKey;
        peer = town.Connect();
        peer.Ask(529, $"{{\"login_key\":{key}}}");
        Assert.Equal(50, (int)End(101)["gold"]!);
        Assert.Equal(50, Count(Thing.Gold));
    }

    [Fact]
    public void Nothing_comes_from_fights_that_never_were()
    {
        // No level has been entered, so there is no fight to settle.
        Assert.Equal(TooLate, Code(End(101)));
        Assert.Equal(Locked, Code(peer.Ask(9730, $"{{\"arg2\":103,\"arg3\":{{\"1\":{Rowan}}}}}")));
        Assert.Equal(WrongTeam, Code(peer.Ask(9730, "{\"arg2\":101,\"arg3\":{\"1\":201002000}}")));
        EnterLevel(101);
        // The fight under way is for 101, so a victory in 103 is refused.
        Assert.Equal(TooLate, Code(End(103)));
        End(101, won: false);
        Assert.Equal(0, Count(Thing.Gold));
        // A lost fight pays nothing and opens nothing either.
        Assert.Equal(Locked, Code(peer.Ask(9730, $"{{\"arg2\":103,\"arg3\":{{\"1\":{Rowan}}}}}")));

        // Supplies and the story are paid by their own rules alone.
        EnterLevel(101);
        // Each kind of level has its own message for settling: 9738 refuses the story level 101,
        // and 9732 refuses the supplies of 30101 even while they are being fetched.
        Assert.NotEqual(0, Code(peer.Ask(9738, """{"arg1":101,"arg3":2}""")));
        Fetch(30101);
        Assert.NotEqual(0, Code(End(30101)));
        Assert.Equal(0, Count(Thing.Gold));
    }

    [Fact]
    public void Chests_open_once_for_enough_stars_and_a_chapter_pays_when_it_is_done()
    {
        Win(101, "[1,1,0]");
        Assert.Equal(NotFinished, Code(OpenChest(3)));
        // Stars are gathered over several victories: [1,1,0] and [1,0,1] together make the 3 that
        // the chest asks for, though neither run had them all.
        Win(101, "[1,0,1]");
        Assert.Equal(0, Code(OpenChest(3)));
        Assert.Equal(Taken, Code(OpenChest(3)));
        Assert.Equal(20, Count(Thing.Diamonds));

        Win(103, "[1,0,0]");
        // The ordinary levels 101 and 103 complete the chapter, with one star in 103 and without
        // the elite level. The 100 diamonds come with this first victory only, and with the
        // chest's 20 they make 120.
        Assert.Contains(peer.Heard, static message => message.Id == 5120 && (int)message.Body["mapId"]! == 100);
        Win(103, "[1,0,0]");
        Assert.DoesNotContain(peer.Heard, static message => message.Id == 5120);
        Assert.Equal(120, Count(Thing.Diamonds));
    }

    [Fact]
    public void Each_level_keeps_the_players_best_time_beside_the_neighbours()
    {
        // Time gives the seconds of this run and the best before it, where 0 means there was none.
        Assert.Equal((80, 0), Time(80));
        var ahead = Ahead();
        // The neighbour's time lies below the player's 80 and not below the 37 of server_swift.
        Assert.InRange(ahead, 37, 79);
        Assert.Equal((95, 80), Time(95));
        Assert.Equal(ahead, Ahead()); // their time is their own
        Assert.Equal((ahead + 1, 80), Time(ahead + 1));
        Assert.Equal(ahead, Ahead()); // whoever was named stays until they are beaten
        // Equalling the neighbour's time is enough to beat it; one second more, just above, was
        // not.
        Assert.Equal((ahead, ahead + 1), Time(ahead));
        Assert.InRange(Ahead(), 37, ahead - 4); // now it is the next one's turn
        Assert.Equal((30, ahead), Time(30));
        // With 30 the player is below 37, so nobody is left ahead and the last number is 0.
        Assert.Equal([30, 1, 0], Own());
        // Of the five runs only the one of 95 seconds was no record; the very first counts as one.
        Assert.Equal(4, Done(Deeds.Records));

        int[] Own() => [.. peer.Ask(9729, "{\"arg1\":[100],\"arg2\":1}")["100"]!["best"]!["101"]!["own"]!.AsArray().Select(static number => (int)number!)];

        int Ahead() => Own()[2];

        (int Seconds, int Before) Time(int seconds)
        {
            EnterLevel(101);
            var time = peer.Ask(9732, $"{{\"arg2\":101,\"arg3\":2,\"arg4\":[1,1,1],\"clock\":{seconds}}}")["time"]!;
            return ((int)time[0]!, (int)time[1]!);
        }
    }

    [Fact]
    public void Only_stars_that_take_a_hand_make_a_master()
    {
        Win(101, "[1,1,1]");
        // In Chapter the third star of 101 has the parameter [3] and that of 103 has [11, 1]; only
        // the latter makes a master. Both count as whole victories.
        Assert.Equal(0, Done(Deeds.Mastered));
        Win(103, "[1,1,0]");
        Assert.Equal((0, 1), (Done(Deeds.Mastered), Done(Deeds.WholeVictories)));
        Win(103, "[1,1,1]");
        Assert.Equal((1, 2), (Done(Deeds.Mastered), Done(Deeds.WholeVictories)));
    }

    [Fact]
    public void Sweeps_need_all_stars_and_a_voucher_each()
    {
        Win(101, "[1,1,0]");
        Give([Thing.SweepVoucher, 4]);
        // Vouchers are at hand, so it is the third star that is lacking.
        Assert.Equal(Locked, Code(Sweep(101, 2)));
        Win(101, "[1,1,1]");
        var gold = Count(Thing.Gold);
        // Five runs with four vouchers are refused as a whole: afterwards three runs still go
        // through and one voucher is left.
        Assert.Equal(NoVouchers, Code(Sweep(101, 5)));
        Assert.Equal(WrongAmount, Code(Sweep(101, -3)));
        var runs = Sweep(101, 3)["item"]!.AsArray();
        Assert.Equal([50, 50, 50], runs.Select(static run => (int)run!["gold"]!));
        Assert.Equal((gold + 150, 1), (Count(Thing.Gold), Count(Thing.SweepVoucher)));
    }

    [Fact]
    public void Sweeps_teach_who_won_in_the_story_wherever_others_have_fought_since()
    {
        const int attributes = 1320;
        Win(101, "[1,1,1]");
        Give([Thing.SweepVoucher, 1]);
        // Puts another fight in the place of the last one, so the heroes who learn from the sweep
        // must come from the victory in 101 and not from the latest fight.
        town.Server.Do(player, static turn => turn.Of<Progress>().Fight = new Fight { Level = 30101 });
        Sweep(101, 1);
        Assert.Contains(peer.Heard, static message => message.Id == attributes && message.Body["attr"]![$"{Rowan}"] is not null);
    }

    [Fact]
    public void Elite_levels_can_be_won_three_times_a_day_and_more_for_diamonds()
    {
        Win(101, "[1,1,1]");
        Win(103, "[1,1,1]");
        // Enough of everything, so that the refusals below come from the tries and resets and not
        // from an empty purse.
        Give([Thing.SweepVoucher, 20], [Thing.Diamonds, 100], [Thing.Energy, 200]);
        Win(102, "[1,1,1]");
        // After the day 260301 comes 002: no reset yet, and two of the three tries left.
        Assert.Equal("260301002", (string)peer.Ask(9729, """{"arg2":2}""")["100"]!["times"]!["102"]!); // the day, resets, tries
        // A reset is refused while tries are left, so no diamonds are wasted on it.
        Assert.Equal(NothingToDo, Code(Reset()));
        // Three sweeps with two tries left are refused altogether, not cut down to two; the next
        // line can still use both.
        Assert.Equal(NoTries, Code(Sweep(102, 3)));
        Assert.Equal(0, Code(Sweep(102, 2)));
        var diamonds = Count(Thing.Diamonds);
        Assert.Equal(0, Code(Reset()));
        Assert.Equal(diamonds - 20, Count(Thing.Diamonds));
        Assert.Equal(0, Code(Sweep(102, 3)));
        // The tries are used up again and there are diamonds enough, but the vip row allows one
        // reset a day.
        Assert.Equal(LimitReached, Code(Reset()));
        town.Clock.Now = town.Clock.Now.AddDays(1);
        Assert.Equal(0, Code(Sweep(102, 1)));
    }

    [Fact]
    public void Supplies_are_fetched_twice_on_their_days_and_bring_no_more_gold_than_lies_there()
    {
        Assert.Equal([1, 2], peer.Ask(9735)["edo"]!.AsArray().Select(static way => (int)way!));
        Assert.Equal(Locked, Code(Fetch(30102)));
        Assert.Equal(0, Code(Fetch(30101)));
        var settled = peer.Ask(9738, "{\"arg1\":30101,\"arg3\":2,\"arg4\":[1,1,1],\"arg5\":999999}");
        // The row gives 200 and the purses at most 72 here, however much arg5 claims. Telling it
        // again, below, adds nothing.
        Assert.Equal(272, (int)settled["gold"]!); // the row's, and the purses that roll away
        peer.Ask(9738, "{\"arg1\":30101,\"arg3\":2,\"arg4\":[1,1,1],\"arg5\":999999}");
        Assert.Equal(272, Count(Thing.Gold));

        Give([Thing.SweepVoucher, 5]);
        // A sweep uses up a try as a fetch does, so the two of the day are gone.
        Assert.Equal(0, (int)peer.Ask(9739, "{\"arg2\":30101,\"arg3\":1}")["left_times"]!);
        Assert.Equal(NoTries, Code(Fetch(30102)));
        town.Clock.Now = town.Clock.Now.AddDays(2); // a Tuesday
        // The list in is_opened begins with Monday: 1 for Monday, 0 for Tuesday, and 1 at the end
        // for Sunday, where the test starts. New tries do not help on a closed day.
        Assert.Equal(NotOpen, Code(Fetch(30102)));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(4, 1)]
    [InlineData(11, 3)]
    [InlineData(999999, 3)]
    public void The_toll_road_pays_for_what_was_picked_up_there(int found, int paid)
    {
        // The cases fit 3 vouchers for 15 finds, rounded up: 4 finds give 0.8 and so 1, 11 give
        // 2.2 and so 3, and more than 15 still give 3. The 40 gold of the row does not depend on
        // the finds.
        Assert.Equal(0, Code(Fetch(30201)));
        peer.Ask(9738, $"{{\"arg1\":30201,\"arg3\":2,\"arg4\":[1,1,1],\"arg5\":{found}}}");
        // The server goes down before anything is counted, so the pay must already be stored.
        town.Kill();
        Assert.Equal(paid, Count(Thing.SweepVoucher));
        Assert.Equal(40, Count(Thing.Gold));
    }

    [Fact]
    public void Who_is_tired_stays_at_home()
    {
        // Leaves 5 energy, one less than level 101 costs.
        town.Server.Do(player, static turn => turn.Ledger.Pay(Thing.Energy, turn.Ledger.Energy - 5));
        Assert.Equal(NoEnergy, Code(peer.Ask(9730, $"{{\"arg2\":101,\"arg3\":{{\"1\":{Rowan}}}}}")));
    }

    public void Dispose() => town.Dispose();

    private static int Code(JsonNode reply) => (int)reply["ret"]!;

    /// <summary>
    /// Demands that the level may be entered; tests that expect a refusal send 9730 themselves.
    /// </summary>
    private void EnterLevel(int level) => Assert.Equal(0, Code(peer.Ask(9730, $"{{\"arg2\":{level},\"arg3\":{{\"1\":{Rowan}}}}}")));

    /// <summary>
    /// A victory is told as 2 and a defeat as 9. The reply is returned unchecked, since some
    /// callers expect a refusal.
    /// </summary>
    private JsonNode End(int level, string stars = "[1,1,1]", bool won = true) =>
        peer.Ask(9732, $"{{\"arg2\":{level},\"arg3\":{(won ? 2 : 9)},\"arg4\":{stars}}}");

    private void Win(int level, string stars)
    {
        EnterLevel(level);
        Assert.Equal(0, Code(End(level, stars)));
    }

    private JsonNode OpenChest(int stars) => peer.Ask(9733, $"{{\"arg1\":100,\"arg3\":1,\"arg4\":{stars}}}");

    private JsonNode Sweep(int level, int times) => peer.Ask(9734, $"{{\"arg2\":{level},\"arg4\":{times}}}");

    private JsonNode Reset() => peer.Ask(9740, "{\"arg2\":102}");

    private JsonNode Fetch(int level) => peer.Ask(9736, $"{{\"arg1\":{level},\"arg2\":{{\"1\":{Rowan}}}}}");

    private void Give(params long[][] things)
    {
        town.Server.Do(player, turn => turn.Ledger.Give(things));
        // Takes in the news of the gift now, so that it is not still waiting when a test looks at
        // what was heard.
        peer.Listen();
    }

    private int Done(int deed)
    {
        // The turn returns nothing to the caller, so the count is carried out through a captured
        // variable.
        var count = 0;
        town.Server.Do(player, turn => count = Feats.CountOf(turn, deed));
        return count;
    }

    private int Count(int thing)
    {
        var count = 0L;
        town.Server.Do(player, turn => count = turn.Ledger.Count(thing));
        return (int)count;
    }
}
