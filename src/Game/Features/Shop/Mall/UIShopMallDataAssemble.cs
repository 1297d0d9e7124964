/*
 * Joins the mall's table rows with what the server reports into one set of offer objects, which
 * the pages and purchase windows share. The first read builds the offers from the tables; server
 * answers then change those same objects in place, so whoever holds one sees the new price or
 * ownership. The department and recommended lists are filtered and sorted anew at each call.
 * Finding the shelf of a thing reads the table rows alone and needs no answer from the server.
 * Closing the mall drops both the offers and the record of answered departments.
 */
using Harbour.Engine;
using Oremond;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// What the mall offers. The tables say what it could sell, the server what it sells now, at which price, and what the player has
/// bought. Each offer is there once, on whichever pages it stands. Once the mall closes, all is forgotten.
/// </summary>
[PerAccount]
public sealed class UIShopMallDataAssemble : Singleton<UIShopMallDataAssemble>
{
    private const int NewThing = 1, LikedThing = 2;
    /// <summary>
    /// Attribute names are consecutive texts: indices 0 to 33 lead to 101052 to 101085, and an
    /// index outside gives an empty name.
    /// </summary>
    private const int FirstAttributeText = 101052, Attributes = 34;

    /// <summary>
    /// Departments that the server has answered for. It is cleared together with the offers,
    /// because freshly built offers lack what the server had said.
    /// </summary>
    private readonly HashSet<int> known = [];
    /// <summary>
    /// Null until first needed and again after OnDestroy; the next read builds new objects, and
    /// those handed out earlier are no longer updated.
    /// </summary>
    private Dictionary<long, ShopMallCommodityData>? offers;

    /// <summary>Those with a large picture on the first page.</summary>
    public IReadOnlyList<ShopMallCommodityData> activityPublicityDataList =>
        [.. Offers.Values.Where(static offer =>
            offer.recommodType is NewThing or LikedThing && offer.actiPublicityIconName is not ("null" or ""))];

    public IReadOnlyList<ShopMallCommodityData> newRecommodDataList => Recommended(NewThing);

    public IReadOnlyList<ShopMallCommodityData> hotRecommodDataList => Recommended(LikedThing);

    /// <summary>All that the mall could sell.</summary>
    public static IEnumerable<long> Sold => Rows.Select(static row => row.prop_id).Distinct();

    /// <summary>
    /// Empty while the table has no node list, so callers needn't check for null.
    /// </summary>
    private static IEnumerable<UIShoppingMallNode> Rows =>
        QvDataNodeTable<UIShoppingMallNode>.GetSingleton().DataNodeList?.Values.AsEnumerable() ?? [];

    /// <summary>
    /// The commodityId must be unique in the table, since ToDictionary throws on a repeat. Offers
    /// begin with isRetainShow at -1, which keeps them out of the department and recommended lists
    /// until the server names them.
    /// </summary>
    private Dictionary<long, ShopMallCommodityData> Offers => offers ??=
        Rows.ToDictionary(static row => row.commodityId, Make);

    /// <summary>What a department offers today.</summary>
    public IReadOnlyList<ShopMallCommodityData> FilterLabelTableData(MallTabBtnType label) =>
        [.. Offers.Values.Where(offer => offer.commodityType == (int)label && offer.isRetainShow != -1)
            .OrderBy(static offer => offer.sortProprity)];

    /// <summary>The offer of a ticket, or none.</summary>
    public ShopMallCommodityData? GetSingleDataByTypeAndId(MallTabBtnType type, long id)
    {
        // Only the quick-buy type is looked up here, and its rows are those the table files under
        // the recommended label. ShelfOf leaves out the same rows.
        var row = type != MallTabBtnType.ShopType_QuickBuy ? null
            : Rows.FirstOrDefault(offer => offer.labelType == (int)MallTabBtnType.ShopType_Recommond && offer.prop_id == id);
        // The object comes from GoodsDataOperation, not from the offers kept here, so Update
        // doesn't reach it. Its id, currency and prices are overwritten from the row, and today's
        // price is therefore the table price.
        if (row == null || GoodsDataOperation.Instance.GetScrollShopMallCommodityData(GoodsDataOperation.Instance.GetMoneyType(id)) is not { } sold)
            return null;
        (sold.commodityId, sold.moneyType, sold.price, sold.presentPrice) =
            (row.commodityId, row.moneyType, row.price, row.price);
        return sold;
    }

    /// <summary>
    /// The department and the tab where a thing is sold, by itself or in a pack; for what isn't, the first page.
    /// </summary>
    public static (MallTabBtnType Department, UIMallCommonTabType Tab) ShelfOf(long item)
    {
        var rows = Rows.Where(static row => row.labelType != (int)MallTabBtnType.ShopType_Recommond).ToArray();
        // A row that sells the thing itself wins over a pack that contains it; packs are searched
        // only if no such row exists. In the preferential department the sub label counts from 1,
        // so sub label 2 becomes tab value 1.
        return (Array.Find(rows, row => row.prop_id == item) ?? Array.Find(rows, row => IsInPack(row.prop_id, item)))
            is not { } sold
            ? (MallTabBtnType.ShopType_Recommond, UIMallCommonTabType.CommonTabType1)
            : ((MallTabBtnType)sold.labelType,
                sold.labelType == (int)MallTabBtnType.ShopType_Preferential ? (UIMallCommonTabType)(sold.subLabelType - 1)
                : UIMallCommonTabType.CommonTabType1);
    }

    /// <summary>The name of an attribute by its index.</summary>
    public static string GetProperityByIndex(int index) =>
        index is >= 0 and < Attributes ? TI18N.GetLang(FirstAttributeText + index) : "";

    /// <summary>Whether the server has said what a department offers.</summary>
    public bool GetMallRequestMsgDic(int label) => known.Contains(label);

    /// <summary>Takes over what the server says of a department's offers.</summary>
    public void UpdateShopMallCommodityDataByLabel(int label, IEnumerable<JsonMap> goods)
    {
        // Noted even if the list of goods is empty: the department has been answered for all the
        // same.
        known.Add(label);
        foreach (var told in goods)
            Update(told);
    }

    /// <summary>Takes over what the server says of one offer. What it doesn't name stays.</summary>
    public ShopMallCommodityData? Update(JsonMap told)
    {
        // A message without an id looks up 0. An id that the table doesn't have changes nothing
        // and gives null.
        if (Offers.GetValueOrDefault(AscertainUtil.TryGetLong(told, "id", 0)) is not { } offer)
            return null;
        // These first three fall to 0 when the message lacks them: not owned, none bought, shown
        // but not for sale. The fields after them keep their former value instead.
        offer.isHavedCommodity = AscertainUtil.TryGetInt(told, "have", 0);
        offer.buyNum = AscertainUtil.TryGetInt(told, "bought_amount", 0);
        offer.isRetainShow = AscertainUtil.TryGetInt(told, "isRetain", 0);
        offer.timeLimitSell = AscertainUtil.TryGetLong(told, "targetTimes", offer.timeLimitSell);
        offer.openTime = AscertainUtil.TryGetInt(told, "open_time", offer.openTime);
        offer.countNumLimitSell = AscertainUtil.TryGetInt(told, "limit_amount", offer.countNumLimitSell);
        offer.presentPrice = AscertainUtil.TryGetInt(told, "currentPrice", offer.presentPrice);
        return offer;
    }

    /// <summary>The mall has closed.</summary>
    public void OnDestroy()
    {
        offers = null;
        known.Clear();
    }

    private IReadOnlyList<ShopMallCommodityData> Recommended(int kind) =>
        [.. Offers.Values.Where(offer => offer.recommodType == kind && offer.isRetainShow != -1)
            .OrderBy(static offer => offer.recommodSort)];

    /// <summary>
    /// Each row of giftItems is one thing in the pack, with its item id in column 0. An item
    /// without contents is no pack.
    /// </summary>
    private static bool IsInPack(long pack, long item) => new ItemData(pack).Node.giftItems is { } contents
        && Enumerable.Range(0, contents.GetLength(0)).Any(row => contents[row, 0] == item);

    /// <summary>
    /// Builds an offer in layers: the mall row first, then the item it sells, then the mount, pet
    /// or outfit behind that item. Each layer overwrites the looks of the one before.
    /// </summary>
    private static ShopMallCommodityData Make(UIShoppingMallNode row)
    {
        var offer = new ShopMallCommodityData
        {
            commodityId = row.commodityId, propId = row.prop_id, price = row.price, sale = row.sale,
            commodityType = row.labelType, sortProprity = row.sortPriority, moneyType = row.moneyType,
            subLabel = row.subLabelType, actiPublicityIconName = row.iconName, countNumLimitSell = row.limit_amount,
            recommodType = row.recommendType, recommodSort = row.recommendsortPriority,
        };
        // Without a known item the offer still exists, with its price and department but with
        // empty names and pictures.
        if (!GameLibrary.Instance().ItemStateList.TryGetValue(row.prop_id, out var item))
            return offer;
        offer.propType = item.types;
        (offer.commodityName, offer.describe) = (item.name ?? "", item.describe ?? "");
        (offer.atlasName, offer.iconName, offer.propGrade) = (item.icon_atlas ?? "", item.icon_name ?? "", $"{item.grade}");
        (offer.hotCommocityAtlas, offer.hotCommocityIcon, offer.hotCommocityGrade) =
            (offer.atlasName, offer.iconName, offer.propGrade);
        // The bag look was copied just above, before the cases replace atlas and icon with the
        // large artwork, so small rows can still draw the item. If the special row is missing, no
        // case applies and the item's own look stays.
        switch ((ItemType)item.types)
        {
            case ItemType.Mount when Tables.Row<UIMountNode>(item.target_id) is { } mount:
                (offer.atlasName, offer.iconName, offer.describe) = (mount.icon_atlas, mount.original_name, mount.describe);
                (offer.skinType, offer.modelId, offer.propority) =
                    (mount.mount_types, FerrowUtil.StringToInt(mount.model_id), mount.propertyList);
                break;
            case ItemType.Pet when Tables.Row<PetNode>(item.target_id) is { } pet:
                (offer.atlasName, offer.iconName) = (pet.icon_atlas, pet.original_painting);
                (offer.skinType, offer.modelId) = (pet.grade, pet.model_id);
                break;
            case ItemType.Skin when DatasManager.Instance.GetData<SkinData>(item.skinId) is { } skin:
                (offer.atlasName, offer.iconName, offer.propGrade) = (skin.iconAtlas, skin.originalPainting, skin.grade);
                (offer.skinId, offer.modelId, offer.skinType, offer.propority) =
                    (skin.ID, skin.heroId, skin.type, [skin.property]);
                // Replaces the table's sub label with the first number of the hero's describe
                // list, or 0 if the hero or the list is missing.
                offer.subLabel = DatasManager.Instance.GetData<HeroPbData>(skin.heroId)?.describe?.value.FirstOrDefault() ?? 0;
                break;
        }

        return offer;
    }
}
