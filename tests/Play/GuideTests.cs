/*
 * Checks when the guiding hand appears, what makes it go and when it returns, for newcomers, for
 * side tasks and after the first chapter. The tests play scripted input, most of it starting with
 * the word led, and read IsPointing or the guide's data afterwards. LetPoint brings up the
 * newcomers' hand. OfferSoup plants a side task on the server, and ReturnToSoup restarts the game
 * around it so that the client comes back to the offer. Several tests run more than one session,
 * because what is remembered between them is the very thing tested.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The hand that leads newcomers: it points, and never holds anybody.</summary>
public sealed class GuideTests : Journey
{

    private const int Soup = 10901;

    /// <summary>
    /// Null until a test sets it, and handed on through Day. It has to be changed between End and
    /// Begin, so that the next session starts on the new day.
    /// </summary>
    private DateTime? day;

    protected override DateTime? Day => day;

    /// <summary>
    /// False, too, when there is no living mask at all: the missing object gives null, which isn't
    /// equal to true.
    /// </summary>
    private static bool IsPointing => UIMallScreenMask.instance.Alive()?.Object.Find("Hand")!.Active == true;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    /// <summary>The story begins by itself; the hand comes for who had other plans.</summary>
    private void LetPoint()
    {
        // The story must be running before the key is pressed; it is the key that breaks it off
        // and lets the hand come.
        Assert.True(Host.RunUntil(static () => StoryWay.IsOn, 10));
        Play("led\nkey A 0.5\nwait MaskPanel/Hand");
    }

    [Fact]
    public void The_story_comes_to_newcomers_by_itself()
    {
        Begin();
        Play("led\n" + Newcomer);
        Play("led\nwait UIDialogue 15\nsee UIDialogue/PlayerName The Doorman");
        Assert.False(IsPointing);
    }

    [Fact]
    public void Who_skips_a_guide_is_free_and_who_closes_the_game_is_led_again()
    {
        Begin();
        Play("led\n" + Newcomer);
        LetPoint();
        // After closing the mask, the menu button must open its panel without being led there.
        Play("led\ntap MaskPanel/Close\ngone MaskPanel\ntap EctypeBtn\nwait UILevel");
        End();

        Begin();
        Play("led\n" + Return);
        LetPoint();
        Play("led\ntap TaskTrackerItem/Go\ngone MaskPanel\nwait UIDialogue 30");
    }

    [Fact]
    public void A_side_tasks_guide_that_was_left_rests_for_days()
    {
        Begin();
        Play(Newcomer);
        OfferSoup();
        // Each number counts from the round before: led on day 0, not on day 1, led again on day
        // 6.
        foreach (var (later, isLed) in ((int, bool)[])[(0, true), (1, false), (5, true)])
        {
            End();
            // The first round settles on a fixed day; later ones add to it.
            day = (day ?? DateTime.UnixEpoch.AddYears(60)).AddDays(later);
            Begin();
            Global.isShowTip = false;
            Play("led\n" + Return + "\npass 8");
            // The number of days is in the pair only so that a failure tells which round it was.
            Assert.Equal((later, isLed), (later, SublineTaskManager.Instance.isSublineGuide));
            // Both calls follow in each round, so the guide is left again before the next day is
            // tried.
            SublineTaskManager.Instance.NoteDeed();
            SublineTaskManager.Instance.Leave();
        }
    }

    [Fact]
    public void The_dark_steps_aside_for_what_comes_over_the_thing_to_press()
    {
        Begin();
        Play("led\n" + Newcomer);
        LetPoint();
        // Opened by code, as something that comes up over the button the hand points at.
        Control.ShowGUI(UIPanelID.UILevel, EnumOpenUIType.Fullscreen, false, [0]);
        Host.Run(1);
        Assert.False(IsPointing);

        Control.HideGUI(UIPanelID.UILevel);
        // Once the panel is gone, the hand has to return without any further input.
        Assert.True(Host.RunUntil(static () => IsPointing, 3));
    }

    /// <summary>A player comes back, and the hand leads to the soup that is offered.</summary>
    private void ReturnToSoup()
    {
        Begin();
        Play("led\n" + Newcomer);
        OfferSoup();
        End();
        Begin();
        Global.isShowTip = false;
        Play("led\n" + Return + "\npass 8");
    }

    /// <summary>Who turns to somebody just as the hand comes up hasn't refused it; who does so again and again has.</summary>
    [Fact]
    public void A_side_tasks_guide_that_was_broken_off_comes_back()
    {
        ReturnToSoup();
        // Two interruptions are forgiven, the third is not: there the wait has to run its full 60
        // without the hand.
        foreach (var comesBack in new[] { true, true, false })
        {
            // Holds in later rounds because the round before ended with the hand back.
            Assert.True(IsPointing);
            TaskOperation.Single().MoveToNpc(102, TaskOperation.MoveToNpcType.Smalltalk);
            Play("led\ngone MaskPanel\nwait UIDialogue 30\npass 3\ntap UIDialogue/Next\ngone UIDialogue");
            Assert.Equal(comesBack, Host.RunUntil(static () => IsPointing, 60));
        }
    }

    /// <summary>The hand only advises: another button is pressed as if it weren't there.</summary>
    [Fact]
    public void Beside_the_hand_other_buttons_work()
    {
        ReturnToSoup();
        Assert.True(IsPointing);
        // The touch goes to a place on the screen, not to a named object, so whatever lies on top
        // there receives it. The level map must open and the mask must go.
        Play("led\ntouch 1210 640\nwait LevelScene 5\ngone MaskPanel");
    }

    /// <summary>Three presses beside the hand end the guide, also half way: it comes back, and the task always leads there again.</summary>
    [Fact]
    public void Who_is_lost_in_a_guide_is_led_again()
    {
        ReturnToSoup();
        Assert.True(IsPointing);
        // Noted before the touches, so the guide is already under way when it is ended.
        SublineTaskManager.Instance.NoteDeed();
        Play("led\ntouch 640 200\npass 1\ntouch 640 200\npass 1\ntouch 640 200\ngone MaskPanel");
        Assert.True(Host.RunUntil(static () => IsPointing, 60));
    }

    [Fact]
    public void What_a_level_opens_is_announced_and_then_stands_in_the_menu()
    {
        Begin();
        Play("led\n" + Newcomer);
        LetPoint();
        Play("led\ntap MaskPanel/Close\ngone MaskPanel");
        // The button must be hidden at first, or its showing up later would prove nothing.
        Assert.False(UI_Setting.GetInstance()!.equipBtn.Object.Active);
        // Level and unlocked function are set in the client's own data, without the server; the
        // queue mUnloc is what the announcement works through.
        playerData.GetInstance().selfData.level = 3;
        playerData.GetInstance().mUnloc.Add(QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(14)!);
        Play("led\nwait ShowUpgradeEffectPanel/Father\ngone ShowUpgradeEffectPanel");
        Assert.True(UI_Setting.GetInstance()!.equipBtn.Object.Active);
        // An entry left in the queue would be announced again.
        Assert.Empty(playerData.GetInstance().mUnloc);
    }

    [Fact]
    public void After_the_first_chapter_somebody_shows_where_the_road_goes_on_and_not_again()
    {
        Begin();
        Play(Newcomer);
        // The state after a finished first chapter: level 8, the chapter counted, three stars in
        // each of its ordinary levels, and task 510 accepted but not done.
        Server.Do(playerData.GetInstance().selfData.playerId, static turn =>
        {
            turn.Of<Belongings>().Level = 8;
            turn.Of<Deeds>()[Deeds.Chapters] = 1;
            foreach (var level in turn.Tables.Row<ChapterRow>("worldMap", 100).Ordinary!)
                turn.Of<Server.Progress>().Stars[level] = [1, 1, 1];
            turn.Of<Errand>().Begin(510);
            turn.Of<Errand>().IsAccepted = true;
        });
        End();

        // Somebody in town waits to hear how the chapter ended.
        Begin();
        Play(Return + "\npass 3");
        // No guide yet, since task 510 still has to be finished.
        Assert.Equal(0, playerData.GetInstance().guideData.uId);
        // Moves on to task 511; with nothing else changed, this is what lets the guide appear in
        // the next session.
        Server.Do(playerData.GetInstance().selfData.playerId, static turn =>
        {
            turn.Of<Errand>().Begin(511);
            turn.Of<Errand>().IsAccepted = true;
        });
        End();

        Begin();
        // The guide's first two steps, each proved by its words and by the glow on the button it
        // wants pressed. This session ends right after the second.
        Play(Return + "\nsee NextGuidePanel/Content The road goes on here\nwait EctypeBtn/EffectButton\ntap EctypeBtn\nwait UILevel"
            + "\nsee NextGuidePanel/Content The next place is waiting\nwait LevelScene/EffectButton\ntap Map200/LevelScene\ngone NextGuidePanel/Content");
        End();

        Begin();
        // The last words wait for the following session and go with the first tap elsewhere.
        Play(Return + "\nsee NextGuidePanel/Content You know the way now\ntap BagBtn\ngone NextGuidePanel/Content");
        End();

        Begin();
        // One more session, to see that a finished guide stays finished.
        Play(Return + "\npass 3");
        Assert.Equal(0, playerData.GetInstance().guideData.uId);
    }

    /// <summary>Side tasks are at the soup, and the main one leaves time for it.</summary>
    private void OfferSoup() => Server.Do(playerData.GetInstance().selfData.playerId, static turn =>
    {
        // Written on the server only; callers end the session and begin another to meet the offer.
        turn.Of<Belongings>().Level = 9;
        turn.Of<Errand>().Begin(530); // not yet: the story leaves time for others
        turn.Of<SideWork>().Offered = new() { [Soup] = new SideTask { Order = 1 } };
        turn.Of<SideWork>().Victories = int.MaxValue;
    });
}
