/*
 * Shows who offers a task, its goal and its rewards, and takes the yes. SetUI stores the asker and
 * clears isAccepted, then ShowHandler fills the page from npcid and the TaskManager's
 * CurrentShowDialogItem. A touch on the Mask, or three seconds while StoryWay is on, leads to
 * Accept, which sends the answer and closes the page. Hiding brings back the town panel and the
 * tracker, which showing had put away.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Somebody asks for help: what is to be done, and what it brings. A touch anywhere says yes.</summary>
public sealed class UITaskList : GUIBase
{
    private const string NameColour = "[ffe3c2]";
    private const int NameLayout = 110088;
    private const float BreathStep = 0.02f, LeastLight = 0.3f;

    /// <summary>Who is on the way with the story has read it by then, and helps.</summary>
    private const float Patience = 3;

    public static long npcid;
    public static UITaskList? instance;

    public GUISingleLabel npcname, taskName, taskContent;

    private GUISingleMultList goodsMultList = null!;
    private Sprite nextSprite = null!;
    private ModelView person = null!;
    private float breath = -BreathStep;

    /// <summary>One yes is enough.</summary>
    private bool isAccepted;

    private static TaskManager Tasks => TaskManager.Single();

    public override UIPanelID GetUIKey() => UIPanelID.UITaskList;

    protected override void SetUI(object?[]? uiParams)
    {
        instance = this;
        isAccepted = false;
        // Only a long in first place counts. Otherwise the static npcid keeps the value it had.
        if (uiParams is [long asked, ..])
            npcid = asked;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        goodsMultList = Object.Find<GUISingleMultList>("GoodsListScrollView/GoodsMultList");
        nextSprite = Object.Find<Sprite>("NextSprite");
        person = Object.Find<ModelView>("HeroTexture");
        Notices.Of(Object.Find("Mask")!).Click = _ => Accept();
    }

    protected override void OnLoadData() => Control.HideGUI(true);

    protected override void ShowHandler()
    {
        Control.Hide(UIPanelID.MajorCityDefaultPanle);
        Control.Hide(UIPanelID.UITaskTracker);
        Control.Hide(UIPanelID.UIDialogue);
        if (DatasManager.Instance.GetData<NpcData>(npcid) is { } row)
        {
            npcname.text = $"{NameColour}{FerrowUtil.GetLanguageConfigValue(row.name)}[-]";
            person.Model = Tables.Row<ModelNode>(row.modelid)?.modelPath ?? "";
            person.Play("ask");
        }

        if (StoryWay.IsOn)
            CallLater(AcceptByItself, Patience);
        // Without a current item the id is 0. Rewards are filled before the row is looked up, so a
        // missing row leaves only the name and the goal untouched.
        var task = Tasks.CurrentShowDialogItem?.msId ?? 0;
        TaskItemOnTaskInfo.Fill(goodsMultList, UITaskRewardPanel.WorthAWord(Tasks.GetItemList(task) ?? []));
        if (Tables.Row<TaskDataNode>(task) is not { } about)
            return;
        taskName.text = about.taskname;
        FerrowUtil.SetLabelConfig(taskName.Label!, NameLayout);
        taskContent.text = TaskTexts.Goal(about, task, fromStart: true); // what it is about was just said
    }

    protected override void OnFixedStep()
    {
        // Clamp lands exactly on 0.3 or 1, so the comparison below can test for equality and turn
        // the breath round. One way takes about 35 steps of 0.02.
        nextSprite.Alpha = Math.Clamp(nextSprite.Alpha + breath, LeastLight, 1);
        if (nextSprite.Alpha is LeastLight or 1)
            breath = -breath;
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        Control.Show(UIPanelID.MajorCityDefaultPanle);
        Control.Show(UIPanelID.UITaskTracker);
    }

    private void AcceptByItself()
    {
        // The delayed call may come after the page was hidden, and a hidden page must not accept.
        if (Object.ActiveInTree)
            Accept();
    }

    private void Accept()
    {
        // The item's user list needs at least three entries, as the first and third go into the
        // answer. Without them a touch does nothing and the page stays.
        if (isAccepted || Tasks.CurrentShowDialogItem is not { user: [var plot, _, var state, ..] } item)
            return;
        isAccepted = true;
        // The first option with any text, counted from 1: "", "Yes" gives 2. If all are empty,
        // FindIndex returns -1 and the choice is 0.
        var choice = Array.FindIndex(item.opt, static text => text.Length > 0) + 1;
        ClientSendDataMgr.GetSingle().GetTaskSend().OpenDialogUI(item.msId, choice, plot, 0, state, 0);
        Tasks.isAcceptTask = true;
        Control.HideGUI(GetUIKey());
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }
}
