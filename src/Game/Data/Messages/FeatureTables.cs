using CustomDataType;
using ProtoBuf;

namespace PB_Datas;

/// <summary>An activity of the treasure and ice-tower screens: texts, times and costs.</summary>
[ProtoContract]
public class ActivityConfigData : ConfigRow
{
    [ProtoMember(2)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(3)] public string describeTime { get; set; } = ""; // key of a text
    [ProtoMember(4)] public string describeLimite { get; set; } = ""; // key of a text
    [ProtoMember(5)] public int version { get; set; }
    [ProtoMember(6)] public int timeType { get; set; }
    [ProtoMember(7)] public intArray2? day { get; set; }
    [ProtoMember(8)] public string time { get; set; } = "";
    [ProtoMember(9)] public int playtimesType { get; set; }
    [ProtoMember(10)] public int playtimes { get; set; }
    [ProtoMember(11)] public List<intArray2> itemConsume { get; } = []; // currency and price of a challenge
    [ProtoMember(12)] public intArray2? resumeParameter { get; set; }
    [ProtoMember(13)] public intArray2? level { get; set; }
    [ProtoMember(14)] public List<intArray2> value { get; } = [];
}

/// <summary>The rows of <see cref="ActivityConfigData"/>.</summary>
[ProtoContract]
public class ActivityConfigDatatable : ConfigTable<ActivityConfigData>;

/// <summary>A kind of draw of the rune, pet and hero lotteries: price and extra gift.</summary>
[ProtoContract]
public class AltarLotteryData : ConfigRow
{
    [ProtoMember(2)] public int type { get; set; }
    [ProtoMember(3)] public int reward { get; set; }
    [ProtoMember(4)] public int first { get; set; }
    [ProtoMember(5)] public int num { get; set; }
    [ProtoMember(6)] public int giftWhen { get; set; }
    [ProtoMember(7)] public int giftConditiontype { get; set; }
    [ProtoMember(8)] public int giftCondition { get; set; }
    [ProtoMember(9)] public int gift { get; set; }
    [ProtoMember(10)] public int buyType { get; set; } // currency
    [ProtoMember(11)] public int buyConsume { get; set; } // price of one draw
    [ProtoMember(12)] public int give { get; set; } // loot that comes with each draw
}

/// <summary>The rows of <see cref="AltarLotteryData"/>.</summary>
[ProtoContract]
public class AltarLotteryDatatable : ConfigTable<AltarLotteryData>;

/// <summary>A named battle setting, its value as text.</summary>
[ProtoContract]
public class BattleConfigData : ConfigRow
{
    [ProtoMember(2)] public string Key { get; set; } = "";
    [ProtoMember(3)] public string Value { get; set; } = "";
}

/// <summary>The rows of <see cref="BattleConfigData"/>.</summary>
[ProtoContract]
public class BattleConfigDatatable : ConfigTable<BattleConfigData>;

/// <summary>A carnival day with its tabs and its gift bag.</summary>
[ProtoContract]
public class CarnivalTarget : ConfigRow
{
    [ProtoMember(2)] public int day { get; set; }
    [ProtoMember(3)] public intArray2? type { get; set; } // kind of target on each tab
    [ProtoMember(4)] public int gift { get; set; } // loot of the gift bag
    [ProtoMember(5)] public intArray2? typename { get; set; } // number of the text on each tab
    [ProtoMember(6)] public int name { get; set; } // number of a text
    [ProtoMember(7)] public int costbefore { get; set; }
    [ProtoMember(8)] public int costnow { get; set; } // in diamonds
    [ProtoMember(9)] public int limit { get; set; } // how often it can be bought
}

/// <summary>The rows of <see cref="CarnivalTarget"/>.</summary>
[ProtoContract]
public class CarnivalTargettable : ConfigTable<CarnivalTarget>;

/// <summary>One target of the carnival, with its condition and reward.</summary>
[ProtoContract]
public class CarnivalTargetDetail : ConfigRow
{
    [ProtoMember(2)] public int type { get; set; } // the tab it belongs to
    [ProtoMember(3)] public intArray2? value { get; set; } // the goal, then what else the condition names
    [ProtoMember(4)] public int valueOrder { get; set; }
    [ProtoMember(5)] public int conditionLanguage { get; set; } // number of a text
    [ProtoMember(6)] public int conditionId { get; set; }
    [ProtoMember(7)] public int reward { get; set; } // loot
    [ProtoMember(8)] public int mark { get; set; }
}

/// <summary>The rows of <see cref="CarnivalTargetDetail"/>.</summary>
[ProtoContract]
public class CarnivalTargetDetailtable : ConfigTable<CarnivalTargetDetail>;

/// <summary>One way of getting an item, and the panel it leads to.</summary>
[ProtoContract]
public class ItemFromData : ConfigRow
{
    [ProtoMember(2)] public int languageid { get; set; } // number of a text
    [ProtoMember(3)] public int gotoPage { get; set; } // panel; 0: none
    [ProtoMember(4)] public int gotoTab { get; set; } // tab of that panel
    [ProtoMember(5)] public int unlock { get; set; } // function that must be open; 0: none
    [ProtoMember(6)] public string iconName { get; set; } = "";
}

/// <summary>The rows of <see cref="ItemFromData"/>.</summary>
[ProtoContract]
public class ItemFromDatatable : ConfigTable<ItemFromData>;

/// <summary>The rewards behind a loot id, as they are shown.</summary>
[ProtoContract]
public class LootData : ConfigRow
{
    [ProtoMember(2)] public List<intArray2> times { get; } = [];
    [ProtoMember(3)] public List<intArray2> show { get; } = []; // item and count of each reward
    [ProtoMember(4)] public int dropType { get; set; }
}

/// <summary>The rows of <see cref="LootData"/>.</summary>
[ProtoContract]
public class LootDatatable : ConfigTable<LootData>;

/// <summary>A reward for newcomers and the day it can be taken.</summary>
[ProtoContract]
public class Noob66Data : ConfigRow
{
    [ProtoMember(2)] public int awardId { get; set; } // loot
    [ProtoMember(3)] public int acquireDay { get; set; }
}

/// <summary>The rows of <see cref="Noob66Data"/>.</summary>
[ProtoContract]
public class Noob66Datatable : ConfigTable<Noob66Data>;

/// <summary>A townsperson: body, name, place and small talk.</summary>
[ProtoContract]
public class NpcData : ConfigRow
{
    [ProtoMember(2)] public int sn { get; set; }
    [ProtoMember(3)] public int modelid { get; set; } // row of the models
    [ProtoMember(4)] public int type { get; set; }
    [ProtoMember(5)] public int typeMap { get; set; }
    [ProtoMember(6)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(7)] public int mapid { get; set; }
    [ProtoMember(8)] public string info { get; set; } = ""; // key of a text
    [ProtoMember(9)] public string voice { get; set; } = "";
}

/// <summary>The rows of <see cref="NpcData"/>.</summary>
[ProtoContract]
public class NpcDatatable : ConfigTable<NpcData>;

/// <summary>A gift bag that is offered for a limited time.</summary>
[ProtoContract]
public class TimeLimitBagData : ConfigRow
{
    [ProtoMember(2)] public int rechargeId { get; set; }
    [ProtoMember(3)] public string name { get; set; } = ""; // key of a text
    [ProtoMember(4)] public List<intArray2> condition { get; } = [];
    [ProtoMember(5)] public int triggerFrequency { get; set; }
    [ProtoMember(6)] public int duration { get; set; }
    [ProtoMember(7)] public int interval { get; set; }
    [ProtoMember(8)] public string description { get; set; } = ""; // key of a text
    [ProtoMember(9)] public string backgroundImage { get; set; } = ""; // texture
    [ProtoMember(10)] public string offerDescription { get; set; } = ""; // key of a text
    [ProtoMember(11)] public intArray2? offerOffset { get; set; }
    [ProtoMember(12)] public string pictureDescription { get; set; } = ""; // key of a text
    [ProtoMember(13)] public string icon { get; set; } = "";
    [ProtoMember(14)] public int openLimit { get; set; }
}

/// <summary>The rows of <see cref="TimeLimitBagData"/>.</summary>
[ProtoContract]
public class TimeLimitBagDatatable : ConfigTable<TimeLimitBagData>;

/// <summary>What a rank in the world-boss list earns the player and the guild.</summary>
[ProtoContract]
public class WorldBossRewardData : ConfigRow
{
    [ProtoMember(2)] public int level { get; set; } // the boss
    [ProtoMember(3)] public int number { get; set; }
    [ProtoMember(4)] public string ranking { get; set; } = "";
    [ProtoMember(5)] public string rankingShow { get; set; } = ""; // the ranks as text
    [ProtoMember(6)] public int reward { get; set; } // loot for the player
    [ProtoMember(7)] public int societyReward { get; set; } // loot for the guild
}

/// <summary>The rows of <see cref="WorldBossRewardData"/>.</summary>
[ProtoContract]
public class WorldBossRewardDatatable : ConfigTable<WorldBossRewardData>;

/// <summary>The lucky rewards of a world boss.</summary>
[ProtoContract]
public class WorldBossRewardPreviewData : ConfigRow
{
    [ProtoMember(2)] public int reward { get; set; }
    [ProtoMember(3)] public int favoritPeople { get; set; } // loot
    [ProtoMember(4)] public int favoritSociety { get; set; } // loot
    [ProtoMember(5)] public int awardDefeat { get; set; } // loot
    [ProtoMember(6)] public int luckyStrike { get; set; } // loot
    [ProtoMember(7)] public int challengeTime { get; set; }
    [ProtoMember(8)] public float amplificationCoefficient { get; set; }
    [ProtoMember(9)] public float reduceCoefficient { get; set; }
    [ProtoMember(10)] public int timeContinuous { get; set; }
    [ProtoMember(11)] public List<longArray2> buff { get; } = [];
}

/// <summary>The rows of <see cref="WorldBossRewardPreviewData"/>.</summary>
[ProtoContract]
public class WorldBossRewardPreviewDatatable : ConfigTable<WorldBossRewardPreviewData>;

/// <summary>What a rank in the arena earns, and how strong its opponents are.</summary>
public abstract class ArenaRank : ConfigRow
{
    [ProtoMember(2)] public string rankDis { get; set; } = "";
    [ProtoMember(3)] public int peoples { get; set; }
    [ProtoMember(4)] public int diamond { get; set; }
    [ProtoMember(5)] public int goldCoin { get; set; }
    [ProtoMember(6)] public int arenaCoin { get; set; }
    [ProtoMember(7)] public intArray2? prop { get; set; }
    [ProtoMember(8)] public List<intArray2> award { get; } = [];
    [ProtoMember(9)] public int aiLevel { get; set; }
    [ProtoMember(10)] public int heroStar { get; set; }
    [ProtoMember(11)] public int heroGrade { get; set; }
    [ProtoMember(12)] public int propsLv { get; set; }
    [ProtoMember(13)] public float highestReward { get; set; }
    [ProtoMember(14)] public int highestDiamond { get; set; }
}

/// <summary>The ranks of the arena.</summary>
[ProtoContract]
public class ArenaRewardData : ArenaRank;

/// <summary>The rows of <see cref="ArenaRewardData"/>.</summary>
[ProtoContract]
public class ArenaRewardDatatable : ConfigTable<ArenaRewardData>;

/// <summary>An older table of the ranks.</summary>
[ProtoContract]
public class arenaReward : ArenaRank;

/// <summary>The rows of <see cref="arenaReward"/>.</summary>
[ProtoContract]
public class arenaRewardtable : ConfigTable<arenaReward>;

/// <summary>A hero on the loading screen: pictures, texts and where each of them stands.</summary>
[ProtoContract]
public class LoadingConfigurationData : ConfigRow
{
    [ProtoMember(2)] public string atlas { get; set; } = "";
    [ProtoMember(3)] public string artwork { get; set; } = "";
    [ProtoMember(4)] public string trait { get; set; } = "";
    [ProtoMember(5)] public floatArray2? traitSite { get; set; }
    [ProtoMember(6)] public string logo { get; set; } = "";
    [ProtoMember(7)] public floatArray2? logoSite { get; set; }
    [ProtoMember(8)] public floatArray2? segment { get; set; }
    [ProtoMember(9)] public string heroName { get; set; } = "";
    [ProtoMember(10)] public floatArray2? nameSite { get; set; }
    [ProtoMember(11)] public string heroNameSmall { get; set; } = "";
    [ProtoMember(12)] public floatArray2? nameSmallSite { get; set; }
    [ProtoMember(13)] public string describeHero { get; set; } = "";
    [ProtoMember(14)] public floatArray2? describeSite { get; set; }
    [ProtoMember(15)] public int profession { get; set; }
    [ProtoMember(16)] public floatArray2? professionSite { get; set; }
    [ProtoMember(17)] public string fontColor { get; set; } = "";
    [ProtoMember(18)] public int released { get; set; }
}

/// <summary>The rows of <see cref="LoadingConfigurationData"/>.</summary>
[ProtoContract]
public class LoadingConfigurationDatatable : ConfigTable<LoadingConfigurationData>;
