namespace Harbour.Game;

/// <summary>Takes the server's messages about friends, their gifts and their fights.</summary>
public sealed class CFriendHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_recommended_friend_list_ret, MessageID.common_player_friend_list_ret,
        MessageID.common_search_friend_ret, MessageID.common_add_friend_ret, MessageID.common_delete_friend_ret,
        MessageID.common_friend_fightrecord_listret, MessageID.common_allow_add_friend_ret,
        MessageID.common_player_friend_operation_notify, MessageID.common_init_friend_fight_ret,
        MessageID.common_friend_fight_settlement_ret, MessageID.common_friend_quick_action_ret,
        MessageID.common_query_player_info_ret, MessageID.common_add_friend_notify, MessageID.common_del_friend_notify,
        MessageID.common_sendjitui_notify, MessageID.common_friend_stranger_ret, MessageID.common_follow_list_ret,
        MessageID.common_follow_msg_list_ret, MessageID.common_follow_ret, MessageID.common_friend_notify_push);
}
