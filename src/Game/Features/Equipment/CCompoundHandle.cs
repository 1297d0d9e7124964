/*
 * Registers nine replies about crafted gear and enchant materials through RegistNotBuilt in a
 * single call. The hero passive attribute reply gets a handler of its own, which dispatches the
 * unread packet through MessageMediator under the message type of the same name and returns true.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about crafted items.</summary>
public sealed class CCompoundHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistNotBuilt(
            MessageID.new_equip_composite_item_ret, MessageID.new_equip_composite_set_info_ret,
            MessageID.new_equip_composite_set_ret, MessageID.new_equip_composite_one_key_ret,
            MessageID.new_equip_enchant_materials_ret, MessageID.new_equip_enchant_materials_one_key_set_info_ret,
            MessageID.new_equip_enchant_materials_one_key_set_ret, MessageID.new_equip_composite_enchant_materials_one_key_ret,
            MessageID.new_equip_composite_materials_ret);
        RegistHandle(MessageID.common_up_hero_passive_attr_ret, static packet =>
        {
            MessageMediator.Dispatch(MessageMediatType.common_up_hero_passive_attr_ret, packet);
            return true;
        });
    }
}
