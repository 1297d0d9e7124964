using System.Buffers.Binary;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>A fresh game whose connections lead to the test, which plays the server.</summary>
internal sealed class Wire : IDisposable
{
    private readonly Host host;
    private MemoryTransport? server;

    public Wire()
    {
        Statics.Cover(typeof(ClientNetMgr).Assembly);
        host = new Host();
        Net = ClientNetMgr.GetSingle();
        Net.Open = (_, _) =>
        {
            (var client, server) = MemoryTransport.Pair();
            return client;
        };
        Net.StartConnect("game", 1);
    }

    public ClientNetMgr Net { get; }

    /// <summary>What was handled, in order: the id and the value of "n".</summary>
    public List<string> Handled { get; } = [];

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
                Handled.Add($"{id}:{(packet.data == null ? "none" : packet.data.GetValueOrDefault("n"))}");
                return true;
            });
        }
    }

    /// <summary>The server sends these bytes, and a frame of the game passes.</summary>
    public void Send(params byte[][] frames)
    {
        foreach (var frame in frames)
            server!.Send(frame);
        Net.Update();
    }

    /// <summary>The requests that have reached the server since the last call.</summary>
    public List<(uint Id, JsonMap Body)> Requests()
    {
        var bytes = new byte[DataDefine.MAX_PACKET_SIZE];
        var rest = bytes.AsSpan(0, server!.Receive(bytes));
        var requests = new List<(uint, JsonMap)>();
        while (!rest.IsEmpty)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(rest);
            Assert.Equal(0, rest[length - 1]);
            requests.Add((BinaryPrimitives.ReadUInt32BigEndian(rest[4..]), (JsonMap)Json.Read(rest[8..(length - 1)])!));
            rest = rest[length..];
        }

        return requests;
    }

    /// <summary>The server closes the connection right after these bytes.</summary>
    public void HangUp(params byte[][] lastWords)
    {
        foreach (var frame in lastWords)
            server!.Send(frame);
        server!.Dispose();
        Net.Update();
    }

    public void Pass(float seconds)
    {
        host.Run(seconds);
        Net.Update();
    }

    public void Dispose() => host.Dispose();
}
