/*
 * Shows the gift bags on offer one at a time, with arrows, a price and the time left. Bags arrive
 * as a parameter on opening, or through Offer while the panel is open; both ways end in Turn,
 * which keeps the index in range, sets the arrows and has TimeLimitContentView draw the bag. When
 * a bag's time is up or one was bought, the panel asks through TimeLimitBagHandle, whose reply
 * brings the new bags or hides the panel.
 */
using PB_Datas;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Bags that are on sale for a few days, one at a time. Arrows lead to the others.</summary>
public sealed class UITimeLimitBagPanel : TimeBase
{
    public GUISingleButton leftArrowBtn, rightArrowBtn;

    private TimeLimitData[] bags = [];
    private int index;
    private TimeLimitContentView view;

    public override UIPanelID GetUIKey() => UIPanelID.UITimeLimitBagPanel;

    /// <summary>Opens with these bags. When it is open already, one of them was bought or is over.</summary>
    public static void Offer(TimeLimitData[] bags)
    {
        if (Open is { } panel)
            panel.Take(bags);
        else
            CityWays.OpenBeside(UIPanelID.UITimeLimitBagPanel, (object)bags);
    }

    /// <summary>A bag was bought: it is gone.</summary>
    public static void RefreshOpen()
    {
        if (Open != null)
            TimeLimitBagHandle.RequestTimeLimitBag();
    }

    private static UITimeLimitBagPanel? Open =>
        Control.GetUI<UITimeLimitBagPanel>(UIPanelID.UITimeLimitBagPanel) is { Object.ActiveInTree: true } panel ? panel : null;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // A missing parameter, or one of another type, gives an empty array, which makes
        // ShowHandler ask the server.
        bags = uiParams?.ElementAtOrDefault(0) as TimeLimitData[] ?? [];
        index = 0;
    }

    protected override void Init()
    {
        view = Object.Find<TimeLimitContentView>("ContentA");
        view.closeButton.onClick = () => Control.HideGUI(GetUIKey());
        Notices.Of(Object.Find("BlackMask")!).Click = _ => Control.HideGUI(GetUIKey());
        leftArrowBtn.onClick = () => Turn(-1);
        rightArrowBtn.onClick = () => Turn(1);
    }

    /// <summary>Whoever opens it without a word lets it ask what is on offer.</summary>
    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Draws the first bag or, without any, hides the view until the reply to the request below
        // arrives through Offer.
        Turn(0);
        if (bags.Length == 0)
            TimeLimitBagHandle.RequestTimeLimitBag();
    }

    protected override void OnOneSecondFunc()
    {
        if (bags.Length > 0 && !view.RefreshTime())
            TimeLimitBagHandle.RequestTimeLimitBag();
    }

    private void Take(TimeLimitData[] bags)
    {
        this.bags = bags;
        // The index is kept, and Turn(0) only brings it back into range: if the player looks at
        // index 2 of three bags and two remain, it becomes 1.
        Turn(0);
    }

    private void Turn(int by)
    {
        // Clamp throws if its upper bound is below the lower one. Without bags Length - 1 is -1,
        // so Max raises it to 0.
        index = Math.Clamp(index + by, 0, Math.Max(0, bags.Length - 1));
        view.Object.Active = bags.Length > 0;
        (leftArrowBtn.Object.Active, rightArrowBtn.Object.Active) = (index > 0, index < bags.Length - 1);
        if (bags.Length > 0)
            view.Show(bags[index]);
    }
}

/// <summary>What is in a bag, what it costs, and how long it is there.</summary>
public sealed class TimeLimitContentView : Component
{
    public Picture bgTexture;
    public Label discountLabel, bagNameLabel, timeLabel, descriptionLabel, desLabel;
    public GUISingleButton closeButton, buyButton;
    public SceneObject rewardGo;
    public Grid gridTransContainer;

    /// <summary>
    /// Kept from the last Show, so that RefreshTime can count on without the bag. It is on the same
    /// scale as Auxiliary.GetNowTime.
    /// </summary>
    private int end;

    public void Show(TimeLimitData bag)
    {
        end = bag.expireTime;
        RefreshTime();
        // The bag's id is the key in two tables: one gives the words and the picture, the other
        // the price and the contents. If either row is missing, only the time is set.
        if (DatasManager.Instance.GetData<TimeLimitBagData>(bag.giftBagID) is not { } row
            || Tables.Row<ReChargeNode>(bag.giftBagID) is not { } product)
            return;
        (bagNameLabel.Text, discountLabel.Text) = (TI18N.GetLang(row.name), TI18N.GetLang(row.offerDescription));
        (descriptionLabel.Text, desLabel.Text) = (TI18N.GetLang(row.description), TI18N.GetLang(row.pictureDescription));
        bgTexture.Texture = ResourceManager.Instance.GetTexture2D(row.backgroundImage);
        var things = RewardClaim.Things(product.prop);
        foreach (var (cell, thing) in TopUpPage.Rows<ChapterBoxItem>(gridTransContainer, rewardGo, things.Count).Zip(things))
        {
            cell.Show(thing, thing.Count);
            cell.count.Object.Active = true;
        }

        buyButton.text = product.displayPrice;
        // One view serves all the bags, so the button is bound to the new product at each Show.
        buyButton.onClick = () => Global.Pay(product.id, product.price, product.diamond, product.des);
    }

    /// <summary>False once the offer is over.</summary>
    public bool RefreshTime()
    {
        var left = end - Auxiliary.GetNowTime();
        timeLabel.Text = FerrowUtil.TimeLeft(Math.Max(0, left));
        // The text stops at zero, but the answer uses the true difference: exactly 0 left already
        // counts as over.
        return left > 0;
    }
}
