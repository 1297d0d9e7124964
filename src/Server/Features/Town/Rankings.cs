using System.Globalization;

namespace Harbour.Server;

/// <summary>What a player has done that ranking lists tell of, and whom they like there.</summary>
internal sealed class Fame : ISaved
{
    public static string Name => "fame";

    /// <summary>Most damage that the player's heroes did in one fight that was won, and most gold from one parade.</summary>
    public long Damage { get; set; }

    public long Gold { get; set; }

    /// <summary>The day on which the player was first among the neighbours, and since which they have their level.</summary>
    public int FirstDay { get; set; }

    public int LevelDay { get; set; }

    public int Level { get; set; }

    /// <summary>How often the player has liked each neighbour.</summary>
    public Dictionary<long, int> Given { get; set; } = [];

    /// <summary>Whom the player liked on that day.</summary>
    public HashSet<long> Today { get; set; } = [];

    public int Day { get; set; }

    /// <summary>Likes that the player has.</summary>
    public int Likes { get; set; }
}

/// <summary>
/// Who is best at what: the player among the neighbours. Those keep up with the player, and a little more is done each day, by
/// some more than by others; nobody ever loses what they had.
/// </summary>
internal sealed class Rankings : Feature
{
    private const int LikesADay = 5;
    public const int Achievements = 130;

    private const int Stage = 10;
    private const int Level = 30;
    private const int Lighthouse = 90;
    private const int Parade = 8;

    /// <summary>
    /// Everybody knows them for it: best on the Gladiators' Stage, highest up the Lighthouse, second at everything.
    /// </summary>
    private const long Thea = 958, Yrsa = 960, Viggo = 957;
    private const double KnownFor = 9;

    /// <summary>By how many levels a neighbour can be better or worse at something than their level says.</summary>
    private const double Leaning = 6;

    /// <summary>
    /// The lists by their number: what the game calls the result, the player's own, and that of somebody at a level. Where the
    /// player has no way to take part yet, there is no own one.
    /// </summary>
    private static readonly Dictionary<int, Contest> Contests = new()
    {
        [Stage] = new("strength", static (_, level) => level),
        [20] = new("grade", static (_, level) =>
            Math.Min(59, level - 13), static turn => turn.Of<CourtRecord>() is { Matches: > 0 } record ? record.Grade : 0),
        [Level] = new("teamLevel", static (_, level) => level, static turn => turn.Ledger.Level),
        [40] = new("injuryCount", static (_, level) => 6500 * (level + 1), static turn => turn.Of<Fame>().Damage),
        [50] = new("heroStarsCount",
            static (_, level) => 3 + level, static turn => turn.Of<Roster>().Heroes.Values.Sum(static hero => hero.Star)),
        [60] = new("skinCount", static (_, level) =>
            (level - 8) / 5, static turn => turn.Of<Roster>().Heroes.Values.Sum(static hero => hero.Outfits.Count - 1)),
        [70] = new("starsCount", StoryStars, static turn =>
            turn.Of<Progress>().Stars.Where(won => IsStory(turn.Tables, won.Key)).Sum(static won => won.Value.Sum())),
        [81] = new("damage", static (_, level) => level < 32 ? 0 : 9000 * level, static turn => LargeGuests.BestOf(turn, 20100)),
        [82] = new("damage", static (_, level) => level < 32 ? 0 : 8200 * level, static turn => LargeGuests.BestOf(turn, 20200)),
        [83] = new("damage", static (_, level) => level < 32 ? 0 : 7600 * level, static turn => LargeGuests.BestOf(turn, 20300)),
        [Lighthouse] = new("currentDepth", static (_, level) =>
            (level - 24) * 1.7, static turn => turn.Of<Climb>().Floor, 150, static turn => turn.Of<Climb>().Seconds),
        [100] = new("clearance", static (_, level) =>
            (level - 29) * 1.9, static turn => turn.Of<Watch>().Best, 1500, static turn => turn.Of<Watch>().BestSeconds),
        [110] = new("petCount", static (_, level) => (level - 17) / 4, static turn => turn.Of<PetYard>().Kept.Count),
        [120] = new("mountCount", static (_, level) => (level - 21) / 7, static turn => turn.Of<Stables>().Owned.Count),
        [Achievements] = new("achievementLevel",
            static (_, level) => level / 2.5, static turn => Server.Achievements.LevelOf(turn).Level),
        [140] = new("damage", ParadeGold, static turn => turn.Of<Fame>().Gold),
    };

    public override void Answer(Answers on)
    {
        on.Message(Ask.Rankings, static call =>
        {
            var list = call.Asked.Int("typeId");
            if (!Contests.ContainsKey(list))
                throw new Refusal("wrong_choice");
            var fame = FameToday(call);
            call.Reply["typeId"] = list;
            call.Reply["praiseCount"] = LikesADay - fame.Today.Count;
            var places = Places(call, list);
            call.Reply["rInfo"] = places.Select((who, at) => Describe(call, list, who, at + 1)).ToArray();
            var own = places.FindIndex(who => who.Id == call.Player);
            call.Reply["myRank"] = Describe(call, list, own < 0 ? new Entry(call.Player, null, 0, 0) : places[own], own + 1);
        });
        on.Message(Ask.Like, static call =>
        {
            var (who, fame) = (call.Asked.Long("destId"), FameToday(call));
            if (who != call.Player && !Person.All(call.Tables).ContainsKey(who))
                throw new Refusal("not_found");
            if (fame.Today.Count >= LikesADay)
                throw new Refusal("limit_reached");
            if (!fame.Today.Add(who))
                throw new Refusal("already_taken");
            if (who == call.Player)
                fame.Likes++;
            else
                fame.Given[who] = fame.Given.GetValueOrDefault(who) + 1;
        });
    }

    /// <summary>Notes what a fight was good for.</summary>
    public static void Note(Call call, LevelRow level)
    {
        var fame = call.Of<Fame>();
        fame.Damage = Math.Max(fame.Damage, Belief.Damage(call, call.Asked.Long("damageMax"), level.TimeLimit));
        if (level.GameType == Parade)
            fame.Gold = Math.Max(fame.Gold, Math.Clamp(call.Asked.Long("arg5"), 0, level.Gold));
    }

    /// <summary>The neighbours who are best on the Gladiators' Stage, in their order.</summary>
    public static Body[] BestOfStage(Turn turn, int count) =>
        [.. Places(turn, Stage).Take(count).Select((who, at) => Describe(turn, Stage, who, at + 1))];

    /// <summary>Somebody's place on the Gladiators' Stage; 0 for none.</summary>
    public static int PlaceOnStage(Turn turn, long who) =>
        Places(turn, Stage).FindIndex(entry => entry.Id == who) is >= 0 and var above ? Arena.PlaceAt(above) : 0;

    /// <summary>All neighbours in the order in which they stand there.</summary>
    public static List<long> NeighboursOnStage(Turn turn) =>
        [.. Places(turn, Stage).Where(static entry => entry.Who != null).Select(static entry => entry.Id)];

    /// <summary>Neighbours who have got past a floor of the lighthouse, and the highest that each has climbed.</summary>
    public static IEnumerable<(long Id, Person Person, int Floor)> WhoClimbed(Turn turn, int floor) =>
        Places(turn, Lighthouse).Where(entry => entry.Who != null && entry.Result >= floor)
            .Select(static entry => (entry.Id, entry.Who!, (int)entry.Result));

    /// <summary>The player's own place on a list; 0 for none.</summary>
    public static int PlaceIn(Turn turn, int list) => Places(turn, list).FindIndex(entry => entry.Id == turn.Player) + 1;

    /// <summary>How many like a neighbour.</summary>
    public static int LikesOf(Turn turn, long who) => LikesOf(turn, turn.Of<Fame>(), who, Person.Of(turn.Tables, who));

    /// <summary>A new day brings new likes. Whom the player liked likes them back.</summary>
    private static Fame FameToday(Turn turn)
    {
        var (fame, today) = (turn.Of<Fame>(), turn.Today);
        if (fame.FirstDay == 0)
            fame.FirstDay = fame.Day = today;
        if (fame.Level != turn.Ledger.Level)
            (fame.Level, fame.LevelDay) = (turn.Ledger.Level, today);
        if (fame.Day != today)
        {
            fame.Likes += fame.Today.Count(who => who != turn.Player);
            (fame.Day, fame.Today) = (today, []);
        }

        return fame;
    }

    /// <summary>Everybody who has a result, the best first.</summary>
    private static List<Entry> Places(Turn turn, int list)
    {
        var (contest, fame) = (Contests[list], FameToday(turn));
        var people = Person.All(turn.Tables);
        var entries = people.Where(row => row.Key != Viggo || list == Level).Select(row =>
        {
            var level = LevelAt(turn, fame, list, row.Key, row.Value);
            return new Entry(row.Key, row.Value, Math.Floor(contest.At(turn.Tables, level)), level);
        }).ToList();
        if (contest.Own?.Invoke(turn) is { } own)
            entries.Add(new Entry(turn.Player, null, own, Person.MostLevel * 2));
        entries = [.. entries.Where(static entry => entry.Result > 0).OrderByDescending(static entry => entry.Result)
            .ThenByDescending(static entry => entry.Level)];
        if (list != Level && entries.Count > 1 && people.TryGetValue(Viggo, out var viggo))
            entries.Insert(1, new Entry(Viggo, viggo, Math.Floor((entries[0].Result + entries[1].Result) / 2), entries[1].Level));
        if (list == Stage && turn.Of<StageRecord>().Above is >= 0 and var above)
            entries.Insert(Math.Min(above, entries.Count), new Entry(turn.Player, null, turn.Ledger.Level, turn.Ledger.Level));
        return entries;
    }

    /// <summary>
    /// How good a neighbour is at something, as a level. It only grows: less than a level until the player's next one.
    /// </summary>
    private static double LevelAt(Turn turn, Fame fame, int list, long id, Person who)
    {
        var days = (turn.Ledger.Level + who.Ahead) switch
        {
            // Nobody's level changes there, and what was done before it does must not be lost.
            < 1 => 0,
            >= Person.MostLevel => Math.Max(0, turn.Today - fame.FirstDay),
            _ => Math.Max(0, turn.Today - fame.LevelDay),
        };
        var level = who.LevelBeside(turn.Ledger.Level) + 1 - 1 / (1 + (0.05 + 0.4 * Trait(id, 0)) * days + 0.5 * Trait(id, list));
        return list switch
        {
            Level => level,
            Stage => id == Thea ? level + KnownFor : level, // who stands above is stronger
            Lighthouse when id == Yrsa => level + KnownFor,
            _ => Math.Max(1, level - who.Ahead / 2.0 + Leaning * (2 * Trait(id, list) - 1)),
        };
    }

    /// <summary>Something about a neighbour that never changes, from 0 to 1.</summary>
    public static double Trait(long id, int of)
    {
        var mixed = (uint)(id * 2654435761 + of * 40503 + 977);
        mixed = (mixed ^ (mixed >> 15)) * 2246822519;
        return (mixed ^ (mixed >> 13)) % 1000 / 1000.0;
    }

    private static bool IsStory(Tables tables, int level) =>
        tables.Rows<LevelRow>("dungeons").GetValueOrDefault(level) is { Type: LevelRow.Ordinary or LevelRow.Elite };

    /// <summary>Almost all stars of the levels that somebody can have won.</summary>
    private static double StoryStars(Tables tables, double level) => 2.7 * (tables.Rows<LevelRow>("dungeons").Values
        .Count(row => row is { Type: LevelRow.Ordinary or LevelRow.Elite, Released: 1 } && row.PassLv > 0 && row.PassLv < level)
        + level % 1);

    private static double ParadeGold(Tables tables, double level) => tables.Rows<LevelRow>("dungeons").Values
        .Where(row => row.GameType == Parade && row.PassLv <= level).Select(static row => row.Gold).DefaultIfEmpty().Max()
        * (0.8 + level % 1 / 5);

    private static Body Describe(Turn turn, int list, Entry entry, int place)
    {
        var (fame, contest, who) = (turn.Of<Fame>(), Contests[list], entry.Who);
        var row = new Body
        {
            ["ranking"] = list == Stage && place > 0 ? Arena.PlaceAt(place - 1) : place, ["playerId"] = entry.Id,
            ["isPraise"] = fame.Today.Contains(entry.Id) ? 1 : 0,
            ["popularity"] = who == null ? fame.Likes : LikesOf(turn, fame, entry.Id, who),
            ["teamLevel"] = who?.LevelBeside(turn.Ledger.Level) ?? turn.Ledger.Level,
        };
        if (list is not (Level or Stage))
            row[contest.Result] = (int)Math.Min(int.MaxValue, entry.Result);
        if (list == Stage)
            row[contest.Result] = (int)Arena.PowerOf(turn, who);
        if (list == Achievements)
            row["achievementExp"] = who == null ? Server.Achievements.LevelOf(turn).Points : (int)(entry.Level * entry.Level * 4);
        if (contest.Seconds > 0)
        {
            var seconds = who == null ? contest.OwnSeconds!(turn) : contest.Seconds * (0.7 + 0.6 * Trait(entry.Id, -list));
            row["clearanceTime"] = string.Create(CultureInfo.InvariantCulture, $"{(int)seconds / 60:00}:{(int)seconds % 60:00}");
        }

        if (who != null)
        {
            (row["name"], row["heroId"]) = (turn.Tables.Text(who.Name, turn.Server.Language), who.Hero);
            row["heroSkinId"] = HeroRow.Of(turn.Tables, who.Hero).SkinId?.FirstOrDefault() ?? 0;
        }
        else
        {
            var role = turn.Of<Role>();
            (row["name"], row["heroId"]) = (role.PlayerName, role.Hero);
            row["heroSkinId"] = turn.Of<Roster>().Heroes.GetValueOrDefault(role.Hero)?.Outfit ?? 0;
        }

        (_, row["societyName"], row["societyIcon"]) = Guilds.Of(turn, entry.Id);
        return row;
    }

    private static int LikesOf(Turn turn, Fame fame, long id, Person who) =>
        (int)(30 + 120 * Trait(id, 1) + 15 * Math.Max(0, who.Ahead) + Math.Max(0, turn.Today - fame.FirstDay) * 5 * Trait(id, 2))
        + fame.Given.GetValueOrDefault(id);

    /// <param name="Result">How the game calls it.</param>
    /// <param name="At">What somebody at a level has reached.</param>
    /// <param name="Own">What the player has.</param>
    /// <param name="Seconds">How long it takes neighbours about, where that is told.</param>
    /// <param name="OwnSeconds">How long it took the player.</param>
    private sealed record Contest(string Result, Func<Tables, double, double> At, Func<Turn, long>? Own = null, int Seconds = 0,
        Func<Turn, long>? OwnSeconds = null);

    /// <param name="Who">Nobody for the player.</param>
    private sealed record Entry(long Id, Person? Who, double Result, double Level);
}
