using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What casts become in the world, whom that hits, and that nothing of it stays.</summary>
public sealed class EffectTests : IDisposable
{
    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
    private readonly LogLines log = new();

    public void Dispose()
    {
        log.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_blow_shows_at_once_and_is_gone_when_its_caster_loses_control()
    {
        using var fight = new Fight(running: host);
        var (hero, boss) = (fight.Add("yx_010", side: 1), fight.Add("boss_001", side: 0));
        host.Run(0.1f);
        hero.emission!.PlayAttackEffect("attack1", boss.Object, hero.emissionPoint);
        var effect = Assert.Single(EffectManager.EffectNip.Children);
        Assert.True(effect.Active && effect.GetComponent<EffectMelee>() is { mHitTargetCs: var target } && target == boss);
        hero.pm!.SetControlSwitch(true);
        host.Frame();
        Assert.Empty(EffectManager.EffectNip.Children);
        Assert.True(EffectPool.Instance.Pool.IsResting(effect) && effect.GetComponent<EffectMelee>() == null);
    }
}
