using System.Numerics;

namespace Harbour.Pack;

/// <summary>
/// Ground that one kind of paving keeps for itself: what lies at some distance from a line, or from a point. Stones are cut at its
/// borders, so that those are clean.
/// </summary>
internal sealed class PavedArea
{
    private readonly Vector2[] path;
    private readonly float from;
    private readonly float to;

    /// <param name="line">"around x,z ... out a,b", in paces of the plan.</param>
    public PavedArea(DescriptionLine line)
    {
        path = [.. line.Rows("around", 2).Select(at => Plan.At(at[0], at[1]))];
        var range = line.Pair("out", 0, 1) * Sculptor.Pace;
        (from, to) = (range.X, range.Y);
    }

    /// <summary>Stones in rings around a point: those of one ring are alike, and each ring is turned against the last.</summary>
    public IEnumerable<Stone> Rings(float size, float gap, int seed)
    {
        var rings = Math.Max(1, (int)MathF.Round((to - from) / size));
        var deep = (to - from) / rings;
        for (var ring = 0; ring < rings; ring++)
        {
            float inner = from + ring * deep + gap / 2, outer = from + (ring + 1) * deep - gap / 2, middle = (inner + outer) / 2;
            var count = Math.Max(6, (int)MathF.Round(MathF.Tau * middle / (size * 1.35f)));
            for (var i = 0; i < count; i++)
            {
                var turn = Scatter.Chance(ring, 0, seed);
                float a = (i + turn) * MathF.Tau / count, b = (i + 1 + turn) * MathF.Tau / count, half = gap / 2 / middle;
                yield return new Stone(At(middle, (a + b) / 2), [At(inner, a + half), At(outer, a + half), At(outer, b - half), At(inner, b - half)],
                    ring, i, Scatter.Chance(ring, i, seed + 5), Scatter.Chance(ring, i, seed + 6));
            }
        }

        Vector2 At(float far, float angle) => path[0] + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * far;
    }

    /// <summary>Boards that long, side by side, which run in one direction, cut at the border.</summary>
    public IEnumerable<Stone> Boards(float size, float length, float turn, float gap, int seed)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        var reach = new Vector2(to + path.Max(point => Vector2.Distance(point, path[0])));
        foreach (var board in Scatter.Rows(-reach, reach, size, gap, seed, false, static _ => true, length))
        {
            var outline = Array.ConvertAll(board.Outline, At);
            for (var i = 0; i <= 8 && outline.Length > 0; i++)
            {
                var (nearest, way, _) = Look(Vector2.Lerp(At(board.Outline[0]), At(board.Outline[2]), i / 8f));
                outline = Outline.Cut(outline, point => to - gap - Vector2.Dot(point - nearest, way)); // its joint belongs to it
            }

            if (outline.Length > 0)
                yield return board with { Middle = outline.Aggregate(Vector2.Add) / outline.Length, Outline = outline };
        }

        Vector2 At(Vector2 point) => path[0] + new Vector2(point.X * cos - point.Y * sin, point.X * sin + point.Y * cos);
    }

    /// <summary>The ground reaches that near to a point.</summary>
    public bool Reaches(Vector2 point, float near) => Look(point).Far is var far && far > from - near && far < to + near;

    /// <summary>What of a stone lies within; nothing when it lies outside.</summary>
    public Vector2[] Within(Vector2[] outline, Vector2 middle, float gap)
    {
        var (nearest, way, far) = Look(middle);
        if (far < to - gap && from <= 0 && Array.TrueForAll(outline, p => Look(p).Far < to - gap))
            return outline;
        var kept = Outline.Cut(outline, p => to - gap / 2 - Vector2.Dot(p - nearest, way));
        return from > 0 ? Outline.Cut(kept, p => Vector2.Dot(p - nearest, way) - from - gap / 2) : kept;
    }

    /// <summary>What of a stone lies outside.</summary>
    public Vector2[] Without(Vector2[] outline, Vector2 middle, float gap)
    {
        var (nearest, way, far) = Look(middle);
        return from > 0 && far < (from + to) / 2
            ? Outline.Cut(outline, p => from - gap / 2 - Vector2.Dot(p - nearest, way))
            : Outline.Cut(outline, p => Vector2.Dot(p - nearest, way) - to - gap / 2);
    }

    /// <summary>The nearest point of the line, the way from there, and how far it is.</summary>
    private (Vector2 Nearest, Vector2 Way, float Far) Look(Vector2 point)
    {
        var (nearest, best) = (path[0], Vector2.Distance(path[0], point));
        for (var i = 1; i < path.Length; i++)
        {
            var along = path[i] - path[i - 1];
            var at = path[i - 1] + along * Math.Clamp(Vector2.Dot(point - path[i - 1], along) / along.LengthSquared(), 0, 1);
            if (Vector2.Distance(at, point) is var far && far < best)
                (nearest, best) = (at, far);
        }

        return (nearest, best > 1e-4f ? (point - nearest) / best : Vector2.UnitX, best);
    }
}
