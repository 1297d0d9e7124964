using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Takes the game's assets out of the resources, by paths without extension. What was asked for lately stays at hand.
/// </summary>
public sealed partial class ResourceManager : MonoSingleton<ResourceManager>
{
    /// <summary>So many assets are kept; then all are dropped.</summary>
    public int NAX_CACHE_RES_COUNT = 20;

    private readonly Dictionary<string, Atlas> m_CachedAtlas = [];
    private readonly Dictionary<string, EngineObject?> m_CachedResourceAssets = [];

    /// <summary>How many living objects were made from the template at a path.</summary>
    private readonly Dictionary<string, int> m_ObjectRefrenceCountDic = [];

    /// <summary>An asset of any kind; null when there is none of that kind at the path.</summary>
    public T? Load<T>(string? path) where T : EngineObject
    {
        if (string.IsNullOrEmpty(path))
            return null;
        if (m_CachedResourceAssets.TryGetValue(path, out var known) && IsThere(known))
            return known as T;
        MakeRoom();
        if (Resources.Load<T>(path) is not { } asset)
            return null;
        m_CachedResourceAssets[path] = asset;
        return asset;
    }

    /// <summary>An object template; null when there is none.</summary>
    public SceneObject? LoadPrefab(string? path) => Load<SceneObject>(path);

    /// <summary>A widget atlas by its short name.</summary>
    public Atlas? GetUIAtlas(string? name)
    {
        if (name is null)
            return null;
        var key = name.Trim();
        key = key[(key.LastIndexOf('/') + 1)..];
        if (m_CachedAtlas.TryGetValue(key, out var known) && known != null)
            return known;
        MakeRoom();
        if (Resources.Load<Atlas>("Atlas/" + key) is { } atlas)
            return m_CachedAtlas[key] = atlas;
        GameDebug.LogError("图集路径不对=====" + name, DebugLevel.None);
        return null;
    }

    /// <summary>A texture by its path below "Texture/".</summary>
    public Texture? GetTexture2D(string path) => Load<Texture>("Texture/" + path);

    /// <summary>Forgets all assets. Those in use live on.</summary>
    public void Clear()
    {
        m_CachedResourceAssets.Clear();
        m_CachedAtlas.Clear();
        m_ObjectRefrenceCountDic.Clear();
    }

    public void OnObjectRefrenceCountIncrease(string path) =>
        m_ObjectRefrenceCountDic[path] = m_ObjectRefrenceCountDic.GetValueOrDefault(path) + 1;

    /// <summary>With the last object its template is forgotten.</summary>
    public void OnObjectRefrenceCountDecrease(string path)
    {
        var left = m_ObjectRefrenceCountDic.GetValueOrDefault(path) - 1;
        if (left > 0)
        {
            m_ObjectRefrenceCountDic[path] = left;
            return;
        }

        m_ObjectRefrenceCountDic.Remove(path);
        m_CachedResourceAssets.Remove(path);
    }

    /// <summary>A remembered miss counts; an asset that was freed meanwhile doesn't.</summary>
    private static bool IsThere(EngineObject? known) => ReferenceEquals(known, null) || known != null;

    private void MakeRoom()
    {
        if (m_CachedResourceAssets.Count + m_CachedAtlas.Count >= NAX_CACHE_RES_COUNT)
            Clear();
    }
}

/// <summary>On a template: keeps it at hand as long as objects made from it live.</summary>
public sealed class ObjectRefrenceCounter : Component
{
    public string ResPath = "";

    protected override void OnCreated() => ResourceManager.Instance.OnObjectRefrenceCountIncrease(ResPath);

    protected override void OnDestroyed() => ResourceManager.Instance.OnObjectRefrenceCountDecrease(ResPath);
}
