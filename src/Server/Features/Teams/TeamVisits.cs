namespace Harbour.Server;

/// <summary>
/// The team at its guest. The player's game reports what their heroes do, the neighbours do their part here; the server keeps the
/// guest's health and the clock, and says when it is over.
/// </summary>
internal sealed class TeamVisits : Feature
{
    private const int Level = 20402, Activity = 3;

    /// <summary>How much of its row's health the guest has for each who comes.</summary>
    private const double ShareOfHealth = 0.44;

    /// <summary>Seconds in which a neighbour does their part, and how much better or worse the day can make that.</summary>
    private const double SecondsOfPart = 132, Luck = 0.3;

    /// <summary>
    /// Seconds until somebody has found the guest, and after which nobody waits for the player's game any more.
    /// </summary>
    private const int FirstBlows = 5, LongestLoading = 90;

    private const int Tick = 1;

    /// <summary>In how many visits of a hundred somebody is called away.</summary>
    private const int CalledAway = 8;

    public override void Answer(Answers on)
    {
        on.Message(Ask.VisitsOfDay, static call => call.Reply["activity"] = new[] { new Body { ["join_time"] = Used(call) } });
        on.Message(Ask.StartVisit, static call =>
        {
            var team = call.Of<Team>();
            if (team.Captain != call.Player)
                throw new Refusal(team.IsThere ? "team_only_captain" : "team_missing");
            if (team.Mates.ContainsValue(false))
                throw new Refusal("team_not_ready");
            if (!Functions.IsOpen(call, Teams.Function))
                throw new Refusal("not_open");
            SetOff(call);
        });
        on.Message(Ask.TeamHero, static call =>
        {
            if (call.Of<Team>().Visit is not { IsOver: false } visit)
                return;
            visit.Hero = call.Asked.Int("heroid");
            if (visit.Began == 0)
                visit.Began = call.Now;
        });
        on.Message(Ask.TeamDamage, static call =>
        {
            if (call.Of<Team>().Visit is not { IsOver: false, Began: > 0 } visit)
                return;
            foreach (var blow in call.Asked.Parts("damagelist"))
            {
                var hero = blow.Int("heroid");
                if (!visit.Team.Contains(hero))
                    continue;
                var possible = Belief.Damage(call, blow.Long("damage"), LevelRow.Of(call.Tables, Level).TimeLimit,
                    visit.Own.Values.Sum());
                var damage = Math.Min(possible, (long)Math.Ceiling(visit.Left));
                visit.Own[hero] = visit.Own.GetValueOrDefault(hero) + damage;
                visit.Left -= damage;
            }

            Settle(call, visit);
        });
    }

    /// <summary>Back in town. Who has put the guest to bed goes to bed, too; otherwise the team gets ready once more.</summary>
    public override void After(Call call, int request)
    {
        if (request != Ask.ChangeScene || call.Of<Role>().Map != Scenes.City || call.Of<Team>() is not { Visit: { } visit } team)
            return;
        team.Visit = null;
        if (visit.IsWon)
        {
            team.End();
            call.Tell(Say.MemberLeft, new Body { ["playerid"] = call.Player });
            return;
        }

        Mates.GetReadyAll(call);
    }

    /// <summary>How often the guest can still be put to bed today.</summary>
    public static int Left(Turn turn) =>
        Math.Max(0, turn.Tables.Row<Opening>("Activity_opentime", Activity).JoinAmountLimit - Used(turn));

    public static (int Left, int Most) Today(Turn turn) =>
        (Left(turn), turn.Tables.Row<Opening>("Activity_opentime", Activity).JoinAmountLimit);

    /// <summary>The team sets off: the game learns whom it visits, and who comes along.</summary>
    public static void SetOff(Turn turn)
    {
        var (team, level) = (turn.Of<Team>(), turn.Ledger.Level);
        if (Left(turn) == 0)
            throw new Refusal("no_tries_left");
        var own = team.LineUp.Where(turn.Of<Roster>().Heroes.ContainsKey).ToArray();
        if (own.Length == 0)
            throw new Refusal("line_up_empty");
        var guest = turn.Tables.Row<Guest>("teamBoss_monster", level).MonsterID;
        var row = turn.Tables.Row<FoeRow>("MonsterAttrData", guest);
        var part = Math.Floor((row.Hp + row.LvHp * level) * ShareOfHealth);
        team.Visit = new TeamVisit { Entered = turn.Now, Part = part, Most = part * (team.Mates.Count + 1),
            Left = part * (team.Mates.Count + 1), Team = own };
        Belief.Begin(turn, "visit", own);
        foreach (var mate in team.Mates.Keys)
            team.Visit.Others[mate] = 0;
        if (team.Mates.Count > 1 && turn.Server.Whims.Next(100) < CalledAway)
            Mates.Plan(turn, turn.Server.Whims.Next(40, 120),
                static (later, now) => CallAway(later, now, now.Mates.GetAt(now.Mates.Count - 1).Key));

        turn.Tell(Say.VisitBegins, new Body
        {
            ["bossid"] = guest, ["bosslv"] = level, ["bossmaxhp"] = team.Visit.Most, ["bosscurhp"] = team.Visit.Left,
            ["data"] = team.Mates.Keys.Select(mate => Member(turn, mate)).Prepend(new Body
            {
                ["playerid"] = turn.Player, ["name"] = turn.Of<Role>().PlayerName, ["hero"] = Heroes.Describe(turn, own),
            }).ToArray(),
        });
        Mates.Plan(turn, Tick, GoOn);
    }

    private static int Used(Turn turn) => turn.Of<Team>() is var team && team.VisitDay == turn.Today ? team.Visits : 0;

    private static Body Member(Turn turn, long who)
    {
        var (person, heroes) = (Person.Of(turn.Tables, who), new Body());
        foreach (var (place, hero) in TeamWords.HeroesOf(person).Index())
            heroes[$"{place + 1}"] = Fighters.Describe(turn, person, hero);
        return new Body { ["playerid"] = who, ["name"] = turn.Tables.Text(person.Name, turn.Server.Language), ["hero"] = heroes };
    }

    /// <summary>Each second the neighbours do something, as long as the visit lasts.</summary>
    private static void GoOn(Turn turn, Team team)
    {
        if (team.Visit is not { IsOver: false } visit)
            return;
        var now = turn.Server.Time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;
        if (visit.Began > 0 && now >= visit.Began + FirstBlows)
        {
            var since = visit.Heard == 0 ? Tick : Math.Clamp(now - visit.Heard, 0, FirstBlows);
            visit.Heard = now;
            foreach (var mate in visit.Others.Keys.Except(visit.Gone).ToArray())
            {
                var damage = Math.Min(visit.Left,
                    visit.Part / SecondsOfPart * since * (1 + Luck * (Rankings.Trait(mate, turn.Today % Level) - 0.5)));
                visit.Others[mate] += damage;
                visit.Left -= damage;
            }
        }

        Settle(turn, visit);
        Mates.Plan(turn, Tick, GoOn);
    }

    /// <summary>
    /// Somebody has to leave in the middle of it. What they would still have done is off the guest's health: nobody has to make
    /// up for them.
    /// </summary>
    public static void CallAway(Turn turn, Team team, long who)
    {
        if (team.Visit is not { IsOver: false } visit || !visit.Others.TryGetValue(who, out var done))
            return;
        var rest = Math.Clamp(visit.Part - done, 0, visit.Left);
        (visit.Most, visit.Left) = (visit.Most - rest, visit.Left - rest);
        visit.Gone.Add(who);
        turn.Tell(Say.MemberLeftVisit, new Body { ["playerid"] = who });
        Chat.SayInTeam(turn, who, "bye");
        Mates.Leave(turn, team, who);
        Settle(turn, visit);
    }

    private static void Settle(Turn turn, TeamVisit visit)
    {
        turn.Tell(Say.VisitHealth, new Body { ["maxhp"] = visit.Most, ["curhp"] = Math.Max(0, visit.Left) });
        var isLate = visit.Began == 0 ? turn.Now > visit.Entered + LongestLoading
            : turn.Now >= visit.Began + LevelRow.Of(turn.Tables, Level).TimeLimit;
        if (visit.Left < 1)
            End(turn, visit, true);
        else if (isLate || visit is { Hero: 0, Began: > 0 } && visit.Others.Count == visit.Gone.Count)
            End(turn, visit, false);
    }

    /// <summary>It is over. Only those visits count for the day that have put the guest to bed.</summary>
    private static void End(Turn turn, TeamVisit visit, bool isWon)
    {
        (visit.IsOver, visit.IsWon) = (true, isWon);
        var (team, end) = (turn.Of<Team>(), new Body { ["win"] = isWon });
        foreach (var mate in team.Mates.Keys.ToArray())
            team.Mates[mate] = false;
        team.IsReady = false;
        if (isWon)
        {
            (team.Visits, team.VisitDay) = (Used(turn) + 1, turn.Today);
            turn.Of<Deeds>()[Deeds.Guests]++;
            FirstVictory.Count(turn, Mode.Guests);
            var prizes = turn.Tables.Row<Guest>("teamBoss_monster", turn.Ledger.Level).AwardKill;
            turn.Ledger.Give(prizes);

            // Diamonds come first, whether there are any or not.
            var diamonds = prizes.Where(static prize => prize[0] == Thing.Diamonds).Sum(static prize => prize[1]);
            end["killaward"] = prizes.Where(static prize => prize[0] != Thing.Diamonds).Prepend([Thing.Diamonds, diamonds])
                .Select(static prize => new Body { ["id"] = prize[0], ["at"] = prize[1] }).ToArray();
            end["damage_list"] = visit.Others.OrderByDescending(static mate => mate.Value)
                .Select(mate => DeedsOf(turn, mate.Key, mate.Value)).Prepend(new Body
            {
                ["playerid"] = turn.Player, ["name"] = turn.Of<Role>().PlayerName, ["damage"] = visit.Own.Values.Sum(),
                ["herolist"] = visit.Team.Select(hero =>
                    new Body { ["heroid"] = hero, ["damage"] = visit.Own.GetValueOrDefault(hero) }).ToArray(),
            }).ToArray();
        }

        turn.Tell(Say.VisitEnds, end);
        if (team.Mates.Count > 0)
            Chat.SayInTeam(turn, team.Mates.GetAt(turn.Server.Whims.Next(team.Mates.Count)).Key,
                isWon ? "team_won" : "team_lost");
    }

    /// <summary>What a neighbour did, hero by hero.</summary>
    private static Body DeedsOf(Turn turn, long who, double damage)
    {
        var person = Person.Of(turn.Tables, who);
        var heroes = TeamWords.HeroesOf(person)
            .Select(hero => (Hero: hero, Weight: 0.3 + Rankings.Trait(hero, (int)(who % Level)))).ToArray();
        var all = heroes.Sum(static hero => hero.Weight);
        return new Body
        {
            ["playerid"] = who, ["name"] = turn.Tables.Text(person.Name, turn.Server.Language), ["damage"] = (long)damage,
            ["herolist"] = heroes.Select(hero =>
                new Body { ["heroid"] = hero.Hero, ["damage"] = (long)(damage * hero.Weight / all) }).ToArray(),
        };
    }

    /// <param name="AwardKill">What a visit brings.</param>
    private sealed record Guest(int MonsterID, long[][] AwardKill);

    private sealed record Opening(int JoinAmountLimit);
}

/// <summary>One visit of a team.</summary>
internal sealed class TeamVisit
{
    /// <summary>When the team set off, and when the fight began, in seconds since 1970; 0: not yet.</summary>
    public long Entered { get; set; }

    public long Began { get; set; }

    /// <summary>The guest's health: all, what is left, and one member's part.</summary>
    public double Most { get; set; }

    public double Left { get; set; }

    public double Part { get; set; }

    /// <summary>Whom the player has brought, and what each of them did.</summary>
    public int[] Team { get; set; } = [];

    public Dictionary<int, long> Own { get; set; } = [];

    /// <summary>The hero who fights for the player now; 0 when none can any more.</summary>
    public int Hero { get; set; }

    /// <summary>What the neighbours did, and when that was last counted.</summary>
    public OrderedDictionary<long, double> Others { get; set; } = [];

    public double Heard { get; set; }

    /// <summary>Those of them who had to leave.</summary>
    public List<long> Gone { get; set; } = [];

    public bool IsOver { get; set; }

    public bool IsWon { get; set; }
}
