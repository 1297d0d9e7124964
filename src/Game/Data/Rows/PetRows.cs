/*
 * Turns rows of the pet and mount tables into typed objects that the rest of the game can read
 * without knowing the column names. Each node overrides parseJson, wraps the raw row in a Cells
 * reader and copies named columns into its own fields, so a node holds useful data only after
 * parseJson has run. The nodes share no state and hold no references to one another; a pet, its
 * star rows and its skill are tied together by id values alone. The two mount nodes do one step
 * more: after reading the columns they gather their attributes into an array, whose order is part
 * of the contract with code that looks attributes up by index.
 */
namespace Harbour.Game;

/// <summary>A pet that fights beside the heroes.</summary>
public sealed class PetNode : QvDataNodeBase
{
    /// <summary>
    /// The growth limits pair with the base values by name, one pair for each of the five
    /// attributes: health, attack, magic, armour and magic resistance. A sixth attribute would need
    /// a base, a limit and an interval here, plus three reads in parseJson.
    /// </summary>
    public int id, grade, rare_name, model_id, hpBase, hpGrowthRateLimit, attackBase, attackGrowthRateLimit, magicBase,
        magicGrowthRateLimit, armorBase, armorGrowthRateLimit, magic_resistBase, magic_resistGrowthRateLimit,
        HandbookPetAbility, skillTriggerMember, skillTriggerCondition, skillTriggerParameter;
    /// <summary>
    /// These are declared non-nullable but have no initial value, so they are null on a node that
    /// has been created and not yet parsed.
    /// </summary>
    public string name, icon_name, icon_atlas, original_painting;
    /// <summary>
    /// Unlike the base values, an interval may be null, so test it before indexing.
    /// </summary>
    public float[]? hpRandomInterval, attackRandomInterval, magicRandomInterval, armorRandomInterval,
        magic_resistRandomInterval;
    public List<string> leisureDialogue;
    public float petModelSize;
    public long petSkill; // 0 for none
    /// <summary>
    /// The column goes through the integer reader and is then widened to float, so a parsed value
    /// is a whole number of percent; 12 arrives as 12.0, and a share such as 12.5 can't come out of
    /// parseJson.
    /// </summary>
    public float skillTriggerProbability; // percent
    public int playType; // 1 says its lines in order, 2 any of them
    /// <summary>
    /// No column feeds this. A new node starts at 1, and parsing the same object again leaves
    /// whatever star was set on it in the meantime.
    /// </summary>
    public int star = 1;

    /// <summary>
    /// The strings are the table's column names, and they need not match the fields: pet_id goes
    /// into id. Renaming a field is therefore harmless to the data, while changing a string here
    /// breaks the link to the table.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.ToInt("pet_id");
        name = row.Lang("name");
        grade = row.ToInt("grade");
        rare_name = row.ToInt("rare_name");
        model_id = row.ToInt("model_id");
        icon_name = row.Text("icon_name");
        icon_atlas = row.Text("icon_atlas");
        original_painting = row.Text("original_painting");
        hpBase = row.Int("hpBase");
        hpGrowthRateLimit = row.Int("hpGrowthRateLimit");
        hpRandomInterval = row.NumbersIfThere<float>("hpRandomInterval");
        attackBase = row.Int("attackBase");
        attackGrowthRateLimit = row.Int("attackGrowthRateLimit");
        attackRandomInterval = row.NumbersIfThere<float>("attackRandomInterval");
        magicBase = row.Int("magicBase");
        magicGrowthRateLimit = row.Int("magicGrowthRateLimit");
        magicRandomInterval = row.NumbersIfThere<float>("magicRandomInterval");
        armorBase = row.Int("armorBase");
        armorGrowthRateLimit = row.Int("armorGrowthRateLimit");
        armorRandomInterval = row.NumbersIfThere<float>("armorRandomInterval");
        magic_resistBase = row.Int("magic_resistBase");
        magic_resistGrowthRateLimit = row.Int("magic_resistGrowthRateLimit");
        magic_resistRandomInterval = row.NumbersIfThere<float>("magic_resistRandomInterval");
        petSkill = row.Long("petSkill");
        HandbookPetAbility = row.Int("HandbookPetAbility");
        skillTriggerProbability = row.TryInt("skillTriggerProbability");
        skillTriggerMember = row.TryInt("skillTriggerMember");
        skillTriggerCondition = row.TryInt("skillTriggerCondition");
        skillTriggerParameter = row.TryInt("skillTriggerParameter");
        playType = row.TryInt("playType");
        // One cell holds the lines joined by bars: "Hi|Bye" becomes two entries, in the order
        // written, which matters when playType asks for them in order. Split drops nothing, so
        // "Hi||Bye" gives three entries with an empty one in the middle, and an empty text gives a
        // list with one empty string, not an empty list. Test the text of an entry as well as the
        // count.
        leisureDialogue = [.. row.TryLang("leisureDialogue").Split('|')];
        petModelSize = row.TryFloat("petModelSize");
    }
}

/// <summary>A pet level.</summary>
public sealed class PetLevelNode : QvDataNodeBase
{
    public int level, exp;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        level = row.Int("level");
        exp = row.Int("exp");
    }
}

/// <summary>A skill that a pet casts in battle.</summary>
public sealed class PetSkillNode : QvDataNodeBase
{
    public string skill_name, des, skill_icon, effect_conjure, sound_conjure, effect_hit;
    public int skill_target, cooling;
    /// <summary>
    /// Both arrays may be null, so a skill has to be checked for each of them before its entries
    /// are read.
    /// </summary>
    public int[]? add_state, base_num1;
    public float[]? buff_add_time; // seconds
    public long skill_id;
    public string? skillAtlas;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        skill_name = row.TryLang("skill_name");
        des = row.TryLang("des");
        skill_icon = row.TryText("skill_icon");
        effect_conjure = row.TryText("effect_conjure");
        sound_conjure = row.TryText("sound_conjure");
        skill_target = row.TryInt("skill_target");
        cooling = row.TryInt("cooling");
        add_state = row.TryIntsIfThere("add_state");
        buff_add_time = row.Numbers<float>("buff_add_time");
        base_num1 = row.TryInts("base_num1");
        effect_hit = row.TryText("effect_hit");
    }
}

/// <summary>A pet at one star: looks and training; the id is the pet's id plus the star.</summary>
public sealed class PetUpstarNode : QvDataNodeBase
{
    /// <summary>
    /// These ids are long, while PetNode keeps its id and model_id as int. Comparing them widens
    /// the int without loss, but going the other way needs a cast that can overflow.
    /// </summary>
    public long petStar_id, pet_id, model_id;
    /// <summary>
    /// Here original_painting is a small number, whereas the column of the same name in PetNode is
    /// text; the two can't be swapped for one another.
    /// </summary>
    public byte petStar, original_painting;
    public string icon_atlas, icon_name;
    /// <summary>
    /// Both the outer array and any inner one may be null, so a lookup needs two checks before it
    /// reaches a number.
    /// </summary>
    public int[]?[]? fosterExpend;
    /// <summary>
    /// The outer index picks the attribute in the order given, so fosterAttr[0] belongs to health
    /// and fosterAttr[4] to magic resistance. Reordering the groups in the table would train the
    /// wrong attribute without any error here.
    /// </summary>
    public int[]?[]? fosterAttr; // for each trained attribute: health, attack, magic, armour, magic resistance
    public byte fosterTimes; // trainings at this star
    public int[]? fosterDegree; // scores that part the grades of a training

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        petStar_id = row.TryLong("petStar_id");
        petStar = row.TryByte("petStar");
        pet_id = row.TryLong("pet_id");
        model_id = row.TryLong("model_id");
        icon_atlas = row.TryText("icon_atlas");
        icon_name = row.TryText("icon_name");
        original_painting = row.TryByte("original_painting");
        fosterAttr = row.TryIntLists("fosterAttr");
        fosterTimes = row.TryByte("fosterTimes");
        fosterExpend = row.TryIntLists("fosterExpend");
        fosterDegree = row.TryInts("fosterDegree");
    }
}

/// <summary>What awakening, rebirth and letting go cost or give, by the pet's grade.</summary>
public sealed class PetAwkenNode : QvDataNodeBase
{
    public byte petGrade_id;
    /// <summary>
    /// A jagged array: the item is petAwakenExpend[0][0] and the count petAwakenExpend[0][1], and
    /// the inner array may itself be null.
    /// </summary>
    public int[]?[]? petAwakenExpend; // the first is [item, count]
    /// <summary>
    /// A rectangular array, unlike its two neighbours: the item is petRebirthExpend[0, 0] and the
    /// count petRebirthExpend[0, 1]. Only the whole grid can be null, never a single row, and
    /// Length counts cells, so use GetLength(0) for the number of rows.
    /// </summary>
    public int[,]? petRebirthExpend; // the first is [item, count]
    public int[]?[]? petResolveExpend; // [item, count] by the pet's star

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        petGrade_id = row.TryByte("petGrade_id");
        petAwakenExpend = row.TryIntLists("petAwakenExpend");
        petRebirthExpend = row.TryIntGrid("petRebirthExpend");
        petResolveExpend = row.TryIntLists("petResolveExpend");
    }
}

/// <summary>A place for a pet in battle.</summary>
public sealed class PetPositionUnlockNode : QvDataNodeBase
{
    public byte id;
    public int unlockLevel;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The column is petPosition_id, though the field is plain id.
        id = row.TryByte("petPosition_id");
        unlockLevel = row.TryInt("unlockLevel");
    }
}

/// <summary>A mount.</summary>
public sealed class UIMountNode : QvDataNodeBase
{
    public long mount_id { get; set; }
    public int mount_types { get; set; }
    public int grade { get; set; }
    public int need_lv { get; set; }
    public string name { get; set; }
    public string describe { get; set; }
    public string icon_name { get; set; }
    public string icon_atlas { get; set; }
    public string head_atlas { get; set; }
    public string original_name { get; set; }
    public float ride_z { get; set; }
    public float hp { get; set; }
    public float mp { get; set; }
    public float attack { get; set; }
    public float magic { get; set; }
    public float armor { get; set; }
    public float magic_resist { get; set; }
    public float speed_addition { get; set; }
    public float critical_rate { get; set; }
    public float critical_effect { get; set; }
    public float magic_critical_rate { get; set; }
    public float magic_critical_effect { get; set; }
    public float movement_speed { get; set; }
    public float movement_add { get; set; }
    public float physical_sucking_rate { get; set; }
    public float magic_sucking_rate { get; set; }
    public float reduce_cd { get; set; }
    public float armor_penetration { get; set; }
    public float armor_penetration_rate { get; set; }
    public float magic_penetration { get; set; }
    public float hp_regain { get; set; }
    public float mp_regain { get; set; }
    public float regain_effect { get; set; }
    public float tenacity_rate { get; set; }
    public float physical_protection { get; set; }
    public float magic_protection { get; set; }
    public float physical_rebound { get; set; }
    public float magic_rebound { get; set; }
    public float dodge_rate { get; set; }
    public float hit_ratio { get; set; }
    public float attack_hurt { get; set; }
    public float skill_hurt { get; set; }
    public float striking_distance { get; set; }
    public float field_distance { get; set; }
    /// <summary>
    /// Kept as text, while PetNode holds its model_id as an int, so it has to be parsed before it
    /// is used as a number.
    /// </summary>
    public string model_id { get; set; } // a number of a model
    public float ride_y { get; set; } // height of the rider above the mount
    public float magic_penetration_rate { get; set; }
    /// <summary>
    /// A copy of the attributes taken at the end of parseJson. Setting hp or another property
    /// afterwards doesn't change the array, so code that alters a mount must update both. It is
    /// null before parsing.
    /// </summary>
    public float[] propertyList { get; set; } // by attribute index

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        mount_id = row.Long("mount_id");
        mount_types = row.Int("mount_types");
        name = row.Lang("name");
        describe = row.Lang("describe");
        grade = row.Int("grade");
        model_id = row.Text("model_id");
        icon_name = row.Text("icon_name");
        icon_atlas = row.Text("icon_atlas");
        // Two columns have other names than their properties: head_icon_atlas fills head_atlas,
        // and original_painting on the next line fills original_name.
        head_atlas = row.Text("head_icon_atlas");
        original_name = row.Text("original_painting");
        need_lv = row.Int("need_lv");
        ride_y = row.Float("ride_y");
        ride_z = row.Float("ride_z");
        hp = row.Float("hp");
        mp = row.Float("mp");
        attack = row.Float("attack");
        magic = row.Float("magic");
        armor = row.Float("armor");
        magic_resist = row.Float("magic_resist");
        speed_addition = row.Float("speed_addition");
        critical_rate = row.Float("critical_rate");
        critical_effect = row.Float("critical_effect");
        magic_critical_rate = row.Float("magic_critical_rate");
        magic_critical_effect = row.Float("magic_critical_effect");
        movement_speed = row.Float("movement_speed");
        movement_add = row.Float("movement_add");
        physical_sucking_rate = row.Float("physical_sucking_rate");
        magic_sucking_rate = row.Float("magic_sucking_rate");
        reduce_cd = row.Float("reduce_cd");
        armor_penetration = row.Float("armor_penetration");
        armor_penetration_rate = row.Float("armor_penetration_rate");
        magic_penetration = row.Float("magic_penetration");
        hp_regain = row.Float("hp_regain");
        mp_regain = row.Float("mp_regain");
        regain_effect = row.Float("regain_effect");
        tenacity_rate = row.Float("tenacity_rate");
        physical_protection = row.Float("physical_protection");
        magic_protection = row.Float("magic_protection");
        physical_rebound = row.Float("physical_rebound");
        magic_rebound = row.Float("magic_rebound");
        dodge_rate = row.Float("dodge_rate");
        hit_ratio = row.Float("hit_ratio");
        attack_hurt = row.Float("attack_hurt");
        skill_hurt = row.Float("skill_hurt");
        striking_distance = row.Float("striking_distance");
        field_distance = row.Float("field_distance");

        // This must stay after the reads above, since the values are copied as they stand now. The
        // position is the attribute's index: hp is 0, mp 1, attack 2, and field_distance, the last
        // of 34, is 33. Inserting or moving an entry shifts the index of those behind it, so a new
        // attribute belongs at the end unless the code that uses the indexes changes too.
        propertyList =
        [
            hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect,
            magic_critical_rate, magic_critical_effect, movement_speed, movement_add, physical_sucking_rate,
            magic_sucking_rate, reduce_cd, armor_penetration, armor_penetration_rate, magic_penetration,
            magic_penetration_rate, hp_regain, mp_regain, regain_effect, tenacity_rate, physical_protection,
            magic_protection, physical_rebound, magic_rebound, dodge_rate, hit_ratio, attack_hurt, skill_hurt,
            striking_distance, field_distance,
        ];
    }
}

/// <summary>An older layout of mounts that no table uses.</summary>
public sealed class UIMountAndPetNode : QvDataNodeBase
{
    public long mount_id { get; set; }
    public int mount_types { get; set; }
    public int grade { get; set; }
    public int need_lv { get; set; }
    public int power { get; set; }
    public int intelligence { get; set; }
    public int agility { get; set; }
    public int hp { get; set; }
    public int attack { get; set; }
    public int armor { get; set; }
    public int magic_resist { get; set; }
    public int critical { get; set; }
    public int dodge { get; set; }
    public int hit_ratio { get; set; }
    public int armor_penetration { get; set; }
    public int magic_penetration { get; set; }
    public int suck_blood { get; set; }
    public int tenacity { get; set; }
    public int movement_speed { get; set; }
    public int attack_speed { get; set; }
    public int released { get; set; }
    public string name { get; set; }
    public string describe { get; set; }
    public string model_id { get; set; }
    public string icon_name { get; set; }
    public long[]? cprice { get; set; }
    /// <summary>
    /// The indexes differ from those of UIMountNode: attack is 4 here and 2 there, so an index for
    /// one list must not be used on the other. The entries are int here and float there.
    /// </summary>
    public int[] propertyList { get; set; }

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        mount_id = row.Long("mount_id");
        mount_types = row.Int("mount_types");
        name = row.Text("name");
        describe = row.Text("describe");
        grade = row.Int("grade");
        // The raw cell is looked at first, and the conversion to long runs only if it holds an int
        // array. A missing value, a single number or an array of another type such as long gives
        // null, while an empty int array still passes the test and goes on to Longs.
        cprice = row.Find("cprice") is int[] ? row.Longs("cprice") : null;
        model_id = row.Text("model_id");
        icon_name = row.Text("icon_name");
        need_lv = row.Int("need_lv");
        power = row.Int("power");
        intelligence = row.Int("intelligence");
        agility = row.Int("agility");
        hp = row.Int("hp");
        attack = row.Int("attack");
        armor = row.Int("armor");
        magic_resist = row.Int("magic_resist");
        critical = row.Int("critical");
        dodge = row.Int("dodge");
        hit_ratio = row.Int("hit_ratio");
        armor_penetration = row.Int("armor_penetration");
        magic_penetration = row.Int("magic_penetration");
        suck_blood = row.Int("suck_blood");
        tenacity = row.Int("tenacity");
        movement_speed = row.Int("movement_speed");
        attack_speed = row.Int("attack_speed");
        released = row.Int("released");

        // Built last because it copies the values just read. It has 17 entries, from power at 0
        // and hp at 3 to released at 16, and that order is fixed for whoever reads it by index.
        propertyList =
        [
            power, intelligence, agility, hp, attack, armor, magic_resist, critical, dodge, hit_ratio, armor_penetration,
            magic_penetration, suck_blood, tenacity, movement_speed, attack_speed, released,
        ];
    }
}
