using Raylib_cs;

namespace Harbour.Engine;

/// <summary>A mesh on the graphics card.</summary>
internal sealed class MeshBuffers
{
    private const int Byte = 0x1400, UnsignedByte = 0x1401, UnsignedShort = 0x1403;

    private readonly uint array;
    private readonly uint vertices;
    private readonly uint triangles;
    private readonly int count;
    private readonly int bytes;

    public unsafe MeshBuffers(Mesh mesh)
    {
        using var cost = FrameCost.Of("upload meshes");
        count = mesh.Triangles.Length;
        Sways = Array.Exists(mesh.Vertices, static corner => corner.Sway != 0);
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        fixed (MeshVertex* start = mesh.Vertices)
            vertices = Rlgl.LoadVertexBuffer(start, mesh.Vertices.Length * sizeof(MeshVertex), false);
        Attribute(0, 3, UnsignedShort, false, 0);
        Attribute(1, 2, UnsignedByte, false, 6);
        Attribute(2, 4, Byte, true, 8);
        Attribute(3, 4, UnsignedByte, true, 12);
        fixed (ushort* start = mesh.Triangles)
            triangles = Rlgl.LoadVertexBufferElement(start, mesh.Triangles.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        bytes = mesh.Vertices.Length * sizeof(MeshVertex) + mesh.Triangles.Length * sizeof(ushort);
        CardMemory.Add(bytes);

        static void Attribute(uint place, int size, int type, bool isShare, int offset)
        {
            Rlgl.SetVertexAttribute(place, size, type, isShare, sizeof(MeshVertex), offset);
            Rlgl.EnableVertexAttribute(place);
        }
    }

    /// <summary>The wind moves some of it.</summary>
    public bool Sways { get; }

    public void Draw() => Draw(0, count);

    /// <summary>Draws a run of its corners only.</summary>
    public unsafe void Draw(int first, int run)
    {
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArrayElements(first, run, null);
    }

    public void Free()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertices);
        Rlgl.UnloadVertexBuffer(triangles);
        CardMemory.Add(-bytes);
    }
}
