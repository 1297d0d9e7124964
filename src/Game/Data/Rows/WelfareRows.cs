/*
 * Reads the rows of recharge activities, sign-in days, meals and gifts for levels, play time,
 * logins, sharing and likes. As with other table rows, parseJson wraps the raw row in Cells and
 * fills the fields, and Tables serves the results by class. Gifts are held as lists of [item,
 * count], in a grid with one such pair per line, or as a single pair. How a missing gift is
 * treated differs by class: some keep null, GrowthFundNode keeps -1, and StartWelfareJs throws.
 */
namespace Harbour.Game;

/// <summary>A recharge activity.</summary>
public sealed class ActivityStartRewardNode : QvDataNodeBase
{
    public short id, type, gag_show;
    public string startTime, endTime;
    public int[]? matterList, buyLimitTimes;
    public long[,]? award; // lists of [item, count]
    public object?[]? propObj;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryShort("id");
        type = row.TryShort("type");
        startTime = row.TryText("startTime");
        endTime = row.TryText("endTime");
        matterList = row.TryInts("matterList");
        buyLimitTimes = row.TryInts("buyLimitTimes");
        // One column is kept in two forms: propObj holds its raw values, award the same cell as a
        // grid of numbers. This line must come first, because the next one takes a null propObj as
        // the sign that the cell is missing.
        propObj = row["award"] == null ? null : row.Values("award");
        award = propObj == null ? null : row.Grid("award");
        gag_show = row.TryShort("gag_show");
    }
}

/// <summary>A step of the growth fund.</summary>
public sealed class GrowthFundNode : QvDataNodeBase
{
    public short id, level;
    /// <summary>
    /// Both counts use -1 for "no such reward", so a real count of 0 stays distinct from it.
    /// </summary>
    public int reward_item_count = -1;
    public int added_reward_item_count = -1;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        level = row.Short("level");
        // Count takes only a cell of exactly two numbers and returns the second: [5, 20] gives 20,
        // while [5], [5, 20, 1] and null give -1.
        reward_item_count = Count(row, "reward");
        // Depends on level having been read above. At level 0 or below the added reward is not
        // read, and the field keeps its initial -1.
        if (row["added"] != null && level > 0)
            added_reward_item_count = Count(row, "added");
    }

    /// <summary>How many of [item, count]; -1 for anything else.</summary>
    private static int Count(Cells row, string column) =>
        row[column] != null && row.Ints(column) is [_, var count] ? count : -1;
}

/// <summary>A gift for reaching a level.</summary>
public sealed class LevelRewardNode : QvDataNodeBase
{
    public int id, need_lv, diamond, gold, power;
    public long[,] goodsItem;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        need_lv = row.Int("need_lv");
        diamond = row.Int("diamond");
        gold = row.Int("gold");
        power = row.Int("power");
        goodsItem = row.Grid("item");
    }
}

/// <summary>A gift for minutes played today.</summary>
public sealed class OnlineRewardNode : QvDataNodeBase
{
    public int id, online_time, diamond, gold;
    public long[,] goodsItem;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        online_time = row.Int("online_time");
        diamond = row.Int("diamond");
        gold = row.Int("gold");
        goodsItem = row.Grid("item");
    }
}

/// <summary>A gift of a newcomer's day.</summary>
public sealed class NewPlayerRewardNode : QvDataNodeBase
{
    public int id;
    public long[,] goodsItem;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        goodsItem = row.Grid("item");
    }
}

/// <summary>A day of a sign-in month.</summary>
public sealed class UISign_inNode : QvDataNodeBase
{
    public int day { get; set; }
    public int reward_money { get; set; }
    public int vip_limit { get; set; }
    public string month { get; set; }
    public long[]? reward_prop; // [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        day = row.Int("day");
        // Only a cell already held as int[] is taken and widened to long; null or a cell of
        // another type means a day without an item.
        reward_prop = row["reward_prop"] is int[] ? row.Longs("reward_prop") : null;
        reward_money = row.Int("reward_money");
        vip_limit = row.Int("vip_limit");
        month = row.Text("month");
    }
}

/// <summary>A meal that gives energy within its hours.</summary>
public sealed class MealAttrNode : QvDataNodeBase
{
    public int id, startTime, endTime, power, releassed;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        startTime = row.Int("start_time");
        endTime = row.Int("end_time");
        power = row.Int("physical_power");
        releassed = row.Int("released");
    }
}

/// <summary>Things that are given for a good deed.</summary>
public abstract class RewardsNode : QvDataNodeBase
{
    public long id;
    public long[,]? rewards; // lists of [item, count]

    /// <summary>
    /// Shared unchanged by the share and like rewards. They differ only in type, which is what
    /// keeps them apart when Tables looks rows up by class.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The field is long, but the cell is read as an int, so ids are limited to that range.
        id = row.Int("id");
        rewards = row["rewards"] == null ? null : row.Grid("rewards");
    }
}

/// <summary>What sharing gives.</summary>
public sealed class ShareRewardsNode : RewardsNode;

/// <summary>What likes give.</summary>
public sealed class LikeRewardsNode : RewardsNode;

/// <summary>A login gift.</summary>
public sealed class StartWelfareJs : QvDataNodeBase
{
    public int id;
    public long[,]? rewardItem; // lists of [item, count]
    public object?[]? reward;
    public long num; // how many of the first

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("id");
        reward = row["reward"] == null ? null : row.Values("reward");
        rewardItem = reward == null ? null : row.Grid("reward");
        // Takes the count from the first pair: [[7, 3], [9, 1]] gives 3. A missing reward leaves
        // rewardItem null and a grid without lines has Length 0; both end in the exception, so a
        // login gift must name at least one item.
        num = rewardItem is { Length: > 0 } ? rewardItem[0, 1] : throw new BadCellException("reward", "is empty");
    }
}
