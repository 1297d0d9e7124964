namespace Harbour.Game;

// How far the player is: levels, their stars, and what is still locked.
public partial class GameLibrary
{
    public static OrderedDictionary<int, int> DungeonStarDic = [];

    /// <summary>The level last won.</summary>
    public static int WinDungenonId;

    /// <summary>Stars by chapter map and level; negative ones mark a level that is closed.</summary>
    public static OrderedDictionary<int, OrderedDictionary<int, int[]>> mapOrdinary = [];

    /// <summary>For each elite level: tries left today, tries bought, the day.</summary>
    public static OrderedDictionary<int, int[]> mapElite = [];

    /// <summary>Chests of stars, by chapter map and page; and those last received.</summary>
    public static OrderedDictionary<int, int[][]> mapBox = [];
    public static int[][]? box;

    // Trials: their counts and stars, and which are open.
    public static OrderedDictionary<int, int> eventdList = [];
    public static OrderedDictionary<int, List<int[]>> eventsList = [];
    public static int[]? eventOpen;

    private static int mapCount;

    /// <summary>Chapter maps that the player may enter.</summary>
    public static int _MapCount => playerData.GetInstance().CanEnterMap is { } maps ? mapCount = maps.Count : mapCount;

    public static int GetLevelTotalCount(int mapId) => playerData.GetInstance().chapterProgressData.currentMaxLevelCount;

    public static int GetPassLevelCount(int mapId) => playerData.GetInstance().chapterProgressData.currentPassLevelCount;

    public static bool IsFirstChapter() => playerData.GetInstance().chapterProgressData.currentChapterID == 100;

    /// <summary>The level was won with a star at least.</summary>
    public static bool LevelIsPass(int levelId) => LevelStar(levelId) > 0;

    /// <summary>The level's stars; -1 when it was never played or isn't known.</summary>
    public static int LevelStar(int dungeonId)
    {
        foreach (var map in mapOrdinary.Values)
        {
            if (map.TryGetValue(dungeonId, out var stars))
                return Global.GetStar(stars);
        }

        return -1;
    }

    /// <summary>
    /// The first level without a star among the normal (1) or the elite ones (2); when all have some, the first of the map after
    /// the last. -1 when no level is known.
    /// </summary>
    public static int GetMaxLevel(int isNormal)
    {
        if (mapOrdinary.Count == 0)
            return -1;
        foreach (var map in mapOrdinary.Values)
        {
            var open = map.Where(l => isNormal is 1 or 2 && l.Key % 2 == isNormal % 2).OrderBy(static l => l.Key)
                .FirstOrDefault(static l => l.Value.Sum() == 0, KeyValuePair.Create(-1, Array.Empty<int>())).Key;
            if (open != -1)
                return open;
        }

        return playerData.GetInstance().CanEnterMap is [.., var last] ? last + 100 : -1;
    }

    /// <summary>The level just won is the first of its chapter and was won without stars; says so once.</summary>
    public static bool FirstChapterPerLevelPass()
    {
        if (DungeonStarDic.Count == 0 || DungeonStarDic.GetAt(0) is var (level, stars) && (level != WinDungenonId || stars >= 1))
            return false;
        WinDungenonId = 0;
        return true;
    }

    /// <summary>Places of the line-up that the player's level doesn't open yet.</summary>
    public static int GetEmbattleLockNum()
    {
        var level = playerData.GetInstance().selfData.level;
        var (first, second, third) = (LevelFor(83), LevelFor(84), LevelFor(85));
        if (level >= first && level < second)
            return 2;
        if (level >= second && level < third)
            return 1;
        return level < first && level <= third ? 3 : 0;
    }

    internal static int LevelFor(int function) =>
        Tables.Row<UnLockFunctionNode>(function)?.condition_parameter ?? 0;
}

public static partial class Global
{
    /// <summary>Adds up stars of levels, of which -1 was never played; -1 when none was.</summary>
    public static int GetStar(int[] star)
    {
        var total = -1;
        foreach (var stars in star)
            total = stars == -1 ? total : Math.Max(total, 0) + stars;
        return total;
    }
}
