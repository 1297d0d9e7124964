/*
 * Runs the timed bar for gathering a thing or handing one over. SetUI takes the job from its
 * argument list and raises isStart, ShowHandler empties the bar, and OnFrame fills it, reports
 * once and hides the panel after a short fade. The bar's type picks the report: a gathered thing
 * is told for the bounties and tasks that ask for it, a hand-over goes out through ClickNpc.
 * Destroying the panel lowers TaskManager's isCollecting, which lets TaskCollectPoint begin again.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the bar of <see cref="UITaskCollectPanel"/> stands for.</summary>
public enum TaskProgressBarType { Null = 0, Collect = 1, SendLetter = 2 }

/// <summary>A bar that fills while the hero gathers something or hands it over. Once it is full the server is told.</summary>
public sealed class UITaskCollectPanel : GUIBase
{
    private const int Gathering = 3, Letter = 9;
    private const int ByBounty = 1, Bounty = 2;
    private const float FadeSeconds = 0.1f;

    private static UITaskCollectPanel? instance;

    public GUISingleLabel operateName;

    private GUISingleProgressBar progressBar = null!;
    private RightMoment moment = null!;
    private string operateNameS = "";
    private float dutiaoTime;
    private long collectgoodsID;
    private TaskProgressBarType taskPBType;
    private FubenTaskData? fubenTaskData;
    private TaskClass taskClass;
    private bool isStart;

    public UITaskCollectPanel() => instance = this;

    public static UITaskCollectPanel? Instance => instance.Alive();

    private static TaskManager Tasks => TaskManager.Single();

    public override UIPanelID GetUIKey() => UIPanelID.UITaskCollectPanel;

    /// <summary>What is done, for how many seconds, the thing that is gathered, for what, and the task.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // A list of another length, order or type fails the pattern, even an int where the seconds
        // should be a float. isStart then keeps its value, false on a new panel, and the bar
        // stands still. Only the task may be null.
        if (uiParams is [string name, float seconds, long thing, TaskProgressBarType kind, var task, TaskClass list])
        {
            (operateNameS, dutiaoTime, collectgoodsID, taskPBType) = (name, seconds, thing, kind);
            (fubenTaskData, taskClass, isStart) = (task as FubenTaskData, list, true);
        }

        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        progressBar = Object.Find<GUISingleProgressBar>("ProgressBar");
        moment = Object.Find<RightMoment>("Moment");
    }

    protected override void ShowHandler()
    {
        progressBar.InValue(0, 100);
        if (!isStart)
            return;
        operateName.text = operateNameS;
        moment.Begin(taskPBType == TaskProgressBarType.Collect);
    }

    protected override void OnFrame()
    {
        if (!isStart || progressBar == null)
            return;
        if (moment.IsMet(progressBar.currentValue / progressBar.maxValue))
            progressBar.currentValue = progressBar.maxValue;
        // Each frame adds its share of the whole: with 2 seconds and a maximum of 100, a frame of
        // 0.02 seconds adds 1. A duration of zero or less fills the bar at once and avoids the
        // division.
        progressBar.currentValue += dutiaoTime > 0 ? Time.Delta / dutiaoTime * progressBar.maxValue : progressBar.maxValue;
        if (progressBar.currentValue < progressBar.maxValue)
            return;
        // Lowered as soon as the bar is full, because the panel lives on through the fade and
        // later frames would send the same report again.
        isStart = false;
        if (taskPBType == TaskProgressBarType.Collect)
            TellGathered();
        else if (taskPBType == TaskProgressBarType.SendLetter)
            TellHandedOver();
        GetComponent<FadeTween>()?.PlayForward();
        CallLater(() => Control.HideGUI(GetUIKey()), FadeSeconds);
    }

    /// <summary>However the panel goes, the hero may gather again.</summary>
    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Tasks.isCollecting = false;
    }

    /// <summary>
    /// The list number tells how the task number is to be read: with ByBounty it is an index into
    /// itList, with 0 the task's own id. The last argument only goes into the BuriedPointCall text.
    /// </summary>
    private static void TellGathered(int task, long thing, int list, int noted)
    {
        ClientSendDataMgr.GetSingle().GetTaskSend().SendCompleteGatherTask(C2SMessageType.Active, task, thing, 1, list);
        BuriedPointMgr.BuriedPointCall(ModuleType.Task, ModuleInstructType.Complete_GatherTask, true,
            $"taskID: {noted}, collectItemID: {thing}");
    }

    private void TellGathered()
    {
        var bounties = EveryTaskModel.Instance.itList;
        for (var i = 0; i < bounties.Count; i++)
        {
            // A bounty names its target, not the thing, so the target is turned into an item id
            // before the two are compared.
            if (bounties[i].type == Gathering
                && UIActivitiesManager.Instance.GetCollectItemID(bounties[i].taskTarget) == collectgoodsID)
                TellGathered(i, collectgoodsID, ByBounty, TaskManager.MainTask?.missionid ?? 0);
        }

        foreach (var task in Tasks.TaskToCaijiDic.Values)
        {
            foreach (var thing in (ReadOnlySpan<long>)[task.opt4, task.opt6])
            {
                if (thing == collectgoodsID)
                    TellGathered(task.taskId, thing, 0, task.taskId);
            }
        }

        TaskWork.Finish(TaskKind.Gather, collectgoodsID);
    }

    /// <summary>
    /// A full bar doesn't always send something: a Reward hand-over needs a bounty of type Letter,
    /// a Main one needs a task whose opt5 person has tasks listed.
    /// </summary>
    private void TellHandedOver()
    {
        var send = ClientSendDataMgr.GetSingle().GetTaskSend();
        var bounties = EveryTaskModel.Instance.itList;
        if (taskClass == TaskClass.Reward && bounties.Exists(static task => task.type == Letter))
        {
            foreach (var _ in bounties.Where(static task => task.state == (int)TaskProgress.Accept))
                send.ClickNpc(0, 0, 0, Bounty);
        }
        else if (taskClass == TaskClass.Main && fubenTaskData is { opt5: var person }
            && TaskManager.NpcTaskListDic.GetValueOrDefault(person) is { Count: > 0 } tasks)
        {
            // The last entry is the one that counts, as when TaskNPC is tapped; its key is sent as
            // the id.
            var (id, task) = tasks.GetAt(tasks.Count - 1);
            send.ClickNpc(person, id, task.parm0, 0);
        }
    }
}
