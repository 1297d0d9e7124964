using System.Numerics;

namespace Harbour.Pack;

/// <summary>
/// Chance that depends on a place alone, and the irregular stones cut with it: the same spot always looks the same.
/// </summary>
internal static class Scatter
{
    /// <summary>0 to 1 for a cell of a grid.</summary>
    public static float Chance(int a, int b, int seed)
    {
        var hash = (uint)(a * 374761393 + b * 668265263 + seed * 974711);
        hash = (hash ^ (hash >> 13)) * 1274126177;
        return ((hash ^ (hash >> 16)) & 0xffff) / 65536f;
    }

    /// <summary>0 to 1, changing softly over one unit.</summary>
    public static float Noise(Vector2 point, int seed)
    {
        int x = (int)MathF.Floor(point.X), y = (int)MathF.Floor(point.Y);
        var share = point - new Vector2(x, y);
        share = share * share * (new Vector2(3) - 2 * share);
        return Mix(Mix(Chance(x, y, seed), Chance(x + 1, y, seed), share.X),
            Mix(Chance(x, y + 1, seed), Chance(x + 1, y + 1, seed), share.X), share.Y);

        static float Mix(float a, float b, float share) => a + (b - a) * share;
    }

    /// <summary>Cuts the plane into irregular stones with gaps: each is what lies nearest to its own jittered point.</summary>
    public static IEnumerable<Stone> Stones(Vector2 low, Vector2 high, float size, float gap, int seed,
        Func<Vector2, bool> isWanted)
    {
        var cell = new List<Vector2>();
        var kept = new List<Vector2>();
        for (var x = (int)(low.X / size) - 1; x * size < high.X; x++)
        {
            for (var z = (int)(low.Y / size / 0.88f) - 1; z * size * 0.88f < high.Y; z++)
            {
                var middle = At(x, z);
                if (!isWanted(middle))
                    continue;
                cell.Clear();
                cell.AddRange([middle + new Vector2(size, -size), middle + new Vector2(size), middle + new Vector2(-size, size),
                    middle - new Vector2(size)]);
                for (var dx = -2; dx <= 2; dx++)
                {
                    for (var dz = -2; dz <= 2; dz++)
                    {
                        if (dx == 0 && dz == 0)
                            continue;
                        Cut(cell, kept, middle, At(x + dx, z + dz), gap);
                        (cell, kept) = (kept, cell);
                    }
                }

                for (var i = cell.Count - 1; i >= 0; i--) // no edges too short to see
                {
                    if (Vector2.DistanceSquared(cell[i], cell[(i + 1) % cell.Count]) < 4e-4f)
                        cell.RemoveAt(i);
                }

                if (cell.Count > 2)
                    yield return new Stone(middle, [.. cell], x, z, Chance(x, z, seed + 5), Chance(x, z, seed + 6));
            }
        }

        Vector2 At(int x, int z) => new(
            (x + 0.5f * (z & 1) + (Chance(x, z, seed) - 0.5f) * 0.75f) * size,
            (z + (Chance(x, z, seed + 1) - 0.5f) * 0.75f) * size * 0.88f);
    }

    /// <summary>Cuts the plane into rows of cut stones, each of its own length; "squares" makes them all alike, to lay two tones by turns.</summary>
    public static IEnumerable<Stone> Rows(Vector2 low, Vector2 high, float size, float gap, int seed, bool isSquare, Func<Vector2, bool> isWanted,
        float longest = 0)
    {
        for (var z = (int)MathF.Floor(low.Y / size); z * size < high.Y; z++)
        {
            var left = isSquare ? MathF.Floor(low.X / size) * size : low.X - MathF.Max(size, longest) * Chance(z, 0, seed);
            for (var x = isSquare ? (int)MathF.Floor(low.X / size) : 0; left < high.X; x++)
            {
                var length = isSquare ? size : longest > 0 ? longest * (0.6f + 0.4f * Chance(x, z, seed + 1)) : size * (1.1f + 0.8f * Chance(x, z, seed + 1));
                Vector2 middle = new(left + length / 2, (z + 0.5f) * size), half = new((length - gap) / 2, (size - gap) / 2);
                left += length;
                if (isWanted(middle))
                    yield return new Stone(middle, [middle + half with { Y = -half.Y }, middle + half, middle + half with { X = -half.X }, middle - half],
                        x, z, Chance(x, z, seed + 5), Chance(x, z, seed + 6));
            }
        }
    }

    private static void Cut(List<Vector2> cell, List<Vector2> kept, Vector2 own, Vector2 other, float gap)
    {
        var way = Vector2.Normalize(other - own);
        var limit = Vector2.Dot((own + other) / 2, way) - gap / 2;
        kept.Clear();
        for (var i = 0; i < cell.Count; i++)
        {
            Vector2 a = cell[i], b = cell[(i + 1) % cell.Count];
            float fromA = Vector2.Dot(a, way) - limit, fromB = Vector2.Dot(b, way) - limit;
            if (fromA <= 0)
                kept.Add(a);
            if (fromA * fromB < 0)
                kept.Add(a + (b - a) * (fromA / (fromA - fromB)));
        }
    }
}

/// <summary>One irregular cell of the ground, with two numbers of chance of its own.</summary>
internal readonly record struct Stone(Vector2 Middle, Vector2[] Outline, int X, int Z, float Chance, float Other);
