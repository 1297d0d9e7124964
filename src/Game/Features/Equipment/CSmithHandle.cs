namespace Harbour.Game;

/// <summary>Takes the server's messages about forged sets and enchantments.</summary>
public sealed class CSmithHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.new_equip_forge_suit_ret, MessageID.new_equip_forge_enchant_prop_ret);
}
