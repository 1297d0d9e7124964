/*
 * Answers the game's requests to list, sell, use, buy and combine a player's things. Selling,
 * using and combining look up the goods row, remove the things through Take, and then hand out
 * what they bring through the ledger. Use branches on the kind of goods; Open and Choose run after
 * the chest or tray has already been taken. Begin hands out the starting gifts, while Login and
 * Enter tell the game what the player has.
 */
namespace Harbour.Server;

/// <summary>What a player owns, sells, uses and puts together. The ledger changes it.</summary>
internal sealed class Bag : Feature
{
    /// <summary>Who is that lively needs no drink.</summary>
    private const int LivelyEnough = 600;

    private const int MostBought = 99;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Bag, static call => call.Reply.Add(Content(call)));
        on.Message(Ask.SellThings, Sell);
        on.Message(Ask.UseThing, Use);
        on.Message(Ask.Combine, Combine);

        // Whoever has no horn pays for each shout.
        on.Message(Ask.SpendDiamonds, call => call.Ledger.Pay(Thing.Diamonds, call.Asked.Int("arg1") switch
        {
            1 => PriceOf(call, Thing.BigHorn),
            2 => PriceOf(call, Thing.SmallHorn),
            _ => throw new Refusal("wrong_choice"),
        }));
        on.Message(Ask.BuyThing, static call =>
        {
            var (thing, count) = (call.Asked.Int("arg1"), call.Asked.Long("arg2"));
            if (thing is not (Thing.SweepVoucher or Thing.SmallHorn))
                throw new Refusal("wrong_choice");
            // Checked before the price is multiplied, so a count of 0 or less never reaches the
            // ledger as a payment.
            if (count is < 1 or > MostBought)
                throw new Refusal("wrong_amount");
            call.Ledger.Pay(Thing.Diamonds, PriceOf(call, thing) * count);
            call.Ledger.Give(thing, count);
        });
    }

    public override void Begin(Turn turn)
    {
        turn.Ledger.FillEnergy();
        // The row's key in server_start is the thing's number, and its Count says how many the
        // player starts with.
        foreach (var (thing, gift) in turn.Tables.Rows<Gift>("server_start"))
            turn.Ledger.Give((int)thing, gift.Count);
    }

    public override void Login(Turn turn, Body record) => turn.Ledger.Write(record);

    /// <summary>The reply to a request may have been lost with the last connection.</summary>
    public override void Enter(Turn turn)
    {
        turn.Ledger.TellAll();
        turn.Tell(Replies.To(Ask.Bag), Content(turn));
        turn.Tell(Replies.To(Ask.UseThing), new Body { ["ret"] = 0, ["expsPool"] = turn.Ledger.Count(Thing.HeroExperience) });
    }

    /// <summary>
    /// Money and hero experience lie in the same dictionary as the things, so they are filtered out
    /// here; Enter sends the hero experience separately as expsPool.
    /// </summary>
    private static Body Content(Turn turn) => new()
    {
        ["ret"] = 0,
        ["item"] = Describe(turn.Of<Belongings>().Things
            .Where(static thing => Money.Of(thing.Key) == null && thing.Key != Thing.HeroExperience)),
    };

    private static Body[] Describe(IEnumerable<KeyValuePair<int, long>> things) =>
        [.. things.Select(static thing => new Body { ["id"] = thing.Key, ["at"] = thing.Value })];

    /// <summary>
    /// The price is the second number of Cprice; a missing or shorter list counts as 0.
    /// </summary>
    private static int PriceOf(Turn turn, int thing) => Goods.Of(turn.Tables, thing).Cprice?.ElementAtOrDefault(1) ?? 0;

    /// <summary>Runes are paid in their dust, everything else in gold.</summary>
    private static void Sell(Call call)
    {
        var sold = call.Asked.Rows("arg1");
        if (sold.Length == 0)
            throw new Refusal("nothing_to_do");
        foreach (var row in sold)
        {
            // A row too short to hold a count yields 0, which Take refuses.
            var (thing, count) = ((int)row.ElementAtOrDefault(0), row.ElementAtOrDefault(1));
            var goods = Goods.Of(call.Tables, thing);
            if (goods.Sprice <= 0)
                throw new Refusal("cant_sell");
            // Rows are settled one after another, so a thing named twice is paid the second time
            // from what the first row left.
            Take(call, thing, count);
            call.Ledger.Give(goods.Types == Goods.Rune ? Thing.RuneDust : Thing.Gold, goods.Sprice * count);
        }

        call.Reply["gold"] = call.Ledger.Count(Thing.Gold);
    }

    private static void Use(Call call)
    {
        var (thing, count) = (call.Asked.Int("arg1"), call.Asked.Int("arg3"));
        var goods = Goods.Of(call.Tables, thing);
        // Paid before the kind is looked at, so the cases below only hand out. Open relies on this
        // when it gives back the chests that stay closed.
        Take(call, thing, count);
        switch (goods.Types)
        {
            case Goods.Broth:
                // Widened to long before multiplying: 50,000 experience times 100,000 would not
                // fit an int.
                call.Ledger.Give(Thing.HeroExperience, (long)goods.ExpGain * count);
                call.Reply["expsPool"] = call.Ledger.Count(Thing.HeroExperience);
                break;
            // Looks only at the energy before drinking: at 599 the whole count is still accepted,
            // at 600 none is.
            case Goods.Drink when call.Ledger.Energy >= LivelyEnough:
                throw new Refusal("energy_full");
            case Goods.Drink:
                call.Ledger.Give(Thing.Energy, (long)goods.PowerAdd * count);
                break;
            case Goods.LogPage:
                call.Ledger.Give(Thing.AccountExperience, (long)goods.ExpGain * count);
                break;
            // Must stand before the plain chest case, since trays are chests by type but let the
            // player choose instead of drawing by chance.
            case Goods.Chest when Thing.IsTray(thing):
                Choose(call, thing, goods, count);
                break;
            case Goods.Chest:
                Open(call, thing, goods, count);
                break;
            case Goods.Outfit:
                Dress(call, goods.SkinId);
                break;
            // Nothing to hand out: Take has already used it up.
            case Goods.Horn:
                break;
            default:
                throw new Refusal("cant_use");
        }
    }

    /// <summary>Opens as many as the bag has room for, whatever they hold; the others stay closed.</summary>
    private static void Open(Call call, int thing, Goods chest, int count)
    {
        var found = new OrderedDictionary<int, long>();
        var closed = count;
        // What a chest holds is drawn only inside the loop, so every possible content must fit
        // before another is opened. With 10 chests and room that runs out after 7, closed ends at
        // 3: seven are opened and three go back.
        for (; closed > 0 && chest.Possible.All(HasRoom); closed--)
        {
            // Gold is added up as AsEarned returns it, so the reply and the ledger get the same
            // amount.
            foreach (var content in chest.Open(call.Server.Chance))
                found[(int)content[0]] = found.GetValueOrDefault((int)content[0])
                    + (content[0] == Thing.Gold ? call.Ledger.AsEarned(content[1]) : content[1]);
        }

        // Not a single chest could be opened.
        if (closed == count)
            throw new Refusal("stack_full");
        call.Ledger.Give(thing, closed);
        foreach (var (content, number) in found)
            call.Ledger.Give(content, number);
        call.Reply["item"] = Describe(found);

        // Counts what earlier chests in this request yielded, because found reaches the ledger
        // only after the loop.
        bool HasRoom(long[] content) =>
            call.Ledger.HasRoom((int)content[0], found.GetValueOrDefault((int)content[0]) + content[1]);
    }

    /// <summary>
    /// Of what lies there the player takes one thing, with the level's third star the rest, too; the game shows it where it goes.
    /// </summary>
    private static void Choose(Call call, int thing, Goods tray, int count)
    {
        // The request carries a single choice in arg4, so it can cover only one tray.
        if (count != 1)
            throw new Refusal("wrong_amount");
        // The choice must be among the tray's own contents; a tray without a list refuses each
        // choice.
        var chosen = (tray.ItemRandom ?? []).FirstOrDefault(content => content[0] == call.Asked.Long("arg4"))
            ?? throw new Refusal("wrong_choice");
        if (!call.Ledger.HasRoom((int)chosen[0], chosen[1]))
            throw new Refusal("stack_full");
        call.Ledger.Give((int)chosen[0], chosen[1]);
        foreach (var piece in Trays.LeftAt(call, Trays.LevelOf(call, thing)))
            call.Ledger.Give(piece, 1);
    }

    private static void Dress(Call call, int outfit)
    {
        call.Reply["itypes"] = Goods.Outfit;
        call.Reply["heroId"] = HeroGrowth.AddOutfit(call, outfit).Id;
        call.Reply["skinId"] = outfit;
    }

    /// <summary>Makes whole things out of their fragments.</summary>
    private static void Combine(Call call)
    {
        var (fragment, count) = (call.Asked.Int("debrisId"), call.Asked.Int("count"));
        var goods = Goods.Of(call.Tables, fragment);
        // Only fragments and material pieces combine, and their row must name both a target and
        // how many pieces make one.
        if (goods.Types is not (Goods.Fragment or Goods.MaterialPiece) || goods.SyntheticQuantity <= 0 || goods.TargetId == 0)
            throw new Refusal("cant_combine");
        if (!call.Ledger.HasRoom(goods.TargetId, count))
            throw new Refusal("stack_full");
        // Count is the number of finished things, not of pieces: at 30 pieces each, a count of 2
        // takes 60 and gives 2.
        Take(call, fragment, (long)goods.SyntheticQuantity * count);
        call.Ledger.Give(goods.TargetId, count);
        call.Reply["itemId"] = goods.TargetId;
        call.Reply["count"] = count;
    }

    /// <summary>
    /// Selling, using and combining pass the count from the request through here, so zero and
    /// negative numbers are refused before Ledger.Pay.
    /// </summary>
    private static void Take(Call call, int thing, long count)
    {
        if (count <= 0)
            throw new Refusal("wrong_amount");
        call.Ledger.Pay(thing, count);
    }

    private sealed record Gift(int Count);
}
