using System.Runtime.CompilerServices;
using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>Sources that only effects use: bending tones and swept noise. Both follow a path of frequencies.</summary>
internal static class Tones
{
    /// <summary>One period of each wave, by phase and step from 0 to 1.</summary>
    public static readonly Dictionary<string, Func<float, float, float>> Waves = new()
    {
        ["sine"] = (phase, _) => MathF.Sin(2 * MathF.PI * phase),
        ["triangle"] = (phase, _) => 4 * MathF.Abs(phase - 0.5f) - 1,
        ["saw"] = (phase, step) => 2 * phase - 1 - Edge(phase, step),
        ["square"] = (phase, step) => (phase < 0.5f ? 1 : -1) + Edge(phase, step) - Edge((phase + 0.5f) % 1, step),
    };

    /// <summary>Reads a path such as 200, 900, 400 hertz at a point between 0 and 1.</summary>
    public static float Along(float[] path, float x)
    {
        var at = x * (path.Length - 1);
        var i = (int)at;
        return i + 1 >= path.Length ? path[^1] : path[i] * MathF.Pow(path[i + 1] / path[i], at - i);
    }

    /// <summary>Rounds the jump of a saw or square so that nothing folds back from above the limit of hearing.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Edge(float phase, float step)
    {
        var x = phase < step ? phase / step : phase > 1 - step ? (phase - 1) / step : 1;
        return phase < step ? x + x - x * x - 1 : phase > 1 - step ? x * x + x + x + 1 : 0;
    }

    public static void Sing(float[] part, float[] path, Func<float, float, float> wave, float beat)
    {
        var (phase, turn) = (0f, beat * 2 * MathF.PI / Rate);
        for (var i = 0; i < part.Length; i++)
        {
            var step = Along(path, (float)i / part.Length) / Rate * (1 + 0.03f * MathF.Sin(turn * i));
            phase = (phase + step) % 1;
            part[i] = wave(phase, step);
        }
    }

    public static void Hiss(float[] part, float[] path, SoundLayer layer, Noise chance)
    {
        float drift = layer["drift"] / 100, grains = layer["grains"] / Rate, q = layer["q"];
        var beat = layer["beat"] * 2 * MathF.PI / Rate;
        float wander = 0, aim = 0, grain = 0;
        var band = new Filter();
        for (var i = 0; i < part.Length; i++)
        {
            if (i % 11008 == 0)
                aim = chance.Next();
            if (i % 32 == 0)
            {
                wander += 0.004f * (aim - wander);
                band.Tune(Along(path, (float)i / part.Length) * MathF.Pow(2, 2 * drift * wander), q);
            }

            // Grains are short bursts at random moments: rain, fire, coins.
            grain = grains > 0 && (chance.Next() + 1) / 2 < grains ? 0.2f + MathF.Abs(chance.Next()) : grain * 0.985f;
            band.Step(chance.Next() * (grains > 0 ? grain : 1));
            part[i] = band.Band * (1 + drift * wander) * (beat > 0 ? 0.6f + 0.4f * MathF.Sin(beat * i) : 1);
        }
    }
}
