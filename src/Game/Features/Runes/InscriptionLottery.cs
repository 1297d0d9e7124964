/*
 * Sells draws of runes and leads each one from the button to the result. OnLoadData asks for the
 * counters and the time of the free draw, and ReceiveData shows them. A button goes through OnGold
 * or OnScrolls to Draw and Ask; the reply starts PlayEffect, and after the wait OnEffectOver opens
 * the result. Model.isShow is up from the request on and bars a second draw, while the mask covers
 * the panel. Each way out has to take both down, or the player stays locked out.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Where new runes are carved: everyday ones for gold, rare ones for scrolls, now and then one for free.</summary>
public sealed class InscriptionLottery : TimeBase
{
    private const float EffectSeconds = 5;
    private const int ForGold = 1;
    private const int ForScrolls = 2;
    private const int Many = 5;

    private const int IsFree = 101190;
    private const int UntilFree = 101188;
    private const int GoldCarved = 102471;
    private const int GoldRunes = 102472;
    private const int RareCarved = 102473;
    private const int RareRunes = 102474;

    public static InscriptionLottery? instance;

    public GUISingleButton goldLeftBtn, goldRightBtn, diamondLeftBtn, diamondRightBtn;
    public GUISingleLabel leftGoldTxt, rightGoleTxt, leftDiamondTxt, rightDiamondTxt;
    public GUISingleLabel timeTxt;
    public GUISingleSprite mask;
    public GUISingleLabel labelDes1, labelDes2, labelDes3, labelDes4;

    private AltarLotteryData leftGoldNode, rightGoldNode, leftDiamondNode, rightDiamondNode;

    /// <summary>The free draw isn't there yet.</summary>
    private bool isShowTime;

    /// <summary>What was carved last: the result offers it once more.</summary>
    private (AltarLotteryData Row, int Count)? last;

    private SceneObject UI_ZhanWen_ef;

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.common_lucky_runes_ret, MessageID.common_lucky_runes_info_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionLottery;

    /// <summary>Nothing was carved: the player can go on.</summary>
    public static void GiveUp()
    {
        // Ask hands this to Send as its callback. It is static because Ask can be called without
        // this panel, so the panel is looked up and may be missing.
        Model.isShow = false;
        if (instance != null)
            instance.mask.Object.Active = false;
    }

    public override void ReceiveData(uint messageID)
    {
        ShowCounters();
        // ShowTime does nothing once the free draw is there. Raising the flag first makes it work
        // out the state anew from the timer that the server has just told.
        isShowTime = true;
        ShowTime();
        if (messageID == MessageID.common_lucky_runes_ret)
            PlayEffect();
    }

    /// <summary>Shows what was carved.</summary>
    public void ShowLorryResult()
    {
        if (last is not var (row, count))
            return;
        // Priced anew rather than remembered, since the draw may have used up chalk: what cost 5
        // chalk may now cost gold.
        var (money, price) = PriceOf(row, count);
        Control.ShowGUI(UIPanelID.UIWargrooveResult, [count, money, price]);
    }

    protected override void Init()
    {
        instance = this;
        UI_ZhanWen_ef = Object.Find("UI_ZhanWen_ef")!;
        if (HeroPosEmbattle.instance.Alive() is { } stage)
            stage.ShowWargrooveShowLottryAnimaEffect(false);
        // The four rows must be bound before ShowButtons below reads them. The counts given here
        // have to match those in ShowButtons, or a button would show another price than it
        // charges.
        leftGoldNode = Bind(7, goldLeftBtn, leftGoldTxt, "UI_ZW_cj_001", OnGold, 1);
        rightGoldNode = Bind(8, goldRightBtn, rightGoleTxt, "UI_ZW_cj_002", OnGold, Many);
        leftDiamondNode = Bind(5, diamondLeftBtn, leftDiamondTxt, "UI_ZW_cj_003", OnScrolls, 1);
        rightDiamondNode = Bind(6, diamondRightBtn, rightDiamondTxt, "UI_ZW_cj_004", OnScrolls, Many);
        mask.Object.Active = false;
        labelDes2.text = TI18N.GetLang(GoldRunes);
        labelDes4.text = TI18N.GetLang(RareRunes);
        ShowCounters();
        ShowButtons();
        // Taken back in OnDoDestroy; otherwise the event would go on calling ShowButtons on a
        // destroyed panel.
        playerData.GetInstance().ChangeMoneyEvent += OnMoney;
    }

    protected override void OnLoadData() => RunePanels.Send(MessageID.common_lucky_runes_info_req, []);

    protected override void OnOneSecondFunc() => ShowTime();

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        playerData.GetInstance().ChangeMoneyEvent -= OnMoney;
        if (HeroPosEmbattle.instance.Alive() is { } stage)
            stage.HideWargrooveShowLottryAnimaEffect();
        Model.isShow = false;
        Control.HideGUI(UIPanelID.UIWargrooveResult);
    }

    private static GoodsDataOperation Goods => GoodsDataOperation.Instance;

    private static bool CanPay(AltarLotteryData row, int count) => Missing(row, count) <= 0;

    /// <summary>
    /// How much the player lacks; zero or less means that it is enough. OnScrolls passes the number
    /// on as the amount to offer.
    /// </summary>
    private static long Missing(AltarLotteryData row, int count)
    {
        var (money, price) = PriceOf(row, count);
        return price - Goods.GetMoneyCount(money);
    }

    /// <summary>Where gold is asked for, each piece of chalk pays for one rune.</summary>
    private static (MoneyType Money, int Amount) PriceOf(AltarLotteryData row, int count)
    {
        var money = Goods.GetMoneyType(row.buyType);
        if (money != MoneyType.Gold)
            return (money, row.buyConsume);
        // Capped at the count, so chalk never pays for more than is drawn. For 5 runes at 1000
        // gold, 2 pieces of chalk leave 1000 * 3 / 5 = 600 gold, 5 pieces make the price 5 chalk,
        // and none leaves 1000. Multiplying before dividing keeps the whole-number division from
        // losing the share.
        var chalk = (int)Math.Min(count, Goods.GetMoneyCount(MoneyType.InscriptionLowScroll));
        return chalk == count ? (MoneyType.InscriptionLowScroll, count) : (money, row.buyConsume * (count - chalk) / count);
    }

    private static AltarLotteryData Bind(
        int id, GUISingleButton button, GUISingleLabel price, string caption, Action<AltarLotteryData, int> draw, int count)
    {
        // The row must exist in the table, as its price is read at once. For gold draws ShowPrice
        // later replaces the label set here, because chalk can lower the price.
        var row = DatasManager.Instance.GetData<AltarLotteryData>(id)!;
        button.text = FerrowUtil.GetLanguageConfigValue(caption);
        button.onClick = () => draw(row, count);
        price.text = FerrowUtil.Amount(row.buyConsume);
        return row;
    }

    private void OnMoney(MoneyType type, long total) => ShowButtons();

    private void ShowButtons()
    {
        ShowPrice("Coin1", leftGoldTxt, leftGoldNode, 1);
        ShowPrice("Coin2", rightGoleTxt, rightGoldNode, Many);
        BrevikUtil.SetBtnState(goldLeftBtn.Object, CanPay(leftGoldNode, 1));
        BrevikUtil.SetBtnState(goldRightBtn.Object, CanPay(rightGoldNode, Many));
        Object.Find("Scroll1")!.Active = leftDiamondTxt.Object.Active = isShowTime; // a free one has no price

        // These lead to where scrolls are sold.
        diamondLeftBtn.state = !isShowTime || CanPay(leftDiamondNode, 1) ? ButtonState.Normal : ButtonState.CanClickDisabled;
        diamondRightBtn.state = CanPay(rightDiamondNode, Many) ? ButtonState.Normal : ButtonState.CanClickDisabled;
    }

    private void ShowPrice(string icon, GUISingleLabel label, AltarLotteryData row, int count)
    {
        var (money, price) = PriceOf(row, count);
        Object.Find<Sprite>(icon).SpriteName = Goods.GetMoneyIconNameByType(money);
        label.text = FerrowUtil.Amount(price);
    }

    private void ShowCounters()
    {
        labelDes1.text = FerrowUtil.Amount(Model.goldLotteryCount) + TI18N.GetLang(GoldCarved);
        labelDes3.text = FerrowUtil.Amount(Model.diamondLotteryCount) + TI18N.GetLang(RareCarved);
    }

    private void ShowTime()
    {
        if (!isShowTime)
            return;
        // With the timer at 1000 and the clock at 940, 60 seconds are shown. At 1000 or later the
        // result is 0, the flag drops, and the ticks that follow return early until the next
        // reply.
        var lostTime = Math.Max(0, Model.diamondLotteryTimer - Auxiliary.GetNowTime());
        isShowTime = lostTime > 0;
        timeTxt.text = isShowTime
            ? "[acd5ff]" + FerrowUtil.TimeLeft(lostTime) + TI18N.GetLang(UntilFree)
            : TI18N.GetLang(IsFree);
        ShowButtons();
    }

    private void OnGold(AltarLotteryData row, int count)
    {
        if (!Model.isShow && CanPay(row, count))
            Draw(ForGold, count, row);
    }

    private void OnScrolls(AltarLotteryData row, int count)
    {
        if (Model.isShow)
            return;
        // Only the single draw can be free; five at once are always paid for.
        var isFree = count == 1 && !isShowTime;
        if (isFree || CanPay(row, count))
            Draw(ForScrolls, count, row);
        else
            UIShopMallPropDetailModel.Offer(MoneyType.InscriptionHighScroll, Missing(row, count));
    }

    internal static void Ask(int kind, int count)
    {
        Model.isShow = true;
        // The names mislead: "BuyType" carries how many runes are drawn, and "moneyType" carries
        // ForGold or ForScrolls.
        MessageController.Instance.Send(MessageID.common_lucky_runes_req,
            new JsonMap { ["BuyType"] = count, ["moneyType"] = kind }, GiveUp);
    }

    private void Draw(int kind, int count, AltarLotteryData row)
    {
        last = (row, count);
        // The mask goes up before the request, so that a GiveUp called from within Send finds it
        // and takes it down.
        mask.Object.Active = true;
        Ask(kind, count);
    }

    private void PlayEffect()
    {
        // Off and on again, so that an effect still active from the last draw starts from its
        // beginning.
        UI_ZhanWen_ef.Active = false;
        UI_ZhanWen_ef.Active = true;
        if (HeroPosEmbattle.instance.Alive() is { } stage)
            stage.ShowWargrooveShowLottryAnimaEffect(true);
        CoroutineUtil.Instance.WaitTime(EffectSeconds, false, OnEffectOver);
    }

    /// <summary>Who has left meanwhile finds the runes in the bag.</summary>
    private void OnEffectOver()
    {
        // The wait isn't bound to the panel, which may be hidden or destroyed by now. When the
        // result opens, isShow stays up for the reveal; otherwise it is dropped here, or no
        // further draw would be accepted.
        if (this != null && Object.ActiveInTree)
            ShowLorryResult();
        else
            Model.isShow = false;
        if (this != null)
            mask.Object.Active = false;
    }
}
