namespace Harbour.Game;

/// <summary>Asks the server about purchases and VIP.</summary>
public sealed class CRechargeSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The publisher has sold what the order names.</summary>
    public void SendSDKChargeSuccess(string orderID) => PackNormalKvpAndSend(MessageID.common_start_rechange_req,
        new JsonMap { ["arg1"] = Global.SelectedServer?.areaId ?? 0, ["arg2"] = orderID }, C2SMessageType.ActiveWait);

    public void SendReceiveFirstChargeReward() =>
        PackNormalKvpAndSend(MessageID.common_draw_first_rechange_box_req, [], C2SMessageType.ActiveWait);

    /// <summary>Takes the gift of a VIP level.</summary>
    public void SendReceiveRewardInfo(int vipLevel) =>
        PackNormalKvpAndSend(MessageID.common_draw_vip_gift_req, new JsonMap { ["arg1"] = vipLevel }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CRechargeSend GetRechargeSend() => Of<CRechargeSend>();
}
