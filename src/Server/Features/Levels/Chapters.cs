/*
 * Answers the game's requests about the story map: which chapters there are, how the levels and
 * star chests of a page stand, and where the player is. Page builds the map both for a request
 * and, unasked, when the player enters. OpenChest and Advance pay rewards: the first on request,
 * the second when Levels has noted a first victory. Stars, opened chests, tries and the elite
 * pages seen all lie in the player's Progress, which Levels fills, while Story decides what is
 * open or done.
 */
using System.Globalization;

namespace Harbour.Server;

/// <summary>The chapter map: how all levels stand, chests for stars, and the reward of a chapter.</summary>
internal sealed class Chapters : Feature
{
    private const int HundredStars = 100;

    /// <summary>The red point of the elite pages.</summary>
    private const int ElitePoint = 14020000;

    public override void Answer(Answers on)
    {
        // The game reads the chapters out of a text.
        on.Message(Ask.Chapters, static call =>
            call.Reply["item"] = $"[{string.Join(',', Story.Chapters(call.Tables).Select(static chapter => chapter.Id))}]");
        on.Message(Ask.Levels, static call =>
        {
            // A request that names no chapters gets all of them.
            var asked = call.Asked.Numbers("arg1");
            call.Reply.Add(Page(call, call.Asked.Int("arg2"), id => asked.Length == 0 || asked.Contains(id)));
        });
        on.Message(Ask.ChapterProgress, static call => call.Reply.Add(Current(call)));
        on.Message(Ask.OpenChest, OpenChest);
        // Storing the present count puts the red point out; Wait lights it again only when the
        // count has grown past it.
        on.Message(Ask.SeenElite, static call => call.Of<Progress>().ElitePagesSeen = ElitePages(call));
    }

    /// <summary>A chapter's elite levels have opened since the player last looked.</summary>
    public override void Wait(Turn turn, Body waiting) =>
        waiting[$"{ElitePoint}"] = ElitePages(turn) > turn.Of<Progress>().ElitePagesSeen ? 1 : 0;

    /// <summary>The city shows whether a chest waits on the map.</summary>
    public override void Enter(Turn turn)
    {
        turn.Tell(Say.ChapterProgress, Current(turn));
        foreach (var kind in (ReadOnlySpan<int>)[LevelRow.Ordinary, LevelRow.Elite])
        {
            var page = Page(turn, kind, static _ => true);
            page["ret"] = 0;
            turn.Tell(Replies.To(Ask.Levels), page);
        }
    }

    /// <summary>A level was won for the first time; with the last of its page the chapter's reward comes.</summary>
    public static void Advance(Call call, LevelRow level)
    {
        // Levels.Win calls this only for a first victory, and after the level has its entry in
        // Stars, so the progress told here already counts it. No payment is noted: the page
        // becomes full just once, with its last missing level, and that keeps the reward from
        // coming twice.
        var (id, kind) = (level.BigmapId, level.Type);
        var row = call.Tables.Row<ChapterRow>("worldMap", id);
        if (kind == LevelRow.Ordinary)
            call.TellAfterwards(Say.ChapterProgress, ProgressIn(call, id, row));
        if (!Story.IsDone(call, row, kind))
            return;
        if (kind == LevelRow.Ordinary)
            call.Of<Deeds>()[Deeds.Chapters]++;
        call.Ledger.Give((kind == LevelRow.Elite ? row.EliteChapterReward : row.ChapterReward) ?? []);
        call.TellAfterwards(Say.ChapterDone, new Body { ["times"] = 0, ["mapId"] = id, ["type"] = kind });
    }

    /// <summary>
    /// Stays 0 until the elite function is open, then counts the chapters that have elite levels
    /// and whose ordinary page is won.
    /// </summary>
    private static int ElitePages(Turn turn) => !Functions.IsOpen(turn, Levels.EliteFunction) ? 0
        : Story.Chapters(turn.Tables).Count(chapter =>
            chapter.Row.Page(LevelRow.Elite).Length > 0 && Story.IsDone(turn, chapter.Row, LevelRow.Ordinary));

    private static Body Page(Turn turn, int kind, Func<int, bool> isAsked)
    {
        var chapters = Story.Chapters(turn.Tables).Where(chapter => isAsked(chapter.Id)).ToArray();
        var page = new Body { ["mapId"] = chapters.Select(static chapter => chapter.Id).ToArray(), ["types"] = kind };
        foreach (var (id, row) in chapters)
            page[$"{id}"] = Describe(turn, id, row, kind);
        return page;
    }

    private static Body Describe(Turn turn, int id, ChapterRow row, int kind)
    {
        var levels = new Body();
        foreach (var level in row.Page(kind))
            levels[$"{level}"] = Story.StarsOf(turn, id, row, kind, level);
        var about = new Body { ["item"] = levels, ["box"] = Chests(turn, id, row, kind),
            ["best"] = BestTimes.Describe(turn, row.Page(kind)) };
        // Only elite levels have limited tries, so an ordinary page goes out without "times".
        if (kind != LevelRow.Elite)
            return about;
        var times = new Body();
        foreach (var level in row.Page(kind))
            times[$"{level}"] = TriesOf(turn, level);
        about["times"] = times;
        return about;
    }

    /// <summary>The day, two digits for the resets bought, one for the fights left.</summary>
    private static string TriesOf(Turn turn, int level)
    {
        // Reads without TriesAt, which would store a new entry for each level that is merely
        // shown. An entry of another day counts as no fights and no resets.
        var known = turn.Of<Progress>().Tries.GetValueOrDefault(level);
        var (used, resets) = known?.Day == turn.Today ? (known.Used, known.Resets) : (0, 0);
        // With one reset and two fights used since, the text ends in 011. The lower bound keeps a
        // minus sign out of the last digit.
        return string.Create(CultureInfo.InvariantCulture,
            $"{turn.Date:yyMMdd}{resets:00}{Math.Max(0, Levels.TriesOfElite - used)}");
    }

    /// <summary>Stars, gold, diamonds, thing, count, and whether it was opened.</summary>
    private static int[][] Chests(Turn turn, int id, ChapterRow row, int kind) =>
    [
        .. ChestsOf(row, kind).Select(chest => new[]
        {
            chest[1], chest[2], chest[3], chest[4], chest[5],
            turn.Of<Progress>().Chests.Contains(NumberOf(id, kind, chest[1])) ? 1 : 0,
        }),
    ];

    private static IEnumerable<int[]> ChestsOf(ChapterRow row, int kind) =>
        (row.OrdinaryReward ?? []).Where(chest => chest[0] == kind);

    /// <summary>
    /// Chapter ids go in steps of 100 and the kind is 1 or 2, so the numbers stay apart while a
    /// chest asks for fewer than 100 stars: chapter 200, elite, 15 stars gives 20215. They are
    /// stored in Progress.Chests, so another formula would make opened chests look closed.
    /// </summary>
    private static int NumberOf(int id, int kind, int stars) => (id + kind) * HundredStars + stars;

    private static void OpenChest(Call call)
    {
        var (id, kind, stars) = (call.Asked.Int("arg1"), call.Asked.Int("arg3"), call.Asked.Int("arg4"));
        var row = call.Tables.Row<ChapterRow>("worldMap", id);
        var chest = ChestsOf(row, kind).FirstOrDefault(chest => chest[1] == stars) ?? throw new Refusal("not_found");
        var progress = call.Of<Progress>();
        // Levels not yet won count as 0 stars.
        if (row.Page(kind).Sum(level => progress.Stars.GetValueOrDefault(level)?.Sum() ?? 0) < stars)
            throw new Refusal("not_finished");
        // Add both checks and notes the chest, before anything is given, so a second request is
        // refused.
        if (!progress.Chests.Add(NumberOf(id, kind, stars)))
            throw new Refusal("already_taken");
        call.Ledger.Give([[Thing.Gold, chest[2]], [Thing.Diamonds, chest[3]], [chest[4], chest[5]]]);
    }

    /// <summary>The chapter that the player is in: the first with a level to win, or the last.</summary>
    private static Body Current(Turn turn)
    {
        // Moves on only while the chapter in hand is done: with 100 done and 200 not, it goes from
        // 100 to 200 and stays there, whatever follows. If all are done it ends at the last.
        var (id, row) = Story.Chapters(turn.Tables).Aggregate(
            (Id: 0, Row: (ChapterRow?)null),
            (current, chapter) => current.Row is null || Story.IsDone(turn, current.Row, LevelRow.Ordinary) ? chapter : current);
        return row is null ? [] : ProgressIn(turn, id, row);
    }

    private static Body ProgressIn(Turn turn, int id, ChapterRow row) => new()
    {
        ["ret"] = 0, ["map_id"] = id, ["map_idx"] = id / Story.ChapterStep, ["dungeon_type"] = LevelRow.Ordinary,
        ["dungeon_idx"] = row.Page(LevelRow.Ordinary).Count(turn.Of<Progress>().Stars.ContainsKey),
        ["dungeon_max"] = row.Page(LevelRow.Ordinary).Length,
    };
}
