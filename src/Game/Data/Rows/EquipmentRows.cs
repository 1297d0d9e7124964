/*
 * Turns JSON table rows about equipment into typed objects: base attributes, level factors,
 * upgrade costs, bonuses, breakdown yields and combining chances. In each class parseJson wraps
 * the raw row in a Cells reader and copies columns into public fields, so an object holds only
 * defaults until parseJson has run. The classes don't call one another; code that wants the
 * attributes of a strengthened position has to bring the rows together itself. Two go beyond plain
 * copying: EquipPositionAddNode also builds an array by attribute index, and ResolveNode passes
 * its id on to an item's state.
 */
namespace Harbour.Game;

/// <summary>The base attributes of one of a hero's equipment positions.</summary>
public sealed class EquipPositionNode : QvDataNodeBase
{
    public float hp, mp, attack, magic, armor, magic_resist;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        hp = row.Float("hp", 0);
        mp = row.Float("mp", 0);
        attack = row.Float("attack", 0);
        magic = row.Float("magic", 0);
        armor = row.Float("armor", 0);
        magic_resist = row.Float("magic_resist", 0);
    }
}

/// <summary>By how much a position's strengthen level multiplies its attributes.</summary>
public sealed class EquipPostionLvNode : QvDataNodeBase
{
    public float factor;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The fallback is 1 because the factor multiplies: 200 attack times 1 stays 200, whereas 0
        // would wipe the attributes out.
        factor = row.TryFloat("factor", 1);
    }
}

/// <summary>What a hero gains once all positions reach a strengthen level. Rows that aren't released give nothing.</summary>
public sealed class EquipPositionAddNode : QvDataNodeBase
{
    public int released, equipment_lv;
    public string? description;
    /// <summary>
    /// These values are held twice, here by name and in base_Propers by index. The array is filled
    /// at the end of parseJson, so a later change to one of these fields doesn't reach it.
    /// </summary>
    public float hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect,
        magic_critical_rate, magic_critical_effect, movement_speed, movement_add, physical_sucking_rate, magic_sucking_rate,
        reduce_cd, armor_penetration, armor_penetration_rate, magic_penetration, magic_penetration_rate, hp_regain,
        mp_regain, regain_effect, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound,
        dodge_rate, hit_ratio, attack_hurt, skill_hurt, hp_regain_value;
    /// <summary>
    /// Starts as zeros rather than null, so a row that isn't released can still be summed by index
    /// and adds nothing.
    /// </summary>
    public float[] base_Propers = new float[AttributeList.Length]; // by attribute index

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.Int("released", 0);
        // Stops before the other columns are read, so they don't matter in a row that isn't
        // released: in a new object the numbers stay 0 and the description null. The fallback of 0
        // above makes a row without the column count as not released.
        if (released != 1)
            return;
        equipment_lv = row.Int("equipment_lv", 0);
        description = row.Lang("description", null);
        hp = row.Float("hp", 0);
        mp = row.Float("mp", 0);
        attack = row.Float("attack", 0);
        magic = row.Float("magic", 0);
        armor = row.Float("armor", 0);
        magic_resist = row.Float("magic_resist", 0);
        speed_addition = row.Float("speed_addition", 0);
        critical_rate = row.Float("critical_rate", 0);
        critical_effect = row.Float("critical_effect", 0);
        magic_critical_rate = row.Float("magic_critical_rate", 0);
        magic_critical_effect = row.Float("magic_critical_effect", 0);
        movement_speed = row.Float("movement_speed", 0);
        movement_add = row.Float("movement_add", 0);
        physical_sucking_rate = row.Float("physical_sucking_rate", 0);
        magic_sucking_rate = row.Float("magic_sucking_rate", 0);
        reduce_cd = row.Float("reduce_cd", 0);
        armor_penetration = row.Float("armor_penetration", 0);
        armor_penetration_rate = row.Float("armor_penetration_rate", 0);
        magic_penetration = row.Float("magic_penetration", 0);
        magic_penetration_rate = row.Float("magic_penetration_rate", 0);
        hp_regain = row.Float("hp_regain", 0);
        mp_regain = row.Float("mp_regain", 0);
        regain_effect = row.Float("regain_effect", 0);
        tenacity_rate = row.Float("tenacity_rate", 0);
        physical_protection = row.Float("physical_protection", 0);
        magic_protection = row.Float("magic_protection", 0);
        physical_rebound = row.Float("physical_rebound", 0);
        magic_rebound = row.Float("magic_rebound", 0);
        dodge_rate = row.Float("dodge_rate", 0);
        hit_ratio = row.Float("hit_ratio", 0);
        attack_hurt = row.Float("attack_hurt", 0);
        skill_hurt = row.Float("skill_hurt", 0);
        hp_regain_value = row.Float("hp_regain_value", 0);

        // The place in this list decides which attribute a number belongs to, since the names are
        // lost here. The 32 entries have the same order as the first 32 of AfcNode.propertylist,
        // so change both together to keep values and weights aligned. hp_regain_value isn't in the
        // list; it goes in as an argument of its own.
        base_Propers = AttributeList.Of(hp_regain_value,
        [
            hp, mp, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect, magic_critical_rate,
            magic_critical_effect, movement_speed, movement_add, physical_sucking_rate, magic_sucking_rate, reduce_cd,
            armor_penetration, armor_penetration_rate, magic_penetration, magic_penetration_rate, hp_regain, mp_regain,
            regain_effect, tenacity_rate, physical_protection, magic_protection, physical_rebound, magic_rebound, dodge_rate,
            hit_ratio, attack_hurt, skill_hurt,
        ]);
    }
}

/// <summary>What strengthening to this level costs.</summary>
public sealed class EquipUpgradeNode : QvDataNodeBase
{
    public long consume; // gold
    public long[,]? break_item; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        consume = row.Long("consume");
        // Null when the row has no materials, so check before indexing. In the grid [i, 0] is the
        // item and [i, 1] its count: [[101, 3], [102, 1]] gives 102 at [1, 0].
        break_item = row.Has("break_item") ? row.Grid("break_item", skipOthers: true) : null;
    }
}

/// <summary>A bonus for strengthened equipment.</summary>
public sealed class IntensifyResonanceNode : QvDataNodeBase
{
    public string property_describe, description;
    public int type_id;
    public int equipment_lv; // strengthen level from which it counts
    public int dw; // the group it belongs to
    public float value; // a share: 0.05 is 5 %

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        equipment_lv = row.Int("equipment_lv");
        property_describe = row.Lang("property_describe");
        description = row.Lang("description");
        dw = row.Int("dw");
        type_id = row.Int("type_id");
        value = row.Float("value");
    }
}

/// <summary>What breaking down a piece of equipment can yield.</summary>
public sealed class ResolveNode : QvDataNodeBase
{
    public long id;
    public int items_num;
    public long[]? items;
    public int[]? item_prob;
    /// <summary>
    /// Kept as the raw cell without conversion, so whoever uses it has to test its type first.
    /// </summary>
    public object? num_section;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryLong("id");
        items_num = row.TryInt("items_num");
        // items and item_prob come from separate columns, and their lengths aren't compared here.
        items = row.TryLongs("items");
        item_prob = row.TryInts("item_prob");
        num_section = row.Find("num_section");
    }

    /// <summary>
    /// Needs parseJson to have run, or it writes 0. Only the id goes into the caller's state; the
    /// yields stay in this row.
    /// </summary>
    public void setData(ref ItemNodeState itemstate) => itemstate.disassemble_id = id;
}

/// <summary>Combining items of a grade: cost and chance.</summary>
public sealed class CompoundNode : QvDataNodeBase
{
    public int syn_gold;
    public bool released;
    public float syn_probability; // a share: 0.3 is 30 %

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        syn_gold = row.Int("syn_gold");
        // Only 1 counts as released; 0 or 2 gives false. The other columns are read either way, so
        // gold and chance are filled even when this is false.
        released = row.Byte("released") == 1;
        syn_probability = row.Float("syn_probability");
    }
}
