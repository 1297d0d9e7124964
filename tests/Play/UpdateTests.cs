/*
 * Runs the first screen's updater against a real GameServer in a temporary home, with Line in
 * between as the HTTP handler that records and can spoil each reply. Offer and Change set what the
 * server has, Start opens a fresh host and waits for the login scene, and Files reads what ended
 * up in the update folder. Home outlives the hosts, so each start meets whatever the one before it
 * left behind. That is how cut-off updates, retries and repeated starts are tested.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>Updates of the game's files, from the local server through the first screen. Whatever cuts one off, no file is half new.</summary>
public sealed class UpdateTests : IDisposable
{
    private const string Folder = "update/";

    private readonly string home = Directory.CreateTempSubdirectory("update").FullName;
    private readonly GameServer server;
    private readonly Line line;
    private Host? host;

    /// <summary>
    /// The three offered files are the first version that most tests install. The chat file lies in
    /// home beside the update folder, to show that an update leaves the player's own files alone.
    /// </summary>
    public UpdateTests()
    {
        server = new GameServer(new ServerOptions { Home = home + "/server", Pack = TestPack.Folder, Log = static _ => { } });
        line = new Line(server);
        Offer("level/ui_login.vorrel", "old login");
        Offer("level/pata.vorrel", "old tower");
        Offer("tide notes.txt", "the same");
        File.WriteAllText(home + "/chat.txt", "the player's own");
    }

    /// <summary>
    /// The host goes before the server it talks to, and the folder last, once both have let go of
    /// it.
    /// </summary>
    public void Dispose()
    {
        End();
        server.Dispose();
        Directory.Delete(home, true);
    }

    [Fact]
    public void A_new_version_arrives_and_only_what_changed()
    {
        Assert.True(Start());
        Assert.Equal(["level/pata.vorrel=old tower", "level/ui_login.vorrel=old login", "tide notes.txt=the same"], Files());
        Change();
        // Forgets the first installation's requests, so that only those of the second start are
        // compared.
        line.Asked.Clear();
        Assert.True(Start());
        Assert.Equal(["level/ui_login.vorrel=new login", "level/xinshou.vorrel=new yard", "tide notes.txt=the same"], Files());
        // An update asks for CurrentVersion.txt twice, for the list once, and only for the changed
        // and the added file. Sorting makes the order of the requests irrelevant.
        Assert.Equal(["CurrentVersion.txt", "CurrentVersion.txt", "Version.txt", "ui_login.vorrel", "xinshou.vorrel"], line.Asked.Order(StringComparer.Ordinal));

        line.Asked.Clear();
        Assert.True(Start());
        // When nothing has changed, the one small request settles it and not even the list is
        // fetched.
        Assert.Equal(["CurrentVersion.txt"], line.Asked);
        Assert.Equal("the player's own", File.ReadAllText(home + "/chat.txt"));
    }

    [Fact]
    public void An_update_that_is_cut_off_at_any_moment_leaves_the_old_files_or_the_new_ones()
    {
        Start();
        var old = Files();
        Change();
        var isOver = false;
        // The first run is cut off after one frame, the second after two, and so on until one
        // reaches the login. Each run starts from what the last one left, and after each the
        // folder must hold one complete version.
        for (var frames = 1; !isOver; frames++)
        {
            Begin();
            for (var i = 0; i < frames && World.Current.SceneName != "UI_Login"; i++)
                host!.Frame();
            isOver = World.Current.SceneName == "UI_Login";
            End();
            var now = Files();
            Assert.True(now.SequenceEqual(old) || now.SequenceEqual(["level/ui_login.vorrel=new login", "level/xinshou.vorrel=new yard", "tide notes.txt=the same"]));
        }
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("changed")]
    [InlineData("refused")]
    [InlineData("disk")]
    public void What_goes_wrong_is_told_and_can_be_tried_again(string fault)
    {
        Start();
        var old = Files();
        Change();
        // Only xinshou.vorrel is spoiled: "cut" drops its last byte, "changed" keeps the length
        // but replaces that byte, and "refused" gives null, which Line turns into a 404.
        line.Spoil = fault == "disk" ? null : (name, bytes) => !name.EndsWith("xinshou.vorrel") ? bytes : fault switch
        {
            "cut" => bytes![..^1],
            "changed" => [.. bytes![..^1], 1],
            _ => null,
        };
        // A plain file now has the name that the updater needs for its new folder.
        if (fault == "disk")
            File.WriteAllText(home + "/update.next", "in the way");
        Assert.False(Start());
        var question = HotUpdate_Loading.instance!.Meesage;
        Assert.True(question.IsActiveAndEnabled);
        Assert.Equal(TI18N.GetLang("UI_guide_006"), question.Tishi.Text);
        Assert.Equal(old, Files());

        if (fault == "disk")
            File.Delete(home + "/update.next");
        line.Spoil = null;
        // The retry runs in the same host, so this waits with Arrives; Start would open a new one
        // and never test the button.
        question.SureBtn.onClick!();
        Assert.True(Arrives());
        Assert.Contains("level/xinshou.vorrel=new yard", Files());
    }

    [Fact]
    public void A_busy_machine_may_take_its_time()
    {
        var isBusy = true;
        // Only the first reply is held up, for 3.5 seconds; the start must still reach the login.
        line.Spoil = (_, bytes) =>
        {
            if (isBusy)
                Thread.Sleep(3500);
            isBusy = false;
            return bytes;
        };
        Assert.True(Start());
    }

    [Fact]
    public void A_server_may_tag_its_files_as_it_likes()
    {
        // The function below reads this variable at each reply, so setting it to v2 later changes
        // the tags of the lists sent from then on.
        var tags = "v1";
        // The slash keeps CurrentVersion.txt out of this. In the list, each run of 64 hex digits
        // is replaced by the tag, so the client can't rely on the tag being a hash of the content.
        line.Spoil = (asked, bytes) => !asked.EndsWith("/Version.txt") ? bytes : System.Text.Encoding.UTF8.GetBytes(
            System.Text.RegularExpressions.Regex.Replace(System.Text.Encoding.UTF8.GetString(bytes!), "[0-9A-F]{64}", tags));
        Assert.True(Start());
        Assert.Equal(3, Files().Count);
        line.Asked.Clear();
        Assert.True(Start());
        Assert.Equal(["CurrentVersion.txt"], line.Asked);

        // Another tag means another file, also one of the same size.
        Offer("tide notes.txt", "the SAME");
        tags = "v2";
        Assert.True(Start());
        Assert.Contains("tide notes.txt=the SAME", Files());
    }

    /// <summary>
    /// The names try a parent folder, an absolute path, backslashes, a drive, a folder too deep,
    /// and the list's own name in other letters. Each is put as an extra first line into the list;
    /// the start must still succeed with just the three proper files.
    /// </summary>
    [Theory]
    [InlineData("../chat.txt")]
    [InlineData("/tmp/chat.txt")]
    [InlineData("a/../../chat.txt")]
    [InlineData("a/b/c.txt")]
    [InlineData("..\\chat.txt")]
    [InlineData("c:chat.txt")]
    [InlineData("version.TXT")]
    public void Names_from_the_server_lead_nowhere_else(string name)
    {
        line.Spoil = (asked, bytes) => asked.EndsWith("/Version.txt") ? [.. System.Text.Encoding.UTF8.GetBytes($"{name}\t1\tab\n"), .. bytes!] : bytes;
        Assert.True(Start());
        Assert.Equal(3, Files().Count);
        Assert.Equal("the player's own", File.ReadAllText(home + "/chat.txt"));
    }

    /// <summary>
    /// Tells which folder wins. A finished update.next replaces update, also when update is already
    /// missing and only update.former stands beside it. Without update.next the present folder
    /// stays, and a leftover former one is just removed.
    /// </summary>
    [Theory]
    [InlineData(true, false, false, "old")]
    [InlineData(true, true, false, "new")]
    [InlineData(false, true, true, "new")]
    [InlineData(true, false, true, "old")]
    public void The_next_start_settles_a_change_that_was_cut_off(bool present, bool next, bool former, string expected)
    {
        Put(present, "update", "old");
        Put(next, "update.next", "new");
        Put(former, "update.former", "former");
        Directory.Delete(home + "/server/updates", true);
        Directory.CreateDirectory(home + "/server/updates");
        // Every request fails, so the result can only come from the folders on disk. Whether the
        // start reaches the login doesn't matter here.
        line.Spoil = (_, _) => null;
        Start();
        Assert.Equal(expected, File.ReadAllText(home + "/update/a.txt"));
        Assert.False(Directory.Exists(home + "/update.former") || Directory.Exists(home + "/update.next"));

        void Put(bool isThere, string folder, string content)
        {
            if (!isThere)
                return;
            Directory.CreateDirectory(home + "/" + folder);
            File.WriteAllText($"{home}/{folder}/a.txt", content);
            File.WriteAllText($"{home}/{folder}/Version.txt", "a.txt\t0\t" + content);
        }
    }

    [Fact]
    public void An_updated_scene_takes_the_place_of_the_built_in_one()
    {
        // The login scene's name is reached with either version, so the child's name is what
        // proves that the bundle's scene was loaded.
        var scene = TreeFile.Write(new TreeNode { Name = "UI_Login", Children = { new TreeNode { Name = "Fresh paint" } } });
        File.WriteAllBytes(home + "/server/updates/level/ui_login.vorrel", AssetBundle.Write([new("Scenes/UI_Login.tree", scene)]));
        Assert.True(Start());
        Assert.NotNull(World.Find("Fresh paint"));
    }

    /// <summary>
    /// Covers a changed, an added and a removed file. "old login" and "new login" are equally long,
    /// so size alone wouldn't give the change away.
    /// </summary>
    private void Change()
    {
        Offer("level/ui_login.vorrel", "new login");
        Offer("level/xinshou.vorrel", "new yard");
        File.Delete(home + "/server/updates/level/pata.vorrel");
    }

    private void Offer(string name, string content)
    {
        var file = home + "/server/updates/" + name;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, content);
    }

    /// <summary>What the next start would find, without the lists.</summary>
    private List<string> Files() => [.. Directory.GetFiles(home + "/" + Folder, "*", SearchOption.AllDirectories)
        .Select(f => (Name: Path.GetRelativePath(home + "/" + Folder, f).Replace('\\', '/'), File: f)).Where(static f => !f.Name.EndsWith("Version.txt"))
        .OrderBy(f => f.Name, StringComparer.Ordinal).Select(f => $"{f.Name}={File.ReadAllText(f.File)}")];

    private bool Start()
    {
        Begin();
        return Arrives();
    }

    /// <summary>
    /// False if the login scene hasn't come within the limit, which is how a failed update shows
    /// itself to the tests.
    /// </summary>
    private bool Arrives() => host!.RunUntil(static () => World.Current.SceneName == "UI_Login", 5);

    /// <summary>
    /// Ends the previous host first, so a test can start as often as it likes. The line has to be
    /// in place before the scene is loaded, because that scene sends the requests.
    /// </summary>
    private void Begin()
    {
        End();
        host = TestGame.Start(new HostOptions { Home = home });
        Web.Use(line);
        ChangeLanguage.Begin();
        Engine.Scenes.Load("HotUpdateLoading");
    }

    /// <summary>
    /// May be called with no host running, as the first Begin and Dispose after End both do.
    /// </summary>
    private void End()
    {
        host?.Dispose();
        Web.Use(null);
        host = null;
    }

    /// <summary>The way to the server, which may spoil what comes over it.</summary>
    private sealed class Line(GameServer server) : HttpMessageHandler
    {
        public List<string> Asked { get; } = [];

        /// <summary>
        /// Gets the path and the bytes, or null if the server had no good reply; returning null
        /// makes the reply a 404.
        /// </summary>
        public Func<string, byte[]?, byte[]?>? Spoil { get; set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            // Unescaped because names can hold spaces, as "tide notes.txt" does.
            var path = Uri.UnescapeDataString(request.RequestUri!.AbsolutePath);
            if (path.Contains("AssetBundle"))
                Asked.Add(path.Split('/')[^1]);
            var reply = server.Answer(new PageRequest(path, "", ""));
            var bytes = reply.Status == 200 ? reply.Bytes : null;
            if (Spoil is { } spoil)
                bytes = spoil(path, bytes);
            end.ThrowIfCancellationRequested(); // nobody waits any more
            // Only null means not found; an empty array is still a good reply with no content.
            return Task.FromResult(new HttpResponseMessage(bytes is null ? System.Net.HttpStatusCode.NotFound : System.Net.HttpStatusCode.OK)
            {
                Content = new ByteArrayContent(bytes ?? []),
            });
        }
    }
}
