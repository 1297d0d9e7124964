/*
 * Carries three kinds of placement data as protobuf messages: line-up formations, the places
 * around a hero, and the places within a group of soldiers. Each table class only binds
 * ConfigTable to its row type, so a deserialized table offers its rows through the inherited
 * tlist. The rows hold no logic. Repeated things such as positions and soldiers are flattened into
 * numbered properties instead of nested messages, so code that walks them must map an index to a
 * property. The member numbers, not the property names, tie the classes to the stored bytes:
 * renaming a property leaves the data readable, renumbering it does not.
 */
using ProtoBuf;

namespace PB_Datas;

/// <summary>
/// A formation type of the line-up screens with up to six positions, their conditions and buffs. The first position without a
/// point ends the list.
/// </summary>
[ProtoContract]
public class FormationData : ConfigRow
{
    /// <summary>
    /// Numbers start at 2 because ConfigRow marks ID with 1. A field that the message leaves out
    /// keeps its initial value, so an absent text reads as an empty string and not as null.
    /// </summary>
    [ProtoMember(2)] public string Name { get; set; } = ""; // key of a text
    [ProtoMember(3)] public string BriefDescription { get; set; } = ""; // key of a text
    [ProtoMember(4)] public int Type { get; set; }
    [ProtoMember(5)] public string Icon { get; set; } = "";
    /// <summary>
    /// A list without a setter is filled in place by the deserializer, so it is empty rather than
    /// null when the message has no entries. The intArray2 members of other tables differ: those
    /// can be null.
    /// </summary>
    [ProtoMember(6)] public List<int> Useage { get; } = []; // the modes that use it
    [ProtoMember(7)] public List<string> PositionTypeName { get; } = []; // keys of texts

    /// <summary>
    /// Each position takes ten consecutive numbers in the same order, so position n starts at 8 +
    /// 10 * (n - 1): position 1 has 8 to 17, position 2 starts at 18. An absent index also reads as
    /// 0, so a row that omits it has no such position.
    /// </summary>
    [ProtoMember(8)] public int Pos1PointIndex { get; set; } // 0: no such position
    [ProtoMember(9)] public int Pos1Rotation { get; set; }
    [ProtoMember(10)] public int Pos1Condition { get; set; } // what activates the position
    /// <summary>
    /// Belongs to Pos1Condition and has no meaning without it. As a plain int it cannot tell a
    /// parameter of 0 from one that the message leaves out.
    /// </summary>
    [ProtoMember(11)] public int Pos1ConditionParam { get; set; }
    /// <summary>
    /// Buff ids are 64-bit, unlike the int ID of the rows. Narrowing the element type to int would
    /// lose the ids above 2147483647.
    /// </summary>
    [ProtoMember(12)] public List<long> Pos1PassiveEffect { get; } = []; // buffs that are always given
    /// <summary>
    /// Pairs with Pos1PassiveEffect by index: entry 0 here is the value of buff 0 there, so two
    /// buffs take two values. Adding, removing or sorting entries has to be done in both lists
    /// together.
    /// </summary>
    [ProtoMember(13)] public List<float> Pos1PassiveEffectParam { get; } = []; // one value a buff
    [ProtoMember(14)] public string Pos1PassiveEffectDes { get; set; } = "";
    [ProtoMember(15)] public List<long> Pos1ActivatedEffect { get; } = []; // buffs that the condition adds
    /// <summary>
    /// Pairs by index with Pos1ActivatedEffect, not with the passive list; the two pairs can differ
    /// in length.
    /// </summary>
    [ProtoMember(16)] public List<float> Pos1ActivatedEffectParam { get; } = []; // one value a buff
    [ProtoMember(17)] public string Pos1ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Position 2 repeats the layout of position 1 with each number raised by 10. Its point index
    /// counts only if position 1 has a point as well, since the first 0 ends the list.
    /// </summary>
    [ProtoMember(18)] public int Pos2PointIndex { get; set; }
    [ProtoMember(19)] public int Pos2Rotation { get; set; }
    [ProtoMember(20)] public int Pos2Condition { get; set; }
    [ProtoMember(21)] public int Pos2ConditionParam { get; set; }
    [ProtoMember(22)] public List<long> Pos2PassiveEffect { get; } = [];
    [ProtoMember(23)] public List<float> Pos2PassiveEffectParam { get; } = [];
    [ProtoMember(24)] public string Pos2PassiveEffectDes { get; set; } = "";
    [ProtoMember(25)] public List<long> Pos2ActivatedEffect { get; } = [];
    [ProtoMember(26)] public List<float> Pos2ActivatedEffectParam { get; } = [];
    [ProtoMember(27)] public string Pos2ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Position 3 uses 28 to 37. To find a member, add its place in the block to the start: the
    /// activated buffs are seven after the point index, so 28 + 7 = 35.
    /// </summary>
    [ProtoMember(28)] public int Pos3PointIndex { get; set; }
    [ProtoMember(29)] public int Pos3Rotation { get; set; }
    [ProtoMember(30)] public int Pos3Condition { get; set; }
    [ProtoMember(31)] public int Pos3ConditionParam { get; set; }
    [ProtoMember(32)] public List<long> Pos3PassiveEffect { get; } = [];
    [ProtoMember(33)] public List<float> Pos3PassiveEffectParam { get; } = [];
    [ProtoMember(34)] public string Pos3PassiveEffectDes { get; set; } = "";
    [ProtoMember(35)] public List<long> Pos3ActivatedEffect { get; } = [];
    [ProtoMember(36)] public List<float> Pos3ActivatedEffectParam { get; } = [];
    [ProtoMember(37)] public string Pos3ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Position 4 uses 38 to 47. With 0 here the formation has three positions at most, even if the
    /// fields of positions 5 and 6 are filled.
    /// </summary>
    [ProtoMember(38)] public int Pos4PointIndex { get; set; }
    [ProtoMember(39)] public int Pos4Rotation { get; set; }
    [ProtoMember(40)] public int Pos4Condition { get; set; }
    [ProtoMember(41)] public int Pos4ConditionParam { get; set; }
    [ProtoMember(42)] public List<long> Pos4PassiveEffect { get; } = [];
    [ProtoMember(43)] public List<float> Pos4PassiveEffectParam { get; } = [];
    [ProtoMember(44)] public string Pos4PassiveEffectDes { get; set; } = "";
    [ProtoMember(45)] public List<long> Pos4ActivatedEffect { get; } = [];
    [ProtoMember(46)] public List<float> Pos4ActivatedEffectParam { get; } = [];
    [ProtoMember(47)] public string Pos4ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Position 5 uses 48 to 57. Code that picks a block by position number needs a case for it,
    /// because the blocks are separate properties and not elements of a list.
    /// </summary>
    [ProtoMember(48)] public int Pos5PointIndex { get; set; }
    [ProtoMember(49)] public int Pos5Rotation { get; set; }
    [ProtoMember(50)] public int Pos5Condition { get; set; }
    [ProtoMember(51)] public int Pos5ConditionParam { get; set; }
    [ProtoMember(52)] public List<long> Pos5PassiveEffect { get; } = [];
    [ProtoMember(53)] public List<float> Pos5PassiveEffectParam { get; } = [];
    [ProtoMember(54)] public string Pos5PassiveEffectDes { get; set; } = "";
    [ProtoMember(55)] public List<long> Pos5ActivatedEffect { get; } = [];
    [ProtoMember(56)] public List<float> Pos5ActivatedEffectParam { get; } = [];
    [ProtoMember(57)] public string Pos5ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Position 6 uses 58 to 67 and is the last block. A seventh could not continue the run, as 68
    /// to 70 are taken below; it would need unused numbers such as 71 to 80, which breaks the 8 +
    /// 10 * (n - 1) rule.
    /// </summary>
    [ProtoMember(58)] public int Pos6PointIndex { get; set; }
    [ProtoMember(59)] public int Pos6Rotation { get; set; }
    [ProtoMember(60)] public int Pos6Condition { get; set; }
    [ProtoMember(61)] public int Pos6ConditionParam { get; set; }
    [ProtoMember(62)] public List<long> Pos6PassiveEffect { get; } = [];
    [ProtoMember(63)] public List<float> Pos6PassiveEffectParam { get; } = [];
    [ProtoMember(64)] public string Pos6PassiveEffectDes { get; set; } = "";
    [ProtoMember(65)] public List<long> Pos6ActivatedEffect { get; } = [];
    [ProtoMember(66)] public List<float> Pos6ActivatedEffectParam { get; } = [];
    [ProtoMember(67)] public string Pos6ActivatedEffectDes { get; set; } = "";

    /// <summary>
    /// Conditions and parameters are two independent repeated fields, so the message itself does
    /// not force them to the same length. Either can be empty.
    /// </summary>
    [ProtoMember(68)] public List<int> UnlockConditions { get; } = [];
    [ProtoMember(69)] public List<int> UnlockParameter { get; } = [];
    /// <summary>
    /// Stored as an int and not as a flag; a row that omits it reads as 0.
    /// </summary>
    [ProtoMember(70)] public int Released { get; set; }
}

/// <summary>The rows of <see cref="FormationData"/>.</summary>
[ProtoContract]
public class FormationDatatable : ConfigTable<FormationData>;

/// <summary>Where servants and soldiers stand around a hero.</summary>
[ProtoContract]
public class HeroFormationData : ConfigRow
{
    [ProtoMember(2)] public int ActorStandPosType { get; set; }
    /// <summary>
    /// Servants and soldiers are counted by front and back, while the offsets below are numbered 1
    /// to 3 with no mark for the row. There are offset fields for three servants, so 2 in front and
    /// 1 behind already match that number.
    /// </summary>
    [ProtoMember(3)] public int FrontServantNum { get; set; }
    [ProtoMember(4)] public int BackServantNum { get; set; }
    [ProtoMember(5)] public int FrontSoldierNum { get; set; }
    [ProtoMember(6)] public int BackSoldierNum { get; set; }
    /// <summary>
    /// Offsets come in X and Z pairs with no Y, so height is not part of this data. Servant k has
    /// the numbers 5 + 2k and 6 + 2k: servant 3 has 11 and 12.
    /// </summary>
    [ProtoMember(7)] public float Servant1OffsetX { get; set; }
    [ProtoMember(8)] public float Servant1OffsetZ { get; set; }
    [ProtoMember(9)] public float Servant2OffsetX { get; set; }
    [ProtoMember(10)] public float Servant2OffsetZ { get; set; }
    [ProtoMember(11)] public float Servant3OffsetX { get; set; }
    [ProtoMember(12)] public float Servant3OffsetZ { get; set; }
    /// <summary>
    /// The soldiers' pairs follow the servants' without a gap: soldier k has 11 + 2k and 12 + 2k,
    /// so soldier 1 has 13 and 14.
    /// </summary>
    [ProtoMember(13)] public float Soldier1OffsetX { get; set; }
    [ProtoMember(14)] public float Soldier1OffsetZ { get; set; }
    [ProtoMember(15)] public float Soldier2OffsetX { get; set; }
    [ProtoMember(16)] public float Soldier2OffsetZ { get; set; }
    [ProtoMember(17)] public float Soldier3OffsetX { get; set; }
    [ProtoMember(18)] public float Soldier3OffsetZ { get; set; }
}

/// <summary>The rows of <see cref="HeroFormationData"/>.</summary>
[ProtoContract]
public class HeroFormationDatatable : ConfigTable<HeroFormationData>;

/// <summary>Where up to thirty soldiers of a group stand.</summary>
[ProtoContract]
public class SoldierFormationData : ConfigRow
{
    /// <summary>
    /// The message has room for thirty offset pairs, so a number above 30 would name soldiers
    /// without an offset field.
    /// </summary>
    [ProtoMember(2)] public int SoldierNumber { get; set; }
    [ProtoMember(3)] public List<int> ColumnsCount { get; } = [];
    /// <summary>
    /// One pair for the whole row, in contrast to the pairs below, which belong to a single soldier
    /// each.
    /// </summary>
    [ProtoMember(4)] public float RandomOffsetX { get; set; }
    [ProtoMember(5)] public float RandomOffsetZ { get; set; }
    [ProtoMember(6)] public List<int> FormatSort { get; } = [];
    /// <summary>
    /// Soldier k has X at 5 + 2k and Z at 6 + 2k, so soldier 1 has 7 and 8. An offset that the
    /// message omits reads as 0 and looks the same as one set to 0.
    /// </summary>
    [ProtoMember(7)] public float Soldier1OffsetX { get; set; }
    [ProtoMember(8)] public float Soldier1OffsetZ { get; set; }
    [ProtoMember(9)] public float Soldier2OffsetX { get; set; }
    [ProtoMember(10)] public float Soldier2OffsetZ { get; set; }
    [ProtoMember(11)] public float Soldier3OffsetX { get; set; }
    [ProtoMember(12)] public float Soldier3OffsetZ { get; set; }
    [ProtoMember(13)] public float Soldier4OffsetX { get; set; }
    [ProtoMember(14)] public float Soldier4OffsetZ { get; set; }
    [ProtoMember(15)] public float Soldier5OffsetX { get; set; }
    [ProtoMember(16)] public float Soldier5OffsetZ { get; set; }
    [ProtoMember(17)] public float Soldier6OffsetX { get; set; }
    [ProtoMember(18)] public float Soldier6OffsetZ { get; set; }
    [ProtoMember(19)] public float Soldier7OffsetX { get; set; }
    [ProtoMember(20)] public float Soldier7OffsetZ { get; set; }
    [ProtoMember(21)] public float Soldier8OffsetX { get; set; }
    [ProtoMember(22)] public float Soldier8OffsetZ { get; set; }
    [ProtoMember(23)] public float Soldier9OffsetX { get; set; }
    [ProtoMember(24)] public float Soldier9OffsetZ { get; set; }
    /// <summary>
    /// By the same rule soldier 10 has 5 + 20 = 25 and 6 + 20 = 26.
    /// </summary>
    [ProtoMember(25)] public float Soldier10OffsetX { get; set; }
    [ProtoMember(26)] public float Soldier10OffsetZ { get; set; }
    [ProtoMember(27)] public float Soldier11OffsetX { get; set; }
    [ProtoMember(28)] public float Soldier11OffsetZ { get; set; }
    [ProtoMember(29)] public float Soldier12OffsetX { get; set; }
    [ProtoMember(30)] public float Soldier12OffsetZ { get; set; }
    [ProtoMember(31)] public float Soldier13OffsetX { get; set; }
    [ProtoMember(32)] public float Soldier13OffsetZ { get; set; }
    [ProtoMember(33)] public float Soldier14OffsetX { get; set; }
    [ProtoMember(34)] public float Soldier14OffsetZ { get; set; }
    [ProtoMember(35)] public float Soldier15OffsetX { get; set; }
    [ProtoMember(36)] public float Soldier15OffsetZ { get; set; }
    [ProtoMember(37)] public float Soldier16OffsetX { get; set; }
    [ProtoMember(38)] public float Soldier16OffsetZ { get; set; }
    [ProtoMember(39)] public float Soldier17OffsetX { get; set; }
    [ProtoMember(40)] public float Soldier17OffsetZ { get; set; }
    [ProtoMember(41)] public float Soldier18OffsetX { get; set; }
    [ProtoMember(42)] public float Soldier18OffsetZ { get; set; }
    [ProtoMember(43)] public float Soldier19OffsetX { get; set; }
    [ProtoMember(44)] public float Soldier19OffsetZ { get; set; }
    [ProtoMember(45)] public float Soldier20OffsetX { get; set; }
    [ProtoMember(46)] public float Soldier20OffsetZ { get; set; }
    [ProtoMember(47)] public float Soldier21OffsetX { get; set; }
    [ProtoMember(48)] public float Soldier21OffsetZ { get; set; }
    [ProtoMember(49)] public float Soldier22OffsetX { get; set; }
    [ProtoMember(50)] public float Soldier22OffsetZ { get; set; }
    [ProtoMember(51)] public float Soldier23OffsetX { get; set; }
    [ProtoMember(52)] public float Soldier23OffsetZ { get; set; }
    [ProtoMember(53)] public float Soldier24OffsetX { get; set; }
    [ProtoMember(54)] public float Soldier24OffsetZ { get; set; }
    [ProtoMember(55)] public float Soldier25OffsetX { get; set; }
    [ProtoMember(56)] public float Soldier25OffsetZ { get; set; }
    [ProtoMember(57)] public float Soldier26OffsetX { get; set; }
    [ProtoMember(58)] public float Soldier26OffsetZ { get; set; }
    [ProtoMember(59)] public float Soldier27OffsetX { get; set; }
    [ProtoMember(60)] public float Soldier27OffsetZ { get; set; }
    [ProtoMember(61)] public float Soldier28OffsetX { get; set; }
    [ProtoMember(62)] public float Soldier28OffsetZ { get; set; }
    [ProtoMember(63)] public float Soldier29OffsetX { get; set; }
    [ProtoMember(64)] public float Soldier29OffsetZ { get; set; }
    /// <summary>
    /// The last pair, 65 and 66. Another soldier would take 67 and 68, and code that maps a
    /// soldier's index to these properties would need a further case.
    /// </summary>
    [ProtoMember(65)] public float Soldier30OffsetX { get; set; }
    [ProtoMember(66)] public float Soldier30OffsetZ { get; set; }
}

/// <summary>The rows of <see cref="SoldierFormationData"/>.</summary>
[ProtoContract]
public class SoldierFormationDatatable : ConfigTable<SoldierFormationData>;
