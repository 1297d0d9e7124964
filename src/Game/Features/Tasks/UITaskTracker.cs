using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The tasks at the edge of the screen, and how far the player is in the chapter.</summary>
public sealed partial class UITaskTracker : GUIBase
{
    /// <summary>Daily tasks that are only about buying something are never listed.</summary>
    private static readonly int[] Unlisted = [12, 16];

    private const int DailyFunction = 37, Done = 101271, MoreToCome = 110250;
    private const float RowHeight = 80;
    private const string NoChapterAtlas = "UIHeroHead", NoChapterPortrait = "yx_045";

    public static UITaskTracker? instance;

    public GUISingleCheckBoxGroup checkBoxs;
    public SceneObject? taskitemobj;

    /// <summary>How far the player is in the chapter.</summary>
    public SceneObject chapter;

    /// <summary>Below the rows that one sees.</summary>
    public NextBell nextBell;

    private Vector3? bellPlace;

    private readonly List<TaskData> taskDataList = [];
    private CommonWrapLoopList commnWrap = null!;
    private List<SceneObject>? rows;

    /// <summary>The window of the list as its template has it.</summary>
    private Vector4? room;

    private static string DoneMark => $"[7BE07A]{TI18N.GetLang(Done)}[-]";

    /// <summary>What there is still to do or to take of the day's tasks.</summary>
    internal static IEnumerable<EveryTaskData> DaysTasks => CityWays.IsOpen(DailyFunction)
        ? EveryTaskModel.Instance.itemList.Where(static task => task.state is (int)TaskProgress.NoAccept or (int)TaskProgress.Complete && !Unlisted.Contains(task.id)) : [];

    private static TaskManager Tasks => TaskManager.Single();

    protected override uint[] HearsOf =>
    [
        MessageID.common_offer_reward_mission_list_ret, MessageID.common_notice_common_ex_req, MessageID.common_notice_common_ret,
        MessageID.common_mission_list_ret, MessageID.common_mission_complete_list_ret, MessageID.common_ask_branch_mission_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UITaskTracker;

    /// <summary>Lists the tasks anew.</summary>
    public void SetTaskTrackerShow()
    {
        if (chapter == null)
            return;
        taskDataList.Clear();
        taskDataList.AddRange(Tasks.GetStateTaskList().Select(MainRow));
        if (GameLibrary.IsMajorScene())
            taskDataList.AddRange(TaskManager.allSublineTask.OrderByDescending(static task => task.orderIndex).Select(SideRow));
        var day = EveryTaskModel.Instance;
        if (day.itList.Find(static task => task.state is (int)TaskProgress.Accept or (int)TaskProgress.Complete) is { } bounty)
            ChangeTaskList(UIActivitiesManager.Instance.CreateRewardTaskData(bounty), TaskListHandleType.AddOrUpdata, TaskClass.Reward);
        foreach (var task in DaysTasks)
            ChangeTaskList(UIActivitiesManager.Instance.CreateDailyTaskData(task), TaskListHandleType.AddOrUpdata, TaskClass.Daily);

        CreatTaskList();
        RefreshChapterProgress();
    }

    /// <summary>Adds a row, puts it in the place of the same task's, or takes the first one away.</summary>
    public void ChangeTaskList(TaskData? data, TaskListHandleType type, TaskClass taskClass)
    {
        if (data?.taskItem is not { } task)
            return;
        var at = taskDataList.FindIndex(row => row.taskType == taskClass && row.taskItem?.taskid == task.taskid);
        if (type == TaskListHandleType.Delet)
        {
            if (at == 0)
                taskDataList.RemoveAt(0);
        }
        else if (at >= 0)
        {
            taskDataList[at] = data;
        }
        else
        {
            taskDataList.Add(data);
        }
    }

    /// <summary>
    /// Leads the player through the side task that waits longest, or only through a certain one. False when none does. Small tales lead through doors that one
    /// knows: no hand comes by itself.
    /// </summary>
    public bool startBranchTaskGuide(int only = 0)
    {
        var guide = SublineTaskManager.Instance;
        if (guide.isSublineGuide || guide.IsPausing || TaskManager.BranchTaskList.Find(task =>
                task.taskItem is { currState: (int)TaskProgress.Accept } item && (only == 0 ? item.sublineNode is not { tale: > 0 } : item.taskid == only) && !SublineTaskManager.IsResting(item.taskid)) is not { } first)
            return false;
        guide.isSublineGuide = true;
        guide.BeginSublineGuide(first, 1, 0);
        return true;
    }

    /// <summary>Shows how many levels of the chapter are won, and what its end will bring.</summary>
    public void RefreshChapterProgress()
    {
        if (chapter == null)
            return;
        var progress = playerData.GetInstance().chapterProgressData;
        var isOpen = progress.currentChapterID > 0;
        chapter.Find("Containter")!.Active = isOpen;
        chapter.Find("WaitingOpen")!.Active = !isOpen;
        var portrait = chapter.Find<Sprite>("Portrait");
        if (!isOpen)
        {
            (portrait.Atlas, portrait.SpriteName) = (ResourceManager.Instance.GetUIAtlas(NoChapterAtlas), NoChapterPortrait);
            return;
        }

        var (won, all) = (progress.currentPassLevelCount, progress.currentMaxLevelCount);
        chapter.Find<Label>("Containter/ProgressNum").Text = $"{won}/{all}";
        chapter.Find<GUISingleProgressBar>("Containter/SliderSprite").InValue(won, Math.Max(1, all));
        chapter.Find<Label>("Containter/ChapterLabel").Text = FerrowUtil.GetLanguageConfigValue(GetWhichChapter(progress.currentChapterID));
        if (Tables.Row<MapNode>(progress.currentChapterID)?.chapter_reward is [[var thing, ..], ..])
            ItemLook.DrawIcon(portrait, new ItemData(thing));
    }

    /// <summary>The tracker goes when there is nothing left of the story.</summary>
    public void CheckLastTask()
    {
        if (Tasks.GetStateTaskList().Count == 0)
            Control.Hide(GetUIKey());
    }

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.common_notice_common_ex_req:
                MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
                SetTaskTrackerShow();
                break;
            case MessageID.common_notice_common_ret or MessageID.common_offer_reward_mission_list_ret or MessageID.common_ask_branch_mission_ret:
                SetTaskTrackerShow();
                break;
        }
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        Notices.Of(chapter).Click = static _ => OpenRewardPanel();
        chapter.Active = GameLibrary.IsMajorScene();
        chapter.Find<Label>("WaitingOpen").Text = TI18N.GetLang(MoreToCome);
        commnWrap = Object.Find<CommonWrapLoopList>("widget/TweenObj/ScrollView");
        commnWrap.setItemUIData = SetItemDate;
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
    }

    protected override void ShowHandler() => SetTaskTrackerShow();

    /// <summary>The key of the chapter's short name: "FB_na_000" and two digits.</summary>
    internal static string GetWhichChapter(int mapId) => $"FB_na_000{mapId / 100:00}";

    private static TaskData MainRow(TaskItem task)
    {
        var row = task.tasknode ??= Tables.Row<TaskDataNode>(task.missionid);
        var data = new TaskData { taskItem = task, taskType = TaskClass.Main, taskState = task.taskProgress };
        if (row != null)
            (data.title, data.content) = (TaskTexts.Prefix(row.tasktype) + row.taskname, TaskTexts.Goal(row, task.missionid));
        if (row is { requiretype: not TaskKind.Talk } && task.taskProgress == TaskProgress.Complete)
            data.content = TaskTexts.TalkTo(task.npcid) is { Length: > 0 } next ? $"[7BE07A]{next}[-]" : data.content + DoneMark;
        return data;
    }

    private static TaskData SideRow(TaskItem task)
    {
        var data = new TaskData { taskItem = task, taskType = TaskClass.Branch };
        if (task.sublineNode is not { } row)
            return data;
        data.title = TaskTexts.Prefix(row.task_type) + row.task_name;
        (data.content, data.taskState) = (TaskProgress)task.currState switch
        {
            TaskProgress.Accept => ($"{row.require}[7BE07A](0/1)[-]", TaskProgress.Accept),
            TaskProgress.Complete => ($"[7BE07A]{TI18N.GetLang("SideRewardWaits")}[-]", TaskProgress.Complete),
            _ => (data.content, TaskProgress.CantAccept),
        };
        return data;
    }

    private void CreatTaskList()
    {
        // A reward that waits must not lie below the edge of the list.
        var ordered = taskDataList.OrderBy(static row => row.taskType).ThenByDescending(static row => row.taskState == TaskProgress.Complete)
            .ThenBy(static row => row.taskState).ToList();
        taskDataList.Clear();
        taskDataList.AddRange(ordered);
        rows ??= commnWrap.OnInitUI(taskitemobj);
        SetRoom();
        commnWrap.SetUIData(Fill, taskDataList);
    }

    /// <summary>While the square is quiet one sees the story, and what is nearest beside it only while the story rests; the others lie below the edge.</summary>
    private void SetRoom()
    {
        if (commnWrap._scro.Alive() is not { panel: { } window })
            return;
        room ??= window.Region;
        var less = !UI_Setting.IsQuiet ? 0 : StoryWay.IsWaiting ? 2 * RowHeight : RowHeight;
        window.Region = room.Value with { Y = room.Value.Y + less / 2, W = room.Value.W - less };
        bellPlace ??= nextBell.Object.LocalPosition;
        nextBell.Object.LocalPosition = bellPlace.Value - Vector3.UnitY * (less < 2 * RowHeight && taskDataList.Count > 1 ? RowHeight : 0);
        nextBell.Show(UI_Setting.IsQuiet && GameLibrary.IsMajorScene() && (Bells.Awake > 0 || Bells.HomeOf(Bells.Chapter?.ordinary ?? []) > 0)); // before the first is home nobody knows what that is
    }

    private void Fill(List<TaskData> data)
    {
        for (var i = 0; i < rows?.Count; i++)
            SetItemDate(rows[i], i);
    }

    private void SetItemDate(SceneObject go, int index)
    {
        if (index >= taskDataList.Count || go.GetComponent<UITaskItemZhuiZong>() is not { } row)
            return;
        row.index = index;
        row.ReceiveInfo(taskDataList[index]);
    }

    private static void OpenRewardPanel()
    {
        if (playerData.GetInstance().chapterProgressData.currentChapterID is not (> 0 and var chapter))
            return;
        (UIRewardHandle.mapID, UIRewardHandle.types) = ((int)chapter, 1);
        CityWays.OpenBeside(UIPanelID.UIRewardPanel);
    }
}

/// <summary>What happens to a row of the tracker.</summary>
public enum TaskListHandleType
{
    AddOrUpdata = 0,
    Delet = 1,
}
