namespace Harbour.Server;

/// <summary>Sells energy, a few times a day; each time costs more than the one before.</summary>
internal sealed class EnergyForDiamonds : Feature
{
    private const int Energy = 1;
    private const int Amount = 120;

    /// <summary>Who has that much needs no more.</summary>
    private const int LivelyEnough = 999;

    public override void Answer(Answers on) => on.Message(Ask.BuyEnergy, static call =>
    {
        // The game sells one portion at a time, and of nothing else.
        if (call.Asked.Int("arg1") != Energy || call.Asked.Int("arg2") != 1)
            throw new Refusal("wrong_choice");
        var (today, most) = (call.Of<Portions>(), Purchases.VipOf<Rank>(call).BuyPower);
        var bought = BoughtToday(call);
        if (bought >= most)
            throw new Refusal("no_tries_left");
        if (call.Ledger.Energy >= LivelyEnough)
            throw new Refusal("energy_full");
        call.Ledger.PayAgain(call.Tables.Row<Prices>("buyReset", 1).PowerBuy, bought);
        call.Ledger.Give(Thing.Energy, Amount);
        (today.Day, today.Count) = (call.Today, bought + 1);
        (call.Reply["types"], call.Reply["thew"]) = (Energy, call.Ledger.Energy);
        (call.Reply["bat"], call.Reply["max"]) = (today.Count, most);
    });

    public override void Login(Turn turn, Body record) => record["buyThew"] = BoughtToday(turn);

    private static int BoughtToday(Turn turn) => turn.Of<Portions>() is { } today && today.Day == turn.Today ? today.Count : 0;

    private sealed record Rank(int BuyPower);

    private sealed record Prices(int[] PowerBuy);

    /// <summary>What a player bought on a day.</summary>
    internal sealed class Portions : ISaved
    {
        public static string Name => "energybought";

        public int Day { get; set; }

        public int Count { get; set; }
    }
}
