using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Every scene of the game.</summary>
public enum EnumSceneID
{
    Null = -1,
    UI_Login = 0,
    UI_MajorCity01 = 1,
    UILoading = 2,
    LGhuangyuan = 3,
    Selcetrole = 90,
}

/// <summary>Knows all scenes, and changes from one to the next.</summary>
public sealed partial class SceneManage : Singleton<SceneManage>
{
    /// <summary>The current scene.</summary>
    public EnumSceneID SceneID { get; private set; } = EnumSceneID.Null;

    public void ChangeScene(EnumSceneID newScene, float loadTime, bool isChange, Action? callBack, Action? completed) =>
        NotYet.Built("SceneManage.ChangeScene");
}
