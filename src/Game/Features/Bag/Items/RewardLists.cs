/*
 * Shows groups of items in two separate ways, and single items in a tip. UIBoxGoodsTip takes a
 * list and a place through SetUI, and ShowHandler hands the list to the multi-list, whose entries,
 * BoxGoodsItem, draw themselves in Info. UICongraPopUp works without a list control: it fills
 * hidden children of its grid and copies the template when none is left. UIItemTips draws one item
 * and writes values from the table row back into it.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a chest holds, in a line beside it.</summary>
public sealed class UIBoxGoodsTip : GUIBase
{
    /// <summary>Where the line begins so that one, two or three things stand in the middle.</summary>
    private static readonly float[] Starts = [68.1f, 19.93f, -38];

    public GUISingleButton closeButton;
    public GUISingleMultList goodsMultList;

    private ScrollView goodsListScrollView;
    private List<ItemData> itemDataList = [];

    public override UIPanelID GetUIKey() => UIPanelID.UIBoxGoodsTip;

    public void SetData(List<ItemData> list) => itemDataList = list;

    public void OnClose() => Control.HideGUI(GetUIKey());

    /// <summary>The things, and where the tip stands.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Both parameters are optional. Without a list here, the one from SetData or from an
        // earlier opening stays; without a place the tip stays where it is.
        if (uiParams?.ElementAtOrDefault(0) is List<ItemData> list)
            itemDataList = list;
        // In a mirrored interface the x changes sign, so a place at 120 becomes -120.
        if (uiParams?.ElementAtOrDefault(1) is Vector3 place)
            Object.LocalPosition = Mirroring.CoverUIByHorizontally ? place with { X = -place.X } : place;
        base.SetUI(null);
    }

    protected override void Init()
    {
        goodsListScrollView = Object.Find<ScrollView>("GoodsListScrollView");
        closeButton.onClick = OnClose;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        var count = itemDataList.Count;
        goodsMultList.ScrollView = goodsListScrollView.Object;
        goodsMultList.InSize(count, count);
        goodsMultList.Info([.. itemDataList]);
        var line = goodsMultList.Object;
        // Starts is indexed by count less one, so two things begin at 19.93. With none, or more
        // than three, the line keeps its place.
        if (count > 0 && count <= Starts.Length)
            line.LocalPosition = new Vector3(Starts[count - 1], line.LocalPosition.Y, 0);
        goodsListScrollView.Enabled = false;
        Arrival.Play(line, goodsMultList.ItemList());
    }
}

/// <summary>A thing in a chest.</summary>
public sealed class BoxGoodsItem : GUISingleItemList
{
    public GUISingleSprite itemicon;
    public GUISingleSprite qualityframe;
    public GUISingleLabel itemcount;

    private SceneObject debris;
    private Label itemName;
    private ItemData? itemdata;
    private bool isSetItemData;

    public override void Info(object? obj)
    {
        // Stored before the check, so an entry given anything but an item forgets its old one,
        // while its sprites and labels stay as drawn.
        itemdata = obj as ItemData;
        if (itemdata is not { } item)
            return;
        debris.Active = item.Node.types == (int)ItemType.SoulStone;
        ItemLook.DrawIcon(itemicon.Sprite, item);
        itemcount.text = FerrowUtil.Amount(item.Count);
        qualityframe.spriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        itemName.Text = item.Name;
    }

    /// <summary>While a thing is held the line can't be dragged.</summary>
    public void OnPress(SceneObject sender, bool pressed)
    {
        // A repeated report of the same state ends here, so dragging is switched only on a real
        // change.
        if (pressed == isSetItemData)
            return;
        isSetItemData = pressed;
        if (Object.GetComponentBelow<DragForwarder>(withInactive: true) is { } drag)
            drag.Enabled = !pressed;
    }

    protected override void InitItem()
    {
        debris = Object.Find("Debris")!;
        itemName = Object.Find<Label>("ItemName");
        itemicon.onClick = OnClick;
    }

    private void OnClick() => ItemLook.Tip(itemdata);
}

/// <summary>What was won or lost, under a banner. It stays hidden until it is given something to show.</summary>
public sealed class UICongraPopUp : Component
{
    /// <summary>The template of the entries.</summary>
    public SceneObject item;

    public SceneObject winObj;
    public SceneObject loseObj;
    public Grid grid;
    public Button closeBtn;

    public void ShowItemDataList(List<ItemData> list, bool isWin)
    {
        // The close button switches off the parent, not this object, so the parent has to be
        // switched on again here.
        Object.Parent!.Active = true;
        // Entries that are off get filled again by CreateItem: with three hidden ones and a list
        // of five, three are reused and two copied.
        FerrowUtil.HideItem(grid);
        winObj.Active = isWin;
        loseObj.Active = !isWin;
        foreach (var shown in list)
            CreateItem(shown);
    }

    public void ShowItemData(ItemData? item, int count)
    {
        Object.Parent!.Active = true;
        FerrowUtil.HideItem(grid);
        if (item == null)
            return;
        // ShowItemView reads the count from the item itself, so it is written there, and the
        // caller's object keeps it.
        item.Count = count;
        CreateItem(item);
    }

    /// <summary>Shows an item in the first hidden entry, or in a new one.</summary>
    public void CreateItem(ItemData? item)
    {
        if (item == null)
            return;
        var entry = grid.Object.Children.FirstOrDefault(static child => !child.Active);
        if (entry == null)
        {
            entry = this.item.Copy(grid.Object);
            (entry.LocalPosition, entry.LocalScale) = (Vector3.Zero, Vector3.One);
        }

        entry.GetComponent<ShowItemView>()?.Show(item);
        // Being active marks an entry as taken. Without this the next CreateItem would pick the
        // same entry and overwrite it.
        entry.Active = true;
        entry.Name = $"{item.Id}";
        grid.LayOut();
    }

    protected override void OnStarted()
    {
        item.Active = winObj.Active = loseObj.Active = false;
        Notices.Of(closeBtn.Object).Click = _ => OnCloseBtnClick();
    }

    protected override void OnDisabled()
    {
        // Entries are reused only while the popup stays enabled. ToArray takes a snapshot, so the
        // walk doesn't depend on a child list that Destroy changes.
        foreach (var entry in grid.Object.Children.ToArray())
            entry.Destroy();
    }

    private void OnCloseBtnClick() => Object.Parent!.Active = false;
}

/// <summary>An item's icon, name, kind and description.</summary>
public sealed class UIItemTips : Component
{
    public GUISingleSprite itemicon;
    public GUISingleSprite qualityframe;
    public GUISingleLabel itemname;
    public GUISingleLabel type;
    public GUISingleLabel shuoming;

    /// <summary>
    /// The row's description, icon and grade are copied into the item first and drawn from there,
    /// so the caller's item is changed too.
    /// </summary>
    public void SetItemInfo(ItemData item)
    {
        var row = item.Node;
        (item.Describe, item.IconName, item.GradeTYPE) = (row.describe ?? "", row.icon_name ?? "", (GradeType)row.grade);
        itemicon.spriteName = item.IconName;
        itemname.text = item.Name;
        type.text = $"{item.Types}";
        shuoming.text = item.Describe;
        qualityframe.spriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
    }
}
