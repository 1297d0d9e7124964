using System.Text.Json;

namespace Harbour.Server;

/// <summary>Something that real money buys.</summary>
/// <param name="Prop">What comes with it: at once, each day or as a present, according to its kind.</param>
internal sealed record Product(int Type, int Diamond, int Bonus, double ActualPrice, int BuyLv, long[][]? Prop)
{
    // Kinds of products.
    public const int Diamonds = 1, MonthCard = 2, ForeverCard = 3, Twice = 6, LevelParcel = 7, MonthParcel = 9, WeekParcel = 10,
        DayParcel = 11, Bag = 12;

    /// <summary>What it counts where top-ups are added up: a dollar is a hundred diamonds.</summary>
    public int Worth => (int)Math.Round(ActualPrice * 100);

    public static Product Of(Tables tables, int id) =>
        tables.Rows<Product>("recharge").GetValueOrDefault(id) ?? throw new Refusal("not_found");
}

/// <summary>
/// Gives players what they have bought: the publisher names the order, then the game asks for what it holds. However often either
/// says so, each order is booked once.
/// </summary>
internal sealed class Purchases : Feature
{
    private const int LongestNumber = 100;

    /// <summary>Orders that are paid and not taken. The game takes each at once.</summary>
    private const int MostWaiting = 100;

    public override void Answer(Answers on)
    {
        on.Page("/platsdk/order", (server, form) =>
        {
            if (Order.Read(form.Secret("info")) is not { } order
                || form.Secret("order") is not { Length: > 0 and <= LongestNumber } number)
                throw new Refusal("not_found");
            var product = Product.Of(server.Tables, order.ProductId);
            var player = Accounts.PlayerOf(server, form.Secret("session"));
            if (player != order.PlayerId)
                throw new Refusal("player_missing");
            server.Do(player, turn =>
            {
                var bought = turn.Of<Bought>();
                if (bought.Waiting.ContainsKey(number) || bought.Done.ContainsKey(number))
                    return;
                if (bought.Waiting.Count >= MostWaiting)
                    throw new Refusal("not_finished");
                Check(turn, order.ProductId, product);
                bought.Waiting[number] = order.ProductId;
            });
            return [];
        });
        on.Message(Ask.MayBuy, static call =>
        {
            var id = call.Asked.Int("productId");
            Check(call, id, Product.Of(call.Tables, id));
            call.Reply["productId"] = id;
        });
        on.Message(Ask.TakePurchase, static call =>
        {
            var (number, bought) = (call.Asked.Text("arg2"), call.Of<Bought>());
            if (!bought.Done.TryGetValue(number, out var id))
            {
                if (!bought.Waiting.TryGetValue(number, out id))
                    throw new Refusal("not_found");
                Deliver(call, number);
            }

            call.TellAfterwards(Say.Purchase, News(call, id));
        });
    }

    public override void Login(Turn turn, Body record) => Write(turn, record);

    /// <summary>What was paid just before the connection was lost is here now. What the tables no longer know waits for its row.</summary>
    public override void Enter(Turn turn)
    {
        var products = turn.Tables.Rows<Product>("recharge");
        foreach (var (number, id) in turn.Of<Bought>().Waiting.Where(order => products.ContainsKey(order.Value)).ToArray())
        {
            Deliver(turn, number);
            turn.Tell(Say.Purchase, News(turn, id));
        }
    }

    /// <summary>What the player's VIP level allows.</summary>
    public static T VipOf<T>(Turn turn) where T : class => turn.Tables.Row<T>("vip", Vip.LevelOf(turn));

    /// <summary>Refuses what can't be bought now, or is paid already.</summary>
    private static void Check(Turn turn, int id, Product product)
    {
        if (product.Type is not (Product.Diamonds or Product.MonthCard) && turn.Of<Bought>().Waiting.ContainsValue(id))
            throw new Refusal("already_taken");
        FundAndPacks.Check(turn, id, product.Type);
        TopUps.Check(turn, id, product);
    }

    private static void Deliver(Turn turn, string number)
    {
        var bought = turn.Of<Bought>();
        bought.Waiting.Remove(number, out var id);
        bought.Done[number] = id;
        bought.Times[id] = bought.Times.GetValueOrDefault(id) + 1;
        var product = Product.Of(turn.Tables, id);
        turn.Ledger.Give(Thing.Diamonds, product.Diamond + (product.Type == FundAndPacks.Pack ? product.Bonus : 0));
        if (product.Type is Product.Diamonds or FundAndPacks.Pack or Product.Bag)
            turn.Ledger.Give(product.Prop ?? []);
        FundAndPacks.Keep(turn, id, product.Type);
        TopUps.Keep(turn, id, product);
    }

    private static Body News(Turn turn, int product)
    {
        var news = new Body { ["ret"] = 0, ["productId"] = $"{product}" };
        Write(turn, news);
        return news;
    }

    private static void Write(Turn turn, Body record)
    {
        var (times, bought) = (new Body(), turn.Of<Bought>());
        foreach (var (product, count) in bought.Times)
            times[$"{product}"] = count;
        record["rechargeList"] = times;
        record["fRecharge"] = bought.Times.Count == 0 ? 0 : turn.Of<TopUpBook>().HasFirstGift ? 2 : 1;
        TopUps.Write(turn, record);
    }

    /// <summary>What the game told the publisher about a purchase.</summary>
    private sealed record Order(int ProductId, long PlayerId)
    {
        public static Order? Read(string text)
        {
            try
            {
                return JsonSerializer.Deserialize<Order>(text, JsonSerializerOptions.Web);
            }
            catch (JsonException)
            {
                return null;
            }
        }
    }
}

/// <summary>What a player has bought for real money.</summary>
internal sealed class Bought : ISaved
{
    public static string Name => "purchases";

    /// <summary>Products that are paid and not yet taken, by their order's number.</summary>
    public Dictionary<string, int> Waiting { get; set; } = [];

    /// <summary>Orders that are booked, and their products.</summary>
    public Dictionary<string, int> Done { get; set; } = [];

    /// <summary>How often each product was bought.</summary>
    public SortedDictionary<int, int> Times { get; set; } = [];
}
