namespace Harbour.Game;

/// <summary>The player's achievements.</summary>
public sealed partial class UIAchieveData
{
    /// <summary>The list of achievements is to be built anew when it is next shown.</summary>
    public bool B_achieve1scrv;

    /// <summary>The achievement level.</summary>
    public static int jindu_level;

    /// <summary>The player's place among all; 0 without one.</summary>
    public int AllServiceRanking { get; set; }
}
