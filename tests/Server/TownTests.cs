using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Tests with a server, a player in the game, and time that passes only when they say so.</summary>
public abstract class TownTests : IDisposable
{
    private protected readonly Town town;
    private protected Peer peer;

    private protected TownTests(Town town) => (this.town, peer) = (town, town.Enter("Rowan"));

    private protected long Player => town.Server.Playing.Keys.Single();

    public void Dispose()
    {
        town.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected void Do(Action<Turn> operation) => town.Server.Do(Player, operation);

    private protected long Count(int thing) => town.Stored<Belongings>(Player).Things.GetValueOrDefault(thing);

    /// <summary>The reply to a request that is granted.</summary>
    private protected JsonNode Ok(int request, string values = "{}")
    {
        var reply = peer.Ask(request, values);
        Assert.True((int)reply["ret"]! == 0, $"{request} {values}: {reply["ret"]}");
        return reply;
    }

    private protected void Refused(string why, int request, string values = "{}")
    {
        var code = (int)peer.Ask(request, values)["ret"]!;
        Assert.Equal($"request {request}: {why}", code == 0 ? "allowed" : town.Log[^1]);
    }

    /// <summary>Lets seconds pass, and gives what was heard meanwhile.</summary>
    private protected List<(int Id, JsonNode Body)> Later(int seconds)
    {
        town.Clock.Now += TimeSpan.FromSeconds(seconds);
        town.Server.Pass();
        town.Server.Pass();
        peer.Listen();
        return peer.Heard;
    }

    /// <summary>The server starts again, and the game comes back.</summary>
    private protected void Reconnect()
    {
        var key = peer.LoginKey;
        town.Kill();
        peer = town.Connect();
        peer.LoginKey = key;
        peer.Ask(529, $$"""{"login_key":{{key}}}""");
    }
}
