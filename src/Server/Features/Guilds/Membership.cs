/*
 * Moves the player and neighbours into and out of guilds and changes their posts. Join only leaves
 * a Knock in the GuildBook, and a founded guild carries the time of its next guest; Attend, run on
 * entering and again by timers, acts on whatever has come due. The handlers refuse before they
 * touch members or posts, then change the House, mostly note it in its log, and tell the player
 * where their own place has changed. The player's entry in Members and book.Mine belong together:
 * Found and Admit set both, and Leave or Dissolve ends them with GoHome.
 */
namespace Harbour.Server;

/// <summary>How people come into guilds, get posts there, and leave.</summary>
internal sealed class Membership : Feature
{
    /// <summary>
    /// In diamonds, paid by Found.
    /// </summary>
    private const int Price = 400;
    /// <summary>
    /// Titles and mottos are measured after trimming, and both limits are themselves allowed: a
    /// title of 2 or of 14 characters passes.
    /// </summary>
    private const int ShortestTitle = 2, LongestTitle = 14, LongestMotto = 80, HighestLevelAsked = 50;

    /// <summary>
    /// Seconds until the door of a guild opens, until the first neighbour comes to a new one, and between them.
    /// </summary>
    private const int Knocking = 10, FirstGuest = 60, Day = 24 * 3600;

    /// <summary>What a member has given who is made deputy for it: a few days' gifts.</summary>
    private const int Much = 300;

    /// <summary>Guilds that players found have numbers from here on.</summary>
    private const long FirstFounded = 10101;

    private const int FoundedNews = 20016;
    /// <summary>
    /// The two answers to an applicant, as the game sends them; any other number is refused.
    /// </summary>
    private const int Accept = 1, Refuse = 2;

    /// <summary>What the player is told: that they were let in, are out, or have another post.</summary>
    private const int LetIn = 1, IsOut = 2, NewPost = 3;

    /// <summary>
    /// Only these emblems are accepted, and the first is given to a guild that has none yet.
    /// </summary>
    private static readonly string[] Icons = ["biaoyi", "biaoer", "biaosan", "biaosi", "biaowu", "biaoliu", "biaoqi"];

    public override void Answer(Answers on)
    {
        on.Message(Ask.FoundGuild, Found);
        on.Message(Ask.JoinGuild, Join);
        // Taking the request out is enough: its timer still runs, but Attend then finds no knock
        // for that guild.
        on.Message(Ask.WithdrawFromGuild,
            static call => call.Of<GuildBook>().Asked.RemoveAll(knock => knock.Guild == call.Asked.Long("unionid")));
        on.Message(Ask.LeaveGuild, Leave);
        on.Message(Ask.DissolveGuild, Dissolve);
        on.Message(Ask.GuildApplicants,
            static call => call.Reply["item"] = Applicants(call, Guilds.Need(call, GuildRight.Admit).House));
        on.Message(Ask.AnswerApplicant, AnswerApplicant);
        on.Message(Ask.RemoveMember, Remove);
        on.Message(Ask.GivePost, GivePost);
        on.Message(Ask.ChangeGuild, Change);
    }

    public override void Enter(Turn turn)
    {
        // First settles what came due while the player was away; the timers below are for what is
        // still to come.
        Attend(turn);
        var book = turn.Of<GuildBook>();
        // A time of 0 means that no guest is expected and gets no timer. A guest's time may still
        // lie in the past, when nobody suited, so the delay is at least one second.
        foreach (var due in book.Asked.Select(static knock => knock.At)
            .Append(book.Houses.GetValueOrDefault(book.Mine)?.NextGuest ?? 0).Where(static at => at > 0))
            turn.Server.Later(turn.Player, Math.Max(1, due - turn.Now), Attend);
        if (book.Mine != 0)
            GuildFlags.Tell(turn);
    }

    /// <summary>How many a guild has room for.</summary>
    public static int Room(House house) => 20 + 2 * house.Level;

    /// <summary>Whoever has given much to a guild of neighbours becomes deputy there, once.</summary>
    public static void Honour(Turn turn, long id, House house)
    {
        // The log serves as the memory here. An entry naming the player as receiver shows the
        // honour was given; one naming them as giver covers a deputy who passed the post on and
        // must not get it back this way.
        var member = house.Members[turn.Player];
        if (member.Post != Posts.Member || member.Total < Much
            || house.Log.Exists(news => news.What == GuildNews.NewPost && (news.To == turn.Player || news.By == turn.Player)))
            return;
        // The post is set before TellPlayer, which reads it from the member.
        member.Post = Posts.Deputy;
        Guilds.Note(turn, house, GuildNews.NewPost, house.Master, turn.Player, Posts.Deputy);
        TellPlayer(turn, NewPost, id, house);
    }

    /// <summary>Opens doors for the player, and the player's for neighbours, when the time has come.</summary>
    private static void Attend(Turn turn)
    {
        var book = turn.Of<GuildBook>();
        // Only whoever has no guild is let in, by the first request in the list that is due. Admit
        // then drops the others.
        if (book.Mine == 0 && book.Asked.Find(knock => knock.At <= turn.Now) is { } knock)
            Admit(turn, knock.Guild);
        // Mine is asked after the step above, so a guild just joined is already seen here. Guests
        // come only where a time for them is set, as Found does.
        if (Guilds.Mine(turn) is not var (id, house) || house.NextGuest == 0)
            return;
        // Makes up for missed days, one guest for each. If the next guest was due two and a half
        // days ago, three come, dated 60, 36 and 12 hours back, and the next is due in 12 hours.
        while (house.NextGuest <= turn.Now)
        {
            // With no room or nobody suitable the time stays in the past, so the next Attend tries
            // again from the same day.
            if (NextGuest(turn, house) is not (not 0 and var who))
                break;
            // The due time is passed on instead of the present one, so that members and applicants
            // bear the day on which they would have come.
            if (house.IsOpen)
                Admit(turn, house, who, house.NextGuest);
            else
                house.Applicants[who] = house.NextGuest;
            house.NextGuest += Day;
        }

        if (house.Applicants.Count > 0 && Posts.May(house.Members[turn.Player].Post, GuildRight.Admit))
        {
            turn.Tell(Say.GuildApplicants, new Body { ["item"] = Applicants(turn, house) });
            GuildFlags.Tell(turn);
        }

        // Only a time still ahead gets a timer; one left in the past by the break above would give
        // a delay of zero or less.
        if (house.NextGuest > turn.Now)
            turn.Server.Later(turn.Player, house.NextGuest - turn.Now, Attend);
    }

    /// <summary>The player is let in, where there still is room.</summary>
    private static void Admit(Turn turn, long id)
    {
        // All requests lapse here, even when the guild has filled up since Join looked and the
        // player stays outside. Otherwise the guild goes into the book, and from then on Find and
        // All take it from there instead of building it from the tables.
        var (book, house) = (turn.Of<GuildBook>(), Guilds.Find(turn, id));
        book.Asked.Clear();
        if (house.Members.Count >= Room(house))
            return;
        (book.Houses[id], book.Mine) = (house, id);
        // The member must be there before TellPlayer reads their post, and book.Mine must be set
        // before Mention looks for who is awake in the guild.
        house.Members[turn.Player] = new Member { Day = turn.Today };
        Guilds.Note(turn, house, GuildNews.Joined, turn.Player, turn.Player);
        TellPlayer(turn, LetIn, id, house);
        Post.Send(turn, "guild_joined", words: Guilds.TitleOf(turn, id, house));
        GuildTalk.Mention(turn, "welcome");
    }

    /// <summary>A neighbour is let in.</summary>
    private static void Admit(Turn turn, House house, long who, long at)
    {
        // Does not look at the room, which is the caller's task. Removing somebody who never
        // applied does nothing, so an open guild can use this too.
        house.Applicants.Remove(who);
        // The day is that of the given time under the server's present offset: 23:30 UTC at two
        // hours ahead already counts as the next day.
        house.Members[who] = new Member { Day =
            DateOnly.FromDateTime(DateTimeOffset.FromUnixTimeSeconds(at)
                .ToOffset(turn.Server.Time.GetLocalNow().Offset).DateTime).DayNumber };
        // Added directly, because Note would stamp it with the present time.
        house.Log.Add(new GuildEvent(GuildNews.Joined, at, who, who));
    }

    /// <summary>Somebody without a guild, nearest to the player in level, who may come in.</summary>
    private static long NextGuest(Turn turn, House house) => house.Members.Count + house.Applicants.Count >= Room(house) ? 0
        : Person.All(turn.Tables)
            .Where(row => row.Value.LevelBeside(turn.Ledger.Level) >= house.MinLevel && !house.TurnedAway.Contains(row.Key)
                && !house.Applicants.ContainsKey(row.Key)
                && Guilds.Of(turn, row.Key).Id == 0)
            .OrderBy(static row => Math.Abs(row.Value.Ahead)).Select(static row => row.Key).FirstOrDefault();

    /// <summary>
    /// What joining and founding both ask first: the function is open, the player has no guild, and
    /// the wait set by GoHome is over.
    /// </summary>
    private static void CheckFree(Turn turn)
    {
        var book = turn.Of<GuildBook>();
        if (!Functions.IsOpen(turn, Guilds.Function))
            throw new Refusal("level_too_low");
        if (book.Mine != 0)
            throw new Refusal("has_guild");
        if (book.MayJoinAt > turn.Now)
            throw new Refusal("guild_wait");
    }

    /// <summary>Asks a guild to be let in; the first that would, when none is named.</summary>
    private static void Join(Call call)
    {
        CheckFree(call);
        var (book, id) = (call.Of<GuildBook>(), call.Asked.Long("arg1"));
        // All runs from the greatest down, so the pick is the greatest guild with room that takes
        // the player's level. Without one the number stays 0 and is left to Find.
        if (id == 0)
            id = Guilds.All(call).FirstOrDefault(guild =>
                guild.House.MinLevel <= call.Ledger.Level && guild.House.Members.Count < Room(guild.House)).Id;
        var house = Guilds.Find(call, id);
        if (book.Asked.Exists(knock => knock.Guild == id))
            throw new Refusal("guild_asked");
        if (house.MinLevel > call.Ledger.Level)
            throw new Refusal("level_too_low");
        if (house.Members.Count >= Room(house))
            throw new Refusal("guild_full");
        // The knock and its timer share the same delay, so Attend finds it due when it runs. The
        // room is looked at again then, as it may have changed.
        book.Asked.Add(new Knock(id, call.Now + Knocking));
        call.Server.Later(call.Player, Knocking, Attend);
        call.Reply["auj"] = book.Asked.Select(static knock => (int)knock.Guild).ToArray();
    }

    private static void Found(Call call)
    {
        CheckFree(call);
        var (book, title) = (call.Of<GuildBook>(), call.Asked.Text("arg1").Trim());
        if (title.Length < ShortestTitle)
            throw new Refusal("name_too_short");
        if (title.Length > LongestTitle)
            throw new Refusal("name_too_long");
        Players.CheckWords(call, title);
        // Compared with the guilds of the book and of the tables, without regard to case.
        if (Guilds.All(call).Exists(guild =>
            Guilds.TitleOf(call, guild.Id, guild.House).Equals(title, StringComparison.OrdinalIgnoreCase)))
            throw new Refusal("guild_name_taken");
        var house = new House { Title = title, Founded = call.Now, NextGuest = call.Now + FirstGuest, Level = 1 };
        Furnish(call, house);
        // Paid after all checks of title and furnishing, so that a refused wish costs nothing, and
        // before the guild goes into the book.
        call.Ledger.Pay(Thing.Diamonds, Price);
        // One above the highest number in the book, but at least the first for founded guilds: an
        // empty book gives 10101, one with 7 and 10101 gives 10102.
        var id = Math.Max(FirstFounded, book.Houses.Keys.DefaultIfEmpty().Max() + 1);
        house.Members[call.Player] = new Member { Post = Posts.Master, Day = call.Today };
        (book.Houses[id], book.Mine) = (house, id);
        // A request left here would come due once the player has left this guild, and let them in
        // elsewhere unasked.
        book.Asked.Clear();
        Guilds.Note(call, house, GuildNews.Founded, call.Player);
        TellPlayer(call, NewPost, id, house);
        call.Server.Later(call.Player, FirstGuest, Attend);
        call.TellAfterwards(Say.News, new Body { ["code"] = FoundedNews, ["guild"] = title,
            ["name"] = call.Of<Role>().PlayerName });
        Chat.Mention(call, "founded", title);
    }

    /// <summary>Takes over what the game sent of emblem, motto and who may join; what is missing stays as it was.</summary>
    private static void Furnish(Call call, House house)
    {
        // The level falls back to what the guild has, as emblem and openness do further down; the
        // motto is taken as it comes, so an empty one replaces the old.
        var (motto, icon, level) = (call.Asked.Text("arg2").Trim(), call.Asked.Text("arg3"),
            call.Asked.Int("minlv", house.MinLevel));
        if (motto.Length > LongestMotto)
            throw new Refusal("name_too_long");
        if (motto.Length > 0)
            Players.CheckWords(call, motto);
        // Stands before the first assignment, so a refusal leaves the guild as it was. A level of
        // 0 is allowed and becomes 1 below.
        if (icon.Length > 0 && !Icons.Contains(icon) || level is < 0 or > HighestLevelAsked)
            throw new Refusal("wrong_choice");
        house.Motto = motto;
        house.Icon = icon.Length > 0 ? icon : house.Icon.Length > 0 ? house.Icon : Icons[0];
        house.MinLevel = Math.Max(1, level);
        house.IsOpen = call.Asked.Int("autojoin", house.IsOpen ? 1 : 0) == 1;
    }

    /// <summary>
    /// Opening the guild also lets in everybody who is waiting. NextGuest counts applicants against
    /// the room together with members, and this loop relies on it.
    /// </summary>
    private static void Change(Call call)
    {
        var (_, house) = Guilds.Need(call, GuildRight.Change);
        Furnish(call, house);
        if (!house.IsOpen)
            return;
        // Copied first, because Admit takes each one out of the same collection.
        foreach (var who in house.Applicants.Keys.ToArray())
            Admit(call, house, who, call.Now);
        GuildFlags.Tell(call);
    }

    /// <summary>
    /// A guildmaster must hand over the post or dissolve the guild. The House stays in the book, so
    /// its members and log are still there if the player comes back.
    /// </summary>
    private static void Leave(Call call)
    {
        var (id, house) = Guilds.Need(call);
        if (house.Members[call.Player].Post == Posts.Master)
            throw new Refusal("guild_last");
        GuildTalk.Mention(call, "left");
        house.Members.Remove(call.Player);
        Guilds.Note(call, house, GuildNews.Left, call.Player);
        GoHome(call, id, house);
    }

    private static void Dissolve(Call call)
    {
        var (id, house) = Guilds.Need(call, GuildRight.Dissolve);
        if (house.Members.Count > 1)
            throw new Refusal("guild_last");
        call.Of<GuildBook>().Houses.Remove(id);
        GoHome(call, id, house);
    }

    /// <summary>
    /// The common end of leaving and dissolving. The House is passed in because after Dissolve the
    /// book no longer has it, while its wait and title are still needed.
    /// </summary>
    private static void GoHome(Call call, long id, House house)
    {
        var book = call.Of<GuildBook>();
        (book.Mine, book.MayJoinAt) = (0, call.Now + GuildGifts.WaitAfter(call.Tables, house));
        call.Tell(Say.GuildChanged, new Body { ["tp"] = IsOut, ["ui"] = 0, ["un"] = "", ["up"] = Posts.None });
        GuildFlags.Tell(call);
        Post.Send(call, "guild_left", words: Guilds.TitleOf(call, id, house));
    }

    private static void AnswerApplicant(Call call)
    {
        var ((_, house), who, answer) = (Guilds.Need(call, GuildRight.Admit), call.Asked.Long("arg1"), call.Asked.Int("arg2"));
        if (answer is not (Accept or Refuse))
            throw new Refusal("wrong_choice");
        if (!house.Applicants.ContainsKey(who))
            throw new Refusal("not_found");
        // Only accepting needs room; turning somebody away works in a full guild too.
        if (answer == Accept && house.Members.Count >= Room(house))
            throw new Refusal("guild_full");
        if (answer == Accept)
            Admit(call, house, who, call.Now);
        else
            TurnAway(house, who);
        call.Reply["type"] = answer;
        // The flags are sent again only once the last applicant has been answered.
        if (house.Applicants.Count == 0)
            GuildFlags.Tell(call);
    }

    private static void TurnAway(House house, long who)
    {
        house.Applicants.Remove(who);
        // NextGuest passes over whoever is listed here, so they do not apply again the next day.
        house.TurnedAway.Add(who);
    }

    private static void Remove(Call call)
    {
        var ((_, house), who) = (Guilds.Need(call, GuildRight.Remove), call.Asked.Long("arg1"));
        // Called for its refusals alone: it stops the removal of strangers, of equals and of the
        // player themselves, whose post is not below their own.
        _ = Lower(call, house, who);
        house.Members.Remove(who);
        house.TurnedAway.Add(who);
        Guilds.Note(call, house, GuildNews.Removed, call.Player, who);
    }

    private static void GivePost(Call call)
    {
        var (who, post) = (call.Asked.Long("arg1"), call.Asked.Int("pos"));
        if (post is not (Posts.Deputy or Posts.Master))
            throw new Refusal("wrong_choice");
        // Making a guildmaster asks for the right to hand over, which only the guildmaster has; a
        // deputy's own right reaches as far as naming a deputy.
        var (id, house) = Guilds.Need(call, post == Posts.Master ? GuildRight.HandOver : GuildRight.Appoint);
        var (own, member) = (house.Members[call.Player], Lower(call, house, who));
        if (member.Post == post)
            throw new Refusal("nothing_to_do");
        member.Post = post;
        Guilds.Note(call, house, GuildNews.NewPost, call.Player, who, post);
        // A guildmaster (5) who names a deputy (3) keeps their post. With equal numbers, 5 and 5
        // or 3 and 3, the post passes on and the giver becomes a plain member.
        if (own.Post > post)
            return;

        // There is one guildmaster, and a deputy has no post to give but their own.
        own.Post = Posts.Member;
        TellPlayer(call, NewPost, id, house);
    }

    /// <summary>A member of lower post than the player's.</summary>
    private static Member Lower(Call call, House house, long who) =>
        house.Members.GetValueOrDefault(who) is not { } member ? throw new Refusal("not_found")
        : member.Post < house.Members[call.Player].Post ? member : throw new Refusal("guild_no_right");

    /// <summary>
    /// Needs the player among the members, so it cannot serve for leaving; GoHome sends its own
    /// message.
    /// </summary>
    private static void TellPlayer(Turn turn, int what, long id, House house) => turn.Tell(Say.GuildChanged, new Body
    {
        ["tp"] = what, ["ui"] = id, ["un"] = Guilds.TitleOf(turn, id, house), ["up"] = house.Members[turn.Player].Post,
    });

    /// <summary>
    /// Levels are worked out beside the player's present one, so they may differ from those at the
    /// time of asking. The date is the day of the request in UTC.
    /// </summary>
    private static Body[] Applicants(Turn turn, House house) => [.. house.Applicants.Select(applicant =>
    {
        var person = Person.Of(turn.Tables, applicant.Key);
        return new Body
        {
            ["playerId"] = applicant.Key, ["name"] = Guilds.NameOf(turn, applicant.Key),
            ["level"] = person.LevelBeside(turn.Ledger.Level), ["heroId"] = person.Hero,
            ["afc"] = (long)PlayerCards.PowerOf(turn, person),
            ["ct"] = DateTimeOffset.FromUnixTimeSeconds(applicant.Value)
                .ToString("yyyy-MM-dd", System.Globalization.CultureInfo.InvariantCulture),
        };
    })];
}
