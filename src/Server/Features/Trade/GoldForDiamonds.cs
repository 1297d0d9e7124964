/*
 * Trades diamonds for gold within a daily limit that the player's VIP row sets. One message lists
 * the day's exchanges, the other makes one or four more. The day's saved results are the only
 * counter: their number picks the price tier, raises the rate and is held against the limit. Both
 * messages reach them through Today, which empties them on a new day.
 */
namespace Harbour.Server;

/// <summary>Turns diamonds into gold, a few times a day; sometimes twice, five or ten times as much.</summary>
internal sealed class GoldForDiamonds : Feature
{
    private const int Function = 11;
    private const int LuckPool = 800;
    private const int Many = 4;

    // An exchange brings so much gold, and more with the account's level.
    private const float Least = 4050;
    private const float PerLevel = 10;

    public override void Answer(Answers on)
    {
        on.Message(Ask.GoldChanges, static call =>
        {
            call.Reply.Add(Count(call));
            call.Reply["list"] = Today(call).Results.Select(Describe).ToArray();
        });
        on.Message(Ask.ChangeGold, static call =>
        {
            var (count, today) = (call.Asked.Int("arg1"), Today(call));
            if (count is not (1 or Many))
                throw new Refusal("wrong_amount");
            if (!Functions.IsOpen(call, Function))
                throw new Refusal("not_open");
            // The whole batch must fit: with two exchanges left, a request for four is refused and
            // none is made.
            if (today.Results.Count + count > Most(call))
                throw new Refusal("no_tries_left");
            // Each result is added before the next exchange is priced, so one batch can climb into
            // a dearer tier.
            for (var i = 0; i < count; i++)
                today.Results.Add(Change(call, today.Results.Count));
            call.Of<Deeds>()[Deeds.GoldChanged] += count;
            call.Reply.Add(Count(call));
            call.Reply["info"] = today.Results.TakeLast(count).Select(Describe).ToArray();
            (call.Reply["goldsum"], call.Reply["diamondsum"]) =
                (call.Ledger.Count(Thing.Gold), call.Ledger.Count(Thing.Diamonds));
        });
    }

    private static Exchange Change(Call call, int before)
    {
        var (tier, used) = TierOf(call, before);
        var tiers = call.Tables.Rows<Tier>("luckyDraw");
        // TierOf stays on a tier that is just used up, so the step to the next happens here. With
        // a Time of 2, a third exchange has used = 2 and takes the row of tier + 1.
        var row = used >= tiers[tier].Time ? tiers[tier + 1] : tiers[tier];
        // The pool only supplies the multiplier, its entry's second number; nothing is handed out
        // by this draw.
        var times = Draws.FromPool(call, LuckPool)[1];
        // The rate grows with the day's count, not the place in the tier. At level 50, BasicRate 1
        // and CommonDifference 0.5, the first brings 4550 * 1.5 = 6825, cut to a whole number
        // before it is multiplied.
        var gold = (long)((Least + PerLevel * call.Ledger.Level)
            * ((float)row.BasicRate + (float)row.CommonDifference * (before + 1))) * times;
        // Checked with the multiplied sum and before paying, so a refused exchange costs no
        // diamonds.
        if (!call.Ledger.HasRoom(Thing.Gold, gold))
            throw new Refusal("gold_full");
        call.Ledger.Pay(Thing.Diamonds, row.DiamondCost);
        call.Ledger.Give(Thing.Gold, gold);
        return new Exchange { Diamonds = row.DiamondCost, Gold = gold, Times = times };
    }

    /// <summary>The tier of prices that was used last, and how often.</summary>
    private static (long Tier, int Used) TierOf(Turn turn, int before)
    {
        foreach (var (id, row) in turn.Tables.Rows<Tier>("luckyDraw"))
        {
            // Equality stays here, so that the reply can show a tier as fully used; rows must come
            // in tier order.
            if (before <= row.Time)
                return (id, before);
            before -= row.Time;
        }

        throw new Refusal("no_tries_left");
    }

    private static int Most(Turn turn) => Purchases.VipOf<Rank>(turn).GoldPointing;

    private static Body Count(Turn turn)
    {
        var used = Today(turn).Results.Count;
        var (tier, inTier) = TierOf(turn, used);
        return new Body { ["max"] = Most(turn), ["bat"] = used, ["bal"] = tier, ["balt"] = inTier };
    }

    private static Body Describe(Exchange exchange) =>
        new() { ["diamonds"] = exchange.Diamonds, ["golds"] = exchange.Gold, ["times"] = exchange.Times };

    private static Exchanges Today(Turn turn)
    {
        var (exchanges, day) = (turn.Of<Exchanges>(), turn.Today);
        if (exchanges.Day != day)
            (exchanges.Day, exchanges.Results) = (day, []);
        return exchanges;
    }

    private sealed record Tier(int Time, int DiamondCost, double BasicRate, double CommonDifference);

    private sealed record Rank(int GoldPointing);

    /// <summary>What a player has changed today.</summary>
    internal sealed class Exchanges : ISaved
    {
        public static string Name => "goldchanges";

        public long Day { get; set; }

        public List<Exchange> Results { get; set; } = [];
    }

    internal sealed class Exchange
    {
        public int Diamonds { get; set; }

        public long Gold { get; set; }

        /// <summary>How many times as much as usual it was.</summary>
        public long Times { get; set; }
    }
}
