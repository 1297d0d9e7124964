namespace Harbour.Game;

/// <summary>The tasks at the edge of the city's screen.</summary>
public abstract partial class UITaskTracker : GUIBase;
