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

    /// <summary>Boxes that a ray is held against at once.</summary>
    private const int BunchSize = 8;

    private readonly Triangle[] triangles;
    private readonly Node[] nodes;
    private readonly List<Leaf> leaves = [];
    private readonly List<Bunch> bunches = [];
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
            Gather(Split(0, triangles.Length, middles));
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
            if (bunches.Count > 0)
                hit = Nearest(from, ray, hit);
            shut += 1 - hit / reach;
        }

        return 1 - shut * every / directions.Length;
    }

    /// <summary>Nothing stands in the way so far.</summary>
    public bool IsFree(Vector3 from, Vector3 way, float length) => bunches.Count == 0 || Nearest(from, way, length) >= length;

    private float Nearest(Vector3 from, Vector3 ray, float hit)
    {
        Span<int> waiting = stackalloc int[128];
        var count = 1;
        waiting[0] = 0;
        var start = Wide.Of(from);
        var perUnit = Vector3.One / ray;
        var isStraight = !float.IsFinite(MathF.Abs(perUnit.X) + MathF.Abs(perUnit.Y) + MathF.Abs(perUnit.Z));
        var inverse = Wide.Of(perUnit);
        while (count > 0)
        {
            var next = waiting[--count];
            if (next < 0)
            {
                hit = leaves[~next].Nearest(from, ray, hit);
                continue;
            }

            // The nearer ones come first: what they hit spares the others.
            var bunch = bunches[next];
            var met = bunch.Meets(start, inverse, isStraight, hit);
            var isForwards = ray[bunch.Axis] > 0;
            while (met != 0)
            {
                var i = isForwards ? BitOperations.Log2(met) : BitOperations.TrailingZeroCount(met);
                met &= ~(1u << i);
                waiting[count++] = bunch.Parts[i];
            }
        }

        return hit;
    }

    /// <summary>Takes the boxes of three halvings together. Gives the number of the bunch; a leaf's is below 0.</summary>
    private int Gather(int root)
    {
        var parts = new List<int> { root };
        for (var round = 0; round < 3; round++)
            parts = [.. parts.SelectMany(p => nodes[p].Axis < 0 ? (int[])[p] : [nodes[p].First, nodes[p].Second])];
        var number = bunches.Count;
        var bunch = new Bunch([.. parts.Select(p => nodes[p])], Math.Max(0, nodes[root].Axis));
        bunches.Add(bunch);
        for (var i = 0; i < parts.Count; i++)
            bunch.Parts[i] = nodes[parts[i]].Axis < 0 ? ~nodes[parts[i]].First : Gather(parts[i]);
        return number;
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

    /// <summary>Up to eight boxes, lying in order along an axis.</summary>
    private sealed class Bunch
    {
        private readonly Wide low, high;
        private readonly uint all;

        public Bunch(Node[] boxes, int axis)
        {
            Span<float> lows = stackalloc float[3 * BunchSize], highs = stackalloc float[3 * BunchSize];
            for (var i = 0; i < boxes.Length; i++)
            {
                for (var side = 0; side < 3; side++)
                    (lows[side * BunchSize + i], highs[side * BunchSize + i]) = (boxes[i].Low[side], boxes[i].High[side]);
            }

            (low, high, all, Axis) = (Wide.From(lows), Wide.From(highs), (1u << boxes.Length) - 1, axis);
        }

        public int Axis { get; }

        /// <summary>For each box: the bunch of those in it, or its leaf.</summary>
        public int[] Parts { get; } = new int[BunchSize];

        /// <summary>The boxes that a ray enters before it hits something, a bit each.</summary>
        /// <param name="from">Where the ray begins.</param>
        /// <param name="inverse">One through its way.</param>
        /// <param name="isStraight">It runs along an axis or between two of them.</param>
        /// <param name="hit">How far it goes.</param>
        public uint Meets(in Wide from, in Wide inverse, bool isStraight, float hit)
        {
            var (ax, bx) = ((low.X - from.X) * inverse.X, (high.X - from.X) * inverse.X);
            var (ay, by) = ((low.Y - from.Y) * inverse.Y, (high.Y - from.Y) * inverse.Y);
            var (az, bz) = ((low.Z - from.Z) * inverse.Z, (high.Z - from.Z) * inverse.Z);
            Vector256<float> enter, leave;
            if (isStraight)
            {
                // A ray along a side of a box gives no number there: it counts as met.
                enter = Vector256.Max(Vector256.Min(ax, bx), Vector256.Max(Vector256.Min(ay, by), Vector256.Min(az, bz)));
                leave = Vector256.Min(Vector256.Max(ax, bx), Vector256.Min(Vector256.Max(ay, by), Vector256.Max(az, bz)));
            }
            else
            {
                enter = Vector256.MaxNative(Vector256.MinNative(ax, bx),
                    Vector256.MaxNative(Vector256.MinNative(ay, by), Vector256.MinNative(az, bz)));
                leave = Vector256.MinNative(Vector256.MaxNative(ax, bx),
                    Vector256.MinNative(Vector256.MaxNative(ay, by), Vector256.MaxNative(az, bz)));
            }

            var missed = Vector256.GreaterThan(enter, leave) | Vector256.LessThan(leave, Vector256<float>.Zero)
                | Vector256.GreaterThan(enter, Vector256.Create(hit));
            return all & ~missed.ExtractMostSignificantBits();
        }
    }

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
            var way = Wide.Of(ray);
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
        /// <summary>The same vector eight times.</summary>
        public static Wide Of(Vector3 one) => new(Vector256.Create(one.X), Vector256.Create(one.Y), Vector256.Create(one.Z));

        public static Wide From(ReadOnlySpan<float> parts) =>
            new(Vector256.Create(parts), Vector256.Create(parts[LeafSize..]), Vector256.Create(parts[(2 * LeafSize)..]));

        public Wide Cross(Wide other) => new(Y * other.Z - Z * other.Y, Z * other.X - X * other.Z, X * other.Y - Y * other.X);

        public Vector256<float> Dot(Wide other) => X * other.X + Y * other.Y + Z * other.Z;
    }
}
