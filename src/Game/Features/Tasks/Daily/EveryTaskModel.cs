using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A daily task or a bounty, with how far it is.</summary>
public sealed class EveryTaskData
{
    public int id, mapId;

    /// <summary>A bounty's person, place or monster.</summary>
    public long taskTarget;

    /// <summary>As <see cref="TaskProgress"/>.</summary>
    public int state;
    public string taskName = "", des = "", taskListDes = "", iconName = "";

    /// <summary>The points of a daily task, and the panel where it is done.</summary>
    public int active, leave_for;
    public int type, count, countIndex, scriptId, unlockSystem, released;

    /// <summary>What opens a locked one, and at which level.</summary>
    public string deblockingDes = "";
    public int open;

    /// <summary>A bounty's stars, which name its reward, too.</summary>
    public int star;
    public long useprops_id;
    public string redKey = "";
}

/// <summary>The day's tasks and bounties, its points and boxes.</summary>
[PerAccount]
public sealed partial class EveryTaskModel : Singleton<EveryTaskModel>
{
    private const int BoxRows = 3;

    public int box1State, box2State, box3State, box4State;

    /// <summary>Daily tasks, then bounties, in the order in which they are shown.</summary>
    public List<EveryTaskData> itemList = [];
    public List<EveryTaskData> itList = [];

    /// <summary>How many bounties may still be taken today, and how often new ones were paid for.</summary>
    public int getCount = 5;
    public int refreshCount;
    public List<int> refreshCost = [];

    /// <summary>Today's points.</summary>
    public int ActiveIndex { get; set; }

    /// <summary>Which of the three rows of boxes is today's, counted from 0.</summary>
    public int Id => TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime()).Day % BoxRows;

    /// <summary>Today's boxes.</summary>
    public DayActiveNode? dailyTasks => Tables.Row<DayActiveNode>(Id + 1);

    public void Clear()
    {
        itemList.Clear();
        itList.Clear();
    }
}
