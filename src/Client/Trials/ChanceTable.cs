using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What a level's page should ask for: client --chances 301,303 --team @FILE [--fights 9] [--from 1] prints the power with which
/// that team wins every other time, in a middling hand and on auto, beside what the page asks for now. After each victory the
/// team is made weaker, after each defeat stronger; in brackets stand its strengths.
/// </summary>
internal static class ChanceTable
{
    /// <summary>By how much at first, and how little at last.</summary>
    private const float Widest = 1.35f, Finest = 1.08f;

    public static int Run(string[] args)
    {
        var (fights, first) = (Number("--fights", 9), Number("--from", 1));
        var team = Option("--team") ?? throw new ArgumentException("--chances wants --team @FILE");
        Resources.Use(new PackIndex(new Options().Pack));
        Console.WriteLine("| level | page | middling hand | auto |\n|---|---|---|---|");
        foreach (var level in args[0].Split(',').Select(static word => int.Parse(word, CultureInfo.InvariantCulture)))
        {
            var cells = (args.Contains("--auto") ? (HandTable.Hand[])[HandTable.Hand.Middling, HandTable.Hand.Auto]
                : [HandTable.Hand.Middling]).Select(hand => EvenPower(level, team, hand, fights, first)).ToArray();
            Console.WriteLine($"| {level} | {Tables.Row<SceneNode>(level)?.fighting_capacity} | {string.Join(" | ", cells)} |");
        }

        return 0;

        string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

        int Number(string name, int usual) => Option(name) is { } word ? int.Parse(word, CultureInfo.InvariantCulture) : usual;
    }

    private static string EvenPower(int level, string team, HandTable.Hand hand, int fights, int first)
    {
        var (share, step, was, story) = (1f, Widest, (bool?)null, new List<string>());
        var near = new List<float>();
        for (var seed = first; seed < first + fights; seed++)
        {
            var isWon = HandTable.IsWonByHand(level, seed,
                string.Create(CultureInfo.InvariantCulture, $"{team}*{share:0.000}"), hand);
            story.Add($"{share:0.00}{(isWon ? '+' : '-')}");
            if (was is { } before && before != isWon)
                step = MathF.Max(Finest, MathF.Sqrt(step));
            was = isWon;
            share *= isWon ? 1 / step : step;
            if (step < Widest)
                near.Add(MathF.Log(share));
        }

        var even = near.Count > 0 ? MathF.Exp(near.Average()) : share;
        return $"{even * StoredTeam.PowerOf(team):0} ({string.Join(' ', story)})";
    }
}
