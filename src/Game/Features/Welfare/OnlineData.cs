namespace Harbour.Game;

/// <summary>The rewards for time online today.</summary>
public static partial class OnlineData
{
    /// <summary>The reward that comes next, counted from 0.</summary>
    public static int currRewardId;
}
