/*
 * ServerList starts a web request whose reply goes to TakeList, or to GiveUpList when the attempts
 * come to nothing. TakeList first makes the preferred entry the selected server, then stores the
 * whole list, the recommended servers and the states in serverMgr. The choice itself lives in
 * Global.SelectedServer, and ShowSelection shows or hides the panel depending on whether the
 * player is already in the game. AccountService reaches all this through AskForServers.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The list of servers: asked for once the account is known, and again whenever the player wants to choose.
public sealed partial class StartLoadData
{
    private const int NoList = 101990;
    private const int NoServers = 101991;

    private readonly WebAttempts loginGameTimes = new();
    private Routine? listRequest;

    /// <summary>Places where the player isn't in the game yet.</summary>
    internal static bool IsBeforeGame => World.Current.SceneName is "UI_Login" or "Selcetrole";

    /// <summary>Asks for the list of servers, and shows the player the one to enter.</summary>
    public void ServerList()
    {
        // Drops a request still under way, so that an older reply can't arrive beside the new one.
        StopRoutine(listRequest);
        listRequest = StartRoutine(loginGameTimes.Ask(() => Web.Get(ListAddress()), TakeList, GiveUpList));
    }

    /// <summary>Reads an entry of the list; what it lacks stays empty.</summary>
    public static ServerData ParseServerData(JsonMap entry)
    {
        var server = new ServerData
        {
            name = Text("name"),
            ip = Text("ip"),
            port = Number("port"),
            state = Number("state"),
            stateStyle = Text("state_style"),
            stateMark = Text("state_mark"),
            Desc = Text("desc"),
            areaId = Number("areaId"),
            playerId = AscertainUtil.TryGetUint(entry, "playerId", 0),
            loginIp = Text("loginIp"),
            loginPort = Number("loginPort"),
            isRole = Number("is_role") == 1,
            group = Number("group"),
        };
        // Without a player id there is no character on that server, so name, hero and level keep
        // their defaults.
        if (server.playerId == 0)
            return server;
        server.playerName = Text("playerName");
        server.heroId = AscertainUtil.TryGetLong(entry, "heroId", 0);
        server.level = AscertainUtil.TryGetUint(entry, "level", 0);
        return server;

        string Text(string key) => AscertainUtil.TryGetString(entry, key, "");
        int Number(string key) => AscertainUtil.TryGetInt(entry, key, 0);
    }

    /// <summary>Makes it the server to enter.</summary>
    public void GetServedrDate(JsonMap entry)
    {
        // Both globals share one object: a change made through one shows in the other.
        Global.SelectedServer = Global.latelyLoginServer = ParseServerData(entry);
        ShowSelection();
        if (IsBeforeGame)
            SDKMgr.Instance.Alive()?.SendToPHP(4);
    }

    /// <summary>Takes over the whole list. Where no server is chosen yet, the last one that may be seen is.</summary>
    public void SetServerList(IEnumerable<JsonMap> entries)
    {
        var known = serverMgr.GetInstance();
        known.AllServerlist = [.. entries.Select(ParseServerData)];
        known.FilterVisibleServer();
        // Keeps a server that is already chosen, such as the preferred one TakeList has just set.
        // Filtering comes first because the choice is made from serverlist, not AllServerlist;
        // with nothing visible it stays null.
        Global.SelectedServer ??= known.serverlist.LastOrDefault();
        ShowSelection();
    }

    public void SetServerRecommended(IEnumerable<JsonMap> entries) =>
        serverMgr.GetInstance().serverRecommended = [.. entries.Select(ParseServerData).Where(static s => s.state != 3)];

    private static string ListAddress()
    {
        var channel = DataDefine.isOutLine ? Global.GetChannelMC((int)DataDefine.platformType) : 1002;
        // The invariant culture keeps the account free of local number formats, and escaping keeps
        // characters such as & or spaces in the version from breaking the query.
        return string.Create(CultureInfo.InvariantCulture,
            $"{Global.ServerListUrl}?account={serverMgr.GetInstance().GetMobile()}&types=2")
            + $"&cv={DataDefine.ClientVersion}&mc={channel}&version={Uri.EscapeDataString(DataDefine.ver)}";
    }

    private static void ShowSelection()
    {
        if (IsBeforeGame)
            Control.ShowGUI(UIPanelID.UISelectServer);
        else
            Control.HideGUI(UIPanelID.UISelectServer);
    }

    /// <summary>False when the service refuses, to be asked again.</summary>
    private bool TakeList(JsonMap reply)
    {
        // A reply without "ret" reads as -1 and so counts as a refusal too.
        if (AscertainUtil.TryGetInt(reply, "ret", -1) != 0)
            return false;
        // "last" wins over "new". This must run before SetServerList, which fills in a server only
        // where none is selected.
        if ((Entry("last") ?? Entry("new")) is { } preferred)
            GetServedrDate(preferred);
        if (Entries("host") is { Count: > 0 } servers)
        {
            Control.HideGUI(UIPanelID.UILogin);
            SetServerList(servers);
        }
        else
        {
            // An empty list is still an accepted answer: the player is told, and the method goes
            // on to return true, so no further attempt follows.
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(NoServers)]);
        }

        if (Entries("host_rec") is { Count: > 0 } recommended)
            SetServerRecommended(recommended);
        // Without states in the reply, those from an earlier one stay in force.
        if (Entries("state") is { Count: > 0 } states)
        {
            serverMgr.GetInstance().serverStates = states.ConvertAll(static s => new ServerState(
                Json.TextOf(s.GetValueOrDefault("state_mark")), Json.TextOf(s.GetValueOrDefault("state_style")),
                AscertainUtil.TryGetInt(s, "state", 0)));
        }

        SDKMgr.Instance.Alive()?.UploadGameAction("server_list|26|ok");
        return true;

        // An empty object counts as missing, so an empty "last" falls through to "new".
        JsonMap? Entry(string key) => reply.GetValueOrDefault(key) as JsonMap is { Count: > 0 } entry ? entry : null;
        // Anything but an array gives an empty list, and elements that are empty or no objects are
        // dropped; callers need only check the count.
        List<JsonMap> Entries(string key) =>
            [.. (reply.GetValueOrDefault(key) as object?[] ?? []).OfType<JsonMap>().Where(static e => e.Count > 0)];
    }

    /// <summary>The player may log in again, which asks anew.</summary>
    private static void GiveUpList()
    {
        // The login panel returns only in the login scene, while the tip appears wherever the
        // player asked.
        if (World.Current.SceneName == "UI_Login")
            Control.ShowGUI(UIPanelID.UILogin);
        Control.Tip(NoList);
    }
}

public static partial class AccountService
{
    static partial void AskForServers()
    {
        // The instance comes with the login scene or is added by Game.AddServices; without one the
        // request is only logged, not thrown.
        if (StartLoadData.GetInstance() is { } start)
            start.ServerList();
        else
            Log.Error("Nothing here can ask for the list of servers");
    }
}
