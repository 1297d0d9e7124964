namespace Harbour.Game;

/// <summary>Takes the server's messages about bought energy.</summary>
public sealed class CActionPointHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_buy_action_point_ret);
}
