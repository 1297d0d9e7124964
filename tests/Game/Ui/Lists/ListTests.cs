/*
 * Drives several kinds of list through a simulated screen and checks which rows exist, where they
 * stand and which data they report. Window builds a clipped scroll view, its Add puts a list
 * inside, and RowTemplate or MakeMultList supplies the rows; TestRow and RankRow record what they
 * were handed. The tests then move the view directly or by swipes and let frames pass with
 * Host.Frame or Host.Run, because many lists react only on a later frame or after a delay.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>Lists in a window of 300 x 450 in the middle of the screen.</summary>
public sealed class ListTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Entry i belongs at x = 100 * (i % columns) and y = -50 * (i / columns), steps taken from the
    /// template's nodes A, B and C. With 7 entries in 3 columns, entry 6 stands at 0,-100. The case
    /// of 30 passes null and skips the check of places.
    /// </summary>
    [Theory]
    [InlineData(7, 3, "0,0 100,0 200,0 0,-50 100,-50 200,-50 0,-100")]
    [InlineData(4, 4, "0,0 100,0 200,0 300,0")]
    [InlineData(30, 1, null)]
    public void A_short_list_stands_in_rows_and_hands_out_its_data(int count, int columns, string? places)
    {
        var list = MakeMultList();
        list.InSize(2, 1);
        list.InSize(count, columns);
        // Hands out one datum fewer than there are rows, so the last row must show null.
        list.Info([.. Enumerable.Range(0, count - 1).Cast<object>()]);
        var rows = list.ItemList()!;
        Assert.Equal(Enumerable.Range(0, count), rows.Select(r => r.GetComponent<TestRow>()!.index));
        Assert.Equal([.. Enumerable.Range(0, count - 1).Cast<object>(), null], rows.Select(r => r.GetComponent<TestRow>()!.Shown));
        if (places is not null)
            Assert.Equal(places, string.Join(' ', rows.Select(r => $"{r.LocalPosition.X},{r.LocalPosition.Y}")));
        // A size of zero must leave the existing rows in place and active.
        list.InSize(0, 0);
        Assert.Equal(count, rows.Count);
        Assert.All(rows, r => Assert.True(r.ActiveInTree));
    }

    [Fact]
    public void A_row_binds_its_widgets_and_tells_its_list_of_clicks()
    {
        var list = MakeMultList();
        list.InSize(3, 3);
        var clicked = new List<int>();
        list.onClick = clicked.Add;
        var rows = list.ItemList()!;
        // No code in TestRow sets title; the list has to fill it from the child named Title.
        Assert.NotNull(rows[1].GetComponent<TestRow>()!.title);
        screen.Tap(rows[1]);
        screen.Tap(rows[2]);
        Assert.Equal([1, 2], clicked);
        // The row is appended to the list already held in rows, gets the next index, 3, and
        // receives the object through Info.
        list.AddOtherList("last");
        Assert.Equal((3, "last"), (rows[3].GetComponent<TestRow>()!.index, rows[3].GetComponent<TestRow>()!.Shown));
    }

    [Fact]
    public void A_scrolled_list_with_fewer_rows_stays_in_sight()
    {
        var view = Window<ScrollView>().View;
        var list = MakeMultList();
        list.Object.SetParent(view.Object);
        list.Object.LocalPosition = new Vector3(0, 175, 0);
        list.InSize(40, 1);
        // Pushes the first row far above the window. After the list shrinks to one row, it must
        // come back between the edges at -225 and 225.
        view.MoveRelative(new Vector3(0, 1500, 0));
        list.InSize(0, 1);
        list.InSize(1, 1);
        screen.Host.Frame();
        Assert.InRange(list.ItemList()![0].Position.Y, -225, 225);
    }

    [Fact]
    public void A_long_ranking_keeps_a_window_of_rows()
    {
        var list = Window<ScrollView>().Add<AdvenceListContent>();
        var template = new SceneObject("Row");
        template.AddComponent<Widget>().Resize(300, 100);
        (list.item, list.cellHeight) = (template.AddComponent<RankRow>(), 100);
        list.setData([.. Enumerable.Range(0, 100).Cast<object>()]);
        // A window of 450 shows at most 5 whole or partial rows of 100 when it starts at a row's
        // edge; one more is kept for scrolling, which makes 6.
        Assert.Equal((6, 0), (list.Rows.Count, list.index));
        list.View!.MoveRelative(new Vector3(0, 2000, 0));
        screen.Host.Frame();
        // 2000 moved at 100 a row puts entry 20 at the top.
        Assert.Equal(20, list.index);
        // Indices are sorted and then capped at 24, so five rows must show 19 to 23 and the sixth
        // may show 24 or anything later.
        Assert.Equal([19, 20, 21, 22, 23, 24], list.Rows.Select(static row => row.GetComponent<RankRow>()!.itemIndex).Order().Select(static i => Math.Min(i, 24)));
        list.setData(["only one"]);
        Assert.Equal("only one", Assert.Single(list.Rows, static row => row.Active).GetComponent<RankRow>()!.Shown);
    }

    [Fact]
    public void A_wrap_list_makes_its_rows_and_reports_data_by_index()
    {
        var wrap = Window<ScrollView>().Add<GUIWrapContent>();
        (wrap.ItemSize, wrap.itemPrefab) = (100, RowTemplate());
        var views = new List<TestRow>();
        // Makes the rows from itemPrefab and fills views with their TestRow components.
        wrap.OnStart(ref views);
        Assert.Equal((6, 6), (views.Count, wrap.wrapCount));
        Assert.True(wrap.CreatItemList(3));
        Assert.Equal([true, true, true, false, false, false], views.Select(v => v.Object.Active));
        // Three rows take 300 of 450, so there is nothing to scroll and dragging is switched off.
        Assert.True(wrap.View!.disableDragIfFits);

        wrap.CreatItemList(25);
        // Indices run downwards from 0, so 25 entries span 0 to -24. The index passed to
        // UpdateItemData, in contrast, is positive.
        Assert.Equal((-24, 0, false), (wrap.LowestIndex, wrap.HighestIndex, wrap.View.disableDragIfFits));
        var shown = new Dictionary<SceneObject, int>();
        // Keyed by row, so a recycled row overwrites its former index and the dictionary holds
        // what each row shows last.
        wrap.UpdateItemData = (row, _, index) => shown[row] = index;
        screen.Host.Frame();
        for (var i = 0; i < 30; i++)
            screen.Swipe(screen.Root, 0, 200);
        screen.Host.Run(3);
        // 30 swipes of 200 go well past the end, so the last six of 25 entries, 19 to 24, must be
        // on the rows and the view must stop with the last one at the bottom.
        Assert.Equal(Enumerable.Range(19, 6), shown.Values.Order());
        Assert.Equal(2500 - 450, wrap.View.Object.LocalPosition.Y);
    }

    [Fact]
    public void A_frame_of_a_long_list_does_no_more_than_one_of_a_short_list()
    {
        // Compares three peaks as one tuple: rows filled in a frame, row objects and corners
        // drawn. None may grow with the length of the list.
        var shortList = Scroll(100);
        Assert.Equal(shortList, Scroll(10_000));
        Assert.InRange(shortList.Filled, 1, 2);

        (int Filled, int Objects, int Corners) Scroll(int count)
        {
            var drawn = new DrawList();
            var window = Window<ScrollView>();
            var wrap = window.Add<GUIWrapContent>();
            var row = Screen.Node("Row", "Label", "HitArea", "TestRow");
            (wrap.ItemSize, wrap.itemPrefab) = (100, TemplateLoader.Build(row, "test"));
            var views = new List<TestRow>();
            wrap.OnStart(ref views);
            wrap.CreatItemList(count);
            var (filled, mostFilled, mostCorners) = (0, 0, 0);
            wrap.UpdateItemData = (shown, _, index) =>
            {
                filled++;
                shown.GetComponent<Label>()!.Text = $"Entry {index}";
            };
            // Lets the first filling pass before counting starts.
            screen.Host.Frame();
            for (var frame = 0; frame < 60; frame++)
            {
                filled = 0;
                // 90 a frame is less than a row, so about one row changes each time. 60 frames
                // cover 5400, short of the 9550 that even the list of 100 can scroll, so neither
                // run meets its end.
                window.View.MoveRelative(new Vector3(0, 90, 0));
                screen.Host.Frame();
                drawn.Update();
                mostFilled = Math.Max(mostFilled, filled);
                mostCorners = Math.Max(mostCorners, drawn.Panels.Sum(p => p.Corners.Length));
            }

            var objects = wrap.Object.ChildCount;
            // Removes the window at once, so its corners do not count in the next run.
            window.View.Object.DestroyNow();
            return (mostFilled, objects, mostCorners);
        }
    }

    [Fact]
    public void A_looping_list_reports_rows_only_some_time_after_the_last_new_data()
    {
        var window = Window<ScrollView>();
        window.Add<WrapList>().ItemSize = 100;
        var list = window.View.Object.AddComponent<CommonWrapLoopList>();
        var shown = new List<int>();
        list.setItemUIData = (_, index) => shown.Add(index);
        var rows = list.OnInitUI(RowTemplate(), 0)!;
        // Six rows are made, with indices 0 to -5, and they stay inactive until data arrives.
        Assert.Equal((6, -5), (rows.Count, list._wrap!.LowestIndex));
        Assert.All(rows, r => Assert.False(r.Active));

        var filled = 0;
        list.SetUIData(data => filled = data.Count, Enumerable.Range(0, 20).ToList());
        screen.Host.Run(0.06f);
        // New data 0.06 s after the first starts the wait again: another 0.06 s later the rows are
        // visible but _isActivedWrap is still false.
        list.SetUIData(data => filled = data.Count, Enumerable.Range(0, 50).ToList());
        screen.Host.Run(0.06f);
        Assert.Equal((50, false), (filled, list._isActivedWrap));
        Assert.All(rows, r => Assert.True(r.Active));
        window.View.MoveRelative(new Vector3(0, 200, 0));
        // A row that wraps during the wait is not reported.
        Assert.Empty(shown);
        screen.Host.Run(0.1f);
        window.View.MoveRelative(new Vector3(0, 100, 0));
        // The view has now moved 300 in all. Only the row brought in by the last 100, entry 7, is
        // reported.
        Assert.Equal([7], shown);

        // One row of 100 fits the window, so the swipe below must not move the view.
        list.SetUIData(data => filled = data.Count, new List<int> { 1 });
        var top = window.View.Object.LocalPosition;
        screen.Swipe(screen.Root, 0, 200);
        Assert.Equal(top, window.View.Object.LocalPosition);
    }

    [Fact]
    public void A_list_of_lines_reaches_its_last_partial_line()
    {
        var window = Window<ScrollView>();
        var wrap = window.Add<TestWrapContentMu>();
        (wrap.CellHeight, wrap.ItemCount, wrap.sizeItem) = (100, 3, 90);
        var list = wrap.Object.AddComponent<CommonWrapLoopListMu>();
        var rows = list.OnInitUIMu(RowTemplate())!;
        // 18 rows are 6 lines of 3. Row 4 is the second in the second line, hence x = 90 and y =
        // -100.
        Assert.Equal((18, new Vector3(90, -100, 0)), (rows.Count, rows[4].LocalPosition));
        // 31 entries at 3 a line need 11 lines, the last holding a single entry, so the highest
        // line reported is 10.
        list.SetUIData(null, Enumerable.Range(0, 31).ToList());
        var shown = new List<int>();
        list.setItemUIData = (_, line) => shown.Add(line);
        screen.Host.Run(0.6f);
        window.View.MoveRelative(new Vector3(0, 2000, 0));
        Assert.Equal(10, shown.Max());
    }

    [Fact]
    public void A_bar_knows_the_length_of_a_wrap_list_and_moves_it()
    {
        var window = Window<ScrollView>();
        var wrap = window.Add<WrapList>();
        (wrap.ItemSize, wrap.LowestIndex) = (120, -6);
        for (var i = 0; i < 5; i++)
            RowTemplate().Copy(wrap.Object);
        var track = new SceneObject("Bar", screen.Root) { LocalPosition = new Vector3(300, 0, 0) };
        track.AddComponent<Widget>().Resize(8, 400);
        var bar = track.AddComponent<WrapContentBar>();
        bar.ScrollBar = track.AddComponent<ScrollBar>();
        (bar.ScrollBar.From, bar.RowNum, bar.WrapContent) = (FillFrom.Top, 4, wrap);
        (bar.ScrollView, bar.ScrollViewPanel) = (window.View, window.View.panel);
        screen.Host.Frame();
        bar.ResetBar(25);
        // The bar's size is the visible share: 450 of 7 * 120 = 840.
        Assert.Equal(450f / 840, bar.ScrollBar.BarSize, 4);

        // The view can travel 840 - 450 = 390, so 195 is half way.
        window.View.MoveRelative(new Vector3(0, 195, 0));
        screen.Host.Run(1);
        Assert.Equal(0.5f, bar.ScrollBar.Value, 2);
        screen.Swipe(track, 0, -300);
        screen.Host.Run(2);
        // The lowest row's distance from the top, divided by the row height, gives its line; 6 is
        // the last.
        Assert.Equal(6, (int)MathF.Round(-wrap.Rows.Min(r => r.LocalPosition.Y) / 120));
        Assert.InRange(bar.ScrollBar.Value, 0.94f, 1);
        // With no entries, the bar must fill its whole track.
        bar.ResetBar(0);
        screen.Host.Run(0.1f);
        Assert.Equal(1, bar.ScrollBar.BarSize);
    }

    [Fact]
    public void A_grid_tells_when_the_number_of_its_children_changed()
    {
        var grid = new SceneObject("Grid", screen.Root).AddComponent<UIGridExt>();
        (grid.maxPerLine, grid.rowOffsetZ) = (3, 5);
        var changes = 0;
        grid.onDataChange = () => changes++;
        for (var i = 0; i < 8; i++)
            new SceneObject($"{i}", grid.Object) { Active = i != 2 };
        grid.Reposition();
        // The first call leaves the count at 0. The change is reported, once, only after some time
        // has passed and Reposition is called again.
        Assert.Equal(0, grid.GridItemCount);
        screen.Host.Run(0.1f);
        grid.Reposition();
        Assert.Equal((7, 1), (grid.GridItemCount, changes));
        // The inactive child 2 takes no cell, so child 7 is the seventh placed: third line, first
        // column. Two lines down give z = 2 * 5.
        Assert.Equal(new Vector3(0, -400, 10), grid.Object.GetChild(7).LocalPosition);
    }

    /// <summary>
    /// The swipe is three times way, so 180 of a page's 300. Pages count from 1; the second and
    /// third case push outwards from the first and last page, which must stay.
    /// </summary>
    [Theory]
    [InlineData(1, -60, 2)]
    [InlineData(1, 60, 1)]
    [InlineData(3, -60, 3)]
    public void A_fling_turns_exactly_one_page(int from, int way, int to)
    {
        var view = Window<ScrollView>().View;
        view.movement = ScrollView.Movement.Horizontal;
        for (var i = 0; i < 3; i++)
        {
            var page = new SceneObject("Page", view.Object) { LocalPosition = new Vector3(i * 300, 0, 0) };
            page.AddComponent<Widget>().Resize(300, 450);
            page.AddComponent<HitArea>();
        }

        var pages = view.Object.AddComponent<TurnPage>();
        (pages.pageWidth, pages.pageNums) = (300, 3);
        for (var i = 1; i < from; i++)
        {
            pages.NextPage();
            // Gives the turn time to finish before the next one or the swipe begins.
            screen.Host.Run(2);
        }

        screen.Swipe(view.Object.GetChild(from - 1), way * 3, 0);
        screen.Host.Run(3);
        Assert.Equal((to, -300f * (to - 1)), (pages.pageIndex, view.Object.LocalPosition.X));
        // A page number out of range leaves the current page as it is.
        pages.Page(9000);
        Assert.Equal(to, pages.pageIndex);
    }

    [Fact]
    public void A_refresher_lays_out_new_children_and_goes_back_to_the_top()
    {
        var view = Window<ScrollView>().View;
        var grid = new SceneObject("Grid", view.Object) { LocalPosition = new Vector3(0, 175, 0) }.AddComponent<Grid>();
        (grid.Line, grid.CellHeight) = (1, 100);
        grid.Object.AddComponent<UIGridTableRefresher>().m_ScrollToTopOnChange = true;
        AddRows(8);
        screen.Host.Run(0.2f);
        Assert.Equal(-700, grid.Object.GetChild(7).LocalPosition.Y);
        view.MoveRelative(new Vector3(0, 300, 0));
        // Nothing here calls for a layout: the refresher has to notice the new child by itself,
        // place it at -800 and bring the view back to 0.
        AddRows(1);
        screen.Host.Run(0.2f);
        Assert.Equal((-800f, 0f), (grid.Object.GetChild(8).LocalPosition.Y, MathF.Round(view.Object.LocalPosition.Y)));

        void AddRows(int count)
        {
            for (var i = 0; i < count; i++)
                RowTemplate().Copy(grid.Object);
        }
    }

    /// <summary>
    /// The three nodes are the pattern for the spacing: A to B sets the column step of 100, A to C
    /// the row step of 50. Changing them shifts the places expected in the first test.
    /// </summary>
    private GUISingleMultList MakeMultList()
    {
        var tree = Screen.Node("List", "GUISingleMultList");
        foreach (var (name, x, y) in new[] { ("A", 0, 0), ("B", 100, 0), ("C", 0, -50) })
            tree.Children.Add(Screen.At(x, y, Screen.Node(name, "Sprite", "HitArea", "TestRow"), Screen.Node("Title", "GUISingleLabel")));
        return screen.Make(tree).GetComponent<GUISingleMultList>()!;
    }

    /// <summary>
    /// Returns a loose object that lists or tests copy. The width of 300 matches the window.
    /// </summary>
    private static SceneObject RowTemplate()
    {
        var row = Screen.Node("Row", "Widget", "HitArea", "TestRow");
        row.Parts[0].Set("Width", "300");
        return TemplateLoader.Build(row, "test");
    }

    /// <summary>
    /// The region is centred on the window, so its edges lie at 225 and -225. Without softness the
    /// full 450 is usable, the height from which the expected row counts and end positions are
    /// derived.
    /// </summary>
    private ListWindow Window<T>() where T : ScrollView
    {
        var window = new SceneObject("Window", screen.Root);
        var panel = window.AddComponent<Panel>();
        (panel.Clip, panel.Depth, panel.Region, panel.Softness) = (Clip.Soft, 1, new Vector4(0, 0, 300, 450), Vector2.Zero);
        window.AddComponent<HitArea>().Resize(new Vector2(300, 450));
        var view = window.AddComponent<T>();
        view.movement = ScrollView.Movement.Vertical;
        return new ListWindow(view);
    }

    /// <summary>
    /// The 175 used in Add is the top edge, 225, less half a row of 100. Lists with another row
    /// height start at the same point.
    /// </summary>
    private sealed record ListWindow(ScrollView View)
    {
        /// <summary>Adds a list whose first row, 100 high, stands at the window's top.</summary>
        public T Add<T>() where T : Component =>
            new SceneObject("Rows", View.Object) { LocalPosition = new Vector3(0, 175, 0) }.AddComponent<T>();
    }
}

/// <summary>A row that keeps what it was given.</summary>
public sealed class TestRow : GUISingleItemList
{
    /// <summary>
    /// Matches the child "Title" that MakeMultList gives each row, apart from the capital letter.
    /// </summary>
    public GUISingleLabel? title;

    public object? Shown { get; private set; }

    public override void Info(object? obj) => Shown = obj;
}

/// <summary>A row of a long ranking that remembers what it shows.</summary>
public sealed class RankRow : BaseListItem
{
    [NotContent] public object? Shown;

    public override void OnSetItemData(int index, object obj)
    {
        // Keep the base call: the ranking test reads itemIndex, which this class does not set
        // itself.
        base.OnSetItemData(index, obj);
        Shown = obj;
    }
}
