using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where an object on the screen takes touches: a box about its position, on and off apart from the look.</summary>
public sealed class HitArea : Component
{
    [Content]
    public Vector2 Centre { get; set; }

    [Content]
    public Vector2 Size { get; set; }

    /// <summary>
    /// Takes the size of the widget on the same object, and so much more on all sides; else the window of a clipping panel.
    /// </summary>
    [Content]
    public bool FitsWidget { get; set; } = true;

    [Content]
    public float Grow { get; set; }

    /// <summary>Among the hit areas of a panel the highest takes the touch. Not given: as the widget on the object.</summary>
    [Content]
    public int? Depth { get; set; }

    /// <summary>Place in the world's list; kept so that leaving it costs nothing.</summary>
    private int slot;

    internal int EffectiveDepth => Depth ?? Object.GetComponent<Widget>()?.Depth ?? int.MinValue;

    /// <summary>Fixes the box to what it covers now, or to a size of the caller's.</summary>
    public void Resize(Vector2 size, Vector2 centre = default) => (Size, Centre, FitsWidget) = (size, centre, false);

    /// <summary>The box in the object's own space: lower left corner and size.</summary>
    public (Vector2 Start, Vector2 Size) Box()
    {
        if (FitsWidget && Object.GetComponent<Widget>() is { } widget)
            return (widget.LocalStart - new Vector2(Grow), new Vector2(widget.Width, widget.Height) + new Vector2(2 * Grow));
        if (!FitsWidget || Object.GetComponent<Panel>() is not { Clips: true } panel)
            return (Centre - Size / 2, Size);
        var window = panel.FinalRegion;
        return (new Vector2(window.X - window.Z / 2, window.Y - window.W / 2), new Vector2(window.Z, window.W));
    }

    protected internal override void OnEnabled()
    {
        var all = World.Current.HitAreas;
        slot = all.Count;
        all.Add(this);
    }

    protected internal override void OnDisabled()
    {
        var all = World.Current.HitAreas;
        var last = all[^1];
        (all[slot], last.slot) = (last, slot);
        all.RemoveAt(all.Count - 1);
    }

    /// <summary>Whether a point of the screen lies on the box, under any turn and scale.</summary>
    public bool Contains(Vector2 point)
    {
        var (start, size) = Box();
        return ScreenSpace.IsInside(point, Object, start, size);
    }

    /// <summary>False when the box surely lies beside a part of the screen.</summary>
    internal bool IsNear(Vector2 low, Vector2 high)
    {
        var (start, size) = Box();
        var (from, to) = ScreenSpace.Bounds(Object, start, size);
        return from.X <= high.X + 1 && to.X >= low.X - 1 && from.Y <= high.Y + 1 && to.Y >= low.Y - 1;
    }
}
