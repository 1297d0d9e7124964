using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A hook on a line: it draws its target to the caster until they stand side by side. One hero throws it first, and catches whom
/// it meets. What one sees of it is where it is.
/// </summary>
public sealed class EffectTraction : EffectTrackBase
{
    private const float ThrowSeconds = 0.5f, HookSize = 0.2f, RadiusOfNobody = 0.2f;

    private static readonly HeroSlots Throws = [(MobaObjectID.HeroTufu, 1)];

    private float mTractionDistance, mStretchTime = ThrowSeconds;
    private bool singleHit, hasCaught;
    private Vector3 from;

    /// <summary>Whose legs the hook has taken away.</summary>
    private CharacterState? caught;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null || hit == null)
            return;
        from = Object.Position;
        attackerCs.pm?.RotateTo(hit.Position);
        mTractionDistance = (GetTargetRadius(attackerCs)
            + (mHitTargetCs == null ? RadiusOfNobody : GetTargetRadius(mHitTargetCs)))
            * attackerCs.Object.LocalScale.Z;
        if (Throws.Has(attackerCs, skillNode))
            mStretchTime = 0;
        if (mHitTargetCs != null)
            Catch(mHitTargetCs);
        if (attackerCs.mCurMobalId != MobaObjectID.HeroTufu)
            SingleHitDamage();
    }

    public override void LogicUpdate()
    {
        if (!attackerCs.IsStanding() || hit == null || hasCaught && (!caught.IsStanding()))
        {
            End();
            return;
        }

        if (mStretchTime < ThrowSeconds)
        {
            Stretch();
            return;
        }

        SingleHitDamage();
        if (IsOver)
            return;
        if (!caught.IsStanding() || caught.state is Modestatus.Boss or Modestatus.Tower || !Pull(caught, attackerCs.Object))
            End();
    }

    public override void OnDestroyThis() => SetDown(caught);

    /// <summary>The hook flies as far as its line is long, or stays on whom it meets.</summary>
    private void Stretch()
    {
        mStretchTime += logicDeltaTime;
        if (caught != null)
        {
            Object.Position = hit!.Position;
            return;
        }

        Object.Position = Vector3.Lerp(from, hit!.Position, MathF.Min(1, mStretchTime / ThrowSeconds));
        var met = GetTargetByCondition(CheckHitCondition_NotNeedCsTar, HookSize, Object, AoeType.CircleAoe);
        if (met.MinBy(unit => Vector3.DistanceSquared(unit.Object.Position, from)) is { } first)
            Catch(first);
    }

    private void Catch(CharacterState unit)
    {
        (caught, hasCaught, mHitTargetCs, hit) = (unit, true, unit, unit.mHitPoint.Alive() ?? unit.Object);
        mCurMonsters.Clear();
        mCurMonsters.Add(unit);
        if (unit.state is not (Modestatus.Boss or Modestatus.Tower))
            SetNavMesh(unit, false);
    }

    /// <summary>False once the unit is there.</summary>
    private bool Pull(CharacterState unit, SceneObject caster)
    {
        var way = (caster.Position - unit.Object.Position) with { Y = 0 };
        var left = way.Length() - mTractionDistance;
        if (left <= 0)
            return false;
        unit.Object.Position += way / way.Length() * MathF.Min(left, mCurSkillNode!.flight_speed * logicDeltaTime);
        Object.Position = hit!.Position;
        return true;
    }

    private void SingleHitDamage()
    {
        if (singleHit)
            return;
        singleHit = true;
        Hit(mCurMonsters);
    }
}
