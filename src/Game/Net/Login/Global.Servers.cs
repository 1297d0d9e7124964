namespace Harbour.Game;

// The servers to play on.
public static partial class Global
{
    /// <summary>The server chosen in the server list.</summary>
    public static ServerData? SelectedServer;

    /// <summary>The server of the last login.</summary>
    public static ServerData? latelyLoginServer;

    /// <summary>Testers see hidden servers too.</summary>
    public static bool ShowAllServer;
}
