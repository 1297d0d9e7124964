/*
 * Runs the frame with its four tabs and the panels inside it. SetUI stores the wanted tab and
 * view, and Init picks a hero, wires the buttons and writes MTableindex, which leads to
 * CheckBoxsOnClick. That method checks whether the tab may open, sets the titles and calls
 * RefreshCheck, which creates a panel the first time and afterwards shows and hides it. OnRelease
 * hides the panels and clears the shared hero, so Global.equipSelectHero lasts no longer than the
 * frame.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The frame of everything about gear. Each tab opens a panel of its own inside, which stays as long as the frame.
/// </summary>
public sealed class EquipSystemModel : GUIBase
{
    private const int ForgeFunction = 72;
    private const int CompoundFunction = 71;
    /// <summary>
    /// Asked only in ShowHandler, when deciding which tabs to leave out. Functions holds 0 for this
    /// tab, so a click on it is never refused.
    /// </summary>
    private const int BreakDown = 1, BreakDownFunction = 61;

    /// <summary>
    /// The index is the tab. Functions and Titles follow the same order, so a new tab needs an
    /// entry in each of the three.
    /// </summary>
    private static readonly UIPanelID[] Pages =
        [UIPanelID.EquipModel, UIPanelID.ResolveModel, UIPanelID.UIForgeCtrl, UIPanelID.CompoundModel];

    /// <summary>What must be open before a tab is; 0 for nothing.</summary>
    private static readonly int[] Functions = [0, 0, ForgeFunction, CompoundFunction];

    private static readonly (string Title, string Subtitle)[] Titles =
        [("101449", "UI_ZB_ZB_001"), ("UI_ZB_FJ_003", "UI_ZB_FJ_003_2"), ("101451", "UI_ZB_DL_001"), ("101450", "UI_ZB_DZ_001")];

    public static EquipSystemModel? instance;

    /// <summary>The badges of the tabs.</summary>
    public List<RedPoint> RPointList = [];

    public GUISingleCheckBoxGroup m_checkBoxs;
    public GUISingleButton backBtn;
    public GUISingleLabel titleText;
    public GUISingleLabel titleText_2;

    /// <summary>The panels that were opened inside.</summary>
    private readonly HashSet<UIPanelID> CheckDic = [];

    private int m_TableIndex;
    /// <summary>
    /// The view that EquipModel shall begin with; it is handed on when tab 0 is opened.
    /// </summary>
    private int m_NextTableIndex;

    /// <summary>The chosen tab. Writing it chooses the tab as a touch does.</summary>
    public int MTableindex
    {
        get => m_TableIndex;
        // The field isn't written here: CheckBoxsOnClick does so once the tab is allowed, so a
        // refused one leaves the old value.
        set => m_checkBoxs.DefauleIndex = value;
    }

    public override UIPanelID GetUIKey() => UIPanelID.EquipSystemModel;

    public void RefreshSeverData(int id) => RedPointControl.Instance.SetSingleServerRedPointData(RPointList, id);

    /// <summary>A level's page closed: what was found there can be worn.</summary>
    public void OnPanelClose(Evt_PanelClose args)
    {
        if (args.guiPanel.GetUIKey() == UIPanelID.UILevel)
            EquipModel.AskForGear();
    }

    public void CheckBoxsOnClick(int index, bool selected)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipCli, true, $"type: {index}");
        if (!selected || index < 0 || index >= Pages.Length)
            return;
        // A tab with 0 opens freely, and isSkipFunction lifts the condition for the others. On a
        // refusal the mark returns to the tab that is still open.
        if (Functions[index] != 0 && !DataDefine.isSkipFunction && !CityWays.Enter(Functions[index]))
        {
            m_checkBoxs.setMaskState(m_TableIndex);
            return;
        }

        ChangeColor.Instance?.SelectLabel(index);
        m_TableIndex = index;
        titleText.text = FerrowUtil.GetLanguageConfigValue(Titles[index].Title);
        titleText_2.text = FerrowUtil.GetLanguageConfigValue(Titles[index].Subtitle);
        // Laid out after both titles have changed, since their widths may differ.
        titleText.Object.Parent.Alive()?.GetComponent<Table>()?.LayOut();
        // Only EquipModel takes parameters: the view and place 1. They count at its first opening;
        // later RefreshCheck merely shows the panel and drops them.
        RefreshCheck(Pages[index], false, index == 0 ? [m_NextTableIndex, 1] : null);
        if (Functions[index] == ForgeFunction)
            UIForgeCtrl.Instance.Alive()?.CheckBoxsOnClick(0, true);
        else if (Functions[index] == CompoundFunction)
            CompoundCtrl.Instance.Alive()?.OnEquipToggleClick(null);
        if ((index, SublineTaskManager.Instance.currTaskId) is (0, 13103 or 13104) or (3, 12703 or 12803))
            SublineTaskManager.Instance.GoOn(3);
    }

    /// <summary>Shows one panel inside and hides the others.</summary>
    public void RefreshCheck(UIPanelID panelId, bool isHideAll, object?[]? parameters)
    {
        // Hides the wanted panel too if it was opened before; the branch below shows it again.
        foreach (var opened in CheckDic)
            Control.Hide(opened);
        // Add returns false for a panel that is already there, which then needs no second
        // creation.
        if (!CheckDic.Add(panelId))
        {
            Control.Show(panelId);
            return;
        }

        // The parent has to be set before ShowGUI, so that the new panel hangs inside this frame.
        Game.SetParent(Object);
        Control.ShowGUI(panelId, EnumOpenUIType.HalfOrChild, isHideAll, parameters);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [var tab, .. var more])
        {
            // Callers count tabs from 1: 1 gives index 0 and 4 gives 3. Anything outside is drawn
            // to the nearest tab, so 0 gives 0 and 9 gives 3.
            m_TableIndex = Math.Clamp(FerrowUtil.StringToInt($"{tab}") - 1, 0, Pages.Length - 1);
            m_NextTableIndex = more is [var view, ..] ? FerrowUtil.StringToInt($"{view}") : m_NextTableIndex;
        }

        instance = this;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        // Taken back in OnRelease, whereas the listener below stays until OnDoDestroy.
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        EventManager.Instance.AddListener<Evt_PanelClose>(OnPanelClose);
    }

    protected override void Init()
    {
        base.Init();
        // The first of the team, else the first hero owned, else null. It must be chosen before
        // MTableindex is written, because that opens EquipModel, whose rows and model depend on
        // it.
        Global.equipSelectHero = GearFinds.Team.FirstOrDefault() ?? playerData.GetInstance().herodataList.FirstOrDefault();
        m_checkBoxs.onClick = CheckBoxsOnClick;
        backBtn.onClick = BackOnClick;
        RedPointControl.Instance.SetServerRedPointData(RPointList);
        if (SublineTaskManager.Instance.startTaskId == 12901)
            SublineTaskManager.Instance.GoOn(2);
        MTableindex = m_TableIndex;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        m_checkBoxs.ShowClosed(Functions);
        // In quiet mode a tab whose function is closed is left out, except tab 0. Tab 1 is judged
        // by BreakDownFunction, because its entry in Functions is 0.
        m_checkBoxs.LeaveOut(static tab =>
            UI_Setting.IsQuiet && !CityWays.IsOpen(tab == BreakDown ? BreakDownFunction : Functions[tab]) && tab != 0);
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        // Forgotten here, so the next opening creates the panels through ShowGUI again, with their
        // parameters.
        CheckDic.Clear();
        // Sent only if no other full-screen page is left, as that one still wants what ShowHandler
        // announced with false.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        HeroPosEmbattle.instance.Alive()?.DestryModel(ModelDataType.Equip);
        foreach (var page in Pages)
            Control.HideGUI(page);
        (Global.equipSelectHero, instance, IntensifyModel.instance) = (null, null, null);
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
    }

    protected override void OnDoDestroy()
    {
        EventManager.Instance.RemoveListener<Evt_PanelClose>(OnPanelClose);
        base.OnDoDestroy();
    }

    private void BackOnClick()
    {
        Control.HideGUI(GetUIKey());
        SublineTaskManager.Instance.Leave();
    }
}
