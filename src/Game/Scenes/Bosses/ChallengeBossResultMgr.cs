namespace Harbour.Game;

/// <summary>Takes the server's messages about how a world boss fight ended.</summary>
public sealed class ChallengeBossResultMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pve_worldboss_settlement_ret);
}
