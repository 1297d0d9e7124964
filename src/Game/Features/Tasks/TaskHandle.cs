/*
 * Turns the server's task messages into the state that TaskManager holds, and into dialogues,
 * rewards and guides on the screen. The main task comes in a chain: the packed states are stored
 * first, then the task list is requested, and its answer leads to a request for what the task
 * wants, which arrives as a common notice. Side tasks come as a whole list that replaces the
 * earlier one. The flag hasTaken links a paid reward to the next such list, where a further
 * completed task is claimed. Rewards may wait for the end of a fight, and those close together
 * share one list and one title.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about tasks and dialogues.</summary>
public sealed partial class TaskHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>What a notice tells: what a task wants, or that a guide begins.</summary>
    private const int WhatIsWanted = 2, GuideBegins = 5;

    /// <summary>
    /// TaskListResult reads cells 0 to 9, so a shorter row is refused before any cell is touched.
    /// </summary>
    private const int CellsOfTask = 10;

    /// <summary>Rewards that come so soon after each other are shown as one.</summary>
    private const float Together = 1;

    /// <summary>The player has just taken the reward of a side task.</summary>
    private bool hasTaken;

    /// <summary>
    /// Negative infinity makes the gap before the first reward infinite, so that one starts a new
    /// batch even right after the start.
    /// </summary>
    private float rewardedAt = float.NegativeInfinity;

    /// <summary>What the rewards that are being shown are for.</summary>
    private string? told;

    private static TaskManager Tasks => TaskManager.Single();

    /// <summary>
    /// Binds each message to its handler; a message without a line here reaches none of the methods
    /// below.
    /// </summary>
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_mission_list_ret, TaskListResult);
        RegistHandle(MessageID.common_ask_branch_mission_ret, GetSublineTaskInfo);
        RegistHandle(MessageID.common_ask_branch_mission_reward_ret, SublineRewardTaken);
        RegistHandle(MessageID.common_mission_complete_list_ret, CompleteTaskListResult);
        RegistHandle(MessageID.common_mission_box_info_ret, CommonBoxInfoHandle);
        RegistHandle(MessageID.common_offer_reward_mission_list_ret, RewardMissionList);
        RegistHandle(MessageID.common_ask_daily_mission_ret, static packet => UIActivitiesManager.Instance.DailyHandler(packet.data));
        RegistHandle(MessageID.common_open_mission_dialog_ret, OpenDialogUI);
        RegistHandle(MessageID.common_notice_reward_dialogue_common_ret, CompleteTaskReward);
        RegistHandle(MessageID.common_notice_common_ex_req, TaskCommonResult);
        RegistHandle(MessageID.notify_for_function_unlock_new_id_list_push, GetNewUnlockSystem);
        RegistHandle(MessageID.common_msg_notify, ReceiveSystemChannelInfo);
    }

    /// <summary>The main task. Then the server is asked what it wants.</summary>
    private static bool TaskListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        if (packet.data?.GetValueOrDefault("misinfo") is not Array rows)
            return false;
        // Cleared before the length is checked: an empty list means that there is no main task,
        // while a message without a list leaves the old one in place.
        Tasks.ClearTaskData();
        if (rows.Length == 0)
            return true;
        // Only the first row is read, as the main task.
        if (rows.GetValue(0) is not Array { Length: >= CellsOfTask } row)
        {
            GameDebug.LogError("The main task has too few cells", DebugLevel.Task);
            return false;
        }

        var task = new TaskItem
        {
            taskindex = (int)Cell(row, 0),
            missionid = (int)Cell(row, 1),
            scripid = (int)Cell(row, 2),
            able = bool.TryParse(Json.TextOf(row.GetValue(3)), out var able) && able,
            parm0 = Cell(row, 4),
            parm1 = Cell(row, 5),
            parm2 = Cell(row, 6),
            parm3 = Cell(row, 7),
            npcid = Cell(row, 8),
            parm4 = Cell(row, 9),
        };
        // Id 0 stands for no main task, and Cell also gives 0 for a cell that isn't a number. The
        // side tasks are then requested right away.
        if (task.missionid == 0)
        {
            MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
            return false;
        }

        task.tasknode = Tables.Row<TaskDataNode>(task.missionid);
        // Relies on the packed states that CompleteTaskListResult has stored. Task 510 is 9 places
        // after the first, 501, so its state lies in word 1, at bits 4 to 7.
        task.taskProgress = Tasks.StateOf(task.missionid);
        if (task.taskProgress == TaskProgress.Complete && Tasks.CurrentShowDialogItem?.msId == task.missionid)
            Tasks.CurrentTaskItem = task;
        Tasks.ModifeTask(task);
        // ModifeTask makes only a task with taskindex 0 the main one and files others as branches,
        // so MainTask can still be null here.
        if (TaskManager.MainTask is { } main)
            ClientSendDataMgr.GetSingle().GetTaskSend().SendReqTaskInfo(C2SMessageType.Active, main.missionid, main.scripid);
        return true;
    }

    /// <summary>How far all tasks of the story are. Then the server is asked for the one that is on.</summary>
    private static bool CompleteTaskListResult(CReadPacket packet)
    {
        if (Succeeded(packet))
        {
            // A failed answer keeps the earlier states, yet the task list is requested all the
            // same.
            Tasks.taskstate.Clear();
            // The count before each insertion serves as the key, so the words are numbered 0, 1, 2
            // in the order of the array, as StateOf expects.
            foreach (var word in AscertainUtil.TryGetIntArr(packet.data, "mState", []) ?? [])
                Tasks.taskstate[Tasks.taskstate.Count] = word;
        }

        // Sent only after the words are stored, because the handler of the answer looks up the
        // main task's state in them.
        MessageController.Instance.Send(MessageID.common_mission_list_req, C2SMessageType.ActiveWait);
        return true;
    }

    private bool GetSublineTaskInfo(CReadPacket packet)
    {
        if (!Succeeded(packet) || !packet.data!.TryGetValue("info", out var info))
            return false;
        // All three collections describe the same side tasks and are rebuilt together, so nothing
        // from the earlier list survives.
        TaskManager.allSublineTask.Clear();
        TaskManager.BranchList.Clear();
        TaskManager.BranchTaskList.Clear();
        foreach (var entry in info as JsonMap[] ?? [])
        {
            var task = new TaskItem
            {
                type = TaskClass.Branch,
                taskid = AscertainUtil.TryGetInt(entry, "id", 0),
                taskindex = AscertainUtil.TryGetInt(entry, "tp", 0),
                overCount = AscertainUtil.TryGetInt(entry, "cnt", 0),
                currState = AscertainUtil.TryGetInt(entry, "stt", 0),
                orderIndex = AscertainUtil.TryGetInt(entry, "odr", 0),
            };
            // An entry with id 0 ends the reading: the entries before it stay filed, those after
            // it are ignored, and the bounty tasks are requested instead.
            if (task.taskid == 0)
            {
                MessageController.Instance.Send(MessageID.common_ask_offer_reward_mission_req, C2SMessageType.Active);
                return false;
            }

            task.sublineNode = Tables.Row<SublineNode>(task.taskid);
            task.taskProgress = (TaskProgress)task.currState;
            // With a repeated id the first entry wins. Skipping the rest of the loop keeps the two
            // lists in step with the map.
            if (!TaskManager.BranchList.TryAdd(task.taskid, task))
                continue;
            TaskManager.allSublineTask.Add(task);
            TaskManager.BranchTaskList.Add(new TaskData { taskState = task.taskProgress, taskType = TaskClass.Branch, taskItem = task });
        }

        // One press takes the rewards of all that are done.
        if (hasTaken && TaskManager.BranchTaskList.Find(static task => task.taskState == TaskProgress.Complete) is { } next)
            ClientSendDataMgr.GetSingle().GetTaskSend().SendReceiveSublineReward(next);
        // Reset so that an ordinary list claims nothing. Each claim that succeeds sets it again in
        // SublineRewardTaken, so three completed tasks are claimed one after another, over three
        // lists.
        hasTaken = false;
        return true;
    }

    /// <summary>The reward of a side task was paid: a new list of them follows.</summary>
    private bool SublineRewardTaken(CReadPacket packet)
    {
        // A refused claim clears the flag, which ends the run of claims.
        hasTaken = Succeeded(packet);
        return hasTaken;
    }

    /// <summary>The day's points and boxes, packed into one word.</summary>
    private static bool CommonBoxInfoHandle(CReadPacket packet)
    {
        // An empty array or a first word of 0 leaves the day's values as they were.
        if (!Succeeded(packet) || AscertainUtil.TryGetIntArr(packet.data, "mState", []) is not [not 0 and var word, ..])
            return true;
        var day = EveryTaskModel.Instance;
        // Each box has four bits and the points have eight. The word 0x03C00210 gives box 1 state
        // 1, box 2 state 2, boxes 3 and 4 state 0, and 0x3C, which is 60 points.
        day.box1State = TaskManager.GetBitValue(word, 4, 4);
        day.box2State = TaskManager.GetBitValue(word, 8, 4);
        day.box3State = TaskManager.GetBitValue(word, 12, 4);
        day.box4State = TaskManager.GetBitValue(word, 16, 4);
        day.ActiveIndex = TaskManager.GetBitValue(word, 20, 8);
        return true;
    }

    private static bool RewardMissionList(CReadPacket packet) =>
        Succeeded(packet) && UIActivitiesManager.Instance.RewardListHandler(packet.data);

    /// <summary>Somebody says the next line, or offers a task. The hero goes back to them if need be.</summary>
    private static bool OpenDialogUI(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        var plot = packet.GetInt("plotId");
        var task = packet.GetInt("taskId");
        var step = new DialogItem { msId = task, scrId = task, user = [plot, packet.GetInt("taskState"), packet.GetInt("dlgState")] };
        // A plot id chooses a line of talk from its table; with 0 the task's own row supplies
        // title, text and person. If the row is missing, the step shown before stays current.
        if (plot != 0)
        {
            if (Tables.Row<PlotLinesNode>(plot) is not { } line)
            {
                GameDebug.LogError("PlotLines表中没有对应的键,键为:" + plot, DebugLevel.Task);
                return false;
            }

            (step.disc, step.isLast, step.modelType) = (line.Content, line.nextplot == 0, line.speakerType);
            (step.acts, step.holds) = (line.acts, line.holds);
            // A speaker id that isn't a number becomes 0, for a line that belongs to no numbered
            // person.
            step.npcId = long.TryParse(line.speakerID, out var speaker) ? speaker : 0;
        }
        else
        {
            if (Tables.Row<TaskDataNode>(task) is not { } row)
            {
                GameDebug.LogError("TaskDataNode表中没有对应的键,键为:" + task, DebugLevel.Task);
                return false;
            }

            (step.title, step.disc, step.npcId) = (row.taskname, row.taskinfo, row.opt1);
        }

        // Stored before anybody moves or talks. TaskListResult later compares its msId with the
        // main task to recognise the one being talked about.
        Tasks.CurrentShowDialogItem = step;
        // With no person set for the current task, the step is only stored, and the hero stays
        // where they are.
        if (TaskOperation.Single() is { currentTaskNpcID: not 0 } way)
        {
            if (plot != 0 && Company.IsTalking && Tasks.npcid == way.currentTaskNpcID)
                way.OpenChatDialog(way.currentTaskNpcID); // they stand there and talk: a way to it would turn them round
            else
                way.MoveToNpc(way.currentTaskNpcID, plot != 0 ? TaskOperation.MoveToNpcType.OpenChatDialog : TaskOperation.MoveToNpcType.OpenTaskList);
        }

        return true;
    }

    private bool CompleteTaskReward(CReadPacket packet)
    {
        if (packet.data?.GetValueOrDefault("rwdData") is not JsonMap[] things)
            return false;
        // The id is taken now and passed along, so that a delayed showing can tell whether the
        // same player is still there.
        TellAtHome(packet.data, things, playerData.GetInstance().selfData.playerId);
        return true;
    }

    /// <summary>What the story gives during a fight is shown at home: the victory comes first.</summary>
    private void TellAtHome(JsonMap data, JsonMap[] things, long reader)
    {
        if (reader != playerData.GetInstance().selfData.playerId)
            return; // somebody else plays now
        // Only rewards of a task wait, and only while a scene is alive that isn't one of the town
        // kind. The check is repeated after each delay until the player is back, and Together
        // serves as that delay too.
        if (AscertainUtil.TryGetInt(data, "taskId", 0) != 0 && SceneBaseManager.instance.Alive() is { } && !GameLibrary.IsMajorOrYwScene())
            CoroutineUtil.Instance.WaitTime(Together, true, () => TellAtHome(data, things, reader));
        else
            ShowReward(data, things);
    }

    private void ShowReward(JsonMap data, JsonMap[] things)
    {
        // The gap is measured from the latest reward, not from the first of the batch. Rewards at
        // 10.0, 10.8 and 11.5 therefore form one batch, although the last comes 1.5 after the
        // first.
        var isFirst = Time.RealSeconds - rewardedAt > Together;
        if (isFirst)
            Tasks.itemlist.Clear();
        rewardedAt = Time.RealSeconds;
        told = WhatWasDone(AscertainUtil.TryGetInt(data, "taskId", 0)) ?? (isFirst ? null : told); // what comes along with the story's reward doesn't take its words
        foreach (var thing in things)
        {
            var (id, count) = (AscertainUtil.TryGetLong(thing, "id", 0), AscertainUtil.TryGetInt(thing, "num", 0));
            // Equal ids are added up: 5 and then 3 of one thing show as a single stack of 8. An
            // entry without an id isn't added.
            if (Tasks.itemlist.Find(earlier => earlier.Id == id) is { } same)
                same.Count += count;
            else if (id != 0)
                Tasks.itemlist.Add(new ItemData(id) { Count = count });
        }

        // A living effect panel shows the batch under its title; otherwise the reward panel is
        // opened. An empty batch shows nothing.
        if (Tasks.itemlist.Count > 0 && UITaskEffectPanel.instance.Alive() is { } panel)
            panel.ShowTaskEffect(TaskEffectType.SucceedTask, told);
        else if (Tasks.itemlist.Count > 0)
            Control.ShowGUI(UIPanelID.UITaskRewardPanel);

        // In the first hours nobody has to ask for what side tasks have earned meanwhile: it comes along.
        if (isFirst && UI_Setting.IsQuiet)
        {
            // Set before the request, so that the list in the answer claims a completed side task
            // as if the player had just taken one. Only the first reward of a batch asks, which
            // keeps the ones merged into it from asking again.
            hasTaken = true;
            MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
        }
    }

    /// <summary>What the task is called; nothing for what isn't the story's.</summary>
    private static string? WhatWasDone(int task) => Tables.Row<TaskDataNode>(task)?.taskname;

    private static bool TaskCommonResult(CReadPacket packet)
    {
        // A non-zero result carries nothing to apply. Otherwise opt2 tells the kind of notice, and
        // kinds not listed below are ignored.
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            return true;
        switch (AscertainUtil.TryGetInt(packet.data, "opt2", 0))
        {
            case WhatIsWanted:
                Want(packet);
                break;
            case GuideBegins:
                BeginGuide(packet.GetInt("opt3"), packet.GetInt("opt4"), packet.GetInt("opt5"));
                break;
        }

        return true;
    }

    private static void Want(CReadPacket packet)
    {
        // The packet's values are the fallback: opt4 and opt5 are the first target and its count,
        // opt6 and opt7 the second.
        var wanted = new FubenTaskData
        {
            opt1 = AscertainUtil.TryGetInt(packet.data, "opt1", 0),
            taskType = WhatIsWanted,
            taskId = AscertainUtil.TryGetInt(packet.data, "opt3", 0),
            opt4 = AscertainUtil.TryGetLong(packet.data, "opt4", 0),
            opt5 = AscertainUtil.TryGetInt(packet.data, "opt5", 0),
            opt6 = AscertainUtil.TryGetLong(packet.data, "opt6", 0),
            opt7 = AscertainUtil.TryGetInt(packet.data, "opt7", 0),
        };
        // A task without a row, or of a kind for which WantedOf has no map, is dropped.
        if (Tables.Row<TaskDataNode>(wanted.taskId) is not { } row
            || Tasks.WantedOf(row.requiretype) is not { } kind)
            return;
        // The table's places go before the packet, each pair for itself. A task with one usable
        // place takes its first pair from the table and keeps the second as the server sent it.
        var (places, counts) = row.Places;
        (wanted.opt4, wanted.opt5) = TargetAt(places, counts, 0) ?? (wanted.opt4, wanted.opt5);
        (wanted.opt6, wanted.opt7) = TargetAt(places, counts, 1) ?? (wanted.opt6, wanted.opt7);
        // Setting by task id replaces an earlier want, so a repeated notice doesn't pile up.
        kind[wanted.taskId] = wanted;
        // Some kinds, such as Level and UseItem, have wants but no counts, and end here.
        if (Tasks.CountsOf(row.requiretype) is not { } done || TaskManager.MainTask is not { } main)
            return;
        // Another task may have wanted the same before: only this one's count is true.
        if (wanted.opt4 != 0)
            done[wanted.opt4] = (int)main.parm1;
        // parm1 belongs to the first target and parm2 to the second; both were read from the main
        // task's row in TaskListResult. A target of 0 is unused and gets no count.
        if (wanted.opt6 != 0)
            done[wanted.opt6] = (int)main.parm2;
    }

    /// <summary>What lies at one of the task's places, and how often it is wanted.</summary>
    private static (long Thing, long Count)? TargetAt(long[]? places, int[]? counts, int at) =>
        at < places?.Length && Tables.Row<CollectNode>(places[at]) is { collectid: { Length: > 0 } things }
            ? (things[0, 0], counts?.ElementAtOrDefault(at) ?? 0)
            : null;

    private static void BeginGuide(int word, int bit, int guide)
    {
        var own = playerData.GetInstance().guideData;
        // A guide begins only when its function's bit is open, and a repeated notice for the
        // current guide changes nothing.
        if (!FunctionOpenMng.GetInstance().GetIndexbypos(word, bit) || own.uId == guide)
            return;
        var sender = ClientSendDataMgr.GetSingle().GetGuideSend();
        // The running guide is ended while guideData still holds its id; the new id is written
        // only afterwards.
        if (own.uId != 0)
            sender.SendGuidStep(CGuideSend.End);
        own.uId = guide;
        // The new id is kept in either case, but the server is asked only about a guide that has
        // started and isn't over.
        if (GuideManager.CheckuIdIsStart(guide) && !GuideManager.CheckuIdIsOver(guide))
            sender.SendGuidAskEvent();
    }

    /// <summary>
    /// Anything that can't be read as a number becomes 0, so callers can't tell it from a real 0.
    /// </summary>
    private static long Cell(Array row, int at) => Json.TryNumber<long>(row.GetValue(at), out var number) ? number : 0;
}
