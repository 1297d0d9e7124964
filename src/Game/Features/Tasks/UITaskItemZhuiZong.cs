using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A task at the edge of the screen: a tap goes there, the sign at its end tells more.</summary>
public sealed class UITaskItemZhuiZong : GUISingleItemList
{
    private const string MainColour = "[ffbc45ff]", OtherColour = "[7BE07AFF]";
    private const int FirstTask = 501, FirstStep = 1000, DailyFunction = 37;

    private const int LevelBefore = 101264, LevelAfter = 101265, HaveALook = 101266, Later = 101267, HandInAtHome = 101263, BackToTown = 100401;
    private const string House = "Annex/ZhuCheng/ZC_zhaohuofangzi", Fire = "ZC_zhaohuofangzi_renwu";

    private const float HalfLine = 14, TitleHeight = 26, LongTitleHeight = 44, TextHeight = 70, TwoLines = 46, Readable = 15;

    /// <summary>Where the title stands above a second line, and alone.</summary>
    private static readonly Vector3 Above = new(-128, 32, 0), Alone = new(-128, 10, 0);

    public GUISingleButton taskInfoButton;
    public Sprite task_state, lockSp;
    public Label task_biaoti, task_contont;
    public SceneObject bc;

    /// <summary>The face of whoever waits in the level that the story asks for.</summary>
    public Sprite guest;

    /// <summary>Shown on tasks of the story, on those that can be taken, and on those to hand in.</summary>
    public SceneObject taskEffect, huali, liuguang;

    private TaskData? taskData;
    private bool isGuided;

    /// <summary>The first row of the tracker.</summary>
    public static UITaskItemZhuiZong? First => UITaskTracker.instance.Alive()?.Object.GetComponentsBelow<UITaskItemZhuiZong>()
        .FirstOrDefault(static row => row.index == 0);

    public bool IsMain => taskData?.taskType == TaskClass.Main;

    /// <summary>Until a task opens, the story goes on in its next level.</summary>
    private static string? Meanwhile => NextLevel.Open is { } level ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TaskMeanwhile"), LevelNumbers.Named(level.SceneId, level.SceneName)) : null;

    /// <summary>So much room their face takes from the words, and so many letters are read beside it.</summary>
    private const float FaceWidth = 40, TitleWidth = 240, TextWidth = 280;
    private const int Readily = 52;

    private static bool IsField => GameLibrary.IsMajorOrYwScene() && !GameLibrary.IsMajorScene();

    /// <summary>Lets supper burn in the house on the square.</summary>
    public static void FireLoad()
    {
        if (World.Find($"{House}/{Fire}(Clone)") != null)
            return;
        if (World.Find(House) is { } house && ResourceManager.Instance.LoadPrefab("Effect/scene_effect/" + Fire) is { } fire)
            fire.Copy(house).Name = Fire + "(Clone)";
        else
            GameDebug.LogError("There is no house to burn", DebugLevel.Task);
    }

    public void ReceiveInfo(TaskData? data)
    {
        if (data == null)
            return;
        taskData = data;
        lockSp.Object.Active = false;
        task_biaoti.Text = (data.taskType == TaskClass.Main ? MainColour : OtherColour) + data.title + "[-]";
        task_contont.Text = data switch
        {
            { taskState: TaskProgress.Accept or TaskProgress.Complete } => data.content,
            { taskType: TaskClass.Main, taskState: TaskProgress.NoAccept, taskItem.tasknode: { } offer } =>
                TaskTexts.FromLevel(offer.level) is { Length: > 0 } later ? Meanwhile ?? later : TaskTexts.TalkTo(offer.acceptnpc),
            _ => " ",
        };
        ShowGuest(data is { taskType: TaskClass.Main, taskState: TaskProgress.Accept, taskItem.tasknode.requiretype: TaskKind.Level } || Meanwhile is { } meanwhile && task_contont.Text == meanwhile
            ? NextLevel.Open : null);
        SetRoom();
        task_biaoti.Object.LocalPosition = (string.IsNullOrWhiteSpace(task_contont.Text) ? Alone : Above) + Vector3.UnitX * (guest.Object.Active ? FaceWidth : 0);
        task_state.Object.LocalPosition = task_state.Object.LocalPosition with { Y = task_biaoti.Object.LocalPosition.Y - HalfLine };
        task_state.SpriteName = data.taskState switch
        {
            TaskProgress.NoAccept => "tanhao",
            TaskProgress.Accept => "wenhaohui",
            TaskProgress.Complete => "wenhao",
            _ => "tanhaohui",
        };
        taskEffect.Active = data.taskType == TaskClass.Main;
        huali.Active = data.taskState == TaskProgress.NoAccept;
        liuguang.Active = data.taskState == TaskProgress.Complete;
        if (data.taskItem?.tasknode is { } row && huali.Find("Marks/Level") is { } mark)
            mark.Active = playerData.GetInstance().selfData.level >= row.level;
    }

    /// <summary>Who comes next, and what they are said to want: that is what one goes for.</summary>
    private void ShowGuest(SceneNode? level)
    {
        var face = level == null ? "" : DayPlan.Guest(level);
        var isShown = face.Length > 0;
        (guest.Object.Active, task_state.Object.Active) = (isShown, !isShown);
        taskInfoButton.Object.Active = !isShown; // a press on the row opens the level's page, which tells more: their name needs the room
        task_biaoti.Resize(isShown ? TextWidth - FaceWidth : TitleWidth, task_biaoti.Height);
        task_contont.Resize(TextWidth - (isShown ? FaceWidth : 0), task_contont.Height);
        task_contont.Object.LocalPosition = task_contont.Object.LocalPosition with { X = Above.X + (isShown ? FaceWidth : 0) };
        if (!isShown)
            return;
        (guest.Atlas, guest.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), face);
        task_biaoti.Text = $"{MainColour}{string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TaskNext"), level!.animationName)}[-]";
        var (words, end) = (level.Info ?? "", (level.Info ?? "").IndexOfAny(['.', '!', '?', '。', '！', '？', '؟']));
        task_contont.Text = words.Length > Readily && end > 0 ? words[..(end + 1)] : words;
    }

    /// <summary>A long title takes two lines, and leaves one to what there is to do.</summary>
    private void SetRoom()
    {
        (task_biaoti.MaxLines, task_biaoti.Height) = (1, TitleHeight);
        if (task_biaoti.RoomyFontSize < Readable)
            (task_biaoti.MaxLines, task_biaoti.Height) = (2, LongTitleHeight);
        var isLong = task_biaoti.PrintedSize.Y > TitleHeight + HalfLine / 2; // some just fit one after all
        (task_contont.MaxLines, task_contont.Height) = isLong ? (1, TextHeight - LongTitleHeight) : (2, TwoLines);
        if (!isLong || task_contont.RoomyFontSize >= Readable)
            return;

        // Both are long: smaller letters do the title less harm.
        (task_biaoti.MaxLines, task_biaoti.Height) = (1, TitleHeight);
        (task_contont.MaxLines, task_contont.Height) = (2, TwoLines);
    }

    /// <summary>The story begins: somebody waits to be talked to.</summary>
    internal bool IsFirstTalk => taskData?.taskItem is { missionid: FirstTask, taskProgress: TaskProgress.Complete };

    /// <summary>Points out the very first task. Once is enough. Returns whether it does.</summary>
    public bool CreateFirstTaskGuide()
    {
        if (isGuided || !IsFirstTalk
            || Tables.Row<SublineGuideStepNode>(FirstStep) is not { step_path: { } path } step
            || World.Find(path) is not { } target)
            return false;
        isGuided = true;
        SublineTaskManager.Point(step, target, 0);
        return true;
    }

    /// <summary>A point of the screen lies on the task, and no page covers it.</summary>
    public bool IsUnder(Vector2 point) => !Control.HasFullScreenUIActive() && bc.GetComponent<HitArea>() is { IsActiveAndEnabled: true } area && area.Contains(point);

    /// <summary>Does what the task asks for next.</summary>
    public void QianWang()
    {
        if (taskData is not { } data || CharacterManager.playerCS.Alive()?.pm is { canSkill: false })
            return;
        TaskManager.taskdata = data;
        var guide = SublineTaskManager.Instance;
        guide.Leave();
        guide.DestroyAllGuideHand();
        TaskOperation.Single().clearEvent();
        switch (data.taskType)
        {
            case TaskClass.Main:
                GoForMain(data.taskItem);
                break;
            case TaskClass.Branch:
                GoForSide(data);
                break;
            case TaskClass.Reward:
                GoForBounty();
                break;
            case TaskClass.Daily when GameLibrary.IsMajorScene():
                GoForDaily(data.taskItem?.taskid ?? 0);
                break;
            case TaskClass.Daily when data.taskState == TaskProgress.Complete:
                TellAtHome();
                break;
        }
    }

    public void ShowTaskInfoPanel()
    {
        SublineTaskManager.Instance.DestroyAllGuideHand();
        switch (taskData?.taskType)
        {
            case TaskClass.Reward or TaskClass.Daily:
                if (GameLibrary.IsMajorScene())
                    CityWays.Open(UIPanelID.UIActivities, taskData.taskType == TaskClass.Reward ? 1 : 0);
                break;
            case not null:
                UITaskInfoPanel.clickTaskItem = taskData.taskItem;
                CityWays.OpenBeside(UIPanelID.UITaskInfoPanel);
                break;
        }
    }

    public void ToActivity()
    {
        if (CityWays.Enter(DailyFunction))
            CityWays.Open(UIPanelID.UIActivities);
    }

    /// <summary>The day's tasks bring it fastest; once they are done, fights do.</summary>
    private void GainExperience()
    {
        if (UITaskTracker.DaysTasks.Any())
            ToActivity();
        else
            CityWays.Open(UIPanelID.UILevel, OpenLevelType.NormalOpen);
    }

    protected override void InitItem()
    {
        taskInfoButton.onClick = ShowTaskInfoPanel;
        bc.GetComponent<GUISingleButton>()!.onClick = QianWang;
    }

    private static void GoForSide(TaskData data)
    {
        if (data.taskItem is not { } task)
            return;
        Global.SkipGuide[task.taskid] = false;
        if (task.currState == (int)TaskProgress.Complete)
        {
            ClientSendDataMgr.GetSingle().GetTaskSend().SendReceiveSublineReward(data);
        }
        else if (task.currState == (int)TaskProgress.Accept)
        {
            SublineTaskManager.Instance.isSublineGuide = true;
            SublineTaskManager.Instance.BeginSublineGuide(data, 1, 0);
        }
    }

    private static void GoForBounty()
    {
        var bounties = EveryTaskModel.Instance.itList;
        if (GameLibrary.IsMajorOrYwScene() && bounties.Find(static task => task.state == (int)TaskProgress.Accept) is { } running)
            UIActivitiesManager.Instance.RewardTaskOperate(running);
        if (!bounties.Exists(static task => task.state == (int)TaskProgress.Complete))
            return;
        if (GameLibrary.IsMajorScene())
            CityWays.Open(UIPanelID.UIActivities, 1);
        else if (IsField)
            OfferWayHome();
    }

    /// <summary>The reward waits on the board: one touch, and the player stands before it.</summary>
    private static void OfferWayHome() => HintBox.Instance.InitUI(TI18N.GetLang(HandInAtHome), static () =>
    {
        Global.backPanelParameter = [UIPanelID.UIActivities, 1];
        SceneBaseManager.GoHome();
    }, null, TI18N.GetLang(BackToTown), TI18N.GetLang(Later));

    private static void TellAtHome() => Control.Tip(HandInAtHome);

    private static void GoForDaily(int id)
    {
        if (EveryTaskModel.Instance.itemList.Find(task => task.id == id) is not { } daily)
            return;
        if (daily.state == (int)TaskProgress.Complete)
            CityWays.Open(UIPanelID.UIActivities, 0);
        else
            UIActivities.DailyTaskUISkip(daily);
    }

    private void GoForMain(TaskItem? task)
    {
        if (task?.tasknode is not { } row)
            return;
        if (playerData.GetInstance().selfData.level >= row.level)
        {
            var isAway = !GameLibrary.IsMajorScene();
            if (isAway || task.taskProgress is TaskProgress.Complete or TaskProgress.NoAccept)
                StoryWay.Begin();
            if (isAway && row.requiretype == TaskKind.Level && task.taskProgress == TaskProgress.Accept)
                StoryWay.Agree(); // the next thing they see is the fight
            TaskOperation.Single().SetCurrentTaskItem(task);
            return;
        }

        if (NextLevel.Open is { } next)
        {
            CityWays.Open(UIPanelID.UILevel, OpenLevelType.ByIDOpen, next.SceneId);
            return;
        }

        HintBox.Instance.InitUI(TI18N.GetLang(LevelBefore) + row.level + TI18N.GetLang(LevelAfter) + "\n" + TaskTexts.WayTo(row.level), GainExperience, null,
            TI18N.GetLang(HaveALook), TI18N.GetLang(Later));
    }
}
