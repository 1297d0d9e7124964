/*
 * Builds one stream of 400 framed JSON texts and pushes it through an in-memory connection into
 * the game's network client, counting what reaches the handler. Begin replaces Open before
 * StartConnect, so that connecting yields one end of the pair while the benchmark sends from the
 * other. Connection and handler stay in place from run to run.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// A stream of typical frames from its bytes to the handlers, against the JSON library alone on the same texts. It may take
/// twice as long.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class MessageSpeed
{
    private const uint Id = MessageID.common_msg_notify;

    /// <summary>What a network brings between two frames of the game.</summary>
    private const int Piece = 16384;

    private byte[][] texts = [];
    private byte[] stream = [];
    private Host host = null!;
    private MemoryTransport server = null!;
    private int handled;

    [GlobalSetup]
    public void Begin()
    {
        Statics.Cover(typeof(ClientNetMgr).Assembly);
        host = new Host();
        // Every fourth text is a list of 20 items and the others are short records: 100 long ones
        // and 300 short.
        texts = [.. Enumerable.Range(0, 400).Select(i => Encoding.UTF8.GetBytes(i % 4 == 0
            ? $$"""{"ret":0,"items":[{{string.Join(',', Enumerable.Range(0, 20).Select(n => $$"""{"id":{{101010100 + n}},"count":{{n}},"new":true}"""))}}]}"""
            : $$"""{"ret":0,"playerId":{{10000 + i}},"name":"Rowan","x":{{i * 0.25}},"levels":[1,2,3,4]}"""))];
        stream = [.. texts.SelectMany(Frame)];
        (var client, server) = MemoryTransport.Pair();
        ClientNetMgr.GetSingle().Open = (_, _) => client;
        ClientNetMgr.GetSingle().StartConnect("server", 1);
        CHandleMgr.GetSingle().RegistHandle(Id, _ => ++handled > 0);
    }

    [GlobalCleanup]
    public void End() => host.Dispose();

    [Benchmark(Baseline = true)]
    public int JsonAlone()
    {
        var count = 0;
        foreach (var text in texts)
        {
            using var document = JsonDocument.Parse(text);
            count += document.RootElement.GetProperty("ret").GetInt32();
        }

        return count;
    }

    [Benchmark]
    public int Messages()
    {
        handled = 0;
        for (var sent = 0; sent < stream.Length;)
        {
            // A piece ends wherever 16,384 bytes are full, even inside a frame, which the client
            // then has to join again. Send returns how many bytes it took, and the next piece
            // starts right after those.
            sent += server.Send(stream.AsSpan(sent, Math.Min(Piece, stream.Length - sent)));
            ClientNetMgr.GetSingle().Update();
        }

        return handled;
    }

    /// <summary>
    /// Length, id, text and a closing zero byte. The length is big-endian and counts the whole
    /// frame, itself included: a text of 50 bytes gives 59.
    /// </summary>
    private static byte[] Frame(byte[] text)
    {
        var frame = new byte[8 + text.Length + 1];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        BinaryPrimitives.WriteUInt32BigEndian(frame.AsSpan(4), Id);
        text.CopyTo(frame, 8);
        return frame;
    }
}
