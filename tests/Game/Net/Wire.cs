/*
 * Plays the server for a game client. Each connection that the client opens ends in Connect, which
 * makes both ends, keeps the server's and wraps the client's to count bytes. Send and HangUp push
 * frames in at the server's end, and Requests reads what the client wrote. Client and server share
 * one thread, so waiting means calling Net.Update again and again until the counts agree. The
 * fields client, server and sent describe the current connection and are replaced when the client
 * connects anew.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>A fresh game whose connections lead to the test, which plays the server: in memory or over sockets.</summary>
internal sealed class Wire : IDisposable
{
    /// <summary>Nothing waits that long, unless it would wait for ever.</summary>
    private static readonly TimeSpan Limit = TimeSpan.FromMinutes(1);

    private readonly Host host;
    /// <summary>
    /// Null when the connections run in memory, which is also how Connect chooses between the two
    /// kinds.
    /// </summary>
    private readonly TcpListener? listener;
    private CountedTransport? client;
    private ITransport? server;
    /// <summary>
    /// Bytes pushed towards the current client, compared with its Received to tell when a batch has
    /// been taken in.
    /// </summary>
    private int sent;

    public Wire(bool overSockets = false, string? home = null)
    {
        Statics.Cover(typeof(ClientNetMgr).Assembly);
        host = new Host(new HostOptions { Home = home });
        Net = ClientNetMgr.GetSingle();
        if (overSockets)
        {
            // Port 0 lets the system pick a free port, and Connect reads the chosen one back.
            listener = new TcpListener(IPAddress.Loopback, 0);
            listener.Start();
        }

        // Must be set before StartConnect, which goes through it. The host and port given there
        // are ignored.
        Net.Open = (_, _) => Connect();
        Net.StartConnect("game", 1);
    }

    public ClientNetMgr Net { get; }

    /// <summary>What was handled, in order: the id and the value of "n".</summary>
    public List<string> Handled { get; } = [];

    /// <summary>
    /// Builds a frame: total length and id as big-endian 32-bit numbers, then the UTF-8 body and a
    /// zero byte. The body "{}" gives 8 + 2 + 1 = 11 bytes. Passing a length writes that number
    /// instead of the true one.
    /// </summary>
    public static byte[] Frame(uint id, string body, int? length = null)
    {
        var text = Encoding.UTF8.GetBytes(body + "\0");
        var frame = new byte[8 + text.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, length ?? frame.Length);
        BinaryPrimitives.WriteUInt32BigEndian(frame.AsSpan(4), id);
        text.CopyTo(frame, 8);
        return frame;
    }

    public void Listen(params uint[] ids)
    {
        foreach (var id in ids)
        {
            CHandleMgr.GetSingle().RegistHandle(id, packet =>
            {
                // A packet without data is noted as "none", and one without "n" leaves nothing
                // after the colon.
                Handled.Add($"{id}:{(packet.data == null ? "none" : packet.data.GetValueOrDefault("n"))}");
                return true;
            });
        }
    }

    /// <summary>The server sends these bytes, and the game takes them.</summary>
    public void Send(params byte[][] frames)
    {
        // A handler may connect elsewhere during the wait, which replaces client and sets sent to
        // 0. Holding on to the old connection lets the wait notice that and end.
        var connection = client!;
        Push(frames);
        Until(() => connection.Received == sent || client != connection || !Net.IsConnect());
    }

    /// <summary>The requests that have reached the server since the last call.</summary>
    public List<(uint Id, JsonMap Body)> Requests()
    {
        // The client's own count says how many bytes to expect, so this neither stops halfway
        // through a frame nor waits for requests that were not made.
        var bytes = new byte[client!.Sent];
        var count = 0;
        Until(() => (count += server!.Receive(bytes.AsSpan(count))) == bytes.Length);
        client.Sent = 0;
        var rest = bytes.AsSpan();
        var requests = new List<(uint, JsonMap)>();
        while (!rest.IsEmpty)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            // The length covers header and closing zero, so the JSON lies between byte 8 and the
            // last one.
            Assert.Equal(0, rest[length - 1]);
            requests.Add((BinaryPrimitives.ReadUInt32BigEndian(rest[4..]), (JsonMap)Json.Read(rest[8..(length - 1)])!));
            rest = rest[length..];
        }

        return requests;
    }

    /// <summary>The server closes the connection right after these bytes.</summary>
    public void HangUp(params byte[][] lastWords)
    {
        Push(lastWords);
        server!.Dispose();
        Until(() => !Net.IsConnect());
    }

    public void Pass(float seconds)
    {
        host.Run(seconds);
        // One more update after the clock has moved, so that time limits are judged by the final
        // time.
        Net.Update();
    }

    public void Dispose()
    {
        Net.Close();
        listener?.Dispose();
        host.Dispose();
    }

    private ITransport Connect()
    {
        // The new CountedTransport starts at 0 too, and the two counts must start together or Send
        // would never see them agree.
        sent = 0;
        if (listener == null)
        {
            (var near, server) = MemoryTransport.Pair();
            return client = new CountedTransport(near);
        }

        // The system completes the connection in the listener's backlog before it is accepted, so
        // one thread can do both steps in turn.
        var socket = TcpTransport.Connect("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, Limit)!;
        server = new TcpTransport(listener.AcceptSocket());
        return client = new CountedTransport(socket);
    }

    private void Push(byte[][] frames)
    {
        foreach (var frame in frames)
        {
            sent += frame.Length;
            // A send may take only part of a frame. When it takes nothing the pipe is full, and
            // since nobody else empties it, the client has to read here or the loop would never
            // end.
            for (var left = 0; left < frame.Length && Net.IsConnect();)
            {
                var count = server!.Send(frame.AsSpan(left));
                left += count;
                if (count == 0)
                    Net.Update();
            }
        }
    }

    /// <summary>
    /// Updates the client before each check and fails the test when the limit passes, so a lost
    /// byte can't hang the run.
    /// </summary>
    private void Until(Func<bool> reached) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Net.Update();
        return reached();
    }, Limit));

    /// <summary>Counts what passes, so that a test knows when all of it has.</summary>
    private sealed class CountedTransport(ITransport inner) : ITransport
    {
        public int Received { get; private set; }

        public int Sent { get; set; }

        public bool IsOpen => inner.IsOpen;

        public int Receive(Span<byte> into)
        {
            var count = inner.Receive(into);
            Received += count;
            return count;
        }

        public int Send(ReadOnlySpan<byte> bytes)
        {
            var count = inner.Send(bytes);
            Sent += count;
            return count;
        }

        public void Dispose() => inner.Dispose();
    }
}
