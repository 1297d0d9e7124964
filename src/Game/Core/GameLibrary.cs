using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Looks up what the whole game shares.</summary>
public partial class GameLibrary
{
    /// <summary>The heroes fight by themselves.</summary>
    public static bool autoMode;
    public static bool isMoba;

    private static GameLibrary? instance;

    /// <summary>Every item by its id, whichever table it comes from.</summary>
    public OrderedDictionary<long, ItemNodeState> ItemStateList = [];

    /// <summary>The player's main hero.</summary>
    public static long mainPlayer = 201000200;

    /// <summary>The player's hero where the account plays already, and the role's name.</summary>
    public static long player;
    public static string nickName = "";

    /// <summary>The level that is being entered.</summary>
    public static long dungeonId;

    public static GameLibrary Instance() => instance ??= new GameLibrary();

    /// <summary>The running battle is of this kind.</summary>
    public static bool CheckSceneType(SceneType type) => SceneBaseManager.instance.Alive() is { } scene && scene.sceneType == type;

    /// <summary>What a hero wears when the player has chosen nothing; null when there is none.</summary>
    public static SkinData? GetDefaultHeroSkin(HeroPbData? heroNode) =>
        heroNode?.skinId?.value is [var first, ..] ? DatasManager.Instance.GetData<SkinData>(first) : null;
}
