/*
 * Defines the mall's departments, each by naming its Department and deciding in IsShown which
 * offers stand under the current tab. MallShelfPage does the rest: it filters, sorts and lays out
 * whenever Fill runs. A page with a further filter, such as the owned switch or the drawing grade,
 * must therefore change that state first and call Fill after. Leaving a page puts these filters
 * back to their starting choice.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A page with a switch that hides what the player has. Its mark says that it does.</summary>
public abstract class OwnedShelfPage : MallShelfPage
{
    public SceneObject filterBtn, filterSelect;

    /// <summary>
    /// The mark's visibility is itself the filter state; there is no separate flag. Only 1 counts
    /// as owned, so outfits whose hero is missing (-1) stay visible.
    /// </summary>
    protected override bool IsShown(ShopMallCommodityData offer) => !filterSelect.Active || offer.isHavedCommodity != 1;

    protected override void Init()
    {
        base.Init();
        Notices.Of(filterBtn).Click = _ =>
        {
            filterSelect.Active = !filterSelect.Active;
            Fill();
        };
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // Needs no Fill, because showing the page again selects its tab and that fills the shelf.
        filterSelect.Active = true;
    }
}

/// <summary>Outfits, by what their heroes do. Those that the player has are hidden, unless they want to see them.</summary>
public sealed class UIMallCommoditySkinModel : OwnedShelfPage
{
    protected override MallTabBtnType Department => MallTabBtnType.ShopType_Skin;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallSkinPanel;

    /// <summary>
    /// The first tab shows all kinds; the others compare their enum value, so CommonTabType3, which
    /// is 2, shows sub-label 2.
    /// </summary>
    protected override bool IsShown(ShopMallCommodityData offer) =>
        (CurTabBtnType == UIMallCommonTabType.CommonTabType1 || offer.subLabel == (int)CurTabBtnType) && base.IsShown(offer);
}

/// <summary>Packs, by the heroes they are for.</summary>
public sealed class UIMallCommodityGiftModel : MallShelfPage
{
    protected override MallTabBtnType Department => MallTabBtnType.ShopType_Gift;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallGiftPanel;

    protected override bool IsShown(ShopMallCommodityData offer) =>
        CurTabBtnType == UIMallCommonTabType.CommonTabType1 || offer.subLabel == (int)CurTabBtnType;
}

/// <summary>What costs less: every day, so often, and in packs.</summary>
public sealed class UIMallCommodityPreferentialModel : MallShelfPage
{
    protected override MallTabBtnType Department => MallTabBtnType.ShopType_Preferential;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallPreferentialPanel;

    /// <summary>
    /// No tab here stands for everything, hence the shift by one: CommonTabType1, which is 0, shows
    /// sub-label 1.
    /// </summary>
    protected override bool IsShown(ShopMallCommodityData offer) => offer.subLabel == (int)CurTabBtnType + 1;
}

/// <summary>Mounts. Those that the player has are hidden, unless they want to see them.</summary>
public sealed class UIMallCommodityPetMountsModel : OwnedShelfPage
{
    protected override MallTabBtnType Department => MallTabBtnType.ShopType_PetMounts;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallPetMountPanel;

    /// <summary>
    /// The department's offers of other types, pets among them, are left out, and the tab plays no
    /// part.
    /// </summary>
    protected override bool IsShown(ShopMallCommodityData offer) => offer.propType == (int)ItemType.Mount && base.IsShown(offer);
}

/// <summary>Drawings for the forge, by what they are for and how fine they are.</summary>
public sealed class UIMallCommodityDrawingModel : MallShelfPage
{
    /// <summary>
    /// Grades are compared as text because propGrade is a string; an entry with drawingGrade 0 thus
    /// lifts the filter.
    /// </summary>
    private const string AnyGrade = "0";

    public SceneObject filterGrawArrow, screenGrawBtn;
    public Label curGrawingGrade;
    public GrowTween drawingGradeParent;
    public UIMallDrawingGradeItemUI[] gradeUIList = [];

    private string grade = AnyGrade;
    private bool isListOpen;

    protected override MallTabBtnType Department => MallTabBtnType.ShopType_Drawing;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallDrawingPanel;

    public void SetCurDrawingGradeLabel(UIMallDrawingGradeItemUI item)
    {
        Choose(item);
        OpenList(false);
        Fill();
    }

    /// <summary>
    /// Grade and tab must both fit. Tabs other than the second and third accept either type of
    /// drawing.
    /// </summary>
    protected override bool IsShown(ShopMallCommodityData offer) =>
        (grade == AnyGrade || offer.propGrade == grade) && CurTabBtnType switch
    {
        UIMallCommonTabType.CommonTabType2 => offer.propType == (int)ItemType.EquipMentDrawing,
        UIMallCommonTabType.CommonTabType3 => offer.propType == (int)ItemType.EnchantDrawing,
        _ => true,
    };

    protected override void Init()
    {
        base.Init();
        Notices.Of(screenGrawBtn).Click = _ => OpenList(!isListOpen);
        foreach (var item in gradeUIList)
            Notices.Of(item.Object).Click = _ => SetCurDrawingGradeLabel(item);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // Relies on gradeUIList having at least one entry; the first one is the choice the page
        // returns to.
        Choose(gradeUIList[0]);
        OpenList(false);
    }

    /// <summary>
    /// Sets the grade and its caption together but doesn't refill, so a caller whose page is in
    /// view must do that.
    /// </summary>
    private void Choose(UIMallDrawingGradeItemUI item) =>
        (grade, curGrawingGrade.Text) = ($"{item.drawingGrade}", item.DrawGradeName);

    private void OpenList(bool isOpen)
    {
        // The flag and the list's visibility are set as one, since the button toggles by the flag.
        drawingGradeParent.Object.Active = isListOpen = isOpen;
        filterGrawArrow.LocalAngles = new Vector3(0, 0, isOpen ? -90 : 90);
        if (!isOpen)
            return;
        drawingGradeParent.Replay();
    }
}

/// <summary>A grade to choose.</summary>
public sealed class UIMallDrawingGradeItemUI : Component
{
    public Label drawingGradeName;
    public int drawingGrade;

    public string DrawGradeName => drawingGradeName.Text;
}
