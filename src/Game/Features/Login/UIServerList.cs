using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The list of servers in pages of ten, the newest first, with the server played last above them. For many servers; few are
/// shown by <see cref="UIServerListNew"/>. The panel's template says which of the two opens.
/// </summary>
public sealed class UIServerList : GUIBase
{
    private const int PageSize = 10;
    private const int RowsAcross = 2;

    private static readonly Colour Chosen = Colour.White;
    private static readonly Colour Other = Colour.FromBytes(204, 180, 155);

    public GUISingleButton backBtn;
    public GUISingleButton recentlyLoginBtn;

    /// <summary>The mark of the server played last, such as "New".</summary>
    public Sprite recentlyNewState;
    public Label recentlyNewStateLabel;
    public Sprite recentlyState;

    /// <summary>The player's level there.</summary>
    public Sprite spLv;
    public Label labLv;

    /// <summary>Shows the player's own servers, or recommended ones.</summary>
    public GUISingleCheckBox checkBox;
    public GUISingleMultList serverList;
    public GUISingleMultList serverAllList;
    public GUISingleMultList roleList;
    public GUISingleLabel lastEnter;
    public SceneObject serverView;
    public SceneObject roleView;

    private static List<ServerData> Visible => serverMgr.GetInstance().serverlist;

    public override UIPanelID GetUIKey() => UIPanelID.UIServerList;

    protected override void OnLoadData() => Show();

    protected override void Init()
    {
        backBtn.onClick = UISelectListItem.GoBack;
        recentlyLoginBtn.onClick = OnRecentlyLoginBtn;
        checkBox.onClick = isTicked =>
        {
            if (isTicked)
                ShowOwnOrRecommended();
            else
                Highlight(0);
        };
    }

    protected override void ShowHandler()
    {
        ShowRecent(Global.SelectedServer);
        var pages = Math.Max(1, (Visible.Count + PageSize - 1) / PageSize);
        serverList.InSize(pages, 1);
        serverList.Info([.. Enumerable.Range(1, pages).Reverse().Cast<object>()]);
        foreach (var row in Pages())
            row.onPage = ShowPage;
        ShowOwnOrRecommended();
    }

    /// <summary>For Chinese and most others the word follows the numbers; in English it comes first.</summary>
    internal static string CaptionOf(int page)
    {
        var (numbers, word) = ($"{PageSize * (page - 1) + 1}-{PageSize * page}", TI18N.GetLang(100391));
        return DataDefine.languageType == LanguageType.english ? word + numbers : numbers + word;
    }

    private IEnumerable<UIServerItemList> Pages() =>
        (serverList.ItemList() ?? []).Select(static row => row.GetComponent<UIServerItemList>()).OfType<UIServerItemList>();

    private void ShowRecent(ServerData? server)
    {
        recentlyNewState.Object.Active = server is { stateMark.Length: > 0 };
        spLv.Object.Active = server is { playerId: not 0 };
        if (server == null)
            return;
        recentlyLoginBtn.text = server.name;
        recentlyNewStateLabel.Text = server.stateMark;
        recentlyState.SpriteName = ServerDots.Of(server.stateStyle) ?? recentlyState.SpriteName;
        labLv.Text = FerrowUtil.WithLevel(TI18N.GetLang(100394), (int)server.level);
    }

    /// <summary>The servers where the account plays; for somebody new those with room.</summary>
    private void ShowOwnOrRecommended()
    {
        var own = Visible.FindAll(static s => s.playerId != 0);
        Fill(own.Count > 0 ? roleList : serverAllList, own.Count > 0 ? own : Visible.FindAll(static s => s.state == 1));
        lastEnter.text = TI18N.GetLang(own.Count > 0 ? 100398 : 100397);
        Highlight(0);
        checkBox.isSelected = true;
    }

    /// <summary>A page without servers leaves the rows as they are.</summary>
    private void ShowPage(int page)
    {
        var servers = Visible.Skip(PageSize * (page - 1)).Take(PageSize).Reverse().ToList();
        if (servers.Count > 0)
            Fill(serverAllList, servers);
        Highlight(page);
        checkBox.isSelected = false;
    }

    private void Fill(GUISingleMultList list, List<ServerData> servers)
    {
        serverView.Active = list == serverAllList;
        roleView.Active = list == roleList;
        list.InSize(servers.Count, RowsAcross);
        list.Info([.. servers]);
    }

    /// <summary>Marks a page; 0 for none.</summary>
    private void Highlight(int page)
    {
        foreach (var row in Pages())
        {
            row.highlight.Active = row.obj == page;
            row.label.Colour = row.obj == page ? Chosen : Other;
        }

        if (checkBox.Label is { } caption)
            caption.Colour = page == 0 ? Chosen : Other;
    }

    private void OnRecentlyLoginBtn()
    {
        if (Global.SelectedServer is { } server)
            UISelectListItem.Choose(server);
    }
}

/// <summary>One page of ten servers, at the side of the list.</summary>
public sealed class UIServerItemList : GUISingleItemList
{
    public Label label;
    public GUISingleButton button;
    public SceneObject highlight;

    /// <summary>Told the page's number when the player wants to see it.</summary>
    public Action<int>? onPage;

    /// <summary>The page's number, from 1.</summary>
    public int obj { get; private set; }

    public override void Info(object? obj)
    {
        this.obj = obj as int? ?? 0;
        label.Text = UIServerList.CaptionOf(this.obj);
    }

    protected override void InitItem() => button.onClick = () => onPage?.Invoke(obj);
}

/// <summary>A server on which the account plays already; a click chooses it.</summary>
public sealed class UIExistRole : GUISingleItemList
{
    public GUISingleButton serverBtn;
    public Sprite zoneState;
    public Label level;

    private ServerData? server;

    public override void Info(object? obj)
    {
        server = obj as ServerData;
        if (server == null)
            return;
        serverBtn.text = server.name + TI18N.GetLang(100374) + server.areaId + TI18N.GetLang(100375);
        level.Text = FerrowUtil.WithLevel(TI18N.GetLang(100376), (int)server.level);
        zoneState.SpriteName = ServerDots.Of(server.state) ?? zoneState.SpriteName;
    }

    protected override void InitItem() => serverBtn.onClick = () =>
    {
        if (server != null)
            UISelectListItem.Choose(server);
    };
}
