/*
 * Runs a whole game server inside the test process, with small tables, a clock moved by hand and
 * no network. Town writes the tables, starts the server and reaches it in two ways: Page for the
 * web services, and a Peer for the game's connection. A Peer frames each request, sends it, cuts
 * everything that came back into messages and picks out the reply. Town, server and peers share
 * one Clock, so a moved clock is seen by all of them. Kill replaces the server, and peers made
 * before it must be replaced too.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Harbour.Server.Tests;

/// <summary>A server with tables of a few rows, and games that talk to it as the real one does.</summary>
internal sealed class Town : IDisposable
{
    /// <summary>
    /// Further SQL is appended to this and run in one go, so it can add rows here but must not
    /// create a table of the same name again.
    /// </summary>
    private const string Rows = """
        CREATE TABLE serverCode (id INTEGER PRIMARY KEY, server_name TEXT);
        INSERT INTO serverCode VALUES (-9501, 'account_not_allowed'), (5, 'not_open'), (6, 'sign_in_again'), (7, 'name_taken'),
            (8, 'name_not_allowed'), (9, 'wrong_password'), (10, 'not_enough_gold'), (11, 'wrong_choice'), (12, 'gift_code_used'),
            (13, 'gift_code_wrong'), (14, 'server_error'), (15, 'not_finished'), (16, 'not_found'), (17, 'disk_full');
        CREATE TABLE playerLevelUp (id INTEGER PRIMARY KEY, exp INTEGER, power_reward INTEGER, max_power INTEGER);
        INSERT INTO playerLevelUp VALUES (1, 4, 10, 120), (2, 5, 10, 120), (3, 6, 10, 120);
        CREATE TABLE HeroPbData (ID INTEGER PRIMARY KEY, initStar INTEGER, skinId TEXT, rate1 TEXT);
        INSERT INTO HeroPbData VALUES (201001000, 1, '[901001000]', '[10, 0, 2, 1, 1]');
        CREATE TABLE HeroAttrData (ID INTEGER PRIMARY KEY, hp REAL, attack REAL);
        INSERT INTO HeroAttrData VALUES (201001001, 100, 20);
        CREATE TABLE afc (id INTEGER PRIMARY KEY, hp REAL, attack REAL, magic_resist REAL);
        INSERT INTO afc VALUES (1, 0.25, 4.5, 5);
        CREATE TABLE NastyWordsNode (id INTEGER PRIMARY KEY, sensitive TEXT);
        INSERT INTO NastyWordsNode VALUES (1, 'barnacle');
        CREATE TABLE ScenceConfigureTable ("key" INTEGER PRIMARY KEY, server_start TEXT);
        INSERT INTO ScenceConfigureTable VALUES (20000, '[32.0, 0.0, 25.0]'), (20100, '[12.0, 0.0, 9.0]');
        CREATE TABLE TransferTable (id INTEGER PRIMARY KEY, scene INTEGER, toscene INTEGER, toX REAL, toY REAL, toZ REAL);
        INSERT INTO TransferTable VALUES (1, 20100, 20000, 32, 0, 52);
        CREATE TABLE server_codes (id INTEGER PRIMARY KEY, code TEXT, item TEXT);
        INSERT INTO server_codes VALUES (1, 'EGG', '[[114000100, 500], [102010100, 3], [114000300, 10]]');
        CREATE TABLE unlockFunction (id INTEGER PRIMARY KEY, released INTEGER, unlock_task INTEGER, unlock_system_type INTEGER,
            unlock_id TEXT, reward TEXT);
        INSERT INTO unlockFunction VALUES (8, 1, 1, 1, '[81]', '[[114000200, 30]]'), (9, 1, 1, 1, '[82]', NULL);
        CREATE TABLE gongnengyukaiqi_renwu (id INTEGER PRIMARY KEY, task_parameter TEXT);
        INSERT INTO gongnengyukaiqi_renwu VALUES (81, '[1, 3]'), (82, '[10, 1]');
        CREATE TABLE recharge (id INTEGER PRIMARY KEY, type INTEGER, diamond INTEGER, prop TEXT);
        INSERT INTO recharge VALUES (3, 1, 500, '[[102010100, 2]]'), (8, 2, 0, NULL);
        CREATE TABLE vip (id INTEGER PRIMARY KEY, recharge INTEGER);
        INSERT INTO vip VALUES (0, 0);
        CREATE TABLE texts (key TEXT PRIMARY KEY, en TEXT, zh TEXT);
        INSERT INTO texts VALUES ('tide', 'The tide is out.', '退潮了。'), ('hello', 'Welcome', '欢迎');
        CREATE TABLE server_notices (id INTEGER PRIMARY KEY, title TEXT, text TEXT);
        INSERT INTO server_notices VALUES (1, 'hello', 'tide');
        """;

    /// <summary>
    /// Holds the tables and every home the server has had, and goes away with the town.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("town").FullName;

    /// <param name="places">How many can be in the game at once.</param>
    /// <param name="more">Further tables, in SQL.</param>
    /// <param name="pack">A content pack whose tables take their place.</param>
    public Town(int places = 10, string more = "", string? pack = null)
    {
        // The tables must be on disk before the server starts.
        Write(Rows + more);
        // Without a pack the server reads the tables written above. With one it is pointed at the
        // pack's folder instead.
        Options = new ServerOptions
        {
            Home = Path.Combine(folder, "home"), Pack = pack ?? folder, Time = Clock, Places = places, Log = Note,
        };
        Server = new GameServer(Options);
    }

    public Clock Clock { get; } = new();

    /// <summary>
    /// Tests compare the last line with the reason they expect for a refusal.
    /// </summary>
    public List<string> Log { get; } = [];

    /// <summary>The log lies on a disk that is full.</summary>
    public bool LogFails { get; set; }

    public ServerOptions Options { get; private set; }

    public GameServer Server { get; private set; }

    /// <summary>Asks the web services; the values are posted.</summary>
    public JsonNode Page(string address, string posted = "")
    {
        // Requests are handed straight to the server in memory; the host in the address only makes
        // it complete.
        using var client = new HttpClient(new WebInMemory(Server));
        using var request = new HttpRequestMessage(HttpMethod.Post, "http://town" + address);
        request.Content = new StringContent(posted);
        using var reply = client.Send(request);
        return JsonNode.Parse(reply.Content.ReadAsStream())!;
    }

    /// <summary>The tables have changed when the server starts again.</summary>
    public void Change(string sql)
    {
        // Goes to the town's own tables, which stay in place when the home is copied, so the new
        // server reads them changed.
        Write(sql);
        Kill();
    }

    public T Stored<T>(long player) where T : class, ISaved, new() => new Turn(Server, player).Of<T>();

    /// <summary>
    /// Opens a connection only; nobody is signed in on it yet.
    /// </summary>
    public Peer Connect() => new(Server.Connect(), Clock);

    /// <summary>Registers an account, creates its player and enters the game.</summary>
    public Peer Enter(string name)
    {
        // The account is the name with five zeros, so Rowan signs in again as Rowan00000.
        var session = (string)Page("/api/reg", $"mobile={name}00000&passwd=openthegate")["session"]!;
        var peer = Connect();
        peer.Session = session;
        // The session has to be known on this connection before a player is created, and creating
        // the player yields the login key that the last request needs.
        peer.Ask(8704, $$"""{"session":"{{session}}"}""");
        peer.LoginKey = (long)peer.Ask(1001, $$"""{"name":"{{name}}","heroId":201001000,"areaId":1}""")["login_key"]!;
        peer.Ask(529, $$"""{"login_key":{{peer.LoginKey}}}""");
        return peer;
    }

    /// <summary>The server is gone from one moment to the next, and starts again.</summary>
    public void Kill()
    {
        // Nothing is closed or written: the new server finds the files as the old one left them.
        var home = Path.Combine(folder, "home after " + Guid.NewGuid());
        Directory.CreateDirectory(home);
        // Copied while the old server is still running, so whatever it writes on being disposed
        // does not reach the new home.
        foreach (var file in Directory.GetFiles(Options.Home))
            File.Copy(file, Path.Combine(home, Path.GetFileName(file)));
        Server.Dispose();
        // Only the home changes; clock, log, places and pack carry over to the new server.
        Options = Options with { Home = home };
        Server = new GameServer(Options);
    }

    public void Dispose()
    {
        // The server goes first, since files it still holds open could keep the folder from being
        // deleted.
        Server.Dispose();
        Directory.Delete(folder, true);
    }

    private void Note(string line)
    {
        // Fails before the line is kept, so a line that could not be written is missing from Log
        // as well.
        if (LogFails)
            throw new IOException("No space left on device");
        Log.Add(line);
    }

    private void Write(string sql)
    {
        // Without pooling the file is closed as soon as the connection is disposed; a pooled one
        // would stay open and could get in the way of deleting the folder.
        using var tables = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=False");
        tables.Open();
        using var command = tables.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}

/// <summary>Time that only the test moves.</summary>
internal sealed class Clock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2026, 3, 1, 12, 0, 0, TimeSpan.Zero);

    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    /// <summary>
    /// Local time follows from Zone and Now together, so a test can shift the start of a day by
    /// changing the zone alone.
    /// </summary>
    public override TimeZoneInfo LocalTimeZone => Zone;

    /// <summary>
    /// Only the time of day is replaced: timers and timestamps taken from this provider still run
    /// on real time.
    /// </summary>
    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>A game's end of a connection.</summary>
internal sealed class Peer(MemoryConnection connection, Clock clock)
{
    /// <summary>Requests that tell how a fight ended.</summary>
    private static readonly int[] Ends =
        [Server.Ask.EndFight, Server.Ask.EndSupplies, Server.Ask.EndGuest, Server.Ask.EndMatch, Server.Ask.EndStage, Server.Ask.EndFloor, Server.Ask.EndAtGate, Server.Ask.EndWave, Server.Ask.EndDuel];

    /// <summary>
    /// One receive has to fit everything that is waiting, up to 1 MiB.
    /// </summary>
    private readonly byte[] buffer = new byte[1 << 20];

    public long LoginKey { get; set; }

    /// <summary>Seconds that each fight lasts.</summary>
    public int FightsLast { get; set; } = 20;

    public string Session { get; set; } = "";

    public MemoryConnection Connection => connection;

    /// <summary>Everything that came with the last reply, in order.</summary>
    public List<(int Id, JsonNode Body)> Heard { get; private set; } = [];

    /// <summary>
    /// A frame is its whole length and the id, each four bytes with the highest first, then the
    /// text and a zero byte. For {} the text takes 3 bytes with its zero, so the length is 8 + 3 =
    /// 11.
    /// </summary>
    public static byte[] Frame(int id, string body)
    {
        var text = Encoding.UTF8.GetBytes(body + "\0");
        var frame = new byte[8 + text.Length];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(4), id);
        text.CopyTo(frame, 8);
        return frame;
    }

    /// <summary>All messages that have come whole.</summary>
    public static List<(int Id, JsonNode Body)> Cut(ReadOnlySpan<byte> bytes)
    {
        var messages = new List<(int, JsonNode)>();
        // Stops at the first message that is not complete; its bytes are not kept for the next
        // call.
        while (bytes.Length > 8 && BinaryPrimitives.ReadInt32BigEndian(bytes) is var length && length <= bytes.Length)
        {
            // The length includes the closing zero, which is checked here and left out of the JSON
            // below.
            Assert.Equal(0, bytes[length - 1]);
            messages.Add((BinaryPrimitives.ReadInt32BigEndian(bytes[4..]), JsonNode.Parse(bytes[8..(length - 1)])!));
            bytes = bytes[length..];
        }

        return messages;
    }

    /// <summary>Sends a request, and gives the reply that the game waits for.</summary>
    public JsonNode Ask(int id, string body = "{}")
    {
        // The clock moves before the request is sent, so the server finds that the fight has
        // lasted its 20 seconds, or what the test has set.
        if (Ends.Contains(id))
            clock.Now = clock.Now.AddSeconds(FightsLast);
        connection.Send(Frame(id, body));
        Listen();
        // Other messages may come before or after the reply, so it is found by its id. If it is
        // missing, Find gives an empty pair, whose null body leads to the exception.
        return Heard.Find(message => message.Id == Replies.To(id)).Body ?? throw new InvalidOperationException($"No reply to {id}");
    }

    /// <summary>
    /// Replaces what was heard before, so messages have to be looked at before the next request.
    /// </summary>
    public void Listen() => Heard = Cut(buffer.AsSpan(0, connection.Receive(buffer)));
}
