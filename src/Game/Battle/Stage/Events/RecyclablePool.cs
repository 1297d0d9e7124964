namespace Harbour.Game;

/// <summary>An object that is used, given back and used again.</summary>
public abstract class IRecyclableObject
{
    /// <summary>True while somebody uses the object.</summary>
    public bool m_bActive { get; private set; }

    public virtual void OnSpawn() => m_bActive = true;

    public virtual void OnDeSpawn() => m_bActive = false;
}

/// <summary>
/// Keeps a few idle objects of one kind ready; the one that waits longest goes first. It never runs dry: it makes more when
/// none is idle, and lets go of what is given back beyond its capacity.
/// </summary>
public sealed class IRecyclableObjectPool<T> where T : IRecyclableObject
{
    private readonly int m_nMaxCacheObjectCount;
    private readonly Func<T> m_pAllocator;
    private readonly Queue<T> m_cached_objects;

    public IRecyclableObjectPool(int max_cahce_count, Func<T> allocFunc)
    {
        m_nMaxCacheObjectCount = max_cahce_count;
        m_pAllocator = allocFunc;
        m_cached_objects = new Queue<T>(max_cahce_count);
        for (var i = 0; i < max_cahce_count; i++)
            RecyleObject(allocFunc());
    }

    public T GetObject()
    {
        var taken = m_cached_objects.Count > 0 ? m_cached_objects.Dequeue() : m_pAllocator();
        taken.OnSpawn();
        return taken;
    }

    public void RecyleObject(T obj)
    {
        if (m_cached_objects.Count < m_nMaxCacheObjectCount)
            m_cached_objects.Enqueue(obj);
        obj.OnDeSpawn();
    }
}
