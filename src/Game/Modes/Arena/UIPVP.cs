/*
 * Offers the way into two kinds of fights and can pass straight through one of them. SetUI notes
 * which door the caller asked for, and OnLoadData then acts as if its button had been clicked.
 * Both doors show a lock by function number and ask CityWays.Enter before opening. While shown,
 * the page keeps its red points current through an event it must give up in OnRelease.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two doors to fights with others: the Gladiators' Stage and the Sand Courts.</summary>
public sealed class UIPVP : GUIBase
{
    private const int Stage = 8, Courts = 17;

    /// <summary>The side tasks that lead through these doors.</summary>
    private static readonly int[] LeadingTasks = [11101, 11201];

    public GUISingleButton backBtn, abattoirBtn, arenaBtn;
    public Panel arenaPracticePanel;
    public List<RedPoint> RPointList = [];

    /// <summary>Opens at once when the panel is shown.</summary>
    private UIPVPType indexType;

    public override UIPanelID GetUIKey() => UIPanelID.UIPvP;

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Anything but a UIPVPType, such as the 0 the lobby passes on its way back, becomes Null,
        // and OnLoadData then opens nothing.
        indexType = uiParams is [UIPVPType type, ..] ? type : UIPVPType.Null;
        base.SetUI(uiParams);
    }

    protected override void OnLoadData()
    {
        Control.PlayBgmWithUI(GetUIKey());
        switch (indexType)
        {
            case UIPVPType.Abattoir:
                OnAbattoirBtnClick();
                break;
            case UIPVPType.Arena:
                OnArenaBtnClick();
                break;
        }
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = OnBackClick;
        abattoirBtn.onClick = OnAbattoirBtnClick;
        arenaBtn.onClick = OnArenaBtnClick;
        // The manager is shared and outlives the page, so without the matching removal in
        // OnRelease it would go on calling a closed page.
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RedPointControl.Instance.SetServerRedPointData(RPointList);
        UIExpeditionFunctionPanel.ShowLock(abattoirBtn.Object.Find("Lock")!, Stage);
        UIExpeditionFunctionPanel.ShowLock(arenaBtn.Object.Find("Lock")!, Courts);
        // Moves the guide on only for the tasks that lead here; the lobby continues with steps 3
        // and 4.
        if (SublineTaskManager.Instance is { isSublineGuide: true, currTaskData: not null } guide
            && LeadingTasks.Contains(guide.currTaskId))
            guide.GoOn(2);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
        // The event gets true only when no other full-screen panel is left, so one that still
        // covers the screen is not disturbed.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    private void RefreshSeverData(int id) => RedPointControl.Instance.SetSingleServerRedPointData(RPointList, id);

    private static void OnAbattoirBtnClick()
    {
        if (CityWays.Enter(Stage))
            CityWays.Open(UIPanelID.UIAbattiorList, false);
    }

    private static void OnArenaBtnClick()
    {
        if (CityWays.Enter(Courts))
            CityWays.Open(UIPanelID.UIArenaModePanel, 1);
    }

    /// <summary>Whoever has just fought goes home; the others close the page.</summary>
    private void OnBackClick()
    {
        SublineTaskManager.Instance.Leave();
        if (SceneManage.Instance.SceneID == EnumSceneID.Juedouchang)
        {
            // Cleared before leaving, so that no panel chosen earlier, for instance on the result
            // page, is handed on to the city.
            Global.backPanelParameter = null;
            TeamFightScene.Leave();
            return;
        }

        Control.HideGUI(GetUIKey());
        // Counterpart of PlayBgmWithUI in OnLoadData, needed only when the page closes and the
        // scene stays.
        Control.PlayBGmByClose(GetUIKey());
    }
}
