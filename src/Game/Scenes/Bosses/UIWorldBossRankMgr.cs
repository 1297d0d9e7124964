namespace Harbour.Game;

/// <summary>Takes the server's messages about who hurt the world boss most.</summary>
public sealed class UIWorldBossRankMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_worldboss_rank_list_ret, MessageID.pve_worldboss_rank_info_ret);
}
