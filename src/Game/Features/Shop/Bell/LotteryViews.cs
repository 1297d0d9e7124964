/*
 * Shows the three bells and the page that changes who is featured, and sends the player's calls.
 * DrawView holds the common course: Init gets prices and gift from the subclass through Read, and
 * Refresh runs on showing, from OnOneSecondFunc and when money changes. Each subclass may override
 * ShowTime to decide whether the next call is free. A press ends in Ring, which checks the lock,
 * the function and the money before it asks the server. HotHeroView isn't a bell; it requests
 * refreshes and shares ShowFeatured with UISoulLottery. All of them read LotteryInfoModel, which
 * the server's answers fill.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// One of the bells: what once and ten times cost, what comes along, and when it is free. Whoever lacks tickets is offered them.
/// </summary>
public abstract class DrawView : TimeBase
{
    private const string Quiet = "[acd5ff]";
    private const int Ten = 10;
    private const float ToMiddle = 94;

    public GUISingleButton leftBtn, rightBtn;
    public GUISingleLabel leftPrice, rightPrice, nameLabel, timeTxt;
    public GUISingleSprite leftSprite, rightSprite, icon, quality;

    /// <summary>What comes along with each call.</summary>
    public long id;

    /// <summary>The next free call isn't there yet.</summary>
    public bool isShowTime = true;

    protected string caption = "";
    protected SceneObject point;
    /// <summary>
    /// Filled by Init and not read again, so a change in the tables shows only on a newly made
    /// view.
    /// </summary>
    private (MoneyType Money, int Count) once, ten;

    /// <summary>What moves to the middle while there is nothing beside it.</summary>
    private (SceneObject Part, Vector3 Place)[] places = [];

    protected static LotteryInfoModel Model => LotteryInfoModel.Instance;

    protected static GoodsDataOperation Goods => GoodsDataOperation.Instance;

    protected abstract LotteryType Kind { get; }

    /// <summary>The function that opens it.</summary>
    protected abstract int Function { get; }

    /// <summary>The text before the name of <see cref="id"/>.</summary>
    protected abstract int Included { get; }

    /// <summary>How it is called where players' steps are noted.</summary>
    protected abstract string Remark { get; }

    internal bool IsOpen => CityWays.IsOpen(Function);

    /// <summary>
    /// A free call counts even when the player has no tickets; a closed function rules out both
    /// ways.
    /// </summary>
    private bool CanRing => CityWays.IsOpen(Function) && (!isShowTime || MissingFor(once) == 0);

    /// <summary>Whether the bell is free now, or paid for with what the player has; also while it isn't shown.</summary>
    internal bool LookWhetherItRings()
    {
        // Init fills places, so an empty one means that prices, caption and point aren't there
        // yet.
        if (places.Length == 0)
            return false;
        // CanRing reads isShowTime, which is only as fresh as the last ShowTime.
        ShowTime();
        return CanRing;
    }

    /// <summary>Shows what can be paid, and when the next call is free.</summary>
    public void Refresh()
    {
        if (!Object.ActiveInTree || leftBtn == null)
            return;
        ShowTime();
        var isOpen = CityWays.IsOpen(Function);
        // Has to follow ShowTime, whose time and caption it replaces: a closed bell says when it
        // opens, not when it is free.
        if (!isOpen)
        {
            timeTxt.Object.Active = true;
            (timeTxt.text, leftBtn.text) = (Quiet + CityWays.WhenOpen(Function), caption);
        }

        leftBtn.state = StateOf(CanRing);
        rightBtn.state = StateOf(isOpen && MissingFor(ten) == 0);

        // Who is new reads of ten calls and of prices once they can pay them.
        var hasTen = !UI_Setting.IsQuiet || rightBtn.state == ButtonState.Normal;
        foreach (var part in (GUIComponentBase[])[rightBtn, rightSprite, rightPrice])
            part.Object.Active = hasTen;
        // While IsQuiet holds, the price of one call hides as long as that call is free.
        leftSprite.Object.Active = leftPrice.Object.Active = !UI_Setting.IsQuiet || isShowTime;
        // Counts from the place stored in Init, not the present one, so repeated refreshes don't
        // add up: a part stored at x = -94 goes to 0 and stays there.
        foreach (var (part, place) in places)
            part.LocalPosition = hasTen ? place : place + Vector3.UnitX * ToMiddle;

        // An outlined button leads to what lacks.
        static ButtonState StateOf(bool canRing) => canRing ? ButtonState.Normal : ButtonState.CanClickDisabled;
    }

    protected override void Init()
    {
        point = Object.Find("Point")!;
        // ShowWait overwrites the button's text with the free one; this copy brings it back.
        caption = leftBtn.text;
        (once, ten, id) = Read();
        // Must be read before the first Refresh, which may move these parts.
        places = [.. new GUIComponentBase[] { leftBtn, leftSprite,
            leftPrice }.Select(static part => (part.Object, part.Object.LocalPosition)), (point, point.LocalPosition)];
        ShowPrice(leftSprite, leftPrice, once);
        ShowPrice(rightSprite, rightPrice, ten);
        var gift = new ItemData(id);
        PetLook.ShowIcon(icon, id);
        quality.spriteName = gift.GradIconName;
        nameLabel.text = TI18N.GetLang(Included) + gift.Node.name;
        quality.onClick = () => ItemLook.Tip(new ItemData(id));
        leftBtn.onClick = RingOnce;
        rightBtn.onClick = () => Ring(Ten, ten, isFree: false);
        // Whoever has the money change elsewhere, the buttons follow. OnDoDestroy takes the
        // handler off.
        playerData.GetInstance().ChangeMoneyEvent += OnMoney;
    }

    protected override void ShowHandler() => Refresh();

    /// <summary>
    /// A wait runs out without any event, so text and buttons are worked out anew here.
    /// </summary>
    protected override void OnOneSecondFunc() => Refresh();

    /// <summary>Its place among the others stays.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        playerData.GetInstance().ChangeMoneyEvent -= OnMoney;
    }

    /// <summary>What once and ten times cost, and what comes along.</summary>
    protected abstract ((MoneyType Money, int Count) Once, (MoneyType Money, int Count) Ten, long Gift) Read();

    protected static (MoneyType Money, int Count) PriceOf(int money, int count) => (Goods.GetMoneyType(money), count);

    /// <summary>
    /// Leaves isShowTime alone. As that starts true, a bell without an override, such as
    /// UISoulLottery, counts as not free.
    /// </summary>
    protected virtual void ShowTime() => timeTxt.Object.Active = false;

    /// <summary>Says how long it takes until the next free call, or that it is there.</summary>
    protected void ShowWait(long due, int untilFree, string left, string free)
    {
        // Both times are in seconds. Due at 1000, the wait is 60 at 940 and 0 at 1005, which means
        // free. A due time of 0, the value before the server has told one, is free as well.
        var wait = Math.Max(0, due - Auxiliary.GetNowTime());
        isShowTime = wait > 0;
        timeTxt.Object.Active = isShowTime;
        timeTxt.text = Quiet + FerrowUtil.TimeLeft(wait) + TI18N.GetLang(untilFree) + "[-]" + left;
        leftBtn.text = isShowTime ? caption : free;
    }

    /// <summary>
    /// A price of 10 with 7 in hand gives 3, with 12 in hand 0; so 0 means that it can be paid.
    /// </summary>
    private static long MissingFor((MoneyType Money, int Count) price) =>
        Math.Max(0, price.Count - Goods.GetMoneyCount(price.Money));

    private static void ShowPrice(GUISingleSprite sprite, GUISingleLabel label, (MoneyType Money, int Count) price)
    {
        sprite.spriteName = Goods.GetMoneyIconNameByType(price.Money);
        label.text = FerrowUtil.Amount(price.Count);
    }

    private void OnMoney(MoneyType type, long total) => Refresh();

    private void RingOnce()
    {
        // Time may have passed since the last refresh, so whether the call is free is settled at
        // the press.
        ShowTime();
        Ring(1, once, !isShowTime);
    }

    private void Ring(int count, (MoneyType Money, int Count) price, bool isFree)
    {
        // Stands before the checks, so presses that lead to no call are noted too.
        BuriedPointMgr.BuriedPointCall(ModuleType.DrawCard, ModuleInstructType.AltarCli, true,
            $"type: {Remark}{(count == 1 ? "单次" : "十连")}");
        // isShow is shared by all bells: while one call is under way or being revealed, none of
        // them begins another.
        if (LotteryInfoModel.isShow || !CityWays.Enter(Function))
            return;
        // A free call skips the price. Otherwise exactly what lacks is offered, and isShow stays
        // unset, so the player can press again after buying.
        if (!isFree && MissingFor(price) is > 0 and var missing)
        {
            UIShopMallPropDetailModel.Offer(price.Money, missing);
            return;
        }

        // Set before the request goes out, so that a second press stops at the check above.
        LotteryInfoModel.isShow = true;
        // The panel, if there is one, gets what it needs about this call before the request is
        // sent. The order of the entries matters, as they are passed without names. The last one
        // counts from 0: DiamondLottery, 2, gives 1.
        UILottery.instance.Alive()?.MemoryLorroyResult([count, Kind, price.Count, nameLabel.text, icon.spriteName,
            quality.spriteName, (int)Kind - 1]);
        ClientSendDataMgr.GetSingle().GetLotterySend().LotteryRequest(Kind, count, isFree ? CostType.Free : CostType.Cost);
    }
}

/// <summary>The calling bell: five pulls a day are free.</summary>
public sealed class UIGoldLottery : DrawView
{
    private const string Good = "[7BE07A]";

    /// <summary>
    /// After 3 calls 2 are left; 5 or more leave 0, never less.
    /// </summary>
    public int FreeCount => Math.Max(0, LotteryInfoModel.FreeGoldDraws - Model.goldDrawCount);

    protected override LotteryType Kind => LotteryType.GoldLottery;

    protected override int Function => 33;

    protected override int Included => 101194;

    protected override string Remark => "金币";

    protected override ((MoneyType Money, int Count) Once, (MoneyType Money, int Count) Ten, long Gift) Read() => ReadAltar(3, 4);

    protected override void ShowTime()
    {
        var left = $"({FreeCount}/{LotteryInfoModel.FreeGoldDraws})";
        ShowWait(Model.goldTime, 101548, $"{Good}{left}[-]", TI18N.GetLang(101198) + left);
        // goldTime can be past although today's free calls are used up. ShowWait would then call
        // the bell free, so its findings are overruled: no time, the usual caption, and a price to
        // pay.
        if (FreeCount == 0)
        {
            isShowTime = true;
            timeTxt.Object.Active = false;
            leftBtn.text = caption;
        }

        // Comes last, because the lines above may still change isShowTime.
        UILottery.CheckRedPoint(point, 1, !isShowTime);
    }

    internal static ((MoneyType Money, int Count) Once, (MoneyType Money, int Count) Ten, long Gift) ReadAltar(int once, int ten)
    {
        // Both rows must exist, as nothing here catches a missing one. The rare bell uses this
        // too, with rows 1 and 2.
        var (one, many) = (DatasManager.Instance.GetData<AltarLotteryData>(once)!,
            DatasManager.Instance.GetData<AltarLotteryData>(ten)!);
        // The first value of the first show entry in the loot of the single call; 0 when the row
        // or either entry is missing. The loot of ten calls isn't looked at.
        var gift = DatasManager.Instance.GetData<LootData>(one.give)?.show.FirstOrDefault()?.value.FirstOrDefault() ?? 0;
        return (PriceOf(one.buyType, one.buyConsume), PriceOf(many.buyType, many.buyConsume), gift);
    }
}

/// <summary>The rare bell: one pull a week is free.</summary>
public sealed class UIDiamondLottery : DrawView
{
    private const double Day = 24 * 60 * 60;

    /// <summary>What stands below the bell's name when the free pull is near.</summary>
    private string? usualAbout;

    protected override LotteryType Kind => LotteryType.DiamondLottery;

    protected override int Function => 35;

    protected override int Included => 101186;

    protected override string Remark => "钻石";

    protected override ((MoneyType Money, int Count) Once, (MoneyType Money, int Count) Ten, long Gift) Read() =>
        UIGoldLottery.ReadAltar(1, 2);

    protected override void ShowTime()
    {
        ShowWait(Model.diamondTime, 101188, "", TI18N.GetLang(101190));

        // Nobody reckons with 167 hours.
        var about = Object.Find<Label>("About");
        // Kept on the first run only, before the line below can replace the text; a later run
        // would store the days instead.
        usualAbout ??= about.Text;
        // 167 hours are 6.96 days and show as 7; 36 hours are 1.5 and show as 2. Below that, and
        // once the time is past, the usual text stands.
        var days = (int)Math.Round((Model.diamondTime - Auxiliary.GetNowTime()) / Day);
        about.Text = days > 1 && CityWays.IsOpen(Function) ? string.Format(TI18N.GetLang("RareBellInDays"), days) : usualAbout;
        UILottery.CheckRedPoint(point, 2, !isShowTime && CityWays.IsOpen(Function));
    }
}

/// <summary>The bell that brings tokens, above all those of the heroes who are featured.</summary>
public sealed class UISoulLottery : DrawView
{
    public GUISingleMultList multList;
    public GUISingleSprite ssHeroFram, ssIcon;

    protected override LotteryType Kind => LotteryType.LotterySoul;

    protected override int Function => 31;

    protected override int Included => 101209;

    protected override string Remark => "魂匣";

    public void RefrenshRefreshSoulCard() => ShowFeatured(multList, ssHeroFram, ssIcon);

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RefrenshRefreshSoulCard();
    }

    protected override ((MoneyType Money, int Count) Once, (MoneyType Money, int Count) Ten, long Gift) Read()
    {
        // Type 2 is the single call and type 3 the ten. buy_consume holds the money first and the
        // count second. Unlike in ReadAltar, the gift is the row's own id, with no loot looked up.
        var rows = QvDataNodeTable<SoulDrawNode>.GetSingleton();
        var (one, many) = (rows.FindDataByType(2)!, rows.FindDataByType(3)!);
        return (PriceOf(one.buy_consume[0], one.buy_consume[1]), PriceOf(many.buy_consume[0], many.buy_consume[1]), one.id);
    }

    /// <summary>Shows who is featured: one hero, and the tokens of three others.</summary>
    internal static void ShowFeatured(GUISingleMultList tokens, GUISingleSprite frame, GUISingleSprite icon)
    {
        // With fewer than three tokens the cells keep what they showed before.
        if (Model.hotList.Count > 2)
        {
            tokens.InSize(3, 3);
            tokens.Info([.. Model.hotList]);
        }

        var card = Model.hero_card;
        frame.Object.Active = icon.Object.Active = card is { Id: not 0 };
        // No card, or one with id 0, has just hidden frame and icon; leaving here keeps card.Node
        // from being read without a card.
        if (card is not { Id: not 0 })
            return;
        // The frame follows the rarity of the hero that the card's target_id names, while the icon
        // is that of the card itself.
        GameLibrary.ChangeHeroRarityIcon(frame, new HeroData(card.Node.target_id));
        PetLook.ShowIcon(icon, card.Id);
    }
}

/// <summary>Lets the player have others featured, for diamonds and so often a day as the VIP level allows.</summary>
public sealed class HotHeroView : GUIBase
{
    /// <summary>
    /// Sent as refreshType. CLotteryHandle tells the answers apart by the same two numbers, so both
    /// pairs must change together.
    /// </summary>
    private const int Tokens = 1;
    private const int Hero = 2;

    public GUISingleLabel sRefreshMoney, sSRefreshMoney;
    public GUISingleMultList multList;
    public GUISingleButton sRefreshBtn, sSRefreshBtn;
    public GUISingleSprite ssHeroFram, ssIcon;

    private static LotteryInfoModel Model => LotteryInfoModel.Instance;

    /// <summary>
    /// A VIP level without a row allows 0 refreshes, which disables both buttons.
    /// </summary>
    private static int Most =>
        Tables.Row<VipNode>(playerData.GetInstance().selfData.vip)?.soulbox_refresh ?? 0;

    private static ResetLaterNode? Prices => Tables.Row<ResetLaterNode>(1);

    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    public void RefreshData()
    {
        ShowButton(sRefreshBtn, sRefreshMoney, 101174, Model.sRefreshSoulCardTimes, Prices?.s_refresh);
        ShowButton(sSRefreshBtn, sSRefreshMoney, 101175, Model.ssRefreshSoulCardTimes, Prices?.ss_refresh);
        UISoulLottery.ShowFeatured(multList, ssHeroFram, ssIcon);
    }

    protected override void Init()
    {
        // The lambdas read count and prices at the press, so they needn't be set again after a
        // refresh.
        sRefreshBtn.onClick = static () => Ask(Tokens, Model.sRefreshSoulCardTimes, Prices?.s_refresh, 101181, 101182);
        sSRefreshBtn.onClick = static () => Ask(Hero, Model.ssRefreshSoulCardTimes, Prices?.ss_refresh, 101176, 101177);
    }

    protected override void ShowHandler() => RefreshData();

    protected override void SetDepthToTop()
    {
    }

    /// <summary>
    /// The price rises with the refreshes already used, and the last one holds from then on: with
    /// 10, 20, 50, the first costs 10, the third 50 and the sixth 50 too. Without prices it is 0.
    /// </summary>
    private static int PriceOf(int used, int[]? prices) =>
        prices is { Length: > 0 } ? prices[Math.Clamp(used, 0, prices.Length - 1)] : 0;

    private static void ShowButton(GUISingleButton button, GUISingleLabel price, int caption, int used, int[]? prices)
    {
        button.text = $"{TI18N.GetLang(caption)}{used}/{Most})";
        button.state = used < Most ? ButtonState.Normal : ButtonState.Disabled;
        price.text = FerrowUtil.Amount(PriceOf(used, prices));
    }

    private static void Ask(int kind, int used, int[]? prices, int before, int behind)
    {
        // Checked again at the press, whatever state the button was last given.
        if (used >= Most)
            return;
        var price = PriceOf(used, prices);
        // Diamonds equal to the price are enough.
        if (playerData.GetInstance().baginfo.diamond < price)
        {
            Control.Tip(101185);
            return;
        }

        // Nothing is sent until the player agrees, and then only the kind, not the price shown.
        HintBox.Instance.InitUI(TI18N.GetLang(before) + price + TI18N.GetLang(behind),
            () => ClientSendDataMgr.GetSingle().GetLotterHotSend().RefreshRequest(kind), null, "确认", "取消");
    }
}
