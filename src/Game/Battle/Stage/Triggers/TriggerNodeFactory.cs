/*
 * Builds the graph that a trigger runs through, in two passes over its data. CreateGraph first
 * makes a node for each record, by way of the Create methods, and files it under its id; then it
 * turns the child ids into references. A missing root or child gives up the whole graph.
 */
using BattleCore;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>Makes the nodes of a trigger and joins them.</summary>
public static class TriggerNodeFactory
{
    public static ITriggerNode CreateEmptyNode(long editorId, TriggerNodeData data) => new TriggerEmptyNode(editorId, data);

    public static ITriggerNode CreateConditionNode(long editorId, TriggerConditionData data) =>
        new TriggerConditionNode(editorId, data);

    /// <summary>
    /// Without an action the id is null and falls to the plain node, which passes straight on.
    /// </summary>
    public static ITriggerNode CreateActionNode(long editorId, TriggerActionData data) => data.actionInfo?.handlerID switch
    {
        TriggerDefine.RANDOM_ACTIONS_TRIGGER_ACTION_ID => new RandomActionNode(editorId, data),
        TriggerDefine.BEGIN_CACHE_RES_TRIGGER_ACTION_ID => new CacheResActionNode(editorId, data),
        _ => new TriggerActionNode(editorId, data),
    };

    /// <summary>The whole graph by its root; null, with a line in the log, when the data doesn't hold together.</summary>
    public static ITriggerNode? CreateGraph(long editorId, TriggerHandlerInfo? info)
    {
        if (info?.root?.node is not { } start)
        {
            Debug.LogError($"Trigger {editorId} has no root");
            return null;
        }

        // An id that occurs twice keeps its last node: conditions replace actions, and these
        // replace empty nodes.
        var links = new Dictionary<int, (ITriggerNode Node, TriggerNodeData Data)>();
        void Add(TriggerNodeData data, ITriggerNode node) => links[data.id] = (node, data);
        Add(start, CreateEmptyNode(editorId, start));
        foreach (var data in info.emptyNodes)
            Add(data, CreateEmptyNode(editorId, data));
        foreach (var data in info.actions.Where(static a => a.node is not null))
            Add(data.node!, CreateActionNode(editorId, data));
        foreach (var data in info.conditions.Where(static c => c.node is not null))
            Add(data.node!, CreateConditionNode(editorId, data));

        // Joining waits until all nodes exist, since a child may come later in the data or lead
        // back.
        foreach (var (node, data) in links.Values)
        {
            foreach (var child in data.children)
            {
                if (!links.TryGetValue(child, out var link))
                {
                    Debug.LogError($"Trigger {editorId}: node {data.id} leads to node {child}, which isn't there");
                    return null;
                }

                // The order of the data must stay: RandomActionNode matches weights to children by
                // index.
                node.GetChildNodes().Add(link.Node);
            }
        }

        // Looked up again, as a later record with the root's id may have replaced the first node.
        return links[start.id].Node;
    }
}
