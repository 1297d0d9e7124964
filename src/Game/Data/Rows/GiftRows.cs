namespace Harbour.Game;

/// <summary>A gift bag with fixed and random contents.</summary>
public sealed class ItemGiftsNode : QvDataNodeBase, IItemRow
{
    public long id;
    public string name, describe, icon_atlas, icon_name;
    public short types;
    public int grade, sprice, released, piles;
    public int[]? cprice, drop_fb;
    public long[,] item_fixed; // lists of [item, count]
    public long[,] item_random; // lists of [item, count, weight]
    public object?[] itemfixedobj, itemrandomobj;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryLong("id");
        name = row.TryLang("name");
        types = row.TryShort("types");
        describe = row.TryLang("describe");
        grade = row.TryInt("grade");
        itemfixedobj = row.Values("item_fixed");
        item_fixed = row.Grid("item_fixed");
        itemrandomobj = row.Values("item_random");
        item_random = row.Grid("item_random", 3);
        cprice = row.TryInts("cprice");
        sprice = row.TryInt("sprice");
        drop_fb = row.TryInts("drop_fb");
        icon_atlas = row.TryText("icon_atlas");
        icon_name = row.TryText("icon_name");
        released = row.TryInt("released");
        piles = row.TryInt("piles");
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = id;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.cprice = cprice;
        itemstate.sprice = sprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_atlas = icon_atlas;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
    }
}

/// <summary>A gift pack of the mall.</summary>
public sealed class GiftNode : QvDataNodeBase, IItemRow
{
    public string name, describe, icon_name;
    public int types, grade, extraction_quantity, sprice, released, piles;
    public string? icon_atlas;
    public int[] cprice, drop_fb;
    public long id;
    public long[,]? items; // lists of [item, count, weight]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        name = row.Lang("name");
        types = row.Int("types");
        describe = row.Lang("describe");
        grade = row.Int("grade");
        extraction_quantity = row.Int("extraction_quantity");
        sprice = row.Int("sprice");
        icon_name = row.Text("icon_name");
        released = row.Int("released");
        piles = row.Int("piles");
        icon_atlas = row.Text("icon_atlas", null);
        items = row["item"] == null ? null : row.Grid("item", 3);
        cprice = row.Ints("cprice");
        drop_fb = row.Ints("drop_fb");
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = id;
        itemstate.giftItems = items;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.cprice = cprice;
        itemstate.sprice = sprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.extraction_quantity = extraction_quantity;
        itemstate.icon_atlas = icon_atlas;
    }
}

/// <summary>An item that gives a hero an outfit.</summary>
public sealed class SkinItemNode : QvDataNodeBase, IItemRow
{
    public long props_id, skinId;
    public string name, describe, icon_name;
    public byte types, released;
    public short grade, piles;
    public string? icon_atlas;
    public int[] cprice;
    public int insprice, term_time;
    public int[]? drop_fb;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        props_id = row.Long("props_id");
        skinId = row.Long("skin_id", 0);
        name = row.Lang("name");
        types = row.Byte("types");
        describe = row.Lang("describe");
        grade = row.Short("grade");
        icon_atlas = row.Text("icon_atlas", null);
        cprice = row.Ints("cprice");
        insprice = row.Int("sprice");
        drop_fb = row["drop_fb"] as int[];
        icon_name = row.Text("icon_name");
        released = row.Byte("released");
        piles = row.Short("piles");
        term_time = row.TryInt("term_time");
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = props_id;
        itemstate.skinId = skinId;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.cprice = cprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.term_time = term_time;
        itemstate.icon_atlas = icon_atlas;
        itemstate.sprice = insprice;
    }
}

/// <summary>An item that teaches a pet a passive skill.</summary>
public sealed class Item_petPassivityNode : QvDataNodeBase, IItemRow
{
    public long props_id;
    public byte types, passivity_type, released;
    public string describe, icon_atlas, icon_name;
    public short grade, piles;
    public int[]? cprice, drop_fb;
    public int insprice;
    public string name; // a language key

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        props_id = row.Long("petPassivity_id");
        name = row.Text("name");
        types = row.Byte("types");
        passivity_type = row.TryByte("passivity_type");
        describe = row.Lang("describe");
        grade = row.Short("grade");
        cprice = row.TryInts("cprice");
        insprice = row.Int("sprice");
        icon_atlas = row.TryText("icon_atlas");
        drop_fb = row.TryInts("drop_fb");
        icon_name = row.TryText("icon_name");
        released = row.Byte("released");
        piles = row.Short("piles");
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.name = FerrowUtil.GetLanguageConfigValue(name);
        itemstate.sprice = insprice;
        itemstate.props_id = props_id;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.cprice = cprice;
        itemstate.passivity_type = passivity_type;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.icon_atlas = icon_atlas;
    }
}

/// <summary>A stone set into equipment. Rows that aren't released hold nothing else.</summary>
public sealed class EnchantNode : QvDataNodeBase, IItemRow
{
    public byte released, types, place;
    public long props_id;
    public string name, describe, icon_name, icon_atlas;
    public short grade, piles;
    public int sprice, inlay_cost, skill_id, syn_cost;
    public int[]? drop_fb;
    public long[,]? syn_condition; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.TryByte("released");
        if (released != 1)
            return;
        props_id = row.TryLong("props_id");
        name = row.TryLang("name");
        types = row.TryByte("types");
        place = row.TryByte("place");
        grade = row.TryShort("grade");
        sprice = row.TryInt("sprice");
        inlay_cost = row.TryInt("inlay_cost");
        piles = row.TryShort("piles");
        describe = row.TryLang("describe");
        icon_name = row.TryText("icon_name");
        icon_atlas = row.TryText("icon_atlas");
        skill_id = row.TryInt("skill_id");
        syn_cost = row.TryShort("syn_cost");
        syn_condition = row.Has("syn_condition") ? row.Grid("syn_condition") : null;
        drop_fb = row["drop_fb"] as int[];
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = props_id;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.sprice = sprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.icon_atlas = icon_atlas;
        itemstate.syn_condition = syn_condition;
        itemstate.syn_cost = syn_cost;
        itemstate.place = place;
        itemstate.skill_id = skill_id;
        itemstate.inlay_cost = inlay_cost;
    }
}

/// <summary>A material for stones. Rows that aren't released hold nothing else.</summary>
public sealed class Enchant_materialNode : QvDataNodeBase, IItemRow
{
    public byte released, types;
    public long props_id;
    public string name, describe, icon_atlas, icon_name;
    public short grade, piles;
    public int sprice;
    public int[]? drop_fb;
    public int[]? cprice;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.TryByte("released");
        if (released != 1)
            return;
        props_id = row.TryLong("props_id");
        name = row.TryLang("name");
        types = row.TryByte("types");
        grade = row.TryShort("grade");
        sprice = row.TryInt("sprice");
        piles = row.TryShort("piles");
        describe = row.TryLang("describe");
        icon_atlas = row.TryText("icon_atlas");
        icon_name = row.TryText("icon_name");
        drop_fb = row["drop_fb"] as int[];
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = props_id;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.sprice = sprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.icon_atlas = icon_atlas;
        itemstate.cprice = cprice;
    }
}

/// <summary>A drawing by which equipment is forged.</summary>
public sealed class DrawingAttrNode : QvDataNodeBase, IItemRow
{
    public long props_id;
    public string name, describe, icon_atlas, icon_name;
    public short grade, types;
    public int sprice, piles;
    public int[]? drop_fb;
    public byte released;
    public long correspond_id; // the item it forges

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        props_id = row.Long("props_id");
        name = row.Lang("name");
        describe = row.Lang("describe");
        grade = row.Short("grade");
        types = row.Short("types");
        correspond_id = row.Long("correspond_id");
        sprice = row.Int("sprice");
        drop_fb = row.Numbers<int>("drop_fb");
        icon_atlas = row.Text("icon_atlas");
        icon_name = row.Text("icon_name");
        piles = row.Int("piles");
        released = row.TryByte("released");
    }

    public void setData(ref ItemNodeState itemstate)
    {
        itemstate.props_id = props_id;
        itemstate.name = name;
        itemstate.types = types;
        itemstate.describe = describe;
        itemstate.grade = grade;
        itemstate.sprice = sprice;
        itemstate.drop_fb = drop_fb;
        itemstate.icon_name = icon_name;
        itemstate.released = released;
        itemstate.piles = piles;
        itemstate.icon_atlas = icon_atlas;
        itemstate.correspond_id = correspond_id;
    }
}
