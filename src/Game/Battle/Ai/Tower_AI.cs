using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets a tower shoot: at monsters before heroes, and at whoever attacks a hero of its side before anybody else. The longer it hits the
/// same hero, the harder.
/// </summary>
public sealed partial class Tower_AI : Component
{
    private const int Frames = 5;
    private const uint Foes = 0, Silent = 2;

    /// <summary>What each further shot at the same hero adds, and where that ends.</summary>
    private const float Growth = 0.2f, GrowsUpTo = 0.7f;

    /// <summary>Who comes so near sees how far the tower reaches.</summary>
    private const float Warning = 1.2f;

    private static readonly Colour Aims = new(1, 0, 0, 80 / 255f), Waits = new(39 / 255f, 122 / 255f, 1, 160 / 255f);

    public SceneObject? NormalState, AttackEffect, DeathEffect, AttackCircle;

    /// <summary>The attack by which its shots grow stronger.</summary>
    public float baseAttack;

    /// <summary>Attacks a hero of the tower's side: shot first.</summary>
    [NotContent] public CharacterState? enemyHeroAttackingMyHero;

    private CharacterState cs = null!;
    private EffectEmission? emission;
    private float timer, plusAttack;
    private bool inited;

    /// <summary>From its middle to where its shots end.</summary>
    public float GetAtkRange() => cs.AttackRange + (cs.cc is { } body ? body.Radius * Object.LocalScale.Z : 0);

    /// <summary>Makes it ready, once its unit has its data.</summary>
    public void InitTowerAI()
    {
        cs = GetComponent<CharacterState>()!;
        emission = Object.GetComponentBelow<EffectEmission>();
        cs.OnDead += ShowDeathEffect;
        if (AttackCircle != null)
        {
            var reach = 2 * GetAtkRange();
            AttackCircle.LocalScale = new(reach, 0, reach);
            AttackCircle.Active = false;
        }

        inited = true;
    }

    /// <summary>The first in reach who is no hero, else the last of the heroes. Nobody can hide from it.</summary>
    public CharacterState? GetAttackTarget(float radius)
    {
        CharacterState? hero = null;
        foreach (var unit in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (!BattleUtil.IsTargetedIncludeInvisible(cs, unit, radius))
                continue;
            if (!BattleUtil.IsHeroTarget(unit))
                return unit;
            hero = unit;
        }

        return hero;
    }

    protected override void OnFixedStep()
    {
        timer -= Time.Delta;
        if (!inited || cs.groupIndex == Silent || Time.Frame % Frames != 0 || SceneBaseManager.instance.Alive() is { HasFacedGuest: true }) // what a guest does is to be seen
            return;
        ShowReach();
        if (cs.isDie)
            return;
        if (!IsInReach(enemyHeroAttackingMyHero))
            enemyHeroAttackingMyHero = null;
        var target = enemyHeroAttackingMyHero != null ? enemyHeroAttackingMyHero
            : IsInReach(cs.attackTarget) ? cs.attackTarget : GetAttackTarget(GetAtkRange());
        cs.SetAttackTargetTo(target);
        if (target != cs.LastAttack)
            Strengthen(0);
        if (target == null)
            cs.LastAttack = null;
        else if (timer <= 0 && !Slings(target))
            Shoot(target);
    }

    private bool IsInReach(CharacterState? unit) => unit.IsStanding() && BattleUtil.ReachPos(cs, unit, GetAtkRange());

    private void Shoot(CharacterState target)
    {
        if (target == cs.LastAttack && BattleUtil.IsHeroTarget(target) && plusAttack <= baseAttack * GrowsUpTo)
            Strengthen(plusAttack + baseAttack * Growth);
        if (AttackEffect.Alive()?.GetComponent<EffectPlayer>() is { } muzzle)
        {
            AttackEffect!.Active = true;
            muzzle.Play();
        }

        emission.Alive()?.PlayAttackEffect(cs.groupIndex == Foes ? "attack" : "attack0", target.Object, Object.Find("EmissionPoint"));
        Sound("defense_tower");
        cs.LastAttack = target;
        timer = 1 / Math.Max(0.1f, cs.CharData?.attrNode?.attack_speed ?? 1);
    }

    private void Strengthen(float attack)
    {
        plusAttack = attack;
        Formula.SetAttrTo(ref cs.CharData!.buffAttrs, AttrType.attack, attack);
    }

    /// <summary>The player sees the reach of a hostile tower nearby, red once it aims at them.</summary>
    private void ShowReach()
    {
        if (AttackCircle == null)
            return;
        var player = CharacterManager.playerCS;
        AttackCircle.Active = cs.groupIndex == Foes && !cs.isDie && CharacterManager.PlayerAlive
            && BattleUtil.ReachPos(cs, player!, GetAtkRange() * Warning);
        if (AttackCircle.GetComponent<EffectPlayer>() is { } circle)
            circle.Tint = cs.attackTarget != null && cs.attackTarget == player ? Aims : Waits;
    }

    private void ShowDeathEffect(CharacterState mcs)
    {
        Sound("fangyuta_destroy");
        if (DeathEffect != null)
        {
            DeathEffect.Active = false;
            DeathEffect.Active = true;
        }

        foreach (var part in (SceneObject?[])[NormalState, AttackCircle])
        {
            if (part != null)
                part.Active = false;
        }

        if (GetComponent<NavigationObstacle>() is { } obstacle)
            obstacle.Enabled = false;
        mcs.OnDead -= ShowDeathEffect;
    }

    private void Sound(string name) => AudioController.Instance.PlayMusic(0, 5, name, cs, true);
}
