/*
 * Drives changes of scene through SceneManage and watches what the game shows on the way and keeps
 * afterwards. ChangeScene only starts a change; it goes on while the host runs, passing through
 * the scene Loding with its panel before the one asked for appears. So the tests alternate between
 * a call and RunUntil with the state they expect. The test framework makes a new instance for each
 * test, which gives each its own host.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>Changes of scene, as the game makes them.</summary>
public sealed class SceneTests : IDisposable
{
    private const int Level = 101;

    /// <summary>In bytes: what forty changes may leave in caches that are full by then.</summary>
    private const long MostGrowth = 1 << 20;

    private readonly Host host;

    public SceneTests()
    {
        host = TestGame.Start();
        TestGame.AddFlow();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_loading_screen_leads_into_the_scene_and_drops_requests_meanwhile()
    {
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_MajorCity01, 0, false, null, null);
        // Comes while the first change is still under way and must be dropped: LoadTime stays at
        // 1, and the city appears, not this scene.
        SceneManage.Instance.ChangeScene(EnumSceneID.LGhuangyuan, 3, false, null, null);
        Assert.Equal(1, Global.LoadTime);
        Assert.True(host.RunUntil(() => World.Current.SceneName == "Loding"));
        Assert.True(host.RunUntil(() => Control.GetUIObject(UIPanelID.UILoading) != null));
        Assert.True(host.RunUntil(() => World.Current.SceneName == "UI_MajorCity01", 5));
        Assert.Equal((EnumSceneID.UI_MajorCity01, EnumSceneType.UI_MajorCity01), (SceneManage.Instance.SceneID, SceneManage.Instance.SceneType));
        Assert.True(Control.GetUIObject(UIPanelID.UILoading) == null);
    }

    [Fact]
    public void A_place_that_cannot_be_loaded_is_told_and_leads_back()
    {
        var nowhere = (EnumSceneID)500;
        // Registered under a file that doesn't exist, so the scene is known by its id and fails
        // only when it is loaded.
        SceneManage.Instance.RegisterScene(nowhere, "Nowhere", EnumSceneType.Dungeons, null);
        SceneManage.Instance.ChangeScene(nowhere, 0, false, null, null);
        Assert.True(host.RunUntil(static () => World.Find("UIPopUp(Clone)") != null, 5));
        UIPopUp.Instance.EnsureBtn();
        Assert.True(host.RunUntil(static () => World.Current.SceneName == "UI_Login", 5));
    }

    [Fact]
    public void The_bar_is_full_only_when_the_scene_can_appear()
    {
        LoadTables();
        var isCompleted = false;
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_MajorCity01, 0, false, null, () => isCompleted = true);
        // Holds the change back at its last condition. The bar may then come close to the end,
        // between 0.9 and 0.95, but not reach it however long the host runs.
        DatasManager.Instance.JsonDataIsLoadOver = false;
        host.RunUntil(static () => Control.GetUIObject(UIPanelID.UILoading) != null);
        var bar = Control.GetUIObject(UIPanelID.UILoading)!.GetComponentBelow<Slider>()!;
        host.Run(8);
        Assert.InRange(bar.Value, 0.9f, 0.95f);
        DatasManager.Instance.JsonDataIsLoadOver = true;
        // Setting the flag does nothing by itself. The callback comes only once the host runs
        // again.
        Assert.False(isCompleted);
        Assert.True(host.RunUntil(static () => World.Current.SceneName == "UI_MajorCity01", 3));
        Assert.True(isCompleted);
    }

    [Fact]
    public void A_level_gets_the_manager_of_its_kind()
    {
        LoadTables();
        var flow = StartLoadData.GetInstance()!;
        // Before any level is chosen, 0 yields no prefab, 40102 does, and Level has no kind yet.
        // The last check asks for the kind of the same Level again and gets KM.
        Assert.Equal((false, true, SceneType.NONE), (flow.CreateScenePrefab(0), flow.CreateScenePrefab(40102), flow.GetSceneTypeBySceneId(Level)));
        // Set before the change begins, so that level and map are known when the scene appears and
        // its manager is made.
        GameLibrary.dungeonId = Level;
        playerData.GetInstance().selfData.mapID = 30000;
        SceneManage.Instance.ChangeScene(EnumSceneID.Daying_KM2, 0, false, null, null);
        Assert.True(host.RunUntil(static () => World.Current.SceneName == "Daying_KM2"));
        Assert.Equal(SceneType.KM, Assert.IsType<SceneDungeons>(SceneBaseManager.instance).sceneType);
        Assert.Equal(SceneType.KM, flow.GetSceneTypeBySceneId(Level));
    }

    [Theory]
    [InlineData("UI_MajorCity01", "")]
    [InlineData("Pata", "_low")]
    public void Heroes_come_with_their_model_and_effects(string scene, string detail)
    {
        LoadTables();
        // The scene to be loaded decides on the model: the city takes the full one, Pata the one
        // whose path ends in _low.
        SceneManage.Instance.LoadScenceName = scene;
        var hero = new HeroData(201001000);
        var paths = PreloadManager.GetHeroEffects(hero);
        Assert.Equal(18, paths.Count);
        Assert.Equal($"Prefab/Character/Heros/{hero.heroSkin!.iconName}{detail}", paths[0]);
        Assert.True(Resources.Exists(paths[0]));
        // A hero that the tables don't know yields an empty list and no exception.
        Assert.Empty(PreloadManager.GetHeroEffects(new HeroData(1)));
    }

    [Fact]
    public void Fifty_changes_of_scene_leave_nothing_behind()
    {
        var (objects, memory) = (0, 0L);
        for (var i = 0; i < 50; i++)
        {
            var next = i % 2 == 0 ? EnumSceneID.UI_MajorCity01 : EnumSceneID.Selcetrole;
            SceneManage.Instance.ChangeScene(next, 0, false, null, null);
            // Both are needed: SceneID tells what SceneManage believes, the file name what World
            // really shows.
            Assert.True(host.RunUntil(() => SceneManage.Instance.SceneID == next && SceneManage.Instance.GetSceneInfo(next)!.FileName == World.Current.SceneName));
            host.Frame();
            // Ten changes fill the caches first. i = 9 and the last, i = 49, are both odd, so both
            // counts are made in Selcetrole, with forty changes between them.
            if (i == 9)
                (objects, memory) = (CountObjects(), GC.GetTotalMemory(forceFullCollection: true));
        }

        Assert.Equal(objects, CountObjects());
        // Only growth is limited. Less memory than before is welcome, hence the open lower end.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - memory, long.MinValue, MostGrowth);
    }

    [Fact]
    public void Places_of_scenes_long_past_are_given_up_but_not_the_citys()
    {
        // The city comes between the levels, so it is never long past, while Daying_KM2 is the
        // oldest by the end.
        foreach (var level in (string[])["Daying_KM2", "Daying_KM3", "Daying_KM4", "Daying_KM5"])
        {
            Go(level);
            Go("UI_MajorCity01");
        }

        Assert.False(Resources.IsLoaded<Place>("places/Daying_KM2"));
        Assert.True(Resources.IsLoaded<Place>("places/Daying_KM5") && Resources.IsLoaded<Place>("places/UI_MajorCity01"));
        // A place that was given up must load again in full, with something to draw.
        Go("Daying_KM2");
        Assert.NotEmpty(World.FindComponents<PlaceRenderer>());

        // Loads the scene directly, without SceneManage and its loading screen, since only the
        // kept places matter here.
        void Go(string name)
        {
            Scenes.Load(name);
            Assert.True(host.RunUntil(() => World.Current.SceneName == name));
        }
    }

    /// <summary>
    /// The file counts, not the name of the id: Expedition lies in the file Yuanzheng, so asking
    /// for "Expedition" gives Null, as does no name at all.
    /// </summary>
    [Theory]
    [InlineData("Loding", EnumSceneID.UILoading)]
    [InlineData("Yuanzheng", EnumSceneID.Expedition)]
    [InlineData("Expedition", EnumSceneID.Null)]
    [InlineData(null, EnumSceneID.Null)]
    public void Scenes_are_known_by_their_file(string? file, EnumSceneID scene) => Assert.Equal(scene, SceneManage.Instance.GetSceneID(file));

    /// <summary>The game begins to load them too, so they load twice.</summary>
    private void LoadTables()
    {
        host.Run(1);
        Assert.True(host.RunUntil(static () => JsonDataLoadManager.Instance.LoadFinish));
    }

    /// <summary>
    /// Includes the roots that outlive a change of scene, as leftovers could gather there too.
    /// </summary>
    private static int CountObjects() => World.Current.Roots.Concat(World.Current.KeptRoots).Sum(Count);

    /// <summary>
    /// The object itself and all below it: one with two childless children counts 3.
    /// </summary>
    private static int Count(SceneObject at) => 1 + at.Children.Sum(Count);
}
