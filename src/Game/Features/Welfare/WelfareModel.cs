namespace Harbour.Game;

/// <summary>What the player has of the welfare pages.</summary>
public sealed partial class WelfareModel : Singleton<WelfareModel>
{
    /// <summary>How often the player has shared the game.</summary>
    public int sharecount;
}
