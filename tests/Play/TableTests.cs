/*
 * Loads the pack's tables through the game's own loader, once at each debug level, and collects
 * what is logged as an error or exception meanwhile. The constructor starts listening before any
 * load, and Dispose stops it, since the log's event is static and would keep calling a finished
 * test.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using PB_Datas;

namespace Harbour.Play.Tests;

/// <summary>The pack's tables, loaded by the game itself.</summary>
public sealed class TableTests : IDisposable
{
    private readonly Host host;
    private readonly List<string> complaints = [];

    public TableTests()
    {
        Statics.Cover(typeof(DatasManager).Assembly);
        host = new Host();
        Resources.Use(new PackIndex(TestPack.Folder));
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        host.Dispose();
    }

    [Fact]
    public void Every_table_loads_without_a_complaint()
    {
        foreach (var level in Enum.GetValues<DebugLevel>())
        {
            DataDefine.isPrintDebugInfo = level;
            Load();
        }

        // A fault is usually met again at each level, so each message is shown once.
        Assert.True(complaints.Count == 0, string.Join('\n', complaints.Distinct()));
    }

    private void Load()
    {
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        // Loading goes on over several frames, so the host has to run until it is done.
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
    }

    private void Hear(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            complaints.Add(line.Message);
    }
}
