/*
 * Builds the lighthouse's screen from its prefab, binds the buttons, and runs the clock of the
 * server's day. The constructor finds the parts and leaves the side pieces at their start;
 * EnterIceTowerUI then fills the list, and only after the player's floor is lit do those pieces
 * move in. Presses go to the manager through IceTowerEvent or open other screens directly. When
 * the clock runs out, the panel asks the server again, and the manager answers with BeginDay.
 * ClearData must end each panel, as the clock, the waiting routine and the static state of the
 * rows outlive its objects.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The lighthouse's screen: floors upon each other, what waits on the chosen one, and what the highest pays each day. It belongs
/// to its manager, which opens and closes it.
/// </summary>
public sealed partial class UIIceTowerPanel
{
    private const string Template = "Prefab/UIPanel/UIIceTowerPanel", Content = "ContencePanel";
    private const int Activity = 11, Ranking = 90, Shop = 6;
    private const int Tick = 1000;

    private readonly IceTowerEvent _callBack;
    /// <summary>
    /// Stays null when the constructor gives up early; ClearData and the delayed steps test it for
    /// that reason.
    /// </summary>
    private readonly SceneObject _curObj = null!, nextTweenMask = null!, boxObj = null!;
    private readonly BossObjView bossObj = null!;
    private readonly ScrollView _scroView = null!;
    private readonly WrapList _wrap = null!;
    private readonly Label _batTitleLa = null!, _cutDownTime = null!;
    private readonly GUISingleButton _battleBtn = null!, _getRewardBtn = null!;
    private readonly Grid _firClearGridPar = null!, _dailyRewardGridPar = null!;
    private readonly HeroItemUI[] heroList = [];

    /// <summary>What lies around the floors comes in from the edges, once the player's floor is lit.</summary>
    private readonly MoveTween[] m_EnterTweens = [];

    /// <summary>
    /// Fill adds to these and hides what it doesn't need, so they may hold more cells than are
    /// shown.
    /// </summary>
    private readonly List<RewardItemUI> _firClearUIList = [], _dailyRewardUIList = [];
    private ThroneNode? _curActiIceItem;

    /// <summary>Whatever still waits for its moment.</summary>
    private Routine? entering;

    public UIIceTowerPanel(IceTowerEvent callBack)
    {
        _callBack = callBack;
        if (Game.UiRoot is not { } root)
        {
            Log.Error("根节点为空！！！");
            return;
        }

        if (ResourceManager.Instance.LoadPrefab(Template) is not { } template)
        {
            Log.Error("加载冰封塔UI预设失败！！！");
            return;
        }

        _curObj = template.Copy();
        FerrowUtil.SetParent(_curObj, root);
        (_scroView, _wrap) = (Part<ScrollView>("ScrollView"), Part<WrapList>("ScrollView/WrapContant"));
        (nextTweenMask, boxObj, bossObj) =
            (Of("NextTweenMask"), Of("RightAnchor/Tween/boxObj"), Of("RightAnchor/Tween/bossObj").GetComponent<BossObjView>()!);
        (_batTitleLa, _cutDownTime) = (InContent<Label>("RightAnchor/Tween/LayerBattleTitleLab"),
            InContent<Label>("RightAnchor/Tween/CutDown"));
        (_firClearGridPar, _dailyRewardGridPar) =
            (InContent<Grid>("RightAnchor/Tween/firstClearRewardGrid"),
                InContent<Grid>("LeftBottomAnchor/Tween/DailyRewardGrid"));
        // The children of TwoHero come first, then those of ThreeHero. A cell's place here is the
        // index into the floor's hero_id, so the order matters.
        heroList = [.. new[] { "TwoHero", "ThreeHero" }.SelectMany(row => Of("RightAnchor/Tween/" + row).Children)
            .Select(static cell => new HeroItemUI(cell))];
        Bind("LeftTopAnchor/Tween/BackBtn", _callBack.OnBackClick);
        Bind("LeftTopAnchor/Tween/BackBtn/RuleBtn", _callBack.OnRuleClick);
        // The floor is read when the button is pressed, not now, so SetDetailData must have run by
        // then.
        _battleBtn = Bind("RightAnchor/Tween/battleBtn", () => _callBack.OnChallengeClick(_curActiIceItem!));
        _getRewardBtn = Bind("LeftBottomAnchor/Tween/getRewardBtn", _callBack.OnOneClickAccept);
        Bind("LeftAnchor/Tween/bossRewardBtn", static () => ClientSendDataMgr.GetSingle().GetIceTowerSend().GetItemList());
        Bind("LeftAnchor/Tween/rankBtn", static () => CityWays.Open(UIPanelID.UIRankPanel, Ranking));
        Bind("LeftAnchor/Tween/shopBtn", static () => CityWays.Open(UIPanelID.UIShopPanel, Shop));
        Bind("LeftAnchor/Tween/replay", () => CityWays.OpenBeside(UIPanelID.UIIceTwoerRecord, _curActiIceItem));
        Bind("RightAnchor/Tween/CheckBtn",
            () => EventManager.Instance.Trigger(new Event_ShowFormationDetailInfo(_curActiIceItem!.monster_formation)));
        _wrap.ShowItem = UpdateItem;
        // Stays off until EnterIceTowerUI has made the rows and set how far the list may scroll.
        _wrap.Enabled = false;

        // Needs the clock's label and the rent button, so it comes after both are found.
        BeginDay();
        // The price is the first value of the first itemConsume entry. Without one the property
        // keeps its default.
        if (DatasManager.Instance.GetData<ActivityConfigData>(Activity) is { itemConsume: [{ value: [var price, ..] }, ..] })
            ChallegeMoneyType = GoodsDataOperation.Instance.GetMoneyType(price);
        m_EnterTweens = [.. new[] { "LeftTopAnchor", "LeftAnchor", "LeftBottomAnchor",
            "RightAnchor" }.Select(side => InContent<MoveTween>(side + "/Tween"))];
        // OnNextTweenFinished plays these forward, so they must first stand at their start.
        foreach (var tween in m_EnterTweens)
            tween.ResetToStart();
        // Stays on while the list climbs and the floor is lit; OnNextTweenFinished turns it off.
        nextTweenMask.Active = true;
        GUIManager.Instance.CheckTransCover(_curObj.GetComponent<Panel>());
        GUIManager.Instance.Set2Top(_curObj);
    }

    /// <summary>What a try costs.</summary>
    public MoneyType ChallegeMoneyType { get; }

    private static UIThroneData State => playerData.GetInstance().throneData;

    /// <summary>The server's day has begun: its end is counted down to, and rent can be had again.</summary>
    public void BeginDay()
    {
        // Takes off a clock that may still run. Two of them would count the same day down twice as
        // fast.
        RunTimeUtil.Instance.OutAction(RefrenshCutDown);
        _cutDownTime.Object.Active = State.nextRefresh > 0;
        ShowClock();
        ShowRent();
        if (State.nextRefresh > 0)
            RunTimeUtil.Instance.InAction(RefrenshCutDown, Tick, -1, RunState.LOOP);
    }

    /// <summary>A second has passed.</summary>
    public void RefrenshCutDown()
    {
        // Counts in the player's shared state, so the time left isn't lost with the screen.
        State.nextRefresh--;
        ShowClock();
        // From 1 the ticks give 0 and then -1, so the day ends one tick after the clock shows
        // zero. The hidden label marks a day that has already ended, so a further tick sends no
        // second request.
        if (State.nextRefresh >= 0 || !_cutDownTime.Object.Active)
            return;
        _cutDownTime.Object.Active = false;
        RunTimeUtil.Instance.OutAction(RefrenshCutDown);
        // Set before the request, so that the answer only renews the day and the list stays where
        // the player scrolled it.
        UIIceTowerMgr.refreshTimeCutDown = true;
        MessageController.Instance.Send(MessageID.pve_throne_list_req, C2SMessageType.ActiveWait);
    }

    /// <summary>Closes the screen.</summary>
    public void ClearData()
    {
        RunTimeUtil.Instance.OutAction(RefrenshCutDown);
        // Otherwise a delayed step of the entrance could still come due after the screen is
        // closed.
        CoroutineUtil.Instance.Stop(entering);
        (UIIceTowerItem.CurChallege, UIIceTowerItem.curFireBoomed) = (null, false);
        if (_curObj != null)
            _curObj.Destroy();
    }

    private void ShowClock() => _cutDownTime.Text = FerrowUtil.ToFomatTime(State.nextRefresh, 0);

    private static void SetObjectState(GUISingleButton button, bool isShow) =>
        button.SetState(isShow ? ButtonState.Normal : ButtonState.Disabled);

    /// <summary>
    /// Paths here start below ContencePanel, while Part starts at the prefab's root; the scroll
    /// view and its list are found that way.
    /// </summary>
    private SceneObject Of(string path) => _curObj.Find($"{Content}/{path}")!;

    private T Part<T>(string path) where T : Component => _curObj.Find<T>(path);

    private T InContent<T>(string path) where T : Component => Of(path).GetComponent<T>()!;

    private GUISingleButton Bind(string path, Action press)
    {
        var button = InContent<GUISingleButton>(path);
        // Sets the handler rather than adding one, so binding a path again replaces the former
        // action.
        button.onClick = () => press();
        return button;
    }
}
