namespace Harbour.Server.Tests;

/// <summary>The file that holds the players, as a server may find it.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly Town town = new();

    private string Home { get; } = Directory.CreateTempSubdirectory("store").FullName;

    public void Dispose()
    {
        town.Dispose();
        Directory.Delete(Home, true);
    }

    [Theory]
    [InlineData(0, 100_000)]
    [InlineData(9_000, 12_000)]
    public void A_damaged_file_is_put_aside_and_players_begin_anew(int from, int length)
    {
        var path = Path.Combine(Home, "players.db");
        Start().Dispose();
        using (var file = File.OpenWrite(path))
        {
            file.Position = from;
            file.Write(Enumerable.Repeat((byte)77, length).ToArray());
        }

        using var server = Start();
        Assert.Contains("put aside", town.Log.Single());
        Assert.True(File.Exists(path + ".damaged"));
        server.Store.Keep(1, "anything", [1]);
        Assert.Equal([1], server.Store.Document(1, "anything")!);
    }

    [Fact]
    public void A_second_server_says_that_the_first_still_runs()
    {
        using var first = Start();
        Assert.Contains("already", Assert.Throws<IOException>(Start).Message);
        first.Store.Keep(1, "anything", [1]);
    }

    private GameServer Start() => new(town.Options with { Home = Home });
}
