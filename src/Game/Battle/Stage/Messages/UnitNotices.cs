using BattleCore;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>A position or direction in the notices of the battle simulator.</summary>
[ProtoContract]
public class PB_Vector3 : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float x { get; set; }
    [ProtoMember(2, IsRequired = true)] public float y { get; set; }
    [ProtoMember(3, IsRequired = true)] public float z { get; set; }
}

/// <summary>A unit gets a buff. Sent as <see cref="MsgDef.Msg_AddBuff"/>.</summary>
[ProtoContract]
public class PB_AddBuffEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int BuffID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int SourceID { get; set; }
    [ProtoMember(4)] public int Duration { get; set; }
    [ProtoMember(5)] public int AddNumber { get; set; }
    [ProtoMember(6)] public int BuffUUID { get; set; }
}

/// <summary>A unit loses a buff. Sent as <see cref="MsgDef.Msg_RemoveBuff"/>.</summary>
[ProtoContract]
public class PB_RemoveBuffEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int BuffID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3)] public int BuffUUID { get; set; }
}

/// <summary>A buff changes. Sent as <see cref="MsgDef.Msg_ModifyBuff"/>.</summary>
[ProtoContract]
public class PB_ModifyBuff : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int BuffID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3)] public int BuffUUID { get; set; }
    [ProtoMember(4)] public int Duration { get; set; }
    [ProtoMember(5)] public int AddNumber { get; set; }
    [ProtoMember(6)] public bool IsHidden { get; set; }
}

/// <summary>A unit appears. Sent as <see cref="MsgDef.Msg_EntityCreate"/>.</summary>
[ProtoContract]
public class PB_MessageEntityCreate : Extensible
{
    [ProtoMember(1)] public PB_EntityInfo? EntityInfo { get; set; }
    [ProtoMember(2)] public int EntityCamp { get; set; }
    [ProtoMember(3)] public int Serial { get; set; }
    [ProtoMember(4)] public int EntityEditorID { get; set; }
    [ProtoMember(5)] public int BornBehaviourId { get; set; }
    [ProtoMember(6, IsRequired = true)] public int SuperSkillID { get; set; }
    [ProtoMember(7)] public List<PB_BattleAttributeInfo> AttributeInfos { get; } = [];
    [ProtoMember(8)] public List<PB_BattleResourceInfo> ReourcesInfos { get; } = [];
    [ProtoMember(9)] public int BattleInfoId { get; set; }
    [ProtoMember(10)] public int TargetId { get; set; }
    [ProtoMember(11)] public int SourceId { get; set; }
    [ProtoMember(12)] public int GroupId { get; set; }
}

/// <summary>What and where a unit is.</summary>
[ProtoContract]
public class PB_EntityInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityType { get; set; } // an EntityType
    [ProtoMember(3)] public PB_Vector3? Position { get; set; }
    [ProtoMember(4)] public PB_Vector3? Direction { get; set; }
}

/// <summary>An attribute of a new unit.</summary>
[ProtoContract]
public class PB_BattleAttributeInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(2, IsRequired = true)] public float Min { get; set; }
    [ProtoMember(3, IsRequired = true)] public float Max { get; set; }
    [ProtoMember(4, IsRequired = true)] public float Value { get; set; }
}

/// <summary>A resource of a new unit, such as its hit points.</summary>
[ProtoContract]
public class PB_BattleResourceInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; } // a BATTLE_RESOURCE_DEF
    [ProtoMember(2, IsRequired = true)] public int Value { get; set; }
    [ProtoMember(3)] public int RefAttrID { get; set; }
}

/// <summary>A unit has moved. Sent as <see cref="MsgDef.Msg_EntityLocation"/>.</summary>
[ProtoContract]
public class PB_EntityLocation : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(2, IsRequired = true)] public float Px { get; set; }
    [ProtoMember(3, IsRequired = true)] public float Py { get; set; }
    [ProtoMember(4, IsRequired = true)] public float Pz { get; set; }
    [ProtoMember(5, IsRequired = true)] public float Rx { get; set; }
    [ProtoMember(6, IsRequired = true)] public float Ry { get; set; }
    [ProtoMember(7, IsRequired = true)] public float Rz { get; set; }
    [ProtoMember(8, IsRequired = true)] public bool smooth { get; set; }
}

/// <summary>A unit is set right in its scene.</summary>
[ProtoContract]
public class PB_EntitySyncLocationEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int SceneID { get; set; }
    [ProtoMember(2)] public PB_EntityInfo? EntityInfo { get; set; }
}

/// <summary>The hit points and speed of a unit.</summary>
[ProtoContract]
public class PB_EntityBattleAttr : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int HP { get; set; }
    [ProtoMember(2, IsRequired = true)] public float MoveSpeed { get; set; }
}

/// <summary>A unit is removed. Sent as <see cref="MsgDef.Msg_DestroyEntity"/>.</summary>
[ProtoContract]
public class PB_EntityDestroyEvent : Extensible
{
    [ProtoMember(1)] public int SceneID { get; set; }
    [ProtoMember(2)] public int EntityID { get; set; }
    [ProtoMember(3)] public int EntityType { get; set; } // an EntityType
}

/// <summary>A creature turns to another target. Sent as <see cref="MsgDef.Msg_CreatureTargetChanged"/>.</summary>
[ProtoContract]
public class PB_CreatureTargetChangedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int TargetID { get; set; }
    [ProtoMember(4)] public int OrgTargetID { get; set; }
}

/// <summary>A creature is removed. Sent as <see cref="MsgDef.Msg_CreatureDestroyed"/>.</summary>
[ProtoContract]
public class PB_CreatureDestroyedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>A door appears. Sent as <see cref="MsgDef.Msg_DoorCreate"/>.</summary>
[ProtoContract]
public class PB_DoorCreateEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int entityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int editorId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int defaultState { get; set; }
    [ProtoMember(4)] public PB_Vector3? position { get; set; }
    [ProtoMember(5)] public PB_Vector3? rotation { get; set; }
    [ProtoMember(6)] public string? model { get; set; }
    [ProtoMember(7)] public string? door { get; set; }
}

/// <summary>A door opens or closes. Sent as <see cref="MsgDef.Msg_DoorStateChange"/>.</summary>
[ProtoContract]
public class PB_DoorStateEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int flag { get; set; }
    [ProtoMember(2, IsRequired = true)] public int state { get; set; }
}

/// <summary>A unit turns to another target. Sent as <see cref="MsgDef.Msg_ChangeTarget"/>.</summary>
[ProtoContract]
public class PB_EntityTargetChangedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int TargetID { get; set; }
}

/// <summary>The computer control of a unit changes its state. Sent as <see cref="MsgDef.Msg_ChangeAIState"/>.</summary>
[ProtoContract]
public class PB_EntityChangeAIStateEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int StateID { get; set; }
}

/// <summary>A unit enters or leaves the fight. Sent as <see cref="MsgDef.Msg_BattleStateChanged"/>.</summary>
[ProtoContract]
public class PB_EntityBattleStateChangedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool IsBattle { get; set; }
}

/// <summary>A unit starts or stops moving. Sent as <see cref="MsgDef.Msg_MoveStateChanged"/>.</summary>
[ProtoContract]
public class PB_EntityMoveStateChangedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool IsMoving { get; set; }
}

/// <summary>The behaviour of a unit changes its state.</summary>
[ProtoContract]
public class PB_EntityChangeBehaviourStateEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int StateID { get; set; }
}

/// <summary>A side switches between manual and automatic fighting. Sent as <see cref="MsgDef.Msg_BattleOptChanged"/>.</summary>
[ProtoContract]
public class PB_BattleOptChanged : Extensible
{
    [ProtoMember(1)] public int Opt { get; set; } = 1; // a BATTLE_OPERATION_TYPE
    [ProtoMember(2)] public int Camp { get; set; }
}

/// <summary>A side switches following on or off. Sent as <see cref="MsgDef.Msg_FollowStateChanged"/>.</summary>
[ProtoContract]
public class PB_FollowStateChanged : Extensible
{
    [ProtoMember(1, IsRequired = true)] public bool State { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Camp { get; set; }
}

/// <summary>An aura appears around a unit. Sent as <see cref="MsgDef.Msg_HaloCreate"/>.</summary>
[ProtoContract]
public class PB_HaloCreateEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int HaloId { get; set; }
}

/// <summary>The aura of a unit goes out. Sent as <see cref="MsgDef.Msg_HaloDestroy"/>.</summary>
[ProtoContract]
public class PB_HaloDestroyEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int HaloId { get; set; }
}

/// <summary>A unit dies. Sent as <see cref="MsgDef.Msg_EntityDie"/>.</summary>
[ProtoContract]
public class PB_EntityDieEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2)] public int EditorId { get; set; }
    [ProtoMember(3)] public int DeathType { get; set; }
}

/// <summary>A unit draws all attacks, or no longer. Sent as <see cref="MsgDef.Msg_EntityForceAttacked"/>.</summary>
[ProtoContract]
public class PB_ForceAttackedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool state { get; set; }
}

/// <summary>A unit hides. Sent as <see cref="MsgDef.Msg_EntityHide"/>.</summary>
[ProtoContract]
public class PB_MessageEntityHide : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
}

/// <summary>The death of a unit gives others something back. Sent as <see cref="MsgDef.Msg_ResumeEvent"/>.</summary>
[ProtoContract]
public class PB_ResumeEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int DiedEntity { get; set; }
    [ProtoMember(2, IsRequired = true)] public int ResumeType { get; set; } // a STAGE_RESUME_TYPE
    [ProtoMember(3)] public List<int> ResumedTargets { get; } = [];
}

/// <summary>An attribute of a unit changes. Sent as <see cref="MsgDef.Msg_ModifyAttrEvent"/>.</summary>
[ProtoContract]
public class PB_ModifyEntityAttributeEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int AttributeID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3)] public float ModifyVal { get; set; }
    [ProtoMember(4)] public float FinalVal { get; set; }
}

/// <summary>A unit is hurt or healed. Sent as <see cref="MsgDef.Msg_ModifyHPEvent"/>.</summary>
[ProtoContract]
public class PB_ModifyEntityHPEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EditorID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int AttackerID { get; set; }
    [ProtoMember(4, IsRequired = true)] public int HitType { get; set; } // a HitResultType
    [ProtoMember(5)] public int ModifyVal { get; set; }
    [ProtoMember(6)] public int MinVal { get; set; }
    [ProtoMember(7)] public int DestVal { get; set; }
    [ProtoMember(8)] public int MaxVal { get; set; }
    [ProtoMember(9, IsRequired = true)] public bool IsCausedByAlly { get; set; }
    [ProtoMember(10, IsRequired = true)] public bool IsCausedBySuperSkill { get; set; }
}

/// <summary>The mana of a side changes. Sent as <see cref="MsgDef.Msg_ModifyMPEvent"/>.</summary>
[ProtoContract]
public class PB_ModifyMPEvent : Extensible
{
    [ProtoMember(1)] public int Val { get; set; }
    [ProtoMember(2)] public int Min { get; set; }
    [ProtoMember(3)] public int Max { get; set; }
    [ProtoMember(4)] public int Camp { get; set; }
}

/// <summary>A unit changes sides. Sent as <see cref="MsgDef.Msg_CampChange"/>.</summary>
[ProtoContract]
public class PB_MessageCampChanged : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Camp { get; set; }
}

/// <summary>A servant joins during the battle. Sent as <see cref="MsgDef.Msg_DynamicAddServant"/>.</summary>
[ProtoContract]
public class PB_MessageDynamicAddServant : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2)] public int SuperSkillCdRemain { get; set; }
}

/// <summary>An object of the stage goes by another id. Sent as <see cref="MsgDef.Msg_ChangeEditorId"/>.</summary>
[ProtoContract]
public class PB_MessageEditorIdChanged : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EditorId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int NewEditorId { get; set; }
}

/// <summary>A unit gets another kind of computer control. Sent as <see cref="MsgDef.Msg_AiChange"/>.</summary>
[ProtoContract]
public class PB_MessageAiChanged : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int AIType { get; set; } // an AI_TYPE
}

/// <summary>A hit misses or is resisted. Sent as <see cref="MsgDef.Msg_SpecialHitEvent"/>.</summary>
[ProtoContract]
public class PB_SpecialHitEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int nEntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int nSpeclaiHitEventType { get; set; } // a SPECIAL_HIT_EVENT
    [ProtoMember(3, IsRequired = true)] public int nImmuneType { get; set; } // an IMMUNE_TYPE
    [ProtoMember(4, IsRequired = true)] public int nImmuneSubType { get; set; }
    [ProtoMember(5, IsRequired = true)] public int nAttackerId { get; set; }
}

/// <summary>A unit drops something. Sent as <see cref="MsgDef.Msg_DropItemEvent"/>.</summary>
[ProtoContract]
public class PB_DropItemEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int nEntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int nDropID { get; set; }
}

/// <summary>A unit enters or leaves a state such as stunned or frozen. Sent as <see cref="MsgDef.Msg_StateChange"/>.</summary>
[ProtoContract]
public class PB_StateChangeEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int option { get; set; } // a STATE_OPTION
    [ProtoMember(2, IsRequired = true)] public int entityId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int stateId { get; set; } // an ENTITY_STATE
    [ProtoMember(4, IsRequired = true)] public int nParam { get; set; }
    [ProtoMember(5)] public int nTargetType { get; set; } // a TARGET_TYPE
    [ProtoMember(6)] public int nTargetId { get; set; }
    [ProtoMember(7)] public float fPosX { get; set; }
    [ProtoMember(8)] public float fPosY { get; set; }
    [ProtoMember(9)] public float fPosZ { get; set; }
}

/// <summary>A tower keeps facing its target, or no longer. Sent as <see cref="MsgDef.Msg_TowerKeepLookAtTarget"/>.</summary>
[ProtoContract]
public class PB_TowerKeepLookAtTargetEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TowerID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int TargetID { get; set; }
    [ProtoMember(3, IsRequired = true)] public bool LookAt { get; set; }
}

/// <summary>A unit takes another form. Sent as <see cref="MsgDef.Msg_SwitchForm"/>.</summary>
[ProtoContract]
public class PB_SwitchFormEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int BattleAttrId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int BattleInfoId { get; set; }
    [ProtoMember(4, IsRequired = true)] public int hp { get; set; }
}

/// <summary>The way that a path search found.</summary>
[ProtoContract]
public class PB_MessageFindPathPoints : Extensible
{
    [ProtoMember(1, IsRequired = true)] public bool Result { get; set; }
    [ProtoMember(2)] public List<PB_Vector3> Points { get; } = [];
}

/// <summary>The kinds of event that the simulator knows.</summary>
public enum PB_EventType
{
    Event_type_Entity = 1,
}
