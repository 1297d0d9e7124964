/*
 * Strikes around its caster in two steps, searching the circle anew for each. Init shows one look
 * at the caster and a "_hit" look at each unit found, then schedules the blow after effect_time
 * and the end shortly after efficiency_time. The looks are kept in a list because OnDestroyThis
 * has to give them back to the pool.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A trap that springs: everybody around the caster is marked, and a moment later whoever is there then is struck.
/// </summary>
public sealed class EffectMultiTrap : EffectTrackBase
{
    private const float Rest = 0.1f;

    private readonly List<SceneObject> looks = [];

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        // The target is dropped on purpose: the circle lies around the caster, whomever he aimed
        // at.
        base.Init(skillNode, null, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        pos = thisTrans;
        Show("", attackerCs);
        foreach (var unit in GetDamageRange())
            Show("_hit", unit);
        WaitFixedUpdate(skillNode.effect_time, HitDamage);
        WaitFixedUpdate(skillNode.efficiency_time + Rest, End);
    }

    public override void OnDestroyThis()
    {
        foreach (var look in looks)
            EffectPool.Instance.Despawn(look, true);
        looks.Clear();
    }

    private List<CharacterState> GetDamageRange() => GetTargetByCondition(Fits, distance, attackerTrans!, AoeType.CircleAoe);

    private void HitDamage()
    {
        if (attackerCs == null || attackerTrans == null)
            return;
        // A marked unit that has left is spared, and a newcomer is struck unmarked. The array
        // keeps the loop independent of the list while HitBy runs.
        foreach (var unit in GetDamageRange().ToArray())
            unit.HitBy(mCurSkillNode!, attackerCs, characterData!, false, false);
    }

    private void Show(string part, CharacterState at)
    {
        if (EffectPool.Instance.Spawn(mResourceRoot + mCurSkillNode!.spell_motion + part, at.Object.Position, at.Object.Rotation)
            is not { } look)
            return;
        SetLooks(look, attackerCs, at.Object);
        looks.Add(look);
    }
}
