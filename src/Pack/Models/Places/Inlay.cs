using System.Numerics;

namespace Harbour.Pack;

/// <summary>
/// A shape of a mosaic: "inlay tone at x,z turn n rows halfwidth,along[,aside] ..." colours the tops of the stones below it, from near to
/// far. The joints between them stay.
/// </summary>
internal sealed class Inlay
{
    private readonly List<Vector2[]> parts = [];
    private readonly Vector2 middle;
    private readonly float reach;

    public Inlay(DescriptionLine line, Tone tone)
    {
        Tone = tone;
        var at = line.Rows("at", 2)[0];
        middle = Plan.At(at[0], at[1]);
        var (sin, cos) = MathF.SinCos(line.Number("turn") * MathF.PI / 180);
        var rows = line.Rows("rows", 2);
        for (var i = 1; i < rows.Length; i++)
            parts.Add([Point(rows[i - 1], 1), Point(rows[i], 1), Point(rows[i], -1), Point(rows[i - 1], -1)]);
        reach = parts.Max(part => part.Max(point => Vector2.Distance(point, middle)));

        Vector2 Point(float[] row, float side)
        {
            var (x, z) = ((row.Length > 2 ? row[2] : 0) + side * row[0], -row[1]);
            return middle + new Vector2(x * cos - z * sin, x * sin + z * cos);
        }
    }

    public Tone Tone { get; }

    /// <summary>What the shape covers of a stone, as a skin at that height; null when it lies beside it.</summary>
    public Shape? On(Vector2[] stone, float y)
    {
        if (Vector2.Distance(stone[0], middle) > reach + 2)
            return null;
        var skin = new Shape { Crease = 60 };
        foreach (var part in parts)
        {
            var covered = stone;
            for (var i = 0; i < part.Length && covered.Length > 0; i++)
            {
                Vector2 from = part[i], along = part[(i + 1) % part.Length] - from;
                if (along.LengthSquared() > 1e-6f)
                    covered = Outline.Cut(covered, p => along.Y * (p.X - from.X) - along.X * (p.Y - from.Y));
            }

            for (var i = 2; i < covered.Length; i++)
                skin.Triangle(At(covered[0]), At(covered[i]), At(covered[i - 1]));
        }

        return skin.Points.Count > 0 ? skin : null;

        Vector3 At(Vector2 point) => new(point.X, y, point.Y);
    }
}
