/*
 * Runs a real NetworkServer over a Town and talks to it through TCP and HTTP on the local machine.
 * One test floods it without reading a reply, the other registers over the web, takes the session
 * to the login port and checks that frames are put together again however the bytes arrive.
 */
using System.Net.Sockets;
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

public sealed class NetworkTests
{
    [Fact]
    public async Task Who_asks_and_never_reads_is_cut_off()
    {
        using var town = new Town();
        await using var network = await NetworkServer.Start(town.Server);
        using var game = new TcpClient("127.0.0.1", town.Server.Address.GamePort) { ReceiveBufferSize = 1 << 12 };
        // A thousand small requests in one block. Written up to a thousand times with a small
        // receive buffer on this side, they make the unread replies pile up until the server
        // closes the connection and a write fails.
        var asked = Enumerable.Repeat(Peer.Frame(8211, "{}"), 1000).SelectMany(static frame => frame).ToArray();
        var end = Assert.Throws<IOException>(() =>
        {
            for (var i = 0; i < 1000; i++)
                game.GetStream().Write(asked);
        });
        Assert.IsType<SocketException>(end.InnerException);
    }

    [Fact]
    public async Task A_game_reaches_the_server_over_sockets_with_frames_cut_anywhere()
    {
        using var town = new Town();
        await using var network = await NetworkServer.Start(town.Server);
        using var web = new HttpClient();
        // The password holds an ampersand and a space, which must survive form encoding.
        using var form = new FormUrlEncodedContent([new("mobile", "Postman7"), new("passwd", "open&the gate")]);
        using var reply = await web.PostAsync(network.Address + "/api/reg", form);
        var session = JsonNode.Parse(await reply.Content.ReadAsStringAsync())!["session"]!;
        using var missing = await web.GetAsync(network.Address + "/res/../home/players.db");
        Assert.Equal(404, (int)missing.StatusCode);

        using var game = new TcpClient("127.0.0.1", town.Server.Address.LoginPort) { NoDelay = true };
        var stream = game.GetStream();
        // One byte at a time with NoDelay set, so a frame may be cut even inside its length. The
        // next write does the opposite and joins two frames.
        foreach (var cut in Peer.Frame(8704, $$"""{"session":"{{session}}"}"""))
            stream.WriteByte(cut);
        byte[] two = [.. Peer.Frame(1001, """{"name":"罗恩","heroId":201001000}"""), .. Peer.Frame(8211, "{}")];
        stream.Write(two);
        var heard = new List<byte>();
        Assert.Equal([512, 1002, 19], Listen(3).Select(message => message.Id));

        // A length that can't be ends the connection.
        stream.Write([0, 0, 0, 7, 0, 0, 0, 1]);
        Assert.Equal(0, stream.Read(new byte[1]));

        List<(int Id, JsonNode Body)> Listen(int count)
        {
            // A missing reply fails the test after five seconds instead of blocking it.
            game.ReceiveTimeout = 5000;
            var buffer = new byte[1 << 16];
            while (Peer.Cut(heard.ToArray()).Count < count)
                heard.AddRange(buffer.AsSpan(0, stream.Read(buffer)));
            return Peer.Cut(heard.ToArray());
        }
    }
}
