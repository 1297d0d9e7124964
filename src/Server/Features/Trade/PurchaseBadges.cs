namespace Harbour.Server;

/// <summary>Lights badges where gifts wait that come with purchases: top-ups, cards, the fund, VIP levels.</summary>
internal sealed class PurchaseBadges : Feature
{
    /// <summary>What each player's game knows, since it first asked.</summary>
    private readonly Dictionary<long, byte[]> told = [];

    public override void Wait(Turn turn, Body waiting)
    {
        var gifts = Gifts(turn);
        told[turn.Player] = gifts.ToBytes();
        waiting.Add(gifts);
    }

    /// <summary>Levels, diamonds and purchases come from everywhere, so it is looked at after each request.</summary>
    public override void After(Call call, int request)
    {
        if (!told.TryGetValue(call.Player, out var known) || Gifts(call) is var gifts && gifts.ToBytes() is var now && now.AsSpan().SequenceEqual(known))
            return;
        told[call.Player] = now;
        call.TellAfterwards(Say.Badges, Badges.Tell(call, gifts));
    }

    private static Body Gifts(Turn turn) => new()
    {
        TopUps.Waiting(turn),
        new Body { ["100300"] = new Body { ["data"] = FundAndPacks.Waiting(turn) }, ["120000"] = Vip.Waiting(turn) },
    };
}
