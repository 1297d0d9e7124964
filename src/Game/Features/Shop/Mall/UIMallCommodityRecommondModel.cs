/*
 * Fills two scrolling lists from the shared offer store: new things running to the right, liked
 * things running down. Showing the page puts the cells at their starting places, takes both lists
 * anew, fills the cells and then resets the scrolling. While the player scrolls, the wrap lists
 * hand over a cell and its index, and it is filled from the lists taken last. A refresh leaves the
 * scrolling alone, because it reads from each cell's place which offer belongs there.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The mall's first page: large pictures that lead to a department each, what is new, and what many people like.
/// </summary>
public sealed class UIMallCommodityRecommondModel : MallPage
{
    public UIShopMallActivityPublicity activiPublicityPanel;
    public ScrollView newScroview, hotRecommondScroview;
    public WrapList newWrap, hotRecommondWrap;
    public UIShopMallHeroSkinItemUI[] newUIList = [];
    public UIShopMallHotRecommondUIItem[] hotRecommondUIList = [];

    private IReadOnlyList<ShopMallCommodityData> newThings = [], likedThings = [];

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallRecommondPanel;

    public override void RefreshCommodityUIStatus()
    {
        Take();
        foreach (var cell in newUIList)
            cell.SetUIData(newThings.ElementAtOrDefault(PlaceOf(cell, newWrap)));
        foreach (var row in hotRecommondUIList)
            row.SetGoodUIData(likedThings.ElementAtOrDefault(PlaceOf(row, hotRecommondWrap)));
    }

    protected override void Init()
    {
        newWrap.ShowItem = (cell, _, index) =>
            cell.GetComponent<UIShopMallHeroSkinItemUI>()!.SetUIData(newThings.ElementAtOrDefault(index));
        // This list runs downward and counts 0, -1, -2, so the sign is turned to reach the offer:
        // index -3 shows likedThings[3].
        hotRecommondWrap.ShowItem = (row, _, index) =>
            row.GetComponent<UIShopMallHotRecommondUIItem>()!.SetGoodUIData(likedThings.ElementAtOrDefault(-index));
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // The places must be set before the refresh below, which reads them back to choose the
        // offers.
        foreach (var (place, cell) in newUIList.Index())
            cell.Object.LocalPosition = new Vector3(place * newWrap.ItemSize, 0, 0);
        foreach (var (place, row) in hotRecommondUIList.Index())
            row.Object.LocalPosition = new Vector3(0, -place * hotRecommondWrap.ItemSize, 0);
        RefreshCommodityUIStatus();
        newScroview.ResetPosition();
        hotRecommondScroview.ResetPosition();
        activiPublicityPanel.SetActivityPublicityUIData();
    }

    /// <summary>Which of its list's things a row shows.</summary>
    private static int PlaceOf(Component row, WrapList wrap)
    {
        var place = row.Object.LocalPosition;
        // Cells of one list lie along positive X, rows of the other along negative Y, so X - Y is
        // the distance from the start for both. With an ItemSize of 120, a row at Y = -240 gives
        // 240 / 120 = 2. Rounding absorbs small drift.
        return (int)MathF.Round((place.X - place.Y) / wrap.ItemSize);
    }

    /// <summary>
    /// Five offers give the ranges 0 to 4 and -4 to 0. Each range keeps at least two places, so
    /// with one offer or none a place may find no offer and gets null.
    /// </summary>
    private void Take()
    {
        (newThings, likedThings) = (UIShopMallDataAssemble.Instance.newRecommodDataList,
            UIShopMallDataAssemble.Instance.hotRecommodDataList);
        (newWrap.LowestIndex, newWrap.HighestIndex) = (0, Math.Max(1, newThings.Count - 1));
        (hotRecommondWrap.LowestIndex, hotRecommondWrap.HighestIndex) = (Math.Min(-1, 1 - likedThings.Count), 0);
    }
}

/// <summary>Something that many people like.</summary>
public sealed class UIShopMallHotRecommondUIItem : Component
{
    private const int NameLayout = 110008;

    public Sprite goodIcon, goodFrame, goodMoneySprite;
    public Label goodName, goodPrice;

    private ShopMallCommodityData? hotItemData;

    public void SetGoodUIData(ShopMallCommodityData? offer)
    {
        (hotItemData, Object.Active) = (offer, offer != null);
        if (offer == null)
            return;
        (goodIcon.Atlas, goodIcon.SpriteName) =
            (ResourceManager.Instance.GetUIAtlas(offer.hotCommocityAtlas), offer.hotCommocityIcon);
        (goodFrame.SpriteName, goodMoneySprite.SpriteName) = (offer.Frame, offer.MoneyIcon);
        goodName.Text = offer.commodityName;
        FerrowUtil.SetLabelConfig(goodName, NameLayout);
        // Owned wins over sold out, and sold out over free. 0 means that the price itself is
        // shown, with its currency icon.
        var caption = offer.isHavedCommodity == 1 ? MallWays.Owned : offer.isRetainShow != 1 ? MallWays.SoldOut
            : offer.presentPrice == 0 ? MallWays.Claim : 0;
        goodMoneySprite.Object.Active = caption == 0;
        goodPrice.Text = caption == 0 ? FerrowUtil.Amount(offer.presentPrice) : TI18N.GetLang(caption);
    }

    protected override void OnCreated() => Notices.Of(Object).Click = _ => MallWays.Open(hotItemData);
}
