using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Small favours for neighbours, as many a day as the day's task asks for: takes one off the board, goes where its button leads, does what there is to do,
/// and brings it back.
/// </summary>
internal sealed class Bounties(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const int Function = 34, OfDay = 3;
    private const float Longest = 240;
    private const string Tasks = "Ways/TaskBtn", Board = "UIActivities/CheckBoxs/BountyBox", Rows = "RewardView/RewardMultList/";

    private int day, gone;

    private static List<EveryTaskData> Notes => EveryTaskModel.Instance.itList;

    private static EveryTaskData? Taken => Notes.Find(static note => note.state is (int)TaskProgress.Accept or (int)TaskProgress.Complete);

    /// <summary>Does one. False when that was enough for today.</summary>
    public bool Go()
    {
        if (day != Time.UtcNow.DayOfYear)
            (day, gone) = (Time.UtcNow.DayOfYear, 0);
        if (gone++ >= OfDay || !FunctionOpenMng.GetInstance().GetFunctionOpen(Function) || !Open())
            return false;

        // What grows stands still; whoever is to be calmed has to be looked for.
        if (Taken is null && Notes.Find(static note => note.state == (int)TaskProgress.NoAccept && note.type != TaskKind.Kill) is { } next)
            Press(next, "AcceptBtn");
        if (Taken is not { } bounty)
        {
            Follower.GoHome();
            return false;
        }

        var began = Time.RealSeconds;
        Press(bounty, "EnterBtn");
        while (Taken is { state: (int)TaskProgress.Accept } && Time.RealSeconds - began < Longest)
            GoOn();
        var isDone = Taken is { state: (int)TaskProgress.Complete };
        Console.WriteLine($"       {bounty.taskName}: {(isDone ? "done" : $"{bounty.countIndex} of {bounty.count}")} after {Time.RealSeconds - began:0} s");
        if (!GameLibrary.IsMajorScene())
        {
            Tap("PanelBtns/Btn/Row/PauseBtn");
            Tap("UIPause/QuitBattleBtn");
            Driver.Pass(2);
        }

        Follower.GoHome();
        if (Open() && Taken is { } back)
        {
            Press(back, isDone ? "GiveBtn" : "QuitBtn");
            Agree();
        }

        Follower.GoHome();
        return true;
    }

    private bool Open()
    {
        if (!Tap(Tasks) || !Tap(Board))
            return false;
        Driver.Pass(1);
        return true;
    }

    private void Press(EveryTaskData note, string button)
    {
        Tap($"{Rows}{Notes.FindIndex(one => one.id == note.id)}/{button}");
        Driver.Pass(1);
    }

    private void GoOn()
    {
        Driver.Pass(LookPeriod);
        if (Follower.Strike() || Tap("UITaskUseItemPanel/Btn", 1) || Tap("UIDeadToReborn/content/safeReborn", 1))
            return;
        if (TaskAutoTraceManager._instance.Alive() is { IsTaskOperation: false } && !TaskManager.Single().isCollecting && Row() is { } row)
            Tap(row, 1);
    }

    /// <summary>The bounty among the tasks at the edge of the picture: a tap leads on.</summary>
    private static SceneObject? Row() => Driver.Find("UITaskTracker")?.GetComponentsBelow<UITaskItemZhuiZong>()
        .FirstOrDefault(static row => row.IsActiveAndEnabled && Taken is { } note && row.task_biaoti.Text.Contains(note.taskName, StringComparison.Ordinal))?.bc;
}
