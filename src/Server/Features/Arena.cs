namespace Harbour.Server;

/// <summary>The three best of the Gladiators' Stage, who stand as statues in the square.</summary>
internal sealed class Arena : Feature
{
    private const int Statues = 3;

    /// <summary>The game doesn't wait for it: the statues of the city appear when it has come.</summary>
    public override void Answer(Answers on) =>
        on.Message(Ask.ArenaBest, static call => call.Tell(Say.ArenaBest, new Body { ["ret"] = 0, ["rInfo"] = Rankings.BestOfStage(call, Statues) }));
}
