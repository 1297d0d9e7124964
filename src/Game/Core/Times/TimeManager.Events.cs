using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class TimeManager
{
    private readonly OrderedDictionary<Interval, float> mDicinterval = [];
    private bool isStop;

    /// <summary>Something that is due at a certain game time.</summary>
    public delegate void Interval();

    /// <summary>Has an operation called once, after some game time; asking again puts it off.</summary>
    public void AddTimerEvent(Interval? interval, float time)
    {
        if (interval is not null)
            mDicinterval[interval] = Time.Seconds + time;
    }

    public void RemoveTimerEvent(Interval interval) => mDicinterval.Remove(interval);

    /// <summary>Holds back all calls, whichever known one is named.</summary>
    public void StopTimerEvent(Interval interval) => isStop |= mDicinterval.ContainsKey(interval);

    public void ResumeTimerEvent(Interval interval) => isStop &= !mDicinterval.ContainsKey(interval);

    /// <summary>Makes the calls that are due.</summary>
    public void Run()
    {
        foreach (var (interval, _) in mDicinterval.Where(static e => e.Value <= Time.Seconds).ToList())
        {
            if (isStop)
                return;
            mDicinterval.Remove(interval);
            interval();
        }
    }
}
