using Harbour.Engine;

namespace Harbour.Game;

// The battle that is being entered, how it runs, and what came of it.
public partial class GameLibrary
{
    // The level that is being entered: its scene, chapter map, id and kind.
    public static string? chooseFB;
    public static int mapId = 1;
    public static int dungeonId;
    public static int dungeonType = 1;

    /// <summary>A large guest is making their entrance.</summary>
    public static bool isBossChuChang;

    /// <summary>Other players wait while it is true; nothing sets it so far.</summary>
    public static bool isSkipingScene;

    public static bool isMoba;
    public static bool isPVP3;

    /// <summary>A battle of the 1v1 map was settled and the lobby hasn't shown the new rank yet.</summary>
    public static bool isMobaFinish;
    public static bool m_IsOpenUIEndlessTrial;

    /// <summary>Nothing sets or reads it: the small map always shows its units.</summary>
    public static byte playerstate;

    /// <summary>The heroes fight by themselves.</summary>
    public static bool autoMode;
    public static BossBlood? bossBlood;

    /// <summary>The panel to return to after the battle, and what it is opened with.</summary>
    public static UIPanelID fromPanel;
    public static object[]? fromPanelParam;

    /// <summary>Between these times of the server's the battle counts.</summary>
    public static long starTime;
    public static long endTime = 300;

    /// <summary>The battle's three stars (1 is won), and the conditions for them.</summary>
    public static int[] star = new int[3];
    public static OrderedDictionary<int, bool> meetStar = [];

    /// <summary>How far one has come with each condition, such as "13/20"; empty where there is nothing to count.</summary>
    public static string[] starCounts = [];

    /// <summary>Items and gold of the last settlement; the items are shown once.</summary>
    public static OrderedDictionary<long, int>? receiveGoods = [];
    public static int receiveGolds;

    /// <summary>What the player learned from it; none when the server didn't say.</summary>
    public static int? receiveExperience;

    /// <summary>Where the newcomers' guide stands in battle.</summary>
    public static long scripid;
    public static short typeid;
    public static short stepid;

    /// <summary>Nothing reads it: how many other players are shown is up to the picture's quality.</summary>
    public bool isLoadOtherPepole = true;

    /// <summary>Traps that lie on the ground, and how many may.</summary>
    public List<SceneObject> trap_queue = [];
    public int count = 6;

    /// <summary>The running battle is of this kind.</summary>
    public static bool CheckSceneType(SceneType type) => SceneBaseManager.instance.Alive() is { } scene && scene.sceneType == type;

    public static bool CheckSceneMoba() => BattleKind.Running.IsMatch;

    public static bool CheckSceneArena() => BattleKind.Running.IsWatched;

    public static bool CheckSceneExpedition() => CheckSceneType(SceneType.Expedition);
}
