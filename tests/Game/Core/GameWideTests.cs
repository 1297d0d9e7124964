using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class GameWideTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Rewards_that_can_be_fetched_come_first()
    {
        var grid = new SceneObject("Grid", screen.Root).AddComponent<Grid>();
        var states = new Dictionary<SceneObject, BtnState>
        {
            [new("A", grid.Object)] = BtnState.GetReward,
            [new("B", grid.Object)] = BtnState.NoGetReward,
            [new("C", grid.Object)] = BtnState.GetReward,
            [new("D", grid.Object)] = BtnState.AlreadyReward,
        };
        FerrowUtil.SortGridChildPosByBtnState(grid, states);
        Assert.Equal("CABD", string.Concat(grid.Object.Children.Select(c => c.Name)));
    }

    [Fact]
    public void Icons_fill_hidden_places_before_new_ones_are_made()
    {
        var grid = new SceneObject("Grid", screen.Root).AddComponent<Grid>();
        var template = SceneObject.NewTemplate("Icon");
        foreach (var id in new[] { 1, 2, 3 })
            FerrowUtil.CreateIconItem(grid, template, new ItemData(id), SovereignWelfareTipPosType.None, true);
        FerrowUtil.HideItem(grid);
        Assert.Equal((0, 0), (FerrowUtil.GetActiveChildCount(grid), FerrowUtil.GetActiveChildNumber(grid)));
        foreach (var id in new[] { 7, 8 })
            FerrowUtil.CreateIconItem(grid, template, new ItemData(id), SovereignWelfareTipPosType.None, true);
        Assert.Equal(["7", "8"], FerrowUtil.GetActiveGameObject(grid)!.Select(c => c.Name));
        Assert.Equal((1, 2, 3), (FerrowUtil.GetActiveChildCount(grid), FerrowUtil.GetActiveChildNumber(grid), grid.Object.ChildCount));
    }

    [Fact]
    public void Unknown_commands_are_told()
    {
        using var log = new LogLines();
        GMCommand.AddCommand("LowMemory");
        Assert.Empty(log.Errors);
        GMCommand.AddCommand(" LowMemory");
        Assert.Single(log.Errors);
    }
}
