namespace Harbour.Game;

/// <summary>Asks the server about tasks and dialogues.</summary>
public sealed class CTaskSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void RequestDailyList() => NormalSend(MessageID.common_ask_daily_mission_req, C2SMessageType.ActiveWait);

    /// <summary>The hero stands before somebody: what do they say?</summary>
    /// <param name="type">2 when a bounty's letter was handed over.</param>
    public void ClickNpc(long npcId, int paramFirst, long paramSecond, int type) => PackNormalKvpAndSend(
        MessageID.common_click_npc_req,
        new JsonMap { ["npcId"] = npcId, ["paramFirst"] = paramFirst, ["paramSecond"] = paramSecond, ["arg1"] = type },
        C2SMessageType.ActiveWait);

    /// <summary>A line was read. With a second parameter of 1 the others are skipped.</summary>
    public void OpenDialogUI(int scriptId, int PlayerSelect, int paramFirst, int paramSecond, int thrdPram, int fourParm) => PackNormalKvpAndSend(
        MessageID.common_open_mission_dialog_req,
        new JsonMap
        {
            ["scriptId"] = scriptId,
            ["taskId"] = TaskManager.Single().CurrentShowDialogItem?.msId ?? 0,
            ["PlayerSelect"] = PlayerSelect,
            ["paramFirst"] = paramFirst,
            ["paramSecond"] = paramSecond,
            ["thrdPram"] = thrdPram,
            ["fourParm"] = fourParm,
        },
        C2SMessageType.ActiveWait);

    public void GetTaskList(C2SMessageType type) => NormalSend(MessageID.common_mission_list_req, type);

    public void GetTaskListComplete(C2SMessageType type) => NormalSend(MessageID.common_mission_complete_list_req, type);

    public void SendTaskSkillMonster(C2SMessageType type, int taskId, long monsterId, long allCount) => PackNormalKvpAndSend(
        MessageID.common_mission_killmonster_complete_req,
        new JsonMap { ["missionId"] = taskId, ["monsterId"] = monsterId, ["allCount"] = allCount }, type);

    public void SendCompleteCopyTask(C2SMessageType type, int taskId, long dungeonId, int result) => PackNormalKvpAndSend(
        MessageID.common_mission_dungeon_complete_req,
        new JsonMap { ["missionId"] = taskId, ["dungeonId"] = dungeonId, ["result"] = result }, type);

    /// <summary>Something was gathered.</summary>
    /// <param name="taskType">0 for the main task; 1 for a bounty, whose place in the list stands for the task.</param>
    public void SendCompleteGatherTask(C2SMessageType type, int taskId, long itemId, long allCount, int taskType) => PackNormalKvpAndSend(
        MessageID.common_mission_collect_complete_req,
        new JsonMap { ["missionId"] = taskId, ["itemId"] = itemId, ["allCount"] = allCount, ["arg1"] = taskType }, type);

    /// <summary>What does the task want next?</summary>
    public void SendReqTaskInfo(C2SMessageType type, int taskId, int scid) =>
        PackNormalKvpAndSend(MessageID.s_Req_Taskinfo_req, new JsonMap { ["arg1"] = taskId, ["arg2"] = scid }, type);

    /// <summary>The hero stands where a thing is to be used.</summary>
    public void SendIsShowItem(C2SMessageType type, int taskId, float posX, float posZ, int taskType) => PackNormalKvpAndSend(
        MessageID.common_mission_move_complete_req,
        new JsonMap { ["missionId"] = taskId, ["posX"] = posX, ["posZ"] = posZ, ["arg1"] = taskType }, type);

    public void common_mission_box_info_req() => NormalSend(MessageID.common_mission_box_info_req, C2SMessageType.ActiveWait);

    /// <param name="taskId">The bounty's place in the list.</param>
    /// <param name="type">1 takes it, 2 gives it up, 3 pays for its end, 4 hands it in.</param>
    public void common_offer_reward_mission_operation_req(int taskId, int type) => PackNormalKvpAndSend(
        MessageID.common_offer_reward_mission_operation_req, new JsonMap { ["arg1"] = taskId, ["arg2"] = type }, C2SMessageType.ActiveWait);

    public void common_offer_reward_mission_new_list_req() =>
        NormalSend(MessageID.common_offer_reward_mission_new_list_req, C2SMessageType.ActiveWait);

    /// <summary>Takes a side task's reward; for one that isn't done, the player doesn't want to be led.</summary>
    public void SendReceiveSublineReward(TaskData? da)
    {
        if (da?.taskItem is { } task)
            PackNormalKvpAndSend(MessageID.common_ask_branch_mission_reward_req, new JsonMap { ["arg1"] = task.taskid }, C2SMessageType.ActiveWait);
    }

    /// <summary>Something of the task was mended, dug up and the like.</summary>
    public void Send_common_ask_trunk_mission_event_req(int misnId, byte eventType, int eventParam2, long eventParam1) => PackNormalKvpAndSend(
        MessageID.common_ask_trunk_mission_event_req,
        new JsonMap { ["misnId"] = misnId, ["eventType"] = (int)eventType, ["eventParam2"] = eventParam2, ["eventParam1"] = eventParam1 },
        C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CTaskSend GetTaskSend() => Of<CTaskSend>();
}
