/*
 * Settles one strike or spell on the unit. HitBy adds the buffs, rolls the dodge and works out a
 * signed number: below zero heals through Hp, above zero goes to Suffer. Suffer rolls the
 * critical, then Lose takes the health and GiveBack pays the attacker in rebound and drain. Health
 * changes only through Hp, which calls AttackDamageMinusShield on its way, so the numbers here are
 * still those before the shield.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// What happens when a strike or spell reaches the unit.
public sealed partial class CharacterState
{
    private const byte PhysicalHit = 1, MagicHit = 2;
    private const int FixedHit = 3;
    /// <summary>
    /// While this runs down, CanAIRestore refuses, so a hit keeps the unit from resting.
    /// </summary>
    private const float SecondsOfFight = 5;

    /// <summary>Healing by damage is shown from here on.</summary>
    private const float ShownHealing = 50;

    private float mMagicShields;

    /// <summary>Damage that its shield still takes.</summary>
    public float MagicShields
    {
        get => mMagicShields;
        set
        {
            // Stored before the refresh, because the bar reads this field.
            mMagicShields = value;
            RefreshHpBar();
        }
    }

    /// <summary>Towers and summoned units neither dodge nor take critical hits, nor can they be drained.</summary>
    private bool IsFlesh => state <= Modestatus.Boss;

    /// <summary>Applies one hit: buffs, dodge, damage, critical, health, and what comes back to the attacker.</summary>
    /// <param name="attackerData">The attacker as of the cast: see <see cref="GameLibrary.SetSkillDamageCharaData"/>.</param>
    /// <param name="isNeedSetFix">Nothing lessens the damage, whatever its kind.</param>
    /// <param name="isBindEffect">The hit shows its effect on the unit.</param>
    public void HitBy(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData, bool isNeedSetFix, bool isBindEffect)
    {
        if (isDie || Invincible || CharData is not { } data)
            return;
        // Comes before the dodge roll, so a dodge doesn't take back what was added here.
        CheckSkillInterrupt(AddBuffManager(skillNode, attackerCS, attackerData));
        var showHud = GameLibrary.ShouldShowHud(this, attackerCS);
        if (Dodges(skillNode, attackerData))
        {
            // A count of 0 costs no health but puts the word on the screen; Hp still raises the
            // stage's drop and change events.
            Hp(0, HUDType.Miss, showHud, null, false);
            return;
        }

        var raw = attackerData.skill_Damage;
        // Skills at site 0 go without the attacker's bonus.
        if (skillNode.site != 0 && attackerCS != null)
            raw += attackerCS.addSkillDamage;
        // Subscribers get the damage as of the cast, without the bonus above.
        raw += tdHeroAddSkillDamage?.Invoke(this, attackerData.skill_Damage) ?? 0;
        var kind = isNeedSetFix ? FixedHit : skillNode.types;
        var damage = GameLibrary.NewCalcSkillDamage(raw, kind, data.lvl, attackerData.lvl, skillNode, this, attackerCS!) * StrengthOf(skillNode, attackerCS);
        // Own group: 200 becomes 0, while -200 stays and heals.
        if (damage > 0 && attackerData.groupIndex == data.groupIndex)
            damage = 0;
        if (damage < 0)
            Hp((int)damage, HUDType.Cure, showHud, attackerCS, false);
        else if (damage > 0)
            Suffer(new Hit(skillNode, attackerCS!, attackerData, raw, kind, isBindEffect, showHud), damage);
        else if (isBindEffect && ShowsHelp(skillNode, attackerCS))
            ShowHit(skillNode, attackerCS!);
        CheckHeroSelfBuff();
    }

    /// <summary>Takes what the shield leaves of a number, and the rest from the shield.</summary>
    public int AttackDamageMinusShield(int count)
    {
        if (count <= 0 || mMagicShields <= 0)
            return count;
        // A hit of 100 on a shield of 30 leaves 70 and no shield; a hit of 30 on a shield of 100
        // leaves -70, so the shield keeps 70 and 0 is returned.
        var left = count - mMagicShields;
        MagicShields = Math.Max(0, -left);
        // An empty shield returned early above, so this tells only of one that ran out just now.
        if (mMagicShields == 0)
            OnShieldOff?.Invoke(this);
        return (int)Math.Max(0, left);
    }

    private bool Dodges(SkillNode skill, CharacterData attacker)
    {
        if (skill.types != PhysicalHit || skill.attack_type is not (1 or 2) || !IsFlesh || attacker.groupIndex == groupIndex)
            return false;
        var chance = Formula.NewGetSingleAttributeRate(CharData!, attacker, SingleAttributeRateType.dodge_rate, CharData!.lvl, attacker.lvl);
        return chance > 0 && chance > Chance.Value;
    }

    private void Suffer(Hit hit, float damage)
    {
        var (skill, attacker, worth) = (hit.Skill, hit.Attacker, hit.Worth);
        // Subscribers run before IngroHarm is read, so one that sets it can still call off the
        // damage.
        BeforeHit?.Invoke(this);
        if (IngroHarm)
            return;
        if (GameLibrary.CheckInvisiblityCanReveal(this))
            GameLibrary.BrokenInvisibility(this);
        inBattleTimer = SecondsOfFight;
        OnBattleTime?.Invoke(this);
        LastAttackBy = attacker;
        var isCritical = IsCritical(skill, worth);
        // A factor of 0 or less leaves the damage as it is, though the hit still counts as
        // critical.
        if (isCritical && Formula.GetFinalCriticalEffectByType(skill, worth) is > 0 and var harder)
            damage *= harder;
        // Rounded up, so a hit of 0.2 still costs 1.
        var whole = (int)MathF.Ceiling(damage);
        var hurt = (int)AttackExtraHurt(skill, attacker, worth);
        if (CheckXukongSkill3State())
            return;
        Lose(hit, whole + hurt, isCritical ? HUDType.Crit : HUDType.DamagePlayer);
        GiveBack(hit, whole + hurt, damage);
        if (attacker != null)
            OnBeAttack?.Invoke(attacker);
        if (state != Modestatus.Monster || worth.state != Modestatus.Monster)
        {
            if (hit.ShowHud)
                SkinSlish();
            if (hit.ShowsEffect && attacker != null)
                ShowHit(skill, attacker);
        }

        // Counts the rounded hit before shield and DamagePercent, even when Lose turned it into
        // healing.
        if (attacker != null)
            attacker.TotalMakedDamage += whole;
        OnAttackDmg?.Invoke(this, attacker, whole);
        OnHelp?.Invoke(this, attacker, priority);
        OnEndAttack?.Invoke(this);
    }

    private bool IsCritical(SkillNode skill, CharacterData attacker)
    {
        // Attack type 3 can be critical for magic, not for physical hits.
        var can = skill.types == PhysicalHit && skill.attack_type is 1 or 2 || skill.types == MagicHit && skill.attack_type is 1 or 2 or 3;
        return can && IsFlesh && Formula.GetFinalCriticalRateByType(skill, CharData!, attacker) > Chance.Value;
    }

    /// <summary>The hit costs health, or gives some to whom damage heals.</summary>
    private void Lose(Hit hit, int damage, HUDType words)
    {
        if (DamageConvertHp > 0)
        {
            // Starts again from the raw number, so neither the critical nor StrengthOf raises the
            // healing.
            var asFixed = GameLibrary.NewCalcSkillDamage(hit.Raw, FixedHit, CharData!.lvl, hit.Worth.lvl, hit.Skill, this, hit.Attacker);
            var healing = DamageConvertHp * (int)asFixed;
            // With DamageConvertHp at 0.5, a fixed damage of 200 heals 100; the number shows only
            // above 50.
            Hp(-(int)healing, HUDType.SuckBlood, healing > ShownHealing, hit.Attacker, false);
            return;
        }

        var isPlayers = hit.Worth.state is Modestatus.Player or Modestatus.SummonHero
            || SceneBaseManager.instance.Alive()?.players.Contains(hit.Attacker) == true;
        Hp(damage, isPlayers ? words : HUDType.DamageEnemy, hit.ShowHud, hit.Attacker, false);
    }

    /// <summary>What strikes back at the attacker, and what the hit heals them.</summary>
    private void GiveBack(Hit hit, int damage, float exact)
    {
        var (skill, attacker, worth) = (hit.Skill, hit.Attacker, hit.Worth);
        if (attacker == null || attacker.isDie)
            return;
        // Uses the damage after the critical but before rounding.
        var rebound = (int)MathF.Ceiling(GameLibrary.CalcReboundDamage(exact, hit.Kind, CharData!.lvl, worth.lvl, skill, this, attacker));
        // Goes straight to Hp, not through HitBy, so a rebound can't cause another rebound.
        if (rebound >= 1)
            attacker.Hp(rebound, HUDType.DamageEnemy, true, null, false);
        // Asked again because the rebound may have killed the attacker.
        if (attacker.isDie || !IsFlesh || skill.types is not (PhysicalHit or MagicHit) || skill.attack_type is not (1 or 2 or 3))
            return;
        // A hit of 200 with a drain rate of 0.25 and a regain effect of 0.5 gives 200 * 0.25 * 1.5
        // = 75.
        var drain = (int)MathF.Ceiling(damage * Formula.GetFinalSuckBloodValueByType(skill, worth)
            * (1 + Formula.GetSingleAttribute(worth, AttrType.regain_effect)));
        // Needs two entries that aren't null, or adds nothing; regain_effect doesn't raise this
        // part.
        drain += skill.life_drain is [{ } mode, { } amount, ..] ? DrainOf(mode, amount, damage, worth.lvl) : 0;
        if (drain >= 1)
            attacker.Hp(-drain, HUDType.SuckBlood, attacker.state == Modestatus.Player, attacker, false);
    }

    /// <summary>Some skills drain by the attacker's level, others a share of the hit.</summary>
    private static int DrainOf(object mode, object told, int damage, int level)
    {
        var amount = Math.Max(0, Convert.ToSingle(told, CultureInfo.InvariantCulture));
        // Mode 1 with amount 2.5 at level 10 gives 25; mode 2 with amount 5 on a hit of 210 gives
        // 10.5, rounded up to 11.
        return Convert.ToInt32(mode, CultureInfo.InvariantCulture) switch
        {
            1 => (int)MathF.Ceiling(amount * level),
            2 => (int)MathF.Ceiling(damage * amount / 100),
            _ => 0,
        };
    }

    private void ShowHit(SkillNode skill, CharacterState attacker)
    {
        if (emission != null)
            emission.PlayHitEffect(skill, this, attacker);
    }

    /// <summary>One hit on its way through.</summary>
    private readonly record struct Hit(SkillNode Skill, CharacterState Attacker, CharacterData Worth, float Raw, int Kind, bool ShowsEffect, bool ShowHud);
}
