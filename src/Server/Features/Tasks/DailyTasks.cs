/*
 * Works out each day's tasks from the running totals in Deeds: progress is the total now less the
 * total in DaysWork.Before, so nothing is counted here twice. Today must come before any use of
 * DaysWork, since it resets everything when the date changes. A finished task is taken once
 * through Take, the taken tasks add up to points, and Open gives a box for enough points. After
 * watches other requests and tells the game when more tasks are done than it knows of.
 */
namespace Harbour.Server;

/// <summary>Small tasks of each day. They bring points, and points open four boxes.</summary>
internal sealed class DailyTasks : Feature
{
    private const int TaskReward = 1;
    private const int BoxReward = 2;
    private const int Boxes = 4;
    private const int BoxRows = 3;
    private const int BitsOfBox = 4;
    private const int FirstBitOfPoints = 20;
    private const int MostPoints = 140;

    public override void Answer(Answers on)
    {
        on.Message(Ask.DailyTasks, static call => call.Reply.Add(Describe(call)));
        on.Message(Ask.DaysPoints, static call => call.Reply.Add(Points(call)));
        on.Message(Ask.TakeDaysReward, static call =>
        {
            switch (call.Asked.Int("arg2"))
            {
                case TaskReward:
                    Take(call, call.Asked.Int("arg1"));
                    break;
                case BoxReward:
                    Open(call, call.Asked.Int("arg3"));
                    break;
                default:
                    throw new Refusal("wrong_choice");
            }

            call.Tell(Say.DailyTasks, Describe(call));
            call.Tell(Say.DaysPoints, Points(call));
        });
    }

    /// <summary>
    /// Starts the day as the player enters, so that the totals are noted before later deeds.
    /// </summary>
    public override void Enter(Turn turn) => Today(turn);

    public override void After(Call call, int request)
    {
        // The two excepted requests send the task list themselves.
        if (!call.Touched<Deeds>() || request is Ask.DailyTasks or Ask.TakeDaysReward)
            return;
        var day = Today(call);
        // Rewarded tasks count too, so taking a reward doesn't lower the number that is compared
        // with Told.
        var done = call.Tables.Rows<Row>("Daily_tasks").Count(row => StateOf(call, (int)row.Key, row.Value) is TaskState.Done or TaskState.Rewarded);
        if (done <= day.Told)
            return;
        day.Told = done;
        call.TellAfterwards(Say.DailyTasks, Describe(call));
    }

    /// <summary>Begins a new day when the date has changed: what was done before doesn't count for it.</summary>
    private static DaysWork Today(Turn turn)
    {
        var (work, today) = (turn.Of<DaysWork>(), turn.Today);
        // AtFirst holds the totals from before this turn, so a deed done in the very request that
        // begins the day counts for the new day. The copy keeps Before fixed while Counts goes on
        // growing.
        if (work.Day != today)
            (work.Day, work.Before, work.Taken, work.Boxes, work.Told) = (today, new(turn.Of<Deeds>().AtFirst), [], [], 0);
        return work;
    }

    /// <summary>
    /// A total of 57 against 50 at the day's start is 7, shown as 5 if the task requires 5.
    /// </summary>
    private static int Done(Turn turn, Row row) =>
        Math.Clamp(turn.Of<Deeds>()[row.Type] - Today(turn).Before.GetValueOrDefault(row.Type), 0, row.Require);

    /// <summary>
    /// The order matters: a task that is closed stays so whatever was done, and a taken one reads
    /// as Rewarded although its count is still full. Offered here means not yet finished.
    /// </summary>
    private static TaskState StateOf(Turn turn, int id, Row row) =>
        row.Released == 0 || !SideTasks.IsCounted(row.Type) || (row.UnlockSystem != 0 && !Functions.IsOpen(turn, row.UnlockSystem)) ? TaskState.Closed
        : Today(turn).Taken.Contains(id) ? TaskState.Rewarded
        : Done(turn, row) >= row.Require ? TaskState.Done
        : TaskState.Offered;

    private static Body Describe(Turn turn) => new()
    {
        ["ret"] = 0,
        ["misinfo"] = turn.Tables.Rows<Row>("Daily_tasks").Select(row => new[] { (int)row.Key, (int)StateOf(turn, (int)row.Key, row.Value), Done(turn, row.Value) }).ToArray(),
    };

    /// <summary>
    /// Points aren't stored but summed from the taken tasks, so a change of Active in the table
    /// changes them at once. A task without a row brings 0.
    /// </summary>
    private static int PointsOf(Turn turn) =>
        Math.Min(MostPoints, Today(turn).Taken.Sum(id => turn.Tables.Rows<Row>("Daily_tasks").GetValueOrDefault(id)?.Active ?? 0));

    /// <summary>The state of each box and the points, in one word.</summary>
    private static Body Points(Turn turn)
    {
        var (points, boxes) = (PointsOf(turn), BoxesOf(turn));
        // The points start at bit 20, and the four boxes fill bits 4 to 19 below them, four bits
        // each: the first at 4, the last at 16. The lowest four bits hold 1.
        var word = points << FirstBitOfPoints | 1;
        for (var i = 0; i < boxes.Length; i++)
        {
            var state = Today(turn).Boxes.Contains(boxes[i].Points) ? TaskState.Rewarded : points >= boxes[i].Points ? TaskState.Done : TaskState.Closed;
            word |= (int)state << (i + 1) * BitsOfBox;
        }

        return new Body { ["ret"] = 0, ["mState"] = new[] { word } };
    }

    /// <summary>
    /// The day of the month picks one of three rows: the 30th gives row 1, the 31st row 2, and the
    /// 1st row 2 again. Without the row there are no boxes.
    /// </summary>
    private static (int Points, long[][] Things)[] BoxesOf(Turn turn) =>
        turn.Tables.Rows<BoxRow>("day_active").GetValueOrDefault(turn.Date.Day % BoxRows + 1) is { } row
            ? new[]
            {
                (row.ActiveValue1, row.ActiveProp1), (row.ActiveValue2, row.ActiveProp2),
                (row.ActiveValue3, row.ActiveProp3), (row.ActiveValue4, row.ActiveProp4),
            }[..Boxes]
            : [];

    private static void Take(Call call, int id)
    {
        var row = call.Tables.Row<Row>("Daily_tasks", id);
        var state = StateOf(call, id, row);
        if (state != TaskState.Done)
            throw new Refusal(state == TaskState.Rewarded ? "already_taken" : "not_finished");
        Today(call).Taken.Add(id);
        call.Of<Deeds>()[Deeds.DailyTasks]++;
        var things = Rewards.Of(call, row.ScriptId);
        // Only the type decides, since `is var` always matches. The table's own sweep vouchers are
        // taken out first, so the VIP amount replaces them instead of adding to them.
        if (row.Type == Deeds.Victories && Purchases.VipOf<Rank>(call) is var rank)
        {
            // Here the day's vouchers and horns of the VIP level are paid.
            things = [.. things.Where(static thing => thing[0] != Thing.SweepVoucher), [Thing.SweepVoucher, rank.Sweep]];
            if (rank.Horn > 0)
                things = [.. things, [Thing.SmallHorn, rank.Horn]];
        }

        Rewards.Give(call, things);
    }

    private static void Open(Call call, int points)
    {
        // A box is named by the points it needs. If none matches, the default tuple has null
        // things.
        var (_, things) = BoxesOf(call).FirstOrDefault(box => box.Points == points);
        if (things is null)
            throw new Refusal("not_found");
        if (PointsOf(call) < points)
            throw new Refusal("not_finished");
        // Add both tests and marks the box, so it has to follow the other checks, or a refused box
        // would count as opened.
        if (!Today(call).Boxes.Add(points))
            throw new Refusal("already_taken");
        Rewards.Give(call, things);
    }

    /// <param name="Type">The deed that counts.</param>
    /// <param name="Active">The points that it brings.</param>
    private sealed record Row(int Type, int Require, int UnlockSystem, int Released, int Active, int ScriptId);

    private sealed record Rank(int Sweep, int Horn);

    private sealed record BoxRow(
        int ActiveValue1, int ActiveValue2, int ActiveValue3, int ActiveValue4,
        long[][] ActiveProp1, long[][] ActiveProp2, long[][] ActiveProp3, long[][] ActiveProp4);
}

/// <summary>What a player has done of today's tasks.</summary>
internal sealed class DaysWork : ISaved
{
    public static string Name => "dailytasks";

    public int Day { get; set; }

    /// <summary>All deeds when the day began.</summary>
    public Dictionary<int, int> Before { get; set; } = [];

    public HashSet<int> Taken { get; set; } = [];

    /// <summary>Boxes that were opened, by their points.</summary>
    public HashSet<int> Boxes { get; set; } = [];

    /// <summary>How many done tasks the game knows of.</summary>
    public int Told { get; set; }
}
