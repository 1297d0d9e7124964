/*
 * Lets a player without a guild browse, search, join or found one. Choosing the first tab calls
 * ShowAll, which asks for the list from its start; pulling or wheeling past the end asks for the
 * following page, which replaces the rows on the screen. Search results have a list of their own,
 * and the refresh button leads back to all guilds. Answers come in through ReceiveData, which
 * redraws rows, join buttons and the waiting time from SocietyManager. The page index also lives
 * in that manager, and this class only reads it or sets it back to 0.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>For players without a guild: the guilds that there are, page by page, and the way to found one.</summary>
public sealed class UINotJoinSocietyPanel : GUIBase
{
    private const int EnterName = 101247, NoSpaces = 101246, UntilJoining = 102284, UntilFounding = 102285;
    /// <summary>
    /// IsAtEnd holds while the Y that ConstrainOffset returns for the list's bounds is at most
    /// this: 0.5 or a negative value counts as the end, 3 does not.
    /// </summary>
    private const float Edge = 1;

    /// <summary>Seconds before the wheel turns the next page: one turn of it has many steps.</summary>
    private const float PagePause = 1;

    private const string Row = "Prefab/UIPanel/SocietyItem";

    private static UINotJoinSocietyPanel? instance;

    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleButton backBtn, refreshBtn;

    /// <summary>The guild with which the player last did something; none after a quick join.</summary>
    internal UISocietyListItem? currentClickItem;

    /// <summary>
    /// Starts one pause in the past, so the first turn of the wheel counts even at time 0: 0 is not
    /// less than -1 + 1.
    /// </summary>
    private float pageTurned = -PagePause;
    private SceneObject title, searchPanel, list, grid, found, notFound, createView;
    private GUISingleMultList foundList;
    private GUISingleInput searchInput;
    private Label listWait, createWait;

    /// <summary>The panel on the screen.</summary>
    public static UINotJoinSocietyPanel? Instance => instance.Alive();

    private static SocietyManager Guild => SocietyManager.Single();

    /// <summary>
    /// Rows of the page and of the search results together. A found list without items adds
    /// nothing, and children that carry no guild row are dropped.
    /// </summary>
    private IEnumerable<UISocietyListItem> SocietyList => grid.Children.Concat(foundList.ItemList() ?? [])
        .Select(static row => row.GetComponent<UISocietyListItem>()).OfType<UISocietyListItem>();

    protected override uint[] HearsOf =>
    [
        MessageID.union_query_uncion_list_ret, MessageID.union_search_someone_ret, MessageID.union_application_join_ret,
        MessageID.id_g2c_player_cancel_apply_response,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UINotJoinSocietyPanel;

    public override void ReceiveData(uint messageID)
    {
        switch (messageID)
        {
            case MessageID.union_query_uncion_list_ret:
                ShowPage();
                ShowWait();
                break;
            case MessageID.union_search_someone_ret:
                ShowFound();
                ShowWait();
                break;
            // Takes the guild out of the player's applications by overwriting its ID with -1,
            // which keeps the array's length: [12, 40, 7] without 40 becomes [12, -1, 7]. The
            // guild is known only through the row last touched, so without a live row or an array
            // nothing happens.
            case MessageID.id_g2c_player_cancel_apply_response when currentClickItem.Alive()?.societyData is { } left
                && Guild.playerApplicationSocietyList is { } applied:
                if (Array.IndexOf(applied, (int)left.societyID) is >= 0 and var place)
                    applied[place] = -1;
                RefreshButtons();
                break;
            case MessageID.union_application_join_ret:
                RefreshButtons();
                break;
        }
    }

    /// <summary>Asks to be let in.</summary>
    public void Join(long guild) =>
        MessageController.Instance.Send(MessageID.union_application_join_req, new JsonMap { ["arg1"] = guild },
            C2SMessageType.ActiveWait);

    /// <summary>Asks for the guilds that follow those on the screen.</summary>
    public void NextPage() => AskForPage(Guild.getSocietyListIndex * CSocietyHandle.PageSize + 1);

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    /// <summary>
    /// The lookups go in steps: grid, foundList and searchInput are found beneath objects that must
    /// already be assigned.
    /// </summary>
    protected override void Init()
    {
        base.Init();
        instance = this;
        (title, searchPanel, list, found) =
            (Object.Find("Title")!, Object.Find("SearchSocietyPanel")!, Object.Find("SocietyScrollView")!,
                Object.Find("SearchSocietyScrollView")!);
        (grid, notFound, createView) = (list.Find("Grid")!, Object.Find("NotSearchSociety")!,
            Object.Find("UICreateSocietyPanel")!);
        foundList = found.Find<GUISingleMultList>("SearchSocietyMultList");
        searchInput = searchPanel.Find<GUISingleInput>("SearchInput");
        (listWait, createWait) = (title.Find<Label>("apptime"), createView.Find<Label>("apptime"));

        checkBoxs.onClick = OnCheckClick;
        backBtn.onClick = OnBackClick;
        refreshBtn.onClick = ShowAll;
        searchInput.onSubmit = OnSearchClick;
        Button("SearchSocietyPanel/SearchBtn").onClick = OnSearchClick;
        Button("bt1").onClick = () => ShowCreateView(true);
        Button("bt2").onClick = () =>
        {
            // With no current row, RefreshButtons goes through all rows when the answer comes,
            // since it is not known here which guild was meant.
            currentClickItem = null;
            Join(0);
        };
        Button("UICreateSocietyPanel/mask").onClick = Button("UICreateSocietyPanel/Back").onClick = () => ShowCreateView(false);
        var view = list.GetComponent<ScrollView>()!;
        // A finished drag asks for one page at a time by itself, so it needs no pause as the wheel
        // does.
        view.onDragFinished = () =>
        {
            if (IsAtEnd)
                NextPage();
        };
        view.onWheel = OnWheel;
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.SocietyCoin, MoneyType.Gold, MoneyType.Diamond]);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // The request for the first page is not made here but in OnCheckClick, when it is called
        // for index 0.
        checkBoxs.DefauleIndex = 0;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>
    /// The start is a position in the whole list, not a page number. With a page size of 10 and an
    /// index of 2, NextPage asks from 21.
    /// </summary>
    private static void AskForPage(int from) => MessageController.Instance.Send(MessageID.union_query_uncion_list_req,
        new JsonMap { ["arg1"] = CSocietyHandle.PageSize, ["arg2"] = from }, C2SMessageType.ActiveWait);

    private GUISingleButton Button(string path) => Object.Find<GUISingleButton>(path);

    private void OnCheckClick(int index, bool isSelected)
    {
        // Runs for both tabs, so going back to the list also closes the founding view.
        ShowCreateView(index == 1);
        if (index == 0)
            ShowAll();
    }

    private void ShowCreateView(bool isShown) => createView.Active = isShown;

    /// <summary>Shows all guilds from the first one on, also after a search.</summary>
    private void ShowAll()
    {
        (list.Active, found.Active, notFound.Active, refreshBtn.Object.Active) = (true, false, false, false);
        searchInput.text = "";
        // Must be back at 0 before further pages are asked for, because NextPage reckons from it.
        Guild.getSocietyListIndex = 0;
        AskForPage(0);
    }

    private void ShowPage()
    {
        // An empty answer keeps the rows that are there, so pulling beyond the last page does not
        // clear the screen.
        if (Guild.societyList.Count == 0 || Resources.Load<SceneObject>(Row) is not { } template)
            return;
        // Copied to an array first, because destroying a row changes the children being walked
        // through. The old rows go at once, so that the layout below counts only the new ones.
        foreach (var old in grid.Children.ToArray())
            old.DestroyNow();
        foreach (var (place, guild) in Guild.societyList.Index())
        {
            var row = template.Copy(grid);
            row.Name = $"societyItem{place}";
            row.GetComponent<UISocietyListItem>()!.Info(guild);
        }

        // Layout comes before the reset, as the scroll position depends on where the rows lie.
        grid.GetComponent<Grid>()!.LayOut();
        list.GetComponent<ScrollView>()!.ResetPosition();
    }

    private void ShowFound()
    {
        // The page list gives way to either the results or the notice that nothing was found; the
        // refresh button appears in both cases as the way back.
        var isFound = Guild.searchSocietyList.Count > 0;
        (list.Active, found.Active, notFound.Active, refreshBtn.Object.Active) = (false, isFound, !isFound, true);
        foundList.InSize(Guild.searchSocietyList.Count, 1);
        foundList.Info([.. Guild.searchSocietyList]);
    }

    private void OnSearchClick()
    {
        // Blanks at the ends are forgiven, blanks inside are not: " Fox " is searched as "Fox",
        // while "Red Fox" brings up the prompt. Text of blanks alone counts as empty.
        var text = searchInput.text.Trim();
        if (text.Length == 0)
            Control.Tip(EnterName);
        else if (text.Any(char.IsWhiteSpace))
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(NoSpaces)]);
        else
            MessageController.Instance.Send(MessageID.union_search_someone_req, new JsonMap { ["arg1"] = text, ["arg2"] = 2 },
                C2SMessageType.ActiveWait);
    }

    /// <summary>Whoever pulls or wheels the list beyond its end sees the next page.</summary>
    private bool IsAtEnd =>
        list.GetComponent<ScrollView>()! is var view && view.panel!.ConstrainOffset(view.bounds.Min, view.bounds.Min).Y <= Edge;

    private void OnWheel(float way)
    {
        // Only a negative turn at the end of the list counts, and at most one in each pause;
        // otherwise a single turn would send a request for every step.
        if (way >= 0 || !IsAtEnd || Time.RealSeconds < pageTurned + PagePause)
            return;
        pageTurned = Time.RealSeconds;
        NextPage();
    }

    private void RefreshButtons()
    {
        // If the row last touched still exists, only that one is refreshed; otherwise all rows
        // are.
        if (currentClickItem.Alive() is { } row)
        {
            row.RefreshButtons();
            return;
        }

        foreach (var other in SocietyList)
            other.RefreshButtons();
    }

    private void ShowWait()
    {
        // Each list or search answer comes through here, so the running countdown is stopped
        // first; otherwise several would run side by side.
        CancelCalls(CountDown);
        listWait.Object.Active = createWait.Object.Active = Auxiliary.GetNowTime() < Guild.CreateSocietyTime;
        if (listWait.Object.Active)
            CallEvery(CountDown, 0, 1);
    }

    private void CountDown()
    {
        var rest = Guild.CreateSocietyTime - Auxiliary.GetNowTime();
        var clock = TimeManager.Instance.GetTimeClockText(rest);
        (listWait.Text, createWait.Text) = (clock + TI18N.GetLang(UntilJoining), clock + TI18N.GetLang(UntilFounding));
        // At the end ShowWait stops the calls and hides both labels. With a set time of 1000, the
        // rest is 3 at 997 and 0 at 1000, where 1000 < 1000 fails and no new countdown starts.
        if (rest <= 0)
            ShowWait();
    }

    private void OnBackClick()
    {
        // The index outlives this panel in the manager, so it is set back before leaving.
        Guild.getSocietyListIndex = 0;
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(false);
    }
}
