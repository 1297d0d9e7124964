/*
 * Turns three server replies into the next step on the client: the welfare pages open, the good is
 * bought once its diamonds are there, or a checked product goes on to payment. An error code ends
 * the step with a tip.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the sovereign's welfare.</summary>
public sealed class SovereignWelfareHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_recharge_extrame_state_ret, OpenPages);
        RegistHandle(MessageID.server_open_recharge_checking_ret, OnProductChecked);
        RegistHandle(MessageID.common_ticket_to_diamond_ret, OnDiamondsExchanged);
    }

    private static bool OpenPages(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var states = new JsonMap();
        // Each page's state is kept under its id, and a page without a state counts as 1. When an
        // id comes twice, the later one wins.
        foreach (var page in TopUpPage.Maps(packet.data!, "data"))
            states[AscertainUtil.TryGetString(page, "id", "")] = AscertainUtil.TryGetInt(page, "state", 1);
        CityWays.Open(UIPanelID.SovereignWelfarePanel, states);
        return true;
    }

    /// <summary>Now there are enough diamonds for the good.</summary>
    private static bool OnDiamondsExchanged(CReadPacket packet)
    {
        if (packet.GetInt("ret") is not 0 and var code)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        Control.Tip(102239);
        // A shopId of 0, or none, means a plain exchange: nothing is bought after it.
        if (packet.GetInt("shopId") is not 0 and var good)
            ClientSendDataMgr.GetSingle().GetCShopSend().ShopBuy(good, 1);
        return true;
    }

    /// <summary>The product that the player wants can be had: now it is their turn to say yes.</summary>
    private static bool OnProductChecked(CReadPacket packet)
    {
        var code = packet.GetInt("ret");
        if (code != 0)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        // Only the product still selected in FerrowUtil goes on, so a late answer about another
        // one buys nothing. The check is switched off here, as this is its answer.
        if (packet.GetInt("productId") == FerrowUtil.id)
            FerrowUtil.Buy(FerrowUtil.id, FerrowUtil.RMBNum, FerrowUtil.diamandNum, FerrowUtil.des, isNeedCheck: false);
        return true;
    }
}
