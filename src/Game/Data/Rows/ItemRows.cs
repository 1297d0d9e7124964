/*
 * Turns rows of the item tables into typed records and copies what they hold into the common
 * ItemNodeState. A row goes through parseJson first, which wraps the raw value in Cells, reads the
 * shared columns with ReadItem or TryReadItem and then its own, and only after that has setData
 * something to tell. Equipment and fragment rows look at released before anything else and stop
 * there unless it is 1. The state receives the rows' own arrays rather than copies, and for
 * fragments it answers several properties from the item behind target_id, so a value written here
 * isn't always the one read back.
 */
namespace Harbour.Game;

/// <summary>A row of one of the item tables, with what all of them know.</summary>
public abstract class ItemRow : QvDataNodeBase
{
    public long props_id;
    public string? name, describe, icon_atlas, icon_name;
    public int grade, piles, released, sprice;
    public int types; // as ItemType
    public int[]? cprice, drop_fb;

    /// <summary>Reads what all items have. A bad cell fails the row.</summary>
    protected void ReadItem(Cells row, string id = "props_id")
    {
        // The caller may name another key column, but it still lands in props_id.
        props_id = row.Long(id);
        name = row.Lang("name");
        types = row.Int("types");
        describe = row.Lang("describe");
        grade = row.Int("grade");
        // Null stands for a table without this column, which keeps it apart from a price list that
        // is there but empty.
        cprice = row.Has("cprice") ? row.Ints("cprice") : null;
        sprice = row.Int("sprice");
        icon_atlas = row.Text("icon_atlas", null);
        icon_name = row.Text("icon_name");
        // The cast gives null instead of failing when the cell holds anything but an int array.
        drop_fb = row["drop_fb"] as int[];
        released = row.Int("released");
        piles = row.Int("piles");
    }

    /// <summary>The same where a bad cell is logged and the rest of the row holds.</summary>
    protected void TryReadItem(Cells row, string id = "props_id")
    {
        props_id = row.TryLong(id);
        name = row.TryLang("name");
        types = row.TryInt("types");
        describe = row.TryLang("describe");
        grade = row.TryInt("grade");
        cprice = row.TryIntsIfThere("cprice");
        sprice = row.TryIntIfThere("sprice");
        icon_atlas = row.TryTextIfThere("icon_atlas");
        icon_name = row.TryText("icon_name");
        drop_fb = row.Find("drop_fb") as int[];
        released = row.TryInt("released");
        // Without the column the value set before parsing stays: 999 for equipment, from its
        // constructor, and 0 for a fragment, which sets none.
        piles = row.Has("piles") ? row.TryInt("piles") : piles;
    }

    /// <summary>Tells what the row knows of its item.</summary>
    public virtual void setData(ref ItemNodeState itemstate)
    {
        // Only what is assigned here and in the override changes. A state that is used for a
        // second item keeps the rest from the first, such as target_id when equipment follows a
        // fragment.
        itemstate.props_id = props_id;
        itemstate.sprice = sprice;
        itemstate.name = name;
        itemstate.describe = describe;
        itemstate.icon_atlas = icon_atlas;
        itemstate.icon_name = icon_name;
        itemstate.grade = grade;
        itemstate.piles = piles;
        itemstate.released = released;
        // This number decides how the state answers: with 29, Debris, it takes grade, propertylist
        // and others from the target item and builds describe itself. The setters store the raw
        // values either way, so it doesn't matter that types comes after name and grade.
        itemstate.types = types;
        // The row and the state share this array and drop_fb, so a change made through one shows
        // in the other.
        itemstate.cprice = cprice;
        itemstate.drop_fb = drop_fb;
    }
}

/// <summary>A general item.</summary>
public sealed class ItemNode : ItemRow
{
    public long target_id;
    public short skill_point, power_add;
    public int exp_gain, pet_exp;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row);
        target_id = row.Long("target_id");
        skill_point = row.Short("skill_point");
        // These two are read leniently, so a bad cell here costs only its own value, while one in
        // target_id, skill_point or power_add fails the row.
        exp_gain = row.TryInt("exp_gain");
        pet_exp = row.TryInt("pet_exp");
        power_add = row.Short("power_add");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.target_id = target_id;
        itemstate.skill_point = skill_point;
        itemstate.exp_gain = exp_gain;
        itemstate.pet_exp = pet_exp;
        itemstate.power_add = power_add;
    }
}

/// <summary>A piece of equipment. Rows that aren't released hold nothing else.</summary>
public sealed class ItemEquipNode : ItemRow
{
    public byte place;
    public long disassemble_id;
    public string _describe2, _describe3, _describe4, suit_name;
    public int recommend_hero, hp, mp, syn_cost;
    public short break_lv, recommended_priority;
    public int[]? profession_limit, suit_id;
    public GearDeed deed;
    public float movement_speed, movement_add, field_distance, attack, armor, magic_resist, hit_ratio, attack_hurt,
        skill_hurt, armor_penetration, magic_penetration, magic, critical_rate, critical_effect, magic_critical_rate,
        magic_critical_effect, reduce_cd, dodge_rate, armor_penetration_rate, magic_penetration_rate,
        physical_sucking_rate, magic_sucking_rate, tenacity_rate, physical_protection, magic_protection, physical_rebound,
        magic_rebound, speed_addition, regain_effect, hp_regain, mp_regain, striking_distance, hp_regain_value;
    public long[,]? syn_condition; // lists of [item, count]
    public float[]? propertylist; // by attribute index

    /// <summary>
    /// Set before parsing so that TryReadItem can keep it for tables without a piles column. Rows
    /// that aren't released report 999 as well.
    /// </summary>
    public ItemEquipNode() => piles = 999;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // Read ahead of the shared columns because it decides whether they are read at all. With 0
        // or 2, for example, props_id stays 0 and the arrays stay null.
        released = row.Byte("released");
        if (released != 1)
            return;
        TryReadItem(row);
        recommend_hero = row.TryInt("recommend_hero");
        place = row.TryByte("place");
        break_lv = row.TryShort("break_lv");
        recommended_priority = row.TryShort("Recommended_priority");
        // Unlike suit_id below, this goes through the lenient reader instead of a plain cast.
        profession_limit = row.TryInts("profession_limit");
        if (row.Has("deed"))
            deed = Enum.Parse<GearDeed>(row.TryText("deed"));
        disassemble_id = row.TryLong("disassemble_id");
        // Gear may have no recipe, and then this is null; anything that walks the recipe has to
        // check for it.
        syn_condition = row.Has("syn_condition") ? row.Grid("syn_condition") : null;
        movement_speed = row.Float("movement_speed", 0);
        movement_add = row.Float("movement_add", 0);
        field_distance = row.Float("field_distance", 0);
        hp = row.ToInt("hp", 0);
        mp = row.Int("mp", 0);
        attack = row.Float("attack", 0);
        armor = row.Float("armor", 0);
        magic_resist = row.Float("magic_resist", 0);
        hit_ratio = row.Float("hit_ratio", 0);
        attack_hurt = row.Float("attack_hurt", 0);
        skill_hurt = row.Float("skill_hurt", 0);
        armor_penetration = row.Float("armor_penetration", 0);
        magic_penetration = row.Float("magic_penetration", 0);
        magic = row.TryFloatIfThere("magic");
        critical_rate = row.Float("critical_rate", 0);
        critical_effect = row.Float("critical_effect", 0);
        magic_critical_rate = row.Float("magic_critical_rate", 0);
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
        syn_cost = row.Int("syn_cost");
        _describe2 = row.TryLang("describe_2");
        _describe3 = row.TryLang("describe_3");
        _describe4 = row.TryLang("describe_4");
        suit_name = row.TryText("suit_name");
        // The table writes 0 for gear that belongs to no suit; it becomes empty text so that the
        // digit isn't taken for a name.
        if (suit_name == "0")
            suit_name = "";
        suit_id = row.Find("suit_id") as int[];
        hp_regain_value = row.Float("hp_regain_value", 0);

        // Has to come after all the reads above, since it takes the values as they are now. The
        // list carries no names, so a value is known by its position alone: hp first, mp second,
        // field_distance last. Swapping two entries still compiles but gives each the other's
        // attribute. hp_regain_value goes in apart from the list.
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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        // Read back unchanged for gear; a fragment's state asks GameLibrary for the place of its
        // target instead.
        itemstate.place = place;
        itemstate.syn_condition = syn_condition;
        // Widened from int to float, which is exact up to 16,777,216.
        itemstate.hp = hp;
        itemstate.attack = attack;
        itemstate.armor = armor;
        itemstate.magic_resist = magic_resist;
        itemstate.critical_rate = critical_rate;
        itemstate.critical_effect = critical_effect;
        itemstate.reduce_cd = reduce_cd;
        itemstate.dodge_rate = dodge_rate;
        itemstate.hit_ratio = hit_ratio;
        itemstate.armor_penetration = armor_penetration;
        itemstate.armor_penetration_rate = armor_penetration_rate;
        itemstate.magic_penetration = magic_penetration;
        itemstate.magic_penetration_rate = magic_penetration_rate;
        itemstate.magic_sucking_rate = magic_sucking_rate;
        itemstate.tenacity_rate = tenacity_rate;
        itemstate.movement_speed = movement_speed;
        itemstate.speed_addition = speed_addition;
        itemstate.striking_distance = striking_distance;
        itemstate.regain_effect = regain_effect;
        itemstate.hp_regain = hp_regain;
        // Replaces the array of 44 that a new state starts with. From a row that isn't released
        // this is null, so readers have to allow for that.
        itemstate.propertylist = propertylist;
        itemstate.syn_cost = syn_cost;
        itemstate.suit_name = suit_name;
        itemstate.suit_id = suit_id;
        // These three are plain fields of the state, as are suit_name and syn_condition, so a
        // fragment doesn't borrow them from its target as it does grade.
        itemstate._describe2 = _describe2;
        itemstate._describe3 = _describe3;
        itemstate._describe4 = _describe4;
        itemstate.recommend_hero = recommend_hero;
        itemstate.profession_limit = profession_limit;
        itemstate.deed = deed;
        itemstate.disassemble_id = disassemble_id;
        // The level goes by another name in the state. A fragment whose target_id leads to gear
        // with break_lv 30 also answers 30 for props_lv.
        itemstate.props_lv = break_lv;
    }
}

/// <summary>A crafting material.</summary>
public sealed class MaterialNode : ItemRow
{
    public long next_grade;
    public int syn_cost;
    public long[,] syn_condition; // lists of [item, count]
    /// <summary>
    /// parseJson doesn't fill this. It is null until other code assigns it, which has to happen
    /// before setData hands it on.
    /// </summary>
    public long[]? be_synth;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row);
        next_grade = row.Long("next_grade");
        // Read without asking whether the column is there, unlike the recipe of equipment: a
        // material table is expected to have it.
        syn_condition = row.Grid("syn_condition");
        syn_cost = row.Int("syn_cost");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.next_grade = next_grade;
        itemstate.syn_condition = syn_condition;
        itemstate.be_synth = be_synth;
        itemstate.syn_cost = syn_cost;
    }
}

/// <summary>A piece of another item: enough of them compose it. Rows that aren't released hold nothing else.</summary>
public sealed class DebrisNode : ItemRow
{
    public long target_id; // the item it composes
    public int Synthetic_quantity; // pieces needed for one

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // Read leniently, where equipment reads the same column strictly. Anything but 1 ends the
        // row here, with target_id and Synthetic_quantity at 0.
        released = row.TryByte("released");
        if (released != 1)
            return;
        // This fills name and describe through the language lookup, and the next step replaces
        // both with the plain text of the same cells, so the order matters. The state shows the
        // row's own name only if target_id leads to no whole item; otherwise it formats the
        // target's name, provided this one isn't empty.
        TryReadItem(row);
        (name, describe) = (row.TryText("name"), row.TryText("describe"));
        target_id = row.TryLong("target_id");
        Synthetic_quantity = row.TryInt("synthetic_quantity");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        // The key by which the state finds the whole item in ItemStateList. With types 29 and a
        // target of grade 4, the state's grade is 4, whatever grade this row has. If the key isn't
        // found, the row's own grade counts.
        itemstate.target_id = target_id;
        // The state puts this number into the description that it builds for a fragment, in place
        // of the row's own describe.
        itemstate.Synthetic_quantity = Synthetic_quantity;
    }
}
