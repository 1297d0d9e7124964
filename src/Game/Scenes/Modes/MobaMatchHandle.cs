namespace Harbour.Game;

/// <summary>Takes the server's messages about the search for opponents.</summary>
public sealed class MobaMatchHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_moba_match_cancel_ret);
}
