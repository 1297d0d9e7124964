/*
 * Passes the message ids of login, role creation, queueing, red points and scene changes to
 * RegistNotBuilt in one call. CHandleMgr finds the class by reflection through its public
 * constructor, so changing that signature would silently leave it out.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about login, entering the game and changing scene.</summary>
public sealed class CLoginHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.sever_kill_client_ret, MessageID.player_enter_scene_ret, MessageID.c_player_leave_scene,
        MessageID.common_arena_rank_mode_ret, MessageID.login_check_account_ret, MessageID.g2c_player_enter_game_ret,
        MessageID.login_create_player_ret, MessageID.login_player_login_ret, MessageID.login_queue_pos_notify,
        MessageID.common_redpoint_timer_ret, MessageID.common_check_hero_redpoint_ret, MessageID.s_player_change_scene,
        MessageID.common_red_flag_label_notify);
}
