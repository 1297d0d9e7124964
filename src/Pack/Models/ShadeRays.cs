/*
 * Builds a tree of boxes over a list of triangles once, then answers how much light reaches a
 * spot. The constructor spreads a fixed fan of directions and sorts its own triangles into runs,
 * one for each leaf. Openness turns that fan to the normal, limits each ray by reach and ground,
 * and lets Nearest shorten it with what the tree holds. It only reads what the constructor built.
 */
using System.Numerics;

namespace Harbour.Pack;

/// <summary>
/// Finds how open a spot is: short rays go out from it, and what they meet takes light away. The triangles lie in a tree of
/// boxes, so that a ray only looks at those near it.
/// </summary>
internal sealed class ShadeRays
{
    private const int LeafSize = 4;

    private readonly Triangle[] triangles;
    private readonly Node[] nodes;
    private readonly Vector3[] directions;
    private readonly float reach;
    /// <summary>
    /// Stays 0 when there are no triangles; Openness then skips the tree.
    /// </summary>
    private int nodeCount;

    /// <param name="points">Three a triangle.</param>
    /// <param name="reach">What is further away takes no light.</param>
    /// <param name="count">Rays a spot.</param>
    public ShadeRays(List<Vector3> points, float reach, int count)
    {
        this.reach = reach;
        directions = new Vector3[count];
        for (var i = 0; i < count; i++)
        {
            // Height falls in equal steps but stays above 0.07, so no ray runs along the surface
            // itself: with 10 rays from 0.9535 to 0.1165.
            var up = 1 - (i + 0.5f) / count * 0.93f;
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            directions[i] = new Vector3(cos, 0, sin) * MathF.Sqrt(1 - up * up) + new Vector3(0, up, 0);
        }

        triangles = new Triangle[points.Count / 3];
        var middles = new Vector3[triangles.Length];
        for (var i = 0; i < triangles.Length; i++)
        {
            var (a, b, c) = (points[i * 3], points[i * 3 + 1], points[i * 3 + 2]);
            triangles[i] = new Triangle(a, b - a, c - a);
            middles[i] = (Vector3.Min(a, Vector3.Min(b, c)) + Vector3.Max(a, Vector3.Max(b, c))) / 2;
        }

        // Both halves of a split hold at least one triangle, so n triangles need at most 2n - 1
        // nodes.
        nodes = new Node[Math.Max(1, triangles.Length * 2)];
        if (triangles.Length > 0)
            Split(0, triangles.Length, middles);
    }

    /// <summary>1 in the open, less in corners.</summary>
    /// <param name="at">The spot.</param>
    /// <param name="normal">The way from the surface.</param>
    /// <param name="ground">Height of the ground, which takes light too.</param>
    public float Openness(Vector3 at, Vector3 normal, float ground)
    {
        // The normal must have length 1. A helper axis parallel to it would give a cross product
        // of zero, hence the second choice for steep normals.
        var x = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        var z = Vector3.Cross(x, normal);
        // Lifted a little, or the surface under the spot would count as a hit at distance 0.
        var from = at + normal * 0.012f;
        var above = from.Y - ground;
        var shut = 0f;
        foreach (var way in directions)
        {
            var ray = x * way.X + normal * way.Y + z * way.Z;
            // A falling ray ends at the ground: 0.3 above it with a slope of -0.5 gives 0.6. Up to
            // 0.05 below ground it is shut at once; deeper down the ground is left out.
            var hit = ray.Y < 0 && above > -0.05f ? MathF.Min(reach, MathF.Max(0, above / -ray.Y)) : reach;
            if (nodeCount > 0)
                hit = Nearest(from, ray, hit);
            shut += 1 - hit / reach;
        }

        return 1 - shut / directions.Length;
    }

    private float Nearest(Vector3 from, Vector3 ray, float hit)
    {
        // Each level leaves at most one more node waiting, so 64 places last for leaves up to 63
        // levels below the root.
        Span<int> waiting = stackalloc int[64];
        var count = 1;
        waiting[0] = 0;
        var inverse = Vector3.One / ray;
        while (count > 0)
        {
            ref readonly var node = ref nodes[waiting[--count]];
            Vector3 a = (node.Low - from) * inverse, b = (node.High - from) * inverse;
            Vector3 near = Vector3.Min(a, b), far = Vector3.Max(a, b);
            var enter = MathF.Max(near.X, MathF.Max(near.Y, near.Z));
            var leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
            // Skips boxes that the ray misses, that lie behind it, or that begin beyond the
            // nearest hit so far.
            if (enter > leave || leave < 0 || enter > hit)
                continue;
            if (node.Count == 0)
            {
                waiting[count++] = node.First;
                waiting[count++] = node.Second;
                continue;
            }

            foreach (ref readonly var triangle in triangles.AsSpan(node.First, node.Count))
                hit = MathF.Min(hit, Distance(from, ray, triangle));
        }

        return hit;
    }

    /// <summary>
    /// Solves from + ray * distance = corner + u * first + v * second. Both faces count, and
    /// MaxValue means no hit, so it loses every Min in Nearest.
    /// </summary>
    private static float Distance(Vector3 from, Vector3 ray, in Triangle t)
    {
        var p = Vector3.Cross(ray, t.Second);
        var size = Vector3.Dot(t.First, p);
        if (MathF.Abs(size) < 1e-9f)
            return float.MaxValue;
        var way = from - t.Corner;
        var u = Vector3.Dot(way, p) / size;
        if (u is < 0 or > 1)
            return float.MaxValue;
        var q = Vector3.Cross(way, t.First);
        var v = Vector3.Dot(ray, q) / size;
        var distance = Vector3.Dot(t.Second, q) / size;
        return v < 0 || u + v > 1 || distance < 0 ? float.MaxValue : distance;
    }

    /// <summary>Makes the node for a run of triangles and those below it: halves by the longest side.</summary>
    private int Split(int first, int count, Vector3[] middles)
    {
        // Taken before the halves are made, so the root is node 0, where Nearest begins.
        var index = nodeCount++;
        Vector3 low = new(float.MaxValue), high = new(float.MinValue), lowMiddle = low, highMiddle = high;
        for (var i = first; i < first + count; i++)
        {
            ref readonly var t = ref triangles[i];
            var (b, c) = (t.Corner + t.First, t.Corner + t.Second);
            low = Vector3.Min(low, Vector3.Min(t.Corner, Vector3.Min(b, c)));
            high = Vector3.Max(high, Vector3.Max(t.Corner, Vector3.Max(b, c)));
            lowMiddle = Vector3.Min(lowMiddle, middles[i]);
            highMiddle = Vector3.Max(highMiddle, middles[i]);
        }

        if (count <= LeafSize)
        {
            nodes[index] = new Node(low, high, first, 0, count);
            return index;
        }

        var size = highMiddle - lowMiddle;
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        var border = (lowMiddle[axis] + highMiddle[axis]) / 2;
        var split = first;
        for (var i = first; i < first + count; i++)
        {
            // Lower middles gather before split: 5, 1, 7, 2, 6 with border 4 become 1, 2, 7, 5, 6.
            // Both arrays swap alike, as middles[i] must belong to triangles[i].
            if (middles[i][axis] >= border)
                continue;
            (triangles[i], triangles[split]) = (triangles[split], triangles[i]);
            (middles[i], middles[split]) = (middles[split], middles[i]);
            split++;
        }

        // Where all middles coincide none is below the border; halving by count keeps the
        // recursion from going on without end.
        if (split == first || split == first + count)
            split = first + count / 2;
        var left = Split(first, split - first, middles);
        var right = Split(split, first + count - split, middles);
        nodes[index] = new Node(low, high, left, right, 0);
        return index;
    }

    /// <summary>
    /// First and Second are edges from Corner, not corners.
    /// </summary>
    private readonly record struct Triangle(Vector3 Corner, Vector3 First, Vector3 Second);

    /// <summary>A box with two nodes in it, or with a run of triangles.</summary>
    private readonly record struct Node(Vector3 Low, Vector3 High, int First, int Second, int Count);
}
