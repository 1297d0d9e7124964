using BattleCore;

namespace Harbour.Game;

/// <summary>Buffs of a type stop working.</summary>
public sealed class DisableBuffByTypeEvent() : EventBase(EventTypeID.RTTI_DisableBuffByTypeEvent)
{
    public int EntityId, SourceId, buffType;

    public DisableBuffByTypeEvent Set(int entityId, int sourceId, int buffType)
    {
        EntityId = entityId;
        SourceId = sourceId;
        this.buffType = buffType;
        return this;
    }
}

/// <summary>Buffs of a type work again.</summary>
public sealed class EnableBuffByTypeEvent() : EventBase(EventTypeID.RTTI_EnableBuffByTypeEvent)
{
    public int EntityId, SourceId, buffType;

    public EnableBuffByTypeEvent Set(int entityId, int sourceId, int buffType)
    {
        EntityId = entityId;
        SourceId = sourceId;
        this.buffType = buffType;
        return this;
    }
}

/// <summary>One buff stops working.</summary>
public sealed class DisableBuffBySerialEvent() : EventBase(EventTypeID.RTTI_DisableBuffBySerialEvent)
{
    public int EntityId, SourceId, Serial;

    public DisableBuffBySerialEvent Set(int entityId, int sourceId, int serial)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Serial = serial;
        return this;
    }
}

/// <summary>One buff works again.</summary>
public sealed class EnableBuffBySerialEvent() : EventBase(EventTypeID.RTTI_EnableBuffBySerialEvent)
{
    public int EntityId, SourceId, Serial;

    public EnableBuffBySerialEvent Set(int entityId, int sourceId, int serial)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Serial = serial;
        return this;
    }
}

/// <summary>Passive effects of a type stop working.</summary>
public sealed class DisablePassiveEffectByTypeEvent() : EventBase(EventTypeID.RTTI_DisablePassiveEffectByTypeEvent)
{
    public int EntityId, SourceId, Type;

    public DisablePassiveEffectByTypeEvent Set(int entityId, int sourceId, int type)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Type = type;
        return this;
    }
}

/// <summary>Passive effects of a type work again.</summary>
public sealed class EnablePassiveEffectByTypeEvent() : EventBase(EventTypeID.RTTI_EnablePassiveEffectByTypeEvent)
{
    public int EntityId, SourceId, Type;

    public EnablePassiveEffectByTypeEvent Set(int entityId, int sourceId, int type)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Type = type;
        return this;
    }
}

/// <summary>One passive effect stops working.</summary>
public sealed class DisablePassiveEffectBySerialEvent() : EventBase(EventTypeID.RTTI_DisablePassiveEffectBySerialEvent)
{
    public int EntityId, SourceId, Serial;

    public DisablePassiveEffectBySerialEvent Set(int entityId, int sourceId, int serial)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Serial = serial;
        return this;
    }
}

/// <summary>One passive effect works again.</summary>
public sealed class EnablePassiveEffectBySerialEvent() : EventBase(EventTypeID.RTTI_EnablePassiveEffectBySerialEvent)
{
    public int EntityId, SourceId, Serial;

    public EnablePassiveEffectBySerialEvent Set(int entityId, int sourceId, int serial)
    {
        EntityId = entityId;
        SourceId = sourceId;
        Serial = serial;
        return this;
    }
}
