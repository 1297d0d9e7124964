/*
 * Names the four messages about unlocking functions and hands them to RegistNotBuilt when
 * RegistAllHandle is called; it keeps no state.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about functions that unlock.</summary>
public sealed class Functionhandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_active_unlock_icon_list_ret, MessageID.player_function_unlock_task_list_ret,
        MessageID.player_function_unlock_task_reward_ret, MessageID.player_function_unlock_task_notify_ret);
}
