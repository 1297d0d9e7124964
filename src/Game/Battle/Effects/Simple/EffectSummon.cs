/*
 * Schedules its end after efficiency_time, then passes the row to AddBuffManager with the caster
 * in the target's place too; without a caster, Init does neither.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives its caster what the row adds, whomever that names.</summary>
public sealed class EffectSummon : EffectTrackBase
{
    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        WaitFixedUpdate(skillNode.efficiency_time, End);
        attackerCs.AddBuffManager(skillNode, attackerCs, characterData!);
    }
}
