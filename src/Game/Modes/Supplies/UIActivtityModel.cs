using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The five ways on which supplies are fetched. Their maps are 30000 + 100 for each.</summary>
public enum ActivityIndex { _1 = 1, _2, _3, _4, _5 }

/// <summary>How a level stands.</summary>
public enum LevelState { Locked = -1, Unlocked, Passed }

/// <summary>A level of a way.</summary>
public sealed class ActivtityLevelInfo
{
    public int Level;
    public bool UnLocked;
    public bool IsEndless;
}

/// <summary>A level's difficulties, the easiest first.</summary>
public sealed class DungonLevelDiffcultyInfo
{
    public int Level;
    public List<ActivtityLevelDungeonInfo> levelStates = [];
}

/// <summary>One difficulty of a level.</summary>
public sealed class ActivtityLevelDungeonInfo
{
    public int dungeonId;
    public LevelState state;
}

/// <summary>How often a way can still be gone today.</summary>
public sealed class ActivtityTimesInfo
{
    public int Timestamp;
    public int LeftTimes;
    public int TotalTimes = 10;
}

/// <summary>What the server has told about the ways to supplies.</summary>
[PerAccount]
public static class UIActivtityModel
{
    private const int EndlessKind = 6;
    private const int Ways = 5;

    private static OrderedDictionary<ActivityIndex, List<ActivtityLevelInfo>> _goldDungonLevelInfos = [];
    private static OrderedDictionary<ActivityIndex, OrderedDictionary<int, DungonLevelDiffcultyInfo>> _goldDungonLevelDifffcultyInfos = [];
    private static OrderedDictionary<ActivityIndex, ActivtityTimesInfo> _timesInfo = [];
    private static HashSet<ActivityIndex> _openInfo = [];

    /// <summary>What is left today of the other outings, and of how much, by their function.</summary>
    public static Dictionary<int, int[]> Today { get; private set; } = [];

    /// <summary>A way's levels, in their order.</summary>
    public static List<ActivtityLevelInfo> GoldDungonLevelInfos(ActivityIndex activity) => Of(_goldDungonLevelInfos, activity);

    /// <summary>The difficulties of a way's levels.</summary>
    public static OrderedDictionary<int, DungonLevelDiffcultyInfo> GoldDungonLevelDifffcultyInfos(ActivityIndex activity) =>
        Of(_goldDungonLevelDifffcultyInfos, activity);

    public static ActivtityTimesInfo TimesInfo(ActivityIndex activity) => Of(_timesInfo, activity);

    /// <summary>The server has told of them: one way at least is open every day.</summary>
    public static bool IsKnown => _openInfo.Count > 0;

    /// <summary>Whether the way is open today.</summary>
    public static bool IsOpen(ActivityIndex activity) => _openInfo.Contains(activity);

    /// <summary>Whether a level goes on until everybody is down.</summary>
    public static bool IsEndless(ActivityIndex activity, int dungeonId) =>
        GoldDungonLevelInfos(activity).Find(static level => level.IsEndless) is { } endless
        && GoldDungonLevelDifffcultyInfos(activity).GetValueOrDefault(endless.Level) is { } difficulties
        && difficulties.levelStates.Exists(step => step.dungeonId == dungeonId);

    /// <summary>Takes the server's list: what it leaves out stays as it was.</summary>
    public static void Take(JsonMap told)
    {
        for (var way = 1; way <= Ways; way++)
        {
            var activity = (ActivityIndex)way;
            if (Part(told, "edi", way) is { } runs)
                TakeTimes(TimesInfo(activity), runs);
            GameLibrary.eventdList[way] = TimesInfo(activity).LeftTimes;
            if (Part(told, "edl", way) is { } levels)
                TakeLevels(activity, levels);
        }

        GameLibrary.eventOpen = AscertainUtil.TryGetIntArr(told.ContainsKey("edo") ? told : null, "edo", null) ?? [];
        if (told.GetValueOrDefault("today") is int[][] today)
            Today = today.Where(static row => row.Length == 3).ToDictionary(static row => row[0], static row => row[1..]);
        _openInfo = [.. GameLibrary.eventOpen.Select(static way => (ActivityIndex)way)];
    }

    /// <summary>Runs were made without a fight.</summary>
    public static void TakeLeftTimes(int way, int left) =>
        GameLibrary.eventdList[way] = TimesInfo((ActivityIndex)way).LeftTimes = left;

    private static T Of<T>(OrderedDictionary<ActivityIndex, T> all, ActivityIndex activity) where T : new()
    {
        if (!all.TryGetValue(activity, out var found))
            all[activity] = found = new T();
        return found;
    }

    private static JsonMap? Part(JsonMap told, string key, int way) =>
        (told.GetValueOrDefault(key) as JsonMap)?.GetValueOrDefault($"{way}") as JsonMap;

    private static void TakeTimes(ActivtityTimesInfo times, JsonMap runs)
    {
        times.LeftTimes = AscertainUtil.TryGetInt(runs, "times", times.LeftTimes);
        times.Timestamp = AscertainUtil.TryGetInt(runs, "timestamp", times.Timestamp);
        times.TotalTimes = AscertainUtil.TryGetInt(runs, "maxtime", times.TotalTimes);
    }

    private static void TakeLevels(ActivityIndex activity, JsonMap told)
    {
        var (levels, difficulties) = (GoldDungonLevelInfos(activity), GoldDungonLevelDifffcultyInfos(activity));
        levels.Clear();
        difficulties.Clear();
        var stars = new List<int[]>();
        foreach (var row in (told.GetValueOrDefault("data_lv") as int[][] ?? []).Where(static row => row.Length >= 3)
            .OrderBy(static row => row[0]))
        {
            levels.Add(new ActivtityLevelInfo { Level = row[0], UnLocked = row[1] == 1, IsEndless = row[2] == EndlessKind });
            var steps = (told.GetValueOrDefault("data_dungeon") as JsonMap)?.GetValueOrDefault($"{row[0]}") as JsonMap ?? [];
            difficulties[row[0]] = new DungonLevelDiffcultyInfo
            {
                Level = row[0],
                levelStates =
                [
                    .. steps.Keys.Select(key => new ActivtityLevelDungeonInfo
                    {
                        dungeonId = FerrowUtil.StringToInt(key),
                        state = (LevelState)AscertainUtil.TryGetInt(steps, key, (int)LevelState.Locked),
                    }).OrderBy(static step => step.dungeonId),
                ],
            };
        }

        // The level's dialog and the list of difficulties look for stars by a level's place on its map.
        foreach (var step in difficulties.Values.SelectMany(static level => level.levelStates))
        {
            var at = step.dungeonId % 100 - 1;
            while (stars.Count <= at)
                stars.Add([-1, -1, -1]);
            if (at >= 0)
                stars[at] = step.state switch
                {
                    LevelState.Passed => [1, 1, 1],
                    LevelState.Unlocked => [0, 0, 0],
                    _ => [-1, -1, -1],
                };
        }

        GameLibrary.eventsList[(int)activity] = stars;
    }
}
