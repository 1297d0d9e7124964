namespace Harbour.Game;

/// <summary>Takes the server's messages about loading a fight between players.</summary>
public sealed class UIPVPLoadingMgr(CHandleMgr? mgr) : CHandleBase(mgr);
