using Harbour.Engine;

namespace Harbour.Game;

/// <summary>To whom the player talks, and whether they may.</summary>
[PerAccount]
public sealed partial class PlayerDataManager
{
    private static PlayerDataManager? instance;

    /// <summary>The player is in a guild.</summary>
    public bool isHaveSociety;

    public static PlayerDataManager Single() => instance ??= new PlayerDataManager();
}
