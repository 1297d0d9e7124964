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
    /// <param name="things">The triangles of each stay together; it learns where they are now.</param>
    public static (MeshVertex[] Vertices, ushort[] Triangles) Of(List<MeshVertex> vertices, List<ushort> triangles, float grain, List<MeshThing> things)
    {
        var owners = new int[triangles.Count / 3];
        var tops = new (int Spot, int Layer)[things.Count];
        for (var thing = 0; thing < things.Count; thing++)
        {
            var own = Enumerable.Range(things[thing].First / 3, things[thing].Count / 3).ToArray();
            tops[thing] = own.Select(PlaceOf).MinBy(static place => place.Layer);
            foreach (var triangle in own)
                owners[triangle] = thing + 1;
        }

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

        for (var i = 0; i < order.Length; i++)
        {
            if (owners[order[i]] is > 0 and var owner && (i == 0 || owners[order[i - 1]] != owner))
                things[owner - 1] = things[owner - 1] with { First = i * 3 };
        }

        return ([.. used], [.. result]);

        (int Spot, int Layer, int Owner, int OwnLayer) KeyOf(int triangle)
        {
            var (owner, place) = (owners[triangle], PlaceOf(triangle));
            return owner == 0 ? (place.Spot, place.Layer, 0, 0) : (tops[owner - 1].Spot, tops[owner - 1].Layer, owner, place.Layer);
        }

        (int Spot, int Layer) PlaceOf(int triangle)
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
