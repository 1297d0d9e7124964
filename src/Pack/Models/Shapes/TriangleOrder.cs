using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Puts the triangles of what stands still in an order that is fast to draw: neighbours follow each other, so that runs of them can be left out
/// beside the picture; of each spot the highest come first, since one looks down on most places and they hide the others.
/// </summary>
internal static class TriangleOrder
{
    private const float SpotSize = 1.2f, LayerHeight = 0.25f;

    /// <summary>Vertices are numbered anew as they are first used.</summary>
    public static (MeshVertex[] Vertices, ushort[] Triangles) Of(List<MeshVertex> vertices, List<ushort> triangles, float grain)
    {
        var order = Enumerable.Range(0, triangles.Count / 3).OrderBy(KeyOf).ToArray(); // equals keep their order
        var (numbers, used, result) = (new Dictionary<ushort, ushort>(), new List<MeshVertex>(vertices.Count), new List<ushort>(triangles.Count));
        foreach (var triangle in order)
        {
            for (var corner = triangle * 3; corner < triangle * 3 + 3; corner++)
            {
                if (!numbers.TryGetValue(triangles[corner], out var number))
                {
                    numbers[triangles[corner]] = number = (ushort)used.Count;
                    used.Add(vertices[triangles[corner]]);
                }

                result.Add(number);
            }
        }

        return ([.. used], [.. result]);

        (int Spot, int Layer) KeyOf(int triangle)
        {
            var middle = (At(triangle * 3) + At(triangle * 3 + 1) + At(triangle * 3 + 2)) / 3;
            return (Weave((int)(middle.X / SpotSize), (int)(middle.Z / SpotSize)), -(int)(middle.Y / LayerHeight));
        }

        Vector3 At(int corner) => new Vector3(vertices[triangles[corner]].X, vertices[triangles[corner]].Y, vertices[triangles[corner]].Z) * grain;
    }

    /// <summary>Numbers the squares of a grid so that neighbours mostly follow each other.</summary>
    private static int Weave(int x, int z)
    {
        var result = 0;
        for (var bit = 0; bit < 15; bit++)
            result |= (x >> bit & 1) << bit * 2 | (z >> bit & 1) << bit * 2 + 1;
        return result;
    }
}
