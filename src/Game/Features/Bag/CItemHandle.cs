namespace Harbour.Game;

/// <summary>Takes the server's messages about the bag and its items.</summary>
public sealed class CItemHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_backpack_list_ret, MessageID.common_sell_item_ret, MessageID.common_use_item_ret,
        MessageID.common_update_item_list_ret, MessageID.common_use_diamond_ret, MessageID.debris_compose__ret);
}
