using System.Numerics;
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

    /// <summary>How many ever smaller copies a picture has, itself included, down to a single pixel.</summary>
    public static int LevelCount(int width, int height) => BitOperations.Log2((uint)Math.Max(width, height)) + 1;

    /// <summary>Bytes of a picture with all its smaller copies.</summary>
    public static int LevelBytes(int width, int height)
    {
        var sum = 0;
        for (var level = LevelCount(width, height); level > 0; level--)
        {
            sum += width * height * 4;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }

        return sum;
    }

    /// <summary>Fills in the smaller copies behind the picture at the beginning: each pixel is the mean of four.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void FillLevels(int width, int height, Span<byte> levels)
    {
        const uint Low = 0x00FF00FF, Half = 0x00020002;
        var all = MemoryMarshal.Cast<byte, uint>(levels);
        while (width > 1 || height > 1)
        {
            var (smallWidth, smallHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var from = all[..(width * height)];
            all = all[from.Length..];
            for (var y = 0; y < smallHeight; y++)
            {
                var upper = from.Slice(y * 2 * width, width);
                var lower = height > 1 ? from.Slice((y * 2 + 1) * width, width) : upper;
                var into = all.Slice(y * smallWidth, smallWidth);
                for (var x = 0; x < into.Length; x++)
                {
                    var (left, right) = (x * 2, width > 1 ? x * 2 + 1 : 0);
                    uint a = upper[left], b = upper[right], c = lower[left], d = lower[right];
                    var even = (a & Low) + (b & Low) + (c & Low) + (d & Low) + Half;
                    var odd = (a >> 8 & Low) + (b >> 8 & Low) + (c >> 8 & Low) + (d >> 8 & Low) + Half;
                    into[x] = even >> 2 & Low | (odd >> 2 & Low) << 8;
                }
            }

            (width, height) = (smallWidth, smallHeight);
        }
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
