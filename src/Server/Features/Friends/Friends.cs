/*
 * Handles what a player asks about friends, people who want to be friends, blocked people and
 * gifts of energy. Answer binds each request to a handler, which checks it, changes the lists in
 * the player's Bonds and fills the reply; a Refusal ends a request that can't be met. Befriend,
 * Forget and BringCloser hold the steps that must go together whenever a relation changes, so
 * lists, messages and letters stay in step. Apart from requests, Pass compares the old hour with
 * the new one and tells players which neighbours have come or gone.
 */
namespace Harbour.Server;

/// <summary>
/// The player's friends among the neighbours: who they are, who else could be one, and the energy that goes to and fro. What
/// neighbours do by themselves is in <see cref="Neighbourhood"/>, what is said in <see cref="Letterbox"/>.
/// </summary>
internal sealed class Friends : Feature
{
    /// <summary>
    /// After lets the neighbours' day begin in the city only if this function is open to the
    /// player.
    /// </summary>
    public const int Function = 12;

    // The relations as the game numbers them.
    public const int Friend = 1, Blocked = 2, Stranger = 3, Asker = 4, Asked = 5;

    /// <summary>
    /// Limits only fetching. Giving is bounded by once a day for each friend.
    /// </summary>
    public const int GiftsADay = 10;
    private const int EnergyOfGift = 2, ClosenessOfGift = 2;
    private const int Fetch = 1, Give = 2;
    private const int Accept = 1, Refuse = 2;
    private const int Shown = 8;

    /// <summary>Closeness that a day's fights with one friend can bring.</summary>
    public const int MostFromFights = 10;

    /// <summary>
    /// The local hour of the last Pass, shared by all players; -1 until the first one.
    /// </summary>
    private int hour = -1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Friends, List);
        on.Message(Ask.NewFriends,
            static call => call.Reply["item"] = Recommend(call).Select(who => Describe(call, who)).ToArray());
        on.Message(Ask.FindPlayer, static call =>
        {
            // When nobody is found, the reply carries no "item" at all.
            if (Find(call, call.Asked.Text("destId").Trim()) is { Length: > 0 } found)
                call.Reply["item"] = found.Select(who => Describe(call, who)).ToArray();
        });
        on.Message(Ask.AddFriend, Add);
        on.Message(Ask.DropFriend, Drop);
        on.Message(Ask.AnswerFriend, AnswerAskers);
        on.Message(Ask.FriendEnergy, Energy);
    }

    /// <summary>Friends come and go with the hours.</summary>
    public override void Pass(GameServer server)
    {
        var now = server.Time.GetLocalNow().Hour;
        if (now == hour)
            return;
        // Kept aside because the field is overwritten before the players are told, and TellWhoCame
        // needs both hours.
        var before = hour;
        hour = now;
        // On the first Pass there is no earlier hour to compare with, so it only notes the present
        // one.
        if (before < 0)
            return;
        // Walks a copy of the keys, so that a change of Playing meanwhile can't upset the loop.
        foreach (var player in server.Playing.Keys.ToArray())
            server.Do(player, turn => TellWhoCame(turn, before, now));
    }

    public override void Enter(Turn turn) => Neighbourhood.Schedule(turn);

    public override void After(Call call, int request)
    {
        if (request == Ask.SceneLoaded && call.Of<Role>().Map == Scenes.City && Functions.IsOpen(call, Function))
            Neighbourhood.BeginDay(call);
    }

    /// <summary>Somebody as the lists of friends tell of them.</summary>
    public static Body Describe(Turn turn, long id)
    {
        // Name, hero and the rest come from the tables, while level is reckoned from the player's
        // own and "online" from the local hour. The same neighbour may thus look different to two
        // players.
        var who = Person.Of(turn.Tables, id);
        return new Body
        {
            ["playerId"] = id, ["account"] = id, ["vip"] = 0, ["name"] = turn.Tables.Text(who.Name, turn.Server.Language),
            ["level"] = who.LevelBeside(turn.Ledger.Level), ["heroId"] = who.Hero,
            ["heroSkin"] = HeroRow.Of(turn.Tables, who.Hero).SkinId?.FirstOrDefault() ?? 0,
            ["online"] = who.IsAbout(turn.Server.Time.GetLocalNow().Hour) ? 1 : 0, ["afc"] = (int)PlayerCards.PowerOf(turn, who),
            ["unionname"] = Guilds.Of(turn, id).Title,
        };
    }

    /// <summary>From now on they are friends.</summary>
    public static void Befriend(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        // A bond from Former comes back with its closeness and its days, so parting and making up
        // doesn't allow a second gift on one day. If they are friends already, nothing below runs:
        // no message, no letter.
        if (!bonds.Friends.TryAdd(who, bonds.Former.GetValueOrDefault(who) ?? new Bond()))
            return;
        bonds.Former.Remove(who);
        turn.Of<Deeds>().AtLeast(Deeds.Friends, bonds.Friends.Count);
        TellNew(turn, Friend, who);
        // Must come before the letter below, since Forget ends by calling Letterbox.Drop for the
        // same person.
        Forget(turn, who, (bonds.Asked, Asked), (bonds.Askers, Asker), (bonds.Strangers, Stranger));
        Letterbox.Answer(turn, who, "friend_new");
    }

    /// <summary>The player hears of somebody new in one of the lists.</summary>
    public static void TellNew(Turn turn, int relation, long who) =>
        turn.Tell(Say.NewRelation, new Body { ["types"] = relation, ["info"] = Describe(turn, who) });

    /// <summary>
    /// Brings two friends closer. When there is a new word for what they are, the friend writes a letter about it.
    /// </summary>
    public static void BringCloser(Turn turn, long who, Bond bond, int by)
    {
        // Compares the titles before and after, so a step within one band sends nothing. A step
        // across several bands sends one letter, for the last of them; a closeness outside every
        // band has no title and sends none.
        var before = TitleOf(bond.Closeness);
        bond.Closeness += by;
        if (TitleOf(bond.Closeness) is { } title && title != before)
            Post.Send(turn, "friend_closer", who, words: turn.Tables.Text(title, turn.Server.Language));

        // Both ends belong to the band: with rows 0 to 10 and 11 to 20, going from 9 by 2 changes
        // the title.
        string? TitleOf(int closeness) =>
            turn.Tables.Rows<Closeness>("intimacy").Values.FirstOrDefault(row =>
                row.IntimacyMin <= closeness && closeness <= row.IntimacyMax)?.IntimacyTitle;
    }

    /// <summary>
    /// The level's share plus that of the VIP rank. AskFor and AnswerAskers both check against it.
    /// </summary>
    public static int Limit(Turn turn) => LimitsOf(turn).MaxFriend + Purchases.VipOf<Rank>(turn).FriendLimit;

    /// <summary>
    /// A level without a row allows no blocked people, and no friends but those of the VIP rank.
    /// </summary>
    private static Limits LimitsOf(Turn turn) =>
        turn.Tables.Rows<Limits>("playerLevelUp").GetValueOrDefault(turn.Ledger.Level) ?? new Limits(0, 0);

    private static void List(Call call)
    {
        var (bonds, today) = (call.Of<Bonds>(), call.Today);
        // Fights and FromFights keep the numbers of the last day of fighting, so they count only
        // if FightDay is today. Nothing is reset here.
        call.Reply["friend"] = bonds.Friends.Select(friend => new Body
        {
            ["info"] = Describe(call, friend.Key), ["canget"] = friend.Value.HasGift ? 1 : 0,
            ["cansend"] = friend.Value.GivenDay == today ? 0 : 1,
            ["relation"] = friend.Value.Closeness, ["daily"] = friend.Value.FightDay == today ? friend.Value.FromFights : 0,
            ["fight"] = friend.Value.FightDay == today ? friend.Value.Fights : 0,
        }).ToArray();
        // "inviter" carries those whom the player has asked, "invitee" those who ask the player.
        foreach (var (name, people) in new[] { ("inviter", bonds.Asked), ("black", bonds.Blocked), ("stranger", bonds.Strangers),
            ("invitee", bonds.Askers) })
            call.Reply[name] = people.Select(who => new Body { ["info"] = Describe(call, who) }).ToArray();
        call.Reply["fightmax"] = MostFromFights;
        call.Reply["bqt"] = GiftsLeft(call);
        call.Reply["bat"] = bonds.Friends.Values.Where(bond => bond.FightDay == today).Sum(static bond => bond.Fights);
        call.Reply["offlinechat"] = Letterbox.Unread(call);
    }

    /// <summary>
    /// Fetched belongs to the day in Day. With 3 fetched today 7 are left; if Day is another day,
    /// the old count is passed over and all 10 are left.
    /// </summary>
    private static int GiftsLeft(Turn turn)
    {
        var bonds = turn.Of<Bonds>();
        return bonds.Day == turn.Today ? GiftsADay - bonds.Fetched : GiftsADay;
    }

    /// <summary>
    /// Strangers and followed people don't count as known, so they can still be recommended.
    /// </summary>
    private static bool IsKnown(Bonds bonds, long who) =>
        bonds.Friends.ContainsKey(who) || bonds.Asked.Contains(who) || bonds.Askers.Contains(who) || bonds.Blocked.Contains(who);

    /// <summary>Those who are awake and nearest in level come first; whoever asks again is shown others.</summary>
    private static List<long> Recommend(Turn turn)
    {
        var (bonds, hour) = (turn.Of<Bonds>(), turn.Server.Time.GetLocalNow().Hour);
        var strangers = Person.All(turn.Tables).Where(row => !IsKnown(bonds, row.Key))
            .OrderBy(row => row.Value.IsAbout(hour) ? 0 : 1).ThenBy(static row => Math.Abs(row.Value.Ahead))
            .Select(static row => row.Key).ToList();
        // With 20 candidates in a steady order, two calls show 8 each. The third finds 4 fresh
        // ones, clears the memory and fills up with the first 4 of the whole list; only these 8
        // are then remembered.
        var fresh = strangers.Except(bonds.Recommended).ToList();
        if (fresh.Count < Shown)
            bonds.Recommended.Clear();
        // Union keeps the order and drops doubles, so fresh people come first and nobody appears
        // twice.
        List<long> shown = [.. fresh.Union(strangers).Take(Shown)];
        bonds.Recommended.AddRange(shown);
        return shown;
    }

    /// <summary>
    /// Matches the whole number or any part of the name in the server's language. An empty text
    /// must be caught first, because every name contains it.
    /// </summary>
    private static long[] Find(Turn turn, string wanted) => wanted.Length == 0 ? [] :
        [.. Person.All(turn.Tables).Where(row => $"{row.Key}" == wanted
            || turn.Tables.Text(row.Value.Name, turn.Server.Language).Contains(wanted, StringComparison.OrdinalIgnoreCase))
                .Select(static row => row.Key)];

    /// <summary>Asks people to be friends, or shuts somebody out.</summary>
    private static void Add(Call call)
    {
        // The type defaults to Friend, and a single person goes before the list, which is read
        // only if that number is 0.
        var (one, many, relation) = (call.Asked.Long("destId", call.Asked.Long("arg1")), call.Asked.Numbers("list"),
            call.Asked.Int("types", Friend));
        call.Reply["types"] = relation;
        if (relation == Blocked)
        {
            Block(call, one);
            call.Reply["info"] = Describe(call, one);
        }
        else if (relation != Friend)
        {
            throw new Refusal("wrong_choice");
        }
        else if (one != 0)
        {
            AskFor(call, one);
            call.Reply["info"] = Describe(call, one);
        }
        else
        {
            var bonds = call.Of<Bonds>();
            // Unlike a single request, a list passes over known and unknown people without a
            // refusal. It has to be an array: AskFor adds to Asked, which IsKnown reads, so a
            // second run of the query for the reply would leave them out.
            var free = many.Distinct().Where(who => !IsKnown(bonds, who) && Person.All(call.Tables).ContainsKey(who)).ToArray();
            if (free.Length == 0)
                throw new Refusal("nothing_to_do");
            Array.ForEach(free, who => AskFor(call, who));
            call.Reply["infolist"] = free.Select(who => Describe(call, who)).ToArray();
        }
    }

    /// <summary>
    /// Every check stands before the first change. Asking again is no error, but it returns before
    /// Consider, so a neighbour considers one open request only once.
    /// </summary>
    private static void AskFor(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        if (who == turn.Player)
            throw new Refusal("friend_self");
        if (!Person.All(turn.Tables).ContainsKey(who))
            throw new Refusal("player_missing");
        if (bonds.Friends.ContainsKey(who))
            throw new Refusal("friend_already");
        if (bonds.Friends.Count >= Limit(turn))
            throw new Refusal("friends_full");
        if (bonds.Blocked.Contains(who))
            throw new Refusal("blocked");
        if (bonds.Asked.Contains(who))
            return;
        bonds.Asked.Add(who);
        Neighbourhood.Consider(turn, who);
    }

    private static void Block(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        if (who == turn.Player)
            throw new Refusal("friend_self");
        // Only the lookup counts, its result isn't used; it stands before anything is changed.
        _ = Person.Of(turn.Tables, who);
        if (bonds.Blocked.Contains(who))
            return;
        if (bonds.Blocked.Count >= LimitsOf(turn).MaxBlacklist)
            throw new Refusal("limit_reached");
        bonds.Blocked.Add(who);
        // Part moves the bond to Former, so a later friendship finds its closeness again.
        if (bonds.Part(who))
            TellGone(turn, Friend, who);
        Forget(turn, who, (bonds.Asked, Asked), (bonds.Askers, Asker), (bonds.Strangers, Stranger));
        // Without this a neighbour would keep plans concerning a player who has shut them out.
        bonds.Plans.RemoveAll(plan => plan.Who == who);
    }

    /// <summary>
    /// Takes somebody off these lists. Whoever is on none that is shown can't be answered: what they wrote goes with them.
    /// </summary>
    public static void Forget(Turn turn, long who, params (List<long> People, int Relation)[] lists)
    {
        // The player is told only of lists on which the person really was.
        foreach (var (people, relation) in lists)
        {
            if (people.Remove(who))
                TellGone(turn, relation, who);
        }

        Letterbox.Drop(turn, who);
    }

    private static void TellGone(Turn turn, int relation, long who) =>
        turn.Tell(Say.RelationOver, new Body { ["types"] = relation, ["destId"] = who });

    private static void Drop(Call call)
    {
        var (bonds, who, relation) = (call.Of<Bonds>(), call.Asked.Long("destId"), call.Asked.Int("types"));
        // An unknown relation is refused before anything has changed. Lifting a block doesn't
        // restore the friendship; the bond stays in Former.
        var isGone = relation switch
        {
            Friend => bonds.Part(who),
            Blocked => bonds.Blocked.Remove(who),
            Stranger => bonds.Strangers.Remove(who),
            Asker => bonds.Askers.Remove(who),
            Asked => bonds.Asked.Remove(who),
            _ => throw new Refusal("wrong_choice"),
        };
        if (isGone)
            bonds.Plans.RemoveAll(plan => plan.Who == who);
        Letterbox.Drop(call, who);
        (call.Reply["destId"], call.Reply["types"]) = (who, relation);
    }

    /// <summary>The player answers one who wants to be a friend, or all of them.</summary>
    private static void AnswerAskers(Call call)
    {
        var (bonds, one, answer) = (call.Of<Bonds>(), call.Asked.Long("destId"), call.Asked.Int("types"));
        if (answer is not (Accept or Refuse))
            throw new Refusal("wrong_choice");
        // A copy, because Befriend takes people out of Askers while the loop runs.
        long[] people = one == 0 ? [.. bonds.Askers] : bonds.Askers.Contains(one) ? [one] : throw new Refusal("not_found");
        if (answer == Accept)
        {
            // All or none: with 48 friends and a limit of 50, accepting three is refused and
            // nobody is added.
            if (bonds.Friends.Count + people.Length > Limit(call))
                throw new Refusal("friends_full");
            Array.ForEach(people, who => Befriend(call, who));
        }

        // This is what removes the refused. Of the accepted, Befriend has removed those who are
        // new friends, and this catches any who were friends before.
        bonds.Askers.RemoveAll(people.Contains);
        (call.Reply["destId"], call.Reply["types"]) = (one, answer);
    }

    /// <summary>Fetches energy that friends have given, or gives them some.</summary>
    private static void Energy(Call call)
    {
        var (bonds, one, what, today) = (call.Of<Bonds>(), call.Asked.Long("destId"), call.Asked.Int("types"), call.Today);
        if (one != 0 && !bonds.Friends.ContainsKey(one))
            throw new Refusal("not_found");
        // Stands before the choice of friends, which rests on the state of the day: GiftsLeft
        // heeds Fetched only while Day is today.
        Neighbourhood.BeginDay(call);
        var friends = bonds.Friends.Where(friend => one == 0 || friend.Key == one).ToArray();
        // With 7 fetched today and five gifts waiting, the first three are taken and the other two
        // keep HasGift. The arrays are complete before the loop changes what the filters read.
        friends = what switch
        {
            Fetch => [.. friends.Where(static friend => friend.Value.HasGift).Take(GiftsLeft(call))],
            Give => [.. friends.Where(friend => friend.Value.GivenDay != today)],
            _ => throw new Refusal("wrong_choice"),
        };
        // Giving fails when each friend chosen has had energy today. Fetching fails because the
        // day's gifts are used up or because none is waiting.
        if (friends.Length == 0)
            throw new Refusal(what == Give ? "energy_given" : GiftsLeft(call) == 0 ? "limit_reached" : "nothing_to_do");
        foreach (var (who, bond) in friends)
        {
            if (what == Fetch)
            {
                bond.HasGift = false;
                bonds.Fetched++;
                call.Ledger.Give(Thing.Energy, EnergyOfGift);
            }
            else
            {
                bond.GivenDay = today;
                call.Of<Deeds>()[Deeds.EnergyGiven]++;
                Neighbourhood.TakeEnergy(call, who);
            }

            // Fetching and giving count alike, so a friend can come closer by 4 in a day through
            // energy.
            BringCloser(call, who, bond, ClosenessOfGift);
        }

        (call.Reply["bqt"], call.Reply["types"], call.Reply["destId"]) = (GiftsLeft(call), what, one);
        // The pairs refer to the bonds themselves, so this is the closeness after the gift.
        call.Reply["operlist"] = friends.Select(static friend =>
            new Body { ["friendId"] = friend.Key, ["friendrel"] = friend.Value.Closeness }).ToArray();
    }

    private static void TellWhoCame(Turn turn, int before, int now)
    {
        var bonds = turn.Of<Bonds>();
        // Somebody on several lists is told of once. Blocked people are left out.
        foreach (var who in bonds.Friends.Keys.Concat(bonds.Followed).Concat(bonds.Strangers).Concat(bonds.Askers)
            .Concat(bonds.Asked).Distinct())
        {
            // Only the two hours are compared: whoever came and went between them isn't mentioned.
            if (Person.All(turn.Tables).GetValueOrDefault(who) is { } person && person.IsAbout(before) != person.IsAbout(now))
                turn.Tell(Say.FriendOnline, new Body { ["friendId"] = who, ["online"] = person.IsAbout(now) ? 1 : 0 });
        }
    }

    private sealed record Rank(int FriendLimit);

    private sealed record Limits(int MaxFriend, int MaxBlacklist);

    private sealed record Closeness(int IntimacyMin, int IntimacyMax, string IntimacyTitle);
}
