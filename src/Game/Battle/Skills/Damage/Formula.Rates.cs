/*
 * Turns the attributes of two units into the chances and shares that a hit is worked out with:
 * reduction, dodge, critical hits and drain. Every value is read through GetSingleAttribute at the
 * moment of the call, so buffs count at once and nothing is stored here. Armour goes through two
 * steps, first lessened by the attacker's penetration, then turned by Reduction into a share that
 * depends on the attacker's level. The rest are single attributes or differences of two, held
 * within limits.
 */
namespace Harbour.Game;

/// <summary>Chances and shares that two units decide between them.</summary>
public enum SingleAttributeRateType
{
    physical_armor_reduction_rate, spell_resistance_reduction_rate, armor_penetration_rate, magic_penetration_rate, dodge_rate,
    /// <summary>
    /// The two drain kinds are read from the attacker's physical_sucking_rate and
    /// magic_sucking_rate; hit_ratio has its effect inside dodge_rate.
    /// </summary>
    hit_rate, physical_critical_rate, magic_critical_rate, resilience_rate, physical_absorption_rate, spell_suction_rate,
    physical_critical_effect, magic_critical_effect, skillCd, curative_dose,
}

// Chances and shares of a hit, each within its limits.
public static partial class Formula
{
    /// <summary>
    /// MostPenetration and MostDodge limit both values before one is taken from the other,
    /// MostReduction only the finished share. MostCritical limits the extra strength of a critical
    /// hit, not its chance.
    /// </summary>
    private const float MostReduction = 0.8f, MostPenetration = 0.6f, MostDodge = 0.5f, MostDrain = 0.4f, MostCritical = 2.5f;
    /// <summary>
    /// Compared with SkillNode.types; a skill of another type gets 0, so it neither turns critical
    /// nor drains.
    /// </summary>
    private const byte Physical = 1, Magic = 2;

    /// <summary>What armour is measured against where the table has no row.</summary>
    private const float UsualInjury = 660;

    /// <summary>
    /// Kinds without an arm of their own give 0.
    /// </summary>
    public static float NewGetSingleAttributeRate(CharacterData def, CharacterData att, SingleAttributeRateType kind, int defLvl,
        int attLvl) => kind switch
    {
        SingleAttributeRateType.physical_armor_reduction_rate => Reduction(GetFinalArmorValue(def, att), attLvl),
        SingleAttributeRateType.spell_resistance_reduction_rate => Reduction(GetFianlMagic_resistValue(def, att), attLvl),
        SingleAttributeRateType.dodge_rate => GetFinalDodgeValue(def, att),
        SingleAttributeRateType.physical_critical_rate => CriticalRate(def, att, AttrType.critical_rate),
        SingleAttributeRateType.magic_critical_rate => CriticalRate(def, att, AttrType.magic_critical_rate),
        SingleAttributeRateType.physical_absorption_rate => Of(att, AttrType.physical_sucking_rate, MostDrain),
        SingleAttributeRateType.spell_suction_rate => Of(att, AttrType.magic_sucking_rate, MostDrain),
        SingleAttributeRateType.physical_critical_effect => Of(att, AttrType.critical_effect, MostCritical),
        SingleAttributeRateType.magic_critical_effect => Of(att, AttrType.magic_critical_effect, MostCritical),
        _ => 0,
    };

    /// <summary>Armour that is left after the attacker's penetration.</summary>
    public static float GetFinalArmorValue(CharacterData def, CharacterData att) => Math.Max(0,
        (GetSingleAttribute(def, AttrType.armor) - GetSingleAttribute(att, AttrType.armor_penetration))
        * (1 - GetFinalArmorPenetrationRate(att)));

    /// <summary>
    /// The flat penetration goes off before the share: 500 resistance against 100 and a share of
    /// 0.25 leaves (500 - 100) * 0.75 = 300.
    /// </summary>
    public static float GetFianlMagic_resistValue(CharacterData def, CharacterData att) => Math.Max(0,
        (GetSingleAttribute(def, AttrType.magic_resist) - GetSingleAttribute(att, AttrType.magic_penetration))
        * (1 - GetFinalMagicPenetrationRate(att)));

    /// <summary>The share of armour that an attacker ignores.</summary>
    public static float GetFinalArmorPenetrationRate(CharacterData att) =>
        Penetration(att, AttrType.armor_penetration_rate, AttrType.physical_protection);

    public static float GetFinalMagicPenetrationRate(CharacterData att) =>
        Penetration(att, AttrType.magic_penetration_rate, AttrType.magic_protection);

    /// <summary>The chance that a blow misses.</summary>
    public static float GetFinalDodgeValue(CharacterData def, CharacterData att) =>
        Math.Max(0, Of(def, AttrType.dodge_rate, MostDodge) - Of(att, AttrType.hit_ratio, MostDodge));

    public static float GetFinalCriticalRateByType(SkillNode skill, CharacterData def, CharacterData att) => skill.types switch
    {
        Physical => CriticalRate(def, att, AttrType.critical_rate),
        Magic => CriticalRate(def, att, AttrType.magic_critical_rate),
        _ => 0,
    };

    /// <summary>By how much a critical hit strikes harder; 0 for as hard as ever.</summary>
    public static float GetFinalCriticalEffectByType(SkillNode skill, CharacterData att) =>
        ByType(skill, att, AttrType.critical_effect, AttrType.magic_critical_effect, MostCritical);

    /// <summary>The share of a hit that heals the attacker.</summary>
    public static float GetFinalSuckBloodValueByType(SkillNode skill, CharacterData att) =>
        ByType(skill, att, AttrType.physical_sucking_rate, AttrType.magic_sucking_rate, MostDrain);

    /// <summary>The share of damage over time that armour takes away.</summary>
    public static float GetSingleAttributeRate(CharacterData cd, AttrType type, int level)
    {
        // Neither penetration, adjust nor MostReduction enters here, unlike in Reduction. With 340
        // armour and no table row this gives 340 / (340 + 660) = 0.34.
        var value = GetSingleAttribute(cd, type);
        return value / (value + GetAttackLevelParamas(level));
    }

    /// <summary>What armour is measured against at an attacker's level.</summary>
    public static float GetAttackLevelParamas(int level) =>
        Tables.Row<HeroUpGradeNode>(level)?.injury ?? UsualInjury;

    /// <summary>
    /// Weighs armour in Reduction's divisor: the higher it is, the lower the share that great
    /// armour approaches. Without a row it is 1.
    /// </summary>
    public static float GetAdjustParamas(int level) => Tables.Row<HeroUpGradeNode>(level)?.adjust ?? 1;

    /// <summary>
    /// With no table row, 660 armour gives 660 / (660 + 660) = 0.5, and from 2640 on the limit of
    /// 0.8 holds. CalcReboundDamage divides by 1 minus this share, so the limit must stay below 1.
    /// </summary>
    private static float Reduction(float armour, int attackerLevel) =>
        armour <= 0 ? 0 : Math.Min(MostReduction,
            armour / (armour * GetAdjustParamas(attackerLevel) + GetAttackLevelParamas(attackerLevel)));

    /// <summary>
    /// Only the difference is limited, unlike with dodge: 1.2 against a tenacity of 0.3 still gives
    /// 0.9.
    /// </summary>
    private static float CriticalRate(CharacterData def, CharacterData att, AttrType rate) =>
        Math.Clamp(GetSingleAttribute(att, rate) - GetSingleAttribute(def, AttrType.tenacity_rate), 0, 1);

    /// <summary>
    /// Limited first, subtracted after: 0.9 against 0.2 gives 0.6 - 0.2 = 0.4, not 0.7.
    /// </summary>
    private static float Penetration(CharacterData att, AttrType rate, AttrType against) =>
        Math.Max(0, Of(att, rate, MostPenetration) - Of(att, against, MostPenetration));

    private static float ByType(SkillNode skill, CharacterData att, AttrType physical, AttrType magic, float most) =>
        skill.types switch
    {
        Physical => Of(att, physical, most),
        Magic => Of(att, magic, most),
        _ => 0,
    };

    /// <summary>
    /// A negative attribute counts as 0, and so does one that the unit lacks.
    /// </summary>
    private static float Of(CharacterData cd, AttrType type, float most) => Math.Clamp(GetSingleAttribute(cd, type), 0, most);
}
