using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Turns the texts of <c>content/effects</c> into effects. "name@owner" plays in the owner's colours, "name!" is cast by a foe,
/// "name&lt;" is what flies, "name&gt;" what follows when it arrives.
/// </summary>
internal sealed class EffectCompiler
{
    private const string Anybody = "anybody";

    /// <summary>So long before the arrival the flying part ends.</summary>
    private const float Arrival = 0.03f;

    /// <summary>Rims of the own side are thin and soon gone: what warns of foes must stand out.</summary>
    private const float OwnRimWidth = 0.6f, OwnRimLast = 0.3f;

    private static readonly Dictionary<string, string> OnOneself = new()
    {
        ["target"] = "chest", ["floor"] = "ground", ["crown"] = "head",
    };

    private readonly DescriptionBook book;
    private readonly DescriptionBook kit;
    private readonly string name;
    private readonly Palette tones;
    private readonly bool isFoe;
    private readonly List<EffectLayer> layers = [];

    private EffectCompiler(DescriptionBook book, DescriptionBook kit, string name, string owner, bool isFoe)
    {
        (this.book, this.kit, this.name, this.isFoe) = (book, kit, name, isFoe);
        tones = new Palette(Palette.Common(kit));
        tones.Read(LinesOf("all").Concat(LinesOf(Anybody)));
        tones.ReadBlows(kit.Find("unit " + owner));
        tones.Read(LinesOf(owner));
        var side = new DescriptionLine("side=" + HexOf(SideOf(new DescriptionLine(owner))));
        tones.Read([side]);
    }

    /// <summary>In whose colours an effect plays.</summary>
    private static string OwnerOf(string name, DescriptionBook book, DescriptionBook kit)
    {
        var parts = name.TrimEnd('!').Split('@');
        var owner = parts.Length > 1 ? parts[1] : parts[0].Split('/')[0];
        return kit.Has("unit " + owner) || book.Find("tones").Any(line => line.Kind == owner) ? owner : Anybody;
    }

    /// <param name="book">The texts of effects.</param>
    /// <param name="kit">The common palette, pieces that effects borrow, and the unit that casts them, whose colours they wear.</param>
    /// <param name="name">The effect, with its signs.</param>
    /// <param name="asker">Who asks for it, to name a mistake.</param>
    /// <param name="points">Its named places.</param>
    public static Effect Build(DescriptionBook book, DescriptionBook kit, string name, DescriptionLine asker,
        EffectPoint[]? points = null)
    {
        var call = name.TrimEnd('!').Split('@')[0];
        var effect = call.TrimEnd('<', '>');
        var owner = OwnerOf(name, book, kit);
        var compiler = new EffectCompiler(book, kit, effect, owner, name.EndsWith('!'));
        var clock = compiler.Read(effect, new Way(), asker) ?? new DescriptionLine("clock");
        var fly = clock.Number("fly");
        compiler.Cut(call[^1], fly - Arrival, owner, !clock.Says("friend"), asker);
        return new Effect(compiler.layers)
        {
            Loop = clock.Number("loop"),
            Flight = call.EndsWith('>') ? 0 : fly,
            Arc = call.EndsWith('<') ? 0 : clock.Number("arc"),
            Reach = clock.Number("reach", clock.Number("far", 3.4f)),
            IsCarried = call.EndsWith('<'),
            IsFlat = clock.Says("screen"),
            Moments = clock.Has("see") ? clock.Rows("see")[0] : [],
            Points = points ?? [],
        };
    }

    /// <summary>The colour of rims on the ground. Red says that one should leave, so it belongs to marks alone: whose accent is red takes another of their colours.</summary>
    private Vector3 SideOf(DescriptionLine owner)
    {
        foreach (var name in (ReadOnlySpan<string>)["accent", "main", "light"])
        {
            if (tones.Get(name, owner).Colour is var colour && !IsRed(colour))
                return colour;
        }

        return tones.Get("paper", owner).Colour;

        static bool IsRed(Vector3 colour) =>
            colour.X > 0.8f && MathF.Abs(colour.Y - colour.Z) < (colour.X - MathF.Min(colour.Y, colour.Z)) * 0.36f;
    }

    private IEnumerable<DescriptionLine> LinesOf(string owner) => book.Find("tones").Where(line => line.Kind == owner);

    private static string HexOf(Vector3 colour)
    {
        var c = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;
        return $"#{(int)MathF.Round(c.X):x2}{(int)MathF.Round(c.Y):x2}{(int)MathF.Round(c.Z):x2}";
    }

    /// <summary>Keeps the part before the arrival, or the one after it with the owner's own small hit.</summary>
    private void Cut(char sign, float arrival, string owner, bool hits, DescriptionLine asker)
    {
        if (sign == '<')
            layers.RemoveAll(layer => layer.Start >= arrival);
        if (sign != '>')
            return;
        layers.Clear();
        Read(name, new Way { From = -arrival }, asker);
        layers.RemoveAll(layer => layer.Start < 0);
        if (hits && book.Has($"effect {owner}/hit"))
            Read(owner + "/hit", new Way(), asker);
    }

    /// <summary>Adds the layers of an effect and of those it is like; gives its clock, or theirs.</summary>
    private DescriptionLine? Read(string effect, Way way, DescriptionLine asker)
    {
        DescriptionLine? own = null, other = null;
        foreach (var line in book.Get("effect " + effect, asker))
        {
            if (line.Kind == "clock")
                own = line;
            else if (line.Kind == "like")
                other = Read(line.Word(1), way.Into(line), line) ?? other;
            else
                layers.Add(LayerOf(line, way));
        }

        return own ?? other;
    }

    private EffectLayer LayerOf(DescriptionLine line, Way way)
    {
        var kind = Parse<EffectKind>(line.Word(1), line);
        var other = line.Words.Count > 3 ? way.NameOf(line.Word(3)) : "";
        var isOwnRim = !isFoe && kind is EffectKind.Ring && way.NameOf(line.Word(2)) == "side";
        var last = line.Number("last", 0.5f);
        var layer = new EffectLayer
        {
            Kind = kind,
            Anchor = Parse<EffectAnchor>(way.NameOf(line.Word(0)), line),
            Towards = kind is EffectKind.Beam or EffectKind.Bolt or EffectKind.Chain ? Parse<EffectAnchor>(other, line) : default,
            Shape = kind is EffectKind.Bits ? Parse<BitShape>(other, line) : default,
            Traits = TraitsOf(line),
            Colour = kind is EffectKind.Solid ? default : ColourOf(line.Word(2), way, line).Colour,
            Start = way.From + line.Number("start") * way.Pace,
            Last = (isOwnRim && !line.Has("alpha") ? MathF.Min(last, OwnRimLast) : last) * way.Pace,
            Grow = way.Grow,
            Many = way.Many,
            Seed = layers.Count + name.Length,
            Path = line.Has("path") ? [.. line.Rows("path", 3).Select(DescriptionLine.VectorOf)] : [],
            Facets = kind is EffectKind.Solid ? FacetsOf(way.NameOf(line.Word(2)), way, line) : [],
        };
        foreach (var key in Enum.GetValues<EffectKey>())
        {
            var word = key.ToString().ToLowerInvariant();
            if (line.Has(word))
                layer.Set(key, line.Rows(word)[0]);
        }

        if (isOwnRim && line.Has("wide"))
            layer.Set(EffectKey.Wide, [.. line.Rows("wide")[0].Select(wide => wide * OwnRimWidth)]);

        return layer;
    }

    private static EffectTrait TraitsOf(DescriptionLine line)
    {
        var traits = EffectTrait.None;
        foreach (var word in line.Words.Skip(3))
        {
            if (Enum.TryParse<EffectTrait>(word, ignoreCase: true, out var trait))
                traits |= trait;
        }

        return traits;
    }

    private static T Parse<T>(string word, DescriptionLine line) where T : struct, Enum =>
        Enum.TryParse<T>(word, ignoreCase: true, out var value) && !char.IsAsciiDigit(word[0])
            ? value
            : throw line.Mistake($"\"{word}\" is none of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}");

    /// <summary>A tone's name or "#rrggbb", lightened by "+" and darkened by "-".</summary>
    private Tone ColourOf(string word, Way way, DescriptionLine line)
    {
        const float step = 0.21f; // small and fast things need stronger steps than units
        var plain = word.TrimEnd('+', '-');
        var signs = word.AsSpan(plain.Length);
        var shift = step * (signs.Count('+') - signs.Count('-'));
        if (way.Outer is not null)
            return ColourOf(way.Swap(plain), way.Outer, line).Shade(shift);
        if (plain[0] != '#')
            return tones.Get(plain, line).Shade(shift);
        var own = new Palette();
        own.Read([new DescriptionLine("own=" + plain)]);
        return own.Get("own", line).Shade(shift);
    }

    /// <summary>The triangles of a piece, in the colours of this effect.</summary>
    private EffectFacet[] FacetsOf(string piece, Way way, DescriptionLine asker)
    {
        const float detail = 0.9f;
        var facets = new List<EffectFacet>();
        var heading = "piece " + piece;
        foreach (var line in book.Has(heading) ? book.Find(heading) : kit.Get(heading, asker))
        {
            var shape = ShapeLines.Read(line, detail);
            var tone = ColourOf(line.Word(2), way, line);
            foreach (var (place, light) in ShapeLines.PlacesOf(line))
            {
                var isMirrored = place.GetDeterminant() < 0;
                for (var i = 0; i < shape.Points.Count; i += 3)
                {
                    facets.Add(new EffectFacet
                    {
                        A = Vector3.Transform(shape.Points[i], place),
                        B = Vector3.Transform(shape.Points[isMirrored ? i + 2 : i + 1], place),
                        C = Vector3.Transform(shape.Points[isMirrored ? i + 1 : i + 2], place),
                        Colour = Vector3.Clamp(tone.Shade(shape.Light[i / 3] + light).Colour, Vector3.Zero, Vector3.One),
                        Shine = tone.Gloss < 0 ? 1 : 0,
                    });
                }
            }
        }

        return [.. facets];
    }

    /// <summary>How a text is read that another is "like": larger, later, faster, in other tones, at other places.</summary>
    private sealed record Way
    {
        private Dictionary<string, string> swaps = [];

        /// <summary>Who took this text up; names mean what they mean there.</summary>
        public Way? Outer { get; private init; }

        public float From { get; init; }

        public float Grow { get; private init; } = 1;

        public float Many { get; private init; } = 1;

        public float Pace { get; private init; } = 1;

        public Way Into(DescriptionLine like)
        {
            var size = like.Number("size", 1);
            var next = new Way
            {
                Outer = this,
                From = From + like.Number("start") * Pace,
                Grow = Grow * size,
                Many = Many * like.Number("many", MathF.Sqrt(size)),
                Pace = Pace * like.Number("pace", 1),
                swaps = like.Words.Where(word => word.Contains('=')).Select(word => word.Split('='))
                    .ToDictionary(pair => pair[0], pair => pair[1]),
            };
            if (like.Says("self"))
            {
                foreach (var (there, here) in OnOneself)
                    next.swaps.TryAdd(there, here);
            }

            return next;
        }

        /// <summary>An anchor, a piece or a shape under its final name.</summary>
        public string NameOf(string word) => Outer is null ? word : Outer.NameOf(Swap(word));

        /// <summary>What a name is called one text further out.</summary>
        public string Swap(string word) => swaps.GetValueOrDefault(word, word);
    }
}
