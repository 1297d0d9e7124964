namespace Harbour.Game;

/// <summary>Asks the server about calls at the Bell Tower.</summary>
public sealed class CLotterySend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Calls, once or ten times.</summary>
    public void LotteryRequest(LotteryType type, int count, CostType costType) =>
        MessageController.Instance.Send(MessageID.common_lucky_gamble_req,
        new JsonMap { ["arg1"] = (int)costType, ["arg2"] = count, ["arg3"] = (int)type }, UILottery.GiveUp);

    /// <summary>Buys tickets on the spot.</summary>
    public void SendMsgToBuyCommodity(long commodityID, int count, int clickNum) =>
        PackNormalKvpAndSend(MessageID.common_mall_goods_buy_req,
        new JsonMap { ["id"] = commodityID, ["label"] = 0, ["count"] = count, ["index"] = clickNum }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CLotterySend GetLotterySend() => Of<CLotterySend>();
}
