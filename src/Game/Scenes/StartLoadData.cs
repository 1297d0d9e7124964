using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>
/// Brings each scene to life once it has loaded: its music, its controller, the player in it, and at last the word to
/// everybody that it has been entered.
/// </summary>
public sealed partial class StartLoadData : Component
{
    private static StartLoadData? instance;

    /// <summary>A dungeon that a scene's own template names; 0 when added at run time.</summary>
    public int SceneID;

    private string currentScene = "";
    private EnumSceneID sceneID;

    public static StartLoadData? GetInstance() => instance.Alive();

    public void RegisterBaseScene() => SceneManage.Instance.RegisterBaseScene();

    protected override void OnCreated()
    {
        if (instance != null)
        {
            Destroy();
            return;
        }

        instance = this;
        currentScene = World.Current.SceneName;
        if (currentScene == "UI_Login")
            Object.KeepAcrossScenes();
        World.Current.SceneLoaded += OnSceneLoaded;
        RegisterBaseScene();
        SceneManage.Instance.SceneChanged += SceneChangedHadler;
        GameLibrary.isNetworkVersion = true;
        AudioController.Instance.Load(SceneManage.Instance.GetSceneID(currentScene));
    }

    protected override void OnFrame() => Tick.Update();

    protected override void OnDestroyed()
    {
        World.Current.SceneLoaded -= OnSceneLoaded;
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    private void OnSceneLoaded(string name)
    {
        currentScene = name;
        PictureSetting.Apply();
        var id = SceneManage.Instance.GetSceneID(name);
        if (id != EnumSceneID.Null)
        {
            sceneID = id;
            SceneManage.Instance.SetCurrentScene(id);
            SceneManage.Instance.SceneType = SceneManage.Instance.GetSceneInfo(id)?.type ?? SceneManage.Instance.SceneType;
        }

        if (id != EnumSceneID.UILoading)
            Enter(id);
        GameLibrary.ChangeSceneBool = true;
    }

    private void Enter(EnumSceneID id)
    {
        AudioController.Instance.Load(id);
        CreateInitGo();
        CreateMainPlayer();
        SceneManage.Instance.ChangeScene(SceneManage.Instance.SceneID, 0, true, null, null);
        var isAwaited = SceneManage.Instance.SceneID == SceneManage.Instance.GetSceneID(SceneManage.Instance.LoadScenceName);
        if (isAwaited && id is not (EnumSceneID.UI_Login or EnumSceneID.Xinshou or EnumSceneID.Selcetrole) && ClientNetMgr.GetSingle().IsConnect())
            NotYet.Built("the player's place on field maps");
    }

    /// <summary>The controllers of battles and of the field maps.</summary>
    private void CreateInitGo()
    {
        if (sceneID is not (EnumSceneID.UI_Login or EnumSceneID.UI_MajorCity01 or EnumSceneID.Selcetrole or EnumSceneID.HotUpdateLoading))
            NotYet.Built("controllers of " + currentScene);
    }

    private void CreateMainPlayer()
    {
        if (currentScene is "UI_MajorCity01" or "LGhuangyuan" or "Shiguangsenlin_YW")
        {
            CharacterManager.GetOrCreate().CreateTownPlayer();
            _ = CreatePeople.Instance;
        }
    }

    private void SceneChangedHadler(EnumSceneID newScene, bool isChange, float loadTime, Action? callBack, Action? completed)
    {
        if (!isChange || newScene != EnumSceneID.UI_MajorCity01)
            return;
        if (Global.firstIntoCity)
        {
            Global.firstIntoCity = false;
            playerData.GetInstance().SaveUserInfo();
        }

        BackMajorOpenPanel();
    }

    /// <summary>Opens the panel again from which the player left the city.</summary>
    private void BackMajorOpenPanel()
    {
        if (Global.backPanelParameter is not [UIPanelID panel, .. var parameters])
            return;
        Global.backPanelParameter = null;
        Control.ShowGUI(panel, EnumOpenUIType.Fullscreen, false, panel == UIPanelID.UILevel ? parameters : null);
    }
}
