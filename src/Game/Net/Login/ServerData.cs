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
}

/// <summary>What a server's state means, for the legend of the server list.</summary>
public sealed record ServerState(string stateName, string stateColor, int stateId);
