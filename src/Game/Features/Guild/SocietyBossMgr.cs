namespace Harbour.Game;

/// <summary>Takes the server's messages about the guild boss.</summary>
public sealed class SocietyBossMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(MessageID.union_enter_boss_response);
}
