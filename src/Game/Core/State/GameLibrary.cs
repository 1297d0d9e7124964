using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Looks up what the whole game shares.</summary>
[PerAccount]
public partial class GameLibrary
{
    [OutlivesAccount] private static GameLibrary? instance;

    /// <summary>The player's main hero.</summary>
    public static long mainPlayer = 201000200;

    /// <summary>The player's hero where the account plays already, and the role's name.</summary>
    public static long player = 201000200;
    public static string nickName = "";

    public static GameLibrary Instance() => instance ??= new GameLibrary();

    /// <summary>The number of a currency's icon, for the items that are currencies; else 0.</summary>
    public static int ReturnWhichIcon(long itemId) => itemId switch
    {
        114000100 => 1,
        114000200 => 2,
        114001500 => 3,
        _ => 0,
    };
}
