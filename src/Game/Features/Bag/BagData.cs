namespace Harbour.Game;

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

    /// <summary>The player's energy, and its vitality.</summary>
    public int strength;
    public int vitality;

    // Purchases of them today.
    public int todayBuyStrengthCount;
    public int todayBuyVitalityCount;

    /// <summary>Items by id, and as a list.</summary>
    public OrderedDictionary<long, ItemData> ItemDic = [];
    public List<ItemData> itemlist = [];
}
