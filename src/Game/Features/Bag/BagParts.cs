/*
 * Draws the bag's cells and tabs and passes their clicks on. A group gives each of its cells a
 * stack, and the cell enters itself in the bag manager's goodsDataToUI, where the cell of a stack
 * can be looked up. Clicks go to the BagSysUIEventInterface handed in, which gets the stack or the
 * tab type.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A row of stacks in the bag.</summary>
public sealed class UIBagGoodsGroup(SceneObject row, BagSysUIEventInterface callBack)
{
    /// <summary>
    /// One cell for each child the row has now, in their order; children added later aren't taken
    /// up.
    /// </summary>
    private readonly List<GoodsItemUI> _goodsItemsGroup = [.. row.Children.Select(cell => new GoodsItemUI(cell, callBack))];

    public SceneObject Object => row;

    /// <summary>Shows a stack in each cell; cells beyond the last are hidden.</summary>
    public void FreshGoodsData(List<ItemData> list)
    {
        // Runs over the cells, not the stacks: with 5 cells and 3 stacks the last 2 are hidden,
        // and stacks beyond the fifth aren't shown.
        for (var i = 0; i < _goodsItemsGroup.Count; i++)
        {
            if (i < list.Count)
                _goodsItemsGroup[i].SetGoodsItemData(list[i]);
            else
                _goodsItemsGroup[i].Show(false);
        }
    }

    public void Show(bool flag) => row.Active = flag;
}

/// <summary>A stack in the bag.</summary>
public sealed class GoodsItemUI
{
    private readonly SceneObject _curObj;
    private readonly Sprite _goodsIcon, _goodsFram, _goodsDebris;
    private readonly Label _goodsCount;
    private readonly SceneObject _goodsSelectIcon;
    private ItemData? _goodsData;

    public GoodsItemUI(SceneObject cell, BagSysUIEventInterface callBack)
    {
        _curObj = cell;
        _goodsFram = cell.GetComponent<Sprite>()!;
        _goodsIcon = cell.Find<Sprite>("Icon");
        _goodsDebris = cell.Find<Sprite>("Debris");
        _goodsCount = cell.Find<Label>("Count");
        _goodsSelectIcon = cell.Find("XuanZhongIcon")!;
        // Reads the field at the click, so a reused cell reports the stack it shows now.
        Notices.Of(cell).Click = _ => callBack.SwitchGoods(_goodsData);
    }

    public void SetGoodsItemData(ItemData? stack)
    {
        if (stack == null)
        {
            Log.Error("数据为空！！！");
            return;
        }

        var shown = UIBagSystemMgr.Instance.goodsDataToUI;
        // Cells are reused, and another may have taken over the old stack already. Its entry must
        // stay, so only one that still points to this cell is removed.
        if (_goodsData != null && shown.GetValueOrDefault(_goodsData) == this)
            shown.Remove(_goodsData);
        // Set after the removal, so that drawing the same stack again keeps its entry.
        shown[stack] = this;
        _goodsData = stack;
        ItemLook.DrawIcon(_goodsIcon, stack);
        _goodsCount.Text = FerrowUtil.Amount(stack.Count);
        _goodsFram.SpriteName = ItemData.GetFrameByGradeType(stack.GradeTYPE);
        ItemData.ShowCorner(_goodsDebris, DataHelp.CheckCorner(stack.Node.types));
        Show(true);
        // Compared by id, as the same item may come back as a new object when the list is built
        // anew.
        ShowSelectedFlag(UIBagSystemMgr._bagUICall.Alive()?._curGoodData?.Id == stack.Id);
    }

    public void ShowSelectedFlag(bool flag) => _goodsSelectIcon.Active = flag;

    public void Show(bool flag) => _curObj.Active = flag;
}

/// <summary>A tab of the bag.</summary>
public sealed class BagTabTypeUI
{
    private static readonly Colour Resting = new(1, 0.8901961f, 0.7607843f, 1);

    private readonly SceneObject _curTrans;
    private readonly SceneObject? _typeMask;
    private readonly Label? _typeName;

    public BagTabTypeUI(SceneObject tab, BagSysUIEventInterface callBack, BagTabType type)
    {
        (_curTrans, _tabType) = (tab, type);
        _typeMask = tab.Find("mark");
        // Inactive children are searched too, so a hidden name is found. Mark and name may both be
        // missing, and ShowMask allows for that.
        _typeName = tab.GetComponentBelow<Label>(withInactive: true);
        Notices.Of(tab).Click = _ => callBack.SwitchTab(_tabType);
    }

    public BagTabType _tabType { get; }

    public bool isActive => _curTrans.Active;

    /// <summary>Marks the tab as the current one.</summary>
    public void ShowMask(bool flag)
    {
        if (_typeMask != null)
            _typeMask.Active = flag;
        if (_typeName != null)
            _typeName.Colour = flag ? Colour.White : Resting;
    }

    public void Show(bool flag) => _curTrans.Active = flag;
}
