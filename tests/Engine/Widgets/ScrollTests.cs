/*
 * Checks ScrollView and its companions (bar, centring, forwarder, wrapping list) with a simulated
 * pointer. The constructor makes the host, then the UI root, then one object holding both panel
 * and view. Scrolling moves that object, and ClipOffset moves the opposite way, so the window
 * stays put on the screen. Tests fill the view with AddRows or MakeWrap, play input through Drag
 * or Move, and compare Y with values worked out from rows of 80 and a window of 400.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>A list of rows, 80 high each, in a window of 300 x 400 in the middle of the screen.</summary>
public sealed class ScrollTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly SceneObject root;
    private readonly Panel panel;
    private readonly ScrollView view;
    private int clicks;

    public ScrollTests()
    {
        host = new Host(null, hands, new TouchRouter());
        root = UiRoot.Make().Object;
        var list = new SceneObject("List", root);
        panel = list.AddComponent<Panel>();
        (panel.Clip, panel.Depth, panel.Region, panel.Softness) = (Clip.Soft, 1, new Vector4(0, 0, 300, 400), Vector2.Zero);
        view = list.AddComponent<ScrollView>();
        view.movement = ScrollView.Movement.Vertical;
    }

    /// <summary>
    /// How far the content has moved up: 0 shows the first row at the top, and larger values bring
    /// in later rows.
    /// </summary>
    private float Y => view.Object.LocalPosition.Y;

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_drag_on_a_row_scrolls_glides_on_and_ends_in_no_click()
    {
        AddRows(20);
        Drag(0, 30, 60, 90, 120);
        var released = Y;
        Assert.InRange(released, 90, 120);
        host.Run(2);
        Assert.True(Y > released + 50, $"{Y} after {released}");
        Assert.Equal(-Y, panel.ClipOffset.Y, 2);
        Assert.Equal(0, clicks);
        // A movement of 3 is too short to count as a drag, so the row is clicked.
        Drag(0, 3);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_drag_that_comes_back_to_its_row_is_no_click()
    {
        AddRows(20);
        // Press and release meet at the same point, yet the way in between must already have ruled
        // out a click.
        Drag(0, 40, 40, 0);
        Assert.Equal(0, clicks);
    }

    /// <summary>
    /// Twenty rows are 1600 high, so the far end is 1600 - 400 = 1200. Three rows are 240 high and
    /// fit, which leaves 0 as the place of rest.
    /// </summary>
    [Theory]
    [InlineData(20, 1, 1200)]
    [InlineData(20, -1, 0)]
    [InlineData(3, 1, 0)]
    public void However_hard_the_fling_the_list_comes_to_rest_at_its_end(int rows, int way, float end)
    {
        AddRows(rows);
        var stops = 0;
        view.onStoppedMoving = () => stops++;
        for (var i = 0; i < 10; i++)
            Drag(0, way * 60, way * 120, way * 180);
        Assert.True(host.RunUntil(() => stops > 0, 5));
        Assert.Equal(end, Y);
    }

    [Fact]
    public void The_wheel_scrolls_also_between_the_rows_and_turns_at_once()
    {
        AddRows(20, height: 40);
        // This is 140 above the window's middle, where the first row (180 down to 140) ends and
        // the gap below it begins.
        hands.MovePointer(new(640, 360 + 200 - 60));
        hands.Turn(-2);
        host.Run(0.1f);
        var first = Y;
        Assert.True(first > 10);
        hands.Turn(1);
        host.Run(2);
        // The turn back must take effect at once; leftover speed from the first turn would carry
        // the list past this bound.
        Assert.InRange(Y, 0, first + 60);
        // The window spans 490 to 790 in X, so the wheel turns outside it here and must move
        // nothing.
        hands.MovePointer(new(900, 360));
        hands.Turn(-2);
        host.Run(1);
        Assert.InRange(Y, 0, first + 60);
    }

    /// <summary>
    /// The room to scroll is the content's height less 400: 1200 for twenty rows, -240 for two. The
    /// top pivot takes none of it, the middle one half and the bottom one all.
    /// </summary>
    [Theory]
    [InlineData(Pivot.TopLeft, 20, 0)]
    [InlineData(Pivot.Left, 20, 600)]
    [InlineData(Pivot.BottomLeft, 20, 1200)]
    [InlineData(Pivot.TopLeft, 2, 0)]
    [InlineData(Pivot.BottomLeft, 2, -240)]
    public void A_reset_aligns_the_content_by_its_pivot(Pivot pivot, int rows, float expected)
    {
        AddRows(rows);
        // Moves the list off its place first, so that the reset has something to undo.
        view.MoveRelative(new Vector3(0, 77, 0));
        view.contentPivot = pivot;
        view.ResetPosition();
        Assert.Equal((expected, -expected), (Y, panel.ClipOffset.Y));

        // Where a reset put it, content that fits comes to rest again.
        Drag(0, 20, 40, 40);
        host.Run(3);
        if (rows == 2)
            Assert.Equal(expected, Y);
    }

    [Fact]
    public void A_list_that_rests_while_everything_fits_moves_once_it_is_too_long()
    {
        view.disableDragIfFits = true;
        AddRows(4);
        Drag(0, 50, 100);
        Assert.Equal(0, Y);
        // The new rows follow the four already there: fourteen rows are 1120 high and no longer
        // fit.
        AddRows(10);
        Drag(0, 50, 100);
        Assert.True(Y > 40);
    }

    [Fact]
    public void Bar_and_list_follow_each_other()
    {
        AddRows(20);
        var bar = MakeBar();
        host.Run(0.5f);
        // The bar's size is the share in view, 400 / 1600.
        Assert.Equal((0f, 0.25f, 1f), (bar.Value, bar.BarSize, bar.Alpha));
        view.MoveRelative(new Vector3(0, 600, 0));
        Assert.Equal(0.5f, bar.Value, 3);
        // The thumb is a quarter of the 400 long track, and at half way its middle is the track's
        // middle.
        Assert.Equal((100f, 0f), (bar.Fore!.Height, bar.Fore.Object.LocalPosition.Y));

        // Taken 20 above its middle, the bar moves with the pointer.
        Move(new(840, 380), new(840, 380 - 75));
        // The thumb has 400 - 100 = 300 to travel, so 75 down adds 0.25, and 0.75 * 1200 = 900.
        // Had the thumb jumped to centre on the pointer, the 20 between them would spoil this.
        Assert.Equal((0.75f, 900), (bar.Value, Y));
        view.bounds = new Bounds2(Vector2.Zero, new Vector2(300, 100));
        host.Run(0.5f);
        Assert.Equal(0, bar.Alpha);
    }

    [Fact]
    public void A_view_comes_to_rest_on_the_nearest_child()
    {
        AddRows(20);
        var centre = view.Object.AddComponent<CentreOnChild>();
        SceneObject? told = null;
        centre.Centred = row => told = row;
        centre.CentreOn(view.Object.GetChild(5), tell: false);
        host.Run(2);
        // Row 5 lies at 160 - 5 * 80 = -240, so moving up by 240 centres it.
        Assert.Equal((240f, null), (Y, told));
        // Leaves the list near 305, closer to row 6 at 320 than to row 5 at 240.
        Drag(0, 20, 40, 65);
        host.Run(2);
        Assert.Equal((view.Object.GetChild(6), 320f), (told, Y));
    }

    [Fact]
    public void A_forwarder_scrolls_another_view_and_switched_off_none()
    {
        AddRows(20);
        var forwarder = AddRow(root, 0).AddComponent<DragForwarder>();
        forwarder.Object.LocalPosition = new Vector3(400, 0, 0);
        forwarder.scrollView = view;
        Move(new(1040, 360), new(1040, 390), new(1040, 460));
        Assert.True(Y > 50);

        // Brings row 2 back under the middle of the screen, where Drag presses.
        view.ResetPosition();
        var off = view.Object.GetChild(2).AddComponent<DragForwarder>();
        // A disabled forwarder still holds the drag back: it does not fall through to the view
        // around the row.
        off.Enabled = false;
        Drag(0, 50, 100);
        Assert.Equal(0, Y, 2);
    }

    [Fact]
    public void A_strip_that_fits_leaves_the_wheel_to_the_list_around_it()
    {
        AddRows(20);
        var strip = new SceneObject("Strip", view.Object.GetChild(2));
        strip.AddComponent<Panel>().Region = new Vector4(0, 0, 300, 80);
        var inner = strip.AddComponent<ScrollView>();
        var icon = AddRow(strip, 0);
        // The icon is as wide as the strip, so the inner view has nothing to scroll and is passed
        // over.
        Assert.Same(view, ScrollView.Above(icon));
        icon.GetComponent<Widget>()!.Width = 500;
        // Has the content measured anew, so that 500 counts against the strip's 300.
        inner.InvalidateBounds();
        Assert.Same(inner, ScrollView.Above(icon));
        inner.Enabled = false;
        Assert.Same(view, ScrollView.Above(icon));
    }

    [Fact]
    public void In_a_mirrored_interface_the_content_still_follows_the_pointer()
    {
        view.movement = ScrollView.Movement.Horizontal;
        for (var i = 0; i < 9; i++)
            AddRow(view.Object, 0).LocalPosition = new Vector3(i * 300, 0, 0);
        root.LocalAngles = new Vector3(0, 180, 0);
        // Measured on the screen after the turn, because local X now runs the other way: following
        // the pointer to the right lowers it.
        var before = ScreenSpace.FromWorld(view.Object.Position).X;
        Move(new(600, 360), new(620, 360), new(680, 360));
        Assert.InRange(ScreenSpace.FromWorld(view.Object.Position).X, before + 60, before + 90);
    }

    [Fact]
    public void Few_rows_show_ten_thousand_items_at_the_cost_of_a_hundred()
    {
        var wrap = MakeWrap(6, 10_000);
        var shown = new Dictionary<SceneObject, int>();
        var reports = 0;
        // Indices run downwards from 0, hence the minus sign to get the item's number.
        wrap.ShowItem = (row, _, index) => (shown[row], reports) = (-index, reports + 1);
        host.Frame();
        Assert.Equal([0, 1, 2, 3, 4, 5], shown.Values.Order());

        reports = 0;
        // Each step of 81 passes just over one row, so one row is reused and reported per step.
        // After 4050 the first item in view is 4050 / 80, rounded down to 50.
        for (var i = 0; i < 50; i++)
            view.MoveRelative(new Vector3(0, 81, 0));
        Assert.Equal(Enumerable.Range(50, 6), shown.Values.Order());
        Assert.Equal(50, reports);
        Assert.False(view.restrictWithinPanel);

        // However far it jumps, the window is filled.
        view.MoveRelative(new Vector3(0, 600_000 - 10, 0));
        // Y is now 604,040, and divided by 80 that gives item 7550.
        Assert.Equal(Enumerable.Range(7550, 6), shown.Values.Order());
        view.MoveRelative(new Vector3(0, 300_000, 0));
        // This overshoots the end, 799,600, by far; the rows stop at the last six items and the
        // view is restricted again.
        Assert.Equal(Enumerable.Range(9994, 6), shown.Values.Order());
        Assert.True(view.restrictWithinPanel);
        Drag(0, 10, 20);
        Assert.True(host.RunUntil(() => Y == 10_000 * 80 - 400, 5));
    }

    [Fact]
    public void Finding_what_lies_under_the_pointer_costs_no_memory()
    {
        AddRows(2000);
        host.Frame();
        // A first search outside the measurement, so that one-time costs are not counted.
        TouchRouter.Find(new(640, 360));
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            Assert.NotNull(TouchRouter.Find(new(640, 360)));
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        view.Object.GetChild(2).Active = false;
        // Row 2 lies under the middle; switched off, it is skipped and nothing else is there to be
        // found.
        Assert.Null(TouchRouter.Find(new(640, 360)));
    }

    private WrapList MakeWrap(int rows, int items)
    {
        // At 160 the first item touches the window's top. The rows start on one spot, and WrapList
        // spreads them.
        var content = new SceneObject("Rows", view.Object) { LocalPosition = new Vector3(0, 160, 0) };
        for (var i = 0; i < rows; i++)
            AddRow(content, 0);
        // Item numbers 0 to items - 1 are the indices 0 down to 1 - items.
        var wrap = content.AddComponent<WrapList>();
        (wrap.ItemSize, wrap.LowestIndex) = (80, 1 - items);
        return wrap;
    }

    private ScrollBar MakeBar()
    {
        var track = new SceneObject("Bar", root) { LocalPosition = new Vector3(200, 0, 0) };
        track.AddComponent<Widget>().Resize(8, 400);
        track.AddComponent<HitArea>();
        var bar = track.AddComponent<ScrollBar>();
        (bar.From, bar.Fore) = (FillFrom.Top, new SceneObject("Thumb", track).AddComponent<Widget>());
        (view.verticalScrollBar, view.Enabled) = (bar, false);
        // The bar was handed over while the view was off, so enabling it starts with the bar in
        // place.
        view.Enabled = true;
        return bar;
    }

    private void AddRows(int count, float height = 80)
    {
        // Counting the children lets a second call continue below the first. The step stays 80
        // whatever the height, so lower rows leave gaps.
        for (var i = 0; i < count; i++)
            AddRow(view.Object, 160 - 80 * view.Object.ChildCount, height);
    }

    private SceneObject AddRow(SceneObject parent, float y, float height = 80)
    {
        var row = new SceneObject("Row", parent) { LocalPosition = new Vector3(0, y, 0) };
        row.AddComponent<Widget>().Resize(300, height);
        Notices.Of(row).Click = _ => clicks++;
        return row;
    }

    /// <summary>Presses in the middle of the screen and moves upwards by these distances, frame by frame.</summary>
    private void Drag(params ReadOnlySpan<int> ups)
    {
        // The numbers are heights above the middle, not steps: 0, 40, 40, 0 goes up, waits and
        // returns.
        var points = new Vector2[ups.Length];
        for (var i = 0; i < ups.Length; i++)
            points[i] = new Vector2(640, 360 + ups[i]);
        Move(points);
    }

    private void Move(params ReadOnlySpan<Vector2> points)
    {
        // Needs at least one point. The press shares a frame with the first, the others get one
        // frame each, and the release comes last.
        hands.MovePointer(points[0]);
        hands.Press();
        host.Frame();
        foreach (var point in points[1..])
        {
            hands.MovePointer(point);
            host.Frame();
        }

        hands.Release();
        host.Frame();
    }
}
