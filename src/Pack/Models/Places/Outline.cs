using System.Numerics;

namespace Harbour.Pack;

/// <summary>Cuts convex outlines.</summary>
internal static class Outline
{
    /// <summary>Where the measure is 0 between two neighbours, of which one is inside.</summary>
    public delegate T Crossing<T>(T a, T b, float atA, float atB);

    /// <summary>The part of an outline where a measure is above 0; nothing when no face is left.</summary>
    public static Vector2[] Cut(Vector2[] outline, Func<Vector2, float> measure)
    {
        if (Array.TrueForAll(outline, p => measure(p) >= 0))
            return outline;
        var kept = Cut(outline, measure, static (a, b, atA, atB) => a + (b - a) * (atA / (atA - atB)));
        return kept.Count > 2 ? [.. kept] : [];
    }

    /// <summary>The same for corners that know more than their place.</summary>
    public static List<T> Cut<T>(IReadOnlyList<T> outline, Func<T, float> measure, Crossing<T> crossing)
    {
        var kept = new List<T>(outline.Count + 1);
        for (var i = 0; i < outline.Count; i++)
        {
            T a = outline[i], b = outline[(i + 1) % outline.Count];
            float atA = measure(a), atB = measure(b);
            if (atA > 0)
                kept.Add(a);
            if (atA > 0 != atB > 0)
                kept.Add(crossing(a, b, atA, atB));
        }

        return kept;
    }
}
