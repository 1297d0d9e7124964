/*
 * Builds a stage map in code and measures one step of it. AddZone writes a zone, a counter, a
 * timer and four triggers into the map, using On to lay out each trigger as a chain of nodes; Init
 * then gets the finished map. Step moves the units, ticks the entities and ticks the field last,
 * while BareDistances does the same walk and merely compares distances. Both advance the shared
 * time, so the units keep circling from one measurement to the next.
 */
using System.Numerics;
using BattleCore;
using BenchmarkDotNet.Attributes;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Speed;

/// <summary>
/// A fixed step of a busy stage: 200 triggers, 50 zones, 60 units that walk through them. It may take 0.3 ms; beside it stand the
/// bare questions how far each unit is from each zone.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class StageSpeed
{
    /// <summary>
    /// Each zone brings four triggers, so 50 zones make the 200.
    /// </summary>
    private const int Zones = 50;
    private const int Units = 60;
    private const float Radius = 3;

    private readonly List<CharacterState> units = [];
    private readonly MapEditConfigData map = new() { ID = 1 };
    private readonly Vector3[] places = new Vector3[Units];
    private readonly Vector3[] centres = new Vector3[Zones];
    private Entity[] entities = [];
    private Host host = null!;
    private Field field = null!;
    private int time;
    private int lastId;

    [GlobalSetup]
    public void Begin()
    {
        Log.Printing = false;
        Statics.Cover(typeof(Stage).Assembly);
        host = new Host();
        field = new SceneObject("field").AddComponent<Field>();
        StageManager.Instance.CurStage = field;
        for (var i = 0; i < Zones; i++)
            AddZone(i);
        field.Init(1, map, 1);
        for (var i = 0; i < Units; i++)
            units.Add(new SceneObject("unit").AddComponent<CharacterState>());
        // Taken once, after Init and the units, and not renewed: an entity made later would not be
        // ticked by Step. The check below expects 50 zones and 60 units, 110 in all.
        entities = [.. EntityManager.Instance.GetEntities()];
        for (var i = 0; i < 1000; i++)
            Step();
        // Adds up the counters of all zones after 1,000 steps. With a sum of 0 the triggers would
        // have nothing to show for their work, and the time measured would say little.
        var inside = map.valueDatas.Sum(static v => (int)((StageIntValue)StageBase.GetEditorObject(v.id)!).GetValue());
        if (inside == 0 || entities.Length != Zones + Units)
            throw new InvalidOperationException($"{inside} units are in zones, of {entities.Length} entities: this stage sleeps");
    }

    [GlobalCleanup]
    public void End() => host.Dispose();

    [Benchmark(Baseline = true)]
    public int BareDistances()
    {
        Walk();
        var near = 0;
        foreach (var centre in centres)
        {
            // Squares are compared, 9 for the radius of 3, which spares a square root for each of
            // the 3,000 pairs.
            foreach (var place in places)
                near += Vector3.DistanceSquared(centre, place) < Radius * Radius ? 1 : 0;
        }

        return near;
    }

    [Benchmark]
    public void Step()
    {
        Walk();
        foreach (var entity in entities)
            entity.Tick();
        field.Tick();
    }

    private void Walk()
    {
        time++;
        for (var i = 0; i < units.Count; i++)
        {
            // Each unit circles the middle at a radius from 5 to 44, and a full turn takes about
            // 3,142 steps. Units 40 to 59 share the rings of units 0 to 19, but at other angles.
            var (sin, cos) = MathF.SinCos(i + time * 0.002f);
            units[i].Object.Position = places[i] = new Vector3(cos * (5 + i % 40), 0, sin * (5 + i % 40));
        }
    }

    /// <summary>A zone that counts who is in it, and a timer that looks at the count ten times a second.</summary>
    private void AddZone(int i)
    {
        var (zone, count, clock) = (NewId(), NewId(), NewId());
        // Ten columns and five rows, 8 apart, so zones of radius 3 don't overlap. Zone 13 is in
        // column 3 and row 1: x = 3 * 8 - 36 = -12 and z = 1 * 8 - 16 = -8.
        centres[i] = new Vector3(i % 10 * 8 - 36, 0, i / 10 * 8 - 16);
        var place = new MP_Vector3 { x = centres[i].X, z = centres[i].Z };
        map.surveyedAreaDatas.Add(new SurveyedAreaInfo { id = zone, radius = Radius, position = place });
        map.valueDatas.Add(new ValueInfo { id = count });
        map.TimmerDatas.Add(new TimmerInfo { id = clock, time = 0.1f });
        On(RTTI_EditorEvent_EntityEnterArea, zone, null, (T_A_S_IntValueAdd, count));
        On(RTTI_EditorEvent_EntityLeaveArea, zone, null, (T_A_S_IntValueSub, count));
        // Here count is the id of the value to test, not a threshold; On sets the threshold of 2.
        On(RTTI_EditorEvent_TimmerTriggered, clock, count, (T_A_S_None, 0));
        On(RTTI_EditorEvent_InitStage, 0, null, (T_A_S_CreateSurveyedArea, zone), (T_A_S_CreateTimmer, clock));
    }

    /// <summary>A trigger that runs its actions, if a value is named only while that is above 2.</summary>
    private void On(EventTypeID news, int about, int? value, params (TRIGGER_ACTION_SERIAL Action, int Target)[] actions)
    {
        // The variable node is the current end of the chain, and each condition or action hangs on
        // the one before. The timer's trigger becomes root, condition, action; the one for
        // InitStage becomes root, zone, timer.
        var node = new TriggerNodeData { id = NewId() };
        var graph = new TriggerHandlerInfo
        {
            root = new TriggerRootNodeData { node = node, eventInfo = new TriggerEventInfo { eventID = (int)news } },
        };
        if (about != 0)
            graph.root.targets.Add(new TriggerTargetInfo { id = about });
        if (value is { } tested)
        {
            node = Next(node);
            graph.conditions.Add(new TriggerConditionData
            {
                node = node,
                conditionInfo = new ConditionCellInfo
                {
                    targetAttrId = (int)OperatorTargetType.OTT_StageIntValueOpt, operatorId = (int)OperatorType.BiggerThanValue,
                    target = new TriggerTargetInfo { id = tested, type = (int)TriggerTargetType.TTT_IntValue },
                    paramSourceType = (int)ParamSourceType.PST_UserInputInt, inputIntParam = 2,
                },
            });
        }

        foreach (var (action, target) in actions)
        {
            node = Next(node);
            var info = new TriggerHandlerCellInfo { handlerID = (int)action };
            info.handlerParams.Add(new TriggerHandlerParamInfo { handlerTarget = new TriggerTargetInfo { id = target } });
            // The amount by which a counter goes up or down: 1 for each unit that enters or
            // leaves.
            info.handlerParams.Add(new TriggerHandlerParamInfo { handlerIntParam = 1 });
            graph.actions.Add(new TriggerActionData { node = node, actionInfo = info });
        }

        map.triggerDatas.Add(new TriggerInfo { id = NewId(), defaultEnabled = true, nodes = graph });
    }

    private TriggerNodeData Next(TriggerNodeData node)
    {
        var next = new TriggerNodeData { id = NewId() };
        node.children.Add(next.id);
        return next;
    }

    /// <summary>
    /// One sequence serves zones, counters, timers, triggers and nodes, so no two share an id. It
    /// starts at 1, which leaves 0 free to mean no target in On. A zone uses up 17 ids: the first
    /// has 1, 2 and 3 for zone, counter and timer, the second 18, 19 and 20.
    /// </summary>
    private int NewId() => ++lastId;

    private sealed class Field : Stage;
}
