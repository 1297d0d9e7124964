using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What playing is worth beside looking on.</summary>
public sealed class CarefulHandTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public CarefulHandTests() => host = TestGame.Start(hands, new TouchRouter(), new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, false, false)]
    [InlineData(true, true, false)]
    public void Who_leaves_a_marked_place_in_time_finds_the_foes_tender_spot(bool leaves, bool isAuto, bool isOpen)
    {
        using var fight = new Fight(running: host);
        var (hero, boss) = (fight.Add("yx_010", 1, 10), fight.Add("boss_010", 0, 10));
        foreach (var unit in (CharacterState[])[hero, boss])
            unit.maxHp = unit.currentHp = 10_000_000;
        Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 0.7f));
        CharacterManager.GetOrCreate().SetMainHero(hero);
        hero.pm!.isAutoMode = isAuto;
        host.Run(1);
        fight.Order(boss, "skill2", hero);
        Assert.True(host.RunUntil(() => EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position)), 3));
        host.Run(0.3f);
        if (leaves)
            Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 8));
        host.RunUntil(() => EffectBossWarn.Shown.Count == 0, 5);
        Assert.Equal(isOpen, boss.DamagePercent > 1.2f);
        host.Run(6);
        Assert.Equal(1, boss.DamagePercent, 0.001f);
    }

    /// <summary>Standing there is what wins.</summary>
    [Fact]
    public void Held_blows_and_skills_lead_nobody_away_from_the_point_that_they_hold()
    {
        using var level = new LevelTrial(host, 407, "yx_010, yx_007, yx_030");
        level.Scene.RunTime();
        var (hero, middle) = (CharacterManager.playerCS!, SceneTotalPoints.instance!.Tower!.Position);
        host.Run(4);
        Fight.Put(hero, middle);
        hands.Press(Key.Space);
        for (var i = 0; i < 40; i++)
        {
            Key[] skills = [Key.D1, Key.D2, Key.D3];
            var skill = skills[i % skills.Length];
            hands.Press(skill);
            host.Run(0.1f);
            hands.Release(skill);
            host.Run(0.4f);
            if (hero.isDie)
                break;
            Assert.True(Vector3.Distance(hero.Object.Position, middle) < 2, $"{Vector3.Distance(hero.Object.Position, middle)} paces away after {i} skills");
        }
    }
}
