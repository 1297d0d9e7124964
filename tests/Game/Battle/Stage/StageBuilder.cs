/*
 * Builds stages in code, runs them on a headless host and collects what they log. On and Follow
 * turn Step values into the node graph that a stage file would hold, and Begin hands the map to a
 * TestStage. While the stage runs, Keep sorts log lines into Said and Errors, which tests read
 * afterwards. TestStage and TestUnit replace the parts that would need a battle or models.
 * Triggers belong into the map before Begin, since InitStage is already raised there.
 */
using BattleCore;
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game.Tests;

/// <summary>
/// Writes small stages and runs them without a window: say what is there and what happens on which event, then <see cref="Begin"/>.
/// </summary>
internal sealed class StageBuilder : IDisposable
{
    public const int StageId = 4000;

    private readonly Host host;
    /// <summary>
    /// Runs on through all triggers of one builder, so no two nodes share an id; children are
    /// linked by id alone.
    /// </summary>
    private int lastNode;

    public StageBuilder(int seed = 1)
    {
        host = new Host(new HostOptions { Seed = seed });
        Log.Written += Keep;
    }

    public MapEditConfigData Map { get; } = new() { ID = 1 };

    /// <summary>
    /// Null until the first Begin.
    /// </summary>
    public TestStage Stage { get; private set; } = null!;

    /// <summary>What the script's log actions wrote, in order.</summary>
    public List<string> Said { get; } = [];

    public List<string> Errors { get; } = [];

    public void Dispose()
    {
        // Unhooked before the host goes down, so lines logged during its shutdown are not kept,
        // and a later test's lines do not end up here.
        Log.Written -= Keep;
        host.Dispose();
    }

    public TestStage Begin()
    {
        // A later Begin starts the same stage object again with the same map, which is how tests
        // check that nothing of the first run remains. CurStage is set before Init, because
        // scripts already run inside it.
        if (Stage is null)
        {
            Stage = new SceneObject("stage").AddComponent<TestStage>();
            StageManager.Instance.CurStage = Stage;
        }

        Stage.Init(StageId, Map, 1);
        return Stage;
    }

    public void Run(float seconds) => host.Run(seconds);

    /// <summary>
    /// The editor id is what scripts and editor events go by; GetID gives a different number, which
    /// entity events use.
    /// </summary>
    public TestUnit Unit(long editorId, float x = 0, float z = 0)
    {
        var unit = new SceneObject($"unit {editorId}").AddComponent<TestUnit>();
        unit.Object.Position = new(x, 0, z);
        unit.EditorID = editorId;
        return unit;
    }

    /// <summary>A trigger whose steps follow one another. A condition below another one must hold as well.</summary>
    public TriggerInfo On(EventTypeID what, long about, params Step[] steps) => On(what, about, true, steps);

    public TriggerInfo On(EventTypeID what, long about, bool enabled, params Step[] steps)
    {
        // Ids count up from 9000, so the third trigger is 9002. Tests need the returned trigger's
        // id to start, stop or call it.
        var trigger = new TriggerInfo { id = 9000 + Map.triggerDatas.Count, defaultEnabled = enabled, nodes = new TriggerHandlerInfo() };
        trigger.nodes.root = new TriggerRootNodeData { node = new TriggerNodeData { id = ++lastNode }, eventInfo = new TriggerEventInfo { eventID = (int)what } };
        // With 0 the event has no target, as for InitStage and StageStart, which concern the whole
        // stage.
        if (about != 0)
            trigger.nodes.root.targets.Add(new TriggerTargetInfo { id = (int)about });
        Follow(trigger.nodes, trigger.nodes.root.node, steps);
        Map.triggerDatas.Add(trigger);
        return trigger;
    }

    /// <summary>Puts steps behind a node, one after another, and gives the last one's node.</summary>
    public TriggerNodeData Follow(TriggerHandlerInfo graph, TriggerNodeData node, params Step[] steps)
    {
        // Makes a chain: behind node 1, two steps become node 2 as the child of 1 and node 3 as
        // the child of 2. Without steps the given node comes back. A second call with the same
        // node starts another branch.
        foreach (var step in steps)
        {
            var next = new TriggerNodeData { id = ++lastNode };
            node.children.Add(next.id);
            step.AddTo(graph, next);
            node = next;
        }

        return node;
    }

    private void Keep(LogLine line)
    {
        // Errors and exceptions are kept apart. Said gets all other lines, not just the script's,
        // except those that start with "Path ".
        if (line.Kind is LogKind.Error or LogKind.Exception)
            Errors.Add(line.Message);
        else if (!line.Message.StartsWith("Path "))
            Said.Add(line.Message);
    }
}

/// <summary>A step in the graph of a trigger: an action or a condition.</summary>
internal sealed record Step(Action<TriggerHandlerInfo, TriggerNodeData> AddTo)
{
    public static Step Say(string text) => Do(TRIGGER_ACTION_SERIAL.T_A_S_PrintLog, new TriggerHandlerParamInfo { stringParam = text });

    public static Step Wait(float seconds) =>
        Do(TRIGGER_ACTION_SERIAL.T_A_S_WaitForSections, new TriggerHandlerParamInfo { handlerFloatParam = seconds });

    /// <summary>
    /// The number goes into both parameters, next to the target and alone behind it, so an action
    /// finds it in either place.
    /// </summary>
    public static Step Do(TRIGGER_ACTION_SERIAL what, int target, int number = 0) => Do(
        what,
        new TriggerHandlerParamInfo { handlerTarget = new TriggerTargetInfo { id = target }, handlerIntParam = number },
        new TriggerHandlerParamInfo { handlerIntParam = number });

    /// <summary>
    /// The order of the parameters counts, as they are appended to the action's list just as given.
    /// Nothing is written until Follow supplies the node.
    /// </summary>
    public static Step Do(TRIGGER_ACTION_SERIAL what, params TriggerHandlerParamInfo[] parameters) => new((graph, node) =>
    {
        var info = new TriggerHandlerCellInfo { handlerID = (int)what };
        info.handlerParams.AddRange(parameters);
        graph.actions.Add(new TriggerActionData { node = node, actionInfo = info });
    });

    /// <summary>
    /// Compares with a fixed number written into the condition. Steps behind it run only when it
    /// holds, for example when a value is bigger than 2.
    /// </summary>
    public static Step If(OperatorTargetType what, TriggerTargetType kind, long target, OperatorType compare, int param) => new((graph, node) =>
        graph.conditions.Add(new TriggerConditionData
        {
            node = node,
            conditionInfo = new ConditionCellInfo
            {
                targetAttrId = (int)what,
                operatorId = (int)compare,
                target = new TriggerTargetInfo { id = (int)target, type = (int)kind },
                paramSourceType = (int)ParamSourceType.PST_UserInputInt,
                inputIntParam = param,
            },
        }));
}

/// <summary>A stage without a battle around it. Its monsters have no models.</summary>
internal sealed class TestStage : SceneBaseManager
{
    public List<bool> Outcomes { get; } = [];

    /// <summary>All that were placed, in order.</summary>
    public List<CharacterState> Monsters { get; } = [];

    public override void WinCondition(bool isWin, bool isBackMajor) => Outcomes.Add(isWin);

    /// <summary>
    /// Keeps each monster in Monsters, also after it is destroyed, so indices stay valid for the
    /// tests.
    /// </summary>
    public override CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow)
    {
        var unit = new SceneObject($"monster {md.id}", parent).AddComponent<CharacterState>();
        unit.CharData = md;
        Monsters.Add(unit);
        return unit;
    }

    protected override void OnCreated() => instance = this;
}

/// <summary>Stands in for a fighting unit.</summary>
internal sealed class TestUnit : Character
{
    public bool IsFallen { get; private set; }

    public override bool IsDead() => IsFallen;

    public override long Serial() => 202000100;

    /// <summary>
    /// Tells the death twice: under the editor id for stage scripts and under the runtime id for
    /// entity triggers, with 0 as the killer. The flag is set first, so that listeners find the
    /// unit dead. Calling it again raises both events again.
    /// </summary>
    public void Die()
    {
        IsFallen = true;
        EditorEvent_EnityDied.GetPtr().Set(EditorID, GetID()).Raise(EditorID);
        EntityDieEvent.GetPtr().Set(GetID(), 0).Raise(GetID());
    }
}
