namespace Harbour.Game;

/// <summary>Takes the server's messages about worn equipment and its presets.</summary>
public sealed class EquipHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.new_equip_list_ret, MessageID.new_equip_pos_stronger_ret, MessageID.new_equip_pos_enchant_ret,
        MessageID.new_equip_take_on_or_off_ret, MessageID.new_equip_preset_item_ret, MessageID.new_equip_preset_list_ret,
        MessageID.new_equip_preset_take_off_equipt_ret, MessageID.new_equip_preset_put_on_equipt_ret,
        MessageID.new_equip_preset_equip_list_ret, MessageID.item_break_down_ret);
}
