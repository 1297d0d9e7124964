namespace Harbour.Game;

/// <summary>Where the game stands between scenes.</summary>
public partial class GameLibrary
{
    public const string PATH_UIPrefab = "Prefab/UIPanel/";

    /// <summary>A large guest is making their entrance.</summary>
    public static bool isBossChuChang;

    /// <summary>The server has confirmed a change of scene since login.</summary>
    public static bool serverInit;

    /// <summary>The city's first lists have been asked for since login.</summary>
    public static bool clientInitRet;

    /// <summary>The game was started by its login scene; else a scene runs by itself, offline.</summary>
    public static bool isNetworkVersion;

    /// <summary>A scene has loaded.</summary>
    public static bool ChangeSceneBool;

    /// <summary>The player is where full-detail models are shown.</summary>
    public static bool IsMajorOrLogin() =>
        SceneManage.Instance.SceneID is EnumSceneID.UI_MajorCity01 or EnumSceneID.UI_Login or EnumSceneID.Selcetrole;
}
