using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Lays out the children of its object: when asked, once when enabled, and on the frame after a request. Between requests
/// children that code moves stay where they are.
/// </summary>
public abstract class Layout : Component
{
    private bool isDue = true;

    /// <summary>Raised after the children were placed.</summary>
    [NotContent] public Action? Done;

    /// <summary>Hidden children take no place.</summary>
    [Content] public bool SkipsHidden { get; set; } = true;

    /// <summary>Children in the order of their names instead of their order in the tree.</summary>
    [Content] public bool SortsByName { get; set; }

    /// <summary>Lays out on the next frame.</summary>
    public void LayOutLater() => (isDue, Enabled) = (true, true);

    /// <summary>Lays out inside this call, also while disabled.</summary>
    public void LayOut()
    {
        isDue = false;

        // What lies inside takes its final size first: a table leaves room for all lines of the tables in it.
        foreach (var inner in Object.GetComponentsBelow<Layout>())
        {
            if (inner.isDue && inner.Enabled)
                inner.LayOut();
        }

        var children = Object.Children.Where(c => !SkipsHidden || c.Active);
        Place(SortsByName ? [.. children.OrderBy(c => c.Name, StringComparer.Ordinal)] : [.. children]);
        if (Object.GetComponentAbove<ScrollView>() is { } view)
            view.UpdateScrollbars();
        Done?.Invoke();
    }

    protected internal override void OnEnabled() => isDue = true;

    protected internal override void OnGui()
    {
        if (isDue)
            LayOut();
    }

    protected abstract void Place(IReadOnlyList<SceneObject> children);
}

/// <summary>Equal cells, line by line. Horizontal fills lines to the right, vertical fills columns downwards.</summary>
public sealed class Grid : Layout
{
    [Content] public float CellWidth { get; set; } = 80;

    [Content] public float CellHeight { get; set; } = 80;

    /// <summary>Cells a line; 0 for one endless line.</summary>
    [Content] public int Line { get; set; }

    [Content] public bool IsVertical { get; set; }

    /// <summary>Where the cells gather while they don't fill their room.</summary>
    [Content] public Pivot Pivot { get; set; }

    /// <summary>So many cells fit beside and below each other; needed by pivots other than the first.</summary>
    [Content] public Vector2 Room { get; set; }

    protected override void Place(IReadOnlyList<SceneObject> children)
    {
        var line = Line > 0 ? Line : Math.Max(1, children.Count);
        var (cells, lines) = (Math.Min(line, children.Count), (children.Count + line - 1) / line);
        var free = Room == Vector2.Zero ? Vector2.Zero
            : Room - (IsVertical ? new Vector2(lines, cells) : new Vector2(cells, lines));
        var start = free * new Vector2((int)Pivot % 3 / 2f, (int)Pivot / 3 / 2f);
        for (var i = 0; i < children.Count; i++)
        {
            var (along, across) = (i % line, i / line);
            var (x, y) = IsVertical ? (across, along) : (along, across);
            children[i].LocalPosition = new Vector3((start.X + x) * CellWidth, -(start.Y + y) * CellHeight,
                children[i].LocalPosition.Z);
        }
    }
}

/// <summary>
/// Marks what sits on the edge of the thing around it: layouts leave it no room, and nothing moves when it appears.
/// </summary>
public interface IOverhang;

/// <summary>Things of unequal size beside and below each other, each line as high as its highest.</summary>
public sealed class Table : Layout
{
    /// <summary>0: all in one line.</summary>
    [Content] public int Columns { get; set; }

    [Content] public Vector2 Gap { get; set; } = new(8, 8);

    /// <summary>The point of the whole that stays in place, whatever the table holds.</summary>
    [Content] public Pivot Pivot { get; set; }

    protected override void Place(IReadOnlyList<SceneObject> children)
    {
        var columns = Columns > 0 ? Columns : Math.Max(1, children.Count);
        var boxes = children.Select(c => Bounds2.Of(c, Object)).ToArray();
        var widths = new float[columns];
        var heights = new float[(boxes.Length + columns - 1) / columns];
        for (var i = 0; i < boxes.Length; i++)
        {
            widths[i % columns] = Math.Max(widths[i % columns], boxes[i].Size.X);
            heights[i / columns] = Math.Max(heights[i / columns], boxes[i].Size.Y);
        }

        var whole = new Vector2(widths.Sum() + (columns - 1) * Gap.X, heights.Sum() + Math.Max(0, heights.Length - 1) * Gap.Y);
        var start = new Vector2(-(int)Pivot % 3 * 0.5f * whole.X, (int)Pivot / 3 * 0.5f * whole.Y);
        var corner = start;
        for (var i = 0; i < boxes.Length; i++)
        {
            var place = corner - new Vector2(0, (heights[i / columns] - boxes[i].Size.Y) / 2);
            if (!boxes[i].IsEmpty)
                children[i].LocalPosition += new Vector3(place - new Vector2(boxes[i].Min.X, boxes[i].Max.Y), 0);
            corner.X += widths[i % columns] + Gap.X;
            if ((i + 1) % columns == 0)
                corner = new Vector2(start.X, corner.Y - heights[i / columns] - Gap.Y);
        }
    }
}

/// <summary>A rectangle that covers widgets.</summary>
public readonly record struct Bounds2(Vector2 Min, Vector2 Max)
{
    public static readonly Bounds2 Empty = new(new(float.PositiveInfinity), new(float.NegativeInfinity));

    public bool IsEmpty => Min.X > Max.X;

    public Vector2 Size => IsEmpty ? Vector2.Zero : Max - Min;

    public Vector2 Centre => IsEmpty ? Vector2.Zero : (Min + Max) / 2;

    /// <summary>What the widgets of an object and below it cover, in another object's space.</summary>
    public static Bounds2 Of(SceneObject tree, SceneObject space, bool withInactive = false)
    {
        var bounds = Empty;
        Add(tree, space, withInactive, ref bounds);
        return bounds;
    }

    public Bounds2 With(Vector3 point) => new(Vector2.Min(Min, new(point.X, point.Y)), Vector2.Max(Max, new(point.X, point.Y)));

    private static void Add(SceneObject at, SceneObject space, bool withInactive, ref Bounds2 bounds)
    {
        if ((!withInactive && !at.Active) || at.GetComponent<IOverhang>() is not null)
            return;
        for (var i = 0; i < at.Components.Count; i++)
        {
            if (at.Components[i] is not Widget { Enabled: true } widget)
                continue;
            var (start, width, height) = (widget.LocalStart, widget.Width, widget.Height);
            for (var corner = 0; corner < 4; corner++)
            {
                var point = new Vector3(start.X + corner % 2 * width, start.Y + corner / 2 * height, 0);
                bounds = bounds.With(space.ToLocal(at.ToWorld(point)));
            }
        }

        for (var i = 0; i < at.ChildCount; i++)
            Add(at.GetChild(i), space, withInactive, ref bounds);
    }
}
