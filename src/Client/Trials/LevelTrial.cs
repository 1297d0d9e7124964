using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Plays a level from its entrance to its end, without a screen or server, the heroes fighting by themselves:
/// client --level 101 "yx_010 3, yx_007 3" [--seed 3] tells what happened and who won; with --pictures DIR [--every 2] one sees
/// it, and with --task 510 people talk as that task has it.
/// </summary>
public sealed class LevelTrial : IDisposable
{
    private const float Patience = 400;
    private const int Family = 201000000, HeroStep = 100, BattleMap = 30000;
    private const int TopGrade = 20;

    private const float ReadingSeconds = 2;

    private readonly Host host;
    private readonly Action nextFrame;
    private float nextTouch;

    /// <param name="heroes">Up to three who fight and three who can be called: "yx_010 3" is a hero of level 3; without a number
    /// they are as far as who comes here. "yx_010 Soup" wears what does that (<see cref="GearDeed"/>). "@FILE" is a
    /// <see cref="StoredTeam"/>.</param>
    /// <param name="step">Lets a frame pass; none for a host without a window.</param>
    public LevelTrial(Host running, int level, string heroes, Action? step = null)
    {
        (host, nextFrame) = (running, step ?? running.Frame);
        StageTrial.BeginGame(host);
        Level = Tables.Row<SceneNode>(level) ?? throw new ArgumentException($"There is no level {level}");
        ChooseTeam(heroes);
        Global.heroFightType = Level.playerCount == 1 ? DungeonHeroFightType.Single : DungeonHeroFightType.Three;
        (GameLibrary.dungeonId, GameLibrary.mapId) = (level, Level.bigmap_id);
        GameLibrary.starTime = 0;
        GameLibrary.endTime = (long)Math.Max(60, Level.time_limit);
        playerData.GetInstance().selfData.mapID = BattleMap;
        SceneManage.Instance.ChangeScene(SceneManage.Instance.GetSceneID(Level.MapName), 0, false, null, null);
        if (!RunUntil(() => World.Current.SceneName == Level.MapName && SceneBaseManager.instance != null, 30))
            throw new ArgumentException($"Level {level} can't be entered");
        Scene = SceneBaseManager.instance!;
        // As if the server had told what they are worth: buffs that add a share go by that.
        foreach (var hero in Scene.players)
            hero.CharData!.useServerAttr = true;
    }

    public SceneNode Level { get; }

    public SceneBaseManager Scene { get; }

    public List<string> Story { get; } = [];

    public static int Run(string[] args)
    {
        var seed = int.Parse(Option(args, "--seed") ?? "1", CultureInfo.InvariantCulture);
        var heroes = args.Length > 1 && !args[1].StartsWith("--", StringComparison.Ordinal) ? args[1] : "yx_010 3";
        Resources.Use(new PackIndex(new Options().Pack));
        using var window = Option(args, "--pictures") is null ? null : new Window("Silver Harbour", visible: false);
        EngineRoom[] pictures = window is null ? [] : [new SceneRenderer(), new WidgetRenderer()];
        using var host = new Host(
            new HostOptions { Seed = seed }, [.. EngineRoom.ForUnits, .. pictures]);
        var film = window is null ? null : new Film(window, host, Option(args, "--pictures")!,
            float.Parse(Option(args, "--every") ?? "2", CultureInfo.InvariantCulture));
        using var trial = new LevelTrial(host, int.Parse(args[0], CultureInfo.InvariantCulture), heroes,
            film is null ? null : film.NextFrame);
        trial.Scene.ReadTask(int.Parse(Option(args, "--task") ?? "0", CultureInfo.InvariantCulture));
        var isOver = trial.ToTheEnd();
        foreach (var unit in trial.Scene.agents.Where(static unit => !unit.isDie))
            trial.Tell($"{NameOf(unit)} has {unit.hpPercent:P0} left");
        if (film is not null)
            trial.RunUntil(static () => false, 8);
        Console.WriteLine(string.Join('\n', trial.Story));
        Console.WriteLine(!isOver ? $"Nobody has won or lost in {Patience} seconds"
            : $"{(trial.Scene.isWin ? "Won" : "Lost")} after {trial.Scene.battleTime} s, stars {string.Join(' ', trial.Scene.star)}");
        return isOver ? 0 : 1;
    }

    /// <summary>Lets the heroes fight by themselves until the battle has ended; false when that takes too long.</summary>
    /// <param name="step">Lets a frame pass, if somebody wants to look at each.</param>
    public bool ToTheEnd(Action? step = null)
    {
        Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var known = new HashSet<CharacterState>();
        return RunUntil(() =>
        {
            ReadOn();
            foreach (var unit in Scene.agents)
            {
                if (!known.Add(unit))
                    continue;
                Tell($"{NameOf(unit)} of side {unit.groupIndex} comes with {unit.maxHp}");
                unit.OnDead += dead => Tell($"{NameOf(dead)} is down");
            }

            return Scene.isDungeonsEnd;
        }, Patience, step);
    }

    public void Dispose() => Time.Factor = 1;

    /// <summary>Touches a talk's panel every few seconds, so that people go on.</summary>
    public void ReadOn()
    {
        if (UIFubenTaskDialogue.instance == null || Time.RealSeconds < nextTouch)
            return;
        if (nextTouch > 0)
            UIFubenTaskDialogue.instance.Object.Send("OnClick");
        nextTouch = Time.RealSeconds + ReadingSeconds;
    }

    private static string? Option(string[] args, string name) =>
        Array.IndexOf(args, name) is > 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

    private bool RunUntil(Func<bool> isDone, float seconds, Action? step = null)
    {
        for (var end = Time.RealSeconds + seconds; !isDone(); (step ?? nextFrame)())
        {
            if (Time.RealSeconds > end)
                return false;
        }

        return true;
    }

    private static string NameOf(CharacterState unit) =>
        unit.CharData?.attrNode?.name is { Length: > 0 } name ? name : unit.GetMobaName();

    private void ChooseTeam(string names)
    {
        Array.Clear(Global.fightHero);
        var player = playerData.GetInstance();
        if (StoredTeam.IsNamed(names))
            StoredTeam.LineUp(names);
        var heroes = StoredTeam.IsNamed(names) ? []
            : names.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        for (var i = 0; i < Math.Min(Global.fightHero.Length, heroes.Length); i++)
        {
            var words = heroes[i].Split(' ');
            var id = Family + HeroStep * int.Parse(words[0].AsSpan(3, 3), CultureInfo.InvariantCulture);
            var level = words.Length > 1 && int.TryParse(words[1], CultureInfo.InvariantCulture, out var given) ? given
                : Math.Max(1, Level.pass_lv);
            player.AddHeroToList(id);
            player.RefreshHeroToList(id, 1, level, Math.Min(TopGrade, 1 + (level - 1) / 4));
            player.GetHeroDataByID(id)!.KeepUp(level);
            player.GetHeroDataByID(id)!.isUsual = !words.Skip(1).Any(static word => int.TryParse(word, CultureInfo.InvariantCulture, out _));
            foreach (var word in words.Skip(1))
            {
                if (Enum.TryParse<GearDeed>(word, out var deed) && $"{deed}" == word && deed != GearDeed.None
                    && GameLibrary.Instance().ItemStateList.Values.FirstOrDefault(piece => piece.deed == deed) is { } piece)
                    player.GetHeroDataByID(id)!.equipSite[piece.place] = new EquipData { EquipId = piece.props_id };
            }

            Global.fightHero[i] = id;
            player.selfData.level = Math.Max(player.selfData.level, level);
        }

        GameLibrary.mainPlayer = Global.fightHero[0];
        Global.minifightHero = [.. Global.fightHero];
        (Global.ed1FightHero, Global.ed2FightHero, Global.ed3FightHero) =
            ([.. Global.fightHero], [.. Global.fightHero], [.. Global.fightHero]);
        (Global.ed4FightHero, Global.ed5FightHero) = ([.. Global.fightHero], [.. Global.fightHero]);
        Global.worldBossFightTeam = Global.societyBossFightTeam = Global.teamBossFightTeam = Global.miniFightTeam;
        InviteGuest();
    }

    /// <summary>
    /// Levels with a guild's or a team's guest: it is as the server would tell, and so is somebody who comes along with a team.
    /// </summary>
    private void InviteGuest()
    {
        if (Tables.Row<MonsterAttrNode>(Level.boss) is not { } guest)
            return;
        var health = Formula.GetAttr(guest.base_Propers, AttrType.hp) + Formula.GetAttr(guest.attrLvRates, AttrType.hp)
            * Level.pass_lv;
        SocietyManager.Single().SocietyBossData =
            new SocietyBossData { bossid = guest.id, level = Level.pass_lv, maxhp = health, curhp = health };
        var team = TeamBossManager.Single().TeamBossdata;
        (team.bossid, team.bosslv, team.bossmaxhp, team.bosscurhp) =
            (guest.id, playerData.GetInstance().selfData.level, health, health);
        var first = Global.teamBossFightTeam[0]!;
        var mate = new HeroData(first.id, first.lvl, first.grade, first.star, true) { playerId = 1 };
        mate.KeepUp(mate.lvl);
        TeamBossManager.Single().otherheroattr[0, 0] = mate;
    }

    private void Tell(string what) => Story.Add($"{Scene.battleTime,4} {what}");

    /// <summary>Takes a picture every few seconds.</summary>
    private sealed class Film(Window window, Host host, string folder, float every)
    {
        private float next;

        public void NextFrame()
        {
            window.Begin();
            host.Frame();
            if (Time.RealSeconds >= next)
            {
                Directory.CreateDirectory(folder);
                window.Screenshot(Path.GetFullPath(Path.Combine(folder, $"{(int)(Time.RealSeconds * 10):0000}.png")));
                next = Time.RealSeconds + every;
            }

            window.End();
        }
    }
}
