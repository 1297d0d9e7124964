/*
 * Answers the game's questions about guilds and gives the other guild classes their common
 * lookups. A guild is either stored in the player's GuildBook or known only from the table
 * server_guilds, from which FromTables builds a House anew at each request. The book goes before
 * the tables, and a change lasts only in a House that the book holds. Mine brings the gifts up to
 * date before it hands out the player's guild; Need adds the check of rights, and All the ranking.
 * The handlers in Answer turn what these return into message bodies, mostly through the two
 * Describe methods.
 */
namespace Harbour.Server;

/// <summary>
/// The guilds: which there are, who is in them, and what the game shows of them. Whoever comes and goes is in
/// <see cref="Membership"/>, what they give in <see cref="GuildGifts"/>, what they say in <see cref="GuildTalk"/>.
/// </summary>
internal sealed class Guilds : Feature
{
    /// <summary>The number under which the function opens.</summary>
    public const int Function = 20;

    /// <summary>
    /// PageSize is both the usual and the largest number of guilds in one answer. LogLength bounds
    /// what Note keeps as well as what one question about the log returns.
    /// </summary>
    private const int PageSize = 10, LogLength = 100;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Guilds, static call =>
        {
            var (book, all) = (call.Of<GuildBook>(), All(call));
            call.Reply["auj"] = book.Asked.Select(static knock => (int)knock.Guild).ToArray();
            // Until this moment, in seconds since 1970, Membership refuses both joining and
            // founding.
            call.Reply["jointime"] = book.MayJoinAt;

            // Whoever goes on after the last page sees the first one again.
            var (size, first) = (Math.Clamp(call.Asked.Int("arg1", PageSize), 1, PageSize), Math.Max(1, call.Asked.Int("arg2")));
            // The second argument counts guilds from 1, not pages: with 12 guilds and a size of
            // 10, 11 gives the last two and 13 starts again at the first. The rank is the place in
            // the whole list, not on the page.
            call.Reply["item"] = all.Skip(first > all.Count ? 0 : first - 1).Take(size)
                .Select(guild => Describe(call, guild.Id, guild.House, all.IndexOf(guild) + 1)).ToArray();
        });
        on.Message(Ask.FindGuild, static call =>
        {
            var (wanted, all) = (call.Asked.Text("arg1").Trim(), All(call));

            // The game searches without spaces.
            var found = all.Where(guild => $"{guild.Id}" == wanted
                || Words(TitleOf(call, guild.Id, guild.House)).Contains(Words(wanted), StringComparison.OrdinalIgnoreCase))
                .OrderBy(guild => TitleOf(call, guild.Id, guild.House).Length).FirstOrDefault();
            // Empty text is contained in every title, hence the check of the length; without a hit
            // the tuple is its default and its House null. Of several hits the shortest title
            // wins, so "sea" finds "Sea" before "Sea Wolves"; between equal lengths the higher
            // guild wins, as OrderBy keeps the order of All.
            if (wanted.Length > 0 && found.House != null)
                call.Reply["item"] = Describe(call, found.Id, found.House, all.IndexOf(found) + 1);

            static string Words(string title) => title.Replace(" ", "", StringComparison.Ordinal);
        });
        on.Message(Ask.MyGuild, static call =>
        {
            // Need has the gifts reckoned first, so the level and the sums read below already
            // include them.
            var (id, house) = Need(call);
            call.Reply.Add(Describe(call, id, house, All(call).FindIndex(guild => guild.Id == id) + 1));
            call.Reply["autojoin"] = house.IsOpen ? 1 : 0;
            call.Reply["dep"] = house.Members.Values.Sum(member => member.TodayOn(call.Today));
            call.Reply["item"] = house.Members.OrderByDescending(static member => member.Value.Post)
                .ThenByDescending(static member => member.Value.Total)
                .Select(member => Describe(call, house, member.Key, member.Value)).ToArray();
        });
        on.Message(Ask.GuildMembers, static call =>
        {
            var (_, house) = Need(call);
            call.Reply["item"] = house.Members.Select(member => Describe(call, house, member.Key, member.Value)).ToArray();
        });
        on.Message(Ask.GuildLog, static call =>
        {
            var log = Need(call).House.Log;
            // Both numbers count from the newest entry backwards, while the answer itself runs
            // from old to new. With 100 entries, 20 to pass over and 30 wanted, it holds the 51st
            // to the 80th.
            var (from, count) = (Math.Max(0, call.Asked.Int("arg2")),
                Math.Clamp(call.Asked.Int("arg3", LogLength), 0, LogLength));
            call.Reply["item"] = log.SkipLast(from).TakeLast(count).Select(news => new Body
            {
                ["op_type"] = (int)news.What, ["op_time"] = news.At, ["op_playerid"] = news.By,
                ["op_name"] = NameOf(call, news.By),
                ["beop_playerid"] = news.To, ["beop_name"] = NameOf(call, news.To), ["param"] = news.Post,
            }).ToArray();
        });
    }

    public override void Login(Turn turn, Body record)
    {
        var book = turn.Of<GuildBook>();
        var house = book.Houses.GetValueOrDefault(book.Mine);
        record["unionId"] = house == null ? 0 : book.Mine;
        record["unionName"] = house == null ? "" : TitleOf(turn, book.Mine, house);
        // The indexer throws if the player is missing from the guild that Mine names, so whoever
        // changes book.Mine must change Members along with it.
        record["unionPosition"] = house?.Members[turn.Player].Post ?? Posts.None;
    }

    /// <summary>Time puts points out, too: the last share of an envelope goes, or the night takes it.</summary>
    public override void Wait(Turn turn, Body waiting)
    {
        foreach (var (flag, isLit) in GuildFlags.Of(turn))
            waiting[$"{flag}"] = isLit ? 1 : 0;
    }

    /// <summary>The player's guild and what has been given to it until now; nothing for none.</summary>
    public static (long Id, House House)? Mine(Turn turn)
    {
        var book = turn.Of<GuildBook>();
        if (!book.Houses.TryGetValue(book.Mine, out var house))
            return null;
        // Gifts are reckoned only when somebody asks for the guild here; code that reads the House
        // straight from the book sees it as it was at the last reckoning.
        GuildGifts.Reckon(turn, book.Mine, house);
        return (book.Mine, house);
    }

    /// <summary>The player's guild, or a refusal for whoever has none, or not that right in it.</summary>
    public static (long Id, House House) Need(Turn turn, GuildRight right = GuildRight.Belong)
    {
        var mine = Mine(turn) ?? throw new Refusal("no_guild");
        // Call this before changing anything, since it refuses by throwing. The House returned is
        // the one in the book, so changes to it stay.
        return Posts.May(mine.House.Members[turn.Player].Post, right) ? mine : throw new Refusal("guild_no_right");
    }

    /// <summary>All guilds, the greatest first.</summary>
    public static List<(long Id, House House)> All(Turn turn)
    {
        // Called for its effect alone: the reckoning may alter the level and filling by which the
        // list is sorted.
        Mine(turn);
        var known = turn.Of<GuildBook>().Houses;
        return
        [
            .. known.Select(static house => (house.Key, house.Value))
                .Concat(turn.Tables.Rows<GuildRow>("server_guilds").Keys.Where(id => !known.ContainsKey(id))
                    .Select(id => (id, FromTables(turn, id))))
                .OrderByDescending(static guild => guild.Item2.Level).ThenByDescending(static guild => guild.Item2.Filled),
        ];
    }

    /// <summary>A guild that anybody knows of, or a refusal.</summary>
    public static House Find(Turn turn, long id) =>
        turn.Of<GuildBook>().Houses.GetValueOrDefault(id)
        ?? (turn.Tables.Rows<GuildRow>("server_guilds").ContainsKey(id) ? FromTables(turn, id)
            : throw new Refusal("guild_missing"));

    /// <summary>The guild of the player or of a neighbour: its number, name and emblem; 0 and nothing for none.</summary>
    public static (long Id, string Title, string Icon) Of(Turn turn, long who)
    {
        // The book is searched before the tables because members come and go there, while a
        // neighbour's row goes on naming the same guild.
        foreach (var (id, house) in turn.Of<GuildBook>().Houses)
        {
            if (house.Members.ContainsKey(who))
                return (id, TitleOf(turn, id, house), house.Icon);
        }

        // HomeOf gives 0 for a guild that is in the book, as the loop above would have found the
        // neighbour if they still belonged to it. A neighbour removed from such a guild therefore
        // counts as having none.
        return HomeOf(turn, who) is not 0 and var home
            && turn.Tables.Rows<GuildRow>("server_guilds").GetValueOrDefault(home) is { } row
            ? (home, turn.Tables.Text(row.Name, turn.Server.Language), row.Icon) : (0, "", "");
    }

    /// <summary>
    /// A title of its own comes from Membership.Found; for a guild from the tables the name is
    /// looked up in the server's language.
    /// </summary>
    public static string TitleOf(Turn turn, long id, House house) =>
        house.Title ?? turn.Tables.Text(turn.Tables.Rows<GuildRow>("server_guilds").GetValueOrDefault(id)?.Name ?? "",
            turn.Server.Language);

    /// <summary>What somebody in the guild is called; "" for nobody.</summary>
    public static string NameOf(Turn turn, long who) => who == turn.Player ? turn.Of<Role>().PlayerName
        : turn.Tables.Text(Person.All(turn.Tables).GetValueOrDefault(who)?.Name ?? "", turn.Server.Language);

    /// <summary>
    /// Adds at the end with the present time, then cuts the oldest entries, so that 101 become 100.
    /// What happened at another time has to be added to the log directly.
    /// </summary>
    public static void Note(Turn turn, House house, GuildNews what, long by, long to = 0, int post = 0)
    {
        house.Log.Add(new GuildEvent(what, turn.Now, by, to, post));
        house.Log.RemoveRange(0, Math.Max(0, house.Log.Count - LogLength));
    }

    /// <summary>The guild that the tables give to a neighbour, if they are still in it.</summary>
    private static long HomeOf(Turn turn, long who) =>
        Person.All(turn.Tables).GetValueOrDefault(who) is { } person && !turn.Of<GuildBook>().Houses.ContainsKey(person.Guild)
        ? person.Guild : 0;

    /// <summary>
    /// Makes up a past that fits the guild's level: its age follows from the gifts it must have
    /// had, and its members' totals and its log follow from its age. Nothing is stored here; the
    /// House lasts only if the caller puts it in the book.
    /// </summary>
    private static House FromTables(Turn turn, long id)
    {
        var row = turn.Tables.Row<GuildRow>("server_guilds", id);
        var (days, next) = (0L, GuildGifts.NeededFor(turn.Tables, row.Level));
        // Each level already passed adds the days its gifts would take, rounded down: a need of
        // 1000 at 300 a day would add 3. A guild of level 1 adds none.
        for (var level = 1; level < row.Level; level++)
            days += GuildGifts.NeededFor(turn.Tables, level) / GuildGifts.UsualOfDay;
        // The filling is a tenth of what the next level needs, plus seven tenths of it times the
        // trait: for a need of 1000 and a trait of 0.5 that is 450.
        var house = new House
        {
            Icon = row.Icon, MinLevel = row.MinLevel, Level = row.Level,
            Filled = (long)(next * (0.1 + 0.7 * Rankings.Trait(id, row.Level))),
        };
        // The extra day keeps the founding in the past even when all the divisions come to 0.
        days += 1 + house.Filled / GuildGifts.UsualOfDay;
        house.Founded = turn.Now - days * 24 * 3600;
        // The row alone is not enough: Of looks in the book first, so a neighbour who has
        // meanwhile joined a guild there is not listed here too.
        foreach (var (who, person) in Person.All(turn.Tables)
            .Where(person => person.Value.Guild == id && Of(turn, person.Key).Id == id))
        {
            house.Members[who] = new Member { Post = person.Post, Day = turn.Today - 1, Total = days * GuildGifts.UsualOf(who) };
            if (person.Post == Posts.Master)
                house.Log.Insert(0, new GuildEvent(GuildNews.Founded, house.Founded, who));
            else
                house.Log.Add(new GuildEvent(GuildNews.Joined,
                    house.Founded + (long)((turn.Now - house.Founded) * Rankings.Trait(who, 3)), who, who));
        }

        // The traits scatter the joining times, so the entries must be put in order: Note cuts
        // from the front and the log is read from the end.
        house.Log.Sort(static (one, other) => one.At.CompareTo(other.At));
        return house;
    }

    /// <summary>
    /// The motto comes from the tables only while it is null; an empty one set by a member is shown
    /// empty. The founding date is the day in UTC.
    /// </summary>
    private static Body Describe(Turn turn, long id, House house, int rank) => new()
    {
        ["ui"] = id, ["un"] = TitleOf(turn, id, house), ["ic"] = house.Icon, ["lv"] = house.Level, ["ci"] = house.Master,
        ["cn"] = NameOf(turn, house.Master),
        ["cp"] = house.Members.Count, ["mp"] = Membership.Room(house), ["ep"] = house.Filled, ["minlv"] = house.MinLevel,
        ["mo"] = house.Motto ?? turn.Tables.Text(turn.Tables.Rows<GuildRow>("server_guilds").GetValueOrDefault(id)?.Manifesto
            ?? "", turn.Server.Language),
        ["ct"] = DateTimeOffset.FromUnixTimeSeconds(house.Founded)
            .ToString("yyyy-MM-dd", System.Globalization.CultureInfo.InvariantCulture),
        ["rank"] = rank,
    };

    private static Body Describe(Turn turn, House house, long who, Member member)
    {
        var body = new Body
        {
            ["id"] = who, ["nm"] = NameOf(turn, who), ["up"] = member.Post, ["adn"] = member.Total,
            ["wdn"] = member.WeekOn(turn.Today), ["afc"] = (long)PowerOf(turn, who),
        };
        // The player's values come from their own saved state, a neighbour's from the tables and
        // the hour.
        if (who == turn.Player)
        {
            var role = turn.Of<Role>();
            (body["ac"], body["lv"], body["ol"], body["logout"]) = (0, turn.Ledger.Level, 1, turn.Now);
            (body["pt"], body["sd"]) = (role.Hero, turn.Of<Roster>().Heroes.GetValueOrDefault(role.Hero)?.Outfit ?? 0);
            return body;
        }

        var (person, now) = (Person.Of(turn.Tables, who), turn.Server.Time.GetLocalNow());
        (body["ac"], body["lv"], body["ol"]) =
            (who, person.LevelBeside(turn.Ledger.Level), GuildTalk.Awake(turn, house).Contains(who) ? 1 : 0);
        (body["pt"], body["sd"]) = (person.Hero, HeroRow.Of(turn.Tables, person.Hero).SkinId?.FirstOrDefault() ?? 0);
        // Looks back hour by hour for the last one in which the neighbour was about, and gives its
        // end as the time they left. At 14:20:30, for somebody last about from 11 to 12, the third
        // step hits, two full hours remain, and the result is 12:00:00. Without any hit it is 23
        // hours.
        var hoursAway = Enumerable.Range(1, 24).FirstOrDefault(hours => person.IsAbout(now.AddHours(-hours).Hour), 24) - 1;
        body["logout"] = turn.Now - hoursAway * 3600 - now.Minute * 60 - now.Second;
        return body;
    }

    private static double PowerOf(Turn turn, long who) => who == turn.Player ? Heroes.TopPower(turn)
        : PlayerCards.PowerOf(turn, Person.Of(turn.Tables, who));

    private sealed record GuildRow(string Name, string? Manifesto, string Icon, int Level, int MinLevel);
}
