using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A shorter bag, opened on the way through the heroes.</summary>
public sealed class UIKnapsack : GUIBase
{
    private const int LineSize = 5;

    private static UIKnapsack? instance;

    // Given by the template.
    public GUISingleButton backBtn;
    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleMultList goodsMultList;
    public ScrollBar scrollBar;
    public SceneObject goodsDetials;
    public SceneObject view;
    public SceneObject notHit;
    public Colour c;

    /// <summary>What each tab shows; the first one everything. None before the first look.</summary>
    private ItemData[][]? tabs;

    public UIKnapsack() => instance = this;

    public static UIKnapsack? Instance
    {
        get => instance.Alive();
        set => instance = value;
    }

    /// <summary>Everything that is listed.</summary>
    public ItemData[]? Objs
    {
        get => tabs?[0];
        set => tabs = value == null ? null : [value, .. tabs?[1..] ?? []];
    }

    public override UIPanelID GetUIKey() => UIPanelID.UIKnapsack;

    /// <summary>Sorts the player's things into the tabs.</summary>
    public void InitDate()
    {
        var listed = playerData.GetInstance().baginfo.itemlist.FindAll(static stack => (ItemType)stack.Node.types
            is not (0 or ItemType.Equip or ItemType.HeroCard or ItemType.TaskGoods or ItemType.Money or ItemType.Mount
                or ItemType.Pet));
        tabs =
        [
            [.. listed],
            Of(ItemType.Material, ItemType.MaterialChip),
            Of(ItemType.SoulStone),
            Of(ItemType.GoldProp, ItemType.ExpProp, ItemType.RecoverProp, ItemType.SweptVolume, ItemType.JewelBox, ItemType.Horn,
                ItemType.ZhanDuiExp, ItemType.Skin),
            Of(ItemType.Rune),
        ];

        ItemData[] Of(params ItemType[] types) => [.. listed.Where(stack => types.Contains((ItemType)stack.Node.types))];
    }

    /// <summary>Shows the current tab anew.</summary>
    public void RefreshView()
    {
        InitDate();
        ShowTab(Global.seletTagIndex, Global.seletIndex);
    }

    /// <summary>A tab was touched; the flag is true when another one was selected before.</summary>
    public void OnGoodTypeTabClick(int index, bool boo)
    {
        if (tabs == null)
        {
            goodsDetials.Active = false;
            return;
        }

        var boxes = checkBoxs.GetBoxList();
        for (var i = 0; i < boxes.Length; i++)
        {
            if (boxes[i].Label is { } label && (boo || i != index))
                label.Colour = i == index ? Colour.White : c;
        }

        if (!boo)
            return;
        Global.seletIndex = 0;
        if (ShowTab(index, 0))
            Global.seletTagIndex = index;
    }

    protected override void Init()
    {
        backBtn.onClick = OnBackBtnClick;
        checkBoxs.onClick = OnGoodTypeTabClick;
        (Global.seletTagIndex, Global.seletIndex) = (0, 0);
        RefreshView();
    }

    private static void OnBackBtnClick() => Control.HideGUI(false);

    /// <summary>Shows a tab and all about one of its stacks. False when there is no such tab.</summary>
    private bool ShowTab(int index, int selected)
    {
        if (index < 0 || index >= tabs!.Length)
            return false;
        var stacks = tabs[index];
        goodsMultList.InSize(stacks.Length, LineSize);
        goodsMultList.Info(stacks);
        scrollBar.Value = 0;
        goodsDetials.Active = stacks.Length > 0;
        notHit.Active = stacks.Length == 0;
        if (stacks.Length > 0 && goodsDetials.GetComponent<GoodsDetials>() is { } details)
            details.SetData(stacks[Math.Clamp(selected, 0, stacks.Length - 1)]);
        return true;
    }
}
