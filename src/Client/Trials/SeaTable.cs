using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether it pays to play by the sea: client --sea breakwater,chart,lighthouse [--level 45] [--seeds 3] prints for each how it
/// goes on auto, in the hands of a middling player and of a good one: the wave in which the run ended, or the seconds of a fight,
/// and in brackets what health the team has left.
/// </summary>
internal static class SeaTable
{
    private const int Family = 201000000, Step = 100, FirstChart = 40102;
    private const float Patience = 1500, Hurt = 0.7f;
    private const int Limit = 300;

    /// <summary>In the order of the line-up: those who stand in front first.</summary>
    private static readonly int[] Team = [13, 22, 9, 15, 26, 36], Others = [10, 7, 30, 14, 12, 27];

    public static int Run(string[] args)
    {
        var (level, seeds) = (Number(args, "--level", 45), Number(args, "--seeds", 3));
        Resources.Use(new PackIndex(new Options().Pack));
        Console.WriteLine($"| mode | auto | middling hand | good hand | {Try.Gain} |\n|---|---|---|---|---|");
        foreach (var mode in (args.FirstOrDefault(static word => !word.StartsWith("--", StringComparison.Ordinal))
            ?? "breakwater,chart,lighthouse").Split(','))
            Console.WriteLine(Try.Row($"{mode}, level {level}", Compare(mode, level, seeds)));

        return 0;
    }

    /// <summary>The same fights on auto, in middling hands and in good ones.</summary>
    public static IEnumerable<IEnumerable<Try>> Compare(string mode, int level, int seeds) =>
        ((bool?[])[null, false, true]).Select(hand => Enumerable.Range(1, seeds).Select(seed => Play(mode, level, seed, hand)));

    /// <param name="isGood">None for a player who looks on.</param>
    private static Try Play(string mode, int level, int seed, bool? isGood)
    {
        var hands = new InputDevice();
        using var host = new Host(new HostOptions { Seed = seed }, [hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        StageTrial.BeginGame(host);
        GameLibrary.autoMode = isGood is null;
        playerData.GetInstance().selfData.level = level;
        switch (mode)
        {
            case "breakwater":
                Enter(SceneType.EndlessTrial, EnumSceneID.Wujinshilian, Global.endlessTrialFightHero, level,
                    () => UIEndlessTrialMgr.nextWave = Math.Max(1, (int)((level - 26) / 0.55f) - 5));
                break;
            case "chart":
                Enter(SceneType.Expedition, EnumSceneID.Expedition, Global.expeditionFightHero, level, () =>
                {
                    GameLibrary.dungeonId = FirstChart;
                    Raise(Others[..5], level).CopyTo(Global.ExpeEnemyHeros, 0);
                });
                break;
            default:
                Enter(SceneType.Throne, EnumSceneID.Pata, Global.throneFightHero, level,
                    () => Raise(Others[..5], level).CopyTo(Global.ArenaEnemy, 0));
                break;
        }

        if (!host.RunUntil(static () => SceneBaseManager.instance is { agents.Count: > 0 }, 30))
            throw new ArgumentException($"{mode} can't be entered");
        var scene = SceneBaseManager.instance!;
        if (scene is TeamFightScene fight)
            Watch(host, fight, isGood);
        else if (isGood is { } well)
            new Steering(new Driver(hands, host.Frame, null), hands, well ? PlayStyle.Good : PlayStyle.Middling).Fight(Patience, isTold: false);
        else
            host.RunUntil(() => scene.isDungeonsEnd, Patience);
        if (scene is SceneEndlessTrial trial)
            return new Try($"wave {trial.currentWaveId} after {Time.Seconds:0} s", 1f / trial.currentWaveId);
        var left = scene.friendly.Where(static unit => unit != null && !unit.isDie).Sum(static unit => unit.hpPercent);
        var seconds = Limit - scene.SecondsLeft;
        return new Try($"{(!scene.isDungeonsEnd ? "no end" : scene.isWin ? "" : "**lost** ")}{seconds} ({left:0.0})", seconds);
    }

    /// <summary>
    /// The player only says whom everybody strikes: who winds up, as soon as they have seen it, else whoever is badly hurt.
    /// </summary>
    private static void Watch(Host host, TeamFightScene fight, bool? isGood)
    {
        var reaction = isGood is true ? 0.6f : 1.4f;
        CharacterState? wanted = null;
        float since = 0, seen = 0;
        host.RunUntil(() =>
        {
            if (isGood is null)
                return fight.isDungeonsEnd;
            if (fight.WindsUp is null)
                seen = Time.Seconds;
            if (wanted is { isDie: false } || !fight.enemy.Exists(static unit => unit.hpPercent < Hurt))
                since = Time.Seconds;
            if (fight.WindsUp is { } foe && Time.Seconds - seen > reaction)
                fight.StrikeAt(wanted = foe);
            else if (Time.Seconds - since > reaction)
                fight.StrikeAt(wanted = fight.enemy.MinBy(static unit => unit.hpPercent)!);
            return fight.isDungeonsEnd;
        }, Patience);
    }

    private static void Enter(SceneType kind, EnumSceneID place, int[] lineUp, int level, Action prepare)
    {
        var own = Raise(Team[..(kind == SceneType.EndlessTrial ? 3 : 5)], level);
        playerData.GetInstance().herodataList.AddRange(own);
        for (var i = 0; i < Math.Min(own.Length, lineUp.Length); i++)
            lineUp[i] = (int)own[i].id;
        prepare();
        Global.mCurSceneType = kind;
        SceneManage.Instance.ChangeScene(place, 0, false, null, null);
    }

    private static HeroData[] Raise(int[] numbers, int level) => [.. numbers.Select(number =>
    {
        var hero = new HeroData(Family + Step * number, level, Math.Min(20, 1 + (level - 1) / 4), 1, true);
        hero.KeepUp(level);
        return hero;
    })];

    private static int Number(string[] args, string name, int otherwise) =>
        Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length
        ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : otherwise;
}
