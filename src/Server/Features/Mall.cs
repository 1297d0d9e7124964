/*
 * Checks a purchase completely before paying for it: the goods must be tickets, the count from 1
 * to 99, and the stack must have room, or a Refusal ends the request.
 */
namespace Harbour.Server;

/// <summary>Sells the goods of the table "mall". So far only tickets, which the game offers wherever one is missing.</summary>
internal sealed class Mall : Feature
{
    private const int Tickets = 0;
    private const int MostAtOnce = 99;
    private const int ForRedDiamonds = 1;

    public override void Answer(Answers on) => on.Message(Ask.BuyInMall, static call =>
    {
        var (id, count, row) = (call.Asked.Int("id"), call.Asked.Int("count"), call.Tables.Row<Offer>("mall", call.Asked.Int("id")));
        if (row.Label != Tickets || call.Asked.Int("label") != Tickets)
            throw new Refusal("not_open");
        if (count is < 1 or > MostAtOnce)
            throw new Refusal("wrong_amount");
        // Asked before Pay, so nobody is charged for tickets that don't fit.
        if (!call.Ledger.HasRoom(row.PropId, count))
            throw new Refusal("stack_full");
        // The price is widened to long before multiplying, as 99 times a large int could overflow.
        // Any currency type but 1 costs ordinary diamonds.
        call.Ledger.Pay(row.CurrencyType == ForRedDiamonds ? Thing.RedDiamonds : Thing.Diamonds, (long)row.Price * count);
        call.Ledger.Give(row.PropId, count);
        (call.Reply["id"], call.Reply["label"], call.Reply["propType"]) = (id, row.Label, Goods.Find(call.Tables, row.PropId)?.Types ?? 0);
        call.Reply["isRetain"] = 1;
    });

    private sealed record Offer(int Label, int CurrencyType, int Price, int PropId);
}
