namespace Harbour.Game;

/// <summary>How far a task is, as the server numbers it.</summary>
public enum TaskProgress
{
    CantAccept = 0,
    NoAccept = 1,
    Accept = 2,
    Complete = 3,
    Get = 4,
    Reward = 7,
}

/// <summary>Which list a task belongs to.</summary>
public enum TaskClass
{
    Main = 0,
    Branch = 1,

    /// <summary>A bounty.</summary>
    Reward = 2,
    ZongHe = 3,
    Daily = 4,
}

/// <summary>What the hero is being walked to.</summary>
public enum TaskMoveTarget
{
    Null = 0,
    MoveToNpc = 1,
    MoveToMonsterPos = 2,
    MoveToCollectPos = 3,
    MoveToMonsterDropPis = 4,

    /// <summary>To dig; then to mend, to fish, to light fireworks, to light a lamp, to put out a fire.</summary>
    MoveToWaBaoPos = 5,
    MoveToXiuLiPos = 6,
    MoveToDiaoYuPos = 7,
    MoveToFangPaoPos = 8,
    MoveToDianRanPos = 9,
    MoveToMieHuoPos = 10,
}

/// <summary>A task of the player's, as the server told of it last.</summary>
public sealed class TaskItem
{
    /// <summary>0 for the main task.</summary>
    public int taskindex;
    public int missionid;
    public TaskClass type;
    public int scripid;
    public bool able;
    public long parm0, parm1, parm2, parm3, parm4; // 1 and 2 count what is done of the first and the second goal
    public long npcid;
    public TaskDataNode? tasknode;
    public TaskProgress taskProgress;

    /// <summary>A side task's id, how often it was done, its state, and where it stands in the list.</summary>
    public int taskid, overCount, currState, orderIndex;
    public SublineNode? sublineNode;
}

/// <summary>A row of the tracker.</summary>
public sealed class TaskData
{
    public string title = " ";
    public string content = " ";
    public TaskProgress taskState;
    public TaskItem? taskItem;
    public TaskClass taskType;
}

/// <summary>A step of a dialogue, as the server opened it.</summary>
public sealed class DialogItem
{
    public string title = "";
    public string disc = "";

    /// <summary>What the speaker does meanwhile, and what they hold.</summary>
    public string acts = "", holds = "";
    public string[] opt = ["", "", "", ""];

    /// <summary>The task that it is about.</summary>
    public int msId, scrId;

    /// <summary>The line, or 0 for the task's own text; the task's state; 1 offers the task, 2 completes it.</summary>
    public int[] user = new int[3];

    /// <summary>Who speaks; 0 is the player.</summary>
    public long npcId;
    public bool isLast;
    public int modelType;
}

/// <summary>What a task wants now: two targets, each with its count. A level's task has its chapter and level there.</summary>
public sealed class FubenTaskData
{
    public int opt1, taskType, taskId;
    public long opt4, opt5, opt6, opt7;
}
