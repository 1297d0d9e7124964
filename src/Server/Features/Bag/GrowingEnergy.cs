namespace Harbour.Server;

/// <summary>Tells players of each point of energy that time brings: the game doesn't add them itself.</summary>
internal sealed class GrowingEnergy : Feature
{
    /// <summary>When each player's next point is due at the earliest.</summary>
    private readonly Dictionary<long, long> due = [];

    public override void Enter(Turn turn) => due[turn.Player] = turn.Now + turn.Ledger.SecondsToEnergy;

    public override void Pass(GameServer server)
    {
        if (server.Playing.Count == 0)
            return;
        var now = server.Time.GetUtcNow().ToUnixTimeSeconds();
        foreach (var player in server.Playing.Keys.Where(player => due.GetValueOrDefault(player) <= now).ToArray())
        {
            server.Do(player, turn =>
            {
                turn.Ledger.TellEnergy();
                due[player] = now + turn.Ledger.SecondsToEnergy;
            });
        }
    }
}
