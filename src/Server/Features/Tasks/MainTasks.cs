namespace Harbour.Server;

/// <summary>The tasks of the story, one after the other: somebody offers it, the player does it, somebody thanks them.</summary>
internal sealed class MainTasks : Feature
{
    private const int TasksOfWord = 8;
    private const int BitsOfTask = 4;
    private const int CellsOfTask = 10;

    // What a notice of the game's tasks is about.
    private const int Wanted = 2;
    private const int Counted = 2;
    private const int Accepted = 3;

    // What follows the last line: the offer of a task, or its reward.
    private const int Offer = 1;
    private const int Reward = 2;
    private const int Skip = 1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.TaskStates, static call => call.Reply.Add(States(call)));

        // Task 0 says that the story is told: then the game asks for the side tasks.
        on.Message(Ask.MainTask, static call => call.Reply["misinfo"] = new[] { TaskRow.Current(call) is { } task ? Describe(call, task) : new int[CellsOfTask] });
        on.Message(Ask.TaskWants, TellWants);
        on.Message(Ask.TalkTo, TalkTo);
        on.Message(Ask.TalkOn, TalkOn);
        on.Message(Ask.Gathered, static call =>
        {
            if (call.Asked.Int("arg1") == Bounties.Task)
                Bounties.Gather(call, call.Asked.Int("missionId"), call.Asked.Long("itemId"));
            else
                Gather(call);
        });

        // The field has counted it. Who looks at deeds after a request sees now what is new.
        on.Message(Ask.Calmed, static call => _ = call.Of<Deeds>());
        on.Message(Ask.AtPlace, static call =>
        {
            if (TaskRow.Current(call) is { Kind: TaskKind.Bring } task && call.Of<Errand>().StateOf(call, task) == TaskState.Accepted)
                call.Tell(Say.TaskNotice, new Body { ["ret"] = 0, ["opt2"] = Counted, ["opt3"] = task.Taskid });
        });
        on.Message(Ask.PlaceUsed, static call =>
        {
            if (TaskRow.Current(call) is not { } task || task.Targets(call.Tables).FirstOrDefault(target => target.Place == call.Asked.Long("eventParam1")) is not { } used)
                return;
            Belief.CheckWork(call, Handiwork.UsePlace, FindPlace.Of(call.Tables, used.Place).MapId);
            Count(call, task.Kind, used.Thing);
        });

        // The fight's end has told it already.
        on.Message(Ask.LevelTask, static _ => { });
    }

    /// <summary>A monster was calmed on one of the open maps.</summary>
    public static void Calm(Turn turn, long monster)
    {
        turn.Of<Deeds>()[Deeds.Calmed]++;
        Count(turn, TaskKind.Calm, monster);
        Bounties.Calm(turn, monster);
    }

    private static void Gather(Call call)
    {
        var thing = call.Asked.Long("itemId");
        Belief.CheckWork(call, Handiwork.Gather, FindPlace.Where(call.Tables, thing).MapId);
        call.Of<Deeds>()[Deeds.Gathered]++;
        Count(call, TaskKind.Gather, thing);
    }

    /// <summary>Something of the task was done once.</summary>
    private static void Count(Turn turn, TaskKind kind, long thing)
    {
        var errand = turn.Of<Errand>();
        if (TaskRow.Current(turn) is not { } task || task.Kind != kind || errand.StateOf(turn, task) != TaskState.Accepted)
            return;
        var at = Array.FindIndex(task.Targets(turn.Tables), target => target.Thing == thing);
        if (at < 0 || errand.Done[at] >= task.Targets(turn.Tables)[at].Count)
            return;
        errand.Done[at]++;
        turn.Tell(Say.TaskNotice, new Body { ["ret"] = 0, ["opt2"] = Counted, ["opt3"] = task.Taskid, ["user1"] = $"{thing}" });
        if (errand.StateOf(turn, task) == TaskState.Done)
            turn.Tell(Say.TaskStates, States(turn));
    }

    /// <summary>The states of all tasks, eight in a word.</summary>
    private static Body States(Turn turn)
    {
        var (errand, current) = (turn.Of<Errand>(), TaskRow.Current(turn));
        var last = (int)turn.Tables.Rows<TaskRow>("taskDetails").Keys.Append(TaskRow.First).Max();
        var words = new int[(last - TaskRow.First) / TasksOfWord + 1];
        for (var id = TaskRow.First; id <= last; id++)
        {
            var state = current is null || id < current.Taskid ? TaskState.Rewarded
                : id > current.Taskid ? TaskState.Closed
                : errand.StateOf(turn, current);
            words[(id - TaskRow.First) / TasksOfWord] |= (int)state << (id - TaskRow.First) % TasksOfWord * BitsOfTask;
        }

        return new Body { ["ret"] = 0, ["mState"] = words };
    }

    private static int[] Describe(Turn turn, TaskRow task)
    {
        var errand = turn.Of<Errand>();
        var person = errand.StateOf(turn, task) == TaskState.Offered ? task.AcceptNpc : task.FinishNpc;
        return [0, task.Taskid, task.Taskid, 0, 0, errand.Done[0], errand.Done[1], 0, person, 0];
    }

    /// <summary>Tells what the task wants next. In the story that is the next level on the way to the one that it is about.</summary>
    private static void TellWants(Call call)
    {
        if (TaskRow.Current(call) is not { } task)
        {
            call.Tell(Say.TaskWants, new Body { ["ret"] = 0, ["opt2"] = 0 });
            return;
        }

        var wants = new Body { ["ret"] = 0, ["opt1"] = (int)task.Kind, ["opt2"] = Wanted, ["opt3"] = task.Taskid };
        switch (task.Kind)
        {
            case TaskKind.Level:
                var next = Story.Next(call, (int)task.Goal);
                (wants["opt4"], wants["opt5"]) = (LevelRow.Of(call.Tables, next).BigmapId, next);
                break;
            case TaskKind.Bring:
                (wants["opt4"], wants["opt5"]) = (task.Goal, task.FinishNpc);
                break;
            default:
                var targets = task.Targets(call.Tables);
                for (var i = 0; i < targets.Length; i++)
                    (wants[$"opt{4 + 2 * i}"], wants[$"opt{5 + 2 * i}"]) = (targets[i].Thing, targets[i].Count);
                break;
        }

        call.Tell(Say.TaskWants, wants);
    }

    /// <summary>The player stands before somebody.</summary>
    private static void TalkTo(Call call)
    {
        if (call.Asked.Int("arg1") == Bounties.Letter)
        {
            Bounties.Deliver(call);
            return;
        }

        var (errand, person) = (call.Of<Errand>(), call.Asked.Long("npcId"));
        if (TaskRow.Current(call) is not { } task)
            return;
        if (task.Kind == TaskKind.Bring && person == task.FinishNpc && errand.StateOf(call, task) == TaskState.Accepted)
        {
            Belief.CheckWork(call, Handiwork.HandOver, call.Tables.Row<Villager>("NpcData", person).MapId);
            errand.Done[0] = 1;
            call.Tell(Say.TaskStates, States(call));
        }

        switch (errand.StateOf(call, task))
        {
            case TaskState.Offered when person == task.AcceptNpc && call.Ledger.Level >= task.Level:
                Speak(call, task, Line.First(call.Tables, task.Taskid, Line.WhenOffered));
                break;
            case TaskState.Done when person == task.FinishNpc:
                Speak(call, task, IsOldNews(call, task) ? 0 : Line.First(call.Tables, task.Taskid, Line.WhenDone));
                break;
            default:
                call.Tell(Say.TaskStates, States(call));
                break;
        }
    }

    /// <summary>What they would send the player to is won already: they say thank you, and no more. Where levels open ahead of the story everybody is still heard.</summary>
    private static bool IsOldNews(Turn turn, TaskRow task) =>
        task.Kind == TaskKind.Level && LevelAfter(turn, task) is > 0 and < Story.DayByDayFrom and var next && turn.Of<Progress>().Stars.ContainsKey(next);

    /// <summary>The player has read a line, or skips all that are left.</summary>
    private static void TalkOn(Call call)
    {
        var (errand, asked) = (call.Of<Errand>(), call.Asked);
        if (TaskRow.Current(call) is not { } task || asked.Int("taskId") != task.Taskid)
            return;
        var line = call.Tables.Rows<Line>("plot_lines").GetValueOrDefault(asked.Int("paramFirst"));
        var next = line is null || line.Taskid != task.Taskid || asked.Int("paramSecond") == Skip ? 0 : line.NextPlot;
        switch (errand.StateOf(call, task))
        {
            case TaskState.Offered when line is null && asked.Int("thrdPram") == Offer:
                errand.IsAccepted = true;
                call.Tell(Say.TaskNotice, new Body { ["ret"] = 0, ["opt2"] = Accepted, ["opt3"] = task.Taskid });
                call.Tell(Say.TaskStates, States(call));
                break;
            case TaskState.Offered:
                Speak(call, task, next);
                break;
            case TaskState.Done when next != 0:
                Speak(call, task, next);
                break;
            case TaskState.Done:
                Finish(call, task);
                break;
        }
    }

    /// <summary>Somebody says a line. After those of an offer comes the task itself; the last one of a thank-you brings the reward.</summary>
    private static void Speak(Call call, TaskRow task, int line)
    {
        var state = call.Of<Errand>().StateOf(call, task);
        if (line == 0 && state == TaskState.Done)
        {
            Finish(call, task);
            return;
        }

        var follows = line == 0 ? Offer
            : state == TaskState.Done && call.Tables.Row<Line>("plot_lines", line).NextPlot == 0 ? Reward
            : 0;
        call.Tell(Say.Talk, new Body
        {
            ["ret"] = 0, ["taskId"] = task.Taskid, ["plotId"] = line, ["taskState"] = (int)state, ["dlgState"] = follows,
        });
    }

    /// <summary>The story goes on with this task, whatever came before.</summary>
    public static void JumpTo(Turn turn, int task)
    {
        turn.Of<Errand>().Begin(task);
        turn.Tell(Say.TaskStates, States(turn));
    }

    private static void Finish(Turn turn, TaskRow task)
    {
        turn.Of<Errand>().Begin(task.Follow);
        turn.Of<Deeds>()[Deeds.MainTasks]++;
        turn.Of<Progress>().DayOfNews = turn.Today;
        Rewards.Give(turn, Rewards.Of(turn, task.RewardId), task.Taskid);
        turn.Tell(Say.TaskStates, States(turn));
    }

    /// <summary>
    /// A level was won for the first time. Whoever could have been told of it before, and went there without that, hears no old news afterwards: what leads to this level counts as said.
    /// </summary>
    public static void Overtake(Turn turn, int level)
    {
        var errand = turn.Of<Errand>();
        while (TaskRow.Current(turn) is { Kind: TaskKind.Talk or TaskKind.Level } task && task.Level <= turn.Ledger.Level && LevelAfter(turn, task) == level
            && errand.StateOf(turn, task) == TaskState.Done)
            Finish(turn, task);
        if (TaskRow.Current(turn) is { Kind: TaskKind.Level } asked && asked.Goal == level && asked.Level <= turn.Ledger.Level)
            errand.IsAccepted = true;
    }

    /// <summary>The level that the story asks for after a task; 0 for none.</summary>
    private static int LevelAfter(Turn turn, TaskRow task)
    {
        var tasks = turn.Tables.Rows<TaskRow>("taskDetails");
        var next = tasks.GetValueOrDefault(task.Follow);
        while (next is { Kind: not TaskKind.Level })
            next = tasks.GetValueOrDefault(next.Follow);
        return (int)(next?.Goal ?? 0);
    }

    private sealed record Villager(int MapId);
}
