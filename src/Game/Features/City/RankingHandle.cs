namespace Harbour.Game;

/// <summary>Takes the server's messages about the ranking lists.</summary>
public sealed class RankingHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_ranklist_ret);
}
