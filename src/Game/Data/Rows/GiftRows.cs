namespace Harbour.Game;

/// <summary>A gift bag with fixed and random contents.</summary>
public sealed class ItemGiftsNode : ItemRow
{
    public long id;
    public int sprice;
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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = id;
        itemstate.sprice = sprice;
    }
}

/// <summary>A gift pack of the mall.</summary>
public sealed class GiftNode : ItemRow
{
    public int extraction_quantity, sprice;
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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = id;
        itemstate.giftItems = items;
        itemstate.sprice = sprice;
        itemstate.extraction_quantity = extraction_quantity;
    }
}

/// <summary>An item that gives a hero an outfit.</summary>
public sealed class SkinItemNode : ItemRow
{
    public long props_id, skinId;
    public int insprice, term_time;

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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = props_id;
        itemstate.skinId = skinId;
        itemstate.term_time = term_time;
        itemstate.sprice = insprice;
    }
}

/// <summary>An item that teaches a pet a passive skill.</summary>
public sealed class Item_petPassivityNode : ItemRow
{
    public long props_id;
    public byte passivity_type;
    public int insprice;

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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.name = FerrowUtil.GetLanguageConfigValue(name);
        itemstate.sprice = insprice;
        itemstate.props_id = props_id;
        itemstate.passivity_type = passivity_type;
    }
}

/// <summary>A stone set into equipment. Rows that aren't released hold nothing else.</summary>
public sealed class EnchantNode : ItemRow
{
    public byte place;
    public long props_id;
    public int sprice, inlay_cost, skill_id, syn_cost;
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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = props_id;
        itemstate.sprice = sprice;
        itemstate.syn_condition = syn_condition;
        itemstate.syn_cost = syn_cost;
        itemstate.place = place;
        itemstate.skill_id = skill_id;
        itemstate.inlay_cost = inlay_cost;
    }
}

/// <summary>A material for stones. Rows that aren't released hold nothing else.</summary>
public sealed class Enchant_materialNode : ItemRow
{
    public long props_id;
    public int sprice;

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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = props_id;
        itemstate.sprice = sprice;
    }
}

/// <summary>A drawing by which equipment is forged.</summary>
public sealed class DrawingAttrNode : ItemRow
{
    public long props_id;
    public int sprice;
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

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.props_id = props_id;
        itemstate.sprice = sprice;
        itemstate.correspond_id = correspond_id;
    }
}
