/*
 * Runs the OutLog component in a Host whose home is a temporary folder, then compares outLog.txt
 * with the lines kept in memory.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class OutLogTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("log").FullName;
    private readonly Host host;

    public OutLogTests()
    {
        Statics.Cover(typeof(Game).Assembly);
        host = new Host(new HostOptions { Home = home });
    }

    public void Dispose()
    {
        // The host goes first because its home is the folder deleted next.
        host.Dispose();
        Directory.Delete(home, true);
    }

    [Fact]
    public void A_run_has_one_file_with_all_lines_of_all_threads_and_the_last_errors_at_hand()
    {
        var file = Path.Combine(home, "outLog.txt");
        File.WriteAllText(file, "An earlier run");
        new SceneObject("Log").AddComponent<OutLog>();
        host.Frame();
        Assert.False(File.Exists(file));
        Assert.Equal("Test log", OutLog.Lines[^1]);
        // Threads finish in no fixed order, so both sides are sorted before comparing. The
        // warnings reach the file but leave OutLog.Lines as it was.
        Parallel.For(0, 40, static i => Log.Warning($"line {i}"));
        Assert.Equal(Enumerable.Range(0, 40).Select(static i => $"line {i}").Order(), File.ReadLines(file).Order());
        Assert.Equal("Test log", OutLog.Lines[^1]);
        // Thirty errors leave 21 lines in memory, the newest among them, so older ones have to
        // give way.
        for (var i = 0; i < 30; i++)
            Log.Error($"fault {i}");
        Assert.Equal(21, OutLog.Lines.Count);
        Assert.Contains("fault 29", OutLog.Lines);
    }
}
