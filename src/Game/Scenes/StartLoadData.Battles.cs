/*
 * Chooses who runs a scene once it has loaded. CreateInitGo takes the dungeon id from GameLibrary
 * or from the scene's template, and for battles calls CreateScenePrefab, which builds a controller
 * object, adds the manager for the row's game_type and starts its stage. When that yields nothing,
 * or the id is high enough, a controller is copied from a template instead. ModeControllers may
 * add one more by scene name. It must run before CreateMainPlayer, which picks up the manager
 * through SceneBaseManager.instance.
 */
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game;

// Who runs a scene: its controller, made by the level's row or from a template.
public sealed partial class StartLoadData
{
    private const string Controllers = "Prefab/SceneCtrls/";
    private const string Controller = "SceneCtrl";
    private const string FieldController = "SceneCtrl_LG";
    private const string StageData = "mapData/";
    private const int MostSeeds = 10000;
    private const int LastWithManager = 40101;

    /// <summary>
    /// Has a manager in the table below, but GetSceneTypeBySceneId leaves it out: a level of type 8
    /// gets SceneGold and is still reported as NONE, while type 5 is reported as TD.
    /// </summary>
    private const int Parade = 8;

    /// <summary>Who runs a level, by the type in its row, and what kind of battle that is.</summary>
    private static readonly IReadOnlyDictionary<int, (SceneType Kind, Func<SceneObject, SceneBaseManager> Add)> Managers =
        new Dictionary<int, (SceneType, Func<SceneObject, SceneBaseManager>)>
        {
            // Lessons are the exception: AddManager gives them SceneNewbieGuide instead, though
            // they have type 1 too.
            [1] = (SceneType.KM, static controller => controller.AddComponent<SceneDungeons>()),
            [2] = (SceneType.Dungeons_MB1, static controller => controller.AddComponent<SceneMoba1>()),
            [3] = (SceneType.TP, static controller => controller.AddComponent<SceneTotalPoints>()),
            [4] = (SceneType.KV, static controller => controller.AddComponent<NewSceneEscort>()),
            [5] = (SceneType.TD, static controller => controller.AddComponent<SceneTowerDefence>()),
            [Parade] = (SceneType.ACT_GOLD, static controller => controller.AddComponent<SceneGold>()),
        };

    /// <summary>
    /// Keyed by the file name of the scene, so the keys must agree with OtherFileNames.
    /// </summary>
    private static readonly IReadOnlyDictionary<string, string> ModeControllers = new Dictionary<string, string>
    {
        ["shijieBOSS01"] = "SceneCtrl_Boss",
        ["shijieBOSS02"] = "SceneCtrl_Boss",
        ["shijieBOSS03"] = "SceneCtrl_Boss",
        ["GongHui"] = "SceneCtrl_SocietyBoss",
        [GameLibrary.TeamBoss] = "SceneCtrl_TeamBoss",
        ["Wujinshilian"] = "SceneCtrl_EndlessTrial",
        [GameLibrary.PVP_Zuidui] = "SceneCtrl_Team",
    };

    /// <summary>The kind of battle in a level of the story; none in the login scene, or for a level that isn't there.</summary>
    public SceneType GetSceneTypeBySceneId(int dungeonId) =>
        sceneID != EnumSceneID.UI_Login && RowOf(dungeonId)?.game_type is { } type and not Parade
        && Managers.TryGetValue(type, out var known)
            ? known.Kind : SceneType.NONE;

    /// <summary>Makes the controller that a level's row asks for, with its stage. False when the scene still needs one.</summary>
    public bool CreateScenePrefab(int dungeonId)
    {
        if (dungeonId == 0)
            return false;
        // Reports success without making anything: 40101 is still built below, 40102 isn't.
        // CreateInitGo decides by itself whether such a level gets a template.
        if (dungeonId > LastWithManager)
            return true;
        if (SceneBaseManager.instance.Alive() is { } former)
            former.Object.Active = false;
        // Destroyed at once because the new controller takes the same name, and a search by name
        // should not meet the old one.
        World.Find(Controller).Alive()?.DestroyNow();
        var controller = new SceneObject(Controller);
        // Without a row, or with a type that has no manager, the answer is false and the caller
        // turns to a template. The bare controller object stays until the next call that gets this
        // far destroys it.
        if (RowOf(dungeonId) is not { } row
            || AddManager(controller, row.game_type, LevelNumbers.IsFirstNight(dungeonId)) is not { } manager)
            return false;
        // The stage is started before the manager makes its own objects, so those can rely on it
        // when its data could be read.
        BeginStage(manager, row.mapEditData);
        manager.CreateScenePrefab(controller);
        return true;
    }

    private static SceneNode? RowOf(int dungeonId) => Tables.Row<SceneNode>(dungeonId);

    private static SceneBaseManager? AddManager(SceneObject controller, int kind, bool isLesson)
    {
        // Set before the guide component is added, and only when playing without the network.
        if (kind == 1 && isLesson && !GameLibrary.isNetworkVersion)
            Global.isFightGuide = true;
        return kind == 1 && isLesson ? controller.AddComponent<SceneNewbieGuide>()
            : Managers.TryGetValue(kind, out var known) ? known.Add(controller) : null;
    }

    /// <summary>A level whose stage can't be read still has its controller.</summary>
    private static void BeginStage(SceneBaseManager manager, string? name)
    {
        if (string.IsNullOrEmpty(name) || Resources.Bytes(StageData + name) is not { } bytes)
            return;
        try
        {
            // Init runs inside the try as well, so an exception from it is also logged as a failed
            // parse. The seed is drawn anew for each start.
            if (ProtobufProxy.Instance.Deserialize<MapEditConfigData>(new MemoryStream(bytes)) is { } stage)
                manager.Init(UUIDGenerator.GenId(), stage, SMath.Random.Range(0, MostSeeds));
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            GameDebug.LogError($"parse mapdata {name} failed!", DebugLevel.None);
        }
    }

    private void CreateInitGo()
    {
        if (sceneID is EnumSceneID.UI_Login or EnumSceneID.UI_MajorCity01 or EnumSceneID.Selcetrole
            or EnumSceneID.HotUpdateLoading)
            return;
        // SceneID is the template's number, not the enum in sceneID. It only fills a gap: with
        // SceneID 5 and dungeonId 0 the dungeon becomes 5, but a dungeon already chosen stays.
        if (SceneID != 0 && GameLibrary.dungeonId == 0)
            GameLibrary.dungeonId = SceneID;
        var dungeon = GameLibrary.dungeonId;
        var isBattle = playerData.GetInstance().selfData.mapID is ServerMaps.Battle or ServerMaps.Match
            || LevelNumbers.IsFirstNight(dungeon);
        // CreateScenePrefab is called only for a battle. The template follows when it isn't a
        // battle, when no controller could be made, or from LevelNumbers.Supplies upwards even if
        // one was. The field has its own template; elsewhere an empty Config means none.
        if (!(isBattle && CreateScenePrefab(dungeon)) || dungeon >= LevelNumbers.Supplies)
            CreateController(IsField ? FieldController : RowOf(dungeon)?.Config is { Length: > 0 } own ? own : null);
        // Comes on top of whatever was made above; scenes that aren't listed give null, which
        // CreateController ignores.
        CreateController(ModeControllers.GetValueOrDefault(currentScene));
    }

    private static void CreateController(string? name)
    {
        // A controller already in the scene under this name is kept, which prevents a second copy.
        if (name is not null && World.Find(name) == null)
            ResourceManager.Instance.LoadPrefab(Controllers + name)!.Copy();
    }
}
