namespace Harbour.Game;

// The chapter maps: the level chosen there, its line-up, sweeps.
public static partial class Global
{
    /// <summary>The server has let the player into the chosen level; its scene is still to be loaded.</summary>
    public static bool isLevelGranted;

    /// <summary>The player knows that the line-up has room for more heroes.</summary>
    public static bool isRoomTold;

    /// <summary>The level or trial chosen for the next battle.</summary>
    public static int openSceenID;

    // Sweeps: what the runs won, whether they run, how many were asked for.
    public static List<object?> item_c = [];
    public static bool isSaoDang;
    public static int autoScenceCount = 1;

    // The chapter map as it was last shown.
    public static int LastMapID;
    public static int LastPassLevelCount;
    public static int LastMapType = 1;
}
