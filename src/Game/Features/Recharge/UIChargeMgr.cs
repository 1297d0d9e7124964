namespace Harbour.Game;

/// <summary>Takes the server's messages about finished purchases and VIP gifts.</summary>
public sealed class UIChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Opens the shop for real money on a page.</summary>
    public static void ShowChargePanel(OpenChargePanelType type, int vipLevel) => CityWays.TellNotOpen("UIChargeMgr.ShowChargePanel");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_rechange_finished_ret, MessageID.common_draw_vip_gift_ret);
}
