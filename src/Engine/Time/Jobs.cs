using System.Collections.Concurrent;

namespace Harbour.Engine;

/// <summary>
/// Work beside the main thread: decoding, files, sockets. Without a window jobs run one after another on the main thread,
/// so that every run is the same.
/// </summary>
public static class Jobs
{
    /// <summary>
    /// What the main thread does next. Each game has its own: what a job of the last one brings late is lost with it.
    /// </summary>
    private static ConcurrentQueue<Action> waiting = new();

    /// <summary>Jobs that take some frames, with the one in which they are done.</summary>
    private static readonly List<(int Due, Action Work)> slow = [];

    /// <summary>True while jobs run on other threads.</summary>
    public static bool OnThreads { get; internal set; }

    /// <summary>
    /// For runs without a window: how many frames the next job takes, as on a slow disk. None does everything at once.
    /// </summary>
    internal static Func<int>? Lag { get; set; }

    /// <summary>The game goes on while a job is done.</summary>
    public static bool TakeTime => OnThreads || Lag is not null;

    /// <summary>Does the work, then calls <paramref name="done"/> on the main thread. What the work throws is logged.</summary>
    public static void Run(Action work, Action? done = null)
    {
        var game = waiting;
        if (OnThreads)
            ThreadPool.UnsafeQueueUserWorkItem(_ => Do(), null);
        else if (Lag is not null)
            slow.Add((Time.Frame + Lag(), Do));
        else
            game.Enqueue(() =>
            {
                using (FrameCost.Aside("job"))
                    Do();
            });

        void Do()
        {
            Try(work);
            if (done is not null)
                game.Enqueue(done);
        }
    }

    /// <summary>Calls the operation on the main thread, in the next frame or sooner. May be called from anywhere.</summary>
    public static void OnMainThread(Action operation) => waiting.Enqueue(operation);

    /// <summary>A job that routines can wait for.</summary>
    public static Job<T> Start<T>(Func<T> work)
    {
        var job = new Job<T>();
        Run(() => job.Result = work(), () => job.End());
        return job;
    }

    /// <summary>Runs what waits for the main thread, and what that adds.</summary>
    internal static void Pump()
    {
        for (var i = 0; i < slow.Count; i++)
        {
            if (slow[i].Due > Time.Frame)
                continue;
            waiting.Enqueue(slow[i].Work);
            slow.RemoveAt(i--);
        }

        while (waiting.TryDequeue(out var operation))
            Try(operation);
    }

    internal static void Forget()
    {
        waiting = new();
        slow.Clear();
    }

    /// <summary>What the operation throws is logged.</summary>
    internal static void Try(Action operation)
    {
        try
        {
            operation();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}

/// <summary>Work that is under way, and its result: the default value when it failed.</summary>
public sealed class Job<T> : Progress
{
    private bool isDone;

    public T? Result { get; internal set; }

    public override bool IsDone => isDone;

    internal void End() => isDone = true;
}
