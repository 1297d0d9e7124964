using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Leads the player through a side task, screen by screen, by pointing at the next thing to press. Panels may ask for their own
/// step; where none does, the first step whose target has come is shown. A guide never holds the player: it ends when they go
/// elsewhere.
/// </summary>
[PerAccount]
public sealed class SublineTaskManager : Singleton<SublineTaskManager>
{
    private const int StepsOfTask = 100;
    private const float LookPeriod = 0.1f;

    /// <summary>After a press the panel that it opens has so long to come.</summary>
    private const float Reaction = 0.5f;

    /// <summary>A guide that has had nothing to point at for so long is over.</summary>
    private const float Patience = 12;

    /// <summary>After so many days a guide for a task that is still open may offer itself again.</summary>
    private const int DaysOfRest = 3;

    /// <summary>
    /// Who has come to the guide's end and then does nothing on its page for so long is shown the way back to town.
    /// </summary>
    private const float BeforeWayBack = 5, Seen = 1.5f;

    /// <summary>Who isn't a beginner any more has so long for their own plans between two guides.</summary>
    private const int Beginner = 8;
    private const float Between = 90;

    private const int ChainsOfSpeech = 3;
    private const string NoVoice = "Guide_000";

    /// <summary>What would lie over the first thing to press.</summary>
    private static readonly UIPanelID[] Covers =
        [UIPanelID.UIDialogue, UIPanelID.UITaskList, UIPanelID.UIChatPanel, UIPanelID.UIBuyEnergyVitality,
            UIPanelID.UIAchieveIntf, UIPanelID.UIOnlineReward];

    /// <summary>A side task is being shown.</summary>
    public bool isSublineGuide;

    /// <summary>The step that is shown now, and the task with which the guide began.</summary>
    public int currTaskId;
    public int startTaskId;

    public TaskData? currTaskData;
    public SublineGuideStepNode? sublineGuideStepNode;

    /// <summary>What the player is to press.</summary>
    public SceneObject? target;

    /// <summary>Steps whose targets were there before this one was shown: they come only after it.</summary>
    private readonly HashSet<long> there = [];

    /// <summary>How often a guide that was broken off may come back.</summary>
    private const int MostReturns = 2;

    private readonly Dictionary<int, int> returns = [];

    /// <summary>The player has done something of what this guide shows.</summary>
    private bool hasBegun;

    private bool isPressed;
    private float endedAt = float.NegativeInfinity;
    private float settledAt;
    private bool isFollowing, hasLed;

    /// <summary>The guide that was broken off, and comes back as soon as nothing lies before the town; or 0.</summary>
    public int BrokenOff { get; private set; }

    /// <summary>It was broken off because the player was at a loss: the story doesn't go first.</summary>
    public bool IsLost { get; private set; }

    private static int Today => DateOnly.FromDateTime(Time.Now).DayNumber;

    private static QvDataNodeTable<SublineGuideStepNode> Steps => QvDataNodeTable<SublineGuideStepNode>.GetSingleton();

    /// <summary>Shows a step of the task's guide.</summary>
    public void BeginSublineGuide(TaskData taskData, int step, float delay)
    {
        if (taskData.taskItem is not { taskid: > 0 } task || IsResting(task.taskid))
            return;
        DestroyAllGuideHand();
        currTaskData = taskData;
        if (Global.IsCloseBranchGuide || task.currState == (int)TaskProgress.Complete || UITaskRewardPanel.Instance != null)
            return;
        if (step == 1)
        {
            Array.ForEach(Covers, Control.HideGUI);
            (hasBegun, BrokenOff) = (false, 0);
        }

        startTaskId = task.taskid;
        Show(GuideTargets.StepOf(task.taskid, step), delay);
        if (isSublineGuide && !isFollowing && Game.Instance.Alive() is { } game)
            game.StartRoutine(Follow());
    }

    /// <summary>
    /// Shows a step if the player is being led at all, and hasn't come further already. After the last one there is none.
    /// </summary>
    public void GoOn(int step)
    {
        if (isSublineGuide && currTaskData != null && GuideTargets.StepOf(startTaskId, step) is var next && next > currTaskId
            && Steps.FindDataByType(next) != null)
            BeginSublineGuide(currTaskData, step, 0);
    }

    /// <summary>The last guide is only just over.</summary>
    public bool IsPausing => playerData.GetInstance().selfData.level >= Beginner && Time.Seconds - endedAt < Between;

    /// <summary>The player has seen this guide lately: it doesn't begin by itself, also after another login.</summary>
    public static bool IsResting(int task) =>
        Global.SkipGuide.TryGetValue(task, out var isSkipped) ? isSkipped : Today - Settings.Get(LastSeen(task), 0) < DaysOfRest;

    /// <summary>
    /// The player goes their own way: the guide ends, and doesn't begin again by itself unless it had hardly been seen.
    /// </summary>
    /// <param name="isLost">They didn't find what the hand meant: in town it comes back.</param>
    public void Leave(bool isLost = false)
    {
        if (!isSublineGuide || currTaskData == null)
            return;
        if ((isLost || !hasBegun) && returns.GetValueOrDefault(startTaskId) is var times and < MostReturns)
        {
            returns[startTaskId] = times + 1;
            (BrokenOff, IsLost) = (startTaskId, isLost);
            Stop();
            endedAt = float.NegativeInfinity;
            return;
        }

        Global.SkipGuide[startTaskId] = true;
        Settings.Set(LastSeen(startTaskId), Today);
        hasLed = UI_Setting.IsQuiet;
        Stop();
    }

    /// <summary>The player wants no guide for this task: the server leads through another one first.</summary>
    public void Refuse()
    {
        if (isSublineGuide && currTaskData is { } task && TaskManager.BranchList.ContainsKey(startTaskId))
            ClientSendDataMgr.GetSingle().GetTaskSend().SendReceiveSublineReward(task);
        hasBegun = true;
        Leave();
        hasLed = false;
        DestroyAllGuideHand();
    }

    /// <summary>A newcomer has just been led to the end of a guide, and waits for what comes next. Says so once.</summary>
    internal bool HasLed()
    {
        var result = hasLed;
        hasLed = false;
        return result;
    }

    /// <summary>The player turns to somebody in town, perhaps just as the hand came up.</summary>
    public void MakeWay()
    {
        if (!hasBegun)
            Leave();
        DestroyAllGuideHand();
    }

    /// <summary>The player has done what the hand asked for.</summary>
    public void NoteDeed() => hasBegun = true;

    /// <summary>Takes away the hand and what it says.</summary>
    public void DestroyAllGuideHand()
    {
        if (UIMallScreenMask.instance == null)
            return;
        Pressed();
        Control.HideGUI(UIPanelID.MaskPanel);
    }

    /// <summary>The player has pressed what was pointed out: the next step may be anything that is there.</summary>
    internal void Pressed()
    {
        isPressed = true;
        settledAt = Time.Seconds + Reaction;
        there.Clear();
    }

    /// <summary>Points at a thing outside any side task.</summary>
    internal static void Point(SublineGuideStepNode step, SceneObject target, float delay)
    {
        Control.ShowGUI(UIPanelID.MaskPanel);
        if (UIMallScreenMask.instance.Alive() is not { } mask)
            return;
        TownDrawer.Reveal(target);
        mask.moveHighlight(target, step, delay);
        if (step.guideType == 1)
            mask.NoQuiteGUID();
        if (step.voice is { Length: > 0 } voice && voice != NoVoice)
            AudioController.Instance.PlayMusic(0, ChainsOfSpeech, GameLibrary.Resource_GuideSound + voice, null, false);
    }

    private static string LastSeen(int task) => $"guide.{playerData.GetInstance().selfData.playerId}.{task}";

    private void Stop()
    {
        endedAt = Time.Seconds;
        isSublineGuide = false;
        currTaskData = null;
        DestroyAllGuideHand();
    }

    private void Show(int id, float delay)
    {
        hasBegun |= currTaskId != id && currTaskId / StepsOfTask == id / StepsOfTask && isPressed;
        (currTaskId, isPressed) = (id, false);
        sublineGuideStepNode = Steps.FindDataByType(id);
        target = sublineGuideStepNode is { } step ? GuideTargets.Find(step) : null;
        if (target == null)
            return;
        there.Clear();
        there.UnionWith(Later(id + 1).Where(row => GuideTargets.Find(row.Value) != null).Select(static row => row.Key));
        Point(sublineGuideStepNode!, target, delay);
    }

    private IEnumerable<KeyValuePair<long, SublineGuideStepNode>> Later(int from) =>
        (Steps.DataNodeList ?? []).Where(row => row.Key >= from && row.Key / StepsOfTask == startTaskId / StepsOfTask)
            .OrderBy(static row => row.Key);

    /// <summary>Goes on with the guide as screens come and go.</summary>
    private IEnumerator Follow()
    {
        isFollowing = true;
        var (nothingSince, restedSince) = (Time.Seconds, Time.Seconds);
        while (isSublineGuide && GameLibrary.IsMajorScene() && Time.Seconds - nothingSince < Patience)
        {
            yield return Wait.Seconds(LookPeriod);
            if (Time.Seconds >= settledAt)
                Look();
            var isReceiving = UITaskRewardPanel.Instance != null || UIResultLottery.IsRevealing;
            if (isReceiving || UIMallScreenMask.IsPointing)
                nothingSince = Time.Seconds;
            if (isReceiving || UIMallScreenMask.instance != null || TouchRouter.Touch.Pressed != null || CheckSubline.IsAsked)
                restedSince = Time.Seconds;
            else if (IsAtEnd && Time.Seconds - restedSince > (StoryWay.IsOn ? Seen : BeforeWayBack) && !GoBack())
                break;
        }

        // Once is enough: a tap on the task begins it again.
        isFollowing = false;
        Leave();
    }

    /// <summary>The last thing to press was pressed.</summary>
    private bool IsAtEnd => isPressed && !Later(currTaskId + 1).Any();

    /// <summary>Back to town; where the story waits there, without a press. Returns whether the player is still led.</summary>
    private bool GoBack()
    {
        if (!StoryWay.IsOn)
        {
            PointBack();
            return true;
        }

        Control.HideGUI(true);
        return false;
    }

    private void PointBack()
    {
        if (!Control.HasFullScreenUIActive() || PanelKeys.WayBack() is not { } back)
            return;
        target = back.Object;
        Point(new SublineGuideStepNode { guide_content = "0", orientations = 1, touchSize = 1 }, target, 0);
    }

    private void Look()
    {
        if (UIMallScreenMask.instance != null && (target == null || !target.ActiveInTree))
            DestroyAllGuideHand();
        var from = isPressed || UIMallScreenMask.instance != null ? currTaskId + 1 : currTaskId;
        foreach (var (id, step) in Later(from))
        {
            if (there.Contains(id) || GuideTargets.Find(step) == null)
                continue;
            if (UIMallScreenMask.instance != null)
                Control.HideGUI(UIPanelID.MaskPanel);
            Show((int)id, 0);
            return;
        }
    }
}
