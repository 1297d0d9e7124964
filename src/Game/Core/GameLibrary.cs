using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Looks up what the whole game shares.</summary>
public partial class GameLibrary
{
    /// <summary>The player's main hero.</summary>
    public static long mainPlayer = 201000200;

    /// <summary>What a hero wears when the player has chosen nothing; null when there is none.</summary>
    public static SkinData? GetDefaultHeroSkin(HeroPbData? heroNode)
    {
        NotYet.Built("GameLibrary.GetDefaultHeroSkin");
        return null;
    }
}
