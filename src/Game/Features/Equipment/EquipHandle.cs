namespace Harbour.Game;

/// <summary>Takes the server's messages about worn equipment and its presets.</summary>
public sealed class EquipHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Who asks for the list on behalf of the workshop.</summary>
    private const int ForCompound = 3;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.new_equip_list_ret, TakeList);
        RegistNotBuilt(
            MessageID.new_equip_pos_stronger_ret, MessageID.new_equip_pos_enchant_ret,
            MessageID.new_equip_take_on_or_off_ret, MessageID.new_equip_preset_item_ret, MessageID.new_equip_preset_list_ret,
            MessageID.new_equip_preset_take_off_equipt_ret, MessageID.new_equip_preset_put_on_equipt_ret,
            MessageID.new_equip_preset_equip_list_ret, MessageID.item_break_down_ret);
    }

    /// <summary>All equipment and who wears it.</summary>
    private static bool TakeList(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (packet.data!.TryGetValue("lst", out var list))
            EquipBagModel.Instance.bagItems = EquipBagModel.Read(list, isCountOfAll: true);
        if (AscertainUtil.TryGetInt(packet.data, "type", 0) == ForCompound)
            MessageMediator.Dispatch(MessageMediatType.new_equip_list_ret);
        return true;
    }
}
