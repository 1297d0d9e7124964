using System.Numerics;

namespace Harbour.Engine;

/// <summary>One side of a widget, tied to a share of another object's size and an offset.</summary>
[Content]
public sealed class AnchorSide
{
    public SceneObject? target;
    public float share;
    public float offset;
}

/// <summary>When an anchor is worked out.</summary>
public enum AnchorUpdate { Start, Always, Call }

/// <summary>
/// Lets sides of the widget on its object follow other objects. Two opposite sides stretch the widget, one alone moves it.
/// Shares run from left to right and from bottom to top. Without a widget the sides are those of what a panel shows.
/// </summary>
public sealed class Anchor : Component
{
    [Content] public AnchorSide? Left { get; set; }

    [Content] public AnchorSide? Right { get; set; }

    [Content] public AnchorSide? Bottom { get; set; }

    [Content] public AnchorSide? Top { get; set; }

    [Content] public AnchorUpdate Update { get; set; }

    /// <summary>Works out place and size now.</summary>
    public void Follow()
    {
        if (Object.Parent == null)
            return;
        var space = Object.Parent;
        var (left, right) = (At(Left, space, across: true), At(Right, space, across: true));
        var (bottom, top) = (At(Bottom, space, across: false), At(Top, space, across: false));
        if (GetComponent<Widget>() is not { } widget)
        {
            if (GetComponent<Panel>() is { } panel)
                panel.Region = Between(panel, left, right, bottom, top);
            return;
        }

        widget.Resize(left is null || right is null ? widget.Width : right.Value - left.Value,
            bottom is null || top is null ? widget.Height : top.Value - bottom.Value);

        var start = widget.LocalStart;
        var place = Object.LocalPosition;
        place.X = left - start.X ?? right - widget.Width - start.X ?? place.X;
        place.Y = bottom - start.Y ?? top - widget.Height - start.Y ?? place.Y;
        Object.LocalPosition = place;
    }

    protected internal override void OnStarted()
    {
        if (Update != AnchorUpdate.Call)
            Follow();
    }

    protected internal override void OnLateFrame()
    {
        if (Update == AnchorUpdate.Always)
            Follow();
    }

    /// <summary>What a panel shows once its sides have moved. It may have been scrolled meanwhile.</summary>
    private Vector4 Between(Panel panel, float? left, float? right, float? bottom, float? top)
    {
        var moved = new Vector2(Object.LocalPosition.X, Object.LocalPosition.Y) + panel.ClipOffset;
        var region = panel.Region;
        var (from, to) = (left - moved.X ?? region.X - region.Z / 2, right - moved.X ?? region.X + region.Z / 2);
        var (low, high) = (bottom - moved.Y ?? region.Y - region.W / 2, top - moved.Y ?? region.Y + region.W / 2);
        return new Vector4((from + to) / 2, (low + high) / 2, to - from, high - low);
    }

    private static float? At(AnchorSide? side, SceneObject space, bool across)
    {
        if (side?.target.Alive() is not { } target)
            return null;
        var (start, size) = Box(target);
        var (from, to) = (space.ToLocal(target.ToWorld(new Vector3(start, 0))),
            space.ToLocal(target.ToWorld(new Vector3(start + size, 0))));

        // In a mirrored panel the left side of what stands outside it lies to the right.
        var (near, far) = across ? (Math.Min(from.X, to.X), Math.Max(from.X, to.X)) : (from.Y, to.Y);
        return near + (far - near) * side.share + side.offset;
    }

    private static (Vector2 Start, Vector2 Size) Box(SceneObject target)
    {
        if (target.GetComponent<Widget>() is { } widget)
            return (widget.LocalStart, new Vector2(widget.Width, widget.Height));
        if (target.GetComponent<Panel>() is not { } panel)
            return default;
        var size = new Vector2(panel.Region.Z, panel.Region.W);
        return (new Vector2(panel.Region.X, panel.Region.Y) + panel.ClipOffset - size / 2, size);
    }
}
