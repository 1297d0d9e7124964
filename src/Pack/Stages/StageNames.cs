using Harbour.Game;
using PB_StageDatas;

namespace Harbour.Pack;

/// <summary>What a stage text can name. The number is a part of the editor ids of its kind.</summary>
internal enum StageKind
{
    Unit = 3,
    Zone = 4,
    Timer = 5,
    Trigger = 6,
    Point = 7,
    Value = 8,
    Group = 16,
    Groups = 17,
    Points = 18,
    Path = 19,
    Door = 20,
    Obstacle = 21,
    Number = 22,
}

/// <summary>Something that has a name in a stage text.</summary>
internal sealed record StageThing(string Name, int Id, StageKind Kind, StageLine? Line)
{
    private static readonly Dictionary<StageKind, TriggerTargetType> Types = new()
    {
        [StageKind.Unit] = TriggerTargetType.TTT_Character,
        [StageKind.Zone] = TriggerTargetType.TTT_SurveyedArea,
        [StageKind.Timer] = TriggerTargetType.TTT_Timmer,
        [StageKind.Trigger] = TriggerTargetType.TTT_Trigger,
        [StageKind.Point] = TriggerTargetType.PTTT_oint,
        [StageKind.Value] = TriggerTargetType.TTT_IntValue,
        [StageKind.Group] = TriggerTargetType.TTT_MonsterGroup,
        [StageKind.Groups] = TriggerTargetType.TTT_MonsterGroupArray,
        [StageKind.Points] = TriggerTargetType.TTT_PointArray,
        [StageKind.Path] = TriggerTargetType.TTT_Path,
        [StageKind.Door] = TriggerTargetType.TTT_Door,
        [StageKind.Obstacle] = TriggerTargetType.TTT_Obstacle,
        [StageKind.Number] = TriggerTargetType.TTT_FloatValue,
    };

    public bool IsUsed { get; set; }

    public TriggerTargetInfo Target => new() { id = Id, type = (int)Types[Kind] };
}

/// <summary>The names of one stage and the editor ids behind them.</summary>
internal sealed class StageNames
{
    private const int Friend = 0x1000000;
    private const int KindShift = 16;

    private readonly Dictionary<string, StageThing> things = [];
    private readonly Dictionary<StageKind, int> counts = [];

    public StageNames()
    {
        Know("player", Friend + 0x10001);
        for (var i = 1; i <= 4; i++)
            Know($"ally{i}", Friend + 0x20000 + i);
    }

    public IEnumerable<StageThing> All => things.Values;

    /// <summary>The id for something that no other line names.</summary>
    public int NextId(StageKind kind) => ((int)kind << KindShift) + (counts[kind] = counts.GetValueOrDefault(kind) + 1);

    public StageThing Add(StageKind kind, string name, StageLine line)
    {
        var thing = new StageThing(name, NextId(kind), kind, line);
        if (!things.TryAdd(name, thing))
            throw line.Mistake($"\"{name}\" is the name of a {KindOf(things[name].Kind)} already");
        return thing;
    }

    public StageThing? Find(string name) => things.GetValueOrDefault(name);

    /// <summary>The thing that a line names; a mistake when there is none, or one of another kind.</summary>
    public StageThing Get(string name, StageKind kind, StageLine asker)
    {
        if (Find(name) is not { } thing)
            throw asker.Mistake($"the stage has no {KindOf(kind)} \"{name}\"");
        if (thing.Kind != kind)
            throw asker.Mistake($"\"{name}\" is a {KindOf(thing.Kind)}, not a {KindOf(kind)}");
        thing.IsUsed = true;
        return thing;
    }

    public static string KindOf(StageKind kind) => kind.ToString().ToLowerInvariant();

    private void Know(string name, int id) => things.Add(name, new StageThing(name, id, StageKind.Unit, null));
}
