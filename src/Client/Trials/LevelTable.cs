using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How the story's levels go when heroes who keep up fight them by themselves: client --levels [3,4] [--places 7,10] [--seeds 20]
/// [--from 1] prints a row for each chapter, a cell for each level: how many fights are won, and the seconds of the middle one.
/// With --elite it is what the levels were before, with --team @FILE a stored team fights. Ends with 1 when a level can't be
/// entered, has no end, or is always lost by those who keep up, in good hands, too.
/// </summary>
public static class LevelTable
{
    private const int Chapters = 12, ChapterStep = 100, Ordinary = 10, Elite = 5, MoreTries = 3;

    /// <summary>The second joins at the third level, the third at the sixth.</summary>
    private static readonly string[] Team = ["yx_010", "yx_009", "yx_014"];

    private static bool isElite, isBarred;
    private static int first;
    private static string? team;

    private static int Places => isElite ? Elite : Ordinary;

    public static int Run(string[] args)
    {
        var seeds = int.Parse(Option(args, "--seeds") ?? "20", CultureInfo.InvariantCulture);
        first = int.Parse(Option(args, "--from") ?? "1", CultureInfo.InvariantCulture);
        var chapters = args is [['-', ..], ..] or [] ? Enumerable.Range(1, Chapters)
            : Numbers(args[0]);
        (isElite, team) = (args.Contains("--elite"), Option(args, "--team"));
        var places = Option(args, "--places") is { } list ? Numbers(list) : Enumerable.Range(1, Places);
        Resources.Use(new PackIndex(new Options().Pack));
        foreach (var chapter in chapters)
        {
            var cells = places.Select(place => Cell(chapter, place - 1, seeds));
            Console.WriteLine($"| {chapter} | {string.Join(" | ", cells)} |");
        }

        return isBarred ? 1 : 0;
    }

    private static string Cell(int chapter, int place, int seeds)
    {
        try
        {
            return Tries(chapter, place, seeds);
        }
        catch (ArgumentException)
        {
            isBarred = true;
            return "closed"; // its kind of battle can't be entered
        }
    }

    private static string Tries(int chapter, int place, int seeds)
    {
        var (won, seconds) = (0, new List<int>());
        var level = chapter * ChapterStep + (isElite ? 2 : 1) + 2 * place;
        for (var seed = first; seed < first + seeds; seed++)
        {
            if (Fight(level, seed, Heroes(chapter, place)) is not { } end)
            {
                isBarred = true;
                return "no end";
            }

            won += end.IsWon ? 1 : 0;
            seconds.Add(end.Seconds);
        }

        // With few seeds, all may have been bad luck; and some are for who plays.
        isBarred |= won == 0 && !Enumerable.Range(first + seeds, MoreTries)
            .Any(seed => Fight(level, seed, Heroes(chapter, place)) is { IsWon: true })
            && !Enumerable.Range(1, MoreTries).Any(seed => HandTable.IsWonByHand(level, seed, Heroes(chapter, place)));
        return $"{won}/{seeds} {seconds.Order().ElementAt(seeds / 2)}";
    }

    /// <summary>None when nobody ever wins.</summary>
    private static (bool IsWon, int Seconds)? Fight(int level, int seed, string heroes)
    {
        using var host = new Host(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        using var trial = new LevelTrial(host, level, heroes);
        return trial.ToTheEnd() ? (trial.Scene.isWin, (int)trial.Scene.battleTime) : null;
    }

    private static string Heroes(int chapter, int place) =>
        team ?? (!isElite && chapter == 1 && Few(place) is { } few ? few : string.Join(',', Team));

    /// <summary>Who has begun to play has no whole team yet; none from the sixth level on.</summary>
    private static string? Few(int place) => place > 4 ? null : string.Join(',', Team.Take(place > 1 ? 2 : 1));

    /// <summary>The same for an ordinary level by its number; none where there are three already.</summary>
    internal static string? FewAt(int level) => level / ChapterStep == 1 && level % 2 == 1 ? Few(level % ChapterStep / 2) : null;

    private static IEnumerable<int> Numbers(string list) =>
        list.Split(',').Select(static word => int.Parse(word, CultureInfo.InvariantCulture));

    private static string? Option(string[] args, string name) =>
        Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;
}
