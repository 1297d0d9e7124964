/*
 * Checks the player against the rows of "achieve" and hands out the rewards for what was reached.
 * Reach is the one step here that adds to Reached.All; it runs on entering, before a listing and
 * after requests that may have changed what counts. Points and level aren't stored but worked out
 * from All by LevelOf, so a change to the point tables shifts everybody's level. Taken and Levels
 * record the two kinds of reward already handed out, and Waiting reports what is left of both. A
 * reward can be claimed only after some Reach has noted its achievement.
 */
namespace Harbour.Server;

/// <summary>The achievements of a player.</summary>
internal sealed class Reached : ISaved
{
    public static string Name => "achievements";

    /// <summary>Once reached they stay so, also when a hero takes the gear off again.</summary>
    public SortedSet<int> All { get; set; } = [];

    /// <summary>
    /// Ids from All whose reward was handed out. They still count for points; Open leaves them out.
    /// </summary>
    public SortedSet<int> Taken { get; set; } = [];

    /// <summary>Levels whose reward was taken.</summary>
    public SortedSet<int> Levels { get; set; } = [];
}

/// <summary>What a player has done since they came: each brings a reward and points, and points make a level, with a reward of its own.</summary>
internal sealed class Achievements : Feature
{
    private const int Overview = 0;

    /// <summary>The button that leads there. Nobody hears of achievements before.</summary>
    private const int Function = 77;

    /// <summary>How many of those under way the overview shows: the nearest.</summary>
    private const int Shown = 12;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Achievements, static call =>
        {
            // What is noted here appears in this very reply. It is in All by the time After runs,
            // so After doesn't announce it as news.
            Reach(call);
            var kind = call.Asked.Int("typeId");
            call.Reply["typeId"] = kind;
            call.Reply["achvRewardId"] = Texts(call.Of<Reached>().Taken);
            if (kind == Overview)
                DescribeAll(call);
            else
                DescribeKind(call, kind);
        });
        on.Message(Ask.AchievementReward, static call =>
        {
            var (id, reached) = (call.Asked.Int("arg1"), call.Of<Reached>());
            var row = call.Tables.Row<Row>("achieve", id);
            if (!reached.All.Contains(id))
                throw new Refusal("not_finished");
            // Add tests and records in one step, so a second claim for the same id is refused
            // before Give runs.
            if (!reached.Taken.Add(id))
                throw new Refusal("already_taken");
            call.Ledger.Give(row.Reward);
            // Counted before After runs, so a condition on this deed sees the new number in the
            // same request.
            call.Of<Deeds>()[Deeds.AchievementsTaken]++;
            call.Reply["achId"] = (long)id;
        });
        on.Message(Ask.AchievementLevelReward, static call =>
        {
            var (level, reached) = (call.Asked.Int("arg1"), call.Of<Reached>());
            var row = call.Tables.Row<LevelRow>("achieve_reward", level);
            // The level comes from what was reached, whether or not those rewards were taken.
            if (LevelOf(call).Level < level)
                throw new Refusal("not_finished");
            if (!reached.Levels.Add(level))
                throw new Refusal("already_taken");
            // A level without items gives nothing, yet is marked as taken like the others.
            call.Ledger.Give(row.Item ?? []);
        });
    }

    public override void Login(Turn turn, Body record) => record["achievementLevel"] = LevelOf(turn).Level;

    /// <summary>
    /// Catches up quietly with conditions met since the last check; the list of news is dropped.
    /// </summary>
    public override void Enter(Turn turn) => Reach(turn);

    /// <summary>News comes with the deed. What happens without a request is seen with the next sign of life.</summary>
    public override void After(Call call, int request)
    {
        // Reach walks the whole table, so it is skipped unless the request touched something
        // listed here. A ping passes regardless.
        if (request != Ask.Ping && !call.Touched<Deeds>() && !call.Touched<Belongings>() && !call.Touched<Roster>() && !call.Touched<RuneBook>() && !call.Touched<PetYard>())
            return;
        var news = Reach(call);
        // Reach has already noted these. While the button is closed they count for points without
        // being announced, and Waiting lists them once it opens.
        if (news.Count == 0 || !Functions.IsOpen(call, Function))
            return;
        foreach (var id in news)
            call.TellAfterwards(Say.Achievement, new Body { ["ret"] = 0, ["achievementId"] = id });
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(Waiting(turn));

    /// <summary>The level, and the points since it was reached.</summary>
    public static (int Level, int Points) LevelOf(Turn turn)
    {
        var rows = turn.Tables.Rows<Row>("achieve");
        // Ids that are no longer in the table stay in All but bring 0 points.
        var (level, points) = (0, turn.Of<Reached>().All.Sum(id => rows.GetValueOrDefault(id)?.AchievementsSchedule ?? 0));
        // Each level uses up its own cost: with 25 points and costs of 10, 12 and 20, the result
        // is level 2 with 3 points left. The climb ends at the first level without a row, and
        // points beyond it just pile up.
        while (turn.Tables.Rows<LevelRow>("achieve_reward").GetValueOrDefault(level + 1) is { } next && points >= next.AchievementsCount)
            (level, points) = (level + 1, points - next.AchievementsCount);
        return (level, points);
    }

    private static string[] Texts(IEnumerable<int> numbers) => [.. numbers.Select(static number => $"{number}")];

    /// <summary>Notes what is reached by now. Returns what is new.</summary>
    private static List<int> Reach(Turn turn)
    {
        var (reached, news) = (turn.Of<Reached>(), new List<int>());
        foreach (var (id, row) in turn.Tables.Rows<Row>("achieve"))
        {
            if (row.Released == 1 && !reached.All.Contains((int)id) && Feats.IsReached(turn, row.ConditionType, row.ConditionParameter))
                news.Add((int)id);
        }

        // Added after the loop, so all conditions of one pass are tested against the same All.
        reached.All.UnionWith(news);
        return news;
    }

    /// <summary>
    /// What was reached shows its full target, even if the count has dropped since. A best rank
    /// shows 0 until then. Other counts are capped: 14 of 10 shows as 10. The second parameter may
    /// be absent and is then 0; the first must exist.
    /// </summary>
    private static int ProgressOf(Turn turn, long id, Row row) =>
        turn.Of<Reached>().All.Contains((int)id) ? row.ConditionParameter[0]
        : row.ConditionType == Feats.BestRank ? 0
        : Math.Min(row.ConditionParameter[0], Feats.CountOf(turn, row.ConditionType, row.ConditionParameter.ElementAtOrDefault(1)));

    private static IEnumerable<int> Open(Turn turn) => turn.Of<Reached>().All.Except(turn.Of<Reached>().Taken).Where(id => turn.Tables.Rows<Row>("achieve").ContainsKey(id));

    private static Body Waiting(Turn turn)
    {
        // At level 3 with level 1 taken, 2 and 3 are waiting. Level 0 makes the range empty.
        var (isOpen, level, levels) = (Functions.IsOpen(turn, Function), LevelOf(turn).Level, turn.Of<Reached>().Levels);
        return new Body
        {
            ["50000"] = new Body
            {
                ["data"] = isOpen ? Open(turn).ToArray() : [],
                ["level_reward"] = isOpen ? Enumerable.Range(1, level).Except(levels).ToArray() : [],
            },
        };
    }

    /// <summary>
    /// A series is the id divided by 100, so 1201 and 1207 belong together, and the first open one
    /// in table order stands for it. Sorting goes by the share done: 8 of 10 comes before 50 of
    /// 100. Without the cast to double, integer division would make both 0.
    /// </summary>
    private static void DescribeAll(Call call)
    {
        var (rows, reached, (level, points)) = (call.Tables.Rows<Row>("achieve"), call.Of<Reached>(), LevelOf(call));
        var about = new Body
        {
            ["achvRank"] = Rankings.PlaceIn(call, Rankings.Achievements), ["achievementLevel"] = level, ["achievementExps"] = points,
            ["achvLvReward"] = reached.Levels.ToArray(), ["achvIdComplete"] = Texts(Open(call)),
        };
        // Ids without a row are filtered out first, as rows[id] would throw. A lookup gives an
        // empty group for an unknown kind, so kinds with nothing reached still report 0.
        var byKind = reached.All.Where(id => rows.ContainsKey(id)).ToLookup(id => rows[id].Type, id => rows[id].AchievementsSchedule);
        foreach (var kind in rows.Values.Select(static row => row.Type).Distinct())
            about[$"achvPointsType{kind}"] = byKind[kind].Sum();
        about["achvPointsTotal"] = byKind.Sum(static kind => kind.Sum());

        // Of each series the next step, those first of which least is missing.
        var next = rows.Where(row => row.Value.Released == 1 && !reached.All.Contains((int)row.Key))
            .GroupBy(static row => row.Key / 100).Select(static series => series.First())
            .Select(row => (row.Key, Progress: ProgressOf(call, row.Key, row.Value), Wanted: row.Value.ConditionParameter[0]))
            .OrderByDescending(static row => (double)row.Progress / row.Wanted).Take(Shown).ToArray();
        var (shown, progress) = (new Body(), new Body());
        foreach (var (id, count, _) in next)
            (shown[$"{id}"], progress[$"{id}"]) = (1, count);
        about["achvIdCompleteWill"] = shown;
        call.Reply["achvInfo"] = about;
        call.Reply["achvCompWillInfo"] = progress;
    }

    private static void DescribeKind(Call call, int kind)
    {
        var rows = call.Tables.Rows<Row>("achieve").Where(row => row.Value.Type == kind).ToArray();
        call.Reply["achvInfo"] = rows.Select(row => new Body
        {
            ["achievementId"] = row.Key, ["conditionState"] = new Body { ["N"] = ProgressOf(call, row.Key, row.Value) },
        }).ToArray();
        // Of this kind, those reached whose reward is still to be taken.
        call.Reply["completeId"] = Texts(Open(call).Intersect(rows.Select(static row => (int)row.Key)));
    }

    /// <param name="AchievementsSchedule">The points that it brings.</param>
    /// <param name="ConditionParameter">How many, and from what on one counts.</param>
    private sealed record Row(int Type, int AchievementsSchedule, int Released, int ConditionType, int[] ConditionParameter, long[][] Reward);

    /// <param name="AchievementsCount">The points from the level before to this one.</param>
    private sealed record LevelRow(int AchievementsCount, long[][]? Item);
}
