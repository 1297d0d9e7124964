namespace Harbour.Server;

/// <summary>
/// Lady Nacre stays with each guild for two days. She receives all day, and each player once a day, whichever guild they go to.
/// What she loses stays lost, overnight too. The neighbours come in their hours; by nine on her last evening they see her to bed
/// together, earlier only with the player's help.
/// </summary>
internal sealed class GuildGuest : Feature
{
    private const int Room = 20401;
    private const int Away = 0, Receives = 1, Asleep = 2;
    private const int VisitsOfDay = 1;
    private const int DaysOfStay = 2;

    /// <summary>So many visits as the player's put her to bed: one of each member on each of her days, within reason.</summary>
    private const int FewestVisits = 2, MostVisits = 10;

    /// <summary>What a usual team does on a visit, as a part of her row's health.</summary>
    private const double UsualVisit = 0.25;

    private const double Bedtime = 21, Midnight = 24;

    /// <summary>Seconds in which a game loads her room, beside the fight's own.</summary>
    private const int Loading = 60;

    public override void Answer(Answers on)
    {
        on.Message(Ask.GuildGuest, static call =>
        {
            var (id, house) = Guilds.Need(call);
            var guest = Today(call, id, house);
            (call.Reply["state"], call.Reply["bossid"], call.Reply["level"]) =
                (StateOf(guest), RoomOf(call.Tables).BossShow, guest.Level);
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
            if (Guilds.Mine(call) is not var (id, house) || house.Guest.Until < call.Now
                || call.Of<Progress>().Fight.Level != Room)
                return;
            var guest = house.Guest;
            Welcome(call, guest);
            // Who has seen her fall asleep did all that was left: games don't count everything that tires her.
            var told = call.Asked.Flag("die") ? (long)Math.Ceiling(guest.Left) : call.Asked.Long("damage");
            var possible = Belief.Damage(call, told, RoomOf(call.Tables).TimeLimit, guest.Done[call.Player] - guest.Before);
            guest.Done[call.Player] += Math.Min(possible, Math.Ceiling(guest.Left));
            call.Tell(Say.GuildGuestHealth, Describe(call, guest, []));
            SeeToBed(call, id, house);
        });
    }

    /// <summary>
    /// A visit counts from the moment when the player is in the room. Whoever arrives in town learns whether she waits for them.
    /// </summary>
    public override void After(Call call, int request)
    {
        if (request == Ask.StartFight && call.Of<Progress>().Fight.Level == Room && Guilds.Mine(call) is var (_, visited)
            && visited.Guest.Until > call.Now)
            Welcome(call, visited.Guest);
        if (request != Ask.ChangeScene || call.Of<Role>().Map != Scenes.City || Guilds.Mine(call) is not var (id, house))
            return;
        var guest = Today(call, id, house);
        guest.Until = 0;
        call.TellAfterwards(Say.GuildGuest,
            new Body { ["start"] = StateOf(guest) == Receives && !HasVisited(call, guest) ? 1 : 0 });
    }

    private static int StateOf(GuestDay guest) => guest.Most == 0 ? Away : guest.Left < 1 ? Asleep : Receives;

    /// <summary>The player was with her that day, or with another guild's.</summary>
    private static bool HasVisited(Turn turn, GuestDay guest) => guest.HasCome || turn.Of<GuildBook>().VisitDay == guest.Day;

    private static RoomRow RoomOf(Tables tables) => tables.Row<RoomRow>("dungeons", Room);

    /// <summary>How she is now. Once she has slept, or her days are over, the next one finds her well rested.</summary>
    private static GuestDay Today(Turn turn, long id, House house)
    {
        var (guest, hour) = (house.Guest, turn.Server.Time.GetLocalNow().TimeOfDay.TotalHours);
        if (guest.Day != turn.Today && guest.Until <= turn.Now)
        {
            var isOver = turn.Today - guest.Since >= DaysOfStay;
            Attend(turn, house, Midnight, isOver);
            SeeToBed(turn, id, house);
            if (isOver || StateOf(guest) != Receives)
                house.Guest = guest = Arrive(turn, house);
            (guest.Day, guest.HasCome, guest.Came) = (turn.Today, false, []);
        }

        Attend(turn, house, hour, guest.Day - guest.Since == DaysOfStay - 1);
        SeeToBed(turn, id, house);
        return guest;
    }

    /// <summary>She has health for the whole guild, by what the player did on their visits to her before.</summary>
    private static GuestDay Arrive(Turn turn, House house)
    {
        var (last, level) = (house.Guest, turn.Ledger.Level);
        var row = turn.Tables.Row<FoeRow>("MonsterAttrData", RoomOf(turn.Tables).BossShow);
        var usual = UsualVisit * (row.Hp + row.LvHp * level);
        var visit = Math.Clamp(last.Visits > 0 ? last.Done[turn.Player] / last.Visits : last.Usual, usual, usual * 4);
        return new GuestDay { Since = turn.Today, Level = level, Usual = visit,
            Most = Math.Floor(visit * VisitsFor(house) * DaysOfStay) };
    }

    private static int VisitsFor(House house) => Math.Clamp(house.Members.Count, FewestVisits, MostVisits);

    /// <summary>
    /// Those neighbours visit her whose time has come. They leave something for the player to do, until it gets late on her last
    /// day.
    /// </summary>
    private static void Attend(Turn turn, House house, double hour, bool isLast)
    {
        var (guest, people) = (house.Guest, Person.All(turn.Tables));
        var members = house.Members.Keys.Where(people.ContainsKey)
            .Select(who => (Who: who, Weight: 0.7 + 0.6 * Rankings.Trait(who, guest.Day))).ToArray();
        var part = guest.Most / DaysOfStay
            * (1 - 1.0 / VisitsFor(house)) / Math.Max(1, members.Sum(static member => member.Weight));
        foreach (var (who, weight) in members)
        {
            if (hour >= HourOf(people[who], Rankings.Trait(guest.Day, (int)who)) && guest.Came.Add(who))
                guest.Done[who] = guest.Done.GetValueOrDefault(who) + Math.Floor(Math.Min(guest.Left, part * weight));
        }

        if (!isLast || hour < Bedtime || guest.Left < 1)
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
        (guest.HasCome, guest.Done[turn.Player], turn.Of<GuildBook>().VisitDay) =
            (true, guest.Done.GetValueOrDefault(turn.Player), guest.Day);
        (guest.Before, guest.Visits) = (guest.Done[turn.Player], guest.Visits + 1);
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
        if (guest.Visits > 0)
        {
            var awards = turn.Tables.Row<Awards>("guildboss_monster", guest.Level);
            Post.Send(turn, "guild_guest", things: [.. awards.AwardKill,
                .. Ranks(guest)[0].Key == turn.Player ? awards.AwardNum1 : []]);
        }

        if (guest.Day == turn.Today)
            Envelopes.HandOut(turn, id, house, Envelopes.GuestAsleep);
        if (guest.Until > turn.Now)
            turn.Tell(Say.GuildGuestSleeps, []);
    }

    private static KeyValuePair<long, double>[] Ranks(GuestDay guest) =>
        [.. guest.Done.Where(static done => done.Value >= 1).OrderByDescending(static done => done.Value)];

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

/// <summary>A stay of the guild's guest.</summary>
internal sealed class GuestDay
{
    /// <summary>The day of which the rest tells, and the first of her stay.</summary>
    public int Day { get; set; }

    public int Since { get; set; }

    /// <summary>The level at which the player found her; her health, and what the player does on a visit.</summary>
    public int Level { get; set; }

    public double Most { get; set; }

    public double Usual { get; set; }

    /// <summary>What each member has done who came.</summary>
    public OrderedDictionary<long, double> Done { get; set; } = [];

    /// <summary>The neighbours who came that day.</summary>
    public HashSet<long> Came { get; set; } = [];

    /// <summary>The player came that day, and how often they have come in all.</summary>
    public bool HasCome { get; set; }

    public int Visits { get; set; }

    /// <summary>What the player had done when they last came in.</summary>
    public double Before { get; set; }

    /// <summary>Until when the player's visit can last, in seconds since 1970.</summary>
    public long Until { get; set; }

    public bool IsThanked { get; set; }

    public double Left => Math.Max(0, Most - Done.Values.Sum());
}
