namespace Harbour.Game;

/// <summary>Hands the server's messages about forged things to the forge.</summary>
public sealed class CSmithHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>A reply, and what was forged.</summary>
    public struct SmithMsg
    {
        public CReadPacket packet;
        public SmithType type;
    }

    public override void RegistAllHandle()
    {
        PassOn(MessageID.new_equip_forge_suit_ret, SmithType.EquipType);
        PassOn(MessageID.new_equip_forge_enchant_prop_ret, SmithType.EnchatType);
    }

    private void PassOn(uint reply, SmithType type) => RegistHandle(reply, packet =>
    {
        MessageMediator.Dispatch(MessageMediatType.new_equip_forge_suit_ret, new SmithMsg { packet = packet, type = type });
        return true;
    });
}
