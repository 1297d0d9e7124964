namespace Harbour.Game;

/// <summary>The attributes of units; every list of attributes is in this order. 37 to 42 are shares added to 0 to 5.</summary>
public enum AttrType
{
    hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect, magic_critical_rate,
    magic_critical_effect, movement_speed, movement_speedadd, physical_sucking_rate, magic_sucking_rate, reduce_cd,
    armor_penetration, armor_penetration_rate, magic_penetration, magic_penetration_rate, hp_regain, magic_regain,
    regain_effect, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound, dodge_rate,
    hit_ratio, attack_hurt, skill_hurt, striking_distance, field_distance, attack_speed, hurt_addition, hurt_remission,
    hp_addition, mp_addition, attack_addition, magic_addition, armor_addition, magic_resist_addition, hp_regain_value,
}
