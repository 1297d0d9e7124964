namespace Harbour.Game;

/// <summary>Takes the server's messages about red dots.</summary>
public sealed class RedDotHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.red_point_info_ret, MessageID.red_point_clear_ret);
}
