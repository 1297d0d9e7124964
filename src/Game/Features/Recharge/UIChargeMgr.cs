namespace Harbour.Game;

/// <summary>Takes the server's messages about finished purchases and VIP gifts.</summary>
public sealed class UIChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public static UIChargeMgr Instance => CHandleMgr.GetSingle().m_ChargeMgr;

    /// <summary>Opens the bank on one of its pages.</summary>
    public void ShowChargePanel(OpenChargePanelType openType, int viplevel) => CityWays.TellNotOpen("UIChargeMgr.ShowChargePanel");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_rechange_finished_ret, MessageID.common_draw_vip_gift_ret);
}
