/*
 * Reveals the things in LotteryInfoModel.itemList one by one, then offers to repeat the call or
 * leave. ShowItem fills the rows and ShowItemHandle switches on the next one, whose UILotteryItem
 * then fills itself. A plain thing calls ShowItemHandle at once; a hero opens UILottryHeroEffect,
 * whose tap comes back through GoOnAfterGreeting. LotteryInfoModel.isShow holds back both buttons
 * until the last row clears it. A repeat sends a request, and its answer starts the chain anew in
 * ReceiveData.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a call brought, one thing after the other. Each hero is greeted before the next thing comes.</summary>
public sealed class UIResultLottery : GUIBase
{
    private const float NextSeconds = 0.2f;
    private const float RepeatSeconds = 0.3f;

    public static UIResultLottery? instance;

    public GUISingleButton buyBtn, oKBtn;
    public GUISingleLabel priceTxt, countTxt, nameTxt;
    public GUISingleSprite moneySprite, icon, quality;

    /// <summary>What is in a sack that came alone.</summary>
    public Label about;

    private RevealRows<UILotteryItem> rows;

    /// <summary>The place that is being revealed.</summary>
    private int _index = -1;
    /// <summary>
    /// Kept from SetUI, so that a repeat asks for the same count and rings with the same boxType.
    /// </summary>
    private int mBuyCount, mPrice, boxType;
    private LotteryType mLotteryType;

    /// <summary>Covers everything while the bell rings.</summary>
    private SceneObject opening;

    /// <summary>The bell rings, or somebody who came is being greeted.</summary>
    internal static bool IsRevealing =>
        instance.Alive() is { opening.Active: true } || UILottryHeroEffect.instance.Alive() is { Object.ActiveInTree: true };

    private MoneyType Tickets => GetMoneyTypeFromLotteryType(mLotteryType);

    /// <summary>
    /// Tickets still lacking: a price of 10 with 7 in hand gives 3, with 12 gives 0. It is worked
    /// out at each use, so it follows the player's money.
    /// </summary>
    private long Missing => Math.Max(0, mPrice - GoodsDataOperation.Instance.GetMoneyCount(Tickets));

    protected override uint[] HearsOf => [MessageID.common_lucky_gamble_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIResultLottery;

    /// <summary>What the button says that repeats a draw: who can't pay for it is led to the shop.</summary>
    internal static string TextOfRepeat(int count, bool isPaid) => !isPaid ? TI18N.GetLang("BuyMoreTickets")
        : count == 1 ? TI18N.GetLang("CW_CW_040") : TI18N.GetLang(101205) + count + TI18N.GetLang(101206);

    public static MoneyType GetMoneyTypeFromLotteryType(LotteryType type) => type switch
    {
        LotteryType.LotterySoul => MoneyType.SoulBoxScroll,
        LotteryType.DiamondLottery => MoneyType.DiamondScroll,
        _ => MoneyType.CoinScroll,
    };

    /// <summary>
    /// Answers a repeat. UILottery hears the same message, but its uiParams were used up by the
    /// first result, so it opens nothing.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        if (LotteryInfoModel.Instance.itemList.Count == 0)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        // Stays on until ShowItem takes it off. With a stage the bell rings first and ShowItem is
        // left for later; without one it follows at once.
        opening.Active = true;
        if (HeroPosEmbattle.Make().Alive() is { } stage)
            stage.ShowLottryAnimaEffect(PosType.Lorry, boxType);
        else
            ShowItem();
    }

    /// <summary>The bell has been heard: reveals what came.</summary>
    public void ShowItem()
    {
        opening.Active = false;
        _index = -1;
        // Disabled also tells OnMoney to leave the button alone until the chain has ended.
        buyBtn.state = ButtonState.Disabled;
        var items = LotteryInfoModel.Instance.itemList;
        // Must be set before Fill: each row's Info reads it for its size, and RevertIsShow finds
        // the last row by it.
        LotteryInfoModel.lotteryCount = items.Count;
        rows.Fill(items);
        about.Text = items is [var only] && only.Node.types == (int)ItemType.JewelBox ? only.Node.describe ?? "" : "";
        ShowItemHandle();
    }

    /// <summary>Goes on to the next thing.</summary>
    public void ShowItemHandle()
    {
        // With three things, _index goes from -1 to 0 at once, then to 1 and 2 after a pause each;
        // the fourth call finds nothing left and wakes the button. Each call moves one place, so a
        // thing may call this only once.
        if (_index < LotteryInfoModel.Instance.itemList.Count - 1)
        {
            _index++;
            if (_index == 0)
                ShowInfo(); // the empty page isn't worth a look
            else
                CallLater(ShowInfo, NextSeconds);
            return;
        }

        _index = 0;
        CallLater(EnableBuyButton, RepeatSeconds);
    }

    /// <summary>
    /// Somebody new who came alone has been met: the page that would show them again goes, and the bell can be rung again.
    /// </summary>
    internal void GoOnAfterGreeting()
    {
        // Matches exactly one thing that wasn't converted. A converted hero, or one among several,
        // goes on along the chain.
        if (LotteryInfoModel.Instance.itemList is [{ IsConverted: false }])
            Leave();
        else
            ShowItemHandle();
    }

    /// <summary>Nothing came of ringing once more.</summary>
    public void GiveUp() => EnableBuyButton();

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        (opening, rows) = (Object.Find("Opening")!, new RevealRows<UILotteryItem>(Object));
        buyBtn.onClick = OnBuyClick;
        oKBtn.onClick = OnOkClick;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Needs exactly these seven values, in this order and of these types. Anything else closes
        // the page and clears isShow, so that the bells aren't held back.
        if (uiParams is not [int count, LotteryType type, int price, string name, string picture, string frame, int chest])
        {
            LotteryInfoModel.isShow = false;
            Control.HideGUI(GetUIKey());
            return;
        }

        (mBuyCount, mLotteryType, mPrice, boxType) = (count, type, price, chest);
        (nameTxt.text, icon.spriteName, quality.spriteName) = (name, picture, frame);
        (priceTxt.text, countTxt.text) = ($"{price}", $"{count}");
        buyBtn.text = TextOfRepeat(count, Missing == 0);
        moneySprite.spriteName = GoodsDataOperation.Instance.GetMoneyIconNameByType(Tickets);
        if (Missing > 0 && UI_Setting.IsQuiet)
            LeaveOutRepeat();
    }

    /// <summary>Who is new isn't sold anything: without a ticket there is only the way back.</summary>
    private void LeaveOutRepeat()
    {
        buyBtn.Object.Active = priceTxt.Object.Active = moneySprite.Object.Active = false;
        oKBtn.Object.LocalPosition = oKBtn.Object.LocalPosition with { X = 0 };
    }

    protected override void OnLoadData()
    {
        // Paired with the removal in OnRelease.
        playerData.GetInstance().ChangeMoneyEvent += OnMoney;
        // Without a stage there is no bell to wait for, so the reveal starts here.
        if (HeroPosEmbattle.instance == null)
            ShowItem();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        playerData.GetInstance().ChangeMoneyEvent -= OnMoney;
        LotteryInfoModel.isShow = false;
    }

    /// <summary>
    /// Reads _index when the timer fires, not when it was set.
    /// </summary>
    private void ShowInfo() => rows.Show(_index);

    private void EnableBuyButton()
    {
        // A player who is short can still click, because that click leads to the shop in
        // OnBuyClick.
        buyBtn.state = Missing > 0 ? ButtonState.CanClickDisabled : ButtonState.Normal;
        buyBtn.text = TextOfRepeat(mBuyCount, Missing == 0);
    }

    private void OnMoney(MoneyType type, long total)
    {
        // Other money doesn't matter here, and a button that is Disabled waits for a reveal or an
        // answer, so money must not wake it early.
        if (type == Tickets && buyBtn.state != ButtonState.Disabled)
            EnableBuyButton();
    }

    private void OnBuyClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.DrawCard, ModuleInstructType.DrawCard_ResultCli, true);
        // After a plain last thing the button wakes in 0.3 seconds, but isShow falls only after
        // 0.5; a click in between does nothing.
        if (LotteryInfoModel.isShow)
            return;
        if (Missing > 0)
        {
            UIShopMallPropDetailModel.Offer(Tickets, Missing);
            return;
        }

        // Set before the request goes out, so a second click can't send another. UILottery.GiveUp
        // clears it when nothing comes of the call.
        LotteryInfoModel.isShow = true;
        buyBtn.state = ButtonState.Disabled;
        ClientSendDataMgr.GetSingle().GetLotterySend().LotteryRequest(mLotteryType, mBuyCount, CostType.Cost);
    }

    private void OnOkClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.DrawCard, ModuleInstructType.DrawCard_ResultCli, true);
        if (!LotteryInfoModel.isShow)
            Leave();
    }

    private void Leave()
    {
        Control.HideGUI(GetUIKey());
        if (SublineTaskManager.Instance.currTaskId is 10605 or 10205)
            SublineTaskManager.Instance.GoOn(5);
    }
}

/// <summary>One thing that a call brought.</summary>
public sealed class UILotteryItem : Component, IRevealRow
{
    private const float LightSeconds = 1;
    private const float GreetingSeconds = 1;
    private const float RestSeconds = 0.5f;

    /// <summary>What comes alone is larger.</summary>
    private const float SizeAlone = 1.5f;

    public Table grid;
    public SceneObject[] star;

    /// <summary>Its place in the list.</summary>
    private int index;
    private Sprite icon, frame, point, rarity;
    private Label count, nameTxt;

    /// <summary>Light around it when it appears.</summary>
    private SceneObject effect;
    /// <summary>
    /// Null until Info has run. A row that is switched on while being copied therefore shows
    /// nothing, as Init hasn't found its widgets yet.
    /// </summary>
    private LotteryItemData? voo;

    public void Init(int index)
    {
        this.index = index;
        frame = GetComponent<Sprite>()!;
        icon = Object.Find<Sprite>("Icon");
        point = Object.Find<Sprite>("Point");
        rarity = Object.Find<Sprite>("Rarity");
        count = Object.Find<Label>("Count");
        nameTxt = Object.Find<Label>("NameTxt");
        effect = Object.Find("UI_huodejiangli")!;
    }

    public void Info(ItemData item)
    {
        // Has to be off, so that RevealRows.Show really switches it on and OnEnabled runs.
        Object.Active = false;
        Object.LocalScale = Vector3.One * (LotteryInfoModel.lotteryCount == 1 ? SizeAlone : 1);
        voo = (LotteryItemData)item;
    }

    protected override void OnEnabled()
    {
        if (voo != null)
            Show(voo);
    }

    private void Show(LotteryItemData item)
    {
        var row = item.Node;
        // Stays null for whatever isn't a hero card, and for a card whose hero isn't found; both
        // are then treated as plain things.
        var hero = row.types == (int)ItemType.HeroCard ? DatasManager.Instance.GetData<PB_Datas.HeroPbData>(row.target_id) : null;
        var isNew = hero != null && !item.IsConverted;
        point.Object.Active = item.IsConverted || row.types is (int)ItemType.SoulStone or (int)ItemType.Debris;
        point.SpriteName = row.types == (int)ItemType.Debris ? "materialdebris" : "linghunshi";
        // A converted hero shows the amount they were turned into, a new one no number, and
        // anything else its own count.
        count.Text = item.IsConverted ? FerrowUtil.Amount(item.conv_at) : isNew ? "" : FerrowUtil.Amount(item.Count);
        // The name is that of what a converted hero became, while icon and frame below stay those
        // of the item itself.
        nameTxt.Text = ThingUse.Of(item.IsConverted ? new ItemData(item.conv_id) : item);
        (icon.Atlas, icon.SpriteName, frame.SpriteName) = (item.UiAtlas, item.IconName, item.GradIconName);
        // With an initStar of 3, places 0 to 2 light up. Without a new hero every star is off, and
        // hero isn't read.
        foreach (var (place, one) in star.Index())
            one.Active = isNew && place < hero!.initStar;
        grid.LayOut();
        rarity.Object.Active = isNew;
        rarity.SpriteName = HeroAttributeData.Instance.GetHeroType(hero?.rarity ?? 0);
        effect.Active = true;
        CallLater(() => effect.Active = false, LightSeconds);
        PetLook.Say(item.GradeTYPE >= GradeType.Purple ? "lottery-reveal" : "item");
        // Nobody has to tap for a plain thing, so it calls the next one itself. For a hero the
        // chain rests until the greeting is tapped away.
        if (hero == null)
        {
            UIResultLottery.instance.Alive()?.ShowItemHandle();
            CallLater(RevertIsShow, RestSeconds);
            return;
        }

        if (isNew)
            LineUps.Welcome(row.target_id);
        Control.ShowGUI(UIPanelID.UILottryHeroEffect,
            [row.target_id, ShowHeroEffectType.Lottry, item.IsConverted ? HeroOrSoul.Soul : HeroOrSoul.Hero, item.IsConverted]);
        // Counts from the opening of the greeting, not from the tap that ends it.
        CallLater(RevertIsShow, GreetingSeconds);
    }

    /// <summary>After the last one the player may ring again.</summary>
    private void RevertIsShow()
    {
        // Each row comes here, but only the last matches: index 9 of 10. Setting the count to 0
        // keeps any row from matching again until ShowItem sets it anew.
        if (index + 1 == LotteryInfoModel.lotteryCount)
            (LotteryInfoModel.lotteryCount, LotteryInfoModel.isShow) = (0, false);
    }
}
