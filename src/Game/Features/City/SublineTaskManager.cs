using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Leads the player through a side task, screen by screen.</summary>
public sealed partial class SublineTaskManager : Singleton<SublineTaskManager>
{
    /// <summary>A side task is being shown.</summary>
    public bool isSublineGuide;

    /// <summary>The task that is shown now, and the one with which the guide began.</summary>
    public int currTaskId;
    public int startTaskId;

    public TaskData? currTaskData;

    /// <summary>Shows a step of the task's guide.</summary>
    public void BeginSublineGuide(TaskData taskData, int step, float delay) => NotYet.Built("SublineTaskManager.BeginSublineGuide");

    /// <summary>Shows a step if the player is being led at all.</summary>
    public void GoOn(int step)
    {
        if (isSublineGuide && currTaskData != null)
            BeginSublineGuide(currTaskData, step, 0);
    }

    /// <summary>The player goes their own way: the guide ends.</summary>
    public void Leave()
    {
        if (!isSublineGuide || currTaskData == null)
            return;
        isSublineGuide = false;
        currTaskData = null;
        DestroyAllGuideHand();
    }

    /// <summary>Takes away the hand and what it says.</summary>
    public void DestroyAllGuideHand()
    {
        if (isSublineGuide)
            NotYet.Built("SublineTaskManager.DestroyAllGuideHand");
    }
}
