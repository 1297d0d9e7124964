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

    private static string Fight(int seed, float away = 0)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        using var level = new LevelTrial(host, 205, "yx_010, yx_009, yx_014");
        ThirdCamera.instance!._distanceToPlayer += away;
        Assert.True(level.ToTheEnd());
        return string.Join('\n', level.Story.Concat(level.Scene.agents.Select(static unit => $"{unit.currentHp} {unit.Object.Position}")));
    }
}
