namespace Harbour.Game;

/// <summary>Takes the server's messages about the battle against the world boss.</summary>
public sealed class WorldBossBattleHandle(CHandleMgr? mgr) : CHandleBase(mgr);
