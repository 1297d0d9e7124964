/*
 * Row types for buffs and what belongs to them, filled from protobuf messages and holding data
 * without logic. Each table class closes ConfigTable over one row type, which lets
 * DatasManager.Store infer that type, index the rows by ID and keep them under it;
 * GetData<BuffIdData>(id) then finds a buff. Rows refer to other data by plain numbers, not by
 * object references. In the message a field is known by its ProtoMember number and wire type, so a
 * property can be renamed, but changing or reusing a number makes existing data land in the wrong
 * place or fail to load.
 */
using ProtoBuf;

namespace PB_Datas;

/// <summary>A buff: what it changes, triggers and forbids, and for how long.</summary>
[ProtoContract]
public class BuffIdData : ConfigRow
{
    /// <summary>
    /// A field that the message lacks keeps its initial value, so texts start as "" to spare
    /// readers a null check.
    /// </summary>
    [ProtoMember(2)] public string Name { get; set; } = "";
    [ProtoMember(3)] public string Des { get; set; } = "";
    [ProtoMember(4)] public string Icon { get; set; } = "";
    [ProtoMember(5)] public int BuffType { get; set; }
    [ProtoMember(6)] public int ControllID { get; set; }
    [ProtoMember(7)] public int ShowType { get; set; }
    /// <summary>
    /// Lists have no setter: the deserializer adds to the instance made here. A list that the
    /// message lacks is therefore empty, not null.
    /// </summary>
    [ProtoMember(8)] public List<int> ParticleID { get; } = [];
    [ProtoMember(9)] public int ContinuedSound { get; set; }
    [ProtoMember(10)] public int EndSound { get; set; }
    /// <summary>
    /// Whole numbers only; a switch to float would change the wire type, and existing data would no
    /// longer fit.
    /// </summary>
    [ProtoMember(11)] public int Duration { get; set; }
    [ProtoMember(12)] public int MaxAddNum { get; set; }
    [ProtoMember(13)] public List<int> ModifyAttr { get; } = [];
    [ProtoMember(14)] public List<int> AdditivityModifyAttr { get; } = [];
    [ProtoMember(15)] public List<int> TriggeredSubEffects { get; } = [];
    /// <summary>
    /// This list and the two after it are separate fields, and nothing here ties their lengths
    /// together. Code that pairs them by index has to check each Count.
    /// </summary>
    [ProtoMember(16)] public List<int> TriggerID { get; } = [];
    [ProtoMember(17)] public List<int> TriggerRate { get; } = [];
    [ProtoMember(18)] public List<int> TriggerCoolDown { get; } = [];
    [ProtoMember(19)] public List<int> AfterTriggeredType { get; } = [];
    [ProtoMember(20)] public List<int> IntervalSubEffects { get; } = [];
    [ProtoMember(21)] public List<int> Interval { get; } = [];
    [ProtoMember(22)] public int SwitchFormId { get; set; }
    [ProtoMember(23)] public List<int> HaloSerials { get; } = [];
    [ProtoMember(24)] public List<int> PassiveEffectSerials { get; } = [];
    [ProtoMember(25)] public bool IsForceAttackSource { get; set; }
    /// <summary>
    /// An int, unlike the bool above, so values other than 0 and 1 come through unchanged. Its key
    /// in the message is 26 * 8 + 0 = 208, where 0 is the wire type of varints.
    /// </summary>
    [ProtoMember(26)] public int RemoveOnDead { get; set; }
    /// <summary>
    /// Stored as the table gives it; no scaling happens here.
    /// </summary>
    [ProtoMember(27)] public float SourceDmgSharePercent { get; set; }
    [ProtoMember(28)] public float DmgIgnoreThreshold { get; set; }
    [ProtoMember(29)] public float DmgIgnorePercentExceedTheThreshold { get; set; }
}

/// <summary>The rows of <see cref="BuffIdData"/>.</summary>
[ProtoContract]
public class BuffIdDatatable : ConfigTable<BuffIdData>;

/// <summary>The form that a unit takes while a buff lasts.</summary>
[ProtoContract]
public class BuffDataSwitchForm : ConfigRow
{
    /// <summary>
    /// Stays 0 when the message has no such field, so a missing priority and a written 0 look
    /// alike.
    /// </summary>
    [ProtoMember(2)] public int Priority { get; set; }
    [ProtoMember(3)] public int SwitchToBattleAttrId { get; set; }
    [ProtoMember(4)] public int SwitchToBattleInfoId { get; set; }
}

/// <summary>The rows of <see cref="BuffDataSwitchForm"/>.</summary>
[ProtoContract]
public class BuffDataSwitchFormtable : ConfigTable<BuffDataSwitchForm>;

/// <summary>An aura that gives buffs to friends and enemies within its radius.</summary>
[ProtoContract]
public class HaloData : ConfigRow
{
    [ProtoMember(2)] public string Name { get; set; } = "";
    [ProtoMember(3)] public string Des { get; set; } = "";
    [ProtoMember(4)] public string Icon { get; set; } = "";
    [ProtoMember(5)] public int Type { get; set; }
    /// <summary>
    /// A float takes four fixed bytes in the message, under the key 6 * 8 + 5 = 53, where 5 is the
    /// wire type for 32-bit values.
    /// </summary>
    [ProtoMember(6)] public float Radius { get; set; }
    [ProtoMember(7)] public int AffectTargetType { get; set; }
    /// <summary>
    /// Friends and enemies have lists of their own, and either may be empty. Callers share the
    /// stored row, so they must copy a list before changing it.
    /// </summary>
    [ProtoMember(8)] public List<int> FriendBuffs { get; } = [];
    [ProtoMember(9)] public List<int> EnemyBuffs { get; } = [];
    /// <summary>
    /// A single number here, whereas BuffIdData has a list under the same name; code for one
    /// doesn't fit the other.
    /// </summary>
    [ProtoMember(10)] public int ParticleID { get; set; }
    [ProtoMember(11)] public int RemoveOnDead { get; set; }
}

/// <summary>The rows of <see cref="HaloData"/>.</summary>
[ProtoContract]
public class HaloDatatable : ConfigTable<HaloData>;

/// <summary>A state such as stunned or frozen, and what it keeps a unit from doing.</summary>
[ProtoContract]
public class ControllStateData : ConfigRow
{
    /// <summary>
    /// Empty when the row names no skill types, so a loop over it needs no special case.
    /// </summary>
    [ProtoMember(2)] public List<int> ForbidSkillType { get; } = [];
    [ProtoMember(3)] public int ActionControlType { get; set; }
    [ProtoMember(4)] public int MoveControllType { get; set; }
    /// <summary>
    /// An int despite its name, so it has to be compared with a number.
    /// </summary>
    [ProtoMember(5)] public int IsStopAnimation { get; set; }
    /// <summary>
    /// "" when the row gives no animation: test for an empty text before playing it, not for null.
    /// </summary>
    [ProtoMember(6)] public string EnterStateAnimation { get; set; } = "";
    [ProtoMember(7)] public string LeaveStateAnimation { get; set; } = "";
    [ProtoMember(8)] public float MoveDistance { get; set; }
}

/// <summary>The rows of <see cref="ControllStateData"/>.</summary>
[ProtoContract]
public class ControllStateDatatable : ConfigTable<ControllStateData>;

/// <summary>A passive effect: what it triggers and what it makes a unit immune to.</summary>
[ProtoContract]
public class PassiveEffectData : ConfigRow
{
    [ProtoMember(2)] public int Type { get; set; }
    /// <summary>
    /// A list in spite of its singular name, while TriggerId below is one number.
    /// </summary>
    [ProtoMember(3)] public List<int> TriggeredEffectId { get; } = [];
    [ProtoMember(4)] public int TriggerId { get; set; }
    [ProtoMember(5)] public int TriggerRate { get; set; }
    [ProtoMember(6)] public int TriggerCoolDown { get; set; }
    [ProtoMember(7)] public List<int> DamageImmuneType { get; } = [];
    [ProtoMember(8)] public List<int> MotionImmuneType { get; } = [];
    [ProtoMember(9)] public List<int> BuffImmuneType { get; } = [];
    /// <summary>
    /// Keys and values come as two lists rather than a map, so their order has to be kept: sorting
    /// or filtering one alone would break any pairing by index.
    /// </summary>
    [ProtoMember(10)] public List<int> invalidSelectFlagKeys { get; } = [];
    [ProtoMember(11)] public List<int> invalidSelectFlagValues { get; } = [];
    [ProtoMember(12)] public List<int> EffectImmuneType { get; } = [];
    /// <summary>
    /// The four lists from here on hold types and ids in turn; both are plain ints, so the compiler
    /// won't notice when they are mixed up.
    /// </summary>
    [ProtoMember(13)] public List<int> DisableBuffType { get; } = [];
    [ProtoMember(14)] public List<int> DisableBuffId { get; } = [];
    [ProtoMember(15)] public List<int> DisablePassiveEffectType { get; } = [];
    [ProtoMember(16)] public List<int> DisablePassiveEffectId { get; } = [];
}

/// <summary>The rows of <see cref="PassiveEffectData"/>.</summary>
[ProtoContract]
public class PassiveEffectDatatable : ConfigTable<PassiveEffectData>;

/// <summary>A change of one attribute, with its part in each source of growth.</summary>
[ProtoContract]
public class ModifyAttributeData : ConfigRow
{
    [ProtoMember(2)] public string Description { get; set; } = "";
    [ProtoMember(3)] public int Type { get; set; }
    [ProtoMember(4)] public int PropertiesAffectedID { get; set; }
    /// <summary>
    /// The amounts from here to TerrainAddPercent are separate floats that this row neither adds up
    /// nor limits. Those that the message lacks stay 0.
    /// </summary>
    [ProtoMember(5)] public float BuffAddVal { get; set; }
    [ProtoMember(6)] public float BuffDecVal { get; set; }
    [ProtoMember(7)] public float BuffAddValTemp { get; set; }
    [ProtoMember(8)] public float BuffAddPer { get; set; }
    [ProtoMember(9)] public float BuffReduceVal { get; set; }
    [ProtoMember(10)] public float BuffAddPerTemp { get; set; }
    [ProtoMember(11)] public float PassiveP1 { get; set; }
    [ProtoMember(12)] public float PassiveP2 { get; set; }
    [ProtoMember(13)] public float GroupL1 { get; set; }
    [ProtoMember(14)] public float GroupL2 { get; set; }
    [ProtoMember(15)] public float RuneD1 { get; set; }
    [ProtoMember(16)] public float RuneD2 { get; set; }
    [ProtoMember(17)] public float EquipAddVal { get; set; }
    [ProtoMember(18)] public float EquipAddPercent { get; set; }
    [ProtoMember(19)] public float TerrainAddPercent { get; set; }
    [ProtoMember(20)] public int TargetType { get; set; }
    [ProtoMember(21)] public int TargetAttrID { get; set; }
    /// <summary>
    /// Again 0 when missing, which can't be told from a written 0.
    /// </summary>
    [ProtoMember(22)] public float UseAttrPercent { get; set; }
    [ProtoMember(23)] public int AffactRow { get; set; }
}

/// <summary>The rows of <see cref="ModifyAttributeData"/>.</summary>
[ProtoContract]
public class ModifyAttributeDatatable : ConfigTable<ModifyAttributeData>;

/// <summary>How strongly one kind of effect is resisted.</summary>
[ProtoContract]
public class ResistData : ConfigRow
{
    [ProtoMember(2)] public int resistType { get; set; }
    /// <summary>
    /// A row without this field has 0, not 1, so a value multiplied by it would become 0.
    /// </summary>
    [ProtoMember(3)] public float scale { get; set; }
}

/// <summary>The rows of <see cref="ResistData"/>.</summary>
[ProtoContract]
public class ResistDatatable : ConfigTable<ResistData>;
