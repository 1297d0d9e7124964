using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets heroes come who have joined, tells what waits after the login and which functions have opened, and begins the guide that
/// waits, as soon as the player stands in the city with nothing before them. Guides to side tasks leave the way to the story.
/// </summary>
[PerAccount]
public sealed class CheckSubline : Component
{
    /// <summary>Who is on the way to the next fight isn't kept waiting; others are left twice as much time.</summary>
    private const float LookPeriod = 0.25f, FirstLook = 0.1f;

    /// <summary>
    /// From this level on the town waits to be discovered: only who stands about for so long is led through something new.
    /// </summary>
    private const int Curious = 4;
    private const float StandsAbout = 6;

    /// <summary>What brings much for nothing: a first ring that calls a great hero.</summary>
    private const int FirstRing = 10601;

    /// <summary>A saddle breathes.</summary>
    private const float Still = 0.1f;

    private Vector3 stoodAt;
    private bool hasLetGo;

    /// <summary>Somebody new was met on this way home: others, chests and lessons wait for the next one.</summary>
    private bool hasMet;

    private float busyAt, lookedAt = float.NegativeInfinity;

    /// <summary>
    /// How often the player has come to the city since the login: whoever comes from a fight wants the next one.
    /// </summary>
    private static int arrivals;

    /// <summary>So long a newcomer looks at the town before the story goes on.</summary>
    private const float LooksAbout = 6;
    private static bool hasSetOff, hasRung;

    /// <summary>When the bell was rung, and how long the server has to tell who comes.</summary>
    private static float rungAt = float.NegativeInfinity;
    private const float Answer = 1.5f;

    /// <summary>Nothing covers the city, and nobody speaks.</summary>
    internal static bool IsFree => GameLibrary.IsMajorScene() && IsClear;

    /// <summary>The same on any map.</summary>
    internal static bool IsClear =>
        !Control.HasFullScreenUIActive() && !Array.Exists(Busy, static panel => Control.GetUIObject(panel) != null)
        && !TaskEffectManager.IsRewarding && World.Find("ShowUpgradeEffectPanel") == null && !Global.isMainCityUpgrade;

    /// <summary>They lie over a page or over the town, and wait for an answer.</summary>
    private static readonly UIPanelID[] Offers =
    [
        UIPanelID.UIShopMallPropDetailPanel, UIPanelID.UIShopBuyEquipTipModel, UIPanelID.UIBuyEnergyVitality,
        UIPanelID.UIGoldHand, UIPanelID.UIUseExpVialPanel, UIPanelID.UIUseEnergyItemPanel, UIPanelID.UIOpenBagBoxPanel,
        UIPanelID.UIGoodsGetWayPanel, UIPanelID.UIRoleSettingPanel,
    ];

    /// <summary>The player is being asked something.</summary>
    internal static bool IsAsked => Array.Exists(Offers, static panel => Control.GetUIObject(panel) != null);

    private static readonly UIPanelID[] Busy =
    [
        UIPanelID.UIDialogue, UIPanelID.UIUpgrade, UIPanelID.UITaskList, UIPanelID.UITaskInfoPanel, UIPanelID.UILevel,
        UIPanelID.SceneEntry, UIPanelID.BagSysPanel, UIPanelID.UIPopUp, UIPanelID.MaskPanel, UIPanelID.UILoading,
        UIPanelID.UILottryHeroEffect, UIPanelID.UIResultLottery, UIPanelID.UIWaBaoPanel, UIPanelID.UITaskCollectPanel,
        UIPanelID.UIBells, .. Offers,
    ];

    protected override void OnStarted()
    {
        arrivals++;
        CallEvery(GoOnIfFree, FirstLook, LookPeriod);
    }

    /// <summary>Who opens something in town of their own accord has other plans than the story, also once it is closed.</summary>
    protected override void OnFrame()
    {
        if (StoryWay.IsOn && !SublineTaskManager.Instance.isSublineGuide && TouchRouter.Touch.Pressed.Alive() is { } pressed
            && pressed.GetComponentAbove<MajorCityDefaultPanle>() != null && pressed.GetComponentAbove<UITaskTracker>() == null)
            StoryWay.End();
    }

    /// <summary>Whoever stands about in town with nothing before them is led to whatever comes next.</summary>
    private void GoOnIfFree()
    {
        if (CharacterManager.player.Alive() is not { } hero || !StoryWay.IsOn && Time.Seconds - lookedAt < 1.5f * LookPeriod)
            return;
        lookedAt = Time.Seconds;
        // A key that was still held in the fight steers nowhere.
        hasLetGo |= !PlayerMotion.IsSteered;
        if (hasLetGo && PlayerMotion.IsSteered && !StoryWay.IsExpected)
            StoryWay.GiveWay();
        StoryWay.NoteErrand();

        // Whoever walks has something in mind.
        var isStanding = Vector3.Distance(hero.Position, stoodAt) < Still;
        stoodAt = hero.Position;
        if (!isStanding || !IsFree || TouchRouter.Touch.Pressed != null)
            busyAt = Time.Seconds;
        if (isStanding && IsFree && TouchRouter.Touch.Pressed == null)
            Array.Exists(Steps, static step => step());
    }

    /// <summary>
    /// What may come next, in this order. Each says whether it has done something, or something still goes on: then the others
    /// wait.
    /// </summary>
    private Func<bool>[] Steps => field ??=
    [
        () => Meets(HeroArrivals.ShowNext), static () =>
        Global.IsCloseBranchGuide, static () => ShowTipMgr.Instance.OncloseHandler(), ShowOpened,
        LookAbout, PointAtFirstTask, TeachFirstLessons, LeadAgain, () => Meets(RingForRing),
        () => StoryWay.IsOn && !hasMet && (Meets(HeroCall.Next) || StarChests.Next()), GoOnWithStory, ShowSomethingNew,
    ];

    private bool Meets(Func<bool> somebody)
    {
        var comes = somebody();
        hasMet |= comes;
        return comes;
    }

    private static bool IsBeginner => playerData.GetInstance().selfData.level < Curious;

    /// <summary>The story wants nothing just now. The first lessons are its own.</summary>
    private static bool HasTime =>
        IsBeginner || !StoryWay.IsWaiting && TaskAutoTraceManager._instance.Alive() is not { IsTaskOperation: true };

    private static bool ShowOpened()
    {
        if (playerData.GetInstance().mUnloc is not [var opened, ..])
            return false;
        ShowUpgradeEffectPanel.Instance.SetUpgradeData(opened);
        return true;
    }

    /// <summary>Who comes to town for the first time looks about, and then goes to who waits for them.</summary>
    private bool LookAbout()
    {
        if (hasSetOff || UITaskItemZhuiZong.First is not { IsFirstTalk: true })
            return false;
        if (Time.Seconds - busyAt < LooksAbout)
            return true;
        hasSetOff = true;
        StoryWay.Begin();
        return false;
    }

    /// <summary>The hand is for those who had other plans.</summary>
    private static bool PointAtFirstTask() =>
        playerData.GetInstance().guideData.uId != 0
        || !StoryWay.IsOn && UITaskItemZhuiZong.First is { } first && first.CreateFirstTaskGuide();

    /// <summary>Who has closed what the story opened wants to stroll: the hand waits until they stand about.</summary>
    private bool TeachFirstLessons() => IsBeginner && !StoryWay.IsOn && StandsIdly && Lead();

    private bool StandsIdly => Time.Seconds - busyAt > 2 * StandsAbout;

    /// <summary>A guide that was broken off comes back; one that has come to its end leaves the player to the story.</summary>
    private bool LeadAgain()
    {
        var guide = SublineTaskManager.Instance;
        if ((HasTime && (!IsBeginner || StandsIdly) || guide.IsLost) && guide.BrokenOff is not 0 and var again && Lead(again))
            return true;
        if (guide.HasLed())
            StoryWay.Begin();
        return false;
    }

    /// <summary>Somebody who is on their way is spared the one to the bell: whoever it calls comes to them. Who has just met somebody else meets them another time.</summary>
    private bool RingForRing()
    {
        if (Time.RealSeconds < rungAt + Answer)
            return true;
        if (!StoryWay.IsOn || !StoryWay.HasAgreed && !StoryWay.IsFreeOnWay || hasRung || hasMet || !HeroCall.MayRing
            || !TaskManager.BranchTaskList.Exists(static task =>
                task.taskItem is { taskid: FirstRing, currState: (int)TaskProgress.Accept }))
            return false;
        hasRung = true;
        HeroCall.Ring();
        rungAt = Time.RealSeconds;
        return true;
    }

    private bool GoOnWithStory()
    {
        if (!StoryWay.Next())
            return false;
        busyAt = Time.Seconds;
        return true;
    }

    private bool ShowSomethingNew() => HasTime && (IsBeginner ? StandsIdly : arrivals == 1 || Time.Seconds - busyAt > StandsAbout) && Lead();

    /// <summary>Begins the guide that waits, or only that of one task.</summary>
    private static bool Lead(int only = 0) => UITaskTracker.instance.Alive() is { } tracker && tracker.startBranchTaskGuide(only);
}
