using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>All roads out of town: those to supplies, and those to trials and other players.</summary>
public sealed class UIExpeditionFunctionPanel : GUIBase
{
    public GUISingleButton Button_back;
    public GUISingleButton WelfareActivity_Gold, WelfareActivity_Drug, WelfareActivity_DarkCanyou, WelfareActivity_SnowLand, WelfareActivity_Wetlands;
    public GUISingleButton Activity_WorldBoss;
    public GUISingleCheckBoxGroup btnCheckBox;

    /// <summary>The pages, in the order of their tabs.</summary>
    public SceneObject[] panels = [];

    private int page;

    public override UIPanelID GetUIKey() => UIPanelID.UIExpeditionEnterPanel;

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        UIExpeditionMgr.RequesrDungonList();
        Button_back.onClick = OnClickBack;
        Bind(WelfareActivity_Gold, ActivityIndex._1, 13);
        Bind(WelfareActivity_Drug, ActivityIndex._2, 92);
        Bind(WelfareActivity_DarkCanyou, ActivityIndex._3, 16);
        Bind(WelfareActivity_SnowLand, ActivityIndex._4, 93);
        Bind(WelfareActivity_Wetlands, ActivityIndex._5, 16);
        Outings.Guests.Bind(Activity_WorldBoss, Activity_WorldBoss.Object.Find("Lock")!);
        btnCheckBox.onClick = OnCheckBox;
        ShowPage();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        Control.PlayBgmWithUI(UIPanelID.UIActivity);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private static void Bind(GUISingleButton road, ActivityIndex activity, int function)
    {
        var map = QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(LevelNumbers.MapOf((int)activity));
        road.Object.Find("Name")!.GetComponent<Label>()!.Text = map?.MapName ?? "";
        ShowLock(road.Object.Find("Lock")!, function);
        road.onClick = () =>
        {
            if (!DataDefine.isSkipFunction && !CityWays.Enter(function))
                return;
            CityWays.OpenBeside(UIPanelID.UITreasurePanel, activity);
            SublineTaskManager.Instance.GoOn(3);
        };
    }

    /// <summary>Covers a way that isn't open yet, and says from when on it is.</summary>
    public static void ShowLock(SceneObject cover, int function)
    {
        cover.Active = !DataDefine.isSkipFunction && !CityWays.IsOpen(function);
        cover.Find("Label")!.GetComponent<Label>()!.Text =
            QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(function)?.limit_Show ?? "";
    }

    /// <summary>A number opens that page: 1 is the first.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        page = uiParams is [int number, ..] && number > 1 ? number - 1 : 0;
        base.SetUI(uiParams);
    }

    private void OnCheckBox(int index, bool isOther)
    {
        page = index;
        ShowPage();
    }

    private void ShowPage()
    {
        btnCheckBox.setMaskState(page);
        for (var i = 0; i < panels.Length; i++)
            panels[i].Active = i == page;
        foreach (var tween in panels[page].GetComponents<Tween>())
        {
            tween.ResetToStart();
            tween.PlayForward();
        }
    }

    private void OnClickBack()
    {
        Control.PlayBGmByClose(UIPanelID.UIActivity);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
        if (UI_Setting.GetInstance() is { } city)
            city.mEntryType = UISceneEntryType.RiskyType;
    }
}
