/*
 * Turns rows of the recharge, month card and VIP tables into typed nodes. Each parseJson wraps the
 * raw row in Cells and copies its columns into public fields, so a node is of use only after that
 * call. Most reward columns are kept in two forms, the loose values and a grid of numbers, and
 * there the loose form decides whether the grid is read. The nodes don't call one another; beyond
 * parsing, only the product's displayPrice works something out, from its own fields and the state
 * of the store SDK.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A product that real money buys.</summary>
public sealed class ReChargeNode : QvDataNodeBase
{
    public short id, type, recommend, bonus, released, rank;
    public string icon_name, title, des, iphone_id, help;
    public int diamond, buy_lv;
    public float price, first_charge;
    public bool isCheck;
    public byte dayBuy, cumulative_buy;
    public long[,]? prop; // lists of [item, count]
    public string? google_id; // its name in the store
    /// <summary>
    /// The same column as prop, with its values as they stand in the row; null together with it.
    /// </summary>
    public object?[]? propObj;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        type = row.Short("type");
        icon_name = row.Text("icon_name");
        title = row.Lang("title");
        des = row.Lang("description");
        recommend = row.Short("recommend");
        diamond = row.Int("diamond");
        bonus = row.Short("bonus");
        // A null cell leaves both forms null, and Grid isn't called for it. propObj has to be set
        // first, because the next line tests it and not the cell.
        propObj = row["prop"] == null ? null : row.Values("prop");
        prop = propObj == null ? null : row.Grid("prop");
        price = row.Float("actual_price");
        buy_lv = row.Int("buy_lv");
        iphone_id = row.Text("iphone_id");
        // Only 1 counts as true; 0, 2 or any other number gives false.
        isCheck = row.TryInt("is_check") == 1;
        dayBuy = row.Byte("day_buy");
        cumulative_buy = row.Byte("cumulative_buy");
        first_charge = row.Float("first_recharge");
        released = row.Short("released");
        // Takes out each bar and puts nothing in its place, so "a|b" becomes "ab".
        help = row.Text("help").Replace("|", "");
        rank = row.TryShort("rank");
        // May stay null, unlike the other texts; displayPrice then leaves out the store and uses
        // price.
        google_id = row.Text("google_id", null);
    }

    /// <summary>The price as the player sees it: the store's own, where there is one.</summary>
    public string displayPrice
    {
        // Worked out at each read, so prices that the store delivers later show up without parsing
        // the row again.
        get
        {
            // google_id is tested before it serves as the lookup key. A missing SDK manager,
            // dictionary or entry, or an empty text, fails the length pattern and leads to the
            // fallback below instead of an exception.
            if (Global.IsLocalizeSkus && google_id != null
                && Json.TextOf(SDKMgr.Instance.Alive()?.LocalizeSkusDic?.GetValueOrDefault(google_id))
                is { Length: > 0 } localized)
                return localized;
            // Text and number are joined without a space, so any gap between them has to come from
            // the language text.
            return TI18N.GetLang(66668) + NumberText.Of(price);
        }
    }
}

/// <summary>A step of the recharge bonuses.</summary>
public sealed class RechargeBonusNode : QvDataNodeBase
{
    public short id, type;
    public int condition;
    public long[,]? rewardItem; // lists of [item, count]
    public object?[]? reward;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        type = row.Short("type");
        condition = row.Int("condition");
        // Order matters as with a product's prop: rewardItem is read only if reward was found.
        reward = row["reward"] == null ? null : row.Values("reward");
        rewardItem = reward == null ? null : row.Grid("reward");
    }
}

/// <summary>What the month card gives, as its tip shows it.</summary>
public sealed class MessRewardNode : QvDataNodeBase
{
    public long[,] reward_client; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // Read without a null test, unlike the other reward grids here, and the field isn't
        // nullable: the row is expected to have this column.
        reward_client = row.Grid("reward_client");
    }
}

/// <summary>A VIP level with its limits and gifts.</summary>
public sealed class VipNode : QvDataNodeBase
{
    public short id, sweep, buy_power, gold_pointing, reset_elite, abattoir_ticket, retroactive_limit, friend_limit, horn,
        medicament_road, heroRewardLevel, heroRewardStar;
    public int recharge, soulbox_refresh;
    public string? info;
    public int[]? open_system, upgrade_vipsys;
    public float proving, gold_road;
    public string original_painting, heroRewardName, heroRewardDes;
    public object?[]? vip_reward; // lists of [item, count]
    public long[,]? gift; // the same
    /// <summary>
    /// Filled from the same column as soulbox_refresh; only the case of the first letter tells the
    /// two fields apart, so check which one a caller uses.
    /// </summary>
    public short Soulbox_refresh; // the same once more

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        recharge = row.Int("recharge");
        info = row["info"] == null ? null : row.Lang("info");
        // The cast gives null, not an exception, when the cell is empty or holds anything but an
        // int array. Users of both lists must expect null.
        open_system = row["open_system"] as int[];
        upgrade_vipsys = row["upgrade_vipsys"] as int[];
        // This column is read here as an int and again below as a short; a renamed column has to
        // change in both places.
        soulbox_refresh = row.TryInt("Soulbox_refresh");
        sweep = row.Short("sweep");
        buy_power = row.Short("buy_power");
        gold_pointing = row.Short("gold_pointing");
        reset_elite = row.Short("reset_elite");
        abattoir_ticket = row.Short("abattoir_ticket");
        retroactive_limit = row.Short("retroactive_limit");
        friend_limit = row.Short("friend_limit");
        horn = row.Short("horn");
        proving = row.TryFloat("proving");
        vip_reward = row["vip_reward"] == null ? null : row.Values("vip_reward");
        gift = vip_reward == null ? null : row.Grid("vip_reward");
        medicament_road = row.Short("medicament_road");
        gold_road = row.TryFloat("gold_road");
        Soulbox_refresh = row.Short("Soulbox_refresh");
        original_painting = row.TryText("original_painting");
        // Needs at least two numbers and ignores further ones: [30, 3, 9] gives level 30 and star
        // 3, while [30] or no list at all throws. The fields above are already filled by then.
        if (row.TryInts("parameter") is not [var level, var star, ..])
            throw new BadCellException("parameter", "needs a level and a star");
        (heroRewardLevel, heroRewardStar) = ((short)level, (short)star);
        heroRewardName = row.TryLang("name");
        heroRewardDes = row.TryLang("describe");
    }
}

/// <summary>The text of a VIP privilege.</summary>
public sealed class VIPEffectNode : QvDataNodeBase
{
    public short id;
    public string info;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        info = row.Lang("info");
    }
}

/// <summary>A step of the seven-day recharge bonus.</summary>
public sealed class sevenDayrechargeBonus : QvDataNodeBase
{
    public int id, type;
    public long condition;
    public long[,]? rewardItem; // lists of [item, count]
    public object?[]? reward;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        type = row.Int("type");
        // Read as an int and widened to the long field, so the table's value is bound to the range
        // of an int.
        condition = row.Int("condition");
        reward = row["reward"] == null ? null : row.Values("reward");
        rewardItem = reward == null ? null : row.Grid("reward");
    }
}
