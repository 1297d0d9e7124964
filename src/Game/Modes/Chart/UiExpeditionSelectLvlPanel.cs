using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a chart stands.</summary>
public enum MapState { isOpen, isClose, onFright }

/// <summary>
/// What lies beyond the chart: four corners of the map. The one chosen comes closer, and the player reads what it is like.
/// </summary>
public sealed class UiExpeditionSelectLvlPanel : GUIBase
{
    private const string OtherUnderWay = "UI_YZ_001", NoneLeft = "UI_YZ_026", UnderWay = "UI_YZ_011", Level = "CW_CW_003";
    private const float SecondsOfEnd = 1.5f, SecondsBack = 0.4f;

    private static readonly int[] Charts = [40102, 40112, 40122, 40132];
    private static readonly string[] Papers = ["UI_YZ_022", "UI_YZ_023", "UI_YZ_024", "UI_YZ_025"];

    public Label laMapName, lestTimes;
    public Label[] mapName = [];

    /// <summary>Stands on the chart that is being sailed, in place of its button.</summary>
    public GUISingleButton stateObj;
    public SceneObject[] lockObj = [];
    public GUISingleButton backBtn;
    public MoveTween mapTween;
    public GrowTween tweenScale;
    public SceneObject btnPanel;
    public GUISingleButton[] btns = [];

    /// <summary>Where the map moves when a corner is chosen.</summary>
    public Vector3[] position = [];

    private readonly MapState[] states = [MapState.isClose, MapState.isClose, MapState.isClose, MapState.isClose];
    private SceneNode?[] sceneNodes = [];
    private UIExpeditionPassType? details;

    /// <summary>The chart that is being sailed, or the first one.</summary>
    internal SceneObject Next => btns[Math.Max(0, Array.IndexOf(states, MapState.onFright))].Object;

    private static bool IsUnderWay => UIExpeditionMgr.fightingDungeonID != 0;

    public override UIPanelID GetUIKey() => UIPanelID.UIExpeditionSelectLvl;

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.PVEcion, MoneyType.Gold, MoneyType.Diamond]);
        sceneNodes = Array.ConvertAll(Charts, static chart => Tables.Row<SceneNode>(chart));
        foreach (var (i, button) in btns.Index())
            button.onClick = () => Choose(i);
        stateObj.onClick = () => Choose(Array.IndexOf(Charts, UIExpeditionMgr.fightingDungeonID));
        backBtn.onClick = OnBack;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
        ShowOrHideModel.ShowEvent?.Invoke(false);
        RefreshBtnState();
        SublineTaskManager.Instance.GoOn(4);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>Shows anew which charts are open, and which one is being sailed.</summary>
    public void RefreshBtnState()
    {
        lestTimes.Text = UIExpeditionMgr.TimesLeft;
        stateObj.Object.Active = false;
        foreach (var (i, row) in sceneNodes.Index())
        {
            if (row == null)
                continue;
            var isOpen = DataDefine.isSkipFunction || playerData.GetInstance().selfData.level >= row.pass_lv;
            var isSailed = isOpen && row.SceneId == UIExpeditionMgr.fightingDungeonID;
            states[i] = isSailed ? MapState.onFright : isOpen ? MapState.isOpen : MapState.isClose;
            mapName[i].Text = row.SceneName;
            btns[i].Object.Find<Label>("MapLvl").Text =
                FerrowUtil.WithLevel(FerrowUtil.GetLanguageConfigValue(Level), row.pass_lv);
            lockObj[i].Active = !isOpen;
            if (!isSailed)
                continue;
            stateObj.Object.Active = true;

            // A part of the chart's own button: a guide that points there finds it touchable.
            stateObj.Object.SetParent(btns[i].Object);
            stateObj.Object.Position = btns[i].Object.Position;
            stateObj.Object.Find<Label>("Label").Text = FerrowUtil.GetLanguageConfigValue(UnderWay);
        }
    }

    /// <summary>The end of an expedition is seen for a moment before its chart is free again.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!Global.isEnd)
            return;
        Global.isEnd = false;
        CallLater(RefreshBtnState, SecondsOfEnd);
    }

    private static void Tell(string key) => Control.Tip(FerrowUtil.GetLanguageConfigValue(key));

    private void Choose(int chart)
    {
        if (details != null || sceneNodes.ElementAtOrDefault(chart) is not { } row || states[chart] == MapState.isClose)
            return;
        if (IsUnderWay && states[chart] != MapState.onFright)
        {
            Tell(OtherUnderWay);
            return;
        }

        if (!IsUnderWay && UIExpeditionMgr.rtime <= 0)
        {
            Tell(NoneLeft);
            return;
        }

        btnPanel.Active = false;
        details = Control.CreatPrefab(UIPanelID.UIExpeditionPassType, Object, null)?.GetComponent<UIExpeditionPassType>();
        details.Alive()?.RefreshPanel(row, chart, FerrowUtil.GetLanguageConfigValue(Papers[chart]));
        GUIManager.Instance.Set2Top(backBtn.Object);
        mapTween.To = mapTween.From + position[chart];
        tweenScale.PlayForward();
        mapTween.PlayForward();
        SublineTaskManager.Instance.GoOn(5);
    }

    /// <summary>From a corner back to the whole map, and from there to the outings.</summary>
    private void OnBack()
    {
        if (details != null)
        {
            details.Object.Destroy();
            details = null;
            tweenScale.PlayReverse();
            mapTween.PlayReverse();
            CallLater(() => btnPanel.Active = true, SecondsBack);
            RefreshBtnState();
            return;
        }

        SublineTaskManager.Instance.Leave();
        Global.mCurSceneType = SceneType.NONE;
        if (UIExpeditionMgr.IsOnCourt)
            UIExpeditionMgr.GoHome();
        else
            Control.HideGUI(GetUIKey());
    }
}
