using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Opens the bank, and takes the server's messages about finished purchases and VIP gifts.</summary>
public sealed class UIChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>The server had finished the purchase before.</summary>
    private const int FinishedBefore = -30009;

    private static UIChargePanel? panel;

    /// <summary>The bank, while it is open.</summary>
    public static UIChargePanel? Panel => panel is { IsOpen: true } ? panel : null;

    /// <summary>Opens the shop for real money on a page; for VIP privileges at a level.</summary>
    public static void ShowChargePanel(OpenChargePanelType type, int vipLevel)
    {
        if (!DataDefine.isRecharge || UiRoot.Current is not { Object.ActiveInTree: true } root)
            return;
        panel = Panel ?? new UIChargePanel(root.Object);
        panel.ShowVIPInfo(type, vipLevel);
    }

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_draw_vip_gift_ret, ReceiveGiftBoxData);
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
        role.continueRecharge = AscertainUtil.TryGetInt(packet.data, "continueRecharge", role.continueRecharge);
        if (packet.data?.ContainsKey("rechargeList") == true)
            CLoginHandle.TakeCounts(packet, "rechargeList", role.chargeItemInfo);
        if (packet.data?.ContainsKey("productId") == true)
        {
            Control.Tip(101663);
            AudioController.Instance.PlayUISound("gems", false, true);
        }

        Panel?.Refresh();
        UISovereignWelfarePanel.RefreshOpen();
        UITimeLimitBagPanel.RefreshOpen();
        MonthActivityBase.RefreshOpen();
        return true;
    }

    private static bool ReceiveGiftBoxData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (packet.data!.ContainsKey("vipGiftBox"))
            CLoginHandle.TakeCounts(packet, "vipGiftBox", playerData.GetInstance().selfData.hasReceiveVIPReward);
        Panel?.ReceiveVIPRewardSuccess();
        return true;
    }
}
