/*
 * Turns raw table rows into typed objects holding texts, notices, login tips, badge states and
 * tuning numbers. Each parseJson wraps its row in Cells and copies the columns into public fields,
 * so a new object holds only default values until that has run. Tables then finds rows by their
 * class, which is why each kind has its own type with a parameterless constructor. The quoted
 * column names tie the code to the table data, and some differ from the field they fill.
 */
namespace Harbour.Game;

/// <summary>What a request is called in the record of requests.</summary>
public sealed class RecordNode : QvDataNodeBase
{
    public int messaID_req;
    public string? desc_req;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // A null cell gives 0, which can't be told from a 0 written in the table; desc_req keeps
        // the difference by staying null.
        messaID_req = row["messaID_req"] == null ? 0 : row.Int("messaID_req");
        desc_req = row["desc_req"] == null ? null : row.Text("desc_req");
    }
}

/// <summary>A banned word.</summary>
public sealed class NastyWordsNode : QvDataNodeBase
{
    public string word;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The cell is found by "sensitive", so this string must follow the table and not the name
        // of the field.
        word = row.Text("sensitive");
    }
}

/// <summary>A notice of the server by its code.</summary>
public sealed class SystemCommonNotifyNode : QvDataNodeBase
{
    public int chat_type1, chat_type2;
    public string chat_describe;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        chat_type1 = row.TryInt("chat_type1");
        chat_type2 = row.TryInt("chat_type2");
        chat_describe = row.TryLang("chat_describe");
    }
}

/// <summary>A panel shown after login.</summary>
public sealed class ShowTipNode : QvDataNodeBase
{
    public short showPanelId;
    public int checkBoxIndex1, checkBoxIndex2, levelLimit;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        showPanelId = row.TryShort("showPanelId");
        checkBoxIndex1 = row.TryInt("checkBoxIndex1");
        checkBoxIndex2 = row.TryInt("checkBoxIndex2");
        levelLimit = row.TryInt("levelLimit");
    }
}

/// <summary>A page of rules.</summary>
public sealed class RuledesNode : QvDataNodeBase
{
    public string title, content;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        // The title is taken from the column "system_types". Both columns go through Lang, whereas
        // UIGameAfficheNode reads its notices with Text.
        title = row.Lang("system_types");
        content = row.Lang("content");
    }
}

/// <summary>A single number that tunes the game.</summary>
public sealed class ParameterNode : QvDataNodeBase
{
    public int parameter_value;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        parameter_value = row.Int("parameter_value");
    }
}

/// <summary>The first state of a badge.</summary>
public sealed class RedPointNode : QvDataNodeBase
{
    public int id, state;
    public string desc;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        // The state comes from a column that is itself called "int", and the description from
        // "des". Neither matches its field, so look for these strings when the table changes.
        state = row.Int("int");
        desc = row.Text("des");
    }
}

/// <summary>The texts of the language choice in one language.</summary>
public sealed class LanguageInfoNode : QvDataNodeBase
{
    public long id;
    public string languageType, changeTitle, comfrimTip, selectSelfTip, cancalBtnLabel, confrimBtnLabel;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryLong("id");
        languageType = row.TryText("languageType");
        changeTitle = row.TryText("changeTitle");
        comfrimTip = row.TryText("comfrimTip");
        selectSelfTip = row.TryText("selectSelfTip");
        cancalBtnLabel = row.TryText("cancalBtnLabel");
        confrimBtnLabel = row.TryText("confrimBtnLabel");
    }
}

/// <summary>A notice of the game.</summary>
public sealed class UIGameAfficheNode : QvDataNodeBase
{
    public int id;
    public string notice_types, notice;
    public float version;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Int("id");
        notice_types = row.Text("notice_types");
        notice = row.Text("notice");
        version = row.Float("version");
    }
}

/// <summary>A language text; texts are kept elsewhere, so the row stays empty.</summary>
public sealed class LanguageConfigNode : QvDataNodeBase;
