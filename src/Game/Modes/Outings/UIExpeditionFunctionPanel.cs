/*
 * Runs the panel from which the player leaves town: tabbed pages, the first of which holds five
 * supply roads. Init asks the server for the day's list and binds the roads at once with what is
 * known; ReceiveData binds them again when the answer comes, which refreshes locks, open days and
 * runs left. Binding therefore has to bear being repeated. While UI_Setting.IsQuiet holds, closed
 * roads and tabs are also left out and the remaining roads move up. Other ways out of town use
 * ShowLock for their covers as well.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>All roads out of town: those to supplies, and those to trials and other players.</summary>
public sealed class UIExpeditionFunctionPanel : GUIBase
{
    public GUISingleButton Button_back;
    public GUISingleButton WelfareActivity_Gold, WelfareActivity_Drug, WelfareActivity_DarkCanyou, WelfareActivity_SnowLand,
        WelfareActivity_Wetlands;
    public GUISingleCheckBoxGroup btnCheckBox;

    /// <summary>The pages, in the order of their tabs; two tabs may share one.</summary>
    public SceneObject[] panels = [];

    /// <summary>The roads' texts begin behind this row.</summary>
    private const int TextsBefore = 4;

    /// <summary>So many ways stand beside each other, and a single line of them in the middle of the page.</summary>
    private const int Line = 3;
    /// <summary>
    /// Half of this is how far a single line moves down.
    /// </summary>
    private const float LineHeight = 320;

    private int page;
    /// <summary>
    /// Where the roads and "Company" stood before anything was moved, in that order; empty until
    /// ShowNext first runs.
    /// </summary>
    private Vector3[] places = [];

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
        // Takes back what ShowHandler raised, but only when no other full-screen panel is left
        // that still needs it.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private void BindRoads()
    {
        (GUISingleButton Way, int Function)[] roads =
            [(WelfareActivity_Gold, 13), (WelfareActivity_Drug, 92), (WelfareActivity_DarkCanyou, 16),
                (WelfareActivity_SnowLand, 93), (WelfareActivity_Wetlands, 16)];
        // The activity comes from the position: the first road is activity 1, the fifth is 5.
        // Reordering the array would give the roads other maps and times. The function only
        // decides the lock, and two roads share 16.
        foreach (var (i, (road, function)) in roads.Index())
            Bind(road, (ActivityIndex)(i + 1), function);
        // Tabs may share a page, so Distinct keeps a shared one from being refreshed twice.
        foreach (var page in panels.Distinct())
        {
            page.GetComponent<UIPvePanel>().Alive()?.ShowLeft();
            page.Find("PvpPanel").Alive()?.GetComponent<UIPvpPanel>().Alive()?.ShowLeft();
        }

        if (!UI_Setting.IsQuiet)
            return;
        ShowNext(panels[0], roads);
        // Tab 0 stays, tab 1 stays if at least one challenge is open, and later tabs are left out.
        btnCheckBox.LeaveOut(static page =>
            page > 1 || page == 1 && !Outings.Challenges.Any(static way => CityWays.IsOpen(way.Function)));
    }

    /// <summary>Of what is closed a newcomer sees only the way that opens next; what is left of the page moves up.</summary>
    private void ShowNext(SceneObject page, (GUISingleButton Way, int Function)[] ways)
    {
        // Read only once. BindRoads runs again after the server's answer, and positions read then
        // would include the earlier move, so the roads would sink further each time.
        if (places.Length == 0)
            places = [.. ways.Select(static way => way.Way.Object).Append(page.Find("Company")!)
                .Select(static way => way.LocalPosition)];
        var next = ways.Where(static way => !CityWays.IsOpen(way.Function))
            .MinBy(static way => GameLibrary.LevelFor(way.Function)).Way;
        // "Company" goes last and so takes the place behind the last visible road. With three
        // roads open, it follows them and the next one, at places[4].
        var shown = ways.Where(way => way.Way == next || CityWays.IsOpen(way.Function)).Select(static way => way.Way.Object)
            .Append(page.Find("Company")!).ToArray();
        foreach (var (way, _) in ways)
            way.Object.Active = shown.Contains(way.Object);
        // Up to three entries, such as two roads and "Company", make a single line that is lowered
        // by 160, so y 100 becomes -60. More than three take the stored places unchanged.
        foreach (var (i, way) in shown.Index())
            way.LocalPosition = places[i] - (shown.Length <= Line ? Vector3.UnitY * LineHeight / 2 : Vector3.Zero);
    }

    private static void Bind(GUISingleButton road, ActivityIndex activity, int function)
    {
        var map = Tables.Row<MapNode>(LevelNumbers.MapOf((int)activity));
        road.Object.Find<Label>("Name").Text = map?.MapName ?? "";
        var cover = road.Object.Find("Lock")!;
        ShowLock(cover, function);
        // The function's lock goes first; only a road it leaves uncovered is checked for the day,
        // and only once the server has told. The text's row is 4 plus the activity, so activity 2
        // reads row 6. Without such a row the road stays uncovered.
        if (!cover.Active && UIActivtityModel.IsKnown && !UIActivtityModel.IsOpen(activity)
            && DatasManager.Instance.GetData<ActivityConfigData>(TextsBefore + (int)activity) is { } texts)
        {
            cover.Active = true;
            cover.Find<Label>("Label").Text =
                string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("RoadOpenOn"), TI18N.GetLang(texts.describeTime));
        }

        var times = UIActivtityModel.TimesInfo(activity);
        // An empty text hides the plate, so a covered road, or one the server hasn't told about
        // yet, shows no number.
        Outings.ShowToday(road, !cover.Active && UIActivtityModel.IsKnown
            ? Outings.LeftOf(times.LeftTimes, times.TotalTimes) : "");
        road.onClick = () =>
        {
            // The function is checked again at the tap, since the cover only shows the state at
            // the last binding. The skip flag goes first, so Enter isn't called when it is set.
            if (!DataDefine.isSkipFunction && !CityWays.Enter(function))
                return;
            CityWays.OpenBeside(UIPanelID.UITreasurePanel, activity);
            SublineTaskManager.Instance.GoOn(3);
        };
    }

    /// <summary>Covers a way that isn't open yet, and says from when on it is.</summary>
    public static void ShowLock(SceneObject cover, int function)
    {
        // The skip flag lifts the cover whatever the function's state. The label is filled either
        // way, and stays empty for a function without a row.
        cover.Active = !DataDefine.isSkipFunction && !CityWays.IsOpen(function);
        cover.Find<Label>("Label").Text =
            Tables.Row<UnLockFunctionNode>(function)?.limit_Show ?? "";
    }

    /// <summary>A number opens that page: 1 is the first.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Turns the number into an index: 2 opens panels[1]. Anything below 2, or no number at
        // all, opens the first page.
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
        // Compares the pages themselves, not their indexes. If tabs 1 and 2 share a page and tab 1
        // is chosen, a check by index would switch it on at 1 and off again at 2.
        for (var i = 0; i < panels.Length; i++)
            panels[i].Active = panels[i] == panels[page];
        foreach (var tween in panels[page].GetComponents<Tween>())
            tween.Replay();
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
