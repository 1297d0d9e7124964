using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>Changes of scene, as the game makes them.</summary>
public sealed class SceneTests : IDisposable
{
    private readonly Host host;

    public SceneTests()
    {
        Statics.Cover(typeof(StartLoadData).Assembly);
        ComponentTypes.Add(typeof(StartLoadData).Assembly);
        host = new Host();
        Resources.Use(new PackIndex(TestPack.Folder));
        var game = new SceneObject("StartLoadData");
        game.KeepAcrossScenes();
        game.AddComponent<Harbour.Game.Game>();
        game.AddComponent<StartLoadData>();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_loading_screen_leads_into_the_scene_and_drops_requests_meanwhile()
    {
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_MajorCity01, 0, false, null, null);
        SceneManage.Instance.ChangeScene(EnumSceneID.LGhuangyuan, 3, false, null, null);
        Assert.Equal(1, Global.LoadTime);
        Assert.True(host.RunUntil(() => World.Current.SceneName == "Loding"));
        Assert.True(host.RunUntil(() => Control.GetUIObject(UIPanelID.UILoading) != null));
        Assert.True(host.RunUntil(() => World.Current.SceneName == "UI_MajorCity01", 5));
        Assert.Equal((EnumSceneID.UI_MajorCity01, EnumSceneType.UI_MajorCity01), (SceneManage.Instance.SceneID, SceneManage.Instance.SceneType));
        Assert.True(Control.GetUIObject(UIPanelID.UILoading) == null);
    }

    [Fact]
    public void Fifty_changes_of_scene_leave_nothing_behind()
    {
        var objects = 0;
        for (var i = 0; i < 50; i++)
        {
            var next = i % 2 == 0 ? EnumSceneID.UI_MajorCity01 : EnumSceneID.Selcetrole;
            SceneManage.Instance.ChangeScene(next, 0, false, null, null);
            Assert.True(host.RunUntil(() => SceneManage.Instance.SceneID == next && SceneManage.Instance.GetSceneInfo(next)!.FileName == World.Current.SceneName));
            host.Frame();
            if (i == 1)
                objects = CountObjects();
        }

        Assert.Equal(objects, CountObjects());
    }

    [Theory]
    [InlineData("Loding", EnumSceneID.UILoading)]
    [InlineData("Yuanzheng", EnumSceneID.Expedition)]
    [InlineData("Expedition", EnumSceneID.Null)]
    [InlineData(null, EnumSceneID.Null)]
    public void Scenes_are_known_by_their_file(string? file, EnumSceneID scene) => Assert.Equal(scene, SceneManage.Instance.GetSceneID(file));

    private static int CountObjects() => World.Current.Roots.Concat(World.Current.KeptRoots).Sum(Count);

    private static int Count(SceneObject at) => 1 + at.Children.Sum(Count);
}
