namespace Harbour.Game;

/// <summary>Takes the server's messages about team battles and their rewards.</summary>
public sealed class CMobaHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_search_moba_list_ret, MessageID.pve_moba_settlement_ret, MessageID.pve_draw_moba_reward_ret,
        MessageID.pve_moba_fight_times_ret);
}
