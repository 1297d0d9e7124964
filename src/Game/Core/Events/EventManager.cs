namespace Harbour.Game;

/// <summary>
/// Tells listeners about events by the event's class, within the raiser's call. A listener hears all events of the class, or
/// only those raised for one id, such as a stage's. Main thread only.
/// </summary>
public sealed class EventManager : Singleton<EventManager>
{
    /// <summary>The id of listeners and events that belong to no single instance.</summary>
    public const long All = -1;

    private readonly Dictionary<long, Dictionary<Type, Delegate>> single_delegates = [];
    private readonly Dictionary<Type, Delegate> multi_delegates = [];

    public delegate void EventDelegate<T>(T e);

    /// <summary>Adding a listener twice makes it hear every event twice.</summary>
    public void AddListener<T>(EventDelegate<T> listener, long ID = All)
    {
        if (Of(ID) is not { } listeners)
            single_delegates.Add(ID, listeners = []);
        listeners[typeof(T)] = Delegate.Combine(listeners.GetValueOrDefault(typeof(T)), listener);
    }

    /// <summary>Removes the last entry of the same target and operation; one that was never added is no error.</summary>
    public void RemoveListener<T>(EventDelegate<T> listener, long ID = All)
    {
        if (Of(ID) is not { } listeners || !listeners.TryGetValue(typeof(T), out var list))
            return;
        if (Delegate.Remove(list, listener) is { } rest)
            listeners[typeof(T)] = rest;
        else
            listeners.Remove(typeof(T));
    }

    /// <summary>Calls the listeners of the id first, then those of all ids. An error in one goes to the raiser.</summary>
    public void Trigger<T>(T e, long ID = All)
    {
        ArgumentNullException.ThrowIfNull(e);
        if (ID != All)
            Call(Of(ID), e);
        Call(multi_delegates, e);
    }

    private static void Call<T>(Dictionary<Type, Delegate>? listeners, T e) =>
        ((EventDelegate<T>?)listeners?.GetValueOrDefault(typeof(T)))?.Invoke(e);

    private Dictionary<Type, Delegate>? Of(long id) => id == All ? multi_delegates : single_delegates.GetValueOrDefault(id);
}
