using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using TaskKind = Harbour.Game.TaskKind;

namespace Harbour.Play.Tests;

/// <summary>Tasks between the game and its server.</summary>
public sealed class TaskTests : Journey
{
    private const int LastTask = 624;

    private static TaskManager Tasks => TaskManager.Single();

    private static CTaskSend Sender => ClientSendDataMgr.GetSingle().GetTaskSend();

    private static long Player => playerData.GetInstance().selfData.playerId;

    protected override EngineRoom[] MoreRooms => [new PhysicsRoom(), new NavigationRoom(), new AnimationRoom()];

    [Fact]
    public void The_whole_story_can_be_done_task_by_task()
    {
        Begin();
        Play(Newcomer);
        Server.Do(Player, static turn => turn.Of<Belongings>().Level = 80);
        Assert.True(Host.RunUntil(static () => TaskManager.MainTask != null, 5));
        var done = new List<int>();
        while (TaskManager.MainTask is { } task)
        {
            Assert.DoesNotContain(task.missionid, done);
            Do(task);
            done.Add(task.missionid);
        }

        Assert.Equal(Enumerable.Range(501, LastTask - 500), done);
    }

    /// <summary>From the offer to the reward, as the panels and the hero do it.</summary>
    private void Do(TaskItem task)
    {
        var (id, row) = (task.missionid, task.tasknode!);
        if (task.taskProgress == TaskProgress.NoAccept)
        {
            TalkUntil(id, TaskProgress.NoAccept);
            Assert.True(Wanted(id), $"Task {id} doesn't say what it wants");
        }

        for (var step = 0; TaskManager.MainTask!.taskProgress == TaskProgress.Accept; step++)
        {
            Assert.True(step < 20, $"Task {id} can't be done");
            Work(row);
            Host.Run(0.1f);
            if (row.requiretype == TaskKind.Level)
                Ask();
        }

        Assert.Equal(TaskProgress.Complete, TaskManager.MainTask.taskProgress);
        TalkUntil(id, TaskProgress.Complete);
    }

    /// <summary>The hero can be led to the person, who then says all that they have to say.</summary>
    private void TalkUntil(int id, TaskProgress state)
    {
        var task = TaskManager.MainTask!;
        Assert.True(TaskAutoTraceManager._instance!.MoveToTargetPosition(task.npcid, TaskMoveTarget.MoveToNpc, 0), $"There is no way to {task.npcid}");
        TaskAutoTraceManager._instance.StopTaskAutoFindWay();
        Tasks.CurrentShowDialogItem = null;
        Sender.ClickNpc(task.npcid, id, 0, 0);
        Assert.True(Host.RunUntil(() => Tasks.CurrentShowDialogItem?.msId == id, 5), $"Nobody speaks about task {id}");
        for (var line = 0; line < 20 && TaskManager.MainTask is { } now && now.missionid == id && now.taskProgress == state; line++)
        {
            TaskOperation.Single().EditTaskOnChatFinish(task.npcid);
            Host.Run(0.1f);
        }

        Assert.False(TaskManager.MainTask is { } still && still.missionid == id && still.taskProgress == state, $"The talk about task {id} doesn't end");
    }

    private bool Wanted(int id) => TaskManager.MainTask is not { taskProgress: TaskProgress.Accept, tasknode: { requiretype: not TaskKind.Talk } row }
        || Host.RunUntil(() => Tasks.WantedOf(row.requiretype)!.ContainsKey(id), 5);

    /// <summary>Does once what the task asks for.</summary>
    private void Work(TaskDataNode row)
    {
        var wanted = Tasks.WantedOf(row.requiretype)![row.taskid];
        switch (row.requiretype)
        {
            case TaskKind.Level:
                Assert.InRange(wanted.opt5, 101, row.opt1);
                Server.Do(Player, turn => turn.Of<Harbour.Server.Progress>().Stars[(int)wanted.opt5] = [1, 0, 0]);
                break;
            case TaskKind.Gather:
                Sender.SendCompleteGatherTask(C2SMessageType.Active, row.taskid, wanted.opt4, 1, 0);
                break;
            case TaskKind.Kill:
                Sender.SendTaskSkillMonster(C2SMessageType.Active, row.taskid, wanted.opt4, 1);
                break;
            case TaskKind.UseItem:
                Sender.ClickNpc(row.finishnpc, row.taskid, 0, 0);
                break;
            default:
                Sender.Send_common_ask_trunk_mission_event_req(row.taskid, row.requiretype, 1, row.Places.Ids![0]);
                break;
        }
    }

    /// <summary>As the town does when the player comes back to it.</summary>
    private void Ask()
    {
        Sender.GetTaskListComplete(C2SMessageType.Active);
        Host.Run(0.1f);
    }
}
