using System.Numerics;

namespace Harbour.Engine;

/// <summary>What happens when a text doesn't fit. The numbers are stored in templates.</summary>
public enum Overflow { Shrink, Clamp, Free, Height }

/// <summary>The numbers are stored in templates.</summary>
public enum TextAlign { Automatic, Left, Centre, Right, Justified }

/// <summary>The voices of the interface.</summary>
public enum Face { Text, Strong, Title }

/// <summary>
/// A text in any language of the game. Knows "[RRGGBB]", "[-]", "[b]", "[i]", "[u]" and their ends; other brackets print as
/// they stand. Sizes are right in the call that sets the text.
/// </summary>
public partial class Label : Widget
{
    [Content]
    public virtual string Text { get; set; } = "";

    [Content]
    public Face Face { get; set; }

    [Content]
    public int FontSize { get; set; } = 18;

    [Content]
    public Overflow Overflow { get; set; } = Overflow.Height;

    [Content]
    public TextAlign Align { get; set; }

    /// <summary>At most so many lines; 0 for any number.</summary>
    [Content]
    public int MaxLines { get; set; }

    [Content]
    public Vector2 Spacing { get; set; }

    [Content]
    public bool HasOutline { get; set; }

    [Content]
    public Colour OutlineColour { get; set; } = Colour.FromBytes(0x0A, 0x10, 0x30);

    [Content]
    public Vector2 OutlineDistance { get; set; } = Vector2.One;

    /// <summary>From the upper colour to the lower one, instead of the plain colour.</summary>
    [Content]
    public bool HasGradient { get; set; }

    [Content]
    public Colour GradientTop { get; set; } = Colour.White;

    [Content]
    public Colour GradientBottom { get; set; } = Colour.White;
}
