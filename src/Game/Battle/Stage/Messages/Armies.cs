using ProtoBuf;

namespace PB_StageDatas;

/// <summary>All armies of a stage.</summary>
[ProtoContract]
public class StageArmys : Extensible
{
    [ProtoMember(1)] public List<ArmyInfo> armys { get; } = [];
}

/// <summary>The army of one player.</summary>
[ProtoContract]
public class ArmyInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public ulong UserID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Camp { get; set; }
    [ProtoMember(3)] public List<PurseInfo> Purses { get; } = [];
    [ProtoMember(4)] public List<int> RuneSerial { get; } = [];
    [ProtoMember(5)] public List<int> CardGatherPassiveEffects { get; } = [];
    [ProtoMember(6, IsRequired = true)] public int MaxMP { get; set; }
    [ProtoMember(7)] public List<UnitInfo> Units { get; } = [];
}

/// <summary>A purse skill that an army brings along.</summary>
[ProtoContract]
public class PurseInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Index { get; set; }
    [ProtoMember(2, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(3)] public float CastPointID { get; set; }
}

/// <summary>A unit of an army: its heroes, soldiers and towers.</summary>
[ProtoContract]
public class UnitInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Index { get; set; }
    [ProtoMember(2)] public int FormationId { get; set; }
    [ProtoMember(3)] public List<HeroPosInfo> Heros { get; } = [];
    [ProtoMember(4)] public List<SoldierPosInfo> Soldiers { get; } = [];
    [ProtoMember(5)] public HeroPosInfo? FriendHero { get; set; }
    [ProtoMember(6)] public List<TowerPosInfo> Towers { get; } = [];
}

/// <summary>Where a part of an army stands, in the world and on its grid.</summary>
public abstract class GridPlace : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(3)] public float posX { get; set; }
    [ProtoMember(4)] public float posY { get; set; }
    [ProtoMember(5)] public float posZ { get; set; }
    [ProtoMember(6)] public float rotX { get; set; }
    [ProtoMember(7)] public float rotY { get; set; }
    [ProtoMember(8)] public float rotZ { get; set; }
    [ProtoMember(9)] public int slotLt { get; set; } // the slot at its left top
    [ProtoMember(10)] public int slotWidth { get; set; }
    [ProtoMember(11)] public int slotHeight { get; set; }
}

/// <summary>A hero on the grid.</summary>
[ProtoContract]
public class HeroPosInfo : GridPlace
{
    [ProtoMember(2)] public HeroInfo? info { get; set; }
}

/// <summary>A group of soldiers on the grid.</summary>
[ProtoContract]
public class SoldierPosInfo : GridPlace
{
    [ProtoMember(2)] public SoldierGroupInfo? info { get; set; }
}

/// <summary>A tower on the grid.</summary>
[ProtoContract]
public class TowerPosInfo : GridPlace
{
    [ProtoMember(2)] public TowerInfo? info { get; set; }
}

/// <summary>A hero and the part it plays.</summary>
[ProtoContract]
public class HeroInfo : Extensible
{
    [ProtoMember(1)] public HeroDetail? HeroDetailInfo { get; set; }
    [ProtoMember(2, IsRequired = true)] public int IdentityType { get; set; } // an IDENTITY_TYPE
}

/// <summary>Everything about a hero that counts in a battle.</summary>
[ProtoContract]
public class HeroDetail : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Level { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Star { get; set; }
    [ProtoMember(4, IsRequired = true)] public int Quality { get; set; }
    [ProtoMember(5)] public List<SkillInfo> SkillInfos { get; } = [];
    [ProtoMember(6, IsRequired = true)] public int CaptainskillLevel { get; set; }
    [ProtoMember(7)] public List<EquipAttrInfo> EquipAttrs { get; } = [];
    [ProtoMember(8)] public List<EquipSuitInfo> EquipSuits { get; } = [];
    [ProtoMember(9)] public List<RelationAttrInfo> RelationAttrs { get; } = [];
    [ProtoMember(10)] public List<int> RelationEffects { get; } = [];
    [ProtoMember(11)] public float HpPercent { get; set; } = -1;
}

/// <summary>A skill and its level.</summary>
[ProtoContract]
public class SkillInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Group { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Level { get; set; }
}

/// <summary>What equipment adds to an attribute.</summary>
[ProtoContract]
public class EquipAttrInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int AttrId { get; set; }
    [ProtoMember(2, IsRequired = true)] public float Value { get; set; }
}

/// <summary>What a suit of equipment gives.</summary>
[ProtoContract]
public class EquipSuitInfo : Extensible
{
    [ProtoMember(1)] public List<int> EquipAttrs { get; } = [];
    [ProtoMember(2)] public List<int> EquipEffects { get; } = [];
}

/// <summary>What relations between heroes add to an attribute.</summary>
[ProtoContract]
public class RelationAttrInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int AttrId { get; set; }
    [ProtoMember(2, IsRequired = true)] public float Value { get; set; }
}

/// <summary>A group of soldiers.</summary>
[ProtoContract]
public class SoldierGroupInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Level { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Star { get; set; }
    [ProtoMember(4, IsRequired = true)] public int Quality { get; set; }
    [ProtoMember(5, IsRequired = true)] public int Number { get; set; }
    [ProtoMember(6, IsRequired = true)] public float groupMemberPercent { get; set; }
}

/// <summary>A tower.</summary>
[ProtoContract]
public class TowerInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Level { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Star { get; set; }
    [ProtoMember(4, IsRequired = true)] public int Quality { get; set; }
    [ProtoMember(5)] public float groupMemberPercent { get; set; }
}

/// <summary>The new place of a member of an army.</summary>
[ProtoContract]
public class UnitChangePos : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2)] public float posX { get; set; }
    [ProtoMember(3)] public float posY { get; set; }
    [ProtoMember(4)] public float posZ { get; set; }
    [ProtoMember(5)] public int slotLt { get; set; }
}

/// <summary>A single fighter outside any army.</summary>
[ProtoContract]
public class PB_ActorInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ActorType { get; set; } // an ACTOR_TYPE
    [ProtoMember(2, IsRequired = true)] public int Serial { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Star { get; set; }
    [ProtoMember(4, IsRequired = true)] public int Level { get; set; }
    [ProtoMember(5)] public List<PB_SkillInfo> Skills { get; } = [];
}

/// <summary>A skill of a single fighter.</summary>
[ProtoContract]
public class PB_SkillInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Group { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Level { get; set; }
}
