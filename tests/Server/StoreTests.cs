/*
 * Starts servers again and again on one folder and checks what becomes of players.db between the
 * visits, and what is said when a file is damaged, in use or full. The town lends its options and
 * its log, while Start puts the players into Home, so successive servers find each other's file. A
 * server has to be disposed before the next one starts or the file is touched, as a second one is
 * turned away while the first runs.
 */
using Microsoft.Data.Sqlite;

namespace Harbour.Server.Tests;

/// <summary>The file that holds the players, as a server may find it.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly Town town = new();

    /// <summary>
    /// Set once for each instance: the folder stays the same over all starts of a test, and no
    /// other test sees it.
    /// </summary>
    private string Home { get; } = Directory.CreateTempSubdirectory("store").FullName;

    public void Dispose()
    {
        town.Dispose();
        Directory.Delete(Home, true);
    }

    /// <summary>Players go on from where they were when the server last started.</summary>
    [Theory]
    [InlineData(0, 100_000, null)]
    [InlineData(9_000, 12_000, null)]
    [InlineData(0, 0, 9_000)]
    [InlineData(0, 0, 0)]
    public void A_damaged_file_is_put_aside_and_costs_one_visit(int from, int length, int? cutAt)
    {
        // The second start keeps the state it finds, with [1], before [2] is written. After the
        // damage the third start goes back to that state, so [2] is the one visit that is lost.
        var path = Path.Combine(Home, "players.db");
        using (var first = Start())
            first.Store.Keep(1, "anything", [1]);
        using (var second = Start())
            second.Store.Keep(1, "anything", [2]);
        // The rows write over the beginning, write over bytes 9,000 to 20,999, cut the file to
        // 9,000 bytes and empty it. Without cutAt the length stays as it is after writing.
        using (var file = File.OpenWrite(path))
        {
            file.Position = from;
            file.Write(Enumerable.Repeat((byte)77, length).ToArray());
            file.SetLength(cutAt ?? file.Length);
        }

        using var server = Start();
        Assert.Contains("put aside", town.Log.Single());
        Assert.True(File.Exists(path + ".damaged"));
        Assert.Equal([1], server.Store.Document(1, "anything")!);
        server.Store.Keep(1, "anything", [3]);
        Assert.Equal([3], server.Store.Document(1, "anything")!);
    }

    /// <summary>
    /// The second start makes sure that an earlier state exists. A missing file is not a damaged
    /// one, so nothing may be brought back from it.
    /// </summary>
    [Fact]
    public void Whoever_deletes_the_file_begins_anew()
    {
        using (var first = Start())
            first.Store.Keep(1, "anything", [1]);
        Start().Dispose();
        File.Delete(Path.Combine(Home, "players.db"));
        using (var server = Start())
            Assert.Null(server.Store.Document(1, "anything"));
    }

    [Fact]
    public void A_second_server_says_that_the_first_still_runs()
    {
        using var first = Start();
        Assert.Contains("already", Assert.Throws<IOException>(Start).Message);
        first.Store.Keep(1, "anything", [1]);
    }

    [Fact]
    public void Only_their_owner_reads_the_players()
    {
        var path = Path.Combine(Home, "players.db");
        using (var first = Start())
            first.Store.Keep(1, "anything", [1]);
        if (OperatingSystem.IsWindows())
            return;
        // These bits are rw-r--r--, as a file copied back by hand may have. The next start has to
        // take the reading rights of others away, also from files beside it whose names begin
        // alike.
        File.SetUnixFileMode(path, (UnixFileMode)0b110_100_100);
        using var server = Start();
        server.Store.Keep(1, "anything", [2]);
        foreach (var file in Directory.GetFiles(Home, "players.db*"))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    /// <summary>
    /// Leaves nothing but garbage, just the 100 bytes of an SQLite header, or 8 true bytes followed
    /// by garbage.
    /// </summary>
    [Theory]
    [InlineData(0, 20_000)]
    [InlineData(100, 0)]
    [InlineData(8, 9_000)]
    public void Damaged_tables_are_told_at_the_start(int length, int garbage)
    {
        var tables = Path.Combine(Home, "server.db");
        File.Copy(Path.Combine(town.Options.Pack, "server.db"), tables);
        using (var file = File.OpenWrite(tables))
        {
            file.SetLength(length);
            file.Position = length;
            file.Write(Enumerable.Repeat((byte)77, garbage).ToArray());
        }

        Assert.Equal(tables, Assert.Throws<DamagedFileException>(() => new GameServer(town.Options with { Home = Home, Pack = Home })).File);
    }

    [Fact]
    public void A_full_disk_is_the_reason_that_is_told_and_the_connection_lives_on()
    {
        var peer = town.Enter("Rowan");
        var pages = town.Server.Store.One<long>("PRAGMA page_count");
        // The file may not grow beyond its present pages, so a document of 1 MiB finds no room.
        town.Server.Store.One<long>($"PRAGMA max_page_count = {pages}");
        var full = Assert.Throws<SqliteException>(() => town.Server.Store.Together(() => town.Server.Store.Keep(1, "anything", new byte[1 << 20])));
        Assert.Contains("full", full.Message);
        // Request 9999 would be noted in the log, which now fails as well. The player still gets
        // an answer, and the connection goes on.
        town.LogFails = true;
        Assert.NotEqual(0, (int)peer.Ask(9999)["ret"]!);
        town.LogFails = false;
        Assert.Equal(0, (int)peer.Ask(9488)["ret"]!);
    }

    /// <summary>
    /// The trigger lets the session fail during registration. The name must be given back with it,
    /// or the second try would find it taken.
    /// </summary>
    [Fact]
    public void A_registration_that_failed_leaves_the_name_free()
    {
        var store = town.Server.Store;
        store.Do("CREATE TRIGGER full BEFORE INSERT ON sessions BEGIN SELECT RAISE(ABORT, 'no room'); END");
        Assert.NotEqual(0, Register());
        store.Do("DROP TRIGGER full");
        Assert.Equal(0, Register());

        int Register() => (int)town.Page("/api/reg", "mobile=Postman7&passwd=openthegate")["ret"]!;
    }

    private GameServer Start() => new(town.Options with { Home = Home });
}
