namespace Harbour.Game;

/// <summary>What the player owns.</summary>
public sealed partial class BagData
{
    public long diamond;
}
