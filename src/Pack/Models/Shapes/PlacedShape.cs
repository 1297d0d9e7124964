using System.Numerics;

namespace Harbour.Pack;

/// <summary>A shape that has found its place: on a bone, in a tone.</summary>
public sealed class PlacedShape
{
    public required Shape Shape { get; init; }

    public required Tone Tone { get; init; }

    /// <summary>The same with fewer triangles, for who sees it from far away; none when there is nothing to spare.</summary>
    public Shape? Coarse { get; init; }

    /// <summary>From the shape's space to its bone's, or to the place's.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    public int Bone { get; set; }

    /// <summary>What carries it in the game, if not its bone.</summary>
    public int? Carrier { get; set; }

    public bool IsMouth { get; init; }

    public bool IsHair { get; init; }

    /// <summary>It lifts once there is peace,</summary>
    public bool IsBrow { get; init; }

    /// <summary>and this mouth is gone then: a smile takes its place.</summary>
    public bool IsFrown { get; init; }

    /// <summary>Parts of one tile become one mesh.</summary>
    public int Tile { get; set; }

    /// <summary>Parts of one tree, stall or wall have the same number: they are seen, or make way, as one. 0 is ground.</summary>
    public int Thing { get; init; }

    /// <summary>How much the height gradient and the shade in corners are painted.</summary>
    public float Fade { get; init; } = 1;

    public float Shade { get; init; } = 1;

    /// <summary>Heights between which the gradient runs.</summary>
    public float Base { get; init; }

    public float Top { get; set; } = 2;

    /// <summary>Height of the ground below, which darkens what is near it.</summary>
    public float Ground { get; init; }

    /// <summary>Never seen from close by, so that less work goes into its shade.</summary>
    public bool IsFar { get; set; }

    /// <summary>A flat stone or board among others: seen from far away, its edges look like its top.</summary>
    public bool IsPaving { get; init; }

    /// <summary>The wind moves it, the more the higher it is.</summary>
    public bool Sways { get; init; }

    /// <summary>Darkens the corners of its neighbours and throws a shadow.</summary>
    public bool Casts { get; init; } = true;
}

/// <summary>The corners of a part's triangles, three a triangle.</summary>
internal sealed class Corners
{
    /// <summary>Faces thinner than this are splinters that cutting leaves: which way they face says nothing.</summary>
    private const float Splinter = 0.008f;

    /// <summary>The same for paint, which is all thin.</summary>
    private const float PaintSplinter = 0.06f;

    private Corners(int count) => (Local, Normals, World, WorldNormals) = (new Vector3[count], new Vector3[count],
        new Vector3[count], new Vector3[count]);

    /// <summary>In the bone's space.</summary>
    public Vector3[] Local { get; }

    public Vector3[] Normals { get; }

    public Vector3[] World { get; }

    public Vector3[] WorldNormals { get; }

    public static Corners Of(PlacedShape part, Shape shape, Matrix4x4 bone)
    {
        var points = shape.Points;
        var corners = new Corners(points.Count);
        var local = corners.Local;
        for (var i = 0; i < local.Length; i++)
            local[i] = Vector3.Transform(points[i], part.Place);
        if (part.Place.GetDeterminant() < 0)
        {
            for (var i = 0; i < local.Length; i += 3)
                (local[i + 1], local[i + 2]) = (local[i + 2], local[i + 1]);
        }

        Soften(local, corners.Normals, MathF.Cos(shape.Crease * MathF.PI / 180));
        if (part.Tone.IsSkin && shape.Round is { } half && Matrix4x4.Invert(part.Place, out var back))
        {
            for (var i = 0; i < local.Length; i++)
                corners.Normals[i] = Vector3.Normalize(Vector3.TransformNormal(Vector3.Transform(local[i], back) / (half * half), Matrix4x4.Transpose(back)));
        }

        for (var i = 0; i < local.Length; i++)
        {
            corners.World[i] = Vector3.Transform(local[i], bone);
            corners.WorldNormals[i] = Vector3.Normalize(Vector3.TransformNormal(corners.Normals[i], bone));
        }

        return corners;
    }

    /// <summary>
    /// Faces that meet at a point under a flat angle share a normal. Large faces weigh more, so bevels bend the light and faces
    /// stay calm.
    /// </summary>
    private static void Soften(Vector3[] points, Vector3[] normals, float limit)
    {
        // Corners at one point form a chain: next[i] is the next corner there.
        var first = new Dictionary<(int, int, int), int>(points.Length);
        var next = new int[points.Length];
        var start = new int[points.Length];
        var faces = new Vector3[points.Length / 3];
        var units = new Vector3[points.Length / 3];
        for (var i = 0; i < points.Length; i++)
        {
            if (i % 3 == 0)
            {
                faces[i / 3] = Vector3.Cross(points[i + 1] - points[i], points[i + 2] - points[i]);
                units[i / 3] = Vector3.Normalize(faces[i / 3]);
            }

            var key = ((int)MathF.Round(points[i].X * 2000), (int)MathF.Round(points[i].Y * 2000),
                (int)MathF.Round(points[i].Z * 2000));
            if (first.TryGetValue(key, out var other))
            {
                start[i] = other;
                next[i] = next[other];
                next[other] = i;
            }
            else
            {
                first.Add(key, i);
                start[i] = i;
                next[i] = -1;
            }
        }

        for (var i = 0; i < points.Length; i++)
        {
            var own = units[i / 3];
            var sum = Vector3.Zero;
            for (var other = start[i]; other >= 0; other = next[other])
            {
                if (Vector3.Dot(own, units[other / 3]) > limit)
                    sum += faces[other / 3];
            }

            normals[i] = sum.LengthSquared() < 1e-20f ? own : Vector3.Normalize(sum);
        }

        var thin = limit > -1 ? Splinter : PaintSplinter;
        for (var i = 0; i < points.Length; i += 3)
        {
            if (IsSplinter(i))
                FaceAsNeighbours(i);
        }

        bool IsSplinter(int corner)
        {
            Vector3 a = points[corner], b = points[corner + 1], c = points[corner + 2];
            var longest = MathF.Max(Vector3.DistanceSquared(a, b), MathF.Max(Vector3.DistanceSquared(b, c), Vector3.DistanceSquared(c, a)));
            return faces[corner / 3].LengthSquared() < longest * (thin * thin);
        }

        // Lit by its own facing, a splinter would be a dark line in an even floor.
        void FaceAsNeighbours(int corner)
        {
            var sum = Vector3.Zero;
            for (var i = corner; i < corner + 3; i++)
            {
                for (var other = start[i]; other >= 0; other = next[other])
                    sum += faces[other / 3];
            }

            if (sum.LengthSquared() > 1e-12f)
                normals.AsSpan(corner, 3).Fill(Vector3.Normalize(sum));
        }
    }
}
