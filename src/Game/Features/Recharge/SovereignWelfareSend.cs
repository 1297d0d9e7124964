namespace Harbour.Game;

/// <summary>What to ask about.</summary>
public enum GetStateTypte { SovereignWelfareState = 11 }

/// <summary>Asks the server about the sovereign's welfare.</summary>
public sealed class SovereignWelfareSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendGetState(GetStateTypte type) => CityWays.TellNotOpen("SovereignWelfareSend.SendGetState");

    /// <summary>Whether a product is still to be had.</summary>
    public void SendGetIsRecharge(int productId) => PackNormalKvpAndSend(
        MessageID.server_open_recharge_checking_req, new JsonMap { ["productId"] = productId }, C2SMessageType.ActiveWait);
}
