/*
 * Each step of LogicUpdate carries the caster forward until mEndTime and strikes the units around
 * him, with mAllMonsters remembering who was struck. He then stays where he is until destoryTime.
 * His fall ends it early, and so does losing control if the row has an effect_time.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The caster dives, and comes up further on. Whoever stands above him on his way is struck once.</summary>
public sealed class EffectBurrow : EffectTrackBase
{
    private float mDeltaTime, mEndTime;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        ShowAtCaster();
        pos = attackerTrans;
        // A max_fly of 6 at speed 12 gives 0.5 seconds. Speed 0 gives no way at all, and no
        // division by zero.
        mEndTime = skillNode.flight_speed > 0 ? skillNode.max_fly / skillNode.flight_speed : 0;
    }

    public override void LogicUpdate()
    {
        var row = mCurSkillNode!;
        if (!attackerCs.IsStanding() || row.effect_time != 0 && !GameLibrary.CanControlSwitch(attackerCs.pm))
        {
            if (attackerCs != null)
                AudioController.Instance.StopEffectSound(attackerCs);
            End();
            return;
        }

        // The last step is cut to the time left, so he doesn't overshoot: at 0.48 of 0.5 seconds
        // only 0.02 is moved. Later values are zero or negative and lead to the other branch.
        var seconds = MathF.Min(logicDeltaTime, mEndTime - mDeltaTime);
        mDeltaTime += logicDeltaTime;
        if (seconds > 0)
        {
            attackerCs.pm?.FastMove(GroundView.Flat(Object.Forward) * (seconds * row.flight_speed), true);
            HandleDamage();
        }
        else
        {
            DetectionNavMesh();
        }

        if (mDeltaTime >= destoryTime)
            End();
    }

    public override void OnDestroyThis() => DetectionNavMesh();

    private void HandleDamage()
    {
        mCurMonsters.Clear();
        foreach (var unit in GetTargetByCondition(Fits, distance, pos!, aoeType))
        {
            if (mAllMonsters.Contains(unit))
                continue;
            mAllMonsters.Add(unit);
            mCurMonsters.Add(unit);
        }

        Hit(mCurMonsters);
    }
}
