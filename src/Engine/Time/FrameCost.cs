using System.Globalization;
using System.Runtime;

namespace Harbour.Engine;

/// <summary>
/// Tells what a frame was spent on. Work on the main thread names itself with <see cref="Of"/>; whoever runs the frames measures
/// them, and only when asked to.
/// </summary>
public static class FrameCost
{
    private const int MostNamed = 12;
    private const double LeastNamed = 0.001;

    private static readonly Dictionary<(string What, string Which), double> Spent = [];
    private static Func<double>? clock;
    private static int thread, depthAside;
    private static double inner, aside;
    private static long madeAside;

    /// <summary>
    /// Names the work until the result is disposed. Work inside it that has a name of its own counts there alone.
    /// </summary>
    public static Work Of(string what, string which = "") =>
        clock is not null && thread == Environment.CurrentManagedThreadId ? new Work(what, which, isAside: false) : default;

    /// <summary>
    /// As <see cref="Of"/>, for what a player's own processor doesn't do on this thread: drawing is the graphics card's work,
    /// jobs and the server have threads of their own in a window.
    /// </summary>
    public static Work Aside(string what, string which = "") =>
        clock is not null && thread == Environment.CurrentManagedThreadId ? new Work(what, which, isAside: true) : default;

    /// <summary>Runs a frame and tells what it took, by a clock that counts seconds.</summary>
    public static FrameUse Measure(Action frame, Func<double> with)
    {
        (clock, thread, depthAside, inner, aside, madeAside) = (with, Environment.CurrentManagedThreadId, 0, 0, 0, 0);
        Spent.Clear();
        var before = Totals.Now(with());
        try
        {
            frame();
        }
        finally
        {
            clock = null;
        }

        var now = Totals.Now(with());
        return new FrameUse(now.Clock - before.Clock, aside, now.Made - before.Made, madeAside)
        {
            Processor = now.Processor - before.Processor,
            Compiler = now.Compiler - before.Compiler,
            Garbage = now.Garbage - before.Garbage,
        };
    }

    /// <summary>What the last frame was spent on, the dearest work first, all in milliseconds.</summary>
    public static string Tell(in FrameUse use)
    {
        var named = Spent.Where(s => s.Value >= LeastNamed).OrderByDescending(s => s.Value).Take(MostNamed)
            .Select(s => $"{s.Key.What}{(s.Key.Which.Length > 0 ? " " : "")}{s.Key.Which} {Text(s.Value)}");
        return $"frame {Time.Frame}: {Text(use.Seconds)} ms (processor {Text(use.Processor)}, compiler {Text(use.Compiler)}, "
            + $"garbage {Text(use.Garbage)}, made {use.Made / 1024} KB): {string.Join(", ", named)}";
    }

    private static string Text(double seconds) => (seconds * 1000).ToString("0", CultureInfo.InvariantCulture);

    /// <summary>Work that is being measured.</summary>
    public readonly struct Work : IDisposable
    {
        private readonly (string What, string Which) name;
        private readonly double begin;
        private readonly double innerBefore;
        private readonly long madeBefore;
        private readonly bool isAside;

        internal Work(string what, string which, bool isAside)
        {
            (name, innerBefore, inner, this.isAside) = ((what, which), inner, 0, isAside);
            if (isAside && depthAside++ == 0)
                madeBefore = GC.GetAllocatedBytesForCurrentThread();
            begin = clock!();
        }

        public void Dispose()
        {
            if (name.What is null || clock is null)
                return;
            var length = clock() - begin;
            Spent[name] = Spent.GetValueOrDefault(name) + length - inner;
            inner = innerBefore + length;
            if (!isAside || --depthAside > 0)
                return;
            aside += length;
            madeAside += GC.GetAllocatedBytesForCurrentThread() - madeBefore;
        }
    }

    /// <summary>What the process has used since its start, in seconds and bytes.</summary>
    private readonly record struct Totals(double Clock, double Processor, double Compiler, double Garbage, long Made)
    {
        public static Totals Now(double clock) => new(clock, Environment.CpuUsage.TotalTime.TotalSeconds,
            JitInfo.GetCompilationTime(currentThread: true).TotalSeconds, GC.GetTotalPauseDuration().TotalSeconds,
            GC.GetAllocatedBytesForCurrentThread());
    }
}

/// <summary>
/// What a frame took, in seconds and bytes; and how much of it was drawing or work that is only on this thread without a window.
/// </summary>
public readonly record struct FrameUse(double Seconds, double SecondsAside, long Made, long MadeAside)
{
    /// <summary>Of all threads.</summary>
    public double Processor { get; init; }

    public double Compiler { get; init; }

    public double Garbage { get; init; }
}
