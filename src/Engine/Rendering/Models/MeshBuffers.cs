using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// A mesh on the graphics card. Of what stands still, only those runs of triangles are drawn that lie in the picture, and of them
/// only what may face the eye.
/// </summary>
internal sealed class MeshBuffers
{
    private const int Byte = 0x1400, UnsignedByte = 0x1401, UnsignedShort = 0x1403;

    /// <summary>Corners in a run. The pack puts neighbours behind each other.</summary>
    private const int RunLength = 64 * 3;

    /// <summary>The boxes around all runs; none where the mesh is always drawn whole.</summary>
    private readonly (Vector3 Middle, Vector3 Half)[] runs;

    /// <summary>Where there are runs. The triangles that face the eye follow all others on the graphics card.</summary>
    private readonly Facing? facing;
    private readonly uint array;
    private readonly uint vertices;
    private readonly uint triangles;

    /// <summary>Of units: <see cref="Outwards"/>.</summary>
    private readonly uint outwards;
    private readonly int count;
    private readonly int bytes;
    private static ushort[] found = [];

    public unsafe MeshBuffers(Mesh mesh, bool isStill)
    {
        using var cost = FrameCost.Of("upload meshes");
        count = mesh.Triangles.Length;
        Sways = Array.Exists(mesh.Vertices, static corner => corner.Sway != 0);
        runs = isStill && count > RunLength * 2 ? RunsOf(mesh, Sways ? DrawItem.Gust : 0.01f) : [];
        facing = runs.Length > 0 ? new Facing(mesh) : null;
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        fixed (MeshVertex* start = mesh.Vertices)
            vertices = Rlgl.LoadVertexBuffer(start, mesh.Vertices.Length * sizeof(MeshVertex), false);
        Attribute(0, 3, UnsignedShort, false, 0);
        Attribute(1, 2, UnsignedByte, false, 6);
        Attribute(2, 4, Byte, true, 8);
        Attribute(3, 4, UnsignedByte, true, 12);
        if (!isStill)
        {
            var ways = Outwards(mesh.Vertices);
            fixed (sbyte* start = ways)
                outwards = Rlgl.LoadVertexBuffer(start, ways.Length, false);
            Rlgl.SetVertexAttribute(4, 3, Byte, true, 4, 0);
            Rlgl.EnableVertexAttribute(4);
        }

        var corners = facing is null ? mesh.Triangles : [.. mesh.Triangles, .. mesh.Triangles];
        fixed (ushort* start = corners)
            triangles = Rlgl.LoadVertexBufferElement(start, corners.Length * sizeof(ushort), facing is not null);
        Rlgl.DisableVertexArray();
        bytes = mesh.Vertices.Length * (sizeof(MeshVertex) + (isStill ? 0 : 4)) + corners.Length * sizeof(ushort);
        CardMemory.Add(bytes);

        static void Attribute(uint place, int size, int type, bool isShare, int offset)
        {
            Rlgl.SetVertexAttribute(place, size, type, isShare, sizeof(MeshVertex), offset);
            Rlgl.EnableVertexAttribute(place);
        }
    }

    /// <summary>The wind moves some of it.</summary>
    public bool Sways { get; }

    /// <summary>Draws the triangles between two corners, without those runs that lie beyond one of the planes.</summary>
    /// <param name="sides">The planes, in the mesh's own space.</param>
    /// <param name="eye">Also there: what faces away from it is left out. Without an eye, nothing is.</param>
    /// <param name="from">The first corner.</param>
    /// <param name="to">The first one that isn't drawn any more.</param>
    /// <returns>How many corners were drawn.</returns>
    public unsafe int Draw(ReadOnlySpan<Vector4> sides, Vector3? eye, int from, int to)
    {
        Rlgl.EnableVertexArray(array);
        var faced = eye is { } place ? Face(place) : null;
        var drawn = 0;
        while (from < to)
        {
            var run = from / RunLength;
            while (run < runs.Length && run * RunLength < to && !Reaches(runs[run], sides))
                run++;
            from = Math.Max(from, run * RunLength);
            while (run < runs.Length && run * RunLength < to && Reaches(runs[run], sides))
                run++;
            var end = runs.Length == 0 ? to : Math.Min(to, run * RunLength);
            if (end > from)
            {
                var (first, last) = faced is null ? (from, end) : (count + faced[from], count + faced[end]);
                if (last > first)
                    Rlgl.DrawVertexArrayElements(first, last - first, null);
                drawn += last - first;
            }

            from = end;
        }

        return drawn;
    }

    /// <summary>Brings the triangles that face the eye to the graphics card, unless they are there.</summary>
    private unsafe Facing? Face(Vector3 eye)
    {
        if (facing?.IsOld(eye) != true)
            return facing;
        if (found.Length < count)
            found = new ushort[count];
        var corners = facing.Look(eye, found);
        fixed (ushort* start = found)
            Rlgl.UpdateVertexBufferElements(triangles, start, corners * sizeof(ushort), count * sizeof(ushort));
        return facing;
    }

    public void Free()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertices);
        Rlgl.UnloadVertexBuffer(triangles);
        if (outwards != 0)
            Rlgl.UnloadVertexBuffer(outwards);
        CardMemory.Add(-bytes);
    }

    /// <summary>
    /// Where a body grows to when a line is drawn around it, four bytes a vertex: the same way for all faces that meet in a place, or the line would have gaps there.
    /// </summary>
    private static sbyte[] Outwards(MeshVertex[] vertices)
    {
        var sums = new Dictionary<(ushort, ushort, ushort), Vector3>(vertices.Length);
        foreach (ref readonly var vertex in vertices.AsSpan())
            CollectionsMarshal.GetValueRefOrAddDefault(sums, (vertex.X, vertex.Y, vertex.Z), out _) += Normal(vertex);
        var ways = new sbyte[vertices.Length * 4];
        for (var i = 0; i < vertices.Length; i++)
        {
            var way = sums[(vertices[i].X, vertices[i].Y, vertices[i].Z)];
            way = Vector3.Normalize(way.LengthSquared() > 100 ? way : Normal(vertices[i])) * 127; // both sides of a thin sheet cancel out
            (ways[i * 4], ways[i * 4 + 1], ways[i * 4 + 2]) = ((sbyte)way.X, (sbyte)way.Y, (sbyte)way.Z);
        }

        return ways;

        static Vector3 Normal(in MeshVertex vertex) => new(vertex.NormalX, vertex.NormalY, vertex.NormalZ);
    }

    private static bool Reaches((Vector3 Middle, Vector3 Half) box, ReadOnlySpan<Vector4> sides)
    {
        foreach (var side in sides)
        {
            if (Vector4.Dot(side, new Vector4(box.Middle, 1)) + Vector3.Dot(Vector3.Abs(side.AsVector3()), box.Half) < 0)
                return false;
        }

        return true;
    }

    private static (Vector3 Middle, Vector3 Half)[] RunsOf(Mesh mesh, float margin)
    {
        var runs = new (Vector3, Vector3)[(mesh.Triangles.Length + RunLength - 1) / RunLength];
        for (var i = 0; i < runs.Length; i++)
        {
            Vector3 low = new(float.MaxValue), high = Vector3.Zero;
            foreach (var corner in mesh.Triangles.AsSpan(i * RunLength,
                Math.Min(RunLength, mesh.Triangles.Length - i * RunLength)))
            {
                ref readonly var vertex = ref mesh.Vertices[corner];
                var at = new Vector3(vertex.X, vertex.Y, vertex.Z);
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }

            runs[i] = (mesh.Origin + (low + high) / 2 * mesh.Grain, (high - low) / 2 * mesh.Grain + new Vector3(margin));
        }

        return runs;
    }
}
