namespace Harbour.Game;

/// <summary>A side of the screen.</summary>
public enum LeftOrRight { Left, Right }
