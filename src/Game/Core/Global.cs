using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>What outlives panels and scenes.</summary>
public static partial class Global
{
    /// <summary>Every request is written into the player's record file.</summary>
    public static bool IsRecord;

    /// <summary>The server chosen in the server list.</summary>
    public static ServerData? SelectedServer;

    /// <summary>The store tells prices in the player's money.</summary>
    public static bool IsLocalizeSkus
    {
        get
        {
            NotYet.Built("Global.IsLocalizeSkus");
            return false;
        }
    }
}
