using System.Numerics;

namespace Harbour.Engine;

/// <summary>What happens when a text doesn't fit. The numbers are stored in templates.</summary>
public enum Overflow { Shrink, Clamp, Free, Height }

/// <summary>The numbers are stored in templates. Automatic: to the side of the pivot.</summary>
public enum TextAlign { Automatic, Left, Centre, Right, Justified }

/// <summary>The voices of the interface.</summary>
public enum Face { Text, Strong, Title }

/// <summary>
/// A text in any language of the game. Knows "[RRGGBB]", "[-]", "[b]", "[i]", "[u]" and their ends; other brackets print as
/// they stand. Sizes are right in the call that sets the text.
/// </summary>
public partial class Label : Widget
{
    private string text = "";
    private string key = "";
    private Face face;
    private int fontSize = 18;
    private Overflow overflow = Overflow.Height;
    private TextAlign align;
    private int maxLines;
    private float maxWidth;
    private Vector2 spacing;
    private bool hasOutline;
    private Colour outlineColour = Colour.FromBytes(0x0A, 0x10, 0x30);
    private Vector2 outlineDistance;
    private bool hasGradient;
    private Colour gradientTop = Colour.White;
    private Colour gradientBottom = Colour.White;
    private float shown = float.PositiveInfinity;

    [Content]
    public virtual string Text
    {
        get => text;
        set => SetText(ref text, value ?? "");
    }

    /// <summary>Key of the text that this label shows, in the language in use. The game says how keys are looked up.</summary>
    [Content]
    public string Key
    {
        get => key;
        set
        {
            key = value ?? "";
            Translate();
        }
    }

    /// <summary>Finds the text of a key in the language in use; null keeps what the label says.</summary>
    public static Func<string, string?>? Lookup { get; set; }

    /// <summary>The colour that a colour mark stands for; unset, marks are taken at their word.</summary>
    public static Func<Colour, Colour>? Tone { get; set; }

    /// <summary>The language in use puts two marks on one letter, as Vietnamese does. Set it before the first text.</summary>
    public static bool StacksMarks { get; set; }

    /// <summary>Chinese signs look as in Taiwan and Hong Kong.</summary>
    public static bool IsTraditional { get; set; }

    [Content]
    public Face Face
    {
        get => face;
        set => SetText(ref face, value);
    }

    [Content]
    public int FontSize
    {
        get => fontSize;
        set => SetText(ref fontSize, Math.Clamp(value, 1, 512));
    }

    [Content]
    public Overflow Overflow
    {
        get => overflow;
        set => SetText(ref overflow, value);
    }

    [Content]
    public TextAlign Align
    {
        get => align;
        set => SetText(ref align, value);
    }

    /// <summary>At most so many lines; 0 for any number.</summary>
    [Content]
    public int MaxLines
    {
        get => maxLines;
        set => SetText(ref maxLines, value);
    }

    /// <summary>A text that resizes freely wraps where it reaches this width; 0 for never.</summary>
    [Content]
    public float MaxWidth
    {
        get => maxWidth;
        set => SetText(ref maxWidth, value);
    }

    /// <summary>More room between letters and between lines, also negative.</summary>
    [Content]
    public Vector2 Spacing
    {
        get => spacing;
        set => SetText(ref spacing, value);
    }

    [Content]
    public bool HasOutline
    {
        get => hasOutline;
        set => Set(ref hasOutline, value);
    }

    [Content]
    public Colour OutlineColour
    {
        get => outlineColour;
        set => Set(ref outlineColour, value);
    }

    /// <summary>How far the outline reaches; never less than suits the font size.</summary>
    [Content]
    public Vector2 OutlineDistance
    {
        get => outlineDistance;
        set => Set(ref outlineDistance, value);
    }

    /// <summary>From the upper colour to the lower one, instead of the plain colour.</summary>
    [Content]
    public bool HasGradient
    {
        get => hasGradient;
        set => Set(ref hasGradient, value);
    }

    [Content]
    public Colour GradientTop
    {
        get => gradientTop;
        set => Set(ref gradientTop, value);
    }

    [Content]
    public Colour GradientBottom
    {
        get => gradientBottom;
        set => Set(ref gradientBottom, value);
    }

    public override bool KeepsSides => true;

    /// <summary>
    /// How many letters are there while the text appears, in the order in which one reads; the last ones are faint.
    /// </summary>
    public float Shown
    {
        get => shown;
        set => Set(ref shown, value);
    }

    /// <summary>What <see cref="Shown"/> must reach for the whole text.</summary>
    public float FullyShown => Layout().Glyphs.Count + LettersArriving;

    /// <summary>The size that a text takes in lines no longer than <paramref name="room"/>; 0 for any length.</summary>
    public static Vector2 Measure(string text, Face face, float fontSize, float room = 0)
    {
        var layout = new TextLayout();
        layout.Set(text, new TextSettings(face, fontSize, room > 0 ? room : float.MaxValue, TextAlign.Left, 0, Vector2.Zero));
        return layout.Size;
    }

    /// <summary>Shows the text of the key anew: the language changed.</summary>
    public void Translate()
    {
        if (key.Length > 0 && Lookup?.Invoke(key) is { } found)
            Text = found;
    }

    /// <summary>What is printed of a text: without its marks.</summary>
    public static string Printed(string text)
    {
        var marks = new MarkUp();
        marks.Read(text);
        return marks.Text;
    }

    /// <summary>Makes a text that a player typed print as it stands, marks and all.</summary>
    public static string Escape(string typed) => MarkUp.Escape(typed);
}
