using System.Numerics;

namespace Harbour.Engine;

/// <summary>Whether a walker makes way for others.</summary>
public enum Avoidance { None, Low }

/// <summary>
/// Walks its object along the surface to a goal. Whoever writes the object's position moves the agent with it; a disabled one
/// leaves the position alone.
/// </summary>
public sealed class NavigationAgent : Component
{
    private const float ElbowRoom = 0.15f;

    /// <summary>Seconds of hardly getting on after which an agent pushes through, and for how long.</summary>
    private const float Patience = 0.4f, PushSeconds = 0.8f;

    /// <summary>So long the way to a goal that moves only gets another end.</summary>
    private const float KeepSeconds = 0.3f;

    private readonly NavigationPath path = new();

    /// <summary>Where the agent left its object: another position means that somebody moved it.</summary>
    private Vector3 place = new(float.NaN);
    private int surfaceVersion = -1;
    private bool isSeated;
    private bool hasStrayed;

    /// <summary>The surface has changed since the path was found: there may be a shorter one.</summary>
    private bool isStale;
    private int corner;
    private float pace;
    private float foundAt;
    private float heldUp;
    private float push;

    /// <summary>Paces a second.</summary>
    [Content]
    public float Speed { get; set; } = 2;

    [Content]
    public float Acceleration { get; set; } = 15;

    /// <summary>Degrees a second.</summary>
    [Content]
    public float AngularSpeed { get; set; } = 360;

    [Content]
    public float Radius { get; set; } = 0.25f;

    [Content]
    public float Height { get; set; } = 0.8f;

    /// <summary>How far the object stands above the ground.</summary>
    [Content]
    public float BaseOffset { get; set; }

    /// <summary>The agent has arrived when the goal is nearer than this.</summary>
    [Content]
    public float StoppingDistance { get; set; }

    [Content]
    public int AreaMask { get; set; } = Navigation.WalkMask;

    [Content]
    public Avoidance Avoidance { get; set; } = Avoidance.Low;

    /// <summary>Who has a higher number makes way.</summary>
    [Content]
    public int Priority { get; set; } = 50;

    /// <summary>Stands still and keeps its path.</summary>
    public bool IsStopped { get; set; }

    public bool IsOnSurface => IsActiveAndEnabled && Sync();

    public bool HasPath => IsOnSurface && corner > 0;

    public Vector3 Destination { get; private set; }

    /// <summary>The way of the present path, along its corners.</summary>
    public float RemainingDistance
    {
        get
        {
            if (!HasPath)
                return 0;
            var length = Distance(place, path.Corners[corner]);
            for (var i = corner + 1; i < path.Corners.Count; i++)
                length += Distance(path.Corners[i - 1], path.Corners[i]);
            return length;
        }
    }

    public Vector3 Velocity { get; private set; }

    /// <summary>
    /// Sends the agent to a goal, or as near as it can come. The same goal again changes nothing. False when it can't walk.
    /// </summary>
    public bool SetDestination(Vector3 goal)
    {
        if (!IsOnSurface)
            return false;
        if (goal == Destination && path.Corners.Count > 0 && (corner > 0 || HasArrived()))
            return true;
        Destination = goal;
        return FollowsGoal() || FindPath();
    }

    /// <summary>Walks a step without a path; edges of the surface turn it along them or end it.</summary>
    public void Move(Vector3 step)
    {
        if (!IsOnSurface)
            return;
        Step(step);
        hasStrayed = corner > 0;
    }

    public void ResetPath()
    {
        path.Clear();
        (corner, pace, Velocity) = (0, 0, Vector3.Zero);
    }

    /// <summary>Finds the way to a point without walking it.</summary>
    public bool FindPath(Vector3 goal, NavigationPath into)
    {
        into.Clear();
        return IsOnSurface && Navigation.FindPath(place, goal, AreaMask, into);
    }

    /// <summary>True when an edge of the surface lies between the agent and a point.</summary>
    public bool Ray(Vector3 goal, out SurfaceHit hit)
    {
        hit = default;
        return IsOnSurface && Navigation.Ray(place, goal, out hit, AreaMask);
    }

    protected internal override void OnEnabled()
    {
        (place, IsStopped) = (new Vector3(float.NaN), false);
        Ground.Current.Agents.Add(this);
        Sync();
    }

    protected internal override void OnDisabled()
    {
        Ground.Current.Agents.Remove(this);
        isSeated = false;
        ResetPath();
    }

    internal void Walk(List<NavigationAgent> others, float seconds)
    {
        if (!Sync() || corner == 0 || IsStopped)
        {
            (pace, Velocity) = (0, Vector3.Zero);
            return;
        }

        if (hasStrayed && !IsBackOnWay())
            return;
        var next = path.Corners[corner];
        var isLast = corner == path.Corners.Count - 1;
        var wanted = isLast ? MathF.Min(Speed, MathF.Sqrt(2 * Acceleration * Distance(place, next)) + 0.1f) : Speed;
        pace = pace > wanted ? wanted : Maths.MoveTowards(pace, wanted, Acceleration * seconds);
        var way = Way(place, next);
        push -= seconds;
        var aside = Avoidance == Avoidance.None || push > 0 ? Vector3.Zero : MakeWay(others, way);
        var before = place;
        if (aside == Vector3.Zero)
        {
            Follow(pace * seconds);
        }
        else
        {
            var wayOn = way;
            way = (way + aside).LengthSquared() < 1e-6f ? way : Vector3.Normalize(way + aside);
            Step(way * (pace * seconds));
            hasStrayed = true;
            heldUp = Vector3.Dot(place - before, wayOn) < pace * seconds * 0.3f ? heldUp + seconds : 0;
            if (heldUp > Patience)
                (heldUp, push) = (0, PushSeconds);
        }

        Velocity = (place - before) / seconds;
        TurnTo(way, seconds);
        if (corner == path.Corners.Count - 1 && HasArrived())
            (corner, pace) = (0, 0);
    }

    private static float Distance(Vector3 a, Vector3 b) => MathF.Sqrt((a.X - b.X) * (a.X - b.X) + (a.Z - b.Z) * (a.Z - b.Z));

    private static Vector3 Way(Vector3 from, Vector3 to)
    {
        var way = new Vector3(to.X - from.X, 0, to.Z - from.Z);
        return way.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(way);
    }

    /// <summary>Takes over where the object stands and what the surface has become. True when the agent stands on it.</summary>
    private bool Sync()
    {
        var surface = Navigation.Surface;
        var position = Object.Position;
        var wasMoved = !(Vector3.DistanceSquared(position, place) < 1e-8f);
        var version = Ground.Current.Version;
        if (!wasMoved && surfaceVersion == version)
            return isSeated;
        surfaceVersion = version;
        place = position;
        var feet = position - new Vector3(0, BaseOffset, 0);
        isSeated = surface is not null && surface.Nearest(feet, MathF.Max(1, Height * 2), AreaMask, out feet);
        if (isSeated)
            Put(feet);
        if (corner == 0)
            return isSeated;
        isStale = isSeated && !wasMoved && path.State == PathState.Complete && IsWayFree();
        if (!isStale && !(isSeated && FindPath()))
            ResetPath();
        return isSeated;
    }

    private bool FindPath()
    {
        var found = Navigation.FindPath(place, Destination, AreaMask, path);
        (hasStrayed, isStale, foundAt) = (false, false, Time.Seconds);
        corner = found && !HasArrived() ? 1 : 0;
        return found;
    }

    /// <summary>A goal that is still in sight from the last corner only moves the end of the path.</summary>
    private bool FollowsGoal()
    {
        if (corner == 0 || path.State != PathState.Complete || Time.Seconds - foundAt > KeepSeconds
            || !Navigation.Surface!.Contains(Destination, AreaMask))
            return false;
        var last = path.Corners.Count - 1;
        if (Navigation.Ray(corner == last ? place : path.Corners[last - 1], Destination, out var end, AreaMask))
            return false;
        path.MoveEnd(end.Position);
        isStale = true;
        if (corner == last && HasArrived())
            (corner, pace) = (0, 0);
        return true;
    }

    /// <summary>Nothing has come to stand on what is left of the path.</summary>
    private bool IsWayFree()
    {
        var from = place;
        for (var i = corner; i < path.Corners.Count; i++)
        {
            if (Navigation.Ray(from, path.Corners[i], out _, AreaMask))
                return false;
            from = path.Corners[i];
        }

        return true;
    }

    private bool HasArrived()
    {
        var left = Distance(place, path.Corners[^1]);
        return left < StoppingDistance * 0.98f || left < 1e-4f;
    }

    /// <summary>After a step aside the next corner must still be in sight; else there is another way.</summary>
    private bool IsBackOnWay()
    {
        hasStrayed = false;
        return !Navigation.Ray(place, path.Corners[corner], out _, AreaMask) || (FindPath() && corner > 0);
    }

    /// <summary>Goes along the path, around as many corners as the length allows.</summary>
    private void Follow(float length)
    {
        var (at, first) = (place, corner);
        while (true)
        {
            var next = path.Corners[corner];
            var left = Distance(at, next);
            if (left > length)
            {
                at += Way(at, next) * length;
                break;
            }

            at = next;
            length -= left;
            if (corner == path.Corners.Count - 1)
                break;
            corner++;
        }

        at.Y = Navigation.Surface!.HeightAt(at);
        Put(at);
        if (isStale && corner != first)
            FindPath();
    }

    private void Step(Vector3 step)
    {
        var surface = Navigation.Surface!;
        var hit = surface.Ray(place, place + step, AreaMask);
        if (hit.IsBlocked)
        {
            var rest = place + step - hit.Position;
            rest -= hit.Normal * Vector3.Dot(rest, hit.Normal);
            hit = surface.Ray(hit.Position, hit.Position + rest, AreaMask);
        }

        Put(hit.Position);
    }

    private void Put(Vector3 feet)
    {
        Object.Position = feet + new Vector3(0, BaseOffset, 0);
        place = Object.Position;
    }

    /// <summary>How far the way must bend so as not to run into others.</summary>
    private Vector3 MakeWay(List<NavigationAgent> others, Vector3 way)
    {
        var aside = Vector3.Zero;
        foreach (var other in others)
        {
            if (ReferenceEquals(other, this) || !other.isSeated || (other.Priority > Priority && other.corner > 0))
                continue;
            var reach = Radius + other.Radius + ElbowRoom;
            float x = other.place.X - place.X, z = other.place.Z - place.Z;
            var distance = x * x + z * z;
            if (distance >= reach * reach)
                continue;
            distance = MathF.Sqrt(distance);
            var there = distance < 1e-4f ? way : new Vector3(x, 0, z) / distance;
            var ahead = Vector3.Dot(way, there);
            if (ahead <= 0)
                continue;
            // Around whoever stands ahead, on the side that is nearer; two who meet head-on each keep to their right.
            var right = Maths.RightOf(way);
            var side = Vector3.Dot(right, there) > 0.05f ? -right : right;
            var press = (reach - distance) / reach;
            aside += side * (ahead * 2) - there * (press * 2);
        }

        return aside;
    }

    private void TurnTo(Vector3 way, float seconds)
    {
        if (way == Vector3.Zero || AngularSpeed <= 0)
            return;
        var now = Object.Forward;
        var (from, to) = (Maths.Bearing(now), Maths.Bearing(way));
        var turn = Maths.DeltaAngle(from, to);
        if (MathF.Abs(turn) > 0.01f)
            Object.Rotation = Maths.Turn(from + Math.Clamp(turn, -AngularSpeed * seconds, AngularSpeed * seconds), Vector3.UnitY);
    }
}
