/*
 * Describes what sets things off in a battle or stage and what follows: triggers, the conditions
 * units must meet, the events and actions of stages, and the decisions of computer-controlled
 * units. The rows only carry values; the testing and acting is left to the code that reads them.
 * References between rows are plain numbers that reading doesn't resolve, so one without a
 * matching row shows up only when it is looked up. In the filters, an empty list or a zero sets no
 * test and is also what a new row starts with, so a filter added later leaves the matches of
 * existing data unchanged.
 */
using ProtoBuf;

namespace PB_Datas;

/// <summary>A trigger that waits for a battle event about matching units and skills.</summary>
[ProtoContract]
public class TriggerData : ConfigRow
{
    /// <summary>
    /// A type of 0 isn't written, so it can't be told from a row that gives no type.
    /// </summary>
    [ProtoMember(2)] public int EventType { get; set; }
    /// <summary>
    /// Values are kept as stored, repeats included: 7, 7 stays two entries. That makes no
    /// difference to a test for membership, but it does to one that counts.
    /// </summary>
    [ProtoMember(3)] public List<int> ConditionSkillID { get; } = []; // empty lists match anything
    [ProtoMember(4)] public List<int> ConditionSkillType { get; } = [];
    [ProtoMember(5)] public List<int> ConditionEffectType { get; } = [];
    [ProtoMember(6)] public List<int> ConditionHitResultType { get; } = [];
    /// <summary>
    /// Holds numbers, in spite of the name: there is no expression text here to parse.
    /// </summary>
    [ProtoMember(7)] public List<int> ConditionHPCalaExpression { get; } = [];
    /// <summary>
    /// Three states, so it can't be treated as a bool: a test for non-zero would lump the living
    /// and the dead together.
    /// </summary>
    [ProtoMember(8)] public int ConditionIsDead { get; set; } // 0: any unit, 1: living, 2: dead
    /// <summary>
    /// Since 0 switches the test off and is also what a missing field gives, a condition row with
    /// the id 0 couldn't be used from here.
    /// </summary>
    [ProtoMember(9)] public int CasterConditionId { get; set; } // 0: no test
    [ProtoMember(10)] public int TargetConditionId { get; set; }
    [ProtoMember(11)] public int SourceConditionId { get; set; }
}

/// <summary>The rows of <see cref="TriggerData"/>.</summary>
[ProtoContract]
public class TriggerDatatable : ConfigTable<TriggerData>;

/// <summary>A condition on a unit. An empty list matches any unit.</summary>
[ProtoContract]
public class ConditionsData : ConfigRow
{
    [ProtoMember(2)] public List<int> combatTime { get; } = [];
    /// <summary>
    /// The type doesn't fix how many numbers there are, so check the count before taking one by
    /// index. A zero inside a list is kept, unlike a single field at 0: 0, 0.5 comes back as two
    /// entries.
    /// </summary>
    [ProtoMember(3)] public List<float> LimitedHp { get; } = [];
    /// <summary>
    /// The codes agree with ConditionIsDead in TriggerData, so in spite of the name 1 asks for a
    /// living unit. A missing field gives 0, which asks for neither.
    /// </summary>
    [ProtoMember(4)] public int isDie { get; set; } // 1: must live, 2: must be dead
    [ProtoMember(5)] public List<int> identityType { get; } = [];
    [ProtoMember(6)] public List<int> actorType { get; } = [];
    [ProtoMember(7)] public List<int> status { get; } = [];
    [ProtoMember(8)] public List<int> countryType { get; } = [];
    [ProtoMember(9)] public List<int> MustHaveBuffID { get; } = [];
    /// <summary>
    /// A list of its own, not tied to MustHaveBuffID: two ids with one number are read without
    /// complaint. Code that walks both by index has to compare their counts first.
    /// </summary>
    [ProtoMember(10)] public List<int> MustHaveBuffNumber { get; } = [];
    /// <summary>
    /// An empty list forbids nothing, just as an empty MustHaveBuffID demands nothing, so a row
    /// without either lets units through on both.
    /// </summary>
    [ProtoMember(11)] public List<int> MustNotHaveBuffID { get; } = [];
    [ProtoMember(12)] public List<int> MustNotHaveBuffNumber { get; } = [];
    [ProtoMember(13)] public List<int> MustHaveBuffType { get; } = [];
    [ProtoMember(14)] public List<int> MustNotHaveBuffType { get; } = [];
    [ProtoMember(15)] public List<int> MustHaveMotionID { get; } = [];
    [ProtoMember(16)] public List<int> MustNotHaveMotionID { get; } = [];
    [ProtoMember(17)] public List<int> MustHaveMotionType { get; } = [];
    [ProtoMember(18)] public List<int> MustNotHaveMotionType { get; } = [];
}

/// <summary>The rows of <see cref="ConditionsData"/>.</summary>
[ProtoContract]
public class ConditionsDatatable : ConfigTable<ConditionsData>;

/// <summary>An attribute that conditions can compare.</summary>
[ProtoContract]
public class ConditionAttrTypeData : ConfigRow
{
    /// <summary>
    /// An int, unlike the Tag of AttrInfoData, which is a string, so the two can't be compared
    /// directly.
    /// </summary>
    [ProtoMember(2)] public int Tag { get; set; }
    [ProtoMember(3)] public string Name { get; set; } = "";
    [ProtoMember(4)] public int AttrID { get; set; }
    [ProtoMember(5)] public string Des { get; set; } = "";
    [ProtoMember(6)] public int AttrType { get; set; }
    [ProtoMember(7)] public int ParamSource { get; set; }
    [ProtoMember(8)] public int ReadExcelFuncParam { get; set; }
}

/// <summary>The rows of <see cref="ConditionAttrTypeData"/>.</summary>
[ProtoContract]
public class ConditionAttrTypeDatatable : ConfigTable<ConditionAttrTypeData>;

/// <summary>An event that stage triggers can listen to.</summary>
[ProtoContract]
public class StageTriggerEventData : ConfigRow
{
    [ProtoMember(2)] public List<int> EventTargetTypes { get; } = [];
    [ProtoMember(3)] public string Name { get; set; } = "";
    [ProtoMember(4)] public string Des { get; set; } = "";
}

/// <summary>The rows of <see cref="StageTriggerEventData"/>.</summary>
[ProtoContract]
public class StageTriggerEventDatatable : ConfigTable<StageTriggerEventData>;

/// <summary>An action that stage triggers can run, with the kinds of its up to six parameters.</summary>
[ProtoContract]
public class StageEventHandlerData : ConfigRow
{
    /// <summary>
    /// Both flags are false when the data leaves them out: an action counts as needing no resources
    /// and as allowed at init unless its row says otherwise.
    /// </summary>
    [ProtoMember(2)] public bool IsNeedLoadRes { get; set; }
    [ProtoMember(3)] public bool ForbidCalledAtInit { get; set; }
    [ProtoMember(4)] public string Group { get; set; } = "";
    [ProtoMember(5)] public int Index { get; set; }
    [ProtoMember(6)] public string Name { get; set; } = "";
    [ProtoMember(7)] public string Des { get; set; } = "";
    /// <summary>
    /// A parameter takes four tags in a row: name, source type, object types and enum tag.
    /// Parameter n starts at 8 + 4 * (n - 1), so the third starts at 16 and the sixth at 28, ending
    /// at 31.
    /// </summary>
    [ProtoMember(8)] public string Param1Name { get; set; } = "";
    [ProtoMember(9)] public int Param1SourceType { get; set; }
    [ProtoMember(10)] public List<int> Param1SelectObjectType { get; } = [];
    [ProtoMember(11)] public string Param1EnumTag { get; set; } = "";
    /// <summary>
    /// The row holds no count of its parameters. One that the data leaves out shows as an empty
    /// name, a source type of 0, an empty list and an empty enum tag.
    /// </summary>
    [ProtoMember(12)] public string Param2Name { get; set; } = "";
    [ProtoMember(13)] public int Param2SourceType { get; set; }
    [ProtoMember(14)] public List<int> Param2SelectObjectType { get; } = [];
    [ProtoMember(15)] public string Param2EnumTag { get; set; } = "";
    [ProtoMember(16)] public string Param3Name { get; set; } = "";
    [ProtoMember(17)] public int Param3SourceType { get; set; }
    [ProtoMember(18)] public List<int> Param3SelectObjectType { get; } = [];
    [ProtoMember(19)] public string Param3EnumTag { get; set; } = "";
    [ProtoMember(20)] public string Param4Name { get; set; } = "";
    [ProtoMember(21)] public int Param4SourceType { get; set; }
    [ProtoMember(22)] public List<int> Param4SelectObjectType { get; } = [];
    [ProtoMember(23)] public string Param4EnumTag { get; set; } = "";
    [ProtoMember(24)] public string Param5Name { get; set; } = "";
    [ProtoMember(25)] public int Param5SourceType { get; set; }
    [ProtoMember(26)] public List<int> Param5SelectObjectType { get; } = [];
    [ProtoMember(27)] public string Param5EnumTag { get; set; } = "";
    [ProtoMember(28)] public string Param6Name { get; set; } = "";
    [ProtoMember(29)] public int Param6SourceType { get; set; }
    [ProtoMember(30)] public List<int> Param6SelectObjectType { get; } = [];
    [ProtoMember(31)] public string Param6EnumTag { get; set; } = "";
}

/// <summary>The rows of <see cref="StageEventHandlerData"/>.</summary>
[ProtoContract]
public class StageEventHandlerDatatable : ConfigTable<StageEventHandlerData>;

/// <summary>One decision of a computer-controlled unit: when it comes up, whom it picks and what follows.</summary>
[ProtoContract]
public class AiIDData : ConfigRow
{
    [ProtoMember(2)] public int clumpID { get; set; }
    [ProtoMember(3)] public int aiType { get; set; }
    [ProtoMember(4)] public float distance { get; set; }
    /// <summary>
    /// A whole number, so a fraction such as 0.5 can't be stored, unlike in ResumePercent of
    /// StageResumeData, which is a float.
    /// </summary>
    [ProtoMember(5)] public int rangePercentage { get; set; }
    /// <summary>
    /// The spelling isn't part of the stored data, which knows this field as tag 6. A rename
    /// touches the code that uses the property, not the stream.
    /// </summary>
    [ProtoMember(6)] public bool cancleTarget { get; set; }
    /// <summary>
    /// Holds numbers, not rows, and reading follows none of them. Two rows can name each other, so
    /// code that walks the chain can't count on reaching an end.
    /// </summary>
    [ProtoMember(7)] public List<int> nextAis { get; } = [];
    [ProtoMember(8)] public int randomCD { get; set; }
    [ProtoMember(9)] public int randomRate { get; set; }
    [ProtoMember(10)] public int sucessCD { get; set; }
    [ProtoMember(11)] public int failCD { get; set; }
    [ProtoMember(12)] public int conditionID { get; set; }
    [ProtoMember(13)] public int selectObjectID { get; set; }
    [ProtoMember(14)] public float disModulus { get; set; }
    [ProtoMember(15)] public float hpModulus { get; set; }
    /// <summary>
    /// Reading doesn't check that the minimum is at or below the maximum, and a row without them
    /// gives 0 and 0. With Random.Next, equal bounds return that bound, while a minimum above the
    /// maximum throws.
    /// </summary>
    [ProtoMember(16)] public int minRandom { get; set; }
    [ProtoMember(17)] public int maxRandom { get; set; }
    [ProtoMember(18)] public int TargetValueAdded { get; set; }
    [ProtoMember(19)] public int PlayerValueAdded { get; set; }
    [ProtoMember(20)] public int HeroValueAdded { get; set; }
    [ProtoMember(21)] public int TowerValueAdded { get; set; }
    [ProtoMember(22)] public List<int> SelfCondition { get; } = [];
    /// <summary>
    /// Read separately from SelfCondition, so the two can differ in length: conditions 3, 8 with
    /// the single weight 0.5 leave the second without one. A weight of 0 keeps its place in the
    /// list.
    /// </summary>
    [ProtoMember(23)] public List<float> SelfConditionWeight { get; } = [];
    [ProtoMember(24)] public List<int> TargetCondition { get; } = [];
    /// <summary>
    /// Stands to TargetCondition as SelfConditionWeight does to SelfCondition, so inserting a
    /// condition in the middle means inserting a weight at the same position if they are matched by
    /// index.
    /// </summary>
    [ProtoMember(25)] public List<float> TargetConditionWeight { get; } = [];
}

/// <summary>The rows of <see cref="AiIDData"/>.</summary>
[ProtoContract]
public class AiIDDatatable : ConfigTable<AiIDData>;
