using Harbour.Engine;

namespace Harbour.Game;

// What the tasks call of the panels of dialogues. Whoever builds a panel takes its declaration away from here.

/// <summary>Somebody talks to the player.</summary>
public abstract partial class UIDialogue : GUIBase
{
    /// <summary>Hears that the player has read a line of a task.</summary>
    public static TaskOperation.OnChatFinish? OnChatFinishEvent;

    public static List<string> contonts = [];
    public static UIDialogue? instance;

    public void RefreshDialogueData() => NotYet.Built("UIDialogue.RefreshDialogueData");
}

/// <summary>Says over the screen that a task was taken or done, and that the hero walks by themselves.</summary>
public abstract partial class UITaskEffectPanel : GUIBase
{
    public static UITaskEffectPanel? instance;

    public void ShowTaskEffect(TaskEffectType type) => NotYet.Built("UITaskEffectPanel.ShowTaskEffect");

    public void SetZDXLEffect(bool isXunlu) => NotYet.Built("UITaskEffectPanel.SetZDXLEffect");
}

public enum TaskEffectType
{
    AcceptTask = 0,
    SucceedTask = 1,
    ArriveTarget = 2,
    AutoXunlu = 3,
}

public partial class PlayerMotion
{
    /// <summary>Gathers what lies around the hero.</summary>
    public void CollectTarget() => NotYet.Built("PlayerMotion.CollectTarget");

    /// <summary>Opens the game of the place where the hero stands: `TaskManager.taskMoveType` says which.</summary>
    public void TaskWaBao() => NotYet.Built("PlayerMotion.TaskWaBao");
}
