using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Something in a place that shines by itself: a lamp, a window, a fire. The air around it glows at night
/// (<see cref="EffectBrush.DrawHalos"/>).
/// </summary>
/// <param name="Light">Its reach is that of the halo.</param>
/// <param name="Mesh">The number of the mesh that it belongs to.</param>
/// <param name="Corner">One of its corners there.</param>
internal readonly record struct Glow(Lamp Light, int Mesh, int Corner)
{
    /// <summary>What lies within a cube of this size shines as one.</summary>
    private const float Cube = 0.7f;

    /// <summary>Paint that is only bright by day is no lamp.</summary>
    private static readonly byte Dimmest = MeshVertex.GlossByte(-0.9f);

    private const float Smallest = 0.01f, Usual = 0.3f, Wider = 0.85f, Widest = 1.5f;

    public static Glow[] Of(IReadOnlyList<Mesh> meshes)
    {
        Dictionary<(int, int, int, int), (Vector3 Place, Vector3 Colour, float Area, int Corner)> found = [];
        for (var number = 0; number < meshes.Count; number++)
        {
            var mesh = meshes[number];
            for (var i = 0; i < mesh.Triangles.Length && !mesh.IsUnseen; i += 3)
            {
                ref readonly var corner = ref mesh.Vertices[mesh.Triangles[i]];
                if (corner.Gloss > Dimmest)
                    continue;
                var (a, b, c) = (mesh.At(i), mesh.At(i + 1), mesh.At(i + 2));
                var (middle, area) = ((a + b + c) / 3, Vector3.Cross(b - a, c - a).Length() / 2);
                var cube = (number, (int)MathF.Floor(middle.X / Cube), (int)MathF.Floor(middle.Y / Cube),
                    (int)MathF.Floor(middle.Z / Cube));
                var (place, colour, all, _) = found.GetValueOrDefault(cube);
                found[cube] = (place + middle * area, colour + new Vector3(corner.Red, corner.Green, corner.Blue) / 255 * area,
                    all + area, i);
            }
        }

        return [.. found.Where(static pair => pair.Value.Area > Smallest).Select(static pair =>
        {
            var (place, colour, area, corner) = pair.Value;
            return new Glow(new Lamp(place / area, MathF.Min(Usual + Wider * MathF.Sqrt(area), Widest), colour / area),
                pair.Key.Item1, corner);
        })];
    }
}
