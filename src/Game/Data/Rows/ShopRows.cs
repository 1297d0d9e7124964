/*
 * Turns rows of the shop, mall, lottery and reset price tables into nodes that hold their columns.
 * Apart from PoolpreviewNode, which refuses every row, each parseJson wraps the row in Cells and
 * fills the fields; nothing is computed from prices or rates here. The nodes don't refer to one
 * another, and several keep lists that may be null, so callers have to test these before they
 * index them.
 */
namespace Harbour.Game;

/// <summary>What the keeper of a shop says.</summary>
public sealed class ShopNode : QvDataNodeBase
{
    public string? npcDialogue, saleShow;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The null test comes first so that an empty cell stays null and isn't looked up as a
        // text. The dialogue is read through Lang, the sale text through Text.
        npcDialogue = row["npc_dialogue"] == null ? null : row.Lang("npc_dialogue");
        saleShow = row["sale_show"] == null ? null : row.Text("sale_show");
    }
}

/// <summary>A commodity of the mall.</summary>
public sealed class UIShoppingMallNode : QvDataNodeBase
{
    public long commodityId, prop_id, open_time;
    public int labelType, subLabelType, sortPriority, moneyType, price, recommendType, recommendsortPriority, sale,
        limit_amount, limit_time;
    public string iconName;

    public override void parseJson(object? jd)
    {
        // Several columns are named otherwise than their fields: "currency_type" fills moneyType,
        // "sort" sortPriority and "recommend_sort" recommendsortPriority. Search for the column
        // name when the table changes.
        var row = new Cells(jd);
        commodityId = row.TryLong("id");
        labelType = row.TryInt("label");
        subLabelType = row.TryInt("sublabel");
        sortPriority = row.TryInt("sort");
        moneyType = row.TryInt("currency_type");
        price = row.TryInt("price");
        prop_id = row.TryLong("prop_id");
        recommendType = row.TryInt("recommend");
        recommendsortPriority = row.TryInt("recommend_sort");
        sale = row.TryInt("sale");
        limit_amount = row.TryInt("limit_amount");
        limit_time = row.TryInt("limit_time");
        // The field is a long, but the value is read as an int and so keeps to that range.
        open_time = row.TryInt("open_time");
        iconName = row.TryText("icon");
    }
}

/// <summary>A step of turning diamonds into gold.</summary>
public sealed class GoldHandNode : QvDataNodeBase
{
    public int time, diamondCost;
    public float basicRate, commonDifference;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        time = row.Int("time");
        diamondCost = row.Int("diamond_cost");
        // The two rates are only stored; whoever works out the gold has to combine them.
        basicRate = row.Float("basic_rate");
        commonDifference = row.Float("common_difference");
    }
}

/// <summary>What a draw of the soul lottery costs.</summary>
public sealed class SoulDrawNode : QvDataNodeBase
{
    public int id;
    public int[] buy_consume; // [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The id is the first number of "give_exp", as the row's own id isn't read: [7, 2] gives
        // 7. The list needs at least one entry, since indexing an empty one throws.
        id = row.Ints("give_exp")[0];
        // Takes the first list and ignores the others: [[5, 10], [5, 90]] gives [5, 10]. No lists,
        // an empty outer list or a null first entry throws, so buy_consume is never null after
        // parsing.
        buy_consume = row.TryIntLists("buy_consume") is [{ } price, ..]
            ? price
            : throw new BadCellException("buy_consume", "has no price");
    }
}

/// <summary>What a draw at the altar costs.</summary>
public sealed class Altar_lotteryNode : QvDataNodeBase
{
    public int buy_consume;
    public int[]? give_exp;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // A single number here, although the soul lottery has a list of lists under the same
        // column name; the two readers can't be swapped.
        buy_consume = row.TryInt("buy_consume");
        give_exp = row.TryInts("give_exp");
    }
}

/// <summary>The pools that a lottery's preview shows.</summary>
public sealed class PreviewNode : QvDataNodeBase
{
    public int preview_id;
    public int[]? Jackpot_id;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // Both columns are read with the IfThere readers, and Jackpot_id may be null afterwards.
        preview_id = row.TryIntIfThere("preview_id");
        Jackpot_id = row.TryIntsIfThere("Jackpot_id");
    }
}

/// <summary>What a pool of a lottery can give.</summary>
public sealed class PreviewDetailsNode : QvDataNodeBase
{
    public int id;
    public int[]? RewardContent_id;
    public string? title; // a language key

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // This column is spelled in capitals, unlike the "id" of the other tables here.
        id = row.TryIntIfThere("ID");
        // Keeps the key itself and doesn't translate it, so whoever shows the title has to look it
        // up. Without the column it is null.
        title = row.Has("title") ? row.TryText("title") : null;
        RewardContent_id = row.TryIntsIfThere("RewardContent_id");
    }
}

/// <summary>A pool preview that can't be read.</summary>
public sealed class PoolpreviewNode : QvDataNodeBase
{
    /// <summary>
    /// Throws without looking at the row, so even a null one fails.
    /// </summary>
    public override void parseJson(object? jd) =>
        throw new NotSupportedException("pool previews have no columns");
}

/// <summary>Prices of buying and resetting, by how often the player did it already.</summary>
public sealed class ResetLaterNode : QvDataNodeBase
{
    /// <summary>
    /// Each list may be null, so test it before picking a price by count.
    /// </summary>
    public int[]? powerBuy, buy_reward, resetStage, buy_abattoir, generalShop, generalJdc, generalJjc, generalXs,
        generalSociety, generalThrone, generalEx, s_refresh, ss_refresh, fruit_refresh_pay, retroactiveBuy, vitalityBuy;
    public int finish_reward, expedition_Cost;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // A cell that isn't an int array gives null instead of an exception, here and wherever the
        // cast is used below.
        powerBuy = row["power_buy"] as int[];
        buy_reward = row["buy_reward"] as int[];
        resetStage = row["reset_stage"] as int[];
        buy_abattoir = row["buy_abattoir"] as int[];
        generalShop = row["general_shop"] as int[];
        generalJdc = row["general_jdc"] as int[];
        generalJjc = row["general_jjc"] as int[];
        generalXs = row["general_xs"] as int[];
        // From here on some columns and fields differ in more than style: "union_xs" fills
        // generalSociety, "throne_shop" generalThrone and "expeditionary_xs" generalEx.
        generalSociety = row["union_xs"] as int[];
        generalThrone = row["throne_shop"] as int[];
        generalEx = row["expeditionary_xs"] as int[];
        // These three go through TryInts and not the plain cast used for their neighbours, so keep
        // the reader when moving lines.
        s_refresh = row.TryInts("s_refresh");
        ss_refresh = row.TryInts("ss_refresh");
        fruit_refresh_pay = row.TryInts("fruit_refresh_pay");
        retroactiveBuy = row["buy_retroactive"] as int[];
        vitalityBuy = row.Find("vitality_buy") as int[];
        // This and the next are single numbers, not lists by count.
        finish_reward = row.Int("finish_reward");
        expedition_Cost = row.Int("expeditionary_refresh");
    }
}
