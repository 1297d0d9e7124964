using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An orb that circles its caster. One hero's leave her, one by one, for enemies who come near.</summary>
public sealed class EffectAround : EffectTrackBase
{
    private const float Radius = 0.5f, Height = 0.35f, DegreesASecond = 60, Eagerness = 8, Pause = 0.2f, Arrives = 0.1f;

    private static readonly HeroSlots Hunts = [(MobaObjectID.HeroFengHuang, 2)];

    private bool isaround = true, isReleased;

    /// <summary>Whom it flies to.</summary>
    private CharacterState? chased;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        chased = mHitTargetCs;
        attackerCs.AroundEff.Add(Object);
        WaitFixedUpdate(skillNode.efficiency_time, End);
    }

    public override void LogicUpdate()
    {
        if (attackerCs == null || isaround && attackerCs.isDie)
        {
            End();
            return;
        }

        if (isaround)
            Circle(attackerCs);
        if (!Hunts.Has(attackerCs, mCurSkillNode!))
            return;
        if (!chased.IsStanding())
            chased = Choose();
        if (chased == null)
            return;
        if (isaround)
            FengHuangAttack(attackerCs);
        else if (FlyTo(chased.mHitPoint.Alive() ?? chased.Object) < Arrives)
            HitDamage(chased);
    }

    /// <summary>The list is made anew: whoever sends all orbs away may be going through it.</summary>
    public override void OnDestroyThis()
    {
        if (attackerCs != null)
            attackerCs.AroundEff = attackerCs.AroundEff.FindAll(orb => orb != Object);
    }

    /// <summary>All orbs keep the same distance from each other, also when one has left.</summary>
    private void Circle(CharacterState caster)
    {
        var orbs = caster.AroundEff;
        var angle = Time.Seconds * DegreesASecond + 360f * orbs.IndexOf(Object) / Math.Max(1, orbs.Count);
        var (sine, cosine) = MathF.SinCos(angle * Maths.Radians);
        var place = caster.Object.Position + new Vector3(sine * Radius, Height, cosine * Radius);
        Object.Position = Vector3.Lerp(Object.Position, place, MathF.Min(1, Eagerness * logicDeltaTime));
    }

    /// <summary>Heroes first, then whoever is nearest.</summary>
    private CharacterState? Choose()
    {
        GetCommonDamageRange(attackerCs!.Object.Position);
        return mCurMonsters.OrderBy(unit => BattleUtil.IsHeroTarget(unit) ? 0 : 1)
            .ThenBy(unit => Vector3.DistanceSquared(unit.Object.Position, Object.Position)).FirstOrDefault();
    }

    /// <summary>They leave one after the other.</summary>
    private void FengHuangAttack(CharacterState caster)
    {
        if (isReleased)
            return;
        isReleased = true;
        WaitFixedUpdate((caster.AroundEff.IndexOf(Object) + 1) * Pause, StartHit);
    }

    private void StartHit() => isaround = false;

    private void HitDamage(CharacterState unit)
    {
        var bursts = mCurSkillNode!.range_type == rangeType.spurting;
        if (bursts)
            Bomb(unit.mHitPoint.Alive() ?? unit.Object);
        if (!bursts || unit.state != Modestatus.Tower)
            HitOne(unit, characterData!);
        End();
    }
}
