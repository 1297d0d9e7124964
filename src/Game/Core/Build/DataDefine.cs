namespace Harbour.Game;

/// <summary>What this build is set to, and limits that never change.</summary>
public static partial class DataDefine
{
    /// <summary>The largest frame of the game protocol, in bytes.</summary>
    public const int MAX_PACKET_SIZE = 1048576;

    /// <summary>The one level whose debug lines are printed.</summary>
    public static DebugLevel isPrintDebugInfo = DebugLevel.None;
}
