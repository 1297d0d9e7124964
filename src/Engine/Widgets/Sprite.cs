namespace Harbour.Engine;

/// <summary>How a sprite covers its widget. The numbers are stored in templates.</summary>
public enum SpriteKind { Plain, Sliced, Tiled, Filled, Round = 5 }

/// <summary>From where a filled sprite grows.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Radial }

/// <summary>A picture out of an atlas. Atlas and name may be set in either order; an unknown name draws nothing.</summary>
public partial class Sprite : Widget
{
    [Content]
    public Atlas? Atlas { get; set; }

    [Content]
    public string SpriteName { get; set; } = "";

    [Content]
    public SpriteKind Kind { get; set; }

    /// <summary>Shown share of a filled sprite, 0 to 1.</summary>
    [Content]
    public float Fill { get; set; } = 1;

    [Content]
    public FillFrom From { get; set; }

    [Content]
    public bool Invert { get; set; }

    [Content]
    public bool FlipX { get; set; }

    [Content]
    public bool FlipY { get; set; }

    /// <summary>Drawn in greys: locked or used up.</summary>
    [Content]
    public bool Grey { get; set; }
}

/// <summary>Any texture on the screen: a portrait, a camera's picture, the last frame.</summary>
public partial class Picture : Widget
{
    [Content]
    public Texture? Texture { get; set; }

    [Content]
    public bool Grey { get; set; }
}
