namespace Harbour.Game;

/// <summary>Takes the server's messages about the panel that gathers a team for a fight between players.</summary>
public sealed class UIPVPOrganizeTeamMgr(CHandleMgr? mgr) : CHandleBase(mgr);
