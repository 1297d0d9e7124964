namespace BattleCore;

/// <summary>Hears a stage timer: its id, and how often it has fired, this time included.</summary>
public delegate void TimerCallback(int timerId, int count);

/// <summary>
/// The timers of the running stage. What callbacks add or delete counts from the next tick on, so that a tick always goes
/// through the timers that it began with.
/// </summary>
public sealed class TimmerMgr : Harbour.Game.Singleton<TimmerMgr>
{
    private readonly Dictionary<int, TimmerObject> m_activeMap = [];
    private readonly List<TimmerObject> m_addMap = [];
    private readonly List<int> m_deleteMap = [];
    private readonly List<TimmerObject> ticking = [];
    private readonly Queue<TimmerObject> m_timmer_pool = [];
    private int m_nCurMaxId = int.MinValue;
    private bool m_bUpdating;

    /// <summary>
    /// Fires every <paramref name="delta"/> ticks, some times or (immortal) for ever. Gives the id to delete it by.
    /// </summary>
    public int AddTimer(int delta, int nReapeatTimes, bool immortal, TimerCallback cb)
    {
        var timer = m_timmer_pool.Count > 0 ? m_timmer_pool.Dequeue() : new TimmerObject();
        timer.Reset(NextId(), delta, nReapeatTimes, immortal, cb);
        if (m_bUpdating)
            m_addMap.Add(timer);
        else
            m_activeMap.Add(timer.ID, timer);
        return timer.ID;
    }

    public void DelTimer(int timerID)
    {
        if (m_bUpdating)
            m_deleteMap.Add(timerID);
        else if (m_activeMap.Remove(timerID, out var timer))
            Keep(timer);
    }

    public void PauseTimer(int timerID, bool pause)
    {
        if (m_activeMap.TryGetValue(timerID, out var timer))
            timer.Pause = pause;
    }

    public void Tick()
    {
        TakeChanges();
        m_bUpdating = true;
        ticking.AddRange(m_activeMap.Values);
        try
        {
            foreach (var timer in ticking)
            {
                timer.Tick();
                if (timer.IsUseUp() && m_activeMap.Remove(timer.ID))
                    Keep(timer);
            }
        }
        finally
        {
            ticking.Clear();
            m_bUpdating = false;
        }
    }

    /// <summary>Silences and forgets every timer, also in the middle of a tick.</summary>
    public void Dispose()
    {
        foreach (var timer in m_activeMap.Values)
            timer.Dispose();
        m_activeMap.Clear();
        m_addMap.Clear();
        m_deleteMap.Clear();
        m_timmer_pool.Clear();
        m_nCurMaxId = int.MinValue;
    }

    private void TakeChanges()
    {
        foreach (var timer in m_addMap)
            m_activeMap.Add(timer.ID, timer);
        m_addMap.Clear();
        foreach (var id in m_deleteMap)
            DelTimer(id);
        m_deleteMap.Clear();
    }

    private int NextId()
    {
        var id = m_nCurMaxId++;
        if (m_nCurMaxId == int.MaxValue)
            m_nCurMaxId = 1;
        return id;
    }

    private void Keep(TimmerObject timer)
    {
        timer.Dispose();
        m_timmer_pool.Enqueue(timer);
    }
}

/// <summary>One timer of a stage.</summary>
public sealed class TimmerObject
{
    private int m_nDelta, m_nCurDelta, m_nRepeatTimes, m_nCurRepeatTimes;
    private bool m_bImmortal;
    private TimerCallback? m_cb;

    public int ID { get; private set; }

    /// <summary>A paused timer keeps what it has counted.</summary>
    public bool Pause { get; set; }

    public bool IsUseUp() => !m_bImmortal && m_nCurRepeatTimes >= m_nRepeatTimes;

    public void Reset(int id, int delta, int repeatTimes, bool immortal, TimerCallback cb)
    {
        (ID, m_nDelta, m_nRepeatTimes, m_bImmortal, m_cb) = (id, delta, repeatTimes, immortal, cb);
        m_nCurDelta = m_nCurRepeatTimes = 0;
        Pause = false;
    }

    public void Tick()
    {
        if (Pause || IsUseUp() || ++m_nCurDelta < m_nDelta)
            return;
        m_nCurDelta = 0;
        m_nCurRepeatTimes++;
        m_cb?.Invoke(ID, m_nCurRepeatTimes);
    }

    public void Dispose() => m_cb = null;
}
