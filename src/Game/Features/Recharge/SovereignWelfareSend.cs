namespace Harbour.Game;

/// <summary>Asks the server about the sovereign's welfare.</summary>
public sealed class SovereignWelfareSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Whether a product is still to be had.</summary>
    public void SendGetIsRecharge(int productId) => PackNormalKvpAndSend(
        MessageID.server_open_recharge_checking_req, new JsonMap { ["productId"] = productId }, C2SMessageType.ActiveWait);
}
