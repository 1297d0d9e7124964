namespace Harbour.Game;

/// <summary>Takes the server's messages about the choice of hero and skin before a fight between players.</summary>
public sealed class UICombatReadinessMgr(CHandleMgr? mgr) : CHandleBase(mgr);
