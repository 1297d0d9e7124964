using System.Collections;

namespace Harbour.Engine;

/// <summary>What a routine can wait for: <c>yield return Wait.Seconds(2)</c>. Null waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>The end of the next fixed step's hooks. May be reused.</summary>
    public static readonly Wait FixedStep = new Moment(RoutinePhase.FixedStep);

    /// <summary>After the frame was drawn.</summary>
    public static readonly Wait FrameEnd = new Moment(RoutinePhase.FrameEnd);

    internal virtual RoutinePhase Phase => RoutinePhase.Frame;

    internal virtual bool IsOver => true;

    public static Wait Seconds(float seconds) => new Until(seconds, static () => Time.ExactSeconds);

    public static Wait RealSeconds(float seconds) => new Until(seconds, static () => Time.ExactRealSeconds);

    public static Wait For(Func<bool> condition) => new Condition(condition);

    private sealed class Moment(RoutinePhase phase) : Wait
    {
        internal override RoutinePhase Phase => phase;
    }

    private sealed class Until(float seconds, Func<double> now) : Wait
    {
        private readonly double end = now() + seconds - 0.0001;

        internal override bool IsOver => now() >= end;
    }

    private sealed class Condition(Func<bool> condition) : Wait
    {
        internal override bool IsOver => condition();
    }
}

/// <summary>Something that goes on for a while: a load, a request. Routines can wait for it.</summary>
public abstract class Progress : Wait
{
    public abstract bool IsDone { get; }

    /// <summary>0 to 1.</summary>
    public virtual float Share => IsDone ? 1 : 0;

    internal override bool IsOver => IsDone;
}

internal enum RoutinePhase { Frame, FixedStep, FrameEnd }

/// <summary>A running routine of a component; other routines can wait for its end.</summary>
public sealed class Routine : Wait
{
    private readonly Stack<IEnumerator> steps = new();
    private Wait? wait;
    private int waitsSince;

    internal Routine(Component owner, IEnumerator first)
    {
        Owner = owner;
        steps.Push(first);
        var name = first.GetType().Name;
        var end = name.IndexOf('>');
        Operation = name.StartsWith('<') && end > 0 ? name[1..end] : name;
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    /// <summary>Name of the operation whose steps these are.</summary>
    internal string Operation { get; }

    internal override bool IsOver => IsDone;

    internal bool IsDue(RoutinePhase phase)
    {
        if ((wait?.Phase ?? RoutinePhase.Frame) != phase)
            return false;
        return (phase != RoutinePhase.Frame || waitsSince < Time.Frame) && (wait?.IsOver ?? true);
    }

    /// <summary>Runs up to the next wait.</summary>
    internal void Resume()
    {
        while (!IsDone)
        {
            try
            {
                if (!steps.Peek().MoveNext())
                {
                    steps.Pop();
                    IsDone |= steps.Count == 0;
                    continue;
                }
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
                IsDone = true;
                return;
            }

            if (IsDone)
                return;
            var next = steps.Peek().Current;
            if (next is IEnumerator inner)
            {
                steps.Push(inner);
                continue;
            }

            wait = next as Wait;
            waitsSince = Time.Frame;
            return;
        }
    }

    /// <summary>Ends this routine and the one it waits for.</summary>
    internal void End()
    {
        if (IsDone)
            return;
        IsDone = true;
        (wait as Routine)?.End();
    }
}

/// <summary>Runs the routines of all components, in the order in which they were started.</summary>
internal static class Routines
{
    public static Routine? Start(Component owner, IEnumerator steps)
    {
        if (owner.Destroyed || !owner.Object.ActiveInTree)
        {
            Log.Warning($"{owner} is hidden and can't start a routine");
            return null;
        }

        var routine = new Routine(owner, steps);
        World.Current.Routines.Add(routine);
        routine.Resume();
        return routine;
    }

    public static void Stop(Routine? routine) => routine?.End();

    public static void StopAll(Component owner, string? operation = null)
    {
        foreach (var routine in World.Current.Routines)
        {
            if (ReferenceEquals(routine.Owner, owner) && (operation is null || routine.Operation == operation))
                routine.End();
        }
    }

    public static void Run(RoutinePhase phase)
    {
        var routines = World.Current.Routines;
        var count = routines.Count;
        for (var i = 0; i < count; i++)
        {
            if (!routines[i].IsDone && routines[i].IsDue(phase))
                routines[i].Resume();
        }

        if (phase == RoutinePhase.Frame)
            routines.RemoveAll(static r => r.IsDone);
    }
}
