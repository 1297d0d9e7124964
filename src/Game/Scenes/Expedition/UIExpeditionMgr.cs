namespace Harbour.Game;

/// <summary>Takes the server's messages about the expedition.</summary>
public sealed class UIExpeditionMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_eventdungeon_list_ret, MessageID.pve_expedition_info_ret, MessageID.pve_update_current_gate_ret,
        MessageID.pve_expedition_start_ret, MessageID.pve_expedition_finish_ret, MessageID.pve_expedition_box_reward_ret,
        MessageID.pve_expedition_ready_fight_ret, MessageID.pve_expedition_dungeon_info_ret,
        MessageID.pve_expedition_exit_ret, MessageID.expedition_buff_select_ret);
}
