/*
 * Checks that Table places its children by their real extent, including nested tables, and ignores
 * children marked as overhanging. The helpers build tables with gaps of 10 and boxes of 100 x 100,
 * from which the expected distances follow.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly Host host = new();
    private readonly SceneObject root = UiRoot.Make().Object;

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_table_leaves_room_for_all_lines_of_the_tables_in_it()
    {
        var groups = Table(root, columns: 1);
        for (var group = 0; group < 2; group++)
        {
            var things = Table(groups.Object, columns: 2);
            for (var thing = 0; thing < 4; thing++)
                Box(things.Object);
        }

        host.Run(0.1f);
        // Four boxes in two columns make two rows: 100 + 10 + 100 = 210, and the outer gap of 10
        // gives 220. Y falls downwards, so the first child is the higher one.
        Assert.Equal(220, groups.Object.GetChild(0).LocalPosition.Y - groups.Object.GetChild(1).LocalPosition.Y, 1);
    }

    [Fact]
    public void A_dot_on_the_edge_of_a_tab_moves_no_tab()
    {
        var tabs = Table(root, columns: 1);
        Box(tabs.Object);
        var second = Box(tabs.Object);
        tabs.LayOut();
        var before = second.LocalPosition;
        var dot = Box(second);
        // As large as the tab but moved by 50, the dot reaches beyond it and would widen its
        // extent if counted.
        dot.LocalPosition = new Vector3(50, 50, 0);
        dot.AddComponent<Dot>();
        tabs.LayOut();
        Assert.Equal(before, second.LocalPosition);
    }

    private static Table Table(SceneObject parent, int columns)
    {
        var table = new SceneObject("Table", parent).AddComponent<Table>();
        (table.Columns, table.Gap) = (columns, new Vector2(10));
        return table;
    }

    private static SceneObject Box(SceneObject parent)
    {
        var box = new SceneObject("Box", parent);
        box.AddComponent<Sprite>().Resize(100, 100);
        return box;
    }

    /// <summary>
    /// Has no behaviour; the interface alone tells the table to leave its object out.
    /// </summary>
    private sealed class Dot : Component, IOverhang;
}
