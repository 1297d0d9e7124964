/*
 * Handles what a player does with runes outside the pages: listing, selling for dust, buying with
 * dust, and carving, which draws them from pools. Copies in the bag are counted by the ledger and
 * those on pages by RuneBook, so replies give both numbers. Selling a single rune may take it off
 * the pages first. Carve picks a draw, takes the free turn or payment, raises the totals in
 * RuneBook, and only then draws and gives the things.
 */
namespace Harbour.Server;

/// <summary>Where runes come from and what becomes of spare ones: they are carved, bought, and ground to dust.</summary>
internal sealed class RuneTrade : Feature
{
    /// <summary>
    /// One sells a single copy and may take it from the pages; Many sells whatever copies the bag
    /// holds of each listed rune and leaves the pages alone.
    /// </summary>
    private const int One = 1;
    private const int Many = 2;

    /// <summary>Where the price in dust stands among a rune's prices.</summary>
    private const int DustPrice = 7;

    private const int ForGold = 1;
    private const int ForScrolls = 2;

    public override void Answer(Answers on)
    {
        on.Message(Ask.RuneBag, static call => call.Reply["list"] = Owned(call).Select(rune => new Body
        {
            ["itemId"] = rune, ["amount"] = call.Ledger.Count(rune), ["eamount"] = call.Of<RuneBook>().Used(rune),
        }).ToArray());
        on.Message(Ask.SellRunes, Sell);
        on.Message(Ask.BuyRune, static call =>
        {
            var rune = call.Asked.Int("arg1");
            // A rune without prices, or with too short a list of them, counts as 0 and can't be
            // bought.
            var price = Rune.Of(call.Tables, rune).Cprice?.ElementAtOrDefault(DustPrice) ?? 0;
            if (price == 0)
                throw new Refusal("not_possible");
            // Asked before paying, so that no dust is spent on a rune that doesn't fit.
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

    private static Body Copies(Turn turn, int rune) =>
        new() { ["id"] = rune, ["at"] = turn.Ledger.Count(rune), ["mat"] = turn.Of<RuneBook>().Used(rune) };

    private static void Sell(Call call)
    {
        // Distinct matters for Many: a rune named twice would have no copies left at its second
        // turn, and be refused as missing.
        var (kind, runes) = (call.Asked.Int("arg1"), call.Asked.Numbers("arg2").Select(static id => (int)id).Distinct().ToArray());
        if (kind is not (One or Many) || runes.Length == 0 || (kind == One && runes.Length > 1))
            throw new Refusal("wrong_choice");
        foreach (var rune in runes)
        {
            var price = Rune.Of(call.Tables, rune).Sprice;
            // Has to come before the count is paid, since the ledger can only take what is in the
            // bag.
            if (kind == One && call.Ledger.Count(rune) == 0)
                TakeFromPages(call, rune);
            // For One the count is 1, so the refusal below concerns Many; TakeFromPages refuses a
            // single rune that is nowhere.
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
        // Kept from before the removals, because each page is compared with the number as it was.
        // With 3 in use and pages holding 3, 3 and 2, the first two lose one each, and no page
        // needs more than 2.
        var used = book.Used(rune);
        if (used == 0)
            throw new Refusal("rune_missing");
        Runes.Rearrange(call, [rune], () =>
        {
            // Of several sites with this rune, the last one in the page's order is emptied.
            foreach (var page in book.Pages.Values.Where(page => page.Count(rune) == used))
                page.Sites.Remove(page.Sites.Last(site => site.Value == rune).Key);
        });
        // Told for all heroes of the roster, once the pages have changed.
        Runes.TellStrength(call, call.Of<Roster>().Heroes.Keys);
    }

    /// <summary>
    /// Also ends Carve, where it must run after the totals and the free time have changed.
    /// </summary>
    private static void Count(Call call)
    {
        var book = call.Of<RuneBook>();
        call.Reply["goldCount"] = book.Everyday;
        call.Reply["diamondCount"] = book.Rare;
        call.Reply["diamondTime"] = book.FreeTime;
    }

    private static void Carve(Call call)
    {
        var (book, count) = (call.Of<RuneBook>(), call.Asked.Int("BuyType"));
        // One number serves both tables: the row of server_draws says what is drawn, that of
        // AltarLotteryData what it costs. Only draws of one and five exist.
        var id = (call.Asked.Int("moneyType"), count) switch
        {
            (ForScrolls, 1) => 5,
            (ForScrolls, 5) => 6,
            (ForGold, 1) => 7,
            (ForGold, 5) => 8,
            _ => throw new Refusal("wrong_choice"),
        };
        if (!Functions.IsOpen(call, Runes.Function))
            throw new Refusal("not_open");
        var (draw, price) = (call.Tables.Row<Draw>("server_draws", id), call.Tables.Row<Price>("AltarLotteryData", id));
        // A free turn replaces the whole payment. The next one is counted from now, so turns that
        // were missed don't pile up: taken at 1000 with a wait of 600, it returns at 1600.
        if (draw.Free > 0 && call.Now >= book.FreeTime)
            book.FreeTime = call.Now + draw.Wait;
        else
            Pay(call, price, count);
        // The totals count runes, not requests: a draw of five adds 5.
        if (id is 5 or 6)
            book.Rare += count;
        else
            book.Everyday += count;

        var things = new List<long[]>();
        // Each draw is independent, so the same thing can come more than once and is then listed
        // more than once.
        for (var i = 0; i < count; i++)
            things.Add(Pools.Draw(call, draw.Pool));
        // The gift comes once for each rune: 2 pieces with a draw of five make 10.
        things.Add([draw.Gift[0], draw.Gift[1] * count]);
        call.Ledger.Give(things);
        call.Reply["item"] = things.Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray();
        Count(call);
    }

    /// <summary>Chalk goes first: each piece pays for a rune that would cost gold.</summary>
    private static void Pay(Call call, Price price, int count)
    {
        // Example: five runes for 500 gold with 2 pieces of chalk cost the chalk and 500 / 5 * 3 =
        // 300 gold. Where the price isn't in gold, chalk stays 0 and the full price is due.
        var chalk = price.BuyType == Thing.Gold ? Math.Min(count, call.Ledger.Count(Thing.CarvingChalk)) : 0;
        call.Ledger.Pay(Thing.CarvingChalk, chalk);
        call.Ledger.Pay(price.BuyType, price.BuyConsume / count * (count - chalk));
    }

    /// <param name="Free">Whether one is free now and then: every <paramref name="Wait"/> seconds.</param>
    /// <param name="Gift">What comes with each: thing and count.</param>
    private sealed record Draw(int Pool, int Free, int Wait, long[] Gift);

    /// <summary>
    /// BuyConsume is the price of the whole draw; Pay divides it by the count to get that of one
    /// rune.
    /// </summary>
    private sealed record Price(int BuyType, int BuyConsume);
}
