using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>In the first chapters nobody wins for a player whose own hero lies there; whoever steps beside that hero helps them up.</summary>
public sealed class FallenHeroTests
{
    private const float UsualHelp = 0.5f;

    [Theory]
    [InlineData(107, false)]
    [InlineData(109, true)]
    [InlineData(303, false)]
    public void Friends_hold_out_until_the_players_hero_is_helped_up(int level, bool isHeld)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_009, yx_014");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        host.Run(0.5f);
        var own = CharacterManager.playerCS!;
        var (id, place, force) = (own.heroId, own.Object.Position, own.Force.Plain);
        own.DropHp(own.maxHp * 10);
        host.Run(0.5f);

        var next = CharacterManager.playerCS!;
        Assert.NotEqual(id, next.heroId);
        Assert.Equal(isHeld, trial.Scene.players.Where(hero => hero != null && !hero.isDie).All(static hero => hero.Force.Plain < UsualHelp));
        if (!isHeld)
            return;
        foreach (var foe in trial.Scene.enemy)
        {
            foe.moveSpeed = 0;
            Fight.Put(foe, place + new System.Numerics.Vector3(0, 0, 30));
        }

        host.Run(0.1f); // with nobody near all of them run
        Fight.Put(next, place);
        Assert.True(host.RunUntil(() => CharacterManager.playerCS!.heroId == id, 3));
        Assert.InRange(CharacterManager.playerCS!.hpPercent, 0.4f, 0.6f);
        Assert.Equal(force, CharacterManager.playerCS.Force.Plain);

        // Whoever gets up keeps pace with the others.
        host.Run(0.1f);
        Assert.Single(trial.Scene.players.Select(static hero => hero.Haste).Distinct());
    }
}
