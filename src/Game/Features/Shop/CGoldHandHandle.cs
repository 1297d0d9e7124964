namespace Harbour.Game;

/// <summary>Takes the server's messages about diamonds turned into gold.</summary>
public sealed class CGoldHandHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_lucky_draw_count_ret, MessageID.common_use_lucky_draw_ret);
}
