using BattleCore;

namespace Harbour.Game;

/// <summary>
/// News that the triggers of a stage can wait for. <see cref="UUID"/> is the unit that they then run for, 0 for none;
/// <see cref="EditorID"/> names what the news is about.
/// </summary>
public abstract class EditorEventBase(EventTypeID type) : EventBase(type)
{
    public long UUID { get; protected set; }

    public long EditorID { get; protected set; }
}

/// <summary>News of one unit, by its editor and its run-time id.</summary>
public abstract class EditorUnitEvent<T>(EventTypeID type) : EditorEventBase(type) where T : EditorUnitEvent<T>
{
    public T Set(long editerId, long gid)
    {
        (EditorID, UUID) = (editerId, gid);
        return (T)this;
    }
}

/// <summary>The stage stands: its objects, values and triggers are there.</summary>
public sealed class EditorEvent_InitStage() : EditorEventBase(EventTypeID.RTTI_EditorEvent_InitStage)
{
    public long StageID;

    public EditorEvent_InitStage Set(long stageId)
    {
        (UUID, EditorID, StageID) = (stageId, -10000, stageId);
        return this;
    }
}

/// <summary>A timer of the stage fired.</summary>
public sealed class EditorEvent_TimmerTriggered() : EditorEventBase(EventTypeID.RTTI_EditorEvent_TimmerTriggered)
{
    public EditorEvent_TimmerTriggered Set(long editerId)
    {
        EditorID = editerId;
        return this;
    }
}

/// <summary>A unit walked into a zone; raised for the zone.</summary>
public sealed class EditorEvent_EntityEnterArea()
    : EditorUnitEvent<EditorEvent_EntityEnterArea>(EventTypeID.RTTI_EditorEvent_EntityEnterArea);

/// <summary>A unit left a zone; raised for the zone.</summary>
public sealed class EditorEvent_EntityLeaveArea()
    : EditorUnitEvent<EditorEvent_EntityLeaveArea>(EventTypeID.RTTI_EditorEvent_EntityLeaveArea);

/// <summary>A unit's health rose.</summary>
public sealed class EditorEvent_EntityHPRise()
    : EditorUnitEvent<EditorEvent_EntityHPRise>(EventTypeID.RTTI_EditorEvent_EntityHPRise);

/// <summary>A unit's health dropped, or a strike left it as it was.</summary>
public sealed class EditorEvent_EntityHPDrop()
    : EditorUnitEvent<EditorEvent_EntityHPDrop>(EventTypeID.RTTI_EditorEvent_EntityHPDrop);

/// <summary>A unit's health fell to another twentieth for the first time.</summary>
public sealed class EditorEvent_EntityHPDrop5At100()
    : EditorUnitEvent<EditorEvent_EntityHPDrop5At100>(EventTypeID.RTTI_EditorEvent_HpDrop5At100Event);

/// <summary>A unit's health was changed, up or down.</summary>
public sealed class EditorEvent_EntityHPChange()
    : EditorUnitEvent<EditorEvent_EntityHPChange>(EventTypeID.RTTI_EditorEvent_EntityHPChange);

/// <summary>A unit died.</summary>
public sealed class EditorEvent_EnityDied() : EditorUnitEvent<EditorEvent_EnityDied>(EventTypeID.RTTI_EditorEvent_EnityDied);

/// <summary>A whole number or a flag of the stage changed; flags come as 0 and 1.</summary>
public sealed class EditorEvent_ValueChanged() : EditorEventBase(EventTypeID.RTTI_EditorEvent_ValueChanged)
{
    public VALUE_TYPE m_Type;
    public int m_value;

    public EditorEvent_ValueChanged Set(long editerId, VALUE_TYPE type, int value)
    {
        (EditorID, m_Type, m_value) = (editerId, type, value);
        return this;
    }
}

/// <summary>A number of the stage changed.</summary>
public sealed class EditorEvent_FloatValueChanged() : EditorEventBase(EventTypeID.RTTI_EditorEvent_FloatValueChanged)
{
    public VALUE_TYPE m_Type;
    public float m_value;

    public EditorEvent_FloatValueChanged Set(long editerId, VALUE_TYPE type, float value)
    {
        (EditorID, m_Type, m_value) = (editerId, type, value);
        return this;
    }
}

/// <summary>The stage begins to run.</summary>
public sealed class EditorEvent_StageStart() : EditorEventBase(EventTypeID.RTTI_EditorEvent_StageStart)
{
    public long StageID;

    public EditorEvent_StageStart Set(long stageid)
    {
        StageID = stageid;
        return this;
    }
}

/// <summary>A unit took a target.</summary>
public sealed class EditorEvent_EnterBattleState() : EditorEventBase(EventTypeID.RTTI_EditorEvent_EnterBattleState)
{
    public long HateTarget;

    public EditorEvent_EnterBattleState Set(long editerId, long hateTarhet)
    {
        (EditorID, HateTarget) = (editerId, hateTarhet);
        return this;
    }
}

/// <summary>All monsters of a group are dead.</summary>
public sealed class EditorEvent_MonsterGroupDestroyed() : EditorEventBase(EventTypeID.RTTI_EditorEvent_MonsterGroupDestroyed)
{
    public long GroupId;

    public EditorEvent_MonsterGroupDestroyed Set(long group)
    {
        EditorID = GroupId = group;
        return this;
    }
}

/// <summary>The first monster of a group found a target.</summary>
public sealed class EditorEvent_MonsterGroupEnterBattle() : EditorEventBase(EventTypeID.RTTI_EditorEvent_MonsterGroupEnterBattle)
{
    public long GroupId;

    public EditorEvent_MonsterGroupEnterBattle Set(long group)
    {
        GroupId = group;
        return this;
    }
}

/// <summary>A group of monsters was placed.</summary>
public sealed class EditorEvent_MonsterGroupBorned() : EditorEventBase(EventTypeID.RTTI_EditorEvent_MonsterGroupBorned)
{
    public long GroupId;

    public EditorEvent_MonsterGroupBorned Set(long group)
    {
        GroupId = group;
        return this;
    }
}

/// <summary>A point was reached.</summary>
public sealed class EditorEvent_PointArrived() : EditorEventBase(EventTypeID.RTTI_EditorEvent_PointArrived)
{
    public int m_nPointID;

    public EditorEvent_PointArrived Set(int point)
    {
        m_nPointID = point;
        return this;
    }
}

/// <summary>All attackers are dead.</summary>
public sealed class EditorEvent_PvpStageAttackerAced() : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageAttackerAced);

/// <summary>All defenders are dead.</summary>
public sealed class EditorEvent_PvpStageDefenderAced() : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageDefenderAced);

/// <summary>The attacker's army stands.</summary>
public sealed class EditorEvent_PvpStageAttackerArmyPlaced()
    : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageAttackerArmyPlaced);

/// <summary>The attacker's army is beaten.</summary>
public sealed class EditorEvent_PvpStageAttackerArmyAced()
    : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageAttackerArmyAced);

/// <summary>The defender's army stands.</summary>
public sealed class EditorEvent_PvpStageDefenderArmyPlaced()
    : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageDefenderArmyPlaced);

/// <summary>The defender's army is beaten.</summary>
public sealed class EditorEvent_PvpStageDefenderArmyAced()
    : EditorEventBase(EventTypeID.RTTI_EditorEvent_PvpStageDefenderArmyAced);
