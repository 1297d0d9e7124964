/*
 * Offers the rows of both task tables as clickable entries and sends the chosen or typed id to the
 * server as a gm_message_req. Init wires the buttons. The task button opens the list, a click on
 * an entry copies its id into the input field and closes the list, and the send button reads that
 * field. So a typed id and a picked one go the same way. After sending, the local maps of wants
 * and counts are emptied and the panel hides.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Leads developers to any task. Left Shift and T open it in games that were started for them.</summary>
public sealed class TaskGM : GUIBase
{
    private const int JumpToTask = 1, SideTask = 101262;

    /// <summary>The way in: nobody jumps there.</summary>
    private const string Beginning = "500";

    public GUISingleButton taskBtn, sendBtn;
    public Sprite icon;
    public GUISingleInput societyManifestoInput;
    public SceneObject itemObj;

    private SceneObject task = null!;
    /// <summary>
    /// Set once the entries have been made, so that opening the list again shows the same ones
    /// instead of adding them twice.
    /// </summary>
    private bool isCreate;

    public override UIPanelID GetUIKey() => UIPanelID.TaskGM;

    protected override void Init()
    {
        task = Object.Find("TaskPanel")!;
        taskBtn.onClick = OnTaskClick;
        sendBtn.onClick = OnSendClick;
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Without a main task, or without its table row, the label keeps the text it had.
        if (TaskManager.MainTask is { tasknode: { } row } current)
            Object.Find<Label>("CurrentTask").Text = $"{FerrowUtil.GetLanguageConfigValue("UI_GM_001")}{current.missionid}->{row.taskname}";
    }

    private void OnTaskClick()
    {
        task.Active = true;
        if (isCreate)
            return;
        isCreate = true;
        foreach (var (id, row) in QvDataNodeTable<TaskDataNode>.GetSingleton().DataNodeList ?? [])
            CreateItem($"{id}", $"{row.taskname}({id})");
        foreach (var (id, row) in QvDataNodeTable<SublineNode>.GetSingleton().DataNodeList ?? [])
            CreateItem($"{id}", $"[bbbbbb]{TI18N.GetLang(SideTask)}[-]{row.task_name}({id})");
        Grid.LayOut();
    }

    private Grid Grid => task.Find<Grid>("ScrollView/MultList");

    private void CreateItem(string id, string text)
    {
        var row = itemObj.Copy(Grid.Object);
        // The object's name carries the id: the click handler reads it back from there, so
        // renaming an entry changes what is sent.
        row.Name = id;
        row.GetComponentBelow<Label>()!.Text = text;
        Notices.Of(row).Click = clicked =>
        {
            if (clicked.Name == Beginning)
                return;
            societyManifestoInput.text = clicked.Name;
            task.Active = false;
        };
    }

    private void OnSendClick()
    {
        var text = societyManifestoInput.text.Trim();
        // Blank input gets the tip and goes no further than the parse below, which fails on it.
        // Text that isn't an int ends there too, but without a tip.
        if (text.Length == 0)
            Control.Tip(FerrowUtil.GetLanguageConfigValue("UI_GM_002"));
        if (!int.TryParse(text, CultureInfo.InvariantCulture, out var id))
            return;
        MessageController.Instance.Send(MessageID.gm_message_req, new JsonMap { ["arg1"] = JumpToTask, ["arg2"] = id }, C2SMessageType.ActiveWait);
        // Emptied without waiting for an answer; TaskHandle.Want fills the maps again as notices
        // arrive.
        ClearTaskData();
        Control.HideGUI(GetUIKey());
    }

    /// <summary>The server tells anew what is wanted and done.</summary>
    private static void ClearTaskData()
    {
        var tasks = TaskManager.Single();
        foreach (var wanted in (ReadOnlySpan<OrderedDictionary<int, FubenTaskData>>)
            [tasks.TaskToFubenDic, tasks.TaskToCaijiDic, tasks.TaskToSkillMonsterDic, tasks.TaskToSMGoodsDic, tasks.TaskToTargetUseItemDic])
            wanted.Clear();
        foreach (var counts in (ReadOnlySpan<Dictionary<long, int>>)[tasks.TaskSkillMonsterCountsDic, tasks.TaskItemCountsDic, tasks.TaskSMGoodsCountDic, tasks.AddTaskCountsDic])
            counts.Clear();
    }
}
