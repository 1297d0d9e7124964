/*
 * Shows one shop counter at a time, six goods to a page, and lets the player switch counters, turn
 * pages, buy and refresh. Ask empties the shared ShopModel and requests the counter's goods; once
 * the answer has been stored there, ReceiveData redraws from it. Draw hands each UIShopItemShow
 * its good, or null, and passes the model's due time to UIShopTime. That component ticks on its
 * own and requests new goods once the time has come. Clicks on a row come back through OnGood,
 * which remembers the good until the purchase is answered.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The Corner Shop: six counters, each with its keeper, its goods and the money it takes.</summary>
public sealed class UIShopPanel : TimeBase
{
    private const int PageCount = 6;
    private const long Gold = 114000100;

    // The keeper speaks, falls silent, and speaks again; in seconds.
    private const int Speech = 6;
    private const int Pause = 9;

    public GUISingleButton reFreshBtn, backBtn, leftArrowBtn, rightArrowBtn;
    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleLabel timeLabel, refreshCount;
    public GUISingleSprite moneyIcon, shopDialogueBg;

    private UIShopItemShow[] rows = [];
    private UIMoneyManager money;
    private int shopType;
    private int curShopPage;
    private string[] lines = [];
    private int sinceSpeech;
    /// <summary>
    /// The good whose purchase window was opened last; null when no purchase waits for its notice.
    /// </summary>
    private ShopItemData? wanted;

    private static ShopModel Model => ShopModel.Instance;

    private ShopCounter Counter => ShopCounter.All[shopType];

    /// <summary>
    /// Pages count from 0, so 6 goods give (6 - 1) / 6 = 0 and 7 give 1. An empty list also gives
    /// 0.
    /// </summary>
    private int LastPage => Math.Max(0, (Model.shopItemList.Count - 1) / PageCount);

    protected override uint[] HearsOf =>
        [MessageID.common_shop_goods_list_ret, MessageID.common_buy_shop_goods_ret, MessageID.common_refresh_shop_goods_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIShopPanel;

    /// <summary>
    /// Redraws for any message that arrives, but the sound and the notice need both a purchase
    /// answer and a remembered good. That good is cleared first, so one purchase is announced once.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        Draw();
        if (messageID != MessageID.common_buy_shop_goods_ret || wanted is not { } good)
            return;
        wanted = null;
        AudioController.Instance.PlayUISound(good.MoneyTYPE == MoneyType.Diamond ? "gems" : "coins", false, true);
        Control.Tip(TI18N.GetLang(101032) + good.Name + "[-] " + good.Count + TI18N.GetLang(101033));
    }

    /// <summary>
    /// The optional first parameter counts counters from 1, so 3 opens index 2. Numbers outside the
    /// range land on the first or last counter, and without a number shopType stays as it is.
    /// </summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is [int place, ..])
            shopType = Math.Clamp(place - 1, 0, ShopCounter.All.Length - 1);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        IsFullScreenUI = true;
    }

    protected override void Init()
    {
        // Child order decides which good a row shows, because Draw numbers the rows by their
        // position in this array.
        rows = [.. Object.Find("ItemBg/ShopItemsPoint")!.Children.Select(static row => row.GetComponent<UIShopItemShow>()!)];
        foreach (var row in rows)
            row.GetComponent<GUISingleButton>()!.onClick = () => OnGood(row.Good);
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        leftArrowBtn.onClick = () => Turn(-1);
        rightArrowBtn.onClick = () => Turn(1);
        reFreshBtn.onClick = OnRefresh;
        // The counter's own money takes slot 0, the slot OnTab replaces when the counter changes;
        // the other three stay.
        money = Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [Counter.Money, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond])!
            .GetComponent<UIMoneyManager>()!;
        checkBoxs.onClick = OnTab;
        // Should marking the box raise its click, OnTab ignores it, since the index already equals
        // shopType.
        checkBoxs.setMaskState(shopType);
        Ask();
        Control.PlayBgmWithUI(GetUIKey());
    }

    protected override void OnLoadData()
    {
        // What is only good for gold can go at once. Whoever is being led has other things to press, and newcomers aren't asked.
        var stacks = playerData.GetInstance().GetItemListByItmeType(ItemType.GoldProp);
        // Nothing is sold or offered while a guide runs or when the player holds no such items.
        if (SublineTaskManager.Instance.isSublineGuide || stacks.Count == 0)
            return;
        if (UI_Setting.IsQuiet)
        {
            GoodsDataOperation.Instance.SaleGoldProp();
            // The reward shown is the sum of count times sale price: 3 items at 100 and 2 at 50
            // show 400 gold.
            RewardClaim.Show([new ItemData(Gold) { Count = stacks.Sum(static stack => stack.Count * stack.Node.sprice) }]);
        }
        else
        {
            Control.ShowGUI(UIPanelID.UIShopSell);
        }
    }

    protected override void ShowHandler()
    {
        ShowOrHideModel.ShowEvent?.Invoke(false);
        Draw();
    }

    /// <summary>
    /// Raises the event with true only if no other full-screen panel remains, since such a panel
    /// still needs what ShowHandler switched off.
    /// </summary>
    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Control.PlayBGmByClose(GetUIKey());
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>
    /// Speak sets the count to 0; the bubble goes at 6, and at 9 Speak picks a new line and starts
    /// over, which leaves three ticks of silence.
    /// </summary>
    protected override void OnOneSecondFunc()
    {
        sinceSpeech++;
        if (sinceSpeech == Speech)
            shopDialogueBg.Object.Active = false;
        else if (sinceSpeech >= Pause)
            Speak();
    }

    /// <summary>Asks what lies on the counter; its keeper greets the player.</summary>
    private void Ask()
    {
        // Page and goods are reset before the request, so the previous counter's goods can't be
        // drawn under the new one while the answer is on its way.
        curShopPage = 0;
        Model.shopItemList = [];
        // Dialogue lines are separated by a bar. A missing row or missing dialogue gives no lines,
        // and Speak then keeps the bubble hidden.
        lines = Tables.Row<ShopNode>(Counter.Number)?.npcDialogue?.Split('|') ?? [];
        Speak();
        ClientSendDataMgr.GetSingle().GetCShopSend().RequestGoodsList(Counter.Number);
    }

    private void Speak()
    {
        sinceSpeech = 0;
        shopDialogueBg.Object.Active = lines.Length > 0;
        if (lines.Length > 0)
            shopDialogueBg.text = lines[Looks.Range(0, lines.Length)];
    }

    private void OnTab(int index, bool isOn)
    {
        // Reacts only to the box being switched on, and only for another counter; otherwise a
        // click on the current tab would throw its goods away and ask again.
        if (!isOn || index == shopType)
            return;
        // shopType has to change first, because Counter, and with it the money, the request and
        // the drawing, is derived from it.
        shopType = index;
        money.SetMoneyUIDataByIndexAndType(0, Counter.Money);
        Ask();
        Draw();
    }

    private void Turn(int by)
    {
        curShopPage = Math.Clamp(curShopPage + by, 0, LastPage);
        Draw();
    }

    private void Draw()
    {
        // Until Init has filled the rows there is nothing to draw into, so an early message is
        // passed over here.
        if (rows.Length == 0)
            return;
        // A new list may be shorter than the last one, so the page is pulled back before arrows
        // and rows are worked out from it.
        curShopPage = Math.Min(curShopPage, LastPage);
        leftArrowBtn.Object.Active = curShopPage > 0;
        rightArrowBtn.Object.Active = curShopPage < LastPage;
        // On page 1 the row at place 2 shows good 1 * 6 + 2 = 8. Past the end of the list the row
        // gets null and hides itself.
        foreach (var (place, row) in rows.Index())
            row.SetShopItemData(Model.shopItemList.ElementAtOrDefault(curShopPage * PageCount + place), Counter.Number);
        refreshCount.text = TI18N.GetLang(101015) + Model.shopRefreshCount + TI18N.GetLang(101016);
        moneyIcon.spriteName = GoodsDataOperation.Instance.GetMoneyIconNameByType(Counter.RefreshMoney);
        moneyIcon.text = FerrowUtil.Amount(Counter.RefreshPrice);
        reFreshBtn.state = GoodsDataOperation.Instance.GetMoneyCount(Counter.RefreshMoney) >= Counter.RefreshPrice
            ? ButtonState.Normal : ButtonState.CanClickDisabled;
        timeLabel.GetComponent<UIShopTime>()!.SetTime(Counter.Number, Model.shopTime);
    }

    private void OnGood(ShopItemData? good)
    {
        // Rows without a good and goods already sold out don't open the purchase window.
        if (good == null || good.IsBuy)
            return;
        wanted = good;
        Control.ShowGUI(UIPanelID.UIShopBuyEquipTipModel, [good]);
    }

    private void OnRefresh()
    {
        // Counter and price are held for the answer to the question, so a tab changed meanwhile
        // can't redirect the refresh to another counter. The refresh count, however, is read when
        // the player confirms.
        var (counter, price) = (Counter, Counter.RefreshPrice);
        if (GoodsDataOperation.Instance.GetMoneyCount(counter.RefreshMoney) < price)
        {
            MoneyWays.Offer(counter.RefreshMoney);
            return;
        }

        var question = TI18N.GetLang(101027) + price + TI18N.GetLang(counter.MoneyName) + TI18N.GetLang(101028)
            + Model.shopRefreshCount + TI18N.GetLang(101029);
        UIPopUp.Instance.InitUI(question, UIPopupType.EnSureAndCancel, TI18N.GetLang(101030), TI18N.GetLang(101031),
            () => ClientSendDataMgr.GetSingle().GetCShopSend()
                .RefreshGoodsList(counter.Number, Model.shopRefreshCount, price), null, 0);
    }
}

/// <summary>Counts down to the next goods, and fetches them.</summary>
public sealed class UIShopTime : Component
{
    /// <summary>Who got no answer asks again after so many seconds.</summary>
    private const int Patience = 30;

    /// <summary>
    /// The counter on show, when its goods are due in seconds (0 for no time known), and when this
    /// component last asked.
    /// </summary>
    private int counter;
    private long due;
    private long askedAt;

    /// <summary>
    /// Runs with each redraw and leaves askedAt alone, so redrawing doesn't shorten the wait
    /// between two requests.
    /// </summary>
    public void SetTime(int counter, long due)
    {
        (this.counter, this.due) = (counter, due);
        Show();
    }

    protected override void OnStarted() => CallEvery(Tick, 1, 1);

    private void Tick()
    {
        var now = Auxiliary.GetNowTime();
        // With goods due at 1000 and a request sent at 1000, the next one goes out at 1030 at the
        // earliest, unless a later due time arrives first.
        if (due != 0 && now >= due && now >= askedAt + Patience)
        {
            // Noted before sending, or the next tick would ask again. Count and price are 0 here,
            // unlike in the refresh the player pays for.
            askedAt = now;
            ClientSendDataMgr.GetSingle().GetCShopSend().RefreshGoodsList(counter, 0, 0);
        }

        Show();
    }

    private void Show()
    {
        // An unknown due time leaves the label blank, and a passed one counts as 0 seconds left.
        // Goods due on a later calendar day get their own wording; for the same day, Chinese puts
        // text 101041 before the hour and other languages put it after.
        var now = Auxiliary.GetNowTime();
        var (hour, left) = (Local(due).ToString("HH", CultureInfo.InvariantCulture),
            TimeManager.Instance.GetTimeClockText(Math.Max(0, due - now)));
        GetComponent<Label>()!.Text = due == 0 ? ""
            : Local(due).Date > Local(now).Date ? TI18N.GetLang(101039) + hour + TI18N.GetLang(101040) + left + "[-]"
            : DataDefine.languageType == LanguageType.chinese
            ? TI18N.GetLang(101041) + hour + TI18N.GetLang(101042) + left + "[-]"
            : hour + TI18N.GetLang(101042) + TI18N.GetLang(101041) + left + "[-]";

        static DateTime Local(long time) => TimeManager.Instance.ConvertIntDateTime(time);
    }
}

/// <summary>One good on the counter.</summary>
public sealed class UIShopItemShow : Component
{
    public SceneObject soldOutObject;
    public Sprite itemIcon, itemDebris, itemFrame, moneyIcon, priceFace;
    public Label itemNameLab, salePriceLab, discountLab, itemCountLa;

    /// <summary>On tokens, how far the hero's next step is.</summary>
    public Label goalLab;

    /// <summary>
    /// The good last given to this row; the panel reads it at the moment of the click, so the
    /// handler set in Init stays valid across pages.
    /// </summary>
    public ShopItemData? Good { get; private set; }

    /// <summary>
    /// Good and visibility are set before the null check, so an empty row drops its old good as
    /// well as disappearing.
    /// </summary>
    public void SetShopItemData(ShopItemData? good, int counter)
    {
        (Good, Object.Active) = (good, good != null);
        if (good == null)
            return;
        ItemLook.DrawIcon(itemIcon, good);
        itemFrame.SpriteName = good.GradIconName;
        ItemData.ShowCorner(itemDebris, DataHelp.CheckCorner(good.Node.types));
        moneyIcon.SpriteName = GoodsDataOperation.Instance.GetMoneyIconNameByType(good.MoneyTYPE);
        itemNameLab.Text = good.Name;
        itemCountLa.Text = FerrowUtil.Amount(good.Count);
        salePriceLab.Text = FerrowUtil.Amount(ShopModel.Instance.PriceOf(good));
        ButtonLook.Show(priceFace, ShopModel.Instance.CanPay(good) ? ButtonState.Normal : ButtonState.CanClickDisabled);
        // A sale factor of exactly 1 means no discount, and the label is hidden.
        discountLab.Object.Active = ShopModel.Instance.sale != 1;
        discountLab.Text = Tables.Row<ShopNode>(counter)?.saleShow ?? "";
        goalLab.Text = TokenGoal.Short(good.Node);
        soldOutObject.Active = good.IsBuy;
    }
}
