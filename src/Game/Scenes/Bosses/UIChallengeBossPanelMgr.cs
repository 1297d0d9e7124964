namespace Harbour.Game;

/// <summary>Takes the server's messages about the world boss, its health and its fight.</summary>
public sealed class UIChallengeBossPanelMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_query_worldboss_list_ret, MessageID.pve_init_worldboss_fight_ret,
        MessageID.pve_start_worldboss_fight_ret, MessageID.pve_worldboss_sync_hp_ret, MessageID.pve_worldboss_sync_rank_ret,
        MessageID.pve_worldboss_spec_reward_ret);
}
