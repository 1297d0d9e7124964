namespace Harbour.Game;

/// <summary>The pages of the mall. Tickets have none: they are offered wherever one is missing.</summary>
public enum MallTabBtnType
{
    None = -1,
    ShopType_Recommond, ShopType_Skin, ShopType_Gift, ShopType_Drawing, ShopType_Preferential, ShopType_PetMounts,
    ShopType_QuickBuy = 99,
}

/// <summary>What all offers of the shop have in common.</summary>
public abstract partial class BaseShopMallData
{
    public long commodityId;

    /// <summary>The item that is sold.</summary>
    public long propId;

    /// <summary>1 Red Diamonds, 2 diamonds.</summary>
    public int moneyType;
    public int price;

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
