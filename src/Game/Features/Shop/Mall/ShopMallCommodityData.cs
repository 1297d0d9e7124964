namespace Harbour.Game;

/// <summary>The departments of the mall. Tickets have none: they are offered wherever one is missing.</summary>
public enum MallTabBtnType
{
    None = -1,
    ShopType_Recommond, ShopType_Skin, ShopType_Gift, ShopType_Drawing, ShopType_Preferential, ShopType_PetMounts,
    ShopType_QuickBuy = 99,
}

/// <summary>What all offers of the shop have in common.</summary>
public abstract class BaseShopMallData
{
    public long commodityId;

    /// <summary>The item that is sold.</summary>
    public long propId;
    public int price;

    /// <summary>1 Red Diamonds, 2 diamonds.</summary>
    public int moneyType;

    /// <summary>Its department, as <see cref="MallTabBtnType"/>.</summary>
    public int commodityType;

    /// <summary>Percent taken off; 1 is none.</summary>
    public int sale = 1;

    /// <summary>As <see cref="ItemType"/>.</summary>
    public int propType;
    public int sortProprity;

    /// <summary>1 the player has it, 0 they don't; -1 they lack the hero whose outfit it is.</summary>
    public int isHavedCommodity;

    public string commodityName = "";
    public string iconName = "";
    public string describe = "";
}

/// <summary>An offer of the shop.</summary>
public sealed class ShopMallCommodityData : BaseShopMallData
{
    private const int ForCoupons = 1;
    private const int SecondsPerMinute = 60;
    private const int Most = 99;

    public string atlasName = "";

    /// <summary>A number; for outfits the sprite of their badge.</summary>
    public string propGrade = "";

    /// <summary>Its picture among the large ones of the first page; "null" is none.</summary>
    public string actiPublicityIconName = "null";

    /// <summary>What it adds: of a mount by attribute index, of an outfit the one share.</summary>
    public float[] propority = [];

    /// <summary>Of a mount or pet; of an outfit its hero.</summary>
    public long modelId;
    public long skinId;

    /// <summary>When a passing offer ends; seconds since 1970 by the server's clock.</summary>
    public long timeLimitSell;

    /// <summary>How many were bought, and may be; 0 sets no limit.</summary>
    public int buyNum;
    public int countNumLimitSell;

    /// <summary>Its kind within the department; for outfits what the hero does.</summary>
    public int subLabel;

    /// <summary>1 stands among the new things of the first page, 2 among those that many like.</summary>
    public int recommodType;
    public int recommodSort;

    /// <summary>What an outfit adds to, as an attribute index; the kind of a mount, the grade of a pet.</summary>
    public int skinType;

    /// <summary>Above 0 the offer passes.</summary>
    public int openTime;

    /// <summary>1 it can be bought, 0 it is only shown, -1 not even that.</summary>
    public int isRetainShow = -1;

    /// <summary>As the item looks in the bag.</summary>
    public string hotCommocityIcon = "";
    public string hotCommocityAtlas = "";
    public string hotCommocityGrade = "";

    /// <summary>What it costs today.</summary>
    public int presentPrice { get; set; }

    public bool IsPassing => openTime > 0;

    /// <summary>Whole minutes until a passing offer ends.</summary>
    public long MinutesLeft => (timeLimitSell - Auxiliary.GetNowTime()) / SecondsPerMinute;

    /// <summary>How many can be bought in one go.</summary>
    public int MostAtOnce => countNumLimitSell > 0 ? Math.Clamp(countNumLimitSell - buyNum, 1, Most) : Most;

    public MoneyType Money => moneyType == ForCoupons ? MoneyType.Coupons : MoneyType.Diamond;

    public string MoneyIcon => GoodsDataOperation.Instance.GetMoneyIconNameByType(Money);

    public string Frame => ItemData.GetFrameByGradeType(FerrowUtil.StringToInt(hotCommocityGrade));
}
