using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Knows which triangles of something that stands still may face an eye. Those around a place of the eye are looked for once:
/// they hold until it has gone on.
/// </summary>
internal sealed class Facing
{
    /// <summary>So far the eye may rise or sink; to the side it may go further, by a share of its distance.</summary>
    private const float Step = 0.25f, Share = 0.05f;

    /// <summary>What the wind bends has to face away further than what stands stiff.</summary>
    private const float Bent = 0.35f;

    private readonly Mesh mesh;

    /// <summary>For each triangle its plane, the normal outwards.</summary>
    private readonly Vector4[] planes;

    /// <summary>
    /// For each triangle how many corners before it are among those that face the eye; the last number is that of all.
    /// </summary>
    private readonly int[] before;
    private Vector3 last;
    private float reach = -1;

    public Facing(Mesh mesh)
    {
        this.mesh = mesh;
        planes = new Vector4[mesh.Triangles.Length / 3];
        before = new int[planes.Length + 1];
        for (var i = 0; i < planes.Length; i++)
        {
            var at = mesh.At(i * 3);
            var normal = Vector3.Cross(mesh.At(i * 3 + 1) - at, mesh.At(i * 3 + 2) - at);
            if (normal == Vector3.Zero)
                continue;
            normal = Vector3.Normalize(normal);
            planes[i] = new Vector4(normal, -Vector3.Dot(normal, at))
                * (Sways(i * 3) || Sways(i * 3 + 1) || Sways(i * 3 + 2) ? Bent : 1);
        }

        bool Sways(int corner) => mesh.Vertices[mesh.Triangles[corner]].Sway != 0;
    }

    /// <summary>Where a corner of the mesh, the first of its triangle, stands among those that face the eye.</summary>
    public int this[int corner] => before[corner / 3];

    /// <summary>Whether the eye has left the room for which the last answer holds.</summary>
    /// <param name="eye">In the mesh's own space.</param>
    public bool IsOld(Vector3 eye)
    {
        var way = eye - last;
        return reach < 0 || MathF.Abs(way.Y) > Step || way.X * way.X + way.Z * way.Z > reach * reach;
    }

    /// <summary>Writes the corners of all triangles that may face an eye around here.</summary>
    /// <param name="eye">In the mesh's own space.</param>
    /// <param name="corners">Room for all corners of the mesh.</param>
    /// <returns>How many there are.</returns>
    public int Look(Vector3 eye, Span<ushort> corners)
    {
        last = eye;
        reach = Step + Share * Vector3.Max(Vector3.Max(mesh.Low - eye, eye - mesh.High), Vector3.Zero).Length();
        var at = new Vector4(eye, 1);
        var count = 0;
        for (var i = 0; i < planes.Length; i++)
        {
            before[i] = count;
            var plane = planes[i];
            if (Vector4.Dot(plane, at) < -(reach * MathF.Sqrt(1 - MathF.Min(1, plane.Y * plane.Y)) + Step))
                continue;
            mesh.Triangles.AsSpan(i * 3, 3).CopyTo(corners[count..]);
            count += 3;
        }

        before[^1] = count;
        return count;
    }
}
