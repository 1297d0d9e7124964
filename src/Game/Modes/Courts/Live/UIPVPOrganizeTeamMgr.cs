namespace Harbour.Game;

/// <summary>Opens the page where the player gathers a team for a live match.</summary>
public sealed class UIPVPOrganizeTeamMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public UIPVPOrganizeTeamPanel? m_PVPOrganizeTeamPanelInstance;

    public static UIPVPOrganizeTeamMgr Instance() => CHandleMgr.GetSingle().m_PVPOrganizeTeamHandle;

    /// <param name="playerCount">How many fight on each side.</param>
    public void ShowPVPOrganizePanel(int playerCount)
    {
        if (m_PVPOrganizeTeamPanelInstance is not { IsThere: true })
            m_PVPOrganizeTeamPanelInstance = new UIPVPOrganizeTeamPanel();
        m_PVPOrganizeTeamPanelInstance.ShowOrigannizePanel(playerCount);
    }
}

public sealed partial class CHandleMgr
{
    public UIPVPOrganizeTeamMgr m_PVPOrganizeTeamHandle => Of<UIPVPOrganizeTeamMgr>();
}
