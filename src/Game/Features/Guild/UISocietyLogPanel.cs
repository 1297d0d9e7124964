/*
 * Shows the guild's log as a single text and also holds the item that shows one log line in a
 * list. The panel asks for the log in OnLoadData, and when the answer arrives it joins the lines
 * from SocietyManager. Both the page and the item get their wording from UISocietyLogItem.TextOf.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guild's log as one long page.</summary>
public sealed class UISocietyLogPanel : GUIBase
{
    protected override uint[] HearsOf => [MessageID.union_query_journal_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyLogPanel;

    public override void ReceiveData(uint messageID)
    {
        var news = SocietyManager.Single().societyLogDataList;
        (Object.Find("LogValue")!.Active, Object.Find("NotLog")!.Active) = (news.Count > 0, news.Count == 0);
        // Lines with an op_type above 3 are left out of the page, so leaving (4) and founding (5)
        // don't appear although TextOf has words for them. Empty texts are dropped too, so they
        // leave no blank line.
        Object.Find<Label>("LogValue/LogPreview/ContentLabel").Text =
            string.Concat(news.Select(static line =>
                UISocietyLogItem.TextOf(line) is { Length: > 0 } text && line.op_type <= 3 ? text + "\n" : ""));
    }

    protected override void Init()
    {
        base.Init();
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
        Object.Find<GUISingleButton>("CloseBtn").onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void OnLoadData()
    {
        CSocietySend.Ask(MessageID.union_query_journal_list_req, new JsonMap { ["arg2"] = 0, ["arg3"] = 100 });
    }
}

/// <summary>A line of the guild's log.</summary>
public sealed class UISocietyLogItem : GUISingleItemList
{
    /// <summary>
    /// The values of op_type as the server sends them. The page in UISocietyLogPanel relies on
    /// their order, since it cuts off after NewPost.
    /// </summary>
    private const int Joined = 1, Removed = 2, NewPost = 3, Left = 4, Founded = 5;

    public SocietyLogData? LogData;
    public GUISingleLabel ContentLabel, TimeLabel;

    /// <summary>What has happened, in words; "" for what this game doesn't know.</summary>
    public static string TextOf(SocietyLogData line)
    {
        // The first name is the one who acted, the second the one it was done to.
        var (by, to) = (ChatText.Name(line.op_name), ChatText.Name(line.beop_name));
        return line.op_type switch
        {
            Joined => Fill(102209, to),
            Removed => Fill(102210, by),
            NewPost => Fill(102211, by).Replace("[c]", SocietyTexts.PostName((SocietyStatus)line.param),
                StringComparison.Ordinal),
            Left => Fill(102234, by),
            Founded => Fill(110518, by),
            _ => "",
        };

        // Fills [a] with the given name and [b] with the second name; a text without one of these
        // marks is unchanged by that step. [c], the post, is filled by the NewPost case from
        // line.param.
        string Fill(int text, string who) =>
            TI18N.GetLang(text).Replace("[a]", who, StringComparison.Ordinal).Replace("[b]", to, StringComparison.Ordinal);
    }

    /// <summary>
    /// Stores the line without drawing it; ShowHandler writes the labels.
    /// </summary>
    public override void Info(object? obj) => LogData = obj as SocietyLogData;

    protected override void ShowHandler()
    {
        if (LogData is not { } line)
            return;
        // Gives the age of the line, so op_time must be in the same unit as GetNowTime.
        TimeLabel.text = SocietyTexts.ReturnTime(Auxiliary.GetNowTime() - line.op_time);
        ContentLabel.text = TextOf(line);
        // Stripes the list: rows 0, 2, 4 have the background, rows 1, 3, 5 don't.
        Object.Find("bg")!.Active = index % 2 == 0;
    }
}

/// <summary>A letter to the whole guild. Nothing sends one.</summary>
public sealed class UISendSocietyMailPanel : GUIBase
{
    public override UIPanelID GetUIKey() => (UIPanelID)(-1);
}
