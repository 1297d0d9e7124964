namespace Harbour.Game;

/// <summary>Takes the server's messages about the tower climb.</summary>
public sealed class IceTowerHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_throne_carnet_reward_list_ret, MessageID.pve_throne_carnet_reward_ret,
        MessageID.pve_throne_record_list_ret);
}
