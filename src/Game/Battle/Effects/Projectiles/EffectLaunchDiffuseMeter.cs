/*
 * Goes through three states told by two flags: in hand while both are false, then flying, then
 * open as a cross. The caster's hit starts the flight, and coming near the goal opens the cross.
 * Each change sets mDeltaTime back to zero, so each state has the whole destoryTime for itself,
 * and running out of it in any state ends the effect.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Leaves the caster's hand with the movement's hit, flies to where the target stood, and opens there into a cross.
/// </summary>
public sealed class EffectLaunchDiffuseMeter : EffectTrackBase
{
    private const float Arrives = 0.1f;

    private bool mStartLaunch, mStartDiffuse;
    private float mDeltaTime, mLong, mWide;
    private SceneObject? mDiffusePrefab;
    private Vector3 mTargetPos;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        (mLong, mWide) = (skillNode.aoe_long, skillNode.aoe_wide);
        // Fixed at the cast, so a target that walks away doesn't bend the flight. Without a target
        // it is a point dist ahead.
        mTargetPos = targetTrans != null ? targetTrans.Position : Object.Position + Object.Forward * skillNode.dist;
        attackerCs.HitActionDelegate += LaunchPoint;
    }

    public override void LogicUpdate()
    {
        var isInHand = !mStartLaunch && !mStartDiffuse;
        mDeltaTime += logicDeltaTime;
        // Only in hand does it depend on its caster; once launched it goes on though he falls or
        // loses control.
        if (mDeltaTime >= destoryTime
            || isInHand && (!attackerCs.IsStanding() || !GameLibrary.CanControlSwitch(attackerCs.pm)))
            End();
        else if (mStartLaunch)
            Fly();
        else if (mStartDiffuse)
            StrikeCross();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs != null)
            attackerCs.HitActionDelegate -= LaunchPoint;
        EffectPool.Instance.Despawn(mDiffusePrefab, true);
    }

    private void LaunchPoint(long skillId)
    {
        if (attackerCs == null || skillId != mCurSkillNode!.skill_id)
            return;
        attackerCs.HitActionDelegate -= LaunchPoint;
        (mStartLaunch, mDeltaTime) = (true, 0);
    }

    private void Fly()
    {
        var left = FlyTo(mTargetPos);
        FindNew(Object, new Vector3(mWide / 2));
        Hit(mCurMonsters);
        // The hit may already have ended the effect, and then no cross may open.
        if (!IsOver && left < Arrives)
            AddMeterDiffuse();
    }

    /// <summary>Two boxes that cross where it has landed. Who was struck on its way isn't struck again.</summary>
    private void StrikeCross()
    {
        // The same bar twice, with its long side along Z and then along X: a length of 6 and a
        // width of 2 give halves of (1, 1, 3) and (3, 1, 1). It runs at each step, so whoever
        // walks in later is struck too.
        FindNew(Object, new Vector3(mWide, mWide, mLong) / 2);
        Hit(mCurMonsters);
        FindNew(Object, new Vector3(mLong, mWide, mWide) / 2);
        Hit(mCurMonsters);
    }

    private void AddMeterDiffuse()
    {
        (mStartLaunch, mStartDiffuse, mDeltaTime) = (false, true, 0);
        // Only the turn about the vertical axis is taken over, so the cross lies level and in line
        // with the caster, or with its own flight if he is gone.
        Object.Angles = new Vector3(0, attackerCs.Alive()?.Object.Angles.Y ?? Object.Angles.Y, 0);
        mDiffusePrefab = BattleUtil.AddEffectTo($"{mResourceRoot}skill{mCurSkillNode!.site}_1", Object, "", null, null);
        if (mDiffusePrefab == null)
            return;
        mDiffusePrefab.SetParent(EffectManager.EffectNip);
        SetLooks(mDiffusePrefab, attackerCs, null);
        mDiffusePrefab.Active = true;
    }
}
