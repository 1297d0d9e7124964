namespace Harbour.Game;

/// <summary>Takes the server's messages about the mall.</summary>
public sealed class UIShopMallMsgHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_mall_goods_list_ret, MessageID.common_mall_goods_buy_ret, MessageID.common_mall_goods_give_ret,
        MessageID.common_mall_goods_askfor_ret);
}
