/*
 * Serves as its own resource source and checks that a failed load gives null and a single log
 * line.
 */
namespace Harbour.Engine.Tests;

public sealed class ResourceTests : IDisposable, IResourceSource
{
    private readonly List<string> said = [];

    public ResourceTests()
    {
        Log.Written += Keep;
        Resources.Use(this);
    }

    public void Dispose() => Log.Written -= Keep;

    /// <summary>
    /// Keys arrive in lower case, whatever the path looked like.
    /// </summary>
    public Func<byte[]>? Find(string key) => key == "texture/broken" ? static () => [1, 2, 3] : null;

    [Theory]
    [InlineData("Texture/Nowhere", "There is no Texture at")]
    [InlineData("Texture/Broken", "can't be read as Texture")]
    public void What_is_missing_or_broken_is_none_and_one_line_in_the_log(string path, string line)
    {
        Assert.Null(Resources.Load<Texture>(path));
        // Another spelling of the same path must count as the same resource, so the failure is not
        // logged twice.
        Assert.Null(Resources.Load<Texture>("/" + path.ToUpperInvariant()));
        Assert.Contains(line, Assert.Single(said));
    }

    private void Keep(LogLine line) => said.Add(line.Message);
}
