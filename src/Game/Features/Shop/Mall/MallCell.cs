/*
 * Draws one mall offer in a reusable cell and keeps its price, tag and button in step with the
 * offer's state. SetUIData is the entry: it fills the common parts, then calls ShowMore for what a
 * subclass adds. Cells are handed new offers as rows move, so the click handlers read
 * CommodityCacheData at the moment of the touch. Offers that pass with time also get a repeating
 * call to UpdateLimitTime, which ends the offer when its minutes run out. The two subclasses
 * differ in name layout, extra parts and what a touch beside the button opens.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// An offer on a shelf: what it is, what it costs, how long and how often it is sold, and the button that buys it.
/// </summary>
public abstract class MallCell : Component
{
    private const int Minute = 60, MinutesOfHour = 60, MinutesOfDay = 24 * 60;
    private const int FullPrice = 1;

    // Texts.
    private const int Buy = 101092, PercentOff = 101094, Days = 101095, Hours = 101096, Minutes = 101097;
    private const int HeroNeeded = 101105;

    public Sprite icon, frame, moneySprite, presentMoneySprite;
    public Label nameLabel, price, originalPrice, presentPrice, discount;

    /// <summary>The tag at the corner; the price alone; old and new price.</summary>
    public SceneObject discountObject, presentObject, salePriceObject;
    public GUISingleButton buyBtn;

    public ShopMallCommodityData? CommodityCacheData { get; private set; }

    /// <summary>Layout of the name, by language.</summary>
    protected abstract int NameLayout { get; }

    /// <summary>Shows an offer, or nothing.</summary>
    public void SetUIData(ShopMallCommodityData? offer)
    {
        // Must come before anything else: the cell may still be counting down for its previous
        // offer, and an empty cell must not go on counting.
        CancelCalls(UpdateLimitTime);
        (CommodityCacheData, Object.Active) = (offer, offer != null);
        if (offer == null)
            return;
        (icon.Atlas, icon.SpriteName, frame.SpriteName) =
            (ResourceManager.Instance.GetUIAtlas(offer.atlasName), offer.iconName, offer.Frame);
        nameLabel.Text = offer.commodityName.Replace(".", "", StringComparison.Ordinal);
        FerrowUtil.SetLabelConfig(nameLabel, NameLayout);
        moneySprite.SpriteName = presentMoneySprite.SpriteName = offer.MoneyIcon;
        originalPrice.Text = $"[7c868e]{FerrowUtil.Amount(offer.price)}[-]";
        price.Text = presentPrice.Text = FerrowUtil.Amount(offer.presentPrice);
        // At most one of the two price blocks is seen. A sale of 0.8 shows old and new price; a
        // sale of 1 with a price of 30 shows the price alone; a sale of 1 with a price of 0 shows
        // neither, and the button's caption tells that it is free.
        salePriceObject.Active = offer.sale != FullPrice;
        presentObject.Active = offer is { sale: FullPrice, presentPrice: > 0 };
        ShowTag(offer);
        ShowButton(offer);
        // Only a passing offer that is still on show needs the countdown; for others the tag can't
        // change with time.
        if (offer is { IsPassing: true, isRetainShow: 1 })
            CallEvery(UpdateLimitTime, Minute, Minute);
        ShowMore(offer);
    }

    /// <summary>What only some shelves show.</summary>
    protected virtual void ShowMore(ShopMallCommodityData offer)
    {
    }

    /// <summary>The player touches the offer, not its button.</summary>
    protected abstract void OnViewTheDetails(ShopMallCommodityData offer);

    protected override void OnCreated()
    {
        buyBtn.onClick = () => MallWays.Open(CommodityCacheData);
        Notices.Of(Object).Click = _ =>
        {
            if (CommodityCacheData is { } offer)
                OnViewTheDetails(offer);
        };
    }

    private static string TimeLeft(long minutes)
    {
        // Whole units, rounded down: 1500 minutes give 1 day, 119 give 1 hour, 59 stay 59 minutes.
        // A time already past is shown as 0 minutes.
        var (count, unit) = minutes >= MinutesOfDay ? (minutes / MinutesOfDay, Days) : minutes >= MinutesOfHour
            ? (minutes / MinutesOfHour, Hours) : (Math.Max(0, minutes), Minutes);
        return Tag(count, unit);
    }

    private static string Tag(long number, int unit) => $"[503607]{number}[-]{TI18N.GetLang(unit)}";

    private void ShowTag(ShopMallCommodityData offer)
    {
        // Both kinds share one tag: a passing offer shows its time left there, even when it is
        // also reduced, and others show their discount.
        discountObject.Active = offer.IsPassing ? offer.isRetainShow == 1 : offer.sale != FullPrice;
        discount.Text = offer.IsPassing ? TimeLeft(offer.MinutesLeft) : Tag(offer.sale, PercentOff);
    }

    private void ShowButton(ShopMallCommodityData offer)
    {
        // Being on show isn't enough for a passing offer; it must have minutes left too.
        var isSold = offer.isRetainShow == 1 && (!offer.IsPassing || offer.MinutesLeft > 0);
        // The order matters: owning the thing outranks a missing hero, and both outrank being sold
        // out. A limit of 0 alone doesn't mean sold out, since an offer still on show with that
        // limit reads Buy or Claim.
        var caption = offer.isHavedCommodity switch
        {
            1 => MallWays.Owned,
            -1 => HeroNeeded,
            _ when !isSold && offer is { IsPassing: false, countNumLimitSell: 0 } => MallWays.SoldOut,
            _ => offer.presentPrice == 0 ? MallWays.Claim : Buy,
        };
        // The count appears only with a limit and when nothing is owned or missing: 2 bought of 5
        // adds " (2/5)".
        buyBtn.text = TI18N.GetLang(caption)
            + (offer is { countNumLimitSell: > 0, isHavedCommodity: 0 } ? $" ({offer.buyNum}/{offer.countNumLimitSell})" : "");
        // A missing hero or too little money gives CanClickDisabled instead of Disabled, which is
        // kept for offers that are over or already owned.
        buyBtn.state = !isSold || offer.isHavedCommodity == 1 ? ButtonState.Disabled
            : offer.isHavedCommodity == -1 || !MallWays.CanPay(offer, offer.presentPrice) ? ButtonState.CanClickDisabled
            : ButtonState.Normal;
    }

    /// <summary>A minute of a passing offer is over.</summary>
    private void UpdateLimitTime()
    {
        if (CommodityCacheData is not { } offer)
            return;
        ShowTag(offer);
        if (offer.MinutesLeft > 0)
            return;
        CancelCalls(UpdateLimitTime);
        // This changes the offer itself, not just the cell, so ShowButton treats it as no longer
        // sold wherever it is drawn next. It has to be set before the mall is told to refresh, and
        // the countdown is cancelled first so that this happens once.
        offer.isRetainShow = -1;
        UIShoppingMallModel.instance.Alive()?.RefreshShopMallCommodity();
    }
}

/// <summary>A drawing, or something that costs less today. A touch tells what it is.</summary>
public sealed class UIShopMallDrawingItemUI : MallCell
{
    protected override int NameLayout => 110015;

    protected override void OnViewTheDetails(ShopMallCommodityData offer) =>
        Control.ShowGUI(UIPanelID.UIShopBuyEquipTipModel, [new ItemData(offer.propId), false]);
}

/// <summary>An outfit, a pack or a mount. A touch shows who wears it, what is in it, or how it looks in the stables.</summary>
public sealed class UIShopMallHeroSkinItemUI : MallCell
{
    private const int Mounts = 39;
    private const int Give = 1, AskFor = 2;
    private const int Owned = 101111, Ask = 101112;

    public Sprite heroSkinTypeSprite;
    public GUISingleButton? heroGiftGiveBtn, heroGiftAskForBtn;

    protected override int NameLayout => 110016;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Both gift buttons are optional, so a cell without them works the same.
        if (heroGiftGiveBtn != null)
            heroGiftGiveBtn.onClick = () => ShowFriends(Give);
        if (heroGiftAskForBtn != null)
            heroGiftAskForBtn.onClick = () => ShowFriends(AskFor);
    }

    protected override void ShowMore(ShopMallCommodityData offer)
    {
        heroSkinTypeSprite.Object.Active = offer.propType == (int)ItemType.Skin;
        heroSkinTypeSprite.SpriteName = offer.propGrade;
        FerrowUtil.SetLocalizationAtlas(heroSkinTypeSprite, LanguageAtlasType.EnglishAtlas, "");
        // What follows concerns only the button for asking, so parts meant for every cell belong
        // above this return.
        if (heroGiftAskForBtn == null)
            return;
        var isOwned = offer.isHavedCommodity == 1;
        heroGiftAskForBtn.text = TI18N.GetLang(isOwned ? Owned : Ask);
        heroGiftAskForBtn.state = isOwned ? ButtonState.Disabled : ButtonState.Normal;
    }

    protected override void OnViewTheDetails(ShopMallCommodityData offer)
    {
        switch ((ItemType)offer.propType)
        {
            case ItemType.Skin:
                Control.ShowGUI(UIPanelID.UIHeroDetail, EnumOpenUIType.Fullscreen, false,
                    [0, HeroType.All, new HeroData(offer.modelId) { skinId = offer.skinId }]);
                break;
            case ItemType.Mount or ItemType.Pet:
                ShowStables(offer);
                break;
            default:
                // Other types, such as packs, take the same way as the buy button.
                MallWays.Open(offer);
                break;
        }
    }

    private static void ShowStables(ShopMallCommodityData offer)
    {
        if (!CityWays.Enter(Mounts))
            return;
        // One of the two ids is set and the other cleared, so a mount with target 7 gives (7, 0)
        // and a pet gives (0, 7). Both are set before the panel is opened.
        var id = (int)new ItemData(offer.propId).Node.target_id;
        (Global.mountId, Global.petId) = offer.propType == (int)ItemType.Mount ? (id, 0) : (0, id);
        Control.ShowGUI(UIPanelID.UIPetAndMountPanel, EnumOpenUIType.Fullscreen, false, null);
        Control.PlayBgmWithUI(UIPanelID.UIMountAndPet);
    }

    private void ShowFriends(int kind)
    {
        if (CommodityCacheData is { } offer)
            Control.ShowGUI(UIPanelID.UIShopMallHeroSkinGivePanel, [kind, offer]);
    }
}
