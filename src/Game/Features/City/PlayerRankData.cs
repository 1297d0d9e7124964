namespace Harbour.Game;

/// <summary>The ranking lists as the player sees them.</summary>
public sealed partial class PlayerRankData;
