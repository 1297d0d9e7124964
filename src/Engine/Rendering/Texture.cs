using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// A picture that can be drawn: from the pack, made by code, or drawn into by a camera. It reaches the graphics card when it
/// is first drawn, so that games without a window only learn its size.
/// </summary>
public class Texture : Asset
{
    private byte[]? file;
    private byte[]? pixels;
    private bool repeats;

    /// <summary>A texture whose pixels come from elsewhere: a subclass fills it.</summary>
    protected Texture() { }

    /// <summary>A texture out of a PNG or QOI file. Only its head is read until the texture is drawn.</summary>
    protected Texture(byte[] file, bool premultiplied)
    {
        this.file = file;
        (Width, Height) = SizeOf(file);
        IsPremultiplied = premultiplied;
    }

    public int Width { get; protected set; }

    public int Height { get; protected set; }

    /// <summary>Colours are multiplied by alpha already: edges of cut-out art stay clean when it is scaled.</summary>
    public bool IsPremultiplied { get; protected init; }

    /// <summary>Begins anew beyond its edges, for pictures that slide; else the edge goes on.</summary>
    public bool Repeats
    {
        get => repeats;
        set
        {
            if (repeats == value)
                return;
            repeats = value;
            if (Handle != 0)
                SetEdges();
        }
    }

    /// <summary>Number on the graphics card; 0 until first drawn.</summary>
    protected uint Handle { get; set; }

    /// <summary>Makes a texture of pixels, four bytes each (red, green, blue, alpha), rows from the top.</summary>
    public static Texture FromPixels(int width, int height, byte[] rgba, bool premultiplied = false)
    {
        if (rgba.Length != width * height * 4)
            throw new ArgumentException($"{width} x {height} pixels take {width * height * 4} bytes, not {rgba.Length}");
        return new Texture { Width = width, Height = height, pixels = rgba, IsPremultiplied = premultiplied };
    }

    /// <summary>What the window shows, when called after the frame was drawn; null without a window.</summary>
    public static Texture? OfScreen()
    {
        if (Window.Current is not { } window)
            return null;
        var (width, height, rgba) = window.Capture();
        return FromPixels(width, height, rgba);
    }

    /// <summary>Writes a texture made of pixels as PNG, before it was first drawn.</summary>
    public void Save(string path) =>
        new Pixels(Width, Height, pixels ?? throw new InvalidOperationException("The pixels are on the graphics card")).Save(path);

    public static Texture Read(byte[] file, string path) =>
        UnitSheet.IsSheet(file) ? UnitSheet.Read(file, path) : new Texture(file, premultiplied: false);

    /// <summary>The texture's number on the graphics card, after bringing it there if need be. Only with a window.</summary>
    public virtual unsafe uint Upload()
    {
        if (Handle != 0 || Destroyed)
            return Handle;
        pixels ??= Decode();
        file = null;
        fixed (byte* start = pixels)
            Handle = Rlgl.LoadTexture(start, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
        pixels = null;
        Smooth(withMipmaps: true);
        return Handle;
    }

    protected internal override void Free()
    {
        if (Handle != 0)
            Rlgl.UnloadTexture(Handle);
        Handle = 0;
        (file, pixels) = (null, null);
        Destroyed = true;
    }

    /// <summary>Scales softly; with smaller copies it stays calm when drawn much smaller.</summary>
    protected unsafe void Smooth(bool withMipmaps)
    {
        const int linear = 0x2601, linearMipmap = 0x2703;
        const int magFilter = 0x2800, minFilter = 0x2801;
        if (withMipmaps)
        {
            int levels;
            Rlgl.GenTextureMipmaps(Handle, Width, Height, PixelFormat.UncompressedR8G8B8A8, &levels);
        }

        Rlgl.TextureParameters(Handle, magFilter, linear);
        Rlgl.TextureParameters(Handle, minFilter, withMipmaps ? linearMipmap : linear);
        SetEdges();
    }

    private void SetEdges()
    {
        const int repeat = 0x2901, clampToEdge = 0x812F, wrapS = 0x2802, wrapT = 0x2803;
        Rlgl.TextureParameters(Handle, wrapS, repeats ? repeat : clampToEdge);
        Rlgl.TextureParameters(Handle, wrapT, repeats ? repeat : clampToEdge);
    }

    private static bool IsQoi(ReadOnlySpan<byte> file) => file.StartsWith("qoif"u8);

    private static (int Width, int Height) SizeOf(ReadOnlySpan<byte> file)
    {
        var start = IsQoi(file) ? 4 : 16;
        if (file.Length < start + 8 || (start == 16 && !file[1..4].SequenceEqual("PNG"u8)))
            throw new InvalidDataException("neither PNG nor QOI");
        return (BinaryPrimitives.ReadInt32BigEndian(file[start..]), BinaryPrimitives.ReadInt32BigEndian(file[(start + 4)..]));
    }

    private unsafe byte[] Decode()
    {
        var image = Raylib.LoadImageFromMemory(IsQoi(file) ? ".qoi" : ".png", file!);
        var result = new byte[Width * Height * 4];
        if (image.Data == null || image.Width != Width || image.Height != Height)
        {
            Log.Error($"Texture {Name} can't be decoded");
            return result;
        }

        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        Marshal.Copy((nint)image.Data, result, 0, result.Length);
        Raylib.UnloadImage(image);
        return result;
    }
}
