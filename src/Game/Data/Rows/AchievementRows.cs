/*
 * Turns table rows on achievements, the goals of the first eight days, titles, advice, arena
 * grades, arena prizes and scene stars into typed objects. Each class overrides parseJson, wraps
 * the raw row in a Cells reader and copies its columns into public fields, so an object is of use
 * only after that call. The two classes for goals also finish their descriptions here: Fill
 * replaces marks such as [N] with the numbers of the row, so both text and numbers must be read
 * before it runs. Achievements, achievement levels and eight-day goals keep a reward twice, as
 * loose values and as a grid.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An achievement.</summary>
public sealed class AchieveAllNode : QvDataNodeBase
{
    public long achievements_id;
    public int type, achievements_schedule, order, condition_type, released;
    public string icon_atlas, icon_name, achievements_name, condition_illustrate;
    public int[] condition_parameter;
    public long[,]? rewardItem; // lists of [item, count]
    public object?[]? reward;

    /// <summary>
    /// Fill comes last because it needs both the text and the parameters; its result replaces the
    /// raw text in condition_illustrate.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        achievements_id = row.Int("achievements_id");
        type = row.Int("type");
        icon_atlas = row.Text("icon_atlas");
        icon_name = row.Text("icon_name");
        achievements_name = row.Lang("achievements_name");
        achievements_schedule = row.Int("achievements_schedule");
        condition_illustrate = row.Lang("condition_illustrate");
        order = row.Int("order");
        condition_type = row.Int("condition_type");
        released = row.Int("released");
        condition_parameter = row.Ints("condition_parameter");
        // A null cell leaves both reward fields null, so test for that before indexing. Otherwise
        // the same cell is read twice, once for each form.
        reward = row["reward"] == null ? null : row.Values("reward");
        rewardItem = reward == null ? null : row.Grid("reward");
        condition_illustrate = Fill(condition_illustrate, condition_parameter);
    }

    /// <summary>[N] is the first number; [R], [C] and [S] show the second as a rarity, a text and a number.</summary>
    private static string Fill(string text, int[] numbers)
    {
        // Needs at least one number: an empty array throws here, even for a text without [N].
        text = text.Replace("[N]", FerrowUtil.Amount(numbers[0]));
        // With a single number the marks [R], [C] and [S] stay in the text as they are.
        if (numbers.Length < 2)
            return text;
        var second = numbers[1];
        // Rarities run from 1 to 6 and take the texts 101996 to 102001. For any other number [R]
        // stays in the text.
        if (second is >= 1 and <= 6)
            text = text.Replace("[R]", TI18N.GetLang(101995 + second));
        // The text is looked up only if the mark is there, so a row whose second number is a plain
        // count asks for nothing. A 5 gives the key 110316, passed as a string, unlike the rarity
        // key above.
        if (text.Contains("[C]"))
            text = text.Replace("[C]", TI18N.GetLang((110311 + second).ToString()));
        return text.Replace("[S]", second.ToString());
    }
}

/// <summary>What an achievement level gives.</summary>
public sealed class Achieve_rewardNode : QvDataNodeBase
{
    public int achieve_lv;
    public long achieve_count;
    public long[,]? itemsItem; // lists of [item, count]
    public object?[]? items;

    /// <summary>
    /// The columns are named differently from the fields: achievements_lv fills achieve_lv, and
    /// item fills both items and itemsItem, which are null together.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        achieve_lv = row.Int("achievements_lv");
        achieve_count = row.Long("achievements_count");
        items = row["item"] == null ? null : row.Values("item");
        itemsItem = items == null ? null : row.Grid("item");
    }
}

/// <summary>A goal of the first eight days.</summary>
public sealed class EightDayRewardNode : QvDataNodeBase
{
    public long id;
    public short type, condition_type;
    public int[]? condition_parameter;
    public string? condition_illustrate;
    public long[,]? rewardItem; // lists of [item, count]
    public object?[]? reward;

    /// <summary>
    /// A row that can't be read is logged and not thrown, so the caller carries on. The object then
    /// keeps the fields set before the failure, and the others stay at their defaults.
    /// </summary>
    public override void parseJson(object? jd)
    {
        try
        {
            Read(new Cells(jd));
        }
        catch (Exception e)
        {
            Log.Error("解析8day表出错,错误类型:" + e.Message);
        }
    }

    /// <summary>
    /// The order decides what a broken row still holds: if the parameters are refused, id and type
    /// are already set, while the text, condition_type and the rewards are not.
    /// </summary>
    private void Read(Cells row)
    {
        id = row.Long("achievements_id");
        type = row.Short("type");
        condition_parameter = row.TryInts("condition_parameter");
        // Null and an empty list are both refused, because Fill reads the first number without a
        // check. The exception ends in the log of parseJson.
        if (condition_parameter is not { Length: > 0 })
            throw new BadCellException("condition_parameter", "is needed");
        condition_illustrate = Fill(row.Lang("condition_illustrate"), condition_parameter);
        condition_type = row.Short("condition_type");
        reward = row["reward"] == null ? null : row.Values("reward");
        rewardItem = reward == null ? null : row.Grid("reward");
    }

    /// <summary>
    /// Looks at the second number only if there are exactly two; with one or three, [S] and [R]
    /// stay in the text. For [30, 4], [N] shows the amount 30, [S] shows 4 and [R] the name of
    /// grade 4.
    /// </summary>
    private static string Fill(string text, int[] numbers)
    {
        text = text.Replace("[N]", FerrowUtil.Amount(numbers[0]));
        return numbers.Length == 2
            ? text.Replace("[S]", numbers[1].ToString()).Replace("[R]", FerrowUtil.GetStringNameByGrade(numbers[1]))
            : text;
    }
}

/// <summary>A title and what wearing it adds.</summary>
public sealed class TitleNode : QvDataNodeBase
{
    public int titleid, type, power, intelligence, agility, hp, attack, armor, magicresist, critical, dodge, hitratio,
        armorpenetration, magic_penetration, suck_blood, tenacity, movementspeed, attackspeed, strikingdistance;
    public string titlename, des;

    /// <summary>
    /// Some fields drop an underscore that their column has, such as magicresist for magic_resist,
    /// so a field's name can't be used to look up its column.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        titleid = row.Int("title_id");
        titlename = row.Lang("title_name");
        des = row.Lang("title_explain");
        type = row.Int("title_type");
        power = row.Int("power");
        intelligence = row.Int("intelligence");
        agility = row.Int("agility");
        hp = row.Int("hp");
        attack = row.Int("attack");
        armor = row.Int("armor");
        magicresist = row.Int("magic_resist");
        critical = row.Int("critical");
        dodge = row.Int("dodge");
        hitratio = row.Int("hit_ratio");
        armorpenetration = row.Int("armor_penetration");
        magic_penetration = row.Int("magic_penetration");
        suck_blood = row.Int("suck_blood");
        tenacity = row.Int("tenacity");
        movementspeed = row.Int("movement_speed");
        attackspeed = row.Int("attack_speed");
        strikingdistance = row.Int("striking_distance");
    }
}

/// <summary>Advice on becoming stronger.</summary>
public sealed class StrongerNode : QvDataNodeBase
{
    public int id, type, unlock_system, rating_display, rating_value, released;
    public string? name, icon_name, instructions;

    /// <summary>
    /// Each read hands the reader a fallback, 0 for numbers and null for texts, which is why the
    /// texts are nullable.
    /// </summary>
    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("stronger_id", 0);
        type = row.Int("types", 0);
        name = row.Lang("name", null);
        icon_name = row.Text("icon_name", null);
        unlock_system = row.Int("unlock_system", 0);
        instructions = row.Lang("instructions", null);
        rating_display = row.Int("rating_display", 0);
        rating_value = row.Int("rating_value", 0);
        released = row.Int("released", 0);
    }
}

/// <summary>An arena grade.</summary>
public sealed class GrandNode : QvDataNodeBase
{
    public string? levelname, levelicon;
    public int starnum, seasonreward, levelreward, ssrewardnum;
    public int[]? types;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        levelname = row.ToLang("jjc_name", null);
        starnum = row.ToInt("jjc_star", 0);
        seasonreward = row.ToInt("jjc_season", 0);
        levelreward = row.ToInt("jjc_lv", 0);
        ssrewardnum = row.ToInt("jjc_season_num", 0);
        levelicon = row.ToText("jjc_lv_icon", null);
        // Has no fallback argument, unlike the reads above, and may be null.
        types = row.TryInts("jjc_type");
    }
}

/// <summary>What a band of arena ranks gives.</summary>
public sealed class ArenaRewardNode : QvDataNodeBase
{
    public string rank;
    /// <summary>
    /// parseJson adds to this list and doesn't clear it, so parse only once into an object.
    /// </summary>
    public List<ItemData> itemDatas = [];

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        rank = row.TryLang("rank_dis");
        // Each line of the grid is one [item, count] pair: [[101, 5], [102, 1]] gives two entries
        // with the counts 5 and 1. The grid holds long values, so the count is cast down to int.
        var award = row.Grid("award");
        for (var i = 0; i < award.GetLength(0); i++)
            itemDatas.Add(new ItemData(award[i, 0]) { Count = (int)award[i, 1] });
    }
}

/// <summary>A star condition of a scene.</summary>
public sealed class CommentsStarNode : QvDataNodeBase
{
    public int sceneID, starID, time;
    public string des;
    public double[]? heroID, killID;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        sceneID = row.Int("sceneID");
        starID = row.Int("starID");
        // Read as plain text, not through Lang as the descriptions of goals and titles are.
        des = row.Text("des");
        heroID = row.Numbers<double>("heroID");
        killID = row.Numbers<double>("killID");
        time = row.Int("time");
    }
}
