/*
 * Plays stage scripts without a player and checks who wins, with how many stars and by which turn
 * of the story. The private Play starts a host with a seed, loads the tables, lets StageTrial run
 * an example and copies the outcome out before the host is disposed. The test of the pack's stages
 * shares one host instead and clears each stage away before the next.
 */
using Harbour.Client;
using Harbour.Engine;

namespace Harbour.Play.Tests;

/// <summary>Stages from start to end, with units that only stand, walk and fall.</summary>
public sealed class StageTests : IDisposable
{
    private readonly LogLines log = new();

    public void Dispose()
    {
        log.Dispose();
        // The test framework disposes after each test, so an error logged on the way fails a test
        // whose own checks passed.
        Assert.Empty(log.Errors);
    }

    [Theory]
    [InlineData("waves", 0, "when crabs is beaten")]
    [InlineData("door", 0, "when sentry dies")]
    [InlineData("timer", 0, "when bell rings")]
    [InlineData("zone", 0, "when ring is entered")]
    [InlineData("stars", 0b111, "when crabs is beaten")]
    [InlineData("outcome", 0, "when crab is beaten")]
    public void An_example_is_won(string name, int stars, string turn)
    {
        var stage = Play(name, 1);
        Assert.Equal((true, stars), (stage.IsWon, stage.Stars));
        // The story is searched for a line that ends with the expected turn, so a stage won in
        // some other way fails.
        Assert.Contains(stage.Story, line => line.EndsWith(turn, StringComparison.Ordinal));
    }

    /// <summary>A script that hangs, or that nobody can win, is found here before a player finds it.</summary>
    [Fact]
    public void Every_stage_can_be_won()
    {
        using var host = TestGame.Start(new HostOptions { Seed = 1 });
        StageTrial.LoadTables(host);
        var stages = new PackIndex(TestPack.Folder).Paths.Where(static p => p.StartsWith("mapdata/", StringComparison.OrdinalIgnoreCase)).ToList();
        Assert.NotEmpty(stages);
        Assert.All(stages, path =>
        {
            // The trial takes names without the leading folder, just as the examples are passed as
            // "examples/waves".
            var stage = StageTrial.Play(host, path["mapdata/".Length..], 1);
            Assert.True(stage.GetIsAchieved(), string.Join('\n', stage.Story));
            // The next stage runs in the same host, so this one is destroyed and a frame passes
            // before it starts.
            stage.Object.Destroy();
            host.Frame();
        });
    }

    [Fact]
    public void Who_only_stands_there_loses_to_the_tide()
    {
        var stage = Play("outcome", 1, isIdle: true);
        Assert.Equal((false, "The tide was faster."), (stage.IsWon, stage.Reason));
    }

    [Fact]
    public void One_seed_gives_one_story()
    {
        var first = Play("waves", 7).Story;
        Assert.Equal(first, Play("waves", 7).Story);
        // Without this, a story that ignored the seed would pass as repeatable.
        Assert.NotEqual(first, Play("waves", 8).Story);
    }

    private static (bool IsWon, int Stars, string Reason, List<string> Story) Play(string name, int seed, bool isIdle = false)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed });
        StageTrial.LoadTables(host);
        var stage = StageTrial.Play(host, "examples/" + name, seed, isIdle);
        // A stage that never comes to an end fails here, with its story as the message, before its
        // result is read.
        Assert.True(stage.GetIsEnded(), string.Join('\n', stage.Story));
        return (stage.GetIsAchieved(), stage.GetStageStar(), stage.m_strFailInfo, stage.Story);
    }
}
