using System.Globalization;

namespace Harbour.Game;

/// <summary>Where the story goes on: its first level that isn't won yet, and when one can go there.</summary>
internal static class NextLevel
{
    private const int ChapterStep = 100, Ordinary = 1, Elite = 2, OpensAt = 100036, Short = 100734, EliteFunction = 10;
    private const string Tomorrow = "map_tomorrow", Soon = "map_soon", NotOpen = "100743";

    /// <summary>So many steps of the story can be prepared, a level a day.</summary>
    private const int Steps = 6;

    /// <summary>The level; null once the story is told, and before the server has said how the levels stand.</summary>
    public static SceneNode? Row => GameLibrary.mapOrdinary.Count == 0 ? null : First(Ordinary, static level => GameLibrary.LevelStar((int)level) <= 0);

    /// <summary>The same level, if one can go there now.</summary>
    public static SceneNode? Open => Row is { } level && IsOpen(level) ? level : null;

    /// <summary>The first elite level that is open and hasn't been won: what a lost thing was before.</summary>
    public static SceneNode? Before => First(Elite, static level => GameLibrary.LevelStar((int)level) == 0) is { } level && UIMapContainer.CheckElite(Chapter(level.bigmap_id)!) ? level : null;

    /// <summary>The last level of the same chapter, and how many levels further on it is.</summary>
    public static (SceneNode Level, int Further)? Last => Row is { } next && Chapter(next.bigmap_id) is { } chapter && UIMapContainer.LevelsOf(chapter, Ordinary) is [.., var last] levels
        && Tables.Row<SceneNode>(last) is { } row ? (row, levels.Length - 1 - Array.IndexOf(levels, next.SceneId)) : null;

    /// <summary>The level stands on a chapter's page.</summary>
    public static bool IsStory(long level) => Tables.Row<SceneNode>(level) is { Type: Ordinary or Elite, bigmap_id: var map } && Chapter(map) != null;

    public static bool IsOpen(SceneNode level) => GameLibrary.LevelStar(level.SceneId) == 0;

    /// <summary>
    /// The account level that opens a closed level; 0 when it opens tomorrow. One level a day opens ahead of the story, unless it lies too far ahead: then the
    /// account level that brings the story there opens it.
    /// </summary>
    public static int OpeningLevel(SceneNode level)
    {
        if (Chapter(level.bigmap_id) is { } chapter && !CityWays.IsOpen(chapter.system_id))
            return Tables.Row<UnLockFunctionNode>(chapter.system_id)?.condition_parameter ?? 0;
        var ahead = Tables.Rows<TaskDataNode>()
            .Where(static task => task.requiretype == TaskKind.Level && task.level > playerData.GetInstance().selfData.level).OrderBy(static task => task.opt1).ToArray();
        var steps = Array.FindIndex(ahead, task => task.opt1 >= level.SceneId);
        return steps < Steps ? 0 : ahead[steps - Steps].level;
    }

    /// <summary>When a closed level opens, in words.</summary>
    public static string WhenOpen(SceneNode level) => level.Type == Elite ? TI18N.GetLang(Soon)
        : OpeningLevel(level) is not 0 and var from ? FerrowUtil.WithLevel(TI18N.GetLang(OpensAt), from) : TI18N.GetLang(Tomorrow);

    private static SceneNode? First(int kind, Predicate<long> isWanted)
    {
        for (var id = ChapterStep; Chapter(id) is { } chapter; id += ChapterStep)
        {
            if (Array.Find(UIMapContainer.LevelsOf(chapter, kind), isWanted) is not 0 and var found)
                return Tables.Row<SceneNode>(found);
        }

        return null;
    }

    /// <summary>What a closed level waits for: the one before it, else an account level or tomorrow. Elite levels wait for the end of their chapter.</summary>
    /// <param name="isShort">A lock has little room.</param>
    public static string OpensAfter(SceneNode level, bool isShort = true)
    {
        var levels = Chapter(level.bigmap_id) is { } chapter ? UIMapContainer.LevelsOf(chapter, Ordinary) : [];
        var (place, isElite) = (Array.IndexOf(levels, (long)level.SceneId), level.Type == Elite);
        if (isElite && !CityWays.IsOpen(EliteFunction))
            return isShort ? CityWays.OpensAt(EliteFunction) : CityWays.WhenOpen(EliteFunction);
        var before = place > 0 ? levels[place - 1]
            : (isElite ? levels : Chapter(level.bigmap_id - ChapterStep) is { } last ? UIMapContainer.LevelsOf(last, Ordinary) : []).LastOrDefault();
        if (before != 0 && GameLibrary.LevelStar((int)before) <= 0)
            return string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("level_after"), LevelNumbers.Of(before));
        return !isElite && OpeningLevel(level) is not 0 and var from ? FerrowUtil.WithLevel(TI18N.GetLang(isShort ? Short : OpensAt), from)
            : TI18N.GetLang(isElite || before == 0 ? NotOpen : Tomorrow);
    }

    private static MapNode? Chapter(int id) => Tables.Row<MapNode>(id);
}
