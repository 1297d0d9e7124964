/*
 * Init listens for the caster's hit and books the end. The first hit with this skill's id collects
 * the units in range, and GenerateBounce starts a bounce of generation 0 at each. Such a bounce
 * calls moreHitDelegate when its leaps are used up, which starts generation 1 around the unit hit
 * last. Those get no delegate, so there is no third wave.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// As the caster's blow arrives it sends a bounce to everybody around. Each of those, at its end, sends a second wave to whoever
/// stands near the unit that it hit last.
/// </summary>
public sealed class EffectMultiBounce : EffectTrackBase
{
    private bool isHitAction;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        WaitFixedUpdate(destoryTime, End);
        attackerCs.HitActionDelegate += HitDelegate;
    }

    public override void LogicUpdate()
    {
        // Until the blow has arrived only the caster's fall ends it here; a stopped caster counts
        // from then on.
        if (!attackerCs.IsStanding() || isHitAction && IsCasterStopped)
            End();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs != null)
            attackerCs.HitActionDelegate -= HitDelegate;
    }

    private void HitDelegate(long skillId)
    {
        if (skillId != mCurSkillNode!.skill_id)
            return;
        // Leaving the event at the first match keeps a skill with several hits from sending
        // several first waves.
        attackerCs!.HitActionDelegate -= HitDelegate;
        isHitAction = true;
        GetCommonDamageRange(pos!);
        GenerateBounce(mCurMonsters, 0);
    }

    private void GenerateBounce(List<CharacterState> units, int generation)
    {
        var row = mCurSkillNode!;
        foreach (var unit in units)
        {
            if (BattleUtil.AddEffectTo($"{mResourceRoot}skill{row.site}_Bounce", pos!, "", row, attackerCs) is not { } effect)
                return;
            effect.SetParent(EffectManager.EffectNip);
            var bounce = effect.AddComponent<EffectBounce>();
            // EffectBounce chooses its damage by this number: 0 takes characterData, 1 takes
            // onceCharacterData if there is one.
            bounce.count = generation;
            if (generation == 0)
                bounce.DestoryDelegate = moreHitDelegate;
            bounce.Init(row, unit.Object, attackerTrans, null);
            bounce.distance = row.aoe_wide;
        }
    }

    private void moreHitDelegate(EffectBounce eb, CharacterState target)
    {
        if (IsOver || attackerCs == null)
            return;
        var near = GetTargetByCondition(Fits, mCurSkillNode!.aoe_wide, target.Object, AoeType.CircleAoe);
        near.Remove(target);
        GenerateBounce(near, 1);
    }
}
