using System.Text;

namespace Harbour.Engine;

/// <summary>How a stretch of text differs from its label.</summary>
internal readonly record struct TextStyle(Colour? Colour, bool IsBold, bool IsItalic, bool IsUnderlined);

/// <summary>
/// Reads the marks in a label's text: "[RRGGBB]" and "[RRGGBBAA]", "[-]" back to the colour before, "[b]", "[i]", "[u]" and
/// their ends "[/b]". Any other bracket prints as it stands.
/// </summary>
internal sealed class MarkUp
{
    /// <summary>Takes no room and keeps a bracket from being a mark.</summary>
    private const char Joiner = '\u2060';

    private readonly StringBuilder plain = new();
    private readonly Stack<Colour> colours = new();

    /// <summary>The text without its marks.</summary>
    public string Text { get; private set; } = "";

    /// <summary>For each character of the plain text, and its end: where it stood in the raw one.</summary>
    public List<int> Places { get; } = [];

    /// <summary>For each character of the plain text: its style, as a place in <see cref="Styles"/>.</summary>
    public List<byte> StyleOf { get; } = [];

    public List<TextStyle> Styles { get; } = [];

    /// <summary>Makes a text print as it stands, whatever the player typed.</summary>
    public static string Escape(string text)
    {
        var escaped = text.Replace("[", "[" + Joiner);
        return MarkAt($"[{text}]", 0) > 0 ? Joiner + escaped : escaped;
    }

    public void Read(string raw)
    {
        plain.Clear();
        colours.Clear();
        Places.Clear();
        StyleOf.Clear();
        Styles.Clear();
        Styles.Add(default);
        var now = default(TextStyle);
        byte style = 0;
        for (var i = 0; i < raw.Length; i++)
        {
            if (raw[i] is Joiner or '\r')
                continue;
            if (raw[i] == '[' && MarkAt(raw, i) is var length and > 0)
            {
                now = Apply(now, raw.AsSpan(i + 1, length - 2));
                style = NumberOf(now);
                i += length - 1;
                continue;
            }

            plain.Append(raw[i]);
            Places.Add(i);
            StyleOf.Add(style);
        }

        Places.Add(raw.Length);
        Text = plain.Length == raw.Length ? raw : plain.ToString();
    }

    /// <summary>Length of the mark that begins here, or 0.</summary>
    private static int MarkAt(string text, int start)
    {
        var end = text.AsSpan(start, Math.Min(10, text.Length - start)).IndexOf(']');
        if (end < 2)
            return 0;
        var inside = text.AsSpan(start + 1, end - 1);
        var isMark = inside is "-" or "b" or "i" or "u" or "/b" or "/i" or "/u"
            || (inside.Length is 6 or 8 && inside.IndexOfAnyExcept("0123456789abcdefABCDEF") < 0);
        return isMark ? end + 1 : 0;
    }

    private TextStyle Apply(TextStyle now, ReadOnlySpan<char> mark)
    {
        switch (mark)
        {
            case "-":
                colours.TryPop(out _);
                return now with { Colour = colours.TryPeek(out var before) ? before : null };
            case "b" or "/b":
                return now with { IsBold = mark.Length == 1 };
            case "i" or "/i":
                return now with { IsItalic = mark.Length == 1 };
            case "u" or "/u":
                return now with { IsUnderlined = mark.Length == 1 };
            default:
                Colour.TryParse(mark, out var colour);
                colour = Label.Tone?.Invoke(colour) ?? colour;
                colours.Push(colour);
                return now with { Colour = colour };
        }
    }

    private byte NumberOf(TextStyle style)
    {
        var known = Styles.IndexOf(style);
        if (known >= 0)
            return (byte)known;

        // More than any text needs; the rest keeps the last one.
        if (Styles.Count > byte.MaxValue)
            return byte.MaxValue;
        Styles.Add(style);
        return (byte)(Styles.Count - 1);
    }
}
