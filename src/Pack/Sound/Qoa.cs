using System.Buffers.Binary;

namespace Harbour.Pack;

/// <summary>
/// Writes sound in the "Quite OK Audio" format: a fifth of the size of plain samples, and cheap to play. Each sample is
/// predicted from the four before it; what the prediction missed is kept in three bits, at one of 16 scales for 20 samples.
/// </summary>
internal static class Qoa
{
    private const int SliceLength = 20;
    private const int FrameLength = 256 * SliceLength;

    private static readonly int[] Scales = [1, 7, 21, 45, 84, 138, 211, 304, 421, 562, 731, 928, 1157, 1419, 1715, 2048];

    /// <summary>The three bits for a miss of -8 to 8 scales, and what they give back, in quarters of a scale.</summary>
    private static readonly byte[] Codes = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];
    private static readonly int[] Quarters = [3, -3, 10, -10, 18, -18, 28, -28];

    private static readonly int[][] Misses =
        [.. Scales.Select(scale => Array.ConvertAll(Quarters, part =>
            (int)Math.Round(scale * part / 4.0, MidpointRounding.AwayFromZero)))];

    /// <param name="sound">Samples between -1 and 1.</param>
    /// <param name="mono">Writes the left side alone.</param>
    public static byte[] Write(StereoSound sound, bool mono)
    {
        short[][] sides = [.. sound.Sides.Take(mono ? 1 : 2).Select(side => Array.ConvertAll(side, ToWhole))];
        var predictors = sides.Select(_ => new Predictor { W2 = -(1 << 13), W3 = 1 << 14 }).ToArray();
        var scales = new int[sides.Length];
        using var bytes = new MemoryStream();
        bytes.Write("qoaf"u8);
        Put((ulong)sound.Length << 32, 4);
        for (var start = 0; start < sound.Length; start += FrameLength)
        {
            var length = Math.Min(FrameLength, sound.Length - start);
            var size = 8 + sides.Length * (16 + (length + SliceLength - 1) / SliceLength * 8);
            Put((ulong)sides.Length << 56 | (ulong)Signal.Rate << 32 | (ulong)(uint)length << 16 | (uint)size);
            foreach (var predictor in predictors)
            {
                Put(Pack(predictor.H0, predictor.H1, predictor.H2, predictor.H3));
                Put(Pack(predictor.W0, predictor.W1, predictor.W2, predictor.W3));
            }

            for (var at = start; at < start + length; at += SliceLength)
            {
                var count = Math.Min(SliceLength, start + length - at);
                for (var side = 0; side < sides.Length; side++)
                    Put(Slice(sides[side].AsSpan(at, count), ref predictors[side], ref scales[side]));
            }
        }

        return bytes.ToArray();

        void Put(ulong word, int length = 8)
        {
            Span<byte> buffer = stackalloc byte[8];
            BinaryPrimitives.WriteUInt64BigEndian(buffer, word);
            bytes.Write(buffer[..length]);
        }
    }

    private static short ToWhole(float sample) => (short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue);

    private static ulong Pack(int a, int b, int c, int d) =>
        (ulong)(ushort)a << 48 | (ulong)(ushort)b << 32 | (ulong)(ushort)c << 16 | (ushort)d;

    /// <summary>Writes up to 20 samples at the scale that loses least, trying the last one first.</summary>
    private static ulong Slice(ReadOnlySpan<short> samples, ref Predictor predictor, ref int scale)
    {
        var (best, least, last, next) = (0ul, long.MaxValue, scale, predictor);
        for (var i = 0; i < Scales.Length; i++)
        {
            var tried = (last + i) % Scales.Length;
            var after = predictor;
            var slice = Try(samples, tried, ref after, least, out var loss);
            if (loss < least)
                (best, least, next, scale) = (slice, loss, after, tried);
        }

        predictor = next;
        return best;
    }

    private static ulong Try(ReadOnlySpan<short> samples, int scale, ref Predictor predictor, long least, out long loss)
    {
        var slice = (ulong)scale;
        var misses = Misses[scale];
        var size = Scales[scale];
        var inverse = ((1 << 16) + size - 1) / size;
        loss = 0;
        foreach (var sample in samples)
        {
            var guess = predictor.Guess;
            var code = Codes[Math.Clamp(Divide(sample - guess, inverse), -8, 8) + 8];
            var miss = misses[code];
            var heard = Math.Clamp(guess + miss, short.MinValue, short.MaxValue);
            long error = sample - heard;
            loss += error * error + predictor.Strain;
            if (loss >= least)
                return 0;
            predictor.Learn(heard, miss);
            slice = slice << 3 | code;
        }

        return slice << (3 * (SliceLength - samples.Length));
    }

    /// <summary>Divides by a scale and rounds away from zero, so that small misses aren't lost.</summary>
    private static int Divide(int miss, int inverse)
    {
        var whole = (int)(((long)miss * inverse + (1 << 15)) >> 16);
        return whole + Math.Sign(miss) - Math.Sign(whole);
    }

    /// <summary>Guesses a sample from the last four, and leans towards what would have been right.</summary>
    private struct Predictor
    {
        public int H0, H1, H2, H3;
        public int W0, W1, W2, W3;

        public readonly int Guess => (W0 * H0 + W1 * H1 + W2 * H2 + W3 * H3) >> 13;

        /// <summary>Grows when the weights come close to their limits, where the guess would run away.</summary>
        public readonly long Strain
        {
            get
            {
                var strain = Math.Max(0, (((long)W0 * W0 + (long)W1 * W1 + (long)W2 * W2 + (long)W3 * W3) >> 18) - 0x8ff);
                return strain * strain;
            }
        }

        public void Learn(int sample, int miss)
        {
            var step = miss >> 4;
            W0 += H0 < 0 ? -step : step;
            W1 += H1 < 0 ? -step : step;
            W2 += H2 < 0 ? -step : step;
            W3 += H3 < 0 ? -step : step;
            (H0, H1, H2, H3) = (H1, H2, H3, sample);
        }
    }
}
