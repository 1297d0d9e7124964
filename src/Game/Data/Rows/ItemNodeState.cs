namespace Harbour.Game;

/// <summary>
/// What is known of an item, whichever table it comes from. A fragment tells most things as the item that it becomes.
/// </summary>
public class ItemNodeState
{
    private const int MostSteps = 8;
    private const string FragmentName = "UI_SP_N_001";
    private const string BeforeFragments = "UI_SP_D_001";
    private const string AfterFragments = "UI_SP_D_002";

    public long props_id, next_grade, correspond_id, skinId, target_id, disassemble_id;

    /// <summary>As <see cref="ItemType"/>.</summary>
    public int types;

    /// <summary>The most that one stack of the bag holds.</summary>
    public int piles;

    public int sprice, exp_gain, pet_exp, syn_cost, released, term_time, extraction_quantity, skill_id, inlay_cost,
        passivity_type,
        recommend_hero;

    /// <summary>Fragments that make one <see cref="target_id"/>.</summary>
    public int Synthetic_quantity;

    public short skill_point, power_add, colour;

    /// <summary>What a piece of gear does in the player's hands.</summary>
    public GearDeed deed;
    public float power, intelligence, agility, hp, attack, armor, magic_resist, critical, dodge, hit_ratio, armor_penetration,
        magic_penetration, tenacity, attack_speed, striking_distance, hp_regain, magic, critical_rate, critical_effect, reduce_cd,
        dodge_rate, hit_rating, armor_penetration_rate, magic_penetration_rate, physical_sucking, physical_sucking_rate,
        magic_sucking, magic_sucking_rate, tenacity_rate, movement_add, speed_addition, regain_effect, movement_speed;
    public int[]? cprice, drop_fb, suit_id;
    public long[]? be_equip, be_synth;
    public long[,]? syn_condition, giftItems;
    public string? icon_atlas, suit_name, _describe2, _describe3, _describe4;

    private string? _name, _describe, _icon_name;
    private int _grade;
    private byte _place;
    private short _props_lv, _recommended_priority;
    private int[]? _profession_limit;
    private float[]? _propertylist = new float[44];

    public string? name
    {
        get => IsFragment && !string.IsNullOrEmpty(_name)
            ? FerrowUtil.MoreStringFormat(Whole._name, FerrowUtil.GetLanguageConfigValue(FragmentName))
            : _name;
        set => _name = value;
    }

    public string? describe
    {
        get => IsFragment
            ? FerrowUtil.MoreStringFormat(FerrowUtil.GetLanguageConfigValue(BeforeFragments), Synthetic_quantity,
                FerrowUtil.GetLanguageConfigValue(AfterFragments), "\n")
            : _describe;
        set => _describe = value;
    }

    public string? icon_name
    {
        get => _icon_name;
        set => _icon_name = value;
    }

    /// <summary>As <see cref="GradeType"/>.</summary>
    public int grade
    {
        get => Whole._grade;
        set => _grade = value;
    }

    /// <summary>Where it is worn.</summary>
    public byte place
    {
        get => IsFragment ? (byte)GameLibrary.Instance().GetMaterialChipTargetPlace(props_id, target_id) : _place;
        set => _place = value;
    }

    public short props_lv
    {
        get => Whole._props_lv;
        set => _props_lv = value;
    }

    public short recommended_priority
    {
        get => Whole._recommended_priority;
        set => _recommended_priority = value;
    }

    public int[]? profession_limit
    {
        get => Whole._profession_limit;
        set => _profession_limit = value;
    }

    /// <summary>By attribute index.</summary>
    public float[]? propertylist
    {
        get => Whole._propertylist;
        set => _propertylist = value;
    }

    private bool IsFragment => types == (int)ItemType.Debris;

    /// <summary>What the fragment becomes; the row itself when it is no fragment, or its tables lead nowhere.</summary>
    private ItemNodeState Whole
    {
        get
        {
            var row = this;
            for (var step = 0; row.IsFragment && step < MostSteps; step++)
            {
                if (!GameLibrary.Instance().ItemStateList.TryGetValue(row.target_id, out var next))
                    return this;
                row = next;
            }

            return row.IsFragment ? this : row;
        }
    }
}
