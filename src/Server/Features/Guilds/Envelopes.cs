namespace Harbour.Server;

/// <summary>
/// Envelopes with money that go round in a guild: the player hands some out, a neighbour one a day, and the guild itself on great
/// days. Each member takes one share. The player's waits for an hour, as neighbours are quick.
/// </summary>
internal sealed class Envelopes : Feature
{
    /// <summary>The kinds that come from the guild itself.</summary>
    public const int GuestAsleep = 7, NewLevel = 8;

    private const int Waiting = 0, Taken = 1, AllGone = 2, Expired = 3;

    /// <summary>
    /// Seconds that an envelope lies there, and after which it is forgotten. Who comes at the same hour every day finds
    /// yesterday's: it mustn't end while they reach for it.
    /// </summary>
    private const int Lasts = 30 * 3600, Remembered = 4 * 24 * 3600;

    private const int PlayersShareWaits = 3600;
    private const int OfDay = 1;
    private const int News = 20018;

    /// <summary>A small guild hands out small envelopes.</summary>
    private const int Small = 10, KindsOfNeighbours = 3;

    /// <summary>
    /// Seconds after which a neighbour thinks of it once the player is there, and between two looks at the date.
    /// </summary>
    private const int FirstThought = 40, NextThought = 300;

    /// <summary>When somebody looks whether today's envelope is still to come, for who is in the game.</summary>
    private readonly Dictionary<long, DateTimeOffset> next = [];

    /// <summary>Which envelopes the player wants to see, as the game numbers the pages.</summary>
    private enum Page { ToOpen = 0, All = 1, Past = 3 }

    public override void Answer(Answers on)
    {
        on.Message(Ask.Envelopes, static call =>
        {
            var page = (Page)call.Asked.Int("type");
            call.Reply["type"] = (int)page;
            call.Reply["list"] = Lying(call).Where(envelope => page switch
            {
                Page.ToOpen => StateOf(call, envelope) == Waiting,
                Page.All => envelope.At + Lasts > call.Now,
                Page.Past => StateOf(call, envelope) != Waiting,
                _ => throw new Refusal("wrong_choice"),
            }).Select(envelope => new Body
            {
                ["id"] = envelope.Id, ["state"] = StateOf(call, envelope),
                ["remainTime"] = (int)Math.Max(0, envelope.At + Lasts - call.Now),
                ["getCount"] = envelope.Takers.Count, ["name"] = NameOf(call, envelope), ["tId"] = envelope.Kind,
            }).ToArray();
            GuildFlags.Tell(call);
        });
        on.Message(Ask.OpenEnvelope, static call =>
        {
            var envelope = Find(call);
            switch (StateOf(call, envelope))
            {
                case Taken:
                    throw new Refusal("already_taken");
                case AllGone or Expired:
                    throw new Refusal("too_late");
            }

            var share = Take(envelope, call.Player, call.Now);
            call.Ledger.Give((int)call.Tables.Row<Row>("guild_red", envelope.Kind).RedPacket[0], share);
            GuildFlags.Tell(call);
        });
        on.Message(Ask.Envelope, static call =>
        {
            var envelope = Find(call);
            (call.Reply["id"], call.Reply["tId"], call.Reply["getnum"]) = (envelope.Id, envelope.Kind, envelope.Takers.Count);
            call.Reply["list"] = envelope.Takers.Select(taker => new Body
            {
                ["playerId"] = taker.Who, ["getTime"] = taker.At, ["name"] = Guilds.NameOf(call, taker.Who),
                ["getnum"] = taker.Share,
            }).ToArray();
        });
        on.Message(Ask.HandOutEnvelope, static call =>
        {
            var ((id, house), kind) = (Guilds.Need(call), call.Asked.Int("tId"));
            if (call.Tables.Row<Row>("guild_red", kind) is not { Consume: { } price, Reward: { } thanks })
                throw new Refusal("wrong_choice");
            if (LeftToday(call, kind) <= 0)
                throw new Refusal("limit_reached");
            call.Ledger.Pay([price]);
            call.Ledger.Give(thanks);
            call.Of<EnvelopeBook>().Sent.Add(kind);
            HandOut(call, id, house, kind, call.Player);
        });
        on.Message(Ask.EnvelopesLeft, static call =>
        {
            Guilds.Need(call);
            call.Reply["list"] = call.Tables.Rows<Row>("guild_red").Where(static row => row.Value.Consume != null)
                .Select(row => new Body { ["tid"] = row.Key, ["count"] = LeftToday(call, (int)row.Key) }).ToArray();
        });
    }

    /// <summary>Somebody hands an envelope out, and those who are there run for it.</summary>
    /// <param name="by">0 for the guild itself.</param>
    public static void HandOut(Turn turn, long guild, House house, int kind, long by = 0)
    {
        var (book, row) = (turn.Of<EnvelopeBook>(), turn.Tables.Row<Row>("guild_red", kind));
        var envelope = new Envelope { Id = ++book.Last, Guild = guild, Kind = kind, By = by, At = turn.Now,
            Shares = Split(turn.Server.Chance, row.RedPacket[1], row.Number) };
        var (awake, hour) = (GuildTalk.Awake(turn, house), turn.Server.Time.GetLocalNow());
        foreach (var who in house.Members.Keys)
        {
            if (Person.All(turn.Tables).GetValueOrDefault(who) is not { } person)
                continue;

            // Whoever sleeps finds it later.
            var hours = awake.Contains(who) ? 0
                : Enumerable.Range(1, 24).First(hours => hours == 24 || person.IsAbout(hour.AddHours(hours).Hour));
            envelope.Coming[who] = turn.Now + hours * 3600 + 3 + (int)(17 * Rankings.Trait(who, envelope.Id));
        }

        book.Envelopes.Add(envelope);
        turn.Tell(Say.Envelope, new Body { ["id"] = envelope.Id });
        turn.Tell(Say.News, new Body { ["code"] = News, ["name"] = NameOf(turn, envelope) });
        GuildTalk.Mention(turn, "envelope");
        GuildFlags.Tell(turn);
    }

    /// <summary>There is something for the player to open.</summary>
    public static bool IsWaiting(Turn turn) => Lying(turn).Any(envelope => StateOf(turn, envelope) == Waiting);

    /// <summary>The game forgets between two days which envelopes wait.</summary>
    public override void Enter(Turn turn)
    {
        next[turn.Player] = turn.Server.Time.GetUtcNow().AddSeconds(FirstThought);
        foreach (var envelope in Lying(turn).Where(envelope => StateOf(turn, envelope) == Waiting))
            turn.Tell(Say.Envelope, new Body { ["id"] = envelope.Id });
    }

    public override void Pass(GameServer server)
    {
        var now = server.Time.GetUtcNow();
        foreach (var (player, due) in next)
        {
            if (due > now)
                continue;
            next[player] = now.AddSeconds(NextThought);
            if (server.Playing.ContainsKey(player))
                server.Do(player, ThinkOfOthers);
            else
                next.Remove(player);
        }
    }

    /// <summary>Once a day a member who is there hands something out.</summary>
    private static void ThinkOfOthers(Turn turn)
    {
        var book = turn.Of<EnvelopeBook>();
        if (book.Day == turn.Today || Guilds.Mine(turn) is not var (id, house)
            || GuildTalk.Awake(turn, house) is not { Count: > 0 } there)
            return;
        var (who, luck) = (there[(int)(there.Count * Rankings.Trait(id, turn.Today))],
            Rankings.Trait(turn.Today, (int)(id % Small)));
        book.Day = turn.Today;
        HandOut(turn, id, house, house.Members.Count < Small ? 1 : 1 + (int)(KindsOfNeighbours * luck), who);
    }

    /// <summary>The envelopes in the player's guild, as they are now.</summary>
    private static IEnumerable<Envelope> Lying(Turn turn)
    {
        var (book, guild) = (turn.Of<EnvelopeBook>(), turn.Of<GuildBook>().Mine);
        book.Envelopes.RemoveAll(envelope => envelope.At + Remembered < turn.Now);
        var mine = guild == 0 ? [] : book.Envelopes.Where(envelope => envelope.Guild == guild).ToList();
        mine.ForEach(envelope => LetTake(turn, envelope));
        return mine;
    }

    private static Envelope Find(Call call)
    {
        Guilds.Need(call);
        return Lying(call).FirstOrDefault(envelope => envelope.Id == call.Asked.Int("id")) ?? throw new Refusal("not_found");
    }

    /// <summary>The neighbours take what they came for, in their order.</summary>
    private static void LetTake(Turn turn, Envelope envelope)
    {
        foreach (var (who, comes) in envelope.Coming.OrderBy(static one => one.Value).ToArray())
        {
            var isLast = envelope.Takers.Count == envelope.Shares.Length - 1 && !envelope.Has(turn.Player);
            var at = isLast ? Math.Max(comes, envelope.At + PlayersShareWaits) : comes;
            if (at > turn.Now || at > envelope.At + Lasts || envelope.Takers.Count == envelope.Shares.Length)
                break;
            Take(envelope, who, at);
            envelope.Coming.Remove(who);
        }
    }

    private static long Take(Envelope envelope, long who, long at)
    {
        var share = envelope.Shares[envelope.Takers.Count];
        envelope.Takers.Add(new Taker(who, at, share));
        return share;
    }

    private static int StateOf(Turn turn, Envelope envelope) => envelope.Has(turn.Player) ? Taken
        : envelope.Takers.Count == envelope.Shares.Length ? AllGone
        : envelope.At + Lasts <= turn.Now ? Expired : Waiting;

    private static string NameOf(Turn turn, Envelope envelope) =>
        envelope.By != 0 ? Guilds.NameOf(turn, envelope.By)
        : Guilds.TitleOf(turn, envelope.Guild, Guilds.Find(turn, envelope.Guild));

    private static int LeftToday(Turn turn, int kind)
    {
        var book = turn.Of<EnvelopeBook>();
        if (book.SentDay != turn.Today)
            (book.SentDay, book.Sent) = (turn.Today, []);
        return OfDay - book.Sent.Count(sent => sent == kind);
    }

    /// <summary>Shares of which each is something, and none is known before.</summary>
    private static long[] Split(Random chance, long all, int shares)
    {
        var (split, rest) = (new long[shares], all - shares);
        for (var at = 0; at < shares; at++)
        {
            var share = at == shares - 1 ? rest : Math.Min(rest, chance.NextInt64(2 * rest / (shares - at) + 1));
            split[at] = 1 + share;
            rest -= share;
        }

        return split;
    }

    /// <param name="RedPacket">What is in it, and how much.</param>
    /// <param name="Number">For how many.</param>
    /// <param name="Consume">What it costs; nothing for those that only the guild hands out.</param>
    /// <param name="Reward">What comes back to the giver.</param>
    private sealed record Row(long[] RedPacket, int Number, long[]? Consume, long[][]? Reward);
}

/// <summary>The envelopes around a player.</summary>
internal sealed class EnvelopeBook : ISaved
{
    public static string Name => "envelopes";

    /// <summary>The number of the last one.</summary>
    public int Last { get; set; }

    public List<Envelope> Envelopes { get; set; } = [];

    /// <summary>The last day on which a neighbour thought of it.</summary>
    public int Day { get; set; }

    /// <summary>The kinds that the player has handed out on that day.</summary>
    public int SentDay { get; set; }

    public List<int> Sent { get; set; } = [];
}

/// <summary>An envelope in a guild.</summary>
internal sealed class Envelope
{
    public int Id { get; set; }

    public long Guild { get; set; }

    public int Kind { get; set; }

    /// <summary>Who handed it out; 0 for the guild.</summary>
    public long By { get; set; }

    public long At { get; set; }

    /// <summary>What each gets, in the order in which they come.</summary>
    public long[] Shares { get; set; } = [];

    public List<Taker> Takers { get; set; } = [];

    /// <summary>When each neighbour comes for a share.</summary>
    public OrderedDictionary<long, long> Coming { get; set; } = [];

    public bool Has(long who) => Takers.Exists(taker => taker.Who == who);
}

/// <summary>Somebody who has taken their share.</summary>
internal sealed record Taker(long Who, long At, long Share);
