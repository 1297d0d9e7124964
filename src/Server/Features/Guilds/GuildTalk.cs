namespace Harbour.Server;

/// <summary>
/// What members say in the guild's channel: something every few minutes, a word on each occasion, and once an evening they
/// quarrel. Whoever speaks up meanwhile makes peace.
/// </summary>
internal sealed class GuildTalk : Feature
{
    private const double Silence = 300, Greeting = 12;
    private const int EveningFrom = 17, EveningTo = 23;
    private const int Away = 3 * 24 * 3600;

    /// <summary>How a quarrel ends: what is said when the player spoke meanwhile, and when not.</summary>
    private const int Peace = 1, Sleep = 2;

    /// <summary>The third peace is remembered in a letter.</summary>
    private const int Remembered = 3;

    /// <summary>When somebody speaks next, for who is in the game.</summary>
    private readonly Dictionary<long, DateTimeOffset> next = [];

    /// <summary>Something happened in the player's guild: somebody there says a word about it.</summary>
    /// <param name="occasion">A `when` of `server_chat`.</param>
    public static void Mention(Turn turn, string occasion, string about = "")
    {
        if (Voices.Somebody(turn, Awake(turn), occasion) is not 0 and var who)
            turn.Server.Later(turn.Player, Voices.Pause(turn, who),
                later => Say(later, who, Voices.Say(later, who, occasion, about)));
    }

    /// <summary>Members of the player's guild who are there, without the player.</summary>
    public static List<long> Awake(Turn turn)
    {
        var book = turn.Of<GuildBook>();
        return book.Houses.TryGetValue(book.Mine, out var house) ? Awake(turn, house) : [];
    }

    /// <summary>
    /// Members who are there: those whose hours it is, or else the one who gets up next. Somebody always keeps the kettle warm.
    /// </summary>
    public static List<long> Awake(Turn turn, House house)
    {
        var (hour, people) = (turn.Server.Time.GetLocalNow().Hour, Person.All(turn.Tables));
        var members = house.Members.Keys.Where(people.ContainsKey).ToArray();
        List<long> awake = [.. members.Where(who => people[who].IsAbout(hour))];
        return awake.Count > 0 || members.Length == 0 ? awake
            : [members.MinBy(who =>
                people[who].Hours.Where(static (_, place) => place % 2 == 0).Min(from => (from - hour + 24) % 24))];
    }

    public override void Enter(Turn turn)
    {
        next[turn.Player] = turn.Server.Time.GetUtcNow().AddSeconds(Silence * turn.Server.Whims.NextDouble());
        var (talk, now) = (turn.Of<GuildMood>(), turn.Now);
        if (talk.LastSeen > 0 && now - talk.LastSeen > Away)
            turn.Server.Later(turn.Player, Greeting, static later => Mention(later, "back"));
        talk.LastSeen = now;
    }

    public override void Pass(GameServer server)
    {
        var now = server.Time.GetUtcNow();
        foreach (var (player, due) in next)
        {
            if (due > now)
                continue;
            next[player] = now.AddSeconds(Silence);
            if (server.Playing.ContainsKey(player))
                server.Do(player, Chatter);
            else
                next.Remove(player);
        }
    }

    private static void Chatter(Turn turn)
    {
        if (Guilds.Mine(turn) is null)
            return;
        turn.Of<GuildMood>().LastSeen = turn.Now;
        if (!Quarrel(turn) && Voices.Somebody(turn, Awake(turn), "quay") is not 0 and var who)
            Say(turn, who, Voices.Say(turn, who, "quay"));
    }

    /// <summary>The guild's own quarrel, if it is time and all of them are there.</summary>
    private static bool Quarrel(Turn turn)
    {
        var (mood, hour) = (turn.Of<GuildMood>(), turn.Server.Time.GetLocalNow().Hour);
        if (mood.QuarrelDay == turn.Today || hour is < EveningFrom or >= EveningTo
            || turn.Of<GuildBook>() is not { Mine: var guild, Houses: var houses })
            return false;
        var lines = turn.Tables.Rows<Chat.SceneLine>("server_scenes").Values.Where(line => line.Guild == guild).ToArray();
        var members = houses[guild].Members;
        if (lines.Length == 0 || !lines.All(line => members.ContainsKey(line.Who)))
            return false;
        (mood.QuarrelDay, var since, var after) = (turn.Today, turn.Now, 0.0);
        foreach (var line in lines.Where(static line => line.Ending == 0))
        {
            after += line.Wait;
            turn.Server.Later(turn.Player, after, later => Say(later, line.Who, Voices.Fill(later, line.Text)));
        }

        after += lines.Where(static line => line.Ending > 0).Select(static line => line.Wait).DefaultIfEmpty().Max();
        turn.Server.Later(turn.Player, after, later => End(later, lines, since));
        return true;
    }

    private static void End(Turn turn, Chat.SceneLine[] lines, long since)
    {
        var mood = turn.Of<GuildMood>();
        var ending = mood.PlayerSpoke >= since ? Peace : Sleep;
        if (Array.Find(lines, line => line.Ending == ending) is { } last)
            Say(turn, last.Who, Voices.Fill(turn, last.Text));
        if (ending == Peace && ++mood.Peaces == Remembered)
            Server.Post.Send(turn, "peace", lines[0].Who);
    }

    private static void Say(Turn turn, long who, string text)
    {
        if (turn.Of<GuildBook>().Mine != 0)
            Chat.SayInGuild(turn, who, text);
    }
}

/// <summary>How the guild's members feel about each other and the player.</summary>
internal sealed class GuildMood : ISaved
{
    public static string Name => "guild talk";

    public int QuarrelDay { get; set; }

    /// <summary>How often the player has ended a quarrel.</summary>
    public int Peaces { get; set; }

    /// <summary>When the player last said something there, and was last seen, in seconds since 1970.</summary>
    public long PlayerSpoke { get; set; }

    public long LastSeen { get; set; }
}
