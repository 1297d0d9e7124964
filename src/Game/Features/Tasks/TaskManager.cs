using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's tasks as the server tells of them, and what travel, talk and mini-games share about them.</summary>
[PerAccount]
public sealed partial class TaskManager
{
    /// <summary>The first task of the story; the states of eight tasks lie in each word.</summary>
    private const int FirstTask = 501, TasksOfWord = 8, BitsOfTask = 4;

    private const int TooLowBefore = 101254, TooLowAfter = 101255;

    /// <summary>Entry n holds the n lowest bits.</summary>
    public static readonly uint[] FixedSize1 = [.. Enumerable.Range(0, 33).Select(static n => (uint)((1UL << n) - 1))];

    public static TaskItem? MainTask;

    /// <summary>Side tasks by id, as rows of the tracker, and in the server's order.</summary>
    public static OrderedDictionary<int, TaskItem> BranchList = [];
    public static List<TaskData> BranchTaskList = [];
    public static List<TaskItem> allSublineTask = [];

    /// <summary>What waits at a person: the states of their tasks, and the tasks.</summary>
    public static Dictionary<long, List<TaskProgress>> NpcTaskStateDic = [];
    public static Dictionary<long, OrderedDictionary<int, TaskItem>> NpcTaskListDic = [];

    /// <summary>The row of the tracker that the player went for last.</summary>
    public static TaskData? taskdata;

    private static TaskManager? single;

    /// <summary>The packed states, by word.</summary>
    public Dictionary<int, int> taskstate = [];
    public Dictionary<TaskProgress, List<TaskItem>> TaskList = NoTasks();

    public DialogItem? CurrentShowDialogItem;

    /// <summary>The completed task that is being talked about.</summary>
    public TaskItem? CurrentTaskItem;

    // What each task wants, by task: one map for each kind.
    public OrderedDictionary<int, FubenTaskData> TaskToFubenDic = [], TaskToCaijiDic = [], TaskToSkillMonsterDic = [],
        TaskToSMGoodsDic = [], TaskToTargetUseItemDic = [], TaskToWaBaoDic = [], TaskPinTuDic = [], TaskToXiuLi = [],
        TaskToDiaoYu = [], TaskToFangPao = [], TaskToDiaRan = [], TaskToMieHuo = [];

    // How much is done, by target: beaten, gathered, found on the beaten, mended and the like.
    public Dictionary<long, int> TaskSkillMonsterCountsDic = [], TaskItemCountsDic = [], TaskSMGoodsCountDic = [], AddTaskCountsDic = [];

    /// <summary>Rewards that are still to be shown.</summary>
    public List<ItemData> itemlist = [];

    /// <summary>The icon of the chest that they lay in, which the player sees open; null for what lay in none.</summary>
    public string? chest;

    /// <summary>What the chest is for, below it.</summary>
    public string chestReason = "";

    /// <summary>How the rewards are to be shown.</summary>
    public int showResult;

    // The talk that is on: small talk or about a task, with whom, and its lines.
    public bool isSmalltalk = true, isDialogueTask, isAcceptTask;
    public long npcid;
    public List<string> contonts = [];

    /// <summary>Which of the things on their mind each person has said last.</summary>
    private readonly Dictionary<long, int> said = [];

    /// <summary>The hero is gathering, and how much they have.</summary>
    public bool isCollecting;
    public int caijiCount;

    // Where the hero is being walked: this outlives the scene, so that the way goes on behind a gate.
    public List<Vector3> posList = [];
    public long taskAutoTraceID;
    public TaskMoveTarget taskMoveType;
    public int maiID;
    public bool isTaskAutoTraceToTransfer;

    /// <summary>Run once, on arrival at a person or at a gate.</summary>
    public TaskOperation.ReachplaceNpcEvent? reachplaceNpcEvent;
    public TaskAutoTraceManager.ReachplaceTransferEvent? reachplaceTransferEvent;

    public static TaskManager Single() => single ??= new TaskManager();

    /// <summary>What somebody says next: one thing after the other, so that nobody repeats themselves at each return.</summary>
    public string NextLine(long person, IReadOnlyList<string> lines)
    {
        if (lines.Count == 0)
            return "";
        said[person] = said.TryGetValue(person, out var last) ? (last + 1) % lines.Count : Looks.Range(0, lines.Count);
        return lines[said[person]];
    }

    public static int GetBitValue(int value, int start, short size) => (int)((uint)(value >> start) & FixedSize1[size]);

    /// <summary>What the tasks of this kind want, by task; null for kinds of which the server tells nothing.</summary>
    public OrderedDictionary<int, FubenTaskData>? WantedOf(int kind) => kind switch
    {
        TaskKind.Level => TaskToFubenDic,
        TaskKind.Gather => TaskToCaijiDic,
        TaskKind.Kill => TaskToSkillMonsterDic,
        TaskKind.Drops => TaskToSMGoodsDic,
        TaskKind.UseItem => TaskToTargetUseItemDic,
        TaskKind.Dig => TaskToWaBaoDic,
        TaskKind.Jigsaw => TaskPinTuDic,
        TaskKind.Mend => TaskToXiuLi,
        TaskKind.Fish => TaskToDiaoYu,
        TaskKind.Fireworks => TaskToFangPao,
        TaskKind.Light => TaskToDiaRan,
        TaskKind.PutOut => TaskToMieHuo,
        _ => null,
    };

    /// <summary>How much is done of the targets of this kind.</summary>
    public Dictionary<long, int>? CountsOf(int kind) => kind switch
    {
        TaskKind.Gather => TaskItemCountsDic,
        TaskKind.Kill => TaskSkillMonsterCountsDic,
        TaskKind.Drops => TaskSMGoodsCountDic,
        >= TaskKind.Dig and <= TaskKind.PutOut => AddTaskCountsDic,
        _ => null,
    };

    /// <summary>How far a task of the story is.</summary>
    public TaskProgress StateOf(int task)
    {
        var place = task - FirstTask;
        if (taskstate.TryGetValue((int)MathF.Floor(place / (float)TasksOfWord), out var word))
            return (TaskProgress)GetBitValue(word, (place & TasksOfWord - 1) * BitsOfTask, BitsOfTask);
        GameDebug.LogError("任务ID为0", DebugLevel.Task);
        return TaskProgress.NoAccept;
    }

    /// <summary>Forgets the main task before the server tells of it anew.</summary>
    public void ClearTaskData()
    {
        NpcTaskStateDic.Clear();
        NpcTaskListDic.Clear();
        MainTask = null;
        TaskList = NoTasks();
    }

    /// <summary>Files a task wherever it is looked for.</summary>
    public void ModifeTask(TaskItem task)
    {
        if (NpcTaskListDic.TryGetValue(task.npcid, out var ofPerson))
            ofPerson[task.missionid] = task;
        else if (task.missionid != 0)
            NpcTaskListDic[task.npcid] = new() { [task.missionid] = task };

        if (task.taskindex == 0)
            MainTask = task;
        else
            BranchList[task.missionid] = task;

        if (task.npcid != 0)
        {
            if (!NpcTaskStateDic.TryGetValue(task.npcid, out var states))
                NpcTaskStateDic[task.npcid] = states = [];
            if (!states.Contains(task.taskProgress))
                states.Add(task.taskProgress);
        }

        ChangeTaskList(task);
        ClearAlreadyRewardTaskData(task);
    }

    public void ChangeTaskList(TaskItem task)
    {
        if (task.missionid != 0)
            ChangeTaskList(task.taskProgress, task);
        ChangeNpcState();
    }

    public void ChangeTaskList(TaskProgress progress, TaskItem task)
    {
        RemoveOtherProgressType(task);
        if (!TaskList.TryGetValue(progress, out var list))
        {
            GameDebug.LogError($"Task {task.missionid} is in a state that the game doesn't know: {progress}", DebugLevel.Task);
            return;
        }

        list.Insert(task.tasknode is { tasktype: 0 } ? 0 : list.Count, task);
    }

    public void RemoveOtherProgressType(TaskItem task)
    {
        foreach (var (progress, list) in TaskList)
        {
            var at = progress == TaskProgress.Reward ? -1
                : list.FindIndex(other => other.tasknode != null && other.tasknode.taskid == task.tasknode?.taskid);
            if (at >= 0)
                list.RemoveAt(at);
        }
    }

    /// <summary>A task whose reward was taken wants nothing any more.</summary>
    public void ClearAlreadyRewardTaskData(TaskItem task)
    {
        if (task.taskProgress == TaskProgress.Reward
            && Tables.Row<TaskDataNode>(task.missionid) is { } row)
            WantedOf(row.requiretype)?.Remove(task.missionid);
    }

    /// <summary>Puts the marks over everybody in sight.</summary>
    public void ChangeNpcState()
    {
        foreach (var person in NPCManager.GetSingle().GetNpcIdList())
            ChangeNpcState(person);
    }

    public void ChangeNpcState(long npcId)
    {
        if (NPCManager.GetSingle().GetNpcObj(npcId) is { } person && person.Alive()?.GetComponent<TaskNPC>() is { } about)
            about.SetTaskState(MarkOf(npcId));
    }

    /// <summary>The mark over somebody: a task to hand in goes before a task to take.</summary>
    public static TaskProgress MarkOf(long npcId) => NpcTaskStateDic.GetValueOrDefault(npcId) switch
    {
        { } states when states.Contains(TaskProgress.Complete) => TaskProgress.Complete,
        { } states when states.Contains(TaskProgress.NoAccept) => TaskProgress.NoAccept,
        _ => TaskProgress.CantAccept,
    };

    /// <summary>The story's tasks in the order in which they are shown.</summary>
    public List<TaskItem> GetStateTaskList() =>
    [
        .. TaskList[TaskProgress.Reward], .. TaskList[TaskProgress.Complete], .. TaskList[TaskProgress.Accept],
        .. TaskList[TaskProgress.NoAccept], .. TaskList[TaskProgress.CantAccept],
    ];

    /// <summary>Does what the main task asks for next, if the player has its level.</summary>
    public void ExecuteMainTask()
    {
        if (MainTask is not { tasknode: { } row } task)
        {
            GameDebug.LogError("当前已经没有主线任务了！！！", DebugLevel.Task);
            return;
        }

        taskdata = new TaskData { taskItem = task, taskType = TaskClass.Main, taskState = task.taskProgress };
        TaskOperation.Single().clearEvent();
        if (playerData.GetInstance().selfData.level < row.level)
            Control.Tip(TI18N.GetLang(TooLowBefore) + row.level + TI18N.GetLang(TooLowAfter));
        else
            TaskOperation.Single().SetCurrentTaskItem(task);
    }

    /// <summary>Tells the server that something was mended, dug up and the like for the task that the player went for.</summary>
    public void AddTaskUse(long id, int count)
    {
        if (taskdata?.taskItem is not { } task)
            GameDebug.LogError("A task's target was used, but no task was chosen", DebugLevel.Task);
        else
            GameDebug.Log($"Task {task.missionid}: {id} was used", DebugLevel.Task);
        ClientSendDataMgr.GetSingle().GetTaskSend().Send_common_ask_trunk_mission_event_req(
            taskdata?.taskItem?.missionid ?? 0, taskdata?.taskItem?.tasknode?.requiretype ?? 0, count, id);
    }

    private static Dictionary<TaskProgress, List<TaskItem>> NoTasks() => new()
    {
        [TaskProgress.CantAccept] = [],
        [TaskProgress.NoAccept] = [],
        [TaskProgress.Accept] = [],
        [TaskProgress.Complete] = [],
        [TaskProgress.Reward] = [],
    };
}
