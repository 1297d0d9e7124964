using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the whole story is about: nine bells fell asleep, and the sea with them. Whoever was lost and comes home wakes them a little; each of the first
/// nine chapters wakes one. None rings until the tenth has her place.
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

    /// <summary>The chapter that the player is in, or has just finished.</summary>
    public static MapNode? Chapter => QvDataNodeTable<MapNode>.GetSingleton().FindDataByType((won != 0 ? won : NextLevel.Row?.SceneId ?? Last) / ChapterStep * ChapterStep);

    /// <summary>The story has come a level further.</summary>
    public static void NoteVictory(int level) => won = NextLevel.Row?.SceneId == level ? level : won;

    public static void See() => won = 0;

    /// <summary>How far the bell of a chapter has woken, from 0 to 1. What was just won counts, unless one asks how it was before.</summary>
    public static float ShareOf(int bell, bool isBefore = false) =>
        QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(bell * ChapterStep) is { ordinary: { Length: > 0 } levels } ? HomeOf(levels, isBefore) / (float)levels.Length : 0;

    /// <summary>How many of these levels have brought somebody home.</summary>
    public static int HomeOf(long[] levels, bool isBefore = false) => levels.Count(level => IsHome((int)level) && !(isBefore && level == won));

    private static bool IsHome(int level) => level == won || GameLibrary.LevelIsPass(level);
}
