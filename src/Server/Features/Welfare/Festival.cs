/*
 * Works out goals, prizes and bargains from table rows and the player's counts. Board is the core:
 * it gives each goal a state and a count, and the goal list, the waiting entries and the prize
 * percentage are made from it. Progress isn't stored here; Fair keeps just what was taken or
 * bought, so states are worked out afresh on each request. Handlers that give something call Check
 * and make their own refusals before they change Fair or the Ledger.
 */
namespace Harbour.Server;

/// <summary>
/// Each newcomer's own festival: goals for seven days, a bargain on each, and tokens of a hero for having reached many. Goals
/// count from the first evening on; a day opens what can be taken for them.
/// </summary>
internal sealed class Festival : Feature
{
    /// <summary>
    /// Caps the day that DayOf reports. The end comes from the Days column of server_carnival, so a
    /// longer festival would stay on day 7.
    /// </summary>
    private const int Days = 7;

    /// <summary>Its button in town.</summary>
    private const int Offer = 103;

    /// <summary>What a goal counts, by the number of its condition.</summary>
    private static readonly Dictionary<int, int> Conditions = new()
    {
        [1] = Feats.AccountLevel, [2] = Deeds.Victories, [3] = Feats.Heroes, [4] = 12, [5] = Deeds.DailyTasks,
        [6] = Deeds.SkillLevels, [7] = Deeds.Calls,
        [8] = Deeds.StageFights, [9] = Feats.HeroesOfGrade, [10] = Deeds.EliteVictories, [11] = Feats.Power,
        [12] = Deeds.Donations, [13] = Feats.PiecesOfColour,
        [14] = Deeds.Bounties, [15] = Deeds.EnergyGiven, [16] = Feats.RunesInPlace, [17] = Deeds.Parades, [18] = Feats.Pets,
        [19] = Feats.HeroesOfStar,
    };

    /// <summary>
    /// The numbers go to the game as status, so the order of the members matters: 0, 1, 2.
    /// </summary>
    private enum State
    {
        UnderWay,
        /// <summary>
        /// Reached and not taken, even if the goal's day hasn't come. CanTake decides about that,
        /// and until then taking it is refused as not_finished.
        /// </summary>
        Waits,
        Taken,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.UnlockIcons, static call =>
        {
            int[][] festival = IsOn(call) ? [[Offer, (int)EndOf(call)]] : [];
            call.Reply["data"] = (int[][])[.. festival, .. Bags.Icon(call)];
        });
        on.Message(Ask.Festival, static call =>
        {
            // Keeps the asked day between 1 and today: on day 3, asking for 5 gives 3 and asking
            // for 0 gives 1. It picks just the bargain count, as the list holds the goals of all
            // days.
            var day = Math.Clamp(call.Asked.Int("day"), 1, DayOf(call));
            call.Reply["day"] = DayOf(call);
            call.Reply["leftTime"] = (int)Math.Max(0, EndOf(call) - call.Now);
            call.Reply["discountNum"] = call.Of<Fair>().Bargains.GetValueOrDefault(day);
            call.Reply["list"] = Board(call).Select(static goal => new Body
            {
                ["id"] = goal.Id, ["type"] = goal.Row.Type, ["val"] = goal.Count, ["status"] = (int)goal.State,
            }).ToArray();
        });
        on.Message(Ask.TakeFestivalReward, static call =>
        {
            var id = call.Asked.Int("id");
            Check(call);
            if (Board(call).Find(goal => goal.Id == id) is not { } goal)
                throw new Refusal("not_found");
            if (!goal.CanTake)
                throw new Refusal(goal.State == State.Taken ? "already_taken" : "not_finished");
            call.Of<Fair>().Taken.Add(id);
            call.Ledger.Give(call.Tables.Row<Loot>("LootData", goal.Row.Reward).Show);
            call.Reply["id"] = id;
        });
        on.Message(Ask.BuyBargain, static call =>
        {
            var (day, fair) = (call.Asked.Int("day"), call.Of<Fair>());
            var row = call.Tables.Row<DayRow>("CarnivalTarget", day);
            Check(call);
            // Bargains of earlier days stay on sale; just those of days to come are refused.
            if (day > DayOf(call))
                throw new Refusal("not_open");
            if (fair.Bargains.GetValueOrDefault(day) >= row.Limit)
                throw new Refusal("limit_reached");
            // Payment stands before the gift and the count, so if Pay throws, neither has happened
            // yet.
            call.Ledger.Pay(Thing.Diamonds, row.Costnow);
            call.Ledger.Give(call.Tables.Row<Loot>("LootData", row.Gift).Show[..1]);
            fair.Bargains[day] = fair.Bargains.GetValueOrDefault(day) + 1;
            (call.Reply["day"], call.Reply["discountNum"]) = (DayOf(call), fair.Bargains[day]);
        });
        on.Message(Ask.FestivalPrizes, static call =>
        {
            var board = Board(call);
            (call.Reply["percent"], call.Reply["heroId"]) = (PercentOf(board), Prize(call).Hero);
            Tell(call, board);
        });
        on.Message(Ask.TakeFestivalPrize, static call =>
        {
            Check(call);
            var board = Board(call);
            if (PrizesOf(call, board) == 0)
                throw new Refusal("not_finished");
            call.Of<Fair>().Prizes++;
            call.Ledger.Give(Prize(call).Reward);
            (call.Reply["thing"], call.Reply["count"]) = (Prize(call).Reward[0][0], Prize(call).Reward[0][1]);
            Tell(call, board);
        });
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(IsOn(turn) ? Waiting(turn, Board(turn)) : []);

    private static Fest Prize(Turn turn) => turn.Tables.Row<Fest>("server_carnival", 1);

    /// <summary>
    /// The moment when day Days + 1 begins, so the last day counts in full: 7 days end where day 8
    /// starts.
    /// </summary>
    private static long EndOf(Turn turn) => Visits.Begin(turn, Prize(turn).Days + 1);

    /// <summary>
    /// Rows are counted first because EndOf reads row 1 of the same table; without rows the
    /// festival is off.
    /// </summary>
    private static bool IsOn(Turn turn) => turn.Tables.Rows<Fest>("server_carnival").Count > 0 && turn.Now < EndOf(turn);

    private static int DayOf(Turn turn) => Math.Min(Days, Visits.DayOf(turn));

    private static void Check(Turn turn)
    {
        if (!IsOn(turn))
            throw new Refusal("not_open");
    }

    /// <summary>How all goals stand. Several of them count the same, some of it for long.</summary>
    private static List<Standing> Board(Turn turn)
    {
        // Counts are kept for this one call by condition and threshold, so goals that share both,
        // such as 5 and 10 of the same thing, ask Feats once.
        var (taken, counts) = (turn.Of<Fair>().Taken, new Dictionary<(int, int), int>());
        // Types of today and of the days before, so a goal stays open once its day has come.
        var open = turn.Tables.Rows<DayRow>("CarnivalTarget").Values.Where(row => row.Day <= DayOf(turn))
            .SelectMany(static row => row.Type).ToHashSet();
        return [.. turn.Tables.Rows<Goal>("CarnivalTargetDetail").Select(row =>
        {
            var (goal, least) = (row.Value, row.Value.Value.ElementAtOrDefault(1));
            if (!counts.TryGetValue((goal.ConditionId, least), out var count))
                counts[(goal.ConditionId, least)] = count = Feats.CountOf(turn, Conditions[goal.ConditionId], least);
            // Taken is tested first, so a goal stays taken even if its count falls later. With
            // Value [5, 3], a count of 5 reaches it, and 3 is the threshold handed to CountOf; a
            // missing second number means 0.
            var state = taken.Contains((int)row.Key) ? State.Taken : count >= goal.Value[0] ? State.Waits : State.UnderWay;
            return new Standing((int)row.Key, goal, count, state, state == State.Waits && open.Contains(goal.Type));
        })];
    }

    /// <summary>
    /// Taken goals count as reached, and so do those whose day hasn't come. Division rounds down:
    /// 20 of 30 goals give 66.
    /// </summary>
    private static int PercentOf(List<Standing> board) =>
        100 * board.Count(static goal => goal.State != State.UnderWay) / board.Count;

    /// <summary>
    /// Prizes earned so far less those taken. At 66 percent with one for each 25, two are earned;
    /// after one was taken, one is left. Max keeps it at 0 should the percentage fall.
    /// </summary>
    private static int PrizesOf(Turn turn, List<Standing> board) =>
        Math.Max(0, PercentOf(board) / Prize(turn).EveryPercent - turn.Of<Fair>().Prizes);

    private static void Tell(Call call, List<Standing> board) =>
        (call.Reply["rewardNum"], call.Reply["getRewardNum"]) = (PrizesOf(call, board), call.Of<Fair>().Prizes);

    private static Body Waiting(Turn turn, List<Standing> board) => new()
    {
        ["150000"] = new Body
        {
            // The game counts days from there.
            ["create_time"] = Visits.Midnight(turn, turn.Date.AddDays(DayOf(turn) - 1)),
            ["data"] = board.Where(static goal => goal.CanTake).Select(static goal => goal.Id).ToArray(),
            ["target_reward"] = PrizesOf(turn, board),
        },
    };

    /// <param name="CanTake">It is reached, and its day has come.</param>
    private sealed record Standing(int Id, Goal Row, int Count, State State, bool CanTake);

    private sealed class Fair : ISaved
    {
        public static string Name => "festival";

        public SortedSet<int> Taken { get; set; } = [];

        /// <summary>How often each day's bargain was bought.</summary>
        public Dictionary<int, int> Bargains { get; set; } = [];

        public int Prizes { get; set; }
    }

    /// <param name="Value">How many, and from what on one counts.</param>
    private sealed record Goal(int Type, int[] Value, int ConditionId, int Reward);

    /// <param name="Type">The kinds of goals that belong to the day.</param>
    private sealed record DayRow(int Day, int[] Type, int Gift, int Costnow, int Limit);

    /// <param name="EveryPercent">A prize comes with each so many percent of the goals.</param>
    private sealed record Fest(int Hero, int Days, int EveryPercent, long[][] Reward);
}
