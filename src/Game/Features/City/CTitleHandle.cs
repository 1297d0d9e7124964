namespace Harbour.Game;

/// <summary>Takes the server's messages about titles.</summary>
public sealed class CTitleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_title_list_ret, MessageID.common_title_wear_or_takeoff_ret);
}
