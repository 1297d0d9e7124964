using CustomDataType;
using ProtoBuf;

namespace PB_Datas;

/// <summary>A hero as the game sells, shows and fights with it: texts, skins, growth, skills and destiny partners.</summary>
[ProtoContract]
public class HeroPbData : ConfigRow
{
    [ProtoMember(2)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(3)] public intArray2? describe { get; set; } // fighting roles; the first is the badge in line-up screens
    [ProtoMember(4)] public int rarity { get; set; }
    [ProtoMember(5)] public int types { get; set; }
    [ProtoMember(6)] public intArray2? mountTypes { get; set; } // what the hero can ride
    [ProtoMember(7)] public intArray2? recommendEquip { get; set; }
    [ProtoMember(8)] public intArray2? skinId { get; set; } // the first is the default skin
    [ProtoMember(9)] public intArray2? fateHero { get; set; } // destiny partners
    [ProtoMember(10)] public int attributeType { get; set; } // what destiny raises
    [ProtoMember(11)] public floatArray2? attributeValue { get; set; } // by how much, for each destiny level
    [ProtoMember(12)] public string info { get; set; } = ""; // key of a text
    [ProtoMember(13)] public intArray2? equipment { get; set; } // the equipment site of each position
    [ProtoMember(14)] public intArray2? equipmentAdd { get; set; }
    [ProtoMember(15)] public intArray2? skillOrder { get; set; }
    [ProtoMember(16)] public int attribute { get; set; } // main attribute, 1 to 3
    [ProtoMember(17)] public int sex { get; set; } // 1 picks the first of the two death sounds
    [ProtoMember(18)] public int initStar { get; set; } // stars of a new hero
    [ProtoMember(19)] public string characteristic { get; set; } = "";
    [ProtoMember(20)] public floatArray2? rate1 { get; set; } // growth of each attribute at one star
    [ProtoMember(21)] public floatArray2? rate2 { get; set; }
    [ProtoMember(22)] public floatArray2? rate3 { get; set; }
    [ProtoMember(23)] public floatArray2? rate4 { get; set; }
    [ProtoMember(24)] public floatArray2? rate5 { get; set; }
    [ProtoMember(25)] public floatArray2? rate6 { get; set; } // growth of each attribute at six stars
    [ProtoMember(26)] public int soulGem { get; set; } // the item that is the soul stone
    [ProtoMember(27)] public int attackDegree { get; set; } // steps of the normal attack
    [ProtoMember(28)] public longArray2? skillId { get; set; } // by skill seat
    [ProtoMember(29)] public List<longArray2> skill1Id { get; } = []; // by skill seat
    [ProtoMember(30)] public floatArray2? summontime { get; set; } // seconds that each summon lasts
    [ProtoMember(31)] public intArray2? skillForbidden { get; set; } // what computer control must not cast
    [ProtoMember(32)] public intArray2? passiveAttr { get; set; }
    [ProtoMember(33)] public intArray2? passiveAttrUnlockStar { get; set; } // the stars that unlock each passive attribute
    [ProtoMember(34)] public int released { get; set; } // 1: in the game
    [ProtoMember(35)] public int dwType { get; set; } // kind of resonance
}

/// <summary>The rows of <see cref="HeroPbData"/>.</summary>
[ProtoContract]
public class HeroPbDatatable : ConfigTable<HeroPbData>;

/// <summary>A skin of a hero: its model, pictures, voices, bonus and price.</summary>
[ProtoContract]
public class SkinData : ConfigRow
{
    [ProtoMember(2)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(3)] public int heroId { get; set; }
    [ProtoMember(4)] public string grade { get; set; } = ""; // sprite of the grade badge
    [ProtoMember(5)] public string iconAtlas { get; set; } = ""; // atlas of the painting
    [ProtoMember(6)] public string originalPainting { get; set; } = "";
    [ProtoMember(7)] public int model { get; set; }
    [ProtoMember(8)] public string path { get; set; } = ""; // folder of the voices
    [ProtoMember(9)] public string deathSound { get; set; } = "";
    [ProtoMember(10)] public string hitSound { get; set; } = "";
    [ProtoMember(11)] public int dlgAmount { get; set; } // number of voice lines
    [ProtoMember(12)] public string iconName { get; set; } = ""; // sprite of the head icon
    [ProtoMember(13)] public string headIconAtlas { get; set; } = "";
    [ProtoMember(14)] public string zhaohuanPng { get; set; } = ""; // picture of a summon in battle
    [ProtoMember(15)] public int released { get; set; }
    [ProtoMember(16)] public int type { get; set; } // attribute of the bonus
    [ProtoMember(17)] public float property { get; set; } // amount of the bonus
    [ProtoMember(18)] public intArray2? price { get; set; } // not 0: sold for diamonds; then the price
    [ProtoMember(19)] public int skinCard { get; set; }
    [ProtoMember(20)] public int commodityId { get; set; } // what the mall sells; 0: not for sale there
    [ProtoMember(21)] public string effectName { get; set; } = "";
    [ProtoMember(22)] public stringArray2? heroBg { get; set; } // backgrounds of the showcase
}

/// <summary>The rows of <see cref="SkinData"/>.</summary>
[ProtoContract]
public class SkinDatatable : ConfigTable<SkinData>;

/// <summary>The attribute values of a hero at one grade, and what the break to the next grade costs.</summary>
[ProtoContract]
public class HeroAttrData : ConfigRow, IUnitAttributes
{
    [ProtoMember(2)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(3)] public int heroId { get; set; }
    [ProtoMember(4)] public int grade { get; set; }
    [ProtoMember(5)] public int breakLv { get; set; }
    [ProtoMember(6)] public int nextGrade { get; set; } // row of the next grade
    [ProtoMember(7)] public int breakGold { get; set; }
    [ProtoMember(8)] public List<intArray2> breakItem { get; } = [];
    [ProtoMember(9)] public float hp { get; set; }
    [ProtoMember(10)] public float mp { get; set; }
    [ProtoMember(11)] public float attack { get; set; }
    [ProtoMember(12)] public float magic { get; set; }
    [ProtoMember(13)] public float armor { get; set; }
    [ProtoMember(14)] public float magicResist { get; set; }
    [ProtoMember(15)] public float speedAddition { get; set; }
    [ProtoMember(16)] public float criticalRate { get; set; }
    [ProtoMember(17)] public float criticalEffect { get; set; }
    [ProtoMember(18)] public float magicCriticalRate { get; set; }
    [ProtoMember(19)] public float magicCriticalEffect { get; set; }
    [ProtoMember(20)] public float movementSpeed { get; set; }
    [ProtoMember(21)] public float movementAdd { get; set; }
    [ProtoMember(22)] public float physicalSuckingRate { get; set; }
    [ProtoMember(23)] public float magicSuckingRate { get; set; }
    [ProtoMember(24)] public float reduceCd { get; set; }
    [ProtoMember(25)] public float armorPenetration { get; set; }
    [ProtoMember(26)] public float armorPenetrationRate { get; set; }
    [ProtoMember(27)] public float magicPenetration { get; set; }
    [ProtoMember(28)] public float magicPenetrationRate { get; set; }
    [ProtoMember(29)] public float hpRegain { get; set; }
    [ProtoMember(30)] public float mpRegain { get; set; }
    [ProtoMember(31)] public float regainEffect { get; set; }
    [ProtoMember(32)] public float tenacityRate { get; set; }
    [ProtoMember(33)] public float physicalProtection { get; set; }
    [ProtoMember(34)] public float magicProtection { get; set; }
    [ProtoMember(35)] public float physicalRebound { get; set; }
    [ProtoMember(36)] public float magicRebound { get; set; }
    [ProtoMember(37)] public float dodgeRate { get; set; }
    [ProtoMember(38)] public float hitRatio { get; set; }
    [ProtoMember(39)] public float attackHurt { get; set; }
    [ProtoMember(40)] public float skillHurt { get; set; }
    [ProtoMember(41)] public float strikingDistance { get; set; }
    [ProtoMember(42)] public float fieldDistance { get; set; }
    [ProtoMember(43)] public float attackSpeed { get; set; }
    [ProtoMember(44)] public float hpAddition { get; set; }
    [ProtoMember(45)] public float mpAddition { get; set; }
    [ProtoMember(46)] public float attackAddition { get; set; }
    [ProtoMember(47)] public float magicAddition { get; set; }
    [ProtoMember(48)] public float armorAddition { get; set; }
    [ProtoMember(49)] public float magicResistAddition { get; set; }
    [ProtoMember(50)] public float hurtAddition { get; set; }
    [ProtoMember(51)] public float hurtRemission { get; set; }
    [ProtoMember(52)] public float attackDegree { get; set; }
    [ProtoMember(53)] public float hpRegainValue { get; set; }
}

/// <summary>The rows of <see cref="HeroAttrData"/>.</summary>
[ProtoContract]
public class HeroAttrDatatable : ConfigTable<HeroAttrData>;

/// <summary>What a hero level needs and allows.</summary>
[ProtoContract]
public class HeroLevelUpData : ConfigRow
{
    [ProtoMember(2)] public int exp { get; set; }
    [ProtoMember(3)] public int skillLimit { get; set; }
    [ProtoMember(4)] public int skillCeiling { get; set; }
    [ProtoMember(5)] public int grade { get; set; }
    [ProtoMember(6)] public float Injury { get; set; }
    [ProtoMember(7)] public float adjust { get; set; }
}

/// <summary>The rows of <see cref="HeroLevelUpData"/>.</summary>
[ProtoContract]
public class HeroLevelUpDatatable : ConfigTable<HeroLevelUpData>;
