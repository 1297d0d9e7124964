/*
 * Turns the ground meshes of a place into a grid of heights once, so that a line of sight can be
 * tested without going through triangles. The constructor measures the grid from the meshes'
 * bounds, then has Raise write their faces into it, the highest one winning in each square. Hide
 * only reads the finished grid, walking along the way and comparing heights.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// How high the ground of a place lies, in small squares: dunes and banks hide whoever stands behind them, and nothing of them
/// makes way.
/// </summary>
internal sealed class Hills
{
    private const float Square = 0.4f;

    private readonly Vector2 corner;
    private readonly int wide, deep;
    /// <summary>
    /// Row by row along X, at z * wide + x; a square that no face reached keeps float.MinValue and
    /// so hides nothing.
    /// </summary>
    private readonly float[] heights;

    public Hills(IReadOnlyList<Mesh> meshes)
    {
        Mesh[] ground = [.. meshes.Where(static mesh => !mesh.CastsShadow && !mesh.IsWater)];
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var mesh in ground)
            (low, high) = (Vector2.Min(low, Flat(mesh.Low)), Vector2.Max(high, Flat(mesh.High)));
        corner = low;
        (wide, deep) = ground.Length == 0 ? (0, 0) : ((int)((high.X - low.X) / Square) + 1, (int)((high.Y - low.Y) / Square) + 1);
        heights = new float[wide * deep];
        Array.Fill(heights, float.MinValue);
        foreach (var mesh in ground)
        {
            for (var i = 0; i < mesh.Triangles.Length; i += 3)
            {
                if (mesh.Vertices[mesh.Triangles[i]].Sway == 0) // grass
                    Raise(mesh.At(i), mesh.At(i + 1), mesh.At(i + 2));
            }
        }
    }

    /// <summary>Whether the ground rises above the way somewhere.</summary>
    public bool Hide(Vector3 from, Vector3 way)
    {
        // Rounded up so that no step is longer than a square: a way of 1 takes 3 steps of 0.33. At
        // least one step keeps the division below valid. The start itself is not tested, the end
        // is.
        var steps = (int)(way.Length() / Square) + 1;
        for (var i = 1; i <= steps; i++)
        {
            var point = from + way * i / steps;
            var (x, z) = SquareOf(Flat(point));
            if (x >= 0 && z >= 0 && x < wide && z < deep && heights[z * wide + x] > point.Y)
                return true;
        }

        return false;
    }

    /// <summary>A face fills the squares whose middles it covers, and at least the one in which its own middle lies.</summary>
    private void Raise(Vector3 a, Vector3 b, Vector3 c)
    {
        var middle = (a + b + c) / 3;
        Set(SquareOf(Flat(middle)), middle.Y);
        var (p, q) = (Flat(b - a), Flat(c - a));
        var area = p.X * q.Y - p.Y * q.X;
        // Seen from above, an upright face has no area to divide by; only its middle counts.
        if (MathF.Abs(area) < 1e-6f)
            return;
        var (first, last) = (SquareOf(Vector2.Min(Flat(a), Vector2.Min(Flat(b), Flat(c)))),
            SquareOf(Vector2.Max(Flat(a), Vector2.Max(Flat(b), Flat(c)))));
        for (var z = first.Z; z <= last.Z; z++)
        {
            for (var x = first.X; x <= last.X; x++)
            {
                var way = corner + new Vector2(x + 0.5f, z + 0.5f) * Square - Flat(a);
                // Shares of b and c in this point. The area keeps its sign, so faces wound either
                // way pass the test.
                var (u, v) = ((way.X * q.Y - way.Y * q.X) / area, (p.X * way.Y - p.Y * way.X) / area);
                if (u >= 0 && v >= 0 && u + v <= 1)
                    Set((x, z), a.Y + u * (b.Y - a.Y) + v * (c.Y - a.Y));
            }
        }
    }

    private void Set((int X, int Z) square, float height)
    {
        if (square.X >= 0 && square.Z >= 0 && square.X < wide && square.Z < deep)
            heights[square.Z * wide + square.X] = MathF.Max(heights[square.Z * wide + square.X], height);
    }

    /// <summary>
    /// Floor, not a plain cast, which would pull points just outside the low edge into square 0.
    /// </summary>
    private (int X, int Z) SquareOf(Vector2 point) =>
        ((int)MathF.Floor((point.X - corner.X) / Square), (int)MathF.Floor((point.Y - corner.Y) / Square));

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
