namespace Harbour.Server;

/// <summary>
/// Each newcomer's own festival: goals for seven days, a bargain on each, and tokens of a hero for having reached many. Goals count from the
/// first evening on; a day opens what can be taken for them.
/// </summary>
internal sealed class Festival : Feature
{
    private const int Days = 7;

    /// <summary>Its button in town.</summary>
    private const int Offer = 103;

    /// <summary>What a goal counts, by the number of its condition.</summary>
    private static readonly Dictionary<int, int> Conditions = new()
    {
        [1] = Feats.AccountLevel, [2] = Deeds.Victories, [3] = Feats.Heroes, [4] = 12, [5] = Deeds.DailyTasks, [6] = Deeds.SkillLevels, [7] = Deeds.Calls,
        [8] = Deeds.StageFights, [9] = Feats.HeroesOfGrade, [10] = Deeds.EliteVictories, [11] = Feats.Power, [12] = Deeds.Donations, [13] = Feats.PiecesOfColour,
        [14] = Deeds.Bounties, [15] = Deeds.EnergyGiven, [16] = Feats.RunesInPlace, [17] = Deeds.Parades, [18] = Feats.Pets, [19] = Feats.HeroesOfStar,
    };

    private enum State
    {
        UnderWay,
        Waits,
        Taken,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.UnlockIcons, static call =>
        {
            if (IsOn(call))
                call.Reply["data"] = new[] { new[] { Offer, (int)EndOf(call) } };
        });
        on.Message(Ask.Festival, static call =>
        {
            var day = Math.Clamp(call.Asked.Int("day"), 1, DayOf(call));
            call.Reply["day"] = DayOf(call);
            call.Reply["leftTime"] = (int)Math.Max(0, EndOf(call) - call.Now);
            call.Reply["discountNum"] = call.Of<Fair>().Bargains.GetValueOrDefault(day);
            call.Reply["list"] = Goals(call).Select(goal => new Body
            {
                ["id"] = goal.Key, ["type"] = goal.Value.Type, ["val"] = CountOf(call, goal.Value), ["status"] = (int)StateOf(call, goal.Key, goal.Value),
            }).ToArray();
        });
        on.Message(Ask.TakeFestivalReward, static call =>
        {
            var id = call.Asked.Int("id");
            var goal = call.Tables.Row<Goal>("CarnivalTargetDetail", id);
            Check(call);
            if (StateOf(call, id, goal) is var state and not State.Waits || !IsOpen(call, goal))
                throw new Refusal(call.Of<Fair>().Taken.Contains(id) ? "already_taken" : "not_finished");
            call.Of<Fair>().Taken.Add(id);
            call.Ledger.Give(call.Tables.Row<Loot>("LootData", goal.Reward).Show);
            call.Reply["id"] = id;
            call.Tell(Say.Badges, Badges.Tell(call, Waiting(call)));
        });
        on.Message(Ask.BuyBargain, static call =>
        {
            var (day, fair) = (call.Asked.Int("day"), call.Of<Fair>());
            var row = call.Tables.Row<DayRow>("CarnivalTarget", day);
            Check(call);
            if (day > DayOf(call))
                throw new Refusal("not_open");
            if (fair.Bargains.GetValueOrDefault(day) >= row.Limit)
                throw new Refusal("limit_reached");
            call.Ledger.Pay(Thing.Diamonds, row.Costnow);
            call.Ledger.Give(call.Tables.Row<Loot>("LootData", row.Gift).Show[..1]);
            fair.Bargains[day] = fair.Bargains.GetValueOrDefault(day) + 1;
            (call.Reply["day"], call.Reply["discountNum"]) = (DayOf(call), fair.Bargains[day]);
        });
        on.Message(Ask.FestivalPrizes, static call =>
        {
            (call.Reply["percent"], call.Reply["heroId"]) = (PercentOf(call), Prize(call).Hero);
            Tell(call);
        });
        on.Message(Ask.TakeFestivalPrize, static call =>
        {
            Check(call);
            if (PrizesOf(call) == 0)
                throw new Refusal("not_finished");
            call.Of<Fair>().Prizes++;
            call.Ledger.Give(Prize(call).Reward);
            (call.Reply["thing"], call.Reply["count"]) = (Prize(call).Reward[0][0], Prize(call).Reward[0][1]);
            Tell(call);
            call.Tell(Say.Badges, Badges.Tell(call, Waiting(call)));
        });
    }

    /// <summary>Tells as soon as something can be taken.</summary>
    public override void After(Call call, int request)
    {
        if (!call.Touched<Deeds>() && request != Ask.Ping || !IsOn(call))
            return;
        var (fair, waiting) = (call.Of<Fair>(), Open(call).Length);
        if (fair.Told == waiting)
            return;
        fair.Told = waiting;
        call.TellAfterwards(Say.Badges, Badges.Tell(call, Waiting(call)));
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(Waiting(turn));

    private static Fest Prize(Turn turn) => turn.Tables.Row<Fest>("server_carnival", 1);

    private static IEnumerable<KeyValuePair<long, Goal>> Goals(Turn turn) => turn.Tables.Rows<Goal>("CarnivalTargetDetail");

    private static long EndOf(Turn turn) => Visits.Begin(turn, Prize(turn).Days + 1);

    private static bool IsOn(Turn turn) => turn.Tables.Rows<Fest>("server_carnival").Count > 0 && turn.Now < EndOf(turn);

    private static int DayOf(Turn turn) => Math.Min(Days, Visits.DayOf(turn));

    private static void Check(Turn turn)
    {
        if (!IsOn(turn))
            throw new Refusal("not_open");
    }

    /// <summary>Whether the goal's day has come.</summary>
    private static bool IsOpen(Turn turn, Goal goal) =>
        turn.Tables.Rows<DayRow>("CarnivalTarget").Values.Any(row => row.Day <= DayOf(turn) && row.Type.Contains(goal.Type));

    private static int CountOf(Turn turn, Goal goal) => Feats.CountOf(turn, Conditions[goal.ConditionId], goal.Value.ElementAtOrDefault(1));

    private static State StateOf(Turn turn, long id, Goal goal) =>
        turn.Of<Fair>().Taken.Contains((int)id) ? State.Taken : CountOf(turn, goal) >= goal.Value[0] ? State.Waits : State.UnderWay;

    private static int[] Open(Turn turn) =>
        [.. Goals(turn).Where(goal => IsOpen(turn, goal.Value) && StateOf(turn, goal.Key, goal.Value) == State.Waits).Select(static goal => (int)goal.Key)];

    private static int PercentOf(Turn turn)
    {
        var goals = Goals(turn).ToArray();
        return 100 * goals.Count(goal => StateOf(turn, goal.Key, goal.Value) != State.UnderWay) / goals.Length;
    }

    private static int PrizesOf(Turn turn) => Math.Max(0, PercentOf(turn) / Prize(turn).EveryPercent - turn.Of<Fair>().Prizes);

    private static void Tell(Call call) => (call.Reply["rewardNum"], call.Reply["getRewardNum"]) = (PrizesOf(call), call.Of<Fair>().Prizes);

    private static Body Waiting(Turn turn) => !IsOn(turn) ? [] : new Body
    {
        ["150000"] = new Body
        {
            // The game counts days from there.
            ["create_time"] = Visits.Midnight(turn, Visits.Today(turn).AddDays(DayOf(turn) - 1)),
            ["data"] = Open(turn), ["target_reward"] = PrizesOf(turn),
        },
    };

    private sealed class Fair : ISaved
    {
        public static string Name => "festival";

        public SortedSet<int> Taken { get; set; } = [];

        /// <summary>How often each day's bargain was bought.</summary>
        public Dictionary<int, int> Bargains { get; set; } = [];

        public int Prizes { get; set; }

        /// <summary>How many rewards the game knows to wait.</summary>
        public int Told { get; set; }
    }

    /// <param name="Value">How many, and from what on one counts.</param>
    private sealed record Goal(int Type, int[] Value, int ConditionId, int Reward);

    /// <param name="Type">The kinds of goals that belong to the day.</param>
    private sealed record DayRow(int Day, int[] Type, int Gift, int Costnow, int Limit);

    /// <param name="EveryPercent">A prize comes with each so many percent of the goals.</param>
    private sealed record Fest(int Hero, int Days, int EveryPercent, long[][] Reward);
}
