namespace Harbour.Game;

/// <summary>Takes the server's messages about finished purchases and VIP gifts.</summary>
public sealed class UIChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>The server had finished the purchase before.</summary>
    private const int FinishedBefore = -30009;

    /// <summary>The city's button shows as soon as there is a panel.</summary>
    public static bool IsBuilt => false;

    /// <summary>Opens the shop for real money on a page.</summary>
    public static void ShowChargePanel(OpenChargePanelType type, int vipLevel) => CityWays.TellNotOpen("UIChargeMgr.ShowChargePanel");

    public override void RegistAllHandle()
    {
        RegistNotBuilt(MessageID.common_draw_vip_gift_ret);
        RegistHandle(MessageID.common_start_rechange_ret, Succeeded);
        RegistHandle(MessageID.common_rechange_finished_ret, ReceiveVIPData);
    }

    /// <summary>A purchase is finished. What it holds has come by itself; this tells what else it changes.</summary>
    private static bool ReceiveVIPData(CReadPacket packet)
    {
        var code = AscertainUtil.TryGetInt(packet.data, "ret", 0);
        if (code is not (0 or FinishedBefore))
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        var role = playerData.GetInstance().selfData;
        role.monthCard = AscertainUtil.TryGetInt(packet.data, "month_expire_time", role.monthCard);
        role.foreverCard = AscertainUtil.TryGetInt(packet.data, "foreverCard", role.foreverCard);
        role.fRecharge = AscertainUtil.TryGetInt(packet.data, "fRecharge", role.fRecharge);
        CLoginHandle.TakeCounts(packet, "rechargeList", role.chargeItemInfo);
        return true;
    }
}
