/*
 * Checks that a table of many data makes only enough rows to cover its window and reuses them
 * while scrolling. The constructor builds the window, view and table and hooks two callbacks,
 * which record the rows made and the datum each one shows. A test sets TableDataCount to start the
 * filling and lets time pass before it looks, since the rows do not appear at once.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>A recycling table in a window of 400 x 500, its items 100 high.</summary>
public sealed class RecyclingTableTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly UIFantasticScrollView view;
    private readonly UIFantasticTable table;
    /// <summary>
    /// A row's position here serves as its child number, the key used in shown. The tests go from
    /// datum to row by finding the key and indexing this list.
    /// </summary>
    private readonly List<SceneObject> made = [];
    private readonly Dictionary<int, int> shown = [];

    public RecyclingTableTests()
    {
        var window = new SceneObject("Window", screen.Root) { LocalPosition = new Vector3(-100, 30, 0) };
        var panel = window.AddComponent<Panel>();
        (panel.Clip, panel.Depth, panel.Region, panel.Softness) = (Clip.Soft, 1, new Vector4(0, 0, 400, 500), Vector2.Zero);
        view = window.AddComponent<UIFantasticScrollView>();
        view.movement = ScrollView.Movement.Vertical;
        table = new SceneObject("Table", window).AddComponent<UIFantasticTable>();
        (table.m_Movement, table.m_Columns, table.m_ItemWidth, table.m_ItemHeight) = (UIFantasticTable.Movement.Vertical, 1, 400, 100);
        (table.m_ItemObject, table.m_UseItemObjectInList) = (TemplateLoader.Build(Screen.Node("Row", "Widget", "HitArea"), "test"), false);
        table.onChildrenComponent = made.Add;
        table.onReposition = (_, data, child) => shown[child] = data;
    }

    public void Dispose() => screen.Dispose();

    [Theory]
    [InlineData(true, 1, 100)]
    [InlineData(true, 1, 10_000)]
    [InlineData(false, 1, 10_000)]
    [InlineData(true, 3, 10_000)]
    public void However_many_data_there_are_only_a_window_of_rows_exists(bool isAnimated, int columns, int count)
    {
        (table.m_IsAnimation, table.m_Columns) = (isAnimated, columns);
        table.TableDataCount = count;
        screen.Host.Run(1);
        Assert.Equal(Enumerable.Range(0, 6 * columns), shown.Values.Order());
        view.MoveRelative(new Vector3(0, 250, 0));
        screen.Host.Frame();
        Assert.Equal(Enumerable.Range(2 * columns, 6 * columns), shown.Values.Order());

        // Further than even 10,000 rows of 100 reach; RestrictWithinBounds then brings the view
        // back to its end.
        view.MoveRelative(new Vector3(0, 2_000_000, 0));
        view.RestrictWithinBounds(true);
        screen.Host.Frame();
        Assert.Equal((count - 1, 6 * columns), (shown.Values.Max(), made.Count));
        var last = made[shown.First(s => s.Value == count - 1).Key];
        // The window's centre is at 30 and its bottom 250 lower. The last row's centre is half a
        // row above that, at 30 - 200, give or take 1.
        Assert.InRange(view.Object.Parent!.ToLocal(last.Position).Y, 30 - 201, 30 - 199);
    }

    [Fact]
    public void Rows_without_data_are_put_out_of_sight()
    {
        table.TableDataCount = 4;
        screen.Host.Run(1);
        Assert.Equal(4, made.Count);
        table.TableDataCount = 1;
        table.RefreshData();
        // Unused rows are kept and parked at 10000 on all three axes, so 3 of the 4 must be there.
        Assert.Equal(3, made.Count(r => r.LocalPosition == new Vector3(10000)));
        Assert.Equal(made.FindIndex(r => r.LocalPosition != new Vector3(10000)), table.GetItemChildIndexByIndex(0));
    }

    [Fact]
    public void Hidden_or_changed_while_it_fills_the_table_fills_once_all_the_same()
    {
        table.TableDataCount = 50;
        screen.Host.Run(0.1f);
        table.Object.Active = false;
        screen.Host.Run(0.1f);
        table.Object.Active = true;
        screen.Host.Run(0.1f);
        table.TableDataCount = 3;
        screen.Host.Run(1);
        // Parked rows keep their old entry in shown, so they are left out by position first. The
        // rest must show 0, 1 and 2 once each, despite the pause and the new count.
        Assert.Equal([0, 1, 2], made.Select((r, i) => (r, i)).Where(m => m.r.LocalPosition.Y < 9000).Select(m => shown[m.i]).Order());
    }

    [Fact]
    public void A_swipe_on_a_row_scrolls_and_the_list_returns_to_its_top()
    {
        table.TableDataCount = 1000;
        screen.Host.Run(1);
        screen.Swipe(made[4], 0, 300);
        Assert.True(view.Object.LocalPosition.Y > 200);
        screen.Host.Run(2);
        // Looks up the row with the lowest datum on each pass, because recycling changes which one
        // that is.
        for (var i = 0; i < 5; i++)
            screen.Swipe(made[shown.MinBy(s => s.Value).Key], 0, -400);
        screen.Host.Run(3);
        // The view sits on the window object itself, so its resting height is the window's own 30,
        // not 0.
        Assert.Equal((30f, 0), (view.Object.LocalPosition.Y, shown.Values.Min()));
    }
}
