/*
 * Checks the rules that pace a player: heroes who catch up, experience for a day's first victory,
 * levels that open by the day, and side tasks offered when the story stalls. The constructor
 * enters a player and lifts the account to level 60; tests that need another level set it
 * themselves. State is prepared through Do, which runs inside a turn on the server, then the peer
 * asks and the answer or the stored state is examined. Moving the town's clock starts a new day.
 */
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>What keeps the months from standing still, by the game's own tables.</summary>
public sealed class PaceTests : IDisposable
{
    private const int Level = 60;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public PaceTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        Do(static turn => turn.Of<Belongings>().Level = Level);
    }

    [Fact]
    public void Who_joins_a_grown_team_follows_at_some_distance()
    {
        int[] all = [];
        Do(turn =>
        {
            // Seven heroes the player doesn't own are picked, five to fill the team and the sixth
            // to come late.
            all = [.. turn.Tables.Rows<HeroRow>("HeroPbData").Keys.Select(static id => (int)id).Except(turn.Of<Roster>().Heroes.Keys).Take(7)];
            foreach (var hero in all[..5])
                Heroes.Join(turn, hero);
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                (hero.Level, hero.Grade) = (50, 12);
        });
        peer.Ask(Ask.Heroes);
        Assert.All(town.Stored<Roster>(player).Heroes.Values, static hero => Assert.Equal((50, 12), (hero.Level, hero.Grade)));
        Do(turn => Heroes.Join(turn, all[5]));
        peer.Ask(Ask.Heroes);
        var late = town.Stored<Roster>(player).Heroes[all[5]];
        // Ten levels and two grades behind a team at 50 and 12. The heroes are raised when the
        // list is asked for, not on joining, and the next request finds nothing left to change.
        Assert.Equal((40, 10), (late.Level, late.Grade));
        Assert.Contains(peer.Heard, static message => message.Id == Say.HeroAttributes);
        peer.Ask(Ask.Heroes);
        Assert.DoesNotContain(peer.Heard, static message => message.Id == Say.HeroAttributes);
    }

    [Fact]
    public void The_first_victory_of_a_day_in_each_mode_teaches()
    {
        // Each mode counts by itself: the second victory in Courts gives nothing, while the first
        // in Stage gives the 36 again.
        Assert.Equal([36, 0, 36], new[] { Mode.Courts, Mode.Courts, Mode.Stage }.Select(Win));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(36, Win(Mode.Courts));
    }

    /// <summary>At account level 35 the story asks for 603, at 37 for 609, and its sixth step from there is 701.</summary>
    [Fact]
    public void On_the_way_to_the_next_steps_one_level_opens_a_day()
    {
        Reach(35, 603);
        Assert.True(IsOpen(603));
        Win(603);
        // 603 is what the story asks for. Beyond it one level opens today, which is 605, and
        // winning that doesn't bring 607 forward.
        Assert.Equal((true, false), (IsOpen(605), IsOpen(607)));
        Win(605);
        Assert.False(IsOpen(607));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.True(IsOpen(607));
        Do(static turn => turn.Of<Belongings>().Level = 37);
        Win(607);
        Assert.True(IsOpen(609)); // the story itself never waits for a day
        // Everything ordinary below 703 is won now, yet a new day doesn't open it: at account
        // level 35 it lies too far ahead. Level 37 moves the story on and with it the reach.
        Reach(35, 703);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.False(IsOpen(703));
        Do(static turn => turn.Of<Belongings>().Level = 37);
        Assert.True(IsOpen(703));
    }

    [Fact]
    public void Elite_levels_open_one_by_one_from_the_third_chapter_on()
    {
        // Reach fills in ordinary levels only, so the elite ones, which have even numbers, are
        // still to be won.
        Reach(35, 501);
        Win(102);
        Win(104);
        Assert.True(IsOpen(302));
        Win(302);
        // Winning 302 uses up the day for 304 and 402, but not for 106: the first two chapters
        // don't wait for days.
        Assert.Equal((true, false, false), (IsOpen(106), IsOpen(304), IsOpen(402)));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((true, true), (IsOpen(304), IsOpen(402)));
        // Runs through 102 to 110, 202 to 210 and 302 to 310, the elite levels of three chapters.
        foreach (var level in Enumerable.Range(1, 3).SelectMany(static chapter => Enumerable.Range(1, 5).Select(place => chapter * 100 + place * 2)))
            Win(level);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.False(IsOpen(402)); // a single chapter's last for ten days
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.True(IsOpen(402));
    }

    [Fact]
    public void A_small_tale_goes_on_when_nothing_else_does()
    {
        Do(static turn =>
        {
            // The story's task needs account level 36 while Reach leaves the player at 35, so the
            // story can't go on until the level is raised at the end.
            turn.Of<Errand>().Begin(turn.Tables.Rows<TaskRow>("taskDetails").Values.First(static task => task.Level == 36).Taskid);
            (turn.Of<SideWork>().Taken, turn.Of<SideWork>().Victories) = ([10101], int.MaxValue);
        });
        Reach(35, 701);
        Assert.Equal([], SideTasksNow()); // 701 can be won today
        // A defeat today means that 701 no longer counts as something to do, and a tale is
        // offered. Asking twice must not bring a second one.
        Do(static turn => turn.Of<Progress>().DayOfDefeat = turn.Today);
        Assert.Equal([15101], SideTasksNow());
        Assert.Equal([15101], SideTasksNow());
        Win(701); // the next one lies too far ahead
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal([15101, 15701], SideTasksNow()); // the first tale waits for the player, so another begins, which leads somewhere else
        // The first tale is marked as taken and only 15701 stays on offer, which makes room for
        // one more the next day.
        Do(static turn => (turn.Of<SideWork>().Offered, turn.Of<SideWork>().Taken) = (new() { [15701] = new SideTask { Order = 1 } }, [10101, 15101]));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal([15701, 16301], SideTasksNow()); // the first tale would lead to the shop, too
        Do(static turn => turn.Of<Belongings>().Level = 36);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal([15701, 16301], SideTasksNow()); // the story goes on
    }

    /// <summary>Whoever goes on without telling of a level isn't sent afterwards to what they have won meanwhile.</summary>
    [Theory]
    [InlineData(false, 502)]
    [InlineData(true, 503)]
    public void Nobody_is_told_old_news(bool hasGoneOn, int task)
    {
        const int piet = 103;
        Do(turn =>
        {
            turn.Of<Errand>().Begin(502);
            turn.Of<Errand>().IsAccepted = true;
            turn.Of<Progress>().Stars[103] = [1, 1, 1];
            if (hasGoneOn)
                turn.Of<Progress>().Stars[105] = [1, 1, 1];
        });
        peer.Connection.Send(Peer.Frame(Ask.TalkTo, $$"""{"npcId":{{piet}}}"""));
        peer.Listen();
        // No Talk message may come when 105 is won too; the task then moves on to 503. With 103
        // alone the talk takes place and the task stays 502.
        Assert.Equal(hasGoneOn, peer.Heard.All(static said => said.Id != Say.Talk));
        Do(turn => Assert.Equal(task, TaskRow.Current(turn)!.Taskid));
    }

    [Fact]
    public void Nobody_is_asked_for_a_floor_above_the_last()
    {
        Do(static turn =>
        {
            turn.Of<Errand>().Begin(0);
            turn.Of<Belongings>().Level = 70;
            (turn.Of<SideWork>().Offered, turn.Of<SideWork>().Victories) = (new() { [14801] = new SideTask { Order = 1 } }, int.MaxValue);
            // One floor is left to climb, so the task can still be done. One step further the
            // tower is finished and even an offer already made disappears.
            turn.Of<Climb>().Floor = FloorRow.All(turn.Tables).Count - 1;
        });
        Assert.Contains(14801, SideTasksNow());
        Do(static turn => turn.Of<Climb>().Floor++);
        Assert.DoesNotContain(14801, SideTasksNow());
    }

    [Fact]
    public void Whoever_has_rung_the_rare_bell_alone_isn_t_led_to_a_free_pull()
    {
        const int rareBell = 10601;
        Do(static turn =>
        {
            turn.Of<Errand>().Begin(510);
            turn.Of<Belongings>().Level = 30;
            // Every other side task is marked as taken, so whatever is offered below can only be
            // this one.
            turn.Of<SideWork>().Taken = [.. turn.Tables.Rows<TaskId>("sub_line").Values.Select(static row => row.Taskid).Where(static task => task != rareBell)];
        });
        Assert.Equal(0, (int)peer.Ask(Ask.Ring, """{"arg1":0,"arg2":1,"arg3":2}""")["ret"]!);
        Do(static turn => turn.Of<Deeds>()[Deeds.Victories]++);
        var offered = peer.Ask(Ask.SideTasks)["info"]!.AsArray().Single()!;
        Assert.Equal((rareBell, (int)TaskState.Done), ((int)offered["id"]!, (int)offered["stt"]!));

        // One that was offered before, and wants another pull, waits until that is free again.
        Do(static turn => turn.Of<SideWork>().Offered[rareBell].Before = 1);
        Assert.Equal([], SideTasksNow());
        town.Clock.Now += TimeSpan.FromDays(8);
        Assert.Equal([rareBell], SideTasksNow());
    }

    [Fact]
    public void Much_gold_buys_tokens_of_ones_own_heroes()
    {
        var token = 0;
        // Relies on a new player having exactly one hero, whose token the shop should then offer.
        Do(turn => token = HeroRow.Of(turn.Tables, turn.Of<Roster>().Heroes.Keys.Single()).SoulGem);
        Do(static turn => turn.Ledger.Give(Thing.Gold, 1_000_000));
        var offer = peer.Ask(Ask.ShopGoods, """{"arg1":1}""")["item"]![0]!;
        Assert.Equal((token, 1), ((int)offer["id"]!, (int)offer["vt"]!));
        // The price must lie between a hundredth and a quarter of the million just given.
        Assert.InRange((int)offer["v"]!, 10_000, 250_000);
    }

    public void Dispose() => town.Dispose();

    private int[] SideTasksNow() => [.. peer.Ask(Ask.SideTasks)["info"]!.AsArray().Select(static task => (int)task!["id"]!)];

    private void Do(Action<Turn> what) => town.Server.Do(player, what);

    private int Win(Mode mode)
    {
        var before = town.Stored<Belongings>(player).Experience;
        Do(turn => FirstVictory.Count(turn, mode));
        return town.Stored<Belongings>(player).Experience - before;
    }

    /// <summary>A player of that level has won the story up to there.</summary>
    private void Reach(int account, int next) => Do(turn =>
    {
        turn.Of<Belongings>().Level = account;
        foreach (var level in Story.Chapters(turn.Tables).SelectMany(static chapter => chapter.Row.Page(LevelRow.Ordinary)).Where(level => level < next))
            turn.Of<Progress>().Stars[level] = [1, 1, 1];
    });

    private void Win(int level) => Do(turn =>
    {
        Story.NoteFirst(turn, level, level % 2 == 0);
        turn.Of<Progress>().Stars[level] = [1, 1, 1];
    });

    /// <summary>
    /// Do returns nothing, so the result is carried out through a captured variable. The chapter is
    /// the level rounded down to hundreds, 607 to 600, and an even number is looked up on the elite
    /// page.
    /// </summary>
    private bool IsOpen(int level)
    {
        var isOpen = false;
        Do(turn => isOpen = Story.IsOpen(turn, level / 100 * 100, turn.Tables.Row<ChapterRow>("worldMap", level / 100 * 100), level % 2 == 0 ? LevelRow.Elite : LevelRow.Ordinary, level));
        return isOpen;
    }

    private sealed record TaskId(int Taskid);
}
