/*
 * Shows a good in detail and, where it is for sale, buys it. SetUI keeps the good and the sale
 * flag; ShowHandler draws the head and price and has Describe rebuild the text rows from
 * itemPrefab according to the item's type. OnBuyClick works out how much money is missing and then
 * sends the purchase, offers to exchange Red Diamonds, or leads to where the currency is earned.
 * The window stays open after a purchase is sent and closes when the reply reaches ReceiveData.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a good is and what it does, and the button that buys it.</summary>
public sealed class UIShopBuyEquipTipModel : GUIBase
{
    /// <summary>Price and button leave so much room when there are none.</summary>
    private const float PriceHeight = 120;

    /// <summary>Under which counter the server sells goods for each currency.</summary>
    private static readonly Dictionary<MoneyType, int> Counters = new()
    {
        [MoneyType.Gold] = 1, [MoneyType.Diamond] = 1, [MoneyType.PVPcoin] = 7, [MoneyType.AreanCoin] = 5,
        [MoneyType.PVEcion] = 4,
        [MoneyType.RewardCoin] = 8, [MoneyType.SocietyCoin] = 6, [MoneyType.ThroneCoin] = 11,
    };

    public GUISingleLabel nameLabel, buyCountTxt, priceTxt, des;
    public GUISingleSprite icon, iconFram, money, point, mask;
    public GUISingleButton confirmBuyBtn;

    /// <summary>Template of the rows that tell what it does.</summary>
    public SceneObject itemPrefab;

    private ItemData? data;
    private bool isShowBtnObject = true;
    private ScrollView scroll;
    /// <summary>
    /// The scroll area as it was loaded. ShowHandler starts from this rather than from the present
    /// area, so the extra height doesn't add up over several showings.
    /// </summary>
    private Vector4 room;
    private Table grid;

    protected override uint[] HearsOf => [MessageID.common_buy_shop_goods_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIShopBuyEquipTipModel;

    protected override bool Decides => true;

    /// <summary>It was bought.</summary>
    public override void ReceiveData(uint messageID) => CloseUI();

    public void CloseUI() => Control.HideGUI(GetUIKey());

    /// <summary>The thing; and false when it isn't for sale here.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        data = uiParams?.ElementAtOrDefault(0) as ItemData;
        // Only an explicit false takes the price and button away; a missing parameter, null or any
        // other value leaves them.
        isShowBtnObject = uiParams?.ElementAtOrDefault(1) is not false;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        scroll = Object.Find<ScrollView>("Scroll View");
        room = scroll.panel!.Region;
        grid = Object.Find<Table>("Scroll View/Grid");
    }

    protected override void Init()
    {
        mask.onClick = CloseUI;
        confirmBuyBtn.onClick = OnBuyClick;
    }

    protected override void ShowHandler()
    {
        if (data is not { } item)
            return;
        var row = item.Node;
        nameLabel.text = ItemLook.ColouredName(row);
        ItemLook.DrawIcon(icon.Sprite, item);
        iconFram.spriteName = item.GradIconName;
        ItemData.ShowCorner(point.Sprite, DataHelp.CheckCorner(row.types));
        foreach (var part in (GUIComponentBase[])[confirmBuyBtn, priceTxt, buyCountTxt, money])
            part.Object.Active = isShowBtnObject;
        Object.Find("Cost")!.Active = isShowBtnObject;
        // Without price and button the area grows by 120 while its centre moves by 60, so one edge
        // stays in place and the other takes up the freed room.
        scroll.panel!.Region = isShowBtnObject ? room : room + new Vector4(0, -PriceHeight / 2, 0, PriceHeight);
        priceTxt.text = FerrowUtil.Amount(ShopModel.Instance.PriceOf(item));
        // Only sets the button's state; OnBuyClick works out the shortage again from the money
        // held at the click.
        confirmBuyBtn.state = ShopModel.Instance.CanPay(item) ? ButtonState.Normal : ButtonState.CanClickDisabled;
        money.spriteName = GoodsDataOperation.Instance.GetMoneyIconNameByType(item.MoneyTYPE);
        buyCountTxt.text = TI18N.GetLang(100980) + item.Count + TI18N.GetLang(100981);
        Describe(item, row);
        scroll.ResetPosition();
    }

    private void Describe(ItemData item, ItemNodeState row)
    {
        // ToArray takes a snapshot, so that destroying the old rows can't disturb the walk through
        // the children. Without this step, the rows of the last good would stay above the new
        // ones.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        var owned = GoodsDataOperation.Instance.GetItemCountById(item.Id);
        switch ((ItemType)row.types)
        {
            case ItemType.Equip:
                des.text = TI18N.GetLang(100982) + row.props_lv + TI18N.GetLang(100983) + TI18N.GetLang(100984)
                    + EquipBagModel.Instance.GetInfo(row.place)
                    + TI18N.GetLang(100985) + owned + TI18N.GetLang(100986);
                AddGear(row, 100987, 100988);
                break;
            case ItemType.EquipMentDrawing or ItemType.EnchantDrawing:
                des.text = TI18N.GetLang(100989) + owned + TI18N.GetLang(100990);
                Add(TI18N.GetLang(100991), GoodsDataOperation.Instance.ConvertGoodsDes(item));
                // A drawing for equipment also describes the piece it makes, looked up by
                // correspond_id. Enchanting drawings skip this, and so does a drawing whose piece
                // isn't in the library.
                if (row.types == (int)ItemType.EquipMentDrawing
                    && GameLibrary.Instance().ItemStateList.TryGetValue(row.correspond_id, out var made))
                    AddGear(made, 100992, 100993);
                break;
            default:
                des.text = TI18N.GetLang(100994) + owned + TI18N.GetLang(100995);
                Add(TI18N.GetLang(100996), GoodsDataOperation.Instance.ConvertGoodsDes(item) + TokenGoal.Line(row));
                break;
        }

        // Runs after the switch, when the rows of whichever case applied are in the grid.
        grid.LayOut();
    }

    private void AddGear(ItemNodeState gear, int attributes, int suit)
    {
        Add(TI18N.GetLang(attributes), DataHelp.GetEquipSiteArr(gear.propertylist, false));
        // The total is one more than the entries in suit_id: three entries give (0/4).
        // Descriptions that are null, empty or "0" are left out of the lines below.
        if (gear.suit_id is { Length: > 0 } pieces)
            Add($"{TI18N.GetLang(suit)}(0/{pieces.Length + 1})",
                string.Join('\n', new[] { gear._describe2, gear._describe3,
                    gear._describe4 }.Where(static line => line is not (null or "0" or ""))));
    }

    private void Add(string title, string text) =>
        itemPrefab.Copy(grid.Object).GetComponent<UIShopBuyEquipItem>()!.InitUI(title, text);

    private void OnBuyClick()
    {
        // A currency without an entry in Counters can't be used here, and the click then does
        // nothing.
        if (data is not { } item || !Counters.TryGetValue(item.MoneyTYPE, out var counter))
            return;
        // A price of 300 with 120 in hand leaves 180 missing; zero or less means the good can be
        // paid for.
        var missing = ShopModel.Instance.PriceOf(item) - GoodsDataOperation.Instance.GetMoneyCount(item.MoneyTYPE);
        // The exchange is tried for diamonds only. When it returns false, and for other
        // currencies, MoneyWays takes over.
        if (missing <= 0)
            ClientSendDataMgr.GetSingle().GetCShopSend().ShopBuy(item.Id, counter);
        else if (item.MoneyTYPE != MoneyType.Diamond || !OfferExchange(item, missing))
            MoneyWays.Offer(item.MoneyTYPE);
    }

    /// <summary>Red Diamonds can make up for the rest. False when there are too few.</summary>
    private static bool OfferExchange(ItemData item, long missing)
    {
        var (bag, rate) = (playerData.GetInstance().baginfo, Tables.Row<ParameterNode>(101)?.parameter_value ?? 0);
        // Rounds up, so that the exchange covers the whole shortage: 25 missing at a rate of 10
        // needs 3, not 2. A rate of 0, or no table row, gives the largest long instead of a
        // division by zero, so the check below refuses.
        var need = rate > 0 ? (missing + rate - 1) / rate : long.MaxValue;
        if (bag.coupons < need)
            return false;
        var question = TI18N.GetLang(102235) + ShopModel.Instance.PriceOf(item) + TI18N.GetLang(102236) + bag.diamond
            + TI18N.GetLang(102237) + need
            + TI18N.GetLang(102238) + "1:" + rate;
        HintBox.Instance.InitUI(question,
            () => ClientSendDataMgr.GetSingle().GetSovereignWelfareSend().SendCompoundToDiamond((int)need, (int)item.Id),
            null, TI18N.GetLang(101011), TI18N.GetLang(101012));
        // True means that the question was put, not that the player agreed; the exchange is sent
        // only on confirmation.
        return true;
    }
}

/// <summary>A heading, and what it says about a good.</summary>
public sealed class UIShopBuyEquipItem : Component
{
    public void InitUI(string title, string attribute)
    {
        // Both labels are found by name, so the children of itemPrefab must keep these names.
        Object.Find<Label>("TitleLabel").Text = title;
        var text = Object.Find<Label>("AttributeLabel");
        text.Text = attribute;
    }
}
