/*
 * Turns rows of the rune tables into nodes: the runes with their attributes, the lists of a rune
 * type by level, and the sites of a rune page. RuneNode does the most: parseJson reads the single
 * columns, then builds propertylist from them, and setData later copies the results into an item's
 * state. parseJson therefore has to run before setData. The other two nodes only hold what their
 * rows say.
 */
namespace Harbour.Game;

/// <summary>A rune. Rows that aren't released hold nothing else.</summary>
public sealed class RuneNode : ItemRow
{
    public short power, intelligence, agility, attack, colour;
    public float hp, magic, armor, magic_resist, critical_rate, critical_effect, reduce_cd, armor_penetration,
        magic_penetration, physical_sucking_rate, magic_sucking_rate, movement_add, regain_effect, speed_addition,
        hp_regain, hp_regain_value;
    public short props_lv; // the rune's level
    /// <summary>
    /// Built at the end of parseJson, so it stays null for a rune that isn't released.
    /// </summary>
    public float[]? propertylist; // by attribute index

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.Byte("released", 0);
        // released is stored before this test, so callers can still see why the rest is missing.
        // Any value but 1 stops here, and not even props_id is read.
        if (released != 1)
            return;
        props_id = row.Long("props_id", 0);
        name = row.Lang("name", null);
        types = row.Short("types", 0);
        describe = row.Lang("describe", null);
        grade = row.Short("grade", 0);
        // Null when the column holds anything but an int array; drop_fb below is treated alike.
        cprice = row.Find("cprice") as int[];
        sprice = row.Short("sprice", 0);
        power = row.Short("power", 0);
        intelligence = row.Short("intelligence", 0);
        agility = row.Short("agility", 0);
        hp = row.Float("hp", 0);
        attack = row.Short("attack", 0);
        // Read as a short though the field is a float, so the table gives whole numbers here; the
        // same goes for regain_effect.
        magic = row.Short("magic", 0);
        armor = row.Float("armor", 0);
        magic_resist = row.Float("magic_resist", 0);
        icon_atlas = row.Text("icon_atlas", null);
        critical_rate = row.Float("critical_rate", 0);
        critical_effect = row.Float("critical_effect", 0);
        reduce_cd = row.Float("reduce_cd", 0);
        armor_penetration = row.Float("armor_penetration", 0);
        magic_penetration = row.Float("magic_penetration", 0);
        physical_sucking_rate = row.Float("physical_sucking_rate", 0);
        magic_sucking_rate = row.Float("magic_sucking_rate", 0);
        movement_add = row.Float("movement_add", 0);
        regain_effect = row.Short("regain_effect", 0);
        speed_addition = row.Float("speed_addition", 0);
        hp_regain = row.Float("hp_regain", 0);
        props_lv = row.Short("props_lv", 0);
        colour = row.Short("colour", 0);
        drop_fb = row.Find("drop_fb") as int[];
        icon_name = row.Text("icon_name", null);
        piles = row.Short("piles", 0);
        hp_regain_value = row.Float("hp_regain_value", 0);

        // Has to follow the reads above, since it copies their values. The place in the list is
        // the meaning: counted from 0, attack is entry 2, movement_add 12 and regain_effect 22.
        // The zeros hold the places of attributes that a rune row doesn't give, so dropping one
        // would shift all that follow. hp_regain_value goes in as a separate argument, and power,
        // intelligence and agility aren't passed at all.
        propertylist = AttributeList.Of(hp_regain_value,
        [
            hp, 0, attack, magic, armor, magic_resist, speed_addition, critical_rate, critical_effect, 0, 0, 0, movement_add,
            physical_sucking_rate, magic_sucking_rate, reduce_cd, armor_penetration, 0, magic_penetration, 0, hp_regain, 0,
            regain_effect,
        ]);
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        // The base goes first, so the values set below win wherever both write the same field. The
        // state comes by ref and is changed in place for the caller.
        base.setData(ref itemstate);
        itemstate.power = power;
        itemstate.intelligence = intelligence;
        itemstate.agility = agility;
        itemstate.hp = hp;
        itemstate.attack = attack;
        itemstate.magic = magic;
        itemstate.armor = armor;
        itemstate.magic_resist = magic_resist;
        itemstate.critical_rate = critical_rate;
        itemstate.critical_effect = critical_effect;
        itemstate.reduce_cd = reduce_cd;
        itemstate.armor_penetration = armor_penetration;
        itemstate.magic_penetration = magic_penetration;
        itemstate.physical_sucking_rate = physical_sucking_rate;
        itemstate.magic_sucking_rate = magic_sucking_rate;
        itemstate.movement_add = movement_add;
        itemstate.speed_addition = speed_addition;
        itemstate.regain_effect = regain_effect;
        itemstate.props_lv = props_lv;
        itemstate.colour = colour;
        itemstate.hp_regain = hp_regain;
        // Hands over the array itself, not a copy: all states filled from this rune share it with
        // the node, so a change through one shows in the others.
        itemstate.propertylist = propertylist;
    }
}

/// <summary>The runes of a type by level.</summary>
public sealed class RuneTypeNode : QvDataNodeBase
{
    /// <summary>
    /// The columns are named the other way round, "1_lv" for lv1, because a C# name can't begin
    /// with a digit. A level whose cell isn't an int array stays null.
    /// </summary>
    public int[]? lv1, lv2, lv3, lv4, lv5;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        lv1 = row.Find("1_lv") as int[];
        lv2 = row.Find("2_lv") as int[];
        lv3 = row.Find("3_lv") as int[];
        lv4 = row.Find("4_lv") as int[];
        lv5 = row.Find("5_lv") as int[];
    }
}

/// <summary>A site of a rune page, and what opens it.</summary>
public sealed class RuneOpen : QvDataNodeBase
{
    public int opening_level, consume_diamonds;
    public int colour; // the rune colour it takes

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        opening_level = row.Int("opening_level", 0);
        consume_diamonds = row.Int("consume_diamonds", 0);
        colour = row.Int("colour", 0);
    }
}
