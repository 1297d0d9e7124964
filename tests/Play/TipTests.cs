/*
 * Checks the panels, cards, strips and bubbles that the city opens by itself, and above all their
 * order and that they stop coming. Several tests prepare the account on the server in one session,
 * end it, and look at what the next login shows. Others call the client's own panels and settings
 * directly. Since much depends on something not appearing, the host is often run for a while
 * before an assertion that nothing is shown.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>What the city tells a player who didn't ask.</summary>
public sealed class TipTests : Journey
{
    private const int Horse = 601000100;

    /// <summary>
    /// Any one of these, or the first charge gift, is accepted as the single offer after the login.
    /// </summary>
    private static readonly UIPanelID[] Offers = [UIPanelID.UIShowTipDayCharge, UIPanelID.UIShowTipMonthCard, UIPanelID.UIContinueChargePanel];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static UIPanelID Shown => ShowTipMgr.Instance.CurentShowingTipsPanel;

    private static UIFirstChargeMgr FirstGift => CHandleMgr.GetSingle().m_FirstCharge;

    [Fact]
    public void After_the_login_one_reads_what_waits_then_one_offer_and_is_free()
    {
        Begin();
        Play("led\n" + Newcomer);
        // A newcomer is left alone: after three more seconds of the host's time still no tip may
        // be showing.
        Host.Run(3);
        Assert.Equal(UIPanelID.none, Shown);
        Server.Do(playerData.GetInstance().selfData.playerId, static turn =>
        {
            turn.Of<Belongings>().Level = 24;
            (turn.Of<Stables>().Used, turn.Of<Stables>().IsRiding) = (Horse, true); // who rides never sits quite still
        });
        End();

        Begin();
        // The daily gift has to be taken and both its panels closed before the test looks for the
        // offer, as the offer comes only after what waits has been read.
        Play("led\n" + Return + "\nwait UIShowTipServerDay 20\npass 1\ntap UIShowTipServerDay/Grid/1/GetBtn\nwait UITaskRewardPanel\npass 1"
            + "\ngone UITaskRewardPanel\ngone UIShowTipServerDay");
        Assert.True(Host.RunUntil(static () => FirstGift.IsOpen || Offers.Contains(Shown), 5));
        // Either kind of offer may have opened, so both are closed without asking which it was.
        FirstGift.CloseChargePanel();
        Control.HideGUI(Shown);
        Assert.True(Host.RunUntil(static () => Shown == UIPanelID.none && !FirstGift.IsOpen, 5));
        // Time for a second offer to turn up; none may.
        Host.Run(3);
        Assert.Equal(UIPanelID.none, Shown);
        End();

        // With no gift left, a card comes, and stamps itself. It leads to whoever has something to say before the level.
        Begin();
        Play("led\n" + Return + "\nwait UIPostcard/Card/Stamp/Postmark 20\nsee UIPostcard/Card/Name 1-1\ntap UIPostcard/Card/GoBtn\ngone UIPostcard\nwait UIDialogue 20");
        Assert.True(playerData.GetInstance().singnData.SignInfo!.IsSignedToday);

        // Once a day: shown again the gift would look like another one.
        Play("tap UIDialogue/Close\ngone UIDialogue\nopen UIPostcard\nwait UIPostcard/Card/Name\npass 2\ngone UIPostcard/Card/Stamp/Postmark 0.1");
    }

    [Fact]
    public void A_card_tells_of_the_days_level_and_after_it_of_what_else_there_is()
    {
        const int won = 607, laterTask = 554;
        Begin();
        Play(Newcomer);
        var id = playerData.GetInstance().selfData.playerId;
        Server.Do(id, static turn =>
        {
            turn.Of<Belongings>().Level = 36;
            turn.Of<Errand>().Begin(laterTask);
            // Gives three stars to 101, 103 and so on to 119, the same in chapters 2 to 5, then to
            // 601, 603 and 605. The next in line is 607, which the card writes as 6-4, being the
            // fourth odd number of chapter 6.
            foreach (var level in Enumerable.Range(1, 5).SelectMany(static chapter => Enumerable.Range(0, 10).Select(place => chapter * 100 + place * 2 + 1)).Append(601).Append(603).Append(605))
                turn.Of<Harbour.Server.Progress>().Stars[level] = [1, 1, 1];
        });
        End();

        Begin();
        Play(Return + "\npass 2");
        // Kept so that both lists can be emptied for one check and put back, since the cards
        // opened below need them.
        var (levels, tasks) = (GameLibrary.mapOrdinary, EveryTaskModel.Instance.itemList);
        Assert.True(UIPostcard.HasNews);
        (GameLibrary.mapOrdinary, EveryTaskModel.Instance.itemList) = ([], []);
        Assert.False(UIPostcard.HasNews); // an empty card never comes
        (GameLibrary.mapOrdinary, EveryTaskModel.Instance.itemList) = (levels, tasks);
        Play("open UIPostcard\nwait UIPostcard\nsee UIPostcard/Card/Name 6-4\ntap UIPostcard/Card/GoBtn\nwait SceneEntry 10\ntap SceneEntry/BackBtn\ngone UILevel");
        // The victory is noted on the client and recorded on the server as well. The card then
        // speaks of what to do before the next level, and puts 6-5, which is 609, off until
        // tomorrow.
        UIPostcard.NoteVictory(won);
        Server.Do(id, static turn => (turn.Of<Harbour.Server.Progress>().Stars[won], turn.Of<Harbour.Server.Progress>().DayAhead) = ([1, 1, 1], turn.Today));
        Play("open UILevel\nwait UIPostcard 10\nsee UIPostcard/Card/Name Before: A Teacup\nsee UIPostcard/Card/More/Then Tomorrow: 6-5");
    }

    [Fact]
    public void Small_presents_pass_together_and_good_gear_has_its_page()
    {
        const long nail = 102010100, sword = 101041100;
        Begin();
        Play(Newcomer);
        // The second present comes while the strip of the first is still up, so there must be one
        // row reading 5, not two rows with 2 and 3.
        Give(nail, 2);
        Give(nail, 3);
        var strip = UITaskRewardPanel.Instance!;
        Assert.Equal(["5"], strip.multList.ItemList()!.Select(static row => row.Find("Itemcount")!.GetComponent<Label>()!.Text));
        // The strip has no active Close and goes away by itself; the sword's panel below has one.
        Assert.False(strip.Object.Find("Close")!.Active);
        Assert.True(Host.RunUntil(static () => UITaskRewardPanel.Instance == null, 3));
        Give(sword, 1);
        Assert.True(UITaskRewardPanel.Instance!.Object.Find("Close")!.Active);

        void Give(long thing, int count)
        {
            FerrowUtil.ShowReward([new ItemData(thing) { Count = count }], 0);
            Host.Run(0.5f);
        }
    }

    [Fact]
    public void News_is_for_those_who_know_the_old()
    {
        // The order of the cases matters. The first visit in language 4 shows no notice, and only
        // after its check is an older text stored, so the third visit has something to compare
        // with and opens the panel.
        foreach (var (language, isNew) in ((int, bool)[])[((int)DataDefine.languageType, false), (4, false), (4, true)])
        {
            // Written before Begin, so that the language is in place when the game starts.
            File.WriteAllText(Path.Combine(Home, "Language.txt"), $"{language}");
            Begin();
            Play("wait UILogin/ThirdLoginBtn 20\npass 12");
            // The language stands on both sides only so that a failure tells which case it was.
            Assert.Equal((language, isNew), (language, Control.GetUIObject(UIPanelID.UIGameAffiche) != null));
            if (language == 4)
                Settings.Set("notices", "The tide is in.");
            End();
        }
    }

    [Fact]
    public void A_bubble_points_at_what_beginners_can_press()
    {
        Begin();
        Play(Newcomer + "\nwait EctypeBtn/ShowTextTip(Clone) 25\nsee ShowTextTip(Clone)/title The road goes on here");
        // Only the client's copy of the level is raised; that must be enough to end the bubble.
        playerData.GetInstance().selfData.level = 50;
        Host.Run(60);
        // The bubble may be gone or merely inactive; both come out as null here.
        Assert.Null(World.Find("ShowTextTip(Clone)") is { ActiveInTree: true } bubble ? bubble : null);
    }
}
