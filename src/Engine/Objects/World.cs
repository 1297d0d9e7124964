namespace Harbour.Engine;

/// <summary>
/// All living scene objects of one game: the roots of the running scene and those kept across scenes, and the ways to find
/// them. A fresh game gets a fresh world.
/// </summary>
public sealed class World
{
    private readonly List<SceneObject> roots = [];
    private readonly List<SceneObject> kept = [];

    public static World Current { get; private set; } = new();

    /// <summary>Raised after the created hooks of a new scene's objects and before their starts, with the scene's name.</summary>
    public event Action<string>? SceneLoaded;

    /// <summary>Raised when another scene becomes the running one, with both names.</summary>
    public event Action<string, string>? SceneChanged;

    /// <summary>Name of the running scene.</summary>
    public string SceneName { get; private set; } = "";

    /// <summary>Top objects of the running scene, in order.</summary>
    public IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>Top objects that survive scene changes.</summary>
    public IReadOnlyList<SceneObject> KeptRoots => kept;

    /// <summary>Grows whenever the tree changes: objects, components, order, activity. Caches go by it.</summary>
    public int TreeVersion { get; internal set; }

    internal Stages Stages { get; } = new();

    internal List<Routine> Routines { get; } = [];

    internal List<DelayedCall> Calls { get; } = [];

    internal List<EngineObject> Doomed { get; } = [];

    /// <summary>What takes touches now, in no order.</summary>
    internal List<HitArea> HitAreas { get; } = [];

    internal List<ScrollView> ScrollViews { get; } = [];

    /// <summary>What sounds now, the oldest first.</summary>
    internal List<Voice> Voices { get; } = [];

    /// <summary>How often each clip has begun, by its name.</summary>
    internal Dictionary<string, int> TimesPlayed { get; } = [];

    /// <summary>The first active object with that name, or at that path from a top object ("UI Root/Camera").</summary>
    public static SceneObject? Find(string nameOrPath)
    {
        nameOrPath = nameOrPath.TrimStart('/');
        var slash = nameOrPath.IndexOf('/');
        if (slash < 0)
            return First(nameOrPath, static (o, name) => o.Name == name);
        for (var i = 0; i < Current.RootCount; i++)
        {
            var root = Current.RootAt(i);
            if (root.Active && nameOrPath.AsSpan(0, slash).SequenceEqual(root.Name)
                && root.Find(nameOrPath[(slash + 1)..]) is { ActiveInTree: true } found)
                return found;
        }

        return null;
    }

    public static SceneObject? FindByTag(string tag) => First(tag, static (o, tag) => o.Tag == tag);

    /// <summary>The first component of a type on an active object.</summary>
    public static T? FindComponent<T>(bool withInactive = false) where T : class
    {
        for (var i = 0; i < Current.RootCount; i++)
        {
            if (Current.RootAt(i).GetComponentBelow<T>(withInactive) is { } found)
                return found;
        }

        return null;
    }

    public static List<T> FindComponents<T>(bool withInactive = false) where T : class
    {
        var found = new List<T>();
        for (var i = 0; i < Current.RootCount; i++)
            Current.RootAt(i).Collect(found, withInactive);
        return found;
    }

    /// <summary>
    /// Replaces the running scene: the old one's objects are destroyed with their hooks, kept ones stay, then the new
    /// scene's objects come to life.
    /// </summary>
    public void ChangeScene(string name, SceneObject? template)
    {
        using var cost = FrameCost.Of("scene", name);
        var old = SceneName;
        Clear(roots);
        Statics.ResetScene();
        SceneName = name;
        if (template != null)
        {
            var scene = TreeCopy.Of(template);
            foreach (var child in scene.Children.ToArray())
            {
                child.Leave();
                child.BecomeRoot();
                Adopt(child);
            }

            foreach (var child in roots.ToArray())
                Life.Refresh(child);
        }

        foreach (var handler in Delegate.EnumerateInvocationList(SceneChanged))
            Jobs.Try(() => handler(old, name));
        foreach (var handler in Delegate.EnumerateInvocationList(SceneLoaded))
            Jobs.Try(() => handler(name));
    }

    /// <summary>Ends the present world, hooks included, and begins an empty one.</summary>
    internal static World Begin()
    {
        Current.Clear(Current.roots);
        Current.Clear(Current.kept);
        return Current = new World();
    }

    internal void EndDoomed() => Life.EndDoomed(Doomed);

    internal void Adopt(SceneObject root)
    {
        root.IsLoose = false;
        roots.Add(root);
        TreeVersion++;
    }

    internal void Forget(SceneObject root)
    {
        if (!roots.Remove(root))
            kept.Remove(root);
    }

    internal void Keep(SceneObject root)
    {
        if (roots.Remove(root))
            kept.Add(root);
    }

    internal List<SceneObject> RootsBeside(SceneObject root) => kept.Contains(root) ? kept : roots;

    /// <summary>Destroys objects with all that their last hooks make, as long as that ends.</summary>
    private void Clear(List<SceneObject> objects)
    {
        for (var round = 0; objects.Count > 0 && round < 8; round++)
        {
            foreach (var root in objects.ToArray())
                root.DestroyNow();
        }

        EndDoomed();
    }

    private static SceneObject? First(string sought, Func<SceneObject, string, bool> isIt)
    {
        for (var i = 0; i < Current.RootCount; i++)
        {
            if (First(Current.RootAt(i), sought, isIt) is { } found)
                return found;
        }

        return null;
    }

    private static SceneObject? First(SceneObject at, string sought, Func<SceneObject, string, bool> isIt)
    {
        if (!at.Active)
            return null;
        if (isIt(at, sought))
            return at;
        for (var i = 0; i < at.ChildCount; i++)
        {
            if (First(at.GetChild(i), sought, isIt) is { } found)
                return found;
        }

        return null;
    }

    private int RootCount => roots.Count + kept.Count;

    /// <summary>The running scene's first, then the kept ones.</summary>
    private SceneObject RootAt(int index) => index < roots.Count ? roots[index] : kept[index - roots.Count];
}
