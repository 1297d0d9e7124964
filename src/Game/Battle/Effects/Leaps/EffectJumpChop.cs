/*
 * Moves the caster through a leap that his own delegates mark out. Init subscribes to jump start,
 * jump over and hit; the start fixes goal, margin and speed, LogicUpdate moves him while
 * mJumpDelegate is set, and the end of the jump clears that flag. The hit comes by its own
 * delegate and strikes around the effect, which follows the caster at each step. Each handler
 * takes itself off once it has done its work, and OnDestroyThis takes off whatever is left.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Its caster leaps to the target, to where it was aimed, or after what he has thrown, and strikes around himself as he lands.
/// </summary>
public sealed class EffectJumpChop : EffectTrackBase
{
    private const float UsualSeconds = 0.3f;

    private Vector3 targetPos;
    private bool mJumpDelegate;

    /// <summary>He lands on a certain place, also when his target has left it.</summary>
    private bool isMarked;
    private float mSpeed, margin;

    /// <summary>What he has thrown, and leaps after.</summary>
    private SceneObject? axe;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        WaitFixedUpdate(destoryTime, End);
        attackerCs.JumpStartDelegate += JumpStart;
        attackerCs.JumpOverDelegate += JumpOver;
        attackerCs.HitActionDelegate += HitAction;
        // A goal straight ahead, kept only when the leap has neither a mark nor a target;
        // JumpStart then lets just HeroXukong go there.
        targetPos = attackerCs.Object.Position + Object.Forward * GetJoystickTargetPosZ(skillNode.max_fly);
    }

    /// <summary>Fast at first, and slower towards the end; never past it.</summary>
    public override void LogicUpdate()
    {
        if (!attackerCs.IsStanding())
        {
            End();
            return;
        }

        var caster = attackerCs;
        if (mJumpDelegate)
        {
            // A target that moves is followed in mid-leap, while a marked place stays fixed.
            if (mHitTargetCs != null && !isMarked)
                targetPos = mHitTargetCs.Object.Position;
            var way = (targetPos - caster.Object.Position) with { Y = 0 };
            // Each step covers a share of what is left, so he slows down. With 3 to go, no margin,
            // mSpeed 10 and steps of 0.02 s the share is 0.2: he moves 0.6, then 0.48 of the
            // remaining 2.4. The cap of 1 keeps a long step from passing the goal.
            var left = way.Length() - margin;
            if (left > 0)
                caster.pm?.FastMove(way / way.Length() * (left * MathF.Min(1, logicDeltaTime * mSpeed)), true);
        }

        Object.Position = caster.Object.Position;
    }

    public override void OnDestroyThis()
    {
        if (attackerCs == null)
            return;
        attackerCs.JumpStartDelegate -= JumpStart;
        attackerCs.JumpOverDelegate -= JumpOver;
        attackerCs.HitActionDelegate -= HitAction;
        // Still set only when the effect ends in mid-leap; after a landing JumpOver has already
        // set him down.
        if (mJumpDelegate)
            SetDown(attackerCs);
    }

    /// <summary>A leaping unit stops a body's height before its target.</summary>
    public override float GetTargetRadius(CharacterState target) =>
        target.GetComponent<NavigationAgent>() is { } agent ? agent.Height : target.cc.Alive()?.Radius ?? 0;

    private void JumpStart()
    {
        var caster = attackerCs!;
        caster.JumpStartDelegate -= JumpStart;
        if (caster.isDie)
            return;
        axe = caster.mCurMobalId == MobaObjectID.HeroFuwang ? caster.mEffectPos : null;
        // The && binds first: a thrown axe marks the place by itself, whereas ThrowBossWarn counts
        // only if the row has an alertedType and the vector isn't zero.
        isMarked = axe != null || mCurSkillNode!.alertedType != 0 && caster.ThrowBossWarn != Vector3.Zero;
        if (isMarked)
        {
            targetPos = axe.Alive()?.Position ?? caster.ThrowBossWarn;
            SetLooks(Object, caster, null);
        }
        else if (mHitTargetCs != null)
            (targetPos, margin) = (mHitTargetCs.Object.Position, GetTargetRadius(mHitTargetCs));
        else if (caster.mCurMobalId != MobaObjectID.HeroXukong)
            return;
        var way = (targetPos - caster.Object.Position) with { Y = 0 };
        // Standing on the goal leaves no direction to look in, so both keep their facing.
        if (way != Vector3.Zero)
        {
            Object.LookAt(Object.Position + way);
            caster.Object.LookAt(caster.Object.Position + way);
        }

        // The first entry of interval_time is the leap's length in seconds, or 0.3 if there is
        // none: 6 units in 0.3 s give 20.
        mSpeed = way.Length() / (mCurSkillNode!.interval_time is [var seconds, ..] ? seconds : UsualSeconds);
        mJumpDelegate = true;
    }

    private void JumpOver()
    {
        var caster = attackerCs!;
        caster.JumpOverDelegate -= JumpOver;
        mJumpDelegate = false;
        SetDown(caster);
        EffectPool.Instance.Despawn(axe, true);
    }

    private void HitAction(long skillId)
    {
        // Hits of other skills pass by and leave the handler in place for the right one.
        if (skillId != mCurSkillNode!.skill_id)
            return;
        attackerCs!.HitActionDelegate -= HitAction;
        mAllMonsters.Clear();
        GetCommonDamageRange(Object);
        Hit(mCurMonsters);
    }
}
