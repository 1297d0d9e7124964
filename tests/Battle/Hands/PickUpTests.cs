/*
 * Lays a BuffPoint before a steered hero and puts first a foe and then a friend on it. The foe has
 * to leave it lying and the friend has to use it up, while its effect is looked for on the steered
 * hero, who hasn't touched it.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What lies on a court: one of the player's heroes runs over it, the steered one has what it gives, and it is gone.</summary>
public sealed class PickUpTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(BuffPoint.ResultType.SpeedUp, SkillBuffType.Fast, 0)]
    [InlineData(BuffPoint.ResultType.SpeedDown, SkillBuffType.Slow, 0)]
    [InlineData(BuffPoint.ResultType.Dizziness, SkillBuffType.Dizzy, 0)]
    [InlineData(BuffPoint.ResultType.Invincible, SkillBuffType.ESInvincible, 0)]
    [InlineData(BuffPoint.ResultType.AddBlood, null, 1)]
    [InlineData(BuffPoint.ResultType.Poison, null, -1)]
    public void It_is_for_the_hero_who_is_steered(BuffPoint.ResultType kind, SkillBuffType? gives, int health)
    {
        using var fight = new Fight(running: host);
        var (hero, friend, foe) = (fight.Add("yx_010", side: 1), fight.Add("yx_007", side: 1), fight.Add("gw_001", side: 0));
        CharacterManager.GetOrCreate().SetMainHero(hero);
        hero.maxHp = 1000;
        hero.SetCurrentHp(500);
        var thing = new SceneObject("Thing") { Position = new Vector3(0, 0, 1.5f) };
        thing.AddComponent<SphereCollider>().IsTrigger = true;
        thing.GetComponent<SphereCollider>()!.Radius = 0.3f;
        thing.AddComponent<BuffPoint>().resultType = kind;
        // The foe goes first, as the friend's touch makes the thing inactive and nothing would be
        // left to test him on.
        Fight.Put(foe, thing.Position);
        host.Run(0.2f);
        Assert.True(thing.Active, "a foe has taken it");
        Fight.Put(friend, thing.Position);
        host.Run(0.2f);
        Assert.False(thing.Active);
        // Health starts at 500 of 1000, so a tenth is 100. Rounding leaves room for recovery:
        // anything between 550 and 650 counts as 1, and 450 to 550 as 0.
        Assert.Equal(health, (int)MathF.Round((hero.currentHp - 500) / 100f)); // a tenth; heroes recover a little by themselves
        if (gives is { } state)
            Assert.NotNull(SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(hero, (long)state));
    }
}
