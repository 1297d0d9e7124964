/*
 * Sells two kinds of eggs, low and high, singly or by ten, and tracks when a single one is free.
 * InitUI copies the counters from PetModel, and OnOneSecondFunc draws them and counts down every
 * second. A tap goes to Hatch, which checks the price, locks further taps through Model.isShow,
 * keeps the arguments for the result in uiParams and sends the request. The reply comes back
 * through ReceiveData, and ShowLorryResult then opens UISummonResult with those arguments. The
 * lock is shared with that panel, which also sets and clears it.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Eggs of the harbour and eggs from afar: one or ten, and now and then a free one.</summary>
public sealed class PetSummonPanelCtrl : TimeBase
{
    /// <summary>
    /// Hatch hands these numbers to CityWays.Enter, one for each kind of egg, and gives up when it
    /// says no.
    /// </summary>
    private const int LowFunction = 33, HighFunction = 35;
    /// <summary>
    /// The kind of egg, which also goes to the server as it stands.
    /// </summary>
    private const byte Low = 1, High = 2;
    /// <summary>
    /// Colour tags that go in front of label text.
    /// </summary>
    private const string Quiet = "[acd5ff]", Good = "[2dd740]";

    public GUISingleButton goldOneBuyBtn, goldTenBuyBtn, diamondOneBuyBtn, diamondTenBuyBtn, jinPreviewBtn, diaPreviewBtn,
        goldPreviewBtn,
        diamondPreviewBtn;
    public GUISingleSprite goldOneBuyNeedSp, goldTenBuyNeedSp, diamondOneNeedSp, diamondTenNeedSp, goldDiscount, discountDiscount;
    public GUISingleLabel goldCountDown, diamondCountDown, goldBuyName, goldBuyDes, diamondBuyName, diamondBuyDes;
    public Label goldBuyOneBtnLabel, diamondBuyOneBtnLabel;

    /// <summary>Seconds until the next free eggs.</summary>
    public long goldFreeBuyTimeCountdown, diamondFreeBuyCountdown;
    /// <summary>
    /// Shown as a pair, for instance (2/5): free low eggs that are left, and how many there are at
    /// most.
    /// </summary>
    public byte goldFreeBuyCount, goldMaxCount, diamondCount, diamondMaxCount;
    public string? refreshDay;

    /// <summary>
    /// Price rows, loaded in OnLoad. A null row leaves its price unset, and its button does nothing
    /// when tapped.
    /// </summary>
    public AltarLotteryData? goldOneNode, goldTenNeed, diamondOneNode, diamondTenNeed;

    /// <summary>What the result is opened with once the eggs have hatched.</summary>
    public object?[]? uiParams;

    private SceneObject redPointOnCoinBuy, redPointOnDiamondBuy;

    private static PetModel Model => PetModel.Instance;

    /// <summary>
    /// Needs both: the wait is over and a free egg is left. With 0 seconds but 0 eggs left it is
    /// not free.
    /// </summary>
    private bool IsLowFree => goldFreeBuyTimeCountdown <= 0 && goldFreeBuyCount > 0;

    /// <summary>
    /// The high egg depends on the wait alone. The seconds are whole numbers, so less than 1 means
    /// none left.
    /// </summary>
    private bool IsHighFree => diamondFreeBuyCountdown < 1;

    protected override uint[] HearsOf => [MessageID.pets_cookie_ui_ret, MessageID.pets_buy_cookie_ret];

    public override UIPanelID GetUIKey() => UIPanelID.PetSummonPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // Either message brings new counters, so they are copied before the result opens.
        InitUI();
        if (messageID == MessageID.pets_buy_cookie_ret)
            ShowLorryResult();
    }

    /// <summary>Takes over when the next free eggs come.</summary>
    public void InitUI()
    {
        (goldFreeBuyTimeCountdown, diamondFreeBuyCountdown) = (Model.goldCountdown, Model.diamondCountdown);
        (goldFreeBuyCount, goldMaxCount) = (Model.goldCount, Model.goldMaxCount);
        (diamondCount, diamondMaxCount, refreshDay) = (Model.diamondCount, Model.diamondMaxCount, Model.refreshDay);
        OnOneSecondFunc();
    }

    public void ShowLorryResult()
    {
        // uiParams is set by a purchase made here. When the result panel buys again it stays null,
        // and that panel deals with the reply itself.
        if (uiParams == null)
            return;
        // The fifth argument is the kind as the stage wants it, 0 for low and 1 for high. The cast
        // needs a boxed int, which is what Hatch puts there.
        HeroPosEmbattle.Make().Alive()?.ShowPetSummon((int)uiParams[4]!, PosType.None);
        Control.ShowGUI(UIPanelID.UISummonResult, EnumOpenUIType.HalfOrChild, false, uiParams);
        uiParams = null;
    }

    public void OnGoldOneBuyBtnClick() => Hatch(Low, 1, goldOneNode, IsLowFree);

    /// <summary>
    /// Ten at once are never free, so a waiting free egg is not used up by this button.
    /// </summary>
    public void OnGoldTenBuyBtnClick() => Hatch(Low, 10, goldTenNeed, false);

    public void OnDiamondOneBuyBtnClick() => Hatch(High, 1, diamondOneNode, IsHighFree);

    public void OnDiamondTenBuyBtnClick() => Hatch(High, 10, diamondTenNeed, false);

    public void OnjinPreviewBtnClick() => Preview(301);

    public void OndiaPreviewBtnClick() => Preview(201);

    protected override void OnLoad()
    {
        base.OnLoad();
        (redPointOnCoinBuy, redPointOnDiamondBuy) = (Object.Find("RedPointOnCoinBuy")!, Object.Find("RedPointOnDiamondBuy")!);
        // Paired with RemovePanleID in OnDoDestroy.
        Control.AddPanleID(GetUIKey(), Object);
        goldOneBuyBtn.onClick = OnGoldOneBuyBtnClick;
        goldTenBuyBtn.onClick = OnGoldTenBuyBtnClick;
        diamondOneBuyBtn.onClick = OnDiamondOneBuyBtnClick;
        diamondTenBuyBtn.onClick = OnDiamondTenBuyBtnClick;
        jinPreviewBtn.onClick = OnjinPreviewBtnClick;
        diaPreviewBtn.onClick = OndiaPreviewBtnClick;
        (goldOneNode, goldTenNeed, diamondOneNode, diamondTenNeed) = (Row(11), Row(12), Row(9), Row(10));
        // Goes on with the task only while 13602 is the current one. UISummonResult carries on in
        // the same way with 13603 and 13604.
        if (SublineTaskManager.Instance.currTaskId == 13602)
            SublineTaskManager.Instance.GoOn(3);

        static AltarLotteryData? Row(int id) => DatasManager.Instance.GetData<AltarLotteryData>(id);
    }

    protected override void Init()
    {
        base.Init();
        foreach (var (sprite, row) in ((GUISingleSprite, AltarLotteryData?)[])
            [(goldOneBuyNeedSp, goldOneNode), (goldTenBuyNeedSp, goldTenNeed), (diamondOneNeedSp, diamondOneNode),
                (diamondTenNeedSp, diamondTenNeed)])
        {
            // Without a row there is no price to show, and the sprite stays as it was.
            if (row == null)
                continue;
            sprite.spriteName = PetLook.Goods.GetMoneyIconNameByType(PetLook.Goods.GetMoneyType(row.buyType));
            sprite.text = FerrowUtil.Amount(row.buyConsume);
        }

        (goldBuyName.text, goldBuyDes.text) = (PetLook.Words("CW_ZH_002"), PetLook.Words("CW_ZH_004"));
        (diamondBuyName.text, diamondBuyDes.text) = (PetLook.Words("CW_ZH_009"), PetLook.Words("CW_ZH_010"));
        (goldTenBuyBtn.text, diamondTenBuyBtn.text) = (PetLook.Words("CW_ZH_007"), PetLook.Words("CW_ZH_013"));
        goldDiscount.Object.Active = discountDiscount.Object.Active = false;
        // Draws the countdowns at once instead of leaving them blank until the first second has
        // passed.
        InitUI();
    }

    /// <summary>Time went on while another tab was open.</summary>
    protected override void ShowHandler()
    {
        base.ShowHandler();
        PetLook.Send.SendGetPetFodderList();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // Frees the lock in case a purchase was still under way. Otherwise Hatch would go on
        // refusing taps when the panel is shown again.
        Model.isShow = false;
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Control.RemovePanleID(GetUIKey());
        Model.isShow = false;
    }

    /// <summary>
    /// Draws first and subtracts last, so 60 seconds are shown as 60 and the field then holds 59.
    /// Labels, red points and buttons thus use the same values within one call. Subtracting in
    /// between could make a button free while its label still counts.
    /// </summary>
    protected override void OnOneSecondFunc()
    {
        var left = $"{Good}({goldFreeBuyCount}/{goldMaxCount})[-]";
        goldCountDown.Object.Active = !IsLowFree;
        goldBuyOneBtnLabel.Text = IsLowFree ? PetLook.Words("CW_ZH_008") + $"({goldFreeBuyCount}/{goldMaxCount})"
            : PetLook.Words("CW_ZH_006");
        // The clock makes sense only while free eggs are left. At 0 another text takes its place,
        // and the pair such as (0/5) follows in both cases.
        goldCountDown.text = goldFreeBuyCount > 0
            ? Quiet + TimeManager.Instance.GetTimeClockText(goldFreeBuyTimeCountdown) + TI18N.GetLang(101192) + left
            : Quiet + TI18N.GetLang(101547) + left;
        diamondCountDown.Object.Active = !IsHighFree;
        diamondCountDown.text = Quiet + FerrowUtil.TimeLeft(diamondFreeBuyCountdown) + TI18N.GetLang(101188);
        diamondBuyOneBtnLabel.Text = PetLook.Words(IsHighFree ? "CW_ZH_014" : "CW_ZH_012");
        if (UIPetPanelMgr.Instance.Alive() is { } page)
        {
            page.CheckRedPoint(redPointOnCoinBuy, 301, IsLowFree);
            page.CheckRedPoint(redPointOnDiamondBuy, 302, IsHighFree);
        }

        goldOneBuyBtn.state = StateOf(goldOneNode, IsLowFree);
        goldTenBuyBtn.state = StateOf(goldTenNeed, false);
        diamondOneBuyBtn.state = StateOf(diamondOneNode, IsHighFree);
        diamondTenBuyBtn.state = StateOf(diamondTenNeed, false);
        // Stops at 0, because these are long values that would otherwise go on below it.
        goldFreeBuyTimeCountdown = Math.Max(0, goldFreeBuyTimeCountdown - 1);
        diamondFreeBuyCountdown = Math.Max(0, diamondFreeBuyCountdown - 1);
    }

    /// <summary>
    /// What the player still needs: a price of 10 with 3 in the purse gives 7, with 12 it gives 0.
    /// A null row gives 0 too, so callers that buy must test the row themselves.
    /// </summary>
    private static long Missing(AltarLotteryData? row) =>
        row == null ? 0 : Math.Max(0, row.buyConsume - PetLook.Goods.GetMoneyCount(PetLook.Goods.GetMoneyType(row.buyType)));

    /// <summary>A dark button still leads to what lacks.</summary>
    private static ButtonState StateOf(AltarLotteryData? row, bool isFree) =>
        isFree || Missing(row) == 0 ? ButtonState.Normal : ButtonState.CanClickDisabled;

    /// <summary>
    /// Opens nothing when the row or its list of groups is missing.
    /// </summary>
    private static void Preview(int id)
    {
        if (Tables.Row<PreviewNode>(id)?.Jackpot_id is { } groups)
            Control.ShowGUI(UIPanelID.UIPreviewPanel, [groups]);
    }

    /// <summary>
    /// Both kinds and both amounts pass through here. The tests run from left to right, so
    /// CityWays.Enter is asked only when no purchase is under way and there is a row.
    /// </summary>
    private void Hatch(byte kind, byte count, AltarLotteryData? row, bool isFree)
    {
        if (Model.isShow || row == null || !CityWays.Enter(kind == Low ? LowFunction : HighFunction))
            return;
        var scrolls = PetLook.Goods.GetMoneyType(row.buyType);
        // A free egg skips the price. Otherwise the exact amount lacking is offered in the shop,
        // and nothing has been locked or sent yet.
        if (!isFree && Missing(row) is > 0 and var missing)
        {
            UIShopMallPropDetailModel.Offer(scrolls, missing);
            return;
        }

        // Locked before sending, so a second tap ahead of the reply does not buy twice.
        Model.isShow = true;
        // The gift is read from the row for one egg even when ten are bought: its give leads to a
        // LootData, whose first entry's first value is the gift. A gap anywhere on that path gives
        // 0.
        var first = kind == Low ? goldOneNode : diamondOneNode;
        var gift = DatasManager.Instance.GetData<LootData>(first?.give ?? 0)?.show.FirstOrDefault()?.value.FirstOrDefault() ?? 0;
        // Becomes the text of the button that buys again. It is the paid wording even after a free
        // egg, because buying again is never free.
        var caption = PetLook.Words((kind, count) switch
        {
            (Low, 1) => "CW_ZH_006",
            (Low, _) => "CW_ZH_007",
            (_, 1) => "CW_ZH_012",
            _ => "CW_ZH_013",
        });
        // Order and boxed types must match the pattern in UISummonResult.SetUI: int, MoneyType,
        // int, long, int, string. Without the cast, count would be boxed as a byte, the pattern
        // would fail and the result would close at once. They are kept before sending, so that the
        // reply finds them.
        uiParams = [(int)count, scrolls, row.buyConsume, (long)gift, kind == Low ? 0 : 1, caption];
        PetLook.Send.SendGetPetFodder(kind, count, isFree ? (byte)1 : (byte)0);
    }
}
