using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A fight over a point as one side sees it: where it recovers, which tower it keeps away from, where its heroes hold the point.
/// </summary>
internal sealed class PointSide
{
    private const uint Blue = 1;

    /// <summary>
    /// Places around the point: the first hero takes the nearer of two, the others stand to its left and right.
    /// </summary>
    private static readonly Vector3 Behind = new(-0.65f, 0, 0), Before = new(0.65f, 0, 0), Left = new(0, 0, 0.9f),
        Right = new(0, 0, -0.9f);

    private readonly CharacterState? hostileTower;
    private readonly SceneObject? wall, hostileHome;

    public PointSide(SceneTotalPoints court, uint side)
    {
        var isBlue = side == Blue;
        (Home, hostileHome, wall, hostileTower) = isBlue
            ? (court.HomeBlue, court.HomeRed, court.BlockWall, court.red_Tower)
            : (court.HomeRed, court.HomeBlue, court.block_Red, court.blue_Tower);
        Point = court.Tower;
        HomeRadius = Home.Alive()?.GetComponent<SphereCollider>()?.Radius ?? 0;
    }

    public SceneObject? Home { get; }

    public SceneObject? Point { get; }

    public float HomeRadius { get; }

    /// <summary>The ropes are still up.</summary>
    public bool IsWaiting => wall.Alive() is { ActiveInTree: true };

    /// <summary>The hostile tower would shoot there.</summary>
    public bool IsUnderFire(Vector3 place) =>
        hostileTower.Alive() is { isDie: false } tower && Vector3.Distance(place, tower.Object.Position) < tower.AttackRange;

    /// <summary>Who is at their own home recovers faster than one strikes.</summary>
    public bool IsSafe(CharacterState foe) =>
        hostileHome != null && BattleUtil.ReachPos(foe.Object.Position, hostileHome.Position, HomeRadius);

    public bool IsAtHome(Vector3 place, float share = 1) =>
        Home != null && BattleUtil.ReachPos(place, Home.Position, HomeRadius * share);

    /// <summary>Where the hero of a place in the team holds the point; null for those without one.</summary>
    public Vector3? PostOf(int heroIndex, Vector3 from)
    {
        if (Point == null)
            return null;
        var middle = Point.Position;
        return heroIndex switch
        {
            0 => Vector3.DistanceSquared(from, middle + Before) < Vector3.DistanceSquared(from, middle + Behind) ? middle + Before
                : middle + Behind,
            1 => middle + Left,
            2 => middle + Right,
            _ => null,
        };
    }
}
