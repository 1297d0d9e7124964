namespace Harbour.Engine;

/// <summary>
/// Everything that the interface shows, panel by panel, as quads. Needs no window; when nothing changed, keeping it up to
/// date costs one look at each widget.
/// </summary>
public sealed class DrawList
{
    private const int FirstQueue = 3000;

    private readonly List<Found> found = [];
    private readonly List<PanelDrawing> panels = [];
    private World? world;
    private UiRoot? root;
    private int treeVersion;

    /// <summary>The letters that its texts are made of.</summary>
    public Lettering Lettering { get; } = new();

    /// <summary>Panels in drawing order.</summary>
    public IReadOnlyList<PanelDrawing> Panels => panels;

    /// <summary>
    /// The lowest panel to be seen, and the first of its batches: where a solid picture fills the screen, as behind a page,
    /// nothing below it shows.
    /// </summary>
    public (int Panel, int Batch) Lowest { get; private set; }

    /// <summary>Not even the scene shows.</summary>
    public bool FillsTheScreen { get; private set; }

    /// <summary>Brings the list up to date for a window.</summary>
    internal void Update(Window window) => Update(window.Viewport.Height / UiRoot.CurrentHeight);

    /// <summary>Brings the list up to date for a window with so many pixels to a unit of the design.</summary>
    public void Update(float pixelsPerUnit = 1)
    {
        Lettering.Begin(pixelsPerUnit);
        Collect();
        var camera = root == null ? null : root.Camera;
        var layers = camera == null ? -1 : camera.LayerMask;
        foreach (var panel in found)
            panel.Drawing.Update(panel.Around, panel.Above, layers, Lettering);

        SortPanels();
        var queue = FirstQueue;
        foreach (var panel in panels)
            queue = panel.NumberBatches(queue);
        (FillsTheScreen, Lowest) = (false, default);
        for (var i = panels.Count - 1; i >= 0 && !FillsTheScreen; i--)
        {
            if (panels[i].SolidBatch() is >= 0 and var batch)
                (FillsTheScreen, Lowest) = (true, (i, batch));
        }
    }

    /// <summary>All that was drawn is still there.</summary>
    internal bool IsWhole => ReferenceEquals(world, World.Current) && (treeVersion == world.TreeVersion || panels.TrueForAll(static panel => panel.IsWhole));

    /// <summary>Puts all that moved in this step on its way there. Where a solid picture lies, batches keep their numbers.</summary>
    internal void Go(float share)
    {
        for (var i = 0; i < panels.Count; i++)
        {
            if (!FillsTheScreen || i > Lowest.Panel)
                panels[i].Go(share, Lettering);
        }
    }

    /// <summary>Walks the tree, when something in it changed: which widgets belong to which panel.</summary>
    private void Collect()
    {
        var (now, top) = (World.Current, UiRoot.Current);
        if (ReferenceEquals(world, now) && treeVersion == now.TreeVersion && ReferenceEquals(root, top))
            return;
        (world, root, treeVersion) = (now, top, now.TreeVersion);
        found.Clear();
        panels.Clear();
        if (root != null && root.Object.ActiveInTree)
            Walk(root.Object, null, null);
        foreach (var panel in found)
        {
            panel.Drawing.EndMembers();
            panels.Add(panel.Drawing);
        }
    }

    private void Walk(SceneObject at, PanelDrawing? panel, DrawnState? above)
    {
        for (var i = 0; i < at.Components.Count; i++)
        {
            if (at.Components[i] is not Panel next)
                continue;
            var drawing = next.Drawing ??= new PanelDrawing(next);
            drawing.BeginMembers(found.Count);
            found.Add(new Found(drawing, panel, above));
            (panel, above) = (drawing, null);
            break;
        }

        var own = above;
        for (var i = 0; panel is not null && i < at.Components.Count; i++)
        {
            if (at.Components[i] is not Widget widget)
                continue;
            panel.Add(widget, above);
            own = widget.Drawn;
        }

        for (var i = 0; i < at.ChildCount; i++)
        {
            var child = at.GetChild(i);
            if (child.Active)
                Walk(child, panel, own);
        }
    }

    private void SortPanels()
    {
        for (var i = 1; i < panels.Count; i++)
        {
            if (Compare(panels[i - 1], panels[i]) <= 0)
                continue;
            panels.Sort(Compare);
            return;
        }
    }

    private static int Compare(PanelDrawing a, PanelDrawing b) =>
        a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Order.CompareTo(b.Order);

    private readonly record struct Found(PanelDrawing Drawing, PanelDrawing? Around, DrawnState? Above);
}
