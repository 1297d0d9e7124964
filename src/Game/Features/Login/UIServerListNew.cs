/*
 * Shows the servers of one group at a time, with the groups at the side. OnLoad sorts the known
 * servers into lists, and Init builds the side rows from them, so OnLoad has to run first. A row's
 * click does not call the panel: it triggers a ClickServerEvent, on which OnGroup refills the
 * server grid and each group row sets its own mark.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The list of servers by groups: the recommended ones, those where the account plays, and all in their groups.
/// </summary>
public sealed class UIServerListNew : GUIBase
{
    public GUISingleButton backBtn;
    public Label titleLable;
    public UIServerGroupItem recommendedItem;
    public UIServerGroupItem haveCharacterItem;
    public SceneObject allServerListRoot;
    public Grid allServerListGrid;
    public SceneObject serverGroupItem;
    public Grid serverItemGrid;
    public SceneObject serverItem;
    public Table serverStateTable;
    public SceneObject serverStateItem;

    /// <summary>
    /// Keyed by group number. Being sorted, it gives Init the rows in ascending order, whatever the
    /// order of the servers.
    /// </summary>
    private readonly SortedDictionary<int, List<ServerData>> groupServers = [];
    private List<ServerData> recommendedServers = [];
    private List<ServerData> haveRoleServers = [];

    /// <summary>
    /// The same key as UIServerList has, so UISelectListItem.GoBack closes either of them.
    /// </summary>
    public override UIPanelID GetUIKey() => UIPanelID.UIServerList;

    protected override void OnLoad()
    {
        base.OnLoad();
        EventManager.Instance.AddListener<ClickServerEvent>(OnGroup);
        var known = serverMgr.GetInstance();
        recommendedServers = [.. known.serverRecommended];
        haveRoleServers = known.AllServerlist.FindAll(static s => s.isRole);
        // GroupBy yields each key once, which Add relies on: it throws on a key that is already
        // there, so a second run on the same panel would fail.
        foreach (var group in known.AllServerlist.GroupBy(static s => s.group))
            groupServers.Add(group.Key, [.. group]);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // Has to name the same event and method as in OnLoad, or the panel would stay registered
        // after its end.
        EventManager.Instance.RemoveListener<ClickServerEvent>(OnGroup);
    }

    protected override void Init()
    {
        backBtn.onClick = UISelectListItem.GoBack;
        titleLable.Text = FerrowUtil.GetLanguageConfigValue("UIServerListLCTittle");
        recommendedItem.Init(0, SELECT_SERVER_GROUP_TYPE.Recommended);
        haveCharacterItem.Init(0, SELECT_SERVER_GROUP_TYPE.HaveCharacter);
        if (haveRoleServers.Count == 0)
        {
            // The groups move up by one row.
            haveCharacterItem.Object.Active = false;
            // The shift is the distance between the two fixed rows: with them at heights 0 and
            // -80, the root moves by +80. It is added to the present position, so a second run
            // would move the groups again.
            allServerListRoot.LocalPosition += recommendedItem.Object.LocalPosition - haveCharacterItem.Object.LocalPosition;
        }

        foreach (var group in groupServers.Keys)
            serverGroupItem.Copy(allServerListGrid.Object)
                .GetComponent<UIServerGroupItem>()!.Init(group, SELECT_SERVER_GROUP_TYPE.Group);
        allServerListGrid.LayOut();
        foreach (var state in serverMgr.GetInstance().serverStates)
            serverStateItem.Copy(serverStateTable.Object)
                .GetComponent<UIServerStateItem>()!.SetState(state.stateColor, state.stateName);
        serverStateTable.LayOut();
        // Comes last because it triggers the same event as a click: the first list is filled and
        // its row marked through the listeners, which must be in place by then.
        recommendedItem.Choose();
    }

    private void OnGroup(ClickServerEvent chosen)
    {
        // A group number without servers gives an empty list, which merely leaves the grid empty.
        var servers = chosen.Type switch
        {
            SELECT_SERVER_GROUP_TYPE.Group => groupServers.GetValueOrDefault(chosen.Group, []),
            SELECT_SERVER_GROUP_TYPE.HaveCharacter => haveRoleServers,
            _ => recommendedServers,
        };
        serverItemGrid.Object.DestroyChildren();
        foreach (var server in servers)
            serverItem.Copy(serverItemGrid.Object).GetComponent<UISelectListItem>()!.Info(server);
        serverItemGrid.LayOut();
        // Without this, the scroll position of the previous, perhaps longer, group would remain.
        serverItemGrid.Object.GetComponentAbove<ScrollView>()?.ResetPosition();
    }
}

/// <summary>One group at the side of the server list.</summary>
public sealed class UIServerGroupItem : Component
{
    public GUISingleButton button;
    public Label typeLable;

    /// <summary>Marks the chosen group.</summary>
    public SceneObject mask;

    private int groupIndex;
    private SELECT_SERVER_GROUP_TYPE selectGroupType;

    public void Init(int index, SELECT_SERVER_GROUP_TYPE type)
    {
        (groupIndex, selectGroupType) = (index, type);
        // The caption is worked out from the group number, not from the servers in it: group 3
        // gives 10 * 3 - 9 = 21 and 10 * 3 = 30, so "21-30" and the word. Numbers must start at 1
        // for this; the two fixed rows pass 0 but have captions of their own.
        typeLable.Text = type switch
        {
            SELECT_SERVER_GROUP_TYPE.Recommended => FerrowUtil.GetLanguageConfigValue("UIServerListLCLabel11"),
            SELECT_SERVER_GROUP_TYPE.HaveCharacter => FerrowUtil.GetLanguageConfigValue("UIServerListLCLabel10"),
            _ => $"{10 * index - 9}-{10 * index}{TI18N.GetLang(100391)}",
        };
    }

    public void Choose() => EventManager.Instance.Trigger(new ClickServerEvent(groupIndex, selectGroupType));

    protected override void OnCreated()
    {
        button.onClick = Choose;
        EventManager.Instance.AddListener<ClickServerEvent>(OnChosen);
    }

    protected override void OnDestroyed() => EventManager.Instance.RemoveListener<ClickServerEvent>(OnChosen);

    /// <summary>
    /// Runs in every listening row, so the newly chosen one is marked and the earlier one loses its
    /// mark in the same event. Both parts are compared: the fixed rows share index 0 and the group
    /// rows share their type.
    /// </summary>
    private void OnChosen(ClickServerEvent chosen) =>
        mask.Active = chosen.Type == selectGroupType && chosen.Group == groupIndex;
}

/// <summary>Tells what one colour of the servers' dots means.</summary>
public sealed class UIServerStateItem : Component
{
    public Sprite stateIcon;
    public Label stateText;

    public void SetState(string spName, string stText)
    {
        // Expects a colour's name: "green" becomes "lvdian". For a name that ServerDots doesn't
        // know, the icon keeps its present sprite.
        stateIcon.SpriteName = ServerDots.Of(spName) ?? stateIcon.SpriteName;
        stateText.Text = stText;
    }
}
