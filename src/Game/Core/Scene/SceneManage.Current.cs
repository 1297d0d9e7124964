namespace Harbour.Game;

// Where the player is: all of the game may ask for that.
public sealed partial class SceneManage : Singleton<SceneManage>
{
    /// <summary>The current scene.</summary>
    public EnumSceneID SceneID { get; private set; } = EnumSceneID.Null;

    public EnumSceneType SceneType { get; set; } = EnumSceneType.Null;

    /// <summary>File name of what the loading screen loads next.</summary>
    public string LoadScenceName { get; set; } = "";

    /// <summary>The scene that was left for the last change.</summary>
    public string LastScene { get; private set; } = "";

    /// <summary>Battle units keep to a grid of ground cells.</summary>
    public bool IsAllowNavGrid { get; set; }

    public partial void ChangeScene(EnumSceneID newScene, float loadTime, bool isChange, Action? callBack, Action? completed);

    public partial void CallLoad();

    public void SetCurrentScene(EnumSceneID scene) => SceneID = scene;
}
