namespace Harbour.Game;

/// <summary>What outlives panels and scenes.</summary>
public static partial class Global
{
    /// <summary>Every request is written into the player's record file.</summary>
    public static bool IsRecord;

    /// <summary>The server chosen in the server list.</summary>
    public static ServerData? SelectedServer;

    /// <summary>The server of the last login.</summary>
    public static ServerData? latelyLoginServer;

    /// <summary>Testers see hidden servers too.</summary>
    public static bool ShowAllServer;

    /// <summary>The screen has a notch of that width.</summary>
    public static bool isLiuHai;
    public static float liuHaiWith;

    /// <summary>The fight that teaches a newcomer is running.</summary>
    public static bool isFightGuide;

    /// <summary>The first night is over: who chooses again needn't fight it twice.</summary>
    public static bool isNightOver;
}
