/*
 * Holds the protobuf-net messages for what stands on a stage: monsters, towers, the player,
 * client-only characters, world points and armies, along with star counters, star goals and the
 * direction guide. The lists and the single player entry of MapEditConfigData lead to them; from
 * there a monster group leads to its monsters, and an army grid to its armies and their members.
 * The classes only carry data, with no checks or calculations. In the saved bytes a member is
 * known by its ProtoMember number alone, so a renamed property still reads old stage data, while a
 * changed or reused number misreads it. Extensible keeps fields that a class does not know, so
 * they survive a load and save.
 */
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>Monsters that an action places together.</summary>
[ProtoContract]
public class MonsterGroupInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string name { get; set; } = "";
    /// <summary>
    /// Held apart from memberInfos, so code that goes through the whole group has to visit both. It
    /// is null when the data names no leader.
    /// </summary>
    [ProtoMember(3)] public MonsterPlaceInfo? leaderInfo { get; set; } // placed first
    /// <summary>
    /// Has no setter: the reader adds entries to the list made here, so a group without members
    /// gives an empty list, not null.
    /// </summary>
    [ProtoMember(4)] public List<MonsterPlaceInfo> memberInfos { get; } = [];
}

/// <summary>A monster of a group and its place.</summary>
[ProtoContract]
public class MonsterPlaceInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    /// <summary>
    /// Being required, it is written even when it is 0, so an empty place stays explicit in the
    /// data.
    /// </summary>
    [ProtoMember(2, IsRequired = true)] public int type { get; set; } // row of the monsters; 0: an empty place
    [ProtoMember(3)] public string? name { get; set; }
    [ProtoMember(4)] public MP_Vector3? pos { get; set; }
    [ProtoMember(5)] public MP_Vector3? rot { get; set; }
    [ProtoMember(6, IsRequired = true)] public int group { get; set; }
    [ProtoMember(7, IsRequired = true)] public float protection { get; set; }
    [ProtoMember(8, IsRequired = true)] public int actionAfterProtection { get; set; }
    [ProtoMember(9, IsRequired = true)] public int actionParam { get; set; }
    [ProtoMember(10, IsRequired = true)] public int camp { get; set; }
    [ProtoMember(11)] public int resumeId { get; set; }
    [ProtoMember(12)] public bool isMaster { get; set; } // stands on the drawn point itself
    [ProtoMember(13)] public MP_Vector3? relativePos { get; set; } // from the drawn point
    [ProtoMember(14)] public int dropId { get; set; }
    [ProtoMember(15)] public int bornBehaviorId { get; set; }
    /// <summary>
    /// The initializer runs before the reader fills the object, so data without this field gives 3.
    /// Towers and the player start from 8 instead.
    /// </summary>
    [ProtoMember(16)] public float allertDistance { get; set; } = 3;
    [ProtoMember(17)] public int star { get; set; }
    [ProtoMember(18)] public int level { get; set; }
    /// <summary>
    /// Optional and not nullable: a missing field reads as 0, and a reader cannot tell that from a
    /// stored 0. The same goes for maxHp.
    /// </summary>
    [ProtoMember(19)] public int leftHp { get; set; }
    [ProtoMember(20)] public int maxHp { get; set; }
    /// <summary>
    /// Starts as true, unlike the other flags here, so data that lacks the field keeps the monster
    /// on the ground.
    /// </summary>
    [ProtoMember(21)] public bool keepOnGround { get; set; } = true;
    [ProtoMember(22)] public int funID { get; set; }
    /// <summary>
    /// A missing field reads as 0, not 1, so 0 cannot be taken as a factor without a check.
    /// </summary>
    [ProtoMember(23)] public float scale { get; set; } // when the monster has no size of its own
    [ProtoMember(24)] public int dialogId { get; set; }
    [ProtoMember(25)] public bool isElite { get; set; }
}

/// <summary>A tower and its place.</summary>
[ProtoContract]
public class TowerPlaceInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public int type { get; set; }
    [ProtoMember(3)] public string? name { get; set; }
    [ProtoMember(4)] public MP_Vector3? pos { get; set; }
    [ProtoMember(5)] public MP_Vector3? rot { get; set; }
    [ProtoMember(6, IsRequired = true)] public int camp { get; set; }
    [ProtoMember(7)] public int resumeId { get; set; }
    [ProtoMember(8)] public int dropId { get; set; }
    /// <summary>
    /// Spelled differently from bornBehaviorId of the monsters, which matters to code that uses the
    /// property but not to the data, where only the number 9 counts.
    /// </summary>
    [ProtoMember(9)] public int bornBehaviourId { get; set; }
    [ProtoMember(10)] public float allertDistance { get; set; } = 8;
    [ProtoMember(11)] public int Star { get; set; }
    [ProtoMember(12)] public int Level { get; set; }
    [ProtoMember(13)] public int Quality { get; set; }
}

/// <summary>Where the player starts.</summary>
[ProtoContract]
public class PlayerPlaceInfo : Extensible
{
    /// <summary>
    /// Null when absent, as is rot. The message needs no id because MapEditConfigData holds a
    /// single player entry.
    /// </summary>
    [ProtoMember(1)] public MP_Vector3? pos { get; set; }
    [ProtoMember(2)] public MP_Vector3? rot { get; set; }
    [ProtoMember(3, IsRequired = true)] public int camp { get; set; }
    [ProtoMember(4)] public float allertDistance { get; set; } = 8;
}

/// <summary>A character that only the client knows, and its place.</summary>
[ProtoContract]
public class ClientCharacterPlaceInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3)] public MP_Vector3? pos { get; set; }
    [ProtoMember(4)] public MP_Vector3? rot { get; set; }
    [ProtoMember(5, IsRequired = true)] public int group { get; set; }
    [ProtoMember(6, IsRequired = true)] public float protection { get; set; }
    [ProtoMember(7, IsRequired = true)] public int camp { get; set; }
    [ProtoMember(8, IsRequired = true)] public int star { get; set; }
    [ProtoMember(9, IsRequired = true)] public int level { get; set; }
    [ProtoMember(10, IsRequired = true)] public int battleInfoId { get; set; }
    [ProtoMember(11, IsRequired = true)] public int battleAttrId { get; set; }
    [ProtoMember(12, IsRequired = true)] public int country { get; set; }
    /// <summary>
    /// Has the same name as in MonsterPlaceInfo but another number, 13 instead of 12, and
    /// relativePos is likewise 14 instead of 13. The two messages are therefore not interchangeable
    /// as bytes.
    /// </summary>
    [ProtoMember(13)] public bool isMaster { get; set; }
    [ProtoMember(14)] public MP_Vector3? relativePos { get; set; }
    [ProtoMember(15)] public int bornBehaviorId { get; set; }
    [ProtoMember(16)] public float allertDistance { get; set; } = 3;
    [ProtoMember(17)] public List<int> skillLevel { get; } = [];
    [ProtoMember(18)] public int quality { get; set; }
}

/// <summary>A named place in the world.</summary>
[ProtoContract]
public class WorldPointInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public int type { get; set; }
    [ProtoMember(3)] public string? name { get; set; }
    [ProtoMember(4)] public MP_Vector3? pos { get; set; }
    [ProtoMember(5)] public MP_Vector3? rot { get; set; }
    [ProtoMember(6, IsRequired = true)] public int camp { get; set; }
}

/// <summary>A counter that a star of the stage depends on.</summary>
[ProtoContract]
public class StarValueInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public int type { get; set; }
    [ProtoMember(4, IsRequired = true)] public int defaultValue { get; set; }
    [ProtoMember(5, IsRequired = true)] public int maxValue { get; set; }
    [ProtoMember(6, IsRequired = true)] public int starID { get; set; }
}

/// <summary>The description of a star goal.</summary>
[ProtoContract]
public class StageStarDesInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? des { get; set; }
    /// <summary>
    /// Names an object by id and TriggerTargetType together, as an id alone does not tell the kind:
    /// id 2 with type 13 is star value 2. Null when the goal is bound to nothing.
    /// </summary>
    [ProtoMember(3)] public TriggerTargetInfo? bindTarget { get; set; }
    [ProtoMember(4)] public int bindTargetAttr { get; set; }
    [ProtoMember(5)] public int timmerShowType { get; set; }
}

/// <summary>The monster groups that the direction guide points to, one after another.</summary>
[ProtoContract]
public class MoveDirectionGuidData : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    /// <summary>
    /// The order of the entries is the order of guidance, and saving and loading keep it. Each
    /// entry carries its kind too: id 4 with type 11 is monster group 4.
    /// </summary>
    [ProtoMember(2)] public List<TriggerTargetInfo> monsterGroups { get; } = [];
}

/// <summary>A grid on which armies stand.</summary>
[ProtoContract]
public class ArmyGridPlaceInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int camp { get; set; }
    [ProtoMember(3)] public MP_Vector3? pos { get; set; }
    [ProtoMember(4)] public MP_Vector3? rot { get; set; }
    [ProtoMember(5, IsRequired = true)] public int rowCount { get; set; }
    [ProtoMember(6, IsRequired = true)] public int colCount { get; set; }
    [ProtoMember(7, IsRequired = true)] public float cellSize { get; set; }
    /// <summary>
    /// The armies on this one grid. The list of the same name in MapEditConfigData is a level
    /// higher and holds the grids themselves.
    /// </summary>
    [ProtoMember(8)] public List<ArmyGroupInfo> armys { get; } = [];
    [ProtoMember(9)] public List<int> forbiduseIndex { get; } = [];
}

/// <summary>The members of an army on a grid.</summary>
[ProtoContract]
public class ArmyGroupInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    /// <summary>
    /// All four lists share one element type that does not record the kind of member. Only the list
    /// an entry sits in tells a soldier from a hero, monster or tower, so merging lists or moving
    /// entries loses or changes that.
    /// </summary>
    [ProtoMember(2)] public List<ArmyFormationInfo> soldiers { get; } = [];
    [ProtoMember(3)] public List<ArmyFormationInfo> heros { get; } = [];
    [ProtoMember(4)] public List<ArmyFormationInfo> monsters { get; } = [];
    [ProtoMember(5)] public List<ArmyFormationInfo> towers { get; } = [];
}

/// <summary>A member of an army and its place on the grid.</summary>
[ProtoContract]
public class ArmyFormationInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2, IsRequired = true)] public int serial { get; set; }
    [ProtoMember(3)] public int group { get; set; }
    /// <summary>
    /// Null when the data gives no position, unlike index and serial, which are plain numbers and
    /// are written even when 0.
    /// </summary>
    [ProtoMember(4)] public MP_Vector3? pos { get; set; }
    [ProtoMember(5)] public MP_Vector3? rot { get; set; }
}
