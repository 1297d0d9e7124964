using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The short visit of a called hero: they drop in, cast the one skill for which they were called, and leave.</summary>
public sealed class SummonHeroAI : Component
{
    /// <summary>Whoever has no arrival of their own takes the common one.</summary>
    private const string ArriveEffect = "Effect/Prefabs/Heros/Summon/Summon";

    /// <summary>Seconds until they have landed, and until they cast.</summary>
    private const float Landing = 0.28f, Ready = 0.45f;
    private const float EffectSeconds = 2, LeaveSeconds = 0.6f;
    private const int LandingShake = 2;

    /// <summary>Told as the hero leaves.</summary>
    [NotContent] public Action<SceneObject>? OnHeroDisappear;

    /// <summary>Whom the caller was after.</summary>
    public CharacterState? target;

    private CharacterState cs = null!;

    /// <summary>They drop in.</summary>
    public void PlayerEffect()
    {
        CallLater(ShowArrival, 0); // by then they are seen beside others
        cs.pm!.Summon();
        CallLater(static () => ThirdCamera.Shake(LandingShake), Landing);
    }

    private void ShowArrival()
    {
        var foot = GetComponent<ModelRenderer>() is { } body ? body.Foot : Object.Position;
        var own = $"Effect/Prefabs/Heros/{cs.emission.Alive()?.Fold}/call";
        if (EffectPool.Instance.Spawn(Resources.Exists(own) ? own : ArriveEffect, foot, Object.Rotation, EffectManager.EffectNip) is { } effect)
            EffectPool.Instance.Despawn(effect, EffectSeconds, true);
    }

    /// <summary>They leave after so many seconds.</summary>
    public void DestorySumHero(float time) => CDTimer.GetInstance().AddCD(time, (_, _) =>
    {
        if (this == null || !Object.Active)
            return;
        OnHeroDisappear?.Invoke(Object);
        cs.pm!.Stop(true);
        cs.pm.nav.Enabled = false;
        EffectPool.Instance.Despawn(Object, LeaveSeconds, true);
    });

    protected override void OnCreated()
    {
        cs = GetComponent<CharacterState>()!;
        PlayerEffect();
        CallLater(Cast, Ready);
        DestorySumHero(SummonHero.SecondsOf(cs.CharData as HeroData));
    }

    protected override void OnReturnedToPool() => Destroy();

    private void Cast()
    {
        if (cs.CharData is HeroData hero && GameLibrary.GetCurrentSkillNodeByCs(cs, hero.summonHeroSkillIndex) is { } skill)
            cs.attack?.Attack(AttackOccasion.Natural, skill, null);
    }
}
