using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the whole game knows of itself.</summary>
public static partial class Global
{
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
