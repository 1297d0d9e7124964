using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero as the JSON table tells it; screens and battles read the hero's message instead.</summary>
public sealed class HeroNode : QvDataNodeBase
{
    public int released, types, rarity, attribute_type, dw_type, attribute, sex, init_star, soul_gem, attack_count;
    public long hero_id;
    public string name, info;
    public int[]? recommend_equip, mount_types, describe, skinId, fate_hero, skill_order, skill_forbidden, equipment,
        equipment_add, passiveAttr, passiveAttr_unlockStar;
    public double[]? attribute_value;
    public string? characteristic;
    public long[] skill_id;
    public object?[]? skill1_id;
    public float[]? summontime;
    public float[]? rate1, rate2, rate3, rate4, rate5, rate6;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.Int("released");
        if (released != 1)
            return;
        hero_id = row.Long("hero_id");
        types = row.Int("types");
        name = row.Lang("name");
        rarity = row.TryInt("rarity");
        recommend_equip = row.TryInts("recommend_equip");
        mount_types = row["mount_types"] as int[];
        describe = row["describe"] as int[];
        skinId = row["skin_id"] as int[];
        fate_hero = row.TryInts("fate_hero");
        attribute_type = row.Int("attribute_type");
        dw_type = row.Int("dw_type");
        attribute_value = row.Find("attribute_value") switch
        {
            int[] whole => Array.ConvertAll(whole, static i => (double)i),
            double[] fractions => fractions,
            _ => null,
        };
        info = row.TryLang("info");
        skill_order = row["skill_order"] as int[];
        attribute = row.Int("attribute");
        sex = row.Int("sex");
        init_star = row.Int("init_star");
        characteristic = row.Lang("characteristic", null);
        soul_gem = row.Int("soul_gem");
        skill_id = row.Longs("skill_id");
        skill1_id = Json.Values(row["skill1_id"]);
        summontime = row.Numbers<float>("summontime");
        skill_forbidden = row["skill_forbidden"] as int[];
        equipment = row.Find("equipment") as int[];
        equipment_add = row.Find("equipment_add") as int[];
        passiveAttr = row.TryInts("passiveAttr");
        passiveAttr_unlockStar = row.TryInts("passiveAttr_unlockStar");
        attack_count = row.TryInt("attack_degree");
    }
}

/// <summary>A passive attribute of heroes.</summary>
public sealed class HeroPassiveAttrNode : QvDataNodeBase
{
    public string passiveAttr_icon, passiveAttr_name, description, attrname;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        passiveAttr_icon = row.TryText("passiveAttr_icon");
        passiveAttr_name = row.TryLang("passiveAttr_name");
        description = row.TryLang("description");
        attrname = row.TryLang("attrname");
    }
}

/// <summary>A passive attribute at one level; the id is the attribute's id followed by the level in three digits.</summary>
public sealed class HeroPassiveAttrlevelNode : QvDataNodeBase
{
    public double[]? passiveAttr_Attributes;
    public int[]? upgradeExpend; // what the next level costs, as [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        if (row.Given("passiveAttr_Attributes") && row.Values("passiveAttr_Attributes") is [var attributes, ..])
            passiveAttr_Attributes = row.Numbers<double>("passiveAttr_Attributes", attributes);
        if (row.Given("upgradeExpend") && row.FullLists("upgradeExpend") is [var price, ..])
            upgradeExpend = price;
    }
}

/// <summary>A hero level: experience and how well armour holds against an attacker of this level.</summary>
public sealed class HeroUpGradeNode : QvDataNodeBase
{
    public int id;
    public int exp; // needed for the next level
    public float injury; // the mitigation constant of an attacker of this level
    public float adjust; // the mitigation factor of an attacker of this level

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        exp = row.Int("exp");
        injury = row.Float("Injury");
        adjust = row.TryFloat("adjust");
    }
}

/// <summary>What summoning and raising stars cost for heroes of a rarity.</summary>
public sealed class UpgradeRarityConsumeNode : QvDataNodeBase
{
    public int call_stone_num; // soul stones for a summon
    public int convert_stone_num; // soul stones for drawing a hero again
    public int[]? stone_num_star; // soul stones by the star to raise from
    public long[]? gold_num_star; // gold by the star to raise from

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        call_stone_num = row.TryInt("call_stone_num");
        convert_stone_num = row.TryInt("convert_stone_num");
        stone_num_star = row.TryInts("stone_num_star");
        gold_num_star = row.TryLongs("gold_num_star");
    }
}

/// <summary>How an attribute is shown, by its index.</summary>
public sealed class AttributeParticularsNode : QvDataNodeBase
{
    public string attributeName;
    public byte isShowPercentage; // 1 for attributes shown as a percentage

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        attributeName = row.TryLang("attributeName");
        isShowPercentage = row.TryByte("isShowPercentage");
    }
}

/// <summary>Weights that turn attributes into fight capacity: row 1 for heroes, row 2 for pets.</summary>
public sealed class AfcNode : QvDataNodeBase
{
    public float movement_speed, movement_add, field_distance, hp, mp, attack, armor, magic_resist, hit_ratio, attack_hurt,
        skill_hurt, armor_penetration, magic_penetration, magic, critical_rate, critical_effect, magic_critical_rate,
        magic_critical_effect, reduce_cd, dodge_rate, armor_penetration_rate, magic_penetration_rate, physical_sucking_rate,
        magic_sucking_rate, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound,
        speed_addition, regain_effect, hp_regain, mp_regain, striking_distance, hp_regain_value;
    public int hurt_addition, hurt_remission;
    public float[] propertylist; // the weights by attribute index

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        movement_speed = row.TryFloatIfThere("movement_speed");
        movement_add = row.TryFloatIfThere("movement_add");
        field_distance = row.TryFloatIfThere("field_distance");
        hp = row.TryFloatIfThere("hp");
        mp = row.TryFloatIfThere("mp");
        attack = row.TryFloatIfThere("attack");
        armor = row.TryFloatIfThere("armor");
        magic_resist = row.TryFloatIfThere("magic_resist");
        hit_ratio = row.TryFloatIfThere("hit_ratio");
        attack_hurt = row.TryFloatIfThere("attack_hurt");
        skill_hurt = row.TryFloatIfThere("skill_hurt");
        armor_penetration = row.TryFloatIfThere("armor_penetration");
        magic_penetration = row.TryFloatIfThere("magic_penetration");
        magic = row.TryFloatIfThere("magic");
        critical_rate = row.TryFloatIfThere("critical_rate");
        critical_effect = row.TryFloatIfThere("critical_effect");
        magic_critical_rate = row.TryFloatIfThere("magic_critical_rate");
        magic_critical_effect = row.Float("magic_critical_effect", 0);
        reduce_cd = row.Float("reduce_cd", 0);
        dodge_rate = row.Float("dodge_rate", 0);
        armor_penetration_rate = row.Float("armor_penetration_rate", 0);
        magic_penetration_rate = row.Float("magic_penetration_rate", 0);
        physical_sucking_rate = row.Float("physical_sucking_rate", 0);
        magic_sucking_rate = row.Float("magic_sucking_rate", 0);
        tenacity_rate = row.Float("tenacity_rate", 0);
        physical_protection = row.Float("physical_protection", 0);
        magic_protection = row.Float("magic_protection", 0);
        physical_rebound = row.Float("physical_rebound", 0);
        magic_rebound = row.Float("magic_rebound", 0);
        speed_addition = row.Float("speed_addition", 0);
        regain_effect = row.Float("regain_effect", 0);
        hp_regain = row.Float("hp_regain", 0);
        mp_regain = row.Float("mp_regain", 0);
        striking_distance = row.Float("striking_distance", 0);
        hp_regain_value = row.Float("hp_regain_value", 0);

        propertylist = AttributeList.Of(hp_regain_value,
        [
            hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect,
            magic_critical_rate, magic_critical_effect, movement_speed, movement_add, physical_sucking_rate,
            magic_sucking_rate, reduce_cd, armor_penetration, armor_penetration_rate, magic_penetration,
            magic_penetration_rate, hp_regain, mp_regain, regain_effect, tenacity_rate, physical_protection,
            magic_protection, physical_rebound, magic_rebound, dodge_rate, hit_ratio, attack_hurt, skill_hurt,
            striking_distance, field_distance,
        ]);
    }
}

/// <summary>A 3D model and the sizes of the unit that wears it.</summary>
public sealed class ModelNode : QvDataNodeBase
{
    public int id;
    public string respath;
    public float colliderRadius;
    public float navRadius; // of the navigation agent
    public int[]? modelDataType; // the model_parameter row for each kind of showcase
    public float showSize; // size of the target marker
    public float colliderCenterY = 0.3f;
    public float colliderHeight = 0.8f;
    public float modelPosY; // height offset in dialogues
    public string modelRoot, modelPath, modelLowPath; // folder, name, name for weak devices

    public override void parseJson(object? jd)
    {
        try
        {
            Read(new Cells(jd));
        }
        catch (Exception e)
        {
            Log.Error($"Message:model {id}: {e.Message}\nSource:{e.Source}\nStackTrace:{e.StackTrace}");
        }
    }

    /// <summary>A model that is told only in part still shows.</summary>
    private void Read(Cells row)
    {
        id = row.Int("id");
        respath = row.Text("respath");
        var slash = respath.LastIndexOf('/') + 1;
        (modelRoot, modelPath) = (respath[..slash], respath[slash..]);
        modelLowPath = modelPath + "_low";
        navRadius = row.Float("navSize");
        colliderRadius = row.Float("colliderSize");
        modelDataType = row.TryInts("ModelDataType");
        showSize = row.TryFloat("showSize");
        if (row.Given("colliderCenter") && row.Values("colliderCenter").Length > 1)
            colliderCenterY = row.Numbers<float>("colliderCenter")![1];
        colliderHeight = row.Float("colliderHeight", colliderHeight);
        modelPosY = row.Float("modelPosition_dialogue", 0);
    }
}

/// <summary>How a model stands in a showcase, and from where the camera sees it.</summary>
public sealed class ModelParameterNode : QvDataNodeBase
{
    public long id;
    public Vector3 modelLocalPosition, modelLocalRotation, modelLocalScale, cameraLocalPosition, cameraLocalRotation;
    public int cameraFieldOfView;
    public int AnimType; // not 0: the model shows its entrance

    public override void parseJson(object? jd)
    {
        if (jd == null)
            return;
        var row = new Cells(jd);
        double[] numbers = [0, 0, 0];
        id = row.TryLong("id");
        modelLocalPosition = Vector(row, "modelLocalPosition", ref numbers);
        modelLocalRotation = Vector(row, "modelLocalRotation", ref numbers);
        modelLocalScale = Vector(row, "modelLocalScale", ref numbers);
        cameraLocalPosition = Vector(row, "cameraLocalPosition", ref numbers);
        cameraLocalRotation = Vector(row, "cameraLocalRotation", ref numbers);
        cameraFieldOfView = row.TryInt("cameraFieldOfView");
        AnimType = row.TryInt("AnimType");
    }

    /// <summary>A vector that is missing repeats the one before it.</summary>
    private static Vector3 Vector(Cells row, string column, ref double[] numbers)
    {
        numbers = row.TryDoubles(column, numbers)!;
        return numbers.Length >= 3
            ? new Vector3((float)numbers[0], (float)numbers[1], (float)numbers[2])
            : throw new BadCellException(column, "is no vector of three numbers");
    }
}

/// <summary>An account level and its limits.</summary>
public sealed class PlayerLevelUpNode : QvDataNodeBase
{
    public int exp, heroLvLimit, maxPower, maxVitality, max_blacklist, max_stranger, max_attention;
    public int rewardPower; // energy given on reaching the level
    public int maxFiend; // friends, before what VIP adds
    public int resurrection_cd; // seconds until a fallen hero returns

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        exp = row.Int("exp");
        heroLvLimit = row.Int("hero_lv_limit");
        rewardPower = row.Int("power_reward");
        maxPower = row.Int("max_power");
        maxFiend = row.Int("max_friend");
        maxVitality = row.Int("max_vitality");
        resurrection_cd = row.Int("resurrection_cd");
        max_blacklist = row.Int("max_blacklist");
        max_stranger = row.Int("max_stranger");
        max_attention = row.TryInt("max_attention");
    }
}

/// <summary>Parts of random names for new players.</summary>
public sealed class PlayerNameNode : QvDataNodeBase
{
    public string? name, sign, surname;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        name = row["name"] == null ? null : row.Lang("name");
        sign = row["sign"] == null ? null : row.Text("sign");
        surname = row["surname"] == null ? null : row.Lang("surname");
    }
}

/// <summary>A portrait, or from id 20001 up a portrait frame.</summary>
public sealed class RoleIconAttrNode : QvDataNodeBase
{
    public long icon_id;
    public string icon_name;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        icon_id = row.Long("icon_id");
        icon_name = row.Text("icon_name");
    }
}
