using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bag: pages of stacks, and beside them all about the selected one.</summary>
public sealed partial class UIBagSystemCall : GUIBase
{
    /// <summary>Cells in a row.</summary>
    private const int _goodsShowCount = 5;

    private const string RowTemplate = "Prefab/UIPanel/GoodsGroupPre";

    /// <summary>The open bag.</summary>
    public static UIBagSystemCall? instance;

    // Given by the template.
    public GUISingleButton BackBtn;
    public ScrollView scroView;
    public WrapList wrap;
    public WrapContentBar scroBar;
    public SceneObject _noGoodsTipPanel;
    public GUISingleButton _compoundBtn, _detailsBtn2;

    /// <summary>The selected stack.</summary>
    [NotContent] public ItemData? _curGoodData;

    private static readonly (BagTabType Tab, string Child)[] Tabs =
    [
        (BagTabType.All, "All"), (BagTabType.Consume, "Consume"), (BagTabType.Equipment, "Equipment"),
        (BagTabType.SoulStones, "SoulStones"), (BagTabType.Runes, "Posy"), (BagTabType.Material, "Material"),
        (BagTabType.Debris, "Debris"),
    ];

    private readonly List<UIBagGoodsGroup> _goodsGroupList = [];
    private readonly List<BagTabTypeUI> typeManList = [];
    private BagSysUIEventInterface _callBack = UIBagSystemMgr.Instance;
    private SceneObject? goodsGroupPre;
    private List<ItemData> curTypeGoodsList = [];

    /// <summary>Rows that are made: as many as the window shows, and one for the half that moves out of it.</summary>
    private int _creGoodsGroupCount;

    public override UIPanelID GetUIKey() => UIPanelID.BagSysPanel;

    /// <summary>What the first button offers for a kind of item: to use it, or to find more.</summary>
    public static string GetBtnNameByItemType(int type) => TI18N.GetLang(CanUse(type) ? Use : FindMore);

    internal static bool CanUse(int type) => (ItemType)type is ItemType.ExpProp or ItemType.RecoverProp or ItemType.JewelBox or ItemType.ZhanDuiExp or ItemType.Skin;

    /// <summary>Shows a list of stacks. Keeps the selected one if it is still among them, on request.</summary>
    public void FreshBagShowData(List<ItemData> list, bool isFresh)
    {
        curTypeGoodsList = list;
        scroBar.ResetBar(list.Count);
        ShowGoodDetailUI(list.Count > 0);
        if (list.Count == 0)
        {
            _curGoodData = null;
            return;
        }

        var kept = isFresh && _curGoodData is { } selected ? list.Find(stack => stack.Id == selected.Id) : null;
        _curGoodData = kept ?? list[0];
        FreshAllGoodsShowAndData();
        SetGoodDeatilData();
    }

    /// <summary>Shows the stacks and the selected one, or says that there are none.</summary>
    public void ShowGoodDetailUI(bool show)
    {
        _goodsDetailPanel.Active = show;
        scroView.Object.Active = show;
        scroBar.SetBarActive(show && curTypeGoodsList.Count > (_creGoodsGroupCount - 1) * _goodsShowCount);
        _noGoodsTipPanel.Active = !show;
        var isDebris = Global.seletTagIndex == (int)BagTabType.Debris;
        _compoundBtn.Object.Active = _detailsBtn2.Object.Active = show && isDebris;
        _goodsWayBtn.Object.Active = !isDebris;
    }

    /// <summary>Fills the rows from the beginning of the list.</summary>
    public void FreshAllGoodsShowAndData()
    {
        var rows = (curTypeGoodsList.Count + _goodsShowCount - 1) / _goodsShowCount;
        CreateGoodsGroup(Math.Min(_creGoodsGroupCount, rows));
        UIBagSystemMgr.Instance.goodsDataToUI.Clear();
        SetWrapData(rows >= _creGoodsGroupCount, rows);
        for (var i = 0; i < _goodsGroupList.Count; i++)
        {
            _goodsGroupList[i].Object.LocalPosition = new Vector3(0, -i * wrap.ItemSize, 0);
            if (i < rows)
                FreshGoodsShowAndData(_goodsGroupList[i], i);
            else
                _goodsGroupList[i].Show(false);
        }

        scroView.ResetPosition();
    }

    /// <summary>Fills a row with the stacks of a line of the list.</summary>
    public void FreshGoodsShowAndData(UIBagGoodsGroup row, int number)
    {
        row.Show(true);
        var first = number * _goodsShowCount;
        row.FreshGoodsData(curTypeGoodsList.GetRange(first, Math.Clamp(curTypeGoodsList.Count - first, 0, _goodsShowCount)));
    }

    /// <summary>Makes rows until there are so many.</summary>
    public void CreateGoodsGroup(int count)
    {
        while (goodsGroupPre != null && _goodsGroupList.Count < count)
            _goodsGroupList.Add(new UIBagGoodsGroup(goodsGroupPre.Copy(wrap.Object), _callBack));
    }

    /// <summary>Lets the rows move over all lines of the list, or rest when they show all of them.</summary>
    public void SetWrapData(bool enable, int rows)
    {
        wrap.Enabled = enable;
        (wrap.LowestIndex, wrap.HighestIndex) = (1 - rows, 0);
        wrap.SortBasedOnScrollMovement();
    }

    /// <summary>A row has moved to another line of the list.</summary>
    public void UpdateItem(SceneObject rowObject, int wrapIndex, int realIndex)
    {
        var line = Math.Abs(realIndex);
        if (line * _goodsShowCount < curTypeGoodsList.Count && _goodsGroupList.Find(row => row.Object == rowObject) is { } moved)
            FreshGoodsShowAndData(moved, line);
    }

    public void SetCurTabMaskShow(BagTabType tab)
    {
        foreach (var page in typeManList)
            page.ShowMask(page._tabType == tab);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        UIBagSystemMgr.Instance.SendMsg();
        _callBack = UIBagSystemMgr.Instance;
        wrap.ShowItem = UpdateItem;
        goodsGroupPre = Resources.Load<SceneObject>(RowTemplate);
        foreach (var (tab, child) in Tabs)
        {
            if (Object.Find("CheckBoxs/CheckBox_" + child) is { } button)
                typeManList.Add(new BagTabTypeUI(button, _callBack, tab));
        }

        FindDetails();
        BackBtn.onClick = BackEvent;
        _goodsWayBtn.onClick = _detailsBtn2.onClick = GoodsDetailEvent;
        _goodsSellBtn.onClick = SellGoods;
        _compoundBtn.onClick = GoodsCompound;
        _creGoodsGroupCount = (int)MathF.Ceiling((scroView.panel?.Region.W ?? 0) / wrap.ItemSize) + 1;
        GUIManager.Instance.Set2Top(Object);
        UIBagSystemMgr.Instance.InitBagData();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    /// <summary>However the panel goes, the city comes back.</summary>
    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        if (ReferenceEquals(instance, this))
            _callBack.Back();
    }

    private void BackEvent()
    {
        Control.HideGUI(GetUIKey());
        Control.PlayBGmByClose(GetUIKey());
        _callBack.Back();
    }

    private void GoodsDetailEvent() => _callBack.GoodDetail(_curGoodData);

    private void SellGoods() => _callBack.SellGoods(_curGoodData);

    private void GoodsCompound() => _callBack.GoodCompound(_curGoodData);
}
