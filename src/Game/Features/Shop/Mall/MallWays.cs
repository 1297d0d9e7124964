using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What leads from an offer to its purchase.</summary>
internal static class MallWays
{
    /// <summary>What stands in place of buying: nothing is paid, there is none left, the player has it.</summary>
    public const int Claim = 101665, SoldOut = 101091, Owned = 101103;

    private const int NoCoupons = 101120;

    /// <summary>
    /// Opens the window in which an offer is bought. Nothing is bought that is sold out, or that the player has.
    /// </summary>
    public static void Open(ShopMallCommodityData? offer)
    {
        if (offer == null || offer.isHavedCommodity == 1 || offer.isRetainShow != 1)
            return;
        var (panel, more) = (ItemType)offer.propType switch
        {
            ItemType.JewelBox => (UIPanelID.UIShopMallGiftDetailPanel, null),
            ItemType.Mount or ItemType.Pet => (UIPanelID.UIShopMallPetMountBuyPanel, null),
            ItemType.Skin => (UIPanelID.UIShopMallHeroSkinBuyPanel, null),
            _ => (UIPanelID.UIShopMallPropDetailPanel, (object?)ShopMallPropType.BuyShopItem),
        };
        Control.ShowGUI(panel, [offer, more]);
    }

    public static bool CanPay(ShopMallCommodityData offer, long total) =>
        total <= GoodsDataOperation.Instance.GetMoneyCount(offer.Money);

    /// <summary>Buys something that stands on the mall's present page, or says that the money is missing.</summary>
    public static void Buy(ShopMallCommodityData? offer, int count, int clickNum)
    {
        if (offer == null)
            return;
        if (CanPay(offer, (long)offer.presentPrice * count))
            UIShoppingMallModel.instance.Alive()?.SendMsgToBuyCommodity(offer.commodityId, count, clickNum);
        else
            TellPoor(offer);
    }

    public static void TellPoor(ShopMallCommodityData offer) => FerrowUtil.ShowNeedDiamond(
        HintBox.Instance, offer.Money == MoneyType.Coupons ? TI18N.GetLang(NoCoupons) : "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
}
