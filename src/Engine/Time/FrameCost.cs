using System.Globalization;
using System.Runtime;

namespace Harbour.Engine;

/// <summary>
/// Tells what a long frame was spent on. Work on the main thread names itself with <see cref="Of"/>; the window's loop measures,
/// and only when it was asked to.
/// </summary>
public static class FrameCost
{
    private const int MostNamed = 12;
    private const double LeastNamed = 0.001;

    private static readonly Dictionary<(string What, string Which), double> Spent = [];
    private static Func<double>? clock;
    private static int thread;
    private static double inner;
    private static Totals before;

    /// <summary>Names the work until the result is disposed. Work inside it that has a name of its own counts there alone.</summary>
    public static Work Of(string what, string which = "") =>
        clock is null || thread != Environment.CurrentManagedThreadId ? default : new Work(what, which);

    /// <summary>Begins a frame that is measured, by a clock that counts seconds.</summary>
    internal static void Begin(Func<double> with)
    {
        (clock, thread, inner) = (with, Environment.CurrentManagedThreadId, 0);
        Spent.Clear();
        before = Totals.Now(with());
    }

    /// <summary>Ends the frame. When it took longer than the limit: a line with the dearest work first, all in milliseconds.</summary>
    internal static string? End(double limit)
    {
        var now = Totals.Now(clock!());
        clock = null;
        var length = now.Clock - before.Clock;
        if (length <= limit)
            return null;
        var named = Spent.Where(s => s.Value >= LeastNamed).OrderByDescending(s => s.Value).Take(MostNamed)
            .Select(s => $"{s.Key.What}{(s.Key.Which.Length > 0 ? " " : "")}{s.Key.Which} {Text(s.Value)}");
        return $"frame {Time.Frame}: {Text(length)} ms (processor {Text(now.Processor - before.Processor)}, compiler {Text(now.Compiler - before.Compiler)}, "
            + $"garbage {Text(now.Garbage - before.Garbage)}, made {(now.Allocated - before.Allocated) / 1024} KB): {string.Join(", ", named)}";
    }

    private static string Text(double seconds) => (seconds * 1000).ToString("0", CultureInfo.InvariantCulture);

    /// <summary>Work that is being measured.</summary>
    public readonly struct Work : IDisposable
    {
        private readonly (string What, string Which) name;
        private readonly double begin;
        private readonly double innerBefore;

        internal Work(string what, string which)
        {
            (name, innerBefore, inner) = ((what, which), inner, 0);
            begin = clock!();
        }

        public void Dispose()
        {
            if (name.What is null || clock is null)
                return;
            var length = clock() - begin;
            Spent[name] = Spent.GetValueOrDefault(name) + length - inner;
            inner = innerBefore + length;
        }
    }

    /// <summary>What the process has used since its start, in seconds and bytes.</summary>
    private readonly record struct Totals(double Clock, double Processor, double Compiler, double Garbage, long Allocated)
    {
        public static Totals Now(double clock) => new(clock, Environment.CpuUsage.TotalTime.TotalSeconds,
            JitInfo.GetCompilationTime(currentThread: true).TotalSeconds, GC.GetTotalPauseDuration().TotalSeconds,
            GC.GetAllocatedBytesForCurrentThread());
    }
}
