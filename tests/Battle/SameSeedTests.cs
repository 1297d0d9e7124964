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

    /// <summary>A film, a measure or a window asks where bodies are seen, each at moments of its own; whoever plays with their hands goes by the same picture.</summary>
    [Theory]
    [InlineData(105)]
    [InlineData(115)]
    [InlineData(207)]
    public void Who_looks_on_changes_nothing(int level)
    {
        var (chance, all) = (new Random(level), new List<ModelRenderer>());
        var alone = Steered(level, static () => { });
        Assert.Equal(alone, Steered(level, () =>
        {
            ModelRenderer.FindNear(default, float.MaxValue, all);
            foreach (var body in all.Where(_ => chance.Next(3) == 0))
                _ = (body.Eyes, body.Crown, body.SectionsAt(1));
        }));
    }

    /// <summary>Where all stand, second by second, and what is left to them.</summary>
    private static string Steered(int level, Action look)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_009, yx_007");
        trial.Scene.RunTime();
        var (story, next) = (new List<string>(), 0f);
        new Steering(new Driver(hands, Pass, null), hands, PlayStyle.Careless).Fight(70, isTold: false);
        return string.Join('\n', story);

        void Pass()
        {
            host.Frame();
            look();
            if (Time.Seconds < next)
                return;
            next = Time.Seconds + 1;
            story.Add($"{Time.Seconds:0} {string.Join(", ", trial.Scene.agents.Where(static unit => unit != null).Select(static unit => $"{unit.GetMobaName()} {unit.currentHp} {unit.Object.Position}"))}");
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
