/*
 * Plays twenty duels with seeds 0 to 19, each on its own host and with both sides on auto, then
 * checks that neither side wins too often and that the median length is reasonable.
 */
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Matches of one a side on the Sand Courts, both heroes fighting by themselves.</summary>
public sealed class MatchTests(ITestOutputHelper output)
{
    private const int Matches = 20;

    [Fact]
    public void Twenty_matches_end_in_time_for_either_side()
    {
        // The array makes each match be played once; a lazy query would play them again for each
        // count below.
        var matches = Enumerable.Range(0, Matches).Select(Play).ToArray();
        foreach (var (seed, (isWon, seconds)) in matches.Index())
            output.WriteLine($"{seed}: {(isWon ? "won" : "lost")} after {seconds} s");
        // Of twenty sorted lengths this takes index 10, the upper of the two middle ones.
        output.WriteLine($"{matches.Count(static match => match.IsWon)} of {Matches} won, median {matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2)} s");
        Assert.InRange(matches.Count(static match => match.IsWon), 4, 16);
        Assert.InRange(matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2), 90, 240);
    }

    /// <summary>
    /// A match that outlasts Patience fails the test.
    /// </summary>
    private static (bool IsWon, int Seconds) Play(int seed)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        var match = Client.CourtTrial.BeginDuel(host, seed);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(() => match.IsOver, Client.CourtTrial.Patience));
        return (match.IsWon, match.battleTime);
    }
}
