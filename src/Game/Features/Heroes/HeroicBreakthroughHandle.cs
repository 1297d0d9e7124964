namespace Harbour.Game;

/// <summary>Takes the server's messages about heroes that break through.</summary>
public sealed class HeroicBreakthroughHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_break_through_hero_ret);
}
