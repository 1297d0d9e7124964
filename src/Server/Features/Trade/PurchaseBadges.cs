namespace Harbour.Server;

/// <summary>Gifts that wait and come with purchases: top-ups, cards, the fund, VIP levels.</summary>
internal sealed class PurchaseBadges : Feature
{
    public override void Wait(Turn turn, Body waiting) => waiting.Add(new Body
    {
        TopUps.Waiting(turn),
        new Body { ["100300"] = new Body { ["data"] = FundAndPacks.Waiting(turn) }, ["120000"] = Vip.Waiting(turn) },
    });
}
