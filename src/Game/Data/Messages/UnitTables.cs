/*
 * Describes the units of a battle: characters and towers, their skills and attributes, how camps
 * stand to each other, and how units appear and die. CharacterData and TowerData hold little
 * themselves and name their unit data by number, in battleInfo and battleAttr. The two numbers are
 * independent, so rows can share skills and differ in attributes, and a change to a shared row
 * reaches all that name it. AttributeDefineData and AttrInfoData describe attributes as such,
 * while BattleAttributeData holds the values of a unit. No row contains another; joining them is
 * up to the code that looks them up.
 */
using ProtoBuf;

namespace PB_Datas;

/// <summary>A playable character of the trigger-driven battles: which unit data it uses, its sounds and size.</summary>
[ProtoContract]
public class CharacterData : ConfigRow
{
    [ProtoMember(2)] public string characterName { get; set; } = "";
    /// <summary>
    /// Up to battleAttr this row has the layout of TowerData. From tag 6 on they part: 6 is an int
    /// sound here and a float height there, so the bytes of one can't be read as the other.
    /// </summary>
    [ProtoMember(3)] public int actorType { get; set; }
    /// <summary>
    /// A plain number that reading doesn't check. A missing field gives 0, so the lookup has to
    /// cope with finding no row.
    /// </summary>
    [ProtoMember(4)] public int battleInfo { get; set; }
    [ProtoMember(5)] public int battleAttr { get; set; }
    [ProtoMember(6)] public int SelectSound { get; set; }
    [ProtoMember(7)] public int DieSound { get; set; }
    [ProtoMember(8)] public int AdeptType { get; set; }
    [ProtoMember(9)] public string Des { get; set; } = "";
    [ProtoMember(10)] public float Height { get; set; }
    /// <summary>
    /// A missing scale reads as 0, not 1, so a row meant to keep its natural size has to say so.
    /// </summary>
    [ProtoMember(11)] public float scale { get; set; }
    [ProtoMember(12)] public float BodyRadius { get; set; }
}

/// <summary>The rows of <see cref="CharacterData"/>.</summary>
[ProtoContract]
public class CharacterDatatable : ConfigTable<CharacterData>;

/// <summary>A tower of the trigger-driven battles: which unit data it uses and its size.</summary>
[ProtoContract]
public class TowerData : ConfigRow
{
    [ProtoMember(2)] public string characterName { get; set; } = "";
    [ProtoMember(3)] public int actorType { get; set; }
    [ProtoMember(4)] public int battleInfo { get; set; }
    [ProtoMember(5)] public int battleAttr { get; set; }
    /// <summary>
    /// Height, scale and BodyRadius have the types they have in CharacterData but the tags 6 to 8
    /// instead of 10 to 12. Copy between the two by property, not by tag.
    /// </summary>
    [ProtoMember(6)] public float Height { get; set; }
    [ProtoMember(7)] public float scale { get; set; }
    [ProtoMember(8)] public float BodyRadius { get; set; }
    [ProtoMember(9)] public int Quality { get; set; }
    [ProtoMember(10)] public string IconName { get; set; } = "";
}

/// <summary>The rows of <see cref="TowerData"/>.</summary>
[ProtoContract]
public class TowerDatatable : ConfigTable<TowerData>;

/// <summary>The skills, their computer control, the model and the deaths of a battle unit.</summary>
[ProtoContract]
public class BattleInfomationData : ConfigRow
{
    /// <summary>
    /// The three numbers of a simple attack lie in three blocks of six. Attack n has tag n + 1 for
    /// the skill, n + 7 for its manual AI and n + 13 for its auto AI; for the third these are 4, 10
    /// and 16.
    /// </summary>
    [ProtoMember(2)] public int SimpleAttackSkill1 { get; set; }
    [ProtoMember(3)] public int SimpleAttackSkill2 { get; set; }
    [ProtoMember(4)] public int SimpleAttackSkill3 { get; set; }
    [ProtoMember(5)] public int SimpleAttackSkill4 { get; set; }
    [ProtoMember(6)] public int SimpleAttackSkill5 { get; set; }
    [ProtoMember(7)] public int SimpleAttackSkill6 { get; set; }
    /// <summary>
    /// A simple attack has one AI number for each mode, while the active skills have lists split by
    /// kind of input, so code written for one doesn't fit the other.
    /// </summary>
    [ProtoMember(8)] public int SimpleAttackSkill1ManualAI { get; set; }
    [ProtoMember(9)] public int SimpleAttackSkill2ManualAI { get; set; }
    [ProtoMember(10)] public int SimpleAttackSkill3ManualAI { get; set; }
    [ProtoMember(11)] public int SimpleAttackSkill4ManualAI { get; set; }
    [ProtoMember(12)] public int SimpleAttackSkill5ManualAI { get; set; }
    [ProtoMember(13)] public int SimpleAttackSkill6ManualAI { get; set; }
    [ProtoMember(14)] public int SimpleAttackSkill1AutoAI { get; set; }
    [ProtoMember(15)] public int SimpleAttackSkill2AutoAI { get; set; }
    [ProtoMember(16)] public int SimpleAttackSkill3AutoAI { get; set; }
    [ProtoMember(17)] public int SimpleAttackSkill4AutoAI { get; set; }
    [ProtoMember(18)] public int SimpleAttackSkill5AutoAI { get; set; }
    [ProtoMember(19)] public int SimpleAttackSkill6AutoAI { get; set; }
    /// <summary>
    /// Active skill n takes two neighbouring tags, 18 + 2n for the skills and 19 + 2n for the
    /// times: 24 and 25 for the third. It is a list, so one slot can hold several numbers, and an
    /// empty list is a slot without a skill.
    /// </summary>
    [ProtoMember(20)] public List<int> ActiveSkill1 { get; } = [];
    /// <summary>
    /// Zeros in a list are written, so 0, 8 keeps both entries and their positions. Reading doesn't
    /// compare the length with that of ActiveSkill1.
    /// </summary>
    [ProtoMember(21)] public List<int> TimeToCD1 { get; } = [];
    [ProtoMember(22)] public List<int> ActiveSkill2 { get; } = [];
    [ProtoMember(23)] public List<int> TimeToCD2 { get; } = [];
    [ProtoMember(24)] public List<int> ActiveSkill3 { get; } = [];
    [ProtoMember(25)] public List<int> TimeToCD3 { get; } = [];
    [ProtoMember(26)] public List<int> ActiveSkill4 { get; } = [];
    [ProtoMember(27)] public List<int> TimeToCD4 { get; } = [];
    /// <summary>
    /// Four lists belong to a skill, one each for click, drag to a direction, drag to a point and
    /// automatic use. Those of skill n start at tag 24 + 4n: 28 for the first, 40 for the fourth,
    /// which ends at 43.
    /// </summary>
    [ProtoMember(28)] public List<int> Skill1AIClick { get; } = [];
    [ProtoMember(29)] public List<int> Skill1AIDrag2Direction { get; } = [];
    [ProtoMember(30)] public List<int> Skill1AIDrag2Point { get; } = [];
    [ProtoMember(31)] public List<int> Skill1AIAuto { get; } = [];
    [ProtoMember(32)] public List<int> Skill2AIClick { get; } = [];
    [ProtoMember(33)] public List<int> Skill2AIDrag2Direction { get; } = [];
    [ProtoMember(34)] public List<int> Skill2AIDrag2Point { get; } = [];
    [ProtoMember(35)] public List<int> Skill2AIAuto { get; } = [];
    [ProtoMember(36)] public List<int> Skill3AIClick { get; } = [];
    [ProtoMember(37)] public List<int> Skill3AIDrag2Direction { get; } = [];
    [ProtoMember(38)] public List<int> Skill3AIDrag2Point { get; } = [];
    [ProtoMember(39)] public List<int> Skill3AIAuto { get; } = [];
    [ProtoMember(40)] public List<int> Skill4AIClick { get; } = [];
    [ProtoMember(41)] public List<int> Skill4AIDrag2Direction { get; } = [];
    [ProtoMember(42)] public List<int> Skill4AIDrag2Point { get; } = [];
    [ProtoMember(43)] public List<int> Skill4AIAuto { get; } = [];
    [ProtoMember(44)] public string modelPath { get; set; } = "";
    /// <summary>
    /// The missing setter protects only the reference; entries can still be added or removed. A
    /// unit whose buffs change needs a list of its own, or the change shows for whoever else holds
    /// this row.
    /// </summary>
    [ProtoMember(45)] public List<int> defaultBuffs { get; } = [];
    [ProtoMember(46)] public string simpleModelPath { get; set; } = "";
    [ProtoMember(47)] public string picName { get; set; } = "";
    [ProtoMember(48)] public float alertDistance { get; set; }
    [ProtoMember(49)] public float attackDistance { get; set; }
    /// <summary>
    /// A missing time reads as 0, the same as a stated time of 0.
    /// </summary>
    [ProtoMember(50)] public float DestroyBodyTime { get; set; }
    /// <summary>
    /// The three death types are separate fields holding plain numbers. A fourth would need a new
    /// property with an unused tag, from 56 on.
    /// </summary>
    [ProtoMember(51)] public int DeathType1Behavior { get; set; }
    [ProtoMember(52)] public int DeathType2Behavior { get; set; }
    [ProtoMember(53)] public int DeathType3Behavior { get; set; }
    /// <summary>
    /// TowerData has a Quality too. They are separate values that nothing here keeps equal, so
    /// check which one the code at hand reads.
    /// </summary>
    [ProtoMember(54)] public int Quality { get; set; }
    [ProtoMember(55)] public int ClassType { get; set; }
}

/// <summary>The rows of <see cref="BattleInfomationData"/>.</summary>
[ProtoContract]
public class BattleInfomationDatatable : ConfigTable<BattleInfomationData>;

/// <summary>The attribute values of a battle unit.</summary>
[ProtoContract]
public class BattleAttributeData : ConfigRow
{
    /// <summary>
    /// A copy apart from the names in CharacterData and TowerData: changing one leaves the others
    /// as they are.
    /// </summary>
    [ProtoMember(2)] public string characterName { get; set; } = "";
    /// <summary>
    /// An int, while hpAddition below is a float. C# adds the two as float, which holds all whole
    /// numbers exactly only up to 16,777,216.
    /// </summary>
    [ProtoMember(3)] public int maxHP { get; set; }
    [ProtoMember(4)] public int maxMP { get; set; }
    [ProtoMember(5)] public float attack { get; set; }
    [ProtoMember(6)] public float magic { get; set; }
    [ProtoMember(7)] public float phyArmor { get; set; }
    [ProtoMember(8)] public float magicArmor { get; set; }
    /// <summary>
    /// Its counterpart attackSpeed stands much further down, under tag 37. Fields are found by tag,
    /// so lines may be moved in the source as long as they take their tags along.
    /// </summary>
    [ProtoMember(9)] public float attackSpeedAddPer { get; set; }
    /// <summary>
    /// The type doesn't tell whether a quarter is stored as 0.25 or as 25, and reading checks no
    /// range. Compare existing rows and the code that uses them before adding values to the rates.
    /// </summary>
    [ProtoMember(10)] public float phyCriticalRate { get; set; }
    [ProtoMember(11)] public float phyCriticalEffect { get; set; }
    [ProtoMember(12)] public float magicCriticalRate { get; set; }
    [ProtoMember(13)] public float magicCriticalEffect { get; set; }
    [ProtoMember(14)] public float moveSpeed { get; set; }
    [ProtoMember(15)] public float moveSpeedAddPer { get; set; }
    [ProtoMember(16)] public float physicLeechPercent { get; set; }
    [ProtoMember(17)] public float magicLeechPercent { get; set; }
    [ProtoMember(18)] public float cdReduce { get; set; }
    [ProtoMember(19)] public float armorPenetration { get; set; }
    /// <summary>
    /// Stored beside the plain armorPenetration, with nothing here to fix which applies first. If
    /// the rate is a share, the order matters: armour 100 with 20 and 0.5 leaves 40 when 20 is
    /// taken off first, and 30 when it is halved first.
    /// </summary>
    [ProtoMember(20)] public float armorPenetrationRate { get; set; }
    [ProtoMember(21)] public float magicPenetration { get; set; }
    [ProtoMember(22)] public float magicPenetrationRate { get; set; }
    /// <summary>
    /// Not to be mixed up with hpRegainValue, tag 47 at the end of the class: both are read, and
    /// setting one leaves the other alone.
    /// </summary>
    [ProtoMember(23)] public float hpRegain { get; set; }
    [ProtoMember(24)] public float mpRegain { get; set; }
    [ProtoMember(25)] public float regainEffect { get; set; }
    [ProtoMember(26)] public float tenacityRate { get; set; }
    [ProtoMember(27)] public float physicalProtection { get; set; }
    [ProtoMember(28)] public float magicProtection { get; set; }
    [ProtoMember(29)] public float physicalRebound { get; set; }
    [ProtoMember(30)] public float magicRebound { get; set; }
    [ProtoMember(31)] public float dodgeRate { get; set; }
    [ProtoMember(32)] public float hitRate { get; set; }
    [ProtoMember(33)] public float attackDamage { get; set; }
    [ProtoMember(34)] public float skillDamage { get; set; }
    [ProtoMember(35)] public float strikingDistance { get; set; }
    [ProtoMember(36)] public float fieldDistance { get; set; }
    [ProtoMember(37)] public float attackSpeed { get; set; }
    /// <summary>
    /// A missing addition is 0, which changes nothing in a sum or in a factor of 1 + value, but
    /// would wipe out the attribute as a bare factor.
    /// </summary>
    [ProtoMember(38)] public float hpAddition { get; set; }
    [ProtoMember(39)] public float mpAddition { get; set; }
    [ProtoMember(40)] public float attackAddition { get; set; }
    [ProtoMember(41)] public float magicAddition { get; set; }
    [ProtoMember(42)] public float armorAddition { get; set; }
    [ProtoMember(43)] public float magicArmorAddition { get; set; }
    [ProtoMember(44)] public float hurtAddition { get; set; }
    [ProtoMember(45)] public float hurtRemission { get; set; }
    [ProtoMember(46)] public int attackDegree { get; set; }
    [ProtoMember(47)] public float hpRegainValue { get; set; }
}

/// <summary>The rows of <see cref="BattleAttributeData"/>.</summary>
[ProtoContract]
public class BattleAttributeDatatable : ConfigTable<BattleAttributeData>;

/// <summary>An attribute of battle units: texts, limits and how it is shown.</summary>
[ProtoContract]
public class AttributeDefineData : ConfigRow
{
    [ProtoMember(2)] public string Name { get; set; } = "";
    [ProtoMember(3)] public string Des { get; set; } = "";
    [ProtoMember(4)] public string AttributeName { get; set; } = "";
    [ProtoMember(5)] public bool NeedCalc { get; set; }
    /// <summary>
    /// The limits are whole numbers, though many values in BattleAttributeData are floats, so a
    /// limit of 0.8 can't be stated. A row without limits gives 0 and 0, and clamping to those
    /// turns any value into 0.
    /// </summary>
    [ProtoMember(6)] public int Min { get; set; }
    [ProtoMember(7)] public int Max { get; set; }
    [ProtoMember(8)] public int ShowType { get; set; }
    [ProtoMember(9)] public bool ShowInDetailAttr { get; set; }
}

/// <summary>The rows of <see cref="AttributeDefineData"/>.</summary>
[ProtoContract]
public class AttributeDefineDatatable : ConfigTable<AttributeDefineData>;

/// <summary>The name and description of an attribute.</summary>
[ProtoContract]
public class AttrInfoData : ConfigRow
{
    [ProtoMember(2)] public string Tag { get; set; } = "";
    [ProtoMember(3)] public string Name { get; set; } = "";
    /// <summary>
    /// Nothing in this class keeps Key unique; a dictionary filled from it with Add would throw at
    /// the second row with the same key.
    /// </summary>
    [ProtoMember(4)] public int Key { get; set; }
    [ProtoMember(5)] public string Des { get; set; } = "";
}

/// <summary>The rows of <see cref="AttrInfoData"/>.</summary>
[ProtoContract]
public class AttrInfoDatatable : ConfigTable<AttrInfoData>;

/// <summary>How one camp stands to the others.</summary>
[ProtoContract]
public class CampReferenceData : ConfigRow
{
    /// <summary>
    /// The tag is the number in the name plus two, so _3 has tag 5. How camp 1 stands to camp 3 is
    /// in another row than how 3 stands to 1, so a mutual relation has to be entered in both. There
    /// is no column for a camp above 4.
    /// </summary>
    [ProtoMember(2)] public int _0 { get; set; }
    [ProtoMember(3)] public int _1 { get; set; }
    [ProtoMember(4)] public int _2 { get; set; }
    [ProtoMember(5)] public int _3 { get; set; }
    [ProtoMember(6)] public int _4 { get; set; }
}

/// <summary>The rows of <see cref="CampReferenceData"/>.</summary>
[ProtoContract]
public class CampReferenceDatatable : ConfigTable<CampReferenceData>;

/// <summary>How a unit appears: animation, particles and sound.</summary>
[ProtoContract]
public class BornBehaviorData : ConfigRow
{
    [ProtoMember(2)] public string bornAnim { get; set; } = "";
    /// <summary>
    /// The list keeps its order and repeats, so the same number entered twice comes out twice.
    /// </summary>
    [ProtoMember(3)] public List<int> bornParticles { get; } = [];
    [ProtoMember(4)] public int sound { get; set; }
    /// <summary>
    /// DeadBehaviorData has no such field; for deaths, the time until the body goes is
    /// DestroyBodyTime in BattleInfomationData.
    /// </summary>
    [ProtoMember(5)] public float time { get; set; }
}

/// <summary>The rows of <see cref="BornBehaviorData"/>.</summary>
[ProtoContract]
public class BornBehaviorDatatable : ConfigTable<BornBehaviorData>;

/// <summary>How a unit dies: animation, particles and sound.</summary>
[ProtoContract]
public class DeadBehaviorData : ConfigRow
{
    /// <summary>
    /// Tags 2 to 4 have the same types as in BornBehaviorData, so the bytes of one read as the
    /// other raise no error; the time under tag 5 would just be skipped. The caller has to ask for
    /// the right type.
    /// </summary>
    [ProtoMember(2)] public string deathAnm { get; set; } = "";
    [ProtoMember(3)] public List<int> deathParticles { get; } = [];
    /// <summary>
    /// CharacterData has a DieSound as well, a separate number, so a change of a character's death
    /// sound may concern both.
    /// </summary>
    [ProtoMember(4)] public int sound { get; set; }
}

/// <summary>The rows of <see cref="DeadBehaviorData"/>.</summary>
[ProtoContract]
public class DeadBehaviorDatatable : ConfigTable<DeadBehaviorData>;
