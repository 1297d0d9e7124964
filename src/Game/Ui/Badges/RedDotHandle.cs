/*
 * Takes the server's answers about badges and writes them to the leaves of the tree that
 * GameRedDot holds. FetchRedDotInfoReturn works out the start of the day and gives each function
 * in the packet to Take, which picks the rule for it. Meals and the altar hang on the clock, so
 * they leave a tick in the tree's Ticks, which the manager runs each second; the other rules set
 * their leaves at once. GameRedDot must be started before a message is taken, or there is no tree
 * to write to.
 */
using Oremond;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Turns what the server says about each function into badges.</summary>
public sealed partial class RedDotHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int DaySeconds = 86400;

    private const int CarnivalDays = 7;

    private const string MonthCard = "7";
    private const string ForeverCard = "8";

    /// <summary>Days signed in for each of the month's boxes.</summary>
    private static readonly int[] SignDays = [3, 5, 8, 14, 21, 28, 31];

    /// <summary>Badges that hang on the time.</summary>
    public enum TickType : byte { EnergyTick = 1, AltarTick = 2 }

    /// <summary>What the server calls the functions.</summary>
    public static class RedDotMessageType
    {
        /// <summary>
        /// These are the keys of the packet's "info" map. Take matches them as text, so they must
        /// equal what the server sends to the letter.
        /// </summary>
        public const string ACHIEVEMENT = "50000";
        public const string EVERY_DAY_SIGN = "70100";
        public const string MEAL_REWARD = "70200";
        public const string NEW_PLAYER_LOGIN_REWARD = "70300";
        public const string LEVEL_UP_REWARD = "70400";
        public const string BALCK_MARKET = "80000";
        public const string ALTAR = "90000";
        public const string DOUBLE_DIAMOND = "100100";
        public const string MONTH_CARD = "100200";
        public const string GROW_UP_FUND = "100300";
        public const string EVERY_DAY_CHARGE = "100400";
        public const string LEVEL_BUY = "100500";
        public const string TOTAL_CHARGE = "100600";
        public const string TOTAL_CONSUME = "100700";
        public const string RESET_WELFARE = "100800";
        public const string VIP_REWARD = "120000";
        public const string ITEM_BAG = "130000";
        public const string CARNIVAL = "150000";
        public const string FORMATION = "160000";
        public const string PET_BORN = "170010";
        public const string PET_UNLOCK_FORMATION = "170020";
        public const string PET_FREE_BUY = "170030";
        public const string MOUNT = "180000";
        public const string ARENA = "190100";
        public const string MOBA = "190200";
        public const string RUNE_BUY = "200010";
        public const string RUNE_GET = "200020";
        public const string ACTIVITY_TREASURE = "210010";
        public const string ACTIVITY_ENDLESS = "210021";
        public const string ACTIVITY_EXPENDTION = "210023";
        public const string GUILD_DONATION = "220010";
        public const string MALL_FREE_GOODS = "230010";
        public const string FRIEND_INVITE = "240010";
        public const string FRIEND_THEW = "240020";
        public const string MAIL = "250000";
    }

    /// <summary>
    /// Read anew at each use, so it follows the current holder.
    /// </summary>
    private static RedDotManager Tree => GameRedDot.RedDotMgr!;

    public override void RegistAllHandle()
    {
        base.RegistAllHandle();
        RegistHandle(MessageID.red_point_info_ret, FetchRedDotInfoReturn);
        RegistHandle(MessageID.red_point_clear_ret, ClearRedDotInfoReturn);
    }

    public bool FetchRedDotInfoReturn(CReadPacket packet)
    {
        var code = packet.GetInt("ret");
        // An error shows its tip and leaves the badges as they were.
        if (code != 0)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return true;
        }

        if (packet.data?.GetValueOrDefault("info") is not JsonMap info)
            return false;
        var now = packet.GetLong("time");

        // The server lives where the player does: meals are served by the clock on their wall.
        var today = now - (long)TimeManager.Instance.ConvertIntDateTime(now).TimeOfDay.TotalSeconds;
        // Only functions in the packet are taken; badges of the others keep their values.
        foreach (var (function, value) in info)
            Take(function, value, now, today);
        return true;
    }

    /// <summary>What was seen was put out already.</summary>
    public bool ClearRedDotInfoReturn(CReadPacket packet) => false;

    private static void Take(string function, object? value, long now, long today)
    {
        var map = value as JsonMap;
        // A guard that fails drops the payload, and its badges keep their values. A function
        // without a case is passed over.
        switch (function)
        {
            case RedDotMessageType.ACHIEVEMENT when map is not null:
                // The list names only what is reached, so the whole table is gone through: an id
                // that has left the list is put out.
                var reached = Numbers(map.GetValueOrDefault("data"));
                foreach (var id in QvDataNodeTable<AchieveAllNode>.GetSingleton().DataNodeList?.Keys ?? Enumerable.Empty<long>())
                    Set(RedDotEnum.Red_Achieve_Leaf_Format, id, reached.Contains(id));
                Set(RedDotEnum.Red_Achieve_Reward_Leaf, Numbers(map.GetValueOrDefault("level_reward")).Length > 0);
                break;
            case RedDotMessageType.EVERY_DAY_SIGN when map is not null:
                TakeSign(map, now);
                break;
            case RedDotMessageType.MEAL_REWARD:
                TakeMeals(AscertainUtil.TryGetInt(map, "conf_id", 0), now, today);
                break;
            case RedDotMessageType.NEW_PLAYER_LOGIN_REWARD:
                // Here the value itself is the list. If it isn't one, Numbers gives an empty array
                // and all seven gifts go out.
                var gifts = Numbers(value);
                for (var i = 1; i <= 7; i++)
                    Set(RedDotEnum.Red_Welfare_Gift_Leaf_Format, i, gifts.Contains(i));
                break;
            case RedDotMessageType.LEVEL_UP_REWARD:
                // Stores a count: a list of 3 gives a badge of 3, and a value that isn't an array
                // gives 0.
                Tree.SetLeafValue(RedDotEnum.Red_Welfare_Level_Leaf_RedNum, (value as Array)?.Length ?? 0);
                break;
            case RedDotMessageType.BALCK_MARKET when map is not null:
                Set(RedDotEnum.Red_BlackMarket_Root_Leaf, AscertainUtil.TryGetLong(map, "time", 0) <= today);
                break;
            case RedDotMessageType.ALTAR when map is not null:
                TakeAltar(map, now);
                break;
            case RedDotMessageType.DOUBLE_DIAMOND:
                TakeFlags(map, RedDotEnum.Red_SuperWelfare_DoubleCharge_Leaf_Foramt);
                break;
            case RedDotMessageType.MONTH_CARD:
                // A card that is missing from the map, or a missing map, puts the badge out.
                Set(RedDotEnum.Red_SuperWelfare_MonthCard_Leaf, map?.ContainsKey(MonthCard) == true && IsWaiting(map[MonthCard]));
                Set(RedDotEnum.Red_SuperWelfare_ForeverCard_Leaf,
                    map?.ContainsKey(ForeverCard) == true && IsWaiting(map[ForeverCard]));
                break;
            case RedDotMessageType.GROW_UP_FUND:
                TakeFlags(map?.GetValueOrDefault("data") as JsonMap, RedDotEnum.Red_SuperWelfare_Foundation_Leaf_Format);
                break;
            case RedDotMessageType.EVERY_DAY_CHARGE when map is not null:
                TakeDayCharge(map, today);
                break;
            case RedDotMessageType.LEVEL_BUY:
                TakeFlags(map, RedDotEnum.Red_SuperWelfare_LvBuy_Leaf_Format);
                break;
            case RedDotMessageType.TOTAL_CHARGE:
                TakeFlags(map, RedDotEnum.Red_SuperWelfare_TotalCharge_Leaf_Format);
                break;
            case RedDotMessageType.TOTAL_CONSUME:
                TakeFlags(map, RedDotEnum.Red_SuperWelfare_TotalConsume_Leaf_Format);
                break;
            case RedDotMessageType.VIP_REWARD:
                TakeFlags(map, RedDotEnum.Red_Vip_Reward_Leaf_Format);
                break;
            case RedDotMessageType.ITEM_BAG:
                // The message holds changes and not the whole bag: ids in neither list stay as
                // they are. An id in both ends up out, as "del" comes second.
                foreach (var id in map?.GetValueOrDefault("add") as string[] ?? [])
                    Set(RedDotEnum.Red_Item_Leaf_Format, id, true);
                foreach (var id in map?.GetValueOrDefault("del") as string[] ?? [])
                    Set(RedDotEnum.Red_Item_Leaf_Format, id, false);
                break;
            case RedDotMessageType.CARNIVAL when map is not null:
                TakeCarnival(map, today);
                break;
            case RedDotMessageType.FORMATION when value is Array:
                // Goes through all heroes, so one that has left the list is put out.
                var heroes = Numbers(value);
                foreach (var hero in DatasManager.Instance.GetDatas<HeroPbData>() ?? [])
                    Set(RedDotEnum.Red_Equip_FormationHeros_Format, hero.ID, heroes.Contains(hero.ID));
                break;
            case RedDotMessageType.MAIL:
                Tree.SetLeafValue(RedDotEnum.Red_Mail_Root_Leaf,
                    AscertainUtil.TryGetInt(map, "normal", 0) + AscertainUtil.TryGetInt(map, "attach", 0));
                break;
        }
    }

    private static void TakeSign(JsonMap map, long now)
    {
        // Lit from 86400 seconds after signin_date; at 86399 it is still out.
        Set(RedDotEnum.Red_Welfare_Sign_Leaf, now - AscertainUtil.TryGetLong(map, "signin_date", 0) >= DaySeconds);
        var (days, taken) = (AscertainUtil.TryGetInt(map, "signin_count", 0), AscertainUtil.TryGetInt(map, "accum_reward", 0));
        // Bit i of taken says that box i was emptied. With taken 5 (binary 101) and 8 days, boxes
        // 0 and 2 are taken, box 1 lights because 8 >= 5, and box 3 stays out because 8 < 14.
        for (var i = 0; i < SignDays.Length; i++)
            Set(RedDotEnum.Red_Welfare_Sign_Leaf_Format, i, (taken >> i & 1) == 0 && days >= SignDays[i]);
    }

    /// <summary>Meals are there for some hours; the badge comes and goes with them.</summary>
    private static void TakeMeals(int eaten, long now, long today)
    {
        const int Hour = 3600;
        // Sorted by id, because the last id marks the end of the meals and the place in the array
        // is compared with eaten below.
        var meals = Tables.Rows<MealAttrNode>()
            .Where(static m => m.releassed == 1).OrderBy(static m => m.id).ToArray();
        // Nothing is left to eat. The tick has to go along with the badge, or one from an earlier
        // message could light it again.
        if (meals.Length == 0 || eaten >= meals[^1].id)
        {
            Set(RedDotEnum.Red_Welfare_Energy_Leaf_CanGet, false);
            Tree.Ticks.Remove((byte)TickType.EnergyTick);
            return;
        }

        Install(TickType.EnergyTick, now, clock =>
        {
            // Times are hours from the start of the day, both ends included: 12 to 14 gives today
            // + 43200 to today + 50400. Between meals the index is -1.
            var served = Array.FindIndex(meals, m => clock >= today + m.startTime * Hour && clock <= today + m.endTime * Hour);
            // Compares a place in the array with an id, which relies on ids running 1, 2, 3
            // without gaps. With 1 eaten, the second meal has index 1 and 1 < 2 lights it; with 2
            // eaten, 2 < 2 keeps it out.
            Set(RedDotEnum.Red_Welfare_Energy_Leaf_CanGet, served >= 0 && eaten < served + 1);
        });
    }

    /// <summary>Free calls come back after some time.</summary>
    private static void TakeAltar(JsonMap map, long now)
    {
        var (gold, diamond) = (AscertainUtil.TryGetLong(map, "gold_time", 0), AscertainUtil.TryGetLong(map, "diamond_time", 0));
        var isGoldLeft = AscertainUtil.TryGetInt(map, "gold_val", 0) < AscertainUtil.TryGetInt(map, "gold_max_val", 0);
        Install(TickType.AltarTick, now, clock =>
        {
            // Gold needs its time to have come and calls to be left; diamond needs only the time.
            // With gold_time 1000, gold is out at 999 and can light at 1000.
            Set(RedDotEnum.Red_Altar_Gold_Leaf, clock >= gold && isGoldLeft);
            Set(RedDotEnum.Red_Altar_Diamond_Leaf, clock >= diamond);
        });
    }

    private static void TakeDayCharge(JsonMap map, long today)
    {
        const int ToBeTaken = 0;
        const int NotReached = -1;
        if (map.GetValueOrDefault("state") is not Array state)
            return;
        var days = state.OfType<JsonMap>().ToArray();
        var isTakenToday = AscertainUtil.TryGetLong(map, "recharge_time", 0) - today < DaySeconds;
        // The first entry that passes the test decides. The default is given because a plain
        // FirstOrDefault would yield 0, which is ToBeTaken, and light the badge when no entry
        // passes.
        var next = days.Select(static d => AscertainUtil.TryGetInt(d, "rewarded", 0))
            .FirstOrDefault(rewarded => rewarded is ToBeTaken or NotReached || rewarded == 1 && isTakenToday, NotReached);
        Set(RedDotEnum.Red_SuperWelfare_DayCharge_Leaf_Format, 0, next == ToBeTaken);
        foreach (var day in days)
            Set(RedDotEnum.Red_SuperWelfare_DayCharge_Leaf_Format, AscertainUtil.TryGetInt(day, "index", 0),
                IsWaiting(day.GetValueOrDefault("extraState")));
    }

    private static void TakeCarnival(JsonMap map, long today)
    {
        var since = AscertainUtil.TryGetLong(map, "create_time", 0) - today;
        if (since <= -DaySeconds || since >= CarnivalDays * DaySeconds)
            return;
        var dayNumber = since / DaySeconds + 1;
        var reached = Numbers(map.GetValueOrDefault("data"));
        var days = DatasManager.Instance.GetDatas<CarnivalTarget>() ?? [];
        foreach (var target in DatasManager.Instance.GetDatas<CarnivalTargetDetail>() ?? [])
        {
            // Takes the day of the first CarnivalTarget whose types include this one. Without such
            // a day the value is null, the comparison below is false, and the target stays out.
            var day = days.Find(d => d.type?.value.Contains(target.type) == true)?.day;
            Set(RedDotEnum.Red_Carnival_Leaf_Format, target.ID, day <= dayNumber && reached.Contains(target.ID));
        }

        Set(RedDotEnum.Red_Carnival_TargetReward_Leaf, AscertainUtil.TryGetInt(map, "target_reward", 0) >= 1);
    }

    /// <summary>Things by their id: 0 is there to be taken, anything else isn't.</summary>
    private static void TakeFlags(JsonMap? flags, string format)
    {
        // Ids that aren't in the map keep their values, and without a map nothing is set.
        foreach (var (id, flag) in flags ?? [])
            Set(format, id, IsWaiting(flag));
    }

    private static bool IsWaiting(object? flag) => Json.TextOf(flag) == "0";

    /// <summary>The server leaves out empty lists.</summary>
    private static long[] Numbers(object? list) => list is int[] or long[] ? Json.Numbers<long>(list)! : [];

    /// <summary>
    /// Fills the format as the building of the tree did, so both arrive at the same key.
    /// </summary>
    private static void Set(string format, object id, bool isLit) => Set(GameRedDot.KeyOf(format, id), isLit);

    private static void Set(string key, bool isLit) => Tree.SetLeafValue(key, isLit ? 1 : 0);

    /// <summary>Runs once a second with the server's time.</summary>
    private static void Install(TickType type, long now, Action<long> tick)
    {
        var tree = Tree;
        // Turns the tree's count of seconds into server time. With now 1000 and Seconds 40 the
        // offset is 960, so at Seconds 45 the tick gets 1005.
        var offset = now - tree.Seconds;
        // Storing by type replaces the earlier tick, so a repeated message doesn't leave two. A
        // tick must not add or remove ticks itself, as the manager is walking through them while
        // it runs.
        tree.Ticks[(byte)type] = () => tick(tree.Seconds + offset);
    }
}
