using System.Runtime.CompilerServices;

namespace Harbour.Pack;

/// <summary>Two channels that instruments add their sound to.</summary>
internal sealed class StereoSound(float[] left, float[] right)
{
    public StereoSound(int length)
        : this(new float[length], new float[length])
    {
    }

    public float[] Left { get; } = left;

    public float[] Right { get; } = right;

    public float[][] Sides { get; } = [left, right];

    public int Length => Left.Length;

    public float Seconds => (float)Length / Signal.Rate;

    public void Clear()
    {
        foreach (var side in Sides)
            Array.Clear(side);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Add(int at, float sample, float pan = 0)
    {
        if ((uint)at >= (uint)Left.Length)
            return;
        Left[at] += sample * (1 - MathF.Max(0, pan));
        Right[at] += sample * (1 + MathF.Min(0, pan));
    }

    /// <summary>Mixes in another sound. What is longer than this one goes on at the beginning: so loops have no seam.</summary>
    public void Add(StereoSound other, float gain, float pan = 0)
    {
        Add(other.Left, Left, gain * MathF.Min(1, 1 - pan));
        Add(other.Right, Right, gain * MathF.Min(1, 1 + pan));

        static void Add(ReadOnlySpan<float> from, Span<float> to, float gain)
        {
            while (from.Length > 0)
            {
                var part = from[..Math.Min(from.Length, to.Length)];
                for (var i = 0; i < part.Length; i++)
                    to[i] += part[i] * gain;
                from = from[part.Length..];
            }
        }
    }

    public void Amplify(float gain)
    {
        foreach (var side in Sides)
            for (var i = 0; i < side.Length; i++)
                side[i] *= gain;
    }

    /// <summary>Replaces every sample by what is made of its place and itself.</summary>
    public void Shape(Func<int, float, float> make)
    {
        foreach (var side in Sides)
            for (var i = 0; i < side.Length; i++)
                side[i] = make(i, side[i]);
    }

    /// <summary>Keeps only what lies above a frequency, or only what lies below it.</summary>
    public void Cut(float hertz, bool keepAbove)
    {
        foreach (var side in Sides)
        {
            var filter = new Filter(hertz, 0.7f);
            for (var i = 0; i < side.Length; i++)
            {
                filter.Step(side[i]);
                side[i] = keepAbove ? filter.High : filter.Low;
            }
        }
    }

    /// <summary>Both sides become their middle.</summary>
    public void MakeMono()
    {
        for (var i = 0; i < Length; i++)
            Left[i] = Right[i] = (Left[i] + Right[i]) / 2;
    }
}
