/*
 * Shows one offer with a count the player can step up or down, and sends off the purchase. SetUI
 * reads offer, kind and starting count by position from the parameters; ShowHandler fills the
 * labels and ends in ChangeBuyPropCount. Later changes of the count go through that method too, so
 * that count, total and button state agree. BuyProp takes mall goods through MallWays and tickets
 * to the lottery sender, then closes the panel. Offer is the static way in when tickets are
 * missing.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where a thing is bought from: a page of the mall, or wherever a ticket is missing.</summary>
public enum ShopMallPropType { BuyShopItem, BuyScroll }

/// <summary>One thing of the mall, and how many of it are bought.</summary>
public sealed class UIShopMallPropDetailModel : GUIBase
{
    private const int Ten = 10;

    public SceneObject shopItemRootGo, scrollRootGo;
    public Label propDescribe, propUnitPrice, ownItemCount, propName, propCount, propTotalPrice;
    public GUISingleButton addTenBtn, reduceTenBtn, closeBtn, buyBtn, addBtn, reduceBtn;
    public SceneObject maskBtn, itemGo;
    public Sprite moneySprite, propIcon, propFrame;

    private ShopMallCommodityData? commodityData;
    private ShopMallPropType kind;
    private int startPropCount = 1;
    private int curPropCount = 1;
    /// <summary>
    /// Presses of the buy button since SetUI last ran; the number goes out with the purchase.
    /// </summary>
    private int clickNum;

    /// <summary>
    /// Tickets are charged at price and mall goods at presentPrice; without an offer it is 0.
    /// </summary>
    private int UnitPrice =>
        commodityData == null ? 0 : kind == ShopMallPropType.BuyScroll ? commodityData.price : commodityData.presentPrice;

    /// <summary>
    /// Widened before multiplying, as the product can pass the range of int: 50,000 times 100,000
    /// is 5,000,000,000.
    /// </summary>
    private long Total => (long)UnitPrice * curPropCount;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallPropDetailPanel;

    /// <summary>Offers tickets to somebody who lacks some.</summary>
    public static void Offer(MoneyType tickets, long missing = 1)
    {
        // Looks among the quick-buy offers by the currency's id. If none is found, no panel opens.
        var offer = UIShopMallDataAssemble.Instance.GetSingleDataByTypeAndId(
            MallTabBtnType.ShopType_QuickBuy, GoodsDataOperation.Instance.GetMoneyId(tickets));
        if (offer != null)
            Control.ShowGUI(UIPanelID.UIShopMallPropDetailPanel, [offer, ShopMallPropType.BuyScroll, missing]);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        commodityData = uiParams?.ElementAtOrDefault(0) as ShopMallCommodityData;
        kind = uiParams?.ElementAtOrDefault(1) is ShopMallPropType type ? type : ShopMallPropType.BuyShopItem;
        // Offer passes a long, so the count is converted instead of matched as int. A missing or
        // null count becomes 1; one beyond the range of int throws.
        startPropCount = uiParams?.ElementAtOrDefault(2) is { } count ? Convert.ToInt32(count, CultureInfo.InvariantCulture) : 1;
        clickNum = 0;
    }

    protected override void OnLoadData() => Show();

    protected override void Init()
    {
        closeBtn.onClick = Close;
        Notices.Of(maskBtn).Click = _ => Close();
        Notices.Of(itemGo).Click = _ => ItemLook.Tip(commodityData == null ? null : new ItemData(commodityData.propId));
        buyBtn.onClick = BuyProp;
        addBtn.onClick = () => ChangeBuyPropCount(curPropCount + 1);
        reduceBtn.onClick = () => ChangeBuyPropCount(curPropCount - 1);
        // Goes to the next multiple of ten: 1 gives 10, 10 gives 20 and 17 gives 20.
        addTenBtn.onClick = () => ChangeBuyPropCount((curPropCount + Ten) / Ten * Ten);
        // Goes to the multiple of ten below: 20 gives 10 and 17 gives 10, while 10 gives 0, which
        // ChangeBuyPropCount raises to 1.
        reduceTenBtn.onClick = () => ChangeBuyPropCount((curPropCount - 1) / Ten * Ten);
    }

    protected override void ShowHandler()
    {
        scrollRootGo.Active = kind == ShopMallPropType.BuyScroll;
        shopItemRootGo.Active = !scrollRootGo.Active;
        if (commodityData is not { } offer)
            return;
        moneySprite.SpriteName = offer.MoneyIcon;
        (propIcon.Atlas, propIcon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(offer.atlasName), offer.iconName);
        // A mall good that costs nothing is labelled as a claim; a ticket keeps the ordinary label
        // at any price.
        buyBtn.text = kind == ShopMallPropType.BuyScroll || UnitPrice != 0
            ? FerrowUtil.GetLanguageConfigValue("UIShopMallPropDetailPanelLCLabel") : TI18N.GetLang(MallWays.Claim);
        var grade = FerrowUtil.StringToInt(offer.propGrade);
        propFrame.SpriteName = ItemData.GetFrameByGradeType(grade);
        propName.Text = GoodsDataOperation.Instance.JointNameColour(offer.commodityName, (GradeType)grade, 0);
        propUnitPrice.Text = FerrowUtil.Amount(UnitPrice);
        propDescribe.Text = GoodsDataOperation.Instance.ConvertGoodsDes(new ItemData(offer.propId)) is { Length: > 0 } text ? text
            : offer.describe;
        ownItemCount.Text = FerrowUtil.Amount(playerData.GetInstance().GetItemCountById(offer.propId));
        ChangeBuyPropCount(startPropCount);
    }

    private void ChangeBuyPropCount(int count)
    {
        // Math.Clamp throws when its upper bound is below its lower one, so MostAtOnce has to be
        // at least 1. Without an offer the count stays 1.
        curPropCount = Math.Clamp(count, 1, commodityData?.MostAtOnce ?? 1);
        propCount.Text = FerrowUtil.Amount(curPropCount);
        var isShort = commodityData is { } offer && !MallWays.CanPay(offer, Total);
        propTotalPrice.Text = (isShort ? "[ff6868]" : "") + FerrowUtil.Amount(Total);
        buyBtn.state = isShort ? ButtonState.CanClickDisabled : ButtonState.Normal;
    }

    private void BuyProp()
    {
        clickNum++;
        if (kind == ShopMallPropType.BuyShopItem)
            MallWays.Buy(commodityData, curPropCount, clickNum);
        else if (commodityData is { } offer && !MallWays.CanPay(offer, Total))
            MallWays.TellPoor(offer);
        else if (commodityData is { } ticket)
            ClientSendDataMgr.GetSingle().GetLotterySend().SendMsgToBuyCommodity(ticket.commodityId, curPropCount, clickNum);
        // Reached on each route, also when the player was only told that the money is short.
        Close();
    }

    private void Close() => Control.HideGUI(GetUIKey());
}
