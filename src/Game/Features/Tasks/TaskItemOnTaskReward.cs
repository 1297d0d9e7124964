using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A reward of a task as the panel of rewards shows it.</summary>
public abstract partial class TaskItemOnTaskReward : Component
{
    /// <summary>The rewards on the screen hold experience, which will fly to its bar.</summary>
    public static bool HasExpItem;
}
