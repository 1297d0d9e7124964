using SkiaSharp;

namespace Harbour.Pack;

/// <summary>
/// Lays pictures side by side in rows on one texture. Each one's border is repeated around it, so that its edges stay full
/// when it is scaled.
/// </summary>
internal sealed class SheetPainter(float density)
{
    private const int Width = 2048;

    /// <summary>Units between two pictures.</summary>
    private const int Gap = 2;

    private readonly List<(SKImage Image, int X, int Y)> placed = [];
    private int x = Gap;
    private int y = Gap;
    private int rowEnd;

    /// <summary>Takes a picture over and tells its upper left corner in units. Give the highest first: that fills the rows.</summary>
    public (int X, int Y) Add(SKImage image)
    {
        var (width, height) = ((int)MathF.Ceiling(image.Width / density), (int)MathF.Ceiling(image.Height / density));
        if (x + width + Gap > Width / density)
            (x, y) = (Gap, rowEnd + Gap);
        var place = (x, y);
        placed.Add((image, (int)(x * density), (int)(y * density)));
        x += width + Gap;
        rowEnd = Math.Max(rowEnd, y + height);
        return place;
    }

    /// <summary>The whole sheet as a file.</summary>
    public byte[] Finish()
    {
        var info = new SKImageInfo(Width, (int)((rowEnd + Gap) * density + 3) / 4 * 4, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        foreach (var (image, left, top) in placed)
        {
            Paint(surface.Canvas, image, left, top);
            image.Dispose();
        }

        using var whole = surface.Snapshot();
        return FileOf(whole);
    }

    /// <summary>A picture as a file; the colours of sprites are multiplied by alpha.</summary>
    public static byte[] FileOf(SKImage image, SKAlphaType alpha = SKAlphaType.Premul)
    {
        var info = new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, alpha);
        using var pixels = new SKBitmap(info);
        if (!image.ReadPixels(info, pixels.GetPixels(), info.RowBytes, 0, 0))
            throw new InvalidOperationException("The picture's pixels can't be read");
        return Qoi.Write(info.Width, info.Height, pixels.GetPixelSpan());
    }

    private static void Paint(SKCanvas canvas, SKImage image, int left, int top)
    {
        var (width, height) = (image.Width, image.Height);
        canvas.DrawImage(image, left, top, SKSamplingOptions.Default);
        Strip(0, 0, width, 1, 0, -1);
        Strip(0, height - 1, width, 1, 0, 1);
        Strip(0, 0, 1, height, -1, 0);
        Strip(width - 1, 0, 1, height, 1, 0);
        Strip(0, 0, 1, 1, -1, -1);
        Strip(width - 1, 0, 1, 1, 1, -1);
        Strip(0, height - 1, 1, 1, -1, 1);
        Strip(width - 1, height - 1, 1, 1, 1, 1);

        void Strip(int fromX, int fromY, int stripWidth, int stripHeight, int moveX, int moveY)
        {
            var from = SKRect.Create(fromX, fromY, stripWidth, stripHeight);
            var to = SKRect.Create(left + fromX + moveX, top + fromY + moveY, stripWidth, stripHeight);
            canvas.DrawImage(image, from, to, SKSamplingOptions.Default);
        }
    }
}
