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
    private Vector2 clipOffset;
    private bool isMirrored;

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
    public Vector2 ClipOffset
    {
        get => clipOffset;
        set
        {
            if (clipOffset == value)
                return;
            clipOffset = value;
            ClipMoved?.Invoke(this);
        }
    }

    /// <summary>Width of the faded edges of a soft clip.</summary>
    [Content]
    public Vector2 Softness { get; set; } = new(4, 4);

    /// <summary>
    /// Turned round its upright axis with all that it holds, for languages that read from right to left. Texts stand on the
    /// other side too, but still read, and so do pictures that keep their sides.
    /// </summary>
    public bool IsMirrored
    {
        get => isMirrored;
        set
        {
            if (isMirrored == value)
                return;
            isMirrored = value;
            Object.LocalAngles = new Vector3(0, value ? 180 : 0, 0);
            foreach (var label in Object.GetComponentsBelow<Label>(withInactive: true))
                label.ChangeSide();
        }
    }

    /// <summary>Called whenever the clipped region moves. There is one at a time.</summary>
    public Action<Panel>? ClipMoved { get; set; }

    /// <summary>True when what lies outside the region is not shown.</summary>
    public bool Clips => Clip is Clip.Hard or Clip.Soft;

    /// <summary>The region where it is now: centre and size.</summary>
    public Vector4 FinalRegion => Region + new Vector4(clipOffset, 0, 0);

    /// <summary>Place of the panel's first widgets in the order of all that the screen draws.</summary>
    public int FirstQueue { get; internal set; }

    /// <summary>Place of its last ones.</summary>
    public int LastQueue { get; internal set; }

    /// <summary>What the drawing keeps of this panel.</summary>
    internal PanelDrawing? Drawing { get; set; }

    internal override void Empty() => Drawing = null;

    /// <summary>Whether a point of the screen lies in the region.</summary>
    public bool Contains(Vector2 point)
    {
        var region = FinalRegion;
        var size = new Vector2(region.Z, region.W);
        return ScreenSpace.IsInside(point, Object, new Vector2(region.X, region.Y) - size / 2, size);
    }

    /// <summary>
    /// The shift that brings a box inside the region, soft edges left free. A box larger than the region comes to its upper
    /// left corner's side that it covers.
    /// </summary>
    public Vector2 ConstrainOffset(Vector2 min, Vector2 max)
    {
        var region = FinalRegion;
        var half = new Vector2(region.Z, region.W) / 2 - (Clip == Clip.Soft ? Softness : Vector2.Zero);
        var centre = new Vector2(region.X, region.Y);
        var (low, high) = (centre - half, centre + half);
        return new Vector2(Shift(min.X, max.X, low.X, high.X), Shift(min.Y, max.Y, low.Y, high.Y));

        static float Shift(float min, float max, float low, float high)
        {
            // Content that is larger than the region must cover it; smaller content must lie inside.
            if (max - min > high - low)
                (low, high) = (high - (max - min), low + (max - min));
            if (min < low)
                return low - min;
            return max > high ? high - max : 0;
        }
    }
}
