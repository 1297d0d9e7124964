namespace Harbour.Game;

/// <summary>Takes the server's messages about the shops that refresh.</summary>
public sealed class UIShopPanelMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_shop_goods_list_ret, MessageID.common_buy_shop_goods_ret, MessageID.common_refresh_shop_goods_ret);
}
