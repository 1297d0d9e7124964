namespace Harbour.Game;

/// <summary>Asks the server about diamonds turned into gold.</summary>
public sealed class CGoldHandSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void GetGoldHandTimes(C2SMessageType c2sType) => NormalSend(MessageID.common_lucky_draw_count_req, c2sType);

    /// <summary>Changes diamonds, once or four times.</summary>
    public void UseGoldHand(int type, C2SMessageType c2sType) =>
        PackNormalKvpAndSend(MessageID.common_use_lucky_draw_req, new JsonMap { ["arg1"] = type }, c2sType);
}

public sealed partial class ClientSendDataMgr
{
    public CGoldHandSend GetGoldHandSend() => Of<CGoldHandSend>();
}
