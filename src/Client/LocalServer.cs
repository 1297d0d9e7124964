using System.Net;
using System.Net.Http.Headers;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Client;

/// <summary>
/// The game server that comes with the game. Beside a window it listens on this machine; without one the game speaks to it in
/// memory, so that every run is the same.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private readonly GameServer server;
    private readonly NetworkServer? network;

    private LocalServer(GameServer server, NetworkServer? network) => (this.server, this.network) = (server, network);

    /// <summary>Starts the server and tells the game where it is. The host must stand: it begins with fresh addresses.</summary>
    public static LocalServer Start(Options options)
    {
        var server = new GameServer(new ServerOptions
        {
            Home = Path.Combine(options.Home, "server"),
            Pack = options.Pack,
            Seed = options.Seed ?? 0,
            Time = options.HasWindow ? TimeProvider.System : new HostTime(),
            Log = static line => Log.Info("server: " + line),
        });
        if (options.HasWindow)
        {
            var network = NetworkServer.Start(server).GetAwaiter().GetResult();
            ServiceHosts.Common = ServiceHosts.On(network.Address);
            return new LocalServer(server, network);
        }

        ServiceHosts.Common = ServiceHosts.On("http://server");
        Web.Use(new InMemory(server));
        ClientNetMgr.GetSingle().Open = (_, _) => new Line(server.Connect());
        return new LocalServer(server, null);
    }

    public void Dispose()
    {
        if (network is null)
            Web.Use(null);
        else
            network.DisposeAsync().AsTask().GetAwaiter().GetResult();
        server.Dispose();
    }

    /// <summary>The host's calendar, for the server too.</summary>
    private sealed class HostTime : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(DateTime.SpecifyKind(Time.UtcNow, DateTimeKind.Utc));
    }

    private sealed class Line(MemoryConnection connection) : ITransport
    {
        public bool IsOpen => connection.IsOpen;

        public int Receive(Span<byte> into) => connection.Receive(into);

        public int Send(ReadOnlySpan<byte> bytes) => connection.Send(bytes);

        public void Dispose() => connection.Dispose();
    }

    private sealed class InMemory(GameServer server) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var posted = request.Content is null ? "" : await request.Content.ReadAsStringAsync(cancellationToken);
            var reply = server.Answer(new PageRequest(request.RequestUri!.AbsolutePath, request.RequestUri.Query, posted));
            var content = new ByteArrayContent(reply.Bytes);
            content.Headers.ContentType = MediaTypeHeaderValue.Parse(reply.Type);
            return new HttpResponseMessage((HttpStatusCode)reply.Status) { Content = content };
        }
    }
}
