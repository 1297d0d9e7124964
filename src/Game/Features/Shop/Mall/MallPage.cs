using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A kind of things on a page of the mall, by the place of its tab.</summary>
public enum UIMallCommonTabType
{
    None = -1,
    CommonTabType1, CommonTabType2, CommonTabType3, CommonTabType4, CommonTabType5, CommonTabType6, CommonTabType7,
}

/// <summary>A page of the mall. It hears of purchases while it is seen.</summary>
public abstract class MallPage : GUIBase
{
    public override void ReceiveData(uint messageID) => RefreshCommodityUIStatus();

    /// <summary>Shows what has changed, where the player is.</summary>
    public abstract void RefreshCommodityUIStatus();

    protected override void ShowHandler() =>
        MessageController.Instance.RegistMessageID(MessageID.common_mall_goods_buy_ret, GetUIKey());

    protected override void HideHandler() =>
        MessageController.Instance.RemoveKey(MessageID.common_mall_goods_buy_ret, GetUIKey());
}

/// <summary>A department: its offers, five beside each other, and tabs for their kinds.</summary>
public abstract class MallShelfPage : MallPage
{
    public ScrollView scroview;
    public WrapList wrap;
    public MallRow[] rows = [];
    public UIMallHeroTabBtnUI[] tabs = [];

    private IReadOnlyList<ShopMallCommodityData> offers = [];

    protected abstract MallTabBtnType Department { get; }

    protected UIMallCommonTabType CurTabBtnType { get; private set; }

    private int RowCount => (offers.Count + MallRow.Across - 1) / MallRow.Across;

    public void ChangeTabBtn(UIMallCommonTabType kind)
    {
        if (!Array.Exists(tabs, tab => tab.curTabType == kind))
        {
            GameDebug.LogError($"切换按钮有问题！！！{kind}", DebugLevel.None);
            return;
        }

        CurTabBtnType = kind;
        foreach (var tab in tabs)
            tab.SetTabBtnState = tab.curTabType == kind;
        Fill();
    }

    public override void RefreshCommodityUIStatus()
    {
        if (!Object.ActiveInTree)
            return;
        Filter();
        foreach (var row in rows)
            row.Show(offers, row.DataStartIndex);
    }

    /// <summary>Whether an offer of the department stands under the present tab.</summary>
    protected abstract bool IsShown(ShopMallCommodityData offer);

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is [UIMallCommonTabType tab])
            CurTabBtnType = tab;
    }

    protected override void Init() =>
        wrap.ShowItem = (row, _, index) => row.GetComponent<MallRow>()!.Show(offers, Math.Abs(index));

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ChangeTabBtn(CurTabBtnType);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        CurTabBtnType = UIMallCommonTabType.CommonTabType1;
    }

    /// <summary>Lays the offers out from the beginning.</summary>
    protected void Fill()
    {
        Filter();
        foreach (var (place, row) in rows.Index())
        {
            row.Object.LocalPosition = new Vector3(0, -place * wrap.ItemSize, 0);
            row.Show(offers, place);
        }

        scroview.ResetPosition();
        if (Object.Find("Frame/Nothing") is { } hint)
            hint.Active = offers.Count == 0;
    }

    /// <summary>Outfits of heroes who are still missing come first, and last what the player has.</summary>
    private void Filter()
    {
        offers = [.. UIShopMallDataAssemble.Instance.FilterLabelTableData(Department).Where(IsShown)
            .OrderBy(static offer => offer.isHavedCommodity)];
        (wrap.LowestIndex, wrap.HighestIndex) = (Math.Min(-1, 1 - RowCount), 0);
    }
}

/// <summary>Some offers beside each other.</summary>
public sealed class MallRow : Component
{
    public const int Across = 5;

    public MallCell[] cells = [];

    /// <summary>Which line of the offers it shows.</summary>
    public int DataStartIndex { get; private set; }

    public void Show(IReadOnlyList<ShopMallCommodityData> offers, int line)
    {
        DataStartIndex = line;
        Object.Active = line * Across < offers.Count;
        foreach (var (place, cell) in cells.Index())
            cell.SetUIData(offers.ElementAtOrDefault(line * Across + place));
    }
}

/// <summary>The tab of a kind of things.</summary>
public sealed class UIMallHeroTabBtnUI : Component
{
    public UIMallCommonTabType curTabType = UIMallCommonTabType.None;
    public SceneObject? mask;
    public Label? tabBtnName;
    public Colour txtColor;

    public bool SetTabBtnState
    {
        set => MallTabs.Mark(mask, tabBtnName, txtColor, value);
    }

    protected override void OnCreated() =>
        Notices.Of(Object).Click = _ => UIShoppingMallModel.instance.Alive()?.CommonChangeTabInterface(curTabType);
}
