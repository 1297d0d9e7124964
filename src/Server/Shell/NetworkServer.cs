using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Harbour.Server;

/// <summary>Lets games on this machine reach the server over the network. Nobody else can.</summary>
public sealed class NetworkServer : IAsyncDisposable
{
    /// <summary>Messages that a game may leave unread before its connection ends.</summary>
    private const int MostUnread = 1000;

    /// <summary>Bytes of a posted form.</summary>
    private const int LargestForm = 1 << 20;

    private const int MillisecondsOfStep = 100;

    private readonly GameServer server;
    private readonly WebApplication web;
    private readonly Timer clock;

    /// <summary>Web requests, which may hash passwords, leave half of the processor to those who play.</summary>
    private readonly SemaphoreSlim webPlaces = new(Math.Max(1, Environment.ProcessorCount / 2));

    private NetworkServer(GameServer server, int port)
    {
        this.server = server;
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.Services.AddSingleton<IHostLifetime, Guest>();
        var ports = new List<ListenOptions>();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = LargestForm;

            // The web's port, then those of the login and of the game.
            for (var i = 0; i < 3; i++)
            {
                var isWeb = i == 0;
                kestrel.Listen(IPAddress.Loopback, port == 0 ? 0 : port + i, options =>
                {
                    ports.Add(options);
                    if (!isWeb)
                        options.Run(Talk);
                });
            }
        });
        web = builder.Build();
        web.Run(Answer);
        Ports = ports;
        clock = new Timer(_ => server.Pass(), null, MillisecondsOfStep, MillisecondsOfStep);
    }

    /// <summary>Where the web services are, without "/" at the end.</summary>
    public string Address => $"http://127.0.0.1:{PortOf(0)}";

    private List<ListenOptions> Ports { get; }

    /// <summary>Opens three ports in a row, or, with port 0, three free ones.</summary>
    public static async Task<NetworkServer> Start(GameServer server, int port = 0)
    {
        var network = new NetworkServer(server, port);
        await network.web.StartAsync().ConfigureAwait(false);
        server.Address = new ServerAddress("127.0.0.1", network.PortOf(1), network.PortOf(2));
        return network;
    }

    public async ValueTask DisposeAsync()
    {
        await clock.DisposeAsync().ConfigureAwait(false);
        await web.DisposeAsync().ConfigureAwait(false);
        webPlaces.Dispose();
    }

    private int PortOf(int place) => Ports[place].IPEndPoint!.Port;

    private async Task Answer(HttpContext context)
    {
        using var reader = new StreamReader(context.Request.Body);
        var posted = await reader.ReadToEndAsync(context.RequestAborted).ConfigureAwait(false);
        var reply = await AnswerInTurn(new PageRequest(context.Request.Path, context.Request.QueryString.ToString(), posted),
            context.RequestAborted)
            .ConfigureAwait(false);
        context.Response.StatusCode = reply.Status;
        context.Response.ContentType = reply.Type;
        await context.Response.Body.WriteAsync(reply.Bytes, context.RequestAborted).ConfigureAwait(false);
    }

    private async Task<PageReply> AnswerInTurn(PageRequest request, CancellationToken end)
    {
        await webPlaces.WaitAsync(end).ConfigureAwait(false);
        try
        {
            return server.Answer(request);
        }
        finally
        {
            webPlaces.Release();
        }
    }

    /// <summary>Carries bytes between a connection and its session until one of them ends.</summary>
    private async Task Talk(ConnectionContext connection)
    {
        var toSend = System.Threading.Channels.Channel.CreateBounded<byte[]>(MostUnread);
        var session = server.Open(Send, () => toSend.Writer.TryComplete());
        var sending = SendAll();
        try
        {
            while (session.IsOpen)
            {
                var read = await connection.Transport.Input.ReadAsync(connection.ConnectionClosed).ConfigureAwait(false);
                foreach (var part in read.Buffer)
                    server.Take(session, part.Span);
                connection.Transport.Input.AdvanceTo(read.Buffer.End);
                if (read.IsCompleted)
                    break;
            }
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException or ConnectionAbortedException)
        {
            // The game is gone.
        }
        finally
        {
            server.Close(session);
            await sending.ConfigureAwait(false);
        }

        // Whoever asks and never reads would fill the server's memory.
        void Send(byte[] frame)
        {
            if (!toSend.Writer.TryWrite(frame))
                connection.Abort();
        }

        async Task SendAll()
        {
            await foreach (var frame in toSend.Reader.ReadAllAsync().ConfigureAwait(false))
            {
                var flushed = await connection.Transport.Output.WriteAsync(frame).ConfigureAwait(false);
                if (flushed.IsCompleted)
                    break;
            }

            // A session that the server has ended ends its connection too, after all was sent.
            await connection.Transport.Output.CompleteAsync().ConfigureAwait(false);
            connection.Transport.Input.CancelPendingRead();
        }
    }

    /// <summary>Leaves it to the program when it ends: Ctrl+C and the like work as ever.</summary>
    private sealed class Guest : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken end) => Task.CompletedTask;

        public Task StopAsync(CancellationToken end) => Task.CompletedTask;
    }
}
