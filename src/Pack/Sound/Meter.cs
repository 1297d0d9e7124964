using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>Measures what ears would notice. Loudness is that of broadcasting (ITU-R BS.1770), in LUFS.</summary>
internal static class Meter
{
    /// <summary>Pleasant music by octaves from 63 to 8000 hertz: like pink noise, then falling, so as not to tire.</summary>
    private static readonly float[] Pleasant = [-4, -1, 0, -1, -4, -8, -14, -21];

    /// <summary>Loudness of a whole piece; silence and very quiet stretches don't count.</summary>
    public static float Loudness(StereoSound sound)
    {
        var heard = Slide(Energy(sound, 10), 4).Where(energy => Lufs(energy) > -70).DefaultIfEmpty().ToArray();
        var gate = Lufs(heard.Average()) - 10;
        return (float)Lufs(heard.Where(energy => Lufs(energy) >= gate).Average());
    }

    /// <summary>Loudness of the loudest fifth of a second: what a short effect is judged by.</summary>
    public static float Loudest(StereoSound sound) => (float)Lufs(Slide(Energy(sound, 40), 8).Max());

    /// <summary>The highest point, in decibels below full scale.</summary>
    public static float Peak(StereoSound sound)
    {
        var peak = 0f;
        foreach (var side in sound.Sides)
            for (var i = 0; i < side.Length; i++)
                peak = MathF.Max(peak, Master.Peak(side, i));
        return 20 * MathF.Log10(peak + 1e-9f);
    }

    /// <summary>How far the curve's middle is off zero, as a share of full scale.</summary>
    public static float Offset(StereoSound sound) => sound.Sides.Max(side => MathF.Abs(side.Average()));

    /// <summary>The jump from or to silence at the ends.</summary>
    public static float Edge(StereoSound sound) => sound.Sides.Max(side => MathF.Max(MathF.Abs(side[0]), MathF.Abs(side[^1])));

    /// <summary>The sharpest bend where end meets beginning, beside the sharpest nearby. A click is far above 1.</summary>
    public static float Seam(StereoSound sound) => sound.Sides.Max(side =>
    {
        float At(int i) => side[(i + side.Length) % side.Length];
        float Bend(int i) => MathF.Abs(At(i + 1) - 2 * At(i) + At(i - 1));
        return Enumerable.Range(-2, 4).Max(Bend) / (Enumerable.Range(-2000, 4000).Where(i => Math.Abs(i) > 4).Max(Bend) + 1e-5f);
    });

    /// <summary>Energy by octave in decibels, as a difference from the pleasant curve.</summary>
    public static float[] Balance(StereoSound sound)
    {
        float[] apart = [.. Pleasant.Select((usual, octave) =>
            10 * MathF.Log10((float)sound.Sides.Sum(side => EnergyAround(side, 62.5f * (1 << octave))) + 1e-9f) - usual)];
        var middle = apart[1..6].Average();
        return [.. apart.Select(level => level - middle)];
    }

    /// <summary>Share of the energy that lies where ears tire first, from 2500 to 7000 hertz.</summary>
    public static float Sharpness(StereoSound sound) =>
        (float)(EnergyBetween(sound.Left, 2500, 7000) / (EnergyBetween(sound.Left, 30, 16000) + 1e-9));

    private static double EnergyAround(float[] side, float hertz) => EnergyBetween(side, hertz / 1.414f, hertz * 1.414f);

    private static double EnergyBetween(float[] side, float low, float high)
    {
        Filter below = new(high, 0.7f), above = new(low, 0.7f);
        var energy = 0.0;
        foreach (var sample in side)
        {
            below.Step(sample);
            above.Step(below.Low);
            energy += above.High * above.High;
        }

        return energy;
    }

    /// <summary>Energy of each stretch of time as the ear weighs it, both channels together.</summary>
    private static double[] Energy(StereoSound sound, int perSecond)
    {
        var size = Rate / perSecond;
        var energy = new double[(sound.Length + size - 1) / size];
        foreach (var side in sound.Sides)
        {
            Filter head = new(1682, 0.7072f), floor = new(38.135f, 0.5003f);
            for (var i = 0; i < side.Length; i++)
            {
                head.Step(side[i]);
                floor.Step(1.585f * head.High + 1.259f * head.Band + head.Low);
                energy[i / size] += floor.High * floor.High / size;
            }
        }

        return energy;
    }

    private static double Lufs(double energy) => -0.691 + 10 * Math.Log10(energy + 1e-12);

    /// <summary>Mean energy of a window that slides over the sound.</summary>
    private static IEnumerable<double> Slide(double[] energy, int window)
    {
        for (var i = 0; i < Math.Max(1, energy.Length - window + 1); i++)
        {
            var sum = 0.0;
            foreach (var part in energy.AsSpan(i, Math.Min(window, energy.Length - i)))
                sum += part;
            yield return sum / window;
        }
    }
}
