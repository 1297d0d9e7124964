namespace Harbour.Server;

/// <summary>
/// The three guests who are too large for one team. On their days everybody helps to put them to bed: the player twice a day,
/// each time with other heroes, and the neighbours as long as the player is there.
/// </summary>
internal sealed partial class LargeGuests : Feature
{
    /// <summary>So many go first; the others are on call.</summary>
    private const int Front = 3;

    private const int FirstGuest = 20100, LastGuest = 20300, Step = 100;
    public const int Function = 48;
    private const int FightsOfDay = 2;
    private const int Asleep = -1, Away = 0, Awake = 1;
    private const int OfGuilds = 2;
    private const int MostRanks = 50;

    /// <summary>
    /// How much of a guest's health the neighbours take in a second, and after how long without news nobody is there any more.
    /// </summary>
    private const double HelpOfSecond = 0.0025, LongestSilence = 10;

    /// <summary>The share of health with which a guest falls asleep once the fight is over.</summary>
    private const double Drowsy = 0.01;

    /// <summary>Seconds in which a game loads the scene, beside the fight's own.</summary>
    private const int Loading = 60;

    /// <summary>How often a guest must have been put to bed for each grade to open.</summary>
    private static readonly int[] HomecomingsForGrade = [0, 1, 3, 10];

    public override void Answer(Answers on)
    {
        on.Message(Ask.LargeGuests,
            static call => call.Reply["map_list"] = Areas().Select(area => Describe(call, area)).ToArray());
        on.Message(Ask.EnterGuest, Enter);
        on.Message(Ask.StartGuest, static call =>
        {
            var (area, visit) = Fighting(call, call.Asked.Int("arg1"));
            if (visit.Until == 0 && visit.Fights.Count < FightsOfDay)
                Start(call, visit);
        });
        on.Message(Ask.GuestHealth, static call =>
        {
            var area = Area(call.Asked.Int("arg1"));
            var visit = VisitOf(call, area);
            var most = MostHealth(call.Tables, visit.Grade == 0 ? area + 1 : visit.Grade);
            Help(call, visit, most, call.Asked.Long("damage"));
            call.Reply["max_hp"] = (int)most;
            call.Reply["hp"] = (int)Math.Ceiling(most * visit.Left);
            call.Reply["others"] = visit.Others;
            if (visit.Fights.Count > 0 && Ranks(call, area).Find(static helper => helper.Who != null) is { } rival)
                (call.Reply["rival"], call.Reply["ahead"]) =
                    (NameOf(call, rival), Math.Max(0, rival.Damage - visit.Damage + visit.Fights[^1].Damage));
        });
        on.Message(Ask.GuestRanks, static call => LiveRanks(call, Area(call.Asked.Int("arg1")), call.Asked.Int("arg2")));
        on.Message(Ask.GuestHonours, static call => Honours(call, Area(call.Asked.Int("arg1"))));
        on.Message(Ask.EndGuest, End);
        on.Message(Ask.GuestRankList, static call =>
        {
            var (area, rows) = (Area(call.Asked.Int("arg1")), new Body());
            foreach (var (at, who) in Ranks(call, area).Take(MostRanks).Index())
            {
                rows[$"{at + 1}"] = new Body
                {
                    ["playerId"] = who.Id, ["damage"] = who.Damage,
                    ["level"] = who.Who?.LevelBeside(call.Ledger.Level) ?? call.Ledger.Level,
                    ["name"] = NameOf(call, who), ["rank"] = at + 1, ["item"] = Pairs(PrizeOf(call.Tables, area, at + 1)),
                };
            }

            call.Reply["rInfo"] = rows;
        });
        on.Message(Ask.GuestHelper, static call => DescribeHelper(call, Area(call.Asked.Int("arg1")), call.Asked.Long("arg2")));
    }

    /// <summary>Most that the player did to a guest in one day.</summary>
    public static long BestOf(Turn turn, int area) => VisitOf(turn, area).Best;

    /// <summary>Somebody is awake whom the player can still visit today.</summary>
    public static bool CanVisit(Turn turn) => Areas().Any(area =>
        Supplies.IsOpen(turn, area) && VisitOf(turn, area) is var visit && visit.Fights.Count < FightsOfDay
        && StateOf(turn, area, visit) == Awake);

    /// <summary>Visits that are left with all who are awake.</summary>
    public static (int Left, int Most) Today(Turn turn)
    {
        var here = Areas().Where(area => Supplies.IsOpen(turn, area)).Select(area => (Area: area, Visit: VisitOf(turn, area)))
            .ToArray();
        return (here.Sum(one => StateOf(turn, one.Area, one.Visit) == Awake ? Math.Max(0, FightsOfDay - one.Visit.Fights.Count)
            : 0), here.Length * FightsOfDay);
    }

    private static IEnumerable<int> Areas() =>
        Enumerable.Range(0, (LastGuest - FirstGuest) / Step + 1).Select(static at => FirstGuest + at * Step);

    private static int Area(int asked) => Areas().Contains(asked) ? asked : throw new Refusal("not_found");

    private static int[][] Pairs(IEnumerable<long[]> things) =>
        [.. things.Select(static thing => new[] { (int)thing[0], (int)thing[1] })];

    /// <summary>How the guest is today. A new day begins with a guest who is wide awake.</summary>
    private static Visit VisitOf(Turn turn, int area)
    {
        var (visits, today) = (turn.Of<GuestBook>().Visits, turn.Today);
        if (!visits.TryGetValue(area, out var visit))
            return visits[area] = new Visit { Day = today };
        if (visit.Day == today || visit.Until > turn.Now)
            return visit;

        // Whoever came only once gets what that day was worth with their next fight.
        var owed = visit.IsPaid || visit.Damage == 0 ? visit.Owed : WorthOf(turn, area, visit);
        return visits[area] = new Visit { Day = today, Owed = owed, Homecomings = visit.Homecomings, Best = visit.Best };
    }

    private static int StateOf(Turn turn, int area, Visit visit) =>
        !Supplies.IsOpen(turn, area) || HardestOf(turn, area, visit) == 0 ? Away : visit.Left > 0 ? Awake : Asleep;

    /// <summary>The hardest grade that is open to the player; 0 for none.</summary>
    private static int HardestOf(Turn turn, int area, Visit visit)
    {
        for (var grade = HomecomingsForGrade.Length; grade > 0; grade--)
        {
            if (visit.Homecomings >= HomecomingsForGrade[grade - 1]
                && turn.Ledger.Level >= LevelRow.Of(turn.Tables, area + grade).PassLv)
                return area + grade;
        }

        return 0;
    }

    private static Body Describe(Turn turn, int area)
    {
        var visit = VisitOf(turn, area);
        return new Body
        {
            ["id"] = area, ["state"] = StateOf(turn, area, visit), ["left_times"] = FightsOfDay - visit.Fights.Count,
            ["max_times"] = FightsOfDay,
            ["difficulty"] = HardestOf(turn, area, visit), ["used_hero"] = Tired(turn, visit),
            ["it"] = Pairs(turn.Tables.Row<Preview>("worldboss_AwardsPreview", area).Reward),
        };
    }

    /// <summary>Those who went first today rest, unless nobody else is left. Who was on call can still go.</summary>
    private static int[] Tired(Turn turn, Visit visit)
    {
        var tired = visit.Fights.SelectMany(static fight => fight.Team.Take(Front)).Distinct().ToArray();
        return turn.Of<Roster>().Heroes.Keys.Except(tired).Any() ? tired : [];
    }

    /// <summary>A guest's health: that of its row at the level of the grade.</summary>
    private static double MostHealth(Tables tables, int grade)
    {
        var place = tables.Rows<GuestPlace>("WorldBossConfig").Values.First(row =>
            row is { Ishero: 0, Isrefresh: 0 } && row.Sence == grade);
        var row = tables.Row<FoeRow>("MonsterAttrData", place.MonsterID);
        return Math.Floor(row.Hp + row.LvHp * place.Level);
    }

    private static void Enter(Call call)
    {
        var grade = call.Asked.Int("arg1");
        var area = Area(grade / Step * Step);
        var visit = VisitOf(call, area);
        if (StateOf(call, area, visit) != Awake)
            throw new Refusal("not_open");
        if (grade <= area || grade > HardestOf(call, area, visit))
            throw new Refusal("locked");
        if (visit.Fights.Count >= FightsOfDay)
            throw new Refusal("no_tries_left");
        var tired = Tired(call, visit);
        if (call.Asked.Pairs("arg2").Any(place => tired.Contains((int)place.Value)))
            throw new Refusal("line_up_wrong");
        Levels.Begin(call, grade, "arg2");
        (visit.Grade, visit.Until, visit.Heard) = (grade, 0, 0);
    }

    private static void Start(Turn turn, Visit visit)
    {
        visit.Until = turn.Now + Loading + LevelRow.Of(turn.Tables, visit.Grade).TimeLimit;
        visit.Fights.Add(new GuestFight { Team = turn.Of<Progress>().Fight.Team });
        turn.Of<Deeds>()[Deeds.Guests]++;
    }

    /// <summary>The guest at whom the player was let in.</summary>
    private static (int Area, Visit Visit) Fighting(Turn turn, int grade)
    {
        var area = Area(grade / Step * Step);
        var visit = VisitOf(turn, area);
        return visit.Grade == grade && turn.Of<Progress>().Fight.Level == grade ? (area, visit) : throw new Refusal("too_late");
    }

    /// <summary>What the player has done since the last news, and the neighbours meanwhile.</summary>
    private static void Help(Turn turn, Visit visit, double most, long damage)
    {
        var now = turn.Server.Time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;
        if (visit.Until < now || visit.Left == 0)
            return;
        var possible = Belief.Damage(turn, damage, LevelRow.Of(turn.Tables, visit.Grade).TimeLimit, visit.Fights[^1].Damage);
        var own = Math.Min(possible, (long)Math.Ceiling(most * visit.Left));
        visit.Fights[^1].Damage += own;
        visit.Left = Math.Max(0, visit.Left - own / most);
        visit.IsOwnTouch |= own > 0 && visit.Left < 1 / most;
        if (visit.Heard > 0)
        {
            var others = Math.Min(visit.Left, HelpOfSecond * Math.Clamp(now - visit.Heard, 0, LongestSilence));
            visit.Others += (long)(others * most);
            visit.Left -= others;
        }

        visit.Heard = now;
        visit.Best = Math.Max(visit.Best, visit.Damage);
        if (visit.Left < 1 / most)
            PutToBed(visit);
    }

    private static void PutToBed(Visit visit)
    {
        visit.Left = 0;
        visit.Homecomings++;
    }

    /// <summary>Nobody goes home from somebody who can hardly keep their eyes open: the neighbours see to the rest.</summary>
    private static void TuckIn(Visit visit, double most)
    {
        if (visit.Left is 0 or > Drowsy)
            return;
        visit.Others += (long)(visit.Left * most);
        PutToBed(visit);
    }

    /// <summary>The fight is over. It brings something by itself; the day's last one also what the day is worth.</summary>
    private static void End(Call call)
    {
        var grade = call.Asked.Int("arg1");
        Levels.End(call, grade, call.Asked.Int("arg2") == 1, static (turn, level, fight) =>
        {
            var (area, visit) = Fighting(turn, level);
            if (visit.Until == 0)
            {
                // The word that it began was lost: it is one of the day's visits all the same.
                if (visit.Fights.Count >= FightsOfDay)
                    throw new Refusal("no_tries_left");
                Start(turn, visit);
            }

            var most = MostHealth(turn.Tables, visit.Grade);
            TuckIn(visit, most);
            var (gold, experience, things) = Spoils.Pay(turn, level, fight.Team, false);
            FirstVictory.Count(turn, Mode.Guests);
            var prizes = visit.Owed.ToList();
            visit.Owed = [];
            if (!visit.IsPaid && (visit.Left == 0 || visit.Fights.Count >= FightsOfDay))
            {
                prizes.AddRange(WorthOf(turn, area, visit));
                visit.IsPaid = true;
            }

            turn.Ledger.Give(prizes);
            foreach (var prize in prizes)
                things[(int)prize[0]] = things.GetValueOrDefault((int)prize[0]) + prize[1];
            turn.Reply["gold"] = gold + (things.Remove(Thing.Gold, out var more) ? more : 0);
            (turn.Reply["level"], turn.Reply["aep"]) = (turn.Ledger.Level, experience);
            (turn.Reply["max_hp"], turn.Reply["hp"], turn.Reply["others"]) =
                ((int)most, (int)Math.Ceiling(most * visit.Left), visit.Others);
            (turn.Reply["damage"], turn.Reply["today"], turn.Reply["rank"]) =
                (visit.Fights[^1].Damage, visit.Damage, PlaceOf(turn, area, visit));
            turn.Reply["item"] = Spoils.Describe(things);
            turn.Reply["hero"] = fight.Team.Select(id => (Id: id, Hero: turn.Of<Roster>().Heroes[id]))
                .Select(static hero =>
                    new Body { ["heroId"] = hero.Id, ["level"] = hero.Hero.Level, ["aep"] = hero.Hero.Experience }).ToArray();
        });
        var over = VisitOf(call, Area(grade / Step * Step));
        (over.Until, over.Heard) = (0, 0);
    }

    /// <summary>Where somebody stands when the fight begins: a hero, the guest, or who comes later.</summary>
    private sealed record GuestPlace(int Sence, long MonsterID, int Level, int Ishero, int Isrefresh);

    private sealed record Preview(long[][] Reward);
}
