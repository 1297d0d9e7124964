using System.Globalization;
using System.Text.Json;

namespace Harbour.Server;

/// <summary>How far a task is, as the game numbers it.</summary>
internal enum TaskState
{
    Closed = 0,
    Offered = 1,
    Accepted = 2,
    Done = 3,
    Rewarded = 7,
}

/// <summary>What a task asks for. Kinds from 12 on use a place: to dig, mend, fish and the like.</summary>
internal enum TaskKind
{
    Talk = 1,
    Level = 2,
    Gather = 3,
    Calm = 6,
    Bring = 9,
}

/// <summary>The task of the story that a player has come to.</summary>
internal sealed class Errand : ISaved
{
    private const int MostTargets = 2;

    public static string Name => "task";

    /// <summary>0 when the story has been told.</summary>
    public int Task { get; set; } = TaskRow.First;

    public bool IsAccepted { get; set; }

    /// <summary>How often its first and its second target were done.</summary>
    public int[] Done { get; set; } = new int[MostTargets];

    public void Begin(int task) => (Task, IsAccepted, Done) = (task, false, new int[MostTargets]);

    public TaskState StateOf(Turn turn, TaskRow task) =>
        !IsAccepted && task.MustBeOffered(turn.Tables) ? TaskState.Offered
        : IsDone(turn, task) ? TaskState.Done
        : TaskState.Accepted;

    /// <summary>A level that was won before counts, too.</summary>
    private bool IsDone(Turn turn, TaskRow task) => task.Kind switch
    {
        TaskKind.Talk => true,
        TaskKind.Level => turn.Of<Progress>().Stars.ContainsKey((int)task.Goal),
        TaskKind.Bring => Done[0] > 0,
        _ => task.Targets(turn.Tables).Index().All(target => Done[target.Index] >= target.Item.Count),
    };
}

/// <summary>A task of the story.</summary>
/// <param name="TrackingIndex">Whom, what or where it is about: a number, places, or monsters with their counts.</param>
internal sealed record TaskRow(
    int Taskid, int RequireType, int Level, int Follow, int AcceptNpc, int FinishNpc, int RewardId, string? TrackingIndex, int[]? TargetCount)
{
    public const int First = 501;

    public TaskKind Kind => (TaskKind)RequireType;

    /// <summary>The person, level or thing. In a column that also holds lists, a number has a fraction.</summary>
    public long Goal => double.TryParse(TrackingIndex, CultureInfo.InvariantCulture, out var goal) ? (long)goal : 0;

    /// <summary>The player's task; null when the story has been told.</summary>
    public static TaskRow? Current(Turn turn) => turn.Tables.Rows<TaskRow>("taskDetails").GetValueOrDefault(turn.Of<Errand>().Task);

    /// <summary>The very first one needs no word before it.</summary>
    public bool MustBeOffered(Tables tables) => Line.First(tables, Taskid, Line.WhenOffered) != 0;

    /// <summary>What is to be done how often.</summary>
    public Target[] Targets(Tables tables)
    {
        if (Kind is TaskKind.Talk or TaskKind.Level or TaskKind.Bring || TrackingIndex is null)
            return [];
        if (Kind == TaskKind.Calm)
            return [.. JsonSerializer.Deserialize<long[][]>(TrackingIndex)!.Select(static monster => new Target(0, monster[0], (int)monster[1]))];
        return
        [
            .. JsonSerializer.Deserialize<long[]>(TrackingIndex)!.Select((place, at) =>
                new Target(place, FindPlace.Of(tables, place).Thing, TargetCount?.ElementAtOrDefault(at) ?? 1)),
        ];
    }
}

/// <summary>Where something can be gathered or done for tasks.</summary>
internal sealed record FindPlace(int MapId, long[][] CollectId)
{
    public long Thing => CollectId[0][0];

    public static FindPlace Of(Tables tables, long place) => tables.Row<FindPlace>("Collect", place);

    /// <summary>Where a thing is found.</summary>
    public static FindPlace Where(Tables tables, long thing) =>
        tables.Rows<FindPlace>("Collect").Values.FirstOrDefault(place => place.Thing == thing) ?? throw new Refusal("not_found");
}

/// <summary>A monster, or a thing and where it lies.</summary>
internal sealed record Target(long Place, long Thing, int Count);

/// <summary>Something that is said about a task.</summary>
/// <param name="Place">When it is said.</param>
internal sealed record Line(int PlotId, int Taskid, int Place, int NextPlot)
{
    public const int WhenOffered = 2;
    public const int WhenDone = 3;

    /// <summary>The line with which people begin; 0 when there is none.</summary>
    public static int First(Tables tables, int task, int place) =>
        tables.Rows<Line>("plot_lines").Values.FirstOrDefault(line => line.Taskid == task && line.Place == place)?.PlotId ?? 0;
}

/// <summary>Pays what a row of "taskReward" promises.</summary>
internal static class Rewards
{
    private static readonly int[] Moneys = [Thing.Gold, Thing.Diamonds, Thing.AccountExperience, Thing.HeroExperience, Thing.BountyNotes];
    private static readonly string[] Columns = [.. Moneys.Select(static thing => $"{thing}")];

    public static void Give(Turn turn, int reward) => Give(turn, Of(turn, reward));

    /// <summary>What a reward's row gives.</summary>
    public static long[][] Of(Turn turn, int reward) =>
    [
        .. (turn.Tables.Numbers("taskReward", Columns).GetValueOrDefault(reward) ?? []).Select(static (count, at) => new[] { Moneys[at], (long)count })
            .Where(static money => money[1] > 0),
        .. turn.Tables.Rows<Things>("taskReward").GetValueOrDefault(reward)?.Item ?? [],
    ];

    /// <summary>Gives things, and lets the game show them.</summary>
    /// <param name="task">The story's task that has brought them.</param>
    public static void Give(Turn turn, long[][] things, int task = 0)
    {
        turn.Ledger.Give(things);
        turn.Tell(Say.TaskReward, new Body
        {
            ["ret"] = 0, ["taskId"] = task, ["rwdData"] = things.Select(static thing => new Body { ["id"] = thing[0], ["num"] = thing[1] }).ToArray(),
        });
    }

    private sealed record Things(long[][]? Item);
}
