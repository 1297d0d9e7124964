/*
 * Passes ten server replies on through MessageMediator, each wrapped in a CompoundMsg that holds
 * the packet and the kind it concerns. Replies about gear and about materials arrive under
 * different ids but leave under a shared message type, so a listener must look at the type field
 * to tell them apart. The packet is handed on unread.
 */
namespace Harbour.Game;

/// <summary>Hands the server's messages about combined things to whoever shows them.</summary>
public sealed class CCompoundHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>A reply, and what it is about.</summary>
    public struct CompoundMsg
    {
        public CReadPacket packet;
        public CompoundType type;
    }

    public override void RegistAllHandle()
    {
        const CompoundType Gear = CompoundType.CompoundEquip;
        const CompoundType Material = CompoundType.CompoundMaterial;
        const CompoundType Pieces = CompoundType.CompoundDebris;
        // The gear and material replies go out in pairs: new_equip_composite_set_info_ret is
        // dispatched for both, once with CompoundEquip and once with CompoundMaterial.
        PassOn(MessageID.new_equip_composite_set_info_ret, MessageMediatType.new_equip_composite_set_info_ret, Gear);
        PassOn(MessageID.new_equip_enchant_materials_one_key_set_info_ret, MessageMediatType.new_equip_composite_set_info_ret,
            Material);
        PassOn(MessageID.new_equip_composite_set_ret, MessageMediatType.new_equip_composite_set_ret, Gear);
        PassOn(MessageID.new_equip_enchant_materials_one_key_set_ret, MessageMediatType.new_equip_composite_set_ret, Material);
        PassOn(MessageID.new_equip_composite_item_ret, MessageMediatType.new_equip_composite_item_ret, Gear);
        PassOn(MessageID.new_equip_enchant_materials_ret, MessageMediatType.new_equip_composite_item_ret, Material);
        PassOn(MessageID.new_equip_composite_one_key_ret, MessageMediatType.new_equip_composite_one_key_ret, Gear);
        PassOn(MessageID.new_equip_composite_enchant_materials_one_key_ret, MessageMediatType.new_equip_composite_one_key_ret,
            Material);
        PassOn(MessageID.new_equip_composite_materials_ret, MessageMediatType.new_equip_composite_materials_ret, Pieces);
        PassOn(MessageID.common_up_hero_passive_attr_ret, MessageMediatType.common_up_hero_passive_attr_ret, Pieces);
    }

    /// <summary>
    /// The lambda keeps the message type and the kind given at registration, so one body serves
    /// every reply.
    /// </summary>
    private void PassOn(uint reply, MessageMediatType about, CompoundType type) => RegistHandle(reply, packet =>
    {
        MessageMediator.Dispatch(about, new CompoundMsg { packet = packet, type = type });
        return true;
    });
}
