namespace Harbour.Engine;

/// <summary>
/// When a window draws, and which moment. Steps come 30 times a second. A machine that keeps up with its screen draws pictures in between
/// (<see cref="Between"/>), each from the moment at which it begins, so that all moves evenly at any rate, and no later than the last picture of a
/// step needs to show all of it. A slow one draws each step once, as it is.
/// </summary>
/// <param name="now">Seconds on any clock.</param>
/// <param name="period">From one picture of the screen to the next.</param>
internal sealed class Rhythm(double now, double period)
{
    private const double Step = Time.FrameTicks / (double)Time.TicksPerSecond;

    /// <summary>After a hitch it catches up so much, not for ever.</summary>
    private const double MostBehind = 0.25;

    /// <summary>A machine keeps up that takes at most so many periods for a picture, and goes on so until it takes so many.</summary>
    private const double Quick = 1.1, Slow = 1.25;

    /// <summary>How soon it knows what a picture takes, and comes nearer to showing all of a step in its last picture.</summary>
    private const double Learns = 0.1, Nears = 0.005;

    /// <summary>Whoever couldn't keep up tries again after a second, and after twice as long if that lasted less than so many.</summary>
    private const double Lasting = 20;

    private readonly double enough = Math.Max(period, Step / 2);
    private double due = now + Step;
    private double began = double.NegativeInfinity, takes = Step;
    private double lead = 1, share = 1;
    private double patience = 1, turned = now;

    /// <summary>There is time for pictures between steps.</summary>
    public bool IsQuick { get; private set; }

    /// <summary>Seconds until there is something to draw.</summary>
    public double Wait(double now) => Math.Max(0, IsQuick ? Math.Min(due, began + period) - now : due - now);

    /// <summary>The next thing to draw is a step: on a quick machine that picture which is nearest to it.</summary>
    public bool IsStepDue(double now) => now >= due - (IsQuick ? period / 2 : 0);

    /// <summary>Real time that there were no steps for.</summary>
    public double Miss(double now)
    {
        var missed = Math.Max(0, now - MostBehind - due);
        due += missed;
        return missed;
    }

    /// <summary>Begins a picture.</summary>
    /// <param name="isStep">The game goes on by a step for it.</param>
    /// <returns>How far on the way from the last step to this one it shows all.</returns>
    public float Begin(double now, bool isStep)
    {
        began = now;
        if (isStep)
        {
            due += Step;
            lead += (1 - share) * Nears;
        }

        // Time that has no step yet to show is taken back: from then on it shows all that much later, and evenly.
        share = 1 - (due - now) / Step + lead;
        lead = IsQuick ? lead - Math.Max(0, share - 1) : 1;
        return (float)(share = IsQuick ? Math.Clamp(share, 0, 1) : 1);
    }

    /// <summary>The picture is shown.</summary>
    public void End(double now)
    {
        takes += (Math.Min(now - began, Step) - takes) * Learns;
        if (IsQuick ? takes < enough * Slow : takes > enough * Quick || now < turned + patience)
            return;
        if (IsQuick)
            patience = now - turned > Lasting ? 1 : patience * 2;
        (IsQuick, turned) = (!IsQuick, now);
    }
}
