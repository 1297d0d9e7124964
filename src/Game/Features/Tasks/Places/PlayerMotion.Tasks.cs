using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What the hero does where a task has led them: gathers, or works with their hands.
public partial class PlayerMotion
{
    private const int DailyGathering = 3, DailyAccepted = 2;
    private const float Reach = 1.5f;
    private const float BeforeGathering = 0.5f, BetweenGatherings = 0.4f;
    private const float StickSlack = 0.1f;

    /// <summary>The places to gather from, once for each thing that is still wanted.</summary>
    private readonly List<TaskCollectPoint> _TcpList = [];

    /// <summary>The hero gathers: nothing else begins.</summary>
    private bool isFirst;
    private Routine? _McurCor;

    internal static bool IsSteered => SteeringKeys.Way is var way && MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Y)) > StickSlack;

    /// <summary>The hero stands where a task wants something: off the mount, and at it.</summary>
    public void CollectTarget()
    {
        AddTaskRide();
        TaskCollection(nav);
    }

    private void TaskCollection(NavigationAgent nav)
    {
        if (isFirst || Tables.Row<CollectNode>(TaskManager.Single().taskAutoTraceID) is not { } row)
            return;
        isFirst = true;
        _TcpList.Clear();
        var around = new List<Collider>();
        Physics.OverlapSphere(nav.Object.Position, Reach, Physics.AllLayers, around);
        foreach (var point in around.Select(static body => body.Object.GetComponent<TaskCollectPoint>())
            .Where(static point => point != null)
            .OfType<TaskCollectPoint>().DistinctBy(static point => point.collectID))
        {
            for (var left = Wanted(point.collectID, row); left > 0; left--)
                _TcpList.Add(point);
        }

        _McurCor = StartRoutine(StartTaskCollect());
    }

    /// <summary>How many things the player's task still wants from a place.</summary>
    private static long Wanted(long place, CollectNode goal)
    {
        var tasks = TaskManager.Single();
        var thing = UIActivitiesManager.Instance.GetCollectItemID(goal.id);
        foreach (var record in tasks.TaskToCaijiDic.Values)
        {
            if (record.opt4 != thing && record.opt6 != thing)
                continue;
            if (Tables.Row<TaskDataNode>(record.taskId)?.opt5?.Contains(place) != true
                || UIActivitiesManager.Instance.GetCollectItemID(place) is not (not 0 and var found))
                return 0;
            return (found == record.opt6 ? record.opt7 : found == record.opt4 ? record.opt5 : 0)
                - tasks.TaskItemCountsDic.GetValueOrDefault(found);
        }

        return EveryTaskModel.Instance.itList.Find(static task => task.state == DailyAccepted) is { type: DailyGathering } daily
            && daily.taskTarget == place ? daily.count - daily.countIndex : 0;
    }

    public bool IsGathering => isFirst;

    /// <summary>The player wants the hero elsewhere.</summary>
    public void LeaveGathering()
    {
        if (!isFirst)
            return;
        StopRoutine(_McurCor);
        StopGathering();
    }

    private IEnumerator StartTaskCollect()
    {
        yield return Wait.Seconds(BeforeGathering);
        foreach (var point in _TcpList)
        {
            if (IsSteered || point == null || !point.TaskCollectOpration())
                continue;
            for (var rest = BetweenGatherings; rest > 0 && !IsSteered; rest -= UITaskCollectPanel.Instance == null
                ? Time.Delta : 0)
                yield return null;
            if (IsSteered)
                break;
        }

        StopGathering();
    }

    /// <summary>The player may go on at any time: what isn't in the bag yet stays where it is.</summary>
    private void StopGathering()
    {
        isFirst = false;
        _TcpList.Clear();
        cs.EndCollection();
        if (UITaskCollectPanel.Instance != null)
            Control.HideGUI(UIPanelID.UITaskCollectPanel);
    }

    /// <summary>Works with the hands at the place where a task has led the hero.</summary>
    public void TaskWaBao()
    {
        AddTaskRide();
        Control.ShowGUI(UIPanelID.UIWaBaoPanel);
    }

    private void AddTaskRide()
    {
        if (isRiding)
            Ride(false, 0, true);
    }
}
