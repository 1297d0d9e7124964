using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Leaps from unit to unit at random, also back to those whom it has hit before.</summary>
public sealed class EffectBounce : ChainedEffect
{
    /// <summary>Told when it has leapt as often as it may: itself, and whom it hit last.</summary>
    [NotContent] public Action<EffectBounce, CharacterState>? DestoryDelegate;

    /// <summary>0 for the first wave; those that follow it hit as hard as their caster's second worth.</summary>
    public int count;

    public override void LogicUpdate() => Chase();

    public override void Hit(List<CharacterState> monsters)
    {
        var worth = count == 0 ? characterData! : onceCharacterData ?? characterData!;
        for (var i = 0; i < monsters.Count; i++)
            HitOne(monsters[i], worth);
    }

    protected override bool CheckNearbyHitCondition(CharacterState cs) =>
        cs != mHitTargetCs && !cs.isDie && CheckHitCondition_NotNeedCsTar(cs);

    protected override void HitAction()
    {
        if (mBounceCount < mBounceAmount)
        {
            var near = FindNearby();
            if (near.Count == 0)
                End();
            else
                FlyOnTo(near[Chance.Range(0, near.Count)]);
            return;
        }

        var last = mHitTargetCs!;
        DestoryDelegate?.Invoke(this, last);
        End();
    }

    protected override void LoseTarget() => End();
}
