using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>One layer of an effect: an instrument with notes, or a source of its own that follows a path of pitches.</summary>
internal sealed class SoundLayer
{
    private static readonly Dictionary<string, float> Usual = new()
    {
        ["at"] = 0, ["for"] = 0.3f, ["vol"] = 0, ["pan"] = 0, ["attack"] = 0.004f, ["fade"] = 2,
        ["each"] = 0, ["times"] = 1, ["step"] = 0, ["loose"] = 0,
        ["low"] = 0, ["high"] = 0, ["q"] = 0.8f, ["drive"] = 0,
        ["beat"] = 0, ["drift"] = 0, ["grains"] = 0,
        ["force"] = 70, ["size"] = 1, ["rough"] = 0, ["breath"] = 5,
    };

    private readonly Dictionary<string, float> settings;
    private readonly Action<float[], float[], Noise> source = (_, _, _) => { };
    private readonly float[] path = [];

    private SoundLayer(string name, string[] what, Dictionary<string, float> settings)
    {
        this.settings = settings;
        switch (name, what)
        {
            case ("tone", [var shape, var to]):
                var wave = SoundText.Choose(Tones.Waves, shape);
                (source, path) = ((part, path, _) => Tones.Sing(part, path, wave, this["beat"]), Path(to));
                break;
            case ("noise", [var to]):
                (source, path) = ((part, path, chance) => Tones.Hiss(part, path, this, chance), Path(to));
                break;
            case ("voice", [var letters, var to]):
                Voice.Check(letters);
                (source, path) = ((part, path, chance) => Voice.Say(part, path, letters, this, chance), Path(to));
                break;
            case ("drum", [[var letter]]):
                (Instrument, Notes) = (Band.DrumOf(letter), [[69]]);
                break;
            case ("tone" or "noise" or "voice" or "drum", _):
                throw new FormatException($"{name} wants {(name == "drum" ? "one letter" : "what it does, and its hertz")}");
            default:
                Instrument = SoundText.Choose(Band.Players, name);
                Notes = [.. what.Select(note => note.Split('+').Select(Pitch).ToArray())];
                if (Notes.Length == 0)
                    throw new FormatException($"{name} has no notes");
                break;
        }
    }

    /// <summary>None where the layer has a source of its own.</summary>
    public IInstrument? Instrument { get; }

    /// <summary>What the instrument plays one after the other, each one or more pitches in semitones.</summary>
    public float[][] Notes { get; } = [[]];

    /// <summary>How many times something begins to sound.</summary>
    public int Count => Notes.Length * (int)this["times"];

    public float this[string name] => settings.TryGetValue(name, out var value) ? value : Usual[name];

    public static SoundLayer Read(string[] words)
    {
        string[] what = [.. words.Skip(1).TakeWhile(word => !Usual.ContainsKey(word))];
        return new SoundLayer(words[0], what, SoundText.Settings(words.AsSpan(what.Length + 1), Usual));
    }

    public bool Has(string setting) => settings.ContainsKey(setting);

    /// <summary>Adds the layer's own source to one side. A steady one neither rises nor fades.</summary>
    public void Fill(float[] side, float at, float length, float shift, bool steady, Noise chance)
    {
        var start = (int)(at * Rate);
        var part = new float[Math.Min((int)(length * Rate), side.Length - start)];
        source(part, [.. path.Select(hertz => hertz * shift)], chance);
        float attack = this["attack"], fade = this["fade"];
        for (var i = 0; i < part.Length; i++)
            side[start + i] += part[i] * (steady ? 1 : Smooth(i / attack / Rate) * MathF.Pow(1 - (float)i / part.Length, fade));
    }

    /// <summary>Overdrive and cuts, once all has sounded.</summary>
    public void Colour(StereoSound sound)
    {
        if (this["drive"] > 0)
        {
            var push = 2 * Gain(this["drive"] - 20 - Meter.Loudest(sound));
            sound.Shape((_, sample) => MathF.Tanh(push * sample));
        }

        if (this["low"] > 0)
            sound.Cut(this["low"], keepAbove: false);
        if (this["high"] > 0)
            sound.Cut(this["high"], keepAbove: true);
    }

    private static float[] Path(string text) => [.. text.Split('>').Select(point => Hertz(Pitch(point)))];

    /// <summary>Semitones of a note name such as F#5, or of a frequency in hertz.</summary>
    private static float Pitch(string text) => text switch
    {
        [>= '0' and <= '9', ..] => 69 + 12 * MathF.Log2(SoundText.Positive(text) / 440),
        [_, .., >= '0' and <= '9' and var octave] => Key.Letter(text[..^1]) + 12 * (octave - '0' + 1),
        _ => throw new FormatException($"\"{text}\" is neither a note such as F#5 nor hertz"),
    };
}
