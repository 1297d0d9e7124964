using System.Text.Json;

namespace Harbour.Server;

/// <summary>Gives players what they have bought: the publisher names the order, then the game asks for what it holds.</summary>
internal sealed class Purchases : Feature
{
    /// <summary>Diamonds, and whatever else a product gives at once. Cards aren't sold.</summary>
    private const int PlainProduct = 1;

    private const int LongestNumber = 100;

    /// <summary>Orders that are paid and not taken. The game takes each at once.</summary>
    private const int MostWaiting = 100;

    public override void Answer(Answers on)
    {
        on.Page("/platsdk/order", (server, form) =>
        {
            if (Order.Read(form.Secret("info")) is not { } order || form.Secret("order") is not { Length: > 0 and <= LongestNumber } number)
                throw new Refusal("not_found");
            var kind = ProductOf(server.Tables, order.ProductId).Type;
            if (kind is not (PlainProduct or FundAndPacks.Fund or FundAndPacks.Pack))
                throw new Refusal("not_open");
            var player = Accounts.PlayerOf(server, form.Secret("session"));
            if (player != order.PlayerId)
                throw new Refusal("player_missing");
            server.Do(player, turn =>
            {
                if (turn.Of<Bought>().Waiting.Count >= MostWaiting)
                    throw new Refusal("not_finished");
                FundAndPacks.Check(turn, order.ProductId, kind);
                if (kind != PlainProduct && turn.Of<Bought>().Waiting.ContainsValue(order.ProductId))
                    throw new Refusal("already_taken");
                turn.Of<Bought>().Waiting[number] = order.ProductId;
            });
            return [];
        });
        on.Message(Ask.TakePurchase, call =>
        {
            var bought = call.Of<Bought>();
            if (!bought.Waiting.Remove(call.Asked.Text("arg2"), out var id))
                throw new Refusal("already_taken");
            var product = ProductOf(call.Tables, id);
            bought.Times[id] = bought.Times.GetValueOrDefault(id) + 1;
            call.Ledger.Give(Thing.Diamonds, product.Diamond + (product.Type == FundAndPacks.Pack ? product.Bonus : 0));
            FundAndPacks.Keep(call, id, product.Type);
            call.Ledger.Give(product.Prop ?? []);
            var news = new Body { ["ret"] = 0, ["productId"] = id.ToString() };
            Write(news, bought);
            call.TellAfterwards(Say.Purchase, news);
        });
    }

    public override void Login(Turn turn, Body record)
    {
        record["vip"] = record["vExps"] = record["month_expire_time"] = 0;
        record["continueRecharge"] = record["achievementLevel"] = 0;
        record["foreverCard"] = -1;
        record["vipGiftBox"] = new Body();
        Write(record, turn.Of<Bought>());
    }

    /// <summary>What the player's VIP level allows. Nobody has risen above the first yet.</summary>
    public static T VipOf<T>(Turn turn) where T : class => turn.Tables.Row<T>("vip", 0);

    private static void Write(Body record, Bought bought)
    {
        var times = new Body();
        foreach (var (product, count) in bought.Times)
            times[product.ToString()] = count;
        record["fRecharge"] = bought.Times.Count > 0 ? 1 : 0;
        record["rechargeList"] = times;
    }

    private static Product ProductOf(Tables tables, int id) =>
        tables.Rows<Product>("recharge").GetValueOrDefault(id) ?? throw new Refusal("not_found");

    private sealed record Product(int Type, int Diamond, int Bonus, long[][]? Prop);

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

    private sealed class Bought : ISaved
    {
        public static string Name => "purchases";

        /// <summary>Products that are paid and not yet taken, by their order's number.</summary>
        public Dictionary<string, int> Waiting { get; set; } = [];

        /// <summary>How often each product was bought.</summary>
        public SortedDictionary<int, int> Times { get; set; } = [];
    }
}
