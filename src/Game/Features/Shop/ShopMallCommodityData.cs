namespace Harbour.Game;

/// <summary>What all offers of the shop have in common.</summary>
public abstract partial class BaseShopMallData
{
    /// <summary>The item that is sold.</summary>
    public long propId;

    /// <summary>As <see cref="MoneyType"/>.</summary>
    public int moneyType;

    public string commodityName = "";
    public string iconName = "";
    public string describe = "";
}

/// <summary>An offer of the shop.</summary>
public sealed partial class ShopMallCommodityData : BaseShopMallData
{
    public string atlasName = "";
    public string propGrade = "";

    /// <summary>How many may still be bought.</summary>
    public int countNumLimitSell;

    public int presentPrice { get; set; }
}
