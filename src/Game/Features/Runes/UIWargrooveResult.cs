/*
 * Reveals the carved things one by one and then lets the player carve the same number again. SetUI
 * takes count, money and price, ShowHandler locks the repeat button, and ShowItems fills the row
 * objects from the model's itemList. ShowItemHandle then calls itself by timer until the last
 * thing is out and EndDraw unlocks the buttons. The model's isShow flag blocks both buttons until
 * EndDraw clears it.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What was carved, one thing after the other, and the same once more.</summary>
public sealed class UIWargrooveResult : GUIBase
{
    private const float Pause = 0.2f;
    private const float LastPause = 0.4f;

    public static UIWargrooveResult? instance;

    public GUISingleButton buyBtn;
    public GUISingleButton oKBtn;
    public GUISingleSprite moneySprite;
    public GUISingleLabel priceTxt;

    /// <summary>
    /// Grows to the largest result so far and is used again; a row's place here is its place in the
    /// model's itemList.
    /// </summary>
    private readonly List<UIWargrooveItem> itemObj = [];
    private MoneyType mLotteryType;
    private int mBuyCount;
    private int mPrice;
    private ScrollView scrollView;
    private Layout grid;

    /// <summary>The thing that was revealed last.</summary>
    private int _index;

    private static InscriptionModel Model => InscriptionModel.Instance;

    public override UIPanelID GetUIKey() => UIPanelID.UIWargrooveResult;

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
    }

    /// <summary>How many were carved, with what they were paid, and the price.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // The three values must come in this order and with these types. Otherwise there is
        // nothing to repeat, so the flag is cleared and the panel closes.
        if (uiParams is [int count, MoneyType money, int price, ..])
        {
            (mBuyCount, mLotteryType, mPrice) = (count, money, price);
        }
        else
        {
            Model.isShow = false;
            Control.HideGUI(GetUIKey());
        }

        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        grid = Object.Find<Layout>("Scroll View/Grid");
        scrollView = Object.Find<ScrollView>("Scroll View");
        buyBtn.onClick = OnBuyAgain;
        oKBtn.onClick = () =>
        {
            // The panel can't be dismissed in the middle of the reveal.
            if (!Model.isShow)
                Control.HideGUI(GetUIKey());
        };
    }

    protected override void ShowHandler()
    {
        BrevikUtil.SetBtnState(buyBtn.Object, false);
        // Gold counts as enough whatever the player holds; a real shortage is met in OnBuyAgain.
        buyBtn.text = UIResultLottery.TextOfRepeat(mBuyCount,
            mLotteryType == MoneyType.Gold || GoodsDataOperation.Instance.GetMoneyCount(mLotteryType) >= mPrice);
        priceTxt.text = FerrowUtil.Amount(mPrice);
        moneySprite.spriteName = GoodsDataOperation.Instance.GetMoneyIconNameByType(mLotteryType);
        ShowItems();
    }

    private void ShowItems()
    {
        Model.lotteryCount = Model.itemList.Count;
        // With nothing to reveal no timer would ever reach EndDraw, so it is called directly to
        // free the buttons.
        if (Model.lotteryCount == 0 || Object.Find("GameObject/ItemPrefab") is not { } template)
        {
            EndDraw();
            return;
        }

        while (itemObj.Count < Model.lotteryCount)
        {
            var made = GUIManager.Instance.CreatPrefab(template, grid.Object, null)!;
            made.Name = $"{itemObj.Count}";
            itemObj.Add(made.GetComponent<UIWargrooveItem>()!);
        }

        // Rows beyond the result get null and stay hidden: after 10 things, a single one leaves
        // rows 1 to 9 empty.
        foreach (var (index, item) in itemObj.Index())
            item.Info(Model.itemList.ElementAtOrDefault(index));
        grid.LayOut();
        scrollView.ResetPosition();
        // ShowItemHandle raises the index before using it, so -1 makes row 0 the first.
        _index = -1;
        CallLater(ShowItemHandle, Pause);
    }

    /// <summary>Reveals the next thing; after the last one the player can go on.</summary>
    private void ShowItemHandle()
    {
        // With 3 things, rows 0, 1 and 2 appear after about 0.2, 0.4 and 0.6 seconds, and EndDraw
        // follows at about 1.0.
        itemObj[++_index].ShowInfo();
        if (_index + 1 < Model.lotteryCount)
            CallLater(ShowItemHandle, Pause);
        else
            CallLater(EndDraw, LastPause);
    }

    private void EndDraw()
    {
        (Model.lotteryCount, Model.isShow) = (0, false);
        BrevikUtil.SetBtnState(buyBtn.Object, true);
    }

    private void OnBuyAgain()
    {
        if (Model.isShow)
            return;
        // The money is counted again at the click, as it may have changed since the panel was
        // shown.
        if (GoodsDataOperation.Instance.GetMoneyCount(mLotteryType) >= mPrice)
        {
            InscriptionLottery.Ask(mLotteryType == MoneyType.InscriptionHighScroll ? 2 : 1, mBuyCount);
            Control.HideGUI(GetUIKey());
        }
        else if (mLotteryType == MoneyType.Gold)
        {
            FerrowUtil.ShowNeedGold(HintBox.Instance);
        }
        else
        {
            // Just the missing part is offered: at a price of 10 with 4 in hand, that is 6.
            UIShopMallPropDetailModel.Offer(mLotteryType, mPrice - GoodsDataOperation.Instance.GetMoneyCount(mLotteryType));
        }
    }
}

/// <summary>A thing that was carved. It stays hidden until its turn.</summary>
public sealed class UIWargrooveItem : Component
{
    private const int NameLayout = 110014;
    private const float EffectSeconds = 1;

    private ItemData? voo;

    public void Info(object? obj)
    {
        // Anything that is not an ItemData becomes null, and ShowInfo then leaves the row hidden.
        voo = obj as ItemData;
        Object.Active = false;
    }

    /// <summary>Reveals it.</summary>
    public void ShowInfo()
    {
        if (voo is null)
            return;
        Object.Active = true;
        ItemLook.DrawIcon(Part<Sprite>("Icon"), voo);
        GetComponent<Sprite>()!.SpriteName = voo.GradIconName;
        Part<Label>("Count").Text = FerrowUtil.Amount(voo.Count);
        var name = Part<Label>("NameTxt");
        name.Text = voo.Node.name ?? "";
        FerrowUtil.SetLabelConfig(name, NameLayout);
        // Rows are used again, so the effect is switched on at each reveal and off a second later.
        var effect = Object.Find("UI_huodejiangli")!;
        effect.Active = true;
        CallLater(() => effect.Active = false, EffectSeconds);
        RunePanels.Sound(voo.Node.grade >= (int)GradeType.Purple ? "lottery-reveal" : "item");
    }

    private T Part<T>(string name) where T : Component => Object.Find<T>(name);
}
