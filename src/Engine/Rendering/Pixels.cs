using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Harbour.Engine;

/// <summary>Pixels in memory: four bytes each (red, green, blue, alpha), rows from the top.</summary>
public sealed record Pixels(int Width, int Height, byte[] Rgba)
{
    /// <summary>A smaller one in which each pixel is the mean of a square: a large picture becomes a smooth one.</summary>
    /// <param name="factor">At most 16: so many squares fit into two bytes.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Pixels Shrink(int factor)
    {
        const uint EveryOther = 0x00FF00FF;
        var (width, height, count) = (Width / factor, Height / factor, (uint)(factor * factor));
        var result = new byte[width * height * 4];
        var from = MemoryMarshal.Cast<byte, uint>(Rgba.AsSpan());
        var into = MemoryMarshal.Cast<byte, uint>(result.AsSpan());
        for (var pixel = 0; pixel < into.Length; pixel++)
        {
            // Two colours are summed up at once.
            var (even, odd) = (0u, 0u);
            var (y, x) = Math.DivRem(pixel, width);
            for (var row = 0; row < factor; row++)
            {
                foreach (var part in from.Slice((y * factor + row) * Width + x * factor, factor))
                {
                    even += part & EveryOther;
                    odd += part >> 8 & EveryOther;
                }
            }

            into[pixel] = Mean(even, count) | Mean(odd, count) << 8;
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

    private static uint Mean(uint sums, uint count) => (sums & 0xFFFF) / count | (sums >> 16) / count << 16;
}
