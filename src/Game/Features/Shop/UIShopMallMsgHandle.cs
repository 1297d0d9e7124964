/*
 * Answers to mall purchases end here: a nonzero code becomes an error tip, and success plays the
 * gem sound and shows a short notice.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the mall.</summary>
public sealed class UIShopMallMsgHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Bought = 101113;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_mall_goods_buy_ret, ReceiveBuyCommodityHandle);
        RegistNotBuilt(MessageID.common_mall_goods_list_ret, MessageID.common_mall_goods_give_ret, MessageID.common_mall_goods_askfor_ret);
    }

    private static bool ReceiveBuyCommodityHandle(CReadPacket packet)
    {
        // The pattern binds code only when ret isn't 0, so a 0 falls through to the notice.
        if (packet.GetInt("ret") is not 0 and var code)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        AudioController.Instance.PlayUISound("gems", false, true);
        Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(Bought)]);
        return true;
    }
}
