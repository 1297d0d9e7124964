/*
 * Holds the tables that turn an instrument's name or a drum's letter into an object that plays
 * notes. Players is read directly, drums through DrumOf. A Sustained takes two functions, for its
 * soft and its bright wave, which give each harmonic's strength: Levels lists them by hand, with 0
 * past the end of the list, and Body computes them from a slope and resonances. Strings, Beat and
 * Rattle fill in what several entries share.
 */
namespace Harbour.Pack;

/// <summary>All instruments by the names that scores and effects use.</summary>
internal static class Band
{
    /// <summary>
    /// Each entry is one shared object, and a Sustained keeps its waves by rounded pitch, so an
    /// instrument must hold nothing that belongs to a single note. Waves are scaled by their power:
    /// only the ratios between harmonics count, not their sum. What an entry leaves out keeps the
    /// class's default, so the oboe has one player and an attack of 0.05.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, IInstrument> Players = new Dictionary<string, IInstrument>
    {
        ["flute"] = new Sustained(Levels(1, 0.1f, 0.03f), Levels(1, 0.5f, 0.22f, 0.07f, 0.05f, 0.02f))
        {
            Vibrato = 14, Breath = 0.07f,
        },
        ["whistle"] = new Sustained(Levels(1, 0.05f, 0.04f), Levels(1, 0.22f, 0.16f, 0.03f))
        {
            Attack = 0.03f, Release = 0.08f, Vibrato = 9, VibratoRate = 5.8f, Breath = 0.05f,
        },
        ["clarinet"] = new Sustained(
            Levels(1, 0.02f, 0.2f, 0.01f, 0.05f), Levels(1, 0.05f, 0.55f, 0.06f, 0.3f, 0.06f, 0.14f, 0.05f, 0.06f))
        {
            Release = 0.1f, Vibrato = 4, Breath = 0.02f,
        },
        ["oboe"] = new Sustained(
            Body(0.9f, 2600, 0.2f, (1050, 450, 0.8f)), Body(0.5f, 4500, 0.2f, (1100, 500, 1), (2900, 600, 0.3f))),
        ["horn"] = new Sustained(Body(1.9f, 900, 0.5f, (400, 250, 1)), Body(0.75f, 2300, 0.4f, (450, 300, 1), (1100, 500, 0.5f)))
        {
            // The first player stays in the middle at full level; the second stands to the right,
            // 5 hundredths sharp before chance is added, at 0.6 of the level.
            Attack = 0.08f, Release = 0.18f, Bloom = 0.2f, Players = 2, Detune = 5, Width = 0.2f, Vibrato = 5,
        },
        ["brass"] = new Sustained(Body(1.4f, 1300, 1), Body(0.7f, 3000, 0.6f, (1150, 600, 0.6f)))
        {
            // With three players the places are 0, 1 and -1, so the outer two are 7 hundredths
            // sharp and flat, on opposite sides.
            Bloom = 0.1f, Players = 3, Detune = 7, Width = 0.4f, Vibrato = 4,
        },
        ["fiddle"] = new Sustained(
            Body(1.3f, 3000, 0.4f, (480, 200, 0.8f), (1000, 400, 0.5f)),
            Body(0.9f, 5000, 0.35f, (480, 200, 0.8f), (1000, 400, 0.5f), (2700, 900, 0.4f)))
        {
            // Being a single player, it also slides into each note from 18 hundredths below.
            // Vibrato starts after 0.2 seconds and takes another half second to reach its depth.
            Attack = 0.06f, Vibrato = 18, VibratoRate = 5.6f, VibratoAfter = 0.2f, Breath = 0.01f,
        },
        ["strings"] = Strings(0.22f, 0.45f, 0.5f, 9),
        ["violins"] = Strings(0.09f, 0.2f, 0.2f, 13),
        ["bows"] = Strings(0.025f, 0.14f, 0.03f, 0),
        ["pad"] = new Sustained(Body(1.8f, 700, 1), Body(1.2f, 1500, 1))
        {
            Attack = 0.7f, Release = 1.1f, Bloom = 1.5f, Players = 5, Detune = 9, Width = 0.9f, Vibrato = 4, VibratoRate = 0.7f,
        },
        ["choir"] = new Sustained(
            Body(0.9f, 20000, 0.02f, (380, 130, 1), (800, 160, 0.3f), (2600, 300, 0.03f)),
            Body(0.7f, 20000, 0.02f, (680, 150, 1), (1100, 180, 0.6f), (2700, 300, 0.12f), (3500, 400, 0.05f)))
        {
            // Force changes the attack: 0.35 seconds at force 0.5, but 0.245 at force 1, as the
            // factor is 1.3 - 0.6 * force.
            Attack = 0.35f, Release = 0.6f, Bloom = 0.9f, Players = 6, Detune = 14, Width = 0.9f,
            Vibrato = 16, VibratoRate = 4.9f,
        },
        ["accordion"] = new Sustained(Body(1.1f, 1800, 1), Body(0.8f, 3000, 1))
        {
            Release = 0.09f, Players = 2, Detune = 7, Width = 0.3f, Vibrato = 0,
        },
        ["organ"] = new Sustained(Levels(1, 0.7f, 0.2f, 0.4f, 0, 0.1f), Levels(1, 0.8f, 0.4f, 0.6f, 0.05f, 0.3f, 0, 0.3f))
        {
            Release = 0.25f, Players = 2, Detune = 3, Width = 0.4f, Vibrato = 2,
        },
        ["bass"] = new Sustained(Levels(1, 0.35f, 0.12f, 0.04f), Levels(1, 0.7f, 0.4f, 0.2f, 0.12f, 0.06f))
        {
            Attack = 0.02f, Bloom = 0.03f, Vibrato = 0,
        },
        ["harp"] = new Plucked { Ring = 3.2f, Damping = 0.25f, Edge = 1300, Pick = 0.3f, Stop = 1.6f, Body = 0.25f },
        ["lute"] = new Plucked { Ring = 1.8f, Damping = 0.3f, Edge = 2400, Pick = 0.16f, Stop = 0.3f, Body = 0.6f },
        ["pizz"] = new Plucked { Ring = 0.55f, Damping = 0.45f, Edge = 1100, Pick = 0.22f, Stop = 0.2f, Body = 0.9f },
        ["upright"] = new Plucked { Ring = 2.6f, Damping = 0.5f, Edge = 350, Pick = 0.35f, Stop = 0.16f, Body = 0 },
        ["celesta"] = new Struck(1.6f, 0.03f, (1, 1, 1), (2, 0.12f, 0.7f), (3.01f, 0.1f, 0.4f), (4.1f, 0.12f, 0.2f)),
        ["glock"] = new Struck(2, 0.03f, (1, 1, 1), (2.76f, 0.22f, 0.4f), (5.4f, 0.1f, 0.15f)),
        ["marimba"] = new Struck(0.7f, 0.08f, (1, 1, 1), (3.93f, 0.25f, 0.25f), (9.4f, 0.06f, 0.1f)),
        ["bell"] = new Struck(4.5f, 0.02f,
            (0.5f, 0.5f, 1), (1, 0.8f, 0.8f), (1.19f, 0.4f, 0.6f), (1.5f, 0.25f, 0.5f), (2, 0.5f, 0.4f), (2.97f, 0.2f, 0.2f)),
        ["keys"] = new Struck(2.6f, 0.04f,
            (1, 1, 1), (2.002f, 0.4f, 0.8f), (3.006f, 0.22f, 0.6f), (4.01f, 0.12f, 0.45f), (5.02f, 0.07f, 0.35f)),
        ["glass"] = new Struck(0.9f, 0.05f, (1, 1, 1), (2.32f, 0.5f, 0.7f), (4.25f, 0.4f, 0.5f), (6.63f, 0.25f, 0.3f)),
        ["metal"] = new Struck(0.8f, 0.15f,
            (1, 1, 0.9f), (1.41f, 0.6f, 1), (2.09f, 0.6f, 0.7f), (2.74f, 0.5f, 0.6f), (3.76f, 0.4f, 0.45f)),
        ["wood"] = new Struck(0.14f, 0.35f, (1, 1, 1), (2.57f, 0.5f, 0.6f), (4.97f, 0.25f, 0.4f)),
        ["stone"] = new Struck(0.08f, 0.6f, (1, 1, 1), (1.71f, 0.8f, 0.8f), (2.63f, 0.6f, 0.6f), (4.3f, 0.4f, 0.4f)),
    };

    /// <summary>Each letter of a drum line is one of these.</summary>
    private static readonly Dictionary<char, Drum> Drums = new()
    {
        ['k'] = Beat((120, 52, 0.32f, 0.8f), (1800, 0.7f, 0.02f, 0.3f)), // kick
        ['d'] = Beat((105, 66, 0.75f, 0.8f), (420, 0.8f, 0.09f, 0.9f)), // deep drum
        ['o'] = Beat((150, 92, 0.45f, 0.7f), (700, 0.8f, 0.07f, 0.6f)), // middle drum
        ['i'] = Beat((215, 140, 0.32f, 0.6f), (1000, 0.8f, 0.06f, 0.5f)), // high drum
        ['s'] = Beat((240, 185, 0.14f, 0.4f), (2600, 0.5f, 0.2f, 0.7f)), // snare
        ['w'] = Beat((1050, 980, 0.06f, 0.4f), (2400, 1.5f, 0.02f, 0.4f)), // wood block
        ['h'] = Rattle((7200, 0.9f, 0.08f, 0.32f), 0.014f), // shaker
        ['t'] = Rattle((8600, 2.2f, 0.24f, 0.55f), 0.002f), // tambourine
        ['c'] = Rattle((1500, 1.3f, 0.18f, 0.9f), 0.006f), // clap
        ['x'] = Rattle((6400, 0.45f, 2.2f, 0.5f), 0.004f), // cymbal
        ['z'] = Rattle((5600, 0.45f, 3.5f, 0.5f), 1.1f), // cymbal that swells
    };

    /// <summary>
    /// Letters are matched by case, so "K" throws although "k" is a drum; the message lists the
    /// letters there are.
    /// </summary>
    public static Drum DrumOf(char letter) => Drums.TryGetValue(letter, out var drum) ? drum
        : throw new FormatException($"\"{letter}\" is no drum; there are {string.Join(' ', Drums.Keys)}");

    /// <summary>
    /// Attack keeps its default of 0.001. The skin's tone falls quickly from the first frequency
    /// towards the second: the kick goes from 120 hertz to about 77 in 0.035 seconds, on its way to
    /// 52.
    /// </summary>
    private static Drum Beat(
        (float From, float To, float Ring, float Level) skin, (float Hertz, float Q, float Ring, float Level) hiss) =>
        new() { Skin = skin, Hiss = hiss };

    /// <summary>
    /// Skin is required, so it gets level 0 and adds no sound. Its ring is a divisor and mustn't be
    /// 0, and at 0.01 it stays below each hiss, which then sets the length. A long attack works
    /// against the fading: after the 1.1 seconds of "z" the hiss is down to about 0.11.
    /// </summary>
    private static Drum Rattle((float Hertz, float Q, float Ring, float Level) hiss, float attack) =>
        new() { Skin = (100, 100, 0.01f, 0), Hiss = hiss, Attack = attack };

    /// <summary>
    /// Body multiplies slope, dulling and resonance. For a first harmonic at 350 hertz the soft
    /// wave gets about 0.97 * (0.5 + 0.5) = 0.97, and the bright one about 0.99 * 0.94 = 0.94.
    /// </summary>
    private static Sustained Strings(float attack, float release, float bloom, float vibrato) =>
        new(Body(1.5f, 2000, 0.5f, (350, 200, 0.5f)), Body(1, 4000, 0.5f, (350, 200, 0.4f), (1100, 500, 0.4f)))
        {
            // Four players stand at 0, 0.5, -0.5 and 1, so their detuning is 0, 5, -5 and 10
            // hundredths, and the group leans to the right.
            Attack = attack, Release = release, Bloom = bloom, Players = 4, Detune = 10, Width = 0.8f, Vibrato = vibrato,
        };

    /// <summary>Harmonics one by one.</summary>
    private static Func<int, float, float> Levels(params float[] levels) => (k, _) => k <= levels.Length ? levels[k - 1] : 0;

    /// <summary>Harmonics that fall off, dull above a frequency, and stand out where a body or a mouth resounds.</summary>
    private static Func<int, float, float> Body(
        float steep, float dull, float floor, params (float Hertz, float Width, float Level)[] peaks) =>
        (k, hertz) => MathF.Pow(k, -steep) / (1 + hertz / dull * (hertz / dull)) * (floor + peaks.Sum(peak =>
            peak.Level * MathF.Exp(-(hertz - peak.Hertz) * (hertz - peak.Hertz) / (peak.Width * peak.Width))));
}
