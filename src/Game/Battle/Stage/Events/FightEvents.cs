using BattleCore;

namespace Harbour.Game;

/// <summary>A skill was given up.</summary>
public sealed class EventSkillAborted() : EventBase(EventTypeID.RTTI_EventSkillAborted)
{
    public int EntityID, TargetID, SkillID;

    public EventSkillAborted Set(int entityId, int targetId, int skillId)
    {
        EntityID = entityId;
        TargetID = targetId;
        SkillID = skillId;
        return this;
    }
}

/// <summary>A skill was interrupted.</summary>
public sealed class EventSkillInterrupt() : EventBase(EventTypeID.RTTI_EventSkillInterrupt)
{
    public int EntityID, TargetID, SkillID;

    public EventSkillInterrupt Set(int entityId, int targetId, int skillId)
    {
        EntityID = entityId;
        TargetID = targetId;
        SkillID = skillId;
        return this;
    }
}

/// <summary>A skill was left.</summary>
public sealed class EventSkillExit() : EventBase(EventTypeID.RTTI_EventSkillExit)
{
    public int EntityID, TargetID, SkillID;

    public EventSkillExit Set(int entityId, int targetId, int skillId)
    {
        EntityID = entityId;
        TargetID = targetId;
        SkillID = skillId;
        return this;
    }
}

/// <summary>A skill ran to its end.</summary>
public sealed class EventSkillFinished() : EventBase(EventTypeID.RTTI_EventSkillFinished)
{
    public int EntityID, TargetID, SkillID;

    public EventSkillFinished Set(int entityId, int targetId, int skillId)
    {
        EntityID = entityId;
        TargetID = targetId;
        SkillID = skillId;
        return this;
    }
}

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

/// <summary>Damage was done.</summary>
public sealed class DamageEvent() : EventBase(EventTypeID.RTTI_DamageEvent)
{
    public int AttackerID, TargetId, Value;

    public DamageEvent Set(int attackerId, int targetId, int value)
    {
        AttackerID = attackerId;
        TargetId = targetId;
        Value = value;
        return this;
    }
}

/// <summary>Health was given back.</summary>
public sealed class CureEvent() : EventBase(EventTypeID.RTTI_CureEvent)
{
    public int AttackerID, TargetId, Value;

    public CureEvent Set(int attackerId, int targetId, int value)
    {
        AttackerID = attackerId;
        TargetId = targetId;
        Value = value;
        return this;
    }
}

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
public sealed class EnterActionStateEvent() : EventBase(EventTypeID.RTTI_EnterActionStateEvent)
{
    public int EntityId;

    public EnterActionStateEvent Set(int entityId)
    {
        EntityId = entityId;
        return this;
    }
}

/// <summary>A unit stops acting.</summary>
public sealed class QuitActionStateEvent() : EventBase(EventTypeID.RTTI_QuitActionStateEvent)
{
    public int EntityId;

    public QuitActionStateEvent Set(int entityId)
    {
        EntityId = entityId;
        return this;
    }
}
