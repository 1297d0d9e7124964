/*
 * Lists a player's things on request without money and hero experience, fills energy when a player
 * begins, and lets the ledger write the login record before buyThew is set to 0.
 */
namespace Harbour.Server;

/// <summary>What a player owns. The ledger changes it.</summary>
internal sealed class Bag : Feature
{
    public override void Answer(Answers on) => on.Message(Ask.Bag, call => call.Reply["item"] = call.Of<Belongings>().Things
        .Where(thing => Money.Of(thing.Key) == null && thing.Key != Thing.HeroExperience)
        .Select(thing => new Body { ["id"] = thing.Key, ["at"] = thing.Value })
        .ToArray());

    public override void Begin(Turn turn) => turn.Ledger.FillEnergy();

    public override void Login(Turn turn, Body record)
    {
        turn.Ledger.Write(record);
        record["buyThew"] = 0;
    }
}
