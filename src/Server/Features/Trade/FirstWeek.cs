namespace Harbour.Server;

/// <summary>
/// What a player tops up and spends in their first week counts once more, for the same rewards as the month's sums.
/// </summary>
internal sealed class FirstWeek : Feature
{
    private const int Days = 7;

    /// <summary>In these replies 1 says that all went well.</summary>
    private const int Done = 1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.FirstWeekTopUps, static call => Describe(call, TopUps.ForBuying));
        on.Message(Ask.TakeFirstWeekTopUps, static call => Take(call, TopUps.ForBuying));
        on.Message(Ask.FirstWeekSpending, static call => Describe(call, TopUps.ForSpending));
        on.Message(Ask.TakeFirstWeekSpending, static call => Take(call, TopUps.ForSpending));
    }

    /// <summary>Diamonds were topped up, or spent.</summary>
    public static void Count(Turn turn, int type, long diamonds)
    {
        if (Visits.DayOf(turn) > Days)
            return;
        var sums = turn.Of<FirstWeekBook>().Sums;
        sums[type] = sums.GetValueOrDefault(type) + diamonds;
    }

    /// <summary>The rewards of a kind, each with its place in the table: by that the game knows them.</summary>
    private static IEnumerable<(int Place, TopUps.Bonus Row)> Rewards(Turn turn, int type) =>
        turn.Tables.Rows<TopUps.Bonus>("rechargeBonus").Values.Select(static (row, at) => (at + 1, row))
            .Where(entry => entry.row.Type == type);

    private static void Describe(Call call, int type)
    {
        var (book, rewards) = (call.Of<FirstWeekBook>(), Rewards(call, type).ToArray());
        var sum = book.Sums.GetValueOrDefault(type);
        var waiting = rewards.Where(reward => reward.Row.Condition <= sum && !book.Taken.Contains(reward.Place))
            .Select(static reward => reward.Place).ToArray();
        call.Reply["ret"] = Done;
        call.Reply["count"] = sum;
        call.Reply["list1"] = rewards.Where(reward => reward.Row.Condition > sum).Select(static reward => reward.Place).ToArray();
        call.Reply["list2"] = waiting;
        call.Reply["list3"] = rewards.Select(static reward => reward.Place).Where(book.Taken.Contains).ToArray();

        // What was reached can be taken later, too.
        call.Reply["isOpen"] = Visits.DayOf(call) <= Days || waiting.Length > 0 ? 1 : 0;
    }

    private static void Take(Call call, int type)
    {
        var (book, place) = (call.Of<FirstWeekBook>(), call.Asked.Int("id"));
        var row = Rewards(call, type).FirstOrDefault(reward => reward.Place == place).Row ?? throw new Refusal("not_found");
        if (book.Sums.GetValueOrDefault(type) < row.Condition)
            throw new Refusal("not_finished");
        if (!book.Taken.Add(place))
            throw new Refusal("already_taken");
        call.Ledger.Give(row.Reward);
        call.Reply["ret"] = Done;
    }
}

/// <summary>The sums of a player's first week, by the type of their rewards, and the places of those that were taken.</summary>
internal sealed class FirstWeekBook : ISaved
{
    public static string Name => "firstWeek";

    public Dictionary<int, long> Sums { get; set; } = [];

    public SortedSet<int> Taken { get; set; } = [];
}
