namespace Harbour.Server;

/// <summary>
/// Lady Nacre receives each guild all day, and each player once, whichever guild they go to. What she loses stays lost. The neighbours come in their hours; by nine in the
/// evening they see her to bed together, earlier only when the player has been there.
/// </summary>
internal sealed class GuildGuest : Feature
{
    private const int Room = 20401;
    private const int Away = 0, Receives = 1, Asleep = 2;
    private const int VisitsOfDay = 1;

    /// <summary>So many visits as the player's put her to bed: one of each member, within reason.</summary>
    private const int FewestVisits = 2, MostVisits = 10;

    /// <summary>What a usual team does on a visit, as a part of her row's health.</summary>
    private const double UsualVisit = 0.1;

    private const double Bedtime = 21, Midnight = 24;

    /// <summary>Seconds in which a game loads her room, beside the fight's own.</summary>
    private const int Loading = 60;

    public override void Answer(Answers on)
    {
        on.Message(Ask.GuildGuest, static call =>
        {
            var (id, house) = Guilds.Need(call);
            var guest = Today(call, id, house);
            (call.Reply["state"], call.Reply["bossid"], call.Reply["level"]) = (StateOf(guest), RoomOf(call.Tables).BossShow, guest.Level);
            (call.Reply["count"], call.Reply["maxcount"]) = (HasVisited(call, guest) ? 1 : 0, VisitsOfDay);
            Describe(call, guest, call.Reply);
        });
        on.Message(Ask.EnterGuildGuest, static call =>
        {
            var (id, house) = Guilds.Need(call);
            var guest = Today(call, id, house);
            if (guest.Left < 1)
                throw new Refusal("guest_gone");
            if (HasVisited(call, guest))
                throw new Refusal("no_tries_left");
            Levels.Begin(call, Room, "hero");
            guest.Until = call.Now + Loading + RoomOf(call.Tables).TimeLimit;
            (call.Reply["maxhp"], call.Reply["curhp"]) = (guest.Most, guest.Left);
        });
        on.Message(Ask.GuildGuestDamage, static call =>
        {
            if (Guilds.Mine(call) is not var (id, house) || house.Guest.Until < call.Now || call.Of<Progress>().Fight.Level != Room)
                return;
            var guest = house.Guest;
            Welcome(call, guest);
            // Who has seen her fall asleep did all that was left: games don't count everything that tires her.
            var told = call.Asked.Flag("die") ? (long)Math.Ceiling(guest.Left) : call.Asked.Long("damage");
            var possible = Belief.Damage(call, told, RoomOf(call.Tables).TimeLimit, guest.Done[call.Player]);
            guest.Done[call.Player] += Math.Min(possible, Math.Ceiling(guest.Left));
            call.Tell(Say.GuildGuestHealth, Describe(call, guest, []));
            SeeToBed(call, id, house);
        });
    }

    /// <summary>A visit counts from the moment when the player is in the room. Whoever arrives in town learns whether she waits for them.</summary>
    public override void After(Call call, int request)
    {
        if (request == Ask.StartFight && call.Of<Progress>().Fight.Level == Room && Guilds.Mine(call) is var (_, visited) && visited.Guest.Until > call.Now)
            Welcome(call, visited.Guest);
        if (request != Ask.ChangeScene || call.Of<Role>().Map != Scenes.City || Guilds.Mine(call) is not var (id, house))
            return;
        var guest = Today(call, id, house);
        guest.Until = 0;
        call.TellAfterwards(Say.GuildGuest, new Body { ["start"] = StateOf(guest) == Receives && !HasVisited(call, guest) ? 1 : 0 });
    }

    private static int StateOf(GuestDay guest) => guest.Most == 0 ? Away : guest.Left < 1 ? Asleep : Receives;

    /// <summary>The player was with her that day, or with another guild's.</summary>
    private static bool HasVisited(Turn turn, GuestDay guest) => guest.HasCome || turn.Of<GuildBook>().VisitDay == guest.Day;

    private static RoomRow RoomOf(Tables tables) => tables.Row<RoomRow>("dungeons", Room);

    /// <summary>How she is now. A new day finds her well rested.</summary>
    private static GuestDay Today(Turn turn, long id, House house)
    {
        var (guest, now) = (house.Guest, turn.Server.Time.GetLocalNow());
        if (guest.Day == turn.Today || guest.Until > turn.Now)
        {
            Attend(turn, house, now.TimeOfDay.TotalHours);
            SeeToBed(turn, id, house);
            return guest;
        }

        if (guest.HasCome)
        {
            Attend(turn, house, Midnight);
            SeeToBed(turn, id, house);
        }

        var level = turn.Ledger.Level;
        var row = turn.Tables.Row<FoeRow>("MonsterAttrData", RoomOf(turn.Tables).BossShow);
        var usual = UsualVisit * (row.Hp + row.LvHp * level);
        var visit = Math.Clamp(guest.HasCome ? guest.Done[turn.Player] : guest.Usual, usual / 2, usual * 4);
        house.Guest = new GuestDay { Day = turn.Today, Level = level, Usual = visit, Most = Math.Floor(visit * VisitsFor(house)) };
        Attend(turn, house, now.TimeOfDay.TotalHours);
        return house.Guest;
    }

    private static int VisitsFor(House house) => Math.Clamp(house.Members.Count, FewestVisits, MostVisits);

    /// <summary>Those neighbours visit her whose time has come. They leave something for the player to do, until it gets late.</summary>
    private static void Attend(Turn turn, House house, double hour)
    {
        var (guest, people) = (house.Guest, turn.Tables.Rows<Person>("server_people"));
        var members = house.Members.Keys.Where(people.ContainsKey).Select(who => (Who: who, Weight: 0.7 + 0.6 * Rankings.Trait(who, guest.Day))).ToArray();
        var part = guest.Most * (1 - 1.0 / VisitsFor(house)) / Math.Max(1, members.Sum(static member => member.Weight));
        foreach (var (who, weight) in members)
        {
            if (!guest.Done.ContainsKey(who) && hour >= HourOf(people[who], Rankings.Trait(guest.Day, (int)who)))
                guest.Done[who] = Math.Floor(Math.Min(guest.Left, part * weight));
        }

        if (hour < Bedtime || guest.Left < 1)
            return;
        foreach (var (who, rest) in members.Select(member => (member.Who, guest.Left / members.Length)).ToArray())
            guest.Done[who] = guest.Done.GetValueOrDefault(who) + rest;
    }

    /// <summary>A moment at which somebody is about: the later, the greater the share.</summary>
    private static double HourOf(Person who, double share)
    {
        var pairs = who.Hours.Chunk(2).OrderBy(static pair => pair[0]).ToArray();
        var after = share * pairs.Sum(static pair => pair[1] - pair[0]);
        foreach (var pair in pairs)
        {
            if (after <= pair[1] - pair[0])
                return pair[0] + after;
            after -= pair[1] - pair[0];
        }

        return Bedtime;
    }

    /// <summary>The player comes in. That alone is worth something, and a little more when nobody was here before.</summary>
    private static void Welcome(Turn turn, GuestDay guest)
    {
        if (guest.HasCome)
            return;
        var awards = turn.Tables.Row<Awards>("guildboss_monster", guest.Level);
        Post.Send(turn, "guild_visit", things: [.. awards.AwardPartake, .. guest.Done.Count == 0 ? awards.AwardFirstblood : []]);
        (guest.HasCome, guest.Done[turn.Player], turn.Of<GuildBook>().VisitDay) = (true, 0, guest.Day);
        turn.Of<Deeds>()[Deeds.Guests]++;
        GuildTalk.Mention(turn, "guest");
    }

    /// <summary>Once she sleeps, whoever came is thanked, and most of all whoever did most.</summary>
    private static void SeeToBed(Turn turn, long id, House house)
    {
        var guest = house.Guest;
        if (guest.IsThanked || StateOf(guest) != Asleep)
            return;
        guest.IsThanked = true;
        if (guest.HasCome)
        {
            var awards = turn.Tables.Row<Awards>("guildboss_monster", guest.Level);
            Post.Send(turn, "guild_guest", things: [.. awards.AwardKill, .. Ranks(guest)[0].Key == turn.Player ? awards.AwardNum1 : []]);
        }

        if (guest.Day == turn.Today)
            Envelopes.HandOut(turn, id, house, Envelopes.GuestAsleep);
        if (guest.Until > turn.Now)
            turn.Tell(Say.GuildGuestSleeps, []);
    }

    private static KeyValuePair<long, double>[] Ranks(GuestDay guest) => [.. guest.Done.Where(static done => done.Value >= 1).OrderByDescending(static done => done.Value)];

    private static Body Describe(Turn turn, GuestDay guest, Body body)
    {
        (body["maxhp"], body["curhp"]) = (guest.Most, Math.Floor(guest.Left));
        body["ranklist"] = Ranks(guest).Select((done, at) => new Body
        {
            ["rank"] = at + 1, ["damage"] = (long)done.Value, ["playerId"] = done.Key, ["name"] = Guilds.NameOf(turn, done.Key),
        }).ToArray();
        return body;
    }

    private sealed record RoomRow(long BossShow, int TimeLimit);

    private sealed record Awards(long[][] AwardFirstblood, long[][] AwardKill, long[][] AwardPartake, long[][] AwardNum1);
}

/// <summary>A day of the guild's guest.</summary>
internal sealed class GuestDay
{
    public int Day { get; set; }

    /// <summary>The level at which the player found her; her health, and what the player does on a visit.</summary>
    public int Level { get; set; }

    public double Most { get; set; }

    public double Usual { get; set; }

    /// <summary>What each member did who came today.</summary>
    public OrderedDictionary<long, double> Done { get; set; } = [];

    /// <summary>The player has been there.</summary>
    public bool HasCome { get; set; }

    /// <summary>Until when the player's visit can last, in seconds since 1970.</summary>
    public long Until { get; set; }

    public bool IsThanked { get; set; }

    public double Left => Math.Max(0, Most - Done.Values.Sum());
}
