namespace Harbour.Server;

/// <summary>
/// A stamp for each day of the month, with a reward. Missed ones can be made up for on the same month, and enough stamps open
/// boxes.
/// </summary>
internal sealed class SignIn : Feature
{
    /// <summary>Rows of a month: its days, then its boxes.</summary>
    private const int Days = 31;

    /// <summary>Stamps that open each box.</summary>
    private static readonly int[] Boxes = [3, 5, 8, 14, 21, 28];

    public override void Answer(Answers on)
    {
        on.Message(Ask.Stamps, static call =>
        {
            var (card, rows) = (Card(call), RowsOf(call));
            (call.Reply["today"], call.Reply["sign_date"], call.Reply["sign_count"]) =
                (Visits.Number(call.Date), card.Date, card.Count);
            (call.Reply["resign_count"], call.Reply["accum_reward"]) = (card.MadeUp, card.Boxes);
            call.Reply["months"] = $"{call.Date.Month}";

            // The month gives the tokens of one hero.
            var token = rows.Select(static row => row.RewardProp?[0] ?? 0)
                .FirstOrDefault(static thing => Thing.KindOf((int)thing) == Thing.HeroTokens);
            call.Reply["heroId"] = token == 0 ? 0L : token + (Thing.HeroCards - Thing.HeroTokens) * 1_000_000;
        });
        on.Message(Ask.Stamp, static call =>
        {
            var (card, today) = (Card(call), Visits.Number(call.Date));
            if (card.Date == today)
                throw new Refusal("already_taken");
            card.Date = today;
            call.Of<Deeds>()[Deeds.DaysSigned]++;
            Give(call, RowsOf(call)[card.Count++]);
            Tell(call, card);
        });
        on.Message(Ask.MakeUpStamp, static call =>
        {
            var (card, today) = (Card(call), call.Date);
            if (card.Date != Visits.Number(today) || card.Count >= today.Day)
                throw new Refusal("not_finished");
            if (card.MadeUp >= Purchases.VipOf<Rank>(call).RetroactiveLimit)
                throw new Refusal("limit_reached");
            call.Ledger.PayAgain(call.Tables.Row<Prices>("buyReset", 1).BuyRetroactive, card.MadeUp++);
            call.Of<Deeds>()[Deeds.DaysSigned]++;
            Give(call, RowsOf(call)[card.Count++]);
            Tell(call, card);
        });
        on.Message(Ask.StampBox, static call =>
        {
            var (card, box) = (Card(call), call.Asked.Int("arg1"));
            if (box < 1 || box > Boxes.Length)
                throw new Refusal("not_found");
            if (card.Count < Boxes[box - 1])
                throw new Refusal("not_finished");
            if ((card.Boxes & 1 << box - 1) != 0)
                throw new Refusal("already_taken");
            card.Boxes |= 1 << box - 1;
            Give(call, RowsOf(call)[Days + box - 1]);
            call.Reply["sign_box"] = box;
            Tell(call, card);
        });
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(Waiting(turn, Card(turn)));

    /// <summary>This month's card. A new month begins with an empty one.</summary>
    private static StampCard Card(Turn turn)
    {
        var (card, month) = (turn.Of<StampCard>(), Visits.Number(turn.Date) / 100);
        if (card.Month != month)
            (card.Month, card.Date, card.Count, card.MadeUp, card.Boxes) = (month, 0, 0, 0, 0);
        return card;
    }

    private static Row[] RowsOf(Turn turn)
    {
        var month = $"{turn.Date.Month}";
        return [.. turn.Tables.Rows<Row>("signIn").Values.Where(row => row.Month == month)];
    }

    /// <summary>Some stamps give twice as much from a VIP level on.</summary>
    private static void Give(Call call, Row row)
    {
        var times = row.VipLimit > 0 && Vip.LevelOf(call) >= row.VipLimit ? 2 : 1;
        call.Ledger.Give(Thing.Diamonds, row.RewardMoney * times);
        if (row.RewardMoney == 0 && row.RewardProp is [var thing, var count])
            call.Ledger.Give((int)thing, count * times);
    }

    private static void Tell(Call call, StampCard card)
    {
        (call.Reply["sign_date"], call.Reply["resign_count"]) = (card.Date, card.MadeUp);
    }

    private static Body Waiting(Turn turn, StampCard card) => new()
    {
        ["70100"] = new Body
        {
            ["signin_date"] = card.Date == Visits.Number(turn.Date) ? Visits.Midnight(turn, turn.Date) : 0,
            ["signin_count"] = card.Count, ["accum_reward"] = card.Boxes,
        },
    };

    private sealed class StampCard : ISaved
    {
        public static string Name => "stamps";

        /// <summary>202603.</summary>
        public int Month { get; set; }

        /// <summary>The day of the last stamp that wasn't made up for.</summary>
        public int Date { get; set; }

        public int Count { get; set; }

        public int MadeUp { get; set; }

        /// <summary>Bits of the boxes that were opened.</summary>
        public int Boxes { get; set; }
    }

    /// <param name="RewardMoney">Diamonds; 0 where a thing is given.</param>
    private sealed record Row(string Month, long[]? RewardProp, int RewardMoney, int VipLimit);

    private sealed record Rank(int RetroactiveLimit);

    private sealed record Prices(int[] BuyRetroactive);
}
