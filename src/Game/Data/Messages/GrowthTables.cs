/*
 * Carries the factors by which quality and star level scale a unit's attributes, as two protobuf
 * tables. A quality row is described by unit kind and quality, a star row by star level alone;
 * after that both list the same 36 attributes in the same order. Because the star row has one
 * leading field fewer, its numbers are one lower for the same attribute. The classes only hold
 * data: picking the row and multiplying is left to the code that reads tlist. An attribute added
 * to one row type normally needs its counterpart in the other.
 */
using ProtoBuf;

namespace PB_Datas;

/// <summary>How a quality multiplies the attributes of a kind of unit.</summary>
[ProtoContract]
public class QualityGrouthData : ConfigRow
{
    /// <summary>
    /// Together with Quality this tells which units the row is for. Neither is the row's ID, so a
    /// search by kind and quality has to compare both fields.
    /// </summary>
    [ProtoMember(2)] public int ActorType { get; set; }
    [ProtoMember(3)] public int Quality { get; set; }
    /// <summary>
    /// The factors run from 4 to 39, one number for each attribute. A factor that the message omits
    /// reads as 0 and not as the neutral 1, so multiplying by it gives 0 instead of leaving the
    /// attribute as it was.
    /// </summary>
    [ProtoMember(4)] public float maxHPQualityCoefficient { get; set; }
    [ProtoMember(5)] public float maxMPQualityCoefficient { get; set; }
    [ProtoMember(6)] public float attackQualityCoefficient { get; set; }
    [ProtoMember(7)] public float magicQualityCoefficient { get; set; }
    [ProtoMember(8)] public float phyArmorQualityCoefficient { get; set; }
    [ProtoMember(9)] public float magicArmorQualityCoefficient { get; set; }
    /// <summary>
    /// Critical hits have separate factors for rate and effect, and again for physical and magic,
    /// so four members, 10 to 13, belong together.
    /// </summary>
    [ProtoMember(10)] public float phyCriticalRateQualityCoefficient { get; set; }
    [ProtoMember(11)] public float phyCriticalEffectQualityCoefficient { get; set; }
    [ProtoMember(12)] public float magicCriticalRateQualityCoefficient { get; set; }
    [ProtoMember(13)] public float magicCriticalEffectQualityCoefficient { get; set; }
    [ProtoMember(14)] public float moveSpeedQualityCoefficient { get; set; }
    [ProtoMember(15)] public float physicLeechPercentQualityCoefficient { get; set; }
    [ProtoMember(16)] public float magicLeechPercentQualityCoefficient { get; set; }
    [ProtoMember(17)] public float cdReduceQualityCoefficient { get; set; }
    /// <summary>
    /// Penetration has two factors for each damage kind, one for the plain attribute and one for
    /// its rate. The names differ only by Rate, so they are easy to swap.
    /// </summary>
    [ProtoMember(18)] public float armorPenetrationQualityCoefficient { get; set; }
    [ProtoMember(19)] public float armorPenetrationRateQualityCoefficient { get; set; }
    [ProtoMember(20)] public float magicPenetrationQualityCoefficient { get; set; }
    [ProtoMember(21)] public float magicPenetrationRateQualityCoefficient { get; set; }
    /// <summary>
    /// Not the same as hpRegainValueQualityCoefficient, which stands at the end of the row with
    /// number 39.
    /// </summary>
    [ProtoMember(22)] public float hpRegainQualityCoefficient { get; set; }
    [ProtoMember(23)] public float mpRegainQualityCoefficient { get; set; }
    [ProtoMember(24)] public float regainEffectQualityCoefficient { get; set; }
    [ProtoMember(25)] public float tenacityRateQualityCoefficient { get; set; }
    [ProtoMember(26)] public float physicalProtectionQualityCoefficient { get; set; }
    [ProtoMember(27)] public float magicProtectionQualityCoefficient { get; set; }
    [ProtoMember(28)] public float physicalReboundQualityCoefficient { get; set; }
    [ProtoMember(29)] public float magicReboundQualityCoefficient { get; set; }
    [ProtoMember(30)] public float dodgeRateQualityCoefficient { get; set; }
    [ProtoMember(31)] public float hitRateQualityCoefficient { get; set; }
    [ProtoMember(32)] public float attackDamageQualityCoefficient { get; set; }
    [ProtoMember(33)] public float skillDamageQualityCoefficient { get; set; }
    [ProtoMember(34)] public float strikingDistanceQualityCoefficient { get; set; }
    [ProtoMember(35)] public float fieldDistanceQualityCoefficient { get; set; }
    [ProtoMember(36)] public float attackSpeedQualityCoefficient { get; set; }
    [ProtoMember(37)] public float hurtAdditionQualityCoefficient { get; set; }
    [ProtoMember(38)] public float hurtRemissionQualityCoefficient { get; set; }
    /// <summary>
    /// The highest number in this row. A new factor should take an unused number, because moving
    /// existing ones would make stored values land in other attributes.
    /// </summary>
    [ProtoMember(39)] public float hpRegainValueQualityCoefficient { get; set; }
}

/// <summary>The rows of <see cref="QualityGrouthData"/>.</summary>
[ProtoContract]
public class QualityGrouthDatatable : ConfigTable<QualityGrouthData>;

/// <summary>How a star level multiplies the attributes.</summary>
[ProtoContract]
public class StarGrouthData : ConfigRow
{
    /// <summary>
    /// The only field that describes the row besides its ID; there is no unit kind here, so the
    /// factors of a star level are not split by kind.
    /// </summary>
    [ProtoMember(2)] public int starLevel { get; set; }
    /// <summary>
    /// Factors start at 3 here and at 4 in QualityGrouthData, so the same attribute is always one
    /// lower: attack is 5 here and 6 there. Numbers copied from one class to the other would shift
    /// the values by one attribute.
    /// </summary>
    [ProtoMember(3)] public float maxHPStarCoefficient { get; set; }
    [ProtoMember(4)] public float maxMPStarCoefficient { get; set; }
    [ProtoMember(5)] public float attackStarCoefficient { get; set; }
    [ProtoMember(6)] public float magicStarCoefficient { get; set; }
    [ProtoMember(7)] public float phyArmorStarCoefficient { get; set; }
    [ProtoMember(8)] public float magicArmorStarCoefficient { get; set; }
    [ProtoMember(9)] public float phyCriticalRateStarCoefficient { get; set; }
    [ProtoMember(10)] public float phyCriticalEffectStarCoefficient { get; set; }
    [ProtoMember(11)] public float magicCriticalRateStarCoefficient { get; set; }
    [ProtoMember(12)] public float magicCriticalEffectStarCoefficient { get; set; }
    [ProtoMember(13)] public float moveSpeedStarCoefficient { get; set; }
    [ProtoMember(14)] public float physicLeechPercentStarCoefficient { get; set; }
    [ProtoMember(15)] public float magicLeechPercentStarCoefficient { get; set; }
    [ProtoMember(16)] public float cdReduceStarCoefficient { get; set; }
    [ProtoMember(17)] public float armorPenetrationStarCoefficient { get; set; }
    [ProtoMember(18)] public float armorPenetrationRateStarCoefficient { get; set; }
    [ProtoMember(19)] public float magicPenetrationStarCoefficient { get; set; }
    [ProtoMember(20)] public float magicPenetrationRateStarCoefficient { get; set; }
    /// <summary>
    /// Differs from hpRegainValueStarCoefficient below, just as in the quality row: 21 and 38 here,
    /// 22 and 39 there.
    /// </summary>
    [ProtoMember(21)] public float hpRegainStarCoefficient { get; set; }
    [ProtoMember(22)] public float mpRegainStarCoefficient { get; set; }
    [ProtoMember(23)] public float regainEffectStarCoefficient { get; set; }
    [ProtoMember(24)] public float tenacityRateStarCoefficient { get; set; }
    [ProtoMember(25)] public float physicalProtectionStarCoefficient { get; set; }
    [ProtoMember(26)] public float magicProtectionStarCoefficient { get; set; }
    [ProtoMember(27)] public float physicalReboundStarCoefficient { get; set; }
    [ProtoMember(28)] public float magicReboundStarCoefficient { get; set; }
    [ProtoMember(29)] public float dodgeRateStarCoefficient { get; set; }
    [ProtoMember(30)] public float hitRateStarCoefficient { get; set; }
    [ProtoMember(31)] public float attackDamageStarCoefficient { get; set; }
    [ProtoMember(32)] public float skillDamageStarCoefficient { get; set; }
    [ProtoMember(33)] public float strikingDistanceStarCoefficient { get; set; }
    [ProtoMember(34)] public float fieldDistanceStarCoefficient { get; set; }
    [ProtoMember(35)] public float attackSpeedStarCoefficient { get; set; }
    [ProtoMember(36)] public float hurtAdditionStarCoefficient { get; set; }
    [ProtoMember(37)] public float hurtRemissionStarCoefficient { get; set; }
    /// <summary>
    /// Ends the factors at 38, which gives 38 - 3 + 1 = 36, the same count as 39 - 4 + 1 in the
    /// quality row.
    /// </summary>
    [ProtoMember(38)] public float hpRegainValueStarCoefficient { get; set; }
}

/// <summary>The rows of <see cref="StarGrouthData"/>.</summary>
[ProtoContract]
public class StarGrouthDatatable : ConfigTable<StarGrouthData>;
