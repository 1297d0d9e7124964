namespace Harbour.Game;

/// <summary>Takes the server's messages about advice on becoming stronger.</summary>
public sealed class UIPlayerPromotePanelMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_strengthen_list_ret);
}
