using System.Globalization;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>
/// Whether it pays to play, in all that isn't the story's ordinary way: client --modes [--seeds 2] prints one table, a row for
/// each kind of battle, its cells how it goes on auto, in the hands of a middling player and of a good one.
/// </summary>
internal static class ModeTable
{
    private const int SeaLevel = 45, CourtSeeds = 5;

    private static readonly (string Name, int Level)[] Levels =
    [
        ("Escort", 113), ("Escort", 307), ("Escort", 613), ("Point to hold", 407), ("Duel", 413), ("Chase", 507), ("Chase", 907),
        ("Defence", 513), ("Defence", 913), ("Defence", 1213), ("Payday Parade", 30111), ("Toll Road", 30211),
        ("Heavy Goods", 30311), ("Quick Goods", 30411), ("The Files", 30511), ("Large guest", 20101), ("Large guest", 20201),
        ("Large guest", 20301), ("Guild's guest", 20401), ("Four-Poster", 20402),
    ];

    private static readonly (string Name, string Mode)[] Sea =
        [("Endless Breakwater", "breakwater"), ("Beyond the Chart", "chart"), ("Lighthouse", "lighthouse")];

    public static int Run(string[] args)
    {
        var seeds = Array.IndexOf(args, "--seeds") is >= 0 and var at && at + 1 < args.Length
            ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : 2;
        Resources.Use(new PackIndex(new Options().Pack));
        Console.WriteLine($"| kind of battle | auto | middling hand | good hand | {Try.Gain} |\n|---|---|---|---|---|");
        foreach (var (name, level) in Levels)
            Console.WriteLine(Try.Row($"{name} {level}", HandTable.Compare(level, seeds)));
        foreach (var (name, mode) in Sea)
            Console.WriteLine(Try.Row(name, SeaTable.Compare(mode, SeaLevel, seeds)));
        Write("Sand Courts, one a side", CourtTable.Summarise(isTeam: false, seeds * CourtSeeds));
        Write("Sand Courts, three a side", CourtTable.Summarise(isTeam: true, seeds * CourtSeeds));
        return 0;
    }

    private static void Write(string name, IEnumerable<string> cells) =>
        Console.WriteLine($"| {name} | {string.Join(" | ", cells)} | |");
}
