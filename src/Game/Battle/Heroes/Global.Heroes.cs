using PB_Datas;

namespace Harbour.Game;

// Whom the hero panels show, and what they have shown.
public static partial class Global
{
    /// <summary>The hero that the town shows as the player's.</summary>
    public static HeroData? heroDatas;

    /// <summary>Picked in the hero panels, and in the equipment panel.</summary>
    public static HeroData? selectHero;
    public static HeroData? equipSelectHero;
    public static bool isC; // the hero list was opened by one of its items
    public static bool isRefresh;

    /// <summary>The heroes that the hero list has shown.</summary>
    public static OrderedDictionary<long, HeroPbData> allHeroDic = [];

    public static OrderedDictionary<long, PlayerInfo> heroInfoDic = [];
}
