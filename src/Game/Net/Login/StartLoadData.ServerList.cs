/*
 * Fetches the server list and puts it where the panels read it. ServerList starts a routine that
 * requests ListAddress until TakeList accepts a reply or the attempts run out and GiveUpList runs.
 * TakeList fills serverMgr and the chosen server in Global, then switches panels. The account's
 * number must be in serverMgr beforehand, since the address carries it.
 */
using System.Globalization;
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

// The list of servers: asked for once the account is known, and again whenever the player wants to choose.
public sealed partial class StartLoadData
{
    private const int NoList = 101990;
    private const int NoServers = 101991;

    /// <summary>
    /// Shared by all list requests, so failures carry over from one to the next. From zero, the
    /// pauses grow from 0.1 to 1 second, 5.5 in all, before giving up.
    /// </summary>
    private readonly WebAttempts loginGameTimes = new();
    private Routine? listRequest;

    /// <summary>Places where the player isn't in the game yet.</summary>
    internal static bool IsBeforeGame => World.Current.SceneName is "UI_Login" or "Selcetrole";

    /// <summary>Asks for the list of servers, and shows the player the one to enter.</summary>
    public void ServerList()
    {
        // Ends a request still under way, so that two don't both take a reply.
        StopRoutine(listRequest);
        listRequest = StartRoutine(loginGameTimes.Ask(() => Web.Get(ListAddress()), TakeList, GiveUpList));
    }

    private static string ListAddress()
    {
        var channel = DataDefine.isOutLine ? Global.GetChannelMC((int)DataDefine.platformType) : 1002;
        return string.Create(CultureInfo.InvariantCulture, $"{Global.ServerListUrl}?account={serverMgr.GetInstance().GetMobile()}&types=2")
            + $"&cv={DataDefine.ClientVersion}&mc={channel}&version={Uri.EscapeDataString(DataDefine.ver)}";
    }

    /// <summary>False when the service refuses, to be asked again.</summary>
    private static bool TakeList(JsonMap reply)
    {
        // A reply without "ret" counts as refused. Nothing has been stored by then.
        if (AscertainUtil.TryGetInt(reply, "ret", -1) != 0)
            return false;
        // Must come before TakeServers, which picks a server only if none is chosen.
        if ((Entry("last") ?? Entry("new")) is { } preferred)
            Select(ServerData.Read(preferred));
        var servers = Entries("host").ConvertAll(ServerData.Read);
        if (servers.Count > 0)
            TakeServers(servers);
        else
            Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(NoServers)]);

        var known = serverMgr.GetInstance();
        // Without recommendations the earlier ones stay. Hidden servers are dropped here even for
        // testers, unlike in FilterVisibleServer.
        if (Entries("host_rec") is { Count: > 0 } recommended)
            known.serverRecommended = recommended.ConvertAll(ServerData.Read).FindAll(static s => s.state != 3);
        if (Entries("state") is { Count: > 0 } states)
        {
            known.serverStates = states.ConvertAll(static s => new ServerState(
                Json.TextOf(s.GetValueOrDefault("state_mark")), Json.TextOf(s.GetValueOrDefault("state_style")),
                AscertainUtil.TryGetInt(s, "state", 0)));
        }

        SDKMgr.Instance.Alive()?.UploadGameAction("server_list|26|ok");
        return true;

        // An empty object counts as missing, so an empty "last" falls through to "new".
        JsonMap? Entry(string key) => reply.GetValueOrDefault(key) as JsonMap is { Count: > 0 } entry ? entry : null;
        // Anything but an array gives an empty list, and items that are null or empty are skipped.
        List<JsonMap> Entries(string key) =>
            [.. (reply.GetValueOrDefault(key) as object?[] ?? []).OfType<JsonMap>().Where(static e => e.Count > 0)];
    }

    private static void Select(ServerData server)
    {
        Global.SelectedServer = Global.latelyLoginServer = server;
        if (IsBeforeGame)
            SDKMgr.Instance.Alive()?.SendToPHP(4);
    }

    private static void TakeServers(List<ServerData> servers)
    {
        var known = serverMgr.GetInstance();
        known.AllServerlist = servers;
        known.FilterVisibleServer();
        // Falls back to the last visible server; stays null when none is visible.
        Global.SelectedServer ??= known.serverlist.LastOrDefault();
        Control.HideGUI(UIPanelID.UILogin);
        if (IsBeforeGame)
            Control.ShowGUI(UIPanelID.UISelectServer, EnumOpenUIType.HalfOrChild, false, null);
        else
            Control.HideGUI(UIPanelID.UISelectServer);
    }

    /// <summary>The player may log in again, which asks anew.</summary>
    private static void GiveUpList()
    {
        // Elsewhere the player gets only the message, and the open panels stay.
        if (World.Current.SceneName == "UI_Login")
            Control.ShowGUI(UIPanelID.UILogin, EnumOpenUIType.HalfOrChild, false, null);
        Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(NoList)]);
    }
}
