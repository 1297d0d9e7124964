namespace Harbour.Server;

/// <summary>
/// VIP levels: each diamond that comes in is a point, found or bought, and points raise the level. What a level allows is asked
/// for with
/// <see cref="Purchases.VipOf{T}"/>; each level has a gift that is taken once.
/// </summary>
internal sealed class Vip : Feature
{
    public override void Answer(Answers on) => on.Message(Ask.VipGift, static call =>
    {
        var level = call.Asked.Int("arg1");
        if (level < 1 || call.Tables.Row<Rank>("vip", level).VipReward is not { } gift)
            throw new Refusal("not_found");
        if (LevelOf(call) < level)
            throw new Refusal("not_finished");
        if (!call.Of<Standing>().Gifts.Add(level))
            throw new Refusal("already_taken");
        call.Ledger.Give(gift);
        call.Reply["vipGiftBox"] = Gifts(call);
    });

    public override void Login(Turn turn, Body record) =>
        (record["vip"], record["vExps"], record["vipGiftBox"]) = (LevelOf(turn), turn.Of<Standing>().Points, Gifts(turn));

    public static int LevelOf(Turn turn)
    {
        var points = turn.Of<Standing>().Points;
        return (int)turn.Tables.Rows<Rank>("vip").Where(rank => rank.Value.Recharge <= points).Select(static rank => rank.Key)
            .DefaultIfEmpty(0).Max();
    }

    /// <summary>Diamonds have come in. Nobody needs more points than the last level takes.</summary>
    public static void Earn(Turn turn, long diamonds)
    {
        var standing = turn.Of<Standing>();
        var most = turn.Tables.Rows<Rank>("vip").Values.Select(static rank => rank.Recharge).DefaultIfEmpty(0).Max();
        standing.Points = (int)Math.Min(standing.Points + diamonds, most);
    }

    /// <summary>Puts the level and its points into the message of new totals.</summary>
    public static void Write(Turn turn, Body totals) =>
        (totals["vip_level"], totals["vip_exp"]) = (LevelOf(turn), turn.Of<Standing>().Points);

    /// <summary>The levels' gifts: 0 where one can be taken.</summary>
    public static Body Waiting(Turn turn)
    {
        var (own, levels) = (LevelOf(turn), new Body());
        foreach (var (level, rank) in turn.Tables.Rows<Rank>("vip").Where(static row => row.Key > 0))
            levels[$"{level}"] = level <= own && rank.VipReward != null && !turn.Of<Standing>().Gifts.Contains((int)level)
                ? 0 : 1;
        return levels;
    }

    private static Body Gifts(Turn turn)
    {
        var gifts = new Body();
        foreach (var level in turn.Of<Standing>().Gifts)
            gifts[$"{level}"] = 1;
        return gifts;
    }

    private sealed class Standing : ISaved
    {
        public static string Name => "vip";

        public int Points { get; set; }

        /// <summary>Levels whose gift was taken.</summary>
        public SortedSet<int> Gifts { get; set; } = [];
    }

    /// <param name="Recharge">The points that the level takes.</param>
    private sealed record Rank(int Recharge, long[][]? VipReward);
}
