namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly BagData baginfo = new();
}

/// <summary>What the player owns.</summary>
public sealed partial class BagData
{
    public long gold;
    public long diamond;
    public long coupons;
    public long areanCoin;
    public long pveCoin;
    public long pvpCoin;
    public long rewardCoin;
    public long societyCoin;
    public long rnmk;
    public int throneCoin;

    // Scrolls count as items; these stay as they are.
    public long coinScroll = 100;
    public long diamondScroll = 100;

    /// <summary>The player's energy, and its vitality.</summary>
    public int strength;
    public int vitality;

    // Purchases of them today.
    public int todayBuyStrengthCount;
    public int todayBuyVitalityCount;

    /// <summary>Cells of the bag that are open.</summary>
    public int openGridNumb;

    /// <summary>The stacks, newest first, and the last of each item by its id.</summary>
    public List<ItemData> itemlist = [];
    public OrderedDictionary<long, ItemData> ItemDic = [];

    /// <summary>Counts before the last use of an item, as long as nobody has told what it brought.</summary>
    public Dictionary<long, int>? BeforeUse;

    /// <summary>The icon of what is being opened.</summary>
    public string? Opening;
}
