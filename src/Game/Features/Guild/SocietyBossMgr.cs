namespace Harbour.Game;

/// <summary>Takes the server's messages about the guild boss.</summary>
public sealed class SocietyBossMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.union_enter_boss_response, MessageID.union_boss_info_notify, MessageID.union_boss_die_notify);
}
