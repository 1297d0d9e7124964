/*
 * Turns rows of the task tables into typed objects: tasks, their rewards and props, daily and
 * bounty tasks, gathering places, story lines and guide steps. Each class overrides parseJson,
 * which wraps the raw row in Cells and copies columns into fields, so the fields mean nothing
 * until it has run. TaskDataNode is the one whose columns change meaning with other columns, so
 * the order of its reads matters. The two subline classes accept an empty row and keep their
 * defaults. GuideNode checks its positions itself and throws BadCellException when they don't fit.
 */
using System.Numerics;

namespace Harbour.Game;

/// <summary>A main or branch task.</summary>
public partial class TaskDataNode : QvDataNodeBase
{
    public int taskid, level, place1, condition1, mapID, place2, condition2, setup2, task_effects, reward_id;
    public byte tasktype;
    public long acceptnpc, finishnpc;
    public string taskname, taskinfo, require;
    public byte requiretype; // what is to be done; see ReadGoal
    public int prepose; // the task before
    public int follow; // the task after
    /// <summary>
    /// Also decides how all_monster1 is read: as pairs of id and level for 1 and 3, as a single id
    /// for 2, not at all for other values.
    /// </summary>
    public int setup1; // what happens at its first moment in a level
    public int[,] reward_prop; // lists of [item, count]
    public int lines; // not 0: people say lines of plot_lines

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        taskid = row.Int("taskid");
        tasktype = row.Byte("task_type");
        requiretype = row.Byte("require_type");
        level = row.Int("level");
        prepose = row.Int("prepose");
        follow = row.Int("follow");
        acceptnpc = row.Long("accept_npc");
        finishnpc = row.Long("finish_npc");
        taskname = row.Lang("task_name");
        taskinfo = row.Lang("info");
        require = row.Lang("require");
        setup1 = row.Int("set_up1");
        place1 = row.Int("place1");
        condition1 = row.Int("condition1");
        mapID = row.Int("map_id");
        place2 = row.Int("place2");
        condition2 = row.Int("condition2");
        setup2 = row.Int("set_up2");
        task_effects = row.Int("Task_effects");
        reward_id = row.Int("reward_id");
        reward_prop = row.IntGrid("reward_prop");
        // Has to come after requiretype is read, because ReadGoal chooses its columns and fields
        // by it; before that it would see kind 0 and read nothing.
        ReadGoal(row);
        // With setup1 at 2 and 7001 in the column, opt3 becomes 7001 and the dictionary stays
        // empty. With setup1 at 1 and [[7001,5]], the dictionary maps 7001 to level 5 and opt3
        // stays 0.
        if (setup1 is 1 or 3)
            ReadHelpers(row, "all_monster1", setup1IDAndLevelDic);
        else if (setup1 == 2)
            opt3 = row.Long("all_monster1");
        lines = row.Int("lines");
        // The second moment follows the same rule with its own column and fields, whatever setup1
        // is, so a task can have a list at one moment and a single person at the other.
        if (setup2 is 1 or 3)
            ReadHelpers(row, "all_monster2", setup2IDAndLevelDic);
        else if (setup2 == 2)
            opt4 = row.Long("all_monster2");
        // Index 0 is the place of the first moment, index 1 that of the second. It copies the two
        // numbers, so both must have been read by now.
        placeArr = [place1, place2];
    }
}

/// <summary>What a task gives.</summary>
public sealed class TaskRewardNode : QvDataNodeBase
{
    public int id, taskType, gold, diamond, heroExp;
    public int[,]? itemArr; // lists of [item, count]
    public int zhanduiExp; // experience of the account
    public int xuanshangGold; // bounty notes

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        // Null means that the row names no items, so callers must test for it before they go
        // through the grid.
        itemArr = row.Given("item") ? row.IntGrid("item") : null;
        taskType = row.Int("type");
        // These columns are headed by digits, and this is where they are matched to fields. Two
        // swapped headings would still load, with the amounts in the wrong fields.
        gold = row.Int("114000100");
        diamond = row.Int("114000200");
        zhanduiExp = row.Int("114000300");
        heroExp = row.Int("114000400");
        xuanshangGold = row.Int("114000800");
    }

    /// <summary>
    /// These properties read and write the fields above directly; nothing is checked or
    /// recalculated when one is set.
    /// </summary>
    public int Id { get => id; set => id = value; }
    public int TaskType { get => taskType; set => taskType = value; }
    public int Gold { get => gold; set => gold = value; }
    public int Diamond { get => diamond; set => diamond = value; }
    public int ZhanduiExp { get => zhanduiExp; set => zhanduiExp = value; }
    public int HeroExp { get => heroExp; set => heroExp = value; }
    public int XuanshangGold { get => xuanshangGold; set => xuanshangGold = value; }
    public int[,]? ItemArr { get => itemArr; set => itemArr = value; }
}

/// <summary>A thing used at a place for a task.</summary>
public sealed class TaskPropsNode : QvDataNodeBase
{
    public long id;
    public string icon, iconName, btnName, des, title, sign;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Long("id");
        icon = row.Text("iocn");
        iconName = row.Lang("item_name");
        btnName = row.Lang("button_name");
        des = row.Lang("explain");
        title = row.Lang("note");
        sign = row.Lang("sign");
    }
}

/// <summary>A daily task.</summary>
public sealed class DailyTasksNode : QvDataNodeBase
{
    public int id, type, leave_for, count, scriptId, unlockSystem, released, active, goodsItem;
    public string taskName, des, taskListDes, iconName;
    public string redKey; // its leaf in the tree of badges

    /// <summary>
    /// When its turn comes to be what an evening is about, who waits there, and before which place; 0 when it never is.
    /// </summary>
    public int outing;
    public string host, place;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("daily_id");
        // Built from the id, so it must follow that read: id 12 gives Red_Task_Daily_Leaf_12. The
        // text has to match the leaf's name in the tree of badges exactly.
        redKey = $"Red_Task_Daily_Leaf_{id}";
        taskName = row.Lang("name");
        des = row.Lang("info");
        taskListDes = row.Lang("task_require");
        iconName = row.Text("icon_name");
        type = row.Int("type");
        leave_for = row.Int("leave_for");
        // Here and in RewardTaskNode the column "require" is a number; in TaskDataNode and
        // SublineNode the column of that name is a text.
        count = row.Int("require");
        scriptId = row.Int("script_id");
        unlockSystem = row.Int("unlock_system");
        released = row.Int("released");
        active = row.Int("active");
        goodsItem = row.Int("reward_id");
        (outing, host, place) = (row.Int("outing"), row.Text("host"), row.Text("place"));
    }
}

/// <summary>A bounty task.</summary>
public sealed class RewardTaskNode : QvDataNodeBase
{
    public string taskName, iconName, des, taskListdes;
    public int type, mapId, count;
    public long useprops_id, task_target;
    public string redKey; // its leaf in the tree of badges

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The id is read as text and kept only within this key, as the class has no field for it:
        // a daily_id of 7 gives Red_Task_Reward_Leaf_7.
        redKey = "Red_Task_Reward_Leaf_" + row.Text("daily_id");
        taskName = row.Lang("name");
        iconName = row.Text("icon_name");
        type = row.Int("type");
        des = row.Lang("info");
        useprops_id = row.Long("Useprops_id");
        taskListdes = row.Lang("info2");
        mapId = row.Int("map_id");
        count = row.Int("require");
        task_target = row.Long("task_target");
    }
}

/// <summary>The four steps of a day's activity and their rewards.</summary>
public sealed class DayActiveNode : QvDataNodeBase
{
    /// <summary>
    /// Value and reward belong together by their number: Active_value2 goes with active_prop2.
    /// Nothing here checks that the values rise from step to step.
    /// </summary>
    public int Active_value1, Active_value2, Active_value3, Active_value4;
    public long[,] active_prop1, active_prop2, active_prop3, active_prop4;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        Active_value1 = row.Int("Active_value1");
        Active_value2 = row.Int("Active_value2");
        Active_value3 = row.Int("Active_value3");
        Active_value4 = row.Int("Active_value4");
        // Grid fills long[,] here, whereas the rewards of TaskDataNode and TaskRewardNode are
        // int[,] from IntGrid; code that handles both has to allow for the two types.
        active_prop1 = row.Grid("active_prop1");
        active_prop2 = row.Grid("active_prop2");
        active_prop3 = row.Grid("active_prop3");
        active_prop4 = row.Grid("active_prop4");
    }
}

/// <summary>A place to gather something.</summary>
public sealed class CollectNode : QvDataNodeBase
{
    public long id, monsterid;
    public int mapid, model;
    public string resourcename, note;
    public long[,] collectid; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Long("id");
        mapid = row.Int("mapid");
        monsterid = row.Long("monster_id");
        resourcename = row.Lang("resource_name");
        model = row.Int("model");
        note = row.Lang("note");
        // The field is a whole grid despite its singular name, so one place can yield several
        // items.
        collectid = row.Grid("collect_id");
    }
}

/// <summary>A line of a story dialogue; each names the next.</summary>
public sealed class PlotLinesNode : QvDataNodeBase
{
    public int plotID, taskID, place, plotType, speakerType, nextplot;
    public string speakerID;
    /// <summary>
    /// Null when the line has no voice, otherwise the pieces of one cell that were parted by a bar.
    /// </summary>
    public string[]? voice;
    public float intervaltime; // seconds before the next line
    public string content; // a language key

    /// <summary>What hands do along with each sentence, and what they hold.</summary>
    public string acts, holds;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        plotID = row.Int("plot_id");
        taskID = row.Int("taskid");
        place = row.Int("place");
        plotType = row.Int("plot_type");
        speakerType = row.Int("speaker_type");
        speakerID = row.Text("speaker_id");
        intervaltime = row.Float("interval_time");
        nextplot = row.Int("next_plot");
        // Read with Text, not Lang, so the key itself is stored. Content looks it up at each call
        // and thereby follows a change of language after loading.
        content = row.Text("lines_content");
        // A cell of a|b gives two entries and a cell of a gives one. The null fallback with ?.
        // keeps a row without voice at null; an empty text would give an array with one empty
        // entry.
        voice = row.Text("voice", null)?.Split('|');
        (acts, holds) = (row.Text("acts", "")!, row.Text("holds", "")!);
    }

    /// <summary>The line in the player's language of the moment.</summary>
    public string Content => FerrowUtil.GetLanguageConfigValue(content);

    /// <summary>
    /// These are plain second names for the fields. Content is not: it returns the looked-up text,
    /// while the field content holds the key.
    /// </summary>
    public int PlotID { get => plotID; set => plotID = value; }
    public int TaskID { get => taskID; set => taskID = value; }
    public int Place { get => place; set => place = value; }
    public int PlotType { get => plotType; set => plotType = value; }
    public int SpeakerType { get => speakerType; set => speakerType = value; }
    public string SpeakerID { get => speakerID; set => speakerID = value; }
    public float Intervaltime { get => intervaltime; set => intervaltime = value; }
    public int Nextplot { get => nextplot; set => nextplot = value; }
    public string[]? Voice { get => voice; set => voice = value; }
}

/// <summary>The texts of a branch task.</summary>
public sealed class SublineNode : QvDataNodeBase
{
    public int taskid, task_type;
    public int tale; // the small tale of which it is a part; 0 for none
    public int dailyWay; // the daily task that leads to the same place; 0 for none
    public string? task_name, info, require;

    public override void parseJson(object? jd)
    {
        // An empty row is allowed and leaves the numbers at 0 and the texts at null, the same
        // values as the fallbacks below, so callers see no difference between the two.
        if (Cells.None(jd))
            return;
        var row = new Cells(jd);
        taskid = row.Int("taskid", 0);
        task_type = row.Int("task_type", 0);
        tale = row.Int("tale", 0);
        dailyWay = row.Int("daily_way", 0);
        task_name = row.Lang("task_name", null);
        info = row.Lang("info", null);
        require = row.Lang("require", null);
    }
}

/// <summary>A step that a branch task points out on the screen.</summary>
public sealed class SublineGuideStepNode : QvDataNodeBase
{
    public int orientations, zRotation, guideType, keyStep;
    public float touchSize;
    public string? guide_content, voice;
    public int[]? fingerOffset;
    public string? step_path; // the control that it points out
    public int[]? deviation; // where the words stand

    public override void parseJson(object? jd)
    {
        // An empty row leaves the defaults: no control to point out, no text and no offsets.
        if (Cells.None(jd))
            return;
        var row = new Cells(jd);
        // An empty path is left as null, so callers can tell a step without a control by a null
        // test alone.
        if (Json.TextOf(row.Find("step_path")) is { Length: > 0 } path)
            step_path = path;
        // Null unless the cell is held as int[]; a list of another type, such as double[], is
        // dropped without an error.
        deviation = row.Find("deviation") as int[];
        orientations = row.Int("orientations", 0);
        touchSize = row.Float("touchSize", 0);
        guide_content = row.Lang("guide_content", null);
        voice = row.Text("voice", null);
        fingerOffset = row.TryInts("pointOffset");
        zRotation = row.TryInt("zRotation");
        guideType = row.TryIntIfThere("guide_type");
        keyStep = row.TryIntIfThere("keyStep");
    }
}

/// <summary>A step of the newcomers' guide.</summary>
public sealed class GuideNode : QvDataNodeBase
{
    public int orientations;
    /// <summary>
    /// dialogPos and effectpos are the first and second place in the column deviation1; modelPos is
    /// the first place in deviation2.
    /// </summary>
    public Vector2 dialogPos, modelPos;
    public string? voice;
    public string guide_content;
    public Vector2 effectpos;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        orientations = row.Int("orientations");
        var places = Points(row, "deviation1", 2);
        (dialogPos, effectpos) = (places[0], places[1]);
        // Taking index 0 can't run past the end, because Points throws when there are fewer places
        // than the 1 asked for.
        modelPos = Points(row, "deviation2", 1)[0];
        voice = row["voice"] == null ? null : row.Text("voice");
        guide_content = row.Lang("guide_content");
    }

    private static Vector2[] Points(Cells row, string column, int least)
    {
        // Every entry is converted before the count is checked, so a malformed place throws even
        // when it lies beyond those that are used.
        var points = Array.ConvertAll(row.Values(column), value => Point(column, value));
        return points.Length >= least ? points : throw new BadCellException(column, "has too few places");
    }

    private static Vector2 Point(string column, object? value)
    {
        // An empty list is a valid way to say no offset, and still counts towards the least number
        // of places.
        if (value is Array { Length: 0 })
            return Vector2.Zero;
        // Matching on Array accepts int[], double[] and object[] alike. [120,-40] gives (120,-40),
        // a third number is ignored, and [5] or an entry that isn't a number throws with the
        // column's name.
        return value is Array { Length: > 1 } list && Json.TryNumber<float>(list.GetValue(0), out var x)
            && Json.TryNumber<float>(list.GetValue(1), out var y)
                ? new Vector2(x, y)
                : throw new BadCellException(column, "holds a place that isn't two numbers");
    }
}
