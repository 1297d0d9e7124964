using BattleCore;

namespace Harbour.Game;

/// <summary>Hears one battle event.</summary>
public delegate void EventCallbackDelegate(EventBase e);

/// <summary>
/// Carries news through the battle, at once and in order. Listeners ask for an event about one thing, by its entity, editor
/// or stage id, or for all events of a kind; those about one thing hear first. Listeners that come or go while an event is
/// told count from the next one on.
/// </summary>
public sealed class InnerEventManager : Singleton<InnerEventManager>
{
    /// <summary>The key of those who listen whatever the event is about.</summary>
    public const long All = -1;

    private readonly Dictionary<(long Key, EventTypeID Event), EventCallbackDelegate> listeners = [];

    public void AddListener(EventTypeID eventTypeID, EventCallbackDelegate listener, long ID = All) =>
        listeners[(ID, eventTypeID)] = listeners.GetValueOrDefault((ID, eventTypeID)) + listener;

    /// <summary>Removes the listener once, the last time that it was added.</summary>
    public void RemoveListener(EventTypeID eventTypeID, EventCallbackDelegate listener, long ID = All)
    {
        if (!listeners.TryGetValue((ID, eventTypeID), out var all))
            return;
        if (all - listener is { } left)
            listeners[(ID, eventTypeID)] = left;
        else
            listeners.Remove((ID, eventTypeID));
    }

    /// <summary>An exception in a listener ends the telling and reaches the caller.</summary>
    public void Trigger(EventTypeID eventTypeID, EventBase e, long ID = All)
    {
        ArgumentNullException.ThrowIfNull(e);
        if (ID != All && listeners.TryGetValue((ID, eventTypeID), out var concerned))
            concerned(e);
        if (listeners.TryGetValue((All, eventTypeID), out var all))
            all(e);
    }

    public void Dispose() => listeners.Clear();
}
