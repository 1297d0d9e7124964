namespace Harbour.Game;

/// <summary>A line that runs over the screen.</summary>
public sealed partial class MarqueeData;
