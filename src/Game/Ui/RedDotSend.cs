namespace Harbour.Game;

/// <summary>Asks the server about red dots.</summary>
public sealed class RedDotSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendRedDotInfoRequest() => PackNormalKvpAndSend(MessageID.red_point_info_req, [], C2SMessageType.Active);
}
