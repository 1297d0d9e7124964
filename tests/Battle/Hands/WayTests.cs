/*
 * Checks how a hero finds the way to a foe, once by walking with the attack key held and once by
 * asking the scene where the next fight is. Each test starts its own host and level and places or
 * removes foes by hand, so that only one answer is right.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>How heroes are led to their foes, around what lies between and back again.</summary>
public sealed class WayTests
{
    [Fact]
    public void A_held_attack_leads_around_what_lies_between()
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, 713, "yx_010");
        host.Run(1);
        UITowerDefenceBattleMgr.Instance.OnClickMonstersDizziness(new SceneObject("Button"));
        for (var second = 0; second < 40 && level.Scene.enemy.Count == 0; second++)
            host.Run(1);
        // The wait above ends after 40 s even if nobody came, and taking the first foe then fails
        // the test.
        var (hero, foe, blows) = (CharacterManager.playerCS!, level.Scene.enemy[0], 0);
        foe.maxHp = foe.currentHp = hero.maxHp = hero.currentHp = 1_000_000;
        Fight.Put(hero, new Vector3(-1.7f, 0, 22));
        Fight.Put(foe, new Vector3(-4.9f, 0, 22));
        hero.HitActionDelegate += _ => blows++;
        hands.Press(Key.Space);
        for (var step = 0; step < 12; step++)
        {
            // The foe's speed is set to zero again before each half second, so the 3.2 between the
            // two can only be closed by the hero, who has 6 s for it.
            foe.moveSpeed = 0;
            host.Run(0.5f);
        }

        Assert.True(blows > 0, "the hero stands at the bank");
    }

    [Fact]
    public void The_arrow_leads_back_to_who_was_passed_though_the_next_place_is_in_sight()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var level = new LevelTrial(host, 101, "yx_010");
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count > 0, 10));
        var passed = level.Scene.enemy[0];
        level.Scene.enemy.RemoveAll(foe => foe != passed);
        Assert.Contains(level.Scene.spwanList, static place => !place.spawnOver);
        // The second argument tells which places are in sight: here all but the one where the
        // passed foe stands. That foe must still be chosen over a place that has yet to spawn.
        Assert.Equal(passed.Object, level.Scene.NextFight(CharacterManager.playerCS!.Object.Position, place => place != passed.Object.Position));
    }
}
