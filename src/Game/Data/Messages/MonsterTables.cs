/*
 * Holds monster figures as protobuf rows, which the serializer matches by field number and not by
 * name. MonsterAttributes carries the attribute values for two row types and implements
 * IUnitAttributes, so their rows can go where hero attributes go. MonsterData has a layout of its
 * own for the trigger-driven battles, and MonsterQualityGrouthData holds gains that depend on
 * elite level and quality. The classes compute nothing: whoever reads the rows combines base
 * value, growth and gain. A number left out of the data loads as 0, and a text as an empty string.
 */
using CustomDataType;
using ProtoBuf;

namespace PB_Datas;

/// <summary>The attribute values of one kind of monster, with their growth per level.</summary>
public abstract class MonsterAttributes : ConfigRow, IUnitAttributes
{
    /// <summary>
    /// The field number is what identifies a member in stored data. A property can be renamed
    /// without touching that data, but under another number existing values would be skipped or
    /// land in the wrong member.
    /// </summary>
    [ProtoMember(2)] public int types { get; set; }
    [ProtoMember(3)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(4)] public string iconName { get; set; } = "";
    [ProtoMember(5)] public int model { get; set; }
    [ProtoMember(6)] public float modelSize { get; set; }
    [ProtoMember(7)] public string effectSign { get; set; } = "";
    [ProtoMember(8)] public int spawnAnimation { get; set; }
    [ProtoMember(9)] public int released { get; set; }
    [ProtoMember(10)] public int isIcon { get; set; }
    [ProtoMember(11)] public int attackDegree { get; set; }
    /// <summary>
    /// Null when the data leaves it out, since it has no initial value. HeroPbData.skillId is a
    /// longArray2, so code that serves both heroes and monsters cannot treat the two as one type.
    /// </summary>
    [ProtoMember(12)] public intArray2? skillId { get; set; }
    [ProtoMember(13)] public int grade { get; set; }
    [ProtoMember(14)] public float hp { get; set; }
    /// <summary>
    /// Five values have a growth partner: hp, attack, magic, armor and magicResist, the last one
    /// under the shorter name lvResist. The remaining attributes have a single figure here,
    /// whatever the monster's level.
    /// </summary>
    [ProtoMember(15)] public float lvHp { get; set; }
    [ProtoMember(16)] public float attack { get; set; }
    [ProtoMember(17)] public float lvAttack { get; set; }
    [ProtoMember(18)] public float magic { get; set; }
    [ProtoMember(19)] public float lvMagic { get; set; }
    [ProtoMember(20)] public float armor { get; set; }
    [ProtoMember(21)] public float lvArmor { get; set; }
    [ProtoMember(22)] public float magicResist { get; set; }
    [ProtoMember(23)] public float lvResist { get; set; }
    [ProtoMember(24)] public float speedAddition { get; set; }
    [ProtoMember(25)] public float criticalRate { get; set; }
    [ProtoMember(26)] public float criticalEffect { get; set; }
    [ProtoMember(27)] public float magicCriticalRate { get; set; }
    [ProtoMember(28)] public float magicCriticalEffect { get; set; }
    [ProtoMember(29)] public float movementSpeed { get; set; }
    [ProtoMember(30)] public float movementAdd { get; set; }
    [ProtoMember(31)] public float physicalSuckingRate { get; set; }
    [ProtoMember(32)] public float magicSuckingRate { get; set; }
    [ProtoMember(33)] public float reduceCd { get; set; }
    [ProtoMember(34)] public float armorPenetration { get; set; }
    [ProtoMember(35)] public float armorPenetrationRate { get; set; }
    [ProtoMember(36)] public float magicPenetration { get; set; }
    [ProtoMember(37)] public float magicPenetrationRate { get; set; }
    [ProtoMember(38)] public float hpRegain { get; set; }
    [ProtoMember(39)] public float mpRegain { get; set; }
    [ProtoMember(40)] public float regainEffect { get; set; }
    [ProtoMember(41)] public float tenacityRate { get; set; }
    [ProtoMember(42)] public float physicalProtection { get; set; }
    [ProtoMember(43)] public float magicProtection { get; set; }
    [ProtoMember(44)] public float physicalRebound { get; set; }
    [ProtoMember(45)] public float magicRebound { get; set; }
    [ProtoMember(46)] public float dodgeRate { get; set; }
    [ProtoMember(47)] public float hitRatio { get; set; }
    [ProtoMember(48)] public float strikingDistance { get; set; }
    [ProtoMember(49)] public float fieldDistance { get; set; }
    [ProtoMember(50)] public float attackSpeed { get; set; }
    /// <summary>
    /// Not part of IUnitAttributes, so code that holds a monster through the interface has to cast
    /// to MonsterAttributes to reach it.
    /// </summary>
    [ProtoMember(51)] public float chaseDistanc { get; set; }
    /// <summary>
    /// Stands far from hp, with number 52 against 14; the serializer does not care about the order
    /// of declaration. Unlike hp it has no growth per level.
    /// </summary>
    [ProtoMember(52)] public float mp { get; set; }
    [ProtoMember(53)] public float attackHurt { get; set; }
    [ProtoMember(54)] public float skillHurt { get; set; }
    [ProtoMember(55)] public float hpRegainValue { get; set; }
}

/// <summary>The monsters of the game.</summary>
[ProtoContract]
public class MonsterAttrData : MonsterAttributes
{
    /// <summary>
    /// Follows the numbers 2 to 55 of MonsterAttributes. A member added to the base class must not
    /// take 56, or the two would claim the same number.
    /// </summary>
    [ProtoMember(56)] public int Blink { get; set; }
}

/// <summary>The rows of <see cref="MonsterAttrData"/>.</summary>
[ProtoContract]
public class MonsterAttrDatatable : ConfigTable<MonsterAttrData>;

/// <summary>An older form of the monster attributes.</summary>
[ProtoContract]
public class MonsterAttrNode : MonsterAttributes;

/// <summary>The rows of <see cref="MonsterAttrNode"/>.</summary>
[ProtoContract]
public class MonsterAttrNodetable : ConfigTable<MonsterAttrNode>;

/// <summary>A monster of the trigger-driven battles: which unit data it uses, its sounds, size and growth per level.</summary>
[ProtoContract]
public class MonsterData : ConfigRow
{
    [ProtoMember(2)] public string name { get; set; } = "";
    [ProtoMember(3)] public int actorType { get; set; }
    [ProtoMember(4)] public int types { get; set; }
    [ProtoMember(5)] public int battleInfo { get; set; }
    [ProtoMember(6)] public int battleAttr { get; set; }
    [ProtoMember(7)] public int BornSound { get; set; }
    [ProtoMember(8)] public int DeathSound { get; set; }
    [ProtoMember(9)] public float Height { get; set; }
    [ProtoMember(10)] public float scale { get; set; }
    [ProtoMember(11)] public float BodyRadius { get; set; }
    /// <summary>
    /// A bool is stored as the same kind of number as an int of 0 or 1; left out, it loads as
    /// false.
    /// </summary>
    [ProtoMember(12)] public bool isShowHp { get; set; }
    [ProtoMember(13)] public string MonsterIntro { get; set; } = "";
    [ProtoMember(14)] public string effectSign { get; set; } = "";
    /// <summary>
    /// These growths come without base values in the row, so the figures they add to must be found
    /// elsewhere. The two armor growths are named differently from lvArmor and lvResist in
    /// MonsterAttributes.
    /// </summary>
    [ProtoMember(15)] public float lvHp { get; set; }
    [ProtoMember(16)] public float lvAttack { get; set; }
    [ProtoMember(17)] public float lvMagic { get; set; }
    [ProtoMember(18)] public float lvPhyArmor { get; set; }
    [ProtoMember(19)] public float lvMagicArmor { get; set; }
}

/// <summary>The rows of <see cref="MonsterData"/>.</summary>
[ProtoContract]
public class MonsterDatatable : ConfigTable<MonsterData>;

/// <summary>What a monster gains at one elite level and quality.</summary>
[ProtoContract]
public class MonsterQualityGrouthData : ConfigRow
{
    /// <summary>
    /// ActorType stands beside elite level and quality, so those two alone may match several rows;
    /// compare the three together when looking for one.
    /// </summary>
    [ProtoMember(2)] public int EliteLevel { get; set; }
    [ProtoMember(3)] public int ActorType { get; set; }
    [ProtoMember(4)] public int Quality { get; set; }
    /// <summary>
    /// A gain left out loads as 0. That is harmless in a sum, 100 + 0 = 100, but as a bare factor
    /// it would wipe out the value.
    /// </summary>
    [ProtoMember(5)] public float DamageAdd { get; set; }
    [ProtoMember(6)] public float HpAdd { get; set; }
    [ProtoMember(7)] public float ArmorAdd { get; set; }
    [ProtoMember(8)] public float MagicArmorAdd { get; set; }
    [ProtoMember(9)] public float hitRateAdd { get; set; }
    [ProtoMember(10)] public float dodgeRateAdd { get; set; }
    [ProtoMember(11)] public float criticalAdd { get; set; }
}

/// <summary>The rows of <see cref="MonsterQualityGrouthData"/>.</summary>
[ProtoContract]
public class MonsterQualityGrouthDatatable : ConfigTable<MonsterQualityGrouthData>;
