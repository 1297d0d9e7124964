/*
 * Looks the typed code up in the server_codes table, then has server.Do run a turn for the
 * session's player that marks the code as used and gives its items.
 */
namespace Harbour.Server;

/// <summary>Gives players what a gift code stands for, once each.</summary>
internal sealed class GiftCodes : Feature
{
    public override void Answer(Answers on) => on.Page("/api/use-code", (server, form) =>
    {
        var code = form["cdkey"].Trim();
        var gift = server.Tables.Rows<GiftCode>("server_codes").Values
            .FirstOrDefault(row => row.Code.Equals(code, StringComparison.OrdinalIgnoreCase))
            ?? throw new Refusal("gift_code_wrong");
        server.Do(Accounts.PlayerOf(server, form.Secret("session")), turn =>
        {
            // The table's spelling is stored, not the typed one, so "abc" and "ABC" count as the
            // same code. Add gives false when it is there already.
            if (!turn.Of<UsedCodes>().Codes.Add(gift.Code))
                throw new Refusal("gift_code_used");
            turn.Ledger.Give(gift.Item);
        });
        return new Body { ["code"] = 0 };
    });

    private sealed record GiftCode(string Code, long[][] Item);

    private sealed class UsedCodes : ISaved
    {
        public static string Name => "gift codes";

        public HashSet<string> Codes { get; set; } = [];
    }
}
