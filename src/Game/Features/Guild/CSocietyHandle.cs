namespace Harbour.Game;

/// <summary>Takes the server's messages about the guild.</summary>
public sealed class CSocietyHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.union_query_uncion_list_ret, MessageID.union_search_someone_ret, MessageID.union_create_someone_ret,
        MessageID.union_disband_someone_ret, MessageID.union_application_join_ret,
        MessageID.id_g2c_player_cancel_apply_response, MessageID.union_query_application_list_ret,
        MessageID.union_apply_list_notify, MessageID.union_approve_application_ret, MessageID.union_exits_someone_ret,
        MessageID.union_kickout_someone_ret, MessageID.union_change_someone_position_ret,
        MessageID.union_query_all_member_ret, MessageID.union_change_some_info_ret, MessageID.union_query_detailed_info_ret,
        MessageID.union_information_changed_notify, MessageID.union_query_journal_list_ret,
        MessageID.union_player_donation_info_ret, MessageID.union_player_donation_ret, MessageID.union_uplevel_info_ret,
        MessageID.union_boss_info_response, MessageID.union_send_redpacket_ret, MessageID.union_query_redpacket_list_ret,
        MessageID.union_get_redpacket_ret, MessageID.union_query_redpacket_info_ret, MessageID.union_redpacket_notify,
        MessageID.union_my_redpacket_info_ret, MessageID.union_alcohol_list_ret, MessageID.union_alcohol_use_ret,
        MessageID.union_query_tree_list_ret, MessageID.union_tree_refresh_ret, MessageID.union_tree_get_ret);
}
