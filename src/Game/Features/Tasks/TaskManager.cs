using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's tasks, and the dialogue that is on.</summary>
[PerAccount]
public sealed partial class TaskManager
{
    private static TaskManager? single;

    public DialogItem? CurrentShowDialogItem;

    /// <summary>Rewards that are still to be shown.</summary>
    public List<ItemData> itemlist = [];

    /// <summary>How the rewards are to be shown.</summary>
    public int showResult;

    public static TaskManager Single() => single ??= new TaskManager();
}

/// <summary>A step of a dialogue.</summary>
public sealed partial class DialogItem
{
    public int[]? user;
}
