using System.Numerics;

namespace Harbour.Pack;

/// <summary>Finds what nobody sees from far away: backs of cliffs, rocks within rocks, the ground behind houses.</summary>
/// <param name="eyes">Where cameras may stand.</param>
/// <param name="far">From this distance on one counts as far away.</param>
internal sealed class Sights(Vector3[] eyes, float far)
{
    /// <summary>So near to a face whatever is hit is its neighbour.</summary>
    private const float Touch = 0.12f;

    /// <summary>Looked at within a face: its middle, and towards its corners.</summary>
    private static readonly Vector3[] Spots = [new(1 / 3f), new(0.86f, 0.07f, 0.07f), new(0.07f, 0.86f, 0.07f), new(0.07f, 0.07f, 0.86f)];

    /// <summary>For each face of all parts whether it is seen.</summary>
    public bool[][] Look(Corners[] parts)
    {
        var rays = new ShadeRays([.. parts.SelectMany(static part => part.World)], float.MaxValue, 1);
        var seen = new bool[parts.Length][];
        Parallel.For(0, parts.Length, i => seen[i] = Look(parts[i], rays));
        return seen;
    }

    private bool[] Look(Corners part, ShadeRays rays)
    {
        var seen = new bool[part.World.Length / 3];
        var last = 0; // who sees a face sees the next one, too
        for (var face = 0; face < seen.Length; face++)
        {
            Vector3 a = part.World[face * 3], b = part.World[face * 3 + 1], c = part.World[face * 3 + 2];
            var outwards = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(outwards, part.WorldNormals[face * 3]) < 0)
                outwards = -outwards;
            for (var n = 0; n < eyes.Length && !seen[face]; n++)
            {
                var eye = (last + n) % eyes.Length;
                var spot = Spots[n % Spots.Length];
                var way = a * spot.X + b * spot.Y + c * spot.Z - eyes[eye];
                var length = way.Length();
                if (length < far || Vector3.Dot(way, outwards) >= 0 || !rays.IsFree(eyes[eye], way / length, length - Touch))
                    continue;
                (seen[face], last) = (true, eye);
            }
        }

        return seen;
    }
}
