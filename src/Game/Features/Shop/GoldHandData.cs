namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly GoldHandData goldHand = new();
}

/// <summary>Today's exchanges of diamonds for gold.</summary>
public sealed class GoldHandData
{
    // An exchange brings so much, and more with the account's level.
    private const float BaseGold = 4050;
    private const float PerLevel = 10;

    /// <summary>The newest first.</summary>
    public List<GoldHandItemData> goldHandList = [];

    public int maxcount, alreadyUseCount;

    /// <summary>The tier of prices that was used last, and how often.</summary>
    public int id, time;

    public int Left => Math.Max(0, maxcount - alreadyUseCount);

    /// <summary>What the next exchange costs, and what it brings without luck.</summary>
    public (int Diamonds, int Gold) Next
    {
        get
        {
            var tiers = QvDataNodeTable<GoldHandNode>.GetSingleton();
            if (tiers.FindDataByType(id) is not { } last
                || (time >= last.time ? tiers.FindDataByType(id + 1) : last) is not { } tier)
                return (0, 0);
            var gold = (BaseGold + PerLevel * playerData.GetInstance().selfData.level)
                * (tier.basicRate + tier.commonDifference * (alreadyUseCount + 1));
            return (tier.diamondCost, (int)gold);
        }
    }
}

/// <summary>One exchange.</summary>
public sealed class GoldHandItemData
{
    public int jewelCount;
    public long goldCount;

    /// <summary>How many times as much as usual it was.</summary>
    public int critCount = 1;

    /// <summary>The player has seen how lucky it was.</summary>
    public bool IsRecord_c;
}
