/*
 * Draws one material slot of the forge and decides what a touch on it does. Show takes a material
 * and the amount needed, counts what the player owns and turns that into a ForgeType, which sets
 * the count's colour, the plus button and the answer to touches. Slot 0 of a gear recipe counts
 * equipment and waits for a piece to be chosen; other slots count goods and look for fragments.
 * HideIcon clears the row, after which touches and DecCount do nothing until Show gets a new one.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a slot of the forge can do: combine, find, wait for equipment, or take what is there.</summary>
public enum ForgeType
{
    /// <summary>Too few, but there are fragments to combine.</summary>
    State1 = 0,

    /// <summary>Too few, and nothing to combine.</summary>
    State2 = 1,

    /// <summary>The equipment to forge from is missing.</summary>
    State3 = 2,

    /// <summary>Enough.</summary>
    State4 = 3,
}

/// <summary>A material of the forge: how many the player has of how many, and a way to more.</summary>
public sealed class IconView : Component
{
    private const int Choose = 101461;
    private const int NameLayout = 120014;
    private const int GuideTask = 12901;

    private static readonly Colour Missing = Colour.FromBytes(255, 143, 130);

    public Label countLabel;
    public Label nameLabel;
    public Sprite iconSprite;
    public Sprite iconFrameSprite;
    public SceneObject plusBtn;
    public SceneObject thisBtn;
    public CompoundDebrisCtrl? compoundDebrisCtrl;

    /// <summary>Who wears the piece that was chosen.</summary>
    public long heroId;

    private ItemNodeState? data;
    private int selfIndex;
    private ForgeType currForgeType;
    private int tempHaveCount;
    private int tempNeedCount;

    /// <summary>The fragments that become the material, and how many one takes.</summary>
    private long tempDebrisId;
    private long tempDebrisNeedCount;

    /// <summary>
    /// Reads the two fields that FindFragments fills, so ShowMaterial has to call that first.
    /// </summary>
    private bool HasFragments => GoodsDataOperation.Instance.GetItemCountById(tempDebrisId) >= tempDebrisNeedCount;

    /// <summary>Shows a material and how many are needed.</summary>
    public void Show(ItemNodeState? iconNode, long needCount)
    {
        // An unknown material leaves the slot exactly as it was; it is not cleared here.
        if (iconNode == null)
            return;
        tempNeedCount = FerrowUtil.LongToInt(needCount);
        data = iconNode;
        Draw(iconNode);
        if (UIForgeCtrl.Instance.Alive() is not { } forge)
            return;
        // The kind is read from the open forge, so currForgeType there must be set before its
        // slots are shown.
        if (forge.currForgeType == SmithType.EquipType && selfIndex == 0)
            ShowEquipment(iconNode.props_id);
        else
            ShowMaterial(iconNode.props_id);
    }

    /// <summary>Counts again.</summary>
    public void DecCount() => Show(data, tempNeedCount);

    public void HideIcon()
    {
        iconSprite.Atlas = iconFrameSprite.Atlas = null;
        iconSprite.SpriteName = iconFrameSprite.SpriteName = "";
        nameLabel.Text = countLabel.Text = " ";
        plusBtn.Active = false;
        data = null;
    }

    /// <summary>Fragments have become more of the material.</summary>
    public void AddMaterialCount(int addNum)
    {
        // The label itself holds the count: "3/10" with 7 added becomes "10/10" and State4. A
        // hidden slot shows a blank without a slash, so it lands in the error branch.
        if (countLabel.Text.Split('/') is not [var have, var need])
        {
            GameDebug.LogError("加数量转换出错", DebugLevel.None);
            return;
        }

        var count = FerrowUtil.StringToInt(have) + addNum;
        countLabel.Text = $"{count}/{need}";
        if (count >= tempNeedCount)
            SetState(ForgeType.State4, false);
        else if (!HasFragments)
            SetState(ForgeType.State2, true);
    }

    /// <summary>The player has chosen which piece to forge from.</summary>
    public void ChangeIcon(EquipBagItemData itemData, long heroId)
    {
        // Keeps data and the state, so touches still act on the recipe's own row while the icon
        // shows the chosen piece. Hiding the plus button matters beyond looks:
        // UIForgeCtrl.IsAllMaterialHave refuses to forge while the plus of slot 0 is visible.
        this.heroId = heroId;
        Draw(itemData.Node);
        countLabel.Text = $"{EquipBagModel.Instance.GetCountById(itemData.Id, 1)}/{tempNeedCount}";
        countLabel.Colour = Colour.White;
        plusBtn.Active = false;
    }

    protected override void OnCreated()
    {
        // The object's name must be the slot's number, since it tells Show which slot is the first
        // and is handed on to the fragment panel.
        selfIndex = FerrowUtil.StringToInt(Object.Name);
        Notices.Of(plusBtn).Click = _ => OnPlusBtnClick();
        Notices.Of(thisBtn).Click = _ => OnThisBtnClick();
    }

    protected override void OnDestroyed() => data = null;

    private static void ShowWay(long id) =>
        Control.ShowGUI(UIPanelID.UIGoodsGetWayPanel, [id]);

    private void Draw(ItemNodeState row)
    {
        nameLabel.Text = row.name ?? "";
        FerrowUtil.SetLabelConfig(nameLabel, NameLayout);
        IconPrefabView.Draw(row, iconSprite, iconFrameSprite);
    }

    private void ShowEquipment(long id)
    {
        var have = EquipBagModel.Instance.GetCountById(id, 1);
        var isEnough = have >= tempNeedCount;
        countLabel.Text = isEnough ? TI18N.GetLang(Choose) : $"{have}/{tempNeedCount}";
        // Here the plus appears when there is enough, the reverse of ShowMaterial, because it
        // opens the choice of a piece. With 2 owned and 1 needed the label asks to choose; with 0
        // it reads "0/1" and the plus stays hidden.
        SetState(isEnough ? ForgeType.State4 : ForgeType.State3, isEnough);
    }

    private void ShowMaterial(long id)
    {
        tempHaveCount = GoodsDataOperation.Instance.GetItemCountById(id);
        countLabel.Text = $"{Math.Max(0, tempHaveCount)}/{tempNeedCount}";
        if (tempHaveCount >= tempNeedCount)
            SetState(ForgeType.State4, false);
        else
            SetState(FindFragments(id) && HasFragments ? ForgeType.State1 : ForgeType.State2, true);
    }

    /// <summary>Whether fragments can become the material.</summary>
    private bool FindFragments(long id)
    {
        var items = GameLibrary.Instance().ItemStateList;
        // Row 0 of the material's own rule holds the fragment's id and how many one unit takes.
        // Length counts the cells of the whole table, so one row of two passes. The fields change
        // only when the fragment is a known item.
        if (items.GetValueOrDefault(id)?.syn_condition is not { Length: > 1 } rule || !items.ContainsKey(rule[0, 0]))
            return false;
        (tempDebrisId, tempDebrisNeedCount) = (rule[0, 0], rule[0, 1]);
        return true;
    }

    private void SetState(ForgeType state, bool hasPlus)
    {
        currForgeType = state;
        plusBtn.Active = hasPlus;
        // State1 stays white although the count is short, as fragments can make up for it.
        countLabel.Colour = state is ForgeType.State2 or ForgeType.State3 ? Missing : Colour.White;
    }

    private void OnThisBtnClick()
    {
        if (data == null)
            return;
        if (currForgeType == ForgeType.State4)
            ItemLook.Tip(new ItemData(data.props_id));
        else if (currForgeType != ForgeType.State2)
            ShowWay(data.props_id);
    }

    private void OnPlusBtnClick()
    {
        if (data == null)
            return;
        // State3 needs no case because its plus is hidden. State4 comes here from the equipment
        // slot, as a material with enough hides its plus too.
        switch (currForgeType)
        {
            case ForgeType.State4:
                HeroBreakEquipUI.Instance(null).SetUIData(data.props_id);
                break;
            case ForgeType.State2:
                ShowWay(data.props_id);
                break;
            case ForgeType.State1 when compoundDebrisCtrl != null:
                compoundDebrisCtrl.Init(data.props_id, tempHaveCount, tempNeedCount, selfIndex);
                if (SublineTaskManager.Instance is { isSublineGuide: true, currTaskData: { } task, startTaskId: GuideTask } guide)
                    guide.BeginSublineGuide(task, 6, 0);
                break;
        }
    }
}
