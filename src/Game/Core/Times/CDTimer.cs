using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Runs cooldowns and short countdowns: those in game time with the fixed steps, so that they follow the battle's speed and
/// pauses, those in real time with the frames. A change of scene ends them all.
/// </summary>
public sealed class CDTimer : Component
{
    /// <summary>The sum of fixed steps may fall short by its rounding; that mustn't cost another step.</summary>
    private const float Tolerance = 0.001f;

    private static CDTimer? instance;
    private static long timerId;

    private readonly List<CD> cds = [];
    private readonly List<CD> walked = [];
    private bool isRunCD = true;

    /// <summary>Hears of a cooldown: the firings that are left, or those done, and its id.</summary>
    public delegate void CdDelegate(int count, long id);

    public static CDTimer GetInstance()
    {
        if (instance == null)
            instance = new SceneObject("CDTimer").AddComponent<CDTimer>();
        return instance;
    }

    /// <summary>Minutes and seconds; the minutes go on past an hour.</summary>
    public static string FormatToMMSS(int seconds) => GetTwoDigits(seconds / 60) + ":" + GetTwoDigits(seconds % 60);

    public static string GetTwoDigits(int digit) =>
        digit > 9 ? digit.ToString(CultureInfo.InvariantCulture) : "0" + digit.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Fires <paramref name="count"/> times, <paramref name="duration"/> seconds apart; with <paramref name="doInstant"/> the
    /// first time inside this call.
    /// </summary>
    public CD AddCD(
        float duration, CdDelegate? cdCallback, int count = 1, bool doInstant = false, bool isRealTime =
        false, bool isCountDown = true)
    {
        if (duration != 0 && duration < Time.FixedDelta)
            GameDebug.LogError("CD duration Too Short!", DebugLevel.None);
        var cd = new CD(++timerId)
        {
            Start = Time.RealSeconds,
            Interval = duration,
            CountLeft = count,
            IsRealTime = isRealTime,
            IsCountDown = isCountDown,
            OnCd = cdCallback,
        };
        cds.Add(cd);
        if (doInstant)
            RunCD(cd);
        return cd;
    }

    /// <summary>Fires now. The last firing ends the cooldown, even when its listeners fail.</summary>
    public void RunCD(CD cd)
    {
        cd.CountLeft--;
        cd.CountElapsed++;
        try
        {
            cd.OnCd?.Invoke(cd.IsCountDown ? cd.CountLeft : cd.CountElapsed, cd.Id);
        }
        finally
        {
            if (cd.CountLeft < 1)
                RemoveCD(cd);
        }
    }

    public void RemoveCD(CD? cd)
    {
        if (cd is null || !cds.Remove(cd))
            return;
        cd.IsOver = true;
        cd.OnRemove?.Invoke(cd.CountLeft, cd.Id);
        cd.OnCd = null;
    }

    /// <summary>Lets all cooldowns in game time run or stand still.</summary>
    public void CDRunOrStop(bool isRun) => isRunCD = isRun;

    public CD? GetCD(long id) => cds.Find(c => c.Id == id);

    protected override void OnFixedStep() => Walk(isRealTime: false);

    protected override void OnFrame() => Walk(isRealTime: true);

    /// <summary>The newest first. Listeners may add and remove others.</summary>
    private void Walk(bool isRealTime)
    {
        walked.Clear();
        walked.AddRange(cds);
        for (var i = walked.Count - 1; i >= 0; i--)
        {
            var cd = walked[i];
            if (cd.IsOver || cd.IsRealTime != isRealTime || !(isRealTime ? IsDue(cd) : Advance(cd)))
                continue;
            try
            {
                RunCD(cd);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    private static bool IsDue(CD cd)
    {
        if (cd.CountLeft <= 0 || Time.RealSeconds <= cd.Start + cd.Interval)
            return false;
        cd.Start = Time.RealSeconds;
        return true;
    }

    private bool Advance(CD cd)
    {
        if (!isRunCD || !cd.IsRun)
            return false;
        cd.Elapsed += Time.FixedDelta;
        if (cd.Elapsed < cd.Interval - Tolerance || cd.CountLeft <= 0)
            return false;
        cd.Elapsed -= cd.Interval;
        return true;
    }

    /// <summary>One cooldown.</summary>
    public sealed class CD(long id)
    {
        public readonly long Id = id;
        public float Start;

        /// <summary>Seconds between two firings.</summary>
        public float Interval;

        /// <summary>Game time gathered towards the next firing.</summary>
        public float Elapsed;
        public int CountElapsed;
        public int CountLeft;
        public bool IsRealTime;

        /// <summary>Off: this cooldown stands still, unless it counts real time.</summary>
        public bool IsRun = true;

        /// <summary>Listeners hear how many firings are left, else how many there were.</summary>
        public bool IsCountDown = true;
        public CdDelegate? OnCd;

        /// <summary>Called once, when the cooldown is taken out.</summary>
        public CdDelegate? OnRemove;

        internal bool IsOver;
    }
}
