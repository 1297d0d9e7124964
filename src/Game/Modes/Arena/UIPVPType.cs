namespace Harbour.Game;

/// <summary>The door of the duels that opens at once.</summary>
public enum UIPVPType { Null, Abattoir, Arena }
