using Raylib_cs;
using SkiaSharp;

namespace Harbour.Engine;

/// <summary>
/// What lies behind a page: the scene, out of focus and dimmed. Taken once, when the first page that shows it opens, so that
/// the scene itself may rest meanwhile.
/// </summary>
internal sealed class SceneBackdrop : Texture
{
    private const int SmallWidth = 80;
    private const int SmallHeight = 45;
    private const int Enlarged = 4;

    private static readonly SKColor Veil = new(0x12, 0x1D, 0x50, 206);

    private bool wasWanted;

    public SceneBackdrop()
    {
        (Width, Height) = (SmallWidth * Enlarged, SmallHeight * Enlarged);
        IsPremultiplied = true;
    }

    /// <summary>That of the window, or null without one.</summary>
    public static SceneBackdrop? Current { get; set; }

    /// <summary>Called with the scene drawn and the widgets not yet: takes the picture if a page begins to show it.</summary>
    public void Update(DrawList list, Window window)
    {
        var isWanted = IsShown(list);
        if (isWanted && !wasWanted)
            Take(window);
        wasWanted = isWanted;
    }

    public override uint Upload() => Handle;

    private static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque);

    private bool IsShown(DrawList list)
    {
        for (var p = 0; p < list.Panels.Count; p++)
        {
            var panel = list.Panels[p];
            for (var b = 0; panel.Panel.Enabled && b < panel.Batches.Count; b++)
            {
                if (ReferenceEquals(panel.Batches[b].Texture, this))
                    return true;
            }
        }

        return false;
    }

    /// <summary>Draws the scene very small, then larger again: that puts it out of focus.</summary>
    private unsafe void Take(Window window)
    {
        var (width, height, rgba) = window.Capture();
        using var small = SKSurface.Create(InfoOf(SmallWidth, SmallHeight));
        using var large = SKSurface.Create(InfoOf(Width, Height));
        fixed (byte* pixels = rgba)
        {
            using var scene = SKImage.FromPixelCopy(InfoOf(width, height), (nint)pixels);
            var averaging = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
            small.Canvas.DrawImage(scene, SKRect.Create(SmallWidth, SmallHeight), averaging);
        }

        using var blurred = small.Snapshot();
        large.Canvas.DrawImage(blurred, SKRect.Create(Width, Height), new SKSamplingOptions(SKCubicResampler.Mitchell));
        large.Canvas.DrawColor(Veil, SKBlendMode.SrcOver);
        using var result = large.PeekPixels();
        if (Handle != 0)
            Rlgl.UnloadTexture(Handle);
        Handle = Rlgl.LoadTexture((void*)result.GetPixels(), Width, Height, PixelFormat.UncompressedR8G8B8A8, 1);
        Smooth(withMipmaps: false);
    }
}
