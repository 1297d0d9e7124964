using BattleCore;
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>
/// A step in the graph of a trigger. A run goes through the graph depth first and at once, as far as its actions don't wait.
/// Nodes keep nothing of a run: several can be under way at a time, each for the entity that caused it.
/// </summary>
public abstract class ITriggerNode(long nEditorId, TriggerNodeData data, TriggerNodeType type)
{
    private readonly List<ITriggerNode> m_childs = [];

    public int GetNodeId() => data.id;

    public TriggerNodeType GetNodeType() => type;

    /// <summary>In the order in which they start.</summary>
    public List<ITriggerNode> GetChildNodes() => m_childs;

    protected long EditorId => nEditorId;

    protected TriggerNodeData Data => data;

    public void DoNode(long triggerManId, ITriggerNode? caller)
    {
        if (!TriggerRun.Enter(nEditorId))
            return;
        var isOutermost = TriggerRun.IsOutermost;
        try
        {
            Run(triggerManId, caller);
        }
        catch (Exception fault) when (isOutermost)
        {
            Log.Exception(fault);
        }
        finally
        {
            TriggerRun.Leave();
        }
    }

    protected abstract void Run(long triggerManId, ITriggerNode? caller);

    protected void TellBegin(ITriggerNode? caller) =>
        StageBase.AddMsg(MessageTriggerNodeExecBegin.Set(nEditorId, GetNodeId(), caller?.GetNodeId() ?? 0));

    protected void OnFinish(long triggerManId)
    {
        StageBase.AddMsg(MessageTriggerNodeExecFinish.Set(nEditorId, GetNodeId(), 0));
        foreach (var child in m_childs)
            child.DoNode(triggerManId, this);
    }
}

/// <summary>Passes straight on. Every trigger begins with one.</summary>
public sealed class TriggerEmptyNode(long editorId, TriggerNodeData data)
    : ITriggerNode(editorId, data, TriggerNodeType.TNT_EMPTY)
{
    protected override void Run(long triggerManId, ITriggerNode? caller)
    {
        TellBegin(caller);
        OnFinish(triggerManId);
    }
}

/// <summary>Performs one action, and goes on when it is done. Without such an action it passes straight on.</summary>
public class TriggerActionNode(long editorId, TriggerActionData data)
    : ITriggerNode(editorId, data.node!, TriggerNodeType.TNT_ACTION)
{
    public TriggerActionData GetActionData() => data;

    protected override void Run(long triggerManId, ITriggerNode? caller)
    {
        TellBegin(caller);
        if (data.actionInfo is { } info && TriggerActionFactory.Get().GetAction(info.handlerID) is { } action)
            action.DoAction(info, _ => OnFinish(triggerManId), triggerManId);
        else
            OnFinish(triggerManId);
    }
}

/// <summary>Goes on with one of its children, drawn by their weights.</summary>
public sealed class RandomActionNode(long editorId, TriggerActionData data) : TriggerActionNode(editorId, data)
{
    protected override void Run(long triggerManId, ITriggerNode? caller)
    {
        if (GetChildNodes().Count > 0)
            GetChildNodes()[Draw()].DoNode(triggerManId, this);
    }

    /// <summary>The first child when no weight is above 0.</summary>
    private int Draw()
    {
        var weights = Data.childrenWeights;
        var total = 0;
        foreach (var weight in weights)
            total += weight;
        if (total < 1)
            return 0;
        var left = SMath.Random.Range(1, total + 1);
        for (var i = 0; i < weights.Count && i < GetChildNodes().Count; i++)
        {
            left -= weights[i];
            if (left <= 0)
                return i;
        }

        return 0;
    }
}

/// <summary>Gives resources a moment to load before it goes on.</summary>
public sealed class CacheResActionNode(long editorId, TriggerActionData data) : TriggerActionNode(editorId, data)
{
    private const int Ticks = 2;

    protected override void Run(long triggerManId, ITriggerNode? caller) =>
        StageBase.AddTimer(Ticks, 1, false, (_, _) => base.Run(triggerManId, caller));
}

/// <summary>
/// Ends what would never end by itself: a graph that leads back to its start without waiting, or triggers that set each
/// other off. Such a run is stopped as a whole and logged.
/// </summary>
internal static class TriggerRun
{
    private const int Deepest = 300;

    private static int depth;
    private static bool isStopped;

    /// <summary>A fault ends the run in which it happens, and nothing else of the stage.</summary>
    public static bool IsOutermost => depth == 1;

    public static bool Enter(long trigger)
    {
        if (isStopped)
            return false;
        if (depth == Deepest)
        {
            isStopped = true;
            Debug.LogError($"Trigger {trigger} runs in circles without a wait; the run is stopped");
            return false;
        }

        depth++;
        return true;
    }

    public static void Leave()
    {
        if (--depth == 0)
            isStopped = false;
    }
}
