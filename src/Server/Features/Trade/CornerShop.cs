namespace Harbour.Server;

/// <summary>
/// The Corner Shop's six counters. Each has goods of its own for every player, and new ones three times a day, or sooner for
/// those who pay for it. What a player sees stays on the counter, at its price, until they look again after that time.
/// </summary>
internal sealed class CornerShop : Feature
{
    /// <summary>Heroes' tokens on a counter, and other things.</summary>
    private const int EachKind = 6;
    private const double SundayPrice = 0.8;

    /// <summary>So many of a counter's tokens, at least, are for those whose purse is heavy.</summary>
    private const int ForTheRich = 2;

    /// <summary>The parameter that says how many diamonds a red one is worth.</summary>
    private const int DiamondsForRed = 101;

    /// <summary>The hours at which new goods come.</summary>
    private static readonly int[] Hours = [9, 15, 21];

    /// <summary>Kinds of money by the number that the game has for them.</summary>
    private static readonly Dictionary<int, int> Monies = new()
    {
        [1] = Thing.Gold, [2] = Thing.Diamonds, [3] = Thing.DuelMarks, [4] = Thing.ArenaMedals, [5] = Thing.FarShells,
        [6] = Thing.BountyNotes,
        [7] = Thing.GuildSeals, [11] = Thing.LampOil,
    };

    /// <summary>What pays for new goods, and the prices of that, by the counter's number.</summary>
    private static readonly Dictionary<int, (int Money, Func<Prices, int[]> Prices)> Counters = new()
    {
        [1] = (Thing.Diamonds, static all => all.GeneralShop), [7] = (Thing.DuelMarks, static all => all.GeneralJdc),
        [5] = (Thing.ArenaMedals, static all => all.GeneralJjc), [6] = (Thing.GuildSeals, static all => all.UnionXs),
        [4] = (Thing.FarShells, static all => all.ExpeditionaryXs), [11] = (Thing.LampOil, static all => all.ThroneShop),
    };

    public override void Answer(Answers on)
    {
        on.Message(Ask.ShopGoods, static call =>
        {
            var number = call.Asked.Int("arg1");
            var counter = Look(call, number);
            call.Of<Shelves>().Shown = number;
            call.Reply["sale"] = counter.Sale;
            call.Reply.Add(Describe(call, counter));
        });
        on.Message(Ask.BuyGood, Buy);
        on.Message(Ask.RedToDiamonds, static call =>
        {
            var count = call.Asked.Int("ticket_num");
            if (count <= 0)
                throw new Refusal("wrong_amount");
            call.Ledger.Pay(Thing.RedDiamonds, count);
            call.Ledger.Give(Thing.Diamonds, (long)count
                * call.Tables.Row<Parameter>("parameter", DiamondsForRed).ParameterValue);
            call.Reply["shopId"] = call.Asked.Int("shopId");
        });
        on.Message(Ask.NewGoods, static call =>
        {
            var (number, price) = (call.Asked.Int("arg1"), call.Asked.Int("v"));
            var counter = Look(call, number);
            if (price != 0)
            {
                var (money, prices) = Counters[number];
                var all = prices(call.Tables.Row<Prices>("buyReset", 1));
                if (price != all[Math.Min(counter.Paid, all.Length - 1)])
                    throw new Refusal("price_changed");
                call.Ledger.Pay(money, price);
                counter.Paid++;
                Fill(call, number, counter);
            }

            call.Reply.Add(Describe(call, counter));
        });
    }

    private static void Buy(Call call)
    {
        var (shelves, item) = (call.Of<Shelves>(), call.Asked.Int("arg2"));
        var counter = shelves.Counters.GetValueOrDefault(shelves.Shown);
        if (counter?.Goods.Find(good => RowOf(call, good).Item == item) is not { } wanted)
            throw new Refusal("offer_over");
        if (wanted.IsSold)
            throw new Refusal("sold_out");
        var row = RowOf(call, wanted);
        if (!call.Ledger.HasRoom(row.Item, row.Count))
            throw new Refusal("stack_full");
        call.Ledger.Pay(Monies[row.Money], (long)((float)counter.Sale * row.Price));
        call.Ledger.Give(row.Item, row.Count);
        wanted.IsSold = true;
        (call.Reply["id"], call.Reply["vt"]) = (row.Item, row.Money);
    }

    /// <summary>A counter, with new goods if their time has come.</summary>
    private static Counter Look(Turn turn, int number)
    {
        if (!Counters.ContainsKey(number))
            throw new Refusal("not_found");
        var counters = turn.Of<Shelves>().Counters;
        var counter = counters.TryGetValue(number, out var known) ? known : counters[number] = new Counter();
        counter.Goods.RemoveAll(good => !turn.Tables.Rows<Row>("server_goods").ContainsKey(good.Id));
        if (turn.Now < counter.Next && counter.Goods.Count > 0)
            return counter;
        var now = turn.Server.Time.GetLocalNow();
        var next = Hours.Select(hour => now.Date.AddHours(hour)).Append(now.Date.AddDays(1).AddHours(Hours[0]))
            .First(time => time > now.DateTime);
        counter.Next = new DateTimeOffset(next, turn.Server.Time.LocalTimeZone.GetUtcOffset(next)).ToUnixTimeSeconds();
        (counter.Paid, counter.Sale) = (0, now.DayOfWeek == DayOfWeek.Sunday ? SundayPrice : 1);
        Fill(turn, number, counter);
        return counter;
    }

    /// <summary>
    /// Tokens first, then what costs gold, the cheapest first. Who has much gold finds tokens of their own heroes, the best
    /// first: the more gold, the more of them.
    /// </summary>
    private static void Fill(Turn turn, int number, Counter counter)
    {
        var possible = turn.Tables.Rows<Row>("server_goods")
            .Where(row => row.Value.Shop == number && row.Value.From <= turn.Ledger.Level && turn.Ledger.Level <= row.Value.To)
            .ToArray();
        turn.Server.Chance.Shuffle(possible);
        var (dear, usual) = (possible.Where(row => row.Value.Purse > 0 && row.Value.Purse <= turn.Ledger.Count(Thing.Gold))
            .ToArray(), possible.Where(static row => row.Value.Purse == 0));
        if (dear.Length > 0)
        {
            var offers = (int)Math.Clamp(turn.Ledger.Count(Thing.Gold) / dear.Min(static row => row.Value.Purse), ForTheRich,
                EachKind);
            var wanted = HeroGrowth.WantTokens(turn).ToArray();
            usual = dear.Where(row => wanted.Contains(row.Value.Item)).OrderBy(row => Array.IndexOf(wanted, row.Value.Item))
                .Take(offers).Concat(usual);
        }

        counter.Goods = [.. usual.DistinctBy(static row => row.Value.Item)
            .GroupBy(static row => Thing.KindOf(row.Value.Item) == Thing.HeroTokens)
            .OrderByDescending(static kind => kind.Key)
            .SelectMany(static kind => kind.Take(EachKind).OrderBy(static row => row.Value.Money)
                .ThenBy(static row => row.Value.Price)).Select(static row => new Good { Id = row.Key })];
    }

    private static Row RowOf(Turn turn, Good good) => turn.Tables.Row<Row>("server_goods", good.Id);

    private static Body Describe(Turn turn, Counter counter) => new()
    {
        ["gft"] = counter.Next, ["bat"] = counter.Paid,
        ["item"] = counter.Goods.Select(good => (Good: good, Row: RowOf(turn, good))).Select(static shown => new Body
        {
            ["id"] = shown.Row.Item, ["v"] = shown.Row.Price, ["at"] = shown.Good.IsSold ? 0 : shown.Row.Count,
            ["vt"] = shown.Row.Money,
        }).ToArray(),
    };

    /// <param name="From">Those of these account levels are offered it.</param>
    /// <param name="Purse">Who has less gold isn't offered it.</param>
    private sealed record Row(int Shop, int Item, int Count, int Money, int Price, int From, int To, int Purse);

    private sealed record Parameter(int ParameterValue);

    private sealed record Prices(int[] GeneralShop, int[] GeneralJdc, int[] GeneralJjc, int[] UnionXs, int[] ExpeditionaryXs,
        int[] ThroneShop);

    /// <summary>What lies on the counters for a player.</summary>
    internal sealed class Shelves : ISaved
    {
        public static string Name => "cornershop";

        public Dictionary<int, Counter> Counters { get; set; } = [];

        /// <summary>The counter at which the player stands.</summary>
        public int Shown { get; set; }
    }

    internal sealed class Counter
    {
        public List<Good> Goods { get; set; } = [];

        /// <summary>When the next goods come.</summary>
        public long Next { get; set; }

        /// <summary>How often the player has paid for new ones since the last came by themselves.</summary>
        public int Paid { get; set; }

        /// <summary>The share of the price that is asked.</summary>
        public double Sale { get; set; } = 1;
    }

    internal sealed class Good
    {
        public long Id { get; set; }

        public bool IsSold { get; set; }
    }
}
