namespace Harbour.Game;

/// <summary>A task that the player has or can take.</summary>
public sealed partial class TaskData;
