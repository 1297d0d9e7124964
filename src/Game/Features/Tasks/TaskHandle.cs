namespace Harbour.Game;

/// <summary>Takes the server's messages about tasks and dialogues.</summary>
public sealed class TaskHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_open_mission_dialog_ret, MessageID.common_mission_list_ret,
        MessageID.common_mission_complete_list_ret, MessageID.common_notice_reward_dialogue_common_ret,
        MessageID.common_notice_common_ex_req, MessageID.common_mission_box_info_ret,
        MessageID.common_offer_reward_mission_list_ret, MessageID.common_ask_daily_mission_ret,
        MessageID.common_ask_branch_mission_ret, MessageID.common_msg_notify,
        MessageID.notify_for_function_unlock_new_id_list_push);
}
