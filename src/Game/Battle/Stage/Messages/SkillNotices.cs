using BattleCore;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>A unit is in the middle of casting a skill. Sent as <see cref="MsgDef.Msg_CastSkillInterim"/>.</summary>
[ProtoContract]
public class PB_CastSkillInterim : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillId { get; set; }
    [ProtoMember(3, IsRequired = true)] public bool IsSuperSkill { get; set; }
}

/// <summary>A unit casts several skills in a row. Sent as <see cref="MsgDef.Msg_CastMultiSkill"/>.</summary>
[ProtoContract]
public class PB_CastMultiSkillEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>A unit puts another skill in a seat. Sent as <see cref="MsgDef.Msg_SwitchSkill"/>.</summary>
[ProtoContract]
public class PB_SwitchSkillEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
    [ProtoMember(3)] public int RemainCD { get; set; }
    [ProtoMember(4)] public int TotalCD { get; set; }
    [ProtoMember(5)] public int AiID { get; set; }
}

/// <summary>The super skill of a unit is forbidden or allowed again. Sent as <see cref="MsgDef.Msg_SuperSkillForbid"/>.</summary>
[ProtoContract]
public class PB_SuperSkillForbidEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool Forbid { get; set; }
}

/// <summary>The super skill of a unit is locked or unlocked. Sent as <see cref="MsgDef.Msg_CastSuperSkillLock"/>.</summary>
[ProtoContract]
public class PB_MessageCastSuperSkillLock : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool Lock { get; set; }
    [ProtoMember(3, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>A skill can be used again.</summary>
[ProtoContract]
public class PB_SkillEnableEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>A skill can no longer be used.</summary>
[ProtoContract]
public class PB_SkillDisableEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>A skill takes effect.</summary>
[ProtoContract]
public class PB_SkillAffectEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int LeftCD { get; set; }
}

/// <summary>A unit prepares a skill. Sent as <see cref="MsgDef.Msg_SkillPrepareCastEvent"/>.</summary>
[ProtoContract]
public class PB_SkillPrepareCastEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>A unit begins to cast a skill. Sent as <see cref="MsgDef.Msg_SkillCastBeginEvent"/>.</summary>
[ProtoContract]
public class PB_SkillCastBeginEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>
/// A unit is interrupted while it prepares a skill. Sent as <see cref="MsgDef.Msg_SkillInteruptPrepareCastEvent"/>.
/// </summary>
[ProtoContract]
public class PB_SkillInteruptPrepareCastEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>A skill starts to cool down. Sent as <see cref="MsgDef.Msg_SkillEnterCDEvent"/>.</summary>
[ProtoContract]
public class PB_SkillEnterCoolDown : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Ticks { get; set; }
}

/// <summary>A skill has cooled down. Sent as <see cref="MsgDef.Msg_SkillExitCDEvent"/>.</summary>
[ProtoContract]
public class PB_SkillExitCoolDown : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
}

/// <summary>The cooldown of a skill changes. Sent as <see cref="MsgDef.Msg_SkillFreshCDEvent"/>.</summary>
[ProtoContract]
public class PB_SkillFreshCoolDown : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int SkillID { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Ticks { get; set; }
    [ProtoMember(4, IsRequired = true)] public int CD { get; set; }
}

/// <summary>A marker shows where a skill will strike. Sent as <see cref="MsgDef.Msg_CreateDestnitionEffect"/>.</summary>
[ProtoContract]
public class PB_CreateDestinationEffectEvent : Extensible
{
    [ProtoMember(1)] public PB_Vector3? position { get; set; }
}

/// <summary>The marker of a skill goes away. Sent as <see cref="MsgDef.Msg_DestroyDestnitionEffect"/>.</summary>
[ProtoContract]
public class PB_DestroyDestinationEffectEvent : Extensible;

/// <summary>A caster starts or stops looking for a target. Sent as <see cref="MsgDef.Msg_ManageCastSkillSeeking"/>.</summary>
[ProtoContract]
public class PB_MessageManageCastSkillSeeking : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int CasterId { get; set; }
    [ProtoMember(2, IsRequired = true)] public bool Seeking { get; set; }
}

/// <summary>An effect with its caster, source and target.</summary>
[ProtoContract]
public class PB_MessageEffectDetailInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EffectId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int CasterId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int SourceId { get; set; }
    [ProtoMember(4, IsRequired = true)] public int TargetType { get; set; } // a TARGET_TYPE
    [ProtoMember(5, IsRequired = true)] public int EntityTarget { get; set; }
    [ProtoMember(6)] public PB_Vector3? PointTarget { get; set; }
}
