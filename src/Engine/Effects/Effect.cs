using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>A triangle of a solid thing in an effect.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct EffectFacet
{
    public Vector3 A, B, C;
    public Vector3 Colour;

    /// <summary>Above 0 it shines by itself.</summary>
    public float Shine;
}

/// <summary>One layer of an effect: what is drawn where, when and how. Lengths as in descriptions: a hero is 1.7 high.</summary>
public sealed class EffectLayer
{
    private static readonly int KeyCount = Enum.GetValues<EffectKey>().Length;

    private readonly float[]?[] keys = new float[KeyCount][];

    public EffectKind Kind { get; init; }

    public EffectAnchor Anchor { get; init; }

    /// <summary>Where beams, bolts and chains end.</summary>
    public EffectAnchor Towards { get; init; }

    public EffectTrait Traits { get; init; }

    public BitShape Shape { get; init; }

    public Vector3 Colour { get; init; }

    /// <summary>Seconds from the effect's beginning.</summary>
    public float Start { get; init; }

    public float Last { get; init; }

    /// <summary>Multiplies lengths.</summary>
    public float Grow { get; init; } = 1;

    /// <summary>Multiplies the number of small things.</summary>
    public float Many { get; init; } = 1;

    /// <summary>Makes its chances differ from those of other layers.</summary>
    public int Seed { get; init; }

    /// <summary>Where it moves during its life, seen from its anchor.</summary>
    public Vector3[] Path { get; init; } = [];

    /// <summary>The surface of solid things.</summary>
    public EffectFacet[] Facets { get; init; } = [];

    public float End => Start + Last;

    /// <summary>Painted on the ground, below everything that stands there.</summary>
    internal bool IsPaint => Kind <= EffectKind.Cracks && !Is(EffectTrait.Upright);

    /// <summary>Ends when what flies arrives.</summary>
    public bool Lands => Anchor is EffectAnchor.Flight or EffectAnchor.Flight2 or EffectAnchor.Flight3 or EffectAnchor.Slide
        && (Is(EffectTrait.Follow) || Kind is EffectKind.Tail or EffectKind.Glow or EffectKind.Ring or EffectKind.Star
            or EffectKind.Wall or EffectKind.Lane or EffectKind.Slash);

    /// <summary>Drawn nearer to the eye, or the body would hide it.</summary>
    internal bool IsInFront => Anchor is EffectAnchor.Target or EffectAnchor.Second or EffectAnchor.Third or EffectAnchor.Chest
        or EffectAnchor.Crown
        && (Kind is EffectKind.Star or EffectKind.Cut or EffectKind.Bits or EffectKind.Sparks or EffectKind.Smoke
            or EffectKind.Flames
            || Is(EffectTrait.Upright));

    /// <summary>An outline that tells of a blow: whoever is struck stands before it.</summary>
    internal bool IsBurst => Kind is EffectKind.Star or EffectKind.Cut or EffectKind.Ring or EffectKind.Bits or EffectKind.Sparks
        && Anchor is not (EffectAnchor.Chest or EffectAnchor.Crown);

    public bool Is(EffectTrait trait) => (Traits & trait) != 0;

    public bool Has(EffectKey key) => keys[(int)key] is not null;

    public void Set(EffectKey key, float[] values) => keys[(int)key] = values;

    public float Number(EffectKey key, float or = 0) => keys[(int)key] is { } values ? values[0] : or;

    /// <summary>Three numbers; one stands for all three, a missing third is 0.</summary>
    public Vector3 Vector(EffectKey key) => keys[(int)key] switch
    {
        null => default,
        [var all] => new Vector3(all),
        [var x, var y] => new Vector3(x, y, 0),
        var values => new Vector3(values[0], values[1], values[2]),
    };

    /// <summary>The value at a share of the layer's life.</summary>
    public float Curve(EffectKey key, float share, float[] or)
    {
        var values = keys[(int)key] ?? or;
        var at = Math.Clamp(share, 0, 1) * (values.Length - 1);
        var i = Math.Min((int)at, values.Length - 2);
        return values.Length == 1 ? values[0] : values[i] + (values[i + 1] - values[i]) * (at - i);
    }

    /// <summary>Its place at a share of its life, seen from its anchor.</summary>
    public Vector3 PathAt(float share)
    {
        if (Path.Length < 2)
            return (Path.Length == 1 ? Path[0] : Vector(EffectKey.At)) * Grow;
        var at = Math.Clamp(share, 0, 1) * (Path.Length - 1);
        var i = Math.Min((int)at, Path.Length - 2);
        return Vector3.Lerp(Path[i], Path[i + 1], at - i) * Grow;
    }

    /// <summary>
    /// A number from 0 to 1, always the same for the same small thing: nothing has to be remembered between frames.
    /// </summary>
    internal float Chance(int number, int salt)
    {
        var hash = (uint)(number * 374761393 + salt * 668265263 + Seed * 974711);
        hash = (hash ^ hash >> 13) * 1274126177;
        return ((hash ^ hash >> 16) & 0xffff) / 65536f;
    }

    internal void Write(BinaryWriter to)
    {
        foreach (var word in (ReadOnlySpan<int>)[(int)Kind, (int)Anchor, (int)Towards, (int)Traits, (int)Shape, Seed])
            to.Write(word);
        DataFormat.Write(to, Colour);
        foreach (var number in (ReadOnlySpan<float>)[Start, Last, Grow, Many])
            to.Write(number);
        DataFormat.Write<Vector3>(to, Path);
        DataFormat.Write<EffectFacet>(to, Facets);
        to.Write(keys.Count(values => values is not null));
        for (var key = 0; key < keys.Length; key++)
        {
            if (keys[key] is not { } values)
                continue;
            to.Write(key);
            DataFormat.Write<float>(to, values);
        }
    }

    internal static EffectLayer Read(ref DataReader from)
    {
        var layer = new EffectLayer
        {
            Kind = (EffectKind)from.Int(), Anchor = (EffectAnchor)from.Int(), Towards = (EffectAnchor)from.Int(),
            Traits = (EffectTrait)from.Int(), Shape = (BitShape)from.Int(), Seed = from.Int(), Colour = from.Vector(),
            Start = from.Float(), Last = from.Float(), Grow = from.Float(), Many = from.Float(),
            Path = from.Array<Vector3>(), Facets = from.Array<EffectFacet>(),
        };
        for (var count = from.Count(8); count > 0; count--)
        {
            var key = from.Int();
            if ((uint)key >= KeyCount)
                throw new InvalidDataException("the file is damaged");
            layer.keys[key] = from.Array<float>() is { Length: > 0 } values ? values : null;
        }

        return layer;
    }
}

/// <summary>
/// A named place of an effect: where the rules measure, or what they move. It may travel a way of its own; lengths are the
/// world's.
/// </summary>
/// <param name="Name">"a/b" is b under a.</param>
/// <param name="Way">Places between which it moves, evenly, from one second until another.</param>
/// <param name="Turn">Degrees to the right.</param>
public sealed record EffectPoint(string Name, Vector3[] Way, float From, float Until, float Turn)
{
    public Vector3 PlaceAt(float seconds)
    {
        var at = Until > From ? Math.Clamp((seconds - From) / (Until - From), 0, 1) * (Way.Length - 1) : 0;
        var i = Math.Min((int)at, Math.Max(0, Way.Length - 2));
        return Way.Length < 2 ? Way[0] : Vector3.Lerp(Way[i], Way[i + 1], at - i);
    }
}

/// <summary>
/// A spell, a hit, a glow: layers on one clock. What it looks like follows from the time alone, so any moment can be drawn at
/// once.
/// </summary>
public sealed class Effect : Asset
{
    private const uint Kind = 0x34_45_48; // "HE4"

    public Effect(IReadOnlyList<EffectLayer> layers)
    {
        Layers = layers;
        foreach (var layer in layers)
        {
            Length = MathF.Max(Length, layer.End);
            IsOnStruck &= layer.Anchor is >= EffectAnchor.Floor and <= EffectAnchor.Third;
            HasDye |= layer.Kind == EffectKind.Dye;
            IsMark |= layer.Kind == EffectKind.Area;
            IsOnGround |= layer.Anchor is EffectAnchor.Ground or EffectAnchor.Floor or EffectAnchor.Slide;
        }
    }

    public IReadOnlyList<EffectLayer> Layers { get; }

    /// <summary>Seconds until nothing is left of it.</summary>
    public float Length { get; }

    /// <summary>Begins again every so many seconds; 0 plays once.</summary>
    public float Loop { get; init; }

    /// <summary>Seconds on the way to the target, and how high it rises on it.</summary>
    public float Flight { get; init; }

    public float Arc { get; init; }

    /// <summary>How far it goes when no target is given.</summary>
    public float Reach { get; init; } = 3.4f;

    /// <summary>Some of it lies on the ground; else all of it is around one point, such as the chest of who is struck.</summary>
    public bool IsOnGround { get; }

    /// <summary>All of it happens at whoever is struck.</summary>
    internal bool IsOnStruck { get; } = true;

    /// <summary>Colours the body of whoever it plays on.</summary>
    internal bool HasDye { get; }

    /// <summary>Its object is moved by the game; else it finds its own way to the target.</summary>
    public bool IsCarried { get; init; }

    /// <summary>Made for pages: seen straight on, one unit is half the height of what it decorates.</summary>
    public bool IsFlat { get; init; }

    /// <summary>Marks the ground, as wide and long as its object's scale says, in paces.</summary>
    public bool IsMark { get; }

    /// <summary>Seconds at which it is most telling: for pictures of it.</summary>
    public float[] Moments { get; init; } = [];

    /// <summary>Children that its object has: the rules find them by name.</summary>
    public EffectPoint[] Points { get; init; } = [];

    public static bool IsEffect(ReadOnlySpan<byte> file) => file.Length >= 4 && BitConverter.ToUInt32(file) == Kind;

    public static Effect Read(byte[] file, string path)
    {
        var from = new DataReader(DataFormat.Open(file, Kind));
        var (loop, flight, arc, reach) = (from.Float(), from.Float(), from.Float(), from.Float());
        var (isCarried, isFlat, moments) = (from.Bool(), from.Bool(), from.Array<float>());
        var layers = new EffectLayer[from.Count(60)];
        for (var i = 0; i < layers.Length; i++)
            layers[i] = EffectLayer.Read(ref from);
        var points = new EffectPoint[from.Count(16)];
        for (var i = 0; i < points.Length; i++)
            points[i] = new EffectPoint(from.Text(), from.Array<Vector3>(), from.Float(), from.Float(), from.Float());
        return new Effect(layers)
        {
            Loop = loop, Flight = flight, Arc = arc, Reach = reach, IsCarried = isCarried, IsFlat = isFlat,
            Moments = moments, Points = points,
        };
    }

    public byte[] Write() => DataFormat.File(Kind, to =>
    {
        foreach (var number in (ReadOnlySpan<float>)[Loop, Flight, Arc, Reach])
            to.Write(number);
        to.Write(IsCarried);
        to.Write(IsFlat);
        DataFormat.Write<float>(to, Moments);
        DataFormat.Write(to, Layers, layer => layer.Write(to));
        DataFormat.Write(to, Points, point =>
        {
            to.Write(point.Name);
            DataFormat.Write<Vector3>(to, point.Way);
            to.Write(point.From);
            to.Write(point.Until);
            to.Write(point.Turn);
        });
    });
}
