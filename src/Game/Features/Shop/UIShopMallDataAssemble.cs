using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the mall offers. So far only tickets.</summary>
[PerAccount]
public sealed partial class UIShopMallDataAssemble : Singleton<UIShopMallDataAssemble>
{
    /// <summary>Rows of the mall that stand on none of its pages.</summary>
    private const int QuickBuyLabel = 0;

    /// <summary>The offer of an item, or none.</summary>
    public ShopMallCommodityData? GetSingleDataByTypeAndId(MallTabBtnType type, long id)
    {
        var row = type != MallTabBtnType.ShopType_QuickBuy ? null : QvDataNodeTable<UIShoppingMallNode>.GetSingleton().DataNodeList?.Values
            .FirstOrDefault(offer => offer.labelType == QuickBuyLabel && offer.prop_id == id);
        if (row == null || GoodsDataOperation.Instance.GetScrollShopMallCommodityData(GoodsDataOperation.Instance.GetMoneyType(id)) is not { } sold)
            return null;
        (sold.commodityId, sold.moneyType, sold.price, sold.presentPrice) = (row.commodityId, row.moneyType, row.price, row.price);
        return sold;
    }
}
