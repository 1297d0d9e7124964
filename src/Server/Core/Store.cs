using Microsoft.Data.Sqlite;

namespace Harbour.Server;

/// <summary>
/// Everything that outlives the server, in one file. It is whole at every moment: what happens together is stored together.
/// </summary>
internal sealed class Store : IDisposable
{
    private const string Layout = """
        PRAGMA locking_mode = EXCLUSIVE;
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = NORMAL;
        CREATE TABLE IF NOT EXISTS accounts
            (id INTEGER PRIMARY KEY, name TEXT UNIQUE, password TEXT, created INTEGER);
        CREATE TABLE IF NOT EXISTS sessions (key TEXT PRIMARY KEY, account INTEGER, used INTEGER) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, account INTEGER UNIQUE, name TEXT UNIQUE, login_key INTEGER);
        CREATE TABLE IF NOT EXISTS documents (player INTEGER, name TEXT, text BLOB, PRIMARY KEY (player, name)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS settled (id INTEGER PRIMARY KEY, player INTEGER, what TEXT, reply BLOB, UNIQUE (player, what));
        """;

    /// <summary>The file, and what may lie beside it.</summary>
    private static readonly string[] Parts = ["", "-wal", "-shm"];

    /// <summary>Ends the name of the copy from when a server last started.</summary>
    private const string Kept = ".kept";

    /// <summary>What a statement that found no room fails with.</summary>
    public const int DiskFull = 13;

    private const int Busy = 5;
    private const int Damaged = 11;
    private const int NoDatabase = 26;

    /// <summary>Time for a game that is just ending to let go of the file.</summary>
    private const int BusySeconds = 1;

    private readonly SqliteConnection file;
    private readonly Dictionary<string, SqliteCommand> commands = [];

    /// <summary>
    /// Opens the file for this server alone. A damaged one is put aside, and players go on from where they were when a server
    /// last started. One that can't be used throws an <see cref="IOException"/> that says why.
    /// </summary>
    public Store(string path, Action<string> log)
    {
        try
        {
            if (!File.Exists(path))
                File.Delete(path + Kept); // whoever deletes the file wants to begin anew
            file = (IsCutToNothing(path) ? null : Open(path)) ?? Renew(path, log);
        }
        catch (SqliteException fault)
        {
            throw new IOException(fault.SqliteErrorCode == Busy
                ? $"{path} is in use: the game runs already."
                : $"{path} can't be used: {fault.Message}", fault);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The game can't save in {Path.GetDirectoryName(path)}: {fault.Message}", fault);
        }

        Copy(path, log);
    }

    /// <summary>The file can't be read as it is, and never will.</summary>
    public static bool IsDamage(SqliteException fault) => fault.SqliteErrorCode is Damaged or NoDatabase;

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
            GiveUp();
            throw;
        }
    }

    /// <summary>A full disk has ended the attempt already: its own reason is the one to tell.</summary>
    private void GiveUp()
    {
        try
        {
            Do("ROLLBACK");
        }
        catch (SqliteException)
        {
            // Nothing is left to undo.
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

    /// <summary>Null: the file is damaged.</summary>
    private static SqliteConnection? Open(string path)
    {
        var file = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = path, Pooling = false, DefaultTimeout = BusySeconds,
        }.ToString());
        try
        {
            KeepPrivate(path);
            file.Open();
            using var command = file.CreateCommand();
            command.CommandText = Layout;
            command.ExecuteNonQuery();
            command.CommandText = "PRAGMA quick_check(1)";
            if (command.ExecuteScalar() is "ok")
                return file;
        }
        catch (SqliteException fault) when (IsDamage(fault))
        {
            // Nothing more can be read from it.
        }
        catch
        {
            file.Dispose();
            throw;
        }

        file.Dispose();
        return null;
    }

    /// <summary>Only its owner reads the file. Those that appear beside it get the same rights.</summary>
    private static void KeepPrivate(string path)
    {
        if (OperatingSystem.IsWindows())
            return;
        const UnixFileMode OwnersAlone = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        if (!File.Exists(path))
            new FileStream(path, new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write,
                UnixCreateMode = OwnersAlone }).Dispose();
        foreach (var part in Parts.Where(part => File.Exists(path + part)))
            File.SetUnixFileMode(path + part, OwnersAlone);
    }

    /// <summary>An empty file is a new one, unless there was more in it.</summary>
    private static bool IsCutToNothing(string path) => File.Exists(path + Kept) && new FileInfo(path).Length == 0;

    /// <summary>Keeps all players as they are now, should the file be damaged later.</summary>
    private void Copy(string path, Action<string> log)
    {
        var next = path + Kept + ".new";
        try
        {
            File.Delete(next);
            KeepPrivate(next);
            Do("VACUUM INTO $0", next);
            File.Move(next, path + Kept, overwrite: true);
        }
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            log($"{path} can't be copied: {fault.Message}");
            File.Delete(next);
        }
    }

    /// <summary>Whoever can mend the damaged file finds it beside the new one.</summary>
    private static SqliteConnection Renew(string path, Action<string> log)
    {
        var isKept = File.Exists(path + Kept);
        log($"{path} is damaged and was put aside: players {(isKept ? "are as they were when the game last started" : "begin anew")}");
        foreach (var part in Parts)
        {
            if (File.Exists(path + part))
                File.Move(path + part, path + ".damaged" + part, overwrite: true);
        }

        if (isKept)
            File.Copy(path + Kept, path);
        if (Open(path) is { } file)
            return file;
        File.Delete(path);
        return Open(path) ?? throw new IOException($"{path} can't be written.");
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
