namespace Harbour.Server;

/// <summary>How fast the player has won each level of the story, and who of the neighbours is faster there.</summary>
internal sealed class BestTimes : ISaved
{
    /// <summary>Of the player's first victory: so long the fastest and the slowest neighbour take. To be the first takes an evening.</summary>
    private const double Fastest = 0.55, Slowest = 1.2;

    /// <summary>Nobody is much faster than so many seconds: who began well can still be the first.</summary>
    private const double Quick = 38, AfterQuick = 0.85;

    /// <summary>What neighbours are good at differs from level to level.</summary>
    private const int Courses = 1000;

    public static string Name => "besttimes";

    /// <summary>By level, in seconds: the best, and the first, by which neighbours go.</summary>
    public Dictionary<int, int[]> Seconds { get; set; } = [];

    /// <summary>
    /// Notes a victory, and tells how it compares: its seconds, the best before (0 for none), the place among the neighbours, and the seconds of who stands one place ahead (0 for nobody); and who that is.
    /// </summary>
    public static (int[] Times, string Ahead) Note(Turn turn, int level, int seconds)
    {
        var times = turn.Of<BestTimes>().Seconds;
        var before = times.GetValueOrDefault(level)?[0] ?? 0;
        if (before == 0 || seconds < before)
            turn.Of<Deeds>()[Deeds.Records]++;
        times[level] = [before == 0 ? seconds : Math.Min(before, seconds), before == 0 ? seconds : times[level][1]];
        var ahead = Ahead(turn, level);
        return ([seconds, before, ahead.Length + 1, ahead.Length == 0 ? 0 : ahead[^1].Seconds], NameOfLast(turn, ahead));
    }

    /// <summary>
    /// The levels of a list that the player has won in a known time: best, place, and who is next to be overtaken.
    /// </summary>
    public static Body Describe(Turn turn, IEnumerable<int> levels)
    {
        var (known, told) = (turn.Of<BestTimes>().Seconds, new Body());
        foreach (var level in levels.Where(known.ContainsKey))
        {
            var ahead = Ahead(turn, level);
            told[$"{level}"] = new Body
            {
                ["own"] = new[] { known[level][0], ahead.Length + 1, ahead.Length == 0 ? 0 : ahead[^1].Seconds },
                ["next"] = NameOfLast(turn, ahead),
            };
        }

        return told;
    }

    private static string NameOfLast(Turn turn, (Person Who, int Seconds)[] ahead) => ahead.Length == 0 ? "" : turn.Tables.Text(ahead[^1].Who.Name, turn.Server.Language);

    /// <summary>The neighbours who have been there and were faster, the fastest first.</summary>
    private static (Person Who, int Seconds)[] Ahead(Turn turn, int level)
    {
        var (times, wanted) = (turn.Of<BestTimes>().Seconds[level], turn.Tables.Row<LevelRow>("dungeons", level).PassLv);
        var fastest = Math.Clamp(Quick / times[1], Fastest, AfterQuick);
        return
        [
            .. Person.All(turn.Tables).Where(row => row.Value.LevelBeside(turn.Ledger.Level) >= wanted)
                .Select(row => (Who: row.Value, Seconds: (int)(times[1]
                    * (fastest + (Slowest - fastest) * Rankings.Trait(row.Key, Courses + level)))))
                .Where(other => other.Seconds < times[0]).OrderBy(static other => other.Seconds),
        ];
    }
}
