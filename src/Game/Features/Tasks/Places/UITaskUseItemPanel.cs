/*
 * Shows the thing a task involves and, at a press of the button, hands over to the collecting
 * panel. The id and task class arrive through SetUI; ShowHandler turns them into a table row,
 * fills the widgets that Init has found, and keeps row and task data for OnBtnClick. Without a row
 * the button still reports the press and closes the panel, but opens nothing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that a task has given the player to hand over or to use: a letter, a pot of soup.</summary>
public sealed class UITaskUseItemPanel : GUIBase
{
    private const float BarSeconds = 2;
    private const string Dash = "——";

    public GUISingleButton btn;
    public GUISingleLabel itemName, sign;
    private Label des = null!, btnName = null!;
    private Sprite icon = null!;
    private long taskid;
    private TaskClass _type;
    private FubenTaskData? fubenTaskData;
    private TaskPropsNode? taskPropNode;

    public override UIPanelID GetUIKey() => UIPanelID.UITaskUseItemPanel;

    /// <summary>A task of the story; or a bounty, with the number of its thing.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // The id must be boxed as a long: an int doesn't match, and both fields then keep their
        // earlier values.
        if (uiParams is [long id, TaskClass type, ..])
            (taskid, _type) = (id, type);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        des = Object.Find<Label>("Scroll View/Des");
        btnName = Object.Find<Label>("Btn/BtnName");
        icon = Object.Find<Sprite>("Goods/Icon");
        Notices.Of(Object.Find("Back")!).Click = _ => Control.HideGUI(GetUIKey());
        btn.onClick = OnBtnClick;
    }

    protected override void ShowHandler()
    {
        fubenTaskData = _type == TaskClass.Main ? TaskManager.Single().TaskToTargetUseItemDic.GetValueOrDefault((int)taskid)
            : null;
        // A bounty's taskid is itself the row's key, while a story task with opt4 = 7 looks up row
        // 7; 0 means no row.
        var thing = _type == TaskClass.Reward ? taskid : fubenTaskData?.opt4 ?? 0;
        taskPropNode = thing == 0 ? null : Tables.Row<TaskPropsNode>(thing);
        if (taskPropNode is not { } row)
            return;
        (itemName.text, des.Text, btnName.Text, icon.SpriteName, sign.text) =
            (row.iconName, row.des, row.btnName, row.icon, Dash + row.sign);
    }

    private void OnBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Task, ModuleInstructType.RecommendationLetter, true, $"taskID: {taskid}");
        Control.HideGUI(GetUIKey());
        if (taskPropNode is { } row)
        {
            // For a bounty fubenTaskData is null here, so _type goes along.
            Control.ShowGUI(UIPanelID.UITaskCollectPanel,
                [row.title, BarSeconds, 0L, TaskProgressBarType.SendLetter, fubenTaskData, _type]);
        }
    }
}
