using System.Text.Json;

namespace Harbour.Server;

/// <summary>A part of what is stored of a player. Its fields begin with their start values; a saved game may lack some.</summary>
internal interface ISaved
{
    /// <summary>Under which name it is stored. Never changes.</summary>
    static abstract string Name { get; }
}

/// <summary>
/// Something that happens for one player. All that it changes is stored together, then all that it says leaves; or, when it
/// is refused, nothing.
/// </summary>
internal class Turn(GameServer server, long player)
{
    private readonly Dictionary<(long Player, string Name), (object State, byte[] Stored)> states = [];

    public GameServer Server => server;

    public Tables Tables => server.Tables;

    /// <summary>0: nobody has entered the game yet.</summary>
    public long Player { get; protected set; } = player;

    /// <summary>Pays and gives.</summary>
    public Ledger Ledger => field ??= new Ledger(this);

    /// <summary>Seconds since 1970.</summary>
    public long Now => server.Time.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>The day on the player's clock.</summary>
    public DateOnly Date => DateOnly.FromDateTime(server.Time.GetLocalNow().DateTime);

    /// <summary>
    /// The same as a number, for whatever happens so often a day: each day has the one after that of the day before.
    /// </summary>
    public int Today => Date.DayNumber;

    /// <summary>What was said so far, in order.</summary>
    internal List<(long Player, int Message, Body Body)> Said { get; } = [];

    /// <summary>What is stored of this player, or of another one. Change it as you like: it is stored at the end.</summary>
    public T Of<T>(long? player = null) where T : class, ISaved, new()
    {
        var key = (player ?? Player, T.Name);
        if (states.TryGetValue(key, out var known))
            return (T)known.State;
        var text = server.Store.Document(key.Item1, T.Name);
        var state = (text is null ? null : JsonSerializer.Deserialize<T>(text)) ?? new T();
        states.Add(key, (state, JsonSerializer.SerializeToUtf8Bytes(state)));
        return state;
    }

    /// <summary>Whether this turn has looked at that part of what is stored of the player, and so may have changed it.</summary>
    public bool Touched<T>() where T : ISaved => states.ContainsKey((Player, T.Name));

    /// <summary>Tells the game something before the reply.</summary>
    public void Tell(int message, Body body) => Said.Add((Player, message, body));

    /// <summary>Stores what has changed.</summary>
    internal void Save()
    {
        Ledger.Close();
        foreach (var ((owner, name), (state, stored)) in states)
        {
            var text = JsonSerializer.SerializeToUtf8Bytes(state, state.GetType());
            if (!text.AsSpan().SequenceEqual(stored))
                server.Store.Keep(owner, name, text);
        }
    }
}

/// <summary>A request and its reply.</summary>
internal sealed class Call(GameServer server, Session session, Asked asked) : Turn(server, session.Player)
{
    public Session Session => session;

    public Asked Asked => asked;

    /// <summary>Fill it in. "ret" is added: 0, or the reason of a refusal.</summary>
    public Body Reply { get; private set; } = [];

    /// <summary>What follows the reply.</summary>
    internal List<(int Message, Body Body)> Afterwards { get; } = [];

    /// <summary>Tells the game something after the reply.</summary>
    public void TellAfterwards(int message, Body body) => Afterwards.Add((message, body));

    /// <summary>No reply yet: somebody will send it later.</summary>
    internal bool IsWaiting { get; private set; }

    public void Wait() => IsWaiting = true;

    /// <summary>From here on the request is this player's.</summary>
    public void Become(long player) => Player = player;

    /// <summary>
    /// Settles something that the game may report again because the reply was lost: the second time it gets the first reply,
    /// and nothing happens.
    /// </summary>
    /// <param name="what">The same for each report, and for nothing else that this player ever settles.</param>
    public void Once(string what, Action settle)
    {
        if (Server.Store.FirstReply(Player, what) is { } reply)
        {
            Reply = Body.Read(reply);
            return;
        }

        settle();
        Server.Store.KeepReply(Player, what, Reply.ToBytes());
    }
}
