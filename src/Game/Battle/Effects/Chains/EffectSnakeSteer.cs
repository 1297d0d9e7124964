using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Goes from unit to unit, each time to the nearest that it hasn't hit, and then back to its caster, if that is its way.
/// </summary>
public sealed class EffectSnakeSteer : ChainedEffect
{
    private const float Near = 0.1f;

    /// <summary>What these cast doesn't come back.</summary>
    private static readonly MobaObjectID[] KeepsAway =
        [MobaObjectID.HeroWuyao, MobaObjectID.HeroShengTangCiKe, MobaObjectID.HeroZhouSi, MobaObjectID.HeroShushi];

    private static readonly HeroSlots Ties = [(MobaObjectID.HeroShushi, 1)];

    private bool mBackAttacker;
    private CharacterState? lastEnemy;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (!IsOver && attackerCs.Alive() is { mCurMobalId: MobaObjectID.HeroWuyao })
            Object.Translate(new System.Numerics.Vector3(0, 0.5f, 0.7f));
    }

    public override void LogicUpdate()
    {
        if (mBackAttacker)
            FlyBack();
        else
            Chase();
    }

    /// <summary>Back at its caster it brings its first state once for each unit that it has hit.</summary>
    public override void Hit(List<CharacterState> monsters)
    {
        if (mBackAttacker && characterData is { buff_Damage: { Length: > 1 } states })
            states[0] *= mBounceCount;
        base.Hit(monsters);
    }

    protected override bool CheckNearbyHitCondition(CharacterState cs) => IsNewFoe(cs);

    protected override void HitAction()
    {
        if (Ties.Has(attackerCs, mCurSkillNode!))
            Tie(mHitTargetCs!);
        lastEnemy = mHitTargetCs;
        LoseTarget();
    }

    protected override void LoseTarget()
    {
        if (mBounceCount < mBounceAmount && FindNearest() is { } next)
            FlyOnTo(next);
        else
            SetTargetToAttacker();
    }

    private void SetTargetToAttacker()
    {
        if (!attackerCs.IsStanding() || KeepsAway.Contains(attackerCs.mCurMobalId))
        {
            End();
            return;
        }

        FlyOnTo(attackerCs);
        mBackAttacker = true;
    }

    private void FlyBack()
    {
        if (!HasTarget)
        {
            End();
            return;
        }

        if (FlyTo(hit!) > Near)
            return;
        HitTarget();
        if (attackerCs.Alive()?.emission.Alive() is { } emission)
            emission.PlaySpellEffectByUrl($"{mResourceRoot}skill{mCurSkillNode!.site}_1");
        End();
    }

    /// <summary>A thread runs from the unit hit before to this one, and holds for a while.</summary>
    private void Tie(CharacterState unit)
    {
        var seconds = mCurSkillNode!.efficiency_time;
        ShowBeam(lastEnemy.Alive() ?? attackerCs, unit, seconds, "_1");
        ShowBeam(lastEnemy.Alive() ?? attackerCs, unit, seconds, "_2");
    }
}
