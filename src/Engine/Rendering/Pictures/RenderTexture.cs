using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>A texture that cameras draw into, with its own distances. Colours are multiplied by alpha.</summary>
public sealed partial class RenderTexture : Texture
{
    private readonly bool hasDepth;
    private uint depth;
    private uint buffer;

    /// <param name="width">In pixels.</param>
    /// <param name="height">In pixels.</param>
    /// <param name="hasDepth">Solid things are drawn into it, not only pictures.</param>
    public RenderTexture(int width, int height, bool hasDepth = true)
    {
        this.hasDepth = hasDepth;
        (Width, Height) = (width, height);
        IsPremultiplied = true;
    }

    /// <summary>A camera has drawn into it.</summary>
    public bool IsDrawn => buffer != 0;

    /// <summary>Its number as a place to draw to. Only with a window.</summary>
    internal uint Buffer
    {
        get
        {
            Upload();
            return buffer;
        }
    }

    public override unsafe uint Upload()
    {
        if (Handle != 0 || Destroyed)
            return Handle;
        Handle = Rlgl.LoadTexture(null, Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
        buffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(buffer);
        Rlgl.FramebufferAttach(buffer, Handle, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (hasDepth)
        {
            depth = Rlgl.LoadTextureDepth(Width, Height, true);
            // As floats they fill whole words, which software wipes much faster.
            const int distances = 0x8D41, floats = 0x8CAC;
            Bind(distances, depth);
            Store(distances, floats, Width, Height);
            Bind(distances, 0);
            Rlgl.FramebufferAttach(buffer, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        }

        Rlgl.DisableFramebuffer();
        Weigh(Width * Height * (hasDepth ? 8L : 4L));
        Smooth(withMipmaps: false);
        return Handle;
    }

    /// <summary>What was drawn into it, with premultiplied colours.</summary>
    public unsafe Pixels Read()
    {
        var pixels = Rlgl.ReadTexturePixels(Upload(), Width, Height, PixelFormat.UncompressedR8G8B8A8);
        var rgba = new byte[Width * Height * 4];
        Marshal.Copy((nint)pixels, rgba, 0, rgba.Length);
        Raylib.MemFree(pixels);
        return new Pixels(Width, Height, rgba);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glBindRenderbuffer")]
    private static partial void Bind(int kind, uint number);

    [LibraryImport("libGL.so.1", EntryPoint = "glRenderbufferStorage")]
    private static partial void Store(int kind, int format, int width, int height);

    protected internal override void Free()
    {
        if (buffer != 0)
            Rlgl.UnloadFramebuffer(buffer); // with its distances
        (buffer, depth) = (0, 0);
        base.Free();
    }
}
