/*
 * Fills a buffer with speechlike sound made from a string of letters. Say stretches the letters
 * over the whole buffer, lets the mouth glide from one to the next, and sends buzz and breath
 * through five resonances in a row, with the hiss added behind them. Letters have to satisfy Check
 * first, because Say looks them up without asking. All that changes while speaking lives in locals
 * of Say, so calls share nothing but the constant tables.
 */
using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>
/// Speaks letters that mean nothing: a buzz and breath pass a mouth of five resonances. Larger and rougher, it's a monster's.
/// </summary>
internal static class Voice
{
    private const string Vowels = "aeioux";

    /// <summary>What a letter does: three resonances, then its share of buzz, of breath and of hiss.</summary>
    private static readonly Dictionary<char, float[]> Letters = new()
    {
        ['a'] = [730, 1150, 2500, 1, 0.02f, 0], ['e'] = [530, 1800, 2500, 1, 0.02f, 0],
        ['i'] = [300, 2250, 2950, 0.9f, 0.02f, 0], ['o'] = [520, 880, 2450, 1, 0.02f, 0],
        ['u'] = [320, 800, 2300, 0.9f, 0.02f, 0], ['x'] = [520, 1450, 2450, 0.9f, 0.04f, 0],
        ['y'] = [280, 2200, 2900, 0.6f, 0.03f, 0], ['w'] = [300, 650, 2200, 0.6f, 0.02f, 0],
        ['r'] = [400, 1150, 1650, 0.7f, 0.03f, 0], ['l'] = [360, 1250, 2700, 0.6f, 0.01f, 0],
        ['m'] = [240, 1000, 2200, 0.35f, 0, 0], ['n'] = [250, 1500, 2500, 0.35f, 0, 0],
        ['h'] = [600, 1400, 2500, 0.05f, 0.35f, 0], ['s'] = [400, 1700, 2600, 0, 0, 0.3f],
        ['t'] = [400, 1700, 2600, 0, 0.05f, 0.15f], ['k'] = [400, 1600, 2300, 0, 0.25f, 0.05f],
        ['g'] = [300, 1500, 2200, 0.25f, 0.05f, 0], ['_'] = [500, 1400, 2400, 0, 0, 0],
    };

    /// <summary>How wide each resonance is, in hertz.</summary>
    private static readonly float[] Widths = [80, 100, 140, 250, 350];

    public static void Check(string letters)
    {
        // FirstOrDefault gives '\0' when every letter is known, so that value means there is
        // nothing to complain about.
        if (letters.FirstOrDefault(letter => !Letters.ContainsKey(letter)) is not '\0' and var strange)
            throw new FormatException($"Nobody can say \"{strange}\"; there are {string.Concat(Letters.Keys)}");
    }

    /// <summary>
    /// Overwrites the part instead of adding to it. There must be at least one letter, as the mouth
    /// starts in the shape of the first.
    /// </summary>
    public static void Say(float[] part, float[] path, string letters, SoundLayer layer, Noise chance)
    {
        float size = layer["size"], rough = layer["rough"] / 100, breath = layer["breath"] / 100;
        // Vowels last twice as long.
        var text = string.Concat(letters.Select(letter => new string(letter, Vowels.Contains(letter) ? 2 : 1)));
        // This has to be a copy: Move changes the mouth in place and would otherwise spoil the
        // table for later calls.
        float[] mouth = [.. Letters[text[0]]];
        var throat = new Resonance[Widths.Length];
        var hiss = new Filter(5200, 1);
        float phase = 0, slow = 0, tremble = 0, aim = 0;
        for (var i = 0; i < part.Length; i++)
        {
            if (i % 256 == 0)
                aim = chance.Next();
            // Mouth and resonances are adjusted every 32 samples, which spares an exponential and
            // a cosine per sample for each resonance.
            if (i % 32 == 0)
            {
                // "ma" becomes "maa", so in 3000 samples the m takes the first 1000 and the a the
                // rest. The product is a long because it could exceed an int in a long part.
                Move(mouth, Letters[text[(int)((long)i * text.Length / part.Length)]]);
                // The letters set three resonances; the fourth and fifth stay at 3500 and 4500
                // hertz before size scales them.
                for (var f = 0; f < throat.Length; f++)
                    throat[f].Tune((f < 3 ? mouth[f] : 500 + 1000 * f) * size, Widths[f] * (1 + rough) * size);
                tremble += 0.2f * (aim - tremble);
            }

            var step = Tones.Along(path, (float)i / part.Length) / Rate * (1 + (0.012f + 0.16f * rough) * tremble);
            phase = (phase + step) % 1;
            // Runs at half the pitch, so roughness makes the buzz swell and fade once in two
            // periods.
            slow += step / 2;
            // This saw falls where the one in Tones rises, so the edge is added instead of
            // subtracted.
            var buzz = (1 - 2 * phase + Tones.Edge(phase, step)) * (1 + 0.8f * rough * MathF.Sin(2 * MathF.PI * slow));
            var air = chance.Next();
            var sample = mouth[3] * (buzz + (breath + rough * 0.5f) * air * (1 - phase)) + mouth[4] * air;
            for (var f = 0; f < throat.Length; f++)
                sample = throat[f].Pass(sample);
            hiss.Step(air);
            part[i] = sample + mouth[5] * hiss.Band;
        }
    }

    /// <summary>Lips and tongue take their time; breath is quicker.</summary>
    private static void Move(float[] mouth, float[] to)
    {
        // Each call covers a twentieth of the remaining way for resonances and a tenth for the
        // rest: from 730 towards 530, the first step reaches 720.
        for (var i = 0; i < mouth.Length; i++)
            mouth[i] += (i < 3 ? 0.05f : 0.1f) * (to[i] - mouth[i]);
    }

    /// <summary>
    /// A mutable struct that remembers its last two outputs. Use it in place in its array; a copy
    /// would keep that memory to itself.
    /// </summary>
    private struct Resonance
    {
        private float b;
        private float c;
        private float last;
        private float older;

        /// <summary>
        /// Leaves the remembered outputs alone, so that tuning in the middle of a sound causes no
        /// restart.
        /// </summary>
        public void Tune(float hertz, float width)
        {
            var loss = MathF.Exp(-MathF.PI * width / Rate);
            b = 2 * loss * MathF.Cos(2 * MathF.PI * MathF.Min(hertz, 15000) / Rate);
            c = -loss * loss;
        }

        public float Pass(float sample)
        {
            // The first factor keeps the level of a steady input: if sample, last and older are
            // all 1, the result is 1.
            sample = (1 - b - c) * sample + b * last + c * older;
            (older, last) = (last, sample);
            return sample;
        }
    }
}
