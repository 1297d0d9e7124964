namespace Harbour.Game;

// Scrolls as the shop offers them.
public sealed partial class GoodsDataOperation
{
    /// <summary>How the shop offers a scroll; null when there is no such item.</summary>
    public ShopMallCommodityData? GetScrollShopMallCommodityData(MoneyType type)
    {
        if (!GameLibrary.Instance().ItemStateList.TryGetValue(GetMoneyId(type), out var row))
            return null;
        return new ShopMallCommodityData
        {
            propId = row.props_id,
            commodityName = row.name ?? "",
            describe = row.describe ?? "",
            atlasName = row.icon_atlas ?? "",
            iconName = row.icon_name ?? "",
            propGrade = FerrowUtil.MoreStringFormat("", row.grade),
            moneyType = (int)MoneyType.Diamond,
            presentPrice = row.cprice?.ElementAtOrDefault(1) ?? 0,
            countNumLimitSell = MaxScrollStorageCount - (int)GetMoneyCount(type),
        };
    }
}
