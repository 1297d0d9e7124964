using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>An effect as text: a kind, perhaps a room, and layers. content/sounds/README.md explains the form.</summary>
internal sealed class SoundEffect(string name)
{
    /// <summary>Loudness by kind; what is heard often is quieter.</summary>
    private static readonly Dictionary<string, float> Kinds = new()
    {
        ["interface"] = -23, ["reward"] = -19, ["step"] = -30, ["swing"] = -24, ["hit"] = -20, ["struck"] = -25, ["magic"] = -19,
        ["voice"] = -20, ["monster"] = -23, ["boss"] = -17, ["signal"] = -18, ["world"] = -23, ["ambience"] = -33,
    };

    /// <summary>Seconds that the end of a loop fades into its beginning.</summary>
    private const float Overlap = 0.6f;

    private static readonly Dictionary<string, float> WhereUsual = new() { ["at"] = 0, ["vol"] = 0, ["pitch"] = 1 };

    private readonly List<PlacedLayer> layers = [];
    private string kind = "world";
    private (float Seconds, float Share) room;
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
        var end = layers.Max(placed => placed.End);
        var length = (int)((Loops ? loop + Overlap : end + 3 + room.Seconds) * Rate);
        StereoSound sound = new(length), send = new(length);
        foreach (var (i, placed) in layers.Index())
        {
            var (layer, part) = (placed.Layer, new StereoSound(length));
            Play(placed, new Noise(Seed(name) + (uint)i * 977), part);
            layer.Colour(part);
            sound.Add(part, Gain(layer["vol"] + placed.Vol - 20 - Meter.Loudest(part)), layer["pan"] / 100);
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

    private void Add(string file, string text, Func<string, (string File, string Text)> open, string[] chain)
    {
        var (first, pitch) = (layers.Count, 1f);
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
                case ["like", var model, ..]:
                    // The last model decides the kind, the largest room holds them all; the layers add up.
                    var where = SoundText.Settings(words.AsSpan(2), WhereUsual);
                    var (from, before) = (layers.Count, room);
                    (kind, room, loop) = ("world", default, 0);
                    var other = open(model);
                    if (chain.Contains(other.File))
                        throw new FormatException($"{model} is like itself");
                    Add(other.File, other.Text, open, [.. chain, other.File]);
                    Move(from, where.GetValueOrDefault("pitch", 1), where.GetValueOrDefault("at"), where.GetValueOrDefault("vol"));
                    room = before.Seconds > room.Seconds ? before : room;
                    break;
                default:
                    layers.Add(new PlacedLayer(SoundLayer.Read(words), 0, 0, 1));
                    break;
            }
        });
        Move(first, pitch, 0, 0);
    }

    /// <summary>Makes the layers from one on higher and quicker, then later and louder.</summary>
    private void Move(int first, float pitch, float at, float vol)
    {
        for (var i = first; i < layers.Count; i++)
        {
            var layer = layers[i];
            layers[i] = layer with { At = layer.At / pitch + at, Vol = layer.Vol + vol, Pitch = layer.Pitch * pitch };
        }
    }

    private void Play(PlacedLayer placed, Noise chance, StereoSound to)
    {
        var (layer, pitch) = (placed.Layer, placed.Pitch);
        var steady = Loops && !layer.Has("for");
        var length = steady ? loop + Overlap : layer["for"] / pitch;
        for (var i = 0; i < layer.Count; i++)
        {
            var start = placed.At + (layer["at"] + layer["each"] * i * (1 + layer["loose"] / 100 * chance.Next())) / pitch;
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

    /// <summary>A layer, and where its model stands in the effect: seconds later, decibels louder, times as high.</summary>
    private sealed record PlacedLayer(SoundLayer Layer, float At, float Vol, float Pitch)
    {
        public float End => At + (Layer["at"] + Layer["for"] + Layer["each"] * Layer.Count) / MathF.Min(Pitch, 1);
    }
}
