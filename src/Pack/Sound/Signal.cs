using System.Runtime.CompilerServices;

namespace Harbour.Pack;

/// <summary>The few numbers that all of sound shares: sample rate, decibels, pitches.</summary>
internal static class Signal
{
    public const int Rate = 44100;

    public static float Gain(float decibels) => MathF.Pow(10, decibels / 20);

    /// <summary>From 0 to 1 without a corner at either end.</summary>
    public static float Smooth(float x) => x <= 0 ? 0 : x >= 1 ? 1 : x * x * (3 - 2 * x);

    /// <summary>Frequency of a pitch counted in semitones; 69 is the A of the tuning fork.</summary>
    public static float Hertz(float pitch) => 440 * MathF.Pow(2, (pitch - 69) / 12);

    /// <summary>A number that is the same in every run for the same text.</summary>
    public static uint Seed(string text) => text.Aggregate(2166136261, (hash, letter) => (hash ^ letter) * 16777619);
}

/// <summary>Repeatable noise.</summary>
internal sealed class Noise(uint seed)
{
    private uint state = (seed + 1) * 2654435761u | 1;

    /// <summary>The next number between -1 and 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state * (1f / 2147483648f);
    }
}

/// <summary>A two-pole filter that may sweep without clicking: step, then read the output you need.</summary>
internal struct Filter
{
    private float first;
    private float second;
    private float g;
    private float k;
    private float a;

    public Filter(float hertz, float q) => Tune(hertz, q);

    public float Low { get; private set; }

    public float Band { get; private set; }

    public float High { get; private set; }

    public void Tune(float hertz, float q)
    {
        g = MathF.Tan(MathF.PI * Math.Clamp(hertz, 15, 19000) / Signal.Rate);
        k = 1 / q;
        a = 1 / (1 + g * (g + k));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Step(float input)
    {
        input += 1e-18f; // numbers too small to hear are slow to reckon with
        var band = a * (first + g * (input - second));
        Low = second + g * band;
        first = 2 * band - first;
        second = 2 * Low - second;
        Band = band * k;
        High = input - Band - Low;
    }
}
