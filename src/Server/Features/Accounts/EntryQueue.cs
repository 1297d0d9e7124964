namespace Harbour.Server;

/// <summary>Lets accounts in while there are places, and the others in their order as places become free.</summary>
internal sealed class EntryQueue(GameServer server)
{
    /// <summary>How long a place is kept for an account that was let in but isn't in the game yet.</summary>
    private const int SecondsKept = 60;

    /// <summary>What the queue says for each place before somebody: a guess.</summary>
    private const int SecondsPerPlace = 30;

    private readonly List<Session> waiting = [];

    /// <summary>Accounts on their way into the game, and until when their place is kept.</summary>
    private readonly Dictionary<long, long> coming = [];

    private long Now => server.Time.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Keeps a place for the account, if there is one.</summary>
    public bool HasPlace(long account)
    {
        foreach (var late in coming.Where(entry => entry.Value < Now).ToArray())
            coming.Remove(late.Key);
        if (!coming.ContainsKey(account) && server.Playing.Count + coming.Count >= server.Places)
            return false;
        coming[account] = Now + SecondsKept;
        return true;
    }

    /// <summary>Whoever finds no place hears where it stands; the reply comes when it is let in.</summary>
    public void Join(Call call)
    {
        waiting.Remove(call.Session);
        waiting.Add(call.Session);
        call.Wait();
        call.TellAfterwards(Say.QueuePlace, Place(waiting.Count));
    }

    /// <summary>The account is in the game.</summary>
    public void Arrive(long account) => coming.Remove(account);

    /// <summary>A connection has ended: somebody else may come in.</summary>
    public void Leave(Session session) => LetIn(hasMoved: waiting.Remove(session));

    /// <summary>Those who wait come in while there are places; a place that was kept too long is free, too.</summary>
    /// <param name="hasMoved">Somebody has left the queue: the others stand elsewhere.</param>
    public void LetIn(bool hasMoved = false)
    {
        while (waiting.Count > 0 && HasPlace(waiting[0].Account))
        {
            var next = waiting[0];
            waiting.RemoveAt(0);
            var reply = new Body { ["ret"] = 0 };
            reply.Add(Players.Describe(new Turn(server, 0), next.Account));
            next.Send(Replies.To(Ask.CheckAccount), reply);
            hasMoved = true;
        }

        if (!hasMoved)
            return;
        foreach (var (place, other) in waiting.Index())
            other.Send(Say.QueuePlace, Place(place + 1));
    }

    private static Body Place(int place) => new() { ["pos"] = place, ["waittime"] = place * SecondsPerPlace };
}
