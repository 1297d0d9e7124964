using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Loads bundles: resources that came in one file, and take the place of the built-in ones as long as they are loaded. A bundle
/// that an update has brought wins over the shipped one. What a bundle needs is loaded before it, and stays until nobody needs
/// it any more.
/// </summary>
public sealed partial class AssetBundleLoad : Component
{
    private const string Shipped = "StreamingAssets/";

    private static AssetBundleLoad? instance;

    /// <summary>
    /// Hears of each bundle that <see cref="GetAsyncAssetBundle"/> has loaded; of none when there is no such bundle.
    /// </summary>
    public Action<string, ResourceBundle?>? OnBundleLoaded;

    private readonly string m_ManifestName = "StandaloneWindows";
    private readonly Dictionary<string, ResourceBundle> m_LoadedAssetBundle = [];

    /// <summary>Bundles that somebody wants; others are there because these need them.</summary>
    private readonly HashSet<string> asked = [];
    private readonly HashSet<string> loading = [];
    private BundleManifest? m_Manifest;

    public static AssetBundleLoad Instance
    {
        get
        {
            if (instance == null)
                instance = new SceneObject(nameof(AssetBundleLoad)).AddComponent<AssetBundleLoad>();
            return instance;
        }
    }

    /// <summary>Loads a bundle and what it needs. A routine can wait for it, however long that takes.</summary>
    public IEnumerator GetAsyncAssetBundle(string name)
    {
        name = FerrowUtil.SerializedABEctension(name);
        yield return LoadAbAsync(name);
        var bundle = m_LoadedAssetBundle.GetValueOrDefault(name);
        if (bundle is null)
            GameDebug.Log("Bundle 加载失败  " + name, DebugLevel.None);
        OnBundleLoaded?.Invoke(name, bundle);
    }

    /// <summary>A loaded bundle; null when it isn't loaded.</summary>
    public ResourceBundle? GetAssetBundleToName(string name) =>
        m_LoadedAssetBundle.GetValueOrDefault(GetAbName(name)) ?? m_LoadedAssetBundle.GetValueOrDefault(name);

    /// <summary>The bundle of a thing in a folder: a/b lies in a/a_b.</summary>
    public string GetAbName(string name)
    {
        var parts = name.ToLowerInvariant().Split('/');
        return parts.Length < 2 ? parts[0] : $"{parts[0]}/{parts[0]}_{parts[1]}";
    }

    /// <summary>Loads a bundle at once; null when there is none.</summary>
    public ResourceBundle? GetAssetBundle(string name, bool isExact)
    {
        name = isExact ? name : GetAbName(name);
        LoadAb(name);
        return m_LoadedAssetBundle.GetValueOrDefault(name);
    }

    /// <summary>Loads at once what a bundle needs, then the bundle.</summary>
    public void LoadAb(string name)
    {
        asked.Add(name);
        LoadDependenceAsset(name);
        LoadAssetByName(name);
    }

    public void LoadDependenceAsset(string name) => DependenciesOf(name).ForEach(LoadAssetByName);

    /// <summary>Loads a bundle alone, if it isn't loaded.</summary>
    public void LoadAssetByName(string name)
    {
        if (!m_LoadedAssetBundle.ContainsKey(name))
            Add(name, Open(name));
    }

    /// <summary>The same as <see cref="LoadAb"/>, while the game goes on.</summary>
    public IEnumerator LoadAbAsync(string name)
    {
        name = FerrowUtil.SerializedABEctension(name);
        asked.Add(name);
        if (m_LoadedAssetBundle.ContainsKey(name))
            yield break;
        yield return LoadDependenceAssetAsync(name, null);
        yield return LoadAssetByNameAsync(name);
    }

    /// <param name="name">A bundle.</param>
    /// <param name="whenLoaded">Hears the bundle's name when all that it needs is there.</param>
    public IEnumerator LoadDependenceAssetAsync(string name, Action<string>? whenLoaded)
    {
        foreach (var needed in DependenciesOf(FerrowUtil.SerializedABEctension(name)))
            yield return LoadAssetByNameAsync(needed);
        whenLoaded?.Invoke(name);
    }

    public IEnumerator LoadAssetByNameAsync(string name)
    {
        name = FerrowUtil.SerializedABEctension(name);
        while (loading.Contains(name))
            yield return null;
        if (m_LoadedAssetBundle.ContainsKey(name))
            yield break;
        loading.Add(name);
        var opened = Jobs.Start(() => Open(name));
        yield return opened;
        loading.Remove(name);
        Add(name, opened.Result);
    }

    /// <summary>Lets go of a scene's bundle.</summary>
    public void UnLoadSceneABToname(string name) =>
        UnLoadAbToName(m_LoadedAssetBundle.ContainsKey(name) ? name : GetAbName(name));

    /// <summary>Lets go of a bundle, and of what only it needed.</summary>
    public void UnLoadAbToName(string name)
    {
        asked.Remove(name);
        var needed = asked.SelectMany(DependenciesOf).Concat(asked).ToHashSet();
        foreach (var (bundle, resources) in m_LoadedAssetBundle.Where(b => !needed.Contains(b.Key)).ToArray())
        {
            m_LoadedAssetBundle.Remove(bundle);
            Resources.Remove(resources);
        }

        ResourceManager.Instance.Clear();
    }

    public void UnLoadAllAb()
    {
        foreach (var bundle in m_LoadedAssetBundle.Values)
            Resources.Remove(bundle);
        m_LoadedAssetBundle.Clear();
        asked.Clear();
    }

    protected override void OnCreated()
    {
        instance = this;
        Object.KeepAcrossScenes();
        if (Read(m_ManifestName) is { } manifest)
            m_Manifest = new BundleManifest(System.Text.Encoding.UTF8.GetString(manifest));
    }

    protected override void OnDestroyed() => UnLoadAllAb();

    /// <summary>The file that an update has brought, else the shipped one. May be called from any thread.</summary>
    private static byte[]? Read(string name)
    {
        var updated = ResLoad.LOCAL_RES_PATH + name;
        return ResLoad.LOCAL_RES_PATH.Length > 0 && File.Exists(updated) ? File.ReadAllBytes(updated)
            : Resources.Bytes(Shipped + name);
    }

    private static ResourceBundle? Open(string name)
    {
        try
        {
            return Read(name) is { } bytes ? new ResourceBundle(bytes) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"The bundle {name} can't be read: {exception.Message}");
            return null;
        }
    }

    private List<string> DependenciesOf(string name) => m_Manifest?.GetAllDependencies(name) ?? [];

    private void Add(string name, ResourceBundle? bundle)
    {
        if (bundle is null || !m_LoadedAssetBundle.TryAdd(name, bundle))
            return;
        Resources.Add(bundle);
        ResourceManager.Instance.Clear();
    }
}
