namespace Harbour.Game;

/// <summary>A gift bag with fixed and random contents.</summary>
public sealed class ItemGiftsNode : ItemRow
{
    public long[,] item_fixed; // lists of [item, count]
    public long[,] item_random; // lists of [item, count, weight]
    public object?[] itemfixedobj, itemrandomobj;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        TryReadItem(row, "id");
        itemfixedobj = row.Values("item_fixed");
        item_fixed = row.Grid("item_fixed");
        itemrandomobj = row.Values("item_random");
        item_random = row.Grid("item_random", 3);
    }
}

/// <summary>A gift pack of the mall.</summary>
public sealed class GiftNode : ItemRow
{
    public int extraction_quantity;
    public long[,]? items; // lists of [item, count, weight]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row, "id");
        extraction_quantity = row.Int("extraction_quantity");
        items = row["item"] == null ? null : row.Grid("item", 3);
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.giftItems = items;
        itemstate.extraction_quantity = extraction_quantity;
    }
}

/// <summary>An item that gives a hero an outfit.</summary>
public sealed class SkinItemNode : ItemRow
{
    public long skinId;
    public int term_time;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row);
        skinId = row.Long("skin_id", 0);
        term_time = row.TryInt("term_time");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.skinId = skinId;
        itemstate.term_time = term_time;
    }
}

/// <summary>An item that teaches a pet a passive skill.</summary>
public sealed class Item_petPassivityNode : ItemRow
{
    public byte passivity_type;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row, "petPassivity_id");
        passivity_type = row.TryByte("passivity_type");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.passivity_type = passivity_type;
    }
}

/// <summary>A stone set into equipment. Rows that aren't released hold nothing else.</summary>
public sealed class EnchantNode : ItemRow
{
    public byte place;
    public int inlay_cost, skill_id, syn_cost;
    public long[,]? syn_condition; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.TryByte("released");
        if (released != 1)
            return;
        TryReadItem(row);
        place = row.TryByte("place");
        inlay_cost = row.TryInt("inlay_cost");
        skill_id = row.TryInt("skill_id");
        syn_cost = row.TryShort("syn_cost");
        syn_condition = row.Has("syn_condition") ? row.Grid("syn_condition") : null;
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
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
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        released = row.TryByte("released");
        if (released != 1)
            return;
        TryReadItem(row);
    }
}

/// <summary>A drawing by which equipment is forged.</summary>
public sealed class DrawingAttrNode : ItemRow
{
    public long correspond_id; // the item it forges

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        ReadItem(row);
        correspond_id = row.Long("correspond_id");
    }

    public override void setData(ref ItemNodeState itemstate)
    {
        base.setData(ref itemstate);
        itemstate.correspond_id = correspond_id;
    }
}
