using Microsoft.Data.Sqlite;

namespace Harbour.Server;

/// <summary>
/// Everything that outlives the server, in one file. It is whole at every moment: what happens together is stored together.
/// </summary>
internal sealed class Store : IDisposable
{
    private const string Layout = """
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        CREATE TABLE IF NOT EXISTS accounts
            (id INTEGER PRIMARY KEY, name TEXT UNIQUE, password TEXT, created INTEGER, signed_in INTEGER);
        CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, account INTEGER UNIQUE, name TEXT UNIQUE, login_key INTEGER);
        CREATE TABLE IF NOT EXISTS documents (player INTEGER, name TEXT, text BLOB, PRIMARY KEY (player, name)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS settled (id INTEGER PRIMARY KEY, player INTEGER, what TEXT, reply BLOB, UNIQUE (player, what));
        """;

    private readonly SqliteConnection file;
    private readonly Dictionary<string, SqliteCommand> commands = [];

    public Store(string path)
    {
        file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        file.Open();
        using var command = file.CreateCommand();
        command.CommandText = Layout;
        command.ExecuteNonQuery();
    }

    /// <summary>Stores all that the operation does, or, when it fails, nothing.</summary>
    public void Together(Action operation)
    {
        Do("BEGIN");
        try
        {
            operation();
            Do("COMMIT");
        }
        catch
        {
            Do("ROLLBACK");
            throw;
        }
    }

    public byte[]? Document(long player, string name) =>
        One<byte[]>("SELECT text FROM documents WHERE player = $0 AND name = $1", player, name);

    public void Keep(long player, string name, byte[] text) =>
        Do("REPLACE INTO documents VALUES ($0, $1, $2)", player, name, text);

    public byte[]? FirstReply(long player, string what) =>
        One<byte[]>("SELECT reply FROM settled WHERE player = $0 AND what = $1", player, what);

    /// <summary>The game repeats a report for some seconds, so a few of the latest replies are enough.</summary>
    public void KeepReply(long player, string what, byte[] reply)
    {
        Do("INSERT INTO settled (player, what, reply) VALUES ($0, $1, $2)", player, what, reply);
        Do("""
            DELETE FROM settled WHERE player = $0 AND id <=
                (SELECT id FROM settled WHERE player = $0 ORDER BY id DESC LIMIT 1 OFFSET 50)
            """, player);
    }

    /// <summary>Runs a statement whose values are called $0, $1 and so on. Returns how many rows it changed.</summary>
    public int Do(string sql, params object[] values) => Command(sql, values).ExecuteNonQuery();

    /// <summary>The first value of the first row. Nothing there: the default.</summary>
    public T? One<T>(string sql, params object[] values) =>
        Command(sql, values).ExecuteScalar() is { } value and not DBNull ? (T)value : default;

    public void Dispose()
    {
        foreach (var command in commands.Values)
            command.Dispose();
        file.Dispose();
    }

    private SqliteCommand Command(string sql, object[] values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = file.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Length; i++)
                command.Parameters.Add(new SqliteParameter("$" + i, null));
            commands.Add(sql, command);
        }

        for (var i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i];
        return command;
    }
}
