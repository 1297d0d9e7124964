using BattleCore;

namespace Harbour.Game;

/// <summary>Buffs of one type are switched off or on.</summary>
public abstract class BuffTypeEvent<T>(EventTypeID type) : EventBase(type) where T : BuffTypeEvent<T>
{
    public int EntityId, SourceId, buffType;

    public T Set(int entityId, int sourceId, int buffType)
    {
        (EntityId, SourceId, this.buffType) = (entityId, sourceId, buffType);
        return (T)this;
    }
}

/// <summary>Buffs of a type stop working.</summary>
public sealed class DisableBuffByTypeEvent() : BuffTypeEvent<DisableBuffByTypeEvent>(EventTypeID.RTTI_DisableBuffByTypeEvent);

/// <summary>Buffs of a type work again.</summary>
public sealed class EnableBuffByTypeEvent() : BuffTypeEvent<EnableBuffByTypeEvent>(EventTypeID.RTTI_EnableBuffByTypeEvent);

/// <summary>One buff or passive effect is switched off or on.</summary>
public abstract class EffectSerialEvent<T>(EventTypeID type) : EventBase(type) where T : EffectSerialEvent<T>
{
    public int EntityId, SourceId, Serial;

    public T Set(int entityId, int sourceId, int serial)
    {
        (EntityId, SourceId, Serial) = (entityId, sourceId, serial);
        return (T)this;
    }
}

/// <summary>One buff stops working.</summary>
public sealed class DisableBuffBySerialEvent()
    : EffectSerialEvent<DisableBuffBySerialEvent>(EventTypeID.RTTI_DisableBuffBySerialEvent);

/// <summary>One buff works again.</summary>
public sealed class EnableBuffBySerialEvent()
    : EffectSerialEvent<EnableBuffBySerialEvent>(EventTypeID.RTTI_EnableBuffBySerialEvent);

/// <summary>One passive effect stops working.</summary>
public sealed class DisablePassiveEffectBySerialEvent()
    : EffectSerialEvent<DisablePassiveEffectBySerialEvent>(EventTypeID.RTTI_DisablePassiveEffectBySerialEvent);

/// <summary>One passive effect works again.</summary>
public sealed class EnablePassiveEffectBySerialEvent()
    : EffectSerialEvent<EnablePassiveEffectBySerialEvent>(EventTypeID.RTTI_EnablePassiveEffectBySerialEvent);

/// <summary>Passive effects of one type are switched off or on.</summary>
public abstract class PassiveTypeEvent<T>(EventTypeID type) : EventBase(type) where T : PassiveTypeEvent<T>
{
    public int EntityId, SourceId, Type;

    public T Set(int entityId, int sourceId, int type)
    {
        (EntityId, SourceId, Type) = (entityId, sourceId, type);
        return (T)this;
    }
}

/// <summary>Passive effects of a type stop working.</summary>
public sealed class DisablePassiveEffectByTypeEvent()
    : PassiveTypeEvent<DisablePassiveEffectByTypeEvent>(EventTypeID.RTTI_DisablePassiveEffectByTypeEvent);

/// <summary>Passive effects of a type work again.</summary>
public sealed class EnablePassiveEffectByTypeEvent()
    : PassiveTypeEvent<EnablePassiveEffectByTypeEvent>(EventTypeID.RTTI_EnablePassiveEffectByTypeEvent);
