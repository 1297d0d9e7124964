using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// How far the sun reaches, over a square of ground. What stands still is drawn once and copied; units are drawn over it for
/// every picture.
/// </summary>
internal sealed partial class ShadowMap
{
    private const int Size = 1536;
    private const int ReadFrom = 0x8CA8, DrawTo = 0x8CA9, DepthPart = 0x100;

    private readonly (uint Buffer, uint Depth) whole = Make();
    private readonly (uint Buffer, uint Depth) still = Make();
    private readonly Vector4[] rows = new Vector4[3];
    private readonly Vector4[] lastRows = new Vector4[3];
    private int lastStill;

    /// <summary>World to map: x and y across it, z how far below the highest thing that throws a shadow, all 0 to 1.</summary>
    public ReadOnlySpan<Vector4> Rows => rows;

    public uint Texture => whole.Depth;

    /// <summary>Aims the map. It moves in steps, so that shadows don't crawl.</summary>
    /// <param name="top">What lies higher throws no shadow, but for units.</param>
    public void Aim(Vector3 toSun, Vector3 centre, float span, float top)
    {
        var step = span / 5;
        centre = new Vector3(MathF.Round(centre.X / step), MathF.Round(centre.Y / step), MathF.Round(centre.Z / step)) * step;
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(toSun.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY, toSun));
        var y = Vector3.Cross(toSun, x);
        rows[0] = Row(x, span);
        rows[1] = Row(y, span);
        rows[2] = new Vector4(0, -1, 0, MathF.Min(top, centre.Y + span)) / (span * 2);

        Vector4 Row(Vector3 axis, float size) => new(axis / size, 0.5f - Vector3.Dot(axis, centre) / size);
    }

    /// <summary>Whether a box touches the ground that the map covers.</summary>
    /// <param name="middle">Of the box.</param>
    /// <param name="half">Half its size along each axis of the world.</param>
    public bool Covers(Vector3 middle, Vector3 half) => Reaches(rows[0], middle, half) && Reaches(rows[1], middle, half);

    private static bool Reaches(Vector4 row, Vector3 middle, Vector3 half) =>
        MathF.Abs(Vector4.Dot(row, new Vector4(middle, 1)) - 0.5f) < 0.5f + Vector3.Dot(Vector3.Abs(row.AsVector3()), half);

    /// <summary>Begins the part that stands still. False when the last one still holds.</summary>
    /// <param name="version">A number that changes with anything in that part.</param>
    public bool BeginStill(int version)
    {
        if (version == lastStill && rows.AsSpan().SequenceEqual(lastRows))
            return false;
        lastStill = version;
        rows.CopyTo(lastRows, 0);
        Begin(still.Buffer);
        Rlgl.ClearScreenBuffers();
        return true;
    }

    /// <summary>Copies what stands still and lets units be drawn over it.</summary>
    public void BeginMoving()
    {
        Rlgl.BindFramebuffer(ReadFrom, still.Buffer);
        Rlgl.BindFramebuffer(DrawTo, whole.Buffer);
        BlitFramebuffer(0, 0, Size, Size, 0, 0, Size, Size, DepthPart);
        Begin(whole.Buffer);
    }

    public void Free()
    {
        foreach (var (buffer, _) in (ReadOnlySpan<(uint, uint)>)[whole, still])
            Rlgl.UnloadFramebuffer(buffer); // with its texture
    }

    private static void Begin(uint buffer)
    {
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.Viewport(0, 0, Size, Size);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
    }

    private static (uint Buffer, uint Depth) Make()
    {
        var buffer = Rlgl.LoadFramebuffer();
        var depth = Rlgl.LoadTextureDepth(Size, Size, false);

        // Half as large as the library makes it: reading it is what shadows cost. A step is less than a millimetre deep.
        const int flat = 0x0DE1, sixteenBits = 0x81A5, distance = 0x1902, wholeNumbers = 0x1405;
        Rlgl.EnableTexture(depth);
        FillTexture(flat, 0, sixteenBits, Size, Size, 0, distance, wholeNumbers, 0);
        Rlgl.DisableTexture();
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.FramebufferAttach(buffer, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.DisableFramebuffer();
        return (buffer, depth);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glTexImage2D")]
    private static partial void FillTexture(int target, int level, int kind, int width, int height, int border, int format,
        int type, nint pixels);

    // The package declares this one without its parameters.
    [DllImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static extern void BlitFramebuffer(int x, int y, int width, int height, int toX, int toY, int toWidth, int toHeight,
        int parts);
}
