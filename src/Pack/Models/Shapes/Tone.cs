using System.Globalization;
using System.Numerics;

namespace Harbour.Pack;

/// <summary>A colour with its surface: gloss 0 is cloth, 1 polished metal; below 0 it shines by itself. Water moves.</summary>
public readonly record struct Tone(Vector3 Colour, float Gloss, bool IsWater = false)
{
    /// <summary>Skin is known by this gloss, and lit so that faces are clean in any light.</summary>
    private const float Skin = 0.025f;

    private static readonly Vector3 Shadow = new(0.16f, 0.10f, 0.34f);
    private static readonly Vector3 Sunlight = new(1f, 0.95f, 0.78f);

    public bool IsSkin => Gloss == Skin;

    public Tone AsSkin() => Gloss == 0 ? this with { Gloss = Skin } : this;

    /// <summary>Lightens towards sunlight or darkens towards violet, never towards grey.</summary>
    public Tone Shade(float by) => this with { Colour = Shade(Colour, by) };

    public static Vector3 Shade(Vector3 colour, float by) => by >= 0
        ? Vector3.Lerp(colour, Sunlight, by)
        : Vector3.Lerp(colour, Vector3.Lerp(colour * 0.35f, Shadow, 0.45f), -by);
}

/// <summary>Tones by name; what it lacks, a palette below it may have.</summary>
public sealed class Palette(Palette? below = null)
{
    private readonly Dictionary<string, Tone> tones = [];

    /// <summary>The tones that every unit and place knows.</summary>
    public static Palette Common(DescriptionBook book)
    {
        var palette = new Palette();
        palette.Read(book.Find("palette"));
        return palette;
    }

    public void Add(string name, Tone tone) => tones[name] = tone;

    /// <summary>Reads words like "steel=#8298c4*.7": name, colour, gloss. "sea=#3f8fc0~" is water.</summary>
    public void Read(IEnumerable<DescriptionLine> lines)
    {
        foreach (var line in lines)
        {
            foreach (var word in line.Words)
            {
                if (word.IndexOf('=') is > 0 and var at)
                    tones[word[..at]] = word[..at] is "skin" or "tan" or "blush" ? Parse(word[(at + 1)..], line).AsSkin() : Parse(word[(at + 1)..], line);
            }
        }
    }

    /// <summary>
    /// Reads in which colours a unit strikes: those of its body, unless its line "blows" says otherwise. Light is a lighter main, if nothing does.
    /// </summary>
    public void ReadBlows(IReadOnlyList<DescriptionLine> unit)
    {
        var own = new Palette();
        own.Read(unit.Where(line => line.Kind == "tones").Concat(unit.Where(line => line.Kind == "blows")));
        if (own.tones.TryGetValue("main", out var main))
            own.tones.TryAdd("light", main.Shade(0.6f));
        foreach (var name in (string[])["main", "light", "dark", "accent"])
        {
            if (own.tones.TryGetValue(name, out var tone))
                tones[name] = tone with { Gloss = 0 };
        }
    }

    /// <summary>
    /// The tone of that name, made lighter or darker by the signs behind it ("main+", "wood--") and by a number.
    /// </summary>
    public Tone Get(string name, DescriptionLine asker, float light = 0)
    {
        var plain = name.TrimEnd('+', '-');
        for (var palette = this; palette is not null; palette = palette.Below)
        {
            if (palette.tones.TryGetValue(plain, out var tone))
                return tone.Shade(Shift(name.AsSpan(plain.Length)) + light);
        }

        throw asker.Mistake($"there is no tone \"{plain}\"");
    }

    private Palette? Below => below;

    private static float Shift(ReadOnlySpan<char> signs) => 0.13f * (signs.Count('+') - signs.Count('-'));

    private static Tone Parse(string text, DescriptionLine line)
    {
        var isWater = text.EndsWith('~');
        var parts = text.TrimEnd('~').Split('*');
        var gloss = 0f;
        if (parts[0].Length != 7 || parts[0][0] != '#'
            || !int.TryParse(parts[0].AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var rgb)
            || (parts.Length > 1 && !float.TryParse(parts[1], NumberStyles.Float, CultureInfo.InvariantCulture, out gloss)))
            throw line.Mistake($"\"{text}\" is no tone: write #rrggbb, #rrggbb*gloss or #rrggbb~");
        return new Tone(new Vector3(rgb >> 16, (rgb >> 8) & 255, rgb & 255) / 255f, gloss, isWater);
    }
}
