using System.Net;
using System.Net.Sockets;

namespace Harbour.Engine;

/// <summary>A connection that carries bytes both ways: a socket, or a peer in the same process. No operation waits.</summary>
public interface ITransport : IDisposable
{
    /// <summary>Until either side has closed it and everything received was taken.</summary>
    bool IsOpen { get; }

    /// <summary>Takes what has arrived, as far as there is room. 0: nothing is waiting, or the connection has ended.</summary>
    int Receive(Span<byte> into);

    /// <summary>Hands over as many bytes as can leave now, and returns how many.</summary>
    int Send(ReadOnlySpan<byte> bytes);
}

/// <summary>A connection over TCP.</summary>
public sealed class TcpTransport : ITransport
{
    private readonly Socket socket;

    public TcpTransport(Socket connected)
    {
        socket = connected;
        socket.NoDelay = true;
        socket.Blocking = false;
    }

    public bool IsOpen { get; private set; } = true;

    /// <summary>Connects to the first address that the host's name stands for. None when that fails or takes longer.</summary>
    public static TcpTransport? Connect(string host, int port, TimeSpan limit)
    {
        using var end = new CancellationTokenSource(limit);
        try
        {
            return Connect(host, port, end.Token).GetAwaiter().GetResult();
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException or ArgumentException)
        {
            Log.Info($"No connection to {host}:{port}: {e.Message}");
            return null;
        }
    }

    public int Receive(Span<byte> into)
    {
        if (!IsOpen || into.IsEmpty)
            return 0;
        var count = socket.Receive(into, SocketFlags.None, out var error);
        if (error == SocketError.WouldBlock)
            return 0;
        IsOpen = error == SocketError.Success && count > 0;
        return IsOpen ? count : 0;
    }

    /// <summary>An error doesn't end the connection yet: what has arrived before can still be taken, then that ends it.</summary>
    public int Send(ReadOnlySpan<byte> bytes)
    {
        if (!IsOpen || bytes.IsEmpty)
            return 0;
        var count = socket.Send(bytes, SocketFlags.None, out var error);
        return error == SocketError.Success ? count : 0;
    }

    public void Dispose()
    {
        IsOpen = false;
        socket.Dispose();
    }

    private static async Task<TcpTransport> Connect(string host, int port, CancellationToken end)
    {
        var address = IPAddress.TryParse(host, out var literal)
            ? literal
            : (await Dns.GetHostAddressesAsync(host, end).ConfigureAwait(false))[0];
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(new IPEndPoint(address, port), end).ConfigureAwait(false);
            return new TcpTransport(socket);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}

/// <summary>One end of a connection between two peers in the same process.</summary>
public sealed class MemoryTransport : ITransport
{
    private readonly Queue<byte[]> arrived = [];
    private MemoryTransport? other;

    /// <summary>How much of the oldest bytes has been received already.</summary>
    private int taken;
    private bool isClosed;

    private MemoryTransport()
    {
    }

    public bool IsOpen => !isClosed && (arrived.Count > 0 || other is { isClosed: false });

    public static (MemoryTransport Client, MemoryTransport Server) Pair()
    {
        var client = new MemoryTransport();
        client.other = new MemoryTransport { other = client };
        return (client, client.other);
    }

    public int Receive(Span<byte> into)
    {
        var count = 0;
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

        return count;
    }

    public int Send(ReadOnlySpan<byte> bytes)
    {
        if (isClosed || bytes.IsEmpty || other is not { isClosed: false })
            return 0;
        other.arrived.Enqueue(bytes.ToArray());
        return bytes.Length;
    }

    public void Dispose()
    {
        isClosed = true;
        arrived.Clear();
    }
}
