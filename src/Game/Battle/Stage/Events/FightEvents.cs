using BattleCore;

namespace Harbour.Game;

/// <summary>A skill ended, one way or another.</summary>
public abstract class SkillEndEvent<T>(EventTypeID type) : EventBase(type) where T : SkillEndEvent<T>
{
    public int EntityID, TargetID, SkillID;

    public T Set(int entityId, int targetId, int skillId)
    {
        (EntityID, TargetID, SkillID) = (entityId, targetId, skillId);
        return (T)this;
    }
}

/// <summary>A skill was given up.</summary>
public sealed class EventSkillAborted() : SkillEndEvent<EventSkillAborted>(EventTypeID.RTTI_EventSkillAborted);

/// <summary>A skill was interrupted.</summary>
public sealed class EventSkillInterrupt() : SkillEndEvent<EventSkillInterrupt>(EventTypeID.RTTI_EventSkillInterrupt);

/// <summary>A skill was left.</summary>
public sealed class EventSkillExit() : SkillEndEvent<EventSkillExit>(EventTypeID.RTTI_EventSkillExit);

/// <summary>A skill ran to its end.</summary>
public sealed class EventSkillFinished() : SkillEndEvent<EventSkillFinished>(EventTypeID.RTTI_EventSkillFinished);

/// <summary>A unit carries a new effect.</summary>
public sealed class EntityGotEffectEvent() : EventBase(EventTypeID.RTTI_EntityGotEffectEvent)
{
    public Character? Source, Owner;
    public int TriggerBattle;

    public EntityGotEffectEvent Set(Character? source, Character? owner, int triggerBattle)
    {
        Source = source;
        Owner = owner;
        TriggerBattle = triggerBattle;
        return this;
    }
}

/// <summary>A unit is forbidden to do something.</summary>
public sealed class EntityGotForbidBuffEvent() : EventBase(EventTypeID.RTTI_EntityGotForbidBuffEvent)
{
    public Character? Owner;
    public int Source, ForbidType;

    public EntityGotForbidBuffEvent Set(Character? owner, int source, int forbidType)
    {
        Owner = owner;
        Source = source;
        ForbidType = forbidType;
        return this;
    }
}

/// <summary>Somebody else moves the unit.</summary>
public sealed class EntityMoveControlledEvent() : EventBase(EventTypeID.RTTI_EntityMoveControlledEvent)
{
    public int EntityID;

    public EntityMoveControlledEvent Set(int entityId)
    {
        EntityID = entityId;
        return this;
    }
}

/// <summary>A unit changed another's health.</summary>
public abstract class HealthEvent<T>(EventTypeID type) : EventBase(type) where T : HealthEvent<T>
{
    public int AttackerID, TargetId, Value;

    public T Set(int attackerId, int targetId, int value)
    {
        (AttackerID, TargetId, Value) = (attackerId, targetId, value);
        return (T)this;
    }
}

/// <summary>Damage was done.</summary>
public sealed class DamageEvent() : HealthEvent<DamageEvent>(EventTypeID.RTTI_DamageEvent);

/// <summary>Health was given back.</summary>
public sealed class CureEvent() : HealthEvent<CureEvent>(EventTypeID.RTTI_CureEvent);

/// <summary>A unit killed another.</summary>
public sealed class KillEvent() : EventBase(EventTypeID.RTTI_KillEvent)
{
    public int AttackerId, TargetId;

    public KillEvent Set(int attackerId, int targetId)
    {
        AttackerId = attackerId;
        TargetId = targetId;
        return this;
    }
}

/// <summary>The player picked a target.</summary>
public sealed class ManualAttackTargetEvent() : EventBase(EventTypeID.RTTI_ManualAttackTargetEvent)
{
    public int TargetID;

    public ManualAttackTargetEvent Set(int targetId)
    {
        TargetID = targetId;
        return this;
    }
}

/// <summary>The fight is steered in another way.</summary>
public sealed class BattleOptChangedEvent() : EventBase(EventTypeID.RTTI_BattleOptChangedEvent)
{
    public int Operation;

    public BattleOptChangedEvent Set(int operation)
    {
        Operation = operation;
        return this;
    }
}

/// <summary>Units are to follow, or not to.</summary>
public sealed class SetFollowEvent() : EventBase(EventTypeID.RTTI_SetFollowEvent)
{
    public bool Follow;

    public SetFollowEvent Set(bool follow)
    {
        Follow = follow;
        return this;
    }
}

/// <summary>A unit is set in motion.</summary>
public sealed class EnterMotionEvent() : EventBase(EventTypeID.RTTI_EnterMotionEvent)
{
    public int m_nEntityId, m_nSourceId;

    public EnterMotionEvent Set(int entityId, int sourceId)
    {
        m_nEntityId = entityId;
        m_nSourceId = sourceId;
        return this;
    }
}

/// <summary>A counted star condition moved on.</summary>
public sealed class StarValueChangeEvent() : EventBase(EventTypeID.RTTI_StarValueChangeEvent)
{
    public int m_id, m_curValue, m_maxValue;

    public StarValueChangeEvent Set(int id, int curValue, int maxValue)
    {
        m_id = id;
        m_curValue = curValue;
        m_maxValue = maxValue;
        return this;
    }
}

/// <summary>The player's target is given up.</summary>
public sealed class CancleForceAttackTargetEvent() : EventBase(EventTypeID.RTTI_CancleForceAttackTargetEvent);

/// <summary>A unit begins to act.</summary>
public sealed class EnterActionStateEvent() : EntityEvent<EnterActionStateEvent>(EventTypeID.RTTI_EnterActionStateEvent);

/// <summary>A unit stops acting.</summary>
public sealed class QuitActionStateEvent() : EntityEvent<QuitActionStateEvent>(EventTypeID.RTTI_QuitActionStateEvent);
