namespace Harbour.Game;

/// <summary>Takes the server's messages about advice on becoming stronger.</summary>
public sealed class UIPlayerPromotePanelMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Asks for the advice.</summary>
    public void SendInfo() => CityWays.TellNotOpen("UIPlayerPromotePanelMgr.SendInfo");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_strengthen_list_ret);
}
