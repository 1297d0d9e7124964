using System.Numerics;
using System.Runtime.Intrinsics;

namespace Harbour.Pack;

/// <summary>
/// Finds how open a spot is: short rays go out from it, and what they meet takes light away. The triangles lie in a tree of
/// boxes, so that a ray only looks at those near it.
/// </summary>
internal sealed class ShadeRays
{
    private const int LeafSize = 8;

    private readonly Triangle[] triangles;
    private readonly Node[] nodes;
    private readonly List<Leaf> leaves = [];
    private readonly Vector3[] directions;
    private readonly float reach;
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

        nodes = new Node[Math.Max(1, triangles.Length * 2)];
        if (triangles.Length > 0)
            Split(0, triangles.Length, middles);
    }

    /// <summary>Spots a unit of length between which the shade hardly changes.</summary>
    public float Fineness => 14 / reach;

    /// <summary>1 in the open, less in corners.</summary>
    /// <param name="at">The spot.</param>
    /// <param name="normal">The way from the surface.</param>
    /// <param name="ground">Height of the ground, which takes light too.</param>
    /// <param name="every">1 for all rays, 2 for every second.</param>
    public float Openness(Vector3 at, Vector3 normal, float ground, int every = 1)
    {
        var x = Vector3.Normalize(Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
        var z = Vector3.Cross(x, normal);
        var from = at + normal * 0.012f;
        var above = from.Y - ground;
        var shut = 0f;
        for (var i = 0; i < directions.Length; i += every)
        {
            var way = directions[i];
            var ray = x * way.X + normal * way.Y + z * way.Z;
            var hit = ray.Y < 0 && above > -0.05f ? MathF.Min(reach, MathF.Max(0, above / -ray.Y)) : reach;
            if (nodeCount > 0)
                hit = Nearest(from, ray, hit);
            shut += 1 - hit / reach;
        }

        return 1 - shut * every / directions.Length;
    }

    private float Nearest(Vector3 from, Vector3 ray, float hit)
    {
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
            if (enter > leave || leave < 0 || enter > hit)
                continue;
            if (node.Axis >= 0)
            {
                // The nearer half comes first: what it hits spares the other.
                var isForwards = ray[node.Axis] > 0;
                waiting[count++] = isForwards ? node.Second : node.First;
                waiting[count++] = isForwards ? node.First : node.Second;
                continue;
            }

            hit = leaves[node.First].Nearest(from, ray, hit);
        }

        return hit;
    }

    /// <summary>Makes the node for a run of triangles and those below it: halves by the longest side.</summary>
    private int Split(int first, int count, Vector3[] middles)
    {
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
            nodes[index] = new Node(low, high, leaves.Count, 0, -1);
            leaves.Add(new Leaf(triangles.AsSpan(first, count)));
            return index;
        }

        var size = highMiddle - lowMiddle;
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        var border = (lowMiddle[axis] + highMiddle[axis]) / 2;
        var split = first;
        for (var i = first; i < first + count; i++)
        {
            if (middles[i][axis] >= border)
                continue;
            (triangles[i], triangles[split]) = (triangles[split], triangles[i]);
            (middles[i], middles[split]) = (middles[split], middles[i]);
            split++;
        }

        if (split == first || split == first + count)
            split = first + count / 2;
        var left = Split(first, split - first, middles);
        var right = Split(split, first + count - split, middles);
        nodes[index] = new Node(low, high, left, right, axis);
        return index;
    }

    private readonly record struct Triangle(Vector3 Corner, Vector3 First, Vector3 Second);

    /// <summary>A box with two nodes in it, parted across an axis, or with a leaf (axis -1).</summary>
    private readonly record struct Node(Vector3 Low, Vector3 High, int First, int Second, int Axis);

    /// <summary>Up to eight triangles, met by a ray all at once.</summary>
    private sealed class Leaf
    {
        private readonly Wide corner, first, second;

        public Leaf(ReadOnlySpan<Triangle> triangles)
        {
            Span<float> parts = stackalloc float[9 * LeafSize];
            for (var i = 0; i < triangles.Length; i++)
            {
                var t = triangles[i];
                for (var axis = 0; axis < 3; axis++)
                {
                    parts[axis * LeafSize + i] = t.Corner[axis];
                    parts[(axis + 3) * LeafSize + i] = t.First[axis];
                    parts[(axis + 6) * LeafSize + i] = t.Second[axis];
                }
            }

            (corner, first, second) = (Wide.From(parts), Wide.From(parts[(3 * LeafSize)..]), Wide.From(parts[(6 * LeafSize)..]));
        }

        /// <summary>The nearest distance at which the ray meets one of them, if it is below the one so far.</summary>
        public float Nearest(Vector3 from, Vector3 ray, float hit)
        {
            var way = new Wide(Vector256.Create(ray.X), Vector256.Create(ray.Y), Vector256.Create(ray.Z));
            var p = way.Cross(second);
            var size = first.Dot(p);
            var inverse = Vector256<float>.One / size;
            var rest = new Wide(Vector256.Create(from.X) - corner.X, Vector256.Create(from.Y) - corner.Y,
                Vector256.Create(from.Z) - corner.Z);
            var u = rest.Dot(p) * inverse;
            var q = rest.Cross(first);
            var v = way.Dot(q) * inverse;
            var distance = second.Dot(q) * inverse;
            var zero = Vector256<float>.Zero;
            var met = Vector256.GreaterThan(Vector256.Abs(size), Vector256.Create(1e-9f)) & Vector256.GreaterThanOrEqual(u, zero)
                & Vector256.GreaterThanOrEqual(v, zero) & Vector256.LessThanOrEqual(u + v, Vector256<float>.One)
                & Vector256.GreaterThanOrEqual(distance, zero) & Vector256.LessThan(distance, Vector256.Create(hit));
            if (met == zero)
                return hit;
            var near = Vector256.ConditionalSelect(met, distance, Vector256.Create(hit));
            for (var i = 0; i < LeafSize; i++)
                hit = MathF.Min(hit, near[i]);
            return hit;
        }
    }

    /// <summary>Eight vectors side by side.</summary>
    private readonly record struct Wide(Vector256<float> X, Vector256<float> Y, Vector256<float> Z)
    {
        public static Wide From(ReadOnlySpan<float> parts) =>
            new(Vector256.Create(parts), Vector256.Create(parts[LeafSize..]), Vector256.Create(parts[(2 * LeafSize)..]));

        public Wide Cross(Wide other) => new(Y * other.Z - Z * other.Y, Z * other.X - X * other.Z, X * other.Y - Y * other.X);

        public Vector256<float> Dot(Wide other) => X * other.X + Y * other.Y + Z * other.Z;
    }
}
