namespace Harbour.Engine;

/// <summary>
/// What the engine can destroy: scene objects, components, loaded assets. Once destroyed, every kept reference compares
/// equal to null. The language's ?., ?? and is null don't see that: use <see cref="Living.Alive{T}"/> before them.
/// </summary>
public abstract class EngineObject
{
    private static int lastId = 1000;

    /// <summary>Unique for the life of the process, never negative.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    internal bool Destroyed { get; set; }

    /// <summary>Its last hooks are running or have run: they never run twice.</summary>
    internal bool IsEnding { get; set; }

    /// <summary>
    /// It is destroyed and gives up all that is large: references to it are often kept, by static fields, lists and events, and
    /// would keep whole panels.
    /// </summary>
    internal virtual void Empty() { }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        return (a is null && b!.Destroyed) || (b is null && a!.Destroyed);
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Identity, also after destruction: destroyed objects stay usable as keys.</summary>
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);

    public sealed override int GetHashCode() => Id;
}

/// <summary>Turns destroyed objects into a true null.</summary>
public static class Living
{
    /// <summary>The object itself, or null when it is none or was destroyed. Sees through interfaces too.</summary>
    public static T? Alive<T>(this T? value) where T : class => value is EngineObject { Destroyed: true } ? null : value;
}
