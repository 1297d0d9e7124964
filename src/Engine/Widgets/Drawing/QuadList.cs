using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>One corner of a drawn quad, as the graphics card reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct QuadCorner
{
    public Vector3 Position;
    public Vector2 Uv;
    public Rgba Colour;
    public QuadLook Look;
}

/// <summary>A colour in four bytes.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Rgba(byte R, byte G, byte B, byte A)
{
    public static implicit operator Rgba(Colour c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    public Rgba Fade(float alpha) => new(R, G, B, Byte(A / 255f * alpha));

    private static byte Byte(float part) => (byte)Math.Clamp(part * 255 + 0.5f, 0, 255);
}

/// <summary>How a quad's texture becomes colour; each switch is 0 or 1.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct QuadLook
{
    /// <summary>Colours turn to greys.</summary>
    public byte Grey;

    /// <summary>The texture holds coverage alone: letters.</summary>
    public byte Letters;

    /// <summary>The texture's colours are not multiplied by alpha yet.</summary>
    public byte Straight;

    /// <summary>Keeps to whole pixels while nothing turns or scales it.</summary>
    public byte Snap;
}

/// <summary>Quads in a row that share a texture.</summary>
public readonly record struct QuadStretch(Texture Texture, int First, int Count);

/// <summary>A list of quads in drawing order, four corners each: lower left, upper left, upper right, lower right.</summary>
public sealed class QuadList
{
    private readonly List<QuadStretch> stretches = [];
    private QuadCorner[] corners = [];

    /// <summary>Number of quads.</summary>
    public int Count { get; private set; }

    public ReadOnlySpan<QuadCorner> Corners => corners.AsSpan(0, Count * 4);

    public IReadOnlyList<QuadStretch> Stretches => stretches;

    internal Span<QuadCorner> Writable => corners.AsSpan(0, Count * 4);

    public void Clear()
    {
        Count = 0;
        stretches.Clear();
    }

    /// <summary>Gives its room back.</summary>
    public void Free()
    {
        Clear();
        stretches.TrimExcess();
        corners = [];
    }

    /// <summary>Adds quads of one texture and returns their corners to be filled in.</summary>
    public Span<QuadCorner> Add(Texture texture, int count = 1)
    {
        if ((Count + count) * 4 > corners.Length)
            Array.Resize(ref corners, Math.Max((Count + count) * 4, corners.Length * 2));
        if (stretches.Count > 0 && ReferenceEquals(stretches[^1].Texture, texture))
            stretches[^1] = stretches[^1] with { Count = stretches[^1].Count + count };
        else
            stretches.Add(new QuadStretch(texture, Count, count));
        Count += count;
        return corners.AsSpan((Count - count) * 4, count * 4);
    }

    /// <summary>Adds an upright rectangle. The texture's part is given by its lower left and upper right point.</summary>
    public void Add(Texture texture, Vector2 low, Vector2 high, Vector2 uvFrom, Vector2 uvTo, Rgba bottom, Rgba top,
        QuadLook look)
    {
        var quad = Add(texture);
        quad[0] = Corner(low, uvFrom, bottom);
        quad[1] = Corner(low with { Y = high.Y }, uvFrom with { Y = uvTo.Y }, top);
        quad[2] = Corner(high, uvTo, top);
        quad[3] = Corner(high with { Y = low.Y }, uvTo with { Y = uvFrom.Y }, bottom);

        QuadCorner Corner(Vector2 at, Vector2 uv, Rgba colour) =>
            new() { Position = new Vector3(at, 0), Uv = uv, Colour = colour, Look = look };
    }
}
