namespace Harbour.Game;

/// <summary>Takes the server's messages about the gift for the first purchase.</summary>
public sealed class UIFirstChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public void ShowChargePanel() => CityWays.TellNotOpen("UIFirstChargeMgr.ShowChargePanel");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_draw_first_rechange_box_ret);
}
