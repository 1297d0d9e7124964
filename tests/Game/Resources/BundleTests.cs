/*
 * Checks that loading a bundle brings in the bundles it depends on, and that unloading frees only
 * what nobody else needs. The test class is itself the resource source: Resources.Use(this) makes
 * the game look up files through Find, which serves them from a dictionary. The constructor ships
 * four bundles with one text each, so a text that exists shows that its bundle is loaded.
 */
using System.Text;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>Bundles that ship with the game: a needs b, b needs the shared one, and so does c.</summary>
public sealed class BundleTests : IResourceSource, IDisposable
{
    private const string Hero = "Prefab/Character/Heros/yx_077";

    /// <summary>
    /// Each line of the manifest gives a bundle, a tab and what it needs directly, so a reaches the
    /// shared one only through b. One line ends in \r\n, so both line endings must be understood.
    /// </summary>
    private readonly Dictionary<string, byte[]> files = new()
    {
        ["streamingassets/standalonewindows"] =
            "level/a.vorrel\tlevel/b.vorrel\nlevel/b.vorrel\tlevel/shared.vorrel\r\nlevel/c.vorrel\tlevel/shared.vorrel"u8.ToArray(),
    };

    private readonly Host host;

    public BundleTests()
    {
        Statics.Cover(typeof(Game).Assembly);
        ComponentTypes.Add(typeof(Game).Assembly);
        host = new Host();
        Resources.Use(this);
        foreach (var name in new[] { "a", "b", "c", "shared" })
            Ship($"level/{name}", $"Texts/{name}.txt", Encoding.UTF8.GetBytes(name));
    }

    /// <summary>
    /// Joins the names in a fixed order, so "abshared" means that a, b and shared are loaded and c
    /// is not.
    /// </summary>
    private static string Loaded => string.Concat(new[] { "a", "b", "c", "shared" }.Where(static n => Resources.Exists("Texts/" + n)));

    public Func<byte[]>? Find(string key) => files.TryGetValue(key, out var bytes) ? () => bytes : null;

    public void Dispose() => host.Dispose();

    [Fact]
    public void What_a_bundle_needs_comes_with_it_and_stays_as_long_as_somebody_needs_it()
    {
        Load("level/a");
        Assert.Equal("abshared", Loaded);
        Load("level/c.vorrel");
        // Unloading a also frees b, but shared stays because c still needs it. Names work with or
        // without the ending.
        AssetBundleLoad.Instance.UnLoadAbToName("level/a.vorrel");
        Assert.Equal("cshared", Loaded);
        AssetBundleLoad.Instance.UnLoadSceneABToname("level/c.vorrel");
        Assert.Equal("", Loaded);
    }

    [Fact]
    public void A_bundle_that_is_missing_or_broken_is_told_as_none_and_can_come_later()
    {
        var heard = new List<ResourceBundle?>();
        AssetBundleLoad.Instance.OnBundleLoaded = (_, bundle) => heard.Add(bundle);
        // Three bytes that form no bundle. The load reports null, and the failure must not be
        // remembered, since the same name loads once a proper file has taken its place.
        files["streamingassets/level/late.vorrel"] = [1, 2, 3];
        Load("level/late");
        Ship("level/late", "Texts/late.txt", [65]);
        Load("level/late");
        Assert.Equal([true, false], heard.Select(static b => b is null));
        Assert.NotNull(AssetBundleLoad.Instance.GetAssetBundleToName("level/late.vorrel"));
    }

    [Fact]
    public void All_who_ask_for_a_hero_share_one_load()
    {
        Ship(Hero, Hero + ".tree", TreeFile.Write(new TreeNode { Name = "yx_077" }));
        var heard = new List<string>();
        for (var i = 0; i < 2; i++)
            BundleManager.LoadPrefabInQueue("YX_077", 0, (path, model, with) => heard.Add($"{path} {model.Name} {with![0]}"), [i]);
        BundleManager.OnTick(AssetBundleLoad.Instance);
        host.Run(1);
        Assert.Equal([Hero + " yx_077 0", Hero + " yx_077 1"], heard);
    }

    private void Ship(string bundle, string name, byte[] content) =>
        files[Resources.KeyOf($"StreamingAssets/{bundle}.vorrel")] = AssetBundle.Write([new(name, content)]);

    private void Load(string name)
    {
        // Loading is a routine that goes on with the frames, so the host has to run before the
        // result can be checked.
        AssetBundleLoad.Instance.StartRoutine(AssetBundleLoad.Instance.GetAsyncAssetBundle(name));
        host.Run(0.5f);
    }
}
