using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// The large upright faces of a place: what a camera shouldn't get behind. Posts, leaves and benches aren't among them.
/// </summary>
internal sealed class Walls
{
    private const float LeastArea = 0.8f, MostSlope = 0.5f;

    private readonly Face[] faces;

    public Walls(IReadOnlyList<Mesh> meshes) =>
        faces = [.. meshes.Where(static mesh => mesh.CastsShadow && !mesh.IsWater && !mesh.IsUnseen).SelectMany(FacesOf)];

    /// <summary>How far one gets from a point before a wall, as a share of the way.</summary>
    public float Reach(Vector3 from, Vector3 way)
    {
        var (middle, round, share) = (from + way / 2, way.Length() / 2, 1f);
        foreach (var (corner, b, c, centre, size) in faces)
        {
            var near = round + size;
            if (Vector3.DistanceSquared(centre, middle) > near * near)
                continue;
            var across = Vector3.Cross(way, c);
            var slope = Vector3.Dot(b, across);
            if (MathF.Abs(slope) < 1e-6f)
                continue;
            var off = from - corner;
            var u = Vector3.Dot(off, across) / slope;
            var rest = Vector3.Cross(off, b);
            var v = Vector3.Dot(way, rest) / slope;
            var far = Vector3.Dot(c, rest) / slope;
            if (u >= 0 && v >= 0 && u + v <= 1 && far >= 0 && far < share)
                share = far;
        }

        return share;
    }

    private static IEnumerable<Face> FacesOf(Mesh mesh)
    {
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var a = mesh.At(i);
            Vector3 b = mesh.At(i + 1) - a, c = mesh.At(i + 2) - a;
            var normal = Vector3.Cross(b, c);
            var area = normal.Length() / 2;
            if (area < LeastArea || MathF.Abs(normal.Y) / 2 > area * MostSlope)
                continue;
            var centre = a + (b + c) / 3;
            yield return new Face(a, b, c, centre,
                MathF.Max(Vector3.Distance(a, centre),
                    MathF.Max(Vector3.Distance(a + b, centre), Vector3.Distance(a + c, centre))));
        }
    }

    /// <summary>A corner, the ways to the other two, and the ball around them.</summary>
    private readonly record struct Face(Vector3 Corner, Vector3 B, Vector3 C, Vector3 Centre, float Size);
}
