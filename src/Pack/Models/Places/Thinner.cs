using System.Numerics;
using System.Runtime.InteropServices;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Takes corners out of a mesh that nobody misses from far away: one after the other moves onto a neighbour, as long as the surface stays where it was
/// and keeps its tones, but for what is lost between two pixels.
/// </summary>
internal sealed class Thinner
{
    /// <summary>So much may a tone, the way a surface faces (of 1), and how open it is differ where one sees it well.</summary>
    private const float ToneRoom = 9 / 255f, TurnRoom = 0.16f, OpenRoom = 18 / 255f;

    /// <summary>In pixels: what is smaller than this may change its tone, the more the smaller it is.</summary>
    private const float Plain = 9;

    /// <summary>How large a pixel is from where things count as far away.</summary>
    private const float Pixel = 4.6f / 360;

    /// <summary>One looks along the ground: of what lies on it one sees this share. What is smaller than a speck isn't missed, in square pixels.</summary>
    private const float Flat = 0.35f, Speck = 3;

    /// <summary>Ground may change only by this share of all that: it would show between flat stones, and its light runs over wide faces.</summary>
    private const float Ground = 0.35f;

    private readonly List<MeshVertex> vertices;
    private readonly float pixel;
    private readonly float care;

    /// <summary>Three corners a triangle; a triangle that is gone begins with -1.</summary>
    private readonly int[] triangles;

    /// <summary>For each vertex the point at which it lies, shared by all vertices there.</summary>
    private readonly List<int> pointOf = [];
    private readonly List<Vector3> points = [];
    private readonly List<List<int>> around = [];

    /// <summary>How far the surface has already moved at a point.</summary>
    private readonly List<float> moved = [];
    private readonly List<bool> isHeld = [];
    private readonly List<bool> isRim = [];

    private Thinner(Mesh mesh, float pixel)
    {
        (vertices, this.pixel, care) = ([.. mesh.Vertices], pixel, mesh.CastsShadow ? 1 : Ground);
        triangles = Array.ConvertAll(mesh.Triangles, static corner => (int)corner);
        var known = new Dictionary<(ushort, ushort, ushort), int>();
        foreach (var vertex in vertices)
        {
            ref var point = ref CollectionsMarshal.GetValueRefOrAddDefault(known, (vertex.X, vertex.Y, vertex.Z), out var exists);
            if (!exists)
            {
                point = points.Count;
                points.Add(new Vector3(vertex.X, vertex.Y, vertex.Z) * mesh.Grain);
                around.Add([]);
                moved.Add(0);
                isHeld.Add(false);
                isRim.Add(false);
            }

            pointOf.Add(point);
        }

        var edges = new Dictionary<(int, int), int>();
        for (var i = 0; i < triangles.Length; i += 3)
        {
            for (var n = 0; n < 3; n++)
            {
                int a = pointOf[triangles[i + n]], b = pointOf[triangles[i + (n + 1) % 3]];
                around[a].Add(i);
                CollectionsMarshal.GetValueRefOrAddDefault(edges, (Math.Min(a, b), Math.Max(a, b)), out _)++;
            }
        }

        foreach (var ((a, b), count) in edges)
        {
            if (count == 1)
                isRim[a] = isRim[b] = true;
            else if (count > 2)
                isHeld[a] = isHeld[b] = true; // leaves with two faces
        }

        // The ground goes on in the next mesh.
        for (var i = 0; i < isRim.Count && !mesh.CastsShadow; i++)
            isHeld[i] |= isRim[i];
    }

    /// <param name="mesh">What is seen from far away.</param>
    /// <param name="distance">From where, in distances from which things count as far away.</param>
    public static Mesh Thin(Mesh mesh, int distance)
    {
        if (mesh.Triangles.Length == 0)
            return mesh;
        var pixel = Pixel * distance;
        var thinner = new Thinner(mesh, pixel);
        thinner.LeaveSpecks();
        foreach (var share in (ReadOnlySpan<float>)[0.2f, 0.6f, 1])
        {
            for (var i = 0; i < thinner.points.Count; i++)
                thinner.TryMove(i, pixel * share * thinner.care);
        }

        var left = new List<ushort>();
        for (var i = 0; i < thinner.triangles.Length; i += 3)
        {
            if (thinner.triangles[i] >= 0)
                left.AddRange([(ushort)thinner.triangles[i], (ushort)thinner.triangles[i + 1], (ushort)thinner.triangles[i + 2]]);
        }

        if (left.Count == 0)
            return new Mesh(mesh.Origin, mesh.Grain, [], []) { Low = mesh.Low, High = mesh.High, CastsShadow = mesh.CastsShadow, IsWater = mesh.IsWater };
        var (vertices, triangles) = TriangleOrder.Of(thinner.vertices, left, mesh.Grain, []);
        return new Mesh(mesh.Origin, mesh.Grain, vertices, triangles) { Low = mesh.Low, High = mesh.High, CastsShadow = mesh.CastsShadow, IsWater = mesh.IsWater };
    }

    /// <summary>Takes away whole bodies that are hardly a pixel large.</summary>
    private void LeaveSpecks()
    {
        var isKnown = new bool[points.Count];
        var body = new List<int>();
        for (var first = 0; first < points.Count; first++)
        {
            if (isKnown[first] || around[first].Count == 0)
                continue;
            body.Clear();
            body.Add(first);
            isKnown[first] = true;
            Vector3 low = points[first], high = low;
            for (var i = 0; i < body.Count; i++)
            {
                (low, high) = (Vector3.Min(low, points[body[i]]), Vector3.Max(high, points[body[i]]));
                foreach (var triangle in around[body[i]])
                {
                    for (var n = triangle; n < triangle + 3; n++)
                    {
                        if (!isKnown[pointOf[triangles[n]]])
                            body.Add(pointOf[triangles[n]]);
                        isKnown[pointOf[triangles[n]]] = true;
                    }
                }
            }

            var size = (high - low) / pixel;
            var wide = MathF.Max(size.X, size.Z);
            if (wide * (size.Y + Flat * wide) > Speck)
                continue;
            foreach (var point in body)
            {
                foreach (var triangle in around[point])
                    triangles[triangle] = -1;
                around[point].Clear();
            }
        }
    }

    /// <summary>Moves a point onto that neighbour where it is missed least, if there is one.</summary>
    private void TryMove(int from, float room)
    {
        if (isHeld[from] || around[from].Count == 0 || moved[from] > room)
            return;
        var (best, least) = (-1, room);
        foreach (var neighbour in NeighboursOf(from))
        {
            if (Cost(from, neighbour, least) is var cost && cost < least)
                (best, least) = (neighbour, cost);
        }

        if (best < 0)
            return;
        var own = around[from].ToArray();
        var partners = PartnersOf(from, best);
        foreach (var (corner, partner) in partners)
        {
            if (partner >= 0)
                continue;
            var sample = vertices[around[best].SelectMany(triangle => triangles[triangle..(triangle + 3)]).First(other => pointOf[other] == best)];
            partners[corner] = vertices.Count;
            vertices.Add(vertices[corner] with { X = sample.X, Y = sample.Y, Z = sample.Z });
            pointOf.Add(best);
        }

        foreach (var triangle in own)
        {
            if (Has(triangle, best))
            {
                foreach (var corner in triangles.AsSpan(triangle, 3))
                    around[pointOf[corner]].Remove(triangle);
                triangles[triangle] = -1;
                continue;
            }

            for (var n = triangle; n < triangle + 3; n++)
            {
                if (pointOf[triangles[n]] == from)
                    triangles[n] = partners[triangles[n]];
            }

            around[best].Add(triangle);
        }

        around[from].Clear();
        moved[best] = MathF.Max(moved[best], least);
    }

    private HashSet<int> NeighboursOf(int point)
    {
        var result = new HashSet<int>();
        foreach (var triangle in around[point])
        {
            for (var n = triangle; n < triangle + 3; n++)
                result.Add(pointOf[triangles[n]]);
        }

        result.Remove(point);
        return result;
    }

    private bool Has(int triangle, int point) =>
        pointOf[triangles[triangle]] == point || pointOf[triangles[triangle + 1]] == point || pointOf[triangles[triangle + 2]] == point;

    /// <summary>Which vertex at one point takes the place of each at the other: that of the same face, else one that looks like it; -1 if there is none.</summary>
    private Dictionary<int, int> PartnersOf(int from, int to)
    {
        var partners = new Dictionary<int, int>();
        var others = new HashSet<int>();
        foreach (var triangle in around[to])
        {
            int own = -1, other = -1;
            for (var n = triangle; n < triangle + 3; n++)
            {
                if (pointOf[triangles[n]] == from)
                    own = triangles[n];
                else if (pointOf[triangles[n]] == to)
                    other = triangles[n];
            }

            others.Add(other);
            if (own >= 0)
                partners[own] = other;
        }

        foreach (var triangle in around[from])
        {
            for (var n = triangle; n < triangle + 3; n++)
            {
                if (pointOf[triangles[n]] != from || partners.ContainsKey(triangles[n]))
                    continue;
                var look = Look.Of(vertices[triangles[n]]);
                var similar = others.MinBy(other => Difference(Look.Of(vertices[other]), look));
                partners.Add(triangles[n], Difference(Look.Of(vertices[similar]), look) < 1 ? similar : -1);
            }
        }

        return partners;
    }

    /// <summary>How far the surface would move; infinite where something else would be missed.</summary>
    private float Cost(int from, int to, float most)
    {
        var gone = 0;
        foreach (var triangle in around[from])
            gone += Has(triangle, to) ? 1 : 0;
        if (gone != (isRim[from] ? 1 : 2) || gone == around[from].Count)
            return float.MaxValue;
        var shared = NeighboursOf(from);
        shared.IntersectWith(NeighboursOf(to));
        if (shared.Count != gone)
            return float.MaxValue;

        var partners = PartnersOf(from, to);
        var at = points[from];
        var reach = 0f;
        var farthest = 0f;
        Span<float> missed = stackalloc float[partners.Count];
        missed.Fill(float.MaxValue);
        var wedges = partners.Keys.ToArray();
        foreach (var triangle in around[from])
        {
            if (Has(triangle, to))
                continue;
            var (a, b, c) = (PlaceOf(triangle), PlaceOf(triangle + 1), PlaceOf(triangle + 2));
            var before = Vector3.Cross(b - a, c - a);
            reach = MathF.Max(reach, MathF.Max(Vector3.Distance(a, at), MathF.Max(Vector3.Distance(b, at), Vector3.Distance(c, at))));
            (a, b, c) = (a == at ? points[to] : a, b == at ? points[to] : b, c == at ? points[to] : c);
            var after = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(before, after) < 0.3f * before.Length() * after.Length() || after.LengthSquared() < 1e-14f)
                return float.MaxValue;
            var (spot, shares) = Nearest(at, a, b, c);
            var off = Vector3.Distance(spot, at);
            if (off > most)
                continue;
            var look = LookOf(triangle) * shares.X + LookOf(triangle + 1) * shares.Y + LookOf(triangle + 2) * shares.Z;
            for (var n = 0; n < wedges.Length; n++)
                missed[n] = MathF.Min(missed[n], Difference(look, Look.Of(vertices[wedges[n]])));
            farthest = MathF.Max(farthest, off);
        }

        var weight = MathF.Min(1, reach / (pixel * Plain));
        foreach (var difference in missed)
        {
            if (difference * weight > care)
                return float.MaxValue;
        }

        return moved[from] + farthest;

        Look LookOf(int corner) => Look.Of(vertices[partners.TryGetValue(triangles[corner], out var partner) && partner >= 0 ? partner : triangles[corner]]);
    }

    private Vector3 PlaceOf(int corner) => points[pointOf[triangles[corner]]];

    /// <summary>1 is as much as may be.</summary>
    private static float Difference(Look a, Look b)
    {
        var tone = Vector3.Abs(a.Tone - b.Tone);
        return MathF.Max(MathF.Max(tone.X, MathF.Max(tone.Y, tone.Z)) / ToneRoom, MathF.Max((a.Turn - b.Turn).Length() / TurnRoom, MathF.Max(
            MathF.Abs(a.Rest.X - b.Rest.X) / OpenRoom, MathF.Max(MathF.Abs(a.Rest.Y - b.Rest.Y), MathF.Abs(a.Rest.Z - b.Rest.Z)) / OpenRoom)));
    }

    /// <summary>The point of a triangle that lies nearest to another, and what its corners have in it.</summary>
    private static (Vector3 Spot, Vector3 Shares) Nearest(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a, ac = c - a, ap = p - a;
        float d1 = Vector3.Dot(ab, ap), d2 = Vector3.Dot(ac, ap);
        if (d1 <= 0 && d2 <= 0)
            return (a, Vector3.UnitX);
        var bp = p - b;
        float d3 = Vector3.Dot(ab, bp), d4 = Vector3.Dot(ac, bp);
        if (d3 >= 0 && d4 <= d3)
            return (b, Vector3.UnitY);
        var vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return Mix(d1 / (d1 - d3), 0);
        var cp = p - c;
        float d5 = Vector3.Dot(ab, cp), d6 = Vector3.Dot(ac, cp);
        if (d6 >= 0 && d5 <= d6)
            return (c, Vector3.UnitZ);
        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return Mix(0, d2 / (d2 - d6));
        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
        {
            var share = (d4 - d3) / (d4 - d3 + (d5 - d6));
            return Mix(1 - share, share);
        }

        var all = 1 / (va + vb + vc);
        return Mix(vb * all, vc * all);

        (Vector3, Vector3) Mix(float v, float w) => (a + ab * v + ac * w, new Vector3(1 - v - w, v, w));
    }

    /// <summary>How a corner looks. The rest: open sky, gloss, wind.</summary>
    private readonly record struct Look(Vector3 Tone, Vector3 Turn, Vector3 Rest)
    {
        public static Look Of(in MeshVertex vertex) => new(new Vector3(vertex.Red, vertex.Green, vertex.Blue) / 255,
            new Vector3(vertex.NormalX, vertex.NormalY, vertex.NormalZ) / 127, new Vector3(vertex.Open, vertex.Gloss, vertex.Sway) / 255);

        public static Look operator *(Look look, float share) => new(look.Tone * share, look.Turn * share, look.Rest * share);

        public static Look operator +(Look a, Look b) => new(a.Tone + b.Tone, a.Turn + b.Turn, a.Rest + b.Rest);
    }
}
