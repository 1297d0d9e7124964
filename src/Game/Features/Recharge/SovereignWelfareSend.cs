namespace Harbour.Game;

/// <summary>What to ask about.</summary>
public enum GetStateTypte { SovereignWelfareState = 11 }

/// <summary>Asks the server about what comes with topping up. The pages ask about themselves.</summary>
public sealed class SovereignWelfareSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks which pages there are; the answer opens them.</summary>
    public void SendGetState(GetStateTypte type) =>
        PackNormalKvpAndSend(MessageID.common_recharge_extrame_state_req, [], C2SMessageType.ActiveWait);

    /// <summary>Exchanges Red Diamonds for diamonds; then the good is bought for which they lacked.</summary>
    public void SendCompoundToDiamond(int ticketNum, int shopId) => PackNormalKvpAndSend(
        MessageID.common_ticket_to_diamond_req, new JsonMap { ["ticket_num"] = ticketNum, ["shopId"] = shopId },
        C2SMessageType.ActiveWait);

    /// <summary>Whether a product is still to be had.</summary>
    public void SendGetIsRecharge(int productId) => PackNormalKvpAndSend(
        MessageID.server_open_recharge_checking_req, new JsonMap { ["productId"] = productId }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public SovereignWelfareSend GetSovereignWelfareSend() => Of<SovereignWelfareSend>();
}
