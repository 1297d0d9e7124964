/*
 * Shows the mounts as rows in a grid, puts the chosen one on the stage and lets the player ride it
 * or send it to rest. Init builds the rows through OnMountBtnClick and then selects one; a click
 * on a row comes back to OnItemClick through the static Instance. The use button only sends a
 * request, and the marks and the button change in ReceiveData from currentMountID. modelDic and
 * viewDic hold the data and the row under the same mount id, and currView is the chosen row. A
 * second panel lists the heroes who can ride the chosen mount.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>What the button under a mount does: ride it, or let it rest.</summary>
public enum MountState { Use = 0, UnUse = 1 }

/// <summary>A mount in the stables.</summary>
public sealed class PetAndMountItemModel
{
    public long id;
    public bool isUse, isHave;
    public string name = "", atlas = "", iconName = "", des = "";

    /// <summary>By which share it is faster.</summary>
    public float addSpeed;
    public int mountandpetType, modelId, grade;
}

/// <summary>Everything that can be ridden.</summary>
public sealed class UIPetAndMountPanelCtrl : GUIBase
{
    /// <summary>A mount's row lies this far behind the item that becomes the mount.</summary>
    private const long ItemDistance = 486000000;
    private const int Riding = 39;
    /// <summary>
    /// The number for mounts in requests and in CreateItem; MountAndPet.Mount is 1, so the two
    /// can't be exchanged.
    /// </summary>
    private const int WireMount = 2;
    private const string Hooves = "Sound/Effects/horse";

    public static UIPetAndMountPanelCtrl? Instance;

    public GUISingleButton useBtn, getWayBtn, heroIsUseBtn, cancelBtn;
    public Label mountLabel, desLabel;
    public Sprite mountSprite;
    public Grid grid;
    public SceneObject itemObj;

    /// <summary>Turns the mount that is shown.</summary>
    public SpinWithMouse spin;
    public MountCanUseHeroListPanelCtrl mountCanUseHeroListPanelCtrl;

    /// <summary>
    /// What the next press of the use button does, not how the mount is now: a ridden one has
    /// UnUse.
    /// </summary>
    public MountState mountState;
    public PetAndMountItemView? currView;
    public MountAndPet currType;
    /// <summary>
    /// Has the same keys as modelDic, since ReceiveData looks up each by an id taken from the
    /// other, without a test.
    /// </summary>
    public Dictionary<long, PetAndMountItemView> viewDic = [];
    public Dictionary<long, PetAndMountItemModel> modelDic = [];

    /// <summary>The player has just learned to use a mount.</summary>
    public bool isRide;
    public string curCreateModelName = "";

    private bool hasModel;

    private static MountAndPetNodeData Mounts => MountAndPetNodeData.Instance;

    protected override uint[] HearsOf => [MessageID.pet_set_defend_status_ret, MessageID.mount_vail_defend_status_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetAndMountPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID is not (MessageID.pet_set_defend_status_ret or MessageID.mount_vail_defend_status_ret))
            return;
        // Both answers are handled alike: the mount in use is read from currentMountID, which must
        // be up to date by then. The assignment inside the call stores the flag in the model and
        // marks the row in one step.
        foreach (var (id, model) in modelDic)
            viewDic[id].ShowUse(model.isUse = id == Mounts.currentMountID);
        if (currView != null)
            ShowButton(modelDic[currView.id]);
        AudioController.Instance.PlayUISound(Hooves, true, true);
    }

    public void OnMountBtnClick()
    {
        heroIsUseBtn.Object.Active = true;
        (currType, currView) = (MountAndPet.Mount, null);
        // Emptied before the loop, as TryAdd would take the old mounts for duplicates. currView is
        // already null because its row is about to be hidden.
        viewDic.Clear();
        modelDic.Clear();
        (mountLabel.Colour, mountSprite.SpriteName) = (Colour.White, "zuoqi_huang");
        FerrowUtil.HideItem(grid);
        foreach (var row in Mounts.GetMPlist())
        {
            var model = new PetAndMountItemModel
            {
                id = row.mount_id, isHave = Mounts.IsHaveThisMount(row.mount_id), isUse = row.mount_id == Mounts.currentMountID,
                name = row.name, atlas = row.head_atlas, iconName = row.icon_name, des = row.describe,
                addSpeed = row.movement_add, mountandpetType = row.mount_types, modelId = FerrowUtil.StringToInt(row.model_id),
                grade = row.grade,
            };
            // Only a new id gets a row. A repeated one is logged and the first stays, as
            // viewDic.Add in CreateItem would throw on it.
            if (modelDic.TryAdd(model.id, model))
                CreateItem(model, WireMount);
            else
                GameDebug.Log("有重复的坐骑数据,ID为:" + model.id, DebugLevel.None);
        }

        RefreshGrid();
        if (viewDic.Keys.FirstOrDefault() is not 0 and var first)
            OnItemClick(first);
    }

    public void CreateItem(PetAndMountItemModel model, byte kind)
    {
        var view = PetLook.NextRow(grid, itemObj).GetComponent<PetAndMountItemView>()!;
        view.Object.Active = true;
        view.Show(model, kind);
        viewDic.Add(model.id, view);
    }

    public void RefreshGrid() => grid.LayOut();

    public void OnItemClick(long id)
    {
        // An unknown id changes nothing. Init counts on this when no listed mount was asked for,
        // as the first one then stays selected.
        if (!viewDic.TryGetValue(id, out var view) || !modelDic.TryGetValue(id, out var model))
            return;
        if (currView != null)
            currView.petAndMountItemSelect.Active = false;
        // Set before the model is asked for, because the callback compares with it. If the player
        // clicks a mount with the icon a_icon and then one with b_icon, the name is b, and a model
        // named a that comes late doesn't contain it and is switched off. A model's name must
        // therefore contain its icon's name without _icon.
        curCreateModelName = model.iconName.Replace("_icon", "", StringComparison.Ordinal);
        currView = view;
        view.petAndMountItemSelect.Active = true;
        desLabel.Text = model.des;
        ShowButton(model);
        hasModel = PetLook.ShowOnStage(model.modelId, PosType.petAndMountPos, ModelDataType.Mount, spin, made =>
        {
            // An earlier one that came later.
            if (this != null && made != null && !made.Name.Contains(curCreateModelName, StringComparison.Ordinal))
                made.Active = false;
        });
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
        mountCanUseHeroListPanelCtrl.Object.Active = false;
        getWayBtn.onClick = OnGetWayBtnClick;
        heroIsUseBtn.onClick = OnHeroIsUseBtnClick;
        useBtn.onClick = OnUseBtnClick;
        cancelBtn.onClick = OnCancelBtnClick;
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void Init()
    {
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        OnMountBtnClick();
        // The first mount is selected already, and this replaces it if another was asked for. The
        // ids are cleared afterwards so that the next opening doesn't select it again.
        OnItemClick(Global.mountId);
        Global.petId = Global.mountId = 0;
        if (SublineTaskManager.Instance.startTaskId == 13201)
            SublineTaskManager.Instance.GoOn(2);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        AudioController.Instance.PlayBgMusic();
        ShowCity();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        if (hasModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
    }

    private void ShowCity()
    {
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private void ShowButton(PetAndMountItemModel model)
    {
        useBtn.state = model.isHave ? ButtonState.Normal : ButtonState.Disabled;
        useBtn.text = PetLook.Words(model.isUse ? "UIZQ_XIEXIA" : "UIPetAndMountPanelLCuseBtnLabel");
        mountState = model.isUse ? MountState.UnUse : MountState.Use;
    }

    private void OnGetWayBtnClick()
    {
        // For the mount 601000100, ShowWay is given the item 601000100 - 486000000 = 115000100.
        if (currType == MountAndPet.Mount && currView != null)
            PetLook.ShowWay(currView.id - ItemDistance);
    }

    private void OnHeroIsUseBtnClick()
    {
        if (currView != null && Mounts.GetHerolist(modelDic[currView.id].mountandpetType) is { Count: > 0 } heroes)
            mountCanUseHeroListPanelCtrl.Show(heroes);
    }

    private void OnUseBtnClick()
    {
        if (!CityWays.Enter(Riding))
            return;
        if (currView == null || !modelDic.ContainsKey(currView.id))
        {
            GameDebug.LogError("数据有误", DebugLevel.None);
            return;
        }

        // ShowButton has set mountState for the chosen mount. Both requests carry the same two
        // arguments and differ only in the message.
        var isInUse = mountState == MountState.UnUse;
        MessageController.Instance.Send(isInUse ? MessageID.mount_vail_defend_status_req : MessageID.pet_set_defend_status_req,
            new JsonMap { ["arg1"] = WireMount, ["arg2"] = currView.id }, C2SMessageType.ActiveWait);
        // Only riding moves the task on, not sending a mount to rest. isRide remembers it, so that
        // OnCancelBtnClick goes on with step 4 instead of leaving the task.
        if (isInUse || SublineTaskManager.Instance.startTaskId != 13201)
            return;
        SublineTaskManager.Instance.GoOn(3);
        isRide = true;
    }

    private void OnCancelBtnClick()
    {
        ShowCity();
        if (isRide)
            SublineTaskManager.Instance.GoOn(4);
        else
            SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
    }
}

/// <summary>A mount to choose: owned or not, ridden or not, and how much faster it is.</summary>
public sealed class PetAndMountItemView : Component
{
    private const byte PetKind = 1;

    public GUISingleButton thisBtn;
    public SceneObject petAndMountItemSelect, currentUse, noMask, addSpeedObj;
    public Sprite icon, frame;
    public Label nameLabel, addSpeedValueLabel;
    public long id;

    /// <summary>
    /// Fills the row and takes the selection mark off. noMask is lit for a mount that the player
    /// doesn't own, and the speed is shown as a whole: an addSpeed of 0.25 gives (0.25 + 1) * 100 =
    /// 125%. The kind 1, a pet, shows no speed.
    /// </summary>
    public void Show(PetAndMountItemModel model, byte kind)
    {
        id = model.id;
        addSpeedObj.Active = kind != PetKind;
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(model.atlas), model.iconName);
        frame.SpriteName = ItemData.GetFrameByGradeType(model.grade);
        (nameLabel.Text, addSpeedValueLabel.Text) = (model.name, $"{MathF.Round((model.addSpeed + 1) * 100)}%");
        petAndMountItemSelect.Active = false;
        noMask.Active = !model.isHave;
        ShowUse(model.isUse);
    }

    public void ShowUse(bool isUse) => currentUse.Active = isUse;

    /// <summary>
    /// The id is read at the click and not when the row is made, so a row that is filled again
    /// reports its new mount.
    /// </summary>
    protected override void OnCreated() => thisBtn.onClick = () => UIPetAndMountPanelCtrl.Instance.Alive()?.OnItemClick(id);
}

/// <summary>Who can ride a mount.</summary>
public sealed class MountCanUseHeroListPanelCtrl : Component
{
    public GUISingleButton closeBtn;
    public SceneObject heroItem;
    public Grid grid;

    public void Show(List<string> heroes)
    {
        Object.Active = true;
        closeBtn.onClick = () => Object.Active = false;
        // The rows of the mount shown before are hidden, or its heroes would stay in the list when
        // it had more of them.
        FerrowUtil.HideItem(grid);
        foreach (var hero in heroes)
        {
            var row = PetLook.NextRow(grid, heroItem);
            row.Active = true;
            row.GetComponent<HeroItem>()!.Show(FerrowUtil.StringToLong(hero));
        }

        grid.LayOut();
        ScrollView.Above(grid.Object).Alive()?.ResetPosition();
    }
}

/// <summary>A hero who can ride a mount. Those whom the player doesn't have are dark.</summary>
public sealed class HeroItem : Component
{
    public Sprite icon, frame;
    public Label nameLabel;
    public long id;

    public void Show(long id)
    {
        this.id = id;
        // A hero without a row or a default skin leaves the icon, frame and name as they were.
        if (DatasManager.Instance.GetData<HeroPbData>(id) is not { } row || GameLibrary.GetDefaultHeroSkin(row) is not { } skin)
            return;
        var own = playerData.GetInstance().GetHeroDataByID(id);
        (icon.Atlas, icon.SpriteName, nameLabel.Text) =
            (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName, row.name());
        frame.SpriteName = ItemData.GetFrameByGradeType(own?.grade ?? 1);
        icon.Grey = frame.Grey = own == null;
    }
}
