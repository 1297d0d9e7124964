/*
 * Packs letter shapes into a bitmap in memory and mirrors it in a texture. Lettering calls Place
 * to reserve a rectangle, then Draw to paint into it; Draw only notes which rows changed, and a
 * later Upload sends them. Clear forgets the places handed out, so pictures on the page must be
 * dropped with it.
 */
using Raylib_cs;
using SkiaSharp;

namespace Harbour.Engine;

/// <summary>A texture that fills with letters, row by row. It holds coverage alone, one byte a pixel.</summary>
internal sealed class GlyphPage : Texture
{
    public const int Size = 2048;

    /// <summary>The white corner's size.</summary>
    public const int White = 4;

    private readonly SKBitmap bitmap = new(new SKImageInfo(Size, Size, SKColorType.Alpha8, SKAlphaType.Premul));
    private readonly SKCanvas canvas;
    private readonly List<Shelf> shelves = [];
    private int used;
    /// <summary>
    /// Rows from here up to but not including endDirty await upload; Size and 0 mean none, so Min
    /// and Max can widen the range.
    /// </summary>
    private int firstDirty;
    private int endDirty;

    public GlyphPage()
    {
        (Width, Height) = (Size, Size);
        canvas = new SKCanvas(bitmap);
        Clear();
    }

    /// <summary>A row of letters of about one height.</summary>
    private sealed class Shelf(int y, int height)
    {
        public readonly int Y = y;
        public readonly int Height = height;
        public int Used;
    }

    public void Clear()
    {
        canvas.Clear(SKColors.Transparent);
        using var white = new SKPaint { Color = SKColors.White };
        canvas.DrawRect(0, 0, White, White, white);
        shelves.Clear();
        // A blank row parts the white corner from the letters: the first shelf begins at row 5.
        used = White + 1;
        (firstDirty, endDirty) = (0, Size);
    }

    /// <summary>Finds room for a picture, or null.</summary>
    public (int X, int Y)? Place(int width, int height)
    {
        Shelf? best = null;
        foreach (var shelf in shelves)
        {
            // A shelf much too high is passed over to save room: a picture 20 high may go on one
            // of 25, not of 30.
            var fits = shelf.Height >= height && shelf.Height <= height * 1.3f + 2 && shelf.Used + width <= Size;
            if (fits && (best is null || shelf.Height < best.Height))
                best = shelf;
        }

        if (best is null)
        {
            if (used + height > Size)
                return null;
            shelves.Add(best = new Shelf(used, height));
            used += height;
        }

        best.Used += width;
        return (best.Used - width, best.Y);
    }

    public void Draw(SKPath path, SKPaint paint, float x, float y)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.DrawPath(path, paint);
        canvas.Restore();
        var bounds = path.Bounds;
        // Half the stroke lies outside the path; taking all of it, with spare rows, also covers
        // soft edges and the cast's rounding.
        firstDirty = Math.Min(firstDirty, Math.Max(0, (int)(y + bounds.Top - paint.StrokeWidth) - 2));
        endDirty = Math.Max(endDirty, Math.Min(Size, (int)(y + bounds.Bottom + paint.StrokeWidth) + 3));
    }

    /// <summary>Sends the rows that changed.</summary>
    public override unsafe uint Upload()
    {
        if (firstDirty >= endDirty)
            return Handle;
        var pixels = (byte*)bitmap.GetPixels();
        if (Handle == 0)
        {
            Handle = Rlgl.LoadTexture(pixels, Size, Size, PixelFormat.UncompressedGrayscale, 1);
            Weigh(Size * Size);
            Smooth(withMipmaps: false);
        }
        else
        {
            // Stepping by Size works because a pixel is one byte: row 5 begins at byte 10240.
            Rlgl.UpdateTexture(Handle, 0, firstDirty, Size, endDirty - firstDirty,
                PixelFormat.UncompressedGrayscale, pixels + firstDirty * Size);
        }

        (firstDirty, endDirty) = (Size, 0);
        return Handle;
    }

    /// <summary>
    /// No Draw may follow, as the canvas and bitmap are gone.
    /// </summary>
    protected internal override void Free()
    {
        base.Free();
        canvas.Dispose();
        bitmap.Dispose();
    }
}
