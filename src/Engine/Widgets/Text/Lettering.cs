using SkiaSharp;

namespace Harbour.Engine;

/// <summary>
/// Pictures of letters at the window's real resolution, made when a text first needs them and kept on a few textures.
/// </summary>
public sealed class Lettering
{
    private const int MostPages = 4;
    private const int Steps = 4;

    private readonly Dictionary<GlyphKey, GlyphImage> known = [];
    private readonly List<GlyphPage> pages = [];
    private bool isFull;

    /// <summary>Real pixels to a unit of the design.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>Grows when all letters are made anew.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>A texture with a white corner, for strokes drawn among letters.</summary>
    internal GlyphPage FirstPage
    {
        get
        {
            if (pages.Count == 0)
                pages.Add(new GlyphPage());
            return pages[0];
        }
    }

    /// <summary>Begins a picture. Another resolution, or full textures, start all letters anew.</summary>
    internal void Begin(float pixelsPerUnit)
    {
        if (!isFull && MathF.Abs(pixelsPerUnit - PixelsPerUnit) < 1e-4f)
            return;
        PixelsPerUnit = pixelsPerUnit;
        isFull = false;
        known.Clear();
        foreach (var page in pages)
            page.Clear();
        Version++;
    }

    /// <summary>The picture of a glyph that begins at a point between two pixels.</summary>
    internal GlyphImage Find(FontFace font, ushort id, float pixels, float offset, float outline, bool isItalic)
    {
        var (size, edge) = ((int)MathF.Round(pixels * 8), (int)MathF.Round(outline * 8));
        var key = new GlyphKey(font, id, size, (int)(offset * Steps) % Steps, edge, isItalic);
        if (known.TryGetValue(key, out var image))
            return image;
        return known[key] = Make(key);
    }

    internal void Free()
    {
        foreach (var page in pages)
            page.Free();
        pages.Clear();
        known.Clear();
        Version++;
    }

    private GlyphImage Make(GlyphKey key)
    {
        using var font = new SKFont(key.Font.Typeface, key.Font.Scale * key.Size / 8f)
        {
            Subpixel = true,
            Edging = SKFontEdging.Antialias,
            Hinting = SKFontHinting.None,
            SkewX = key.IsItalic ? -0.2f : 0,
        };
        using var path = font.GetGlyphPath(key.Id);
        if (path is null || path.IsEmpty)
            return default;
        var outline = key.Outline / 8f;
        var shift = key.Step / (float)Steps;
        var bounds = path.TightBounds;
        var (left, top) = ((int)MathF.Floor(bounds.Left + shift - outline) - 1, (int)MathF.Floor(bounds.Top - outline) - 1);
        var width = (int)MathF.Ceiling(bounds.Right + shift + outline) + 1 - left;
        var height = (int)MathF.Ceiling(bounds.Bottom + outline) + 1 - top;
        if (width > GlyphPage.Size / 2 || height > GlyphPage.Size / 2)
            return default;

        if (Place(width, height) is not { } place)
            return default;
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        if (outline > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = outline * 2;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }

        place.Page.Draw(path, paint, place.X - left + shift, place.Y - top);
        return new GlyphImage(place.Page, place.X, place.Y, width, height, left, top);
    }

    private (GlyphPage Page, int X, int Y)? Place(int width, int height)
    {
        _ = FirstPage;
        foreach (var page in pages)
        {
            if (page.Place(width, height) is { } free)
                return (page, free.X, free.Y);
        }

        if (pages.Count == MostPages)
        {
            isFull = true;
            return null;
        }

        pages.Add(new GlyphPage());
        return pages[^1].Place(width, height) is { } first ? (pages[^1], first.X, first.Y) : null;
    }

    private readonly record struct GlyphKey(FontFace Font, ushort Id, int Size, int Step, int Outline, bool IsItalic);
}

/// <summary>Where a letter's picture lies on its page, and where it begins seen from the letter's origin. In pixels.</summary>
internal readonly record struct GlyphImage(GlyphPage? Page, int X, int Y, int Width, int Height, int Left, int Top);
