using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Connects units, each with the nearest that isn't connected yet. The last one is hit as soon as it is chosen.
/// </summary>
public sealed class EffectTargetConnect : ChainedEffect
{
    /// <summary>After the first unit only close ones are found.</summary>
    private const float NextReach = 1;

    private float mDeltaTime;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (!IsOver)
            WaitFixedUpdate(efficiency_time, End);
    }

    public override void LogicUpdate()
    {
        mDeltaTime += logicDeltaTime;
        if (!attackerCs.IsStanding())
        {
            End();
            return;
        }

        Chase(mDeltaTime < destoryTime);
        if (IsOver || mBounceCount < mBounceAmount - 1)
            return;
        if (HasTarget && !mAllMonsters.Contains(mHitTargetCs!))
            HitTarget();
        End();
    }

    /// <summary>Nobody is hit twice.</summary>
    public override bool CheckHitCondition(CharacterState cs) => !mAllMonsters.Contains(cs) && base.CheckHitCondition(cs);

    protected override bool CheckNearbyHitCondition(CharacterState cs) => IsNewFoe(cs);

    protected override void HitAction() => LoseTarget();

    protected override void LoseTarget()
    {
        if (FindNearest() is not { } next)
            return;
        FlyOnTo(next);
        distance = NextReach;
    }
}
