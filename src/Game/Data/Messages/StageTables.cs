/*
 * Holds the config rows for stages, their strength by difficulty, the recovery after a section and
 * the return of fallen units, with a table class for each kind of row. The classes carry data and
 * no logic. ProtobufProxy.Deserialize makes a new message, whose initialisers run, and then fills
 * in what the stream holds. When a type is first met, Complete also puts its inherited tagged
 * properties into the same message and takes a new instance's values as defaults that needn't be
 * written. Tags are therefore what ties stored data to a property, and they must keep their
 * meaning.
 */
using CustomDataType;
using ProtoBuf;

namespace PB_Datas;

/// <summary>A stage of the chapter map: scene, camera, costs, drops, prizes and the conditions of its stars.</summary>
[ProtoContract]
public class StageData : ConfigRow
{
    /// <summary>
    /// Numbering starts at 2, and Complete adds inherited tagged properties to this message, so a
    /// tag of the base class can't be used again here. The stream holds the tag and a wire type,
    /// not the name: a value of 5 is written as the key 2 * 8 + 0 = 16, followed by 5.
    /// </summary>
    [ProtoMember(2)] public int fixedIdx { get; set; }
    [ProtoMember(3)] public int prepose { get; set; }
    [ProtoMember(4)] public int follow { get; set; }
    /// <summary>
    /// A string still at its empty initial value isn't written. Null isn't written either, so a
    /// null set before writing comes back as an empty string.
    /// </summary>
    [ProtoMember(5)] public string MapConfigDataPath { get; set; } = "";
    [ProtoMember(6)] public string name { get; set; } = "";
    [ProtoMember(7)] public string nameAccess { get; set; } = "";
    [ProtoMember(8)] public string mapIcon { get; set; } = "";
    [ProtoMember(9)] public string mapName { get; set; } = "";
    [ProtoMember(10)] public string config { get; set; } = "";
    [ProtoMember(11)] public string info { get; set; } = "";
    [ProtoMember(12)] public string hint { get; set; } = "";
    /// <summary>
    /// A float takes four fixed bytes, while an int is a varint. Swapping the two types under the
    /// same tag would make stored data fail to read, because the wire type no longer matches.
    /// </summary>
    [ProtoMember(13)] public float addview { get; set; }
    [ProtoMember(14)] public int players { get; set; }
    [ProtoMember(15)] public int type { get; set; }
    /// <summary>
    /// From tag 16 on, a key takes two bytes: 15 * 8 = 120 fits the seven bits of one varint byte,
    /// 16 * 8 = 128 doesn't. This affects size only.
    /// </summary>
    [ProtoMember(16)] public int dungeonLevel { get; set; }
    [ProtoMember(17)] public int gameType { get; set; }
    [ProtoMember(18)] public int bigmapId { get; set; }
    [ProtoMember(19)] public int released { get; set; }
    [ProtoMember(20)] public int exp { get; set; }
    [ProtoMember(21)] public int powerCost { get; set; }
    [ProtoMember(22)] public int passCost { get; set; }
    /// <summary>
    /// False is the default and is left out of the stream, so a false that was set can't be told
    /// from one that was never given.
    /// </summary>
    [ProtoMember(23)] public bool dropDouble { get; set; }
    [ProtoMember(24)] public int timeLimit { get; set; }
    [ProtoMember(25)] public int passLv { get; set; }
    [ProtoMember(26)] public int fightingCapacity { get; set; }
    [ProtoMember(27)] public int bossShow { get; set; }
    [ProtoMember(28)] public float modelSize { get; set; }
    [ProtoMember(29)] public string iconName { get; set; } = "";
    [ProtoMember(30)] public string animationName { get; set; } = "";
    [ProtoMember(31)] public string bossBackground { get; set; } = "";
    [ProtoMember(32)] public int bossAnimation { get; set; }
    [ProtoMember(33)] public float animationTime { get; set; }
    [ProtoMember(34)] public bool tweenObj { get; set; }
    [ProtoMember(35)] public float cameraYoffset { get; set; }
    [ProtoMember(36)] public float cameraZoffset { get; set; }
    [ProtoMember(37)] public float cameraRange { get; set; }
    [ProtoMember(38)] public float CameraMoveDis { get; set; }
    [ProtoMember(39)] public bool cameraLock { get; set; }
    [ProtoMember(40)] public float flatAngle { get; set; }
    [ProtoMember(41)] public float verticalAngle { get; set; }
    [ProtoMember(42)] public float disToPlayer { get; set; }
    /// <summary>
    /// There is no setter: the reader appends to the list created with the row. The list is never
    /// null, and no entries looks the same as a missing field.
    /// </summary>
    [ProtoMember(43)] public List<longArray2> drop { get; } = [];
    /// <summary>
    /// Unlike the lists beside it, this is a single message and stays null when the stream has no
    /// field 44, so test it before use. A message that is present but empty still gives an object.
    /// </summary>
    [ProtoMember(44)] public longArray2? firstPrize { get; set; }
    [ProtoMember(45)] public List<longArray2> sweepAdj { get; } = [];
    [ProtoMember(46)] public int gold { get; set; }
    [ProtoMember(47)] public int diamond { get; set; }
    [ProtoMember(48)] public int eliteId { get; set; }
    [ProtoMember(49)] public longArray2? allMonster { get; set; }
    [ProtoMember(50)] public longArray2? treasureBox { get; set; }
    [ProtoMember(51)] public string star1Describe { get; set; } = "";
    /// <summary>
    /// Null when the row gives no parameters, whatever the description above holds. The stars are
    /// separate fields, so code that goes through them has to name each pair.
    /// </summary>
    [ProtoMember(52)] public longArray2? star1Parameter { get; set; }
    [ProtoMember(53)] public string star2Describe { get; set; } = "";
    [ProtoMember(54)] public longArray2? star2Parameter { get; set; }
    [ProtoMember(55)] public string star3Describe { get; set; } = "";
    [ProtoMember(56)] public longArray2? star3Parameter { get; set; }
    [ProtoMember(57)] public float attackCorrect { get; set; }
    [ProtoMember(58)] public float defenseCorrect { get; set; }
}

/// <summary>The rows of <see cref="StageData"/>.</summary>
[ProtoContract]
public class StageDatatable : ConfigTable<StageData>;

/// <summary>How each difficulty multiplies the strength of a stage.</summary>
[ProtoContract]
public class DiffcultyStageInfoData : ConfigRow
{
    /// <summary>
    /// The tag is the number in the name plus one: _1 has tag 2, _30 has tag 31. The columns are
    /// separate properties, so picking one by number needs a switch or a lookup by name. A column
    /// missing from the data reads as 0, not 1, and a strength of 200 multiplied by it gives 0.
    /// </summary>
    [ProtoMember(2)] public float _1Coefficient { get; set; }
    [ProtoMember(3)] public float _2Coefficient { get; set; }
    [ProtoMember(4)] public float _3Coefficient { get; set; }
    [ProtoMember(5)] public float _4Coefficient { get; set; }
    [ProtoMember(6)] public float _5Coefficient { get; set; }
    [ProtoMember(7)] public float _6Coefficient { get; set; }
    [ProtoMember(8)] public float _7Coefficient { get; set; }
    [ProtoMember(9)] public float _8Coefficient { get; set; }
    [ProtoMember(10)] public float _9Coefficient { get; set; }
    [ProtoMember(11)] public float _10Coefficient { get; set; }
    [ProtoMember(12)] public float _11Coefficient { get; set; }
    [ProtoMember(13)] public float _12Coefficient { get; set; }
    [ProtoMember(14)] public float _13Coefficient { get; set; }
    [ProtoMember(15)] public float _14Coefficient { get; set; }
    [ProtoMember(16)] public float _15Coefficient { get; set; }
    [ProtoMember(17)] public float _16Coefficient { get; set; }
    [ProtoMember(18)] public float _17Coefficient { get; set; }
    [ProtoMember(19)] public float _18Coefficient { get; set; }
    [ProtoMember(20)] public float _19Coefficient { get; set; }
    [ProtoMember(21)] public float _20Coefficient { get; set; }
    [ProtoMember(22)] public float _21Coefficient { get; set; }
    [ProtoMember(23)] public float _22Coefficient { get; set; }
    [ProtoMember(24)] public float _23Coefficient { get; set; }
    [ProtoMember(25)] public float _24Coefficient { get; set; }
    [ProtoMember(26)] public float _25Coefficient { get; set; }
    [ProtoMember(27)] public float _26Coefficient { get; set; }
    [ProtoMember(28)] public float _27Coefficient { get; set; }
    [ProtoMember(29)] public float _28Coefficient { get; set; }
    [ProtoMember(30)] public float _29Coefficient { get; set; }
    [ProtoMember(31)] public float _30Coefficient { get; set; }
}

/// <summary>The rows of <see cref="DiffcultyStageInfoData"/>.</summary>
[ProtoContract]
public class DiffcultyStageInfoDatatable : ConfigTable<DiffcultyStageInfoData>;

/// <summary>What a finished section gives back in hit points and mana.</summary>
[ProtoContract]
public class SectionStageInfoData : ConfigRow
{
    /// <summary>
    /// Nothing in this class makes a pair of Level and Star unique, so a search by both should be
    /// ready for several matches or none.
    /// </summary>
    [ProtoMember(2)] public int Level { get; set; }
    [ProtoMember(3)] public int Star { get; set; }
    /// <summary>
    /// A float, while maxHP in BattleAttributeData is an int, so adding it to such a total calls
    /// for a conversion and a choice of rounding.
    /// </summary>
    [ProtoMember(4)] public float BaseHPResumeValue { get; set; }
    [ProtoMember(5)] public float BaseMPResumeValue { get; set; }
}

/// <summary>The rows of <see cref="SectionStageInfoData"/>.</summary>
[ProtoContract]
public class SectionStageInfoDatatable : ConfigTable<SectionStageInfoData>;

/// <summary>How fallen units come back in a stage.</summary>
[ProtoContract]
public class StageResumeData : ConfigRow
{
    [ProtoMember(2)] public int ResumeType { get; set; }
    /// <summary>
    /// This and the coefficient below are read whatever ResumeType holds; one that the row leaves
    /// out is 0.
    /// </summary>
    [ProtoMember(3)] public float ResumePercent { get; set; }
    [ProtoMember(4)] public float ResumeCoefficient { get; set; }
    [ProtoMember(5)] public int ResumeBornEffect { get; set; }
}

/// <summary>The rows of <see cref="StageResumeData"/>.</summary>
[ProtoContract]
public class StageResumeDatatable : ConfigTable<StageResumeData>;
