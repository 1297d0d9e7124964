using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>The last steps of every sound: clean ends, the right loudness, no peak above the ceiling.</summary>
internal static class Master
{
    private const int Block = 128;
    private const float Ceiling = -1.5f;

    /// <summary>Cuts the silence at the end, and lets the last moment fade.</summary>
    public static StereoSound Trim(StereoSound sound)
    {
        var floor = 0.002f * sound.Sides.Max(side => side.Max(MathF.Abs));
        var end = Math.Max(1000, sound.Sides.Max(side => Array.FindLastIndex(side, sample => MathF.Abs(sample) > floor)));
        var cut = new StereoSound(sound.Left[..end], sound.Right[..end]);
        cut.Shape((i, sample) => sample * MathF.Min(1, (end - 1 - i) / MathF.Min(end / 4, 1500)));
        return cut;
    }

    /// <summary>Brings a sound to its loudness; the limiter takes a little, so it's asked twice.</summary>
    public static StereoSound Finish(StereoSound sound, float loudness, Func<StereoSound, float> measure)
    {
        for (var pass = 0; pass < 2; pass++)
        {
            sound.Amplify(Gain(loudness - measure(sound)));
            Limit(sound);
        }

        return sound;
    }

    /// <summary>The height of the curve at a sample and half way to the next one.</summary>
    public static float Peak(float[] side, int i) => i < 1 || i + 2 >= side.Length
        ? MathF.Abs(side[i])
        : MathF.Max(MathF.Abs(side[i]), MathF.Abs(0.5625f * (side[i] + side[i + 1]) - 0.0625f * (side[i - 1] + side[i + 2])));

    /// <summary>Turns peaks down smoothly, looking ahead, and round the end to the beginning.</summary>
    private static void Limit(StereoSound sound)
    {
        var ceiling = Gain(Ceiling);
        var count = (sound.Length + Block - 1) / Block;
        float[] need = [.. Enumerable.Repeat(1f, count)], gains = new float[count + 1];
        foreach (var side in sound.Sides)
            for (var i = 0; i < side.Length; i++)
                need[i / Block] = MathF.Min(need[i / Block], ceiling / Peak(side, i));
        var gain = 1f;
        for (var i = 0; i < 2 * count; i++)
        {
            gain = MathF.Min(MathF.Min(need[i % count], need[(i + count - 1) % count]), gain + (1 - gain) * 0.025f);
            gains[i % count] = gain;
        }

        gains[count] = gains[0];
        sound.Shape((i, sample) =>
        {
            var (from, to) = (gains[i / Block], gains[i / Block + 1]);
            return sample * (from + (float)(i % Block) / Block * (to - from));
        });
    }
}
