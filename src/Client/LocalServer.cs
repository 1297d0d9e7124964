using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Client;

/// <summary>
/// The game's own server. With a window it listens on this machine alone; without one, game and server talk in memory, on the
/// game's clock.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private readonly GameServer server;
    private readonly Task<NetworkServer>? network;

    /// <summary>The game's connection in memory.</summary>
    private Line? line;

    /// <summary>Until then nobody gets through, on the game's clock.</summary>
    private DateTime isBack;

    private LocalServer(ServerOptions options, bool isOnNetwork)
    {
        server = new GameServer(options);
        network = isOnNetwork ? NetworkServer.Start(server) : null;
    }

    /// <summary>The server itself, for whoever wants to do something to its players.</summary>
    public GameServer Server => server;

    /// <summary>Starts it. <see cref="Use"/> then leads the game to it.</summary>
    /// <param name="home">Where players are kept.</param>
    public static LocalServer Start(string home, string pack, bool isOnNetwork, int seed, bool obeysDevelopers = false)
    {
        try
        {
            return new(OptionsOf(home, pack, isOnNetwork, seed, obeysDevelopers), isOnNetwork);
        }
        catch (DamagedFileException fault)
        {
            PackIndex.MarkBroken(pack, Path.GetFileName(fault.File));
            throw;
        }
    }

    private static ServerOptions OptionsOf(string home, string pack, bool isOnNetwork, int seed, bool obeysDevelopers) => new()
    {
        Home = home,
        Pack = pack,
        Seed = seed,
        ObeysDevelopers = obeysDevelopers,
        Time = isOnNetwork ? TimeProvider.System : new GameTime(),
        Log = Log.Info,
    };

    /// <summary>Leads a game that has just begun to the web services at an address without "/" at its end.</summary>
    public static void Use(string address) => ServiceHosts.Common = ServiceHosts.Test = ServiceHosts.On(address);

    /// <summary>Leads a game that has just begun to this server.</summary>
    public void Use()
    {
        if (network is not null)
        {
            Use(network.GetAwaiter().GetResult().Address);
            return;
        }

        Web.Use(new WebInMemory(server));
        ClientNetMgr.GetSingle().Open = (_, _) => Time.UtcNow < isBack ? null : line = new Line(server.Connect());
    }

    /// <summary>Ends the connection in memory, and takes no other for so long.</summary>
    public void Lose(float seconds)
    {
        isBack = Time.UtcNow.AddSeconds(seconds);
        line?.Dispose();
    }

    public void Dispose()
    {
        if (network is null)
            Web.Use(null);
        else
            network.GetAwaiter().GetResult().DisposeAsync().AsTask().Wait();
        server.Dispose();
    }

    private sealed class GameTime : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => new(Time.UtcNow, TimeSpan.Zero);
    }

    /// <summary>The game's end of a connection in memory.</summary>
    private sealed class Line(MemoryConnection connection) : ITransport
    {
        public bool IsOpen => connection.IsOpen;

        public int Receive(Span<byte> into)
        {
            using (FrameCost.Aside("server"))
                return connection.Receive(into);
        }

        public int Send(ReadOnlySpan<byte> bytes)
        {
            using (FrameCost.Aside("server"))
                return connection.Send(bytes);
        }

        public void Dispose() => connection.Dispose();
    }
}
