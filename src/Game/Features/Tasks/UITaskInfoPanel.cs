/*
 * Shows one task's title, text, goal and rewards. Whoever opens the page sets the static
 * clickTaskItem first; ShowHandler reads it, picks the story row or the side row, and passes the
 * words to Show. Rewards go through TaskItemOnTaskInfo.Fill, which the page that offers a task
 * uses as well.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a task is about, and what it brings.</summary>
public sealed class UITaskInfoPanel : GUIBase
{
    private const string MainColour = "[ffbc45ff]", SideColour = "[7BE07AFF]";

    /// <summary>The task to show.</summary>
    public static TaskItem? clickTaskItem;

    public GUISingleButton closebtn;
    public GUISingleSprite taskstatespr;
    public GUISingleLabel tasknamelab, taskcontontlab, tasktargetlab1, tasktargetlab2, tasktargetlab3;
    public GUISingleMultList mulitlist;

    public override UIPanelID GetUIKey() => UIPanelID.UITaskInfoPanel;

    protected override void Init() => closebtn.onClick = () => Control.HideGUI(GetUIKey());

    protected override void ShowHandler()
    {
        // A row of type 0 wins; any other task is shown by its side row. With neither, the labels
        // keep what they held.
        if (clickTaskItem?.tasknode is { tasktype: 0 } row)
        {
            Show("zhu", $"{MainColour}[{FerrowUtil.GetLanguageConfigValue("UI_RW_001")}] {row.taskname}[-]", row.taskinfo,
                TaskTexts.Goal(row, row.taskid), row.taskid);
        }
        else if (clickTaskItem?.sublineNode is { } side)
        {
            Show("zhi", $"{SideColour}[{FerrowUtil.GetLanguageConfigValue("UI_RW_002")}] {side.task_name}[-]", side.info, side.require, side.taskid);
        }
    }

    private void Show(string mark, string name, string? about, string? goal, int reward)
    {
        taskstatespr.spriteName = mark;
        tasknamelab.text = name;
        taskcontontlab.text = about ?? "";
        tasktargetlab1.text = goal ?? "";
        tasktargetlab2.text = tasktargetlab3.text = " ";
        // No reward list becomes an empty one, which hides the list. WorthAWord leaves out
        // materials if there is anything else: of two materials and a rune only the rune is shown,
        // of two materials alone both.
        TaskItemOnTaskInfo.Fill(mulitlist, UITaskRewardPanel.WorthAWord(TaskManager.Single().GetItemList(reward) ?? []));
    }
}

/// <summary>Something that a task brings; a tap tells what it is.</summary>
public sealed class TaskItemOnTaskInfo : GUISingleItemList
{
    public GUISingleSprite itemicon, qualityframe;
    public GUISingleLabel itemcount;

    private Sprite debris = null!;
    private ItemData? itemdata;

    /// <summary>Shows rewards side by side.</summary>
    internal static void Fill(GUISingleMultList list, List<ItemData>? rewards)
    {
        list.Object.Active = rewards is { Count: > 0 };
        if (rewards is not { Count: > 0 })
            return;
        // The second number is how many stand in a line, so all rewards share one.
        list.InSize(rewards.Count, rewards.Count);
        list.Info([.. rewards]);
    }

    public override void Info(object? obj)
    {
        // Anything but an ItemData, null included, empties the field: the cell keeps its look, but
        // a tap tells nothing.
        itemdata = obj as ItemData;
        if (itemdata == null)
            return;
        ItemData.ShowCorner(debris, DataHelp.CheckCorner(itemdata.Node.types));
        ItemLook.DrawIcon(itemicon.Sprite, itemdata);
        itemcount.text = FerrowUtil.Amount(itemdata.Count);
        qualityframe.spriteName = ItemData.GetFrameByGradeType((int)itemdata.GradeTYPE);
    }

    protected override void InitItem()
    {
        debris = Object.Find<Sprite>("Debris");
        // Bound once; it reads itemdata at the tap, so it follows whatever Info set last.
        Notices.Of(Object).Click = _ =>
        {
            if (itemdata != null)
                ItemLook.Tip(itemdata);
        };
    }
}
