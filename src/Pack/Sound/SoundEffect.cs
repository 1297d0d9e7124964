using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>An effect as text: a kind, perhaps a room, and layers. content/sounds/README.md explains the form.</summary>
internal sealed class SoundEffect(string name)
{
    /// <summary>Loudness by kind; what is heard often is quieter.</summary>
    private static readonly Dictionary<string, float> Kinds = new()
    {
        ["interface"] = -21, ["reward"] = -17, ["step"] = -28, ["swing"] = -22, ["hit"] = -18, ["magic"] = -17,
        ["voice"] = -17, ["monster"] = -17, ["boss"] = -14, ["world"] = -21, ["ambience"] = -31,
    };

    /// <summary>Seconds that the end of a loop fades into its beginning.</summary>
    private const float Overlap = 0.6f;

    private readonly List<SoundLayer> layers = [];
    private string kind = "world";
    private (float Seconds, float Share) room;
    private float pitch = 1;
    private float loop;

    public bool Loops => loop > 0;

    /// <summary>What sounds from a place in the world is mono.</summary>
    public bool IsMono => kind is not ("interface" or "reward" or "ambience");

    public float Loudness => Kinds[kind];

    /// <summary>Reads an effect and those it is like.</summary>
    /// <param name="name">Also decides its noise.</param>
    /// <param name="file">Where the text comes from.</param>
    /// <param name="text">Its lines.</param>
    /// <param name="open">Gives the file and text of another effect.</param>
    public static SoundEffect Read(string name, string file, string text, Func<string, (string File, string Text)> open)
    {
        var effect = new SoundEffect(name);
        effect.Add(file, text, open, [file]);
        return effect.layers.Count > 0 ? effect : throw new SourceException(file, 0, "This effect has no layer");
    }

    public StereoSound Render()
    {
        var end = layers.Max(layer => layer["at"] + layer["for"] + layer["each"] * layer.Count);
        var length = (int)((Loops ? loop + Overlap : end / MathF.Min(pitch, 1) + 3 + room.Seconds) * Rate);
        StereoSound sound = new(length), send = new(length);
        foreach (var (i, layer) in layers.Index())
        {
            var part = new StereoSound(length);
            Play(layer, new Noise(Seed(name) + (uint)i * 977), part);
            layer.Colour(part);
            sound.Add(part, Gain(layer["vol"] - 20 - Meter.Loudest(part)), layer["pan"] / 100);
        }

        send.Add(sound, room.Share);
        if (room.Seconds > 0)
            Room.Answer(send, sound, room.Seconds);
        sound.Cut(35, keepAbove: true);
        var done = Loops ? CloseLoop(sound) : Master.Trim(sound);
        if (IsMono)
            done.MakeMono();
        return Master.Finish(done, Loudness, Loops ? Meter.Loudness : Meter.Loudest);
    }

    private void Add(string file, string text, Func<string, (string File, string Text)> open, string[] chain) =>
        SoundText.Read(file, text, (_, words) =>
        {
            switch (words)
            {
                case ["kind", var name]:
                    SoundText.Choose(Kinds, name);
                    kind = name;
                    break;
                case ["room", var seconds, var share]:
                    room = (SoundText.Number(seconds), SoundText.Number(share) / 100);
                    break;
                case ["pitch", var factor]:
                    pitch = SoundText.Positive(factor);
                    break;
                case ["loop", var seconds]:
                    loop = SoundText.Number(seconds);
                    break;
                case ["like", var model]:
                    // The last model decides kind, room and pitch; the layers add up.
                    (kind, room, pitch, loop) = ("world", default, 1, 0);
                    var other = open(model);
                    if (chain.Contains(other.File))
                        throw new FormatException($"{model} is like itself");
                    Add(other.File, other.Text, open, [.. chain, other.File]);
                    break;
                default:
                    layers.Add(SoundLayer.Read(words));
                    break;
            }
        });

    private void Play(SoundLayer layer, Noise chance, StereoSound to)
    {
        var steady = Loops && !layer.Has("for");
        var length = steady ? loop + Overlap : layer["for"] / pitch;
        for (var i = 0; i < layer.Count; i++)
        {
            var start = (layer["at"] + layer["each"] * i * (1 + layer["loose"] / 100 * chance.Next())) / pitch;
            var shift = i / layer.Notes.Length * layer["step"] + layer["loose"] * 0.06f * chance.Next() + 12 * MathF.Log2(pitch);
            var force = MathF.Min(1, layer["force"] / 100 * (1 + layer["loose"] / 100 * chance.Next()));
            if (layer.Instrument is { } instrument)
            {
                var held = instrument.RingsOut && !layer.Has("for") ? 9 : length;
                foreach (var note in layer.Notes[i % layer.Notes.Length])
                    instrument.Play(new Note(start, held, note + shift, force, Seed(name) + (uint)i), to);
                continue;
            }

            layer.Fill(to.Left, start, length, MathF.Pow(2, shift / 12), steady, chance);
            if (steady)
                layer.Fill(to.Right, start, length, MathF.Pow(2, shift / 12), steady, chance);
            else
                to.Left.CopyTo(to.Right, 0);
        }
    }

    /// <summary>Fades the end into the beginning at equal power.</summary>
    private StereoSound CloseLoop(StereoSound sound)
    {
        var last = sound.Length - 1;
        sound.Shape((i, sample) => sample * MathF.Sin(MathF.PI / 2 * MathF.Min(1, Math.Min(i, last - i) / (Overlap * Rate))));
        var closed = new StereoSound((int)(loop * Rate));
        closed.Add(sound, 1);
        return closed;
    }
}
