using Harbour.Engine;

namespace Harbour.Game;

// Switches of the developers, as players' builds have them.
public static partial class Global
{
    /// <summary>Left Shift and T open the panel that leads to any task.</summary>
    [OutlivesAccount] public static bool taskGM;

    /// <summary>A key ends the fight that teaches newcomers.</summary>
    public static bool isSkipXinshou;

    /// <summary>Battles have a button that ends them early.</summary>
    public static bool isOverBtn;

    /// <summary>Units are checked against the walkable ground.</summary>
    public static bool isNavGrid;

    /// <summary>No hand points the way, and no function is announced.</summary>
    [OutlivesAccount] public static bool IsCloseBranchGuide;
}
