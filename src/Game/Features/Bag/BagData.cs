namespace Harbour.Game;

/// <summary>What the player owns.</summary>
public sealed partial class BagData
{
    public long diamond;

    /// <summary>The player's energy.</summary>
    public int strength;
    public int vitality;
}
