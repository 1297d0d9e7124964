using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Walks the player's unit to where a task is done.</summary>
public sealed partial class TaskAutoTraceManager : Component
{
    public static TaskAutoTraceManager? _instance;

    /// <summary>The player goes their own way.</summary>
    public void StopTaskAutoFindWay() => NotYet.Built("TaskAutoTraceManager.StopTaskAutoFindWay");
}
