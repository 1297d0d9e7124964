using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The "3, 2, 1" on the screen before a battle.</summary>
public sealed class Delay : Component
{
    public static Delay? instance;

    public int Count = 3;
    public int delayIndex = 3;

    /// <summary>Real seconds for which the game stands still.</summary>
    public float promptTimer = 3;

    /// <summary>Called when the count is over.</summary>
    public Action? OnDelayDone;

    private FadeTween? ta;
    private GrowTween? ts;
    private Label lb;
    private float gameDuration;
    private int index;
    private IDisposable? pause;

    /// <summary>The count of <see cref="Do"/> is over.</summary>
    public bool isChange { get; private set; }

    /// <summary>The game stands still while it counts.</summary>
    public bool isDelay { get; private set; }

    /// <summary>Counts down in game time, then hides.</summary>
    public void Do(int count, float interval)
    {
        Count = count;
        Object.Active = true;
        CancelCalls(Step);
        CallEvery(Step, 0, interval);
    }

    /// <summary>Counts down in real time while the game stands still.</summary>
    public void DoLockTime(int count)
    {
        isDelay = true;
        index = 0;
        gameDuration = Time.RealSeconds;
        delayIndex = count;
        pause ??= Time.Pause();
    }

    protected override void OnCreated()
    {
        instance = this;
        lb = Object.GetOrAddComponent<Label>();
        ta = GetComponent<FadeTween>();
        ts = GetComponent<GrowTween>();
    }

    protected override void OnFrame()
    {
        if (pause is not null && Time.RealSeconds > gameDuration + promptTimer)
        {
            lb.Enabled = false;
            gameDuration = 0;
            EndPause();
            OnDelayDone?.Invoke();
        }

        if (isDelay && lb.Enabled && Time.RealSeconds >= gameDuration + index)
        {
            index++;
            Show(delayIndex--);
        }
    }

    protected override void OnDestroyed() => EndPause();

    private void Show(int number)
    {
        lb.Text = number.ToString(CultureInfo.InvariantCulture);
        FightSounds.Say("countdown");
    }

    private void Step()
    {
        if (Count == 0)
        {
            CancelCalls(Step);
            isChange = true;
            Object.Active = false;
            FightSounds.Say("go");
            OnDelayDone?.Invoke();
            return;
        }

        lb.Alpha = 1;
        Show(Count--);
        Restart(ta);
        Restart(ts);
    }

    private void EndPause()
    {
        pause?.Dispose();
        pause = null;
    }

    private static void Restart(Tween? tween)
    {
        if (tween == null)
            return;
        tween.Replay();
    }
}
