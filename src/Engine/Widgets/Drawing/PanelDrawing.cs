using System.Numerics;

namespace Harbour.Engine;

/// <summary>Quads that are drawn in one go.</summary>
public readonly record struct Batch(Texture Texture, int First, int Count, int Queue);

/// <summary>
/// An area outside of which nothing shows. A point of the world times the two rows gives its place in the area, from -1 to
/// 1; Sharpness tells how fast things fade towards the edge.
/// </summary>
public readonly record struct ClipArea(Vector3 Across, Vector3 Up, Vector2 Sharpness)
{
    /// <summary>Cuts nothing.</summary>
    public static readonly ClipArea None = new(Vector3.Zero, Vector3.Zero, Vector2.One);

    private const float HardEdge = 10000;

    /// <summary>The region of a clipping panel, under any turn, scale and mirroring.</summary>
    public static ClipArea Of(Panel panel)
    {
        var (region, matrix) = (panel.FinalRegion, panel.Object.Matrix);
        var half = new Vector2(region.Z, region.W) / 2;
        var across = new Vector2(matrix.M11, matrix.M12) * half.X;
        var up = new Vector2(matrix.M21, matrix.M22) * half.Y;
        var middle = Vector3.Transform(new Vector3(region.X, region.Y, 0), matrix);
        var area = across.X * up.Y - across.Y * up.X;
        if (MathF.Abs(area) < 1e-12f)
            return new ClipArea(new Vector3(0, 0, 2), new Vector3(0, 0, 2), Vector2.One);

        var first = new Vector2(up.Y, -up.X) / area;
        var second = new Vector2(-across.Y, across.X) / area;
        return new ClipArea(
            new Vector3(first, -first.X * middle.X - first.Y * middle.Y),
            new Vector3(second, -second.X * middle.X - second.Y * middle.Y),
            panel.Clip == Clip.Soft
                ? new Vector2(Sharp(half.X, panel.Softness.X), Sharp(half.Y, panel.Softness.Y))
                : new Vector2(HardEdge));

        static float Sharp(float half, float soft) => soft <= 0 ? HardEdge : half / soft;
    }

    /// <summary>How much of a point in the world shows: 0 outside, 1 well inside.</summary>
    public float ShareAt(Vector3 world)
    {
        var point = new Vector3(world.X, world.Y, 1);
        var (x, y) = (1 - MathF.Abs(Vector3.Dot(point, Across)), 1 - MathF.Abs(Vector3.Dot(point, Up)));
        return Math.Clamp(x * Sharpness.X, 0, 1) * Math.Clamp(y * Sharpness.Y, 0, 1);
    }
}

/// <summary>
/// All quads of one panel in its own space, and where and how they go on the screen. Moving, fading or scrolling a panel
/// leaves its quads as they are.
/// </summary>
public sealed class PanelDrawing
{
    /// <summary>A panel is clipped by at most so many areas: its own and those around it.</summary>
    public const int MostClips = 3;

    private readonly BatchBuilder builder = new();
    private List<Widget> members = [];
    private List<Widget> collected = [];
    private readonly List<Widget> sorted = [];
    private bool isStale = true;
    private bool isUnsorted = true;
    private int letters;

    /// <summary>Where it is in this step, and was in the last one.</summary>
    private Matrix4x4? place, last;

    /// <summary>How often it was put together, but for pictures between steps.</summary>
    private int round;
    private int updated = -1;

    /// <summary>Some of it has moved in this step; its quads are on their way there.</summary>
    private bool hasMoved, isBetween;

    internal PanelDrawing(Panel panel) => Panel = panel;

    public Panel Panel { get; }

    public Matrix4x4 Matrix { get; private set; }

    /// <summary>The panel's alpha with that of everything above it.</summary>
    public float Alpha { get; private set; }

    /// <summary>The areas that cut it, its own first.</summary>
    public ClipArea[] Clips { get; } = [ClipArea.None, ClipArea.None, ClipArea.None];

    /// <summary>The panel, or one around it, is turned round.</summary>
    public bool IsMirrored { get; private set; }

    public IReadOnlyList<Batch> Batches => builder.Batches;

    /// <summary>Quads in the order of the batches, in the panel's own space.</summary>
    public ReadOnlySpan<QuadCorner> Corners => builder.Quads.Corners;

    /// <summary>Grows whenever the quads are put together anew.</summary>
    public int Version { get; private set; }

    /// <summary>Order in the tree: it decides between equal depths.</summary>
    internal int Order { get; private set; }

    internal int Depth { get; private set; }

    /// <summary>Nothing of it was destroyed since.</summary>
    internal bool IsWhole => Panel != null && members.TrueForAll(static widget => widget != null);

    /// <summary>The last batch that fills the whole screen and lets nothing shine through, or -1.</summary>
    internal int SolidBatch()
    {
        if (!Panel.Enabled || Alpha < 1 || Clips[0] != ClipArea.None)
            return -1;
        for (var i = Batches.Count - 1; i >= 0; i--)
        {
            var batch = Batches[i];
            for (var quad = batch.First; batch.Texture.IsSolid && quad < batch.First + batch.Count; quad++)
            {
                if (FillsTheScreen(Corners.Slice(quad * 4, 4)))
                    return i;
            }
        }

        return -1;
    }

    /// <summary>Begins a new walk of the tree.</summary>
    internal void BeginMembers(int order)
    {
        Order = order;
        collected.Clear();
    }

    internal void Add(Widget widget, DrawnState? above)
    {
        widget.Drawn.Above = above;
        widget.Drawn.Order = collected.Count;
        collected.Add(widget);
    }

    internal void EndMembers()
    {
        var same = collected.Count == members.Count;
        for (var i = 0; same && i < members.Count; i++)
            same = ReferenceEquals(members[i], collected[i]);
        if (same)
            return;
        (members, collected) = (collected, members);
        (isStale, isUnsorted) = (true, true);
        sorted.Clear();
        sorted.AddRange(members);
    }

    /// <summary>Works out what changed since the last frame, and puts the quads together anew only if something did.</summary>
    internal void Update(PanelDrawing? around, DrawnState? above, int layers, Lettering lettering)
    {
        Matrix = Panel.Object.Matrix;
        if (updated != Time.Frame) // a page has it brought up to date twice
            (last, hasMoved, updated) = (place, false, Time.Frame);
        place = Matrix;
        Depth = Panel.Depth;
        Alpha = Panel.Alpha * (above?.Alpha ?? 1) * (around?.Alpha ?? 1);
        UpdateClips(around);
        var isMirrored = Panel.IsMirrored || around?.IsMirrored == true;
        isStale |= isMirrored != IsMirrored;
        IsMirrored = isMirrored;
        isStale |= letters != lettering.Version;
        var version = Panel.Object.PlaceVersion;
        foreach (var widget in members)
            isStale |= HasChanged(widget, version, layers);
        isStale |= isBetween;
        isBetween = false;
        if (!isStale)
            return;

        (isStale, letters) = (false, lettering.Version);
        if (isUnsorted)
            sorted.Sort(static (a, b) => DrawnState.Compare(a.Drawn, b.Drawn));
        isUnsorted = false;
        round++;
        Assemble(lettering);
        Version++;
    }

    /// <summary>Puts it, and what lies on it, on its way from the last step to this one.</summary>
    internal void Go(float share, Lettering lettering)
    {
        if (place is { } now && last is { } before)
            Matrix = Between.Mix(before, now, share, 1 / ScreenSpace.UnitsPerWorld);
        if (!hasMoved || share == 1 && !isBetween)
            return;
        isBetween = share < 1;
        Assemble(lettering, share);
        Version++;
    }

    /// <summary>Numbers the batches in the order of the whole screen.</summary>
    internal int NumberBatches(int queue)
    {
        Panel.FirstQueue = queue;
        builder.Number(queue);
        Panel.LastQueue = queue + Math.Max(0, builder.Batches.Count - 1) * BatchBuilder.QueueStep;
        return Panel.LastQueue + BatchBuilder.QueueStep;
    }

    /// <summary>
    /// Upright, as pages are, and from edge to edge: the screen reaches from -1 to 1 upwards, and as much further to the sides as
    /// it is wider.
    /// </summary>
    private bool FillsTheScreen(ReadOnlySpan<QuadCorner> quad)
    {
        const float edge = 0.999f, wide = edge * Input.ScreenWidth / Input.ScreenHeight;
        Vector3 low = Vector3.Transform(quad[0].Position, Matrix), high = Vector3.Transform(quad[2].Position, Matrix);
        return quad[0].Colour.A == byte.MaxValue && quad[1].Colour.A == byte.MaxValue && low.X <= -wide && low.Y <= -edge
            && high.X >= wide && high.Y >= edge;
    }

    private void UpdateClips(PanelDrawing? around)
    {
        var count = 0;
        if (Panel.Clips)
            Clips[count++] = ClipArea.Of(Panel);
        for (var i = 0; count < MostClips; i++, count++)
            Clips[count] = around is null || i >= MostClips ? ClipArea.None : around.Clips[i];
    }

    private bool HasChanged(Widget widget, int panelPlace, int layers)
    {
        var drawn = widget.Drawn;
        var alpha = widget.Alpha * (drawn.Above?.Alpha ?? 1);
        var isShown = widget.Enabled && alpha > 0 && (layers >> widget.Object.Layer & 1) != 0;

        // Moving the panel raises both numbers alike: only a move inside the panel changes their difference.
        var place = widget.Object.PlaceVersion - panelPlace;
        var depth = widget.Depth;
        isUnsorted |= depth != drawn.Depth;
        if (alpha == drawn.Alpha && isShown == drawn.IsShown && place == drawn.Place && depth == drawn.Depth
            && widget.LookVersion == drawn.Look && widget.StandsAlone == drawn.Alone)
            return false;
        (drawn.Alpha, drawn.IsShown, drawn.Place, drawn.Depth) = (alpha, isShown, place, depth);
        (drawn.Look, drawn.Alone) = (widget.LookVersion, widget.StandsAlone);
        return true;
    }

    /// <param name="share">How far all is on its way from where it last lay; null for a new step.</param>
    private void Assemble(Lettering lettering, float? share = null)
    {
        builder.Begin();
        Matrix4x4.Invert(Matrix, out var toPanel);
        var isFlat = !float.IsFinite(toPanel.M11) || Matrix.GetDeterminant() == 0;
        foreach (var widget in sorted)
        {
            var drawn = widget.Drawn;
            if (!drawn.IsShown)
                continue;
            var own = widget.Quads(lettering);
            drawn.Look = widget.LookVersion;
            if (own.Count == 0)
                continue;
            if (share is null)
                Place(widget, isFlat ? WayUp(widget) : widget.Object.Matrix * toPanel);
            builder.Add(own, share is not { } part ? drawn.Way : Between.Mix(drawn.LastWay, drawn.Way, part), drawn.Alpha, widget);
        }

        builder.End();
    }

    private void Place(Widget widget, Matrix4x4 way)
    {
        var isTurned = IsMirrored && way.M11 * way.M22 >= way.M12 * way.M21;
        if (isTurned && widget.KeepsSides)
            way = widget.TurnBack() * way;
        var drawn = widget.Drawn;
        (drawn.LastWay, drawn.Way, drawn.Round) = (drawn.Round == round - 1 ? drawn.Way : way, way, round); // who has just come is there at once
        hasMoved |= drawn.LastWay != way;
    }

    /// <summary>From a widget to the panel, step by step: for panels without thickness, which can't be inverted.</summary>
    private Matrix4x4 WayUp(Widget widget)
    {
        var way = Matrix4x4.Identity;
        for (var at = widget.Object; !ReferenceEquals(at, Panel.Object); at = at.Parent!)
        {
            var step = Matrix4x4.CreateScale(at.LocalScale) * Matrix4x4.CreateFromQuaternion(at.LocalRotation);
            step.Translation = at.LocalPosition;
            way *= step;
        }

        return way;
    }
}
