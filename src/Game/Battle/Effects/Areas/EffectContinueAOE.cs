/*
 * Gives a zone's states to units within its radius and takes them back. LogicUpdate looks for
 * those units each tick and hands them to presence, whose two callbacks add the states and remove
 * them; OnDestroyThis ends presence. For the slots in Burns, a timer begun in Init also hurts
 * those inside at its own beat.
 */
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>A zone on the ground. Its states last as long as one stands in it.</summary>
public sealed class EffectContinueAOE : EffectAOECenter
{
    private const float FirstBurn = 1, NextBurn = 1.3f;

    private static readonly HeroSlots Burns = [(HeroYinci, 3)];

    private readonly Presence presence;

    public EffectContinueAOE() => presence = new Presence(EnterTriggerTarget, DestoryRemoveBuff);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (!IsOver && Burns.Has(attackerCs, skillNode))
            WaitFixedUpdate(FirstBurn, SetYinCiSkill3Damage);
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (!IsOver)
            presence.Update(GetTargetByCondition(CheckHitCondition_NotNeedCsTar, mCurSkillNode!.aoe_long, pos!,
                AoeType.CircleAoe));
    }

    public override void OnDestroyThis()
    {
        base.OnDestroyThis();
        presence.End();
    }

    /// <summary>
    /// A single-target row strikes just its hit target, and nobody without one; the search in
    /// LogicUpdate goes on either way.
    /// </summary>
    protected override void Play()
    {
        SetPosition();
        if (!mCurSkillNode!.isSingle)
            base.Play();
        else if (mHitTargetCs != null)
            Hit([mHitTargetCs]);
    }

    /// <summary>Monsters lose whatever they carried when they step in.</summary>
    private void EnterTriggerTarget(CharacterState unit)
    {
        if (attackerCs == null)
            return;
        if (unit.state == Modestatus.Monster)
        {
            // Loops over a copy, because Remove may change the list.
            foreach (var buff in SkillBuffManager.GetInst().GetSkillBuffListByCs(unit).ToArray())
                buff.Remove(unit);
        }

        // Worked out anew at each entry from the caster's values; SetYinCiSkill3Damage reads the
        // same characterData.
        GameLibrary.SetSkillDamageCharaData(ref characterData, mCurSkillNode!, attackerCs);
        unit.AddBuffManager(mCurSkillNode!, attackerCs, characterData!);
    }

    private void DestoryRemoveBuff(CharacterState unit)
    {
        // States are matched by id against the row; a row without add_state takes nothing away.
        var given = mCurSkillNode!.add_state ?? [];
        foreach (var buff in SkillBuffManager.GetInst().GetSkillBuffListByCs(unit).FindAll(buff => given.Contains(buff.id)))
            buff.Remove(unit);
    }

    private void SetYinCiSkill3Damage()
    {
        // A copy again, since damage may change who is inside.
        foreach (var unit in presence.Inside.ToArray())
        {
            if (unit.IsStanding())
                unit.Hp((int)characterData!.skill_Damage, HUDType.DamagePlayer, true, null, false);
        }

        // Rearms itself even when nobody was inside, so burns fall at 1, 2.3, 3.6 seconds and so
        // on.
        WaitFixedUpdate(NextBurn, SetYinCiSkill3Damage);
    }
}
