namespace Harbour.Engine;

/// <summary>
/// The one clock of the game. It counts ticks of 1/600 s and moves only when the host steps it, so that a run without
/// a window is exact and as fast as the processor allows.
/// </summary>
public static class Time
{
    public const int TicksPerSecond = 600;
    public const int FrameTicks = 20;
    public const int FixedTicks = 12;

    /// <summary>Length of a fixed step in seconds.</summary>
    public const float FixedDelta = FixedTicks / (float)TicksPerSecond;

    private const int StepsPerSecond = 2048;

    private static Clock clock = new();

    /// <summary>
    /// Game time in seconds; stands still while the speed is 0. In steps that add up without rounding, so that a span is as long
    /// at any time of day.
    /// </summary>
    public static float Seconds => (float)(Math.Round(ExactSeconds * StepsPerSecond) / StepsPerSecond);

    /// <summary>Game time since the last frame. Inside a fixed step: the length of that step.</summary>
    public static float Delta => clock.InFixedStep ? FixedDelta : clock.Delta;

    /// <summary>Time since the host started, whatever the speed.</summary>
    public static float RealSeconds => (float)ExactRealSeconds;

    /// <summary>Time since the last frame, whatever the speed.</summary>
    public static float RealDelta => clock.RealDelta;

    /// <summary>Number of the current frame, from 1.</summary>
    public static int Frame => clock.Frame;

    /// <summary>The calendar. Moves with the host's time, also in runs without a window.</summary>
    public static DateTime UtcNow => clock.Start.AddSeconds(ExactRealSeconds);

    public static DateTime Now => UtcNow.ToLocalTime();

    /// <summary>Speed as the game sees it: 0 while anyone holds a pause request, else the speed factor.</summary>
    public static float Scale => clock.Pauses > 0 ? 0 : clock.Factor;

    /// <summary>The speed factor. Setting it never ends a pause that somebody else asked for.</summary>
    public static float Factor
    {
        get => clock.Factor;
        set => clock.Factor = Math.Clamp(value, 0, 100);
    }

    /// <summary>Holds the game until the returned request is disposed. Requests are counted.</summary>
    public static IDisposable Pause() => new PauseRequest(clock);

    internal static double ExactSeconds => clock.GameTicks / TicksPerSecond;

    internal static double ExactRealSeconds => clock.RealTicks / (double)TicksPerSecond;

    /// <summary>Puts another clock in place: the host does, at its start.</summary>
    internal static Clock Use(Clock next) => clock = next;

    private sealed class PauseRequest : IDisposable
    {
        private Clock? held;

        public PauseRequest(Clock clock)
        {
            held = clock;
            clock.Pauses++;
        }

        public void Dispose()
        {
            if (held != null)
                held.Pauses--;
            held = null;
        }
    }
}

/// <summary>The counters behind <see cref="Time"/>, moved by the host alone.</summary>
internal sealed class Clock
{
    public static readonly DateTime DefaultStart = new(2026, 1, 5, 12, 0, 0, DateTimeKind.Utc);

    public DateTime Start = DefaultStart;
    public double GameTicks;
    public long RealTicks;
    public float Delta;
    public float RealDelta;
    public float Factor = 1;
    public int Pauses;
    public int Frame;
    public bool InFixedStep;

    /// <summary>
    /// Goes on to the next round moment: frames, fixed steps and whoever acts in every so many frames begin as they always do.
    /// </summary>
    public void RoundUp()
    {
        const int ticks = Time.TicksPerSecond / 2, frames = 2 * 3 * 2 * 5 * 7;
        GameTicks = Math.Ceiling(GameTicks / ticks) * ticks;
        Frame = (Frame + frames - 1) / frames * frames;
    }
}
