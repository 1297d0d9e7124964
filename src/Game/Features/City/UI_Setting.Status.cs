/*
 * Keeps the menu's live displays up to date: connection, battery, red points and the gift for time
 * played. InitStatus finds the parts and registers for news, ShowStatus refreshes the dots and
 * starts the battery timer, and OnBaseUpdate redraws the gift and lets waiting achievements and
 * panels out when no full screen panel is active. OnRelease stops the timer.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Connection and battery, the gift for time played, and the dots on the buttons.
public sealed partial class UI_Setting
{
    /// <summary>
    /// Serves both as the number of the text and as that of the label's layout.
    /// </summary>
    private const int Claim = 100037;
    private const int ClockLayout = 110010;
    private const float BatteryPeriod = 60;

    /// <summary>The dots on the gift for time played, and on the function that opens next.</summary>
    public SceneObject onlineBtnRedPoint;
    public SceneObject unlockBtnRedPoint;

    /// <summary>Lets the bag jump when something falls into it.</summary>
    public GrowTween bagBtnTs;

    /// <summary>Those of the menu's red points that the server knows.</summary>
    public List<RedPoint> CurrentRPointList = [];

    private Tween[] onlineRewardBtnTweenRotatiton;
    private Label OnlineRewardTimeLabel;
    private Sprite wifiState;
    private Label pingNum;
    private Sprite batteryState;
    /// <summary>
    /// The count drawn last. It starts as null, so the first count is drawn even if it is 0.
    /// </summary>
    private long? shownCountDown;

    /// <summary>Shows how long an answer of the server takes, in milliseconds.</summary>
    public void SetPingLb(int ping)
    {
        // A lost connection looks like a ping of 200 or more, but keeps the last number on show.
        // Otherwise 150 gives wifi_2 and 99 gives wifi_3.
        var isConnected = ClientNetMgr.GetSingle().IsConnect();
        var (sprite, colour) = !isConnected || ping >= 200 ? ("wifi_1", new Colour(1, 0.42f, 0.36f))
            : ping >= 100 ? ("wifi_2", new Colour(1, 0.82f, 0.3f))
            : ("wifi_3", new Colour(0.48f, 0.88f, 0.48f));
        wifiState.SpriteName = sprite;
        pingNum.Colour = colour;
        if (isConnected)
            pingNum.Text = $"{ping}ms";
    }

    public void ShowBagTweenScale()
    {
        if (bagBtnTs == null)
            return;
        // Starting over lets a second item restart a jump that is still running; the same reset at
        // the end puts the bag back to its starting size.
        bagBtnTs.ResetToStart();
        bagBtnTs.Finished = bagBtnTs.ResetToStart;
        bagBtnTs.PlayForward();
    }

    protected override void OnRelease()
    {
        CancelCalls(ShowBattery);
        base.OnRelease();
    }

    protected override void OnBaseUpdate(float deltaTime)
    {
        ShowOnlineReward();
        if (UIAchieveinHandle.achievementIdList.Count > 0 && !GUIManager.Instance.HasFullScreenUIActive() && UITaskRewardPanel.Instance == null)
            CreateArchieve();
        // Dequeue takes the panel out of the queue, so it has to come last: while a full screen
        // panel is active the queue stays untouched. At most one panel opens per update.
        if (GUIManager.Instance.CacheWillPopUI().Count > 0 && !GUIManager.Instance.HasFullScreenUIActive()
            && GUIManager.Instance.Dequeue() is var panel and not UIPanelID.none)
            CityWays.Open(panel);
    }

    private void InitStatus()
    {
        onlineRewardBtnTweenRotatiton = [.. onlineRewardBtn.Object.GetComponentsBelow<TurnTween>(withInactive: true)];
        OnlineRewardTimeLabel = Child<Label>("TopTween/TopRightGrid2/OnlineRewardBtn/lblTime");
        wifiState = Child<Sprite>("WifiState");
        pingNum = Child<Label>("WifiState/PingNum");
        batteryState = Child<Sprite>("Battery/BatteryLevel");
        pingNum.Text = " ";
        Object.Find("WifiState/CityID")!.Active = false;
        RedPointControl.Instance.InitLocalRedPointData(CurrentRPointList, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        CHandleMgr.GetSingle().RegistHandle(MessageID.common_query_online_reward_ret, OnQueryOnlineRewardResultResponse);
    }

    private void ShowStatus()
    {
        RefreshSeverData(0);
        SetFunctionRedPointState();
        // Showing the menu again would otherwise add a second timer. The new one reads the battery
        // at once, then every 60 seconds.
        CancelCalls(ShowBattery);
        CallEvery(ShowBattery, 0, BatteryPeriod);
    }

    private static bool OnQueryOnlineRewardResultResponse(CReadPacket packet)
    {
        OnlineData.Take(packet.data);
        return true;
    }

    /// <summary>Tells of achievements as soon as nothing lies over the city.</summary>
    private static void CreateArchieve()
    {
        // Returns before the list is cleared, so achievements earned elsewhere wait until the
        // player is back in town.
        if (!GameLibrary.IsMajorScene())
            return;
        foreach (var id in UIAchieveinHandle.achievementIdList)
            AchieveIntfScrollVi.Tell(id);
        UIAchieveinHandle.achievementIdList.Clear();
    }

    /// <summary>
    /// The id is ignored and the whole list refreshed, which is why ShowStatus can pass 0.
    /// </summary>
    private void RefreshSeverData(int id) => RedPointControl.Instance.SetServerRedPointData(CurrentRPointList);

    private void SetFunctionRedPointState() =>
        unlockBtnRedPoint.Active = FunctionNoteModel.Instance.functionList.Exists(static f => f.isComplete == AwardType.CanAward);

    private void ShowBattery() => batteryState.Fill = Device.BatteryLevel;

    /// <summary>The gift for time played: gone for today, counting down, or waiting to be taken.</summary>
    private void ShowOnlineReward()
    {
        var isOver = OnlineData.IsOver;
        ShowBelow(onlineRewardBtn, !isOver && CityWays.IsOpen(Welfare));
        var left = OnlineData.Instance.GetCountDown();
        // Label, dot and tweens are redone only when the count changes; the button's visibility is
        // set above this, on every update.
        if (left == shownCountDown)
            return;
        shownCountDown = left;
        // With 90 left the label shows a clock, and dot and turning are off. At 0 it shows the
        // claim text, with both on, unless the gifts are over; then the label is empty.
        var isWaiting = !isOver && left == 0;
        OnlineRewardTimeLabel.Text = isOver ? "" : isWaiting ? TI18N.GetLang(Claim) : FerrowUtil.ToFomatTime(left, 0);
        FerrowUtil.SetLabelConfig(OnlineRewardTimeLabel, isWaiting ? Claim : ClockLayout);
        onlineBtnRedPoint.Active = isWaiting;
        foreach (var tween in onlineRewardBtnTweenRotatiton)
            tween.Enabled = isWaiting;
    }
}
