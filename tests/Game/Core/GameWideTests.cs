using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class GameWideTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("record").FullName;
    private readonly Screen screen = new();

    public void Dispose()
    {
        screen.Dispose();
        Directory.Delete(home, recursive: true);
    }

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
    public void Time_online_is_kept_for_the_day()
    {
        using var host = new Host(new HostOptions { Home = home, Start = new DateTime(2026, 3, 1, 12, 0, 0, DateTimeKind.Local).ToUniversalTime() });
        var game = new SceneObject("Game").AddComponent<Game>();
        host.Run(100);
        Assert.InRange(Today(), 90, 105);
        host.Run(3600 * 12);
        Assert.InRange(Today(), 0, 70);
        Assert.NotNull(game);

        static long Today() => Settings.Get("TodayRecordOnlineTime0", 0) + Global.onlineTimer;
    }

    [Fact]
    public void The_record_of_the_first_minutes_stays_in_its_folder()
    {
        using var host = new Host(new HostOptions { Home = home });
        Game.SaveFile("no server");
        Global.SelectedServer = new ServerData { name = "../Silver/Harbour" };
        Game.SaveFile("first");
        for (var i = 0; i < 34; i++)
            Game.SetRecordValue();
        Game.SaveFile("too late");
        Assert.Equal("\r\nfirst\n", File.ReadAllText(Path.Combine(home, "maiDian..SilverHarbour0.txt")));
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
