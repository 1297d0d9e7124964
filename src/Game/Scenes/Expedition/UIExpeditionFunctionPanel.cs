/*
 * Sets up the roads out of town, each with a name, a lock and a tap that opens the treasure panel
 * for its activity. Init asks the server for the state of the supply roads and binds the buttons
 * without waiting for the answer. The lock is drawn once during binding, while access is tested
 * again at each tap. Showing and releasing the panel also switch the city's models through
 * ShowOrHideModel.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>All roads out of town: those to supplies, and those to trials and other players.</summary>
public sealed class UIExpeditionFunctionPanel : GUIBase
{
    /// <summary>
    /// Map rows for the roads start at 30000 in steps of 100: an activity with value 2 takes its
    /// name from row 30200.
    /// </summary>
    private const int FirstMap = 30000, MapStep = 100;
    private const int Guests = 48;

    public GUISingleButton Button_back;
    public GUISingleButton WelfareActivity_Gold, WelfareActivity_Drug, WelfareActivity_DarkCanyou, WelfareActivity_SnowLand, WelfareActivity_Wetlands;
    public GUISingleButton Activity_WorldBoss;
    public GUISingleCheckBoxGroup btnCheckBox;

    public override UIPanelID GetUIKey() => UIPanelID.UIExpeditionEnterPanel;

    protected override void OnLoad()
    {
        // Set before the base loads, so that its loading already finds a full-screen panel.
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
        ShowLock(Activity_WorldBoss, Guests);
        Activity_WorldBoss.onClick = static () =>
        {
            if (CityWays.Enter(Guests))
                CityWays.TellNotOpen("large guests");
        };
        btnCheckBox.onClick = OnCheckBox;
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
        // The models return only when no other full-screen panel still covers them.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>
    /// The road's object must have a "Name" child with a Label; a missing map row merely leaves the
    /// name empty.
    /// </summary>
    private static void Bind(GUISingleButton road, ActivityIndex activity, int function)
    {
        var map = QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(FirstMap + MapStep * (int)activity);
        road.Object.Find("Name")!.GetComponent<Label>()!.Text = map?.MapName ?? "";
        ShowLock(road, function);
        road.onClick = () =>
        {
            // isSkipFunction is tested first, so CityWays.Enter isn't even asked when locks are
            // skipped.
            if (!DataDefine.isSkipFunction && !CityWays.Enter(function))
                return;
            CityWays.OpenBeside(UIPanelID.UITreasurePanel, activity);
            SublineTaskManager.Instance.GoOn(3);
        };
    }

    /// <summary>
    /// Needs a "Lock" child with a "Label" below it. The text is filled in even when the cover is
    /// hidden.
    /// </summary>
    private static void ShowLock(GUISingleButton road, int function)
    {
        var cover = road.Object.Find("Lock")!;
        cover.Active = !DataDefine.isSkipFunction && !CityWays.IsOpen(function);
        cover.Find("Label")!.GetComponent<Label>()!.Text =
            QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(function)?.limit_Show ?? "";
    }

    /// <summary>Only the first page has roads that lead somewhere so far.</summary>
    private void OnCheckBox(int index, bool isOther)
    {
        if (index == 0)
            return;
        // Puts the mark back on the first page, since the content hasn't changed.
        btnCheckBox.setMaskState(0);
        CityWays.TellNotOpen($"page {index} of the outings");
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
