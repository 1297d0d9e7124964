namespace Harbour.Game;

/// <summary>How far the player has climbed the tower.</summary>
public sealed partial class UIThroneData
{
    /// <summary>Floors that are done.</summary>
    public int layer;
}
