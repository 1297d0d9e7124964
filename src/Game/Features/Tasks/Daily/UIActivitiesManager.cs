/*
 * Turns the server's lists of daily tasks and bounties into EveryTaskData rows, joined with the
 * static tables, and keeps them in the shared EveryTaskModel. Both handlers also light or clear a
 * red dot per task, through Mark. The Create methods shape such a row for the tracker, with a text
 * that may carry the progress. RewardTaskOperate sends the hero off, either through TaskOperation
 * to a person or through TaskAutoTraceManager to a place.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes rows of the server's lists of daily tasks and bounties, and leads to where they are done.</summary>
public sealed class UIActivitiesManager : Singleton<UIActivitiesManager>
{
    private const int BountyPrefix = 100445, DailyPrefix = 102510, NotOpen = 100347;
    /// <summary>
    /// The highest cell read from a bounty's entry is 10, its stars, so an entry needs 11 cells.
    /// </summary>
    private const int OpensByLevel = 1, CellsOfBounty = 11;

    private static EveryTaskModel Day => EveryTaskModel.Instance;

    /// <summary>All daily tasks: done ones first, those that are closed by level, those whose reward was taken last.</summary>
    public bool DailyHandler(JsonMap? data)
    {
        Day.itemList.Clear();
        if (QvDataNodeTable<DailyTasksNode>.GetSingleton().DataNodeList is not { } rows)
            return false;
        // Make gives null for a row whose lock is unknown, and OfType drops it. From here on the
        // list holds the released tasks in table order, and it stays so if the check below fails.
        Day.itemList.AddRange(rows.Values.Where(static row => row.released != 0).Select(Make).OfType<EveryTaskData>());
        if (data?.GetValueOrDefault("misinfo") is not Array { Length: > 0 } told)
        {
            GameDebug.LogError("The server tells of no daily task", DebugLevel.Task);
            return false;
        }

        foreach (var entry in told)
        {
            // An entry is id, state, count. One that is too short, or whose id isn't in the list,
            // is skipped.
            if (entry is not int[] { Length: >= 3 } values || Day.itemList.Find(task => task.id == values[0]) is not { } task)
                continue;
            (task.state, task.countIndex) = (values[1], values[2]);
            // The function is open or there is none, so the lock's own tip would mislead; the
            // general text replaces it.
            if (task.state == (int)TaskProgress.CantAccept && (task.unlockSystem == 0 || CityWays.IsOpen(task.unlockSystem)))
                task.deblockingDes = TI18N.GetLang(NotOpen);
            Mark(task);
        }

        // The new list is complete before it is assigned, so Of still reads the old one. A task in
        // any other state drops out here. Closed tasks go by level: 0, for those not closed by
        // level, then 10, then 20.
        Day.itemList =
        [
            .. Of(TaskProgress.Complete), .. Of(TaskProgress.NoAccept),
            .. Of(TaskProgress.CantAccept).OrderBy(static task => task.open),
            .. Of(TaskProgress.Reward),
        ];
        UITaskTracker.instance.Alive()?.SetTaskTrackerShow();
        return true;

        static IEnumerable<EveryTaskData> Of(TaskProgress state) => Day.itemList.Where(task => task.state == (int)state);
    }

    /// <summary>
    /// Unlike the daily list, an empty one is valid here and clears the bounties. Without a list
    /// the old bounties and their dots stay as they are.
    /// </summary>
    public bool RewardListHandler(JsonMap? data)
    {
        if (data?.GetValueOrDefault("misinfo") is not Array told)
        {
            GameDebug.LogError("The server tells of no bounties", DebugLevel.Task);
            return false;
        }

        // Whatever was handed in or given up isn't in the list any more.
        foreach (var row in Tables.Rows<RewardTaskNode>())
            GameRedDot.RedDotMgr.Alive()?.SetLeafValue(row.redKey, 0);
        Day.itList.Clear();
        Day.getCount = AscertainUtil.TryGetInt(data, "rtms", Day.getCount);
        Day.refreshCount = AscertainUtil.TryGetInt(data, "utms", Day.refreshCount);
        foreach (var entry in told)
        {
            if (entry is not int[] { Length: >= CellsOfBounty } values
                || Tables.Row<RewardTaskNode>(values[1]) is not { } row)
                continue;
            var task = new EveryTaskData
            {
                id = values[1], state = values[4], countIndex = values[5], star = values[10], count = row.count, des = row.des,
                taskListDes = row.taskListdes, iconName = row.iconName, taskName = row.taskName, useprops_id = row.useprops_id,
                type = row.type, taskTarget = row.task_target, mapId = row.mapId, redKey = row.redKey,
            };
            Day.itList.Add(task);
            // Must follow the loop that puts out the dots of all bounties, or it would be undone.
            Mark(task);
        }

        return true;
    }

    /// <summary>A bounty as a row of the tracker.</summary>
    public TaskData CreateRewardTaskData(EveryTaskData task) =>
        Row(task, TaskClass.Reward, TI18N.GetLang(BountyPrefix), GetRewardTaskItemType(task));

    public TaskData CreateDailyTaskData(EveryTaskData task) =>
        Row(task, TaskClass.Daily, TI18N.GetLang(DailyPrefix), GetDailyTaskItemType(task));

    /// <summary>
    /// Types outside 1 to 11 give null, which Row turns into an empty text.
    /// </summary>
    public string? GetRewardTaskItemType(EveryTaskData task) => task.type is >= 1 and <= 11 ? WithCount(task) : null;

    public string GetDailyTaskItemType(EveryTaskData task) =>
        task.count == 0 || task.state == 0 ? task.taskListDes : WithCount(task);

    /// <summary>What is gathered at a place; 0 when there is no such place.</summary>
    public long GetCollectItemID(long place) =>
        Tables.Row<CollectNode>(place)?.collectid is { Length: > 0 } things ? things[0, 0] : 0;

    /// <summary>Leads to where the bounty is done.</summary>
    public void RewardTaskOperate(EveryTaskData task)
    {
        // Here taskTarget is a person, not a place, so the walk goes through TaskOperation.
        if (task.type == TaskKind.UseItem)
        {
            TaskOperation.Single().MoveToNpc(task.taskTarget, TaskOperation.MoveToNpcType.RewardSendLetter);
            return;
        }

        // Bounties number what is done at a place otherwise than tasks do.
        var way = task.type switch
        {
            TaskKind.Gather => TaskMoveTarget.MoveToCollectPos,
            TaskKind.Kill => TaskMoveTarget.MoveToMonsterPos,
            >= 12 and <= 17 => TaskMoveTarget.MoveToWaBaoPos + (task.type - 12),
            _ => TaskMoveTarget.Null,
        };
        // Type 14 gives MoveToWaBaoPos + 2, so those six members must stay consecutive and in the
        // order of types 12 to 17. The map is passed along because a monster's target has no row
        // that names one.
        if (way != TaskMoveTarget.Null)
            TaskAutoTraceManager._instance.Alive()?.MoveToTargetPosition(task.taskTarget, way, task.mapId);
    }

    private static EveryTaskData? Make(DailyTasksNode row)
    {
        var lockRow = Tables.Row<UnLockFunctionNode>(row.unlockSystem);
        // 0 means that the task has no lock; any other number must have its row.
        if (row.unlockSystem != 0 && lockRow == null)
            return null;
        return new EveryTaskData
        {
            id = row.id, active = row.active, count = row.count, des = row.des, taskListDes = row.taskListDes,
            iconName = row.iconName, leave_for = row.leave_for, scriptId = row.scriptId, type = row.type, taskName = row.taskName,
            redKey = row.redKey, unlockSystem = row.unlockSystem, released = row.released,
            deblockingDes = lockRow?.limit_tip ?? "",
            open = lockRow is { unlock_system_type: OpensByLevel } ? lockRow.condition_parameter : 0,
        };
    }

    private static void Mark(EveryTaskData task) =>
        GameRedDot.RedDotMgr.Alive()?.SetLeafValue(task.redKey, task.state == (int)TaskProgress.Complete ? 1 : 0);

    /// <summary>
    /// The count is capped: 7 of 5 reads (5/5).
    /// </summary>
    internal static string WithCount(EveryTaskData task) =>
        $"{task.taskListDes} ({Math.Min(task.countIndex, task.count)}/{task.count})";

    /// <summary>
    /// The tracker is told only two states: whatever isn't Complete counts as Accept.
    /// </summary>
    private static TaskData Row(EveryTaskData task, TaskClass kind, string prefix, string? content) => new()
    {
        taskType = kind, taskState = task.state == (int)TaskProgress.Complete ? TaskProgress.Complete : TaskProgress.Accept,
        taskItem = new TaskItem { taskid = task.id }, title = prefix + task.taskName, content = content ?? "",
    };
}
