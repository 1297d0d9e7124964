/*
 * Steers the stage's triggers, timers and paths, and writes to the log. AddFlow ties each serial
 * to an action type. The actions look their objects up by the editor id in their parameters and
 * mostly skip what they can't find. They finish at once, except TC_WaitForSections, which may hold
 * the graph until a timer fires.
 */
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    private void AddFlow()
    {
        Add<TC_CallTrigger>(TRIGGER_ACTION_SERIAL.T_A_S_CallTrigger);
        Add<TC_None>(TRIGGER_ACTION_SERIAL.T_A_S_None);
        Add<TC_PrintLog>(TRIGGER_ACTION_SERIAL.T_A_S_PrintLog);
        Add<TC_PrintTargetInfo>(TRIGGER_ACTION_SERIAL.T_A_S_PrintTargetInfo);
        Add<TC_StartTrigger>(TRIGGER_ACTION_SERIAL.T_A_S_StartTrigger);
        Add<TC_StopTrigger>(TRIGGER_ACTION_SERIAL.T_A_S_StopTrigger);
        Add<TC_WaitForSections>(TRIGGER_ACTION_SERIAL.T_A_S_WaitForSections);
        Add<TC_CreateTimmer>(TRIGGER_ACTION_SERIAL.T_A_S_CreateTimmer);
        Add<TC_DestroyTimmer>(TRIGGER_ACTION_SERIAL.T_A_S_DestroyTimmer);
        Add<TC_FinishPathPoint>(TRIGGER_ACTION_SERIAL.T_A_S_FinishPathPoint);
    }
}

/// <summary>Runs another trigger's graph, enabled or not, for nobody.</summary>
public sealed class TC_CallTrigger : InstantAction
{
    /// <summary>
    /// ForceCall runs inside Do, so the other trigger is started before this graph moves on.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as StageEventTrigger)?.ForceCall();
}

/// <summary>Lets a trigger react, or starts a timer.</summary>
public sealed class TC_StartTrigger : InstantAction
{
    /// <summary>
    /// The lookup goes by ITrigger, not by a class, which is why the same action serves triggers
    /// and timers.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as ITrigger)?.SetEnable();
}

/// <summary>Keeps a trigger from reacting.</summary>
public sealed class TC_StopTrigger : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as ITrigger)?.SetDisable();
}

public sealed class TC_None : InstantAction
{
    /// <summary>
    /// The base still calls Finish after this empty body, so the graph doesn't stall here.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) { }
}

public sealed class TC_PrintLog : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) => Debug.Log(TextOf(info, 0));
}

public sealed class TC_PrintTargetInfo : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var id = TargetOf(info, 0);
        // Unlike the other lookups here, a missing object is reported, with its id; an id of 0
        // means that the parameter named none.
        Debug.Log(EditorObjectManager.Instance.GetEditerObject(id)?.GetInfoString() ?? $"There is no object {id}");
    }
}

/// <summary>Waits some seconds; less than a tick is no wait.</summary>
public sealed class TC_WaitForSections : ITriggerAction
{
    protected override void _implAction(TriggerHandlerCellInfo info, long triggerManID)
    {
        // A missing parameter reads as 0 seconds. The test is made on ticks, after the conversion,
        // so both branches lead to one Finish: now, or from the timer's callback.
        var ticks = GameTime.RealTimeToTick(FloatOf(info, 0));
        if (ticks < 1)
            Finish();
        else
            StageBase.AddTimer(ticks, 1, false, (_, _) => Finish());
    }
}

/// <summary>Makes and starts one of the timers that the stage's data describes.</summary>
public sealed class TC_CreateTimmer : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var id = TargetOf(info, 0);
        // The data only describes the timer; it doesn't run until SetEnable is called on the new
        // object.
        if (StageManager.Instance.CurStage!.GetMapData().TimmerDatas.Find(t => t.id == id) is { } data)
            TriggerFactory.CreatTimmer(data).SetEnable();
    }
}

/// <summary>
/// There is no cast to a timer here: whatever editor object has the id is disposed.
/// </summary>
public sealed class TC_DestroyTimmer : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0))?.Dispose();
}

/// <summary>Ticks off a point of a path.</summary>
public sealed class TC_FinishPathPoint : InstantAction
{
    /// <summary>
    /// Both parameters are read as targets: the first names the path, the second the point's id.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as StagePath)?.SetPointFinish(TargetOf(info, 1));
}
