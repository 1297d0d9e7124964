/*
 * Turns JSON table rows about guilds and their surroundings into typed objects: levels, wines,
 * donations, red packets, boss places and awards, tree fruits, opening times and closeness titles.
 * In each class parseJson wraps the raw row in a Cells reader and fills public fields, which hold
 * only defaults before that. Many columns are optional and are tested first, so null or 0 stands
 * for a cell that wasn't given. Small helpers reshape the cells that can't be copied as they are,
 * such as positions, award lists and clock times. Some of them throw BadCellException on a
 * malformed cell, which ends parseJson there and leaves the later fields unset.
 */
using System.Numerics;

namespace Harbour.Game;

/// <summary>A guild level.</summary>
public sealed class GuildNode : QvDataNodeBase
{
    public long guild_exp;
    public int[,]? goldReward, diamondReward;
    public int[]?[]? expense;
    public int guild_quit_cd, fruit_storage_ceiling;
    public int[]? alcohol_ID;
    public List<int> alcoholList = []; // the wines it pours

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        guild_exp = row.Long("guild_exp");
        // The rewards are rectangular grids, read as [row, column], while expense below is a list
        // of lists whose lengths may differ. All three are null when not given.
        goldReward = row.Given("gold_reward") ? row.IntGrid("gold_reward") : null;
        diamondReward = row.Given("diamond_reward") ? row.IntGrid("diamond_reward") : null;
        expense = row.Given("expense") ? row.IntLists("expense") : null;
        guild_quit_cd = row.Given("guild_quit_cd") ? row.Int("guild_quit_cd") : 0;
        // The cast gives null when the cell is missing or holds anything but whole numbers as an
        // int[]; it doesn't throw.
        alcohol_ID = row.Find("alcohol_ID") as int[];
        // A new list, empty rather than null when there are no wines, so it can be looped over
        // without a check. Changing it leaves alcohol_ID as it was.
        alcoholList = [.. alcohol_ID ?? []];
        fruit_storage_ceiling = row.TryInt("fruit_storage_ceiling");
    }
}

/// <summary>A wine of the guild's tavern.</summary>
public sealed class WineNode : QvDataNodeBase
{
    public long wineid, time;
    public string? icon, name, Discribe;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        wineid = row.Given("alcohol") ? row.Long("alcohol") : 0;
        icon = row.Given("icon_alcohol") ? row.Text("icon_alcohol") : null;
        name = row.Given("name_alcohol") ? row.Lang("name_alcohol") : null;
        Discribe = row.Given("describe_alcohol") ? row.Lang("describe_alcohol") : null;
        time = row.Long("con_time", 0);
    }
}

/// <summary>A kind of donation to the guild.</summary>
public sealed class DonateNode : QvDataNodeBase
{
    public string name, icon;
    public long[]? donateitem;
    public int second, lv;
    public int[]?[]? rewarditem; // lists of [item, count]; the last is what the guild gains

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        name = row.TryLang("name");
        icon = row.TryText("icon");
        donateitem = row.TryLongs("donate_item");
        second = row.TryInt("second");
        // The contribution is put behind the rewards, so code that reads the list must treat the
        // last entry apart. Rewards [[101, 5], [102, 1]] with contribution [7, 20] make three
        // entries, the guild's at index 2. Without reward_item the contribution isn't read either,
        // and the list stays null in a new object.
        if (row.Given("reward_item"))
            rewarditem = [.. row.IntLists("reward_item"), row.TryInts("contribution")];
        lv = row.TryInt("lv");
    }
}

/// <summary>A kind of red packet.</summary>
public sealed class RedPackNode : QvDataNodeBase
{
    public int id, number;
    public long[]? consume, red_packet;
    public int[]?[]? reward;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Given("id") ? row.Int("id") : 0;
        consume = row.Given("consume") ? row.TryLongs("consume") : null;
        reward = row.Given("reward") ? row.IntLists("reward") : null;
        red_packet = row.Given("red_packet") ? row.TryLongs("red_packet") : null;
        number = row.Given("number") ? row.Int("number") : 0;
    }
}

/// <summary>A place of a monster or hero in the guild boss scene; row 1 names the scene.</summary>
public sealed class GuildBossNode : QvDataNodeBase
{
    public int sence, ishero;
    public Vector3 modelPos;
    public float rotation;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        sence = row.Given("sence") ? row.PlainInt("sence") : 0;
        // Passes the field by reference, so a row without a location leaves modelPos at (0, 0, 0)
        // in a new object.
        LoadPos(row.Find("location"), ref modelPos);
        rotation = row.Given("rotation") ? row.Float("rotation") : 0;
        ishero = row.Given("ishero") ? row.ToInt("ishero") : 0;
    }

    /// <summary>Takes a place from a list of three numbers; none or an empty list leaves it.</summary>
    public void LoadPos(object? items, ref Vector3 vector)
    {
        // Null and anything that isn't an array fail this test as well, so they too leave the
        // vector alone without an error.
        if (items is Array { Length: > 0 })
            vector = Cells.FullVector("location", items);
    }
}

/// <summary>What a guild boss of a level gives.</summary>
public sealed class GuildbossawardNode : QvDataNodeBase
{
    public int[]? award_firstblood, award_kill, award_partake, award_num1;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        award_firstblood = First(row, "award_firstblood");
        award_kill = First(row, "award_kill");
        award_partake = First(row, "award_partake");
        award_num1 = First(row, "award_num1");
    }

    /// <summary>
    /// Takes only the first list of the column: [[101, 5], [102, 1]] gives [101, 5], and the rest
    /// is dropped. A column that isn't there gives null, but one that is there without any list
    /// throws.
    /// </summary>
    private static int[]? First(Cells row, string column)
    {
        if (!row.Has(column))
            return null;
        return row.FullLists(column) is [var first, ..] ? first : throw new BadCellException(column, "is empty");
    }
}

/// <summary>Where fruits hang on the guild tree.</summary>
public sealed class GuildTreeNode : QvDataNodeBase
{
    /// <summary>
    /// parseJson adds to this list and doesn't clear it, so use a new object for each row.
    /// </summary>
    public List<Vector3> location = [];

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        if (!row.Given("location"))
            return;
        foreach (var point in row.IntLists("location"))
        {
            // Empty entries are skipped, so an index here can differ from the one in the row.
            if (point != null)
                location.Add(Point(point));
        }
    }

    /// <summary>
    /// Uses the first two numbers as x and y, with z at 0: [120, 45] becomes (120, 45, 0). Further
    /// numbers are ignored; fewer than two throw.
    /// </summary>
    private static Vector3 Point(int[] point) => point.Length > 1
        ? new Vector3(point[0], point[1], 0)
        : throw new BadCellException("location", "holds a place that isn't two numbers");
}

/// <summary>A fruit of the guild tree by rarity.</summary>
public sealed class GuildTreeNode1 : QvDataNodeBase
{
    public int fruitId;
    public string icon;
    public int[]?[]? dropItem;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        fruitId = row.TryInt("fruitId");
        icon = row.TryText("icon");
        dropItem = row.Given("dropItem") ? row.IntLists("dropItem") : null;
    }
}

/// <summary>When an activity is open.</summary>
public sealed class ActivityopentimeNode : QvDataNodeBase
{
    public int id, position, type_start, joinAmount_limit;
    public string name, describe_time, end_time;
    public string begin_time; // HHmm
    public string opentime; // such as 10:00-22:00
    public bool isopen;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("id");
        name = row.TryLang("name");
        describe_time = row.TryLang("describe_time");
        position = row.Given("position") ? row.TryInt("position") : 0;
        type_start = row.TryInt("type_start");
        begin_time = Clock(row, "begin_time");
        end_time = Clock(row, "end_time");
        joinAmount_limit = row.TryInt("joinAmount_limit");
        // Not read from the row: a parsed row counts as open, whatever the time of day.
        isopen = true;
        // Comes after both times are set, and relies on Clock giving at least four digits: "0930"
        // and "2200" become 09:30-22:00. A shorter text would put the colon in the wrong place or
        // throw.
        opentime = begin_time.Insert(2, ":") + "-" + end_time.Insert(2, ":");
    }

    /// <summary>A time written as a number: 930 is 09:30; 1 stands for midnight.</summary>
    private static string Clock(Cells row, string column)
    {
        var time = row.TryInt(column);
        // Padding restores the zeros a number can't keep, so 45 becomes "0045". As 1 is taken for
        // midnight, 00:01 can't be written; 0 gives "0000" too.
        return time == 1 ? "0000" : time.ToString("0000");
    }
}

/// <summary>What friends of this closeness are called.</summary>
public sealed class IntimacyNode : QvDataNodeBase
{
    public int intimacy_min, intimacy_max;
    public string intimacy_title;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // Both ends are stored as the row gives them; nothing here checks that the minimum lies
        // below the maximum or that the ranges of different rows don't overlap.
        intimacy_min = row.Int("intimacy_min");
        intimacy_max = row.Int("intimacy_max");
        intimacy_title = row.Lang("intimacy_title");
    }
}

/// <summary>A guild activity; its columns never got names.</summary>
public sealed class SocietyAcitvityNode : QvDataNodeBase
{
    public int id;
    public string name, OpenTime;
    public bool IsOpen;
    public string IconName;
    public int SceneId;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("");
        name = row.TryText("");
        OpenTime = row.TryText("");
        IsOpen = row.TryInt("") != 0;
        IconName = row.TryText("");
        SceneId = row.TryInt("");
    }
}
