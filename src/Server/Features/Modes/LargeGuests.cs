namespace Harbour.Server;

/// <summary>
/// The three guests who are too large for one team. On their days everybody helps to put them to bed: the player twice a day, each time with
/// other heroes, and the neighbours as long as the player is there.
/// </summary>
internal sealed class LargeGuests : Feature
{
    /// <summary>So many go first; the others are on call.</summary>
    private const int Front = 3;

    private const int FirstGuest = 20100, LastGuest = 20300, Step = 100;
    private const int FightsOfDay = 2;
    private const int Asleep = -1, Away = 0, Awake = 1;
    private const int OfGuilds = 2;
    private const int MostRanks = 50;

    /// <summary>How much of a guest's health the neighbours take in a second, and after how long without news nobody is there any more.</summary>
    private const double HelpOfSecond = 0.0025, LongestSilence = 10;

    /// <summary>The share of health with which a guest falls asleep once the fight is over.</summary>
    private const double Drowsy = 0.01;

    /// <summary>Seconds in which a game loads the scene, beside the fight's own.</summary>
    private const int Loading = 60;

    /// <summary>How often a guest must have been put to bed for each grade to open.</summary>
    private static readonly int[] HomecomingsForGrade = [0, 1, 3, 10];

    public override void Answer(Answers on)
    {
        on.Message(Ask.LargeGuests, static call => call.Reply["map_list"] = Areas().Select(area => Describe(call, area)).ToArray());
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
                    ["playerId"] = who.Id, ["damage"] = who.Damage, ["level"] = who.Who?.LevelBeside(call.Ledger.Level) ?? call.Ledger.Level,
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
        Supplies.IsOpen(turn, area) && VisitOf(turn, area) is var visit && visit.Fights.Count < FightsOfDay && StateOf(turn, area, visit) == Awake);

    private static IEnumerable<int> Areas() => Enumerable.Range(0, (LastGuest - FirstGuest) / Step + 1).Select(static at => FirstGuest + at * Step);

    private static int Area(int asked) => Areas().Contains(asked) ? asked : throw new Refusal("not_found");

    private static int[][] Pairs(IEnumerable<long[]> things) => [.. things.Select(static thing => new[] { (int)thing[0], (int)thing[1] })];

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
            if (visit.Homecomings >= HomecomingsForGrade[grade - 1] && turn.Ledger.Level >= LevelRow.Of(turn.Tables, area + grade).PassLv)
                return area + grade;
        }

        return 0;
    }

    private static Body Describe(Turn turn, int area)
    {
        var visit = VisitOf(turn, area);
        return new Body
        {
            ["id"] = area, ["state"] = StateOf(turn, area, visit), ["left_times"] = FightsOfDay - visit.Fights.Count, ["max_times"] = FightsOfDay,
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
        var place = tables.Rows<GuestPlace>("WorldBossConfig").Values.First(row => row is { Ishero: 0, Isrefresh: 0 } && row.Sence == grade);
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
            (turn.Reply["max_hp"], turn.Reply["hp"], turn.Reply["others"]) = ((int)most, (int)Math.Ceiling(most * visit.Left), visit.Others);
            (turn.Reply["damage"], turn.Reply["today"], turn.Reply["rank"]) = (visit.Fights[^1].Damage, visit.Damage, PlaceOf(turn, area, visit));
            turn.Reply["item"] = Spoils.Describe(things);
            turn.Reply["hero"] = fight.Team.Select(id => (Id: id, Hero: turn.Of<Roster>().Heroes[id]))
                .Select(static hero => new Body { ["heroId"] = hero.Id, ["level"] = hero.Hero.Level, ["aep"] = hero.Hero.Experience }).ToArray();
        });
        var over = VisitOf(call, Area(grade / Step * Step));
        (over.Until, over.Heard) = (0, 0);
    }

    /// <summary>Everybody who has helped today, the best first.</summary>
    private static List<Helper> Ranks(Turn turn, int area) => Ranks(turn, area, VisitOf(turn, area));

    private static List<Helper> Ranks(Turn turn, int area, Visit visit)
    {
        var since = LevelRow.Of(turn.Tables, area + 1).PassLv;
        var people = turn.Tables.Rows<Person>("server_people").Where(row => row.Value.LevelBeside(turn.Ledger.Level) >= since)
            .Select(row => (row.Key, row.Value, Weight: Math.Pow(Rankings.Trait(row.Key, area + visit.Day % Step), 3) * row.Value.LevelBeside(turn.Ledger.Level))).ToArray();
        var all = people.Sum(static person => person.Weight);
        var helpers = people.Select(person => new Helper(person.Key, person.Value, (long)(visit.Others * person.Weight / all)));
        return [.. helpers.Append(new Helper(turn.Player, null, visit.Damage)).Where(static helper => helper.Damage > 0).OrderByDescending(static helper => helper.Damage)];
    }

    private static int PlaceOf(Turn turn, int area, Visit visit) => Ranks(turn, area, visit).FindIndex(static helper => helper.Who == null) + 1;

    /// <summary>What a day brings the player: for their place and their guild's, for the last touch, and by luck. Nothing for who didn't help.</summary>
    private static long[][] WorthOf(Turn turn, int area, Visit visit)
    {
        if (visit.Damage == 0)
            return [];
        var (tables, lucky, guild) = (turn.Tables, turn.Tables.Row<Luck>("WorldBossRewardPreviewData", area), Guilds.Of(turn, turn.Player).Id);
        var guilds = GuildRanks(turn, area, visit);
        return
        [
            .. PrizeOf(tables, area, PlaceOf(turn, area, visit)),
            .. RowOf(tables, area, Array.FindIndex(guilds, other => other.Id == guild) + 1) is { } place ? LootOf(tables, place.SocietyReward) : [],
            .. visit.IsOwnTouch ? LootOf(tables, lucky.AwardDefeat) : [],
            .. LuckyOne(turn, area, visit) is { Who: null } ? LootOf(tables, lucky.FavoritPeople) : [],
            .. LuckyOne(turn, area, visit, ofHits: true) is { Who: null } ? LootOf(tables, lucky.LuckyStrike) : [],
            .. guild != 0 && LuckyGuild(guilds, area, visit).Id == guild ? LootOf(tables, lucky.FavoritSociety) : [],
        ];
    }

    /// <summary>The row of a place; none for who didn't help.</summary>
    private static Prize? RowOf(Tables tables, int area, int place) =>
        place == 0 ? null : tables.Rows<Prize>("WorldBossRewardData").Values.FirstOrDefault(row => row.Level == area && row.Number >= place);

    private static long[][] PrizeOf(Tables tables, int area, int place) => LootOf(tables, RowOf(tables, area, place)?.Reward ?? 0);

    private static long[][] LootOf(Tables tables, int loot) => tables.Rows<Loot>("LootData").GetValueOrDefault(loot)?.Show ?? [];

    /// <summary>One of those who have helped, whoever it is: the same all day.</summary>
    private static Helper? LuckyOne(Turn turn, int area, Visit visit, bool ofHits = false)
    {
        var helpers = Ranks(turn, area, visit).OrderBy(static helper => helper.Id).ToArray();
        return helpers.Length == 0 ? null : helpers[(int)(Rankings.Trait(area + (ofHits ? 1 : 0), visit.Day) * helpers.Length)];
    }

    private static (long Id, string Name, string Icon, long Damage) LuckyGuild((long Id, string Name, string Icon, long Damage)[] guilds, int area, Visit visit) =>
        guilds[(int)(Rankings.Trait(area, visit.Day + 1) * guilds.Length)];

    private static string NameOf(Turn turn, Helper helper) =>
        helper.Who is null ? turn.Of<Role>().PlayerName : turn.Tables.Text(helper.Who.Name, turn.Server.Language);

    private static (long Id, string Name, string Icon, long Damage)[] GuildRanks(Turn turn, int area, Visit visit) =>
    [
        .. Ranks(turn, area, visit).GroupBy(helper => Guilds.Of(turn, helper.Id)).Where(static guild => guild.Key.Id != 0)
            .Select(static guild => (guild.Key.Id, guild.Key.Title, guild.Key.Icon, Damage: guild.Sum(static helper => helper.Damage)))
            .OrderByDescending(static guild => guild.Damage),
    ];

    private static void LiveRanks(Call call, int area, int kind)
    {
        call.Reply["label"] = kind;
        if (kind == OfGuilds)
        {
            var (guilds, own) = (GuildRanks(call, area, VisitOf(call, area)), Guilds.Of(call, call.Player).Id);
            var place = Array.FindIndex(guilds, guild => guild.Id == own);
            call.Reply["mine"] = new Body { ["damage"] = place < 0 ? 0 : guilds[place].Damage, ["rank"] = place + 1 };
            call.Reply["data"] = guilds
                .Select(static (guild, at) => new Body { ["guild_id"] = guild.Id, ["name"] = guild.Name, ["icon"] = guild.Icon, ["damage"] = guild.Damage, ["rank"] = at + 1 }).ToArray();
            return;
        }

        var ranks = Ranks(call, area);
        var visit = VisitOf(call, area);
        call.Reply["mine"] = new Body { ["damage"] = visit.Damage, ["rank"] = PlaceOf(call, area, visit) };
        call.Reply["data"] = ranks.Take(MostRanks).Select((who, at) => new Body
        {
            ["name"] = NameOf(call, who), ["hero_id"] = who.Who?.Hero ?? call.Of<Role>().Hero, ["skin_id"] = 0, ["damage"] = who.Damage, ["rank"] = at + 1,
        }).ToArray();
    }

    /// <summary>Who did most, and who was lucky.</summary>
    private static void Honours(Call call, int area)
    {
        var (lucky, visit) = (call.Tables.Row<Luck>("WorldBossRewardPreviewData", area), VisitOf(call, area));
        if (Ranks(call, area).FirstOrDefault() is { } first)
            call.Reply["first_person"] = Honour(NameOf(call, first), first.Damage, PrizeOf(call.Tables, area, 1));
        if (LuckyOne(call, area, visit) is { } favourite)
            call.Reply["favorit_person"] = Honour(NameOf(call, favourite), favourite.Damage, LootOf(call.Tables, lucky.FavoritPeople));
        if (GuildRanks(call, area, visit) is not { Length: > 0 } guilds)
            return;
        call.Reply["first_guild"] = Honour(guilds[0].Name, guilds[0].Damage, LootOf(call.Tables, RowOf(call.Tables, area, 1)!.SocietyReward));
        var chosen = LuckyGuild(guilds, area, visit);
        call.Reply["favorit_guild"] = Honour(chosen.Name, chosen.Damage, LootOf(call.Tables, lucky.FavoritSociety));
    }

    private static Body Honour(string name, long damage, long[][] things) => new()
    {
        ["name"] = name, ["damage"] = damage, ["item_list"] = things.Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray(),
    };

    private static void DescribeHelper(Call call, int area, long id)
    {
        var ranks = Ranks(call, area);
        var place = ranks.FindIndex(helper => helper.Id == id);
        if (place < 0)
            throw new Refusal("not_found");
        var helper = ranks[place];
        (call.Reply["id"], call.Reply["nm"], call.Reply["rk"], call.Reply["dm"]) = (id, NameOf(call, helper), place + 1, helper.Damage);
        (call.Reply["un"], call.Reply["ond"], call.Reply["twd"]) = (Guilds.Of(call, id).Title, 0, 0);
        if (helper.Who is null)
        {
            foreach (var (fight, (damage, heroes)) in VisitOf(call, area).Fights.Zip([("ond", "one"), ("twd", "two")]))
                (call.Reply[damage], call.Reply[heroes]) = (fight.Damage, Team(fight.Team, hero => call.Of<Roster>().Heroes[hero] is var own ? (own.Level, own.Star, own.Grade) : default));
            return;
        }

        var raised = Fighters.RaisedBy(call, helper.Who);
        var heroesOf = helper.Who.Heroes ?? [];
        var first = (long)(helper.Damage * (0.5 + 0.2 * Rankings.Trait(id, area)));
        (call.Reply["ond"], call.Reply["twd"]) = (first, helper.Damage - first);
        call.Reply["one"] = Team(heroesOf.Take(Front), _ => (raised.HeroLv, raised.HeroStar, raised.HeroGrade));
        call.Reply["two"] = Team(heroesOf.Skip(Front), _ => (raised.HeroLv, raised.HeroStar, raised.HeroGrade));
    }

    private static Body Team(IEnumerable<int> heroes, Func<int, (int Level, int Star, int Grade)> raised)
    {
        var team = new Body();
        foreach (var (place, hero) in heroes.Index())
        {
            var (level, star, grade) = raised(hero);
            team[$"{place + 1}"] = new Body { ["id"] = hero, ["lv"] = level, ["st"] = star, ["gd"] = grade };
        }

        return team;
    }

    /// <param name="Who">Nobody for the player.</param>
    private sealed record Helper(long Id, Person? Who, long Damage);

    /// <summary>Where somebody stands when the fight begins: a hero, the guest, or who comes later.</summary>
    private sealed record GuestPlace(int Sence, long MonsterID, int Level, int Ishero, int Isrefresh);

    /// <param name="Level">The guest.</param>
    /// <param name="Number">The last place that earns it.</param>
    private sealed record Prize(int Level, int Number, int Reward, int SocietyReward);

    private sealed record Luck(int FavoritPeople, int FavoritSociety, int AwardDefeat, int LuckyStrike);

    private sealed record Loot(long[][]? Show);

    private sealed record Preview(long[][] Reward);
}

/// <summary>The large guests whom a player has met.</summary>
internal sealed class GuestBook : ISaved
{
    public static string Name => "guests";

    /// <summary>By the guest's map.</summary>
    public Dictionary<int, Visit> Visits { get; set; } = [];
}

/// <summary>A guest's day.</summary>
internal sealed class Visit
{
    public int Day { get; set; }

    /// <summary>The share of its health that is left; at 0 it sleeps.</summary>
    public double Left { get; set; } = 1;

    public List<GuestFight> Fights { get; set; } = [];

    /// <summary>What the neighbours did.</summary>
    public long Others { get; set; }

    /// <summary>The grade of the last fight, and until when it can last; 0 while nobody fights.</summary>
    public int Grade { get; set; }

    public long Until { get; set; }

    /// <summary>When the fight was last heard of, in seconds since 1970.</summary>
    public double Heard { get; set; }

    /// <summary>It was the player's blow after which the guest fell asleep.</summary>
    public bool IsOwnTouch { get; set; }

    /// <summary>The player has got what their place is worth, or still gets it for an earlier day.</summary>
    public bool IsPaid { get; set; }

    public long[][] Owed { get; set; } = [];

    /// <summary>How often the guest has been put to bed in all.</summary>
    public int Homecomings { get; set; }

    /// <summary>Most that the player did in one day.</summary>
    public long Best { get; set; }

    [System.Text.Json.Serialization.JsonIgnore]
    public long Damage => Fights.Sum(static fight => fight.Damage);
}

/// <summary>Who went to a guest, and what they did there.</summary>
internal sealed class GuestFight
{
    public int[] Team { get; set; } = [];

    public long Damage { get; set; }
}
