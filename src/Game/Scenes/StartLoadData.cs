/*
 * Prepares each loaded scene in a fixed order. OnCreated registers the scenes and subscribes to
 * the engine's SceneLoaded and to SceneManage's SceneChanged. OnSceneLoaded then records which
 * scene it is and, unless it is the loading scene, calls Enter, which sets camera and music, makes
 * the controller, then the player, and finally confirms the change through SceneManage. That
 * confirmation comes back as SceneChanged, where the hero line-up is placed and the panel from
 * which the player left the city is opened again. One instance at a time does this work.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Brings each scene to life once it has loaded: its camera and music, its controller, the player in it, and at last the word
/// to everybody that it has been entered.
/// </summary>
public sealed partial class StartLoadData : Component
{
    private const string LineUp = "HeroPosEmbattle";

    private static StartLoadData? instance;

    /// <summary>A dungeon that a scene's own template names; 0 when added at run time.</summary>
    public int SceneID;

    private string currentScene = "";
    /// <summary>
    /// The last registered scene that was loaded. An unknown scene changes currentScene but leaves
    /// this and the type below as they were.
    /// </summary>
    private EnumSceneID sceneID;
    private EnumSceneType enumSceneType;

    private bool IsField => currentScene is GameLibrary.LGhuangyuan or GameLibrary.Shiguangsenlin_YW;

    private bool IsTown => GameLibrary.CheckSceneNeedSync(currentScene);

    public static StartLoadData? GetInstance() => instance.Alive();

    /// <summary>What a change of scene hands over to the loading screen.</summary>
    public static void GetLoadingData(string sceneName, float loadTime, Action? callBack, Action? completed) =>
        (Global.LoadScenceName, Global.LoadTime, Global.callBack, Global.completed) = (sceneName, loadTime, callBack, completed);

    public void RegisterBaseScene() => SceneManage.Instance.RegisterBaseScene();

    protected override void OnCreated()
    {
        // A second instance removes itself before subscribing; otherwise each scene would be
        // entered twice.
        if (instance != null)
        {
            Destroy();
            return;
        }

        instance = this;
        currentScene = World.Current.SceneName;
        World.Current.SceneLoaded += OnSceneLoaded;
        // Must come before the lookups by name below, which would find nothing in empty tables.
        RegisterBaseScene();
        SceneManage.Instance.SceneChanged += SceneChangedHadler;
        // Starting at the login means playing online, and the instance made there stays for all
        // later scenes. Any other registered scene reached without the network flag is set up for
        // play without a server.
        if (currentScene == GameLibrary.Scene_Login)
        {
            GameLibrary.isNetworkVersion = true;
            Object.KeepAcrossScenes();
            SetEndOfInit();
        }
        else if (!GameLibrary.isNetworkVersion && SceneManage.Instance.GetSceneID(currentScene) != EnumSceneID.Null)
        {
            BeginOffline();
        }

        AudioController.Instance.Load(SceneManage.Instance.GetSceneID(currentScene));
    }

    protected override void OnFrame() => Tick.Update();

    protected override void OnDestroyed()
    {
        // A duplicate gets here too. Removing a handler that was never added does nothing, and the
        // check below keeps it from clearing the instance that is in use.
        World.Current.SceneLoaded -= OnSceneLoaded;
        SceneManage.Instance.SceneChanged -= SceneChangedHadler;
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    private static void SetEndOfInit()
    {
        SceneManage.Instance.SetCurrentScene(EnumSceneID.UI_Login);
        Control.HideGUI(UIPanelID.UIPromptBox);
    }

    /// <summary>A battle that is started by itself has one hero, who needs no server.</summary>
    private static void BeginOffline()
    {
        DataDefine.IsHotUpdate = false;
        Global.minifightHero[0] = Global.fightHero[0] = (int)GameLibrary.player;
        playerData.GetInstance().AddHeroToList(GameLibrary.player);
        // Makes CreateInitGo treat the scene as a battle, so that the level's row can supply the
        // controller.
        playerData.GetInstance().selfData.mapID = ServerMaps.Battle;
    }

    private void OnSceneLoaded(string name)
    {
        // Set first, because IsField, IsTown and the choice of controllers read it.
        currentScene = name;
        PictureSetting.Apply();
        var id = SceneManage.Instance.GetSceneID(name);
        if (id == EnumSceneID.Null)
        {
            GameDebug.Log("=====>检查SceneManager场景是否注册", DebugLevel.None);
        }
        else
        {
            sceneID = id;
            SceneManage.Instance.SetCurrentScene(id);
            enumSceneType = SceneManage.Instance.GetSceneInfo(id)?.type ?? enumSceneType;
            SceneManage.Instance.SceneType = enumSceneType;
        }

        // The loading scene is only passed through. Entering it would confirm an arrival and clear
        // the mark that a change is under way, before the wanted scene is there.
        if (id != EnumSceneID.UILoading)
            Enter(id);
        GameLibrary.ChangeSceneBool = true;
    }

    private void Enter(EnumSceneID id)
    {
        SetCameraInfo(id);
        AudioController.Instance.Load(id);
        // The controller comes before the player: CreateMainPlayer looks for the battle's manager
        // and stops when there is none.
        CreateInitGo();
        CreateMainPlayer();
        // Passes the current scene as the new one, which is what ChangeScene demands of a
        // confirmation. It comes after the controller and player, so handlers find them in place.
        SceneManage.Instance.ChangeScene(SceneManage.Instance.SceneID, 0, true, null, null);
        // True when the scene entered is the one that Leave stored as its target. Only then, and
        // while connected, is the server sent the initial position; login, Xinshou and Selcetrole
        // are left out.
        var isAwaited = SceneManage.Instance.SceneID == SceneManage.Instance.GetSceneID(SceneManage.Instance.LoadScenceName);
        if (isAwaited && id is not (EnumSceneID.UI_Login or EnumSceneID.Xinshou or EnumSceneID.Selcetrole)
            && ClientNetMgr.GetSingle().IsConnect())
            ClientSendDataMgr.GetSingle().GetWalkSend().SendInitializePosInfo();
    }

    /// <summary>Each scene is seen from its own side and height.</summary>
    private static void SetCameraInfo(EnumSceneID id)
    {
        // Rows are numbered one above the enum: the scene with value 4 uses row 5. Without a row
        // or a ThirdCamera the camera keeps its settings.
        if (Tables.Row<SceneCameraConfigNode>((int)id + 1) is not { } row)
            GameDebug.Log("此场景没摄像机或者id不对", DebugLevel.Test);
        else if (ThirdCamera.instance.Alive() is not { } camera)
            GameDebug.Log("此场景摄像机没有ThirdCamera", DebugLevel.Test);
        else
            (camera._angle, camera._flatAngle, camera._distanceToPlayer) = (row.verticalAngle, row.flatAngle, row.disToPlayer);
    }

    private void CreateMainPlayer()
    {
        if (SceneManage.Instance.SceneID is EnumSceneID.UI_Login or EnumSceneID.HotUpdateLoading)
            return;
        // The && binds first: a town always gets its player, PVP_1V1 only when a CharacterManager
        // already exists.
        if (IsTown || currentScene == GameLibrary.PVP_1V1 && CharacterManager.instance != null)
        {
            CharacterManager.GetOrCreate().CreateTownPlayer();
            _ = CreatePeople.Instance;
        }

        // Scenes without a battle manager are finished here, and so is the city.
        if (SceneBaseManager.instance.Alive() is not { } battle || currentScene == GameLibrary.UI_Major)
            return;
        SceneUIManager.Create();
        // The field has a manager but no countdown and no InitScene; it only needs the panel for
        // coming back to life.
        if (IsField)
        {
            Control.ShowGUI(UIPanelID.UIDeadToReborn);
            return;
        }

        battle.StartCD();
        // Done before InitScene, so that it finds the first chosen hero as the player. An empty
        // list or an empty first place leaves the player as it was.
        if (Global.Heros(0) is [{ } first, ..])
            GameLibrary.player = first.id;
        battle.InitScene();
    }

    private void SceneChangedHadler(EnumSceneID newScene, bool isChange, float loadTime, Action? callBack, Action? completed)
    {
        // Requests are handled by SceneManage; only arrivals matter here.
        if (!isChange)
            return;
        var isCity = newScene == EnumSceneID.UI_MajorCity01;
        // The flag is cleared at once, so this runs on the first arrival in the city and not on
        // later ones.
        if (isCity && Global.firstIntoCity)
        {
            Global.firstIntoCity = false;
            playerData.GetInstance().SaveUserInfo();
            SDKMgr.Instance.Alive()?.LocalizeSkus();
        }

        var hasLineUp = isCity || IsField
            || newScene is EnumSceneID.UI_Login or EnumSceneID.Expedition or EnumSceneID.Juedouchang;
        // Placed only if it isn't in the scene yet and its prefab exists, so a missing prefab is
        // passed over quietly.
        if (hasLineUp && World.Find(LineUp) == null && Resources.Exists(GameLibrary.PATH_UIPrefab + LineUp))
            Resource.CreatPrefabs(LineUp, null, new Vector3(10, 1000, 0), null);
        if (isCity)
            BackMajorOpenPanel();
    }

    /// <summary>Opens the panel again from which the player left the city. Those of the arenas do that by themselves.</summary>
    private void BackMajorOpenPanel()
    {
        // The first element names the panel and the rest are its arguments: [UILevel, 3] gives
        // UILevel and [3]. Null, an empty list or another kind of first element opens nothing.
        if (Global.backPanelParameter is not [UIPanelID panel, .. var parameters])
            return;
        // Leaves before backPanelParameter is cleared, so the value is still there for the arena
        // panels to read.
        if (panel is UIPanelID.UIPvP or UIPanelID.UIActivity)
        {
            if (playerData.GetInstance().mUnloc is [var unlocked, ..])
                ShowUpgradeEffectPanel.Instance.SetUpgradeData(unlocked);
            return;
        }

        // Cleared before anything opens, so the next arrival doesn't open the same panel again.
        // The arguments have already been taken out above.
        Global.backPanelParameter = null;
        switch (panel)
        {
            case UIPanelID.UIShopPanel:
                // Opened through the city's menu, which may not exist yet, so a routine waits for
                // it.
                StartRoutine(Choose(static menu => menu.OnShopBtnClick()));
                break;
            case UIPanelID.UILottery:
                StartRoutine(Choose(static menu => menu.OnAltarClick()));
                break;
            case UIPanelID.EquipDevelop:
                StartRoutine(Choose(static menu => menu.OnEquipBtn()));
                break;
            case UIPanelID.InscriptionAssemblePanel:
                StartRoutine(Choose(static menu => menu.OnInscriptionBtn()));
                break;
            case UIPanelID.UIThronePanel:
                CityWays.Open(UIPanelID.UIExpeditionEnterPanel, 2);
                UIIceTowerMgr.Instance().Show(false);
                break;
            case UIPanelID.UIEndlessTrial:
                CityWays.Open(UIPanelID.UIExpeditionEnterPanel, 2);
                CHandleMgr.GetSingle().m_UIEndlessTrialMgr.RequestData();
                break;
            case UIPanelID.UITreasurePanel:
                CityWays.Open(UIPanelID.UIExpeditionEnterPanel);
                CityWays.OpenBeside(panel, parameters);
                break;
            case UIPanelID.UIHeroDetail:
                CityWays.Open(panel, GameLibrary.fromPanelParam ?? []);
                break;
            default:
                // Only these five panels receive the stored arguments; any other opens with an
                // empty list.
                CityWays.Open(panel, panel is UIPanelID.UILevel or UIPanelID.UIFriendPanel or UIPanelID.UIArenaModePanel
                    or UIPanelID.UIExpeditionEnterPanel or UIPanelID.UIHaveJoinSocietyPanel ? parameters : []);
                break;
        }
    }

    /// <summary>The city's menu comes a moment after the city.</summary>
    private static IEnumerator Choose(Action<UI_Setting> way)
    {
        // Waits frame by frame, but gives up once the player is no longer in the city; otherwise
        // it could wait for a menu that never comes.
        while (GameLibrary.IsMajorScene() && UI_Setting.GetInstance() is null)
            yield return null;
        // Checked again because the loop also ends when the city has been left, and then the
        // choice must not be made.
        if (GameLibrary.IsMajorScene() && UI_Setting.GetInstance() is { } menu)
            way(menu);
    }
}
