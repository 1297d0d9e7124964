using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// The walkable surface of the running game: that of the place shown last, cut by the obstacles that stand now. Without such a
/// place nothing is found and nobody walks.
/// </summary>
public static class Navigation
{
    /// <summary>The areas that everybody walks on.</summary>
    public const int WalkMask = 1;

    public const int AllAreas = -1;

    public static Surface? Surface => Ground.Current.Surface;

    /// <summary>Finds the shortest way between two points. False when the start isn't on the surface.</summary>
    public static bool FindPath(Vector3 from, Vector3 to, int mask, NavigationPath path)
    {
        if (Surface is { } surface)
            return surface.FindPath(from, to, mask, path);
        path.Clear();
        return false;
    }

    /// <summary>True when an edge of the surface lies between two points; the hit tells where one must stop.</summary>
    public static bool Ray(Vector3 from, Vector3 to, out SurfaceHit hit, int mask = AllAreas)
    {
        hit = Surface?.Ray(from, to, mask) ?? new SurfaceHit(true, from, Vector3.Zero, 0);
        return hit.IsBlocked;
    }

    /// <summary>Whether the place has no ground there; where only an obstacle stands, it has.</summary>
    public static bool IsBeyond(Vector3 point) => Ground.Current.Whole?.Contains(point) == false;

    /// <summary>How far along a way the place has ground, whatever stands on it.</summary>
    public static float Reaches(Vector3 from, Vector3 way) => Ground.Current.Whole?.Ray(from, from + way, WalkMask) is { IsBlocked: true } edge ? edge.Distance : way.Length();

    /// <summary>The nearest point of the surface within a radius.</summary>
    public static bool Nearest(Vector3 point, out Vector3 nearest, float radius, int mask = AllAreas)
    {
        nearest = point;
        return Surface?.Nearest(point, radius, mask, out nearest) ?? false;
    }
}

/// <summary>Keeps the surface in line with the place and the obstacles of one world.</summary>
internal sealed class Ground
{
    private static Ground current = new(World.Current);

    private readonly World world;
    private Surface? surface, whole;
    private Place? place;
    private int placeVersion;
    private bool hasChanged;

    private Ground(World world) => this.world = world;

    public static Ground Current => ReferenceEquals(current.world, World.Current) ? current : current = new Ground(World.Current);

    public List<NavigationObstacle> Obstacles { get; } = [];

    public List<NavigationAgent> Agents { get; } = [];

    /// <summary>Grows with every change of the surface.</summary>
    public int Version { get; private set; }

    public Surface? Surface
    {
        get
        {
            Refresh();
            return surface;
        }
    }

    /// <summary>The same without obstacles.</summary>
    public Surface? Whole => Surface == null ? null : whole;

    public void MarkChanged() => hasChanged = true;

    private void Refresh()
    {
        var (shown, at) = Shown();
        foreach (var obstacle in Obstacles)
            hasChanged |= obstacle.HasMoved();
        var version = at == null ? 0 : at.PlaceVersion;
        if (!hasChanged && ReferenceEquals(shown, place) && version == placeVersion)
            return;
        if (!ReferenceEquals(shown, place) || version != placeVersion)
            whole = null;
        (hasChanged, place, placeVersion) = (false, shown, version);
        Version++;
        surface = shown == null || at == null ? null : Build(shown, at.Matrix);
    }

    private static (Place? Place, SceneObject? At) Shown()
    {
        var places = Scenery.Current.Places;
        for (var i = places.Count - 1; i >= 0; i--)
        {
            var place = places[i].Place;
            if (place != null && place.Outline.Length > 2)
                return (place, places[i].Object);
        }

        return default;
    }

    private Surface Build(Place from, Matrix4x4 at)
    {
        var floors = from.Floors.Select(floor => new Floor(Moved(floor.Outline), floor.Low + at.M42, floor.High + at.M42))
            .ToList();
        if (at.M42 != 0)
            floors.Add(new Floor(Moved(from.Outline), at.M42, at.M42));
        var bare = new Surface(Moved(from.Outline), [], floors);
        var holes = Array.ConvertAll([.. from.Holes], hole => new GroundCut(Moved(hole)));
        whole ??= new Surface(Moved(from.Outline), holes, floors);
        var cuts = holes.Concat(Obstacles.Where(obstacle => obstacle.StandsOn(bare))
            .Select(obstacle => new GroundCut(obstacle.Outline(), obstacle.Areas)));
        return new Surface(Moved(from.Outline), cuts, floors);

        Vector2[] Moved(Vector2[] outline) => Array.ConvertAll(outline, point =>
        {
            var moved = Vector3.Transform(new Vector3(point.X, 0, point.Y), at);
            return new Vector2(moved.X, moved.Z);
        });
    }
}

/// <summary>
/// A box that cuts the surface while it is on: nobody can walk through it, or only those whose masks name one of its areas.
/// </summary>
public sealed class NavigationObstacle : Component
{
    /// <summary>How far above or below the ground a box still stands on it.</summary>
    private const float Reach = 1;

    private Vector3 centre;
    private Vector3 size = Vector3.One;
    private int areas;
    private int placeVersion;

    /// <summary>
    /// One bit for each area that the ground in the box belongs to: one side's court, a fence that only leaps cross.
    /// </summary>
    [Content]
    public int Areas
    {
        get => areas;
        set
        {
            areas = value;
            Ground.Current.MarkChanged();
        }
    }

    [Content]
    public Vector3 Centre
    {
        get => centre;
        set
        {
            centre = value;
            Ground.Current.MarkChanged();
        }
    }

    [Content]
    public Vector3 Size
    {
        get => size;
        set
        {
            size = value;
            Ground.Current.MarkChanged();
        }
    }

    internal bool HasMoved()
    {
        var moved = placeVersion != Object.PlaceVersion;
        placeVersion = Object.PlaceVersion;
        return moved;
    }

    internal bool StandsOn(Surface surface)
    {
        var middle = Object.ToWorld(centre);
        var half = MathF.Abs(size.Y * Object.WorldScale.Y) / 2 + Reach;
        return MathF.Abs(surface.HeightAt(middle) - middle.Y) <= half;
    }

    internal Vector2[] Outline() => [Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1)];

    protected internal override void OnEnabled()
    {
        Ground.Current.Obstacles.Add(this);
        Ground.Current.MarkChanged();
    }

    protected internal override void OnDisabled()
    {
        Ground.Current.Obstacles.Remove(this);
        Ground.Current.MarkChanged();
    }

    private Vector2 Corner(float x, float z)
    {
        var corner = Object.ToWorld(centre + size * new Vector3(x, 0, z) / 2);
        return new Vector2(corner.X, corner.Z);
    }
}

/// <summary>Walks the agents after the frame's hooks.</summary>
public sealed class NavigationRoom : EngineRoom
{
    public override void Animate()
    {
        if (Time.Delta <= 0)
            return;
        var agents = Ground.Current.Agents;
        for (var i = 0; i < agents.Count; i++)
            agents[i].Walk(agents, Time.Delta);
    }
}
