namespace Harbour.Server;

/// <summary>
/// The power of the best heroes is the same in the game and here, whatever has changed it: a pet that has grown, a drink that
/// wore off while the connection was lost. Whoever wants the player to see a change tells it themselves; this tells what nobody
/// has told.
/// </summary>
internal sealed class TeamPower : Feature
{
    public override void After(Call call, int request)
    {
        if (call.Session.Player == 0 || request is Ask.Walk or Ask.Turn
            || Heroes.TopPower(call) is var power && power == call.Session.Power)
            return;
        call.Session.Power = power;
        if (call.Afterwards.FindLast(static said => said.Message == Say.HeroPower).Body is not { } told
            || !told["topFC"].Equals((Value)power))
            call.TellAfterwards(Say.HeroPower, Heroes.Power(call, 0));
    }
}
