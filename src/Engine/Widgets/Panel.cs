using System.Numerics;

namespace Harbour.Engine;

/// <summary>How a panel treats what sticks out of it. The numbers are stored in templates.</summary>
public enum Clip { None = 0, Hard = 2, Soft = 3, Constrain = 4 }

/// <summary>
/// Draws the widgets below it, up to the next panel, in the order of their depth. Panels with a higher depth draw above
/// others, whatever their nesting.
/// </summary>
public partial class Panel : Component
{
    [Content]
    public int Depth { get; set; }

    /// <summary>Multiplies into everything below.</summary>
    [Content]
    public float Alpha { get; set; } = 1;

    [Content]
    public Clip Clip { get; set; }

    /// <summary>Centre (x, y) and size (z, w) of the clipped region, before its offset.</summary>
    [Content]
    public Vector4 Region { get; set; } = new(0, 0, 1280, 720);

    /// <summary>Moves the region: a scroll view shifts it against its own movement.</summary>
    [Content]
    public Vector2 ClipOffset { get; set; }

    [Content]
    public Vector2 Softness { get; set; } = new(4, 4);
}
