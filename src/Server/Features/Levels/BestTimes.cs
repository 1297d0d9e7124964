namespace Harbour.Server;

/// <summary>How fast the player has won each level of the story, and who of the neighbours is faster there.</summary>
internal sealed class BestTimes : ISaved
{
    /// <summary>The fastest neighbour takes what good hands do, each next one about so much longer: nobody is just a second ahead wherever one comes.</summary>
    private const double Step = 1.15, Uneven = 0.4;

    /// <summary>What of a neighbour differs from level to level, and between the worlds of two players.</summary>
    private const int Courses = 2500, Worlds = 19;

    public static string Name => "besttimes";

    /// <summary>Nobody believes in somebody who is always a second faster: who hasn't been named yet has to be so many ahead.</summary>
    private const int Believed = 4;

    /// <summary>By level, in seconds: the best; a number that says nothing any more; the neighbour who was named last.</summary>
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
        var named = before == 0 ? 0 : Ahead(turn, level).LastOrDefault().Seconds;
        times[level] = [before == 0 ? seconds : Math.Min(before, seconds), 0, named];
        var ahead = Ahead(turn, level);
        times[level][2] = ahead.LastOrDefault().Seconds;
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

    /// <summary>The neighbours who were faster there, the fastest first. Their times are their own, whatever the player does.</summary>
    private static (Person Who, int Seconds)[] Ahead(Turn turn, int level)
    {
        var (own, named) = (turn.Of<BestTimes>().Seconds[level][0], turn.Of<BestTimes>().Seconds[level].ElementAtOrDefault(2));
        var course = Courses * (int)(1 + turn.Player % Worlds) + level;
        var fastest = LevelRow.Of(turn.Tables, level).ServerSwift;
        return
        [
            .. Person.All(turn.Tables).OrderBy(row => Rankings.Trait(row.Key, course))
                .Select((row, place) => (Who: row.Value, Seconds: (int)(fastest * Math.Pow(Step, place + Uneven * Rankings.Trait(row.Key, Courses)))))
                .TakeWhile(other => other.Seconds < own && (other.Seconds == named || other.Seconds <= own - Believed)),
        ];
    }
}
