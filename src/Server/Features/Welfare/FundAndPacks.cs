namespace Harbour.Server;

/// <summary>What is bought for the welfare pages: a fund that pays as the level rises, and packs, one of each kind a day.</summary>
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
            var (level, shelf) = (call.Asked.Int("level"), call.Of<Shelf>());
            if (!shelf.HasFund)
                throw new Refusal("not_yours");
            if (call.Tables.Rows<Row>("growth_fund").Values.FirstOrDefault(row => row.Level == level && level > 0) is not { } row)
                throw new Refusal("not_found");
            if (call.Ledger.Level < level)
                throw new Refusal("not_finished");
            if (!shelf.Paid.Add(level))
                throw new Refusal("already_taken");
            call.Ledger.Give([row.Reward, .. row.Added is null ? Array.Empty<long[]>() : [row.Added]]);
            call.Reply["level"] = level;
        });
    }

    /// <summary>Refuses what can't be bought now.</summary>
    public static void Check(Turn turn, int product, int kind)
    {
        var shelf = Today(turn);
        if (kind == Fund ? shelf.HasFund : kind == Pack && shelf.Packs.Contains(product))
            throw new Refusal("already_taken");
    }

    /// <summary>A purchase has arrived.</summary>
    public static void Keep(Call call, int product, int kind)
    {
        if (kind == Fund)
            call.Of<Shelf>().HasFund = true;
        else if (kind == Pack)
            Today(call).Packs.Add(product);
        else
            return;
        call.TellAfterwards(Replies.To(Ask.Welfare), Describe(call));
    }

    private static Shelf Today(Turn turn)
    {
        var (shelf, today) = (turn.Of<Shelf>(), Visits.Number(Visits.Today(turn)));
        if (shelf.Day != today)
            (shelf.Day, shelf.Packs) = (today, []);
        return shelf;
    }

    private static Body Describe(Turn turn)
    {
        var shelf = Today(turn);
        return new Body
        {
            ["ret"] = 0, ["add_strength"] = Meals.Eaten(turn), ["gift_pack"] = shelf.Packs.Sum(static pack => 1 << pack - FirstPack),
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
