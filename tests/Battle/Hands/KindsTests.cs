/*
 * Plays three special battles, a flight from a chaser and the defence of towers among them, and
 * checks what the scene beckons the player to and what coming there does. Each test opens a level
 * with the same team, waits until the scene is ready, and then puts heroes and monsters in place
 * by hand instead of walking them. What a scene calls for is read from its Beckons, which is null
 * when nothing calls.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What the story's special battles offer to the player's own hands.</summary>
public sealed class KindsTests : IDisposable
{
    /// <summary>
    /// More than one hero is needed, since the last test lets the steered one fall and expects
    /// another in their place.
    /// </summary>
    private const string Team = "yx_010, yx_007, yx_030";

    private readonly InputDevice hands = new();
    private readonly Host host;

    public KindsTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_stack_falls_before_the_chaser_when_the_player_pushes_it(bool isAuto)
    {
        using var level = new LevelTrial(host, 507, Team);
        level.Scene.RunTime();
        Assert.True(host.RunUntil(() => level.Scene.Beckons != null, 10));
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        var (run, stack) = ((SceneToEscape)level.Scene, level.Scene.Beckons!);
        host.Run(2);
        Fight.Put(CharacterManager.playerCS!, stack.Position);
        host.Run(0.1f);
        // The speed of the chaser tells whether the stack fell: pushed by hand it stops him, while
        // in auto mode standing at the same spot leaves him running.
        Assert.Equal(isAuto, run.StarBoss!.GetComponent<CharacterState>()!.moveSpeed > 0);
    }

    /// <summary>Who comes in time finds the attackers dazed, and the tower recovers a little.</summary>
    [Fact]
    public void A_tower_that_is_struck_behind_the_players_back_calls_until_they_come()
    {
        using var level = new LevelTrial(host, 513, Team);
        level.Scene.RunTime();
        var (scene, hero) = (SceneTowerDefence.instance!, CharacterManager.playerCS!);
        var tower = scene.Tower1!;
        host.Run(1);
        UITowerDefenceBattleMgr.Instance.OnClickMonstersDizziness(new SceneObject("Button"));
        Assert.True(host.RunUntil(() => scene.monsterList.Count > 0, 30));
        var foe = scene.monsterList[0];
        // The hero stands six paces off and the foe 1.5 from the tower, so the tower is struck
        // with no help near.
        Fight.Put(hero, tower.Object.Position + new Vector3(6, 0, 0));
        Fight.Put(foe, tower.Object.Position + new Vector3(1.5f, 0, 0));
        Assert.True(host.RunUntil(() => scene.Beckons == tower.Object, 5));
        // Taken before the hero comes, as the measure for what the tower gets back.
        var left = tower.currentHp;
        Fight.Put(hero, tower.Object.Position + new Vector3(0, 0, 1.5f));
        host.Run(0.1f);
        Assert.Null(scene.Beckons);
        // A tower that is already full cannot rise any further, so full health passes as well.
        Assert.True(tower.currentHp > left || tower.currentHp == tower.maxHp);
        Assert.True(foe.DamagePercent > 1);
    }

    [Fact]
    public void The_tower_that_is_worse_off_calls()
    {
        using var level = new LevelTrial(host, 513, Team);
        level.Scene.RunTime();
        var (scene, hero) = (SceneTowerDefence.instance!, CharacterManager.playerCS!);
        host.Run(1);
        UITowerDefenceBattleMgr.Instance.OnClickMonstersDizziness(new SceneObject("Button"));
        Assert.True(host.RunUntil(() => scene.monsterList.Count > 1, 30));
        var (first, second) = (scene.Tower1!, scene.Tower2!);
        // Halfway between the towers the hero is equally far from both, so nearness cannot decide
        // which one calls.
        Fight.Put(hero, (first.Object.Position + second.Object.Position) / 2);
        Fight.Put(scene.monsterList[0], first.Object.Position + new Vector3(1.5f, 0, 0));
        Assert.True(host.RunUntil(() => scene.Beckons == first.Object, 5));
        // The first tower must be calling already; halving the health of the second then has to
        // draw the call over to it.
        second.SetCurrentHp(second.maxHp / 2);
        Fight.Put(scene.monsterList[1], second.Object.Position + new Vector3(1.5f, 0, 0));
        Assert.True(host.RunUntil(() => scene.Beckons == second.Object, 3));
    }

    /// <summary>The fallen hero may have been about to cast: that holds up nobody who takes over.</summary>
    [Fact]
    public void Somebody_takes_over_when_the_steered_hero_falls_after_a_chase()
    {
        using var level = new LevelTrial(host, 507, Team);
        var run = (SceneToEscape)level.Scene;
        run.RunTime();
        host.Run(2);
        var (fallen, gate) = (CharacterManager.playerCS!, run.teTigger!.Object);
        // Two places along the gate's own direction, with frames run after each, carry the hero
        // through it, which brings on the chaser awaited below.
        foreach (var step in new[] { 0f, 1.5f })
        {
            fallen.Object.Position = gate.ToWorld(new Vector3(0, 0, step));
            host.Run(0.2f);
        }

        Assert.True(host.RunUntil(() => run.bossSmEnd!.thismCs != null, 5));
        // Auto mode makes the hero cast without keys, so that the fall can be timed to the middle
        // of a skill.
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(() => fallen.pm!.CheckPlayerSkillState(), 20), "a skill is being cast");
        fallen.HandleDieLogic(null, false);
        host.Run(0.1f);
        Assert.True(CharacterManager.playerCS is { isDie: false });
        // Being alive is not enough: the steered hero must also be somebody other than the fallen
        // one.
        Assert.NotEqual(fallen, CharacterManager.playerCS);
    }
}
