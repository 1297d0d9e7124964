using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A missile that goes on from each unit that it hits to another one. What is no missile, such as lightning, is shown between the
/// two at the moment in which it hits.
/// </summary>
public abstract class ChainedEffect : EffectTrackBase
{
    private const float Contact = 0.1f, BeamSeconds = 1.5f;

    private bool isBeam;
    private CharacterState? last;

    /// <summary>How many units it may hit, and how many it has hit.</summary>
    protected int mBounceAmount { get; private set; } = 1;

    protected int mBounceCount { get; set; }

    /// <summary>There is somebody to fly to.</summary>
    protected bool HasTarget => mHitTargetCs.IsStanding() && hit != null;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver)
            return;
        (mBounceAmount, last) = (skillNode.target_ceiling, attackerCs);
        if (GetComponent<EffectPlayer>() is not { Effect.IsCarried: false } looks)
            return;
        isBeam = true;
        looks.Clear();
    }

    /// <summary>Only the unit that it flies to is hit.</summary>
    public override bool CheckHitCondition(CharacterState cs) =>
        mHitTargetCs != null && cs == mHitTargetCs && base.CheckHitCondition(cs);

    /// <summary>Whom it may go on to.</summary>
    protected abstract bool CheckNearbyHitCondition(CharacterState cs);

    /// <summary>The target was hit: what comes next.</summary>
    protected abstract void HitAction();

    /// <summary>The target is gone, or can't be hit now.</summary>
    protected abstract void LoseTarget();

    /// <summary>Flies a step, and hits when it touches the target.</summary>
    protected void Chase(bool isFlying = true)
    {
        if (!HasTarget)
        {
            LoseTarget();
            return;
        }

        var left = isFlying ? FlyTo(hit!) : Vector3.Distance(Object.Position, hit!.Position);
        var struck = GetTargetByCondition(Fits, Contact, Object, AoeType.CircleAoe);
        if (struck.Count > 0)
            Strike();
        else if (left <= 0)
            LoseTarget();
    }

    /// <summary>Hits the target wherever the missile is.</summary>
    protected void HitTarget()
    {
        mCurMonsters.Clear();
        mCurMonsters.Add(mHitTargetCs!);
        if (isBeam)
            ShowBeam(last, mHitTargetCs!, BeamSeconds);
        Hit(mCurMonsters);
        last = mHitTargetCs;
    }

    protected void FlyOnTo(CharacterState next) => (mHitTargetCs, hit) = (next, next.mHitPoint.Alive() ?? next.Object);

    /// <summary>Everybody within reach whom it may go on to. The next search fills the list anew.</summary>
    protected List<CharacterState> FindNearby() =>
        GetTargetByCondition(CheckNearbyHitCondition, distance, Object, AoeType.CircleAoe);

    /// <summary>Who of them is the nearest; none if there is nobody.</summary>
    protected CharacterState? FindNearest() =>
        FindNearby().MinBy(unit => Vector3.DistanceSquared(Object.Position, unit.Object.Position));

    protected bool IsNewFoe(CharacterState cs) => cs != attackerCs && !cs.isDie && !mAllMonsters.Contains(cs)
        && GameLibrary.IsInvisiblityCanSetTarget(attackerCs!, cs) && base.CheckHitCondition(cs);

    private void Strike()
    {
        mAllMonsters.Add(mHitTargetCs!);
        HitTarget();
        mBounceCount++;
        if (!IsOver)
            HitAction();
    }
}
