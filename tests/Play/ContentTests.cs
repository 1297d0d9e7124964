using Harbour.Engine;

namespace Harbour.Play.Tests;

/// <summary>What the pack holds, read as the game reads it.</summary>
public sealed class ContentTests : IDisposable
{
    private readonly Host host = new();
    private readonly PackIndex pack = new(TestPack.Folder);
    private readonly List<string> complaints = [];

    public ContentTests()
    {
        Resources.Use(pack);
        Log.Written += Hear;
    }

    public void Dispose()
    {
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

    private void Hear(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            complaints.Add(line.Message);
    }
}
