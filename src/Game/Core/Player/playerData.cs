using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player who is logged in.</summary>
[PerAccount]
public sealed partial class playerData
{
    private static playerData? instance;

    public readonly Roledata selfData = new();
    public readonly BagData baginfo = new();

    /// <summary>Words of the server's, by which guides and unlocked functions know what is done.</summary>
    public readonly uint[] infodata = new uint[1024];

    public static playerData GetInstance() => instance ??= new playerData();
}

/// <summary>One player's role.</summary>
public sealed partial class Roledata
{
    public string playeName = "";
    public uint accountId;
    public int vip;

    /// <summary>Lets the player into the game after the login.</summary>
    public int login_key;

    /// <summary>The map that the role is on; at first the main city.</summary>
    public int mapID = 20000;

    public uint playerId { get; set; }

    public int level { get; set; } = -1;
}
