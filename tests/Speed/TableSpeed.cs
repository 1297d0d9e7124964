using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using BenchmarkDotNet.Attributes;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Speed;

/// <summary>
/// All tables of the pack, their rows repeated until there are 50,000, from the files to the rows that features look up, against
/// the JSON library alone on the same texts. Without a window all work is done on one thread: its time is the processor's, and
/// may be one second.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
public class TableSpeed : IResourceSource
{
    private const string Bundle = "jsondatum.vorrel";
    private const int Rows = 50_000;

    private readonly PackIndex pack = new(Path.Combine(Root(), "out", "pack"));
    private byte[][] texts = [];
    private byte[] filled = [];
    private Host host = null!;

    [GlobalSetup]
    public void Begin()
    {
        Log.Printing = false;
        Statics.Cover(typeof(DatasManager).Assembly);
        host = new Host();
        var tables = AssetBundle.Read(pack.Find(Bundle)!()).Select(t => KeyValuePair.Create(t.Key, JsonNode.Parse(t.Value)!.AsObject())).ToList();
        var times = Rows / tables.Sum(t => t.Value.Count) + 1;
        var all = tables.Select(t => KeyValuePair.Create(t.Key, Repeated(t.Value, times))).ToList();
        (texts, filled) = ([.. all.Select(t => t.Value)], AssetBundle.Write(all));
        Resources.Use(this);
    }

    [GlobalCleanup]
    public void End() => host.Dispose();

    public Func<byte[]>? Find(string key) => key == Bundle ? () => filled : pack.Find(key);

    [Benchmark(Baseline = true)]
    public int JsonAlone()
    {
        var count = 0;
        foreach (var text in texts)
        {
            using var document = JsonDocument.Parse(text);
            count += document.RootElement.EnumerateObject().Count();
        }

        return count;
    }

    [Benchmark]
    public int Tables()
    {
        var isDone = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isDone = true);
        host.RunUntil(() => isDone);
        return QvDataNodeTable<PlotLinesNode>.GetSingleton().DataNodeList!.Count;
    }

    /// <summary>The same rows under further ids.</summary>
    private static byte[] Repeated(JsonObject rows, int times)
    {
        var ids = rows.Select(r => long.Parse(r.Key)).ToArray();
        var step = ids.Length == 0 ? 0 : ids.Max() + 1;
        var text = new StringBuilder("{");
        for (var i = 0; i < times; i++)
        {
            foreach (var (id, row) in rows)
                text.Append(text.Length > 1 ? "," : "").Append($"\"{long.Parse(id) + i * step}\":{row!.ToJsonString()}");
        }

        return Encoding.UTF8.GetBytes(text.Append('}').ToString());
    }

    private static string Root()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Harbour.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The project isn't above the program");
        return folder;
    }
}
