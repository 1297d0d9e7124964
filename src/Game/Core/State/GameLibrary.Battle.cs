using Harbour.Engine;

namespace Harbour.Game;

// The level or battle that was chosen, and what came of it; how far the player is on the chapter maps.
public partial class GameLibrary
{
    /// <summary>The town's player unit is still to be built after a change of scene.</summary>
    public static bool isSkipingScene;

    public static bool isMoba;
    public static bool isPVP3;

    /// <summary>A battle of the 1v1 map was settled and the lobby hasn't shown the new rank yet.</summary>
    public static bool isMobaFinish;
    public static bool m_IsOpenUIEndlessTrial;

    /// <summary>1: the small map shows no units.</summary>
    public static byte playerstate;

    /// <summary>The heroes fight by themselves.</summary>
    public static bool autoMode;
    public static BossBlood? bossBlood;

    // The level that is being entered: its scene, chapter map, id and kind.
    public static string? chooseFB;
    public static int mapId = 1;
    public static int dungeonId;
    public static int dungeonType = 1;

    /// <summary>The panel to return to after the battle, and what it is opened with.</summary>
    public static UIPanelID fromPanel;
    public static object[]? fromPanelParam;

    /// <summary>Between these times of the server's the battle counts.</summary>
    public static long starTime;
    public static long endTime = 300;

    /// <summary>The battle's three stars (1 is won), and the conditions for them.</summary>
    public static int[] star = new int[3];
    public static OrderedDictionary<int, bool> meetStar = [];
    public static OrderedDictionary<int, int> DungeonStarDic = [];

    /// <summary>The level last won.</summary>
    public static int WinDungenonId;

    /// <summary>Items and gold of the last settlement; the items are shown once.</summary>
    public static OrderedDictionary<long, int>? receiveGoods = [];
    public static int receiveGolds;

    /// <summary>What the player learned from it; none when the server didn't say.</summary>
    public static int? receiveExperience;

    /// <summary>Stars by chapter map and level; negative ones mark a level that is closed.</summary>
    public static OrderedDictionary<int, OrderedDictionary<int, int[]>> mapOrdinary = [];

    /// <summary>For each elite level: tries left today, tries bought, the day.</summary>
    public static OrderedDictionary<int, int[]> mapElite = [];

    /// <summary>Chests of stars, by chapter map and page; and those last received.</summary>
    public static OrderedDictionary<int, int[][]> mapBox = [];
    public static int[][]? box;

    // Trials: their counts and stars, and which are open.
    public static OrderedDictionary<int, int> eventdList = [];
    public static OrderedDictionary<int, List<int[]>> eventsList = [];
    public static int[]? eventOpen;

    /// <summary>The day's fights in the arena: date, end of the pause, purchases, fights left.</summary>
    public static object[]? ArenaNumber;
    public static bool ShowSocietyBossBt;

    /// <summary>What is about to be sold: item and count.</summary>
    public static List<object> saleItemList = [];

    /// <summary>Where the newcomers' guide stands in battle.</summary>
    public static long scripid;
    public static short typeid;
    public static short stepid;

    /// <summary>Other players may be shown.</summary>
    public bool isLoadOtherPepole = true;

    /// <summary>Traps that lie on the ground, and how many may.</summary>
    public List<SceneObject> trap_queue = [];
    public int count = 6;

    /// <summary>The most stars a hero can have.</summary>
    public const int HeroStar = 6;
}
