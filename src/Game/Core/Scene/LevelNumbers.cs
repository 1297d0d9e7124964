namespace Harbour.Game;

/// <summary>What the numbers of levels tell. Those of the story stand below all these.</summary>
internal static class LevelNumbers
{
    public const int FirstNight = 10000, LessonForThree = 10001;

    /// <summary>Above it are guests and supplies, whose scenes bring what stands in them.</summary>
    public const int Guests = 20000;

    /// <summary>From here on: 100 for each way to supplies, whose map has the first number.</summary>
    public const int Supplies = 30000, WayStep = 100;

    /// <summary>The number of the way, from 1, that has this map.</summary>
    public static int WayOf(int map) => (map - Supplies) / WayStep;

    public static int MapOf(int way) => Supplies + WayStep * way;

    /// <summary>An ordinary level of the story with the number that tasks call it by: "1-3 The Picnic Line".</summary>
    public static string Named(long level, string? name) =>
        level < FirstNight && level % 2 == 1 ? $"{Of(level)} {name}" : name ?? "";

    /// <summary>That number alone.</summary>
    public static string Of(long level) => $"{level / WayStep}-{(level % WayStep + 1) / 2}";

    public static bool IsFirstNight(int level) => level is FirstNight or LessonForThree;
}
