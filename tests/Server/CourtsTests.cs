using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>Matches on the Sand Courts with the game's own tables.</summary>
public sealed class CourtsTests : IDisposable
{
    private const int Rowan = 201001000;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public CourtsTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.AccountExperience, 4000));
        peer.Listen();
    }

    [Fact]
    public void A_match_counts_once_and_three_are_all_of_a_day()
    {
        Assert.NotEqual(0, (int)End(1)["ret"]!); // none was ever found
        for (var match = 1; match <= 3; match++)
        {
            Assert.Equal(0, (int)Find()["ret"]!);
            Assert.NotEqual(0, (int)End(1)["ret"]!); // found, but not begun
            Assert.Equal(0, (int)peer.Ask(9601, """{"arg1":1}""")["ret"]!);
            Assert.Equal(0, (int)End(1)["ret"]!);
            End(1);
        }

        var record = peer.Ask(9605);
        Assert.Equal((0, 45, 3, 3), ((int)record["bat"]!, (int)record["score"]!, (int)record["winTimes"]!, (int)record["totalTimes"]!));
        Assert.NotEqual(0, (int)Find()["ret"]!);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)Find()["ret"]!);
    }

    [Fact]
    public void Points_bring_the_next_star_and_who_leaves_has_lost()
    {
        for (var match = 0; match < 7; match++)
        {
            Find();
            peer.Ask(9601);
            End(1);
            town.Clock.Now += TimeSpan.FromDays(1);
        }

        Assert.Equal((2, 5), (town.Stored<CourtRecord>(player).Grade, town.Stored<CourtRecord>(player).Points));
        Find();
        peer.Ask(9601);
        peer.Ask(1003); // logged in anew
        Assert.Equal((0, 2, 8), (town.Stored<CourtRecord>(player).Points, town.Stored<CourtRecord>(player).Last, town.Stored<CourtRecord>(player).Matches));
        Assert.NotEqual(0, (int)End(1)["ret"]!);
    }

    public void Dispose() => town.Dispose();

    private JsonNode Find() => peer.Ask(9600, $"{{\"arg1\":1,\"arg2\":[{Rowan},0]}}");

    private JsonNode End(int outcome) => peer.Ask(9603, $"{{\"arg1\":{outcome}}}");
}
