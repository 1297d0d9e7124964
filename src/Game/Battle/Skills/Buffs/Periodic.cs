using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// Buffs that take or give health, at once or bit by bit.
internal static partial class BuffClasses
{
    private static (Maker, SkillBuffType[])[] Periodic =>
    [
        (static (v, id, t) => new BF_Bleeding(v, id, t), [Bleeding, Burning, LanpangBurning, FengHuangBurning]),
        (static (v, id, t) => new BF_Poison(v, id, t), [Poison, Poison_Center]),
        (static (v, id, t) => new BF_Curse(v, id, t), [Curse]),
        (static (v, id, t) => new BF_LoseBlood(v, id, t), [LoseBlood]),
        (static (v, id, t) => new BF_Cure(v, id, t), [Cure]),
        (static (v, id, t) => new BF_Restore(v, id, t), [Restore, EvilRestore, ChongwuCure]),
        (static (v, id, t) => new BF_ChongwuKeepHealth(v, id, t), [ChongwuKeepHealth]),
    ];
}

/// <summary>Does something each full second that it lasts; when it is renewed, that goes on.</summary>
public abstract class TickingBuff(float baseVal, long buffId, float existtime) : SkillBuff(baseVal, buffId, existtime)
{
    private CDTimer.CD? ticks;

    /// <summary>Only the server's units are told who did it.</summary>
    protected CharacterState? Source => attacker.Alive() is { isNetworking: true } ? attacker : null;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        StartTicks(existTime);
    }

    /// <summary>The second that has begun counts: whoever is set on fire anew again and again burns all the same.</summary>
    public override void Renew(float seconds)
    {
        base.Renew(seconds);
        if (ticks is { CountLeft: > 0 })
            ticks.CountLeft = (int)seconds;
        else
            StartTicks(seconds);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        CDTimer.GetInstance().RemoveCD(ticks);
        ticks = null;
    }

    protected abstract void DoEffect(int c, long cid);

    private void StartTicks(float seconds)
    {
        CDTimer.GetInstance().RemoveCD(ticks);
        ticks = seconds < 1 ? null : CDTimer.GetInstance().AddCD(1, DoEffect, (int)seconds);
    }
}

/// <summary>Bleeds or burns.</summary>
public class BF_Bleeding(float v, long id, float t) : TickingBuff(v, id, t)
{
    /// <summary>Takes health for a wound that isn't a hit: armour counts, dodging and critical hits don't.</summary>
    internal static int DamageOf(float value, SkillBuff buff, int level, CharacterState cs) =>
        (int)GameLibrary.CalcSkillDamage(value, buff.node?.damageType ?? 0, level, cs, buff.attacker);

    protected override void DoEffect(int c, long cid)
    {
        if (!target.IsStanding() || target.Invincible)
            return;
        var words = target.state == Modestatus.Player ? HUDType.DamagePlayer : HUDType.DamageEnemy;
        target.Hp(DamageOf(baseValue, this, lvl, target), words, showHud, Source, false);
    }
}

/// <summary>Is poisoned.</summary>
public sealed class BF_Poison(float v, long id, float t) : BF_Bleeding(v, id, t);

/// <summary>Is under a curse.</summary>
public sealed class BF_Curse(float v, long id, float t) : BF_Bleeding(v, id, t);

/// <summary>Loses health once.</summary>
public sealed class BF_LoseBlood(float v, long id, float t) : SkillBuff(v, id, t)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        var words = attacker.Alive() is { state: Modestatus.Player } ? HUDType.DamagePlayer : HUDType.DamageEnemy;
        cs.Hp(Math.Max(1, BF_Bleeding.DamageOf(mCurValue, this, lvl, cs)), words, true, attacker.Alive(), false);
    }
}

/// <summary>Is healed once.</summary>
public sealed class BF_Cure(float v, long id, float t) : SkillBuff(v, id, t)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        cs.Hp(-Math.Max(1, (int)mCurValue), HUDType.Cure, true, attacker.Alive(), false);
    }
}

/// <summary>Recovers a share of full health each second.</summary>
public sealed class BF_Restore(float v, long id, float t) : TickingBuff(v, id, t)
{
    protected override void DoEffect(int c, long cid)
    {
        if (target.IsStanding())
            target.Hp((int)MathF.Floor(baseValue / -100 * target.maxHp), HUDType.Cure, showHud, Source, false);
    }
}

/// <summary>A pet's help: nobody brings the unit's health below a floor.</summary>
public sealed class BF_ChongwuKeepHealth(float v, long id, float t) : SkillBuff(v, id, t)
{
    private float HpValue => baseValue;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        KeepHpValue(cs, null);
        cs.OnDamageBy += KeepHpValue;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        cs.OnDamageBy -= KeepHpValue;
    }

    private void KeepHpValue(CharacterState cs, CharacterState? attackerCs)
    {
        if (HpValue >= cs.currentHp)
            cs.SetCurrentHp(Math.Min((int)HpValue, cs.maxHp));
    }
}
