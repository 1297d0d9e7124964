namespace Harbour.Server;

/// <summary>How a player stands on the Sand Courts.</summary>
internal sealed class CourtRecord : ISaved
{
    public static string Name => "courts";

    /// <summary>The row of the player's grade, and points towards the next one.</summary>
    public int Grade { get; set; } = 1;

    public int Points { get; set; }

    public int Matches { get; set; }

    public int Wins { get; set; }

    public int Streak { get; set; }

    /// <summary>How the last match ended: 1 won, 2 lost, 0 for none.</summary>
    public int Last { get; set; }

    public int Day { get; set; }

    public int Today { get; set; }

    /// <summary>The month whose matches are counted: 2603.</summary>
    public int Season { get; set; }

    /// <summary>The last match, and whether nobody has told yet how it ended.</summary>
    public int Number { get; set; }

    public bool IsRunning { get; set; }

    /// <summary>Heroes on either side in the last match.</summary>
    public int ASide { get; set; } = 1;

    /// <summary>What lies under the cards of the last victory, in the order in which they are turned; and how many are.</summary>
    public List<long[]> Cards { get; set; } = [];

    public int Turned { get; set; }
}

/// <summary>
/// The Sand Courts: a neighbour about as strong as the player takes the other side, a stronger one after each victory in a row.
/// Victories bring points, points bring grades. Where three fight on a side, the player's team comes along; neighbours fill up
/// both. After a victory lie five cards there.
/// </summary>
internal sealed class Courts : Feature
{
    public const int TeamFunction = 36;

    private const int Function = 17;
    private const int MatchesOfDay = 3;

    /// <summary>As the search for a match names them, and how many heroes that is.</summary>
    private const int Duel = 1, TeamMatch = 2, OneASide = 1, ThreeASide = 3;
    private const int Won = 1, Lost = 2;
    private const int PointsWon = 15, PointsLost = 8, PointsOfGrade = 100;
    private const int MedalsWon = 9, MedalsLost = 4;
    private const int WinsForReward = 10;

    /// <summary>What lies under the first card, and how far the next ones' pools are away; what turning each costs.</summary>
    private const int FirstCard = 1010, NextCard = 10;
    private static readonly int[] CardPrices = [0, 10, 20, 40, 60];

    /// <summary>Neighbours are strangers when they are so many levels away from whom the player should meet.</summary>
    private const int Near = 2, MostAhead = 4;

    public override void Answer(Answers on)
    {
        on.Message(Ask.CourtRecord, static call =>
        {
            var record = RecordOf(call);
            var row = GradeOf(call, record);
            (call.Reply["bat"], call.Reply["score"], call.Reply["star"]) =
                (MatchesOfDay - record.Today, record.Points, row.JjcStar);
            (call.Reply["grade"], call.Reply["level"]) = (row.JjcType[0], row.JjcType[1]);
            (call.Reply["winTimes"], call.Reply["totalTimes"], call.Reply["continuityWinTimes"]) =
                (record.Wins, record.Matches, record.Streak);
            call.Reply["lastIsWin"] = record.Last;
        });
        on.Message(Ask.FindMatch, FindMatch);
        on.Message(Ask.CancelMatch, static _ => { });
        on.Message(Ask.MatchBegins, static call =>
        {
            var record = RecordOf(call);
            if (record.IsRunning || record.Number == 0)
                throw new Refusal("too_late");
            record.IsRunning = true;
            Belief.Begin(call, "court", []);
            record.Today++;
            call.Reply["types"] = record.ASide;
        });
        on.Message(Ask.EndMatch, static call =>
        {
            var isWon = call.Asked.Int("arg1") == Won;
            call.Once($"court {RecordOf(call).Number}", () =>
            {
                if (!RecordOf(call).IsRunning)
                    throw new Refusal("too_late");
                if (isWon)
                    Belief.CheckVictory(call, "court");
                var (grade, points) = (RecordOf(call).Grade, RecordOf(call).Points);
                Settle(call, isWon);
                var record = RecordOf(call);
                call.Reply["change"] = record.Points - points + (record.Grade - grade) * PointsOfGrade;
                (call.Reply["score"], call.Reply["rose"]) = (record.Points, record.Grade > grade ? 1 : 0);
                call.Ledger.Give(Thing.ArenaMedals, isWon ? MedalsWon : MedalsLost);
                call.Reply["arenaCoin"] = call.Ledger.Count(Thing.ArenaMedals);
                if (isWon)
                    DealCards(call);
            });
        });
        on.Message(Ask.TurnCards, TurnCards);
    }

    /// <summary>Who left the game in the middle of a match has lost it.</summary>
    public override void Login(Turn turn, Body record)
    {
        if (turn.Of<CourtRecord>().IsRunning)
            Settle(turn, isWon: false);
        LeaveCards(turn);
    }

    /// <summary>The player's record. A new day has new matches; a month that has ended pays for the grade.</summary>
    private static CourtRecord RecordOf(Turn turn)
    {
        var (record, today, month) = (turn.Of<CourtRecord>(), turn.Today, turn.Date.Year % 100 * 100 + turn.Date.Month);
        if (record.Day != today)
            (record.Day, record.Today) = (today, 0);
        if (record.Season == month)
            return record;
        if (record.Season != 0 && record.Matches > 0)
            turn.Ledger.Give(GradeOf(turn, record).JjcSeason, GradeOf(turn, record).JjcSeasonNum);
        record.Season = month;
        return record;
    }

    private static Grade GradeOf(Turn turn, CourtRecord record) => turn.Tables.Row<Grade>("jjc_level", record.Grade);

    private static void FindMatch(Call call)
    {
        var (record, isTeam) = (RecordOf(call), call.Asked.Int("arg1") == TeamMatch);
        if (!isTeam && call.Asked.Int("arg1") != Duel || !Functions.IsOpen(call, isTeam ? TeamFunction : Function))
            throw new Refusal("not_open");
        if (record.Today >= MatchesOfDay)
            throw new Refusal("no_tries_left");
        if (record.IsRunning)
            Settle(call, isWon: false);
        LeaveCards(call);
        var own = OwnHero(call);
        record.Number++;
        record.ASide = isTeam ? ThreeASide : OneASide;
        (call.Reply["types"], call.Reply["mh1"]) =
            (isTeam ? TeamMatch : Duel, new Body { ["1"] = Heroes.Describe(call, [own]).Single().Value });
        FillSides(call, record, own);
    }

    /// <summary>With whom the player enters.</summary>
    private static int OwnHero(Call call)
    {
        if (call.Asked.Numbers("arg2").FirstOrDefault(static hero => hero != 0) is not (not 0 and var own))
            throw new Refusal("line_up_empty");
        return call.Of<Roster>().Heroes.ContainsKey((int)own) ? (int)own : throw new Refusal("line_up_wrong");
    }

    /// <summary>
    /// Beside the player stand the mates of their team, then neighbours; over there whoever is as far ahead as the player's row
    /// of victories asks for.
    /// </summary>
    private static void FillSides(Call call, CourtRecord record, int own)
    {
        var (heroes, names) = (new List<int> { own }, new Body());
        var team = call.Of<Team>();
        team.Heard = call.Now;
        var mates = team.Mates.Keys.Take(record.ASide - 1).ToArray();
        foreach (var (at, mate) in mates.Index())
            Come($"mh{at + 2}", Person.Of(call.Tables, mate));
        for (var place = 1; place <= record.ASide; place++)
        {
            Meet($"dh{place}", Math.Min(record.Streak, MostAhead));
            if (place > mates.Length + 1)
                Meet($"mh{place}", 0);
        }

        call.Reply["names"] = names;

        void Meet(string side, int ahead)
        {
            var near = Person.All(call.Tables).Where(row => !mates.Contains(row.Key) && Math.Abs(row.Value.Ahead - ahead) <= Near)
                .Select(static row => row.Value).ToArray();
            var others = Array.FindAll(near, person => !heroes.Contains(person.Hero)); // so that all can be told apart
            var choice = others.Length > 0 ? others : near;
            Come(side, choice[call.Server.Chance.Next(choice.Length)]);
        }

        void Come(string side, Person person)
        {
            var hero = heroes.Contains(person.Hero)
                ? TeamWords.HeroesOf(person).FirstOrDefault(other => !heroes.Contains(other), person.Hero) : person.Hero;
            heroes.Add(hero);
            call.Reply[side] = new Body { ["1"] = Fighters.Describe(call, person, hero) };
            names[side] = call.Tables.Text(person.Name, call.Server.Language);
        }
    }

    private static void DealCards(Call call)
    {
        var (record, cards) = (RecordOf(call), new Body());
        (record.Cards, record.Turned) = ([.. CardPrices.Select((_, at) => Draws.FromPool(call, FirstCard + at * NextCard))], 0);
        foreach (var (at, card) in record.Cards.Index())
            cards[$"{at + 1}"] = new Body { ["id"] = card[0], ["cs"] = CardPrices[at], ["at"] = card[1] };
        call.Reply["item"] = cards;
    }

    /// <summary>Cards are turned in their order, whichever the player touches.</summary>
    private static void TurnCards(Call call)
    {
        var (record, asked) = (RecordOf(call), call.Asked.Numbers("arg1").Select(static card => (int)card).ToArray());
        if (asked.Length == 0)
            throw new Refusal("nothing_to_do");
        foreach (var card in asked)
        {
            if (card != record.Turned + 1 || card > record.Cards.Count)
                throw new Refusal("too_late");
            call.Ledger.Pay(Thing.Diamonds, CardPrices[record.Turned]);
            call.Ledger.Give((int)record.Cards[record.Turned][0], record.Cards[record.Turned][1]);
            record.Turned++;
        }

        call.Reply["dn"] = asked;
    }

    /// <summary>Who went without turning a card still gets the free one.</summary>
    private static void LeaveCards(Turn turn)
    {
        var record = turn.Of<CourtRecord>();
        if (record is { Turned: 0, Cards: [var free, ..] })
            turn.Ledger.Give((int)free[0], free[1]);
        record.Cards = [];
    }

    private static void Settle(Turn turn, bool isWon)
    {
        var record = RecordOf(turn);
        (record.IsRunning, record.Matches, record.Last) = (false, record.Matches + 1, isWon ? Won : Lost);
        if (!isWon)
        {
            (record.Streak, record.Points) = (0, Math.Max(0, record.Points - PointsLost));
            return;
        }

        (record.Wins, record.Streak, record.Points) = (record.Wins + 1, record.Streak + 1, record.Points + PointsWon);
        turn.Of<Deeds>()[Deeds.CourtVictories]++;
        FirstVictory.Count(turn, Mode.Courts);
        if (record.Wins == WinsForReward)
            turn.Ledger.Give(GradeOf(turn, record).JjcLv, GradeOf(turn, record).JjcSeasonNum);
        if (record.Points < PointsOfGrade)
            return;
        var isLast = !turn.Tables.Rows<Grade>("jjc_level").ContainsKey(record.Grade + 1);
        (record.Grade, record.Points) = isLast ? (record.Grade, PointsOfGrade)
            : (record.Grade + 1, record.Points - PointsOfGrade);
    }

    /// <param name="JjcType">The grade and the level within it.</param>
    /// <param name="JjcLv">What ten victories bring.</param>
    /// <param name="JjcSeason">What the end of the season brings.</param>
    private sealed record Grade(int JjcStar, int[] JjcType, int JjcLv, int JjcSeason, int JjcSeasonNum);
}
