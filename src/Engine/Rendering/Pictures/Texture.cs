using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// A picture that can be drawn: from the pack, made by code, or drawn into by a camera. It reaches the graphics card when it
/// is first drawn, so that games without a window only learn its size.
/// </summary>
public partial class Texture : Asset
{
    /// <summary>Bytes that reach the graphics card in a frame, of what isn't shown yet.</summary>
    private const int MostAFrame = 4 << 20;

    /// <summary>What is ready and on its way to the graphics card.</summary>
    private static readonly Queue<(Texture Texture, Action? Done)> Arriving = new();

    private readonly Lock decoding = new();
    private byte[]? file;
    private byte[]? pixels;

    /// <summary>The picture and its ever smaller copies, ready for the graphics card.</summary>
    private byte[]? levels;

    /// <summary>Its number on the graphics card while it isn't all there, and how many bytes are.</summary>
    private uint arriving;
    private int arrived;
    private bool repeats;
    private long onCard;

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

    /// <summary>Nothing shines through it anywhere.</summary>
    public bool IsSolid { get; protected init; }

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

    /// <summary>
    /// What the window shows, when called after the frame was drawn. Games without a window get a black picture of its size, so
    /// that whatever follows a picture follows there, too.
    /// </summary>
    public static Texture OfScreen()
    {
        if (Window.Current is not { } window)
            return FromPixels(Input.ScreenWidth, Input.ScreenHeight, new byte[Input.ScreenWidth * Input.ScreenHeight * 4]);
        var (width, height, rgba) = window.Capture();
        return FromPixels(width, height, rgba);
    }

    /// <summary>Writes a texture made of pixels as PNG, before it was first drawn.</summary>
    public void Save(string path) =>
        new Pixels(Width, Height, pixels ?? throw new InvalidOperationException("The pixels are on the graphics card"))
            .Save(path);

    public static Texture Read(byte[] file, string path) =>
        UnitSheet.IsSheet(file) ? UnitSheet.Read(file, path) : new Texture(file, premultiplied: false);

    /// <summary>
    /// Gets it ready beside the game and brings it to the graphics card little by little, so that no frame waits for it.
    /// </summary>
    /// <param name="done">Called in the frame that has brought the rest.</param>
    public void Prepare(Action? done = null)
    {
        if (Jobs.OnThreads && file is not null)
            Jobs.Run(Decode, () => Arriving.Enqueue((this, done)));
    }

    /// <summary>Brings the next part of what is on its way.</summary>
    internal static void BringSome()
    {
        if (!Arriving.TryPeek(out var next))
            return;
        using var cost = FrameCost.Of("bring", next.Texture.Name);
        if (!next.Texture.Bring(MostAFrame))
            return;
        Arriving.Dequeue();
        next.Done?.Invoke();
    }

    /// <summary>The window has gone, and its graphics card with it.</summary>
    internal static void ForgetArriving() => Arriving.Clear();

    /// <summary>The texture's number on the graphics card, after bringing it there if need be. Only with a window.</summary>
    public virtual uint Upload()
    {
        if (Handle != 0 || Destroyed)
            return Handle;
        using var cost = FrameCost.Of("upload", Name);
        Decode();
        Bring(int.MaxValue);
        return Handle;
    }

    /// <summary>Brings the next part of it to the graphics card, in whole rows. True once nothing is left to bring.</summary>
    private unsafe bool Bring(int most)
    {
        if (Handle != 0 || Destroyed)
            return true;
        if (arriving == 0)
        {
            arriving = Rlgl.LoadTexture(null, Width, Height, PixelFormat.UncompressedR8G8B8A8, Pixels.LevelCount(Width, Height));
            if (most < int.MaxValue)
                return false; // room for it is work enough
        }

        const int texture2D = 0x0DE1, rgba = 0x1908, bytes = 0x1401;
        Rlgl.EnableTexture(arriving);
        var (width, height, start) = (Width, Height, 0);
        for (var level = 0; arrived < levels!.Length && most > 0; level++)
        {
            var size = width * height * 4;
            if (arrived < start + size)
            {
                var row = (arrived - start) / (width * 4);
                var rows = Math.Min(height - row, Math.Max(1, most / (width * 4)));
                fixed (byte* from = &levels[arrived])
                    Fill(texture2D, level, 0, row, width, rows, rgba, bytes, from);
                arrived += rows * width * 4;
                most -= rows * width * 4;
            }

            start += size;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }

        Rlgl.DisableTexture();
        if (arrived < levels.Length)
            return false;
        (Handle, arriving) = (arriving, 0);
        Weigh(levels.Length);
        levels = null;
        Smooth(withMipmaps: true);
        return true;
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glTexSubImage2D")]
    private static unsafe partial void Fill(int kind, int level, int x, int y, int width, int height, int format, int type,
        byte* pixels);

    protected internal override void Free()
    {
        if ((Handle | arriving) != 0)
            Rlgl.UnloadTexture(Handle | arriving);
        Handle = arriving = 0;
        Weigh(0);
        (file, pixels, levels) = (null, null, null);
        Destroyed = true;
    }

    /// <summary>So many bytes of it are on the graphics card now.</summary>
    protected void Weigh(long bytes)
    {
        CardMemory.Add(bytes - onCard);
        onCard = bytes;
    }

    /// <summary>Scales softly; where it has smaller copies, it stays calm when drawn much smaller.</summary>
    protected void Smooth(bool withMipmaps)
    {
        const int linear = 0x2601, linearMipmap = 0x2703;
        Filter(linear, withMipmaps ? linearMipmap : linear);
        SetEdges();
    }

    /// <summary>
    /// Whether pixels are blended with their neighbours where one reads between them. For textures without smaller copies.
    /// </summary>
    internal void Blend(bool isSoft)
    {
        const int nearest = 0x2600, linear = 0x2601;
        Filter(isSoft ? linear : nearest, isSoft ? linear : nearest);
    }

    private void Filter(int larger, int smaller)
    {
        const int magFilter = 0x2800, minFilter = 0x2801;
        Rlgl.TextureParameters(Handle, magFilter, larger);
        Rlgl.TextureParameters(Handle, minFilter, smaller);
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

    /// <summary>Whoever comes first does it, the other waits.</summary>
    private void Decode()
    {
        lock (decoding)
        {
            if (levels is not null || Handle != 0 || Destroyed)
                return;
            var all = GC.AllocateUninitializedArray<byte>(Pixels.LevelBytes(Width, Height));
            var first = all.AsSpan(0, Width * Height * 4);
            if (pixels is null)
                Read(file!, first);
            else
                pixels.CopyTo(first);
            Pixels.FillLevels(Width, Height, all);
            (levels, file, pixels) = (all, null, null);
        }
    }

    private unsafe void Read(byte[] from, Span<byte> into)
    {
        var image = Raylib.LoadImageFromMemory(IsQoi(from) ? ".qoi" : ".png", from);
        if (image.Data == null || image.Width != Width || image.Height != Height)
        {
            Log.Error($"Texture {Name} can't be decoded");
            into.Clear();
            return;
        }

        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        new ReadOnlySpan<byte>(image.Data, into.Length).CopyTo(into);
        Raylib.UnloadImage(image);
    }
}
