namespace Harbour.Engine;

/// <summary>A call that is due later, once or again and again.</summary>
public sealed class DelayedCall
{
    internal DelayedCall(EngineObject owner, Action operation, string name, float delay, float period, bool inRealTime)
    {
        Owner = owner;
        Operation = operation;
        Name = name;
        Period = period;
        InRealTime = inRealTime;
        Due = Now + Math.Max(0, delay);
        Since = Time.Frame;
    }

    public bool IsCancelled { get; private set; }

    /// <summary>Seconds between calls; 0 or less calls once. May be changed while running.</summary>
    public float Period { get; set; }

    internal EngineObject Owner { get; }

    internal Action Operation { get; }

    internal string Name { get; }

    internal bool InRealTime { get; }

    internal double Due { get; set; }

    /// <summary>The frame in which the call was asked for; it comes in a later one.</summary>
    internal int Since { get; }

    internal double Now => InRealTime ? Time.ExactRealSeconds : Time.ExactSeconds;

    public void Cancel() => IsCancelled = true;
}

/// <summary>
/// Calls that components asked for. They go on while the component is disabled or hidden and end when it is destroyed. A
/// period shorter than a frame is made up for by several calls in one.
/// </summary>
internal static class DelayedCalls
{
    private const double Tolerance = 1e-5;

    public static DelayedCall Add(EngineObject owner, Action operation, string name, float delay, float period = 0,
        bool inRealTime = false)
    {
        var call = new DelayedCall(owner, operation, name, delay, period, inRealTime);
        World.Current.Calls.Add(call);
        return call;
    }

    public static void Cancel(EngineObject owner, string? name)
    {
        foreach (var call in World.Current.Calls)
        {
            if (ReferenceEquals(call.Owner, owner) && (name is null || call.Name == name))
                call.Cancel();
        }
    }

    public static bool IsDue(EngineObject owner, string name) =>
        World.Current.Calls.Exists(c => ReferenceEquals(c.Owner, owner) && c.Name == name && !c.IsCancelled);

    public static void Run()
    {
        var calls = World.Current.Calls;
        var count = calls.Count;
        for (var i = 0; i < count; i++)
        {
            if (calls[i].Since < Time.Frame)
                Run(calls[i]);
        }

        calls.RemoveAll(static c => c.IsCancelled);
    }

    private static void Run(DelayedCall call)
    {
        while (!call.IsCancelled && call.Due <= call.Now + Tolerance)
        {
            if (call.Owner.Destroyed || call.Period <= 0)
                call.Cancel();
            else
                call.Due += call.Period;
            if (call.Owner.Destroyed)
                return;
            Jobs.Try(call.Operation);
        }
    }
}
