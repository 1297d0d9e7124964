/*
 * Offers two ways to sell. UISalePanel sells part of one stack: ShowItem fills in price and
 * currency, ShowTotal multiplies the price by the chosen count, and Confirm sends the id and
 * count. UIShopSell gathers the stacks of type GoldProp, shows them with their total price and
 * leaves the selling to SaleGoldProp. UISellItem draws one stack. Prices in both panels come from
 * sprice in the item's row.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Sells some of a stack.</summary>
public sealed class UISalePanel : ItemCountPanel
{
    public GUISingleLabel unitPrice;
    public GUISingleLabel totalPrice;
    public GUISingleButton maxCountBtn;
    public GUISingleSprite moneySprite;
    public GUISingleSprite moneySprite1;
    public GUISingleLabel moneyTip;

    public override UIPanelID GetUIKey() => UIPanelID.UISalePanel;

    /// <summary>Shows what the buyer pays with.</summary>
    public void SetMoneySpriteType(string spriteName, string caption)
    {
        moneySprite.spriteName = moneySprite1.spriteName = spriteName;
        moneyTip.text = caption;
    }

    protected override void Init()
    {
        base.Init();
        maxCountBtn.onClick = OnMaxCountBtnClick;
    }

    protected override void ShowItem(ItemData item)
    {
        goodsName.text = ItemLook.ColouredName(ItemLook.Whole(item.Node));
        unitPrice.text = FerrowUtil.Amount(item.Node.sprice);
        // Runes are paid for in another currency than everything else, so sprite and caption are
        // changed together.
        if (item.Node.types == (int)ItemType.Rune)
            SetMoneySpriteType("fw_ziyuan", TI18N.GetLang(100765));
        else
            SetMoneySpriteType("jinbi", TI18N.GetLang(100764));
        // The choice starts at one, after price and currency are in place.
        Choose(1);
    }

    /// <summary>
    /// The cast comes before the product, so it is computed in 64 bits: 50,000 pieces at 50,000
    /// make 2,500,000,000, more than an int holds.
    /// </summary>
    protected override void ShowTotal(ItemNodeState row) => totalPrice.text = FerrowUtil.Amount((long)currentCount * row.sprice);

    protected override void Confirm(ItemData item)
    {
        // The list is static and shared. Without clearing it, entries from an earlier sale would
        // be sent again with this one.
        GameLibrary.saleItemList.Clear();
        GameLibrary.saleItemList.Add(new object[] { item.Id, currentCount });
        // Flag, item and count go into shared state before the send, so they are in place by the
        // time a reply arrives.
        Global.isSaleSingleGood = true;
        (GoodsDataOperation.Instance.equipItem, GoodsDataOperation.Instance.currentCount) = (item, currentCount);
        ClientSendDataMgr.GetSingle().GetItemSend().SendSellItem(GameLibrary.saleItemList);
    }
}

/// <summary>Sells everything that is only good for gold.</summary>
public sealed class UIShopSell : GUIBase
{
    private const int Question = 101038;

    public GUISingleButton closeBtn;
    public GUISingleButton sellBtn;
    public GUISingleLabel priceTxt;
    public GUISingleLabel desTxt;
    public GUISingleMultList multList;

    private List<ItemData> bagGoldItem = [];
    private SceneObject view;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopSell;

    /// <summary>Looks for what is only good for gold.</summary>
    public object[] CheckGoldItem()
    {
        // Fetched anew at each drawing; the field keeps the result for the total and for
        // OnSellClick.
        bagGoldItem = playerData.GetInstance().GetItemListByItmeType(ItemType.GoldProp);
        return [.. bagGoldItem];
    }

    protected override void Init()
    {
        closeBtn.onClick = OnCloseClick;
        sellBtn.onClick = OnSellClick;
        view = Object.Find("Scroll View")!;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        var stacks = CheckGoldItem();
        // Each product is taken as a long: three pieces at 100 and two at 50 give 400.
        priceTxt.text = FerrowUtil.Amount(bagGoldItem.Sum(static stack => (long)stack.Count * stack.Node.sprice));
        desTxt.text = TI18N.GetLang(Question);
        desTxt.SetLabelConfig(Question);
        multList.InSize(stacks.Length, 2);
        multList.Info(stacks);
        multList.ScrollView = view;
    }

    private void OnSellClick()
    {
        // The list only tells whether there is anything to sell; SaleGoldProp isn't given it. The
        // panel closes in either case.
        if (bagGoldItem.Count > 0)
            GoodsDataOperation.Instance.SaleGoldProp();
        OnCloseClick();
    }

    private void OnCloseClick() => Control.HideGUI(GetUIKey());
}

/// <summary>A stack that is only good for gold.</summary>
public sealed class UISellItem : GUISingleItemList
{
    private const int Before = 100978;
    private const int After = 100979;

    public GUISingleLabel nameTxt;
    public GUISingleLabel label;
    public GUISingleLabel countTxt;

    private Sprite icon;

    public override void Info(object? obj)
    {
        // An entry without a stack gets a blank name and keeps whatever else it showed.
        if (obj is not ItemData stack)
        {
            nameTxt.text = " ";
            return;
        }

        nameTxt.text = stack.Name;
        label.text = FerrowUtil.Amount(stack.Count);
        ItemLook.DrawIcon(icon, stack);
        // The count stands between two translated phrases, and the label's layout is taken from
        // the first.
        countTxt.text = FerrowUtil.MoreStringFormat(TI18N.GetLang(Before), stack.Count, TI18N.GetLang(After));
        countTxt.SetLabelConfig(Before);
        if (A_Sprite != null)
            A_Sprite.SpriteName = ItemData.GetFrameByGradeType(stack.GradeTYPE);
    }

    /// <summary>
    /// Info draws into this sprite, so InitItem has to run before the first stack is given.
    /// </summary>
    protected override void InitItem() => icon = Object.Find<Sprite>("Icon");
}
