using System.Numerics;
using System.Text;
using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Harbour.Engine;

/// <summary>What decides how a text is set.</summary>
internal record struct TextSettings(Face Face, float Size, float Width, TextAlign Align, int MaxLines, Vector2 Spacing)
{
    /// <summary>Lines keep to the side of the longest one instead of the given width.</summary>
    public bool FitsLines;
}

/// <summary>A letter in its place: from the left end and the baseline of its line.</summary>
internal readonly record struct PlacedGlyph(FontFace Font, ushort Id, float X, float Y, byte Style, int Line, float Advance);

/// <summary>A line of a text that was set.</summary>
internal readonly record struct TextLine(int FirstGlyph, int GlyphCount, float Width);

/// <summary>A character's left edge and the middle of its line.</summary>
public readonly record struct CharacterPosition(int Index, Vector2 Position);

/// <summary>Sets a text: fonts, joined and reordered letters, line breaks and alignment.</summary>
internal sealed class TextLayout
{
    private const float LineShare = 1.45f;

    /// <summary>These may not begin a line, and those not end one.</summary>
    private const string NeverFirst = "，。、；：？！）】」』》”’…·,.;:?!)]}%";
    private const string NeverLast = "（【「『《“‘([{第";
    private const string Brackets = "（）()";
    private const int MostInBrackets = 4;
    private const int FewSigns = 4;

    [ThreadStatic] private static Buffer? buffer;

    private readonly MarkUp marks = new();
    private readonly List<Shaped> shaped = [];
    private readonly List<PlacedGlyph> glyphs = [];
    private readonly List<TextLine> lines = [];
    private readonly List<(int Place, int Line, float X)> characters = [];
    private byte[] levels = [];

    /// <summary>One glyph in reading order, before lines are broken.</summary>
    private readonly record struct Shaped(
        FontFace Font, ushort Id, int Character, float Advance, Vector2 Shift, byte Style, byte Level);

    public IReadOnlyList<PlacedGlyph> Glyphs => glyphs;

    public IReadOnlyList<TextLine> Lines => lines;

    public IReadOnlyList<TextStyle> Styles => marks.Styles;

    public TextSettings Settings { get; private set; }

    public float LineHeight { get; private set; }

    /// <summary>From one line to the next.</summary>
    public float LineStep => LineHeight + Settings.Spacing.Y;

    /// <summary>From a line's upper edge to where its letters stand.</summary>
    public float Baseline { get; private set; }

    /// <summary>Width of the longest line and height of all, in whole units.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>False when lines had to be left out.</summary>
    public bool IsWhole { get; private set; }

    public static float LineHeightOf(float size) => MathF.Round(size * LineShare);

    public void Set(string raw, TextSettings settings)
    {
        // Without a width there is nothing to wrap at.
        Settings = settings.Width > 0 ? settings : settings with { Width = float.PositiveInfinity };
        LineHeight = LineHeightOf(settings.Size);
        Baseline = (LineHeight + Fonts.Main(settings.Face).CapHeight * settings.Size) / 2;
        marks.Read(raw);
        glyphs.Clear();
        lines.Clear();
        characters.Clear();
        IsWhole = true;
        var text = marks.Text;
        if (levels.Length < text.Length)
            levels = new byte[text.Length + 16];

        for (var start = 0; start <= text.Length && text.Length > 0;)
        {
            var end = text.IndexOf('\n', start);
            if (end < 0)
                end = text.Length;
            SetParagraph(start, end);
            start = end + 1;
        }

        var width = 0f;
        foreach (var line in lines)
            width = Math.Max(width, line.Width);
        var height = lines.Count == 0 ? 0 : lines.Count * LineStep - settings.Spacing.Y;
        Size = new Vector2(MathF.Ceiling(width - 0.01f), height);
        Align();
    }

    /// <summary>
    /// Where each character of the text stands, and its end: from the text's upper left corner to its left edge and the middle of
    /// its line, y downwards. They are counted as in the raw text, or without its marks.
    /// </summary>
    public IEnumerable<CharacterPosition> Characters(bool withMarks = true)
    {
        foreach (var (place, line, x) in characters)
            yield return new CharacterPosition(withMarks ? marks.Places[place] : place,
                new Vector2(x + ShiftOf(line), line * LineStep + LineHeight / 2));
    }

    private void SetParagraph(int start, int end)
    {
        Directions.Find(marks.Text.AsSpan(start, end - start), levels.AsSpan(start, end - start));
        shaped.Clear();
        ShapeRuns(start, end);
        if (shaped.Count == 0)
        {
            AddLine(0, 0, end);
            return;
        }

        for (var first = 0; first < shaped.Count;)
        {
            var next = LineEnd(first);
            if (next - first > FewSigns && IsHalfWord(next) && CanBreakBefore(next - 1))
                next--;
            AddLine(first, next, next < shaped.Count ? null : end);
            first = next;
        }
    }

    /// <summary>
    /// Shapes stretches of one font, direction and weight; the letters around them decide how Arabic joins. Blanks are as wide as
    /// those between the letters before, also behind a colon that comes from another font.
    /// </summary>
    private void ShapeRuns(int start, int end)
    {
        var text = marks.Text;
        FontFace? letters = null;
        for (var from = start; from < end;)
        {
            var font = FontAt(from, letters, out var step);
            var to = from;
            do
            {
                if (!Fonts.IsCommon(text[to]))
                    letters = font;
                to += step;
            }
            while (to < end && levels[to] == levels[from] && marks.StyleOf[to] == marks.StyleOf[from]
                && ReferenceEquals(FontAt(to, letters, out step), font));
            Shape(text, from, to, font);
            from = to;
        }
    }

    private FontFace FontAt(int index, FontFace? before, out int length)
    {
        Rune.DecodeFromUtf16(marks.Text.AsSpan(index), out var rune, out length);
        var isBold = Settings.Face == Face.Text && marks.Styles[marks.StyleOf[index]].IsBold;
        return Fonts.For(rune.Value, isBold ? Face.Strong : Settings.Face, before);
    }

    private void Shape(string text, int from, int to, FontFace font)
    {
        buffer ??= new Buffer();
        buffer.ClearContents();
        buffer.AddUtf16(text.AsSpan(), from, to - from);
        buffer.GuessSegmentProperties();
        var runsLeft = (levels[from] & 1) == 1;
        buffer.Direction = runsLeft ? Direction.RightToLeft : Direction.LeftToRight;
        font.Shape(buffer);

        var info = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var scale = font.Unit * Settings.Size;
        for (var i = 0; i < info.Length; i++)
        {
            var at = runsLeft ? info.Length - 1 - i : i;
            var character = (int)info[at].Cluster;
            var advance = positions[at].XAdvance * scale;
            if (!runsLeft && advance > 0)
                advance += Settings.Spacing.X;
            shaped.Add(new Shaped(font, (ushort)info[at].Codepoint, character, advance,
                new Vector2(positions[at].XOffset, positions[at].YOffset) * scale, marks.StyleOf[character], levels[character]));
        }
    }

    /// <summary>The glyph that begins the next line.</summary>
    private int LineEnd(int first)
    {
        var limit = Settings.Width + 0.01f;
        var width = 0f;
        var lastBreak = first;
        for (var i = first; i < shaped.Count; i++)
        {
            if (i > first && CanBreakBefore(i))
                lastBreak = i;
            width += shaped[i].Advance;
            if (width <= limit || IsBlank(i))
                continue;
            if (lastBreak > first)
                return lastBreak;

            // A word longer than the line is broken where it reaches the edge, never inside a letter.
            var end = Math.Max(i, first + 1);
            while (end < shaped.Count && shaped[end].Character == shaped[end - 1].Character)
                end++;
            return end;
        }

        return shaped.Count;
    }

    /// <summary>
    /// A single Chinese sign left for the last line, or before a blank, as in "信物 x3". Most words have two: it gets the one
    /// before for company.
    /// </summary>
    private bool IsHalfWord(int glyph)
    {
        if (glyph >= shaped.Count || !IsWide(marks.Text[shaped[glyph].Character])
            || !IsWide(marks.Text[shaped[glyph - 1].Character]))
            return false;
        for (var i = glyph + 1; i < shaped.Count && !IsBlank(i); i++)
        {
            if (!NeverFirst.Contains(marks.Text[shaped[i].Character]))
                return false;
        }

        return true;
    }

    private bool IsBlank(int glyph) => marks.Text[shaped[glyph].Character] is ' ' or '\t' or '\u3000';

    private bool CanBreakBefore(int glyph)
    {
        var (at, before) = (marks.Text[shaped[glyph].Character], marks.Text[shaped[glyph - 1].Character]);
        if (shaped[glyph].Character == shaped[glyph - 1].Character || IsBlank(glyph))
            return false;
        if (before is ' ' or '\t' or '\u200B' or '\u3000')
            return !IsUnit(shaped[glyph].Character);
        if (char.IsAsciiDigit(before) && IsWide(at))
            return false; // what is counted, as in "4秒"
        return (IsWide(at) || IsWide(before)) && !NeverFirst.Contains(at) && !NeverLast.Contains(before)
            && !IsInShortBrackets(shaped[glyph].Character);
    }

    /// <summary>A word or two in brackets, as in "（精英）", stay together.</summary>
    private bool IsInShortBrackets(int at)
    {
        var from = Math.Max(0, at - MostInBrackets);
        var before = marks.Text.AsSpan(from, at - from);
        var after = marks.Text.AsSpan(at, Math.Min(MostInBrackets + 1, marks.Text.Length - at));
        var (open, close) = (before.LastIndexOfAny(Brackets), after.IndexOfAny(Brackets));
        return open >= 0 && close >= 0 && before[open] is '（' or '(' && after[close] is '）' or ')'
            && before.Length - open + close <= MostInBrackets + 1;
    }

    /// <summary>A single letter behind a number, as in "4 s", stays with it.</summary>
    private bool IsUnit(int at) =>
        at > 1 && char.IsDigit(marks.Text[at - 2]) && char.IsLetter(marks.Text[at]) && !IsWide(marks.Text[at])
        && (at + 1 == marks.Text.Length || !char.IsLetterOrDigit(marks.Text[at + 1]));

    private static bool IsWide(char c) => c is >= '\u2E80' and < '\uA000' or >= '\uFF00' and < '\uFFF0';

    /// <summary>Puts the glyphs of a line in the order in which they are seen.</summary>
    private void AddLine(int first, int end, int? paragraphEnd)
    {
        if (Settings.MaxLines > 0 && lines.Count >= Settings.MaxLines)
        {
            IsWhole = false;
            return;
        }

        // Blanks at the end hang over the edge.
        var last = end;
        while (last > first && IsBlank(last - 1))
            last--;
        Span<int> order = end - first <= 512 ? stackalloc int[end - first] : new int[end - first];
        for (var i = 0; i < order.Length; i++)
            order[i] = first + i;
        Reorder(order[..(last - first)]);

        var (x, width, line, firstGlyph) = (0f, 0f, lines.Count, glyphs.Count);
        for (var i = 0; i < order.Length; i++)
        {
            var glyph = shaped[order[i]];
            var isFirstOfCharacter = order[i] == 0 || shaped[order[i] - 1].Character != glyph.Character;
            if (isFirstOfCharacter)
                characters.Add((glyph.Character, line, x));
            if (i < last - first)
            {
                var (left, down) = (x + glyph.Shift.X, -glyph.Shift.Y);
                glyphs.Add(new PlacedGlyph(glyph.Font, glyph.Id, left, down, glyph.Style, line, glyph.Advance));
                width = x + glyph.Advance;
            }

            x += glyph.Advance;
        }

        if (paragraphEnd is { } lastCharacter)
            characters.Add((lastCharacter, line, x));
        if (width > 0)
            width = Math.Max(0, width - Settings.Spacing.X);
        lines.Add(new TextLine(firstGlyph, glyphs.Count - firstGlyph, width));
    }

    /// <summary>From the highest level down, each stretch of at least that level is turned around.</summary>
    private void Reorder(Span<int> order)
    {
        byte highest = 0;
        foreach (var glyph in order)
            highest = Math.Max(highest, shaped[glyph].Level);
        for (var level = highest; level > 0; level--)
        {
            for (var i = 0; i < order.Length; i++)
            {
                var start = i;
                while (i < order.Length && shaped[order[i]].Level >= level)
                    i++;
                if (i > start)
                    order[start..i].Reverse();
            }
        }
    }

    /// <summary>Moves the lines to their side of the given width, or of the longest line.</summary>
    private void Align()
    {
        if (Settings.Align == TextAlign.Justified)
            Justify();
        for (var i = 0; i < glyphs.Count; i++)
        {
            var shift = ShiftOf(glyphs[i].Line);
            if (shift != 0)
                glyphs[i] = glyphs[i] with { X = glyphs[i].X + shift };
        }
    }

    /// <summary>Lines at the left that run from the right at least begin below each other.</summary>
    private float ShiftOf(int line)
    {
        var room = (float.IsFinite(Settings.Width) && !Settings.FitsLines ? Settings.Width : Size.X) - lines[line].Width;
        return Settings.Align switch
        {
            TextAlign.Centre => room / 2,
            TextAlign.Right => room,
            TextAlign.Justified when Directions.RunsLeft(marks.Text) => room,
            TextAlign.Left when lines.Count > 1 && Directions.RunsLeft(marks.Text) => Size.X - lines[line].Width,
            _ => 0,
        };
    }

    /// <summary>Widens the blanks of all lines but the last.</summary>
    private void Justify()
    {
        if (!float.IsFinite(Settings.Width))
            return;
        for (var l = 0; l < lines.Count - 1; l++)
        {
            var line = lines[l];
            var blanks = 0;
            for (var i = line.FirstGlyph; i < line.FirstGlyph + line.GlyphCount; i++)
                blanks += IsSpace(glyphs[i]) ? 1 : 0;
            if (blanks == 0 || line.Width < Settings.Width * 0.6f)
                continue;
            var (more, shift) = ((Settings.Width - line.Width) / blanks, 0f);
            for (var i = line.FirstGlyph; i < line.FirstGlyph + line.GlyphCount; i++)
            {
                glyphs[i] = glyphs[i] with { X = glyphs[i].X + shift };
                shift += IsSpace(glyphs[i]) ? more : 0;
            }

            lines[l] = line with { Width = Settings.Width };
        }
    }

    private static bool IsSpace(PlacedGlyph glyph) => glyph.Id == glyph.Font.Space;
}
