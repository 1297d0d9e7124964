using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The three bells: calling, rare calling, and tokens of featured heroes. The numbers are the server's.</summary>
public enum LotteryType { GoldLottery = 1, DiamondLottery, LotterySoul, None }

/// <summary>How a call is paid.</summary>
public enum CostType { Free, Cost, None }

/// <summary>What is known about the player's calls.</summary>
[PerAccount]
public sealed class LotteryInfoModel : Singleton<LotteryInfoModel>
{
    public const int FreeGoldDraws = 5;

    /// <summary>A call is on its way, or what it brought is being revealed: no other one begins.</summary>
    public static bool isShow;

    /// <summary>How many things are being revealed.</summary>
    public static int lotteryCount;

    /// <summary>Free calls of today, and rare ones.</summary>
    public int goldDrawCount, diamondDrawCounnt;

    /// <summary>When the next free calls may be made; seconds since 1970 by the server's clock.</summary>
    public long goldTime, diamondTime;

    /// <summary>Featured tokens.</summary>
    public List<ItemData> hotList = [];

    /// <summary>The card of the featured hero.</summary>
    public ItemData? hero_card;

    /// <summary>What the last call brought, in the order in which it is revealed.</summary>
    public List<LotteryItemData> itemList = [];

    /// <summary>How often others were featured today: tokens, and heroes.</summary>
    public int sRefreshSoulCardTimes, ssRefreshSoulCardTimes;
}

/// <summary>One thing that a call brought.</summary>
public sealed class LotteryItemData : ItemData
{
    /// <summary>1: the player has this hero already, and got <see cref="conv_at"/> of <see cref="conv_id"/> instead.</summary>
    public int state;
    public int conv_id, conv_at;

    public bool IsConverted => state == 1;
}
