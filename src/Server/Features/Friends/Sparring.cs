/*
 * Shows a friend's line-up with the log of past duels, opens a duel by sending both teams, and
 * closes it with the result that the call reports. Begin leaves the neighbour's id in the player's
 * Bonds, and End takes a result only for that id and then clears it, so each result needs a Begin
 * before it. Members of the player's guild can be fought as well, but counts, log and closeness
 * are kept only in a friend's Bond.
 */
namespace Harbour.Server;

/// <summary>
/// Friendly fights against the heroes who stand for a friend, or somebody of the same guild. Nothing is at stake but that friends
/// get to know each other.
/// </summary>
internal sealed class Sparring : Feature
{
    /// <summary>
    /// Seats are 1 to 5 and 7; the 6 between them is the key of the formation, never a hero's seat.
    /// </summary>
    private const int InSight = 5, Surprise = 7;

    /// <summary>Where a line-up says how it stands, and how often there are three in front.</summary>
    private const int FormationKey = 6, ThreeAndTwo = 2, ThreeInFront = 1;

    private const int Won = 1, LongestLog = 20, LossesForButton = 3;

    public override void Answer(Answers on)
    {
        on.Message(Ask.FriendDuels, static call =>
        {
            var who = call.Asked.Long("destId");
            var friend = FriendOf(call, who);
            (call.Reply["destId"], call.Reply["battle"]) =
                (who, new Body { ["hl"] = LineUpOf(call, Person.Of(call.Tables, who)) });
            call.Reply["record"] = friend.Duels.Select(static duel =>
                new Body { ["record"] = duel.Record, ["time"] = duel.At, ["win"] = duel.IsWon ? 1 : 0 }).ToArray();
        });
        on.Message(Ask.BeginDuel, Begin);
        on.Message(Ask.EndDuel, End);
    }

    private static Bond FriendOf(Turn turn, long who) =>
        turn.Of<Bonds>().Friends.GetValueOrDefault(who) ?? throw new Refusal("not_found");

    private static void Begin(Call call)
    {
        var who = call.Asked.Long("arg1");
        // A shared guild is enough. Without one, FriendOf is called only for its refusal.
        if (Guilds.Mine(call)?.House.Members.ContainsKey(who) != true)
            _ = FriendOf(call, who);
        var seats = call.Asked.Pairs("arg2").ToDictionary(static seat => seat.Key, static seat => (int)seat.Value);
        var front = seats.GetValueOrDefault(FormationKey);
        // A value of 0 is an empty seat: from 1:12, 2:0, 6:1, 7:30 come a team in seats 1 and 7,
        // and a front of 1.
        var team = seats.Where(static seat => seat is { Key: >= 1 and <= Surprise and not FormationKey, Value: not 0 }).ToArray();
        if (team.Length == 0)
            throw new Refusal("line_up_empty");
        if (team.DistinctBy(static seat => seat.Value).Count() != team.Length
            || !team.All(seat => call.Of<Roster>().Heroes.ContainsKey(seat.Value)))
            throw new Refusal("line_up_wrong");

        var (person, own) = (Person.Of(call.Tables, who), new Body());
        // Zip pairs by position, so this relies on Describe keeping the order of the team.
        foreach (var ((_, hero), seat) in Heroes.Describe(call, team.Select(static seat => seat.Value)).Zip(team))
            own[$"{seat.Key}"] = hero;
        var theirs = new Body { ["formation_type"] = ThreeInFront };
        foreach (var (seat, hero, _, _) in Arena.TeamOf(call, person))
            theirs[$"{(seat <= InSight ? seat : Surprise)}"] = Fighters.Describe(call, person, hero);
        call.Of<Bonds>().Opponent = who;
        Belief.Begin(call, "duel", team.Select(static seat => seat.Value));
        (call.Reply["mh"], call.Reply["dh"], call.Reply["front"], call.Reply["destId"]) = (own, theirs, front, who);
        call.Reply["destFace"] = Arena.PortraitOf(person.Hero);
        (call.Reply["destName"], call.Reply["destLv"]) =
            (call.Tables.Text(person.Name, call.Server.Language), person.LevelBeside(call.Ledger.Level));
    }

    private static void End(Call call)
    {
        var (bonds, who, isWon) = (call.Of<Bonds>(), call.Asked.Long("destId"), call.Asked.Int("win") == Won);
        // Opponent is 0 while no duel is open, so an asked id of 0 would match it without the
        // second test.
        if (bonds.Opponent != who || who == 0)
            throw new Refusal("too_late");
        if (isWon)
            Belief.CheckVictory(call, "duel");
        bonds.Opponent = 0;
        // The occasion is named from the neighbour's side: the player's victory is their
        // "duel_lost".
        Letterbox.Answer(call, who, isWon ? "duel_lost" : "duel_won");
        call.Reply["destId"] = who;
        if (bonds.Friends.GetValueOrDefault(who) is not { } friend)
            return; // a member of the guild keeps no record of it
        // The day's counts start again at the first fight of a new day; Lost runs on across days.
        if (friend.FightDay != call.Today)
            (friend.FightDay, friend.Fights, friend.FromFights) = (call.Today, 0, 0);
        friend.Fights++;
        friend.Duels.Insert(0, new Duel(call.Now, isWon, Replays.Read(call.Asked.Text("cc"))));
        // The newest is at the front, so the 21st entry, at index 20, is the oldest.
        if (friend.Duels.Count > LongestLog)
            friend.Duels.RemoveAt(LongestLog);
        if (friend.FromFights < Friends.MostFromFights)
        {
            friend.FromFights++;
            Friends.BringCloser(call, who, friend, 1);
        }

        // Lost rises only on a victory, and the equality lets the post go out once, at the third.
        if (isWon && ++friend.Lost == LossesForButton)
            Post.Send(call, "duel_button", who);
        (call.Reply["daily"], call.Reply["fightcount"], call.Reply["relation"]) =
            (friend.FromFights, friend.Fights, friend.Closeness);
    }

    private static Body LineUpOf(Turn turn, Person who)
    {
        var raised = Fighters.RaisedBy(turn, who);
        var heroes = new Body { [$"{FormationKey}"] = ThreeAndTwo };
        foreach (var (place, hero) in (who.Heroes ?? []).Index())
        {
            // Places count from 0: 0 to 4 become keys 1 to 5, and place 5 becomes 7, as 6 is
            // taken.
            heroes[$"{(place < InSight ? place + 1 : Surprise)}"] = new Body
            {
                ["id"] = hero, ["lvl"] = raised.HeroLv, ["star"] = raised.HeroStar, ["gd"] = raised.HeroGrade,
                ["fc"] = (int)HeroStrength.Of(turn.Tables, hero, raised).Power,
            };
        }

        return heroes;
    }
}
