/*
 * Sets up a battle inside a running host, lets it fight itself out and keeps a log of it. The
 * constructor does the whole entry in a fixed order: flow object, tables, level lookup, team,
 * limits, scene change, then stepping the host until the scene manager exists. Run makes its own
 * host and calls ToTheEnd, which starts the scene's time, turns on auto mode and steps the host to
 * the end or the limit. LevelPlay uses only the constructor and starts the scene's time itself.
 * The setup lives in static game state.
 */
using System.Globalization;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>
/// Plays a level from its entrance to its end, without a screen or server, the heroes fighting by themselves:
/// client --level 101 "yx_010 3, yx_007 3" [--seed 3] tells what happened and who won.
/// </summary>
public sealed class LevelTrial : IDisposable
{
    private const float Patience = 400;
    private const int Family = 201000000, HeroStep = 100, BattleMap = 30000;

    /// <summary>
    /// Belongs to the caller, who disposes it; Dispose here leaves it running.
    /// </summary>
    private readonly Host host;

    /// <param name="heroes">Up to three: "yx_010 3" is a hero of level 3.</param>
    public LevelTrial(Host running, int level, string heroes)
    {
        host = running;
        var flow = new SceneObject("StartLoadData");
        flow.KeepAcrossScenes();
        flow.AddComponent<Game.Game>();
        flow.AddComponent<StartLoadData>();
        StageTrial.LoadTables(host);
        host.Run(1);
        // Needs the tables loaded above; an unknown level number ends here, before any global
        // battle state is set.
        Level = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level) ?? throw new ArgumentException($"There is no level {level}");
        ChooseTeam(heroes.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries));
        (GameLibrary.dungeonId, GameLibrary.mapId) = (level, Level.bigmap_id);
        GameLibrary.starTime = 0;
        // The limit is never below 60, so a level with a time_limit of 0 gets 60.
        GameLibrary.endTime = (long)Math.Max(60, Level.time_limit);
        playerData.GetInstance().selfData.mapID = BattleMap;
        SceneManage.Instance.ChangeScene(SceneManage.Instance.GetSceneID(Level.MapName), 0, false, null, null);
        // Waits for the manager as well as the scene's name, because Scene is read from it right
        // after.
        if (!host.RunUntil(() => World.Current.SceneName == Level.MapName && SceneBaseManager.instance != null, 30))
            throw new ArgumentException($"Level {level} can't be entered");
        Scene = SceneBaseManager.instance!;
    }

    public SceneNode Level { get; }

    public SceneBaseManager Scene { get; }

    public List<string> Story { get; } = [];

    public static int Run(string[] args)
    {
        var at = Array.IndexOf(args, "--seed");
        // A --seed with no value after it falls back to 1.
        var seed = at > 0 && at + 1 < args.Length ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : 1;
        Resources.Use(new PackIndex(new Options().Pack));
        using var host = new Host(new HostOptions { Seed = seed }, new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
        // With "101 --seed 3" the second argument is the option itself, so the default hero
        // fights.
        using var trial = new LevelTrial(host, int.Parse(args[0], CultureInfo.InvariantCulture), args.Length > 1 && at != 1 ? args[1] : "yx_010 3");
        var isOver = trial.ToTheEnd();
        Console.WriteLine(string.Join('\n', trial.Story));
        Console.WriteLine(!isOver ? $"Nobody has won or lost in {Patience} seconds"
            : $"{(trial.Scene.isWin ? "Won" : "Lost")} after {trial.Scene.battleTime} s, stars {string.Join(' ', trial.Scene.star)}");
        // Tells only whether the battle ended: a lost one returns 0, too.
        return isOver ? 0 : 1;
    }

    /// <summary>Lets the heroes fight by themselves until the battle has ended; false when that takes too long.</summary>
    public bool ToTheEnd()
    {
        Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var known = new HashSet<CharacterState>();
        return host.RunUntil(() =>
        {
            foreach (var unit in Scene.agents)
            {
                // Add is false for a unit already met, so each is announced and subscribed to
                // OnDead once, also those who join later.
                if (!known.Add(unit))
                    continue;
                Tell($"{NameOf(unit)} of side {unit.groupIndex} comes with {unit.maxHp}");
                unit.OnDead += dead => Tell($"{NameOf(dead)} is down");
            }

            return Scene.isDungeonsEnd;
        }, Patience);
    }

    public void Dispose() => Time.Factor = 1;

    private static string NameOf(CharacterState unit) => unit.CharData?.attrNode?.name is { Length: > 0 } name ? name : unit.GetMobaName();

    private static void ChooseTeam(string[] heroes)
    {
        Array.Clear(Global.fightHero);
        for (var i = 0; i < Math.Min(3, heroes.Length); i++)
        {
            var words = heroes[i].Split(' ');
            // Takes the three digits after "yx_": "yx_010" gives 201000000 + 100 * 10 = 201001000.
            var id = Family + HeroStep * int.Parse(words[0].AsSpan(3, 3), CultureInfo.InvariantCulture);
            var level = words.Length > 1 ? int.Parse(words[1], CultureInfo.InvariantCulture) : 1;
            playerData.GetInstance().AddHeroToList(id);
            // Whole division: levels 1 to 3 pass 1 here, level 4 passes 2, level 8 passes 3.
            playerData.GetInstance().RefreshHeroToList(id, 1, level, 1 + level / 4);
            playerData.GetInstance().GetHeroDataByID(id)!.SetLevelAndStarData(id, level, 1);
            Global.fightHero[i] = id;
        }

        Global.minifightHero = [.. Global.fightHero];
    }

    private void Tell(string what) => Story.Add($"{Scene.battleTime,4} {what}");
}
