using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever has won what somebody in town waits for needn't look for them: the hero arrives beside them, they talk, and what they
/// ask for next is opened. In the first evening it leads to other maps, too. It ends there, or when the player has other plans;
/// who steers only puts it off while there is an errand to tell of.
/// </summary>
[PerAccount]
internal static class StoryWay
{
    /// <summary>How near to them the hero arrives: close enough to talk, and not in their arms.</summary>
    private const float Beside = 1.6f;

    /// <summary>A tap on the ground may have been impatience. The second one isn't.</summary>
    private const int Tries = 2;

    /// <summary>So many looks the server has to tell what comes after a level.</summary>
    private const int Patience = 20;

    private const int LastOfTheSecondChapter = 299;

    /// <summary>
    /// Whoever has come home, and was told nothing there, has the square to themselves until they ask for the next level. Only who touches and steers nothing for so long may not know how: its card comes to them.
    /// </summary>
    private const float Breath = 15;
    private static float goesOnAt;
    private static bool isOffered;

    /// <summary>When the story last opened a level by itself.</summary>
    private static float ledAt = float.NegativeInfinity;

    /// <summary>A page that it brings comes within so many seconds.</summary>
    private const float Comes = 4;

    /// <summary>Nobody has asked for the level's card that is coming.</summary>
    public static bool HasLed => Time.RealSeconds < ledAt + Comes;

    /// <summary>It would lie over what the player has just pressed.</summary>
    public static bool IsInTheWay => HasLed && TouchRouter.PressedAt > ledAt;

    /// <summary>The level that was won last: until the server has told of it, the task still asks for it.</summary>
    private static int won;
    private static (int Task, TaskProgress State) last, errand;
    private static int tries, looks;

    /// <summary>
    /// How often the hero still sets off to tell that an errand is done: who is struck meanwhile steers, and may want to go on
    /// afterwards.
    /// </summary>
    private static int news;

    private const int TriesToTell = 3;

    /// <summary>The story goes on by itself.</summary>
    public static bool IsOn { get; private set; }

    /// <summary>
    /// The player presses on before anybody could have read what there is. Until the next fight they are only stopped where they
    /// decide something: what wants to be looked at is left out, and what wants to be read or known stands on the next level's
    /// card.
    /// </summary>
    public static bool IsHurried { get; private set; }

    /// <summary>
    /// There is something to do for the story now: the player is experienced enough, and the level that it asks for is open.
    /// </summary>
    public static bool IsWaiting =>
        TaskManager.MainTask is { tasknode: { } row } task && playerData.GetInstance().selfData.level >= row.level
        && (row.requiretype != TaskKind.Level || task.taskProgress != TaskProgress.Accept || NextLevel.Row is not { } next
            || next.SceneId > row.opt1 || NextLevel.IsOpen(next));

    /// <summary>Other pages come so long before the next level's card, once the player has looked about.</summary>
    private const float Settles = 0.8f;

    /// <summary>Everybody has been heard, and the next deed is the player's: there is time for something else on the way.</summary>
    public static bool IsFreeOnWay => IsOn && TaskManager.MainTask is { taskProgress: TaskProgress.Accept } task
        && last == (task.missionid, task.taskProgress) && Time.RealSeconds > goesOnAt - Settles;

    /// <summary>The player wants to go on with the story.</summary>
    public static void Begin() => (IsOn, won, last, tries, looks, ledAt) = (true, 0, default, 0, 0, float.NegativeInfinity);

    /// <summary>
    /// A level was won. In the first two chapters each leads on; later those do of which somebody wants to hear, the others lead
    /// to the map.
    /// </summary>
    public static void Won(int level)
    {
        if (level % 2 == 0 || TaskManager.MainTask is not { tasknode: { requiretype: TaskKind.Level, opt1: var wanted } }
            || level != wanted && level > LastOfTheSecondChapter)
            return;
        Begin();
        (won, IsHurried, HasAgreed) = (level, false, false);
    }

    /// <summary>The player has told somebody that they are on their way: the next thing they see is the fight.</summary>
    public static void Agree() => HasAgreed = true;

    public static bool HasAgreed { get; private set; }

    /// <summary>Whoever has said so is led to that fight, though they take a few steps meanwhile.</summary>
    public static bool IsExpected => HasAgreed && TaskManager.MainTask is { taskProgress: TaskProgress.Accept, tasknode: { requiretype: TaskKind.Level } };

    /// <summary>The player wants to be there already.</summary>
    public static void Hurry() => IsHurried = IsOn;

    /// <summary>The player has other plans.</summary>
    public static void End() => (IsOn, news) = (false, 0);

    /// <summary>The player steers: to go elsewhere, or only to fight on.</summary>
    public static void GiveWay() => IsOn = false;

    /// <summary>There is nothing further to do on the way.</summary>
    private static bool Arrive() => IsOn = false;

    /// <summary>Who waits for news of the level that was won, as the hero comes home from it.</summary>
    public static long Awaiting => IsOn && won != 0
        && TaskManager.MainTask is { tasknode: { requiretype: TaskKind.Level, opt1: var wanted } } task && wanted == won
        ? task.npcid : 0;

    /// <summary>Where the hero arrives to talk to that person, and looks at them; null when they live on another map.</summary>
    public static (Vector3 At, float Turn)? PlaceBeside(long person)
    {
        if (TaskAutoTraceManager.StandOf(person) is not { } stand)
            return null;
        var place = TaskAutoTraceManager.Before(stand.At,
            stand.At + Maths.Towards(stand.Turn, Beside));
        var way = stand.At - place;
        return (place, Maths.Bearing(way));
    }

    /// <summary>
    /// What somebody asked for is done, perhaps amid a fight: once the player lets go, they are led back to tell.
    /// </summary>
    public static void NoteErrand()
    {
        var now = TaskManager.MainTask is { } task ? (task.missionid, task.taskProgress) : default;
        if (now.taskProgress != TaskProgress.Complete)
            news = 0;
        else if (TaskManager.MainTask is { tasknode.requiretype: not TaskKind.Level }
            && errand == (now.missionid, TaskProgress.Accept))
            news = TriesToTell;
        errand = now;
        if (news > 0 && !IsOn && !PlayerMotion.IsSteered && UI_Setting.IsQuiet)
            Begin();
    }

    /// <summary>Whoever was calmed comes back. That is no reason to stay.</summary>
    public static bool LeavesFights => news > 0;

    /// <summary>
    /// A lamp to light or a fish to catch nearby is on the way, too, and so are those whom somebody wants to have calmed.
    /// </summary>
    private static bool IsErrandHere(TaskItem task, TaskDataNode row) =>
        task.taskProgress == TaskProgress.Accept && (row.requiretype == TaskKind.Kill
        ? UI_Setting.IsQuiet || TaskAutoTraceManager.IsOn(row.mapID) : TaskAutoTraceManager.IsHere(PlaceOf(row)));

    private static long PlaceOf(TaskDataNode row) => (row.requiretype switch
    {
        TaskKind.Gather => row.opt5,
        TaskKind.Dig => row.waBaoId,
        TaskKind.Mend => row.xiuLiId,
        TaskKind.Fish => row.diaoYuId,
        TaskKind.Fireworks => row.fangPaoId,
        TaskKind.Light => row.dianRanId,
        _ => null,
    })?.FirstOrDefault() ?? 0;

    /// <summary>The hero walks there, or is busy with what they were asked for.</summary>
    private static bool IsUnderWay => TaskAutoTraceManager._instance.Alive() is { IsTaskOperation: true }
        || CharacterManager.playerCS.Alive()?.pm is { IsGathering: true };

    /// <summary>The server has told which level comes after the one that was won.</summary>
    private static bool IsNextLevelKnown(TaskItem task) =>
        TaskManager.Single().TaskToFubenDic.GetValueOrDefault(task.missionid) is { } wanted && wanted.opt5 != won;

    /// <summary>
    /// Whoever wants to talk is near, and so is what they ask for. In the first evenings one goes to other maps for them, too.
    /// </summary>
    private static bool IsOnTheWay(TaskItem task, TaskDataNode row) =>
        task.taskProgress is TaskProgress.Complete or TaskProgress.NoAccept
        ? UI_Setting.IsQuiet || TaskAutoTraceManager.StandOf(task.npcid) is not null
        : IsErrandHere(task, row);

    /// <summary>The player asks for the level that the story offers: they see its card, and no map before it. False when there is none, or they have seen it.</summary>
    public static bool TakeUp()
    {
        if (!isOffered || TaskManager.MainTask is not { taskProgress: TaskProgress.Accept, tasknode.requiretype: TaskKind.Level })
            return false;
        IsOn = isOffered = false;
        TaskManager.Single().ExecuteMainTask();
        return true;
    }

    /// <summary>Takes the next step, now that nothing lies before the town. False when there is none.</summary>
    public static bool Next()
    {
        if (IsOn && IsUnderWay)
            return true;
        if (!IsOn || TaskManager.MainTask is not { tasknode: { } row } task
            || playerData.GetInstance().selfData.level < row.level)
            return Arrive();
        var isFight = row.requiretype == TaskKind.Level && task.taskProgress == TaskProgress.Accept;
        if (isFight && !IsNextLevelKnown(task))
            return IsOn = ++looks < Patience;
        if (!isFight && !IsOnTheWay(task, row))
            return Arrive();
        var step = (task.missionid, task.taskProgress);
        if (step != last)
        {
            // What the last step has brought is about to be shown; what a victory did was shown where it was won.
            var isHome = last == default && won != 0 && task.taskProgress == TaskProgress.Complete;
            (last, tries) = (step, 0);
            goesOnAt = isFight && won != 0 && !IsHurried && !HasAgreed ? Time.RealSeconds + Breath : 0;
            isOffered = goesOnAt > 0;
            if (!isHome)
                return true;
        }

        if (Time.RealSeconds < goesOnAt)
            return TouchRouter.PressedAt < goesOnAt - Breath || Arrive();

        tries++;
        if (tries > Tries)
            return Arrive();

        // Who sets off to fight is there.
        var isFightHere = isFight || row.requiretype == TaskKind.Kill && TaskAutoTraceManager.IsOn(row.mapID);
        (IsOn, isOffered) = (!isFightHere || task.taskProgress != TaskProgress.Accept, false);
        news--;
        ledAt = isFight ? Time.RealSeconds : float.NegativeInfinity;
        TaskManager.Single().ExecuteMainTask();
        return true;
    }
}
