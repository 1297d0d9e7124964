using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A level fought by itself can be repeated to the last blow.</summary>
public sealed class SameSeedTests
{
    [Fact]
    public void The_same_seed_gives_the_same_fight()
    {
        var first = Fight(5);
        Assert.Equal(first, Fight(5));
        Assert.NotEqual(first, Fight(6));
    }

    [Fact]
    public void Who_looks_on_from_further_away_sees_the_same_fight() => Assert.Equal(Fight(5), Fight(5, away: 4));

    /// <summary>The first fight reads its place from the pack, the last finds it read.</summary>
    [Theory]
    [InlineData(415)]
    [InlineData(30111)]
    public void What_was_fought_before_makes_no_difference(int level)
    {
        var first = Fight(1, level: level);
        Fight(1, level: 101, isFirst: false);
        Assert.Equal(first, Fight(1, level: level, isFirst: false));
    }

    /// <summary>On a slow disk all comes some frames later, each time at other moments.</summary>
    [Theory]
    [InlineData(101)]
    [InlineData(119)]
    [InlineData(205)]
    public void How_fast_things_load_makes_no_difference(int level)
    {
        var first = Fight(3, level: level);
        for (var disk = 1; disk <= 3; disk++)
        {
            var slow = new Random(disk);
            Assert.Equal(first, Fight(3, level: level, lag: () => slow.Next(40)));
        }
    }

    private static string Fight(int seed, float away = 0, int level = 205, bool isFirst = true, Func<int>? lag = null)
    {
        var options = new HostOptions { Seed = seed, Lag = lag };
        using var host = isFirst ? TestGame.Start(options, EngineRoom.ForUnits) : new Host(options, EngineRoom.ForUnits);
        using var trial = new LevelTrial(host, level, "yx_010, yx_009, yx_014");
        ThirdCamera.instance!._distanceToPlayer += away;
        Assert.True(trial.ToTheEnd());
        return string.Join('\n', trial.Story.Concat(trial.Scene.agents.Select(static unit => $"{unit.currentHp} {unit.Object.Position}")));
    }
}
