namespace Harbour.Server;

/// <summary>How far a player has come in the levels, and the fight that was begun last.</summary>
internal sealed class Progress : ISaved
{
    public static string Name => "levels";

    /// <summary>For each level that was won: 1 for each of its three stars that the player has earned so far.</summary>
    public Dictionary<int, int[]> Stars { get; set; } = [];

    /// <summary>Fights of a day, by elite level, or by the supplies' map.</summary>
    public Dictionary<int, Tries> Tries { get; set; } = [];

    /// <summary>Chests of stars that were opened, as <see cref="Chapters"/> numbers them.</summary>
    public HashSet<int> Chests { get; set; } = [];

    /// <summary>How many chapters had their elite levels open when the player last looked at some.</summary>
    public int ElitePagesSeen { get; set; }

    public Fight Fight { get; set; } = new();

    /// <summary>The fight before that: its end may still be told, when the disk was full.</summary>
    public Fight Before { get; set; } = new();

    /// <summary>The last day on which a level was won that the story hadn't come to.</summary>
    public int DayAhead { get; set; }

    /// <summary>The last day on which an elite level was won that opens by the day.</summary>
    public int DayOfElite { get; set; }

    /// <summary>
    /// The last day that had something new: a level won for the first time, a task of the story done, a small one offered.
    /// </summary>
    public int DayOfNews { get; set; }

    /// <summary>The last day on which a level that is still to be won was too hard.</summary>
    public int DayOfDefeat { get; set; }

    /// <summary>How often levels of the story were lost since they were last won: friends do more for who is stuck.</summary>
    public Dictionary<int, int> Defeats { get; set; } = [];

    /// <summary>Who won in the story last: sweeps teach them.</summary>
    public int[] Winners { get; set; } = [];

    /// <summary>The fights of today; yesterday's don't count.</summary>
    public Tries TriesAt(int place, int today)
    {
        if (!Tries.TryGetValue(place, out var tries) || tries.Day != today)
            Tries[place] = tries = new Tries { Day = today };
        return tries;
    }
}

/// <summary>How often a player has fought somewhere today.</summary>
internal sealed class Tries
{
    public int Day { get; set; }

    public int Used { get; set; }

    /// <summary>How often the player paid to begin anew.</summary>
    public int Resets { get; set; }
}

/// <summary>A fight that the server let a player begin. Its end is settled once.</summary>
internal sealed class Fight
{
    /// <summary>Counts the player's fights.</summary>
    public int Number { get; set; }

    public int Level { get; set; }

    public int[] Team { get; set; } = [];

    /// <summary>When its clock began to run, in seconds since 1970; 0 before the scene has loaded.</summary>
    public long Began { get; set; }
}

/// <summary>A level, as far as the server has to know it.</summary>
/// <param name="Type">1 ordinary, 2 elite, 3 supplies.</param>
/// <param name="Exp">What each hero of the team learns.</param>
internal sealed record LevelRow(
    int Type, int GameType, int BigmapId, int Released, int Exp, int PowerCost, int PassLv, int TimeLimit, int Drop,
    int FirstPrize,
    int Gold, int Diamond, int[]? Star3Parameter, int ServerSwift)
{
    public const int Ordinary = 1;
    public const int Elite = 2;
    public const int Supplies = 3;

    /// <summary>What the game calls a feat of the player's own, and a guest's great blows that met them.</summary>
    private const int Feat = 10, GreatBlows = 11;

    public bool IsElite => Type == Elite;

    /// <summary>The last star is for what auto doesn't do.</summary>
    public bool AsksForHand => Star3Parameter is [Feat or GreatBlows, ..];

    public static LevelRow Of(Tables tables, int level) =>
        tables.Row<LevelRow>("dungeons", level) is { Released: 1 } row ? row : throw new Refusal("not_open");
}

/// <summary>A chapter of the story, or a map of the supplies.</summary>
/// <param name="SystemId">The function that opens it.</param>
/// <param name="IsOpened">1 for each day of the week, from Monday on, on which supplies can be fetched.</param>
/// <param name="OrdinaryReward">Chests of stars: page, stars, gold, diamonds, thing, count.</param>
internal sealed record ChapterRow(
    int SystemId, int[]? Ordinary, int[]? Elite, int[]? IsOpened, long[][]? ChapterReward, long[][]? EliteChapterReward,
    int[][]? OrdinaryReward)
{
    /// <summary>The levels of a page: 1 ordinary, 2 elite.</summary>
    public int[] Page(int kind) => (kind == LevelRow.Elite ? Elite : Ordinary) ?? [];
}

/// <summary>Which levels of the story a player may enter, and how they stand.</summary>
internal static class Story
{
    public const int ChapterStep = 100;
    private const int StarsOfLevel = 3;

    /// <summary>In the first days there is something new each day anyway. Later a new level teaches more, too.</summary>
    public const int DayByDayFrom = 5 * ChapterStep;

    /// <summary>The first two chapters open their elite levels together, when both are done.</summary>
    private const int EliteDayByDayFrom = 3 * ChapterStep;

    /// <summary>So many steps of the story can be prepared, a level a day: more than that, and the heroes are too weak.</summary>
    private const int Steps = 6;

    /// <summary>All chapters, in their order.</summary>
    public static IEnumerable<(int Id, ChapterRow Row)> Chapters(Tables tables)
    {
        var rows = tables.Rows<ChapterRow>("worldMap");
        for (var id = ChapterStep; rows.TryGetValue(id, out var row); id += ChapterStep)
            yield return (id, row);
    }

    /// <summary>A level's three stars; -1 while the level is closed.</summary>
    public static int[] StarsOf(Turn turn, int chapter, ChapterRow row, int kind, int level) =>
        turn.Of<Progress>().Stars.TryGetValue(level, out var stars) ? stars
        : Enumerable.Repeat(IsOpen(turn, chapter, row, kind, level) ? 0 : -1, StarsOfLevel).ToArray();

    /// <summary>Levels open one after the other, as the days go; the elite ones from when their chapter is done.</summary>
    public static bool IsOpen(Turn turn, int chapter, ChapterRow row, int kind, int level)
    {
        if (!Functions.IsOpen(turn, row.SystemId))
            return false;
        var page = row.Page(kind);
        if (turn.Of<Progress>().Stars.ContainsKey(level))
            return true;
        return (kind == LevelRow.Elite ? IsEliteDue(turn, level) : IsDue(turn, level)) && Array.IndexOf(page, level) switch
        {
            < 0 => false,
            0 when kind == LevelRow.Elite => IsDone(turn, row, LevelRow.Ordinary),
            0 => turn.Tables.Rows<ChapterRow>("worldMap").GetValueOrDefault(chapter - ChapterStep) is not { } before
                || IsDone(turn, before, LevelRow.Ordinary),
            var at => turn.Of<Progress>().Stars.ContainsKey(page[at - 1]),
        };
    }

    /// <summary>
    /// How far the story has come at the account's level, and how far it will come with its next two steps: levels.
    /// </summary>
    private static (int Now, int Next) Goals(Turn turn)
    {
        var goals = turn.Tables.Rows<TaskRow>("taskDetails").Values.Where(static task => task.Kind == TaskKind.Level)
            .ToLookup(task => task.Level <= turn.Ledger.Level, static task => (int)task.Goal);
        return (goals[true].DefaultIfEmpty().Max(), goals[false].Order().Take(Steps).DefaultIfEmpty(int.MaxValue).Last());
    }

    /// <summary>The story hasn't come to that level yet.</summary>
    private static bool IsAhead(Turn turn, int level) => level >= DayByDayFrom && level > Goals(turn).Now;

    /// <summary>
    /// What the story has come to is open. On the way to its next steps one more level opens each day, so that every day has its
    /// own, and a strong team doesn't run through a chapter in an evening to wait for the next.
    /// </summary>
    private static bool IsDue(Turn turn, int level) =>
        !IsAhead(turn, level) || (level <= Goals(turn).Next && turn.Of<Progress>().DayAhead < turn.Today);

    /// <summary>
    /// One elite level opens a day; every other day where only one chapter's are left, so that they last until the next chapter
    /// is done.
    /// </summary>
    private static bool IsEliteDue(Turn turn, int level) =>
        level < EliteDayByDayFrom || turn.Today - turn.Of<Progress>().DayOfElite >
        (Chapters(turn.Tables).Count(chapter =>
            IsDone(turn, chapter.Row, LevelRow.Ordinary) && !IsDone(turn, chapter.Row, LevelRow.Elite)) > 1 ? 0 : 1);

    /// <summary>A level was won for the first time: others may have to wait for another day.</summary>
    public static void NoteFirst(Turn turn, int level, bool isElite)
    {
        var progress = turn.Of<Progress>();
        if (!isElite)
            (progress.DayOfNews, progress.DayAhead) = (turn.Today, IsAhead(turn, level) ? turn.Today : progress.DayAhead);
        else if (level >= EliteDayByDayFrom)
            progress.DayOfElite = turn.Today;
    }

    /// <summary>The next level to win on the way to one of the story; that one itself once all before it are won.</summary>
    public static int Next(Turn turn, int goal)
    {
        var won = turn.Of<Progress>().Stars;
        return Chapters(turn.Tables).SelectMany(static chapter => chapter.Row.Page(LevelRow.Ordinary))
            .TakeWhile(level => level != goal).Where(level => !won.ContainsKey(level)).FirstOrDefault(goal);
    }

    /// <summary>
    /// Today has brought nothing new, and won't: the story waits for the account's next level, or for a stronger team.
    /// </summary>
    public static bool IsQuiet(Turn turn)
    {
        var progress = turn.Of<Progress>();
        if (progress.DayOfNews >= turn.Today)
            return false;
        if (progress.DayOfDefeat == turn.Today)
            return true;
        if (TaskRow.Current(turn) is { } task && task.Level <= turn.Ledger.Level && task.Kind != TaskKind.Level)
            return false;
        return Chapters(turn.Tables).SelectMany(static chapter =>
            chapter.Row.Page(LevelRow.Ordinary).Select(level => (chapter.Id, chapter.Row, Level: level)))
            .FirstOrDefault(next => !progress.Stars.ContainsKey(next.Level)) is not { Row: { } row } next
            || !IsOpen(turn, next.Id, row, LevelRow.Ordinary, next.Level);
    }

    /// <summary>Every level of the page was won.</summary>
    public static bool IsDone(Turn turn, ChapterRow row, int kind) => row.Page(kind).All(turn.Of<Progress>().Stars.ContainsKey);
}
