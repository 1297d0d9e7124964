namespace Harbour.Engine;

/// <summary>A loaded asset: a texture, an atlas, a sound, a text. Shared by everyone who loads its path.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>The last part of the path by which it was loaded; code tests and writes it.</summary>
    public string Name { get; set; } = "";

    /// <summary>Frees what it holds outside managed memory. The asset is none from then on.</summary>
    protected internal virtual void Free() { }

    /// <summary>In which scene since the game's start somebody last asked for it.</summary>
    internal int LastScene { get; set; }
}

/// <summary>A text or raw bytes from the pack.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    private string? text;

    public byte[] Bytes { get; } = bytes;

    public string Text => text ??= new StreamReader(new MemoryStream(Bytes)).ReadToEnd();
}

/// <summary>
/// The game's read-only resources, found by path without extension in any letter case. A missing one is none and one line
/// in the log. Loading the same path again gives the same object.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<Type, Func<byte[], string, EngineObject>> Readers = new()
    {
        [typeof(TextAsset)] = static (bytes, _) => new TextAsset(bytes),
        [typeof(SceneObject)] = TemplateLoader.Read,
        [typeof(Texture)] = Texture.Read,
        [typeof(SheetTexture)] = SheetTexture.Read,
        [typeof(UnitSheet)] = UnitSheet.Read,
        [typeof(Atlas)] = AtlasFile.Load,
        [typeof(Model)] = Model.Read,
        [typeof(Effect)] = Effect.Read,
        [typeof(Place)] = Place.Read,
        [typeof(SoundClip)] = SoundClip.Read,
    };

    /// <summary>Kinds that hold nothing but their own data: they can be read beside the game.</summary>
    private static readonly Type[] Plain = [typeof(TextAsset), typeof(Place), typeof(Model)];

    /// <summary>
    /// So many scenes ago a place was last asked for when it is given up: whoever goes back and forth doesn't read it again.
    /// </summary>
    private const int ScenesKept = 6;

    private static readonly Dictionary<(Type, string), EngineObject?> Loaded = [];
    private static int scene;
    private static IResourceSource source = new NoResources();

    /// <summary>
    /// A file of the pack is damaged; it will be mended at the next start. Told on the main thread, with the resource's path.
    /// </summary>
    public static Action<string>? Damaged { get; set; }

    private static IResourceSource[] bundles = [];

    /// <summary>Loads a resource of a kind: a <see cref="SceneObject"/> is a template. None when it is missing.</summary>
    public static T? Load<T>(string path) where T : EngineObject => (T?)Load(typeof(T), path);

    public static EngineObject? Load(Type type, string path)
    {
        var key = (type, KeyOf(path));
        if (!Loaded.TryGetValue(key, out var known) || (!ReferenceEquals(known, null) && known == null))
            Loaded[key] = known = Read(type, path);
        if (known is Asset asset)
            asset.LastScene = scene;
        return known;
    }

    /// <summary>
    /// A scene has taken over. Places are by far the largest of all resources: those of scenes long past are given up.
    /// </summary>
    internal static void BeginScene()
    {
        scene++;
        foreach (var (key, known) in Loaded)
        {
            if (known is not Place place || scene - place.LastScene <= ScenesKept)
                continue;
            place.LeaveCard();
            Loaded.Remove(key);
            Loaded.Remove((typeof(SceneObject),
                key.Item2.Replace(Scenes.PlaceFolder, KeyOf(Scenes.Folder), StringComparison.Ordinal)));
        }
    }

    /// <summary>The file of a resource, for what is read little by little; null when it lies in none.</summary>
    public static string? FileOf(string path) =>
        bundles.Any(b => b.Find(KeyOf(path)) is not null) ? null : (source as PackIndex)?.FileOf(path);

    public static bool Exists(string path) => Find(KeyOf(path)) is not null;

    /// <summary>Whether it is there already, or known to be missing: loading it costs nothing.</summary>
    public static bool IsLoaded<T>(string path) where T : EngineObject => Loaded.ContainsKey((typeof(T), KeyOf(path)));

    /// <summary>
    /// Loads beside the game; routines can wait for it. The result comes inside the call when it is known already. Without a
    /// window it always does:
    /// a fight begins in the same frame, whether an earlier game has read its place or not. Templates are small: asking for them
    /// beside the game takes longer than reading them, and whoever loads fifty waited half a second for nothing.
    /// </summary>
    public static ResourceLoad<T> LoadLater<T>(string path, Action<T?>? done = null) where T : EngineObject
    {
        var load = new ResourceLoad<T>();
        var key = (typeof(T), KeyOf(path));
        if (!Jobs.TakeTime || typeof(T) == typeof(SceneObject) || Loaded.ContainsKey(key))
        {
            load.End(Load<T>(path), done);
            return load;
        }

        var isPlain = Plain.Contains(typeof(T));
        EngineObject? ready = null;
        Jobs.Run(() =>
        {
            if (isPlain)
                ready = Read(typeof(T), path);
            else
                Find(key.Item2)?.Invoke(); // reading it again is quick
        }, () =>
        {
            if (isPlain)
                Loaded.TryAdd(key, ready);
            load.End(Load<T>(path), done);
        });
        return load;
    }

    /// <summary>
    /// Begins to read beside the game what will soon be needed. Without a window nobody waits, so nothing is read before its
    /// time.
    /// </summary>
    public static void ReadAhead<T>(string path) where T : EngineObject
    {
        if (Jobs.TakeTime && !IsLoaded<T>(path) && Exists(path))
            LoadLater<T>(path);
    }

    /// <summary>Ends an asset that code has made for itself. Loaded ones are shared and stay.</summary>
    public static void Free(Asset made)
    {
        if (made.Destroyed)
            return;
        made.Free();
        made.Destroyed = true;
    }

    /// <summary>Raw bytes of a resource, or null.</summary>
    public static byte[]? Bytes(string path) => Find(KeyOf(path))?.Invoke();

    /// <summary>Where resources come from: the pack's folder, or a test's own.</summary>
    public static void Use(IResourceSource next)
    {
        source = next;
        bundles = [];
        Loaded.Clear();
        Palette.Forget();
    }

    /// <summary>
    /// From now on a bundle's resources take the place of others at their paths. What is in use already lives on.
    /// </summary>
    public static void Add(IResourceSource bundle)
    {
        bundles = [bundle, .. bundles];
        Forget(bundle);
    }

    public static void Remove(IResourceSource bundle)
    {
        bundles = Array.FindAll(bundles, b => b != bundle);
        Forget(bundle);
    }

    public static string KeyOf(string path) => path.Replace('\\', '/').TrimStart('/').ToLowerInvariant();

    private static void Forget(IResourceSource changed)
    {
        foreach (var known in Loaded.Keys.Where(k => changed.Find(k.Item2) is not null).ToArray())
            Loaded.Remove(known);
    }

    private static Func<byte[]>? Find(string key)
    {
        foreach (var bundle in bundles)
        {
            if (bundle.Find(key) is { } open)
                return open;
        }

        return source.Find(key);
    }

    private static EngineObject? Read(Type type, string path)
    {
        if (!Readers.TryGetValue(type, out var read))
        {
            Log.Error($"Nothing reads a {type.Name}");
            return null;
        }

        try
        {
            if (Find(KeyOf(path)) is not { } open)
            {
                Log.Warning($"There is no {type.Name} at \"{path}\"");
                return null;
            }

            using var cost = FrameCost.Of(type.Name, path);
            var asset = (type == typeof(SoundClip) && FileOf(path) is { } file ? SoundClip.Stream(file) : null)
                ?? read(open(), path);
            if (asset is Asset named && named.Name.Length == 0)
                named.Name = path[(path.LastIndexOfAny(['/', '\\']) + 1)..];
            return asset;
        }
        catch (Exception exception)
        {
            Log.Error($"\"{path}\" can't be read as {type.Name}: {exception.Message}");
            if (source is PackIndex pack && pack.MarkBroken(path))
                Jobs.OnMainThread(() => Damaged?.Invoke(path));
            return null;
        }
    }

    private sealed class NoResources : IResourceSource
    {
        public Func<byte[]>? Find(string key) => null;
    }
}

/// <summary>A place that holds resources under lower-case keys with "/".</summary>
public interface IResourceSource
{
    /// <summary>A way to read the resource, callable from any thread; null when there is none.</summary>
    Func<byte[]>? Find(string key);
}

/// <summary>A load that is under way.</summary>
public sealed class ResourceLoad<T> : Progress where T : EngineObject
{
    private bool isDone;

    public T? Asset { get; private set; }

    public override bool IsDone => isDone;

    internal void End(T? asset, Action<T?>? done)
    {
        Asset = asset;
        isDone = true;
        done?.Invoke(asset);
    }
}
