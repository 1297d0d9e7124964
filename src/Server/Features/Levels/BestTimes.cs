namespace Harbour.Server;

/// <summary>How fast the player has won each level of the story, and who of the neighbours is faster there.</summary>
internal sealed class BestTimes : ISaved
{
    /// <summary>What somebody who wins a level for the first time usually takes, in seconds; from the third chapter on foes stand longer.</summary>
    private const double Usual = 74, UsualLater = 92;

    private const int Later = 300;

    /// <summary>As far apart as real people are: two in three take between 0.7 and 1.4 times the usual.</summary>
    private const double Spread = 0.34;

    /// <summary>Who plays well can be the first.</summary>
    private const double Best = -2;

    /// <summary>But somebody knows the way by heart, and takes no longer than this: a clumsy victory is nobody's record.</summary>
    private const double ByHeart = -1;

    /// <summary>Few have been everywhere: from one name to the next there is a way of some seconds, or nobody would believe in them.</summary>
    private const double Share = 0.06;

    /// <summary>What of a neighbour differs from level to level, and between the worlds of two players.</summary>
    private const int Courses = 2500, Worlds = 19;

    public static string Name => "besttimes";

    /// <summary>By level, in seconds: the best. Older ones have a second number, which says nothing any more.</summary>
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
        times[level] = [before == 0 ? seconds : Math.Min(before, seconds)];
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
        var (own, wanted) = (turn.Of<BestTimes>().Seconds[level][0], turn.Tables.Row<LevelRow>("dungeons", level).PassLv);
        var course = Courses * (int)(1 + turn.Player % Worlds) + level;
        var people = Person.All(turn.Tables);
        var first = people.MinBy(row => Rankings.Trait(row.Key, course)).Key;
        return
        [
            .. people.Where(row => row.Key == first || row.Value.LevelBeside(turn.Ledger.Level) >= wanted && Rankings.Trait(row.Key, course) < Share)
                .Select(row => (Who: row.Value, Seconds: SecondsOf(row.Key, level, course, row.Key == first ? ByHeart : double.MaxValue)))
                .Where(other => other.Seconds < own).OrderBy(static other => other.Seconds),
        ];
    }

    /// <summary>A neighbour's time is their own, whatever the player does: how quick they are anywhere, and what they make of this level.</summary>
    /// <param name="most">They are no slower than this.</param>
    private static int SecondsOf(long who, int level, int course, double most)
    {
        var luck = 2 * (Rankings.Trait(who, Courses) + Rankings.Trait(2 * who, course) + Rankings.Trait(3 * who, course)) - 3; // nearly a bell, from -3 to 3
        return (int)((level < Later ? Usual : UsualLater) * Math.Exp(Spread * Math.Clamp(luck, Best, most)));
    }
}
