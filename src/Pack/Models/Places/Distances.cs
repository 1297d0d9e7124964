using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Makes the meshes of a place for far away leaner, and more of them, each for twice the distance of the one before.</summary>
internal static class Distances
{
    /// <summary>The last one is for so many distances from which things count as far away.</summary>
    private const int Furthest = 4;

    /// <param name="meshes">With one for far away each.</param>
    /// <param name="eyes">Where cameras may stand.</param>
    /// <param name="far">From this distance on things count as far away.</param>
    public static void Add(List<Mesh> meshes, Vector3[] eyes, float far)
    {
        var last = meshes.ToArray();
        var whole = Array.ConvertAll(last, static mesh => mesh.Far ?? mesh);
        for (var distance = 1; distance <= Furthest; distance *= 2)
        {
            if (distance > 1)
                whole = Seen(whole, new Sights(eyes, far * distance));
            Parallel.For(0, last.Length, i => last[i] = last[i].Far = Thinner.Thin(whole[i], distance));
        }
    }

    /// <summary>A mesh and those that are drawn in its stead further away.</summary>
    public static IEnumerable<Mesh> Of(Mesh mesh)
    {
        for (var each = mesh; each is not null; each = each.Far)
            yield return each;
    }

    /// <summary>The same without what nobody sees from there.</summary>
    private static Mesh[] Seen(Mesh[] meshes, Sights sights)
    {
        var seen = sights.Look(Array.ConvertAll(meshes, CornersOf));
        return [.. meshes.Select((mesh, i) => new Mesh(mesh.Origin, mesh.Grain, mesh.Vertices, [.. mesh.Triangles.Where((_, corner) => seen[i][corner / 3])])
        {
            Low = mesh.Low, High = mesh.High, CastsShadow = mesh.CastsShadow, IsWater = mesh.IsWater,
        })];
    }

    private static Corners CornersOf(Mesh mesh)
    {
        Matrix4x4.Invert(SceneWork.ToGame, out var back);
        var shape = new Shape();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            foreach (var corner in (ReadOnlySpan<int>)[i, i + 2, i + 1]) // the way back mirrors
            {
                var vertex = mesh.Vertices[mesh.Triangles[corner]];
                shape.Points.Add(Vector3.Transform(mesh.Origin + new Vector3(vertex.X, vertex.Y, vertex.Z) * mesh.Grain, back));
            }
        }

        return Corners.Of(new PlacedShape { Shape = shape, Tone = default }, shape, Matrix4x4.Identity);
    }
}
