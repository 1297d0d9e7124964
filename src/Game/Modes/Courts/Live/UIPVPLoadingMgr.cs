namespace Harbour.Game;

/// <summary>Opens the page that shows both sides on their way into a live match.</summary>
public sealed class UIPVPLoadingMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public UIPVPLoadingPanel? m_UIPVPLoadingPanelInstance;

    public static UIPVPLoadingMgr Instance() => CHandleMgr.GetSingle().m_UIPVPLoadingHandle;

    /// <summary>Shows both sides. While they are shown already, nothing changes.</summary>
    public void ShowPVPOrganizePanel(HeroData[] red, HeroData[] blue)
    {
        if (m_UIPVPLoadingPanelInstance is { IsThere: true })
            return;
        m_UIPVPLoadingPanelInstance = new UIPVPLoadingPanel();
        m_UIPVPLoadingPanelInstance.ShowLoadingData(red, blue);
    }
}

public sealed partial class CHandleMgr
{
    public UIPVPLoadingMgr m_UIPVPLoadingHandle => Of<UIPVPLoadingMgr>();
}
