/*
 * Cuts a surface's triangles at one height and answers, in x and z, how deep two such outlines
 * reach into each other and how far a point is from one. Cut gathers loose edges in no order and
 * widens the bounding box; Holds tests the boxes, then the other's edges against the convex hull
 * of its own, and From works on the bare edges. The hull is kept from its first use, so all cuts
 * come before the first Holds.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where a surface is cut at one height over the ground, seen from above: what stands in what is told by it, exactly.</summary>
public sealed class Section
{
    private readonly List<(Vector2 From, Vector2 To)> edges = [];
    private Vector2 low = new(float.MaxValue), high = new(float.MinValue);
    private Vector2[]? around;

    public bool IsEmpty => edges.Count == 0;

    private Vector2[] Around => around ??= Hull();

    /// <summary>A triangle of the surface.</summary>
    public void Cut(Vector3 a, Vector3 b, Vector3 c, float height)
    {
        Span<Vector2> ends = stackalloc Vector2[3];
        var count = 0;
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, b), (b, c), (c, a)])
        {
            // A corner exactly at the height counts as above, so a triangle gives two ends or
            // none, and the division never meets a level side.
            if (from.Y < height != to.Y < height && Vector3.Lerp(from, to, (height - from.Y) / (to.Y - from.Y)) is var end)
                ends[count++] = new Vector2(end.X, end.Z);
        }

        if (count < 2)
            return;
        edges.Add((ends[0], ends[1]));
        (low, high) = (Vector2.Min(low, Vector2.Min(ends[0], ends[1])), Vector2.Max(high, Vector2.Max(ends[0], ends[1])));
    }

    /// <summary>Whether another's surface is seen in this body, more than so deep, or this body in the other.</summary>
    public bool Holds(Section other, float deep)
    {
        // A hull of fewer than three corners has no inside.
        if (IsEmpty || other.IsEmpty || low.X + deep > other.high.X || low.Y + deep > other.high.Y || high.X - deep < other.low.X || high.Y - deep < other.low.Y || Around.Length < 3)
            return false;
        foreach (var (from, to) in other.edges)
        {
            if (Passes(from, to, deep))
                return true;
        }

        // All of it may stand within the other's walls.
        return other.From((low + high) / 2) == 0;
    }

    /// <summary>How far it is from a point to the surface; 0 within it.</summary>
    public float From(Vector2 point)
    {
        // Without edges the distance stays float.MaxValue.
        var (least, walls) = (float.MaxValue, 0);
        foreach (var (from, to) in edges)
        {
            var way = to - from;
            var share = Math.Clamp(Vector2.Dot(point - from, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
            least = MathF.Min(least, Vector2.Distance(point, from + way * share));
            // An odd number of walls towards greater x means the point is within.
            if (IsLeftOf(from, to, point))
                walls++;
        }

        return walls % 2 == 1 ? 0 : least;
    }

    private static bool IsLeftOf(Vector2 from, Vector2 to, Vector2 point) =>
        from.Y < point.Y != to.Y < point.Y && from.X + (to.X - from.X) * (point.Y - from.Y) / (to.Y - from.Y) > point.X;

    private bool Passes(Vector2 from, Vector2 to, float deep)
    {
        // Clips the edge to the hull drawn in by deep; first and last are shares of the way. From
        // x = -1 to 3, with a side at x = 0 facing greater x and deep 0.5, far is -1.5, gains 4
        // and first 0.375, which is x = 0.5.
        var (first, last, way) = (0f, 1f, to - from);
        for (var i = 0; i < Around.Length; i++)
        {
            var side = Around[(i + 1) % Around.Length] - Around[i];
            var inwards = Vector2.Normalize(new Vector2(-side.Y, side.X));
            var (far, gains) = (Vector2.Dot(from - Around[i], inwards) - deep, Vector2.Dot(way, inwards));
            if (MathF.Abs(gains) < 1e-6f)
            {
                if (far < 0)
                    return false;
            }
            else if (gains > 0)
            {
                first = MathF.Max(first, -far / gains);
            }
            else
            {
                last = MathF.Min(last, -far / gains);
            }
        }

        return first < last;
    }

    /// <summary>The line around all of it, against the clock.</summary>
    private Vector2[] Hull()
    {
        Vector2[] points = [.. edges.SelectMany(static edge => new[] { edge.From, edge.To }).Distinct().OrderBy(static point => point.X).ThenBy(static point => point.Y)];
        return [.. Half(points), .. Half(points.Reverse())];

        static IEnumerable<Vector2> Half(IEnumerable<Vector2> points)
        {
            var line = new List<Vector2>();
            foreach (var point in points)
            {
                // Drops corners that turn clockwise or lie straight on; Passes needs this order
                // for its inward normals.
                while (line.Count > 1 && line[^1] - line[^2] is var last && point - line[^1] is var next && last.X * next.Y - last.Y * next.X <= 0)
                    line.RemoveAt(line.Count - 1);
                line.Add(point);
            }

            // The other half begins with this point.
            return line.SkipLast(1);
        }
    }
}
