namespace Harbour.Server;

/// <summary>
/// The team of a player: neighbours who visit the team's guest with them. Also what is left of the day's visits.
/// </summary>
internal sealed class Team : ISaved
{
    /// <summary>Most who fit into one, the player included.</summary>
    public const int Most = 5;

    /// <summary>As many fight on a side of the Sand Courts.</summary>
    private const int MostOnCourt = 3;

    public static string Name => "team";

    /// <summary>Counts the player's teams: what was planned in an earlier one doesn't happen in this one.</summary>
    public int Number { get; set; }

    /// <summary>Who leads it: the player or a neighbour. 0: the player has no team.</summary>
    public long Captain { get; set; }

    /// <summary>The neighbours in it, in the order in which they came, and who of them is ready.</summary>
    public OrderedDictionary<long, bool> Mates { get; set; } = [];

    /// <summary>The player gathers it for a match on the Sand Courts, not for the guest.</summary>
    public bool IsForCourts { get; set; }

    /// <summary>Whoever was asked and couldn't come.</summary>
    public List<long> Busy { get; set; } = [];

    /// <summary>The player is ready.</summary>
    public bool IsReady { get; set; }

    /// <summary>Whom the player brings, place by place; it stays from one team to the next.</summary>
    public int[] LineUp { get; set; } = [];

    // Who may join by themselves.
    public string Password { get; set; } = "";

    public int Power { get; set; }

    /// <summary>When somebody last did something here, in seconds since 1970.</summary>
    public long Heard { get; set; }

    /// <summary>The neighbour who asks the player to come, or 0, and on which day somebody last did.</summary>
    public long Inviter { get; set; }

    public int InvitedDay { get; set; }

    /// <summary>How often the guest was put to bed on a day.</summary>
    public int VisitDay { get; set; }

    public int Visits { get; set; }

    /// <summary>Where the team is now, if it has set off.</summary>
    public TeamVisit? Visit { get; set; }

    [System.Text.Json.Serialization.JsonIgnore]
    public bool IsThere => Captain != 0;

    [System.Text.Json.Serialization.JsonIgnore]
    public bool IsFull => Mates.Count + 1 >= (IsForCourts ? MostOnCourt : Most);

    public void Begin(long captain, IEnumerable<long> mates, bool isForCourts = false)
    {
        (Number, Captain, IsReady, Inviter, Password, Power, IsForCourts) = (Number + 1, captain, false, 0, "", 0, isForCourts);
        Busy.Clear();
        Mates.Clear();
        foreach (var mate in mates)
            Mates.Add(mate, false);
    }

    public void End()
    {
        (Captain, IsReady, Visit) = (0, false, null);
        Mates.Clear();
    }
}

/// <summary>How the game is told of teams and of those in them.</summary>
internal static class TeamWords
{
    /// <summary>The activity for which teams come together.</summary>
    private const int Activity = 3;

    private const int HeroesOfOne = 3;

    /// <summary>The player's own team.</summary>
    public static Body Describe(Turn turn)
    {
        var team = turn.Of<Team>();
        return new Body
        {
            ["teambase"] = Base(team.Captain, team.Mates.Count + 1, team.Password.Length > 0, team.Power),
            ["memberlist"] = new[] { Player(turn) }.Concat(team.Mates.Select(mate => Neighbour(turn, mate.Key, mate.Value)))
                .ToArray(),
        };
    }

    /// <summary>A team of neighbours.</summary>
    public static Body Describe(Turn turn, long[] people) => new()
    {
        ["teambase"] = Base(people[0], people.Length, Mates.IsClosed(people[0])),
        ["memberlist"] = people.Select(who => Neighbour(turn, who, false)).ToArray(),
    };

    /// <summary>A team goes by its captain's number.</summary>
    public static Body Base(long captain, int members, bool isClosed = false, int power = 0) => new()
    {
        ["teamid"] = captain, ["captainid"] = captain, ["membernum"] = members,
        ["teamset"] = new Body { ["activity_id"] = Activity, ["is_need_passwd"] = isClosed, ["is_need_afc"] = power > 0,
            ["need_afc"] = power },
    };

    public static Body Neighbour(Turn turn, long who, bool isReady)
    {
        var person = Person.Of(turn.Tables, who);
        var raised = Fighters.RaisedBy(turn, person);
        var heroes = new Body();
        foreach (var (place, hero) in HeroesOf(person).Index())
            heroes[$"{place + 1}"] = Hero(hero, HeroRow.Of(turn.Tables, hero).SkinId?.FirstOrDefault() ?? 0, raised.HeroGrade,
                raised.HeroLv, raised.HeroStar);
        var guild = Guilds.Of(turn, who);
        return new Body
        {
            ["playerid"] = who, ["account"] = who, ["name"] = turn.Tables.Text(person.Name, turn.Server.Language),
            ["level"] = person.LevelBeside(turn.Ledger.Level),
            ["afc"] = (int)PlayerCards.PowerOf(turn, person), ["heroid"] = person.Hero,
            ["heroskin"] = HeroRow.Of(turn.Tables, person.Hero).SkinId?.FirstOrDefault() ?? 0,
            ["online"] = 1, ["unionid"] = guild.Id, ["unionname"] = guild.Title,
            ["prepare"] = isReady ? 1 : 0, ["square"] = heroes,
        };
    }

    /// <summary>Who fights for a neighbour in a team.</summary>
    public static IEnumerable<int> HeroesOf(Person who) => (who.Heroes ?? []).Take(HeroesOfOne);

    /// <summary>The heroes whom the player brings, by their places.</summary>
    public static Body LineUp(Turn turn)
    {
        var heroes = new Body();
        foreach (var (place, id) in turn.Of<Team>().LineUp.Index())
        {
            if (turn.Of<Roster>().Heroes.GetValueOrDefault(id) is { } hero)
                heroes[$"{place + 1}"] = Hero(id, hero.Outfit, hero.Grade, hero.Level, hero.Star);
        }

        return heroes;
    }

    private static Body Player(Turn turn)
    {
        var (role, roster, team) = (turn.Of<Role>(), turn.Of<Roster>(), turn.Of<Team>());
        return new Body
        {
            ["playerid"] = turn.Player, ["account"] = 0, ["name"] = role.PlayerName, ["level"] = turn.Ledger.Level,
            ["afc"] = (int)team.LineUp.Where(roster.Heroes.ContainsKey).Sum(hero => HeroStrength.Of(turn, hero).Power),
            ["heroid"] = role.Hero, ["heroskin"] = roster.Heroes.GetValueOrDefault(role.Hero)?.Outfit ?? 0,
            ["online"] = 1, ["prepare"] = team.IsReady ? 1 : 0, ["square"] = LineUp(turn),
        };
    }

    private static Body Hero(int id, int outfit, int grade, int level, int star) => new()
    {
        ["heroId"] = id, ["skinId"] = outfit, ["grade"] = grade, ["level"] = level, ["star"] = star,
    };
}
