using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows the level in which a team visits its guest.</summary>
[PerAccount]
public sealed class TeamBossMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public static TeamBossDATA? currentData;
}

/// <summary>The visit of a team.</summary>
public sealed class TeamBossDATA
{
    public SceneNode? sceneNode;
}
