namespace Harbour.Server;

/// <summary>
/// Sells the goods of the table "mall": those of its departments, and tickets wherever one is missing. Some are sold only so
/// often before their time begins anew.
/// </summary>
internal sealed class Mall : Feature
{
    /// <summary>The page of what is recommended, whichever department has it. Tickets are sold under this number too.</summary>
    private const int ForYou = 0;

    private const int MostAtOnce = 99;
    private const int ForRedDiamonds = 1;

    /// <summary>What the table writes where nothing is taken off.</summary>
    private const int FullPrice = 1;

    /// <summary>Whether the player has an outfit or a mount already; an outfit also needs its hero.</summary>
    internal enum Have
    {
        NoHero = -1,
        Not,
        Yes,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.MallOffers, static call =>
        {
            var label = call.Asked.Int("label");
            call.Reply["label"] = label;
            call.Reply["goods"] = call.Tables.Rows<Offer>("mall").Where(row => row.Value.IsOn(label))
                .Select(row => Describe(call, row.Key, row.Value)).ToArray();
        });
        on.Message(Ask.BuyInMall, static call =>
        {
            var (id, count, row) = (call.Asked.Long("id"), call.Asked.Int("count"), OfferOf(call));
            if (count is < 1 or > MostAtOnce || count > 1 && IsOnlyOne(row))
                throw new Refusal("wrong_amount");
            if (row.LimitAmount > 0 && Sold(call, id, row) + count > row.LimitAmount)
                throw new Refusal("sold_out");
            Pay(call, row, count);
            HandOver(call, id, row, count);
        });
    }

    /// <summary>The outfit that the player is asking about.</summary>
    public static Offer OutfitOf(Call call) =>
        OfferOf(call) is var row && Thing.KindOf(row.PropId) == Thing.Outfits ? row : throw new Refusal("wrong_choice");

    public static void Pay(Call call, Offer row, int count) =>
        call.Ledger.Pay(row.CurrencyType == ForRedDiamonds ? Thing.RedDiamonds : Thing.Diamonds, (long)row.PriceNow * count);

    /// <summary>The player gets it, whoever has paid, and hears how the offer stands now.</summary>
    public static void HandOver(Call call, long id, Offer row, int count)
    {
        var goods = Goods.Of(call.Tables, row.PropId);
        Give(call, row, goods, count);
        if (row.LimitAmount > 0)
            Note(call, id, row, count);
        (call.Reply["label"], call.Reply["propType"]) = (call.Asked.Int("label"), goods.Types);
        call.Reply.Add(Describe(call, id, row));
    }

    private static Offer OfferOf(Call call) =>
        call.Tables.Row<Offer>("mall", call.Asked.Long("id")) is var row && row.IsOn(call.Asked.Int("label")) ? row
        : throw new Refusal("offer_over");

    private static void Give(Call call, Offer row, Goods goods, int count)
    {
        if (goods.Types == Goods.Outfit)
        {
            var (id, hero) = HeroGrowth.AddOutfit(call, goods.SkinId);
            HeroGrowth.Wear(call, id, hero, goods.SkinId);
            return;
        }

        if (HaveOf(call, row) == Have.Yes)
            throw new Refusal("already_taken");
        if (!call.Ledger.HasRoom(row.PropId, count))
            throw new Refusal("stack_full");
        call.Ledger.Give(row.PropId, count);
    }

    /// <summary>Nobody needs a second one.</summary>
    private static bool IsOnlyOne(Offer row) => Thing.KindOf(row.PropId) is Thing.Mounts or Thing.Outfits;

    private static Body Describe(Turn turn, long id, Offer row)
    {
        var sold = row.LimitAmount > 0 ? Sold(turn, id, row) : 0;
        return new Body
        {
            ["id"] = id, ["have"] = (int)HaveOf(turn, row), ["bought_amount"] = sold, ["limit_amount"] = row.LimitAmount,
            ["currentPrice"] = row.PriceNow,
            ["isRetain"] = row.LimitAmount > 0 && sold >= row.LimitAmount ? 0 : 1, ["open_time"] = 0, ["targetTimes"] = 0,
        };
    }

    public static Have HaveOf(Turn turn, Offer row) => Thing.KindOf(row.PropId) switch
    {
        Thing.Mounts => Stables.Has(turn, row.PropId) ? Have.Yes : Have.Not,
        Thing.Outfits => HaveOutfit(turn, Goods.Of(turn.Tables, row.PropId).SkinId),
        _ => Have.Not,
    };

    private static Have HaveOutfit(Turn turn, int outfit) =>
        HeroGrowth.WearerOf(turn, outfit).Hero is not { } hero ? Have.NoHero : hero.Outfits.Contains(outfit) ? Have.Yes
        : Have.Not;

    /// <summary>How many of an offer the player has bought since its time last began, which it does with the first one.</summary>
    private static int Sold(Turn turn, long id, Offer row)
    {
        var days = turn.Of<Stock>().Sold.TryGetValue(id, out var sales) ? turn.Today - sales.Since : int.MaxValue;
        return days >= 0 && days < row.LimitTime ? sales!.Count : 0;
    }

    private static void Note(Turn turn, long id, Offer row, int count)
    {
        var before = Sold(turn, id, row);
        var sales = before == 0 ? turn.Of<Stock>().Sold[id] = new Sales { Since = turn.Today } : turn.Of<Stock>().Sold[id];
        sales.Count = before + count;
    }

    /// <param name="Recommend">Also stands on the first page: 1 as something new, 2 as something that many like.</param>
    /// <param name="Sale">How many percent less it costs.</param>
    /// <param name="LimitTime">Days after which as many are sold again.</param>
    internal sealed record Offer(int Label, int Recommend, int CurrencyType, int Price, int PropId, int Sale, int LimitAmount,
        int LimitTime)
    {
        public int PriceNow => Sale == FullPrice ? Price : (int)((long)Price * (100 - Sale) / 100);

        public bool IsOn(int label) => label == Label || label == ForYou && Recommend != 0;
    }

    /// <summary>What a player has bought of the goods that are sold only so often, by the offer's number.</summary>
    internal sealed class Stock : ISaved
    {
        public static string Name => "mall";

        public Dictionary<long, Sales> Sold { get; set; } = [];
    }

    internal sealed class Sales
    {
        /// <summary>The day of the first.</summary>
        public int Since { get; set; }

        public int Count { get; set; }
    }
}
