using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The gift for time played, what waits for the city to be free, and the dots on the buttons.
public sealed partial class UI_Setting
{
    private const int Claim = 100037;
    private const int ClockLayout = 110010;

    /// <summary>Seconds of rest after which something new presents itself: nobody is to touch it by mistake.</summary>
    private const float BeforeNews = 4;

    /// <summary>Who walks moves further between two frames.</summary>
    private const float Still = 0.02f;

    /// <summary>The dots on the gift for time played, on the function that opens next, on the way to the heroes, and on the gifts for settling in.</summary>
    public SceneObject onlineBtnRedPoint, unlockBtnRedPoint, heroRedPoint, settlingRedPoint;

    /// <summary>Jumps when something falls into the bag behind it.</summary>
    public GrowTween bagBtnTs;

    /// <summary>Those of the menu's red points that the server knows.</summary>
    public List<RedPoint> CurrentRPointList = [];

    private Tween[] onlineRewardBtnTweenRotatiton;
    private Label OnlineRewardTimeLabel;
    private long? shownCountDown;
    private float rested;
    private Vector3 stoodAt;

    public void ShowBagTweenScale()
    {
        if (bagBtnTs == null)
            return;
        bagBtnTs.ResetToStart();
        bagBtnTs.Finished = bagBtnTs.ResetToStart;
        bagBtnTs.PlayForward();
    }

    protected override void OnBaseUpdate(float deltaTime)
    {
        ShowOnlineReward();
        if (UIAchieveinHandle.achievementIdList.Count > 0 && !StoryWay.IsOn && !GUIManager.Instance.HasFullScreenUIActive() && UITaskRewardPanel.Instance == null
            && Control.GetUIObject(UIPanelID.UIPostcard) == null)
            CreateArchieve();
        var isStanding = CharacterManager.player.Alive() is { } hero && Vector3.Distance(hero.Position, stoodAt) < Still;
        stoodAt = CharacterManager.player.Alive()?.Position ?? default;
        rested = isStanding && IsAtRest ? rested + deltaTime : 0;
        if (GUIManager.Instance.CacheWillPopUI().Count > 0 && rested > BeforeNews && GUIManager.Instance.Dequeue() is var panel and not UIPanelID.none)
            CityWays.Open(panel);
    }

    /// <summary>The player looks at the town: nothing lies over it, nobody leads them, the story doesn't go on by itself, and they touch nothing.</summary>
    private static bool IsAtRest => CheckSubline.IsFree && !StoryWay.IsOn && !GUIManager.Instance.HaveOtherFullScreenUI() && SublineTaskManager.Instance.currTaskData == null
        && Input.Touches.Count == 0;

    private void InitStatus()
    {
        UiRoot.Current!.Object.GetOrAddComponent<DotWatch>();
        onlineRewardBtnTweenRotatiton = [.. onlineRewardBtn.Object.GetComponentsBelow<TurnTween>(withInactive: true)];
        OnlineRewardTimeLabel = Child<Label>("Drawer/Ways/OnlineRewardBtn/lblTime");
        RedPointControl.Instance.InitLocalRedPointData(CurrentRPointList, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        CHandleMgr.GetSingle().RegistHandle(MessageID.common_query_online_reward_ret, OnQueryOnlineRewardResultResponse);
    }

    private void InitRedDotObserver()
    {
        if (GameRedDot.RedDotMgr is not { IsSetUp: true } badges)
            return;
        Show(taskBtn.Object, RedDotEnum.Red_Task_Root_NonLeaf);
        Show(bagBtn.Object, RedDotEnum.Red_Item_Root_NonLeaf);
        Show(equipBtn.Object, RedDotEnum.Red_Equip_PutOn_NonLeaf);
        Show(welfareBtn.Object, RedDotEnum.Red_Welfare_Root_NonLeaf);
        Show(shopBtn.Object, RedDotEnum.Red_BlackMarket_Root_Leaf);
        Show(altarBtn.Object, RedDotEnum.Red_Altar_Root_NonLeaf);
        Show(sovereignWelfareBtn.Object, RedDotEnum.Red_SuperWelfare_Root_NonLeaf);
        Show(vipBtn.Object, RedDotEnum.Red_Vip_Root_NonLeaf);
        Show(carnivalBtn.Object, RedDotEnum.Red_Carnival_Root_NonLeaf);
        if (Object.Find("Drawer/Ways/AchieIcon") is { } feats)
            Show(feats, RedDotEnum.Red_Achieve_Root_NonLeaf);

        void Show(SceneObject button, string key) => badges.AddObserver(key, new CommonRedDotObserver(button));
    }

    private void ShowStatus()
    {
        RefreshSeverData(0);
        SetFunctionRedPointState();
    }

    /// <summary>
    /// A newcomer's dots: one on the way to all presents, and none where there is only something to look at, or to do each day, nor where heroes help themselves before the next fight. Once they are no newcomer any more, each tells only of its own again.
    /// </summary>
    private void ShowQuietDots()
    {
        if (!IsQuiet && !hasQuietDots || GameRedDot.RedDotMgr is not { IsSetUp: true } badges)
            return;
        hasQuietDots = IsQuiet;
        var hasPresents = badges.GetValue(RedDotEnum.Red_Welfare_Root_NonLeaf) > 0;
        if (!IsQuiet)
        {
            Show(welfareBtn, hasPresents);
            Show(bagBtn, badges.GetValue(RedDotEnum.Red_Item_Root_NonLeaf) > 0);
            Show(equipBtn, badges.GetValue(RedDotEnum.Red_Equip_PutOn_NonLeaf) > 0);
            Show(shopBtn, badges.GetValue(RedDotEnum.Red_BlackMarket_Root_Leaf) > 0);
            return;
        }

        Show(welfareBtn, hasPresents || isFestival && badges.GetValue(RedDotEnum.Red_Carnival_Root_NonLeaf) > 0 || isSettlingIn && settlingRedPoint.Active || onlineBtnRedPoint.Active);
        Show(bagBtn, GearChoice.Waiting != null);
        Show(heroBtn, HeroNews.AsksPlayer);
        Show(equipBtn, false);
        Show(enchantBtn, false);
        Show(shopBtn, false);

        static void Show(GUISingleButton button, bool isLit)
        {
            if (button.Object.Find("RedDot") is { } dot)
                dot.Active = isLit;
        }
    }

    private static bool OnQueryOnlineRewardResultResponse(CReadPacket packet)
    {
        OnlineData.Take(packet.data);
        return true;
    }

    /// <summary>Tells of achievements as soon as nothing lies over the city.</summary>
    private static void CreateArchieve()
    {
        if (!GameLibrary.IsMajorScene())
            return;
        foreach (var id in UIAchieveinHandle.achievementIdList)
            AchieveIntfScrollVi.Tell(id);
        UIAchieveinHandle.achievementIdList.Clear();
    }

    private void RefreshSeverData(int id)
    {
        RedPointControl.Instance.SetServerRedPointData(CurrentRPointList);
        ShowQuietDots();
    }

    private void SetFunctionRedPointState() =>
        unlockBtnRedPoint.Active = !IsQuiet && FunctionNoteModel.Instance.functionList.Exists(static f => f.isComplete == AwardType.CanAward);

    /// <summary>The gift for time played: gone for today, counting down, or waiting to be taken.</summary>
    private void ShowOnlineReward()
    {
        var isOver = OnlineData.IsOver;
        onlineRewardBtn.Object.Active = !isOver && CityWays.IsOpen(Welfare) && !IsQuiet;
        var left = OnlineData.Instance.GetCountDown();
        if (left == shownCountDown)
            return;
        shownCountDown = left;
        var isWaiting = !isOver && left == 0;
        OnlineRewardTimeLabel.Text = isOver ? "" : isWaiting ? TI18N.GetLang(Claim) : FerrowUtil.ToFomatTime(left, 0);
        FerrowUtil.SetLabelConfig(OnlineRewardTimeLabel, isWaiting ? Claim : ClockLayout);
        onlineBtnRedPoint.Active = isWaiting;
        foreach (var tween in onlineRewardBtnTweenRotatiton)
            tween.Enabled = isWaiting;
    }
}
