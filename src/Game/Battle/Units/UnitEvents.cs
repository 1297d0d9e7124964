using BattleCore;

namespace Harbour.Game;

/// <summary>A strike was resolved.</summary>
[EventDeclare]
public sealed class EventAttackResult : EventBase<EventAttackResult>
{
    public int EntityID;
    public HitResultType HitType;
    public int ModifyVal;
    public bool IsCausedByAlly;
    public bool IsCausedBySuperSkill;

    public void reset(int enid, HitResultType hitType, int modifyVal, bool isCausedByAlly, bool isCausedBySuperSkill)
    {
        EntityID = enid;
        HitType = hitType;
        ModifyVal = modifyVal;
        IsCausedByAlly = isCausedByAlly;
        IsCausedBySuperSkill = isCausedBySuperSkill;
    }
}

[EventDeclare]
public sealed class EventHPChange : EventBase<EventHPChange>
{
    public int EntityId;
    public int EditorId;
    public int MinHp;
    public int CurHp;
    public int MaxHp;

    public EventHPChange reset(int entityId, int editorId, int minHp, int curHp, int maxHp)
    {
        EntityId = entityId;
        EditorId = editorId;
        MinHp = minHp;
        CurHp = curHp;
        MaxHp = maxHp;
        return this;
    }
}

/// <summary>A unit changed sides.</summary>
[EventDeclare]
public sealed class EventCampChanged : EventBase<EventCampChanged>
{
    public int EntityId;
    public int Camp;

    public EventCampChanged reset(int id, int camp)
    {
        EntityId = id;
        Camp = camp;
        return this;
    }
}

/// <summary>A servant joined the fight.</summary>
[EventDeclare]
public sealed class EventDynamicAddServant : EventBase<EventDynamicAddServant>
{
    public int EntityId;
    public int SuperSkillCDRemain;

    public EventDynamicAddServant reset(int id, int superSkillCdRemain)
    {
        EntityId = id;
        SuperSkillCDRemain = superSkillCdRemain;
        return this;
    }
}

/// <summary>The player steers another unit.</summary>
[EventDeclare]
public sealed class EventChangeControlEntity : EventBase<EventChangeControlEntity>
{
    public int EntityId;

    public EventChangeControlEntity reset(int entityId)
    {
        EntityId = entityId;
        return this;
    }
}

/// <summary>An army group takes up its formation again.</summary>
[EventDeclare]
public sealed class EventArmyGroupResetFormationState : EventBase<EventArmyGroupResetFormationState>
{
    public int EntityId;

    public EventArmyGroupResetFormationState reset(int id)
    {
        EntityId = id;
        return this;
    }
}

/// <summary>Fighting by hand, by itself, or a mix of both.</summary>
[EventDeclare]
public sealed class EventBattleOptTypeChanged : EventBase<EventBattleOptTypeChanged>
{
    public BATTLE_OPERATION_TYPE OptType;

    public EventBattleOptTypeChanged reset(BATTLE_OPERATION_TYPE type)
    {
        OptType = type;
        return this;
    }
}

[EventDeclare]
public sealed class EventFollowStateChanged : EventBase<EventFollowStateChanged>
{
    public bool State;

    public EventFollowStateChanged reset(bool state)
    {
        State = state;
        return this;
    }
}

[EventDeclare]
public sealed class EventIsInBatter : EventBase<EventIsInBatter>
{
    public bool isInBatter;

    public EventIsInBatter reset(bool isInBatter)
    {
        this.isInBatter = isInBatter;
        return this;
    }
}

[EventDeclare]
public sealed class EventIsMoving : EventBase<EventIsMoving>
{
    public bool isMoving;

    public EventIsMoving reset(bool isMoving)
    {
        this.isMoving = isMoving;
        return this;
    }
}

[EventDeclare]
public sealed class EventPrepareToAttack : EventBase<EventPrepareToAttack>
{
    public EventPrepareToAttack reset() => this;
}

[EventDeclare]
public sealed class EventPurseUsed : EventBase<EventPurseUsed>
{
    public int mIndex;

    public EventPurseUsed reset(int index)
    {
        mIndex = index;
        return this;
    }
}

/// <summary>A buff was put on a unit.</summary>
public sealed class Evt_EntityAddBuff(int entityId) : EventArgs
{
    public int EntityId = entityId;
}

/// <summary>Buffs left a unit.</summary>
public sealed class Evt_EntityRemoveBuff(long entityId) : EventArgs
{
    public long EntityId = entityId;
}

/// <summary>A buff's value was applied or taken back.</summary>
public sealed class Evt_EntityRefreshBuff(long entityId, long buffId, float totalTime, float currentId) : EventArgs
{
    public long EntityId = entityId;
    public long BuffId = buffId;
    public float TotalTime = totalTime;
    public float CurrentId = currentId;
}

/// <summary>The player steers another unit.</summary>
public sealed class Evt_MainPlayerChanged(long entityId) : EventArgs
{
    public long EntityId = entityId;
}

/// <summary>A hero is summoned: its picture and skill are to be shown.</summary>
public sealed class Evt_PlaySummonHeroUI(string heroTexName, string heroSkillName) : EventArgs
{
    public string HeroTexName = heroTexName;
    public string HeroSkillName = heroSkillName;
}

/// <summary>What a summoned hero's skill has done so far.</summary>
public sealed class Evt_RefreshSummonSkillTipValue(
    string skillAtlas, string skillIconName, string skillName, int skillValue, int skillType) : EventArgs
{
    public string SkillAtlas = skillAtlas;
    public string SkillIconName = skillIconName;
    public string SkillName = skillName;
    public int SkillValue = skillValue;
    public int SkillType = skillType;
}

/// <summary>The tip of a summoned hero's skill comes in or leaves.</summary>
public sealed class Evt_SummonSkillTipUIInOut(bool playIN, float during, int index) : EventArgs
{
    public bool PlayIN = playIN;
    public float During = during;
    public int Index = index;
}

/// <summary>All coins that lie about are to be picked up.</summary>
public sealed class Event_AutoPickCoin(int number, int entityId) : EventArgs
{
    public int EntityId = entityId;
    public int Damage = number;
}

/// <summary>Coins were picked up.</summary>
public sealed class Event_PickCoin(float number) : EventArgs
{
    public float Number = number;
}

/// <summary>The world boss's life as the server knows it.</summary>
public sealed class Evt_WorldBossSyncHp(int maxHp, int hp) : EventArgs
{
    public int MaxHp = maxHp;
    public int Hp = hp;
}
