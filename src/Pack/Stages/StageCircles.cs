using Harbour.Game;
using PB_StageDatas;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Pack;

/// <summary>
/// Finds triggers that set each other off without end: by calls, by changes of a value, by groups that come. Steps behind a
/// wait, a condition or a draw don't count: there the circle can end.
/// </summary>
internal static class StageCircles
{
    public static IEnumerable<TriggerInfo[]> Find(MapEditConfigData map)
    {
        var next = map.triggerDatas.ToDictionary(static trigger => trigger, trigger => SetOff(trigger, map).Distinct().ToList());
        var done = new HashSet<TriggerInfo>();
        return map.triggerDatas.Select(trigger => Walk(trigger, [], next, done)).OfType<TriggerInfo[]>();
    }

    /// <summary>The first circle on the ways from a trigger; each trigger is looked at once.</summary>
    private static TriggerInfo[]? Walk(
        TriggerInfo at, List<TriggerInfo> way, Dictionary<TriggerInfo, List<TriggerInfo>> next, HashSet<TriggerInfo> done)
    {
        if (way.IndexOf(at) is >= 0 and var start)
            return [.. way[start..], at];
        if (!done.Add(at))
            return null;
        way.Add(at);
        var circle = next[at].Select(other => Walk(other, way, next, done)).FirstOrDefault(static found => found is not null);
        way.RemoveAt(way.Count - 1);
        return circle;
    }

    private static IEnumerable<TriggerInfo> SetOff(TriggerInfo trigger, MapEditConfigData map) =>
        SureActions(trigger.nodes!).SelectMany(action => SetOff(action, map));

    private static IEnumerable<TriggerInfo> SetOff(TriggerHandlerCellInfo action, MapEditConfigData map)
    {
        var target = action.handlerParams.FirstOrDefault()?.handlerTarget?.id ?? 0;
        return (TRIGGER_ACTION_SERIAL)action.handlerID switch
        {
            T_A_S_CallTrigger => map.triggerDatas.Where(other => other.id == target),
            T_A_S_PlaceMonster => Hearing(EventTypeID.RTTI_EditorEvent_MonsterGroupBorned),
            T_A_S_IntValueAdd or T_A_S_IntValueSub when action.handlerParams[1].handlerIntParam != 0 =>
                Hearing(EventTypeID.RTTI_EditorEvent_ValueChanged),
            _ => [],
        };

        IEnumerable<TriggerInfo> Hearing(EventTypeID news) => map.triggerDatas.Where(other => other.defaultEnabled
            && other.nodes!.root!.eventInfo!.eventID == (int)news && other.nodes.root.targets.Exists(t => t.id == target));
    }

    /// <summary>What a trigger does at once and whatever the state of the stage.</summary>
    private static List<TriggerHandlerCellInfo> SureActions(TriggerHandlerInfo graph)
    {
        var actions = graph.actions.ToDictionary(static action => action.node!.id);
        var sure = new List<TriggerHandlerCellInfo>();
        var open = new Stack<int>(graph.root!.node!.children);
        while (open.TryPop(out var id))
        {
            if (!actions.TryGetValue(id, out var action)
                || (TRIGGER_ACTION_SERIAL)action.actionInfo!.handlerID is T_A_S_WaitForSections or T_A_S_RandomGroup)
                continue;
            sure.Add(action.actionInfo);
            action.node!.children.ForEach(open.Push);
        }

        return sure;
    }
}
