using Harbour.Engine;

namespace Harbour.Game;

// Where the game stands between scenes, and which scene it is in.
public partial class GameLibrary
{
    // Panels of battles.
    public const string UIFlopCardPanel = "FlopPanel";
    public const string UIArenaWinPanel = "ArenaWinPanel";
    public const string UIAbattoirWinPanel = "AbattoirWinPanel";
    public const string UIExpeditionWinPanel = "ExpeditionWinPanel";
    public const string UIGamePromptPanel = "GamePrompt";
    public const string UIMobaStatInfo = "MobaStatInfo";

    /// <summary>The city is seen through the main hero's eyes, turned along these axes.</summary>
    public static bool VRMode;
    public static bool Horizontal = true;
    public static bool Vertical = true;

    /// <summary>The server has confirmed a change of scene since login.</summary>
    public static bool serverInit;

    /// <summary>The city's first lists have been asked for since login.</summary>
    public static bool clientInitRet;

    /// <summary>The game was started by its login scene; else a scene runs by itself, offline.</summary>
    [OutlivesAccount] public static bool isNetworkVersion;

    /// <summary>A scene has loaded.</summary>
    [OutlivesAccount] public static bool ChangeSceneBool = true;

    public static bool IsMajorScene() => SceneManage.Instance.SceneID == EnumSceneID.UI_MajorCity01;

    public static bool IsLoginScene() => SceneManage.Instance.SceneID == EnumSceneID.UI_Login;

    /// <summary>The player is where full-detail models are shown.</summary>
    public static bool IsMajorOrLogin() =>
        SceneManage.Instance.SceneID is EnumSceneID.UI_MajorCity01 or EnumSceneID.UI_Login or EnumSceneID.Selcetrole;

    /// <summary>The city, or one of the field maps that all players share.</summary>
    public static bool IsMajorOrYwScene() =>
        SceneManage.Instance.SceneID is EnumSceneID.UI_MajorCity01 or EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW;

    public static bool CheckInCopy() => World.Current.SceneName != UI_Major;

    /// <summary>Players see each other there.</summary>
    public static bool CheckSceneNeedSync(string mCurSceneName) => mCurSceneName is UI_Major or LGhuangyuan or Shiguangsenlin_YW;

    public static bool CheckSceneNeedSync() => CheckSceneNeedSync(World.Current.SceneName);
}
