namespace Harbour.Game;

/// <summary>Marks an event class whose objects come from the <see cref="EventPool"/>.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class EventDeclareAttribute(string desc = "") : Attribute
{
    public string m_desc { get; } = desc;
}

/// <summary>An event that is taken from the pool and filled by its own <c>reset</c>.</summary>
public abstract class EventBase<T> : EventArgs where T : EventBase<T>, new()
{
    public static T Get() => (T)EventPool.GetEvent(typeof(T));

    /// <summary>Gives the object back; whoever calls this must be the last to hold it.</summary>
    public void Recyle() => EventPool.RecyleEvent(this);
}

/// <summary>Spare event objects by class, made a handful at a time.</summary>
public static class EventPool
{
    public const int MAX_CACHE_EVENT_NUMBER = 5;

    private static bool m_bInited;
    private static Dictionary<Type, Queue<EventArgs>> m_event_pool = [];

    public static void InitPool()
    {
        m_bInited = true;
        m_event_pool.Clear();
        foreach (var type in typeof(EventPool).Assembly.GetTypes())
        {
            if (type.IsDefined(typeof(EventDeclareAttribute), inherit: false))
                RegisterEvent(type);
        }
    }

    /// <summary>Adds fresh objects of the class.</summary>
    public static void RegisterEvent(Type t)
    {
        var spare = SpareOf(t);
        for (var i = 0; i < MAX_CACHE_EVENT_NUMBER; i++)
            spare.Enqueue((EventArgs)Activator.CreateInstance(t)!);
    }

    public static EventArgs GetEvent(Type t)
    {
        if (!m_bInited)
            InitPool();
        if (SpareOf(t).Count == 0)
            RegisterEvent(t);
        return SpareOf(t).Dequeue();
    }

    public static void RecyleEvent(EventArgs e) => SpareOf(e.GetType()).Enqueue(e);

    private static Queue<EventArgs> SpareOf(Type t)
    {
        if (!m_event_pool.TryGetValue(t, out var spare))
            m_event_pool.Add(t, spare = new Queue<EventArgs>());
        return spare;
    }
}
