namespace Harbour.Server;

/// <summary>What heroes can wear.</summary>
internal sealed class Gear : Feature
{
    public override void Answer(Answers on) => on.Message(Ask.Gear, static call =>
    {
        call.Reply["type"] = call.Asked.Int("type");
        call.Reply["lst"] = call.Of<Belongings>().Things.Where(static thing => Thing.KindOf(thing.Key) == Thing.Gear)
            .Select(static thing => new Body { ["id"] = thing.Key, ["cnt"] = thing.Value }).ToArray();
    });
}
