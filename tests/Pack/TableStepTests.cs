/*
 * Tests how tables and texts become the files that the game and the server read. The constructor
 * writes a small but complete set of sources: columns, rows, a message and texts. A test changes
 * or adds a source where it needs to, runs the build, and looks into the pack or at the
 * complaints. The JSON, protobuf and SQLite results all come from these same rows, so a change to
 * the shared sources touches many expected values at once.
 */
using System.Text;
using Harbour.Engine;
using Microsoft.Data.Sqlite;

namespace Harbour.Pack.Tests;

public sealed class TableStepTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("tables").FullName;
    private readonly List<string> said = [];

    public TableStepTests()
    {
        Source("tables/columns.txt", """
            things = hat boat
            hat: int id; words name; fractions size; int cost weight?; text>pictures icon?; texts>Sound/* sounds?
            boat: alone; int id; pairs>things load; key title
            Crew: int ID pay; words name; ints boats
            server_tide: dense; number height
            """);
        Source("tables/called.txt", "hat: 1-2\ntexts: 100");
        Source("tables/messages.proto", """
            message Crew {
              required int32 ID = 1;
              optional string name = 2;
              optional intArray2 boats = 3;
              optional int32 pay = 4;
            }
            message intArray2 {
              repeated int32 value = 1;
            }
            """);
        // Row 2 stands before row 1 to show that the order is kept. Row 1 leaves out its size and
        // takes its name from text 100 instead of bringing its own.
        Source("tables/hat/base.jsonl", """
            {"id": 2, "name": {"en": "Straw hat", "zh": "草帽"}, "size": [1, 2.5]}
            {"id": 1, "name": 100, "cost": 3, "server_secret": [7]}
            """);
        Source("tables/boat/base.jsonl", """{"id": 5, "load": [[1, 10], [5, 1]], "title": "100"}""");
        Source("tables/Crew/base.jsonl", """{"ID": 300, "name": {"en": "Ana\nB", "zh": "安"}, "boats": [-1, 5], "pay": 0}""");
        Source("texts/core.tsv", "key\ten\tzh\tvi\tpl\tar\tuse\n100\t Yes \t是\tV\tP\tA\tsays yes");
    }

    public void Dispose() => Directory.Delete(root, true);

    [Fact]
    public void Rows_reach_the_game_in_its_spelling()
    {
        Assert.Equal(0, Run());
        var json = Bundle("jsondatum.vorrel");
        // Crew is missing here because a message describes it, which sends it to the other bundle.
        // The server's table is in neither.
        Assert.Equal(["hat", "boat"], json.Keys);
        // Columns left out are filled with 0 or an empty list, but those marked with a question
        // mark are dropped. A name written in the row is replaced by the key "hat.2.name",
        // fractions always show a point, and server_secret stays away from the game.
        Assert.Equal("""{"2":{"id":2,"name":"hat.2.name","size":[1.0,2.5],"cost":0},"1":{"id":1,"name":100,"size":[],"cost":3}}""",
            Encoding.UTF8.GetString(json["hat"]));
        // The table marked "alone" also gets a file of its own, with the same bytes.
        Assert.Equal(json["boat"], File.ReadAllBytes(Index.FileOf("jsondata/boat")!));

        // Protobuf written by hand. The id 300 is 2 * 128 + 44, so it becomes 0xAC 0x02. A
        // negative int32 takes ten bytes, so -1 and 5 with their tags fill 13. Pay is 0 and
        // therefore not written.
        byte[] crew = [0x08, 0xAC, 0x02, 0x12, 13, .. "Crew.300.name"u8, 0x1A, 13, 0x08, 255, 255, 255, 255, 255, 255, 255, 255, 255, 1, 0x08, 5];
        // The row has 33 bytes; its length fits into one byte only while it stays below 128.
        Assert.Equal([0x0A, 4, .. "Crew"u8, 0x12, (byte)crew.Length, .. crew], Bundle("pbdatum.vorrel")["Crew"]);
    }

    [Fact]
    public void Texts_keep_their_blanks_and_come_in_every_language()
    {
        // The first two lines find their text by its simplified form, the third by its key. The
        // doubled backslash puts a backslash and an n into the file, not a line break.
        Source("traditional.tsv", "simplified, or a key\ttraditional\n是\t對\n草帽\t寬邊草帽\nCrew.300.name\t安\\n娜");
        Run();
        Assert.Equal("""{"1":{"id":"100","value":" Yes "},"2":{"id":"hat.2.name","value":"Straw hat"},"3":{"id":"Crew.300.name","value":"Ana\nB"}}""",
            File.ReadAllText(Index.FileOf("jsondata/Elanguageconfig")!));
        Assert.Contains("\"草帽\"", File.ReadAllText(Index.FileOf("jsondata/languageconfig")!));
        // The backslash from the file is itself escaped, so the game gets the two characters,
        // unlike the real line break in the English text above.
        Assert.Equal("""{"1":{"id":"100","value":"對"},"2":{"id":"hat.2.name","value":"寬邊草帽"},"3":{"id":"Crew.300.name","value":"安\\n娜"}}""",
            File.ReadAllText(Index.FileOf("jsondata/Clanguageconfig")!));
        // The hat has no Polish name, so English stands in for it.
        Assert.Contains("Straw hat", File.ReadAllText(Index.FileOf("jsondata/Planguageconfig")!));
    }

    [Fact]
    public void The_server_gets_the_same_rows_and_its_own_columns()
    {
        Run();
        // Without pooling the file is closed when the connection is disposed. A pooled connection
        // could keep it open and hinder the deletion of the folder.
        using var database = new SqliteConnection($"Data Source={Index.FileOf("server")};Mode=ReadOnly;Pooling=False");
        database.Open();
        // In SQL, joining anything to null gives null, so the missing weight is turned into an
        // empty string first.
        Assert.Equal("3,,[7],integer", Ask("SELECT cost || ',' || ifnull(weight, '') || ',' || server_secret || ',' || typeof(cost) FROM hat WHERE id = 1"));
        Assert.Equal("草帽", Ask("SELECT zh FROM hat JOIN texts ON name = key"));
        // A table without rows must still exist, or the query itself would fail.
        Assert.Equal(0L, Ask("SELECT count(*) FROM server_tide"));

        object? Ask(string sql)
        {
            using var command = database.CreateCommand();
            command.CommandText = sql;
            // Gives the first column of the first row only. SQLite's whole numbers arrive as long,
            // which is why the count is compared with 0L.
            return command.ExecuteScalar();
        }
    }

    [Theory]
    [InlineData("""{"id": 2, "cost": 1}""", "hat has a row 2 already, at tables/hat/base.jsonl:1")]
    [InlineData("""{"id": 7, "cost": 1.5}""", "cost is no int: 1.5")]
    [InlineData("""{"id": 7, "colour": 1}""", "hat has no column \"colour\"")]
    [InlineData("""{"id": 7, "name": "gone"}""", "There is no text gone")]
    [InlineData("""{"id": 7, "name": {"en": "Cap"}}""", "A text stands in English and Chinese")]
    [InlineData("""{"id": 7""", "This is no row that begins with its id")]
    public void A_mistake_in_a_row_is_named_with_its_line(string row, string complaint)
    {
        Source("tables/hat/mine.jsonl", "{\"id\": 6}\n" + row);
        Assert.Equal(1, Run());
        Assert.Contains(said, line => line.StartsWith("tables/hat/mine.jsonl:2: " + complaint, StringComparison.Ordinal));
    }

    /// <summary>
    /// The complaint about a gap points to the declaration of the table, since a row that is
    /// missing has no line to name. Cases compare only the end of a complaint, so the folder may be
    /// left out.
    /// </summary>
    [Theory]
    [InlineData("tables/boat/base.jsonl", """{"id": 5, "load": [[9, 1]]}""", "base.jsonl:1: load leads to 9 of things, which isn't there")]
    [InlineData("tables/server_tide/base.jsonl", "{\"id\": 1}\n{\"id\": 3}", "columns.txt:5: The ids of server_tide go from 1 without a gap, but there is no 2")]
    [InlineData("tables/called.txt", "hat: 1-3", "called.txt:1: The game asks for 3 of hat, which isn't there")]
    [InlineData("tables/coat/base.jsonl", "{\"id\": 1}", "base.jsonl: tables/columns.txt declares no such table")]
    public void What_leads_nowhere_is_a_mistake(string file, string text, string complaint)
    {
        Source(file, text);
        Assert.Equal(1, Run());
        Assert.Contains(said, line => line.EndsWith(complaint, StringComparison.Ordinal));
    }

    /// <summary>Rows may name what another step made, or what an author has promised.</summary>
    [Fact]
    public void Pictures_and_resources_that_rows_name_are_there_or_awaited()
    {
        Source("tables/hat/mine.jsonl", """{"id": 6, "icon": "straw", "sounds": ["creak", "rustle"]}""");
        Assert.Equal(1, Run(new Wardrobe()));
        // "creak" passes because the column puts Sound/ before it and that name leads to the
        // hinge. The straw is found as a line in the list of pictures, so only "rustle" is left.
        Assert.Equal(["tables/hat/mine.jsonl:1: sounds names \"Sound/rustle\", which isn't there"], said.Where(line => line.Contains("names")));

        // The list keeps growing from run to run, so the old complaint has to go first.
        said.Clear();
        Source("tables/awaited.txt", "sounds: Sound/rustle");
        Assert.Equal(0, Run(new Wardrobe()));
        // A promise that has been kept is a mistake too. The straw is already there, so waiting
        // for it must be struck out.
        Source("tables/awaited.txt", "sounds: Sound/rustle\npictures: straw");
        Assert.Equal(1, Run(new Wardrobe()));
        Assert.Contains(said, line => line.EndsWith("awaited.txt:2: Nothing waits for \"straw\" any more: strike it out", StringComparison.Ordinal));
    }

    /// <summary>
    /// Made anew at each use, so a test that runs several builds doesn't hold on to an earlier
    /// index.
    /// </summary>
    private PackIndex Index => new(Path.Combine(root, "pack"));

    /// <summary>
    /// The extra steps are listed last, yet rows may name what they make.
    /// </summary>
    private int Run(params PackStep[] others) =>
        new PackBuild(Path.Combine(root, "content"), Path.Combine(root, "pack"), [new TableStep(), new LanguageStep(), .. others], said.Add).Run();

    private OrderedDictionary<string, byte[]> Bundle(string name) => AssetBundle.Read(File.ReadAllBytes(Index.FileOf(name)!));

    private void Source(string file, string text)
    {
        var path = Path.Combine(root, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Makes the picture of a straw hat and the sound of a creak.</summary>
    private sealed class Wardrobe : PackStep
    {
        public override string Name => "Names";

        public override IEnumerable<PackItem> Items(PackSources sources) => [new PackItem("wardrobe")];

        public override void Build(PackItem item, PackBench bench)
        {
            // One picture name on each line, where the check of the icon column looks them up.
            bench.Write("Texts/Pictures", ".txt", "cap\nstraw");
            bench.Write("Sound/hinge", ".txt", "eek");
            // Gives the hinge a second name without writing a second file.
            bench.Name("Sound/creak", "Sound/hinge");
        }
    }
}
