using System.Numerics;
using static System.MathF;

namespace Harbour.Pack;

/// <summary>A small closed surface in its own space. Everything in the world is made of seven kinds of them.</summary>
public sealed class Shape
{
    private const float EdgeLight = 0.16f;

    /// <summary>Three a triangle, counter-clockwise from outside.</summary>
    public List<Vector3> Points { get; } = [];

    /// <summary>One a triangle: painted lighter on edges, darker on undersides.</summary>
    public List<float> Light { get; } = [];

    /// <summary>One a corner where paint runs softly from one to the next; empty elsewhere.</summary>
    public List<float> SoftLight { get; } = [];

    /// <summary>Of water, one a corner: 0 at the shore, 1 far out.</summary>
    public List<float> Depth { get; } = [];

    /// <summary>Half its size, of a ball: skin is lit as if it were as round as that, however few sides it has.</summary>
    public Vector3? Round { get; private init; }

    /// <summary>Water without waves, which mirrors the sky.</summary>
    public bool IsStill { get; private init; }

    /// <summary>Faces that meet under a flatter angle, in degrees, share a soft normal.</summary>
    public float Crease { get; set; } = 50;

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, float light = 0)
    {
        if (Vector3.Cross(b - a, c - a).LengthSquared() < 1e-12f)
            return;
        Points.Add(a);
        Points.Add(b);
        Points.Add(c);
        Light.Add(light);
    }

    /// <summary>
    /// Block with bevelled, lightened edges. <paramref name="top"/> scales its upper face, <paramref name="rough"/> moves its
    /// corners: rocks, crystals.
    /// </summary>
    public static Shape Box(Vector3 size, Vector2 top, float bevel, float rough = 0, int seed = 0)
    {
        var shape = new Shape();
        var random = new Random(seed);
        var moved = new Vector3[8];
        for (var i = 0; i < 8; i++)
        {
            var chance = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle());
            moved[i] = (chance - new Vector3(0.5f)) * size * rough;
        }

        var half = size / 2;
        bevel = Min(bevel, Min(half.X, Min(half.Y, half.Z)) * 0.9f);

        for (var axis = 0; axis < 3; axis++)
        {
            int a = 1 << axis, b = 1 << ((axis + 1) % 3), c = 1 << ((axis + 2) % 3);
            foreach (var side in (ReadOnlySpan<int>)[0, a])
                Outwards(0, At(side, axis), At(side + b, axis), At(side + b + c, axis), At(side + c, axis));
            if (bevel <= 0)
                continue;
            foreach (var edge in (ReadOnlySpan<int>)[0, b, c, b + c])
            {
                int next = (axis + 1) % 3, last = (axis + 2) % 3;
                Outwards(edge == 0 ? 0 : EdgeLight, At(edge, next), At(edge + a, next), At(edge + a, last), At(edge, last));
            }
        }

        for (var i = 0; i < 8 && bevel > 0; i++)
            Outwards(EdgeLight, At(i, 0), At(i, 1), At(i, 2));
        return shape;

        // The corner's point that belongs to the face across an axis.
        Vector3 At(int corner, int axis)
        {
            var sign = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            var point = sign * (half - new Vector3(axis == 0 ? 0 : bevel, axis == 1 ? 0 : bevel, axis == 2 ? 0 : bevel));
            var up = size.Y == 0 ? 0 : point.Y / size.Y + 0.5f;
            return moved[corner] + point * new Vector3(1 + (top.X - 1) * up, 1, 1 + (top.Y - 1) * up);
        }

        void Outwards(float light, params ReadOnlySpan<Vector3> p)
        {
            var middle = Vector3.Zero;
            foreach (var point in p)
                middle += point;
            var inside = Vector3.Dot(Vector3.Cross(p[1] - p[0], p[2] - p[0]), middle) < 0;
            if (p.Length == 3)
                shape.Triangle(p[inside ? 2 : 0], p[1], p[inside ? 0 : 2], light);
            else if (inside)
                shape.Quad(p[3], p[2], p[1], p[0], light);
            else
                shape.Quad(p[0], p[1], p[2], p[3], light);
        }
    }

    /// <summary>Ellipsoid; <paramref name="square"/> 0 is round, 0.5 a soft cube: heads, fists, boots.</summary>
    public static Shape Ball(Vector3 size, float square, int sides)
    {
        var shape = new Shape { Crease = 80, Round = size / 2 };
        var count = sides / 2 + 1;
        var rings = new List<Vector3[]>();
        for (var i = 0; i <= count; i++)
        {
            var up = -PI / 2 + PI * i / count;
            var radius = i == 0 || i == count ? 0 : Bend(Cos(up));
            var ring = new Vector3[sides];
            for (var j = 0; j < sides; j++)
            {
                var angle = (j + 0.5f) * Tau / sides;
                ring[j] = new Vector3(radius * Bend(Cos(angle)), Bend(Sin(up)), radius * Bend(Sin(angle))) * size / 2;
            }

            rings.Add(ring);
        }

        shape.Skin(rings);
        return shape;

        float Bend(float value) => Sign(value) * Pow(Abs(value), 1 - square);
    }

    /// <summary>Tube along points (x, y, z, radius): limbs, horns, tails, locks of hair, roots. Its ends are round or open.</summary>
    public static Shape Tube(float[][] path, int sides, float flat, int steps, bool isRound = true)
    {
        var shape = new Shape { Crease = 80 };
        var points = Array.ConvertAll(path, p => new Vector4(p[0], p[1], p[2], p[3]));
        var line = new List<Vector4>();
        for (var i = 0; i + 1 < points.Length; i++)
        {
            for (var k = 0; k < steps; k++)
                line.Add(Spline(points[Math.Max(i - 1, 0)], points[i], points[i + 1], points[Math.Min(i + 2, points.Length - 1)],
                    k / (float)steps));
        }

        line.Add(points[^1]);
        var rings = new List<Vector3[]>();
        var x = Vector3.UnitX;
        for (var i = 0; i < line.Count; i++)
        {
            var along = Vector3.Normalize((line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]).AsVector3());
            if (Abs(Vector3.Dot(x, along)) > 0.95f)
                x = Vector3.UnitZ;
            x = Vector3.Normalize(x - along * Vector3.Dot(x, along));
            var z = Vector3.Cross(x, along) * flat;
            if (i == 0 && isRound)
            {
                Add(-1, 0);
                Add(-0.7f, 0.7f);
            }

            Add(0, 1);
            if (i == line.Count - 1 && isRound)
            {
                Add(0.7f, 0.7f);
                Add(1, 0);
            }

            void Add(float lift, float width)
            {
                var radius = line[i].W;
                rings.Add(Ring(line[i].AsVector3() + along * (radius * lift), x * (radius * width), z * (radius * width), sides));
            }
        }

        shape.Skin(rings);
        return shape;
    }

    /// <summary>
    /// Turned body from (radius, height) pairs, bottom to top: robes, hats, bowls, columns. <paramref name="jag"/> cuts the hem
    /// into points.
    /// </summary>
    public static Shape Lathe(float[][] profile, int sides, float depth, float crease, float jag)
    {
        var shape = new Shape { Crease = crease };
        var rings = profile.Select(row => At(row[0], row[1])).ToList();
        for (var i = 0; i < Math.Min(2, rings.Count) && jag != 0; i++)
        {
            var wider = 1 + Abs(jag) * 0.4f;
            for (var j = 0; j < sides; j += 2)
                rings[i][j] = rings[i][j] * new Vector3(wider, 1, wider) - new Vector3(0, jag, 0);
        }

        rings.Insert(0, At(0, profile[0][1] + Abs(jag)));
        rings.Add(At(0, profile[^1][1]));
        shape.Skin(rings, underside: -0.3f);
        return shape;

        Vector3[] At(float radius, float y) => Ring(new(0, y, 0), new(radius, 0, 0), new(0, 0, radius * depth), sides, 0.5f);
    }

    /// <summary>
    /// Plate from rows (half width, height[, shift aside]) with a ridge in the middle: blades, shields, capes, wings, leaves.
    /// Without thickness it is a mere leaf: two faces, no edge.
    /// </summary>
    public static Shape Plate(float[][] rows, float thick, float edge, float bend, float lean)
    {
        var shape = new Shape { Crease = edge < 0.9f ? 20 : 50 };
        for (var i = 0; i + 1 < rows.Length; i++)
        {
            var (a, b) = (rows[i], rows[i + 1]);
            if (thick == 0)
            {
                shape.Quad(At(a, -1, 0), At(a, 1, 0), At(b, 1, 0), At(b, -1, 0), i * 0.1f);
                shape.Quad(At(a, 1, 0), At(a, -1, 0), At(b, -1, 0), At(b, 1, 0), i * 0.1f);
                continue;
            }

            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                foreach (var face in (ReadOnlySpan<int>)[-1, 1])
                {
                    if (side * face > 0)
                        shape.Quad(At(a, 0, face), At(a, side, face), At(b, side, face), At(b, 0, face), side * 0.04f);
                    else
                        shape.Quad(At(a, side, face), At(a, 0, face), At(b, 0, face), At(b, side, face), side * 0.04f);
                }
            }

            shape.Quad(At(a, 1, 1), At(a, 1, -1), At(b, 1, -1), At(b, 1, 1), 0.2f);
            shape.Quad(At(a, -1, -1), At(a, -1, 1), At(b, -1, 1), At(b, -1, -1), 0.2f);
        }

        if (thick == 0)
            return shape;
        End(rows[0], 1);
        End(rows[^1], -1);
        return shape;

        Vector3 At(float[] row, float side, float face)
        {
            var x = (row.Length > 2 ? row[2] : 0) + side * row[0];
            var half = thick / 2 * (row[0] < 0.001f ? 0.1f : side == 0 ? 1 : edge); // points run out thin
            return new Vector3(x, row[1], face * half + bend * x * x + lean * row[1] * row[1]);
        }

        void End(float[] row, int way)
        {
            shape.Quad(At(row, -way, -1), At(row, 0, -1), At(row, 0, 1), At(row, -way, 1), 0.2f);
            shape.Quad(At(row, 0, -1), At(row, way, -1), At(row, way, 1), At(row, 0, 1), 0.2f);
        }
    }

    /// <summary>Flat-topped stone on a polygon: paving, cliff columns. Low ones have no walls but their bevel.</summary>
    public static Shape Slab(ReadOnlySpan<Vector2> outline, float low, float high, float bevel, float tilt = 0)
    {
        var shape = new Shape { Crease = 30 };
        var centre = Vector2.Zero;
        foreach (var point in outline)
            centre += point / outline.Length;
        var size = 0f;
        foreach (var point in outline)
            size += Vector2.Distance(point, centre) / outline.Length;
        var inner = Max(0.2f, 1 - bevel / size); // tiny stones keep a top
        var hasWall = high - low > 0.2f;
        var shoulder = hasWall ? high - bevel : low;
        for (var i = 0; i < outline.Length; i++)
        {
            Vector2 a = outline[(i + 1) % outline.Length], b = outline[i];
            if (hasWall)
                shape.Quad(At(a, 1, low), At(b, 1, low), At(b, 1, shoulder), At(a, 1, shoulder), -0.05f);
            shape.Quad(At(a, 1, shoulder), At(b, 1, shoulder), At(b, inner, high), At(a, inner, high), EdgeLight);
            if (i > 0 && i < outline.Length - 1)
                shape.Triangle(At(a, inner, high), At(b, inner, high), At(outline[0], inner, high));
        }

        return shape;

        Vector3 At(Vector2 point, float share, float y)
        {
            var moved = centre + (point - centre) * share;
            return new Vector3(moved.X, y + (moved.X - centre.X) * tilt, moved.Y);
        }
    }

    /// <summary>Water that lies on the ground, deepest in its middle: puddles.</summary>
    public static Shape Pool(Vector3 size, int sides, int seed)
    {
        var shape = new Shape { IsStill = true };
        for (var i = 0; i < sides; i++)
        {
            int a = i + 1, b = i;
            Add((a, 0.3f), (b, 0.3f), (0, 1));
            Add((a, 0), (b, 0), (b, 0.3f));
            Add((a, 0), (b, 0.3f), (a, 0.3f));
        }

        return shape;

        void Add(params ReadOnlySpan<(int Side, float Deep)> corners)
        {
            shape.Triangle(At(corners[0]), At(corners[1]), At(corners[2]));
            foreach (var corner in corners)
                shape.Depth.Add(corner.Deep);
        }

        Vector3 At((int Side, float Deep) corner)
        {
            var angle = corner.Side % sides * Tau / sides;
            var radius = (1 - corner.Deep) / 2 * (1 + 0.17f * Sin(angle * 2 + seed) + 0.13f * Sin(angle * 3 + seed * 2.4f) + 0.05f * Sin(angle * 5 + seed));
            return new Vector3(Cos(angle) * radius, 0, Sin(angle) * radius) * size;
        }
    }

    /// <summary>Only the faces whose normal reaches so far towards +z.</summary>
    public Shape Facing(float least)
    {
        var kept = new Shape { Crease = Crease };
        for (var i = 0; i < Points.Count; i += 3)
        {
            if (Vector3.Normalize(Vector3.Cross(Points[i + 1] - Points[i], Points[i + 2] - Points[i])).Z >= least)
                kept.Triangle(Points[i], Points[i + 1], Points[i + 2], Light[i / 3]);
        }

        return kept;
    }

    private static Vector4 Spline(Vector4 a, Vector4 b, Vector4 c, Vector4 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

    private static Vector3[] Ring(Vector3 centre, Vector3 x, Vector3 z, int sides, float turn = 0)
    {
        var ring = new Vector3[sides];
        for (var j = 0; j < sides; j++)
            ring[j] = centre + x * Cos((j + turn) * Tau / sides) + z * Sin((j + turn) * Tau / sides);
        return ring;
    }

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float light = 0)
    {
        Triangle(a, b, c, light);
        Triangle(a, c, d, light);
    }

    /// <summary>Closes a stack of rings, all with the same number of points, into a skin.</summary>
    private void Skin(List<Vector3[]> rings, float underside = 0)
    {
        for (var i = 0; i + 1 < rings.Count; i++)
        {
            var (low, high) = (rings[i], rings[i + 1]);
            for (var j = 0; j < low.Length; j++)
            {
                var next = (j + 1) % low.Length;
                Quad(low[j], high[j], high[next], low[next], i == 0 ? underside : 0);
            }
        }
    }
}
