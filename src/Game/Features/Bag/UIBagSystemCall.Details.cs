/*
 * Fills the part of the bag that describes the selected stack. FreshBagShowData or the bag's
 * manager sets _curGoodData and then calls SetGoodDeatilData, which writes icon, name, count,
 * price and button and joins the description from several texts. FindDetails must have run before,
 * since it sets the fields all of this writes to. The stack itself is only read here.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Beside the stacks: all about the selected one.
public sealed partial class UIBagSystemCall
{
    private const int LongText = 299;
    private const int NameLayout = 120027;
    private const int Attributes = 101455;
    private const int Use = 100510, FindMore = 100511;
    /// <summary>
    /// Keys of places in the UnLockFunctionNode table, also given to CityWays to ask whether they
    /// are open. None may be 0, which means no place in WhereUsed.
    /// </summary>
    private const int TokenDraw = 31, BellTower = 33, Lighthouse = 40, Runes = 44, Pets = 64;

    private static readonly Colour OnGold = Colour.FromBytes(0x4A, 0x1F, 0x08), OnBlue = Colour.FromBytes(0xFF, 0xF6, 0xE0);

    private SceneObject _goodsDetailPanel;
    private Sprite _goodsIcon, _goodsFram, _goodsDebris, _moneyIcon;
    private Label _goodsName, _goodsCount, _goodsDescri, _goodsPrice;
    private GUISingleButton _goodsSellBtn, _goodsWayBtn;
    private Label _wayBtnLa;

    /// <summary>Shows the selected stack. Fragments are shown as what they become.</summary>
    public void SetGoodDeatilData()
    {
        if (_curGoodData is not { } stack)
            return;
        var row = stack.Node;
        var isDebris = row.types == (int)ItemType.Debris;
        // A fragment takes its grade, and so frame and name colour, and the button's caption from
        // the thing in target_id; if the library has no such row, its own serves. Name, price and
        // description still come from the fragment itself.
        var shown = isDebris ? GameLibrary.Instance().ItemStateList.GetValueOrDefault(row.target_id, row) : row;
        ItemLook.DrawIcon(_goodsIcon, stack);
        _goodsFram.SpriteName = ItemData.GetFrameByGradeType(shown.grade);
        ItemData.ShowCorner(_goodsDebris, DataHelp.CheckCorner(row.types));
        _goodsName.Text = GoodsDataOperation.Instance.JointNameColour(row.name, (GradeType)shown.grade, 0);
        FerrowUtil.SetLabelConfig(_goodsName, NameLayout);
        _wayBtnLa.Text = GetBtnNameByItemType(shown.types);
        ShowWay(CanUse(shown.types));
        _goodsCount.Text = isDebris ? CountOfFragments(stack) : FerrowUtil.Amount(stack.Count);
        _goodsSellBtn.state = row.sprice > 0 ? ButtonState.Normal : ButtonState.Disabled;
        _goodsPrice.Text = FerrowUtil.Amount(row.sprice);
        _moneyIcon.SpriteName = row.types == (int)ItemType.Rune ? "fw_ziyuan" : "jinbi";
        // The optional parts bring their own line breaks and are empty when they don't apply, so
        // they leave no gap.
        Describe(FerrowUtil.MoreStringFormat(TextOf("UI_ZB_FJ_012").Trim(), "\n",
            GearDeeds.IsChosen(row) ? GearDeeds.Describe(row) + "\n" : "", GoodsDataOperation.Instance.ConvertGoodsDes(stack).TrimEnd(),
            WhereUsed(row), AttributeLines(row)));
    }

    /// <summary>Only what can be used calls for it in gold.</summary>
    private void ShowWay(bool canUse) =>
        (_goodsWayBtn.spriteName, _wayBtnLa.Colour) = canUse ? ("button-primary", OnGold) : ("button-secondary", OnBlue);

    /// <summary>
    /// 3 of 10 gives a coloured 3 before /10, while 10 or 12 of 10 stay plain. SetGoodsCompound
    /// uses the same limit to let the player combine them.
    /// </summary>
    private static string CountOfFragments(ItemData stack)
    {
        var needed = stack.Node.Synthetic_quantity;
        return stack.Count < needed
            ? FerrowUtil.MoreStringFormat("[FF8F82]", stack.Count, "[-]", "/", needed)
            : FerrowUtil.MoreStringFormat("", stack.Count, "/", needed);
    }

    private static string AttributeLines(ItemNodeState row)
    {
        var lines = DataHelp.GetEquipSiteArr(row.propertylist, false);
        return lines == "" ? "" : FerrowUtil.MoreStringFormat("\n\n", TI18N.GetLang(Attributes).Trim(), "[-]", "\n", lines);
    }

    /// <summary>Tickets and the like are used at a place of the town, which may still be closed.</summary>
    private static string WhereUsed(ItemNodeState row)
    {
        var function = GoodsDataOperation.Instance.GetMoneyType(row.props_id) switch
        {
            MoneyType.CoinScroll or MoneyType.DiamondScroll => BellTower,
            MoneyType.SoulBoxScroll => TokenDraw,
            MoneyType.PetLowScroll or MoneyType.PetHighScroll => Pets,
            MoneyType.InscriptionLowScroll or MoneyType.InscriptionHighScroll => Runes,
            MoneyType.ThroneBadge => Lighthouse,
            _ => 0,
        };
        // Things without a place, and places without a row in the table, add no line. A closed
        // place adds its limit_tip below the line that names it.
        if (function == 0 || Tables.Row<UnLockFunctionNode>(function) is not { } place)
            return "";
        var line = "\n\n" + string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("item_used_at"), place.remark);
        return CityWays.IsOpen(function) ? line : line + "\n" + place.limit_tip;
    }

    private static string TextOf(string key) => FerrowUtil.GetLanguageConfigValue(key);

    /// <summary>A text that is longer than its window can be dragged.</summary>
    private void Describe(string text)
    {
        // The text goes in first, because the height measured below depends on it.
        _goodsDescri.Text = text;
        var window = _goodsDescri.Object.GetComponentAbove<ScrollView>()!;
        // Dragging is on from 300 characters, colour tags counted too, or when the label is taller
        // than the window.
        if (_goodsDescri.GetComponent<HitArea>() is { } area)
            area.Enabled = text.Length > LongText || _goodsDescri.Height > window.panel!.Region.W;
        window.ResetPosition();
    }

    /// <summary>
    /// Init calls this before it gives the buttons their handlers and before InitBagData shows the
    /// first stack, as both need these fields.
    /// </summary>
    private void FindDetails()
    {
        // Comes first, because Part searches below this panel.
        _goodsDetailPanel = Object.Find("GoodsDetials")!;
        _goodsFram = Part<Sprite>("Goods");
        _goodsIcon = Part<Sprite>("Goods/Icon");
        _goodsDebris = Part<Sprite>("Goods/Debris");
        _goodsName = Part<Label>("GoodsName");
        _goodsCount = Part<Label>("GoodsCount");
        _goodsDescri = Part<Label>("Scroll View/Grid/GoodsDescribe");
        _goodsPrice = Part<Label>("SaleUnitPrice");
        _goodsSellBtn = Part<GUISingleButton>("SaleBtn");
        _goodsWayBtn = Part<GUISingleButton>("DetailsBtn");
        _wayBtnLa = Part<Label>("DetailsBtn/Label11");
        _moneyIcon = Part<Sprite>("MoneySprite");
    }

    private T Part<T>(string path) where T : class => _goodsDetailPanel.Find<T>(path);
}
