using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether it pays to play: client --hands 505,517 [--seeds 2] [--team "yx_010, yx_009"] prints a row for each level, its cells how it goes on auto, in the
/// hands of a middling player and of a good one: the seconds of each fight, what was gathered there, and in brackets how many heroes fell. At a large guest's
/// it is the damage that counts. With --idle it adds who only holds the attack key when foes are in sight.
/// </summary>
internal static class HandTable
{
    private enum Hand { Auto, Middling, Good, Idle }

    /// <summary>Three who fight, and three who can be called.</summary>
    private const string Usual = "yx_010, yx_009, yx_014, yx_007, yx_012, yx_030";
    private const float Patience = 400;

    public static int Run(string[] args)
    {
        var seeds = int.Parse(Option(args, "--seeds") ?? "2", CultureInfo.InvariantCulture);
        var team = Option(args, "--team") ?? Usual;
        Resources.Use(new PackIndex(new Options().Pack));
        Hand[] all = args.Contains("--idle") ? [Hand.Auto, Hand.Middling, Hand.Good, Hand.Idle] : [Hand.Auto, Hand.Middling, Hand.Good];
        Console.WriteLine($"| level | {string.Join(" | ", all.Select(static hand => hand == Hand.Auto ? "auto" : $"{hand.ToString().ToLowerInvariant()} hand"))} |");
        Console.WriteLine(string.Concat(Enumerable.Repeat("|---", all.Length + 1)) + "|");
        foreach (var level in args[0].Split(',').Select(static word => int.Parse(word, CultureInfo.InvariantCulture)))
        {
            var cells = all.Select(hand => string.Join(", ", Enumerable.Range(1, seeds).Select(seed => Fight(level, seed, team, hand))));
            Console.WriteLine($"| {level} | {string.Join(" | ", cells)} |");
        }

        return 0;
    }

    public static bool IsWonByHand(int level, int seed, string team) => char.IsDigit(Fight(level, seed, team, Hand.Good)[0]);

    private static string Fight(int level, int seed, string team, Hand hand)
    {
        var hands = new InputDevice();
        using var host = new Host(new HostOptions { Seed = seed }, [hands, new TouchRouter(), new PhysicsRoom(), new NavigationRoom(), new AnimationRoom()]);
        using var trial = new LevelTrial(host, level, team);
        var fallen = 0;
        trial.Scene.RunTime();
        foreach (var hero in trial.Scene.players)
            hero.OnDead += _ => fallen++;
        var scene = trial.Scene;
        if (hand == Hand.Auto)
            trial.ToTheEnd();
        else
            new Steering(new Driver(hands, host.Frame, null), hands, hand == Hand.Good, hand == Hand.Idle).Fight(Patience, isTold: false);
        var end = !scene.isDungeonsEnd ? "no end" : scene.isWin ? $"{(int)scene.battleTime}" : scene is GuestScene ? "" : $"**lost** {(int)scene.battleTime}";
        if (scene is GuestScene guests)
            end = $"{guests.GetAllDamage() / 1000:0}k {end}".TrimEnd();
        else if (scene.GetCollectionCount() is > 0 and var taken)
            end += $" with {taken}";
        return fallen == 0 ? end : $"{end} ({fallen})";
    }

    private static string? Option(string[] args, string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;
}
