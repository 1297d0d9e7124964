using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player has of the welfare pages.</summary>
[PerAccount]
public sealed partial class WelfareModel : Singleton<WelfareModel>
{
    /// <summary>How often the player has shared the game, and whether today.</summary>
    public int sharecount;
    public bool issharetoday;

    // Told when these change: the page on which the player shares.
    public Action? UpdateTips;
    public Action? UpdateRewards;
}
