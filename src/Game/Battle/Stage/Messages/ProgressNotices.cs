using BattleCore;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>
/// The joint hit points of a group of soldiers change. Sent as <see cref="MsgDef.Msg_SoldierGroupHpUnionChange"/>.
/// </summary>
[ProtoContract]
public class PB_MessageSoldierGroupHpUnionChange : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Camp { get; set; }
    [ProtoMember(2, IsRequired = true)] public int FormationIndex { get; set; }
    [ProtoMember(3, IsRequired = true)] public int CurHp { get; set; }
    [ProtoMember(4, IsRequired = true)] public int MaxHp { get; set; }
}

/// <summary>A star of the stage is won or lost. Sent as <see cref="MsgDef.Msg_StageStarStateChanged"/>.</summary>
[ProtoContract]
public class PB_StageStarInfoChangedEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int stageId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int starInfo { get; set; }
    [ProtoMember(3, IsRequired = true)] public int starIndex { get; set; }
}

/// <summary>A counter behind a star changes. Sent as <see cref="MsgDef.Msg_StarValueChange"/>.</summary>
[ProtoContract]
public class PB_StarValueChangeEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int editorId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int curValue { get; set; }
    [ProtoMember(3, IsRequired = true)] public int maxValue { get; set; }
}

/// <summary>An army stands on the field. Sent as <see cref="MsgDef.Msg_ArmyPlaced"/>.</summary>
[ProtoContract]
public class PB_MessageArmyPlaced : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Camp { get; set; }
    [ProtoMember(2)] public List<int> UnitIds { get; } = [];
}

/// <summary>The support army of a side changes its state. Sent as <see cref="MsgDef.Msg_SupportArmyStateChanged"/>.</summary>
[ProtoContract]
public class PB_MessageSupportArmyStateChanged : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Camp { get; set; }
    [ProtoMember(2, IsRequired = true)] public int State { get; set; }
}

/// <summary>A purse skill was used. Sent as <see cref="MsgDef.Msg_PurseUsed"/>.</summary>
[ProtoContract]
public class PB_MessagePurseUsed : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
}

/// <summary>The score of the stage changes. Sent as <see cref="MsgDef.Msg_StageScoreChanged"/>.</summary>
[ProtoContract]
public class PB_MessageStageScore : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Score { get; set; }
}

/// <summary>An army group begins to charge. Sent as <see cref="MsgDef.Msg_ArmyGroupEnterChargeState"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupEnterChargeState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>An army group stops charging. Sent as <see cref="MsgDef.Msg_ArmyGroupLeaveChargeState"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupLeaveChargeState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>An army group begins to push forward. Sent as <see cref="MsgDef.Msg_ArmyGroupEnterPropelState"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupEnterPropelState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>An army group stops pushing forward. Sent as <see cref="MsgDef.Msg_ArmyGroupLeavePropelState"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupLeavePropelState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>An army group falls back into formation. Sent as <see cref="MsgDef.Msg_ArmyGroupResetFormationState"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupResetFormationState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>The charge of an army group strikes. Sent as <see cref="MsgDef.Msg_ArmyGroupChargeInfo"/>.</summary>
[ProtoContract]
public class PB_MessageArmyGroupChargeInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(2)] public int TargetID { get; set; }
    [ProtoMember(3)] public float Damage { get; set; }
}

/// <summary>A formation gets a new leader.</summary>
[ProtoContract]
public class PB_MessageFormationLeaderSucceed : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int OutgoingLeader { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Successor { get; set; }
}
