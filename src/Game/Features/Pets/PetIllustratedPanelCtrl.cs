/*
 * Lists the kinds of pet from the PetNode table as cells of a grid and shows the chosen one with
 * its name, power and model. Init copies one cell per row; a cell reports its click through
 * slectCallBack to OnItemClick, which stores info for the two buttons and the showcase. The cell
 * with index 0 makes that call by itself from its ShowHandler. The model is taken down when the
 * page hides or is destroyed, and staged again from info when it shows.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The pet book: every kind of pet that there is.</summary>
public sealed class PetIllustratedPanelCtrl : GUIBase
{
    public GUISingleButton getWayBtn, desBtn;
    public GUISingleLabel fightingLabel, nameLabel;

    /// <summary>Turns the pet that is shown.</summary>
    public SpinWithMouse heroTexture;
    public SceneObject petIconPrefab;
    public Grid grid;

    /// <summary>The best kinds first.</summary>
    public List<PetNode> petInfos = [];
    public Dictionary<long, IllustrateItemView> itemViewDic = [];
    public PetNode? info;
    public bool isAreadyShowModel;

    private SceneObject? mSelect;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    public void OnItemClick(PetNode? info, SceneObject isSelect)
    {
        if (info == null)
            return;
        // The old mark goes out before the new one is lit, so a second click on the same cell
        // still leaves it lit.
        if (mSelect != null)
            mSelect.Active = false;
        mSelect = isSelect;
        isSelect.Active = true;
        this.info = info;
        nameLabel.text = info.name;
        nameLabel.color = FerrowUtil.GetRGBAColorByGrade(info.grade, 0);
        fightingLabel.text = $"{PetLook.Words("CW_TJ_002")}{FerrowUtil.Amount(info.HandbookPetAbility)}";
        InitShowModel();
    }

    public void InitShowModel()
    {
        // Does nothing until a cell has been chosen, so ShowHandler may call it before there is a
        // choice.
        if (info != null)
            isAreadyShowModel = PetLook.ShowOnStage(info.model_id, PosType.Pet, ModelDataType.Pet, heroTexture);
    }

    public void OnGetWayBtnClick()
    {
        // The item to look for is the id less a fixed offset. An id at or below that offset would
        // give zero or a negative item, so it is only logged.
        if (info is { id: > (int)PetModel.petIdInterconversionPetItemId })
            PetLook.ShowWay(info.id - PetModel.petIdInterconversionPetItemId);
        else if (info != null)
            Log.Error("itemId == 0");
    }

    public void OnDestnClick()
    {
        // The list goes along in the book's order, so the description page leafs through the kinds
        // as they stand here.
        if (info != null)
            Control.ShowGUI(UIPanelID.UIPetDesPanel, [PetEnumAttribute.FromClint, info, petInfos]);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        getWayBtn.onClick = OnGetWayBtnClick;
        desBtn.onClick = OnDestnClick;
        petIconPrefab.Active = false;
    }

    protected override void Init()
    {
        (getWayBtn.text, desBtn.text) = (PetLook.Words("CW_TJ_003"), PetLook.Words("CW_TJ_004"));
        // The sort is stable, so kinds of equal grade keep the table's order. A missing table
        // gives an empty book.
        petInfos = [.. (QvDataNodeTable<PetNode>.GetSingleton().DataNodeList ?? []).Values.OrderByDescending(static row =>
            row.grade)];
        foreach (var (place, row) in petInfos.Index())
        {
            // Index, callback and row are set before the copy becomes active, because the cell's
            // ShowHandler reads all three.
            var view = petIconPrefab.Copy(grid.Object).GetComponent<IllustrateItemView>()!;
            view.index = place;
            view.slectCallBack = OnItemClick;
            view.Show(row);
            view.Object.Active = true;
            itemViewDic[row.id] = view;
        }

        grid.LayOut();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        InitShowModel();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        DropModel();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        DropModel();
    }

    private void DropModel()
    {
        // Clearing the flag makes a second call harmless to the showcase: when the page is hidden
        // and then destroyed, only the first call removes a model.
        if (isAreadyShowModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        isAreadyShowModel = false;
    }
}

/// <summary>A kind of pet in the book.</summary>
public sealed class IllustrateItemView : GUISingleItemList
{
    public Sprite iconFrame, icon;
    public SceneObject isSelect;
    public Select? slectCallBack;
    public PetNode? info;

    public delegate void Select(PetNode? info, SceneObject isSelect);

    /// <summary>
    /// Only stores the row; ReFresh draws it later, from ShowHandler.
    /// </summary>
    public void Show(PetNode info) => this.info = info;

    public void ReFresh()
    {
        if (info == null)
            return;
        iconFrame.SpriteName = ItemData.GetFrameByGradeType(info.grade);
        icon.Atlas = ResourceManager.Instance.GetUIAtlas(info.icon_atlas);
        icon.SpriteName = info.icon_name;
    }

    public void OnClickHandle() => slectCallBack?.Invoke(info, isSelect);

    /// <summary>The first one is chosen when the book opens.</summary>
    protected override void ShowHandler()
    {
        if (info != null && index == 0)
            OnClickHandle();
        ReFresh();
    }

    protected override void OnComponentClick() => OnClickHandle();
}
