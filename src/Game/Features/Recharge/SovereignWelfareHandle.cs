namespace Harbour.Game;

/// <summary>Takes the server's messages about the sovereign's welfare.</summary>
public sealed class SovereignWelfareHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_recharge_extrame_state_ret, MessageID.single_supper_reset_ret);
}
