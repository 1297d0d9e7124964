using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether it pays to play: client --hands 505,517 [--seeds 2] [--from 1] [--team "yx_010, yx_009"] prints a row for each level,
/// its cells how it goes on auto, in the hands of a middling player and of a good one: the seconds of each fight, what was
/// gathered there, and in brackets how many heroes fell. A percentage is the health left to what was guarded; at a large guest's
/// it is the damage that counts. With --idle it adds who only holds the attack key, with --careless who
/// never leaves marked ground; --only middling,good shows these columns;
/// --health adds the least that the steered hero had left, and of who waits at the end the seconds they stood, how often they
/// marked the ground, and how much of their health the steered hero took, --stars which stars were won and what they count,
/// --floor 8 lists each blow that took 8 % of all health or more, and how long the ground under the steered hero was red before it (<see cref="FloorCount"/>),
/// --crowd how often bodies stood over each other in the picture. --switch adds who mashes, and who plays a middling hand and leaves the rest to auto
/// as the guest arrives, or amid his game; with --stands all before him are calm at the first blow, and a cell says for how long he stood.
/// The last column says how much faster than auto the middling and the good hand are (<see cref="Try"/>). A name ("kinds",
/// "outings", "all") stands for a whole set of levels.
/// </summary>
internal static class HandTable
{
    internal enum Hand { Auto, Middling, Good, Idle, Careless, Mashing, Arrival, Amid }

    /// <summary>Three who fight, and three who can be called.</summary>
    private const string Usual = "yx_010, yx_009, yx_014, yx_007, yx_012, yx_030";
    private const float Patience = 400;
    private const int CourtSeeds = 5;

    /// <summary>Levels by name; "all" is every one of these, and the courts.</summary>
    private static readonly (string Name, string Levels)[] Sets =
    [
        ("bosses", "319,410,419,510,519,610,619,710,719,810,819,910,919,1010,1019,1110,1119,1210,1219"),
        ("fights", "505,517,808,909,1008,1208,1209"),
        ("kinds", "113,307,407,413,507,513,613,907,913,1213"),
        ("outings", "30111,30211,30311,30411,30511,20101,20201,20301,20401,20402"),
    ];

    public static int Run(string[] args)
    {
        var seeds = int.Parse(Option(args, "--seeds") ?? "2", CultureInfo.InvariantCulture);
        var first = int.Parse(Option(args, "--from") ?? "1", CultureInfo.InvariantCulture);
        var given = Option(args, "--team");
        Resources.Use(new PackIndex(new Options().Pack));
        Hand[] all = [Hand.Auto, Hand.Middling, Hand.Good, .. args.Contains("--idle") ? [Hand.Idle] : (Hand[])[],
            .. args.Contains("--careless") ? [Hand.Careless] : (Hand[])[],
            .. args.Contains("--switch") ? [Hand.Mashing, Hand.Arrival, Hand.Amid] : (Hand[])[]];
        if (Option(args, "--only") is { } only)
            all = Array.ConvertAll(only.Split(','), static hand => Enum.Parse<Hand>(hand, ignoreCase: true));
        Steering.HasOnlyGuests = args.Contains("--stands");
        Console.WriteLine($"| level | {string.Join(" | ", all.Select(static hand => hand == Hand.Auto ? "auto" : $"{hand.ToString().ToLowerInvariant()} hand"))} | {Try.Gain} |");
        Console.WriteLine(string.Concat(Enumerable.Repeat("|---", all.Length + 2)) + "|");
        var isAll = args[0] == "all";
        var levels = string.Join(',', isAll ? Sets.Select(static set => set.Levels)
            : args[0].Split(',').Select(static word => Array.Find(Sets, set => set.Name == word).Levels ?? word));
        foreach (var level in levels.Split(',').Select(static word => int.Parse(word, CultureInfo.InvariantCulture)))
            Console.WriteLine(Try.Row($"{level}",
                all.Select(hand =>
                    Enumerable.Range(first, seeds).Select(seed => Fight(level, seed, given ?? TeamAt(level), hand, args)))));

        foreach (var side in isAll ? (ReadOnlySpan<string>)["1", "3"] : [])
        {
            Console.WriteLine($"\nSand Courts, {side} a side:\n");
            CourtTable.Run([side, "--seeds", (seeds * CourtSeeds).ToString(CultureInfo.InvariantCulture)]);
        }

        return 0;
    }

    /// <summary>The same fights on auto, in middling hands and in good ones.</summary>
    public static IEnumerable<IEnumerable<Try>> Compare(int level, int seeds) => ((Hand[])[Hand.Auto, Hand.Middling, Hand.Good])
        .Select(hand => Enumerable.Range(1, seeds).Select(seed => Fight(level, seed, TeamAt(level), hand)));

    /// <summary>In the first five levels only those whom a newcomer has by then.</summary>
    private static string TeamAt(int level) => LevelTable.FewAt(level) ?? Usual;

    public static bool IsWonByHand(int level, int seed, string team, Hand hand = Hand.Good) =>
        char.IsDigit(Fight(level, seed, team, hand).Story[0]);

    private static Try Fight(int level, int seed, string team, Hand hand, params string[] told)
    {
        var hands = new InputDevice();
        using var host = new Host(new HostOptions { Seed = seed }, [hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        using var trial = new LevelTrial(host, level, team);
        var (fallen, least) = (0, 1f);
        var guest = new GuestCount();
        var floor = Option(told, "--floor") is { } share ? new FloorCount(float.Parse(share, CultureInfo.InvariantCulture) / 100) : null;
        trial.Scene.RunTime();
        foreach (var hero in trial.Scene.players)
            hero.OnDead += _ => fallen++;
        var scene = trial.Scene;
        var player = new Steering(new Driver(hands, NextFrame, null), hands, hand switch
        {
            Hand.Good => PlayStyle.Good,
            Hand.Idle => PlayStyle.Idle,
            Hand.Careless => PlayStyle.Careless,
            Hand.Mashing => PlayStyle.Mashing,
            _ => PlayStyle.Middling,
        }, isReading: hand is Hand.Middling or Hand.Arrival or Hand.Amid)
        { LetsGo = () => hand == Hand.Arrival && guest.Stood > 0 || hand == Hand.Amid && guest.IsAmid };
        if (hand == Hand.Auto)
            trial.ToTheEnd(NextFrame);
        else
            player.Fight(Patience, isTold: false);
        if (hand is Hand.Arrival or Hand.Amid && !scene.isDungeonsEnd)
        {
            for (var frame = 0; frame < 10; frame++)
                NextFrame(); // the keys are up: whoever presses one takes over again
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
            trial.ToTheEnd(NextFrame);
        }

        var end = !scene.isDungeonsEnd ? "no end" : scene.isWin ? $"{(int)scene.battleTime}" : scene is GuestScene ? ""
            : $"**lost** {(int)scene.battleTime}";
        float seconds = scene.battleTime;
        if (told.Contains("--stands"))
            (end, seconds) = ($"{(scene.isWin ? "" : "**lost** ")}{guest.Stood:0} ({guest.Pieces})", guest.Stood);
        if (scene is GuestScene guests)
            (end, seconds) = ($"{guests.GetAllDamage() / 1000:0}k {end}".TrimEnd(), seconds / Math.Max(1, guests.GetAllDamage()));
        else if (scene.GetCollectionCount() is > 0 and var taken)
            (end, seconds) = ($"{end} with {taken}", scene is SceneGold ? 1f / taken : seconds);
        if (scene is SceneTowerDefence camp)
            end += $" {(camp.Tower1 == null ? Left(camp.Camp) : Left(camp.Tower1, camp.Tower2))}";
        else if (scene is NewSceneEscort escort)
            end += $" {Left(escort.cartCs)}";
        if (told.Contains("--health"))
            end += $" \u2265{100 * least:0}% {guest}";
        if (told.Contains("--crowd"))
            end += $" ({player.Crowd})";
        if (told.Contains("--stars"))
            end += $" {string.Concat(scene.star)}" + (scene is HeroTeamScene walk ? $" {walk.Told}" : "");
        floor?.Lines.ForEach(Console.WriteLine);
        if (floor != null)
            Console.WriteLine(floor);
        return new Try(fallen == 0 ? end : $"{end} ({fallen})", seconds);

        void NextFrame()
        {
            trial.ReadOn();
            host.Frame();
            least = Math.Min(least, CharacterManager.playerCS.Alive()?.hpPercent ?? least);
            guest.Look(scene);
            floor?.Look();
        }
    }

    /// <summary>How much health is left to what was guarded.</summary>
    private static string Left(params CharacterState?[] wards) =>
        $"{100 * wards.Average(static ward => ward.Alive() is { isDie: false } left ? left.hpPercent : 0):0}%";

    private static string? Option(string[] args, string name) =>
        Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;
}
