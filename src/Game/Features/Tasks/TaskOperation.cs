using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Turns a task into the next thing that the player does: a walk, a talk, a level.</summary>
public sealed partial class TaskOperation
{
    private const int OnlyFromTown = 101256;

    /// <summary>The side task that leads into the first fight, and that fight.</summary>
    private const int FirstFightTask = 10101, FirstFight = 101;

    /// <summary>What is done at a place of the open maps, and how a walk there ends.</summary>
    private static readonly Dictionary<int, TaskMoveTarget> Errands = new()
    {
        [TaskKind.Dig] = TaskMoveTarget.MoveToWaBaoPos, [TaskKind.Mend] = TaskMoveTarget.MoveToXiuLiPos,
        [TaskKind.Fish] = TaskMoveTarget.MoveToDiaoYuPos,
        [TaskKind.Fireworks] = TaskMoveTarget.MoveToFangPaoPos, [TaskKind.Light] = TaskMoveTarget.MoveToDianRanPos,
    };

    private static TaskOperation? single;

    public TaskItem? taskitem;
    public TaskNPC? taskNpc;

    /// <summary>Whom the hero was sent to last.</summary>
    public long currentTaskNpcID;

    /// <summary>Run on arrival at a person.</summary>
    public delegate void ReachplaceNpcEvent(long npcid);

    /// <summary>Run when the player has read a line of a task.</summary>
    public delegate void OnChatFinish(long npcid);

    /// <summary>What happens when the hero reaches somebody.</summary>
    public enum MoveToNpcType
    {
        JuQingTaskZhuiZhong = 0,
        OpenTaskList = 1,
        OpenChatDialog = 2,
        Smalltalk = 3,
        OpenUseItemPanel = 4,
        RewardSendLetter = 5,
    }

    private static TaskManager Tasks => TaskManager.Single();

    public static TaskOperation Single() => single ??= new TaskOperation();

    /// <summary>Starts what a task asks for next.</summary>
    public void SetCurrentTaskItem(TaskItem item)
    {
        taskitem = item;
        if (item.tasknode is not { } row)
            return;
        var kind = row.requiretype;
        var isWithPerson = item.taskProgress is TaskProgress.NoAccept or TaskProgress.Complete
            || kind == TaskKind.Talk && item.taskProgress == TaskProgress.Accept;
        if (isWithPerson && (kind is TaskKind.Talk or TaskKind.Items || Tasks.WantedOf(kind) != null))
            MoveToNpc(item.npcid, MoveToNpcType.JuQingTaskZhuiZhong);
        else if (item.taskProgress == TaskProgress.Reward && kind == TaskKind.Level)
            MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
        else if (item.taskProgress == TaskProgress.Accept && Tasks.WantedOf(kind)?.ContainsKey(item.missionid) == true)
            LeadToDeed(item, row);
    }

    /// <summary>Goes to where the player does what they have promised.</summary>
    private void LeadToDeed(TaskItem item, TaskDataNode row)
    {
        switch (row.requiretype)
        {
            case TaskKind.Level when !GameLibrary.IsMajorScene():
                Control.Tip(OnlyFromTown);
                // So they are there at once, and the story opens the level.
                TaskAutoTraceManager._instance.Alive()?.StopTaskAutoFindWay();
                StoryWay.Begin();
                ClientSendDataMgr.GetSingle().GetLoginSend()
                    .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
                break;
            case TaskKind.Level:
                TaskAutoTraceManager._instance.Alive()?.StopTaskAutoFindWay();
                OpenFubenPanel(item);
                break;
            case TaskKind.Gather:
                Travel(row.opt5, TaskMoveTarget.MoveToCollectPos);
                break;
            case TaskKind.Kill:
                Travel([Tasks.TaskToSkillMonsterDic[item.missionid].opt4], TaskMoveTarget.MoveToMonsterPos, row.mapID);
                break;
            case TaskKind.Drops:
                Travel([row.opt2], TaskMoveTarget.MoveToMonsterDropPis, (int)Math.Min(row.opt1, int.MaxValue));
                break;
            case TaskKind.UseItem:
                MoveToNpc(item.npcid, MoveToNpcType.OpenUseItemPanel);
                break;
            case TaskKind.Jigsaw:
                if (row.pinTuId is [not 0, ..])
                    Control.ShowGUI(UIPanelID.UIPintuPanel);
                break;
            case TaskKind.PutOut:
                UITaskItemZhuiZong.FireLoad();
                Travel(row.mieHuoId, TaskMoveTarget.MoveToMieHuoPos);
                break;
            case var errand when Errands.TryGetValue(errand, out var target):
                Travel(row.Places.Ids, target);
                break;
        }
    }

    /// <summary>Walks the hero to somebody, and notes what happens there.</summary>
    public void MoveToNpc(long Npcid, MoveToNpcType type)
    {
        SublineTaskManager.Instance.MakeWay();
        currentTaskNpcID = Npcid;
        clearEvent();
        if (TaskAutoTraceManager._instance.Alive()?.MoveToTargetPosition(Npcid, TaskMoveTarget.MoveToNpc, 0) != true)
            return;
        Tasks.reachplaceNpcEvent = type switch
        {
            MoveToNpcType.JuQingTaskZhuiZhong => JuQingTaskZhuiZhong,
            MoveToNpcType.OpenTaskList => OpenTaskList,
            MoveToNpcType.OpenChatDialog => OpenChatDialog,
            MoveToNpcType.Smalltalk => Smalltalk,
            MoveToNpcType.OpenUseItemPanel => OpenUseItemPanel,
            MoveToNpcType.RewardSendLetter => RewardOpenUseItemPanel,
            _ => null,
        };
    }

    /// <summary>A page lies over the town: nothing of the tasks comes up now.</summary>
    public bool CheckIsFullPanel() => Control.HasFullScreenUIActive();

    /// <summary>The player's main task, if people talk about it in this level; else 0.</summary>
    public int IntoFubenGetTaskID(int fubenId) => fubenId != 0
        && TaskManager.MainTask is { taskProgress: TaskProgress.Accept, missionid: var task }
        && Tasks.TaskToFubenDic.GetValueOrDefault(task) is { } wanted && wanted.opt5 == fubenId
        && Tables.Row<TaskDataNode>(task) is { } row && (row.place1 != 0 || row.place2 != 0)
            ? task
            : 0;

    /// <summary>Nothing happens on arrival any more.</summary>
    public void clearEvent()
    {
        Tasks.reachplaceNpcEvent = null;
        Tasks.reachplaceTransferEvent = null;
    }

    /// <summary>Opens the level that the task wants.</summary>
    public void OpenFubenPanel(TaskItem item)
    {
        if (!Tasks.TaskToFubenDic.TryGetValue(item.missionid, out var wanted))
            return;
        GameDebug.Log($"Chapter {wanted.opt4}, level {wanted.opt5}", DebugLevel.Task);
        var guide = SublineTaskManager.Instance;
        var level = guide is { isSublineGuide: true, currTaskData: not null, currTaskId: FirstFightTask } ? FirstFight
            : (int)wanted.opt5;
        Control.ShowGUI(UIPanelID.UILevel, EnumOpenUIType.Fullscreen, false, [UIPostcard.WayTo(level), level, UIPanelID.none]);
    }

    /// <summary>Asks the server what this person has to say about their task.</summary>
    public void JuQingTaskZhuiZhong(long npcid)
    {
        if (IsCovered())
            return;
        if (TaskManager.NpcTaskListDic.GetValueOrDefault(npcid) is { Count: > 0 } tasks)
        {
            var (id, task) = tasks.GetAt(tasks.Count - 1);
            ClientSendDataMgr.GetSingle().GetTaskSend().ClickNpc(npcid, id, task.parm0, 0);
        }
        else
        {
            MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
        }
    }

    /// <summary>Shows the task that somebody offers.</summary>
    public void OpenTaskList(long npcid)
    {
        if (!IsCovered())
            Control.ShowGUI(UIPanelID.UITaskList, [npcid]);
    }

    /// <summary>Shows the line that the server has opened.</summary>
    public void OpenChatDialog(long npcid)
    {
        if (IsCovered())
            return;
        Tasks.contonts.Clear();
        if (Tasks.CurrentShowDialogItem is { } line)
        {
            if (Tables.Row<TaskDataNode>(line.msId) is { } row)
                (Tasks.isSmalltalk, Tasks.isDialogueTask) = (false, row.requiretype == TaskKind.Talk);
            Tasks.npcid = npcid;
            Tasks.contonts.Add(line.disc);
            if (UIDialogue.instance.Alive() is { Object.ActiveInTree: true } panel)
                panel.RefreshDialogueData();
            else
                Control.ShowGUI(UIPanelID.UIDialogue);
        }

        UIDialogue.OnChatFinishEvent = EditTaskOnChatFinish;
    }

    /// <summary>Lets somebody say one of the things that are on their mind.</summary>
    public void Smalltalk(long npcid)
    {
        if (IsCovered())
            return;
        Tasks.contonts.Clear();
        if (DatasManager.Instance.GetData<NpcData>(npcid) is { } person)
        {
            var lines = FerrowUtil.GetLanguageConfigValue(person.info).Split('|');
            (Tasks.isSmalltalk, Tasks.isDialogueTask, Tasks.npcid) = (true, false, npcid);
            Tasks.contonts.Add(TI18N.GetLang($"Answer{npcid}").Length > 0 ? lines[0] : Tasks.NextLine(npcid, lines)); // the one to answer
            Control.ShowGUI(UIPanelID.UIDialogue);
        }

        UIDialogue.OnChatFinishEvent = null;
    }

    /// <summary>Asks the server whether the thing that the task is about can be used here.</summary>
    public void OpenUseItemPanel(long npcid)
    {
        if (IsCovered() || TaskManager.NpcTaskListDic.GetValueOrDefault(npcid) is not { Count: > 0 } tasks)
            return;
        var place = TaskAutoTraceManager._instance.Alive()?.targetPosition ?? default;
        ClientSendDataMgr.GetSingle().GetTaskSend()
            .SendIsShowItem(C2SMessageType.Active, tasks.GetAt(tasks.Count - 1).Key, place.X, place.Z, 0);
    }

    /// <summary>Hands over the letter of a bounty.</summary>
    public void RewardOpenUseItemPanel(long npcid)
    {
        var bounties = EveryTaskModel.Instance.itList;
        if (!IsCovered() && bounties.Exists(static task => task.type == TaskKind.UseItem)
            && bounties.Find(static task => task.state == (int)TaskProgress.Accept) is { } letter)
            Control.ShowGUI(UIPanelID.UITaskUseItemPanel, [letter.useprops_id, TaskClass.Reward]);
    }

    /// <summary>The player has read the line: the server opens the next one.</summary>
    public void EditTaskOnChatFinish(long npcid)
    {
        if (Tasks.CurrentShowDialogItem is { user: [var plot, _, var state, ..] } line)
            ClientSendDataMgr.GetSingle().GetTaskSend().OpenDialogUI(line.msId, 0, plot, 0, state, 0);
    }

    private static void Travel(long[]? targets, TaskMoveTarget kind, int map = 0)
    {
        if (targets is [not 0 and var target, ..])
            TaskAutoTraceManager._instance.Alive()?.MoveToTargetPosition(target, kind, map);
    }

    /// <summary>Whoever has opened a page meanwhile isn't disturbed.</summary>
    private bool IsCovered() => Control.HasFullScreenUIActive() || CheckIsFullPanel();
}

public partial class SceneBaseManager
{
    private static partial int TaskOf(int level) => TaskOperation.Single().IntoFubenGetTaskID(level) is var task and not 0 ? task
        : GameLibrary.LevelIsPass(level) ? 0
        : level; // levels on the way to one that is asked for have scenes under their own numbers
}
