namespace Harbour.Game;

/// <summary>Hears that the search for an opponent has ended.</summary>
public sealed class MobaMatchHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistHandle(MessageID.pve_moba_match_cancel_ret, static packet =>
    {
        if (packet.GetInt("ret") != 0)
            return false;
        HintBox.Instance.CloseSelfPanle();
        Control.HideGUI(UIPanelID.UIMobaMatchTimePanel);
        return true;
    });
}
