namespace Harbour.Game;

/// <summary>Asks the server about purchases and VIP.</summary>
public sealed class CRechargeSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The publisher has sold what the order names.</summary>
    public void SendSDKChargeSuccess(string orderID) => PackNormalKvpAndSend(MessageID.common_start_rechange_req,
        new JsonMap { ["arg1"] = Global.SelectedServer?.areaId ?? 0, ["arg2"] = orderID }, C2SMessageType.ActiveWait);
}
