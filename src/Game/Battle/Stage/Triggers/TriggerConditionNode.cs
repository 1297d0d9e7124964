using BattleCore;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>
/// Tests its condition, and those of the condition nodes below it. Conditions on one way must all hold; of several ways to the
/// same node, the first that holds decides, and the node runs once.
/// </summary>
public sealed class TriggerConditionNode : ITriggerNode
{
    private readonly ConditionCellInfo? cell;
    private readonly object? param;

    /// <summary>
    /// All ways through conditions, by the node that they end in. The graph never changes, so they are found once.
    /// </summary>
    private List<(ITriggerNode End, List<NodePath> Ways)>? ends;

    public TriggerConditionNode(long editorId, TriggerConditionData data)
        : base(editorId, data.node!, TriggerNodeType.TNT_CONDITION)
    {
        cell = data.conditionInfo;
        param = ParamOf(cell);
    }

    public ConditionCellInfo? GetConditionData() => cell;

    /// <summary>A condition below another one only counts as a part of the other's ways.</summary>
    protected override void Run(long triggerManId, ITriggerNode? caller)
    {
        if (caller is null or TriggerConditionNode)
            return;
        ends ??= FindEnds();
        TellBegin(caller);
        foreach (var (end, ways) in ends)
        {
            foreach (var way in ways)
            {
                if (!Holds(way, triggerManId))
                    continue;
                Debug.Log($"Path {way.GetPathDes()} exec, caller is {caller.GetNodeId()}");
                end.DoNode(triggerManId, this);
                break;
            }
        }
    }

    private static bool Holds(NodePath way, long triggerManId)
    {
        foreach (var node in way.nodes)
        {
            if (node is TriggerConditionNode condition && !condition.Holds(triggerManId))
                return false;
        }

        return true;
    }

    private static object? ParamOf(ConditionCellInfo? cell) => (ParamSourceType?)cell?.paramSourceType switch
    {
        ParamSourceType.PST_ReadExcel => cell!.excelParam,
        ParamSourceType.PST_Enum => cell!.enumParam,
        ParamSourceType.PST_UserSelect => cell!.selectParam?.id,
        ParamSourceType.PST_UserInputInt => cell!.inputIntParam,
        ParamSourceType.PST_UserInputFloat => cell!.inputParam,
        _ => null,
    };

    private bool Holds(long triggerManId)
    {
        if (param is null || BoolOperatorFactory.GetInstance()
            .GetOperator((OperatorTargetType)cell!.targetAttrId, (OperatorType)cell.operatorId) is not { } test)
            return false;
        var type = (TriggerTargetType)(cell.target?.type ?? 0);
        var target = type switch
        {
            TriggerTargetType.TTT_RuntimeEntity => triggerManId,
            TriggerTargetType.TTT_None => 0,
            _ => cell.target!.id,
        };
        var holds = test.Calculate(target, type, param);
        BoolOperatorFactory.GetInstance().RecyleOperator(test);
        return holds;
    }

    private List<(ITriggerNode End, List<NodePath> Ways)> FindEnds()
    {
        var ways = new List<NodePath>();
        NodePath.FindPath(this, null, ways);
        return ways.GroupBy(static w => w.FinalNode()!).Select(static g => (g.Key, g.ToList())).ToList();
    }
}

/// <summary>A way through the graph of a trigger.</summary>
public sealed class NodePath
{
    public List<ITriggerNode> nodes { get; private init; } = [];

    /// <summary>
    /// Collects every way from the root through conditions to the first node that is none. A condition that leads back into
    /// the way ends it.
    /// </summary>
    public static void FindPath(ITriggerNode root, NodePath? p, List<NodePath> paths)
    {
        if (p is null)
        {
            p = new NodePath { nodes = [root] };
            paths.Add(p);
        }

        while (root is TriggerConditionNode && root.GetChildNodes() is [var first, .. var others])
        {
            foreach (var other in others.Where(o => !p.Contains(o)))
            {
                var branch = p.Clone();
                paths.Add(branch);
                branch.Add(other);
                FindPath(other, branch, paths);
            }

            if (p.Contains(first))
                return;
            p.Add(first);
            root = first;
        }
    }

    public void Add(ITriggerNode n) => nodes.Add(n);

    public bool Contains(ITriggerNode n) => nodes.Contains(n);

    public NodePath Clone() => new() { nodes = [.. nodes] };

    public ITriggerNode? FinalNode() => nodes.LastOrDefault();

    public string GetPathDes() => string.Concat(nodes.Select(static n => $"{n.GetNodeId()}-"));
}
