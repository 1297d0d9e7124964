namespace Harbour.Game;

/// <summary>Takes the server's messages about finished purchases and VIP gifts.</summary>
public sealed class UIChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_rechange_finished_ret, MessageID.common_draw_vip_gift_ret);
}
