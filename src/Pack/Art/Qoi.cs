/*
 * Encodes in a single pass: a head of 14 bytes, one chunk per pixel or run, then the end mark.
 * Write keeps the previous pixel, the current run and a table of 64 seen colours, which a reader
 * rebuilds in step, so every change to them must follow the format.
 */
using System.Buffers.Binary;

namespace Harbour.Pack;

/// <summary>Writes pictures as QOI: nearly as small as PNG, and many times as fast to write and to read.</summary>
internal static class Qoi
{
    /// <summary>
    /// A run is stored less one in six bits. 62 gives 0xFD; 63 and 64 would give 0xFE and 0xFF,
    /// which already mark whole pixels.
    /// </summary>
    private const int LongestRun = 62;

    /// <summary>Packs pixels of four bytes each, rows from the top.</summary>
    public static byte[] Write(int width, int height, ReadOnlySpan<byte> rgba)
    {
        using var file = new MemoryStream(rgba.Length / 4);
        Span<byte> head = stackalloc byte[14];
        "qoif"u8.CopyTo(head);
        BinaryPrimitives.WriteInt32BigEndian(head[4..], width);
        BinaryPrimitives.WriteInt32BigEndian(head[8..], height);
        (head[12], head[13]) = (4, 0);
        file.Write(head);

        Span<uint> seen = stackalloc uint[64];
        seen.Clear();
        // The format starts from opaque black. Read as little endian, alpha is the top byte.
        var last = 0xFF000000u;
        var run = 0;
        for (var i = 0; i < rgba.Length; i += 4)
        {
            var pixel = BinaryPrimitives.ReadUInt32LittleEndian(rgba[i..]);
            if (pixel == last)
            {
                if (++run == LongestRun)
                    EndRun(file, ref run);
                continue;
            }

            // The waiting run must go out before the pixel that ends it, or the order of pixels
            // would change.
            EndRun(file, ref run);
            WritePixel(file, seen, pixel, last);
            last = pixel;
        }

        // A picture that ends in equal pixels still has a run waiting.
        EndRun(file, ref run);
        file.Write([0, 0, 0, 0, 0, 0, 0, 1]);
        return file.ToArray();
    }

    private static void EndRun(MemoryStream file, ref int run)
    {
        if (run > 0)
            file.WriteByte((byte)(0xC0 | (run - 1)));
        run = 0;
    }

    private static void WritePixel(MemoryStream file, Span<uint> seen, uint pixel, uint last)
    {
        var (r, g, b, a) = ((byte)pixel, (byte)(pixel >> 8), (byte)(pixel >> 16), (byte)(pixel >> 24));
        var place = (r * 3 + g * 5 + b * 7 + a * 11) % 64;
        if (seen[place] == pixel)
        {
            // The place is below 64, so the two upper bits stay 0 and mark this chunk.
            file.WriteByte((byte)place);
            return;
        }

        seen[place] = pixel;
        // No shorter chunk carries alpha, so a change of it needs all four bytes.
        if (a != (byte)(last >> 24))
        {
            file.Write([0xFF, r, g, b, a]);
            return;
        }

        // Differences wrap at 256: from 255 to 0 is +1, which a reader undoes by the same
        // wrapping.
        var (dr, dg, db) = ((sbyte)(r - (byte)last), (sbyte)(g - (byte)(last >> 8)), (sbyte)(b - (byte)(last >> 16)));
        var (redByGreen, blueByGreen) = (dr - dg, db - dg);
        // Each difference is stored plus 2 in two bits: 1, 0 and -1 give 0x40 | 0x30 | 0x08 | 0x01
        // = 0x79.
        if (dr is >= -2 and < 2 && dg is >= -2 and < 2 && db is >= -2 and < 2)
            file.WriteByte((byte)(0x40 | ((dr + 2) << 4) | ((dg + 2) << 2) | (db + 2)));
        else if (dg is >= -32 and < 32 && redByGreen is >= -8 and < 8 && blueByGreen is >= -8 and < 8)
            file.Write([(byte)(0x80 | (dg + 32)), (byte)(((redByGreen + 8) << 4) | (blueByGreen + 8))]);
        else
            file.Write([0xFE, r, g, b]);
    }
}
