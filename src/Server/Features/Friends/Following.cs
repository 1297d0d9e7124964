/*
 * Keeps the list of neighbours whom a player follows and works out news of them on request. Two of
 * the handlers in Answer read Bonds.Followed, the third changes it. News isn't stored: NewsOf
 * derives it from the day, the neighbour's number and their data, so asking twice on one day gives
 * the same kinds and hours.
 */
namespace Harbour.Server;

/// <summary>Neighbours whom the player follows, and what they have done of late.</summary>
internal sealed class Following : Feature
{
    private const int DaysTold = 5;
    private const int SecondsPerDay = 24 * 60 * 60;

    // What is told, by the rows of `serverCode`.
    private const int Called = 21001, WonStage = 21002, Level = 21003, Chapter = 21004, Star = 21008;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Followed,
            static call => call.Reply["list"] = call.Of<Bonds>().Followed.Select(who => Friends.Describe(call, who)).ToArray());
        on.Message(Ask.NewsOfFollowed,
            static call => call.Reply["list"] = call.Of<Bonds>().Followed.SelectMany(who => NewsOf(call, who)).ToArray());
        on.Message(Ask.Follow, static call =>
        {
            var (people, who, isFollowed) = (call.Of<Bonds>().Followed, call.Asked.Long("destId"),
                call.Asked.Int("isAttention") != 0);
            (call.Reply["dest_id"], call.Reply["isAttention"], call.Reply["dest"]) =
                (who, isFollowed ? 1 : 0, Friends.Describe(call, who));
            // A nonzero flag takes them off the list, zero puts them on. A level without a row in
            // the table has a limit of 0, so following is refused there.
            if (isFollowed)
                people.Remove(who);
            else if (people.Count >= (call.Tables.Rows<Limits>("playerLevelUp")
                .GetValueOrDefault(call.Ledger.Level)?.MaxAttention ?? 0))
                throw new Refusal("limit_reached");
            else if (!people.Contains(who))
                people.Add(who);
        });
    }

    /// <summary>One thing a day, and true: it tells of the heroes, the level and the place that they have.</summary>
    private static IEnumerable<Body> NewsOf(Turn turn, long who)
    {
        var person = Person.Of(turn.Tables, who);
        var (today, level, heroes) = (turn.Today, person.LevelBeside(turn.Ledger.Level), person.Heroes ?? [person.Hero]);
        var midnight = turn.Now - (long)turn.Server.Time.GetLocalNow().TimeOfDay.TotalSeconds;
        for (var ago = 0; ago < DaysTold; ago++)
        {
            // Everybody has their own hour, and begins the round with something else.
            var (day, hero) = (today - ago + who, heroes[(today - ago) % heroes.Length]);
            // Hours run from 7 to 18. For who 7 on day 100, day is 107: hour 7 + 107 % 12 = 18,
            // minute 7, so 18:07.
            var at = midnight - ago * SecondsPerDay + (7 + day % 12) * 3600 + who % 60 * 60;
            // Today's hour may still lie ahead; the news appears once it has passed.
            if (at > turn.Now)
                continue;
            // The days told are five values of day in a row, so each kind has its turn once: 107
            // gives 2, the level, and the day before gives 1, a stage.
            var (code, first, second) = (day % 5) switch
            {
                0 => (Called, hero, 0),
                1 => (WonStage, Rankings.PlaceOnStage(turn, who), 0),
                2 => (Level, level, 0),
                3 => (Chapter, LastChapter(turn.Tables, level), 0),
                _ => (Star, hero, Standard.Of(turn.Tables, level)?.HeroStar ?? 1),
            };
            // Zero stands for nothing to tell, as when LastChapter finds no dungeon.
            if (first == 0)
                continue;
            yield return new Body
            {
                ["destId"] = who, ["isPraise"] = 0, ["popularity"] = Rankings.LikesOf(turn, who), ["timestamp"] = at,
                ["code"] = code,
                ["param0"] = turn.Tables.Text(person.Name, turn.Server.Language), ["param1"] = first, ["param2"] = second,
            };
        }
    }

    /// <summary>
    /// Takes the released ordinary dungeon with the highest PassLv that the level still reaches,
    /// and 0 if there is none.
    /// </summary>
    private static int LastChapter(Tables tables, int level) => tables.Rows<LevelRow>("dungeons").Values
        .Where(row => row is { Type: LevelRow.Ordinary, Released: 1, PassLv: > 0 } && row.PassLv <= level)
        .MaxBy(static row => row.PassLv)?.BigmapId ?? 0;

    private sealed record Limits(int MaxAttention);
}
