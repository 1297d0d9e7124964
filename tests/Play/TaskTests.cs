/*
 * Plays the client's main, side and daily tasks against a server whose state the tests change
 * directly through Server.Do. Begin and a Play script open a session; after that a test sends a
 * request, lets Host.Run give the reply time to arrive, and reads the result from the client's
 * singletons. The main story goes through Do, which talks to a person until the task is accepted,
 * calls Work until it is complete, and talks again until it is rewarded. Reading client state
 * straight after sending, without running the host, would show the old state.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using TaskKind = Harbour.Game.TaskKind;

namespace Harbour.Play.Tests;

/// <summary>Tasks between the game and its server.</summary>
public sealed class TaskTests : Journey
{
    /// <summary>
    /// Ids start at 501, so the expected story is Enumerable.Range(501, 624 - 500), which is the
    /// 124 ids from 501 to 624.
    /// </summary>
    private const int LastTask = 624;

    private static TaskManager Tasks => TaskManager.Single();

    private static CTaskSend Sender => ClientSendDataMgr.GetSingle().GetTaskSend();

    private static long Player => playerData.GetInstance().selfData.playerId;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    [Fact]
    public void The_whole_story_can_be_done_task_by_task()
    {
        Begin();
        Play(Newcomer);
        Server.Do(Player, static turn => turn.Of<Belongings>().Level = 80);
        // Without this wait the loop below could meet a null MainTask before the first task has
        // arrived, and end at once with an empty list.
        Assert.True(Host.RunUntil(static () => TaskManager.MainTask != null, 5));
        var done = new List<int>();
        while (TaskManager.MainTask is { } task)
        {
            // Stops the loop if a rewarded task comes back as the main task; otherwise it could go
            // round for ever.
            Assert.DoesNotContain(task.missionid, done);
            Do(task);
            done.Add(task.missionid);
        }

        // Compares order as well as content, so a skipped id, a swapped pair or a story that ends
        // early fails here.
        Assert.Equal(Enumerable.Range(501, LastTask - 500), done);
    }

    [Fact]
    public void Side_tasks_follow_victories_and_are_paid_once_also_after_a_restart()
    {
        Begin();
        Play(Newcomer);
        AskForSideTasks();
        Assert.Empty(TaskManager.allSublineTask);

        // Before this the list was empty; with main task 502 accepted on the server, the same
        // request brings exactly side task 10101.
        Server.Do(Player, static turn => (turn.Of<Errand>().Task, turn.Of<Errand>().IsAccepted) = (502, true));
        AskForSideTasks();
        Assert.Equal([10101], TaskManager.BranchList.Keys);
        // The victory is counted on the server and the session ends without another request, so
        // the next session has to learn of the completion from what the server kept.
        Server.Do(Player, static turn => turn.Of<Deeds>()[Deeds.Victories]++);
        End();

        Begin();
        Play(Return);
        // Until the list has arrived the lookup gives null, which doesn't equal Complete, so the
        // wait simply goes on.
        Assert.True(Host.RunUntil(static () => TaskManager.BranchList.GetValueOrDefault(10101)?.taskProgress == TaskProgress.Complete, 5));
        var first = TaskManager.BranchTaskList.Find(static task => task.taskItem!.taskid == 10101);
        var before = Gold;
        // Both requests leave before the host runs again, so the second can't depend on the client
        // having seen the first one's reply. The gold check below allows for one payment only.
        Sender.SendReceiveSublineReward(first);
        Sender.SendReceiveSublineReward(first);
        Host.Run(0.2f);
        Assert.DoesNotContain(10101, TaskManager.BranchList.Keys);
        Assert.Equal(before + TaskManager.Single().GetItemList(10101)!.Sum(static thing => thing.Gold), Gold);
    }

    [Fact]
    public void Every_side_task_that_is_offered_can_be_done()
    {
        Begin();
        Play(Newcomer);
        Server.Do(Player, static turn =>
        {
            (turn.Of<Belongings>().Level, turn.Of<Errand>().Task) = (80, 600);
            turn.Ledger.Give([[107001000, 1], [107001400, 1], [107001500, 1], [107002700, 1], [107001100, 1], [106001000, 40]]);
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                hero.Level = 20;
        });
        var done = new HashSet<int>();
        // Each round adds 4 to the deeds 1 to 59, so by the end each has grown by 160. Rewards are
        // taken between rounds so that tasks which follow others get their turn to be offered.
        for (var round = 0; round < 40; round++)
        {
            Server.Do(Player, static turn =>
            {
                for (var deed = 1; deed < 60; deed++)
                    turn.Of<Deeds>()[deed] += 4;
            });
            AskForSideTasks();
            // Works on a copy, because taking a reward and running the host can change
            // BranchTaskList during the loop.
            foreach (var task in TaskManager.BranchTaskList.ToArray())
            {
                // What was only just offered is done by the next round.
                if (task.taskState != TaskProgress.Complete)
                    continue;
                done.Add(task.taskItem!.taskid);
                Sender.SendReceiveSublineReward(task);
                Host.Run(0.05f);
            }
        }

        AskForSideTasks();
        // With everything rewarded, a last request must bring nothing. The count after it keeps
        // the test from passing merely because hardly anything was offered; done is a set, so an
        // id counts once.
        Assert.Empty(TaskManager.allSublineTask);
        Assert.True(done.Count >= 25, $"Only {done.Count} side tasks were offered");
    }

    [Fact]
    public void One_press_takes_the_rewards_of_all_side_tasks_that_are_done()
    {
        Begin();
        Play(Newcomer);
        Server.Do(Player, static turn => (turn.Of<Belongings>().Level, turn.Of<Errand>().Task) = (80, 600));
        // No reward is taken during these three rounds, so finished tasks pile up; the test needs
        // more than one of them to mean anything.
        for (var round = 0; round < 3; round++)
        {
            Server.Do(Player, static turn =>
            {
                for (var deed = 1; deed < 60; deed++)
                    turn.Of<Deeds>()[deed] += 4;
            });
            AskForSideTasks();
        }

        var done = TaskManager.BranchTaskList.FindAll(static task => task.taskState == TaskProgress.Complete);
        Assert.True(done.Count > 1);
        // Only the first finished task is named in the request, yet afterwards no task in the list
        // may still be Complete.
        Sender.SendReceiveSublineReward(done[0]);
        Host.Run(0.5f);
        Assert.DoesNotContain(TaskManager.BranchTaskList, static task => task.taskState == TaskProgress.Complete);
    }

    [Fact]
    public void A_days_task_brings_points_and_points_open_a_box_each_once()
    {
        const int Practice = 23, NextPage = 28;
        Begin();
        Play(Newcomer);
        // These two deed counts are what make exactly the tasks 23 and 28 complete in the list
        // requested next.
        Server.Do(Player, static turn => (turn.Of<Deeds>()[15], turn.Of<Deeds>()[37]) = (2, 1));
        Sender.RequestDailyList();
        Host.Run(0.2f);
        Assert.Equal([Practice, NextPage], EveryTaskModel.Instance.itemList.Where(static task => task.state == (int)TaskProgress.Complete).Select(static task => task.id));

        var asking = ClientSendDataMgr.GetSingle().GetEveryDailyTaskSend();
        // The box is asked for before there are any points and must stay at state 0. The task is
        // then claimed twice in a row and must bring 15 points, not 30.
        asking.EveryDailyRequest(0, 2, 20);
        asking.EveryDailyRequest(Practice, 1, 0);
        asking.EveryDailyRequest(Practice, 1, 0);
        Host.Run(0.2f);
        Assert.Equal((15, 0), (EveryTaskModel.Instance.ActiveIndex, EveryTaskModel.Instance.box1State));
        // The second task brings the points from 15 to 30, and only now does the first box become
        // Complete.
        asking.EveryDailyRequest(NextPage, 1, 0);
        Host.Run(0.2f);
        Assert.Equal((30, (int)TaskProgress.Complete), (EveryTaskModel.Instance.ActiveIndex, EveryTaskModel.Instance.box1State));
        // Asked for twice before the host runs, the box ends in state Reward and the diamonds
        // stand at 10, so it paid once.
        asking.EveryDailyRequest(0, 2, 20);
        asking.EveryDailyRequest(0, 2, 20);
        Host.Run(0.2f);
        Assert.Equal((int)TaskProgress.Reward, EveryTaskModel.Instance.box1State);
        Assert.Equal(10, playerData.GetInstance().baginfo.diamond);
    }

    private static long Gold => playerData.GetInstance().baginfo.gold;

    /// <summary>
    /// Sending only queues the question as far as a test is concerned; the short run is what lets
    /// the answer reach TaskManager.
    /// </summary>
    private void AskForSideTasks()
    {
        MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
        Host.Run(0.1f);
    }

    /// <summary>From the offer to the reward, as the panels and the hero do it.</summary>
    private void Do(TaskItem task)
    {
        // Kept from the start because MainTask is read anew below and becomes another task once
        // this one is rewarded.
        var (id, row) = (task.missionid, task.tasknode!);
        if (task.taskProgress == TaskProgress.NoAccept)
        {
            TalkUntil(id, TaskProgress.NoAccept);
            Assert.True(Wanted(id), $"Task {id} doesn't say what it wants");
        }

        // A task may need several rounds of Work. Twenty are allowed; if it is still only accepted
        // after that, the assertion names it instead of looping on.
        for (var step = 0; TaskManager.MainTask!.taskProgress == TaskProgress.Accept; step++)
        {
            Assert.True(step < 20, $"Task {id} can't be done");
            Work(row);
            Host.Run(0.1f);
            // Work for a Level task only writes stars on the server, so the client has to ask for
            // its tasks to see the progress.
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
        // Checks only that a way can be found; the walk is stopped at once and the conversation is
        // opened by a message.
        Assert.True(TaskAutoTraceManager._instance!.MoveToTargetPosition(task.npcid, TaskMoveTarget.MoveToNpc, 0), $"There is no way to {task.npcid}");
        TaskAutoTraceManager._instance.StopTaskAutoFindWay();
        // Both talks of a task carry the same id, so a dialogue left from accepting it would
        // satisfy the wait below before the closing talk had begun.
        Tasks.CurrentShowDialogItem = null;
        Sender.ClickNpc(task.npcid, id, 0, 0);
        Assert.True(Host.RunUntil(() => Tasks.CurrentShowDialogItem?.msId == id, 5), $"Nobody speaks about task {id}");
        // Each pass finishes one line. The loop ends when the task changes state, for instance
        // from NoAccept to Accept, or when another task or none takes its place; twenty lines are
        // the limit.
        for (var line = 0; line < 20 && TaskManager.MainTask is { } now && now.missionid == id && now.taskProgress == state; line++)
        {
            TaskOperation.Single().EditTaskOnChatFinish(task.npcid);
            Host.Run(0.1f);
        }

        Assert.False(TaskManager.MainTask is { } still && still.missionid == id && still.taskProgress == state, $"The talk about task {id} doesn't end");
    }

    /// <summary>
    /// True at once unless the main task is accepted and is no Talk task. Otherwise it waits for
    /// the entry that Work later looks up by the same id, which would throw if it were missing.
    /// </summary>
    private bool Wanted(int id) => TaskManager.MainTask is not { taskProgress: TaskProgress.Accept, tasknode: { requiretype: not TaskKind.Talk } row }
        || Host.RunUntil(() => Tasks.WantedOf(row.requiretype)!.ContainsKey(id), 5);

    /// <summary>Does once what the task asks for.</summary>
    private void Work(TaskDataNode row)
    {
        var wanted = Tasks.WantedOf(row.requiretype)![row.taskid];
        switch (row.requiretype)
        {
            case TaskKind.Level:
                // The wanted level must lie between 101 and the task's own opt1; it is then used
                // as the key for the stars, and a single star is enough.
                Assert.InRange(wanted.opt5, 101, row.opt1);
                Server.Do(Player, turn => turn.Of<Harbour.Server.Progress>().Stars[(int)wanted.opt5] = [1, 0, 0]);
                break;
            case TaskKind.Gather:
                WorkAt(turn => FindPlace.Where(turn.Tables, wanted.opt4).MapId);
                Sender.SendCompleteGatherTask(C2SMessageType.Active, row.taskid, wanted.opt4, 1, 0);
                break;
            case TaskKind.Kill:
                Server.Do(Player, turn => MainTasks.Calm(turn, wanted.opt4));
                break;
            case TaskKind.UseItem:
                WorkAt(_ => DatasManager.Instance.GetData<PB_Datas.NpcData>(row.finishnpc)!.mapid);
                Sender.ClickNpc(row.finishnpc, row.taskid, 0, 0);
                break;
            default:
                // The first place id serves twice: it decides the map the player is put on, and it
                // is sent as the place where the event happened.
                WorkAt(turn => FindPlace.Of(turn.Tables, row.Places.Ids![0]).MapId);
                Sender.Send_common_ask_trunk_mission_event_req(row.taskid, row.requiretype, 1, row.Places.Ids![0]);
                break;
        }
    }

    /// <summary>The player is on a map for as long as something takes there that is done by hand.</summary>
    private void WorkAt(Func<Turn, int> map)
    {
        // The map is worked out inside the turn, so a caller can read the server's tables for it.
        // The run has to come before the caller's message, as the time on the map must already
        // have passed.
        Server.Do(Player, turn => turn.Of<Role>().Map = map(turn));
        Host.Run(2);
    }

    /// <summary>As the town does when the player comes back to it.</summary>
    private void Ask()
    {
        Sender.GetTaskListComplete(C2SMessageType.Active);
        Host.Run(0.1f);
    }
}
