/*
 * Holds the columns of an item's row as plain data, with no checks of its own; numbers left unset
 * stay 0, and arrays and texts marked nullable may be null, so readers must test them.
 */
namespace Harbour.Game;

/// <summary>What is known of an item, whichever table it comes from.</summary>
public partial class ItemNodeState
{
    /// <summary>
    /// For fragments, target_id is the row they become; ItemLook.Whole looks it up and keeps the
    /// fragment's own row when there is none.
    /// </summary>
    public long props_id, next_grade, correspond_id, skinId, target_id, disassemble_id;
    /// <summary>
    /// Code casts types to ItemType to choose behaviour, and shows sprice as the unit price for
    /// selling.
    /// </summary>
    public int types, sprice, exp_gain, pet_exp, syn_cost, released, piles, term_time, extraction_quantity, skill_id, inlay_cost,
        passivity_type, recommend_hero, Synthetic_quantity;
    public short skill_point, power_add, colour;
    public float power, intelligence, agility, hp, attack, armor, magic_resist, hit_ratio, armor_penetration, magic_penetration,
        striking_distance, hp_regain, magic, critical_rate, critical_effect, reduce_cd, dodge_rate, armor_penetration_rate,
        magic_penetration_rate, physical_sucking_rate, magic_sucking_rate, tenacity_rate, movement_add, speed_addition,
        regain_effect, movement_speed;
    public int[]? cprice, drop_fb, suit_id;
    public long[]? be_synth;
    public long[,]? syn_condition, giftItems;
    public string? icon_atlas, suit_name, _describe2, _describe3, _describe4;

    public string? name { get; set; }
    public string? describe { get; set; }
    public string? icon_name { get; set; }
    /// <summary>
    /// Cast to GradeType when the name is coloured.
    /// </summary>
    public int grade { get; set; }
    public byte place { get; set; }
    public short props_lv { get; set; }
    public int[]? profession_limit { get; set; }

    /// <summary>By attribute index.</summary>
    public float[]? propertylist { get; set; } = new float[44];
}
