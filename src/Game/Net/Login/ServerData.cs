using Harbour.Game;

namespace Oremond;

/// <summary>One game server of the server list, and the account's role on it.</summary>
public sealed class ServerData
{
    public string name = "";

    /// <summary>Where the game is played after the login.</summary>
    public string ip = "";
    public int port;

    /// <summary>0 closed, 1 busy, 2 open, 3 hidden.</summary>
    public int state;

    /// <summary>The state as the colour of a dot: gray, red or green.</summary>
    public string stateStyle = "";

    /// <summary>A short mark such as "New"; often none.</summary>
    public string stateMark = "";
    public string Desc = "";
    public int areaId;

    /// <summary>The account's role there; 0 when it has none.</summary>
    public uint playerId;
    public long heroId;
    public string playerName = "";
    public uint level;

    /// <summary>Where the account is checked.</summary>
    public string loginIp = "";
    public int loginPort;

    public bool isRole;

    /// <summary>The group in which the server list shows it.</summary>
    public int group;

    /// <summary>Reads an entry of the server list; what it lacks stays empty.</summary>
    public static ServerData Read(JsonMap entry)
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
        if (server.playerId == 0)
            return server;
        server.playerName = Text("playerName");
        server.heroId = AscertainUtil.TryGetLong(entry, "heroId", 0);
        server.level = AscertainUtil.TryGetUint(entry, "level", 0);
        return server;

        string Text(string key) => AscertainUtil.TryGetString(entry, key, "");
        int Number(string key) => AscertainUtil.TryGetInt(entry, key, 0);
    }
}

/// <summary>What a server's state means, for the legend of the server list.</summary>
public sealed record ServerState(string stateName, string stateColor, int stateId);
