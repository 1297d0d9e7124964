using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Grows from its caster to the target, which it hits on arrival, and from there to the nearest unit that it hasn't linked yet.
/// </summary>
public sealed class EffectLink : EffectTrackBase
{
    private int mBounceAmount;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver)
            return;
        mBounceAmount = skillNode.target_ceiling;
        if (mHitTargetCs == null)
            End();
        else
            Grow(mHitTargetCs);
    }

    /// <summary>The way takes as long to any target, however far away. The last link stays for its whole life.</summary>
    private void Grow(CharacterState target)
    {
        mAllMonsters.Add(target);
        var speed = mCurSkillNode!.flight_speed;
        WaitFixedUpdate(speed > 0 ? 1 / speed : 0, () => Reach(target));
        CancelCalls(End);
        CallLater(End, destoryTime);
    }

    private void Reach(CharacterState target)
    {
        if (target == null || attackerCs == null)
            return;
        HitOne(target, characterData!);
        if (IsOver || mAllMonsters.Count >= mBounceAmount)
            return;
        var from = target.Object.Position;
        if (GetTargetByCondition(CheckNearbyHitCondition, distance, target.Object, AoeType.CircleAoe)
            .MinBy(unit => Vector3.DistanceSquared(from, unit.Object.Position)) is not { } next)
            return;
        ShowBeam(target, next, destoryTime);
        Grow(next);
    }

    private bool CheckNearbyHitCondition(CharacterState cs) => cs != attackerCs && !cs.isDie && !mAllMonsters.Contains(cs)
        && GameLibrary.IsInvisiblityCanSetTarget(attackerCs!, cs) && CheckHitCondition(cs);
}
