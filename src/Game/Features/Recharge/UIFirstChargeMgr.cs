namespace Harbour.Game;

/// <summary>Takes the server's messages about the gift for the first purchase.</summary>
public sealed class UIFirstChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>The city's button shows as soon as there is a panel.</summary>
    public static bool IsBuilt => false;

    public void ShowChargePanel() => CityWays.TellNotOpen("UIFirstChargeMgr.ShowChargePanel");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_draw_first_rechange_box_ret);
}
