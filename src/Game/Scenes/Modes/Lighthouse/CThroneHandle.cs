namespace Harbour.Game;

/// <summary>Takes the server's messages about the throne fights.</summary>
public sealed class CThroneHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_throne_list_ret, MessageID.pve_init_throne_fight_ret, MessageID.pve_throne_settlement_ret,
        MessageID.pve_draw_throne_reward_ret);
}
