using System.Globalization;

namespace Harbour.Server;

/// <summary>How a player stands on the Gladiators' Stage.</summary>
internal sealed class StageRecord : ISaved
{
    public static string Name => "stage";

    /// <summary>Neighbours who stand above the player; -1 for somebody who has never been there.</summary>
    public int Above { get; set; } = -1;

    /// <summary>The best place so far; 0 for none.</summary>
    public int Best { get; set; }

    // Today's fights, and those that were bought on top.
    public int Day { get; set; }

    public int Fought { get; set; }

    public int Bought { get; set; }

    /// <summary>When the heroes have their breath back.</summary>
    public long Ready { get; set; }

    /// <summary>The last fight, and whom it is against as long as nobody has told how it ended.</summary>
    public int Number { get; set; }

    public long Opponent { get; set; }

    /// <summary>The last evening on which the place was paid for.</summary>
    public int Evening { get; set; }

    /// <summary>The newest first.</summary>
    public List<StageFight> Log { get; set; } = [];
}

/// <summary>A fight that was.</summary>
/// <param name="Record">Where it can be watched again.</param>
internal sealed record StageFight(int Number, long Opponent, int Level, long Time, int Change, bool IsAttack, bool IsWon,
    string Record = "");

/// <summary>
/// The Gladiators' Stage: whoever beats somebody above them takes their place, and all between go down by one. Sixty neighbours
/// are known there; their strength orders them, and the player stands somewhere between them.
/// </summary>
internal sealed class Arena : Feature
{
    private const int Function = 8;
    private const int Statues = 3;
    private const int Seats = 6;
    private const int FightsOfDay = 5, MostLeft = 9;
    private const int SecondsOfBreath = 120, PriceOfBreath = 50;
    private const int MarksWon = 6, MarksLost = 3;
    private const int LongestLog = 20;

    /// <summary>At this hour places are paid for. Who was away gets what waited, but not for ever.</summary>
    private const int PayHour = 21, MostEvenings = 7;

    private const int ClearBreath = 1, BuyFight = 2;
    private const int Won = 1;

    /// <summary>Three in front, two behind, and somebody who hides.</summary>
    private const int Formation = 2;

    /// <summary>
    /// Whom the player may challenge: so many neighbours further up. Near the top those just below come along; beating them
    /// changes no place.
    /// </summary>
    private static readonly int[][] Choices = [[5, 3, 1], [6, 4, 2], [8, 5, 1]];

    public override void Answer(Answers on)
    {
        // The game doesn't wait for it: the statues of the city appear when it has come.
        on.Message(Ask.ArenaBest,
            static call => call.Tell(Say.ArenaBest, new Body { ["ret"] = 0, ["rInfo"] = Rankings.BestOfStage(call, Statues) }));
        on.Message(Ask.StageOpponents, List);
        on.Message(Ask.EnterStage, Enter);
        on.Message(Ask.StageBegins, static call => _ = RunningFight(call));
        on.Message(Ask.EndStage, End);
        on.Message(Ask.StageAgain, Buy);
        on.Message(Ask.StageFight,
            static call => call.Reply["item"] = new[] { Describe(call, FightOf(call, call.Asked.Int("arg1")), 0) });
        on.Message(Ask.StageLog, static call =>
            call.Reply["item"] = call.Of<StageRecord>().Log.Select((fight, at) => Describe(call, fight, at)).ToArray());
    }

    /// <summary>
    /// Who left the game in the middle of a fight has lost it. Each day somebody from below tries their luck with who defends.
    /// </summary>
    public override void Login(Turn turn, Body record)
    {
        GiveUp(turn);
        if (turn.Of<StageRecord>() is { Above: >= 0 and var above, Number: > 0, Day: var day } && day != turn.Today
            && Rankings.NeighboursOnStage(turn) is var people && above < people.Count)
        {
            Defend(turn, people[above]);
            RecordOf(turn); // the day has begun: whoever logs in again isn't challenged again
        }
    }

    public override void Enter(Turn turn) => PayEvenings(turn);

    /// <summary>
    /// The number of a place, from how many known neighbours stand above it. Further down the board people stand between them.
    /// </summary>
    public static int PlaceAt(int above)
    {
        const int together = 20;
        const double step = 1.132;
        return above < together ? above + 1 : (int)Math.Round(together * Math.Pow(step, above + 1 - together));
    }

    /// <summary>The place of a neighbour, who may stand below the player.</summary>
    private static int PlaceOf(int neighbour, StageRecord record) =>
        PlaceAt(neighbour < record.Above ? neighbour : neighbour + 1);

    /// <summary>The player's record, with a new day's fights.</summary>
    private static StageRecord RecordOf(Turn turn)
    {
        var record = turn.Of<StageRecord>();
        if (record.Above < 0)
            (record.Above, record.Evening) = (Rankings.NeighboursOnStage(turn).Count, LastEvening(turn));
        if (record.Day != turn.Today)
            (record.Day, record.Fought, record.Bought, record.Ready) = (turn.Today, 0, 0, 0);
        return record;
    }

    private static int Left(StageRecord record) => Math.Clamp(FightsOfDay + record.Bought - record.Fought, 0, MostLeft);

    /// <summary>One of the day's fights is left, the heroes have rested, and somebody still stands above the player.</summary>
    public static bool CanFight(Turn turn) => Functions.IsOpen(turn, Function)
        && turn.Of<StageRecord>() is { Above: not 0 } record
        && (record.Day != turn.Today || (Left(record) > 0 && record.Ready <= turn.Now));

    /// <summary>
    /// The day's fights as the game keeps them: the day, when the next fight may be, how many were bought, how many are left.
    /// </summary>
    private static string DayOf(Turn turn, StageRecord record)
    {
        var ready = record.Ready > turn.Now
            ? TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeSeconds(record.Ready), turn.Server.Time.LocalTimeZone)
                .ToString("HHmmss", CultureInfo.InvariantCulture)
            : "000000";
        return $"{turn.Date:yyMMdd}{ready}{record.Bought:00}{Left(record)}";
    }

    private static void List(Call call)
    {
        if (!Functions.IsOpen(call, Function))
            throw new Refusal("not_open");
        GiveUp(call);
        PayEvenings(call);
        var (record, people) = (RecordOf(call), Rankings.NeighboursOnStage(call));
        var groups = Choices.Select(steps => steps.Select(step => record.Above - step).Where(static above => above >= 0)
                .Concat(Enumerable.Range(record.Above, steps.Length)).Take(steps.Length).Where(above => above < people.Count)
                .ToArray())
            .DistinctBy(static group => string.Join(',', group)).ToArray();
        var item = new Body();
        for (var card = 0; card < Choices[0].Length; card++)
        {
            item[$"{card + 1}"] = groups.Where(group => card < group.Length)
                .Select(group => DescribeOpponent(call, people[group[card]], PlaceOf(group[card], record))).ToArray();
        }

        (call.Reply["rk"], call.Reply["item"], call.Reply["bht"]) = (PlaceAt(record.Above), item, DayOf(call, record));
    }

    private static void Enter(Call call)
    {
        if (!Functions.IsOpen(call, Function))
            throw new Refusal("not_open");
        GiveUp(call);
        var (record, opponent) = (RecordOf(call), call.Asked.Long("arg1"));
        if (Left(record) < 1)
            throw new Refusal("no_tries_left");
        if (record.Ready > call.Now)
            throw new Refusal("too_early");
        if (Rankings.NeighboursOnStage(call).IndexOf(opponent) is var above
            && (above < 0 || above >= record.Above + Choices[0].Length))
            throw new Refusal(above < 0 ? "not_found" : "place_changed");
        var team = call.Asked.Pairs("arg2").Where(static seat => seat is { Key: >= 1 and <= Seats, Value: not 0 })
            .ToDictionary(static seat => seat.Key, static seat => (int)seat.Value);
        if (team.Count == 0)
            throw new Refusal("line_up_empty");
        if (team.Values.Distinct().Count() != team.Count || !team.Values.All(call.Of<Roster>().Heroes.ContainsKey))
            throw new Refusal("line_up_wrong");

        record.Fought++;
        record.Number++;
        record.Opponent = opponent;
        Belief.Begin(call, "stage", team.Values);
        // A new day begins with rested heroes.
        record.Ready = Math.Min(call.Now + SecondsOfBreath, call.Now + SecondsOfDayLeft(call));
        call.Of<Deeds>()[Deeds.StageFights]++;
        var own = new Body();
        foreach (var ((_, hero), seat) in Heroes.Describe(call, team.Values).Zip(team.Keys))
            own[$"{seat}"] = hero;
        var theirs = new Body { ["formation_type"] = Formation };
        var person = Person.Of(call.Tables, opponent);
        foreach (var (seat, hero, _, _) in TeamOf(call, person))
            theirs[$"{seat}"] = Fighters.Describe(call, person, hero);
        (call.Reply["mh"], call.Reply["dh"], call.Reply["destId"], call.Reply["bht"]) =
            (own, theirs, opponent, DayOf(call, record));
    }

    private static int SecondsOfDayLeft(Turn turn) => 86399 - (int)turn.Server.Time.GetLocalNow().TimeOfDay.TotalSeconds;

    private static long RunningFight(Turn turn) =>
        turn.Of<StageRecord>().Opponent is not 0 and var opponent ? opponent : throw new Refusal("too_late");

    private static void End(Call call)
    {
        var (record, opponent, isWon) = (RecordOf(call), call.Asked.Long("arg1"), call.Asked.Int("arg2") == Won);
        call.Once($"stage {record.Number}", () =>
        {
            if (RunningFight(call) != opponent)
                throw new Refusal("too_late");
            if (isWon)
                Belief.CheckVictory(call, "stage");
            var before = record.Above;
            Settle(call, isWon, Replays.Read(call.Asked.Text("arg3")));
            if (isWon)
                FirstVictory.Count(call, Mode.Stage);
            call.Ledger.Give(Thing.DuelMarks, isWon ? MarksWon : MarksLost);
            var people = Rankings.NeighboursOnStage(call);
            var person = Person.Of(call.Tables, opponent);
            (call.Reply["mrk"], call.Reply["maxRk"], call.Reply["uprank"]) =
                (PlaceAt(record.Above), record.Best, before == record.Above ? 0 : 1);
            call.Reply["drk"] = PlaceOf(people.IndexOf(opponent), record);
            (call.Reply["dPhoto"], call.Reply["diamond"], call.Reply["pvpcoin"]) =
                (PortraitOf(person.Hero), 0, isWon ? MarksWon : MarksLost);
        });
    }

    /// <summary>Ends the running fight, which is noted.</summary>
    private static void Settle(Turn turn, bool isWon, string record = "")
    {
        var (stage, opponent) = (RecordOf(turn), turn.Of<StageRecord>().Opponent);
        var (above, before) = (Rankings.NeighboursOnStage(turn).IndexOf(opponent), PlaceAt(stage.Above));
        stage.Opponent = 0;
        if (isWon)
        {
            turn.Of<Deeds>()[Deeds.StageVictories]++;
            if (above >= 0 && above < stage.Above)
                stage.Above = above;
        }

        stage.Best = Math.Min(stage.Best == 0 ? int.MaxValue : stage.Best, PlaceAt(stage.Above));
        Note(turn, opponent, before, isAttack: true, isWon, record);
    }

    /// <summary>
    /// A neighbour fights against the player's defenders while nobody watches. The stronger team wins, but for a little luck.
    /// </summary>
    private static void Defend(Turn turn, long challenger)
    {
        const double luck = 0.15;
        var record = turn.Of<StageRecord>();
        var (own, theirs) = (PowerOf(turn, null), PowerOf(turn, Person.Of(turn.Tables, challenger)));
        var (isWon, before) = (own * (1 + luck * (2 * turn.Server.Chance.NextDouble() - 1)) >= theirs, PlaceAt(record.Above));
        if (!isWon)
            record.Above++;
        Note(turn, challenger, before, isAttack: false, isWon);
    }

    /// <summary>The power of those who defend a neighbour's place, or the player's own.</summary>
    public static double PowerOf(Turn turn, Person? person)
    {
        if (person != null)
            return TeamOf(turn, person).Sum(static hero => hero.Strength.Power);
        var roster = turn.Of<Roster>();
        var powers = roster.Heroes.Keys.ToDictionary(static id => id, id => HeroStrength.Of(turn, id).Power);
        // The strongest who are left take empty places, as the game has it.
        var chosen = roster.LineUps.GetValueOrDefault("adFightHero", []).Where(powers.ContainsKey).ToArray();
        return chosen.Concat(powers.Keys.Except(chosen).OrderByDescending(hero => powers[hero])).Take(Seats)
            .Sum(hero => powers[hero]);
    }

    private static void Note(Turn turn, long opponent, int before, bool isAttack, bool isWon, string watch = "")
    {
        var record = turn.Of<StageRecord>();
        var level = Person.All(turn.Tables).GetValueOrDefault(opponent)?.LevelBeside(turn.Ledger.Level) ?? turn.Ledger.Level;
        record.Log.Insert(0, new StageFight(record.Number, opponent, level, turn.Now, before - PlaceAt(record.Above), isAttack,
            isWon, watch));
        if (record.Log.Count > LongestLog)
            record.Log.RemoveAt(LongestLog);
    }

    private static void GiveUp(Turn turn)
    {
        if (turn.Of<StageRecord>().Opponent != 0)
            Settle(turn, isWon: false);
    }

    private static void Buy(Call call)
    {
        var record = RecordOf(call);
        switch (call.Asked.Int("arg1"))
        {
            case ClearBreath when record.Ready > call.Now:
                call.Ledger.Pay(Thing.Diamonds, PriceOfBreath);
                record.Ready = 0;
                break;
            case BuyFight when Left(record) == 0:
                if (record.Bought >= Purchases.VipOf<Rank>(call).AbattoirTicket)
                    throw new Refusal("limit_reached");
                call.Ledger.PayAgain(call.Tables.Row<Prices>("buyReset", 1).BuyAbattoir, record.Bought);
                record.Bought++;
                break;
            default:
                throw new Refusal("nothing_to_do");
        }

        call.Reply["left_times"] = Left(record);
    }

    /// <summary>The last evening that was paid for by now, as a day.</summary>
    private static int LastEvening(Turn turn)
    {
        var now = turn.Server.Time.GetLocalNow().DateTime;
        return DateOnly.FromDateTime(now).DayNumber - (now.Hour < PayHour ? 1 : 0);
    }

    private static void PayEvenings(Turn turn)
    {
        var record = turn.Of<StageRecord>();
        var last = LastEvening(turn);
        if (record.Above < 0 || last <= record.Evening)
            return;
        var place = PlaceAt(record.Above);
        var award = turn.Tables.Rows<Evening>("arenaReward").Values.First(row =>
            row.ServerPlaces[1] >= place || row.ServerPlaces[1] == 0).Award;
        var evenings = Math.Min(last - record.Evening, MostEvenings);
        Post.Send(turn, "duel_rank", things: award.Select(thing => new[] { thing[0], thing[1] * evenings }), words: $"{place}");
        record.Evening = last;
    }

    /// <summary>
    /// The heroes who fight for a neighbour, by their seats, raised as is usual at their level. Nobody brings more than the
    /// player has.
    /// </summary>
    public static IEnumerable<(int Seat, int Hero, Standard Raised, HeroStrength Strength)> TeamOf(Turn turn, Person person)
    {
        var raised = Fighters.RaisedBy(turn, person);
        return (person.Heroes ?? []).Take(Math.Min(Seats, turn.Of<Roster>().Heroes.Count))
            .Select((hero, at) => (at + 1, hero, raised, HeroStrength.Of(turn.Tables, hero, raised)));
    }

    private static Body DescribeOpponent(Turn turn, long id, int place)
    {
        var (person, heroes) = (Person.Of(turn.Tables, id), new Body());
        var team = TeamOf(turn, person).ToArray();
        foreach (var (seat, hero, raised, strength) in team)
            heroes[$"{seat}"] = new Body { ["id"] = hero, ["lvl"] = raised.HeroLv, ["gd"] = raised.HeroGrade,
                ["star"] = raised.HeroStar, ["fc"] = strength.Power };
        return new Body
        {
            ["pid"] = id, ["nm"] = turn.Tables.Text(person.Name, turn.Server.Language), ["rk"] = place,
            ["lvl"] = person.LevelBeside(turn.Ledger.Level),
            ["fc"] = (int)team.Sum(static hero => hero.Strength.Power), ["ft"] = Formation, ["hl"] = heroes,
        };
    }

    /// <summary>One of the player's last fights, by its number.</summary>
    public static StageFight FightOf(Turn turn, int number) =>
        turn.Of<StageRecord>().Log.Find(fight => fight.Number == number) ?? throw new Refusal("not_found");

    private static Body Describe(Turn turn, StageFight fight, int at)
    {
        var person = Person.All(turn.Tables).GetValueOrDefault(fight.Opponent);
        return new Body
        {
            ["idx"] = at + 1, ["id"] = fight.Number, ["heroId"] = person?.Hero ?? 0,
            ["tcs"] = $"{Math.Max(0, turn.Now - fight.Time)}", ["rc"] = fight.Change,
            ["peername"] = turn.Of<Role>().PlayerName,
            ["name"] = person is null ? "" : turn.Tables.Text(person.Name, turn.Server.Language),
            ["level"] = fight.Level, ["tp"] = fight.IsAttack ? 1 : 2, ["win"] = fight.IsWon ? 1 : 0, ["records"] = fight.Record,
        };
    }

    /// <summary>Portraits are numbered as heroes are.</summary>
    public static int PortraitOf(int hero) => 100 + hero / 100 % 1000;

    private sealed record Rank(int AbattoirTicket);

    private sealed record Prices(int[] BuyAbattoir);

    /// <param name="ServerPlaces">From which place to which; 0 for the last.</param>
    private sealed record Evening(int[] ServerPlaces, long[][] Award);
}

/// <summary>Heroes of neighbours, who fight against the player.</summary>
internal static class Fighters
{
    /// <summary>As far as heroes usually are at a neighbour's level.</summary>
    public static Standard RaisedBy(Turn turn, Person person) =>
        Standard.Of(turn.Tables, person.LevelBeside(turn.Ledger.Level)) ?? new Standard(1, 1, 1, 0);

    /// <summary>All that the game needs to let one fight.</summary>
    public static Body Describe(Turn turn, Person person, int hero) =>
        HeroStrength.DescribeOther(turn.Tables, hero, RaisedBy(turn, person));
}
