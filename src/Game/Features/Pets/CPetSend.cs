namespace Harbour.Game;

/// <summary>Asks the server about pets and mounts.</summary>
public sealed class CPetSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks what the player has: pets (1) or mounts (2).</summary>
    public void SendGetHaveMountOrPetList(C2SMessageType c2sType, int kind) =>
        PackNormalKvpAndSend(MessageID.pet_query_list_req, new JsonMap { ["arg1"] = kind }, c2sType);

    /// <summary>Calls a pet (1) or mount (2) with state 1, and sends it away with 0.</summary>
    public void SendChangeMountOrPetState(C2SMessageType c2sType, int kind, long id, int state) =>
        PackNormalKvpAndSend(MessageID.pet_change_status_req, new JsonMap { ["arg1"] = kind, ["arg2"] = id, ["arg3"] = state }, c2sType);
}
