/*
 * Lets the player give up pets, previews what each leaves behind, and draws the rows involved.
 * PetResolvePanelCtrl rebuilds its sorted candidates when shown and after a resolve reply, then
 * selects the first; selecting a pet fills the cost and skills and sends a preview request, whose
 * result is read from PetModel.consumables. Confirming passes through the tip panel unless the
 * player opted out, and ResolveHandle then checks cost and pet count before sending.
 * ResolveItemView reports clicks back through a delegate. UIPetResolvePreview lists the same
 * preview data in a panel of its own, for a pet and skill given by its opener.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Pets go back to where they came from. They leave something behind, and one skill if the player likes.</summary>
public sealed class PetResolvePanelCtrl : GUIBase
{
    public GUISingleSprite selectPetIcon, costIcon, notHaveResolve;
    public GUISingleButton resolveBtn;
    public GUISingleLabel selectTipDes, selectTipLabel, lookTip, needTip, titleTipLabel, needLabel;
    public GUISingleCheckBoxGroup skillBoxs;
    public GUISingleSpriteGroup skillFrame;

    public List<UIPetResolvePreviewItem> previewItemList = [];
    public List<ResolveItemView> itemList = [];

    /// <summary>Who may go, the youngest first.</summary>
    public List<PetInfo> petbreakdownList = [];

    /// <summary>The skill that stays; 0 for none.</summary>
    public long currSelectSkillID;

    /// <summary>What it costs.</summary>
    public ItemData? da;
    /// <summary>
    /// The pet selected now. InitOrData clears it and OnItemClick sets it again; while it is null,
    /// the resolve button does nothing.
    /// </summary>
    public PetInfo? info;
    /// <summary>
    /// The highlight of the selected row, kept so that the next selection can switch it off.
    /// </summary>
    public SceneObject? isSelect;

    private GUIWrapContent uiWrapContent;
    private Grid previewGrid;
    private UIPetResolvePreviewItem previewItem;
    private SceneObject petFrame, stage;
    /// <summary>
    /// The last result of ShowOnStage, so that DropModel removes a model only after this panel has
    /// put one up.
    /// </summary>
    private bool hasModel;

    private static PetModel Model => PetModel.Instance;

    protected override uint[] HearsOf => [MessageID.pets_resolve_ret, MessageID.pets_resolve_preview_ret];

    public override UIPanelID GetUIKey() => UIPanelID.PetResolvePanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pets_resolve_preview_ret)
        {
            CreatPreviewItems();
        }
        else if (messageID == MessageID.pets_resolve_ret && Object.ActiveInTree)
        {
            // Reached only while the panel is active in the tree. A hidden panel needs no refresh,
            // because ShowHandler rebuilds the list when it opens again.
            currSelectSkillID = 0;
            InitOrData();
        }
    }

    public void CreatPreviewItems()
    {
        // Rows are kept and reused: all are hidden first, then one is shown per item. With 3 rows
        // and 5 items two copies are added; with 2 items the third row stays hidden.
        foreach (var row in previewItemList)
            row.Object.Active = false;
        foreach (var (place, item) in Model.consumables.Index())
        {
            // The place rises by one each time, so it meets Count just when the rows run out, and
            // the added row makes the index below valid.
            if (place == previewItemList.Count)
                previewItemList.Add(previewItem.Object.Copy(previewGrid.Object).GetComponent<UIPetResolvePreviewItem>()!);
            previewItemList[place].InitData(item);
            previewItemList[place].Object.Active = true;
        }

        previewGrid.LayOut();
    }

    /// <summary>
    /// Handed to the tip panel as its check box delegate. True means that the question is skipped
    /// from now on, whatever the name suggests.
    /// </summary>
    public void IsShowResolveTip(bool isOn) => Model.isResolveTip = isOn;

    protected override void OnLoad()
    {
        base.OnLoad();
        uiWrapContent = Object.Find<GUIWrapContent>("rightSprite/Scroll View/UIWrap Content");
        previewGrid = Object.Find<Grid>("Preview/ScrollView/Grid");
        previewItem = Object.Find<UIPetResolvePreviewItem>("Preview/Item");
        petFrame = Object.Find("PetFrame")!;
        stage = Object.Find("Stage")!;
        // Paired with RemovePanleID in OnDoDestroy.
        Control.AddPanleID(GetUIKey(), Object);
    }

    protected override void Init()
    {
        // Passed by ref, so the wrap content may replace the list as well as fill it. InitOrData
        // reads the row views from this field afterwards, so don't keep another reference to the
        // old list.
        uiWrapContent.OnStart(ref itemList);
        (selectTipDes.text, selectTipLabel.text) = (PetLook.Words("CW_FJ_004"), PetLook.Words("CW_FJ_002"));
        (lookTip.text, needTip.text, titleTipLabel.text) =
            (PetLook.Words("CW_FJ_003"), PetLook.Words("CW_FJ_005"), PetLook.Words("CW_FJ_007"));
        (resolveBtn.text, notHaveResolve.text) = (PetLook.Words("CW_FJ_006"), PetLook.Words("CW_FJ_030"));
        skillBoxs.onClick = SkillBoxsOnClick;
        resolveBtn.onClick = OnResolveBtnClick;
        uiWrapContent.UpdateItemData = UpdateItem;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        InitOrData();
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
        petbreakdownList.Clear();
        Control.RemovePanleID(GetUIKey());
    }

    private void DropModel()
    {
        // The flag makes a second call harmless: hiding and then destroying the panel removes the
        // model once.
        if (hasModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        hasModel = false;
    }

    /// <summary>Locked pets and the team stay.</summary>
    private void InitOrData()
    {
        // Level decides, then star, then grade, all rising, so a pet of level 3 with 5 stars comes
        // before one of level 4 with 1 star. The sort is stable, and full ties keep the model's
        // order.
        petbreakdownList = [.. Model.petInfos.Where(static pet => !pet.isLock && !pet.isPerch)
            .OrderBy(static pet => pet.lv).ThenBy(static pet => pet.star).ThenBy(static pet => pet.Grade)];
        var hasAny = petbreakdownList.Count > 0;
        notHaveResolve.Object.Active = !hasAny;
        // These parts describe a selected pet, so they are switched as one, opposite to the notice
        // above. A new part that needs a pet belongs in this array too.
        foreach (var part in (SceneObject[])[petFrame, selectPetIcon.Object, costIcon.Object, needTip.Object, needLabel.Object,
            resolveBtn.Object,
            lookTip.Object, Object.Find("Preview")!, titleTipLabel.Object, stage, selectTipLabel.Object, selectTipDes.Object])
            part.Active = hasAny;
        uiWrapContent.ResetPositions();
        uiWrapContent.CreatItemList(petbreakdownList.Count);
        ResetEmpty();
        // Cleared before the rows are filled, so that Fill passes null and no row lights up as
        // selected. The call to OnItemClick at the end makes the new selection.
        info = null;
        if (!hasAny)
            return;
        // There can be fewer row views than pets, because rows are reused while scrolling. With 8
        // views and 20 pets, places 0 to 7 are filled here and UpdateItem fills the others as they
        // come up.
        for (var place = 0; place < Math.Min(itemList.Count, petbreakdownList.Count); place++)
            Fill(itemList[place], place);
        // The first pet is selected as if it had been clicked, which also loads its cost, skills
        // and preview. The highlight may be null when there is no row view.
        OnItemClick(petbreakdownList[0], itemList.FirstOrDefault().Alive()?.isSelect.Object, 0);
    }

    private void UpdateItem(SceneObject go, int wrapIndex, int realIndex)
    {
        // The real index is the place in petbreakdownList, and the wrap index isn't read. A row
        // past the end of the list is left alone.
        if (realIndex < petbreakdownList.Count && go.GetComponent<ResolveItemView>() is { } row)
            Fill(row, realIndex);
    }

    /// <summary>
    /// Show has to come before ReFresh, which draws from the pet that Show stores. The index is
    /// stored because the row hands it back with a click.
    /// </summary>
    private void Fill(ResolveItemView row, int place)
    {
        row.index = place;
        row.Show(petbreakdownList[place], info);
        row.slectCallBack = OnItemClick;
        row.ReFresh();
    }

    /// <summary>
    /// Clears what belongs to the last selection. ResolveHandle returns early while da is null.
    /// </summary>
    private void ResetEmpty()
    {
        (selectPetIcon.spriteName, needLabel.text, da) = ("", "", null);
        HideSkills();
        currSelectSkillID = 0;
    }

    private void HideSkills()
    {
        // Boxes and frames are matched by place, so skillFrame needs at least as many sprites as
        // there are boxes.
        foreach (var (place, box) in skillBoxs.GetBoxList().Index())
        {
            box.Object.Active = false;
            skillFrame.Sprites[place].Object.Active = false;
            skillBoxs.HideMask(place);
        }
    }

    private void OnItemClick(PetInfo? pet, SceneObject? isSelect, int index)
    {
        // Reset before ShowSkills runs, because the default box chosen there may set a skill
        // again, and the request at the end has to carry that one.
        currSelectSkillID = 0;
        // The old highlight goes off before the new one comes on, so clicking the selected row
        // again leaves it lit.
        if (this.isSelect != null)
            this.isSelect.Active = false;
        this.isSelect = isSelect;
        if (isSelect != null)
            isSelect.Active = true;
        if (pet == null)
            return;
        info = pet;
        if (pet.Node is { } row)
        {
            PetLook.ShowPet(selectPetIcon, petFrame.GetOrAddComponent<GUISingleSprite>(), row);
            hasModel = PetLook.ShowOnStage(row.model_id, PosType.Pet, ModelDataType.Pet, null);
            ShowCost(pet);
            ShowSkills(pet);
        }

        // Sent last, so that one request covers both the pet and any skill that ShowSkills has
        // selected. The reply comes back through ReceiveData.
        MessageController.Instance.Send(MessageID.pets_resolve_preview_req,
            new JsonMap { ["petInstanceId"] = pet.serverId, ["petSkillId"] = currSelectSkillID }, C2SMessageType.ActiveWait);
    }

    private void ShowCost(PetInfo pet)
    {
        // The price is looked up by grade, then by star: star 3 reads entry 2, while stars 0 and 1
        // both read entry 0. An entry starts with the item and then the amount.
        var costs = Tables.Row<PetAwkenNode>(pet.Grade)?.petResolveExpend;
        if (costs?.ElementAtOrDefault(Math.Max(0, pet.star - 1)) is not [var item, var need, ..])
            return;
        da = new ItemData(item) { Count = need };
        PetLook.ShowIcon(costIcon, item);
        needLabel.text = PetLook.HaveAndNeed(item, need);
        // This sets only how the button stands. ResolveHandle compares the amounts again on the
        // click and handles a shortage there.
        resolveBtn.state = GoodsDataOperation.Instance.GetItemCountById(item) >= need ? ButtonState.Normal
            : ButtonState.CanClickDisabled;
    }

    /// <summary>Each star after the first has opened a skill that may stay.</summary>
    private void ShowSkills(PetInfo pet)
    {
        HideSkills();
        foreach (var (place, box) in skillBoxs.GetBoxList().Index())
        {
            // Box 0 needs star 2, box 1 needs star 3, and so on. A pet with star 3 shows boxes 0
            // and 1, provided it has a skill at each place; skipped boxes stay hidden from the
            // call above.
            if (place + 1 >= pet.star || pet.passivitySkills.ElementAtOrDefault(place) is not { } skill)
                continue;
            box.Object.Active = true;
            var frame = skillFrame.Sprites[place];
            (frame.Object.Active, frame.spriteName) = (true, skill.GradIconName);
            if (box.Object.Find("Icon")?.GetComponent<Sprite>() is { } icon)
                (icon.Atlas, icon.SpriteName) = (skill.UiAtlas, skill.IconName);
        }

        selectTipLabel.Object.Active = pet.star > 1;
        if (pet.star > 1)
            skillBoxs.DefauleIndex = 0;
    }

    /// <summary>What it leaves says so at once.</summary>
    private void SkillBoxsOnClick(int index, bool boo)
    {
        // Ignores a box being switched off, a place without a skill and the skill already chosen,
        // so a repeated callback sends no second request.
        if (!boo || info?.passivitySkills.ElementAtOrDefault(index) is not { } skill || skill.Id == currSelectSkillID)
            return;
        // The ID is 0 just after OnItemClick has reset it, and that method sends its own request
        // once the boxes are filled. A later change, say from skill 5 to skill 8, is sent from
        // here.
        var isFirst = currSelectSkillID == 0;
        currSelectSkillID = skill.Id;
        if (!isFirst)
            MessageController.Instance.Send(MessageID.pets_resolve_preview_req,
                new JsonMap { ["petInstanceId"] = info.serverId, ["petSkillId"] = currSelectSkillID }, C2SMessageType.ActiveWait);
    }

    private void OnResolveBtnClick()
    {
        if (info == null)
            return;
        // The flag lives in the shared model, so the choice outlasts this panel. The array follows
        // the order that UIPetResolveTipPanel.SetUI reads, and the casts give its entries the
        // exact delegate types that it tests for.
        if (Model.isResolveTip)
            ResolveHandle();
        else
            Control.ShowGUI(UIPanelID.UIPetResolveTipPanel,
                [PetLook.Words("CW_FJ_008"), (Action)ResolveHandle, Model.isResolveTip, (Action<bool>)IsShowResolveTip]);
    }

    private void ResolveHandle()
    {
        // Called straight from the button or later from the tip panel, so pet, price and skill are
        // read from the fields at that moment.
        if (da == null || info == null)
            return;
        if (PetLook.Goods.GetItemCountById(da.Id) < da.Count)
        {
            // A shortage of money leads to a question about topping up; any other item goes to
            // ShowWay.
            if (da.Node.types == (int)ItemType.Money)
                FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
            else
                PetLook.ShowWay(da.Id);
        }
        else if (Model.petInfos.Count > 1)
        {
            // Needs more than one owned pet, counting locked ones and the team, so the last pet is
            // never sent. A skill ID of 0 keeps no skill. The list changes only when the reply
            // arrives.
            PetLook.Send.SendPets_resolve_req(info.serverId, currSelectSkillID);
        }
        else
        {
            Control.Tip(PetLook.Words("CW_FJ_027"));
        }
    }
}

/// <summary>A pet that could be set free.</summary>
public sealed class ResolveItemView : GUISingleItemList
{
    public GUISingleLabel nameLabel, fightLabel;
    public GUISingleSprite isSelect, petIconFram, petIcon;
    public SceneObject[] starObj = new SceneObject[5];
    public PetInfo? info, slectinfo;
    public Select? slectCallBack;

    private Layout? grid;

    public delegate void Select(PetInfo? info, SceneObject? isSelect, int index);

    public void Show(PetInfo info, PetInfo? slectinfo)
    {
        (this.info, this.slectinfo) = (info, slectinfo);
        // Compared by server ID and not by reference, so another object for the same pet still
        // matches. An empty ID never counts as selected.
        isSelect.Object.Active = slectinfo is { serverId.Length: > 0 } && slectinfo.serverId == info.serverId;
    }

    public void ReFresh()
    {
        if (info == null)
            return;
        nameLabel.text = PetLook.ColouredName(info.Name, info.Grade);
        fightLabel.text = $"{PetLook.Words("CW_TJ_002")}{FerrowUtil.Amount(info.fightScore)}";
        petIcon.text = $"{info.lv}";
        if (info.Node is { } row)
            PetLook.ShowPet(petIcon, petIconFram, row);
        // A pet with star 3 lights places 0 to 2.
        foreach (var (place, star) in starObj.Index())
            star.Active = place < info.star;
        // Asked for after the stars are switched, so the layout works with the final set.
        grid.Alive()?.LayOutLater();
    }

    public void OnIconClick() =>
        Control.ShowGUI(UIPanelID.UIPetDesPanel, [PetEnumAttribute.FromSever, info]);

    protected override void InitItem()
    {
        grid = Object.Find("Grid").Alive()?.GetComponent<Layout>();
        petIcon.onClick = OnIconClick;
        petIcon.AddCollider();
    }

    /// <summary>
    /// The row passes its own highlight along, which lets the panel switch it off later without
    /// searching for the row.
    /// </summary>
    protected override void OnComponentClick() => slectCallBack?.Invoke(info, isSelect.Object, index);
}

/// <summary>Something that a pet leaves behind.</summary>
public sealed class UIPetResolvePreviewItem : Component
{
    public Sprite icon, frame;
    public Label count;
    public ItemData? itemData;

    public void InitData(ItemData data)
    {
        itemData = data;
        (icon.Atlas, icon.SpriteName, frame.SpriteName) = (data.UiAtlas, data.IconName, data.GradIconName);
        count.Text = FerrowUtil.Amount(data.Count);
    }
}

/// <summary>Something in the list of what a pet would leave.</summary>
public sealed class ResolvePreview : GUISingleItemList
{
    public ItemData? data;

    public void InitData(ItemData data)
    {
        this.data = data;
        // The drawing is left to a UIPetResolvePreviewItem on the same object; if there is none,
        // only the data is stored.
        GetComponent<UIPetResolvePreviewItem>().Alive()?.InitData(data);
    }
}

/// <summary>What a pet would leave behind.</summary>
public sealed class UIPetResolvePreview : GUIBase
{
    public GUISingleLabel title;
    public GUISingleSprite mask;

    public string petInstanceId = "";

    /// <summary>The skill that would stay.</summary>
    public long skillID;
    public List<ResolvePreview> _goList = [];

    private Grid grid;
    private ScrollView scroll;
    private SceneObject template;

    /// <summary>
    /// PetResolvePanelCtrl hears this message too and reads the same consumables, so a change to
    /// that data touches both panels.
    /// </summary>
    protected override uint[] HearsOf => [MessageID.pets_resolve_preview_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetResolvePreview;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pets_resolve_preview_ret)
            ShowThings();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        template = Object.Find("Prefab/ResolvePreview")!;
        grid = Object.Find<Grid>("Scroll View/Grid");
        scroll = Object.Find<ScrollView>("Scroll View");
    }

    protected override void Init()
    {
        title.text = PetLook.Words("CW_FJ_029");
        mask.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Interpolation lets either ID arrive as a number or as text, and turns a missing entry
        // into empty text.
        petInstanceId = $"{uiParams?.ElementAtOrDefault(0)}";
        skillID = FerrowUtil.StringToLong($"{uiParams?.ElementAtOrDefault(1)}");
    }

    /// <summary>
    /// Only asks. The rows are built when the reply reaches ReceiveData.
    /// </summary>
    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.pets_resolve_preview_req,
            new JsonMap { ["petInstanceId"] = petInstanceId, ["petSkillId"] = skillID }, C2SMessageType.ActiveWait);
    }

    private void ShowThings()
    {
        // Rows are destroyed and copied anew for each reply here, unlike in the main panel, which
        // reuses them.
        foreach (var row in _goList)
            row.Object.Destroy();
        _goList.Clear();
        foreach (var (place, item) in PetModel.Instance.consumables.Index())
        {
            var row = template.Copy(grid.Object);
            (row.Name, row.Active) = ($"{place}", true);
            var view = row.GetComponent<ResolvePreview>()!;
            view.InitData(item);
            _goList.Add(view);
        }

        grid.LayOut();
        scroll.ResetPosition();
        // With nothing to list, the panel explains itself with a tip and closes.
        if (_goList.Count > 0)
            return;
        Control.Tip(PetLook.Words("CW_FJ_031"));
        Control.HideGUI(GetUIKey());
    }
}
