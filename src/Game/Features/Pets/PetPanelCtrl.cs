/*
 * Runs the page that lists the player's pets and keeps one of them chosen in info. CreatePetItems
 * builds the cells and clicks the chosen one, which leads through OnItemClick to ReFreshData, so
 * rebuilding the list also redraws the details. Buttons only send requests or open panels;
 * ReceiveData takes the replies, fetches the pet anew from PetModel and redraws what the message
 * concerns. Food counts must be set before ShowDots, which depends on them. The model on the
 * showcase is dropped when the page hides or is destroyed.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The main page of pets: who there is, how talented they are, what they can do, and their food.</summary>
public sealed partial class PetPanelCtrl : GUIBase
{
    private const string Exchange = "Effect/Prefabs/UI/UI_jinenggenghuan_ef";

    /// <summary>So many pets are seen without scrolling.</summary>
    private const int PetsInView = 10;

    public GUISingleLabel petFightScore, petLv, expVlaue, hpValueLabel, wuGongValueLabel, moGongValueLabel, wuFangValueLabel,
        moFangValueLabel,
        hpTip1Value, wuGongTip1Value, moGongTip1Value, wuFangTip1Value, moFangTip1Value, titleTipLabel, addtitleTipLabel,
        skillTitleTipLabel,
        upTipLabel, hpTip, wuGongTip, moGongTip, wuFangTip, moFangTip, hpTip1, wuGongTip1, moGongTip1, wuFangTip1, moFangTip1;
    public GUISingleButton lockBtn, awakenBtn, upBtn, folderBtn, changNameBtn, upOrDownBtn, folder1Btn, folder2Btn, folder3Btn;
    public GUISingleSprite folder1BtnFram, folder2BtnFram, folder3BtnFram, mainSkillIcon, petName, expValueSp, hpValueSp,
        wuGongValueSp,
        moGongValueSp, wuFangValueSp, moFangValueSp;

    /// <summary>What the pet has learned, and the frames behind.</summary>
    public GUISingleSpriteGroup passivitySkill, skillFrame;
    public SceneObject petItemPrefab;
    public SceneObject rotateZSp;
    public MoveTween listTw, tp1, tp2, tp3;

    /// <summary>
    /// The chosen pet, or null while none is chosen or the page is hidden. Compare it by serverId,
    /// since ReceiveData may put another object for the same pet here.
    /// </summary>
    public PetInfo? info;
    public int currentIndex;
    public Dictionary<string, UIPetItemView> itemViewDic = [];
    public long mainSkill;

    /// <summary>The three kinds of food.</summary>
    public ItemData folder1ItemId = new(127000100), folder2ItemId = new(127000200), folder3ItemId = new(127000300);
    /// <summary>
    /// The counts now on the buttons; -1 means that none has been written yet.
    /// </summary>
    public int foodGreen = -1, foodBlud = -1, foodPurple = -1;

    /// <summary>The pet's level when it was fed.</summary>
    public int level;
    public bool isUpOrDown, folderIsOpen, isAreadyShowModel;

    private ScrollView scrollView;
    private Grid grid;
    private SpinWithMouse dragSprite;
    private SceneObject? skillEffect;
    /// <summary>
    /// Set by OnItemClick when the choice moves to another pet and cleared at the end of
    /// ReFreshData. While true, bars and numbers jump to their values instead of running from the
    /// former pet's.
    /// </summary>
    private bool isNewPet;

    private static PetModel Model => PetModel.Instance;

    /// <summary>
    /// A new array at each call, but around the same ItemData objects, so a Count written by
    /// SetFoodValue is seen through it.
    /// </summary>
    private (GUISingleButton Button, GUISingleSprite Frame, MoveTween Slide, ItemData Food)[] Foods =>
    [
        (folder1Btn, folder1BtnFram, tp1, folder1ItemId), (folder2Btn, folder2BtnFram, tp2, folder2ItemId),
        (folder3Btn, folder3BtnFram, tp3, folder3ItemId),
    ];

    protected override uint[] HearsOf =>
    [
        MessageID.pets_query_list_ret, MessageID.pets_modify_name_ret, MessageID.pets_lock_ret, MessageID.pets_common_info_ret,
        MessageID.pets_eat_exp_ret, MessageID.pets_awake_ret, MessageID.pets_train_save_ret, MessageID.pets_train_upstar_ret,
        MessageID.pets_equipment_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.PetPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // Food belongs to the player and not to a pet, so it is refreshed before the test that
        // leaves when no pet is chosen or the model no longer has it.
        SetFoodValue();
        if (info == null || Model.Find(info.serverId) is not { } pet)
            return;
        info = pet;
        // A message without a case here still brings the new food counts, the fresh info and the
        // dots.
        switch (messageID)
        {
            case MessageID.pets_eat_exp_ret:
                OnFed(pet);
                break;
            case MessageID.pets_train_upstar_ret:
                // Star is one of the keys that InOrder sorts by, so the list is built again;
                // clicking the chosen cell anew then refreshes the details.
                CreatePetItems();
                break;
            case MessageID.pets_awake_ret or MessageID.pets_train_save_ret:
                ReFreshData(pet);
                break;
            case MessageID.pets_lock_ret:
                ShowLock(pet);
                Control.Tip(PetLook.Words(pet.isLock ? "CW_CW_045" : "CW_CW_046"));
                break;
            case MessageID.pets_modify_name_ret:
                ShowName(pet);
                Control.Tip(PetLook.Words("CW_CW_042"));
                break;
            case MessageID.pets_equipment_ret:
                // The slots are redrawn first, so the light falls on the skill that has just moved
                // in.
                ShowPassives(pet);
                ShowExchange();
                break;
        }

        ShowDots();
    }

    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void OnLoad()
    {
        base.OnLoad();
        scrollView = Object.Find<ScrollView>("List/ScrollView");
        grid = Object.Find<Grid>("List/ScrollView/Grid");
        dragSprite = Object.Find<SpinWithMouse>("DragSprite");
        Control.AddPanleID(GetUIKey(), Object);
    }

    protected override void Init()
    {
        foreach (var (label, key) in ((GUISingleLabel, string)[])
        [
            (titleTipLabel, "CW_CW_004"), (hpTip, "CW_CW_005"), (wuGongTip, "CW_CW_006"), (moGongTip, "CW_CW_007"),
            (wuFangTip, "CW_CW_008"), (moFangTip, "CW_CW_009"), (addtitleTipLabel, "CW_CW_010"), (wuGongTip1, "CW_CW_011"),
            (wuFangTip1, "CW_CW_014"), (moGongTip1, "CW_CW_012"), (moFangTip1, "CW_CW_015"), (hpTip1, "CW_CW_013"),
            (skillTitleTipLabel, "CW_CW_016"), (upTipLabel, "CW_CW_017"),
        ])
            label.text = PetLook.Words(key);
        (awakenBtn.text, upBtn.text) = (PetLook.Words("CW_CW_018"), PetLook.Words("CW_CW_019"));
        lockBtn.onClick = () => Ask(static pet => PetLook.Send.SendLock(pet.serverId));
        awakenBtn.onClick = OnAwakenClick;
        upBtn.onClick = () => Control.ShowGUI(UIPanelID.UIPetUpStar, [info]);
        changNameBtn.onClick = () => Ask(pet => Control.ShowGUI(UIPanelID.UIPetChangeName,
            [(Action<string>)(name => PetLook.Send.SendChangeName(pet.serverId, name)), pet.Name]));
        folderBtn.onClick = OnFolderClick;
        upOrDownBtn.onClick = OnListClick;
        // Lifting the finger passes 0, which ShowSkill ignores, so the description opens on the
        // press alone.
        mainSkillIcon.onPress = (go, isDown) => ShowSkill(isDown ? mainSkill : 0, go, 0);
        mainSkillIcon.spriteName = "";
        foreach (var skill in passivitySkill.Sprites)
        {
            skill.spriteName = "";
            // info is read at the click, so handlers set once here serve whichever pet is chosen
            // then. The place goes up by one because 0 stands for the main skill.
            skill.groupSpriteOnClick = (go, place) =>
                ShowSkill(info?.passivitySkills.ElementAtOrDefault(place)?.Id ?? 0, go, place + 1);
        }

        foreach (var (button, frame, _, food) in Foods)
        {
            (button.AtlasName, button.spriteName, frame.spriteName) = (food.UiAtlas, food.IconName, food.GradIconName);
            button.onClick = () => OnFoodClick(food);
            // The food starts hidden, in step with folderIsOpen being false; OnFolderClick turns
            // it on.
            button.Object.Active = frame.Object.Active = false;
        }
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // An egg or a pet set free may have left food behind while another tab was open.
        PetLook.Send.SendGetCommonValue();
        scrollView.ResetPosition();
        // Clicking a cell in here already draws the dots, but with the counts from before, so
        // SetFoodValue and a second ShowDots follow.
        CreatePetItems();
        SetFoodValue();
        ShowDots();
        if (SublineTaskManager.Instance.currTaskId == 13607)
            SublineTaskManager.Instance.GoOn(8);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // Without a chosen pet, the next opening picks the first cell, and a reply that arrives
        // while the page is hidden goes no further than the food.
        info = null;
        DropModel();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        DropModel();
        Control.RemovePanleID(GetUIKey());
    }

    private void DropModel()
    {
        Control.HideGUI(UIPanelID.PetSkillDes);
        // Both hiding and destroying come through here; the flag lets only the first of them
        // remove the model, and only if this page staged one.
        if (isAreadyShowModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        isAreadyShowModel = false;
    }

    private void Ask(Action<PetInfo> what)
    {
        // Runs nothing without a chosen pet. Callbacks made inside keep the pet that was chosen at
        // the click, even if the choice moves on while another panel is open.
        if (info != null)
            what(info);
    }

    /// <summary>The leader first, then the team, then the best.</summary>
    internal static IEnumerable<PetInfo> InOrder(IEnumerable<PetInfo> pets) => pets.OrderByDescending(static pet => pet.isTeam)
        .ThenByDescending(static pet => pet.isPerch).ThenByDescending(static pet => pet.Grade)
        .ThenByDescending(static pet => pet.star)
        .ThenByDescending(static pet => pet.lv);

    private void CreatePetItems()
    {
        // Before the first list has arrived the cells are left as they are.
        if (!Model.isAreadGetPetList)
            return;
        // The old rows are hidden, not destroyed, so that NextRow can hand them out again and
        // copies the template only when none is left.
        FerrowUtil.HideItem(grid);
        itemViewDic.Clear();
        foreach (var (place, pet) in InOrder(Model.petInfos).Index())
        {
            var row = PetLook.NextRow(grid, petItemPrefab);
            var view = row.GetComponent<UIPetItemView>()!;
            view.Init();
            view.slectCallBack = OnItemClick;
            // Should a serverId occur twice, the first cell keeps the entry, where indexing with
            // Add would throw.
            itemViewDic.TryAdd(pet.serverId, view);
            view.Show(pet, place);
            // NextRow returns the first inactive child, so each row must be active before the next
            // round; otherwise the same row would be handed out for every pet.
            row.Active = true;
        }

        grid.LayOut();
        // Ten pets fit in view and hide the button; an eleventh brings it up.
        upOrDownBtn.Object.Active = Model.petInfos.Count > PetsInView;
        // The choice survives a rebuild as long as its pet is still listed. If that pet is gone,
        // no cell is clicked; the first one is taken only when nothing was chosen.
        if (info != null && itemViewDic.TryGetValue(info.serverId, out var chosen))
            chosen.OnIconBtnClick();
        else if (info == null)
            itemViewDic.Values.FirstOrDefault().Alive()?.OnIconBtnClick();
    }

    private void OnItemClick(PetInfo? pet, int place)
    {
        if (pet == null)
            return;
        // Only a different pet's mark is put out. The tuple below works out its right side before
        // it assigns, so isNewPet compares with the former info: true for another pet or the first
        // choice, false when a rebuild clicks the same pet again.
        if (info != null && info.serverId != pet.serverId && itemViewDic.TryGetValue(info.serverId, out var before))
            before.isSelect.Active = false;
        (isNewPet, info, currentIndex) = (info?.serverId != pet.serverId, pet, place);
        if (pet.Node is { } row)
            isAreadyShowModel = PetLook.ShowOnStage(row.model_id, PosType.Pet, ModelDataType.PetDetails, dragSprite);
        ReFreshData(pet);
        ShowDots();
    }

    private void OnFed(PetInfo pet)
    {
        // This must be read before CreatePetItems, which ends in ReFreshData and sets level to the
        // new value. Fed at 10 and now at 12, the pet has grown; asked afterwards, 12 > 12 would
        // say no.
        var hasGrown = pet.lv > level;
        CreatePetItems();
        PetLook.Say(hasGrown ? "level-up" : "count");
        // Comes after the list is rebuilt, because clicking the chosen cell stages the model
        // again.
        if (hasGrown)
            HeroPosEmbattle.instance.Alive()?.ShowPetUpLevelEfect();
    }
}
