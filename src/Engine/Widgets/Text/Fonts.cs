using System.Collections.Concurrent;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Harbour.Engine;

/// <summary>The fonts of the interface, found by name on the machine. One that is missing is said once and replaced.</summary>
internal static class Fonts
{
    private static readonly Lazy<FontFace>[][] Faces =
    [
        // One row a voice: Latin, Arabic, Chinese.
        [Font("Noto Sans"), Font("Noto Sans Arabic", scale: ArabicScale), Font("Noto Sans CJK SC")],
        [Font("Noto Sans", Bold), Font("Noto Sans Arabic", Bold, ArabicScale), Font("Noto Sans CJK SC", Bold)],
        [Font("ElstobD ExtraBold", ExtraBold), Font("Noto Kufi Arabic", Bold, ArabicTitleScale), Font("Noto Serif CJK SC", Bold)],
    ];

    /// <summary>Titles with two marks on a letter: in the other font those lie on the letter before.</summary>
    private static readonly Lazy<FontFace>[] StackedTitles = [Font("Noto Serif", Bold), Faces[^1][1], Faces[^1][2]];

    /// <summary>Chinese in traditional signs, for each voice.</summary>
    private static readonly Lazy<FontFace>[] Traditional =
        [Font("Noto Sans CJK TC"), Font("Noto Sans CJK TC", Bold), Font("Noto Serif CJK TC", Bold)];

    private const int Regular = 400;
    private const int Bold = 700;
    private const int ExtraBold = 800;
    private const int LastPlainLatin = 0x24F;

    /// <summary>Arabic letters are drawn small in their font: larger, they read as easily as the others beside them.</summary>
    private const float ArabicScale = 1.12f;

    /// <summary>In titles their tails reach far down: smaller, they end above the line below the title.</summary>
    private const float ArabicTitleScale = 0.9f;

    private static readonly ConcurrentDictionary<int, FontFace?> Strangers = new();

    private enum Script { Latin, Arabic, Chinese }

    /// <summary>Loads all of them: the first text that is drawn finds them there.</summary>
    public static void Load()
    {
        foreach (var face in Faces.SelectMany(voice => voice))
            _ = face.Value;
    }

    /// <summary>The font that rules a voice's lines: how high they are and where letters stand in them.</summary>
    public static FontFace Main(Face face) => Row(face)[0].Value;

    /// <summary>The font for a character. Blanks and marks stay with what stands before them.</summary>
    public static FontFace For(int character, Face face, FontFace? before)
    {
        if (before is not null && IsCommon(character) && before.Has(character))
            return before;
        var row = Row(face);
        var script = ScriptOf(character);
        if (script == Script.Latin && character <= LastPlainLatin)
            return row[0].Value;
        var wanted = (script == Script.Chinese && Label.IsTraditional ? Traditional[(int)face] : row[(int)script]).Value;
        if (wanted.Has(character))
            return wanted;
        foreach (var other in row)
        {
            if (other.Value.Has(character))
                return other.Value;
        }

        return Strangers.GetOrAdd(character, FindStranger) ?? wanted;
    }

    private static Lazy<FontFace>[] Row(Face face) => face == Face.Title && Label.StacksMarks ? StackedTitles : Faces[(int)face];

    private static FontFace? FindStranger(int character)
    {
        var typeface = SKFontManager.Default.MatchCharacter(character);
        return typeface is null ? null : new FontFace(typeface);
    }

    /// <summary>Blanks and marks that all scripts share.</summary>
    public static bool IsCommon(int character) => character is ' ' or '!' or '.' or ':' or ',' or 0xA0 or >= 0x300 and < 0x370;

    private static Script ScriptOf(int character) => character switch
    {
        >= 0x0600 and < 0x0780 or >= 0xFB50 and < 0xFE00 or >= 0xFE70 and < 0xFF00 => Script.Arabic,
        >= 0x2E80 and < 0xE000 or >= 0xF900 and < 0xFB00 or >= 0xFF00 and < 0xFFF0 or >= 0x20000 => Script.Chinese,
        _ => Script.Latin,
    };

    private static Lazy<FontFace> Font(string family, int weight = Regular, float scale = 1) => new(() =>
    {
        var style = new SKFontStyle(weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        var typeface = SKFontManager.Default.MatchFamily(family, style);
        if (typeface is null)
            Log.Warning($"The font \"{family}\" is not installed: another takes its place");
        return new FontFace(typeface ?? SKFontManager.Default.MatchFamily(null, style) ?? SKTypeface.Default, scale);
    });
}

/// <summary>One font file, ready for shaping and drawing. Lengths are shares of the font size.</summary>
internal sealed class FontFace
{
    private readonly HarfBuzzSharp.Font shaper;

    public FontFace(SKTypeface typeface, float scale = 1)
    {
        using var cost = FrameCost.Of("font", typeface.FamilyName);
        (Typeface, Scale) = (typeface, scale);
        using var blob = typeface.OpenStream(out var index).ToHarfBuzzBlob();
        using var face = new HarfBuzzSharp.Face(blob, index);
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetFunctionsOpenType();
        Unit = scale / face.UnitsPerEm;
        shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        using var font = new SKFont(typeface, 1000) { Hinting = SKFontHinting.None };
        CapHeight = font.Metrics.CapHeight / 1000;
        Space = font.GetGlyph(' ');
    }

    public SKTypeface Typeface { get; }

    /// <summary>How much larger its letters are drawn than the font size says.</summary>
    public float Scale { get; }

    public float Unit { get; }

    public float CapHeight { get; }

    /// <summary>The glyph of a blank.</summary>
    public ushort Space { get; }

    public bool Has(int character) => shaper.TryGetNominalGlyph((uint)character, out _);

    public void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer);
}
