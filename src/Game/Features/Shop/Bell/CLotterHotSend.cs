namespace Harbour.Game;

/// <summary>Asks the server who is featured at the Bell Tower, and when calls are free.</summary>
public sealed class CLotterHotSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void LotteryHotRequest() => NormalSend(MessageID.common_lucky_gamble_list_req, C2SMessageType.ActiveWait);

    /// <summary>Has others featured: tokens (1) or a hero (2).</summary>
    public void RefreshRequest(int refreshType) => PackNormalKvpAndSend(MessageID.common_refresh_lucky_gamble_req,
        new JsonMap { ["refreshType"] = refreshType }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CLotterHotSend GetLotterHotSend() => Of<CLotterHotSend>();
}
