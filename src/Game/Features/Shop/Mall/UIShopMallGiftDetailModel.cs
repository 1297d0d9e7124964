/*
 * Shows the contents of a pack and lets the player choose how many to buy. Showing the window
 * lists the contents, sets price and button text and puts the count back to 1. The plus and minus
 * buttons and that reset go through SetCount, which keeps the count within its limits and redraws
 * count and total together. The purchase base reads the chosen number through Count.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is in a pack, and how many packs are bought.</summary>
public sealed class UIShopMallGiftDetailModel : MallPurchasePanel
{
    private const int Buy = 102441;

    public GUISingleButton addBtn, reduceBtn;
    public Sprite moneySprite;
    public Label giftDescribe, giftCount, giftTotalPrice;
    public ScrollView scroview;
    public UIShopMallGiftItemUI[] shopMallGiftUIList = [];

    private int curGiftCount = 1;

    protected override int Count => curGiftCount;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallGiftDetailPanel;

    protected override void Init()
    {
        base.Init();
        addBtn.onClick = () => SetCount(curGiftCount + 1);
        reduceBtn.onClick = () => SetCount(curGiftCount - 1);
    }

    protected override void ShowHandler()
    {
        if (CommodityData is not { } pack)
            return;
        // Column 0 holds the item id and column 1 the amount. A pack without contents gives no
        // rows, and the cells then get null.
        var items = new ItemData(pack.propId).Node.giftItems;
        ItemData[] contents = [.. Enumerable.Range(0, items?.GetLength(0) ?? 0)
            .Select(row => new ItemData(items![row, 0]) { Count = (int)items[row, 1] })];
        giftDescribe.Text = $"[eacabe]{pack.describe}[-]";
        moneySprite.SpriteName = pack.MoneyIcon;
        // A free pack hides currency and total, and its button says that it is claimed rather than
        // bought.
        moneySprite.Object.Active = giftTotalPrice.Object.Active = pack.presentPrice > 0;
        buyBtn.text = TI18N.GetLang(pack.presentPrice > 0 ? Buy : MallWays.Claim);
        SetCount(1);
        foreach (var (place, cell) in shopMallGiftUIList.Index())
            cell.SetUIData(contents.ElementAtOrDefault(place));
        scroview.ResetPosition();
    }

    private void SetCount(int count)
    {
        // With a limit of 5 and 3 already bought, MostAtOnce is 2, so asking for 3 gives 2.
        // Without a limit it stops at 99, and it doesn't go below 1.
        curGiftCount = Math.Clamp(count, 1, CommodityData?.MostAtOnce ?? 1);
        giftCount.Text = FerrowUtil.Amount(curGiftCount);
        // Widened to long before multiplying, so that a high price times the count can't overflow
        // an int.
        giftTotalPrice.Text = FerrowUtil.Amount((long)(CommodityData?.presentPrice ?? 0) * curGiftCount);
    }
}

/// <summary>A thing in a pack.</summary>
public sealed class UIShopMallGiftItemUI : Component
{
    private const int NameLayout = 110083;

    public Sprite giftIcon, giftFrame;
    public Label giftName;

    private ItemData? giftData;

    public void SetUIData(ItemData? item)
    {
        (giftData, Object.Active) = (item, item != null);
        // A cell without a thing has just been hidden, so there is nothing to draw.
        if (item == null)
            return;
        ItemLook.DrawIcon(giftIcon, item);
        giftFrame.SpriteName = item.GradIconName;
        giftName.Text = $"{ItemLook.ColouredName(item.Node)} x{item.Count}";
        FerrowUtil.SetLabelConfig(giftName, NameLayout);
    }

    protected override void OnCreated() => Notices.Of(Object).Click = _ => ItemLook.Tip(giftData);
}
