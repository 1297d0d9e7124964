/*
 * Tries the TCP transport over the loopback address, with both ends on one thread. Send and
 * Receive return how many bytes they moved, so the tests call them again and again until the sum
 * is right or the limit has passed. A failed connection is expected as null.
 */
using System.Net;
using System.Net.Sockets;

namespace Harbour.Engine.Tests;

public class TransportTests
{
    /// <summary>Nothing waits that long, unless it would wait for ever.</summary>
    private static readonly TimeSpan Limit = TimeSpan.FromMinutes(1);

    [Fact]
    public void A_socket_carries_more_than_it_holds_at_once_and_tells_its_end()
    {
        // Port 0 lets the system choose a free one.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        // Connecting succeeds before the other end is accepted, because the listening socket keeps
        // the connection waiting.
        using var client = TcpTransport.Connect("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, Limit)!;
        using var server = new TcpTransport(listener.AcceptSocket());
        var sent = new byte[20_000_000];
        new Random(1).NextBytes(sent);
        var received = new byte[sent.Length];
        int left = 0, arrived = 0;
        // Sending and receiving take turns: the sockets can't hold 20 million bytes, so sending it
        // all first would never finish.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            left += client.Send(sent.AsSpan(left));
            arrived += server.Receive(received.AsSpan(arrived));
            return arrived == sent.Length;
        }, Limit));
        Assert.Equal(sent, received);

        server.Send([1, 2, 3]);
        server.Dispose();
        var last = new byte[8];
        Assert.True(SpinWait.SpinUntil(() => client.Receive(last) == 3, Limit));
        // Zero bytes alone may mean that nothing has come yet; only together with IsOpen does it
        // mean the end.
        Assert.True(SpinWait.SpinUntil(() => client.Receive(last) == 0 && !client.IsOpen, Limit));
    }

    [Fact]
    public void Nobody_listening_gives_no_connection()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        // The port was free a moment ago and nobody listens on it now.
        listener.Stop();
        var shortly = TimeSpan.FromSeconds(1);
        Assert.Null(TcpTransport.Connect("127.0.0.1", port, shortly));
        Assert.Null(TcpTransport.Connect("no.such.host.invalid", port, shortly));
    }
}
