namespace Harbour.Game;

/// <summary>Takes the server's messages about the team boss.</summary>
public sealed class TeamBossMgr(CHandleMgr? mgr) : CHandleBase(mgr);
