namespace Harbour.Server;

/// <summary>
/// What neighbours do about teams: they look for somebody, come when they are asked or when they feel like it, get ready, and
/// sometimes have to go. Whoever leads begins as soon as the player is ready.
/// </summary>
internal static class Mates
{
    /// <summary>Neighbours have so many teams, each for so many seconds; then it sets off without the player.</summary>
    private const int Rooms = 4, RoomSeconds = 600, MostInRoom = 4;

    private const int Never = 0, Moment = 2;

    private const int LeastPassword = 1000, MostPassword = 10000;

    /// <summary>In how many cases of a hundred somebody has to go before the team sets off.</summary>
    private const int HasToGo = 12;

    private const int BusyNotice = 11506, GoneNotice = 11507;

    /// <summary>
    /// The neighbours' teams that look for somebody, each with its captain first. They change slowly, and by themselves.
    /// </summary>
    public static List<long[]> OpenTeams(Turn turn)
    {
        var (own, able, teams) = (turn.Of<Team>().Mates, Able(turn), new List<long[]>());
        for (var room = 0; room < Rooms; room++)
        {
            var (age, round) = Age(turn, room);
            var people = able.Where(who => who % Rooms == room && !own.ContainsKey(who))
                .OrderBy(who => Rankings.Trait(who, round))
                .Take(1 + age * (MostInRoom - 1) / RoomSeconds).ToArray();
            if (people.Length > 0)
                teams.Add(people);
        }

        return teams;
    }

    /// <summary>One of the rooms is closed. Who knocks without its password gets it in a letter.</summary>
    public static bool IsClosed(long captain) => captain % Rooms == Rooms - 1;

    public static string PasswordOf(Turn turn, long captain) =>
        $"{LeastPassword + (int)(Rankings.Trait(captain, turn.Today) * (MostPassword - LeastPassword))}";

    /// <summary>Those who are about and in no team, friends first.</summary>
    public static IEnumerable<long> Free(Turn turn)
    {
        var (team, bonds) = (turn.Of<Team>(), turn.Of<Bonds>());
        return Able(turn).Where(who => !team.Mates.ContainsKey(who) && !team.Busy.Contains(who) && !bonds.Blocked.Contains(who))
            .OrderBy(who => bonds.Friends.ContainsKey(who) ? 0 : 1).ThenBy(who => Math.Abs(Person.Of(turn.Tables, who).Ahead));
    }

    /// <summary>Those who come along with a captain.</summary>
    public static long[] Around(Turn turn, long captain) =>
        [captain, .. Able(turn).Where(who => who != captain).OrderBy(who => Rankings.Trait(who, turn.Today % RoomSeconds))
            .Take(MostInRoom - 2)];

    /// <summary>Somebody who was asked thinks about it.</summary>
    public static void Consider(Turn turn, long who)
    {
        turn.Of<Team>().Busy.Add(who);
        Plan(turn, Voices.Pause(turn, who), (later, team) =>
        {
            if (later.Server.Whims.Next(100) < Voices.TemperOf(later.Tables, who).Joins && !team.IsFull && team.Visit is null)
            {
                Join(later, team, who);
                return;
            }

            Tell(later, BusyNotice, who);
            Letterbox.Write(later, who, team.IsForCourts ? "court_no" : "team_no");
        });
    }

    /// <summary>Somebody drops in, one after the other, as long as the player leads an open team.</summary>
    public static void Expect(Turn turn) => Plan(turn, turn.Server.Whims.Next(15, 40), static (later, team) =>
    {
        if (team.Captain == later.Player && team is { Visit: null, Password: "", IsFull: false })
        {
            var free = Free(later).Where(who => PlayerCards.PowerOf(later, Person.Of(later.Tables, who)) >= team.Power).ToArray();
            if (free.Length > 0)
                Join(later, team, free[later.Server.Whims.Next(free.Length)]);
        }

        Expect(later);
    });

    public static void GetReadyAll(Turn turn)
    {
        foreach (var (who, isReady) in turn.Of<Team>().Mates)
        {
            if (!isReady)
                GetReady(turn, who);
        }
    }

    /// <summary>Somebody leaves the team. When it was the captain, the player leads it from now on.</summary>
    public static void Leave(Turn turn, Team team, long who)
    {
        if (!team.Mates.Remove(who))
            return;
        turn.Tell(Say.MemberLeft, new Body { ["playerid"] = who });
        if (team.Captain != who)
            return;
        (team.Captain, team.IsReady) = (turn.Player, false);
        turn.Tell(Say.MemberReady, new Body { ["playerid"] = turn.Player, ["prepare"] = 0 });
        TellCaptain(turn);
        Expect(turn);
    }

    public static void TellCaptain(Turn turn)
    {
        var team = turn.Of<Team>();
        turn.Tell(Say.TeamChanged, new Body { ["teambase"] =
            TeamWords.Base(team.Captain, team.Mates.Count + 1, team.Password.Length > 0, team.Power) });
    }

    /// <summary>A captain of the neighbours begins a moment after everybody is ready.</summary>
    public static void SetOff(Turn turn)
    {
        if (IsWaitingForNobody(turn, turn.Of<Team>()))
            Plan(turn, Moment, static (later, team) =>
            {
                if (IsWaitingForNobody(later, team))
                    TeamVisits.SetOff(later);
            });
    }

    /// <summary>Somebody asks the player to come along.</summary>
    public static void Invite(Turn turn)
    {
        var team = turn.Of<Team>();
        if (team.IsThere || Free(turn).FirstOrDefault() is not (not 0 and var who))
            return;
        team.Inviter = who;
        var people = Around(turn, who);
        turn.Tell(Say.Invitation, new Body
        {
            ["teambase"] = TeamWords.Base(who, people.Length), ["name"] = NameOf(turn, who), ["time"] = turn.Now,
        });
        Letterbox.Write(turn, who, "team_asks");
    }

    /// <summary>Lets something happen later, if the team is the same then.</summary>
    public static void Plan(Turn turn, double after, Action<Turn, Team> operation)
    {
        var number = turn.Of<Team>().Number;
        turn.Server.Later(turn.Player, after, later =>
        {
            if (later.Of<Team>() is { IsThere: true } team && team.Number == number)
                operation(later, team);
        });
    }

    private static bool IsWaitingForNobody(Turn turn, Team team) =>
        team is { IsReady: true, Visit: null } && team.Captain != turn.Player && team.Mates.Values.All(static isReady => isReady);

    /// <summary>How long a team of neighbours has been looking for somebody, and which of its room's it is.</summary>
    private static (int Age, int Round) Age(Turn turn, int room)
    {
        var seconds = turn.Now + room * RoomSeconds / Rooms;
        return ((int)(seconds % RoomSeconds), (int)(seconds / RoomSeconds % 100000) * Rooms + room);
    }

    /// <summary>Those who are about and old enough.</summary>
    private static IEnumerable<long> Able(Turn turn)
    {
        var goal = Functions.IsOpen(turn, Teams.Function) ? Teams.Function : Courts.TeamFunction;
        var least = turn.Tables.Row<Opening>("unlockFunction", goal).ConditionParameter;
        return Voices.Awake(turn).Where(who => Person.Of(turn.Tables, who).LevelBeside(turn.Ledger.Level) >= least);
    }

    private static void Join(Turn turn, Team team, long who)
    {
        team.Mates.Add(who, false);
        turn.Tell(Say.MemberJoined, new Body { ["member"] = TeamWords.Neighbour(turn, who, false) });
        Chat.SayInTeam(turn, who, team.IsForCourts ? "court_join" : "team_join");
        GetReady(turn, who);
        if (turn.Server.Whims.Next(100) < HasToGo)
            Plan(turn, turn.Server.Whims.Next(40, 180), (later, now) =>
            {
                if (now.Visit is not null || later.Of<CourtRecord>().IsRunning || !now.Mates.ContainsKey(who))
                    return;
                Chat.SayInTeam(later, who, "bye");
                Tell(later, GoneNotice, who);
                Leave(later, now, who);
            });
    }

    private static void GetReady(Turn turn, long who) => Plan(turn, Moment + Voices.Pause(turn, who), (later, team) =>
    {
        if (team.Visit is not null || !team.Mates.TryGetValue(who, out var isReady) || isReady)
            return;
        team.Mates[who] = true;
        later.Tell(Say.MemberReady, new Body { ["playerid"] = who, ["prepare"] = 1 });
        if (later.Server.Whims.Next(2) == Never)
            Chat.SayInTeam(later, who, "team_ready");
        SetOff(later);
    });

    private static void Tell(Turn turn, int notice, long who) =>
        turn.Tell(Say.News, new Body { ["code"] = notice, ["name"] = NameOf(turn, who) });

    private static string NameOf(Turn turn, long who) => turn.Tables.Text(Person.Of(turn.Tables, who).Name, turn.Server.Language);

    private sealed record Opening(int ConditionParameter);
}
