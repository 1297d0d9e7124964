/*
 * Holds the attributes of heroes and monsters, both as single fields and as lists indexed by
 * attribute. An object is filled either by parseJson from a JSON row, or by the Init of
 * HeroAttrNode or MonsterAttrNode from a table record. Each way sets the single fields first and
 * then calls ListAttributes, which copies them into base_Propers and addition_Propers; an
 * attribute set after that call is missing from the lists. The rows of skills and models aren't
 * copied in but looked up in Tables when asked for.
 */
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The attributes of a hero at a grade, or of a monster. All units of that kind share the row: changing it changes them all.
/// </summary>
public class CharacterAttrNode : QvDataNodeBase
{
    /// <summary>
    /// The raw row, set by parseJson. The Init methods leave it alone, and their parameter of the
    /// same name hides it.
    /// </summary>
    public JsonMap? item;
    public long id;
    public string? name, info, icon_name;
    public int types, model, released, is_icon;
    public long[]? skill_id;
    public long[][]? skill1_id; // further skills of a hero
    /// <summary>
    /// The starting value that parseJson passes as its fallback; both Init methods set 1 instead.
    /// </summary>
    public int hpBar_count = 6;
    /// <summary>
    /// MonsterAttrNode.Init overwrites this, while HeroAttrNode.Init leaves it at 500.
    /// </summary>
    public int Blink = 500;
    public int hp, mp;
    public float attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect, magic_critical_rate,
        magic_critical_effect, movement_speed, movement_add, physical_sucking_rate, magic_sucking_rate, reduce_cd,
        armor_penetration, armor_penetration_rate, magic_penetration, magic_penetration_rate, hp_regain, mp_regain,
        regain_effect, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound, dodge_rate,
        hit_ratio, attack_hurt, skill_hurt, striking_distance, field_distance, attack_speed, hurt_addition, hurt_remission,
        hp_regain_value;
    public float hp_addition, mp_addition, attack_addition, magic_addition, armor_addition, magic_resist_addition; // shares
    /// <summary>
    /// Monsters take this from their record; HeroAttrNode.Init leaves it at 4, and likewise
    /// model_size at 1.
    /// </summary>
    public float chase_range = 4;
    public float model_size = 1;
    public float[] base_Propers; // by attribute index
    /// <summary>
    /// Place i holds the share with attribute number 37 + i. In base_Propers the places 37 to 42
    /// stay 0.
    /// </summary>
    public float[] addition_Propers; // the six shares

    /// <summary>
    /// Filled by the first read of skills and not renewed afterwards, so skill_id must be set
    /// before that; a later change of skill_id isn't seen.
    /// </summary>
    private SkillNode?[]? _skills;

    /// <summary>
    /// Looked up anew at each read, so it follows a change of model.
    /// </summary>
    public ModelNode? modelNode => Tables.Row<ModelNode>(model);

    /// <summary>The rows of the skills; an unknown skill leaves its place empty.</summary>
    public SkillNode?[] skills => _skills ??= Array.ConvertAll(skill_id ?? [], FindSkill);

    /// <summary>
    /// Each field passes its present value as the fallback, so the initial values above double as
    /// the defaults of the table. It sets neither id, model nor skill_id. ListAttributes has to
    /// stay last, because it copies the values as they are then.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        name = row.Lang("name", name);
        hp = row.ToInt("hp", hp);
        mp = row.Int("mp", mp);
        hpBar_count = row.Int("hpBar_count", hpBar_count);
        chase_range = row.Float("chase_distanc", chase_range);
        movement_speed = row.Float("movement_speed", movement_speed);
        striking_distance = row.Float("striking_distance", striking_distance);
        attack_hurt = row.Float("attack_hurt", attack_hurt);
        skill_hurt = row.Float("skill_hurt", skill_hurt);
        field_distance = row.Float("field_distance", field_distance);
        attack = row.Float("attack", attack);
        armor = row.Float("armor", armor);
        magic_resist = row.Float("magic_resist", magic_resist);
        hit_ratio = row.Float("hit_ratio", hit_ratio);
        physical_protection = row.Float("physical_protection", physical_protection);
        magic_protection = row.Float("magic_protection", magic_protection);
        physical_rebound = row.Float("physical_rebound", physical_rebound);
        magic_rebound = row.Float("magic_rebound", magic_rebound);
        armor_penetration = row.Float("armor_penetration", armor_penetration);
        magic_penetration = row.Float("magic_penetration", magic_penetration);
        tenacity_rate = row.Float("tenacity_rate", tenacity_rate);
        magic = row.Float("magic", magic);
        critical_rate = row.Float("critical_rate", critical_rate);
        magic_critical_rate = row.Float("magic_critical_rate", magic_critical_rate);
        magic_critical_effect = row.Float("magic_critical_effect", magic_critical_effect);
        critical_effect = row.Float("critical_effect", critical_effect);
        reduce_cd = row.Float("reduce_cd", reduce_cd);
        dodge_rate = row.Float("dodge_rate", dodge_rate);
        armor_penetration_rate = row.Float("armor_penetration_rate", armor_penetration_rate);
        magic_penetration_rate = row.Float("magic_penetration_rate", magic_penetration_rate);
        physical_sucking_rate = row.Float("physical_sucking_rate", physical_sucking_rate);
        magic_sucking_rate = row.Float("magic_sucking_rate", magic_sucking_rate);
        speed_addition = row.Float("speed_addition", speed_addition);
        attack_speed = row.Float("attack_speed", attack_speed);
        regain_effect = row.Float("regain_effect", regain_effect);
        mp_regain = row.Float("mp_regain", mp_regain);
        movement_add = row.Float("movement_add", movement_add);
        hp_regain = row.Float("hp_regain", hp_regain);
        hurt_addition = row.Float("hurt_addition", hurt_addition);
        hurt_remission = row.Float("hurt_remission", hurt_remission);
        hp_addition = row.Float("hp_addition", hp_addition);
        mp_addition = row.Float("mp_addition", mp_addition);
        attack_addition = row.Float("attack_addition", attack_addition);
        magic_addition = row.Float("magic_addition", magic_addition);
        armor_addition = row.Float("armor_addition", armor_addition);
        magic_resist_addition = row.Float("magic_resist_addition", magic_resist_addition);
        hp_regain_value = row.Float("hp_regain_value", hp_regain_value);
        ListAttributes();
    }

    /// <summary>Takes what the tables of heroes and monsters both hold.</summary>
    protected void TakeAttributes(IUnitAttributes item)
    {
        // Covers neither hurt_addition, hurt_remission, the six shares nor chase_range: the
        // callers set those that their record has. It doesn't touch the lists either, so
        // ListAttributes must follow.
        hp = (int)item.hp;
        mp = (int)item.mp;
        movement_speed = item.movementSpeed;
        striking_distance = item.strikingDistance;
        attack_hurt = item.attackHurt;
        skill_hurt = item.skillHurt;
        field_distance = item.fieldDistance;
        attack = item.attack;
        armor = item.armor;
        magic_resist = item.magicResist;
        hit_ratio = item.hitRatio;
        physical_protection = item.physicalProtection;
        magic_protection = item.magicProtection;
        physical_rebound = item.physicalRebound;
        magic_rebound = item.magicRebound;
        armor_penetration = item.armorPenetration;
        magic_penetration = item.magicPenetration;
        tenacity_rate = item.tenacityRate;
        magic = item.magic;
        critical_rate = item.criticalRate;
        magic_critical_rate = item.magicCriticalRate;
        magic_critical_effect = item.magicCriticalEffect;
        critical_effect = item.criticalEffect;
        reduce_cd = item.reduceCd;
        dodge_rate = item.dodgeRate;
        armor_penetration_rate = item.armorPenetrationRate;
        magic_penetration_rate = item.magicPenetrationRate;
        physical_sucking_rate = item.physicalSuckingRate;
        magic_sucking_rate = item.magicSuckingRate;
        speed_addition = item.speedAddition;
        attack_speed = item.attackSpeed;
        regain_effect = item.regainEffect;
        mp_regain = item.mpRegain;
        movement_add = item.movementAdd;
        hp_regain = item.hpRegain;
        hp_regain_value = item.hpRegainValue;
    }

    /// <summary>Battles read the lists: later changes of single fields don't reach them.</summary>
    protected void ListAttributes()
    {
        // Position is the only link between a value and its attribute, so the order must match
        // AttrType exactly. These 37 values fill the places 0 to 36, with movement_speed at 11 for
        // example; hp_regain_value goes to the last place, 43. A value added or dropped in the
        // middle would shift all that follow. Two names differ: movement_add stands for
        // movement_speedadd and mp_regain for magic_regain.
        base_Propers = AttributeList.Of(hp_regain_value,
        [
            hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect, magic_critical_rate,
            magic_critical_effect, movement_speed, movement_add, physical_sucking_rate, magic_sucking_rate, reduce_cd,
            armor_penetration, armor_penetration_rate, magic_penetration, magic_penetration_rate, hp_regain, mp_regain,
            regain_effect, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound, dodge_rate,
            hit_ratio, attack_hurt, skill_hurt, striking_distance, field_distance, attack_speed, hurt_addition, hurt_remission,
        ]);
        // In the order of the first six attributes, so that a share and its base value have the
        // same index: attack_addition is at 2, as attack is in base_Propers.
        addition_Propers =
            [hp_addition, mp_addition, attack_addition, magic_addition, armor_addition, magic_resist_addition];
    }

    /// <summary>
    /// Logs an unknown id and returns null instead of throwing, so skills keeps the length and
    /// order of skill_id and an index is valid in both.
    /// </summary>
    private static SkillNode? FindSkill(long id)
    {
        var skill = Tables.Row<SkillNode>(id);
        if (skill == null)
            GameDebug.LogError("策划好好看看怪物表" + id, DebugLevel.None);
        return skill;
    }
}

/// <summary>A hero's attributes at one grade.</summary>
public sealed class HeroAttrNode : CharacterAttrNode
{
    public int break_gold, grade, break_lv;
    public long next_grade; // the row of the next grade, 0 for none
    public double[]? equipment;
    public long[,]? material; // lists of [item, count] for the next grade
    public HeroPbData? heroNode;

    /// <summary>A hero who isn't released gets attributes alone.</summary>
    public void Init(HeroAttrData item)
    {
        id = item.ID;
        name = FerrowUtil.GetLanguageConfigValue(item.name);
        hpBar_count = 1;
        TakeAttributes(item);
        // TakeAttributes leaves out these eight values, so they are set here, before
        // ListAttributes copies them.
        hurt_addition = item.hurtAddition;
        hurt_remission = item.hurtRemission;
        hp_addition = item.hpAddition;
        mp_addition = item.mpAddition;
        attack_addition = item.attackAddition;
        magic_addition = item.magicAddition;
        armor_addition = item.armorAddition;
        magic_resist_addition = item.magicResistAddition;
        ListAttributes();

        break_gold = item.breakGold;
        heroNode = DatasManager.Instance.GetData<HeroPbData>(item.heroId);
        // Stops for a missing hero as well as for one who isn't released. By then the attributes,
        // the name and break_gold are set; grade, next_grade and break_lv stay 0, material stays
        // null, and skill_id stays null, which makes skills an empty array.
        if (heroNode is not { released: 1 })
            return;
        // Without a default skin, icon_name stays null and model stays 0.
        if (GameLibrary.GetDefaultHeroSkin(heroNode) is { } skin)
            (icon_name, model) = (skin.iconName, skin.model);
        // Only a missing list throws; an empty one passes. The array is a copy, so changing it
        // leaves the shared hero record as it was.
        skill_id = heroNode.skillId?.value.ToArray()
            ?? throw new FormatException($"hero {heroNode.ID} has no skills, so its grade {item.ID} can't be used");
        skill1_id = [.. heroNode.skill1Id.Select(static list => list.value.ToArray())];
        grade = item.grade;
        next_grade = item.nextGrade;
        break_lv = item.breakLv;
        // With no entries material stays null, not an empty grid, so readers must test for null.
        if (item.breakItem.Count > 0)
            material = Materials(item);
    }

    /// <summary>
    /// Makes one grid line for each entry, in the order of the record. A short entry leaves the
    /// rest of its line at 0: [501, 3] and [502] give [[501, 3], [502, 0]].
    /// </summary>
    private static long[,] Materials(HeroAttrData item)
    {
        var material = new long[item.breakItem.Count, 2];
        for (var i = 0; i < item.breakItem.Count; i++)
        {
            var pair = item.breakItem[i].value;
            // The grid is two wide, so a third number has no place. Checking first gives an error
            // that names the grade, where the loop below would only run past the end of the array.
            if (pair.Count > 2)
                throw new FormatException($"grade {item.ID} has a material of more than two numbers");
            for (var j = 0; j < pair.Count; j++)
                material[i, j] = pair[j];
        }

        return material;
    }
}

/// <summary>A monster's attributes and how they grow with its level.</summary>
public sealed class MonsterAttrNode : CharacterAttrNode
{
    public float lv_hp, lv_attack, lv_magic, lv_armor, lv_resist;
    public int attack_count;
    public string effect_sign;
    public int spawnAnimation; // not 0: it shows how it appears
    public float[] attrLvRates; // growth by attribute index

    /// <summary>
    /// Sets neither the six shares nor hurt_addition and hurt_remission, so in a new object they
    /// are 0 and addition_Propers holds six zeros.
    /// </summary>
    public void Init(MonsterAttrData item)
    {
        id = item.ID;
        Blink = item.Blink;
        name = FerrowUtil.GetLanguageConfigValue(item.name);
        hpBar_count = 1;
        TakeAttributes(item);
        chase_range = item.chaseDistanc;
        ListAttributes();

        types = item.types;
        icon_name = item.iconName;
        model = item.model;
        released = item.released;
        is_icon = item.isIcon;
        spawnAnimation = item.spawnAnimation;
        // A missing list leaves skill_id null and doesn't throw as it does for a released hero;
        // skills then gives an empty array.
        skill_id = item.skillId?.value.Select(static skill => (long)skill).ToArray();
        (lv_hp, lv_attack, lv_magic, lv_armor, lv_resist) =
            (item.lvHp, item.lvAttack, item.lvMagic, item.lvArmor, item.lvResist);
        // Uses the same places as base_Propers, so one index serves both lists. Place 1, mp, has
        // no growth and is 0, as are 6 to 42; a lv_hp of 120 is found at 0 and lv_resist at 5. The
        // last place takes hp_regain_value itself, so TakeAttributes must have run before.
        attrLvRates = AttributeList.Of(hp_regain_value, [lv_hp, 0, lv_attack, lv_magic, lv_armor, lv_resist]);
        model_size = item.modelSize;
        effect_sign = item.effectSign;
        // The record names this value differently, attackDegree, so a search for attack_count
        // won't find its source.
        attack_count = item.attackDegree;
    }
}
