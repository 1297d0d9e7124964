using System.Collections.Concurrent;
using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>One note to play: seconds, semitones, and a force between 0 and 1.</summary>
internal readonly record struct Note(double Start, double Length, float Pitch, float Force, uint Seed);

/// <summary>Something that adds the sound of a note to two channels.</summary>
internal interface IInstrument
{
    /// <summary>It sounds until it dies away; a note's written length doesn't stop it.</summary>
    bool RingsOut => false;

    void Play(Note note, StereoSound to);
}

/// <summary>
/// Blown, bowed and sung notes. Each pitch has a soft and a bright wave, built from harmonics below the limit of
/// hearing; force, attack and vibrato move the sound between them, as breath and bow do. A wave is given as the
/// strength of each harmonic by its number and frequency.
/// </summary>
internal sealed class Sustained(Func<int, float, float> soft, Func<int, float, float> bright) : IInstrument
{
    private const int Size = 4096;
    private const int Step = 32;
    private static readonly float[] Sine = [.. Enumerable.Range(0, Size).Select(i => MathF.Sin(2 * MathF.PI * i / Size))];

    /// <summary>Waves by pitch. They depend on nothing else, so that it doesn't matter who asks first.</summary>
    private readonly ConcurrentDictionary<int, (float Soft, float Bright)[]> known = new();

    public float Attack { get; init; } = 0.05f;

    public float Release { get; init; } = 0.12f;

    /// <summary>Seconds until the sound has opened to its full brightness.</summary>
    public float Bloom { get; init; } = 0.12f;

    public float Breath { get; init; }

    /// <summary>Depth in hundredths of a semitone.</summary>
    public float Vibrato { get; init; } = 12;

    public float VibratoRate { get; init; } = 5.2f;

    public float VibratoAfter { get; init; } = 0.3f;

    public int Players { get; init; } = 1;

    /// <summary>How far the outermost players are off, in hundredths of a semitone.</summary>
    public float Detune { get; init; } = 8;

    public float Width { get; init; } = 0.6f;

    public void Play(Note note, StereoSound to)
    {
        var waves = known.GetOrAdd((int)MathF.Round(note.Pitch), pitch => [.. Wave(pitch, soft).Zip(Wave(pitch, bright))]);
        var noise = new Noise(note.Seed);
        var start = (int)(note.Start * Rate);
        var total = Math.Min((int)((note.Length + Release) * Rate), to.Length - start);
        for (var player = 0; player < Players; player++)
            PlayOne(note, player, waves, noise, to, start, total);
        if (Breath > 0)
            Blow(note, noise, to, start, total);
    }

    private void PlayOne(
        Note note, int player, (float Soft, float Bright)[] waves, Noise noise, StereoSound to, int start, int total)
    {
        // The first player leads from the middle; the others stand round him, a little off his pitch.
        var place = (player + 1) / 2 * (player % 2 == 0 ? -1 : 1) / MathF.Max(1, Players / 2);
        var pan = place * Width;
        float left = MathF.Min(1, 1 - pan), right = MathF.Min(1, 1 + pan);
        var tuning = place * Detune + noise.Next() * 2;
        var rate = VibratoRate * (1 + 0.07f * noise.Next());
        var swing = noise.Next() * 3;
        var phase = (noise.Next() + 1) * Size / 2 % Size;
        var attack = Attack * (1.3f - 0.6f * note.Force);
        var loudness = MathF.Pow(note.Force, 1.2f) / MathF.Sqrt(Players) * (player == 0 ? 1 : 0.6f);
        float level = 0, tone = 0;
        for (var i = 0; i < total; i += Step)
        {
            var time = (float)i / Rate;
            var fall = Fall(note, time);
            var wobble = Smooth((time - VibratoAfter) / 0.5f) * MathF.Sin(2 * MathF.PI * rate * time + swing);
            var scoop = Players == 1 ? -18 * MathF.Exp(-time / 0.025f) : 0;
            var turn = Hertz(note.Pitch + (tuning + scoop + Vibrato * wobble) / 100) * Size / Rate;
            var rise = (loudness * Smooth(time / attack) * fall * fall * (1 + 0.05f * wobble) - level) / Step;
            var brightness = note.Force * (0.35f + 0.65f * Smooth(time / Bloom)) * fall + 0.05f * wobble;
            var open = (Math.Clamp(brightness, 0, 1) - tone) / Step;
            for (var j = start + i; j < start + Math.Min(i + Step, total); j++)
            {
                level += rise;
                tone += open;
                var at = (int)phase;
                var (from, next) = (waves[at], waves[at + 1]);
                var low = from.Soft + (phase - at) * (next.Soft - from.Soft);
                var high = from.Bright + (phase - at) * (next.Bright - from.Bright);
                var sample = level * (low + tone * (high - low));
                to.Left[j] += sample * left;
                to.Right[j] += sample * right;
                phase += turn;
                if (phase >= Size)
                    phase -= Size;
            }
        }
    }

    private void Blow(Note note, Noise noise, StereoSound to, int start, int total)
    {
        var air = new Filter(MathF.Min(Hertz(note.Pitch) * 2, 6000), 1.5f);
        for (var i = 0; i < total; i++)
        {
            var time = (float)i / Rate;
            air.Step(noise.Next());
            var force = Breath * note.Force * Smooth(time / 0.02f) * Fall(note, time) * (0.4f + MathF.Exp(-time / 0.05f));
            to.Add(start + i, force * air.Band);
        }
    }

    private float Fall(Note note, float time) => time < note.Length ? 1 : 1 - (time - (float)note.Length) / Release;

    private float[] Wave(int pitch, Func<int, float, float> strength)
    {
        var wave = new float[Size + 1];
        var noise = new Noise((uint)pitch);
        var power = 0.0;
        for (var k = 1; k * Hertz(pitch) < 16000 && k < 400; k++)
        {
            var level = strength(k, k * Hertz(pitch));
            var shift = Players > 1 ? (int)((noise.Next() + 1) * Size / 2) : 0;
            power += level * level / 2;
            if (level < 1e-5f)
                continue;
            for (var i = 0; i <= Size; i++)
                wave[i] += level * Sine[(i * k + shift) & (Size - 1)];
        }

        return [.. wave.Select(sample => (float)(sample * 0.25 / Math.Sqrt(power)))];
    }
}

/// <summary>A plucked string: the shape that the finger leaves runs round a delay line and loses its edge on the way.</summary>
internal sealed class Plucked : IInstrument
{
    /// <summary>Seconds until it has died away.</summary>
    public float Ring { get; init; } = 3;

    /// <summary>How fast the high tones die.</summary>
    public float Damping { get; init; } = 0.3f;

    /// <summary>Brightness of the finger, in hertz.</summary>
    public float Edge { get; init; } = 1000;

    /// <summary>Where the finger plucks, as a share of the string.</summary>
    public float Pick { get; init; } = 0.18f;

    /// <summary>Seconds until it is silent once stopped.</summary>
    public float Stop { get; init; } = 0.25f;

    /// <summary>Share of the wooden box.</summary>
    public float Body { get; init; } = 0.3f;

    public void Play(Note note, StereoSound to)
    {
        var hertz = Hertz(note.Pitch);
        var period = Rate / hertz;
        var ring = Ring * MathF.Pow(220 / hertz, 0.45f);
        var line = Finger(note, hertz, (int)(period - Damping - 0.5f));
        var rest = period - Damping - line.Length;
        var tuning = (1 - rest) / (1 + rest);
        var scale = 0.35f * MathF.Pow(note.Force, 1.2f) / MathF.Sqrt(line.Sum(sample => sample * sample) / line.Length + 1e-9f);
        float keep = MathF.Pow(0.001f, 1 / hertz / ring), stopped = MathF.Pow(0.001f, 1 / hertz / Stop);
        int start = (int)(note.Start * Rate), hold = (int)(note.Length * Rate);
        var total = Math.Min((int)(Math.Min(ring, note.Length + Stop * 1.2) * Rate), to.Length - start);
        var box = new Filter(210, 1.2f);
        float last = 0, passedIn = 0, passedOut = 0;
        for (int i = 0, at = 0; i < total; i++)
        {
            var sample = line[at];
            var dulled = ((1 - Damping) * sample + Damping * last) * (i < hold ? keep : stopped);
            last = sample;
            passedOut = tuning * (dulled - passedOut) + passedIn;
            passedIn = dulled;
            line[at] = passedOut;
            if (++at == line.Length)
                at = 0;
            box.Step(sample);
            var level = scale * Smooth(i / (40 + period / 2)) * MathF.Min(1, (total - i) / 400f);
            to.Add(start + i, level * (sample + Body * box.Band));
        }
    }

    private float[] Finger(Note note, float hertz, int length)
    {
        var chance = new Noise(note.Seed);
        float[] noise = [.. Enumerable.Range(0, length).Select(_ => chance.Next())], line = new float[length];
        var finger = new Filter(Edge * (0.4f + 0.9f * note.Force) + hertz, 0.6f);
        for (var i = 0; i < 3 * length; i++)
        {
            finger.Step((i % length < Pick * length ? 1 / Pick : -1 / (1 - Pick)) + 0.5f * noise[i % length]);
            line[i % length] = finger.Low;
        }

        return line;
    }
}

/// <summary>A struck thing: partial tones that fade, each at its own pace, and the tap of the mallet.</summary>
internal sealed class Struck(float ring, float tap, params (float Ratio, float Level, float Ring)[] partials) : IInstrument
{
    public bool RingsOut => true;

    public void Play(Note note, StereoSound to)
    {
        var noise = new Noise(note.Seed);
        var hertz = Hertz(note.Pitch);
        var full = ring * MathF.Pow(440 / hertz, 0.3f);
        var start = (int)(note.Start * Rate);
        foreach (var (ratio, level, share) in partials.Where(partial => partial.Ratio * hertz < 15000))
        {
            double loss = Math.Pow(0.001, 1.0 / Rate / (full * share)), turn = 2 * Math.PI * hertz * ratio / Rate;
            double spin = 2 * loss * Math.Cos(turn), older = 0;
            var old = Math.Sin(turn) * level * Math.Pow(note.Force, ratio > 1.5f ? 2 : 1.3) * 0.3;
            var total = Math.Min((int)(Math.Min(full * share, note.Length) * Rate), to.Length - start);
            var pan = noise.Next() * 0.25f;
            for (var i = 0; i < total; i++)
            {
                to.Add(start + i, (float)old * Smooth(i / 60f) * MathF.Min(1, (total - i) / 900f), pan);
                (older, old) = (old, spin * old - loss * loss * older);
            }
        }

        var mallet = new Filter(MathF.Min(hertz * 4, 5000), 1);
        for (var i = 0; i < 900; i++)
        {
            mallet.Step(noise.Next());
            to.Add(start + i, tap * note.Force * note.Force * MathF.Min(1, i / 20f) * MathF.Exp(-i / 150f) * mallet.Band);
        }
    }
}

/// <summary>A drum: a skin whose tone bends down, and a burst of filtered noise.</summary>
internal sealed class Drum : IInstrument
{
    /// <summary>Hertz at the blow and after it, seconds until silent, and level.</summary>
    public required (float From, float To, float Ring, float Level) Skin { get; init; }

    /// <summary>Middle in hertz, how narrow, seconds until silent, and level.</summary>
    public required (float Hertz, float Q, float Ring, float Level) Hiss { get; init; }

    public float Attack { get; init; } = 0.001f;

    public void Play(Note note, StereoSound to)
    {
        var noise = new Noise(note.Seed);
        var hiss = new Filter(Hiss.Hertz * (0.75f + 0.3f * note.Force), Hiss.Q);
        float phase = 0, loudness = MathF.Pow(note.Force, 1.5f);
        int start = (int)(note.Start * Rate), total = (int)(MathF.Max(Skin.Ring, Hiss.Ring) * 1.1f * Rate);
        for (var i = 0; i < total; i++)
        {
            var time = (float)i / Rate;
            phase += (Skin.To + (Skin.From - Skin.To) * MathF.Exp(-time / 0.035f)) / Rate;
            hiss.Step(noise.Next());
            var beat = Skin.Level * MathF.Sin(2 * MathF.PI * phase) * MathF.Exp(-6.9f * time / Skin.Ring)
                + Hiss.Level * hiss.Band * MathF.Exp(-6.9f * time / Hiss.Ring);
            to.Add(start + i, loudness * beat * Smooth(time / Attack) * MathF.Min(1, (total - i) / 200f));
        }
    }
}
