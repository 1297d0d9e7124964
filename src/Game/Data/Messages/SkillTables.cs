/*
 * Describes the skills of the trigger-driven battles as protobuf rows linked by number. A skill
 * lists its effects; an effect leads on to damage amounts, creatures, buffs, motions and summoned
 * monsters, and creatures carry effect lists of their own. Other rows say how targets are picked
 * and which particles are shown. The links are bare ints that these classes neither resolve nor
 * check, so removing or renumbering a row leaves its old number behind in the rows that point to
 * it. Texts and lists start out empty and stay so when the data has nothing for them.
 */
using CustomDataType;
using ProtoBuf;

namespace PB_Datas;

/// <summary>A skill of the trigger-driven battles: texts, timing, targets, effects and sounds.</summary>
[ProtoContract]
public class SkillData : ConfigRow
{
    [ProtoMember(2)] public string Name { get; set; } = "";
    [ProtoMember(3)] public int SkillGroup { get; set; }
    [ProtoMember(4)] public int Level { get; set; }
    [ProtoMember(5)] public string Description { get; set; } = "";
    [ProtoMember(6)] public string BriefDescription { get; set; } = "";
    [ProtoMember(7)] public string IconAtlas { get; set; } = "";
    [ProtoMember(8)] public string Icon { get; set; } = "";
    [ProtoMember(9)] public int ManaCost { get; set; }
    /// <summary>
    /// Left out of the data it loads as 0, the same as a stored 0, so a reader cannot tell a
    /// missing link from a link to number 0.
    /// </summary>
    [ProtoMember(10)] public int NextID { get; set; }
    [ProtoMember(11)] public int WarningTime { get; set; }
    [ProtoMember(12)] public int CastTime { get; set; }
    [ProtoMember(13)] public int SkillTime { get; set; }
    /// <summary>
    /// The list has no setter, so the serializer adds to the instance created here; without that
    /// initial value there would be nothing to fill. Merging data into a row that is already filled
    /// appends: 1, 2 and then 3 gives 1, 2, 3. Get-only protects the reference, not the content, so
    /// a caller that changes the list changes it for whoever shares the row.
    /// </summary>
    [ProtoMember(14)] public List<int> SkillMoments { get; } = [];
    [ProtoMember(15)] public List<int> Effects { get; } = [];
    [ProtoMember(16)] public int InterruptFlag { get; set; }
    [ProtoMember(17)] public int Duration { get; set; }
    [ProtoMember(18)] public int Priority { get; set; }
    [ProtoMember(19)] public string Animation { get; set; } = "";
    [ProtoMember(20)] public int CoolDown { get; set; }
    /// <summary>
    /// Nothing ties the length of this list to that of AffectSkillCD: three entries here and two
    /// there load without complaint. Code that walks both by one index has to allow for the shorter
    /// one.
    /// </summary>
    [ProtoMember(21)] public List<int> AffectSkillID { get; } = [];
    [ProtoMember(22)] public List<int> AffectSkillCD { get; } = [];
    [ProtoMember(23)] public int TargetType { get; set; }
    /// <summary>
    /// Unlike the lists around it, this wrapper has no initial value and is null when a skill has
    /// no such entry, so test it before reading the shape.
    /// </summary>
    [ProtoMember(24)] public floatArray2? rangenType { get; set; } // aiming shape
    [ProtoMember(25)] public int ConditionTest { get; set; }
    /// <summary>
    /// The eight particle lists hold numbers and not ParticleData objects. They are independent of
    /// one another, so one can be empty while the next is filled.
    /// </summary>
    [ProtoMember(26)] public List<int> TargetWarningParticles { get; } = [];
    [ProtoMember(27)] public List<int> WarningParticles { get; } = [];
    [ProtoMember(28)] public List<int> BeginParticles { get; } = [];
    [ProtoMember(29)] public List<int> CastBeginParticles { get; } = [];
    [ProtoMember(30)] public List<int> EndParticles { get; } = [];
    [ProtoMember(31)] public List<int> TargetParticles { get; } = [];
    [ProtoMember(32)] public List<int> CastTargetParticles { get; } = [];
    [ProtoMember(33)] public List<int> EndTargetParticles { get; } = [];
    [ProtoMember(34)] public float CastDistance { get; set; }
    [ProtoMember(35)] public float InterruptDistance { get; set; }
    [ProtoMember(36)] public int SkillType { get; set; }
    [ProtoMember(37)] public int DubSound { get; set; }
    [ProtoMember(38)] public int StartSound { get; set; }
    [ProtoMember(39)] public int ContinuedSound { get; set; }
    [ProtoMember(40)] public List<int> CameraEffect { get; } = [];
    [ProtoMember(41)] public List<int> AffectOwnAttrID { get; } = [];
    [ProtoMember(42)] public List<int> OwnPassiveEffectID { get; } = [];
    [ProtoMember(43)] public List<int> GroupAffectAttrID { get; } = [];
    [ProtoMember(44)] public List<int> GroupPassiveEffectID { get; } = [];
    [ProtoMember(45)] public List<int> AffectActorType { get; } = [];
    [ProtoMember(46)] public List<int> AffectCountryType { get; } = [];
    [ProtoMember(47)] public List<int> HaloSerials { get; } = [];
    [ProtoMember(48)] public string LearnWay { get; set; } = "";
    [ProtoMember(49)] public string LockAnimator { get; set; } = "";
    [ProtoMember(50)] public int LockTime { get; set; }
    [ProtoMember(51)] public int LockSound { get; set; }
    [ProtoMember(52)] public int LockType { get; set; }
    [ProtoMember(53)] public List<int> LockEffect { get; } = [];
    [ProtoMember(54)] public float EffectRadius { get; set; }
    [ProtoMember(55)] public int LookAtTarget { get; set; }
    /// <summary>
    /// Kept apart from CastDistance: changing one leaves the other as it was. Left out it loads as
    /// 0, which looks the same as a distance of 0 set on purpose.
    /// </summary>
    [ProtoMember(56)] public float SoldierCastDistance { get; set; }
    /// <summary>
    /// 57 is the highest number in use here, so a new member can take 58 wherever it is declared in
    /// the class.
    /// </summary>
    [ProtoMember(57)] public List<int> armyGroupEffect { get; } = [];
}

/// <summary>The rows of <see cref="SkillData"/>.</summary>
[ProtoContract]
public class SkillDatatable : ConfigTable<SkillData>;

/// <summary>What a skill does when it strikes: damage, creatures, buffs, motions and summoned monsters.</summary>
[ProtoContract]
public class EffectData : ConfigRow
{
    [ProtoMember(2)] public int EffectType { get; set; }
    [ProtoMember(3)] public int DeadlyType { get; set; }
    [ProtoMember(4)] public List<int> Hurts { get; } = [];
    /// <summary>
    /// Creature rows have effect lists too, so the links can form a loop, such as effect 5 to
    /// creature 8 and back to effect 5. Nothing in the rows prevents it; keep that in mind when
    /// following links or editing data.
    /// </summary>
    [ProtoMember(5)] public List<int> CreatureList { get; } = [];
    [ProtoMember(6)] public List<int> VirtualCreatureList { get; } = [];
    /// <summary>
    /// Buff numbers and their counts are two separate lists with no check that they match in
    /// length. Inserting an entry in the middle of one shifts its pairing with the other, so edit
    /// both at the same position.
    /// </summary>
    [ProtoMember(7)] public List<int> AddBuffId { get; } = [];
    [ProtoMember(8)] public List<int> AddBuffNum { get; } = [];
    [ProtoMember(9)] public List<int> RemoveBuffId { get; } = [];
    [ProtoMember(10)] public List<int> RemoveBuffType { get; } = [];
    /// <summary>
    /// A single int in spite of its name, so unlike the lists above it cannot be enumerated.
    /// </summary>
    [ProtoMember(11)] public int StateList { get; set; }
    [ProtoMember(12)] public int CountLimit { get; set; }
    [ProtoMember(13)] public int SourceConditionId { get; set; }
    [ProtoMember(14)] public int TargetFilterId { get; set; }
    [ProtoMember(15)] public int TriggerBattle { get; set; }
    [ProtoMember(16)] public List<int> ParticlesOnCaster { get; } = [];
    [ProtoMember(17)] public List<int> ParticlesOnTarget { get; } = [];
    [ProtoMember(18)] public int MotionID { get; set; }
    [ProtoMember(19)] public List<int> ModifySkillCDEffectID { get; } = [];
    [ProtoMember(20)] public int CastSound { get; set; }
    [ProtoMember(21)] public int HitSound { get; set; }
    [ProtoMember(22)] public List<int> EffectCastCameraEffectIds { get; } = [];
    [ProtoMember(23)] public List<int> EffectHitCameraEffectIds { get; } = [];
    [ProtoMember(24)] public int GetEffectEffectId { get; set; }
    [ProtoMember(25)] public string GetEffectAnimation { get; set; } = "";
    /// <summary>
    /// The summon is described by six single values and not by lists, so one effect row has room
    /// for one kind of monster. A second kind needs another row.
    /// </summary>
    [ProtoMember(26)] public int SummonMonsterSerial { get; set; }
    [ProtoMember(27)] public int SummonMonsterProtection { get; set; }
    [ProtoMember(28)] public int SummonMonsterBornBehaviour { get; set; }
    [ProtoMember(29)] public int SummonMonsterLevel { get; set; }
    [ProtoMember(30)] public int SummonMonsterStar { get; set; }
    [ProtoMember(31)] public int SummonMonsterQuality { get; set; }
}

/// <summary>The rows of <see cref="EffectData"/>.</summary>
[ProtoContract]
public class EffectDatatable : ConfigTable<EffectData>;

/// <summary>Whether an effect can be dodged, can be critical and can hit.</summary>
[ProtoContract]
public class EffectHitEventData : ConfigRow
{
    /// <summary>
    /// The three answers are ints and load as 0 when left out. A row that omits CanHit therefore
    /// reads the same as one that stores 0 for it, and a different answer has to be written in the
    /// data.
    /// </summary>
    [ProtoMember(2)] public int CanDodge { get; set; }
    [ProtoMember(3)] public int CanCritical { get; set; }
    [ProtoMember(4)] public int CanHit { get; set; }
}

/// <summary>The rows of <see cref="EffectHitEventData"/>.</summary>
[ProtoContract]
public class EffectHitEventDatatable : ConfigTable<EffectHitEventData>;

/// <summary>A change of the cooldown of a group of skills.</summary>
[ProtoContract]
public class EffectModifySkillCDData : ConfigRow
{
    /// <summary>
    /// Names a group and not one skill, so a change here concerns the skills that share a
    /// SkillData.SkillGroup value.
    /// </summary>
    [ProtoMember(2)] public int SkillGroupID { get; set; }
    [ProtoMember(3)] public int ModifyType { get; set; }
    /// <summary>
    /// Amount and percentage are separate members, and a row can hold both at once. The class does
    /// not choose between them or clear the one that is not wanted.
    /// </summary>
    [ProtoMember(4)] public int ModifyValue { get; set; }
    [ProtoMember(5)] public float ModifyPercent { get; set; }
    [ProtoMember(6)] public bool AffectedByCoolDown { get; set; }
}

/// <summary>The rows of <see cref="EffectModifySkillCDData"/>.</summary>
[ProtoContract]
public class EffectModifySkillCDDatatable : ConfigTable<EffectModifySkillCDData>;

/// <summary>How an amount of damage, healing or mana is worked out.</summary>
[ProtoContract]
public class DamageValueInfoData : ConfigRow
{
    [ProtoMember(2)] public int DamageType { get; set; }
    /// <summary>
    /// The expressions are ints, so the row picks a way of calculating by number and holds no
    /// formula text that could be edited in the data.
    /// </summary>
    [ProtoMember(3)] public int HPCalaExpression { get; set; }
    [ProtoMember(4)] public int AttackType { get; set; }
    [ProtoMember(5)] public int CalcExpression { get; set; }
    [ProtoMember(6)] public int CoefficientExpression { get; set; }
    /// <summary>
    /// Left out it loads as 0 and not 1. Used as a plain factor, that turns 200 into 200 × 0 = 0,
    /// so a neutral factor must be stored explicitly.
    /// </summary>
    [ProtoMember(7)] public float FloatCoefficient { get; set; }
    /// <summary>
    /// An int, while the growth by hero level beside it is a float: a base of 12.5 cannot be stored
    /// here, but a growth of 12.5 can.
    /// </summary>
    [ProtoMember(8)] public int SkillBaseVal { get; set; }
    [ProtoMember(9)] public float SkillPowerByHeroLevel { get; set; }
    [ProtoMember(10)] public int TargetType { get; set; }
    [ProtoMember(11)] public int TargetAttrID { get; set; }
    [ProtoMember(12)] public float CalcPercent { get; set; }
    [ProtoMember(13)] public float ManaBreak { get; set; }
    [ProtoMember(14)] public float ManaRecover { get; set; }
}

/// <summary>The rows of <see cref="DamageValueInfoData"/>.</summary>
[ProtoContract]
public class DamageValueInfoDatatable : ConfigTable<DamageValueInfoData>;

/// <summary>A flying or standing creature that a skill sends out, such as an arrow or a totem.</summary>
[ProtoContract]
public class CreatureData : ConfigRow
{
    [ProtoMember(2)] public int Type { get; set; }
    [ProtoMember(3)] public string Model { get; set; } = "";
    [ProtoMember(4)] public int TriggerTimes { get; set; }
    /// <summary>
    /// The members that begin with First are stored apart from FlyType, Speed and the other flight
    /// values. Raising Speed, for example, leaves FirstTrajectorySpeed unchanged.
    /// </summary>
    [ProtoMember(5)] public int FirstFlyType { get; set; }
    [ProtoMember(6)] public float FirstTrajectorySpeed { get; set; }
    [ProtoMember(7)] public int FirstTrajectoryLifeTime { get; set; }
    [ProtoMember(8)] public int FlyType { get; set; }
    [ProtoMember(9)] public float Speed { get; set; }
    [ProtoMember(10)] public int FlyTime { get; set; }
    [ProtoMember(11)] public int LifeTime { get; set; }
    [ProtoMember(12)] public int StaticEffectType { get; set; }
    [ProtoMember(13)] public float CollisionDistance { get; set; }
    [ProtoMember(14)] public int IntervalCoolDown { get; set; }
    [ProtoMember(15)] public int DelayTime { get; set; }
    [ProtoMember(16)] public int TargetFilter { get; set; }
    [ProtoMember(17)] public List<int> EffectList { get; } = [];
    [ProtoMember(18)] public List<int> HaloID { get; } = [];
    [ProtoMember(19)] public List<float> StartPositionOffset { get; } = [];
    [ProtoMember(20)] public int TrajectoryType { get; set; }
    /// <summary>
    /// A list and not a fixed vector, so its length comes from the data. It is empty when left out,
    /// and reading index 0 would then throw; check the count first.
    /// </summary>
    [ProtoMember(21)] public float TrajectoryHPoint { get; set; }
    [ProtoMember(22)] public float ModifyAcceleration { get; set; }
    [ProtoMember(23)] public float TrajectoryAcceleration { get; set; }
    [ProtoMember(24)] public int FireLinkEffect { get; set; }
    [ProtoMember(25)] public int ResultLinkEffect { get; set; }
    [ProtoMember(26)] public int FirstFireLinkEffect { get; set; }
    [ProtoMember(27)] public int FirstResultLinkEffect { get; set; }
    [ProtoMember(28)] public int FlySound { get; set; }
}

/// <summary>The rows of <see cref="CreatureData"/>.</summary>
[ProtoContract]
public class CreatureDatatable : ConfigTable<CreatureData>;

/// <summary>An invisible creature that carries effects over an area.</summary>
[ProtoContract]
public class VirtualCreatureData : ConfigRow
{
    [ProtoMember(2)] public int Type { get; set; }
    [ProtoMember(3)] public int TransformType { get; set; }
    [ProtoMember(4)] public int SubEffectFilterId { get; set; }
    [ProtoMember(5)] public int EligibleTestId { get; set; }
    [ProtoMember(6)] public int ExistTime { get; set; }
    [ProtoMember(7)] public float PreOffset { get; set; }
    /// <summary>
    /// Width, angles and radii are present whatever Type says, and nothing checks that BeginAngle
    /// is below EndAngle or InsideRadius below OutsideRadius. A shape that is turned inside out
    /// loads like any other.
    /// </summary>
    [ProtoMember(8)] public float RectWidth { get; set; }
    [ProtoMember(9)] public float BeginAngle { get; set; }
    [ProtoMember(10)] public float EndAngle { get; set; }
    [ProtoMember(11)] public float InsideRadius { get; set; }
    [ProtoMember(12)] public float OutsideRadius { get; set; }
    [ProtoMember(13)] public float MoveSpeed { get; set; }
    [ProtoMember(14)] public List<int> EffectList { get; } = [];
    [ProtoMember(15)] public int ParticalID { get; set; }
    [ProtoMember(16)] public int FlySound { get; set; }
}

/// <summary>The rows of <see cref="VirtualCreatureData"/>.</summary>
[ProtoContract]
public class VirtualCreatureDatatable : ConfigTable<VirtualCreatureData>;

/// <summary>A forced motion, such as a knock-back, with its actions.</summary>
[ProtoContract]
public class MotionData : ConfigRow
{
    [ProtoMember(2)] public int MotionImmuneFlag { get; set; }
    [ProtoMember(3)] public int MotionType { get; set; }
    [ProtoMember(4)] public int SubType { get; set; }
    [ProtoMember(5)] public int MotionTotalTime { get; set; }
    /// <summary>
    /// Distance, time and speed are stored side by side although two of them would give the third.
    /// Distance 6 in time 3 means speed 2 in matching units, but a row that says 5 still loads, so
    /// change them together.
    /// </summary>
    [ProtoMember(6)] public float MoveDistance { get; set; }
    [ProtoMember(7)] public int MotionTime { get; set; }
    [ProtoMember(8)] public float MoveSpeed { get; set; }
    /// <summary>
    /// Action and time belong together by the digit in their names: Action1 is number 9 and
    /// Action1Time 12, Action2 is 10 and 13, Action3 is 11 and 14. A fourth pair cannot continue
    /// either run and would need 15 and 16.
    /// </summary>
    [ProtoMember(9)] public string Action1 { get; set; } = "";
    [ProtoMember(10)] public string Action2 { get; set; } = "";
    [ProtoMember(11)] public string Action3 { get; set; } = "";
    [ProtoMember(12)] public int Action1Time { get; set; }
    [ProtoMember(13)] public int Action2Time { get; set; }
    [ProtoMember(14)] public int Action3Time { get; set; }
}

/// <summary>The rows of <see cref="MotionData"/>.</summary>
[ProtoContract]
public class MotionDatatable : ConfigTable<MotionData>;

/// <summary>How targets are picked: shape, side, number and conditions.</summary>
[ProtoContract]
public class SelectObjectData : ConfigRow
{
    [ProtoMember(2)] public int selectObjectType { get; set; }
    [ProtoMember(3)] public int number { get; set; }
    [ProtoMember(4)] public float radius { get; set; }
    [ProtoMember(5)] public float beginAngle { get; set; }
    [ProtoMember(6)] public float endAngle { get; set; }
    [ProtoMember(7)] public float rectWidth { get; set; }
    [ProtoMember(8)] public float rectHeight { get; set; }
    [ProtoMember(9)] public int isFriend { get; set; }
    [ProtoMember(10)] public int directin { get; set; }
    [ProtoMember(11)] public List<float> distance { get; } = [];
    [ProtoMember(12)] public int conditionsID { get; set; }
    /// <summary>
    /// Keys and values are two lists and not a dictionary, so the same key can occur twice and the
    /// lengths can differ. The order matters, since the position is what links a key to its value.
    /// </summary>
    [ProtoMember(13)] public List<int> selectFlagKeys { get; } = [];
    [ProtoMember(14)] public List<int> selectFlagValues { get; } = [];
    [ProtoMember(15)] public List<int> Flyablity { get; } = [];
}

/// <summary>The rows of <see cref="SelectObjectData"/>.</summary>
[ProtoContract]
public class SelectObjectDatatable : ConfigTable<SelectObjectData>;

/// <summary>A particle effect: where it starts, how long it lives and what follows it.</summary>
[ProtoContract]
public class ParticleData : ConfigRow
{
    [ProtoMember(2)] public int ResType { get; set; }
    [ProtoMember(3)] public string Path { get; set; } = "";
    [ProtoMember(4)] public int Type { get; set; }
    /// <summary>
    /// Loads as 0 when left out, not as 1. An effect meant to keep its natural size needs a stored
    /// 1 if this is applied as a factor.
    /// </summary>
    [ProtoMember(5)] public float Scale { get; set; }
    [ProtoMember(6)] public float Delay { get; set; }
    [ProtoMember(7)] public string StartHPoint { get; set; } = "";
    [ProtoMember(8)] public List<float> StartPositionOffset { get; } = [];
    [ProtoMember(9)] public List<float> StartRotationOffset { get; } = [];
    /// <summary>
    /// A float here but an int in CreatureData, so check the unit before carrying a lifetime over
    /// from one to the other.
    /// </summary>
    [ProtoMember(10)] public float LifeTime { get; set; }
    [ProtoMember(11)] public string TargetHPoint { get; set; } = "";
    /// <summary>
    /// Links to what follows this effect, so rows can form a chain. Nothing stops a row from naming
    /// itself or two rows from naming each other, and code that follows the chain to its end would
    /// then not finish.
    /// </summary>
    [ProtoMember(12)] public int NextEffectID { get; set; }
    [ProtoMember(13)] public float Radius { get; set; }
    [ProtoMember(14)] public float Angles { get; set; }
    [ProtoMember(15)] public float SquareLength { get; set; }
    [ProtoMember(16)] public float SquareWidth { get; set; }
}

/// <summary>The rows of <see cref="ParticleData"/>.</summary>
[ProtoContract]
public class ParticleDatatable : ConfigTable<ParticleData>;
