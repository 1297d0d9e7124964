/*
 * Handles the player's requests about their team, whose state lives in the saved Team. Creating,
 * joining, accepting an invitation and inviting without a team go through Begin, which replaces
 * the old state and tells the game. Later requests fetch the team through Own, or through Led
 * where only an idle team's captain may act; both throw a Refusal when that fails and note the
 * time in Heard. Enter reads that time to decide whether a team outlasts the player's absence.
 * What neighbours do in response is handed to Mates.
 */
namespace Harbour.Server;

/// <summary>
/// Teams for the team's guest. The player makes one or joins neighbours who look for somebody; what those do by themselves is in
/// <see cref="Mates"/>, the visit itself in <see cref="TeamVisits"/>.
/// </summary>
internal sealed class Teams : Feature
{
    /// <summary>
    /// TeamVisits checks the same number before a visit starts; teams for the courts are checked
    /// against Courts.TeamFunction instead.
    /// </summary>
    public const int Function = 91;

    private const int Yes = 1;
    /// <summary>
    /// A line-up has six places, and at least one of the first three must hold a hero.
    /// </summary>
    private const int Places = 6, InFront = 3;
    private const int Candidates = 20;
    private const int LongestPassword = 12;

    /// <summary>After so many seconds without the player the others have gone home.</summary>
    private const int Patience = 600;

    /// <summary>
    /// The first hour, in the server's local time, at which an invitation can be planned: 16:59 is
    /// too early, 17:00 is not.
    /// </summary>
    private const int Evening = 17;

    public override void Answer(Answers on)
    {
        on.Message(Ask.OpenTeams, static call =>
            call.Reply["teamlist"] = Mates.OpenTeams(call).Select(people => TeamWords.Describe(call, people)).ToArray());
        on.Message(Ask.CreateTeam, static call =>
        {
            // Begin has to come before Set, because it clears the password and the power that Set
            // then takes from the request.
            Begin(call, call.Player, []);
            Set(call, call.Of<Team>());
            Mates.Expect(call);
        });
        on.Message(Ask.JoinTeam, Join);
        on.Message(Ask.LeaveTeam, static call =>
        {
            // Own and not Led, so members can leave too, even in the middle of a visit: End drops
            // the visit, and its ticking stops when it finds none.
            Own(call).End();
            call.Reply["playerid"] = call.Player;
        });
        on.Message(Ask.SendAway, static call => Mates.Leave(call, Led(call), Mate(call)));
        on.Message(Ask.AppointCaptain, static call =>
        {
            // Led runs before Mate, so a missing team or a wrong captain is reported before an
            // unknown neighbour. Afterwards the player's own calls to Led are refused.
            Led(call).Captain = Mate(call);
            Mates.TellCaptain(call);
        });
        on.Message(Ask.SetTeam, static call => Set(call, Led(call)));
        on.Message(Ask.Team, static call =>
        {
            // Without a team the reply just lacks teamdata; asking is no error and doesn't renew
            // Heard, as Own would.
            if (call.Of<Team>().IsThere)
                call.Reply["teamdata"] = TeamWords.Describe(call);
        });
        on.Message(Ask.TeamLineUp, LineUp);
        on.Message(Ask.ReadyForTeam, GetReady);
        on.Message(Ask.TeamCandidates, static call =>
        {
            call.Reply["online_list"] = Mates.Free(call).Take(Candidates).Select(who => TeamWords.Neighbour(call, who, false))
                .ToArray();
        });
        on.Message(Ask.InviteToTeam, Invite);
        on.Message(Ask.AnswerInvitation, AnswerInvitation);
        // InvitedDay stays as it is, so After plans no second invitation for that day.
        on.Message(Ask.DeclineInvitations, static call => call.Of<Team>().Inviter = 0);
    }

    /// <summary>
    /// A team is found by its captain's number, which stands first among its people. The captain
    /// thus becomes one of the player's Mates as well as Captain.
    /// </summary>
    private static void Join(Call call)
    {
        var captain = call.Asked.Long("teamid");
        var people = Mates.OpenTeams(call).Find(people => people[0] == captain) ?? throw new Refusal("team_missing");
        if (Mates.IsClosed(captain) && call.Asked.Text("passwd").Trim() != Mates.PasswordOf(call, captain))
        {
            // Has to precede the throw, which ends the request: the captain's answer carries the
            // right password, so the player can try again with it.
            Letterbox.Answer(call, captain, "team_word", Mates.PasswordOf(call, captain));
            throw new Refusal("team_password");
        }

        Begin(call, captain, people);
        Mates.GetReadyAll(call);
    }

    private static void GetReady(Call call)
    {
        var team = Own(call);
        if (team.LineUp.Length == 0)
            throw new Refusal("line_up_empty");
        // Any value but 1 takes the readiness back.
        team.IsReady = call.Asked.Int("prepare") == Yes;
        call.Tell(Say.MemberReady, new Body { ["playerid"] = call.Player, ["prepare"] = team.IsReady ? 1 : 0 });
        Mates.SetOff(call);
    }

    private static void Invite(Call call)
    {
        if (!call.Of<Team>().IsThere)
            Begin(call, call.Player, [], isForCourts: true); // who asks somebody along for a match has a team with that
        var (team, who) = (Own(call), call.Asked.Long("destid"));
        // The player counts too: a team for the courts is full with two mates, one for the guest
        // with four.
        if (team.IsFull)
            throw new Refusal("team_full");
        if (!Mates.Free(call).Contains(who))
            throw new Refusal("not_found");
        Mates.Consider(call, who);
    }

    private static void AnswerInvitation(Call call)
    {
        var (team, captain) = (call.Of<Team>(), call.Asked.Long("teamid"));
        // 0 means that nobody has asked, so a teamid of 0 must not pass as a match.
        if (team.Inviter == 0 || team.Inviter != captain)
            throw new Refusal("team_missing");
        // Cleared before the answer is read, so a yes or a no uses the invitation up.
        team.Inviter = 0;
        if (call.Asked.Int("agree") != Yes)
            return;
        Begin(call, captain, Mates.Around(call, captain));
        Mates.GetReadyAll(call);
    }

    public override void Enter(Turn turn)
    {
        var team = turn.Of<Team>();
        if (!team.IsThere)
            return;
        // A visit doesn't survive entering anew; the team itself may, if the player was away for
        // 600 seconds or less.
        team.Visit = null;
        if (turn.Now - team.Heard > Patience)
        {
            team.End();
            return;
        }

        turn.Tell(Say.TeamBegins, new Body { ["teamdata"] = TeamWords.Describe(turn) });

        // What the others had in mind may be lost with the connection, so they begin anew.
        team.Number++;
        Mates.GetReadyAll(turn);
        if (team.Captain == turn.Player)
            Mates.Expect(turn);
    }

    /// <summary>Once an evening somebody asks the player to come along.</summary>
    public override void After(Call call, int request)
    {
        if (request != Ask.SceneLoaded || call.Of<Role>().Map != Scenes.City || !Functions.IsOpen(call, Function)
            || call.Server.Time.GetLocalNow().Hour < Evening)
            return;
        var team = call.Of<Team>();
        if (team.InvitedDay == call.Today || team.IsThere || TeamVisits.Left(call) == 0)
            return;
        // Marked when the invitation is planned, not when it arrives, so loading the town again
        // meanwhile doesn't plan another. Days without visits left return earlier and stay
        // unmarked.
        team.InvitedDay = call.Today;
        call.Server.Later(call.Player, call.Server.Whims.Next(60, 240), Mates.Invite);
    }

    private static void Begin(Call call, long captain, IEnumerable<long> people, bool isForCourts = false)
    {
        if (!Functions.IsOpen(call, isForCourts ? Courts.TeamFunction : Function))
            throw new Refusal("not_open");
        var team = call.Of<Team>();
        // Only a team for the guest stands in the way; one gathered for the courts is replaced
        // without asking.
        if (team is { IsThere: true, IsForCourts: false })
            throw new Refusal("team_busy_yourself");
        team.Begin(captain, people, isForCourts);
        team.Heard = call.Now;

        // Whoever never chose brings their strongest.
        var roster = call.Of<Roster>().Heroes;
        // One hero still in the roster is enough to keep the old line-up. This must be settled
        // before the game is told, since the description takes the player's power and heroes from
        // it.
        if (!team.LineUp.Any(roster.ContainsKey))
            team.LineUp = [.. roster.Keys.OrderByDescending(hero => HeroStrength.Of(call, hero).Power).Take(InFront)];
        call.Tell(Say.TeamBegins, new Body { ["teamdata"] = TeamWords.Describe(call) });
    }

    private static Team Own(Turn turn)
    {
        var team = turn.Of<Team>();
        if (!team.IsThere)
            throw new Refusal("team_missing");
        team.Heard = turn.Now;
        return team;
    }

    /// <summary>The team, if the player leads it and it is at home.</summary>
    private static Team Led(Turn turn)
    {
        var team = Own(turn);
        if (team.Captain != turn.Player)
            throw new Refusal("team_only_captain");
        return team.Visit is null ? team : throw new Refusal("in_fight");
    }

    /// <summary>
    /// Takes destid only if it is one of the team's neighbours; the player's own number isn't among
    /// them.
    /// </summary>
    private static long Mate(Call call) =>
        call.Asked.Long("destid") is var who && call.Of<Team>().Mates.ContainsKey(who) ? who : throw new Refusal("not_found");

    private static void Set(Call call, Team team)
    {
        // Only the exact text "True" switches a condition on. Otherwise the password becomes empty
        // and the power 0, which TeamWords describes as not needed.
        var password = call.Asked.Text("ispasswd") == bool.TrueString ? call.Asked.Text("passwd") : "";
        if (password.Length > LongestPassword)
            throw new Refusal("wrong_choice");
        (team.Password, team.Power) = (password,
            call.Asked.Text("isafc") == bool.TrueString ? Math.Max(0, call.Asked.Int("afc")) : 0);
    }

    private static void LineUp(Call call)
    {
        var (team, heroes) = (Own(call), new int[Places]);
        foreach (var (place, hero) in call.Asked.Pairs("hero"))
        {
            // Hero 0 leaves a place empty and may occur repeatedly, but a real hero must be owned
            // and stand only once: hero 7 at place 1 and again at 4 is refused. Places not
            // mentioned stay 0.
            if (place is < 1 or > Places || hero != 0
                && (!call.Of<Roster>().Heroes.ContainsKey((int)hero) || heroes.Contains((int)hero)))
                throw new Refusal("line_up_wrong");
            heroes[place - 1] = (int)hero;
        }

        if (heroes.Take(InFront).All(static hero => hero == 0))
            throw new Refusal("line_up_empty");
        // A member who is ready must take that back first, while the captain may still change
        // heroes. During a visit nobody may, as its heroes were fixed when it set off.
        if (team.IsReady && team.Captain != call.Player || team.Visit is not null)
            throw new Refusal("not_possible");
        team.LineUp = heroes;
        call.Tell(Say.MemberLineUp, new Body { ["playerid"] = call.Player, ["hero"] = TeamWords.LineUp(call) });
    }
}
