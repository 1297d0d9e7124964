namespace Harbour.Game;

/// <summary>The player's achievements.</summary>
public sealed partial class UIAchieveData
{
    /// <summary>The achievement level.</summary>
    public static int jindu_level;
}
