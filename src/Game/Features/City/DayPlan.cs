using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One thing that a day is about: who is there, and the way to them.</summary>
/// <param name="When">"Tonight", or when it can be done.</param>
/// <param name="Unit">The model of whoever waits there; empty where <paramref name="Place"/> is a picture.</param>
/// <param name="Go">Leads there; null while it is closed.</param>
internal sealed record DayPlan(string When, string Name, string Words, string Unit, string Place, Action? Go)
{
    /// <summary>What is done there, how often it was done already, and of how often; empty for what is done once.</summary>
    public string Progress { get; private init; } = "";

    /// <summary>Null for what is no level.</summary>
    public SceneNode? Level { get; private init; }

    /// <summary>A hero whom the player can call now.</summary>
    public static DayPlan? Hero => HeroNews.Callable is { } hero
        ? new(TI18N.GetLang("sign_callable"), hero.name(), "", GameLibrary.GetDefaultHeroSkin(hero)?.iconName ?? "", "", static () => CityWays.Open(UIPanelID.UIHeroList)) : null;

    private const int Evening = 17, EachDay = 2, StarsAtOnce = 5;

    /// <summary>The story's next level, while it is open; else one that tells what somebody was before, a part of a small tale, or an outing. Null when all of it is done.</summary>
    public static DayPlan? Now => (NextLevel.Open ?? NextLevel.Before) is { } level ? Of(level) : Tale ?? Outing;

    /// <summary>The story's next level, which opens on another day.</summary>
    public static DayPlan? Later => NextLevel.Row is { } level && !NextLevel.IsOpen(level) ? Of(level) : null;

    /// <summary>One of the last levels that were won without their last star: another each day.</summary>
    public static int StarToWin
    {
        get
        {
            var missed = GameLibrary.mapOrdinary.Values.SelectMany(static chapter => chapter).Where(static level => level.Key % 2 == 1 && level.Value is [1, _, not 1])
                .Select(static level => level.Key).OrderDescending().Take(StarsAtOnce).ToArray();
            return missed.Length == 0 ? 0 : missed[DateOnly.FromDateTime(Time.Now).DayNumber % missed.Length];
        }
    }

    private static string Today => TI18N.GetLang(Time.Now.Hour >= Evening ? "card_tonight" : "card_today");

    private static DayPlan? Tale => TaskManager.BranchTaskList.Find(static task => task.taskItem is { currState: (int)TaskProgress.Accept, sublineNode.tale: > 0 })?.taskItem is { } tale
        ? new(Today, tale.sublineNode!.task_name ?? "", tale.sublineNode.info ?? "", "", $"tale_{tale.sublineNode.tale}", () => GoFor(tale))
        : null;

    /// <summary>Nobody needs a hand through doors that they know.</summary>
    private static void GoFor(TaskItem tale)
    {
        if (EveryTaskModel.Instance.itemList.Find(task => task.id == tale.sublineNode!.dailyWay) is { } known)
            UIActivities.DailyTaskUISkip(known);
        else
            UITaskTracker.instance.Alive()?.startBranchTaskGuide(tale.taskid);
    }

    /// <summary>Two of them each day, and others tomorrow.</summary>
    private static DayPlan? Outing
    {
        get
        {
            var first = DateOnly.FromDateTime(Time.Now).DayNumber * EachDay;
            var known = EveryTaskModel.Instance.itemList;
            var all = Tables.Rows<DailyTasksNode>().Where(static row => row.outing > 0).OrderBy(static row => row.outing).ToArray();
            var today = all.Select((_, i) => all[(first + i) % all.Length])
                .Select(row => (Row: row, Task: known.Find(task => task.id == row.id))).Where(static outing => outing.Task is { state: > 0 }).Take(EachDay);
            return today.FirstOrDefault(static outing => outing.Task!.state == (int)TaskProgress.NoAccept) is { Task: { } task } next
                ? new(Today, task.taskName, task.des, next.Row.host, next.Row.place, () => UIActivities.DailyTaskUISkip(task))
                {
                    Progress = task.count > 1 ? UIActivitiesManager.WithCount(task) : "",
                } : null;
        }
    }

    /// <summary>The model of who waits at a level's end.</summary>
    public static string Guest(SceneNode level) =>
        Tables.Row<MonsterAttrNode>(level.boss)?.icon_name ?? Tables.Row<HeroAttrNode>(level.boss)?.icon_name ?? "";

    private static DayPlan Of(SceneNode level)
    {
        var isOpen = NextLevel.IsOpen(level);
        return new(isOpen ? Today : NextLevel.OpeningLevel(level) is not 0 and var from ? TaskTexts.FromLevel(from) : TI18N.GetLang("card_tomorrow"), LevelNumbers.Named(level.SceneId, level.SceneName),
            level.Info, Guest(level), level.MapName, isOpen ? () => GoFor(level) : null)
        {
            Level = level,
        };
    }

    /// <summary>Whoever in the story has something to say before its next level is heard first, and leads there.</summary>
    private static void GoFor(SceneNode level)
    {
        if (level == NextLevel.Open && StoryWay.IsWaiting && TaskManager.MainTask is not { taskProgress: TaskProgress.Accept, tasknode.requiretype: TaskKind.Level })
        {
            StoryWay.Begin();
            TaskManager.Single().ExecuteMainTask();
        }
        else
        {
            CityWays.Open(UIPanelID.UILevel, UIPostcard.WayTo(level.SceneId), level.SceneId);
        }
    }
}
