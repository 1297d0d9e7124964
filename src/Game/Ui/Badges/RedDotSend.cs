namespace Harbour.Game;

/// <summary>Asks the server which badges are lit, and tells it what was seen.</summary>
public sealed class RedDotSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendRedDotInfoRequest() => PackNormalKvpAndSend(MessageID.red_point_info_req, [], C2SMessageType.Active);

    public void SendClearRedDotInfoRequest(int funcId, long id) => PackNormalKvpAndSend(
        MessageID.red_point_clear_req, new JsonMap { ["funcId"] = funcId, ["id"] = id }, C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public RedDotSend GetRedDotSend() => Of<RedDotSend>();
}
