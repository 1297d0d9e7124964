/*
 * Keeps one page for choosing heroes and fills it with those handed in, making a new page only
 * when none is there.
 */
namespace Harbour.Game;

/// <summary>Opens the page where everybody chooses a hero for the match that was found.</summary>
public sealed class UICombatReadinessMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public UICombatReadinessPanel? m_CombatReadinessPanelInstance;

    public static UICombatReadinessMgr Instance => CHandleMgr.GetSingle().m_UICombatReadinessHandle;

    public void ShowCombatReadinessPanel(Dictionary<int, HeroData> allHerodata)
    {
        // A closed page may still be referenced here, so IsThere is asked as well as null.
        if (m_CombatReadinessPanelInstance is not { IsThere: true })
            m_CombatReadinessPanelInstance = new UICombatReadinessPanel();
        // With no heroes the page still opens, but isn't filled.
        if (allHerodata.Count > 0)
            m_CombatReadinessPanelInstance.ShowPrePareTeamInfo(allHerodata);
    }
}

public sealed partial class CHandleMgr
{
    public UICombatReadinessMgr m_UICombatReadinessHandle => Of<UICombatReadinessMgr>();
}
