namespace Harbour.Game;

/// <summary>The player's achievements.</summary>
public sealed partial class UIAchieveData;
