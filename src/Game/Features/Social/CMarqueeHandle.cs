namespace Harbour.Game;

/// <summary>Takes the server's messages about notices that run across the screen.</summary>
public sealed class CMarqueeHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_notice_common_ret);
}
