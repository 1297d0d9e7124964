namespace Harbour.Game;

/// <summary>Asks the server about the Corner Shop's counters.</summary>
public sealed class CShopSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    private static int Level => playerData.GetInstance().selfData.level;

    public void RequestGoodsList(int types) => PackNormalKvpAndSend(MessageID.common_shop_goods_list_req,
        new JsonMap { ["arg1"] = types, ["arg2"] = Level }, C2SMessageType.ActiveWait);

    public void ShopBuy(long itemId, int index) => PackNormalKvpAndSend(MessageID.common_buy_shop_goods_req,
        new JsonMap { ["arg1"] = index, ["arg2"] = itemId }, C2SMessageType.ActiveWait);

    /// <summary>Asks for new goods, for a price; for 0 when their time has come.</summary>
    public void RefreshGoodsList(int types, int count, int money) => PackNormalKvpAndSend(MessageID.common_refresh_shop_goods_req,
        new JsonMap { ["v"] = money, ["arg1"] = types, ["arg2"] = Level, ["arg3"] = count }, money == 0 ? C2SMessageType.Active
            : C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CShopSend GetCShopSend() => Of<CShopSend>();
}
