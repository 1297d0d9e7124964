using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Calls actions after some game time, once or several times. <see cref="Game"/> moves it on once a frame.</summary>
public sealed class TimmerManager : Singleton<TimmerManager>
{
    private readonly Queue<TimmerObject> m_timmerObjectsPool = new();
    private readonly List<TimmerObject> m_addedTimmer = [];
    private readonly OrderedDictionary<int, TimmerObject> m_timmers = [];
    private readonly List<int> dirtyTimmers = [];
    private int timmerIdGen;

    /// <summary>Has an action called every <paramref name="time"/> seconds. The id ends it before its last time.</summary>
    public int AddTimmer(float time, int repeatTimes, Action callback)
    {
        if (!m_timmerObjectsPool.TryDequeue(out var timmer))
            timmer = new TimmerObject();
        timmer.TimmerId = ++timmerIdGen;
        timmer.DeltaTime = timmer.LastTime = time;
        timmer.RepeatTimes = timmer.LastRepeatTimes = repeatTimes;
        timmer.Callback = callback;
        m_addedTimmer.Add(timmer);
        return timmer.TimmerId;
    }

    /// <summary>A timer may remove itself or others while it is called. Unknown ids do nothing.</summary>
    public void RemoveTimmer(int timmerId)
    {
        if (m_addedTimmer.Find(t => t.TimmerId == timmerId) is { } added)
        {
            m_addedTimmer.Remove(added);
            Rest(added);
        }
        else if (m_timmers.TryGetValue(timmerId, out var running))
        {
            // The next update takes it out, so that a running one keeps its place.
            running.Callback = null;
            dirtyTimmers.Add(timmerId);
        }
    }

    public void Update()
    {
        foreach (var added in m_addedTimmer)
            m_timmers.Add(added.TimmerId, added);
        m_addedTimmer.Clear();
        foreach (var timmer in m_timmers.Values)
            Step(timmer);
        foreach (var id in dirtyTimmers)
        {
            if (m_timmers.Remove(id, out var over))
                Rest(over);
        }

        dirtyTimmers.Clear();
    }

    private void Step(TimmerObject timmer)
    {
        timmer.LastTime -= Time.Delta;
        if (timmer.LastTime > 0 || timmer.Callback is not { } callback)
            return;
        timmer.LastTime = timmer.DeltaTime;
        timmer.LastRepeatTimes--;
        if (timmer.LastRepeatTimes < 1)
            dirtyTimmers.Add(timmer.TimmerId);
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Rest(TimmerObject timmer)
    {
        timmer.Callback = null;
        m_timmerObjectsPool.Enqueue(timmer);
    }

    private sealed class TimmerObject
    {
        public int TimmerId;
        public float DeltaTime;

        /// <summary>Seconds until the next call.</summary>
        public float LastTime;
        public int RepeatTimes;

        /// <summary>Calls that are left.</summary>
        public int LastRepeatTimes;
        public Action? Callback;
    }
}
