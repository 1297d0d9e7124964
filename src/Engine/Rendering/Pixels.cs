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
        Span<int> sums = stackalloc int[4];
        for (var pixel = 0; pixel < width * height; pixel++)
        {
            sums.Clear();
            for (var row = 0; row < factor; row++)
            {
                var from = ((pixel / width * factor + row) * Width + pixel % width * factor) * 4;
                for (var i = 0; i < factor * 4; i++)
                    sums[i & 3] += Rgba[from + i];
            }

            for (var part = 0; part < 4; part++)
                result[pixel * 4 + part] = (byte)(sums[part] / (factor * factor));
        }

        return new Pixels(width, height, result);
    }

    /// <summary>Several of one size as a strip, from left to right.</summary>
    public static Pixels Strip(IReadOnlyList<Pixels> parts)
    {
        var (row, height) = (parts[0].Width * 4, parts[0].Height);
        var result = new byte[row * height * parts.Count];
        for (var i = 0; i < parts.Count; i++)
        {
            for (var y = 0; y < height; y++)
                parts[i].Rgba.AsSpan(y * row, row).CopyTo(result.AsSpan((y * parts.Count + i) * row));
        }

        return new Pixels(parts[0].Width * parts.Count, height, result);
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
