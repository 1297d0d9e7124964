using Oremond;

namespace Harbour.Game;

/// <summary>What outlives panels and scenes.</summary>
public static partial class Global
{
    /// <summary>Every request is written into the player's record file.</summary>
    public static bool IsRecord;

    /// <summary>The server chosen in the server list.</summary>
    public static ServerData? SelectedServer;
}
