/*
 * Carries the details of what happens to units and other entities in a battle, one class for each
 * kind of news. A raiser takes an instance with GetPtr, fills it with Set and calls Raise with a
 * key; InnerEventManager then hands the same instance to the listeners of that key and after them
 * to those who listen for all. Set writes every field that its class declares and returns the
 * event, so that Raise can follow in one expression. Generic bases share fields and Set between
 * classes that differ only in their EventTypeID.
 */
using BattleCore;

namespace Harbour.Game;

/// <summary>A unit casts a skill.</summary>
public sealed class EntityCastSkillEvent() : EventBase(EventTypeID.RTTI_EntityCastSkillEvent)
{
    /// <summary>
    /// These ids do not route the event: listeners are chosen by the key given to Raise, so the
    /// raiser must pick a key that fits them.
    /// </summary>
    public int m_nCasterId, m_nSkillGroupId, m_nSkillType, m_nSkillTargetId;

    public EntityCastSkillEvent Set(int casterId, int skillGroupId, int skillType, int skillTargetId)
    {
        m_nCasterId = casterId;
        m_nSkillGroupId = skillGroupId;
        m_nSkillType = skillType;
        m_nSkillTargetId = skillTargetId;
        return this;
    }
}

/// <summary>A unit's skill takes effect on somebody.</summary>
public sealed class EntityCastEffectEvent() : EventBase(EventTypeID.RTTI_EntityCastEffectEvent)
{
    public int m_nCasterId, m_nTargetId, m_nSourceId, m_nSkillGroupId, m_nSkillType, m_nEffectType;

    /// <summary>
    /// All six arguments are ints, so the compiler does not notice two that are swapped; keep to
    /// caster, target, source.
    /// </summary>
    public EntityCastEffectEvent Set(int casterId, int targetId, int sourceId, int skillGroupId, int skillType, int effectType)
    {
        m_nCasterId = casterId;
        m_nTargetId = targetId;
        m_nSourceId = sourceId;
        m_nSkillGroupId = skillGroupId;
        m_nSkillType = skillType;
        m_nEffectType = effectType;
        return this;
    }
}

/// <summary>What a skill's effect did, told to its caster.</summary>
public sealed class EntitySkillEffectRetroactionEvent() : EventBase(EventTypeID.RTTI_EntitySkillEffectRetroactionEvent)
{
    public int m_nCasterId, m_nSourceId, m_nSkillGroupId, m_nSkillType, m_nEffectType, m_nHitType, m_nHpOptType;
    public bool m_bIsDead;
    public int m_nEffectTargetId, m_nHpOptVal;

    /// <summary>
    /// The target comes next to last here but second in EntityHitEvent.Set. The flag is therefore
    /// the eighth argument here and the ninth there, so an argument list written for one does not
    /// compile for the other.
    /// </summary>
    public EntitySkillEffectRetroactionEvent Set(
        int casterId, int sourceId, int skillGroupId, int skillType, int effectType,
        int hitType, int hpOptType, bool isDead, int effectTargetId, int hpOptVal)
    {
        m_nCasterId = casterId;
        m_nSourceId = sourceId;
        m_nSkillGroupId = skillGroupId;
        m_nSkillType = skillType;
        m_nEffectType = effectType;
        m_nHitType = hitType;
        m_nHpOptType = hpOptType;
        m_bIsDead = isDead;
        m_nEffectTargetId = effectTargetId;
        m_nHpOptVal = hpOptVal;
        return this;
    }
}

/// <summary>What a skill did to a unit.</summary>
public abstract class EntityHitEvent<T>(EventTypeID type) : EventBase(type) where T : EntityHitEvent<T>
{
    /// <summary>
    /// Shared by EntityGetEffectEvent and EntityGetHurtEvent; a field added here must also be
    /// written in Set, or it keeps its earlier value.
    /// </summary>
    public int m_nCasterId, m_nTargetId, m_nSourceId, m_nSkillGroupId, m_nSkillType, m_nEffectType, m_nHitType, m_nHpOptType;
    public bool m_bIsDead;
    public int m_nHpOptVal;

    public T Set(
        int casterId, int targetId, int sourceId, int skillGroupId, int skillType,
        int effectType, int hitType, int hpOptType, bool isDead, int hpOptVal)
    {
        m_nCasterId = casterId;
        m_nTargetId = targetId;
        m_nSourceId = sourceId;
        m_nSkillGroupId = skillGroupId;
        m_nSkillType = skillType;
        m_nEffectType = effectType;
        m_nHitType = hitType;
        m_nHpOptType = hpOptType;
        m_bIsDead = isDead;
        m_nHpOptVal = hpOptVal;
        // The cast holds as long as a subclass names itself as T, as both do here. Naming a
        // sibling would compile but throw InvalidCastException at this point.
        return (T)this;
    }
}

/// <summary>An effect reached a unit.</summary>
public sealed class EntityGetEffectEvent() : EntityHitEvent<EntityGetEffectEvent>(EventTypeID.RTTI_EntityGetEffectEvent);

/// <summary>A unit died.</summary>
public sealed class EntityDieEvent() : EventBase(EventTypeID.RTTI_EntityDieEvent)
{
    /// <summary>
    /// Ids are long here but int in EntityPreDieEvent, so a listener to both has to allow for the
    /// two widths.
    /// </summary>
    public long m_nGID, m_nKillerID;

    public EntityDieEvent Set(long id, long killerId)
    {
        m_nGID = id;
        m_nKillerID = killerId;
        return this;
    }
}

/// <summary>A unit was hurt.</summary>
public sealed class EntityGetHurtEvent() : EntityHitEvent<EntityGetHurtEvent>(EventTypeID.RTTI_EntityGetHurtEvent);

/// <summary>The battle begins for a unit.</summary>
public sealed class EntityBattleStartEvent() : EventBase(EventTypeID.RTTI_EntityBattleStartEvent)
{
    public int m_nGID;

    public EntityBattleStartEvent Set(int id)
    {
        m_nGID = id;
        return this;
    }
}

/// <summary>A unit found a target or lost it.</summary>
public abstract class EntityBattleStateEvent<T>(EventTypeID type) : EventBase(type) where T : EntityBattleStateEvent<T>
{
    /// <summary>
    /// Both subclasses carry just this id; whether the target was found or lost shows only in the
    /// event's class and TypeID.
    /// </summary>
    public long m_nGID;

    public T Set(long id)
    {
        m_nGID = id;
        return (T)this;
    }
}

/// <summary>A unit took a target.</summary>
public sealed class EntityEnterBattleStateEvent()
    : EntityBattleStateEvent<EntityEnterBattleStateEvent>(EventTypeID.RTTI_EntityEnterBattleStateEvent);

/// <summary>A unit has no target any more.</summary>
public sealed class EntityExitBattleStateEvent()
    : EntityBattleStateEvent<EntityExitBattleStateEvent>(EventTypeID.RTTI_EntityExitBattleStateEvent);

/// <summary>A unit is about to die.</summary>
public sealed class EntityPreDieEvent() : EventBase(EventTypeID.RTTI_EntityPreDieEvent)
{
    public int m_nGID, m_nKillerID;

    public EntityPreDieEvent Set(int id, int killerId)
    {
        m_nGID = id;
        m_nKillerID = killerId;
        return this;
    }
}

/// <summary>A unit takes damage.</summary>
public sealed class EntityGetDamageEvent() : EventBase(EventTypeID.RTTI_EntityGetDamageEvent)
{
    public int m_nGID;
    /// <summary>
    /// Typed as object, so a listener has to test or cast it, and null is allowed. The reference is
    /// stored as it comes: a change that one listener makes to a mutable object is seen by those
    /// told later.
    /// </summary>
    public object? m_pDmg;

    public EntityGetDamageEvent Set(int id, object? dmg)
    {
        m_nGID = id;
        m_pDmg = dmg;
        return this;
    }
}

/// <summary>A unit appeared.</summary>
public sealed class EntityBornEvent() : EventBase(EventTypeID.RTTI_EntityBornEvent)
{
    public int m_nGID, m_nSource;

    public EntityBornEvent Set(int id, int source)
    {
        m_nGID = id;
        m_nSource = source;
        return this;
    }
}

/// <summary>An entity leaves the world.</summary>
public sealed class EntityDestroyEvent() : EventBase(EventTypeID.RTTI_EntityDestroyEvent)
{
    /// <summary>
    /// A long, unlike the int of the same name in EntityEvent, which is why this class has a Set of
    /// its own.
    /// </summary>
    public long EntityId;

    public EntityDestroyEvent Set(long entityId)
    {
        EntityId = entityId;
        return this;
    }
}

/// <summary>A unit changed sides.</summary>
public sealed class CampChangedEvent() : EventBase(EventTypeID.RTTI_CampChangedEvent)
{
    /// <summary>
    /// Only one camp is carried, so a listener that wants to compare two must have remembered the
    /// other itself.
    /// </summary>
    public int EntityId, Camp;

    public CampChangedEvent Set(int entityId, int camp)
    {
        EntityId = entityId;
        Camp = camp;
        return this;
    }
}

/// <summary>News that need no more than the entity.</summary>
public abstract class EntityEvent<T>(EventTypeID type) : EventBase(type) where T : EntityEvent<T>
{
    /// <summary>
    /// Nothing but the id is told: a listener to EntityTeleportEvent must ask the entity for its
    /// position, and one to EntitySelectableEvent whether it can be selected now.
    /// </summary>
    public int EntityId;

    /// <summary>
    /// EnterActionStateEvent and QuitActionStateEvent inherit this Set as well, so a change to its
    /// parameters reaches their raisers too.
    /// </summary>
    public T Set(int entityId)
    {
        EntityId = entityId;
        return (T)this;
    }
}

/// <summary>An entity was put somewhere else.</summary>
public sealed class EntityTeleportEvent() : EntityEvent<EntityTeleportEvent>(EventTypeID.RTTI_EntityTeleportEvent);

/// <summary>A unit can be selected, or no longer.</summary>
public sealed class EntitySelectableEvent() : EntityEvent<EntitySelectableEvent>(EventTypeID.RTTI_EntitySelectableEvent);
