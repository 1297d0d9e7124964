/*
 * Checks how RedPointManager sorts check ids into layers, how RedPointControl lights the points of
 * a panel, and how flags the game sets itself are kept. The constructor fills the node table after
 * Screen has started the game, and the tests read the manager's singleton. Points take their first
 * state from that table and later follow what the server reports.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

/// <summary>Red points, by the server's check ids and by what the game finds out itself.</summary>
public sealed class RedPointTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly RedPointManager manager = RedPointManager.Instance;

    public RedPointTests()
    {
        // Just 19000000 begins lit. 21010000 must turn up in none of the layers asked for below.
        foreach (var id in new[] { 19000000, 19020000, 19030000, 19020300, 21010000 })
            QvDataNodeTable<RedPointNode>.GetSingleton().AddData(id, new RedPointNode { id = id, state = id == 19000000 ? 1 : 0 });
    }

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Layer 3 is looked up below a parent: 19020000 gives 19020300, while -1 gives nothing.
    /// </summary>
    [Theory]
    [InlineData(EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1, "19000000")]
    [InlineData(EnumMainRedPoint.RD_ACTIVITY, EnumRedPointLayer.Layer1, -1, "")]
    [InlineData(EnumMainRedPoint.RD_ACTIVITY, EnumRedPointLayer.Layer2, -1, "19020000 19030000")]
    [InlineData(EnumMainRedPoint.RD_ACTIVITY, EnumRedPointLayer.Layer3, 19020000, "19020300")]
    [InlineData(EnumMainRedPoint.RD_ACTIVITY, EnumRedPointLayer.Layer3, -1, "")]
    public void Layers_part_the_check_ids(EnumMainRedPoint main, EnumRedPointLayer layer, int parent, string ids) =>
        Assert.Equal(ids, string.Join(' ', RedPointManager.GetLayerData(main, layer, manager.LocalRedPointData, parent).Keys));

    [Fact]
    public void A_panels_points_begin_as_the_table_says_and_follow_the_server()
    {
        var (known, strange) = (Point(19000000), Point(-1));
        List<RedPoint> list = [known, strange];
        RedPointControl.Instance.InitLocalRedPointData(list, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        Assert.True(known.Object.Active);
        // The server has reported nothing for 19000000 yet, so the point goes dark although the
        // table lit it. State 2 lights it again.
        RedPointControl.Instance.SetServerRedPointData(list);
        Assert.False(known.Object.Active);
        manager.RefreshRedPointData(19000000, 2);
        RedPointControl.Instance.SetServerRedPointData(list);
        Assert.True(known.Object.Active);
        Assert.Equal(EnumMainRedPoint.None, strange.RPointEnum);

        // Ids are dealt out in list order, so this replaces both old ones, even the -1.
        RedPointControl.Instance.InitLocalRedPointData(list, EnumMainRedPoint.RD_ACTIVITY, EnumRedPointLayer.Layer2, -1);
        Assert.Equal([19020000, 19030000], list.Select(p => p.CheckID));
    }

    [Fact]
    public void A_kind_is_lit_while_anything_of_it_waits()
    {
        var told = 0;
        manager.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, 7, true, () => told++);
        manager.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, 8, true, () => told++);
        // Item 8 still waits, so the kind stays lit until that goes too. Four calls bring three
        // callbacks, so one of them passes without.
        manager.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, 7, false, () => told++);
        Assert.True(manager.JudgeSysIsExistInDic(EnumRedPoint.RD_HERO));
        manager.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, 8, false, () => told++);
        Assert.False(manager.JudgeSysIsExistInDic(EnumRedPoint.RD_HERO));
        Assert.Equal(3, told);
    }

    [Fact]
    public void Flags_of_a_locked_function_are_not_kept()
    {
        // The guild is locked in this game, so its flag is dropped. The empty list at the end
        // shows that it left nothing behind.
        manager.AddChildFlag(EnumRedPoint.RD_Guild, 1);
        manager.AddChildFlag(EnumRedPoint.RD_HERO, 1);
        Assert.False(manager.GetChildList(EnumRedPoint.RD_Guild, 1));
        Assert.True(manager.GetChildList(EnumRedPoint.RD_HERO, 1));
        manager.DeletChildFlag(EnumRedPoint.RD_HERO, 1);
        Assert.Empty(manager.GetRedList());
    }

    private RedPoint Point(int id)
    {
        var point = new SceneObject("RedDot", screen.Root).AddComponent<RedPoint>();
        point.CheckID = id;
        return point;
    }
}
