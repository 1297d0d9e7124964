using SkiaSharp;

namespace Harbour.Engine;

/// <summary>Pixels in memory: four bytes each (red, green, blue, alpha), rows from the top.</summary>
public sealed record Pixels(int Width, int Height, byte[] Rgba)
{
    /// <summary>A smaller one in which each pixel is the mean of a square: a large picture becomes a smooth one.</summary>
    public Pixels Shrink(int factor)
    {
        var (width, height) = (Width / factor, Height / factor);
        var result = new byte[width * height * 4];
        for (var i = 0; i < result.Length; i++)
        {
            int part = i % 4, x = i / 4 % width, y = i / 4 / width, sum = 0;
            for (var square = 0; square < factor * factor; square++)
                sum += Rgba[((y * factor + square / factor) * Width + x * factor + square % factor) * 4 + part];
            result[i] = (byte)(sum / (factor * factor));
        }

        return new Pixels(width, height, result);
    }

    /// <summary>Writes a PNG file.</summary>
    /// <param name="file">Its path.</param>
    /// <param name="isPremultiplied">Colours are multiplied by alpha, as cameras leave them.</param>
    public unsafe void Save(string file, bool isPremultiplied = false)
    {
        var alpha = isPremultiplied ? SKAlphaType.Premul : SKAlphaType.Unpremul;
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, alpha);
        fixed (byte* pixels = Rgba)
        {
            using var image = SKImage.FromPixelCopy(info, (nint)pixels);
            using var png = image.Encode(SKEncodedImageFormat.Png, 100);
            using var stream = File.Create(file);
            png.SaveTo(stream);
        }
    }
}
