using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// Buffs that keep harm from a unit, take it away again, or hide the unit.
internal static partial class BuffClasses
{
    private static (Maker, SkillBuffType[])[] Protections =>
    [
        (static (v, id, t) => new BF_Invincible(v, id, t), [Invincible, InvincibleNotEffect]),
        (static (v, id, t) => new BF_TowerInvincible(v, id, t), [TowerInvincible]),
        (static (v, id, t) => new BF_ESInvincible(v, id, t), [ESInvincible]),
        (static (v, id, t) => new Bf_MagicImmunity(v, id, t), [MagicImmunity]),
        (static (v, id, t) => new BF_PhysicalImmunity(v, id, t), [PhysicalImmunity]),
        (static (v, id, t) => new BF_Resist(v, id, t), [Resist]),
        (static (v, id, t) => new BF_MagicAndControlImmunity(v, id, t), [MagicAndControlImmunity]),
        (static (v, id, t) => new BF_ControlImmunity(v, id, t), [ControlImmunity, ChongwuControlImmunity]),
        (static (v, id, t) => new BF_ImmuneSlow(v, id, t), [ImmuneSlow]),
        (static (v, id, t) => new BF_Purification(v, id, t), [Purification]),
        (static (v, id, t) => new BF_AbsorbDamage(v, id, t),
            [AbsorbDamage, YingMoAbsorbDamage, DifaAbsorbDamage, LanpangAbsorbDamage, ChongwuAbsorbDamage]),
        (static (v, id, t) => new BF_Virtualize(v, id, t), [Virtualize]),
        (static (v, id, t) => new BF_Invisible(v, id, t), [Invisible]),
        (static (v, id, t) => new BF_Blur(v, id, t), [Blur]),
        (static (v, id, t) => new BF_Immuneinjury(v, id, t), [IngorImmuneinjury]),
    ];
}

/// <summary>
/// Lets some things not reach the unit. The bar over its head tells when nothing hurts it, or nothing holds it.
/// </summary>
public abstract class ImmunityBuff(float baseVal, long buffId, float existtime, UnitGates gates)
    : SkillBuff(baseVal, buffId, existtime)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Shut(cs, gates);
        ShowMark(cs);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Open(cs);
        ShowMark(cs);
    }

    private void ShowMark(CharacterState cs)
    {
        if (cs.hpBar == null)
            return;
        if (gates.HasFlag(UnitGates.Hits))
            cs.hpBar.ShowAndHideInvincible(cs.Invincible);
        if (gates.HasFlag(UnitGates.Control))
            cs.hpBar.ShowAndHideImmune(IsKeptShut(cs, UnitGates.Control));
    }
}

/// <summary>No hit counts.</summary>
public class BF_Invincible(float v, long id, float t) : ImmunityBuff(v, id, t, UnitGates.Hits);

/// <summary>No hit on the tower counts.</summary>
public sealed class BF_TowerInvincible(float v, long id, float t) : BF_Invincible(v, id, t);

/// <summary>No hit on the escort counts.</summary>
public sealed class BF_ESInvincible(float v, long id, float t) : BF_Invincible(v, id, t);

/// <summary>Magic does nothing.</summary>
public sealed class Bf_MagicImmunity(float v, long id, float t) : ImmunityBuff(v, id, t, UnitGates.MagicDamage);

/// <summary>Weapons do nothing.</summary>
public sealed class BF_PhysicalImmunity(float v, long id, float t) : ImmunityBuff(v, id, t, UnitGates.PhysicDamage);

/// <summary>No kind of damage does anything.</summary>
public sealed class BF_Resist(float v, long id, float t)
    : ImmunityBuff(v, id, t, UnitGates.PhysicDamage | UnitGates.MagicDamage | UnitGates.FixDamage);

/// <summary>Neither magic nor foes' buffs do anything.</summary>
public sealed class BF_MagicAndControlImmunity(float v, long id, float t)
    : ImmunityBuff(v, id, t, UnitGates.MagicDamage | UnitGates.Control);

/// <summary>Foes' buffs don't stick.</summary>
public sealed class BF_ControlImmunity(float v, long id, float t) : ImmunityBuff(v, id, t, UnitGates.Control);

/// <summary>Gets rid of what slows the unit, and lets it not be slowed.</summary>
public sealed class BF_ImmuneSlow(float v, long id, float t) : ImmunityBuff(v, id, t, UnitGates.Slows)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Manager.Strip(cs, Manager.GetAllSlowBuffByCs(cs));
    }
}

/// <summary>Gets rid of all that harms the unit.</summary>
public sealed class BF_Purification(float v, long id, float t) : SkillBuff(v, id, t)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Manager.Strip(cs, Manager.GetAllDebuffByCs(cs));
    }
}

/// <summary>
/// A shield that takes so much damage, and ends when it is used up. A new one takes the place of what is left of another.
/// </summary>
public sealed class BF_AbsorbDamage(float v, long id, float t) : SkillBuff(v, id, t)
{
    /// <summary>It goes because nothing is left of it, or because another took its place: nobody hears of its end.</summary>
    private bool isSpent;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        foreach (var other in Manager.GetSkillBuffListByCs(cs).ToArray())
        {
            if (other is BF_AbsorbDamage shield && shield != this)
                shield.Spend(cs);
        }

        cs.MagicShields = baseValue;
        cs.OnShieldOff += Spend;
        if (attacker.Alive() is { mCurMobalId: MobaObjectID.HeroYingmo } && buffGo != null)
            buffGo.GetOrAddComponent<HitBuffGoWorldRotAction>();
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        cs.OnShieldOff -= Spend;
        if (isSpent)
            return;
        cs.OnShieldOff?.Invoke(cs);
        cs.MagicShields = 0;
    }

    private void Spend(CharacterState cs)
    {
        isSpent = true;
        Manager.RemoveCalculateCurTargetProp(cs, this);
    }
}

/// <summary>Half mist: weapons do nothing, and the unit is slower.</summary>
public sealed class BF_Virtualize(float v, long id, float t) : NumberBuff(v, id, t, MoveSpeed, LostMoveSpeed)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Shut(cs, UnitGates.PhysicDamage);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Open(cs);
    }
}

/// <summary>Can't be seen by foes; the player sees friends as ghosts.</summary>
public sealed class BF_Invisible(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const float SafeSeconds = 1;
    private const uint PlayersSide = 1;

    private CDTimer.CD? reveal;

    /// <summary>A hit gives the unit away: not in its first second.</summary>
    public bool CanReveal { get; private set; }

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        SetInvisible(cs, true);
        reveal = CDTimer.GetInstance().AddCD(SafeSeconds, (_, _) => CanReveal = true);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        CDTimer.GetInstance().RemoveCD(reveal);
        SetInvisible(cs, false);
    }

    private static void SetInvisible(CharacterState cs, bool b)
    {
        cs.Invisible = b;
        if (cs.groupIndex == PlayersSide)
            Ghosts.Show(cs);
        else
            GameLibrary.SetCsInvisible(cs, b);
    }
}

/// <summary>Hard to make out, and to hit.</summary>
public sealed class BF_Blur(float v, long id, float t) : AttributeBuff(v, id, t, Percent, AttrType.dodge_rate)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Ghosts.Show(cs);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Ghosts.Show(cs);
    }
}

/// <summary>
/// Lets units be seen through for as long as a buff on them asks for it. What lasts for a whole fight doesn't: one wants to see
/// one's heroes.
/// </summary>
internal static class Ghosts
{
    private const float SeeThrough = 0.3f;

    /// <summary>Whoever is out of reach for no longer than this has only leapt: one wants to see it.</summary>
    private const float Leap = 1;

    public static void Show(CharacterState cs)
    {
        var isGhost = SkillBuffManager.GetInst().GetSkillBuffListByCs(cs)
            .Exists(static buff => buff is BF_Invisible { existTime: > Leap } or BF_Blur { existTime: < float.MaxValue });
        foreach (var skin in cs.GetSkins())
        {
            if (skin != null)
                skin.Tint = skin.Tint.WithAlpha(isGhost ? SeeThrough : 1);
        }
    }
}

/// <summary>The next hits do nothing. With the last of them, or when its time is up, it bursts.</summary>
public sealed class BF_Immuneinjury(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const int AllCount = 5, UnitSound = 4;
    private const float BurstSeconds = 1.5f;

    private int influence_time;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        influence_time = 0;
        cs.IngroHarm = true;
        cs.BeforeHit += BeforeHit;
    }

    /// <summary>The last hit still has to be passed over: then the next one takes the protection away.</summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        Bomb("1");
        base.Reverse(cs, mCurValue);
        if (influence_time < AllCount)
            Stop(cs);
    }

    protected override bool HasOwnEffect => false;

    private void BeforeHit(CharacterState cs)
    {
        influence_time++;
        cs.IngroHarm = true;
        if (influence_time == AllCount)
            Manager.RemoveCalculateCurTargetProp(cs, this);
        else if (influence_time > AllCount)
            Stop(cs);
    }

    private void Stop(CharacterState cs)
    {
        cs.IngroHarm = false;
        cs.BeforeHit -= BeforeHit;
    }

    private void Bomb(string boomName)
    {
        if (attacker == null || attacker.emission == null)
            return;
        var path = $"{attacker.emission.GetEffectResourceRoot()}skill{skillNode?.site ?? 0}_{boomName}";
        if (BattleUtil.AddEffectTo(path, attacker.Object, "", skillNode, null) is not { } burst)
            return;
        AudioController.Instance.PlayMusic(0, UnitSound, attacker.GetMobaName() + "/Boom", attacker, true);
        if (buffGo != null)
            burst.SetParent(buffGo.Parent, Keep.World);
        burst.Active = true;
        EffectPool.Instance.Despawn(burst, BurstSeconds, true);
    }
}
