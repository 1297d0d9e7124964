/*
 * Fills a block of labels and sprites with one stack of the bag and acts on its two buttons.
 * OnCreated finds the parts by path and publishes the block through the static instance, which the
 * bag's cells use to call SetData when a stack is clicked. SetData keeps the stack in equipItem,
 * and both button handlers work on that, doing nothing until it is set. The types in IsUsed decide
 * the caption of the details button, while the switch in OnDetailsBtnClick decides what it does,
 * so the two lists must agree.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells about a stack of the bag beside it, with buttons to use or find it and to sell it.</summary>
public sealed class GoodsDetials : Component
{
    /// <summary>
    /// Text ids for TI18N.GetLang, the two captions of the details button.
    /// </summary>
    private const int Use = 100735;
    private const int FindIt = 100736;

    /// <summary>
    /// Overwritten by each new block and read only through Alive, so callers have to expect null.
    /// </summary>
    private static GoodsDetials? _instance;

    private Sprite? goods;
    private Sprite? iconS;
    private Label? goodsName;
    private Label? goodsCount;
    private Label? goodsDescribe;
    private Label? saleUnitPrice;
    private Label? details;
    private Sprite? debris;
    private ItemData? equipItem;

    /// <summary>The block that appeared last, while it is there.</summary>
    public static GoodsDetials? instance => _instance.Alive();

    /// <summary>
    /// OnCreated must have run first, since parts not yet found are skipped without an error.
    /// </summary>
    public void SetData(ItemData item)
    {
        equipItem = item;
        var row = item.Node;
        if (iconS != null)
            ItemLook.DrawIcon(iconS, item);
        if (goods != null)
            goods.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        if (debris != null)
            ItemData.SetAngleMarking(debris, row.types);
        Say(goodsName, ItemLook.ColouredName(row));
        // The count comes from the bag by id, not from item.Count: it is that of the last stack
        // with this id, or 0 when none is left.
        Say(goodsCount, FerrowUtil.Amount(ItemLook.Owned(item)));
        Say(goodsDescribe, GoodsDataOperation.Instance.ConvertGoodsDes(item));
        Say(saleUnitPrice, FerrowUtil.Amount(row.sprice));
        Say(details, TI18N.GetLang(IsUsed(row.types) ? Use : FindIt));
    }

    protected override void OnCreated()
    {
        _instance = this;
        goods = Part<Sprite>("Goods");
        iconS = Part<Sprite>("Goods/Icon");
        debris = Part<Sprite>("Goods/Debris");
        goodsName = Part<Label>("GoodsName");
        goodsCount = Part<Label>("GoodsCount");
        goodsDescribe = Part<Label>("GoodsDescribe");
        saleUnitPrice = Part<Label>("SaleUnitPrice");
        details = Part<Label>("DetailsBtn/Label");
        if (Part<GUISingleButton>("SaleBtn") is { } saleBtn)
            saleBtn.onClick = OnSaleBtnClick;
        if (Part<GUISingleButton>("DetailsBtn") is { } detailsBtn)
            detailsBtn.onClick = OnDetailsBtnClick;
    }

    /// <summary>
    /// Each type named here needs its own case in OnDetailsBtnClick; any other type gets the
    /// caption for finding it and the default case.
    /// </summary>
    private static bool IsUsed(int type) => (ItemType)type
        is ItemType.ExpProp or ItemType.RecoverProp or ItemType.JewelBox or ItemType.ZhanDuiExp or ItemType.Skin;

    /// <summary>
    /// A part that the layout lacks is null, and its text is dropped.
    /// </summary>
    private static void Say(Label? label, string text)
    {
        if (label != null)
            label.Text = text;
    }

    /// <summary>
    /// Gives null both when the path is missing and when the object there has no such component.
    /// </summary>
    private T? Part<T>(string path) where T : Component => Object.Find(path)?.GetComponent<T>();

    private void OnSaleBtnClick()
    {
        if (equipItem != null)
            CityWays.OpenBeside(UIPanelID.UISalePanel, equipItem);
    }

    private void OnDetailsBtnClick()
    {
        if (equipItem is not { } item)
            return;
        switch ((ItemType)item.Node.types)
        {
            case ItemType.ExpProp:
                CityWays.OpenBeside(UIPanelID.UIUseExpVialPanel, item);
                break;
            case ItemType.RecoverProp:
                CityWays.OpenBeside(UIPanelID.UIUseEnergyItemPanel, item);
                break;
            // These are used at once, one at a time, without asking for a count. Leaving out the
            // chosen argument sends 0, which also makes SendUseItem note the item's icon in
            // bag.Opening.
            case ItemType.JewelBox or ItemType.Skin or ItemType.ZhanDuiExp:
                ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(item.Id, item.Uuid, 1);
                break;
            // What can't be used leads to the panel of ways to get it, which is given the id and
            // not the stack.
            default:
                CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, item.Id);
                break;
        }
    }
}
