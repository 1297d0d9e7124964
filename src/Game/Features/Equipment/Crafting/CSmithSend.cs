namespace Harbour.Game;

/// <summary>Asks the server to forge.</summary>
public sealed class CSmithSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <param name="heroId">Who wears what it is forged from; 0 when it lies in the bag.</param>
    public void SendSmithCmd(SmithType type, long dwgId, long heroId, long equipId)
    {
        if (type == SmithType.EquipType)
            Send(MessageID.new_equip_forge_suit_req, "equipId");
        else if (type == SmithType.EnchatType)
            Send(MessageID.new_equip_forge_enchant_prop_req, "targetId");

        void Send(uint message, string target) => PackNormalKvpAndSend(message,
            new JsonMap { ["dwgId"] = dwgId, [target] = equipId, ["whereId"] = heroId }, C2SMessageType.ActiveWait);
    }
}

public sealed partial class ClientSendDataMgr
{
    public CSmithSend GetSmithSend() => Of<CSmithSend>();
}
