/*
 * Shows the forge's drawings and the item that the chosen one makes. A touch on a
 * ForgeItemPrefabView makes it the forge's currSelectView, looks up the item its drawing leads to,
 * and hands that to the forge's RewardEquipView, gold label and material slots. Both views look an
 * item up in ItemStateList before they draw it, and log an error and change nothing when it is
 * missing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A drawing in the forge's list.</summary>
public sealed class ForgeItemPrefabView : Component
{
    private const int NameLayout = 120036;
    private const int GuideTask = 12901;

    public Label nameLabel;
    public Label countLabel;
    public Sprite iconSprite;
    public Sprite iconFrameSprite;
    /// <summary>
    /// Null until Show has found the item; DecCount and a touch on the row do nothing before that.
    /// </summary>
    [NotContent] public ItemData? data;
    public SceneObject iconBtn;
    public SceneObject itemBtn;
    public SceneObject selectObj;

    public void Show(ItemData? item)
    {
        if (item is null || !GameLibrary.Instance().ItemStateList.TryGetValue(item.Id, out var row))
        {
            GameDebug.LogError($"没有此图纸: {item?.Id}", DebugLevel.None);
            return;
        }

        // A copy of its own, so that DecCount does not lower the count of the item that was passed
        // in.
        data = new ItemData(item.Id) { Count = item.Count };
        nameLabel.Text = FerrowUtil.Get16BitColorByGrade(row.grade) + row.name + "[-]";
        FerrowUtil.SetLabelConfig(nameLabel, NameLayout);
        countLabel.Text = FerrowUtil.Amount(item.Count);
        iconSprite.Atlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas ?? "");
        iconSprite.SpriteName = item.IconName;
        iconFrameSprite.SpriteName = item.GradIconName;
        ShowOrHideSelectObj(false);
    }

    public void ShowOrHideSelectObj(bool flag) => selectObj.Active = flag;

    /// <summary>One was used up.</summary>
    public void DecCount()
    {
        // Lowers the count first and then writes it, so 3 becomes 2 on the label. The row itself
        // stays in the list.
        if (data is not null)
            countLabel.Text = FerrowUtil.Amount(--data.Count);
    }

    /// <summary>Shows what the drawing makes, and of what.</summary>
    public void OnItemBtnClick()
    {
        if (UIForgeCtrl.Instance.Alive() is not { } forge || data is null)
            return;
        // Comes before the new materials are filled in; run after ShowMaterials, it would reset
        // what was just shown.
        forge.ResetAllIcon();
        if (forge.currSelectView != null)
            forge.currSelectView.ShowOrHideSelectObj(false);
        forge.currSelectView = this;
        ShowOrHideSelectObj(true);
        // The drawing's correspond_id names the item it makes. Without a row for that item the
        // drawing stays marked, but no product, price or materials are filled in.
        if (!GameLibrary.Instance().ItemStateList.TryGetValue(data.Node.correspond_id, out var target))
            return;
        forge.rewardEquipView.Show(new ItemData(target.props_id));
        forge.ShowGoldNum(target.syn_cost);
        forge.ShowMaterials(target);
        // Moves the guide on when its task is the one running, and not before the drawing's
        // product has been found and shown.
        if (SublineTaskManager.Instance.startTaskId == GuideTask)
            SublineTaskManager.Instance.GoOn(4);
    }

    protected override void OnCreated()
    {
        Notices.Of(itemBtn).Click = _ => OnItemBtnClick();
        Notices.Of(iconBtn).Click = _ => OnIconBtnClick();
    }

    private void OnIconBtnClick() => ItemLook.Tip(data);
}

/// <summary>What the chosen drawing makes.</summary>
public sealed class RewardEquipView : Component
{
    private const int NameLayout = 120035;

    public Sprite iconSprite;
    public Sprite iconFrameSprite;

    /// <summary>Takes touches while something is shown.</summary>
    public HitArea btn;

    public Label nameLabel;
    /// <summary>
    /// Holds the very item that was passed in, not a copy; null while nothing is shown.
    /// </summary>
    [NotContent] public ItemData? data;
    public SceneObject nameButtomObj;

    public void Show(ItemData? itemData)
    {
        if (itemData is null || !GameLibrary.Instance().ItemStateList.TryGetValue(itemData.Id, out var row))
        {
            GameDebug.LogError("数据有误", DebugLevel.None);
            return;
        }

        data = itemData;
        // Goes on together with data and off again in HideIcon, so touches are taken while there
        // is an item to tell about.
        btn.Enabled = true;
        IconPrefabView.Draw(row, iconSprite, iconFrameSprite);
        nameLabel.Text = row.name ?? "";
        FerrowUtil.SetLabelConfig(nameLabel, NameLayout);
        nameLabel.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
        nameButtomObj.Active = true;
    }

    /// <summary>
    /// Undoes Show. Both sides must be kept alike: whatever Show fills in has to be emptied here,
    /// or it stays visible with no drawing chosen.
    /// </summary>
    public void HideIcon()
    {
        iconSprite.Atlas = iconFrameSprite.Atlas = null;
        iconSprite.SpriteName = iconFrameSprite.SpriteName = "";
        btn.Enabled = false;
        nameLabel.Text = " ";
        nameButtomObj.Active = false;
        data = null;
    }

    /// <summary>
    /// The handler is set once and reads data at the moment of the touch, so it follows later calls
    /// of Show.
    /// </summary>
    protected override void OnCreated() => Notices.Of(btn.Object).Click = _ => ItemLook.Tip(data);
}
