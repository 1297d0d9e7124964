/*
 * Checks what resources and jobs do when something is missing, damaged or late. The test object is
 * itself the source of resources and collects what is logged, so the tests can count the lines.
 * Resources and the log are static, so each test object sets the source anew and stops listening
 * when it is disposed of. Where work is done beside the game, the tests call Frame again and again
 * until the result has arrived.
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

    /// <summary>
    /// The event is static and would otherwise keep this object and go on filling its list during
    /// later tests.
    /// </summary>
    public void Dispose() => Log.Written -= Keep;

    /// <summary>
    /// Keys arrive in lower case and without a leading slash. Null means that there is nothing; the
    /// three bytes are no readable texture.
    /// </summary>
    public Func<byte[]>? Find(string key) => key == "texture/broken" ? static () => [1, 2, 3] : null;

    [Theory]
    [InlineData("Texture/Nowhere", "There is no Texture at")]
    [InlineData("Texture/Broken", "can't be read as Texture")]
    public void What_is_missing_or_broken_is_none_and_one_line_in_the_log(string path, string line)
    {
        Assert.Null(Resources.Load<Texture>(path));
        // Another spelling of the same path, which must find the failure already known and add no
        // second line to the log.
        Assert.Null(Resources.Load<Texture>("/" + path.ToUpperInvariant()));
        Assert.Contains(line, Assert.Single(said));
    }

    [Fact]
    public void What_is_loaded_beside_the_game_and_missing_is_one_line_too()
    {
        using var host = new Host();
        var load = Resources.LoadLater<TextAsset>("Nowhere");
        host.Frame();
        // A load that found nothing is done as well; otherwise whoever waits for it would wait
        // forever.
        Assert.True(load.IsDone);
        Assert.Contains("There is no TextAsset", Assert.Single(said));
    }

    [Fact]
    public void A_damaged_file_is_told_on_the_main_thread()
    {
        var pack = Directory.CreateTempSubdirectory("pack");
        try
        {
            File.WriteAllText(Path.Combine(pack.FullName, PackIndex.FileName), "places/quay\tquay.place\n");
            File.WriteAllText(Path.Combine(pack.FullName, "quay.place"), "no place");
            using var host = new Host(new HostOptions { HasWindow = true });
            Resources.Use(new PackIndex(pack.FullName));
            // Thread numbers are never 0, so 0 means that nobody has been told yet.
            var told = 0;
            Resources.Damaged = _ => told = Environment.CurrentManagedThreadId;
            var load = Resources.LoadLater<Place>("places/quay");
            // The report has to come from within Frame, which runs on this thread. The 20 seconds
            // just keep a failure from hanging.
            Assert.True(SpinWait.SpinUntil(() =>
            {
                host.Frame();
                return load.IsDone && told != 0;
            }, TimeSpan.FromSeconds(20)));
            Assert.Equal(Environment.CurrentManagedThreadId, told);
        }
        finally
        {
            // The handler is static and would be called in later tests too.
            Resources.Damaged = null;
            pack.Delete(true);
        }
    }

    [Fact]
    public void A_job_that_ends_late_doesn_t_reach_the_next_game()
    {
        using var last = new Host(new HostOptions { HasWindow = true });
        using var mayEnd = new ManualResetEventSlim();
        var (hasEnded, isTold) = (false, false);
        // The first game's job is held back until the second game runs, so that it surely ends too
        // late.
        Jobs.Run(mayEnd.Wait, () => isTold = true);
        using var next = new Host(new HostOptions { HasWindow = true });
        mayEnd.Set();
        // A job of the present game serves as a clock: by the time its end is told, the late one
        // has had its chance to be told as well.
        Jobs.Run(() => Thread.Sleep(20), () => hasEnded = true);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            next.Frame();
            return hasEnded;
        }, TimeSpan.FromSeconds(20)));
        Assert.False(isTold);
    }

    private void Keep(LogLine line) => said.Add(line.Message);
}
