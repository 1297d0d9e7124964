namespace Harbour.Server;

/// <summary>
/// What is bought for the welfare pages: a fund that pays as the level rises, and packs, one of each kind a day.
/// </summary>
internal sealed class FundAndPacks : Feature
{
    public const int Fund = 4;
    public const int Pack = 5;

    /// <summary>The game names packs by their place, from the first product of the kind on.</summary>
    private const int FirstPack = 9;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Welfare, static call => call.Reply.Add(Describe(call)));
        on.Message(Ask.TakeFund, static call =>
        {
            Take(call, call.Asked.Int("level"));
            call.Reply["level"] = call.Asked.Int("level");
        });

        // The page of top-ups shows the same fund, row by row.
        on.Message(Ask.FundStates, static call =>
        {
            var shelf = call.Of<Shelf>();
            call.Reply["bought"] = shelf.HasFund ? "1" : "0";
            call.Reply["state"] = call.Tables.Rows<Row>("growth_fund").Values
                .Select(row => new Body { ["st"] = shelf.HasFund && (row.Level == 0 || shelf.Paid.Contains(row.Level)) ? 1 : 0 })
                .ToArray();
        });
        on.Message(Ask.TakeFromFund, static call =>
            call.Reply["rewardLists"] = Take(call, call.Tables.Row<Row>("growth_fund", call.Asked.Int("fundId")).Level)
            .Select(static thing => new Body { [$"{thing[0]}"] = thing[1] }).ToArray());
    }

    /// <summary>Pays what the fund has for a level. What stands at level 0 came with the purchase.</summary>
    private static long[][] Take(Call call, int level)
    {
        var shelf = call.Of<Shelf>();
        if (!shelf.HasFund)
            throw new Refusal("not_yours");
        if (call.Tables.Rows<Row>("growth_fund").Values.FirstOrDefault(row => row.Level == level && level > 0) is not { } row)
            throw new Refusal("not_found");
        if (call.Ledger.Level < level)
            throw new Refusal("not_finished");
        if (!shelf.Paid.Add(level))
            throw new Refusal("already_taken");
        long[][] things = [row.Reward, .. row.Added is null ? Array.Empty<long[]>() : [row.Added]];
        call.Ledger.Give(things);
        return things;
    }

    /// <summary>The fund's rows: 0 where it would pay now.</summary>
    public static Body Waiting(Turn turn)
    {
        var (shelf, rows) = (turn.Of<Shelf>(), new Body());
        foreach (var (id, row) in turn.Tables.Rows<Row>("growth_fund"))
            rows[$"{id}"] = shelf.HasFund && row.Level > 0 && turn.Ledger.Level >= row.Level && !shelf.Paid.Contains(row.Level)
                ? 0 : 1;
        return rows;
    }

    /// <summary>Refuses what can't be bought now.</summary>
    public static void Check(Turn turn, int product, int kind)
    {
        var shelf = Today(turn);
        if (kind == Fund ? shelf.HasFund : kind == Pack && shelf.Packs.Contains(product))
            throw new Refusal("already_taken");
    }

    /// <summary>A purchase has arrived.</summary>
    public static void Keep(Turn turn, int product, int kind)
    {
        if (kind == Fund)
            turn.Of<Shelf>().HasFund = true;
        else if (kind == Pack)
            Today(turn).Packs.Add(product);
        else
            return;
        turn.Tell(Replies.To(Ask.Welfare), Describe(turn));
    }

    private static Shelf Today(Turn turn)
    {
        var (shelf, today) = (turn.Of<Shelf>(), turn.Today);
        if (shelf.Day != today)
            (shelf.Day, shelf.Packs) = (today, []);
        return shelf;
    }

    private static Body Describe(Turn turn)
    {
        var shelf = Today(turn);
        return new Body
        {
            ["ret"] = 0, ["add_strength"] = Meals.Eaten(turn),
            ["gift_pack"] = shelf.Packs.Sum(static pack => 1 << pack - FirstPack),
            ["grow_fund"] = !shelf.HasFund ? "" : shelf.Paid.Count == 0 ? "1" : string.Join('|', shelf.Paid),
        };
    }

    private sealed class Shelf : ISaved
    {
        public static string Name => "fund";

        public bool HasFund { get; set; }

        /// <summary>Levels for which the fund has paid.</summary>
        public SortedSet<int> Paid { get; set; } = [];

        /// <summary>Packs that were bought on that day.</summary>
        public SortedSet<int> Packs { get; set; } = [];

        public int Day { get; set; }
    }

    private sealed record Row(int Level, long[] Reward, long[]? Added);
}
