/*
 * Lets a steered hero step on a thing and checks what it does to them. The constructor puts the
 * hero three units away from the origin; StepOn makes the thing, lets it start and then moves the
 * hero onto it. The tests read the outcome from the hero's buffs or health.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using static Harbour.Game.BuffPoint;

namespace Harbour.Battle.Tests;

/// <summary>What lies about works once, on whoever the player steers.</summary>
public sealed class PickUpTests : IDisposable
{
    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
    private readonly Fight fight;
    private readonly CharacterState hero;

    public PickUpTests()
    {
        fight = new Fight(running: host);
        hero = fight.Add("yx_010", side: 1, level: 10);
        CharacterManager.GetOrCreate().SetMainHero(hero);
        Fight.Put(hero, new Vector3(0, 0, 3));
        host.Run(0.2f);
    }

    /// <summary>
    /// The fight goes first, because it runs on the host.
    /// </summary>
    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Theory]
    [InlineData(ResultType.SpeedUp, SkillBuffType.Fast)]
    [InlineData(ResultType.SpeedDown, SkillBuffType.Slow)]
    [InlineData(ResultType.Dizziness, SkillBuffType.Dizzy)]
    [InlineData(ResultType.Invincible, SkillBuffType.ESInvincible)]
    public void Some_change_the_hero_for_a_while(ResultType kind, SkillBuffType buff)
    {
        // The thing is switched off once it has worked. The buff must be there straight after the
        // step and gone 4.5 seconds later.
        var thing = StepOn(kind);
        Assert.False(thing.Object.Active);
        Assert.Contains(SkillBuffManager.GetInst().GetSkillBuffListByCs(hero), given => given.id == (long)buff);
        host.Run(4.5f);
        Assert.DoesNotContain(SkillBuffManager.GetInst().GetSkillBuffListByCs(hero), given => given.id == (long)buff);
    }

    [Theory]
    [InlineData(ResultType.AddBlood, false, 0.6f)]
    [InlineData(ResultType.Poison, false, 0.4f)]
    [InlineData(ResultType.Poison, true, 0.5f)]
    public void Some_feed_or_poison_a_tenth(ResultType kind, bool isSafe, float left)
    {
        // Half health leaves room in both directions: a tenth of the maximum more gives 0.6, a
        // tenth less 0.4, and an invincible hero stays at 0.5.
        hero.SetCurrentHp(hero.maxHp / 2);
        hero.Invincible = isSafe;
        StepOn(kind);
        Assert.Equal(left, hero.hpPercent, 0.01f);
    }

    private BuffPoint StepOn(ResultType kind)
    {
        var place = new SceneObject("thing");
        place.AddComponent<SphereCollider>().IsTrigger = true;
        var thing = place.AddComponent<BuffPoint>();
        thing.resultType = kind;
        // The thing runs for a moment with nobody on it. It must still be active then, so that it
        // is the step which uses it up.
        host.Run(0.1f);
        Assert.True(place.Active);
        Fight.Put(hero, Vector3.Zero);
        host.Run(0.1f);
        return thing;
    }
}
