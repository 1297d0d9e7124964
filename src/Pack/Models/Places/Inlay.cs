using System.Numerics;

namespace Harbour.Pack;

/// <summary>
/// A shape of a mosaic: "inlay tone at x,z turn n rows halfwidth,along[,aside] ..." colours the tops of the stones and boards below it, from near to
/// far. The joints between them stay. "worn n": so many of them have lost it. "times n" repeats it all around, "ring far,wide" is one around that point.
/// </summary>
internal sealed class Inlay
{
    /// <summary>So far a shape reaches below one that lies over it.</summary>
    private const float Lap = 0.02f;

    private readonly List<Vector2[]> parts = [];
    private readonly Vector2 middle;
    private readonly float reach;
    private readonly float worn;

    public Inlay(DescriptionLine line, Tone tone)
    {
        Tone = tone;
        var at = line.Rows("at", 2)[0];
        middle = Plan.At(at[0], at[1]);
        worn = line.Number("worn");
        float[][] rows;
        var times = (int)line.Number("times", 1);
        if (line.Has("ring"))
        {
            var ring = line.Pair("ring", 1, 0.1f);
            times = 30;
            var (half, flat) = MathF.SinCos(MathF.PI / times);
            rows = [.. new[] { ring.X - ring.Y / 2, ring.X + ring.Y / 2 }.Select(far => new[] { far * half, far * flat })];
        }
        else
        {
            rows = line.Rows("rows", 2);
        }

        for (var time = 0; time < times; time++)
        {
            var (sin, cos) = MathF.SinCos(line.Number("turn") * MathF.PI / 180 + time * MathF.Tau / times);
            for (var i = 1; i < rows.Length; i++)
                parts.Add([Point(rows[i - 1], 1, sin, cos), Point(rows[i], 1, sin, cos), Point(rows[i], -1, sin, cos), Point(rows[i - 1], -1, sin, cos)]);
        }

        reach = parts.Max(part => part.Max(point => Vector2.Distance(point, middle)));

        Vector2 Point(float[] row, float side, float sin, float cos)
        {
            var (x, z) = ((row.Length > 2 ? row[2] : 0) + side * row[0], -row[1]);
            return middle + new Vector2(x * cos - z * sin, x * sin + z * cos);
        }
    }

    public Tone Tone { get; }

    /// <summary>What the shapes colour of a stone, each as a skin a little above those before it.</summary>
    public static IEnumerable<(Tone Tone, Shape Skin)> On(Vector2[] stone, List<Inlay> inlays, float top)
    {
        const float coat = 0.005f;
        inlays = inlays.FindAll(inlay => inlay.IsLeftOn(stone[0]));
        for (var i = 0; i < inlays.Count; i++)
        {
            var covered = inlays[i].Covered(stone);

            // Where a later one hides it, nothing of it may look out at the stone's edge.
            for (var later = i + 1; later < inlays.Count && covered.Count > 0; later++)
                covered = inlays[later].Without(covered);
            var skin = new Shape { Crease = 60 };
            var y = top + coat * (i + 1);
            foreach (var piece in covered)
            {
                for (var k = 2; k < piece.Length; k++)
                    skin.Triangle(At(piece[0]), At(piece[k]), At(piece[k - 1]));
            }

            if (skin.Points.Count > 0)
                yield return (inlays[i].Tone, skin);

            Vector3 At(Vector2 point) => new(point.X, y, point.Y);
        }
    }

    private bool IsLeftOn(Vector2 corner) => worn == 0 || Scatter.Chance((int)MathF.Round(corner.X * 20), (int)MathF.Round(corner.Y * 20), 77) >= worn;

    private List<Vector2[]> Covered(Vector2[] stone)
    {
        var covered = new List<Vector2[]>();
        if (Vector2.Distance(stone[0], middle) > reach + 2)
            return covered;
        foreach (var part in parts)
        {
            var piece = stone;
            for (var i = 0; i < part.Length && piece.Length > 0; i++)
            {
                if (Inwards(part, i) is { } inside)
                    piece = Outline.Cut(piece, inside);
            }

            if (piece.Length > 0)
                covered.Add(piece);
        }

        return covered;
    }

    /// <summary>What is left of pieces beside this shape, and a little below its rim.</summary>
    private List<Vector2[]> Without(List<Vector2[]> pieces)
    {
        for (var n = 0; n < parts.Count; n++)
        {
            var left = new List<Vector2[]>();
            foreach (var piece in pieces)
            {
                var (rest, beside) = (piece, new List<Vector2[]>());
                for (var i = 0; i < 4 && rest.Length > 0; i++)
                {
                    if (Inwards(parts[n], i) is not { } inside)
                        continue;
                    var isRim = i is 0 or 2 || i == 3 && n == 0 || i == 1 && n == parts.Count - 1; // the others meet the next part
                    var lap = isRim ? Lap : 0;
                    if (Outline.Cut(rest, point => lap - inside(point)) is { Length: > 0 } outer)
                        beside.Add(outer);
                    rest = Outline.Cut(rest, point => inside(point) - lap);
                }

                if (rest.Length > 0)
                    left.AddRange(beside);
                else
                    left.Add(piece);
            }

            pieces = left;
        }

        return pieces;
    }

    /// <summary>How far inside an edge of a part a point lies; none for an edge without length.</summary>
    private static Func<Vector2, float>? Inwards(Vector2[] part, int edge)
    {
        Vector2 from = part[edge], along = part[(edge + 1) % part.Length] - from;
        if (along.LengthSquared() <= 1e-6f)
            return null;
        along = Vector2.Normalize(along);
        return point => along.Y * (point.X - from.X) - along.X * (point.Y - from.Y);
    }
}
