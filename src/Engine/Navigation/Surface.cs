using System.Numerics;

namespace Harbour.Engine;

/// <summary>A part of the ground that only some may enter.</summary>
/// <param name="Outline">Its edge, as x and z.</param>
/// <param name="Areas">One bit for each area that it belongs to; 0 is closed to everybody.</param>
public sealed record GroundCut(Vector2[] Outline, int Areas = 0);

/// <summary>
/// Where one can walk: the ground within an outline, without what is cut out. The open ground is area 0; masks say by one bit
/// an area where somebody may go.
/// </summary>
public sealed class Surface
{
    private readonly Vector2[] outline;
    private readonly GroundCut[] cuts;
    private readonly Floor[] floors;
    private readonly int areas;
    private readonly Dictionary<int, Walkway> walkways = [];
    private readonly List<Vector2> points = [];

    public Surface(Vector2[] outline, IEnumerable<GroundCut> cuts, IEnumerable<Floor> floors)
    {
        (this.outline, this.cuts, this.floors) = (outline, [.. cuts], [.. floors]);
        areas = this.cuts.Aggregate(0, (all, cut) => all | cut.Areas);
    }

    /// <summary>The height of the ground, also beyond its edges.</summary>
    public float HeightAt(Vector3 point) => FloorMath.HeightAt(floors, Flat(point));

    public bool Contains(Vector3 point, int mask = 1) => For(mask)?.Contains(Flat(point)) ?? false;

    /// <summary>How far a point, as x and z, lies from where anybody can stand; below 0 where they can.</summary>
    public float Off(Vector2 point) => For(Navigation.AllAreas)?.Off(point) ?? 0;

    /// <summary>The nearest point of the surface, at its height. False when there is none within the radius.</summary>
    public bool Nearest(Vector3 point, float radius, int mask, out Vector3 nearest)
    {
        nearest = point;
        if (For(mask) is not { } walkway)
            return false;
        var found = OnGround(walkway.Nearest(Flat(point)));
        if (Vector3.DistanceSquared(found, point) > radius * radius)
            return false;
        nearest = found;
        return true;
    }

    /// <summary>Goes straight along the ground until an edge stops it.</summary>
    public SurfaceHit Ray(Vector3 from, Vector3 to, int mask)
    {
        if (For(mask) is not { } walkway)
            return new SurfaceHit(true, from, Vector3.Zero, 0);
        var (start, end) = (Flat(from), Flat(to));
        var share = walkway.Ray(start, end, out var normal);
        var stop = Vector2.Lerp(start, end, share);
        return new SurfaceHit(share < 1, OnGround(stop), new Vector3(normal.X, 0, normal.Y), Vector2.Distance(start, stop));
    }

    /// <summary>
    /// Finds the shortest way. A goal beside the surface or out of reach gives a partial one, as near as one can come.
    /// </summary>
    public bool FindPath(Vector3 from, Vector3 to, int mask, NavigationPath path)
    {
        path.Clear();
        if (For(mask) is not { } walkway || !walkway.Contains(Flat(from)))
            return false;
        var goal = walkway.Nearest(Flat(to));
        var isComplete = walkway.FindWay(Flat(from), goal, points) && Vector2.Distance(goal, Flat(to)) < 0.1f;
        foreach (var point in points)
            path.Add(OnGround(point));
        path.State = isComplete ? PathState.Complete : PathState.Partial;
        return true;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    private Vector3 OnGround(Vector2 point) => new(point.X, FloorMath.HeightAt(floors, point), point.Y);

    /// <summary>The surface for a mask, or null when the open ground isn't in it.</summary>
    private Walkway? For(int mask)
    {
        if ((mask & 1) == 0 || outline.Length < 3)
            return null;
        mask &= areas;
        if (!walkways.TryGetValue(mask, out var walkway))
            walkways.Add(mask, walkway = Make(mask));
        return walkway;
    }

    private Walkway Make(int mask) => new(outline, cuts.Where(cut => (cut.Areas & mask) == 0).Select(cut => cut.Outline));
}

/// <summary>Whether a way leads to its goal.</summary>
public enum PathState { Complete, Partial, Invalid }

/// <summary>A way along the ground. Made once and used again for every search.</summary>
public sealed class NavigationPath
{
    private readonly List<Vector3> corners = [];

    public PathState State { get; internal set; } = PathState.Invalid;

    /// <summary>From the start to the end; fewer than two when there is no way.</summary>
    public IReadOnlyList<Vector3> Corners => corners;

    public float Length => corners.Zip(corners.Skip(1), Vector3.Distance).Sum();

    public void Clear()
    {
        corners.Clear();
        State = PathState.Invalid;
    }

    internal void Add(Vector3 corner) => corners.Add(corner);

    internal void MoveEnd(Vector3 end) => corners[^1] = end;
}

/// <summary>Heights of a ground made of level and sloping floors.</summary>
internal static class FloorMath
{
    /// <summary>Floors meet without gaps: who stands on a seam belongs to one of them.</summary>
    private const float Seam = 0.01f;

    public static float HeightAt(Floor[] floors, Vector2 point)
    {
        foreach (var floor in floors)
        {
            if (IsOn(floor, point))
                return HeightAt(floor, point);
        }

        return 0;
    }

    /// <summary>The height of the plane in which a floor lies.</summary>
    public static float HeightAt(Floor floor, Vector2 point)
    {
        if (floor.High == floor.Low)
            return floor.Low;
        var (low, rise) = Slope(floor);
        return floor.Low + Math.Clamp(Vector2.Dot(point - low, rise), 0, 1) * (floor.High - floor.Low);
    }

    /// <summary>A point of the lower edge, and the way up, of which a step of 1 leads to the upper edge.</summary>
    public static (Vector2 Low, Vector2 Rise) Slope(Floor floor)
    {
        var (low, edge) = (floor.Outline[0], floor.Outline[^1] - floor.Outline[0]);
        var up = Vector2.Normalize(new Vector2(-edge.Y, edge.X));
        var far = 0f;
        foreach (var corner in floor.Outline)
        {
            var away = Vector2.Dot(corner - low, up);
            if (MathF.Abs(away) > MathF.Abs(far))
                far = away;
        }

        return (low, far == 0 ? Vector2.Zero : up / far);
    }

    /// <summary>Where a line from above meets the plane of a floor, in lengths of its way.</summary>
    public static bool Meet(Floor floor, Vector3 from, Vector3 way, out float along, out Vector3 normal)
    {
        var (low, rise) = Slope(floor);
        rise *= floor.High - floor.Low;
        normal = Vector3.Normalize(new Vector3(-rise.X, 1, -rise.Y));
        var towards = Vector3.Dot(way, normal);
        along = Vector3.Dot(new Vector3(low.X, floor.Low, low.Y) - from, normal) / towards;
        return towards < 0 && along >= 0;
    }

    public static bool IsOn(Floor floor, Vector2 point)
    {
        var isInside = false;
        var a = floor.Outline[^1];
        foreach (var b in floor.Outline)
        {
            var edge = b - a;
            var share = edge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point - a, edge) / edge.LengthSquared(), 0, 1);
            if (Vector2.DistanceSquared(a + edge * share, point) < Seam * Seam)
                return true;
            if (a.Y > point.Y != b.Y > point.Y && point.X < edge.X * (point.Y - a.Y) / edge.Y + a.X)
                isInside = !isInside;
            a = b;
        }

        return isInside;
    }
}
