using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>
/// A bench for fights: units of two sides in a small court, without a screen, server or level. Tests tell them what to do, or let
/// them fight by themselves: client --fight "yx_010 20" "gw_001 x3" [--seed 3] tells each blow and who won.
/// </summary>
public sealed class Fight : IDisposable
{
    private const string Court = "places/Juedouchang";
    private const float Patience = 180;

    /// <summary>From the middle of the court to where a side stands, and between its units.</summary>
    private const float Line = 1.2f, Gap = 0.7f;

    private readonly Host host;
    private readonly bool ownsHost;

    /// <param name="running">A host with the game's classes, its pack and rooms for animation, bodies and ground; none to make
    /// one.</param>
    public Fight(int seed = 1, Host? running = null, SceneType kind = SceneType.KM)
    {
        ownsHost = running is null;
        host = running ?? new Host(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        StageTrial.LoadTables(host);
        new SceneObject("Place").AddComponent<PlaceRenderer>().Place = Resources.Load<Place>(Court);
        Scene = new SceneObject("Fight").AddComponent<FightScene>();
        Scene.sceneType = kind;
        CharacterManager.GetOrCreate();
    }

    public SceneBaseManager Scene { get; }

    public Host Host => host;

    /// <summary>Each blow with its time: who, whom, how much, what is left.</summary>
    public List<string> Story { get; } = [];

    /// <summary>Still standing.</summary>
    public IEnumerable<CharacterState> Side(uint side) =>
        Scene.agents.Where(unit => unit != null && !unit.isDie && unit.groupIndex == side);

    public static int Run(string[] args)
    {
        var at = Array.IndexOf(args, "--seed");
        var seed = at > 0 && at + 1 < args.Length ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : 1;
        string[] sides = at < 0 ? args : args[..at];
        if (sides.Length != 2)
            throw new ArgumentException("--fight wants two sides, such as \"yx_010 20\" \"gw_001 x3\"");
        Resources.Use(new PackIndex(new Options().Pack));
        using var fight = new Fight(seed);
        for (var side = 0; side < 2; side++)
        {
            foreach (var unit in sides[side].Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                fight.AddAll(unit, side == 0 ? 1u : 0u);
        }

        var winner = fight.ToTheEnd();
        Console.WriteLine(string.Join('\n', fight.Story));
        Console.WriteLine(winner is { } won ? $"{sides[won == 1 ? 0 : 1]} won after {Time.Seconds:0.0} s"
            : $"Nobody has won in {Patience} s");
        return 0;
    }

    /// <summary>Places a unit at its side's line, turned to the others.</summary>
    /// <param name="model">"yx_010" for a hero, "gw_001" or "boss_001" for a foe.</param>
    /// <param name="side">1 is the player's.</param>
    /// <param name="isLeader">A foe with a trick that only those show who lead others.</param>
    public CharacterState Add(string model, uint side, int level = 1, bool isLeader = false)
    {
        var data = RecordOf(model, level, isLeader);
        (data.groupIndex, data.useServerAttr) = (side, false);
        var place = new SceneObject("Place of " + model);
        var unit = (data is MonsterData monster ? Scene.CreateBattleMonster(monster, place, false)
            : Scene.CreateBattleHero(data, place))
            ?? throw new ArgumentException($"\"{model}\" has no model");
        data.useServerAttr = false;
        unit.InitMaxHp();
        var row = Scene.agents.Count(other => other.groupIndex == side) - 1;
        var towards = side == 1 ? 1 : -1;
        Put(unit, new Vector3((row + 1) / 2 * (row % 2 == 0 ? Gap : -Gap), 0, -towards * Line));
        unit.Object.LookAt(unit.Object.Position + new Vector3(0, 0, towards));
        unit.OnAttackDmg += (struck, by, damage) => Tell($"{NameOf(by)} hits {NameOf(struck)} for {damage:0}");
        unit.OnDead += dead => Tell($"{NameOf(dead)} is down");
        return unit;
    }

    /// <summary>Puts a unit on the ground near a place.</summary>
    public static void Put(CharacterState unit, Vector3 place)
    {
        Navigation.Nearest(place, out var ground, 5, Navigation.WalkMask);
        unit.Object.Position = ground;
    }

    /// <summary>Lets a unit begin a movement: "attack" goes on striking for as long as it is called, "skill1" casts.</summary>
    public void Order(CharacterState unit, string movement, CharacterState? target = null)
    {
        if (target != null)
            unit.SetAttackTargetTo(target);
        if (movement == "attack")
            unit.pm!.ContinuousAttack();
        else
            unit.attack!.Attack(AttackOccasion.Natural, EffectEmission.GetSkillNodeByKey(movement, unit), null);
    }

    /// <summary>Casts a skill and lets it play out.</summary>
    public void Cast(CharacterState unit, string movement, CharacterState? target = null, float seconds = 2)
    {
        host.Run(0.1f);
        Order(unit, movement, target);
        host.Run(seconds);
    }

    /// <summary>Strikes for some seconds, as a player does who holds the button.</summary>
    public void Strike(CharacterState unit, CharacterState target, float seconds)
    {
        host.Run(0.1f);
        for (var end = Time.Seconds + seconds; Time.Seconds < end && !unit.isDie && !target.isDie;)
        {
            Order(unit, "attack", target);
            host.Frame();
        }
    }

    /// <summary>Everybody fights until one side is down; null when that takes too long.</summary>
    public uint? ToTheEnd()
    {
        foreach (var unit in Scene.agents)
            GiveMind(unit);
        host.RunUntil(() => !Side(0).Any() || !Side(1).Any(), Patience);
        return !Side(0).Any() ? 1u : !Side(1).Any() ? 0u : null;
    }

    public void Dispose()
    {
        if (ownsHost)
            host.Dispose();
    }

    /// <summary>Lets a unit decide for itself.</summary>
    public BasePlayerAI GiveMind(CharacterState unit) => BattleUtil.IsHeroTarget(unit)
        ? unit.Object.GetOrAddComponent<Player_AutoAI>()
        : Minds.OfMonster(unit.Object, unit.CharData!, Scene.sceneType);

    private static string NameOf(CharacterState? unit) => unit == null ? "somebody" : unit.GetMobaName();

    private static CharacterData RecordOf(string model, int level, bool isLeader)
    {
        const int family = 201000000, step = 100;
        if (model.StartsWith("yx_", StringComparison.Ordinal))
            return new HeroData(family + step * int.Parse(model.AsSpan(3, 3), CultureInfo.InvariantCulture), level, 1, 1, true) { isUsual = true };
        var rows = QvDataNodeTable<MonsterAttrNode>.GetSingleton().DataNodeList!.Values.Where(row =>
            row.modelNode?.modelPath == model);
        var row = (isLeader ? rows.MaxBy(static row => row.skills.Count(static skill => skill is not null))
            : rows.FirstOrDefault()) ?? throw new ArgumentException($"Nobody looks like \"{model}\"");
        var data = new MonsterData(row.id, level) { lvlRate = level };
        data.state = BattleUtil.IsBoss(data) ? Modestatus.Boss : Modestatus.Monster;
        return data;
    }

    private void Tell(string what) => Story.Add($"{Time.Seconds,6:0.00} {what}");

    /// <summary>"gw_001 5 x3": three of level 5.</summary>
    private void AddAll(string text, uint side)
    {
        var words = text.Split(' ');
        var count = words.FirstOrDefault(word => word[0] == 'x') is { } times
            ? int.Parse(times[1..], CultureInfo.InvariantCulture) : 1;
        var level = words.Skip(1).FirstOrDefault(word => char.IsDigit(word[0])) is { } given
            ? int.Parse(given, CultureInfo.InvariantCulture) : 1;
        for (var i = 0; i < count; i++)
            Add(words[0], side, level);
    }

    /// <summary>A battle without a goal.</summary>
    private sealed class FightScene : SceneBaseManager;
}
