/*
 * Answers the requests for the supplies page, for entering and ending a level there, and for
 * sweeping one already won. Entering and sweeping pass through Check, which wants a run left, an
 * unlocked level and an open day; ending asks CheckRuns alone once more, then counts the run and
 * pays through Spoils. The state they share lies in Progress: a level's entry in Stars marks it as
 * passed, and Tries holds the runs used by map and day, so all levels and difficulties of one way
 * draw on the same runs.
 */
namespace Harbour.Server;

/// <summary>
/// The five ways on which supplies are fetched: a few runs a day, on some days of the week. Each has levels that open with the
/// account's, and in each level four difficulties, one after the other.
/// </summary>
internal sealed class Supplies : Feature
{
    /// <summary>
    /// Numbers are built from these steps: map 30000 + way * 100, then 10 for each further level,
    /// then the difficulty from 1 to 4. Way 2, third level, second difficulty is 30222. StateOf and
    /// LevelsOf reckon with this pattern, so the tables must keep to it.
    /// </summary>
    private const int FirstMap = 30000;
    private const int MapStep = 100;
    private const int LevelStep = 10;
    private const int Ways = 5;
    private const int Difficulties = 4;
    private const int RunsOfDay = 2;
    private const int TollRoad = 30200;

    /// <summary>Gold lies on this kind of way.</summary>
    public const int Parade = 8;

    private const int Won = 2;

    /// <summary>Told instead of what is left while a journey or a watch goes on.</summary>
    public const int UnderWay = -1;

    /// <summary>
    /// LevelsOf sends these to the game as numbers, -1, 0 and 1, so their values and order must
    /// stay.
    /// </summary>
    private enum State
    {
        Locked = -1,
        Open,
        Passed,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.Supplies, List);
        on.Message(Ask.EnterSupplies, static call =>
        {
            var level = call.Asked.Int("arg1");
            Check(call, level, 1);
            Levels.Begin(call, level, "arg2");
        });
        on.Message(Ask.EndSupplies,
            static call => Levels.End(call, call.Asked.Int("arg1"), call.Asked.Int("arg3") == Won, static (turn, level, fight) =>
        {
            var (progress, row) = (turn.Of<Progress>(), LevelRow.Of(turn.Tables, level));
            // Entering used up nothing, and other runs may have been counted since, so the limit
            // is checked again before this one is added. The day's opening isn't asked again: a
            // fight begun on an open day can still end after it.
            CheckRuns(turn, row, 1);
            // The entry opens the next difficulty and allows sweeps. Winning again leaves it as it
            // is.
            progress.Stars.TryAdd(level, [1, 1, 1]);
            progress.TriesAt(row.BigmapId, turn.Today).Used++;
            turn.Of<Deeds>()[Deeds.SuppliesFetched]++;
            if (row.GameType == Parade)
                turn.Of<Deeds>()[Deeds.Parades]++;
            var first = FirstVictory.Count(turn, Mode.Supplies);
            Rankings.Note(turn, row);
            var gathered = turn.Asked.Long("arg5");
            // Only on a Parade does the gathered number set the gold, which Pay keeps between 0
            // and the row's gold plus 36 percent: of 1000, at most 1360. Elsewhere the row's full
            // gold is paid, and the number only scales the finds.
            var (gold, experience, things) = Spoils.Pay(turn, level, fight.Team, false, row.GameType == Parade ? gathered : null,
                gathered);
            (turn.Reply["gold"], turn.Reply["exp"]) = (gold, experience + first);
            turn.Reply["item"] = things.Select(static thing => new[] { thing.Key, (int)thing.Value }).ToArray();
            // Read after Pay, which has taken the level's energy by then.
            turn.Reply["thew"] = turn.Ledger.Energy;
        }));
        on.Message(Ask.SweepSupplies, static call =>
        {
            var (level, times) = (call.Asked.Int("arg2"), call.Asked.Int("arg3"));
            // This comes before Check because a count below 1 would pass the limit there and lower
            // the runs used.
            if (times < 1 || times > RunsOf(call, LevelRow.Of(call.Tables, level).BigmapId))
                throw new Refusal("wrong_amount");
            Check(call, level, times);
            // Check is content with a level that is merely open; a sweep needs one that was won
            // before.
            if (!call.Of<Progress>().Stars.ContainsKey(level))
                throw new Refusal("locked");
            var tries = call.Of<Progress>().TriesAt(LevelRow.Of(call.Tables, level).BigmapId, call.Today);
            tries.Used += times;
            call.Reply["item"] = Levels.PayForSweeps(call, level, times);
            call.Reply["left_times"] = RunsOf(call, LevelRow.Of(call.Tables, level).BigmapId) - tries.Used;
        });
    }

    /// <summary>A way is open today, and the player may go on it once more.</summary>
    public static bool CanFetch(Turn turn, int way) =>
        FirstMap + way * MapStep is var map && IsOpen(turn, map) && UsedOf(turn, map) < RunsOf(turn, map)
        && StateOf(turn, map + 1) != State.Locked;

    /// <summary>
    /// A count kept from another day is worth 0, as is a map without one.
    /// </summary>
    private static int UsedOf(Turn turn, int map) =>
        turn.Of<Progress>().Tries.GetValueOrDefault(map) is { } tries && tries.Day == turn.Today ? tries.Used : 0;

    /// <summary>VIPs go on the Toll Road more often.</summary>
    private static int RunsOf(Turn turn, int map) =>
        RunsOfDay + (map == TollRoad ? Purchases.VipOf<Rank>(turn).MedicamentRoad : 0);

    private static void List(Call call)
    {
        var (runs, levels, open) = (new Body(), new Body(), new List<int>());
        for (var way = 1; way <= Ways; way++)
        {
            var map = FirstMap + way * MapStep;
            runs[$"{way}"] = new Body { ["times"] = RunsOf(call, map) - UsedOf(call, map), ["timestamp"] = call.Now,
                ["maxtime"] = RunsOf(call, map) };
            levels[$"{way}"] = LevelsOf(call, map);
            if (IsOpen(call, map))
                open.Add(way);
        }

        // Outings of other kinds stand on the same page.
        call.Reply["today"] = new (int Function, Func<Turn, (int Left, int Most)> Left)[]
        {
            (BeyondTheChart.Function, BeyondTheChart.Today), (Lighthouse.Function, Lighthouse.Today),
            (Breakwater.Function, Breakwater.LeftToday), (LargeGuests.Function, LargeGuests.Today),
            (Teams.Function, TeamVisits.Today),
        }.Where(mode => Functions.IsOpen(call, mode.Function)).Select(mode => (mode.Function, Told: mode.Left(call)))
            .Select(static mode => new[] { mode.Function, mode.Told.Left, mode.Told.Most }).ToArray();
        (call.Reply["edi"], call.Reply["edl"], call.Reply["edo"]) = (runs, levels, open.ToArray());
    }

    /// <summary>
    /// Walks from the first level in steps of ten until the table has no such row, so a gap would
    /// hide all levels behind it.
    /// </summary>
    private static Body LevelsOf(Turn turn, int map)
    {
        var (levels, states) = (new List<int[]>(), new Body());
        for (var (number, first) = (1, map + 1); turn.Tables.Rows<LevelRow>("dungeons").ContainsKey(first); number++,
            first += LevelStep)
        {
            var state = new Body();
            for (var i = 0; i < Difficulties; i++)
                state[$"{first + i}"] = (int)StateOf(turn, first + i);
            states[$"{number}"] = state;
            levels.Add([number, StateOf(turn, first) == State.Locked ? 0 : 1, 1]);
        }

        return new Body { ["data_lv"] = levels.ToArray(), ["data_dungeon"] = states };
    }

    /// <summary>
    /// A won level stays passed whatever the account's level. Otherwise 30213 needs 30212 won,
    /// while 30211, ending in 1, needs no other level; both need the account level PassLv.
    /// </summary>
    private static State StateOf(Turn turn, int level)
    {
        if (turn.Of<Progress>().Stars.ContainsKey(level))
            return State.Passed;
        var isNext = level % LevelStep == 1 || turn.Of<Progress>().Stars.ContainsKey(level - 1);
        return isNext && turn.Ledger.Level >= LevelRow.Of(turn.Tables, level).PassLv ? State.Open : State.Locked;
    }

    /// <summary>Whether the map is open to the player today.</summary>
    public static bool IsOpen(Turn turn, int map)
    {
        // Sunday is 0 in .NET and becomes 6 here, Monday becomes 0. A missing or too short list
        // leaves the map closed.
        var day = ((int)turn.Server.Time.GetLocalNow().DayOfWeek + 6) % 7; // Monday is the first
        return turn.Tables.Rows<ChapterRow>("worldMap").GetValueOrDefault(map) is { } row && Functions.IsOpen(turn, row.SystemId)
            && row.IsOpened?.ElementAtOrDefault(day) == 1;
    }

    private static void Check(Turn turn, int level, int times)
    {
        var row = LevelRow.Of(turn.Tables, level);
        // Goes first, so that the numbering StateOf relies on is only applied to levels of
        // supplies.
        CheckRuns(turn, row, times);
        if (StateOf(turn, level) == State.Locked)
            throw new Refusal("locked");
        if (!IsOpen(turn, row.BigmapId))
            throw new Refusal("not_open");
    }

    /// <summary>Refuses levels of guests and others, and more runs than the day has.</summary>
    private static void CheckRuns(Turn turn, LevelRow row, int times)
    {
        if (row.Type != LevelRow.Supplies || row.BigmapId is <= FirstMap or > FirstMap + Ways * MapStep)
            throw new Refusal("wrong_choice");
        if (turn.Of<Progress>().TriesAt(row.BigmapId, turn.Today).Used + times > RunsOf(turn, row.BigmapId))
            throw new Refusal("no_tries_left");
    }

    private sealed record Rank(int MedicamentRoad);
}
