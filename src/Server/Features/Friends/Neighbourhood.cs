namespace Harbour.Server;

/// <summary>
/// What neighbours do by themselves: say yes to a new friend, ask for friendship, send energy, greet, get tired. They plan it for
/// the day, and do it when its time has come; what came due while the player was away happens soon after they are back.
/// </summary>
internal static class Neighbourhood
{
    /// <summary>Whoever knows so many is asked less often: every few days.</summary>
    private const int ManyFriends = 15, DaysBetween = 3;

    /// <summary>The first ones say yes at once.</summary>
    private const int EagerAtFirst = 3;

    private const int Moment = 3, Minute = 60, Week = 7;

    /// <summary>Makes the day's plans, once a day.</summary>
    public static void BeginDay(Turn turn)
    {
        var (bonds, today, now) = (turn.Of<Bonds>(), turn.Today, turn.Now);
        if (bonds.Day == today)
            return;
        (bonds.Day, bonds.Fetched, bonds.Tired) = (today, 0, 0);
        bonds.Plans.RemoveAll(static plan => plan.What is not (Whim.Accepts or Whim.Thanks));
        var luck = turn.Server.Whims;
        foreach (var who in bonds.Friends.Keys.Where(who => luck.Next(100) < Voices.TemperOf(turn.Tables, who).Energy))
            bonds.Plans.Add(new Plan(now + luck.Next(Minute / 2, 15 * Minute), Whim.Gives, who));
        if (bonds.Friends.Count > 0)
        {
            Add(Minute, Whim.Greets, Somebody());
            Add(luck.Next(3 * Minute, 10 * Minute), Whim.IsTired, Somebody());
            var fighter = Somebody();
            if (luck.Next(100) < Voices.TemperOf(turn.Tables, fighter).Fights)
                Add(luck.Next(5 * Minute, 20 * Minute), Whim.WantsFight, fighter);
            if (turn.Server.Time.GetLocalNow().DayOfWeek == DayOfWeek.Sunday)
                Post.Send(turn, "sunday", bonds.Friends.MaxBy(static friend => friend.Value.Closeness).Key);
        }

        var known = bonds.Friends.Count + bonds.Askers.Count;
        if ((known < ManyFriends || today % DaysBetween == 0 && known < Friends.Limit(turn))
            && NextAsker(turn) is not 0 and var asker)
            Add(luck.Next(Minute, 3 * Minute), Whim.Asks, asker);
        Schedule(turn);

        long Somebody() => bonds.Friends.GetAt(luck.Next(bonds.Friends.Count)).Key;
        void Add(int after, Whim what, long who) => bonds.Plans.Add(new Plan(now + after, what, who));
    }

    /// <summary>Somebody whom the player has asked thinks about it.</summary>
    public static void Consider(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        var isEager = bonds.Accepted + bonds.Plans.Count(static plan => plan.What == Whim.Accepts) < EagerAtFirst;
        Plan(turn, isEager ? Moment : Math.Max(Moment, Voices.TemperOf(turn.Tables, who).Accepts * Minute), Whim.Accepts, who);
    }

    /// <summary>A friend gets energy. Whoever had none left says thanks, and once a week finds something in return.</summary>
    public static void TakeEnergy(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        if (bonds.Tired != who)
            return;
        bonds.Tired = 0;
        Letterbox.Answer(turn, who, "got");
        if (turn.Today - bonds.Thanked < Week)
            return;
        bonds.Thanked = turn.Today;
        Plan(turn, Minute, Whim.Thanks, who);
    }

    /// <summary>Wakes the neighbours when their plans are due.</summary>
    public static void Schedule(Turn turn)
    {
        foreach (var due in turn.Of<Bonds>().Plans.Select(static plan => plan.At).Distinct())
            turn.Server.Later(turn.Player, Math.Max(Moment, due - turn.Now), Attend);
    }

    private static void Plan(Turn turn, int after, Whim what, long who)
    {
        turn.Of<Bonds>().Plans.Add(new Plan(turn.Now + after, what, who));
        turn.Server.Later(turn.Player, after, Attend);
    }

    private static void Attend(Turn turn)
    {
        var bonds = turn.Of<Bonds>();
        var due = bonds.Plans.FindAll(plan => plan.At <= turn.Now);
        bonds.Plans.RemoveAll(due.Contains);
        foreach (var plan in due.Where(plan => Person.All(turn.Tables).ContainsKey(plan.Who)))
            Do(turn, bonds, plan);
    }

    private static void Do(Turn turn, Bonds bonds, Plan plan)
    {
        var (who, friend) = (plan.Who, bonds.Friends.GetValueOrDefault(plan.Who));
        switch (plan.What)
        {
            case Whim.Accepts when bonds.Asked.Contains(who) && bonds.Friends.Count < Friends.Limit(turn):
                bonds.Accepted++;
                Friends.Befriend(turn, who);
                break;
            case Whim.Asks when friend is null && !bonds.Asked.Contains(who) && !bonds.Askers.Contains(who)
                && !bonds.Blocked.Contains(who):
                bonds.Askers.Add(who);
                Friends.TellNew(turn, Friends.Asker, who);
                break;
            case Whim.Gives when friend is { HasGift: false }:
                friend.HasGift = true;
                turn.Tell(Say.FriendGave, new Body { ["destId"] = who, ["bqt"] = Friends.GiftsADay - bonds.Fetched });
                if (turn.Server.Whims.Next(3) == 0)
                    Letterbox.Write(turn, who, "energy");
                break;
            case Whim.Greets when friend != null:
                Letterbox.Write(turn, who, "first");
                break;
            case Whim.IsTired when friend != null && friend.GivenDay != turn.Today:
                bonds.Tired = who;
                Letterbox.Write(turn, who, "asks");
                break;
            case Whim.Thanks when friend != null:
                Post.Send(turn, "energy_back", who);
                break;
            case Whim.WantsFight when friend != null:
                Letterbox.Write(turn, who, "duel_ask");
                break;
        }
    }

    /// <summary>
    /// The neighbour nearest in level of those whom the player doesn't know, somebody who is awake if possible.
    /// </summary>
    private static long NextAsker(Turn turn)
    {
        var (bonds, hour) = (turn.Of<Bonds>(), turn.Server.Time.GetLocalNow().Hour);
        return Person.All(turn.Tables)
            .Where(row => !bonds.Friends.ContainsKey(row.Key) && !bonds.Asked.Contains(row.Key) && !bonds.Askers.Contains(row.Key)
                && !bonds.Blocked.Contains(row.Key))
            .OrderBy(row => row.Value.IsAbout(hour) ? 0 : 1).ThenBy(static row => Math.Abs(row.Value.Ahead))
            .Select(static row => row.Key).FirstOrDefault();
    }
}
