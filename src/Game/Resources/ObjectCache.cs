using Harbour.Engine;
using Harbour.Game;

namespace ZLib;

/// <summary>Something that is kept for reuse.</summary>
public interface ICache
{
    /// <summary>Never gets too old, and survives a plain clear.</summary>
    bool isStrong { get; }

    string key { get; }

    /// <summary>Lets go of what the entry holds.</summary>
    void Destroy();
}

/// <summary>
/// Keeps things of one kind for a while, in case somebody with their key wants them again. Holds 200 at most; the oldest go
/// first.
/// </summary>
public static class ObjectCache<T> where T : class, ICache
{
    private const int maxSize = 200;
    private const float destroyDelay = 30;
    private const int UpdatesPerPass = 30;

    private static LinkedList<ObjectData> llist = new();
    private static int _tempCount;
    private static bool isTicking;

    static ObjectCache() => Statics.AtReset(static () => (llist, _tempCount, isTicking) = (new(), 0, false));

    public static int GetSize() => llist.Count;

    public static bool Has(string key) => Find(key) is not null;

    /// <summary>Takes the oldest entry with the key out.</summary>
    public static T? Get(string key)
    {
        if (Find(key) is not { } node)
            return null;
        llist.Remove(node);
        return node.Value.Data;
    }

    public static void Recycle(T t)
    {
        if (!isTicking)
            Tick.AddUpdate(Update);
        isTicking = true;
        llist.AddLast(new ObjectData(t, Time.Seconds));
        while (llist.Count > maxSize)
            Remove(llist.First!);
    }

    public static void Remove(LinkedListNode<ObjectData> node)
    {
        llist.Remove(node);
        node.Value.Data.Destroy();
    }

    public static void Clear(bool isClearStrong) => RemoveAll(entry => isClearStrong || !entry.Data.isStrong);

    /// <summary>Once a frame. Now and then it destroys what nobody wanted for long.</summary>
    public static void Update()
    {
        if (++_tempCount < UpdatesPerPass)
            return;
        _tempCount = 0;
        RemoveAll(static entry => !entry.Data.isStrong && Time.Seconds - entry.StoredAt > destroyDelay);
    }

    private static LinkedListNode<ObjectData>? Find(string key)
    {
        for (var node = llist.First; node is not null; node = node.Next)
        {
            if (node.Value.Data.key == key)
                return node;
        }

        return null;
    }

    private static void RemoveAll(Func<ObjectData, bool> wanted)
    {
        for (var node = llist.First; node is not null;)
        {
            var next = node.Next;
            if (wanted(node.Value))
                Remove(node);
            node = next;
        }
    }

    /// <summary>An entry and when it came.</summary>
    public sealed record ObjectData(T Data, float StoredAt);
}

/// <summary>A scene object that waits to be used again.</summary>
public sealed class GameObjectCacheInfo(string key, SceneObject gameObject) : ICache
{
    public SceneObject? gameObject { get; private set; } = gameObject;

    public bool isStrong => false;

    public string key { get; } = key;

    public void Destroy()
    {
        if (gameObject != null)
            gameObject.Destroy();
        gameObject = null;
    }
}

/// <summary>Numbers that tell caches of equal names apart.</summary>
public static class GameObjectCacheAutoID
{
    private static int _autoID;

    public static int AutoID => ++_autoID;
}
