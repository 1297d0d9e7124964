/*
 * Reads the pack's templates, tables and messages through the game's own loaders and fails on what
 * they complain about. Hear gathers errors and exceptions from the log into complaints, which the
 * tests examine after loading, so a single run can report many of them. Tests that need tables
 * call LoadTables, which runs the host until the loader calls back.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using PB_Datas;

namespace Harbour.Play.Tests;

/// <summary>What the pack holds, read as the game reads it.</summary>
public sealed class ContentTests : IDisposable
{
    private readonly Host host = new();
    private readonly PackIndex pack = new(TestPack.Folder);
    private readonly List<string> complaints = [];

    /// <summary>
    /// Runs once, before the first instance and thus before the first Host is made.
    /// </summary>
    static ContentTests() => Statics.Cover(typeof(DatasManager).Assembly);

    public ContentTests()
    {
        ComponentTypes.Add(typeof(Game.Game).Assembly);
        Resources.Use(pack);
        Log.Written += Hear;
    }

    public void Dispose()
    {
        // The log outlives the test, so the handler is taken off, and before the host closes, so
        // that its closing is not heard.
        Log.Written -= Hear;
        host.Dispose();
    }

    [Fact]
    public void Every_template_loads_without_a_complaint()
    {
        foreach (var path in pack.Paths.Where(p => pack.FileOf(p)!.EndsWith(".tree", StringComparison.Ordinal)))
            Assert.NotNull(Resources.Load<SceneObject>(path));
        Assert.True(complaints.Count == 0, string.Join('\n', complaints.Distinct()));
    }

    [Fact]
    public void Every_table_loads_without_a_complaint()
    {
        // Set before loading, as it governs what the loader prints while it reads.
        DataDefine.isPrintDebugInfo = DebugLevel.Exception;
        LoadTables();
        complaints.RemoveAll(line => line.Contains("hero_id  111")); // tells of each hero that was read
        Assert.True(complaints.Count == 0, string.Join('\n', complaints.Distinct()));
    }

    [Fact]
    public void Messages_of_the_pack_are_written_as_the_game_writes_them()
    {
        var model = ProtobufProxy.Instance.serializer;
        foreach (var (name, bytes) in AssetBundle.Read(Resources.Bytes("pbdatum.vorrel")!))
        {
            // The type's name ends in table or, failing that, in Datatable. Reading the bytes and
            // writing them again must give the same bytes, so a field that the type lacks or
            // orders differently shows up under the table's name.
            var type = typeof(ConfigRow).Assembly.GetType($"PB_Datas.{name}table") ?? typeof(ConfigRow).Assembly.GetType($"PB_Datas.{name}Datatable");
            var again = new MemoryStream();
            model.Serialize(again, model.Deserialize(new MemoryStream(bytes), null, type));
            Assert.True(bytes.AsSpan().SequenceEqual(again.ToArray()), name);
        }
    }

    [Fact]
    public void The_game_finds_its_rows_and_after_a_change_of_language_their_new_texts()
    {
        LoadTables();
        Assert.Equal("Hilke", HeroName());
        Assert.Equal(1, DatasManager.Instance.GetData<HeroPbData>(201000100)!.released);
        Assert.NotEmpty(QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists!["LGhuangyuanTable"]);
        var items = GameLibrary.Instance().ItemStateList.Count;

        // What the first load left behind has to be emptied before the second, or old texts could
        // remain and items be counted twice. The equal item count below checks the latter.
        DataDefine.languageType = LanguageType.chinese;
        ChangeLanguage.isInit = true;
        Global.languageConfigDic = null;
        GameLibrary.Instance().ItemStateList.Clear();
        DatasManager.Instance.ClearDatum();
        LoadTables();

        Assert.Equal("希尔克", HeroName());
        Assert.Equal(items, GameLibrary.Instance().ItemStateList.Count);
        Assert.Empty(complaints);

        static string? HeroName() => QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(201000101)?.name;
    }

    [Fact]
    public void The_tables_fill_every_group_of_badges()
    {
        // The badge tree has to exist before the tables are loaded, since they fill it.
        GameRedDot.Startup();
        LoadTables();
        host.Frame();
        var tree = GameRedDot.RedDotMgr!.Module!;
        // A group that got no children would be left as a leaf, although its key ends in _NonLeaf.
        Assert.DoesNotContain(tree.GetNodeKeys(RedDotNodeType.Leaf), static key => key.EndsWith("_NonLeaf", StringComparison.Ordinal));
        Assert.All(Enumerable.Range(1, 9), type => Assert.True(tree.HasNode($"Red_Achieve_NonLeaf_{type}", RedDotNodeType.NonLeaf)));
        Assert.Empty(complaints);
    }

    private void LoadTables()
    {
        var isDone = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isDone = true);
        // Loading goes on while the host runs, so the callback is waited for here, and a load that
        // never finishes fails the test.
        Assert.True(host.RunUntil(() => isDone));
    }

    private void Hear(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            complaints.Add(line.Message);
    }
}
