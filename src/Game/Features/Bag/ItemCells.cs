/*
 * Draws items, rewards and portrait frames as cells of lists. A cell finds its parts in Init or
 * InitItem, then takes its data through Info, or through the item field in EveryIconType, and
 * draws icon, frame and count from it. The bag cells and the portrait frames also share
 * Global.seletIndex: a click writes the cell's index there, and OnFrame shows the selection mark
 * on the cell whose index matches. Clicking a bag cell passes its stack on to GoodsDetials, if
 * that block is alive.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A stack in the short bag.</summary>
public sealed class GoodsItem : GUISingleItemList
{
    public GUISingleSprite icon;

    private Sprite sprite, debris;
    private Label count;
    private SceneObject xuanZhongIcon;
    private ItemData? item;

    /// <summary>
    /// Data that is not an ItemData clears item but leaves the last drawing in place; a click then
    /// still selects the cell, yet tells nothing.
    /// </summary>
    public override void Info(object? obj)
    {
        item = obj as ItemData;
        if (item == null)
            return;
        count.Text = FerrowUtil.Amount(item.Count);
        sprite.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        // Fragments get an empty corner name here; other types get the one that CheckCorner finds
        // for them.
        ItemData.ShowCorner(debris, item.Node.types == (int)ItemType.Debris ? "" : DataHelp.CheckCorner(item.Node.types));
        ItemLook.DrawIcon(icon.Sprite, item);
    }

    /// <summary>
    /// The selection moves even when the cell has no item or no details block is there to show it.
    /// </summary>
    public void OnIconClick()
    {
        Global.seletIndex = index;
        if (item != null && GoodsDetials.instance is { } details)
            details.SetData(item);
    }

    protected override void InitItem()
    {
        sprite = A_Sprite!;
        count = Object.Find<Label>("Count");
        debris = Object.Find<Sprite>("Debris");
        xuanZhongIcon = Object.Find("XuanZhongIcon")!;
        if (index == 0)
            Object.Active = true;
        icon.onClick = OnIconClick;
    }

    /// <summary>
    /// The mark follows the shared index, so a cell loses it without being told when another is
    /// clicked or when code elsewhere resets the index.
    /// </summary>
    protected override void OnFrame() => xuanZhongIcon.Active = index == Global.seletIndex;
}

/// <summary>An item in its frame; a click tells about it.</summary>
public sealed class GoodGeneralItem : GUISingleItemList
{
    private Sprite icon, qualityFrame, debris;
    private ItemData? itemdata;

    /// <summary>
    /// Unlike the other cells here, this one logs an error when the data is no ItemData.
    /// </summary>
    public override void Info(object? obj)
    {
        itemdata = obj as ItemData;
        if (itemdata == null)
        {
            Log.Error("itemdata is null");
            return;
        }

        ItemLook.DrawIcon(icon, itemdata);
        qualityFrame.SpriteName = itemdata.GradIconName;
        var type = itemdata.Node.types;
        ItemData.ShowCorner(debris, type == (int)ItemType.Debris ? "" : DataHelp.CheckCorner(type));
    }

    /// <summary>
    /// The tip is built anew from the id with a count of 1, so it does not depend on how many the
    /// cell's stack holds.
    /// </summary>
    public void OnIconClick()
    {
        if (itemdata != null)
            ItemLook.Tip(GoodsDataOperation.Instance.SetItemDataByIdAndCount(itemdata.Id, 1, ""));
    }

    protected override void Init()
    {
        base.Init();
        icon = Object.Find<Sprite>("Itemicon");
        qualityFrame = Object.Find<Sprite>("Qualityframe");
        debris = Object.Find<Sprite>("Debris");
        // The click is taken from the icon's own object, not from the whole cell.
        Notices.Of(icon.Object).Click = _ => OnIconClick();
    }
}

/// <summary>A reward with its count.</summary>
public sealed class CommonItem : GUISingleItemList
{
    private Sprite itemicon, qualityframe;
    private Label itemcount;
    private ItemData? itemdata;

    /// <summary>
    /// On other data the old picture and count stay, as nothing is cleared.
    /// </summary>
    public override void Info(object? obj)
    {
        itemdata = obj as ItemData;
        if (itemdata == null)
            return;
        ItemLook.DrawIcon(itemicon, itemdata);
        itemcount.Text = FerrowUtil.Amount(itemdata.Count);
        qualityframe.SpriteName = ItemData.GetFrameByGradeType(itemdata.GradeTYPE);
    }

    protected override void InitItem()
    {
        itemicon = Object.Find<Sprite>("itemicon");
        qualityframe = Object.Find<Sprite>("qualityframe");
        itemcount = Object.Find<Label>("itemcount");
    }
}

/// <summary>The reward of an achievement.</summary>
public sealed class EveryIconType : GUISingleItemList
{
    public GUISingleSprite itemIcon;
    public GUISingleSprite point;

    /// <summary>What it shows; given before the cell starts.</summary>
    [NotContent] public ItemData? item;

    /// <summary>
    /// Draws from the item field, not from Info, so setting the field after this has run changes
    /// nothing until it is shown again.
    /// </summary>
    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (item == null)
            return;
        // The point marks soul stones only, and is switched off for other types so that none is
        // left over.
        point.Object.Active = item.Node.types == (int)ItemType.SoulStone;
        ItemLook.DrawIcon(itemIcon.Sprite, item);
        A_Sprite!.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
    }
}

/// <summary>A frame that the player can choose for the portrait.</summary>
public sealed class GoodsBorderIcon : GUISingleItemList
{
    /// <summary>
    /// Each cell sets this in InitItem, so it holds the one that was set up last, not the one
    /// selected.
    /// </summary>
    public static GoodsBorderIcon? _instance;

    public GUISingleButton icon;

    private SceneObject xuanZhongIcon;
    private RoleIconAttrNode? item;

    /// <summary>
    /// Other data is ignored before item is touched, so the cell keeps its former row and still
    /// acts on it when clicked.
    /// </summary>
    public override void Info(object? obj)
    {
        if (obj is not RoleIconAttrNode row)
            return;
        item = row;
        GameDebug.Log(row.icon_name, DebugLevel.None);
        icon.spriteName = row.icon_name;
    }

    /// <summary>
    /// Stores the chosen frame in the player's data and repaints the portraits on view. It works on
    /// local data and sends nothing itself.
    /// </summary>
    public void OnIconClick()
    {
        Global.seletIndex = index;
        if (item == null)
            return;
        playerData.GetInstance().iconFrameData.iconFrame_id = item.icon_id;
        // Any of these panels may be absent, which gives null here and is skipped below.
        foreach (var frame in new[]
            { ChangeIconBorder._instance.Alive()?.roleIconBorder, UIRole.Instance?.roleIconBorder,
                UIRoleInfo.Instance?.playerIconBorder })
        {
            if (frame != null)
                frame.spriteName = item.icon_name;
        }
    }

    protected override void InitItem()
    {
        _instance = this;
        xuanZhongIcon = Object.Find("XuanZhongIcon")!;
        if (index == 0)
            Object.Active = true;
        icon.onClick = OnIconClick;
    }

    protected override void OnFrame() => xuanZhongIcon.Active = index == Global.seletIndex;
}
