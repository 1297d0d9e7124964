/*
 * Makes a scene object a gathering place: setting collectID picks its table row and puts up the
 * name, and OnCreated sees that it can be tapped. A tap only hands the main task to TaskOperation;
 * gathering starts when TaskCollectOpration is called, which opens UITaskCollectPanel. Both share
 * TaskManager's isCollecting, raised here and lowered when that panel is destroyed; while it is
 * up, no point begins another gathering and the names stay hidden.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something lies there to be gathered, mended or lit. Its name stands over it.</summary>
public sealed class TaskCollectPoint : Component
{
    private const int Gathering = 3;
    private const float BarSeconds = 2;
    private const float OverThing = 0.15f, NameSight = 5;

    private static readonly Vector3 Room = new(0.5f, 0.5f, 0.5f);

    private HeadName? collectName;
    private long id;

    /// <summary>Its row.</summary>
    public long collectID
    {
        get => id;
        set
        {
            id = value;
            var name = Tables.Row<CollectNode>(value)?.resourcename ?? "";
            collectName = Object.GetOrAddComponent<HeadName>();
            collectName.Sight = NameSight;
            // The name floats 0.15 above the model's top; without a model it stands at 0.5 + 0.15
            // = 0.65.
            collectName.Show(name, (GetComponent<ModelRenderer>() is { Model: { } model } ? model.Plain.High.Y : Room.Y)
                + OverThing);
        }
    }

    /// <summary>Begins to gather one thing, if a task still wants it.</summary>
    /// <returns>Whether the hero is at it.</returns>
    public bool TaskCollectOpration()
    {
        var tasks = TaskManager.Single();
        if (UITaskCollectPanel.Instance != null || tasks.isCollecting)
            return false;
        // Just the first thing of the row counts. A missing row, an empty list or a thing that
        // isn't wanted ends here, before any state has changed.
        if (Tables.Row<CollectNode>(id) is not { collectid: { Length: > 0 } things } row || !IsWanted(tasks, things[0, 0]))
            return false;
        tasks.isCollecting = true;
        CharacterManager.playerCS.Alive()?.pm?.RotateTo(Object.Position);
        CharacterManager.playerCS.Alive()?.Collection();
        // The order and types of these values must match the list pattern in the panel's SetUI, or
        // its bar doesn't start.
        Control.ShowGUI(UIPanelID.UITaskCollectPanel,
            [row.note, BarSeconds, things[0, 0], TaskProgressBarType.Collect, null, TaskClass.Main]);
        return true;
    }

    protected override void OnCreated()
    {
        if (GetComponent<BoxCollider>() != null)
            return;
        var body = Object.AddComponent<BoxCollider>();
        (body.Size, body.Centre) = (Room, new Vector3(0, Room.Y / 2, 0));
    }

    /// <summary>Its name makes way for what comes off it.</summary>
    protected override void OnFrame()
    {
        if (collectName != null)
            collectName.IsHidden = TaskManager.Single().isCollecting;
    }

    /// <summary>
    /// An accepted bounty aimed at this place is asked first and is enough while its count is
    /// short. Otherwise the gathering tasks decide, each with two pairs of thing and amount: with
    /// opt5 at 3, holding 2 still wants one more, holding 3 doesn't.
    /// </summary>
    private bool IsWanted(TaskManager tasks, long thing)
    {
        var bounty = EveryTaskModel.Instance.itList.Find(task => task.state == (int)TaskProgress.Accept && task.taskTarget == id);
        if (bounty is { type: Gathering } && bounty.countIndex < bounty.count)
            return true;
        var have = tasks.TaskItemCountsDic.GetValueOrDefault(thing);
        return tasks.TaskToCaijiDic.Values.Any(task =>
            task.opt4 == thing && have < task.opt5 || task.opt6 == thing && have < task.opt7);
    }

    /// <summary>A tap leads the hero there, when a task wants something of it.</summary>
    private void OnTap(Vector3 place)
    {
        if (TouchRouter.IsOverWidget || Control.HasFullScreenUIActive() || !GUIManager.Instance.CheckButtonOnClick(0.3f))
            return;
        if (TaskManager.MainTask is not { taskProgress: TaskProgress.Accept, tasknode: { } row } task
            || row.opt5?.Contains(id) != true && row.Places.Ids?.Contains(id) != true)
            return;
        if (TaskManager.taskdata?.taskItem != task)
            TaskManager.taskdata = new TaskData { taskItem = task, taskState = task.taskProgress };
        TaskOperation.Single().SetCurrentTaskItem(task);
    }
}
