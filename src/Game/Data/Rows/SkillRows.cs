using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An attack or a skill of a hero, monster, boss or tower.</summary>
public partial class SkillNode : QvDataNodeBase
{
    public long skill_id, hero_id;
    public string name, skill_name, skill_atlas, skill_icon, sound, hit_sound;
    public bool isSingle, ignoreTerrain, isPierce;
    public float flight_speed, max_fly, aoe_long, aoe_wide, angle, length_base, efficiency_time, effect_time, range,
        releaseDelay;
    public SkillCastType skill_type;
    public rangeType range_type;
    public int energy, alerted_position, hit_type;
    public TargetState target;
    public ChoseTarget choseTarget;
    public float[]? interval_time, damage_ratio, base_num1, growth_ratio1, skill_ratio, buff_base_num1, buff_growth_ratio1,
        buff_ratio, buff_add_time;
    public int[]? nullity_type, influence_type, stats, buff_stats, buffs_target;
    public byte missable;
    public object?[]? specialBuffs, life_drain;
    public long[]? skill_parts, add_state;
    public string? hit_effect;
    public double[]? alerted_size;
    public string des; // with marks that GetSkillDes fills
    public string spell_motion; // the animation; attacks use attack1 to attack3
    public byte target_ceiling; // the most targets; also how often the skill bounces or how many it summons
    public byte attack_type; // 1 counts as an attack, 2 and 3 as a skill
    public byte types; // 1 physical, 2 magic, 3 fixed damage
    public float dist; // cast range
    public float castBefore; // share of the animation after which the next attack may start
    public int site; // the skill's number 1 to 5, 0 for an attack
    public int seat; // its place on the control panel, 0 for an attack
    public int alertedType; // shape of a boss skill's warning area, 0 for none
    public RangenValue rangenValue = new(); // what the player aims with
    public int isFiringPoint; // which of the unit's four emission points the effect starts from
    public float cooling; // cooldown in seconds
    public List<List<int>> buff_target = [];
    public float warn_time = 1; // seconds that a warning area shows
    public float animatorTime = 1; // how fast the attack animation plays; 0 freezes it
    public float hit_effect_destroy_time = 0.5f; // seconds
    public int castOrder; // set by the unit that has the skill
    public object[]? battleEffects;
    public BattleRange? battleRange;
    public string c3 = "d18609", c4 = "6ae878"; // colours of what an attribute adds

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        skill_id = row.TryLong("skill_id");
        name = row.TryText("name");
        hero_id = row.TryLong("hero_id");
        skill_name = row.TryLang("skill_name");
        des = row.TryLang("des");
        skill_atlas = row.TryText("icon_atlas");
        skill_icon = row.TryText("skill_icon");
        spell_motion = row.TryText("skill_motion");
        sound = row.TryText("sound");
        hit_sound = row.TryText("hit_sound");
        target_ceiling = row.TryByte("target_ceiling");
        attack_type = row.TryByte("attack_type");
        types = row.TryByte("types");
        dist = row.TryFloat("dist");
        castBefore = row.TryFloat("end_motion");
        isSingle = row.Has("singular_aoe") && (!row.Given("singular_aoe") || row.Byte("singular_aoe") == 0);
        ignoreTerrain = row.Given("ignore_terrain") && row.Byte("ignore_terrain") == 0;
        isPierce = row.Given("pierce through") && row.Byte("pierce through") == 0;
        flight_speed = row.TryFloat("flight_speed");
        max_fly = row.Given("max_fly") ? row.Float("max_fly") : 0;
        skill_type = (SkillCastType)(row.Given("skill_type") ? row.Byte("skill_type") : 0);
        range_type = (rangeType)row.Byte("range_type", 0);
        aoe_long = row.TryFloat("aoe_long");
        aoe_wide = row.TryFloat("aoe_wide");
        angle = row.TryFloat("angle");
        site = row.TryInt("site");
        seat = row.TryInt("seat");
        alertedType = row.TryInt("alerted_type");
        length_base = row.TryFloat("length_base");
        energy = row.TryInt("energy");
        target = (TargetState)row.Int("target", 0);
        choseTarget = (ChoseTarget)row.Int("choose_target", 0);
        if (Json.Values(row.Find("rangen_type")) != null)
            rangenValue = new RangenValue(Array.ConvertAll(row.Numbers<float>("rangen_type")!, NumberText.Of));
        interval_time = row.NumbersIfThere<float>("interval_time");
        damage_ratio = row.NumbersIfThere<float>("damage_ratio");
        nullity_type = row.Find("nullity_type") as int[];
        influence_type = row.Find("influence_type") as int[];
        missable = row.TryByte("missable");
        efficiency_time = row.TryFloat("efficiency_time");
        effect_time = row.TryFloat("effect_time");
        isFiringPoint = row.TryIntIfThere("firing");
        cooling = row.TryFloat("cooling");
        base_num1 = row.NumbersIfThere<float>("base_num1");
        growth_ratio1 = row.NumbersIfThere<float>("growth_ratio1");
        skill_ratio = row.NumbersIfThere<float>("skill_ratio");
        stats = row.Find("stats") as int[];
        buff_stats = row.Find("buff_stats") as int[];
        buff_base_num1 = row.NumbersIfThere<float>("buff_base_num1");
        buff_growth_ratio1 = row.NumbersIfThere<float>("buff_growth_ratio1");
        buff_ratio = row.NumbersIfThere<float>("buff_ratio");
        buff_add_time = row.NumbersIfThere<float>("buff_add_time");
        if (row.Has("buff_target"))
            buff_target = [.. row.FullLists("buff_target").Select(static list => list.ToList())];
        buffs_target = row.Find("buffs_target") as int[];
        specialBuffs = row.Given("special_buffs") ? row.Values("special_buffs") : null;
        skill_parts = row.NumbersIfThere<long>("skill_parts");
        add_state = row.NumbersIfThere<long>("add_state");
        range = row.TryFloat("dist");
        warn_time = row.TryFloat("warn_time");
        animatorTime = row.TryFloat("actuation time");
        life_drain = Json.Values(row.Find("life_drain"));
        alerted_position = row.TryIntIfThere("alerted_position");
        hit_type = row.TryIntIfThere("hit_type");
        hit_effect = row.TryTextIfThere("hit_effect");
        hit_effect_destroy_time = row.TryFloatIfThere("hit_effect_destroy_time", hit_effect_destroy_time);
        alerted_size = row.Find("alerted_size") as double[];
        releaseDelay = row.TryFloatIfThere("releaseDelay");
        battleRange = new SectorRange(range);
    }
}

/// <summary>A buff by its id: name, kind, icon and order. Battles know no buff without a row.</summary>
public sealed class SkillBuffNode : QvDataNodeBase
{
    public string buffName, desc, buffIcon;
    public BuffType type;
    public buffActionType buffActionType;
    public int priorityBuff, priorityShow;
    public string effect; // under Effect/Prefabs/Buff/
    public int effectPos; // the attachment point of the buff's effect on the unit
    public int damageType; // as the types of a skill
    public int skill_label; // a tag of skills that give the buff

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        effect = row.ToText("state_effects");
        buffName = TI18N.GetLang(row.Text("state_name"));
        desc = TI18N.GetLang(row.Text("description"));
        effectPos = row.PlainInt("effect_pos");
        type = (BuffType)row.PlainInt("types");
        buffActionType = (buffActionType)(row["action_type"] == null ? 0 : row.PlainInt("action_type"));
        priorityBuff = row.PlainInt("priority_buff");
        priorityShow = row.PlainInt("priority_show");
        damageType = row["damage_types"] == null ? 0 : row.PlainInt("damage_types");
        skill_label = row.TryInt("skill_label");
        buffIcon = row.TryText("BUFF_icon");
    }
}

/// <summary>What raising each of a hero's four skills costs, by the skill's level.</summary>
public sealed class UpGradeSkillConsume : QvDataNodeBase
{
    public int[] skillsike = new int[4];

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        skillsike[0] = row.Int("skill1");
        skillsike[1] = row.Int("skill2");
        skillsike[2] = row.Int("skill3");
        skillsike[3] = row.Int("skill4");
    }
}

/// <summary>An effect of the expression-driven skill model.</summary>
public sealed class SkillEffectNode : QvDataNodeBase
{
    public string config; // a format text; its arguments come from the skill
    public int effectTiming; // milliseconds
    public SkillEffectType effectType;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        config = row.Text("effects");
    }
}

/// <summary>A passive skill: the ids of up to four triggers, 0 for none.</summary>
public sealed class PassivityTriggerNode : QvDataNodeBase
{
    public int Passivity_Item_One, Passivity_Item_Two, Passivity_Item_Three, Passivity_Item_Four;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        Passivity_Item_One = row.Int("Passivity_Item_One");
        Passivity_Item_Two = row.Int("Passivity_Item_Two");
        Passivity_Item_Three = row.Int("Passivity_Item_Three");
        Passivity_Item_Four = row.Int("Passivity_Item_Four");
    }
}

/// <summary>One trigger of a passive skill.</summary>
public sealed class PassivityTriggerItemNode : QvDataNodeBase
{
    public int[]? Passivity_children;
    public int Passivity_Value_Type; // 1 follows the unit's health
    public int Passivity_Type; // 1 a counter, 4 a share of the unit's health
    public string Passivity_Value; // the threshold
    public int Passivity_Relation; // how to compare

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        Passivity_Value_Type = row.Int("Passivity_Value_Type");
        Passivity_Type = row.Int("Passivity_Type");
        Passivity_Value = row.Text("Passivity_Value");
        Passivity_Relation = row.Int("Passivity_Relation");
        Passivity_children = row.Find("Passivity_children") as int[];
    }
}
