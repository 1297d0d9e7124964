using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the whole story is about: nine bells fell asleep, and the sea with them. Whoever was lost and comes home wakes them a little; each of the first
/// nine chapters wakes one. Awake they only hum: none rings until the tenth has her place.
/// </summary>
[PerAccount]
internal static class Bells
{
    public const int Count = 9;

    private const int ChapterStep = 100;
    private const int Last = 1219;

    /// <summary>The level that has just brought somebody home, until the player has seen what it did; else 0. The server tells of it later.</summary>
    private static int won;

    /// <summary>There is something new to see on the square.</summary>
    public static bool HasNews => won != 0;

    /// <summary>The sea has come home, and all of them ring.</summary>
    public static bool Ring => IsHome(Last);

    /// <summary>How many are awake.</summary>
    public static int Awake => Enumerable.Range(1, Count).Count(static bell => ShareOf(bell) == 1);

    /// <summary>The bell that whoever came home last has stirred, from 1 on; 0 in the chapters that wake none. The tenth is stirred by herself.</summary>
    public static int Stirred => won == Last ? Count + 1 : won / ChapterStep is var bell and <= Count ? bell : 0;

    /// <summary>That one is awake now.</summary>
    public static bool IsNewlyAwake => Stirred > Count || Stirred > 0 && ShareOf(Stirred) == 1 && ShareOf(Stirred, isBefore: true) < 1;

    /// <summary>The chapter that the player is in, or has just finished.</summary>
    public static MapNode? Chapter => ChapterOf((won != 0 ? won : NextLevel.Row?.SceneId ?? Last) / ChapterStep);

    /// <summary>The bell that wakes next; 0 once all nine are awake.</summary>
    public static int Next => Enumerable.Range(1, Count).FirstOrDefault(static bell => ShareOf(bell) < 1);

    /// <summary>
    /// How many still have to come home before the next bell wakes, and what that brings; nothing once all are awake.
    /// </summary>
    public static string? TellStirring() => Next is > 0 and var bell && ChapterOf(bell)?.ordinary is { } levels && levels.Length - HomeOf(levels) is var missing
        ? string.Format(TI18N.GetLang(missing == 1 ? "bells_last" : "bells_next"), missing, bell, BellDeed.Tell(bell)) : null;

    /// <summary>The chapter of a bell.</summary>
    public static MapNode? ChapterOf(int number) => Tables.Row<MapNode>(number * ChapterStep);

    /// <summary>The bell that a level's victory wakes: the last one of its chapter; 0 for none.</summary>
    public static int WakesAfter(SceneNode level) => level.bigmap_id / ChapterStep is var bell and <= Count && ChapterOf(bell)?.ordinary is [.., var last] && last == level.SceneId ? bell : 0;

    /// <summary>The name of whoever is home now.</summary>
    public static string Guest => LevelOf(won)?.animationName ?? "";

    /// <summary>Their model.</summary>
    public static string Comes => LevelOf(won) is { } level ? DayPlan.Guest(level) : "";

    /// <summary>The model of who came home before them; none for a chapter's first.</summary>
    public static string Before => ChapterOf(won / ChapterStep)?.ordinary is { } levels && Array.IndexOf(levels, (long)won) is > 0 and var place && LevelOf(levels[place - 1]) is { } level ? DayPlan.Guest(level) : "";

    /// <summary>How many of their chapter came before them.</summary>
    public static int Turn => Math.Max(0, Array.IndexOf(ChapterOf(won / ChapterStep)?.ordinary ?? [], (long)won));

    /// <summary>What those say to them at the door, and what they answer.</summary>
    public static string[] Greeting => Before.Length > 0 && TI18N.GetLang($"home_{won}") is { Length: > 0 } words ? words.Split(" / ") : [];

    /// <summary>The models of all whom one has met in a chapter.</summary>
    public static IEnumerable<string> GuestsOf(MapNode? chapter) =>
        (chapter?.ordinary ?? []).Where(static level => IsHome((int)level)).Select(LevelOf).OfType<SceneNode>().Select(DayPlan.Guest).Where(static unit => unit.Length > 0);

    /// <summary>The levels that have brought somebody home, in the order of the story.</summary>
    public static IEnumerable<SceneNode> Won => Enumerable.Range(1, Last / ChapterStep).SelectMany(static chapter => ChapterOf(chapter)?.ordinary ?? [])
        .Where(static level => IsHome((int)level)).Select(LevelOf).OfType<SceneNode>();

    /// <summary>All who wake a bell, in the order of the story.</summary>
    public static IEnumerable<(string Face, bool IsHome)> AllOf(int bell) =>
        (ChapterOf(bell)?.ordinary ?? []).Select(static level => (LevelOf(level) is { } row ? DayPlan.Guest(row) : "", IsHome((int)level)));

    /// <summary>The story has come a level further.</summary>
    public static void NoteVictory(int level) => won = NextLevel.Row?.SceneId == level ? level : won;

    /// <summary>Shows a victory again, for who builds.</summary>
    public static void Remember(int level) => won = level;

    public static void See() => won = 0;

    /// <summary>How far the bell of a chapter has woken, from 0 to 1. What was just won counts, unless one asks how it was before.</summary>
    public static float ShareOf(int bell, bool isBefore = false)
    {
        if (bell > Count)
            return IsHome(Last) && !(isBefore && won == Last) ? 1 : 0;
        return ChapterOf(bell) is { ordinary: { Length: > 0 } levels } ? HomeOf(levels, isBefore) / (float)levels.Length : 0;
    }

    /// <summary>How many of these levels have brought somebody home.</summary>
    public static int HomeOf(long[] levels, bool isBefore = false)
    {
        var home = 0;
        foreach (var level in levels)
            home += IsHome((int)level) && !(isBefore && level == won) ? 1 : 0;
        return home;
    }

    /// <summary>One level of the story follows the other.</summary>
    private static bool IsHome(int level) => level <= won || GameLibrary.LevelIsPass(level);

    private static SceneNode? LevelOf(long level) => Tables.Row<SceneNode>(level);
}
