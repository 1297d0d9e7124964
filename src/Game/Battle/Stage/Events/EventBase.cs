using Harbour.Engine;
using Harbour.Game;

namespace BattleCore;

/// <summary>
/// Something that happened in the battle. Whoever raises it fills it with <c>Set</c>; it is raised once, so that listeners
/// may keep it.
/// </summary>
public abstract class EventBase(EventTypeID type) : IRecyclableObject
{
    public EventTypeID TypeID() => type;
}

/// <summary>What every class of battle events can do: EntityDieEvent.GetPtr().Set(unit, killer).Raise(unit).</summary>
public static class BattleEvents
{
    extension<T>(T e) where T : EventBase, new()
    {
        /// <summary>An event to fill and raise.</summary>
        public static T GetPtr() => (T)EventsOf<T>.GetPool().GetObject();

        public static EventTypeID GetEventID() => EventsOf<T>.Id;

        /// <summary>Tells whoever listens for the event under the key, then whoever listens for all of them.</summary>
        public void Raise(long key) => InnerEventManager.Instance.Trigger(e.TypeID(), e, key);
    }

    /// <summary>The idle events of one class.</summary>
    private static class EventsOf<T> where T : EventBase, new()
    {
        private const int Idle = 2;

        public static readonly EventTypeID Id = new T().TypeID();

        private static IRecyclableObjectPool<EventBase>? pPool;

        static EventsOf() => Statics.AtReset(static () => pPool = null);

        public static IRecyclableObjectPool<EventBase> GetPool() =>
            pPool ??= new IRecyclableObjectPool<EventBase>(Idle, static () => new T());
    }
}
