/*
 * Answers two questions about a placed shape: whether it touches another one, and where a ray
 * first enters it. The constructor works out an upright bounding box once, and Overlaps uses it to
 * dismiss distant pairs before choosing an exact test by the kinds of the two shapes. Tests with a
 * box mostly run in that box's own frame, while capsules are treated as a line segment with a
 * thickness. Nothing changes after construction, so a shape that moves needs a new value.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// A solid in the world: a box, or all points within a radius of a line (a capsule; a sphere when the line has no length).
/// </summary>
internal readonly struct Solid
{
    private readonly Vector3 centre;
    /// <summary>
    /// Has to be of unit length: the tests undo it with its conjugate, which is the inverse only
    /// then. Capsules leave it at identity, as their direction is in the half line.
    /// </summary>
    private readonly Quaternion turn;

    /// <summary>Half the size of a box, or half the line of a capsule.</summary>
    private readonly Vector3 half;
    /// <summary>
    /// Zero for a box, and never negative, since the factories take the absolute value.
    /// </summary>
    private readonly float radius;
    private readonly bool isBox;

    private Solid(Vector3 centre, Quaternion turn, Vector3 half, float radius, bool isBox)
    {
        (this.centre, this.turn, this.half, this.radius, this.isBox) = (centre, turn, half, radius, isBox);
        // A turned box reaches along each world axis as far as its three turned half edges add up
        // to: half sizes 2, 1, 1 turned 45° about Z reach 1.41 + 0.71 = 2.12 along X.
        var reach = isBox
            ? Vector3.Abs(Vector3.Transform(new Vector3(half.X, 0, 0), turn))
            + Vector3.Abs(Vector3.Transform(new Vector3(0, half.Y, 0), turn))
                + Vector3.Abs(Vector3.Transform(new Vector3(0, 0, half.Z), turn))
            : Vector3.Abs(half) + new Vector3(radius);
        (Low, High) = (centre - reach, centre + reach);
    }

    public Vector3 Low { get; }

    public Vector3 High { get; }

    /// <summary>
    /// Half sizes must not be negative, because the box tests clamp between -half and half.
    /// </summary>
    public static Solid Box(Vector3 centre, Vector3 half, Quaternion turn) => new(centre, turn, Vector3.Abs(half), 0, true);

    public static Solid Sphere(Vector3 centre, float radius) =>
        new(centre, Quaternion.Identity, Vector3.Zero, MathF.Abs(radius), false);

    /// <param name="halfLine">From the middle to the centre of the upper cap.</param>
    public static Solid Capsule(Vector3 centre, Vector3 halfLine, float radius) =>
        new(centre, Quaternion.Identity, halfLine, MathF.Abs(radius), false);

    /// <summary>Touching counts.</summary>
    public bool Overlaps(in Solid other)
    {
        // The comparisons are strict, so bounds that merely touch go on to the exact test.
        if (Low.X > other.High.X || Low.Y > other.High.Y || Low.Z > other.High.Z
            || High.X < other.Low.X || High.Y < other.Low.Y || High.Z < other.Low.Z)
            return false;
        if (isBox)
            return other.isBox ? BoxesMeet(this, other) : BoxMeets(this, other);
        if (other.isBox)
            return BoxMeets(other, this);
        var reach = radius + other.radius;
        // Capsules meet when their lines come as near as both radii together; squares spare the
        // root.
        return LineDistanceSquared(centre - half, half * 2, other.centre - other.half, other.half * 2) <= reach * reach;
    }

    /// <summary>The distance at which a ray enters the solid. A ray that begins inside doesn't meet it.</summary>
    public bool Meets(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal) =>
        isBox ? RayMeetsBox(origin, direction, out distance, out normal)
        : RayMeetsCapsule(origin, direction, out distance, out normal);

    private static bool BoxMeets(in Solid box, in Solid capsule)
    {
        // In the box's frame the box is upright around zero, so clamping a point to its half sizes
        // gives the nearest point of the box.
        var back = Quaternion.Conjugate(box.turn);
        var from = Vector3.Transform(capsule.centre - capsule.half - box.centre, back);
        var way = Vector3.Transform(capsule.half * 2, back);
        // The distance from the box along the line falls, then rises: halve the line towards the lowest point.
        var (low, high) = (0f, 1f);
        // Sixteen halvings leave 1/65536 of the line. A sphere has no line to search and keeps its
        // centre.
        for (var i = 0; i < 16 && way != Vector3.Zero; i++)
        {
            var middle = (low + high) / 2;
            var point = from + way * middle;
            // The vector from the box to the point, dotted with the way, is positive where the
            // distance grows, so the lowest point lies before. Inside the box it is zero and the
            // search moves on towards where the line leaves.
            if (Vector3.Dot(point - Vector3.Clamp(point, -box.half, box.half), way) > 0)
                high = middle;
            else
                low = middle;
        }

        var nearest = from + way * ((low + high) / 2);
        return Vector3.DistanceSquared(nearest, Vector3.Clamp(nearest, -box.half, box.half)) <= capsule.radius * capsule.radius
            + 1e-9f;
    }

    /// <summary>Two boxes are apart when they are along one of their axes, or of the axes across both.</summary>
    private static bool BoxesMeet(in Solid a, in Solid b)
    {
        Span<Vector3> own = [Axis(a, 0), Axis(a, 1), Axis(a, 2)];
        Span<Vector3> its = [Axis(b, 0), Axis(b, 1), Axis(b, 2)];
        var way = b.centre - a.centre;
        for (var i = 0; i < 3; i++)
        {
            if (AreApart(a, b, own[i], way, own, its) || AreApart(a, b, its[i], way, own, its))
                return false;
            for (var j = 0; j < 3; j++)
            {
                // Edges can pass each other with no face axis between them, hence the nine cross
                // products besides the six face axes.
                if (AreApart(a, b, Vector3.Cross(own[i], its[j]), way, own, its))
                    return false;
            }
        }

        return true;

        static Vector3 Axis(in Solid box, int axis) =>
            Vector3.Transform(axis == 0 ? Vector3.UnitX : axis == 1 ? Vector3.UnitY : Vector3.UnitZ, box.turn);

        // Parallel edges give a cross product near zero, where rounding would decide, so it is
        // skipped. Other axes needn't be of unit length, as both sides of the comparison scale
        // alike.
        static bool AreApart(in Solid a, in Solid b, Vector3 axis, Vector3 way, Span<Vector3> own, Span<Vector3> its) =>
            axis.LengthSquared() > 1e-6f && MathF.Abs(Vector3.Dot(way, axis)) > Width(a.half, own, axis)
            + Width(b.half, its, axis);

        static float Width(Vector3 half, Span<Vector3> axes, Vector3 axis) => MathF.Abs(Vector3.Dot(axes[0], axis)) * half.X
            + MathF.Abs(Vector3.Dot(axes[1], axis)) * half.Y + MathF.Abs(Vector3.Dot(axes[2], axis)) * half.Z;
    }

    /// <summary>
    /// Finds the best s on the first line, the best t for it, then s again for that t, since
    /// clamping t may shift it. Parallel lines start from s = 0. From (0,0,0) along (2,0,0) to the
    /// lone point (3,1,0): t = 0, s = 6/4 clamped to 1, squared distance 2.
    /// </summary>
    private static float LineDistanceSquared(Vector3 a, Vector3 wayA, Vector3 b, Vector3 wayB)
    {
        var between = a - b;
        float aa = wayA.LengthSquared(), bb = wayB.LengthSquared(), ab = Vector3.Dot(wayA, wayB);
        float ta = Vector3.Dot(wayA, between), tb = Vector3.Dot(wayB, between);
        var across = aa * bb - ab * ab;
        var s = across > 1e-9f ? Math.Clamp((ab * tb - bb * ta) / across, 0, 1) : 0;
        var t = bb > 1e-9f ? Math.Clamp((ab * s + tb) / bb, 0, 1) : 0;
        s = aa > 1e-9f ? Math.Clamp((ab * t - ta) / aa, 0, 1) : 0;
        return Vector3.DistanceSquared(a + wayA * s, b + wayB * t);
    }

    /// <summary>
    /// Keeps the latest entry and the earliest exit over the three pairs of faces. Distance counts
    /// in lengths of direction, and both results mean something only when this returns true.
    /// </summary>
    private bool RayMeetsBox(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        var back = Quaternion.Conjugate(turn);
        Vector3 from = Vector3.Transform(origin - centre, back), way = Vector3.Transform(direction, back);
        (distance, normal) = (float.NegativeInfinity, default);
        var leave = float.PositiveInfinity;
        for (var axis = 0; axis < 3; axis++)
        {
            // A ray parallel to these faces never crosses them: it misses when outside them,
            // otherwise they set no limit.
            if (MathF.Abs(way[axis]) < 1e-9f)
            {
                if (MathF.Abs(from[axis]) > half[axis])
                    return false;
                continue;
            }

            var side = MathF.Sign(way[axis]);
            // With half size 1, a start at -3 and a way of 1, it enters at (-1 + 3) / 1 = 2 and
            // leaves at 4.
            var enter = (-side * half[axis] - from[axis]) / way[axis];
            leave = MathF.Min(leave, (side * half[axis] - from[axis]) / way[axis]);
            if (enter <= distance)
                continue;
            distance = enter;
            normal = default;
            normal[axis] = -side;
        }

        normal = Vector3.Transform(normal, turn);
        // A negative entry means that the ray begins inside or the box lies behind it.
        return distance >= 0 && distance <= leave;
    }

    private bool RayMeetsCapsule(Vector3 origin, Vector3 direction, out float distance, out Vector3 normal)
    {
        (distance, normal) = (float.PositiveInfinity, default);
        if (Vector3.DistanceSquared(origin, NearestOnLine(origin)) < radius * radius)
            return false;
        // The caps are whole spheres around the two ends of the line.
        distance = MathF.Min(Enter(origin - centre - half, direction, radius), Enter(origin - centre + half, direction, radius));
        if (half != Vector3.Zero)
        {
            var axis = Vector3.Normalize(half);
            var (from, way) = (origin - centre, direction);
            // Without the part along the axis, the side becomes a circle around zero, and the
            // distance along the ray stays the same.
            from -= axis * Vector3.Dot(from, axis);
            way -= axis * Vector3.Dot(way, axis);
            var enter = Enter(from, way, radius);
            // The circle stands for an endless cylinder, so a hit counts only between the two
            // ends; beyond them the caps decide.
            if (enter < distance && MathF.Abs(Vector3.Dot(origin + direction * enter - centre, axis)) <= half.Length())
                distance = enter;
        }

        if (float.IsInfinity(distance))
            return false;
        var point = origin + direction * distance;
        normal = Vector3.Normalize(point - NearestOnLine(point));
        return true;
    }

    private Vector3 NearestOnLine(Vector3 point) => half == Vector3.Zero
        ? centre
        : centre + half * Math.Clamp(Vector3.Dot(point - centre, half) / half.LengthSquared(), -1, 1);

    /// <summary>Where a ray comes within a radius of the origin; endless when it doesn't.</summary>
    private static float Enter(Vector3 from, Vector3 way, float radius)
    {
        // Solves |from + way * t| = radius for the smaller t. From (-3,0,0) along (1,0,0) with
        // radius 1: a = 1, b = -3, c = 8, root = 1, so t = 2. A positive b means moving away, and
        // a tiny a no movement, as for a ray along a capsule's axis.
        float a = way.LengthSquared(), b = Vector3.Dot(from, way), c = from.LengthSquared() - radius * radius;
        var root = b * b - a * c;
        if (a < 1e-9f || root < 0 || b > 0)
            return float.PositiveInfinity;
        var enter = (-b - MathF.Sqrt(root)) / a;
        return enter >= 0 ? enter : float.PositiveInfinity;
    }
}
