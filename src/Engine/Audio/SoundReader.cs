using System.Buffers.Binary;

namespace Harbour.Engine;

/// <summary>Unpacks a clip from its beginning, a piece at a time, in the "Quite OK Audio" format that the pack writes.</summary>
internal sealed class SoundReader
{
    private const int FileHeader = 8, FrameHeader = 8, PredictorLength = 16, SliceLength = 20;

    /// <summary>What three bits say that the prediction missed, at each of the 16 scales.</summary>
    private static readonly short[][] Misses =
    [
        .. new[] { 1, 7, 21, 45, 84, 138, 211, 304, 421, 562, 731, 928, 1157, 1419, 1715, 2048 }.Select(static scale =>
            Array.ConvertAll([3, -3, 10, -10, 18, -18, 28, -28], quarters =>
                (short)Math.Round(scale * quarters / 4.0, MidpointRounding.AwayFromZero))),
    ];

    private readonly byte[] data;
    private int at = FileHeader;

    public SoundReader(byte[] data)
    {
        this.data = data;
        if (data.Length < FileHeader + FrameHeader)
            return;
        Channels = data[FileHeader];
        Rate = (int)(BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(FileHeader)) & 0xFFFFFF);
    }

    /// <summary>0 when there is nothing to hear.</summary>
    public int Channels { get; }

    public int Rate { get; }

    /// <summary>The samples of the piece that was read last, channel beside channel.</summary>
    public short[] Samples { get; private set; } = [];

    /// <summary>Moments in <see cref="Samples"/>.</summary>
    public int Length { get; private set; }

    public void Rewind() => at = FileHeader;

    /// <summary>Passes over the pieces that end within so many moments. Each piece can be read without those before it.</summary>
    public void Skip(long moments)
    {
        while (at + FrameHeader <= data.Length)
        {
            var length = BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at + 4));
            var size = BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at + 6));
            moments -= length;
            if (moments < 0 || length == 0 || size < FrameHeader)
                return;
            at += size;
        }
    }

    /// <summary>Reads the next piece. False at the end.</summary>
    public bool Next()
    {
        Length = 0;
        if (Channels == 0 || at + FrameHeader > data.Length)
            return false;
        var length = BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at + 4));
        var size = BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at + 6));
        if (length == 0 || size < FrameHeader || at + size > data.Length)
            return false;
        if (Samples.Length < length * Channels)
            Samples = new short[length * Channels];
        for (var channel = 0; channel < Channels; channel++)
            Unpack(channel, length);
        (at, Length) = (at + size, length);
        return true;
    }

    private void Unpack(int channel, int length)
    {
        var state = data.AsSpan(at + FrameHeader + channel * PredictorLength);
        Span<int> heard = stackalloc int[4], weights = stackalloc int[4];
        for (var i = 0; i < 4; i++)
        {
            heard[i] = BinaryPrimitives.ReadInt16BigEndian(state[(2 * i)..]);
            weights[i] = BinaryPrimitives.ReadInt16BigEndian(state[(8 + 2 * i)..]);
        }

        var slices = at + FrameHeader + Channels * PredictorLength;
        for (var start = 0; start < length; start += SliceLength)
        {
            var slice = BinaryPrimitives.ReadUInt64BigEndian(data.AsSpan(slices
                + (start / SliceLength * Channels + channel) * 8));
            var misses = Misses[slice >> 60];
            for (var i = start; i < Math.Min(start + SliceLength, length); i++)
            {
                Samples[i * Channels + channel] = Hear(heard, weights, misses[slice >> 57 & 7]);
                slice <<= 3;
            }
        }
    }

    private static short Hear(Span<int> heard, Span<int> weights, int miss)
    {
        var guess = (heard[0] * weights[0] + heard[1] * weights[1] + heard[2] * weights[2] + heard[3] * weights[3]) >> 13;
        var sample = Math.Clamp(guess + miss, short.MinValue, short.MaxValue);
        var step = miss >> 4;
        for (var i = 0; i < 4; i++)
            weights[i] += heard[i] < 0 ? -step : step;
        heard[1..].CopyTo(heard);
        heard[3] = sample;
        return (short)sample;
    }
}
