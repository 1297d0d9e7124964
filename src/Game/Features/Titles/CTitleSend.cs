namespace Harbour.Game;

/// <summary>Asks the server about titles.</summary>
public sealed class CTitleSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendGetTitleList() => NormalSend(MessageID.common_title_list_req, C2SMessageType.ActiveWait);

    /// <param name="oprtype">1 puts the title on, 2 takes it off.</param>
    public void SendChangeTitleState(C2SMessageType type, int titleid, int oprtype) => PackNormalKvpAndSend(
        MessageID.common_title_wear_or_takeoff_req, new JsonMap { ["titleId"] = titleid, ["oprType"] = oprtype }, type);
}

public sealed partial class ClientSendDataMgr
{
    public CTitleSend GetTitleSend() => Of<CTitleSend>();
}
