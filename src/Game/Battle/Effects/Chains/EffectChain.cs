/*
 * Init books one HitTarget for each entry of interval_time and one End, while LogicUpdate keeps
 * the effect on its caster and ends it early once either unit no longer stands or they are more
 * than mMaxDis apart.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A tether: it strikes its target at the beats of its row, until one of the two falls or they part too far.</summary>
public sealed class EffectChain : EffectTrackBase
{
    private float mMaxDis;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver)
            return;
        mMaxDis = skillNode.max_fly + GameLibrary.GetExtendDis(mHitTargetCs);
        var beats = skillNode.interval_time ?? [];
        foreach (var beat in beats)
            WaitFixedUpdate(beat, HitTarget);
        // The last entry is taken as the latest beat. The end comes one fixed step after it, so
        // that this beat still strikes; without beats destoryTime decides.
        WaitFixedUpdate(beats.Length > 0 ? beats[^1] + Time.FixedDelta : destoryTime, End);
    }

    public override void LogicUpdate()
    {
        if (!attackerCs.IsStanding() || !mHitTargetCs.IsStanding()
            || Vector3.Distance(attackerCs.Object.Position, hit!.Position) > mMaxDis)
            End();
        else
            Object.Position = attackerCs.Object.Position;
    }

    private void HitTarget()
    {
        if (attackerCs == null || mHitTargetCs == null || mHitTargetCs.state == Modestatus.Tower)
            return;
        mCurMonsters.Clear();
        mCurMonsters.AddRange([attackerCs, mHitTargetCs]);
        Hit(mCurMonsters);
    }
}
