using System.Buffers.Binary;

namespace Harbour.Server;

/// <summary>One connection of the game, from its first byte to its last. It cuts what arrives into requests.</summary>
internal sealed class Session(GameServer server, Action<byte[]> send, Action close)
{
    private const int HeaderSize = 8;
    private const int MostBytes = 1 << 20;

    private readonly List<byte> waiting = [];

    /// <summary>The account that this connection belongs to; 0: not checked yet.</summary>
    public long Account { get; set; }

    /// <summary>The player who has entered the game on this connection, or 0.</summary>
    public long Player { get; set; }

    /// <summary>The power of the best heroes, as the game was last told on this connection; below 0: not yet.</summary>
    public double Power { get; set; } = -1;

    public bool IsOpen { get; private set; } = true;

    /// <summary>Takes bytes as they come, and answers all requests that are complete.</summary>
    public void Take(ReadOnlySpan<byte> bytes)
    {
        waiting.AddRange(bytes);
        var start = 0;
        while (IsOpen && waiting.Count - start >= HeaderSize)
        {
            var rest = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(waiting)[start..];
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            if (length is < HeaderSize or > MostBytes)
            {
                server.Log($"A frame of {length} bytes: the connection is closed");
                Close();
                return;
            }

            if (rest.Length < length)
                break;
            server.Answer(this, (int)BinaryPrimitives.ReadUInt32BigEndian(rest[4..]), new Asked(rest[HeaderSize..length]));
            start += length;
        }

        waiting.RemoveRange(0, start);
    }

    public void Send(int message, Body body)
    {
        if (!IsOpen)
            return;
        var text = body.ToBytes();
        var frame = new byte[HeaderSize + text.Length + 1];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(4), message);
        text.CopyTo(frame, HeaderSize);
        send(frame);
    }

    /// <summary>Ends the connection. What was sent before still arrives.</summary>
    public void Close()
    {
        if (!IsOpen)
            return;
        IsOpen = false;
        server.Leave(this);
        close();
    }
}
