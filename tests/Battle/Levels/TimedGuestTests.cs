using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Guests who come by the clock.</summary>
public sealed class TimedGuestTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Fact]
    public void Runners_look_for_the_hero_however_far_away()
    {
        const int fox = 202003270;
        using var level = new LevelTrial(host, 304, "yx_010 60");
        host.Run(14);
        Assert.DoesNotContain(level.Scene.agents, static unit => unit.CharData!.id == fox);
        host.Run(2.5f);
        var runners = level.Scene.agents.FindAll(static unit => unit.CharData!.id == fox);
        Assert.Single(runners); // not one by the place, and one by the clock
        Assert.All(runners, static runner => Assert.True(runner.TargetRange > 100));
        var sight = runners[0].CharData!.attrNode!.field_distance;
        host.Run(14);
        Assert.Equal(sight, runners[0].CharData!.attrNode!.field_distance); // the row is everybody's
    }

    /// <summary>One comes every twenty seconds, far behind who is at the end of the way by then.</summary>
    [Fact]
    public void Auto_doesn_t_go_back_for_runners()
    {
        using var level = new LevelTrial(host, 1206, "yx_010, yx_009, yx_014");
        Assert.True(level.ToTheEnd());
        Assert.InRange(level.Scene.battleTime, 30, 120);
    }

    [Fact]
    public void Lost_things_stand_still_and_stop_coming_with_the_end()
    {
        using var level = new LevelTrial(host, 515, "yx_010 60");
        host.Run(6);
        var guests = level.Scene.spawnMonsterList.SelectMany(static place => place.Object.GetComponentsBelow<CharacterState>()).ToList();
        Assert.Equal(2, guests.Count);
        Assert.All(guests, static thing => Assert.False(thing.GetComponent<Monster_AI>()?.Enabled ?? false));
        Assert.DoesNotContain(guests[0], level.Scene.enemy); // they hold back no wave
    }
}
