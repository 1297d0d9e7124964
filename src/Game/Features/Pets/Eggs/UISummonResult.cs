/*
 * Reveals the things in PetModel.summonItemList one by one, and lets the player buy the same
 * again. ShowItem fills the rows and starts a chain: ShowItemHandle moves _index on, and ShowInfo
 * shows that row after a short pause. A row with an ordinary thing calls ShowItemHandle itself,
 * while a pet opens UILottryPetEffect, which calls it when tapped away. Model.isShow keeps the
 * buttons locked meanwhile, until the last row's timer clears it. Rows and greeting reach this
 * panel through the static instance, so there can be one such panel at a time.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What came out of the eggs, one after the other. Each pet is greeted before the next egg opens.</summary>
public sealed class UISummonResult : GUIBase
{
    /// <summary>
    /// Pause between one thing and the next.
    /// </summary>
    private const float NextSeconds = 0.2f;

    public static UISummonResult? instance;

    public GUISingleButton buyBtn, oKBtn;
    public GUISingleLabel priceTxt, countTxt, nameTxt, buyGiveTip;
    public GUISingleSprite moneySprite, icon, quality;

    /// <summary>The place that is being revealed.</summary>
    public int _index = -1;

    /// <summary>Eggs at once, and what they cost.</summary>
    public int mBuyCount, mPrice;
    public MoneyType mLotteryType;

    /// <summary>The gift that comes with them.</summary>
    public long itemId;

    /// <summary>0 eggs of the harbour, 1 from afar.</summary>
    public int eddType;
    public string btnDes = "";

    private RevealRows<UISummonResultItem> rows;

    /// <summary>Covers everything while an egg hatches.</summary>
    private SceneObject hatching;

    private static PetModel Model => PetModel.Instance;

    protected override uint[] HearsOf => [MessageID.pets_buy_cookie_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UISummonResult;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // The first purchase is not handled here: the egg panel opens this one for it. This is for
        // buying again while the result is on screen.
        if (messageID != MessageID.pets_buy_cookie_ret || !Object.Active)
            return;
        // Covers the panel and keeps it locked until ShowItem uncovers it.
        Model.isShow = hatching.Active = true;
        HeroPosEmbattle.Make().Alive()?.ShowPetSummon(eddType, PosType.None);
    }

    /// <summary>The egg has opened: reveals what was in it.</summary>
    public void ShowItem()
    {
        hatching.Active = false;
        // Before the first place, so that the first step of ShowItemHandle lands on 0.
        _index = -1;
        SetCanRepeat(false);
        priceTxt.text = FerrowUtil.Amount(mPrice);
        (buyBtn.text, countTxt.text) = (btnDes, $"{mBuyCount}");
        PetLook.ShowIcon(moneySprite, PetLook.Goods.GetMoneyId(mLotteryType));
        // The gift may be 0 or an unknown id. Its picture and name are set only for an id in the
        // library, as ItemData needs a row to read from.
        if (GameLibrary.Instance().ItemStateList.ContainsKey(itemId))
        {
            var gift = new ItemData(itemId);
            quality.spriteName = gift.GradIconName;
            nameTxt.text = gift.Node.name ?? "";
            PetLook.ShowIcon(icon, itemId);
        }

        // Comes last because it starts the reveal, and an empty list ends here.
        CreatItemData();
    }

    /// <summary>Goes on to the next one.</summary>
    public void ShowItemHandle()
    {
        // With 10 things the index runs from -1 to 9, and the call after that finds no next one
        // and ends the chain. With a single thing, the second call already ends it.
        if (_index < Model.summonItemList.Count - 1)
        {
            _index++;
            // ShowInfo reads _index when it runs, not when it is planned. Two calls within the
            // pause would show the later row twice and skip the earlier one, so each row must go
            // on just once.
            CallLater(ShowInfo, NextSeconds);
            return;
        }

        _index = 0;
        // The button looks ready now, but Model.isShow may still hold taps back until the last
        // row's timer has run.
        SetCanRepeat(true);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        hatching = Object.Find("Hatching")!;
        buyBtn.onClick = OnBuyBtnClick;
        oKBtn.onClick = OnOkBtnClick;
    }

    protected override void Init()
    {
        rows = new RevealRows<UISummonResultItem>(Object);
        (buyGiveTip.text, oKBtn.text) = (PetLook.Words("CW_ZH_019"), PetLook.Words("CW_ZH_018"));
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Matches the number, order and exact boxed types of what PetSummonPanelCtrl.Hatch packs.
        // An int where a long is expected fails as well. On a mismatch the lock is freed before
        // closing, or the egg panel would refuse further taps.
        if (uiParams is not [int count, MoneyType money, int price, long gift, int kind, string caption])
        {
            Model.isShow = false;
            Control.HideGUI(GetUIKey());
            return;
        }

        (mBuyCount, mLotteryType, mPrice, itemId, eddType, btnDes) = (count, money, price, gift, kind, caption);
    }

    protected override void OnLoadData()
    {
        if (SublineTaskManager.Instance.currTaskId == 13603)
            SublineTaskManager.Instance.GoOn(4);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        // Closing in the middle of a reveal must free the lock too.
        Model.isShow = false;
    }

    /// <summary>
    /// While things are being revealed the button is off. Afterwards it is normal, or dark but
    /// still clickable if the money is short, because that tap leads to the offer in OnBuyBtnClick.
    /// </summary>
    private void SetCanRepeat(bool canRepeat)
    {
        var isShort = PetLook.Goods.GetMoneyCount(mLotteryType) < mPrice;
        buyBtn.state = canRepeat ? isShort ? ButtonState.CanClickDisabled : ButtonState.Normal : ButtonState.Disabled;
    }

    private void CreatItemData()
    {
        var items = Model.summonItemList;
        // With no rows, no row's timer could free the lock, so it is done here.
        if (items.Count == 0)
        {
            Model.isShow = false;
            return;
        }

        rows.Fill(items);
        ShowItemHandle();
    }

    private void ShowInfo() => rows.Show(_index);

    private void OnBuyBtnClick()
    {
        if (Model.isShow)
            return;
        // Above 0 the player is short: a price of 10 with 4 in the purse gives 6. The cases with a
        // shortage must stand before the plain ones, which would otherwise catch the same money
        // types and send the request. Other money types do nothing.
        var missing = mPrice - PetLook.Goods.GetMoneyCount(mLotteryType);
        switch (mLotteryType)
        {
            case MoneyType.Gold when missing > 0:
                FerrowUtil.ShowNeedGold(HintBox.Instance);
                break;
            case MoneyType.Diamond when missing > 0:
                FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
                break;
            case MoneyType.PetLowScroll or MoneyType.PetHighScroll when missing > 0:
                UIShopMallPropDetailModel.Offer(mLotteryType, missing);
                break;
            // Scrolls are asked for under the money type of their kind of egg: low scrolls go with
            // Gold, high scrolls with Diamond.
            case MoneyType.Gold or MoneyType.PetLowScroll:
                LotteryRequest(MoneyType.Gold, mBuyCount);
                break;
            case MoneyType.Diamond or MoneyType.PetHighScroll:
                LotteryRequest(MoneyType.Diamond, mBuyCount);
                break;
        }
    }

    /// <summary>
    /// Sends the number of the MoneyType as the kind, so renumbering that enum would change the
    /// request. The final 0 says that it is not a free egg. The lock is set before sending and
    /// stops a second tap.
    /// </summary>
    private static void LotteryRequest(MoneyType kind, int count)
    {
        Model.isShow = true;
        PetLook.Send.SendGetPetFodder((byte)kind, (byte)count, 0);
    }

    private void OnOkBtnClick()
    {
        // The panel cannot be left with this button until the last thing has been shown.
        if (Model.isShow)
            return;
        Control.HideGUI(GetUIKey());
        if (SublineTaskManager.Instance.currTaskId == 13604)
            SublineTaskManager.Instance.GoOn(5);
    }
}

/// <summary>One thing that came out of an egg.</summary>
public sealed class UISummonResultItem : Component, IRevealRow
{
    /// <summary>
    /// The light's duration, then how long the last row keeps the lock: longer after a pet than
    /// after another thing.
    /// </summary>
    private const float LightSeconds = 1;
    private const float GreetingSeconds = 1;
    private const float RestSeconds = 0.4f;

    public Sprite icon, frame;
    public Label count, nameTxt;
    public GUISingleSpriteGroup star;

    /// <summary>Light around it when it appears.</summary>
    public SceneObject effect;
    public ItemData? voo;
    public int index;
    public long petId;
    public bool isInit;

    private static PetModel Model => PetModel.Instance;

    /// <summary>
    /// Has to run before the row is shown. OnEnabled skips rows that are not set up, because
    /// ShowHandler uses the parts found here.
    /// </summary>
    public void Init(int index)
    {
        this.index = index;
        frame = GetComponent<Sprite>()!;
        icon = Object.Find<Sprite>("Icon");
        count = Object.Find<Label>("Count");
        nameTxt = Object.Find<Label>("NameTxt");
        star = Object.Find<GUISingleSpriteGroup>("Star");
        effect = Object.Find("UI_huodejiangli")!;
        isInit = true;
    }

    /// <summary>
    /// Keeps the thing and hides the row. Being made active later is what runs OnEnabled and with
    /// it the reveal, so the row must start out inactive.
    /// </summary>
    public void Info(ItemData item)
    {
        voo = item;
        Object.Active = false;
    }

    public void RevertIsShow()
    {
        // Only the last row frees the lock: of 10 things, the one with index 9. Every row plans
        // this call, and for the others it does nothing.
        if (index + 1 == Model.summonItemList.Count)
            Model.isShow = false;
    }

    protected override void OnEnabled()
    {
        if (isInit && voo != null)
            ShowHandler(voo);
    }

    private void ShowHandler(ItemData item)
    {
        var row = item.Node;
        count.Text = item.Count > 1 ? FerrowUtil.Amount(item.Count) : "";
        nameTxt.Text = row.name ?? "";
        (icon.Atlas, icon.SpriteName, frame.SpriteName) = (item.UiAtlas, item.IconName, item.GradIconName);
        effect.Active = true;
        CallLater(() => effect.Active = false, LightSeconds);
        PetLook.Say("item");
        if (row.types != (int)ItemType.Pet)
        {
            star.IsShow(0);
            // An ordinary thing needs no tap, so the chain goes on at once. The lock is freed
            // separately after the rest below, if this was the last row.
            UISummonResult.instance.Alive()?.ShowItemHandle();
            CallLater(RevertIsShow, RestSeconds);
            return;
        }

        // The list holds pets as items. Adding this offset to the item id gives the id in the
        // PetNode table.
        petId = item.Id + PetModel.petIdInterconversionPetItemId;
        star.IsShow(Tables.Row<PetNode>(petId)?.star ?? 0);
        // The chain is not continued here: the greeting calls ShowItemHandle when it is tapped
        // away, so the next egg waits for the player.
        Control.ShowGUI(UIPanelID.UILottryPetEffect, [petId]);
        petId = 0;
        CallLater(RevertIsShow, GreetingSeconds);
    }
}

/// <summary>The moment in which a pet hatches: its name and its first words. A tap after the first second goes on.</summary>
public sealed class UILottryPetEffect : GUIBase
{
    /// <summary>
    /// Time before a tap counts, so that a tap meant for the panel beneath does not skip the
    /// greeting.
    /// </summary>
    private const float LeastSeconds = 1;

    public static UILottryPetEffect? instance;

    /// <summary>The whole screen.</summary>
    public GUISingleSprite spriteBtn;
    public GUISingleSprite nameBg;
    public GUISingleSpriteGroup star;
    public GUISingleLabel des;

    public long mID;
    public string? mName, mDes;
    public int mStar = 1;

    /// <summary>The panel may be tapped away.</summary>
    public bool isShow;

    public override UIPanelID GetUIKey() => UIPanelID.UILottryPetEffect;

    /// <summary>
    /// Fills name, stars and words from the pet's row and then puts the pet on the stage. An
    /// unknown id leaves the fields as they are.
    /// </summary>
    public void GetInfo(long id)
    {
        if (Tables.Row<PetNode>(id) is not { } row)
            return;
        mStar = row.star;
        mName = PetLook.Goods.JointNameColour(row.name, (GradeType)row.grade, 0);
        // One of the pet's lines by chance. A pet without lines gets null, which is shown as no
        // text.
        mDes = row.leisureDialogue.Count > 0 ? row.leisureDialogue[Looks.Range(0, row.leisureDialogue.Count)] : null;
        ShowPetInfo(row);
    }

    public void ShowPetInfo(PetNode row)
    {
        // Without a stage the greeting still shows name and words, just no model.
        if (HeroPosEmbattle.Make().Alive() is not { } stage)
            return;
        stage.ShowPetSummon(row.id, PosType.PetSummon);
        stage.CreatModelFromModelNodeByID(null, row.model_id, PosType.PetSummon, ModelDataType.PetLottryShow, null);
    }

    protected override void Init()
    {
        instance = this;
        spriteBtn.onClick = SpriteBtn;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // The id is turned into text and parsed again, so a boxed long and a string are both
        // accepted.
        mID = FerrowUtil.StringToLong($"{uiParams?.ElementAtOrDefault(0)}");
        GetInfo(mID);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Name and stars must be there for the greeting to be filled in. The timer below starts
        // regardless, so the panel can be tapped away even when the id was unknown.
        if (mName != null && mStar != 0)
        {
            nameBg.text = mName;
            star.IsShow(mStar);
            des.text = mDes ?? "";
            PetLook.Say("hero-joins");
        }

        CallLaterInRealTime(() => isShow = true, LeastSeconds);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        (mID, mDes, mStar) = (0, null, 1);
        // Takes the model that ShowPetInfo made off the stage again, if the stage still exists.
        HeroPosEmbattle.instance.Alive()?.DestryModel();
    }

    private void SpriteBtn()
    {
        if (!isShow)
            return;
        // Goes on to the next thing before hiding. The pause runs on the result panel and not on
        // this one, so hiding this panel does not cut it short.
        UISummonResult.instance.Alive()?.ShowItemHandle();
        Control.HideGUI(GetUIKey());
    }
}
