using PB_Datas;

namespace Harbour.Game;

/// <summary>One hero on the field at a time, or all three.</summary>
public enum DungeonHeroFightType { Single, Three }

/// <summary>Where the arena takes its line-ups from.</summary>
public enum AbattoirBattleType { None, Abattoir, FriendHandle, Reply }

// The battle that is being entered or was left, and its results.
public static partial class Global
{
    public static SceneType mCurSceneType;
    public static DungeonHeroFightType heroFightType = DungeonHeroFightType.Three;
    public static bool isFB;

    /// <summary>The server has let the player into the chosen level; its scene is still to be loaded.</summary>
    public static bool isLevelGranted;

    /// <summary>The player knows that the line-up has room for more heroes.</summary>
    public static bool isRoomTold;
    public static bool isC; // the hero list was opened by one of its items
    public static bool isRefresh;

    /// <summary>The level or trial chosen for the next battle.</summary>
    public static int openSceenID;

    // Sweeps: what the runs won, whether they run, how many were asked for.
    public static List<object?> item_c = [];
    public static bool isSaoDang;
    public static int autoScenceCount = 1;

    /// <summary>The player's level rose in the city, or in a dungeon: to be celebrated at the next chance.</summary>
    public static bool isMainCityUpgrade;
    public static bool isDungeonsUpgrade;

    // The chapter map as it was last shown.
    public static int LastMapID;
    public static int LastPassLevelCount;
    public static int LastMapType = 1;

    /// <summary>The heroes that the hero list has shown.</summary>
    public static OrderedDictionary<long, HeroPbData> allHeroDic = [];

    public static OrderedDictionary<long, PlayerInfo> heroInfoDic = [];

    /// <summary>Guides not to be shown.</summary>
    public static OrderedDictionary<int, bool> SkipGuide = [];

    // The last settlement of the arena.
    public static int mrk;
    public static int drk;
    public static int dPhoto;
    public static int maxRk;
    public static int diamond;
    public static int juedoubi;
    public static int upRank;

    public static int ArenaState = 1;
    public static AbattoirBattleType abattoirBattleType = AbattoirBattleType.Abattoir;
    public static int ArenaPlaterID;
    public static ArenaHero? OwnerArenahero;
    public static ArenaHero? EnemyArenahero;
    public static List<List<ArenaHero>> arenaHero = [];
    public static bool ArenaRkisOne = true;
    public static bool ArenaLastWin = true;
    public static bool isFriendPk;

    /// <summary>The opponents of the expedition, gate by gate.</summary>
    public static ExpeditionEnmey?[] expeditionEnmey = new ExpeditionEnmey?[16];
    public static ExpeditionEnmey? ExpeEnemy;
    public static int ExpeEnemyHerosDefenseType = 1;
    public static int expeditionChallengeEnemy;
    public static int expeditionChallengeState = -1;
    public static int expeditionWishSkill = -1;
    public static bool ExpeditionEnd;
    public static bool isEnd;
    public static int buffFlag;
    public static int[]? buffArr;
    public static int[]? curBuff;
    public static int[]? expeditionOpenBox;

    /// <summary>The heroes' state in the endless trial, as the server sent it.</summary>
    public static JsonMap endlessTrialHeroData = [];

    /// <summary>Adds up stars of levels, of which -1 was never played; -1 when none was.</summary>
    public static int GetStar(IEnumerable<int> star)
    {
        var total = -1;
        foreach (var stars in star.Where(static s => s != -1))
            total = Math.Max(total, 0) + stars;
        return total;
    }
}
