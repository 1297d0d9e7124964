/*
 * Holds the pieces of the combining page: a row of the list, a place for a chosen item and the
 * pane with the rules. The plus of a row hands the row to the page through SelectSingleCompound,
 * and a touch on a filled place returns its item through CancelCompound. Rows and places do not
 * call one another; they go through CompoundCtrl.Instance and check Alive first. The rules pane
 * works apart from them and takes its texts from a table row.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that can be combined. Its plus puts one of it into a place.</summary>
public sealed class CompoundItemPrefabView : Component
{
    private const int Level = 101391;

    public Sprite icon;
    public Sprite iconFrame;
    public Label countLabel;
    public Label propName;
    public Label lv;
    public SceneObject onItemClick;
    public SceneObject addBtn;
    public SceneObject? equipDesPanel;
    public SceneObject selectSprite;
    public EquipDesPanelCtrl? equipDesPanelCtrl;

    /// <summary>
    /// The item last given to Show, kept even when the item table has no row for it. Its Count
    /// stays the full amount while the label counts down.
    /// </summary>
    [NotContent] public ItemData? data;

    /// <summary>Shows an item with all there is of it, or just one.</summary>
    public void Show(ItemData? data, int count)
    {
        if (data is null)
            return;
        this.data = data;
        // Any count but 0 shows a single one; 0 shows the item's whole amount.
        countLabel.Text = count != 0 ? "1" : FerrowUtil.Amount(data.Count);
        if (!GameLibrary.Instance().ItemStateList.TryGetValue(data.Id, out var row))
        {
            GameDebug.LogError(data.Id + "没有找到", DebugLevel.None);
            return;
        }

        icon.Atlas = data.UiAtlas;
        icon.SpriteName = row.icon_name ?? "";
        iconFrame.SpriteName = data.GradIconName;
        propName.Text = row.name ?? "";
        propName.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
        // The level is shown for gear alone; other items get a blank.
        lv.Text = row.types != (int)ItemType.Equip ? " " : FerrowUtil.WithLevel(TI18N.GetLang(Level), row.props_lv);
    }

    /// <summary>One more was put into a place; with 0 it came back. The last one takes the row along.</summary>
    public void ChangeCount(byte b)
    {
        // The label is where the remaining number is kept, so it is read back from the text before
        // it is changed.
        var count = FerrowUtil.AmountOf(countLabel.Text);
        // With a Count of 3, putting one in shows 2 and taking it back shows 3; one more return
        // stays at 3. Without data the limit is 0.
        count = b != 0 ? count - 1 : Math.Min(count + 1, data?.Count ?? 0);
        countLabel.Text = FerrowUtil.Amount(count);
        if (count >= 1)
            return;
        Object.Active = false;
        CompoundCtrl.Instance.Alive()?.RefreshGrid();
    }

    protected override void OnCreated()
    {
        Notices.Of(onItemClick).Click = _ => OnItemClick();
        Notices.Of(addBtn).Click = _ => CompoundCtrl.Instance.Alive()?.SelectSingleCompound(this);
    }

    private void OnItemClick()
    {
        if (CompoundCtrl.Instance.Alive() is not { } page || data is null)
            return;
        // The old mark goes off before the new one goes on, so touching the chosen row again
        // leaves it marked.
        if (page.currSelectView != null)
            page.currSelectView.selectSprite.Active = false;
        page.currSelectView = this;
        selectSprite.Active = true;
        // The card is optional: gear without one gets the general tip, like other items.
        if (data.Node.types == (int)ItemType.Equip && equipDesPanelCtrl != null)
            ShowDescription(equipDesPanelCtrl, data);
        else
            ItemLook.Tip(data);
    }

    private static void ShowDescription(EquipDesPanelCtrl card, ItemData item)
    {
        card.Show(item, 1, Vector3.Zero);
        // The parent is what gets opened, so the card must lie inside another object.
        Workshop.Open(card.Object.Parent!);
    }
}

/// <summary>One of the five places for what is combined. A touch gives back what lies there.</summary>
public sealed class CompoundSelectIconCtrl : Component
{
    /// <summary>
    /// Null means that the place is empty; OnClick decides by this whether to explain or to give
    /// back.
    /// </summary>
    [NotContent] public ItemData? data;

    private Sprite thisSprite;
    private Sprite frameSprite;

    public void Show(ItemData data)
    {
        this.data = data;
        thisSprite.Atlas = data.UiAtlas;
        thisSprite.SpriteName = data.IconName;
        (frameSprite.Atlas, frameSprite.SpriteName) = (Workshop.Edges, data.GradIconName);
    }

    /// <summary>
    /// Empties the sprite names but leaves the atlases, which Show sets anew.
    /// </summary>
    public void ClearInfo()
    {
        data = null;
        thisSprite.SpriteName = frameSprite.SpriteName = "";
    }

    protected override void OnCreated()
    {
        // Both sprites must be found before OnEnabled runs, because ClearInfo writes to them.
        thisSprite = GetComponent<Sprite>()!;
        frameSprite = Object.Find<Sprite>("frameSprite");
        Notices.Of(Object).Click = _ => OnClick();
    }

    /// <summary>
    /// Cleared on opening and again on closing, so no item stays from the time before.
    /// </summary>
    protected override void OnEnabled() => ClearInfo();

    protected override void OnDisabled() => ClearInfo();

    private void OnClick()
    {
        if (CompoundCtrl.Instance.Alive() is not { } page)
            return;
        if (data is null)
        {
            // The tip is put together from two texts, with the name of the kind after each of
            // them.
            var kind = TI18N.GetLang(page.compoundType == CompoundType.CompoundEquip ? 101394 : 101395);
            Control.Tip(TI18N.GetLang(101392) + kind + TI18N.GetLang(101393) + kind);
            return;
        }

        // The page needs the item to give it back, so ClearInfo, which sets data to null, comes
        // last.
        page.CancelCompound(data);
        page.ShowOrHideAddFiveBtn();
        page.ShowOrHideSuccessProbabilityLabel(null, 0);
        ClearInfo();
    }
}

/// <summary>Which rules the pane tells, by their row.</summary>
public enum PropCompoundDisType { EquipCompoundDis = 8, MaterialsCompoundDis = 9 }

/// <summary>Tells how combining works.</summary>
public sealed class CompoundDisPanelCtrl : Component
{
    /// <summary>
    /// Null until the pane has been created for the first time.
    /// </summary>
    public static CompoundDisPanelCtrl? Instance;

    public Label titleLabel;
    public Label contentLabel;

    private PropCompoundDisType currType;

    public void ShowOrChangeDis(PropCompoundDisType type)
    {
        currType = type;
        Workshop.Open(Object);
        // The number of the enum is the key of the row, so EquipCompoundDis reads row 8. If there
        // is no such row, the pane is already open and keeps the texts it had.
        if (Tables.Row<RuledesNode>((int)currType) is not { } rule)
            return;
        contentLabel.Text = rule.content ?? "";
        titleLabel.Text = rule.title ?? "";
    }

    public void OnClose() => Object.Active = false;

    protected override void OnCreated() => Instance = this;
}
