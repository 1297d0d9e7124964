/*
 * Sends the purchase request with 1 for energy and 2 for any other type, the same numbers that
 * CActionPointHandle tells apart in the reply's "types".
 */
namespace Harbour.Game;

/// <summary>Asks the server for energy.</summary>
public sealed class CActionPointSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Buys one portion.</summary>
    public void SendBuyActionPoint(ActionPointType type) => PackNormalKvpAndSend(
        MessageID.common_buy_action_point_req, new JsonMap { ["arg1"] = type == ActionPointType.Energy ? 1 : 2, ["arg2"] = 1 },
        C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CActionPointSend GetActionPointSend() => Of<CActionPointSend>();
}
