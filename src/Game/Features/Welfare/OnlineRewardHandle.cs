namespace Harbour.Game;

/// <summary>Takes the server's messages about rewards for time spent in the game.</summary>
public sealed class OnlineRewardHandle(CHandleMgr? mgr) : CHandleBase(mgr);
