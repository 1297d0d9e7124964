using Microsoft.Data.Sqlite;

namespace Harbour.Server;

/// <summary>What a server is started with.</summary>
public sealed record ServerOptions
{
    /// <summary>Where it keeps what players have reached.</summary>
    public required string Home { get; init; }

    /// <summary>The content pack, whose tables it plays by.</summary>
    public required string Pack { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>The same seed gives the same luck.</summary>
    public int Seed { get; init; }

    /// <summary>How many can be in the game at once; others wait in a queue.</summary>
    public int Places { get; init; } = 1000;

    /// <summary>Players may jump to any task: for those who try things out.</summary>
    public bool ObeysDevelopers { get; init; }

    /// <summary>Takes the server's notes.</summary>
    public Action<string> Log { get; init; } = Console.Error.WriteLine;
}

/// <summary>
/// Where the game finds the server. The ports differ: the game opens no second connection to where it is connected already.
/// </summary>
public sealed record ServerAddress(string Host, int LoginPort, int GamePort);

/// <summary>
/// The game's server. It answers requests at once, on the thread that brings them; connections and web pages are shells
/// around it.
/// </summary>
public sealed class GameServer : IDisposable
{
    private readonly Feature[] features =
    [
        new Accounts(), new Harbourmaster(), new GiftCodes(), new Players(), new Profile(), new Scenes(), new Heroes(),
        new HeroGrowth(), new Gear(), new Loadouts(), new Combining(), new Forge(), new Runes(), new RuneTrade(), new Bag(),
        new GrowingEnergy(), new Functions(), new MainTasks(), new SideTasks(), new Developers(), new TownGuide(),
        new DailyTasks(), new Bounties(), new Pets(), new PetGrowth(), new Mounts(), new Reminders(), new Friends(),
        new Letterbox(), new Following(), new Sparring(), new Post(), new Purchases(), new Vip(), new TopUps(), new FirstWeek(),
        new Bags(), new BellTower(), new Mall(), new OutfitGifts(), new CornerShop(), new GoldForDiamonds(),
        new EnergyForDiamonds(), new Guilds(), new Membership(), new GuildGifts(), new GuildTalk(), new Envelopes(),
        new FruitTree(), new Drinks(), new GuildGuest(), new Sharing(), new RedFlags(),
        new Chapters(), new Levels(), new Supplies(), new LargeGuests(), new Teams(), new TeamVisits(), new Rankings(),
        new PlayerCards(), new Titles(), new Advice(), new Arena(), new Courts(), new Fields(), new Lighthouse(),
        new Breakwater(), new BeyondTheChart(), new Chat(),

        // Sees what the others have counted.
        new Followers(), new TeamPower(), new SignIn(), new Meals(), new TimeGifts(), new FundAndPacks(), new WelcomeGifts(),
            new Festival(), new Achievements(), new PurchaseBadges(), new Badges(),
    ];

    private readonly ServerOptions options;
    private readonly Answers answers = new();
    private readonly Lock gate = new();

    /// <summary>What will happen to players, by when it is due.</summary>
    private readonly PriorityQueue<(long Player, Action<Turn> Operation), DateTimeOffset> coming = new();

    private readonly Updates updates;

    internal Replays Replays { get; }

    public GameServer(ServerOptions options)
    {
        this.options = options;
        Tables = new Tables(Path.Combine(options.Pack, "server.db"));
        Tables.Check();
        _ = CodeOf(""); // whatever fails later, the words for it are there
        Directory.CreateDirectory(options.Home);
        updates = new Updates(Path.Combine(options.Home, "updates"));
        Replays = new Replays(Path.Combine(options.Home, "replays"));
        Store = new Store(Path.Combine(options.Home, "players.db"), options.Log);
        Chance = new Random(options.Seed);
        Whims = new Random(options.Seed);
        Queue = new EntryQueue(this);
        foreach (var feature in features)
            feature.Answer(answers);
    }

    /// <summary>What the server list tells the game. Connections in memory need no real one.</summary>
    public ServerAddress Address { get; set; } = new("127.0.0.1", 1, 2);

    internal Store Store { get; }

    internal Tables Tables { get; }

    internal Random Chance { get; }

    /// <summary>Luck for what is only said: talk never changes what anybody wins.</summary>
    internal Random Whims { get; }

    internal TimeProvider Time => options.Time;

    internal int Places => options.Places;

    internal bool ObeysDevelopers => options.ObeysDevelopers;

    /// <summary>Everybody in the game.</summary>
    internal Dictionary<long, Session> Playing { get; } = [];

    internal EntryQueue Queue { get; }

    /// <summary>In which neighbours speak: that of the game which last asked for the notices.</summary>
    internal string Language { get; set; } = "en";

    /// <summary>A connection in memory: its bytes are answered on the caller's thread.</summary>
    public MemoryConnection Connect() => new(this);

    /// <summary>What a player owns now.</summary>
    public Holdings HoldingsOf(long player) => Alone(() => Holdings.Of(new Turn(this, player)));

    /// <summary>Answers a web request.</summary>
    public PageReply Answer(PageRequest request)
    {
        if (answers.Find(request.Path) is not { } page)
            return FileReply(request.Path);
        var reply = new Body { ["ret"] = 0 };
        try
        {
            var form = new Form(request);
            reply.Add(page.IsSlow ? page.Operation(this, form) : Alone(() => page.Operation(this, form)));
        }
        catch (Exception exception)
        {
            reply = Alone(() => ReplyTo(exception, request.Path));
            reply["code"] = reply["ret"];
        }

        return PageReply.Json(reply);
    }

    /// <summary>Lets happen what time brings, without anybody asking. Call it several times a second.</summary>
    public void Pass()
    {
        lock (gate)
        {
            while (coming.TryPeek(out var next, out var due) && due <= Time.GetUtcNow())
            {
                coming.Dequeue();
                if (Playing.ContainsKey(next.Player))
                    Try(next, static (server, step) => server.Do(step.Player, step.Operation));
            }

            Try(Queue, static (_, queue) => queue.LetIn());
            foreach (var feature in features)
                Try(feature, static (server, feature) => feature.Pass(server));
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            Store.Dispose();
            updates.Dispose();
        }
    }

    /// <summary>Nothing else happens on the server meanwhile.</summary>
    internal T Alone<T>(Func<T> operation)
    {
        lock (gate)
            return operation();
    }

    /// <summary>Notes something. A log that can't be written costs no player the connection.</summary>
    internal void Log(string line)
    {
        try
        {
            options.Log(line);
        }
        catch (IOException)
        {
            // The disk is full, and there is nobody else to tell.
        }
    }

    internal Session Open(Action<byte[]> send, Action close) => new(this, send, close);

    internal void Take(Session session, ReadOnlySpan<byte> bytes)
    {
        lock (gate)
            session.Take(bytes);
    }

    internal void Close(Session session)
    {
        lock (gate)
            session.Close();
    }

    /// <summary>Answers a request: stores what it changed, says what is new, then replies.</summary>
    internal void Answer(Session session, int request, Asked asked)
    {
        var call = new Call(this, session, asked);
        Body reply;
        try
        {
            if (answers.Find(request) is not { } answer)
                throw new Refusal("not_open");
            if (answer.IsForPlayers && session.Player == 0)
                throw new Refusal("sign_in_again");
            Store.Together(() =>
            {
                answer.Operation(call);
                if (call.Player != 0)
                    Array.ForEach(features, feature => feature.After(call, request));
                call.Save();
            });
            reply = new Body { ["ret"] = 0 };
            reply.Add(call.Reply);
            Deliver(call);
        }
        catch (Exception exception)
        {
            reply = ReplyTo(exception, $"request {request}");
            call.Afterwards.Clear();
        }

        if (asked.Text("serial") is { Length: > 0 } serial)
            reply["serial"] = long.TryParse(serial, out var number) ? number : serial;
        if (Replies.IsAwaited(request) && !call.IsWaiting)
            session.Send(Replies.To(request), reply);
        foreach (var (message, body) in call.Afterwards)
            session.Send(message, body);
    }

    /// <summary>Lets something happen to a player whose game didn't ask for it, and tells the game if it is connected.</summary>
    internal void Do(long player, Action<Turn> operation)
    {
        var turn = new Turn(this, player);
        Store.Together(() =>
        {
            operation(turn);
            turn.Save();
        });
        Deliver(turn);
    }

    /// <summary>
    /// Lets something happen to a player in a while, if they are still in the game then. It is forgotten when the server ends:
    /// for what is only said, not for what somebody owns.
    /// </summary>
    internal void Later(long player, double seconds, Action<Turn> operation) =>
        coming.Enqueue((player, operation), Time.GetUtcNow().AddSeconds(seconds));

    internal void Begin(Turn turn) => Array.ForEach(features, feature => feature.Begin(turn));

    internal void Login(Turn turn, Body record) => Array.ForEach(features, feature => feature.Login(turn, record));

    internal void Enter(Turn turn) => Array.ForEach(features, feature => feature.Enter(turn));

    internal void Strengthen(Turn turn, int hero, double[] attributes) =>
        Array.ForEach(features, feature => feature.Strengthen(turn, hero, attributes));

    internal void Wait(Turn turn, Body waiting) => Array.ForEach(features, feature => feature.Wait(turn, waiting));

    /// <summary>A connection has ended.</summary>
    internal void Leave(Session session)
    {
        if (session.Player != 0 && Playing.GetValueOrDefault(session.Player) == session)
            Playing.Remove(session.Player);
        Queue.Leave(session);
    }

    /// <summary>Updates of the game, and records of fights: nobody needs other files.</summary>
    private PageReply FileReply(string path)
    {
        if (path.StartsWith(Updates.Address, StringComparison.Ordinal))
            return updates.Find(path[Updates.Address.Length..]) is { } update
                ? new PageReply(200, "application/octet-stream", update) : PageReply.NotFound;
        if (path.StartsWith(Replays.Address, StringComparison.Ordinal))
            return Replays.Find(path[Replays.Address.Length..]) is { } record ? new PageReply(200, "application/json", record)
                : PageReply.NotFound;
        return PageReply.NotFound;
    }

    private void Deliver(Turn turn)
    {
        foreach (var (player, message, body) in turn.Said)
            Playing.GetValueOrDefault(player)?.Send(message, body);
    }

    /// <summary>Nobody waits for an answer to what time brings. Where one thing fails, the others still happen.</summary>
    private void Try<T>(T thing, Action<GameServer, T> happen)
    {
        try
        {
            happen(this, thing);
        }
        catch (Exception exception)
        {
            Log($"time: {Describe(exception)}");
        }
    }

    private static bool IsDiskFull(Exception exception) => exception is SqliteException { SqliteErrorCode: Store.DiskFull };

    /// <summary>Where it happened only matters for what nobody expected.</summary>
    private static string Describe(Exception exception) =>
        exception is Refusal or DamagedFileException || IsDiskFull(exception) ? exception.Message : exception.ToString();

    private Body ReplyTo(Exception exception, string what)
    {
        var refusal = exception as Refusal ?? new Refusal(IsDiskFull(exception) ? "disk_full" : "server_error");
        Log($"{what}: {Describe(exception)}");
        var reply = new Body { ["ret"] = CodeOf(refusal.Message) };
        reply.Add(refusal.More);
        return reply;
    }

    private int CodeOf(string reason)
    {
        const int Failed = -1;
        foreach (var (code, notice) in Tables.Rows<Notice>("serverCode"))
        {
            if (notice.ServerName == reason)
                return (int)code;
        }

        return Failed;
    }

    private sealed record Notice(string ServerName);
}
