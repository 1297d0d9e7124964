namespace Harbour.Server;

/// <summary>
/// A connection between a game and the server in one process. What the game sends is answered before the call returns.
/// </summary>
public sealed class MemoryConnection : IDisposable
{
    private readonly GameServer server;
    private readonly Session session;
    private readonly Queue<byte[]> arrived = [];

    /// <summary>How much of the oldest frame was taken already.</summary>
    private int taken;

    internal MemoryConnection(GameServer server)
    {
        this.server = server;
        session = server.Open(Arrive, static () => { });
    }

    /// <summary>Until either side has closed it and everything was received.</summary>
    public bool IsOpen
    {
        get
        {
            lock (arrived)
                return session.IsOpen || arrived.Count > 0;
        }
    }

    public int Send(ReadOnlySpan<byte> bytes)
    {
        if (!session.IsOpen)
            return 0;
        server.Take(session, bytes);
        return bytes.Length;
    }

    /// <summary>Takes what has arrived, as far as there is room.</summary>
    public int Receive(Span<byte> into)
    {
        server.Pass();
        var count = 0;
        lock (arrived)
        {
            while (count < into.Length && arrived.TryPeek(out var next))
            {
                var part = next.AsSpan(taken, Math.Min(next.Length - taken, into.Length - count));
                part.CopyTo(into[count..]);
                count += part.Length;
                taken += part.Length;
                if (taken < next.Length)
                    break;
                arrived.Dequeue();
                taken = 0;
            }
        }

        return count;
    }

    public void Dispose()
    {
        server.Close(session);
        lock (arrived)
            arrived.Clear();
    }

    private void Arrive(byte[] frame)
    {
        lock (arrived)
            arrived.Enqueue(frame);
    }
}
