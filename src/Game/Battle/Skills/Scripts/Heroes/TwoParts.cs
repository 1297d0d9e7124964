/*
 * Handles skills whose first cast leaves something open: a flag, a timer, a delayed call or a
 * lasting effect. A later cast, the timer or the hero's death closes it, and whichever comes first
 * must cancel the others, or the end would happen twice. Delayed calls on the character go through
 * CallLater and CancelCalls, those of the script through After and RemoveCD.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Heroes with a skill that has a second part, or an end that matters.

/// <summary>After Hedda's second skill her next blow is its second part.</summary>
public sealed class DifaAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack2(SkillNode skillNode)
    {
        // The state is set only once the cast is accepted, so a refused one doesn't change her
        // next blow.
        if (Skill(skillNode))
            thisCs.pm!.SetDifaSkill2State();
    }
}

/// <summary>Augustin's umbrella: the second part closes it, by the player's hand or by itself.</summary>
public sealed class SiwangqishiAttack(CharacterState cs) : HeroAttack(cs)
{
    private const long Opens = 301002504, Closes = 3010025041;

    protected override void MagicNaturalAttack1(SkillNode skillNode)
    {
        if (!CastAtOnce(skillNode, skillNode.skill_id == Closes ? "skill102" : "skill1"))
            return;
        // Either part cancels the closing that may still be waiting, so an umbrella closed by hand
        // isn't closed again by itself.
        thisCs.CancelCalls(thisCs.SetSiwangqishiSkill102);
        if (skillNode.skill_id == Closes)
        {
            // The shield is emptied before the listeners are told that it is off.
            thisCs.MagicShields = 0;
            thisCs.OnShieldOff?.Invoke(thisCs);
        }
        else if (skillNode.skill_id == Opens && GameLibrary.skillNodeList?.GetValueOrDefault(Closes) is { } closing)
        {
            // The waiting time is the cooling of the closing skill's row. Without that row the
            // umbrella doesn't close by itself.
            thisCs.CallLater(thisCs.SetSiwangqishiSkill102, closing.cooling);
        }
    }
}

/// <summary>Nettie's kettle: the longer it sings, the harder it bursts.</summary>
public sealed class YingmoAttack(CharacterState cs) : HeroAttack(cs)
{
    private const string Sings = "skill4", Bursts = "skill402";

    /// <summary>When it began to sing.</summary>
    private float? began;

    protected override void MagicAnimatorAttack4(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row)
            return;
        if (key == Bursts)
        {
            // The burst has come, so the call that would force it at the deadline is dropped.
            thisCs.CancelCalls(thisCs.SetYMS4State);
            // Set before Release, so the burst goes out with it. Singing from 12 to 15.5 gives
            // 3.5; a burst without a song before it gives 0.
            thisCs.chargeTime = Time.Seconds - (began ?? Time.Seconds);
            began = null;
            EffectPool.Instance.Despawn(thisCs.mEffectPos, true);
        }

        Release(key, PointOf(row));
        // Must follow Release, because Sing takes the effect from the emission as the one just
        // released.
        if (key == Sings)
            Sing();
    }

    private void Sing()
    {
        began = Time.Seconds;
        // The longest song is the cooling of the burst's row; without that row no deadline is set.
        if (EffectEmission.GetSkillNodeByKey(Bursts, thisCs) is { } end)
            thisCs.CallLater(thisCs.SetYMS4State, end.cooling);
        if (thisCs.emission.Alive()?.et is not { } song || song == null)
            return;
        thisCs.mEffectPos = song.Object;
        // Forgets the effect once it is despawned, by the burst or otherwise, so that a later
        // burst doesn't despawn it again.
        song.OnEffectDespawn += () => thisCs.mEffectPos = null;
    }
}

/// <summary>Yolande's orbs are sent away before new ones come; her fourth skill is a rebirth.</summary>
public sealed class FengHuangAttack(CharacterState cs) : HeroAttack(cs)
{
    /// <summary>She is herself again so long before the skill's effect ends.</summary>
    private const float Ahead = 2;

    /// <summary>
    /// Not null while a rebirth is under way, which also means that Hold(1) and the OnDead hook are
    /// in force.
    /// </summary>
    private CDTimer.CD? DeadCd;

    protected override void MagicNaturalAttack2(SkillNode skillNode)
    {
        if (!Skill(skillNode))
            return;
        // Goes through a copy, so a despawn that takes its orb out of AroundEff can't upset the
        // loop.
        foreach (var orb in thisCs.AroundEff.ToArray())
            EffectPool.Instance.Despawn(orb, true);
        thisCs.AroundEff.Clear();
    }

    protected override void MagicNaturalAttack4(SkillNode skillNode)
    {
        // Skill is tried first, so a cast during a rebirth still goes off, but it adds no second
        // hold, hook or timer.
        if (!Skill(skillNode) || DeadCd is not null)
            return;
        Hold(1);
        thisCs.OnDead += DeadCdEvent;
        // An effect of 5 seconds restores her after 3; one shorter than Ahead gives 0, not a
        // negative time.
        DeadCd = After(MathF.Max(0, skillNode.efficiency_time - Ahead), () =>
        {
            Release();
            thisCs.SetCurrentHp(thisCs.maxHp);
            // The effect has some time left, so it is moved from its parent to EffectNip.
            if (thisCs.emission.Alive()?.et is { } effect && effect != null)
                effect.Object.SetParent(EffectManager.EffectNip);
        });
    }

    /// <summary>Who dies in the fire doesn't rise from it.</summary>
    private void DeadCdEvent(CharacterState cs)
    {
        // Removes the timer so that she isn't healed after her death; Release then undoes the
        // rest.
        CDTimer.GetInstance().RemoveCD(DeadCd);
        Release();
    }

    private void Release()
    {
        // Runs once for each rebirth, from the timer or from her death, and so takes back exactly
        // the one hold that was added.
        DeadCd = null;
        thisCs.OnDead -= DeadCdEvent;
        Hold(-1);
    }

    private void Hold(int by)
    {
        if (thisCs.pm is not { } motion)
            return;
        // These are counters, not flags: adding and taking away one leaves the holds of others
        // untouched.
        motion.canSkillSwitch += by;
        motion.canAttackSwitch += by;
    }
}

/// <summary>Honora throws her hat, and may follow it.</summary>
public sealed class ShengtangAttack(CharacterState cs) : HeroAttack(cs)
{
    /// <summary>
    /// True from the throw until she follows or the time is up; it decides what the next cast of
    /// the skill means.
    /// </summary>
    private bool isskill3;
    private CDTimer.CD? cd;

    protected override void MagicNaturalAttack1(SkillNode skillNode) => CastAtOnce(skillNode);

    protected override void MagicNaturalAttack2(SkillNode skillNode)
    {
        if (Skill(skillNode) && thisCs.Object.Find("Bip001 Prop1") is { } weapon)
            Show("skill2_Bip001 R Hand", weapon, skillNode.efficiency_time);
    }

    protected override void MagicNaturalAttack3(SkillNode skillNode)
    {
        if (isskill3)
            Follow(skillNode);
        else if (Skill(skillNode))
        {
            isskill3 = true;
            cd = After(skillNode.efficiency_time, Close);
        }
    }

    protected override void MagicNaturalAttack4(SkillNode skillNode)
    {
        if (Skill(skillNode))
            Give(thisCs, skillNode, 1, skillNode.GetBuffBattleValue(1, thisCs.CharData!));
    }

    /// <summary>She is where her hat is.</summary>
    private void Follow(SkillNode skillNode)
    {
        // If the cast is refused the window stays open and its timer runs on, so she may try
        // again.
        if (!BeginCast(skillNode))
            return;
        thisCs.pm!.SetSkillAnimator(302);
        // Without a hat to go to she stays where she is, but the window is closed all the same.
        if (thisCs.emission.Alive()?.et_record.Alive()?.Object is { } hat && hat.Find("1") is { } place)
        {
            ShowHere("skill3_1", skillNode.efficiency_time);
            // Only the level part of the way counts: a difference of (3, 1.2, 4) moves her by (3,
            // 0, 4).
            thisCs.pm.FastMove((place.Position - thisCs.Object.Position) with { Y = 0 }, true);
            EffectPool.Instance.Despawn(hat, true);
            ShowHere("skill3_2", skillNode.efficiency_time);
        }

        // Otherwise Close would still come, and could end the window of a later throw.
        CDTimer.GetInstance().RemoveCD(cd);
        isskill3 = false;
        thisCs.pm.PlaySkillMusic(skillNode.spell_motion);
    }

    private void Close()
    {
        isskill3 = false;
        // Reached when she didn't follow in time. Only the main hero has a skill button on the
        // screen to be reset.
        if (thisCs.IsMainHero && FightTouch._instance.Alive() is { } controls)
            controls.InitSkillBtnState(controls.GetSkillBtn(3), 3, 0, false, 0, false);
    }

    /// <summary>
    /// Shown at her first to get its place, then put under EffectNip so that it doesn't move along
    /// with her.
    /// </summary>
    private void ShowHere(string effect, float seconds) =>
        Show(effect, thisCs.Object, seconds)?.SetParent(EffectManager.EffectNip);
}
