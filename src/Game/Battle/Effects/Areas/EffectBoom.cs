/*
 * Holds the caster still and invincible from Init on, with two timers: one strikes those around at
 * the fuse, the other ends the effect, and OnDestroyThis gives the caster back.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The caster stands still, can't be hurt, and bursts.</summary>
public sealed class EffectBoom : EffectTrackBase
{
    private bool holdsCaster, wasInvincible;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        (holdsCaster, wasInvincible, attackerCs.Invincible) = (true, attackerCs.Invincible, true);
        attackerCs.pm!.canMoveSwitch++;
        // Without beats in the row the fuse is the whole efficiency_time.
        var fuse = skillNode.interval_time is [var first, ..] ? first : skillNode.efficiency_time;
        WaitFixedUpdate(fuse, Burst);
        WaitFixedUpdate(skillNode.efficiency_time, End);
    }

    public override void OnDestroyThis()
    {
        // Init may have left before it took hold; then the counter mustn't be lowered, nor
        // wasInvincible written back.
        if (!holdsCaster || attackerCs == null)
            return;
        holdsCaster = false;
        attackerCs.Invincible = wasInvincible;
        attackerCs.pm!.canMoveSwitch--;
    }

    private void Burst()
    {
        GetCommonDamageRange(pos!);
        Hit(mCurMonsters);
    }
}
