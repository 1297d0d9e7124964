using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether it pays to play on the Sand Courts: client --courts [1|3] [--seeds 10] prints a row for each seed, its cells how the
/// same match goes on auto, in the hands of a middling player and of a good one: the seconds of the match, and who beat how many
/// heroes. Below stands how many each has won.
/// </summary>
internal static class CourtTable
{
    private static readonly bool?[] Hands = [null, false, true];

    public static int Run(string[] args)
    {
        var isTeam = args.FirstOrDefault() == "3";
        var seeds = Array.IndexOf(args, "--seeds") is >= 0 and var at && at + 1 < args.Length
            ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : 10;
        Resources.Use(new PackIndex(new Options().Pack));
        Console.WriteLine("| seed | auto | middling hand | good hand |\n|---|---|---|---|");
        var won = new int[Hands.Length];
        var from = Array.IndexOf(args, "--from") is >= 0 and var first && first + 1 < args.Length
            ? int.Parse(args[first + 1], CultureInfo.InvariantCulture) : 1;
        for (var seed = from; seed < from + seeds; seed++)
        {
            var matches = Hands.Select(hand => Play(seed, isTeam, hand)).ToArray();
            foreach (var (place, (isWon, _)) in matches.Index())
                won[place] += isWon ? 1 : 0;
            Console.WriteLine($"| {seed} | {string.Join(" | ", matches.Select(static match => match.Story))} |");
        }

        Console.WriteLine($"| won | {string.Join(" | ", won)} |");
        return 0;
    }

    /// <summary>How many of so many matches each hand wins.</summary>
    public static IEnumerable<string> Summarise(bool isTeam, int seeds) => Hands.Select(hand =>
    {
        var matches = Enumerable.Range(1, seeds).Select(seed => Play(seed, isTeam, hand)).ToArray();
        return $"{matches.Count(static match => match.IsWon)} of {seeds} won";
    });

    /// <param name="isGood">None for a player who looks on.</param>
    public static (bool IsWon, string Story) Play(int seed, bool isTeam, bool? isGood)
    {
        var hands = new InputDevice();
        using var host = new Host(new HostOptions { Seed = seed }, [hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        SceneMobaBase match = isTeam ? CourtTrial.BeginTeams(host, seed) : CourtTrial.BeginDuel(host, seed);
        CharacterManager.GetOrCreate().SwitchAutoMode(isGood is null);
        if (isGood is { } well)
            new Steering(new Driver(hands, host.Frame, null), hands, well ? PlayStyle.Good : PlayStyle.Middling).Fight(CourtTrial.Patience, isTold: false);
        else
            host.RunUntil(() => match.IsOver, CourtTrial.Patience);
        return (match.IsWon, $"{(match.IsWon ? "" : "**lost** ")}{match.battleTime} ({match.ScoreBlue}:{match.ScoreRed})");
    }
}
