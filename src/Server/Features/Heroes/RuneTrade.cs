/*
 * Trades runes against dust and draws new ones. Selling and buying move runes and dust through the
 * ledger, which counts the copies in the bag, while the rune book tells how many are in use on
 * pages. Carving leaves the draw itself to Draws and then reports the counts and the wait for the
 * next free one.
 */
namespace Harbour.Server;

/// <summary>Where runes come from and what becomes of spare ones: they are carved, bought, and ground to dust.</summary>
internal sealed class RuneTrade : Feature
{
    /// <summary>
    /// One sells a single copy, even off the pages; Many sells all bag copies of each rune listed.
    /// </summary>
    private const int One = 1;
    private const int Many = 2;

    /// <summary>Where the price in dust stands among a rune's prices.</summary>
    private const int DustPrice = 7;

    private const int ForGold = 1;
    private const int ForScrolls = 2;

    /// <summary>The draws, as the tables number them.</summary>
    private const int OneRare = 5;
    private const int FiveRare = 6;
    private const int OneForGold = 7;
    private const int FiveForGold = 8;

    public override void Answer(Answers on)
    {
        // A rune that is only on pages is listed too, with an amount of 0.
        on.Message(Ask.RuneBag, static call => call.Reply["list"] = Owned(call).Select(rune => new Body
        {
            ["itemId"] = rune, ["amount"] = call.Ledger.Count(rune), ["eamount"] = call.Of<RuneBook>().Used(rune),
        }).ToArray());
        on.Message(Ask.SellRunes, Sell);
        on.Message(Ask.BuyRune, static call =>
        {
            var rune = call.Asked.Int("arg1");
            // A rune without prices, or with fewer than eight, gets 0 here and is refused as not
            // for sale.
            var price = Rune.Of(call.Tables, rune).Cprice?.ElementAtOrDefault(DustPrice) ?? 0;
            if (price == 0)
                throw new Refusal("not_possible");
            // Checked before paying, so that a full stack costs no dust.
            if (!call.Ledger.HasRoom(rune, 1))
                throw new Refusal("stack_full");
            call.Ledger.Pay(Thing.RuneDust, price);
            call.Ledger.Give(rune, 1);
            call.Reply["item"] = Copies(call, rune);
        });
        on.Message(Ask.Carvings, static call => Count(call));
        on.Message(Ask.Carve, Carve);
    }

    /// <summary>The runes that a player has, in the bag or on a page.</summary>
    public static IEnumerable<int> Owned(Turn turn) => turn.Of<Belongings>().Things.Keys
        .Where(static thing => Thing.KindOf(thing) == Thing.Runes)
        .Union(turn.Of<RuneBook>().Pages.Values.SelectMany(static page => page.Sites.Values));

    /// <summary>What runes of each level cost in dust, from the first level on.</summary>
    public static (int Level, int Price)[] Prices(Turn turn) =>
    [
        .. turn.Tables.Rows<Rune>("rune").Values.Select(static rune =>
            (rune.PropsLv, rune.Cprice?.ElementAtOrDefault(DustPrice) ?? 0))
            .Where(static rune => rune.Item2 > 0).Distinct().Order(),
    ];

    public static bool HasFreeCarving(Turn turn) =>
        Functions.IsOpen(turn, Runes.Function) && Draws.Free(turn, OneRare) is { Wait: 0, Left: > 0 };

    private static Body Copies(Turn turn, int rune) =>
        new() { ["id"] = rune, ["at"] = turn.Ledger.Count(rune), ["mat"] = turn.Of<RuneBook>().Used(rune) };

    private static void Sell(Call call)
    {
        // Repeats are dropped first: in a sale of Many, a rune listed twice would have no copies
        // left the second time and be refused.
        var (kind, runes) = (call.Asked.Int("arg1"),
            call.Asked.Numbers("arg2").Select(static id => (int)id).Distinct().ToArray());
        if (kind is not (One or Many) || runes.Length == 0 || (kind == One && runes.Length > 1))
            throw new Refusal("wrong_choice");
        foreach (var rune in runes)
        {
            var price = Rune.Of(call.Tables, rune).Sprice;
            // Pages are touched only when the bag has no copy; one must be freed before Pay can
            // take it.
            if (kind == One && call.Ledger.Count(rune) == 0)
                TakeFromPages(call, rune);
            var count = kind == One ? 1 : call.Ledger.Count(rune);
            if (count == 0)
                throw new Refusal("rune_missing");
            call.Ledger.Pay(rune, count);
            call.Ledger.Give(Thing.RuneDust, price * count);
        }

        call.Reply["tp"] = kind;
        call.Reply["list"] = runes.Select(rune => Copies(call, rune)).ToArray();
    }

    /// <summary>Frees the last copy: every page that needs it loses one.</summary>
    private static void TakeFromPages(Call call, int rune)
    {
        var book = call.Of<RuneBook>();
        // Read before the pages change, since the loop below compares each page with this highest
        // count.
        var used = book.Used(rune);
        if (used == 0)
            throw new Refusal("rune_missing");
        Runes.Rearrange(call, [rune], () =>
        {
            // Pages share copies, so only those with the highest count must give one up. With 3, 3
            // and 1 copies, the first two lose one each, at their highest site, and 2 remain in
            // use.
            foreach (var page in book.Pages.Values.Where(page => page.Count(rune) == used))
                page.Sites.Remove(page.Sites.Last(site => site.Value == rune).Key);
        });
        // Several heroes can read the same page, so the strength of all is told.
        Runes.TellStrength(call, call.Of<Roster>().Heroes.Keys);
    }

    private static void Count(Call call)
    {
        var wait = Draws.Free(call, OneRare).Wait;
        call.Reply["goldCount"] = Draws.Count(call, OneForGold) + Draws.Count(call, FiveForGold);
        call.Reply["diamondCount"] = Draws.Count(call, OneRare) + Draws.Count(call, FiveRare);
        // The moment when the wait ends, not its length; 0 means that there is none.
        call.Reply["diamondTime"] = wait == 0 ? 0 : call.Now + wait;
    }

    private static void Carve(Call call)
    {
        if (!Functions.IsOpen(call, Runes.Function))
            throw new Refusal("not_open");
        // Other pairs, such as gold with 3, are refused before anything is drawn.
        var draw = (call.Asked.Int("moneyType"), call.Asked.Int("BuyType")) switch
        {
            (ForGold, 1) => OneForGold,
            (ForGold, 5) => FiveForGold,
            (ForScrolls, 1) => OneRare,
            (ForScrolls, 5) => FiveRare,
            _ => throw new Refusal("wrong_choice"),
        };
        var isFree = Draws.Free(call, draw) is { Wait: 0, Left: > 0 };
        // Drawn things become pairs of number and count, like the gifts, so that both fit in one
        // list.
        call.Reply["item"] = Draws.Make(call, draw, isFree).Select(static thing => (long[])[thing.Thing, thing.Count])
            .Concat(Draws.Gift(call, draw))
            .Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray();
        // Comes after the draw, so that the reply tells the counts that include it.
        Count(call);
    }
}
