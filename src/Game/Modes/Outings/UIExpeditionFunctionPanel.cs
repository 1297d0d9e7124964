using System.Globalization;
using Harbour.Engine;
using Oremond;
using PB_Datas;

namespace Harbour.Game;

/// <summary>All roads out of town: those to supplies, and those to trials and other players.</summary>
public sealed class UIExpeditionFunctionPanel : GUIBase
{
    public GUISingleButton Button_back;
    public GUISingleButton WelfareActivity_Gold, WelfareActivity_Drug, WelfareActivity_DarkCanyou, WelfareActivity_SnowLand, WelfareActivity_Wetlands;
    public GUISingleCheckBoxGroup btnCheckBox;

    /// <summary>The pages, in the order of their tabs; two tabs may share one.</summary>
    public SceneObject[] panels = [];

    /// <summary>The roads' texts begin behind this row.</summary>
    private const int TextsBefore = 4;

    private int page;

    protected override uint[] HearsOf => [MessageID.pve_eventdungeon_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIExpeditionEnterPanel;

    /// <summary>The server has told which roads are open today.</summary>
    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        BindRoads();
    }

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
        BindRoads();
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

    private void BindRoads()
    {
        Bind(WelfareActivity_Gold, ActivityIndex._1, 13);
        Bind(WelfareActivity_Drug, ActivityIndex._2, 92);
        Bind(WelfareActivity_DarkCanyou, ActivityIndex._3, 16);
        Bind(WelfareActivity_SnowLand, ActivityIndex._4, 93);
        Bind(WelfareActivity_Wetlands, ActivityIndex._5, 16);
        foreach (var page in panels.Distinct())
        {
            page.GetComponent<UIPvePanel>().Alive()?.ShowLeft();
            page.Find("PvpPanel").Alive()?.GetComponent<UIPvpPanel>().Alive()?.ShowLeft();
        }
    }

    private static void Bind(GUISingleButton road, ActivityIndex activity, int function)
    {
        var map = QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(LevelNumbers.MapOf((int)activity));
        road.Object.Find("Name")!.GetComponent<Label>()!.Text = map?.MapName ?? "";
        var cover = road.Object.Find("Lock")!;
        ShowLock(cover, function);
        if (!cover.Active && UIActivtityModel.IsKnown && !UIActivtityModel.IsOpen(activity)
            && DatasManager.Instance.GetData<ActivityConfigData>(TextsBefore + (int)activity) is { } texts)
        {
            cover.Active = true;
            cover.Find("Label")!.GetComponent<Label>()!.Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("RoadOpenOn"), TI18N.GetLang(texts.describeTime));
        }

        var times = UIActivtityModel.TimesInfo(activity);
        Outings.ShowToday(road, !cover.Active && UIActivtityModel.IsKnown ? Outings.LeftOf(times.LeftTimes, times.TotalTimes) : "");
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
            panels[i].Active = panels[i] == panels[page];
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
