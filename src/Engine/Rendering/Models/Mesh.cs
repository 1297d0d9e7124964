using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>One corner of a mesh as the graphics card reads it: 16 bytes.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct MeshVertex
{
    /// <summary>Place in grains from the mesh's origin.</summary>
    public ushort X, Y, Z;

    /// <summary>
    /// The <see cref="Harbour.Engine.Bone"/> that carries it. Of things that stand still: above 0 it belongs to a joint in the
    /// ground, and 1/128 of it makes its tone that of the stone.
    /// </summary>
    public byte Bone;

    /// <summary>The surface: see <see cref="GlossByte"/>.</summary>
    public byte Gloss;

    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>Of things that stand still: how far the wind moves it, up to 127.</summary>
    public sbyte Sway;

    /// <summary>The painted tone.</summary>
    public byte Red, Green, Blue;

    /// <summary>
    /// How much of the sky reaches this place: 255 in the open, less in corners. Of a sea: 0 at the shore, 255 far out.
    /// </summary>
    public byte Open;

    /// <summary>0 is cloth, 1 polished metal; below 0 the surface shines by itself, down to -4.</summary>
    public static byte GlossByte(float gloss) => (byte)Math.Clamp(MathF.Round(gloss * 40 + 160), 0, 255);
}

/// <summary>
/// A tree, a stall, a stretch of wall: a run of a mesh's triangles, and the box around it. It makes way as one.
/// </summary>
public readonly record struct MeshThing(int First, int Count, Vector3 Low, Vector3 High);

/// <summary>
/// A piece of surface that is drawn in one go. Places are whole numbers of grains, each a power of two, so that neighbouring
/// meshes meet without a gap. Triangles run clockwise seen from outside.
/// </summary>
public sealed class Mesh
{
    public Mesh(Vector3 origin, float grain, MeshVertex[] vertices, ushort[] triangles)
    {
        (Origin, Grain, Vertices, Triangles) = (origin, grain, vertices, triangles);
    }

    public Vector3 Origin { get; }

    public float Grain { get; }

    public MeshVertex[] Vertices { get; }

    /// <summary>Three vertex numbers a triangle.</summary>
    public ushort[] Triangles { get; }

    /// <summary>The box around it, in the space where it stands: of a unit in its usual pose.</summary>
    public Vector3 Low { get; init; }

    public Vector3 High { get; init; }

    /// <summary>Darkens what lies behind it in the sun. Ground and grass don't.</summary>
    public bool CastsShadow { get; init; } = true;

    /// <summary>Its surface moves and mirrors the sky, unless it is a part of a unit.</summary>
    public bool IsWater { get; init; }

    /// <summary>Only its shadow is seen: that of leaves, sails or bars above the picture.</summary>
    public bool IsUnseen { get; set; }

    /// <summary>What of it is tall enough to hide somebody.</summary>
    public MeshThing[] Things { get; set; } = [];

    /// <summary>Drawn in its stead where it is far away: fewer triangles that look the same from there.</summary>
    public Mesh? Far { get; set; }

    /// <summary>Its buffers on the graphics card, once it was drawn.</summary>
    internal MeshBuffers? Buffers { get; set; }

    /// <summary>Its middle, seen from the bone that carries it.</summary>
    internal Vector3 Heart => heart ??= Origin + Grain / 2 * new Vector3(Most(static corner => corner.X), Most(static corner => corner.Y), Most(static corner => corner.Z));

    internal bool IsOnHands => isOnHands ??= Array.Exists(Vertices, static corner => corner.Bone is (int)Bone.HandR or (int)Bone.HandL);

    private Vector3? heart;
    private bool? isOnHands;

    private int Most(Func<MeshVertex, int> of) => Vertices.Select(of).DefaultIfEmpty().Max();

    /// <summary>Where a corner of its triangles lies.</summary>
    internal Vector3 At(int corner)
    {
        ref readonly var vertex = ref Vertices[Triangles[corner]];
        return Origin + new Vector3(vertex.X, vertex.Y, vertex.Z) * Grain;
    }

    internal void Write(BinaryWriter to)
    {
        DataFormat.Write(to, Origin);
        to.Write(Grain);
        DataFormat.Write(to, Low);
        DataFormat.Write(to, High);
        to.Write(CastsShadow);
        to.Write(IsWater);
        MeshCode.Write(to, Vertices, Triangles);
    }

    internal static Mesh Read(ref DataReader from)
    {
        var (origin, grain, low, high) = (from.Vector(), from.Float(), from.Vector(), from.Vector());
        bool casts = from.Bool(), isWater = from.Bool();
        var (vertices, triangles) = MeshCode.Read(ref from);
        return new Mesh(origin, grain, vertices, triangles)
        {
            Low = low, High = high, CastsShadow = casts, IsWater = isWater,
        };
    }

    /// <summary>Takes it from the graphics card, until it is drawn again.</summary>
    public void Free()
    {
        Buffers?.Free();
        Buffers = null;
        Far?.Free();
    }
}
