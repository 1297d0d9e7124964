/*
 * Lets battle code read heroes and monsters through one read-only view: HeroAttrData and
 * MonsterAttributes both implement it, so a method that takes it need not know which table a row
 * came from. Field numbers stay on those classes and differ there: hp is 9 for heroes and 14 for
 * monsters.
 */
namespace PB_Datas;

/// <summary>The attributes that the tables of heroes and monsters both hold.</summary>
public interface IUnitAttributes
{
    float hp { get; }
    float mp { get; }
    float movementSpeed { get; }
    float strikingDistance { get; }
    float attackHurt { get; }
    float skillHurt { get; }
    float fieldDistance { get; }
    float attack { get; }
    float armor { get; }
    float magicResist { get; }
    float hitRatio { get; }
    float physicalProtection { get; }
    float magicProtection { get; }
    float physicalRebound { get; }
    float magicRebound { get; }
    float armorPenetration { get; }
    float magicPenetration { get; }
    float tenacityRate { get; }
    float magic { get; }
    float criticalRate { get; }
    float magicCriticalRate { get; }
    float magicCriticalEffect { get; }
    float criticalEffect { get; }
    float reduceCd { get; }
    float dodgeRate { get; }
    float armorPenetrationRate { get; }
    float magicPenetrationRate { get; }
    float physicalSuckingRate { get; }
    float magicSuckingRate { get; }
    float speedAddition { get; }
    float attackSpeed { get; }
    float regainEffect { get; }
    float mpRegain { get; }
    float movementAdd { get; }
    float hpRegain { get; }
    /// <summary>
    /// attackDegree is left out although both classes have it: it is a float for heroes and an int
    /// for monsters, so one getter would not fit both.
    /// </summary>
    float hpRegainValue { get; }
}
