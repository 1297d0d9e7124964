using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns a task into the next thing that the player does.</summary>
public static partial class TaskOperation
{
    /// <summary>The player's main task, if it is to be done in this level; else 0.</summary>
    public static int IntoFubenGetTaskID(int fubenId) => NotYet.Built("TaskOperation.IntoFubenGetTaskID", 0);
}
