using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

// Circles that are shields: what they do to those around, and what happens when they go.
public sealed partial class EffectCircle
{
    private const long Umbrella = 301002504;
    private const int Dazed = 201;

    private static readonly HeroSlots Shields =
        [(HeroHuonv, 1), (HeroMeidusha, 3), (HeroSiwangqishi, 1), (HeroFuwang, 3), (HeroFuwang, 4)];
    private static readonly HeroSlots Chills = [(HeroBingnv, 3)];

    /// <summary>Who bleeds as long as they stand in it; none for other circles.</summary>
    private Presence? presence;

    private bool IsBell => IsBoss("boss_029", 2);

    private void Guard(CharacterState caster)
    {
        const float share = 0.1f;
        if (IsBell)
        {
            presence = new Presence(EnterTriggerTarget, StopBleeding);
            caster.MagicShields = caster.maxHp * share;
        }

        if (IsBell || Shields.Has(caster, mCurSkillNode!) || IsBoss("boss_003", 2) || IsBoss("boss_034", 2))
            caster.OnShieldOff += DestoryShieldOff;
        if (Chills.Has(caster, mCurSkillNode!))
            caster.OnBeAttack += AddSlowToAttacker;
    }

    private void EnterTriggerTarget(CharacterState unit)
    {
        const float seconds = 400;
        if (attackerCs == null || unit.isDie)
            return;
        var value = mCurSkillNode!.GetBuffBattleValue(0, attackerCs.CharData);
        SkillBuffManager.GetInst().AddBuffs(value, (long)SkillBuffType.Bleeding, seconds, unit, attackerCs, mCurSkillNode,
            1, true);
    }

    private static void StopBleeding(CharacterState unit)
    {
        var buffs = SkillBuffManager.GetInst();
        if (!unit.isDie && buffs.GetSkillBuffByCsAndBuffType(unit, (long)SkillBuffType.Bleeding) is { } bleeding)
            buffs.RemoveCalculateCurTargetProp(unit, bleeding);
    }

    /// <summary>Whoever strikes her gets cold hands.</summary>
    private static void AddSlowToAttacker(CharacterState cs)
    {
        const float value = 40, seconds = 2;
        if (cs.IsStanding())
            SkillBuffManager.GetInst().AddBuffs(value, (long)SkillBuffType.Slow, seconds, cs, null, null, 1, true);
    }

    /// <summary>A shield whose time is over bursts over the foes around; one that was broken doesn't.</summary>
    private void DestoryShieldOff(CharacterState cs)
    {
        if (!attackerCs.IsStanding())
            return;
        attackerCs.OnShieldOff -= DestoryShieldOff;
        if (attackerCs.MagicShields != 0)
        {
            if (attackerCs.IsMainHero)
                Bomb(pos!);
            GetCommonDamageRange(pos!.Position);
            mCurMonsters.RemoveAll(unit => unit.groupIndex == attackerCs.groupIndex);
            Hit(mCurMonsters);
        }
        else
        {
            Break(attackerCs);
            Bomb(pos!, "hit1");
        }

        End();
    }

    private void Break(CharacterState caster)
    {
        if (mCurSkillNode!.skill_id == Umbrella)
            CloseUmbrella(caster);
        else if (IsBell)
            Daze(caster);
    }

    /// <summary>It needn't close by itself any more; its button waits from now on.</summary>
    private void CloseUmbrella(CharacterState caster)
    {
        caster.CancelCalls(caster.SetSiwangqishiSkill102);
        if (!caster.IsMainHero || FightTouch._instance.Alive()?.GetSkillBtn(mCurSkillNode!.site) is not { } button)
            return;
        button.SetCd(mCurSkillNode!.cooling);
        button.StartCd();
    }

    /// <summary>The bell is cracked: the boss can be hurt for a while, and nobody bleeds any more.</summary>
    private void Daze(CharacterState boss)
    {
        const float stun = 5, wound = 0.2f;
        var buffs = SkillBuffManager.GetInst();
        if (boss.pm is { } motion)
        {
            motion.canMove = true;
            motion.SetSkillAnimator(Dazed);
            if (motion.ani != null)
                motion.ani.ResetTrigger("Skill1");
        }

        buffs.AddBuffs(0, (long)SkillBuffType.Dizzy, stun, boss, null, null, 1, true);
        buffs.AddBuffs(0, (long)SkillBuffType.WoundDeeper, wound, boss, null, null, 1, true);
        presence!.End();
        Bomb(pos!, "2");
    }
}
