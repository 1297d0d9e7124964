/*
 * Shows the mounts in a list with the riders, speed and source of the chosen one, and asks the
 * server to put one in use. SetUI or SetShowType choose the tab, a click on a tab runs
 * OnCheckClick, and for mounts that leads to ShowMount, which sorts the list and passes one row to
 * SetInfo. A click on a list item writes seletIndex into MountAndPetNodeData and calls SetInfo
 * through the static Instance. That data object also holds the mount in use and ShowType, which
 * the items test before they draw.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>From where the older stables were opened.</summary>
public enum EntranceType { Shop = 1, Hero = 2, Main = 3 }

/// <summary>The older stables: mounts, who can ride them, and how fast they are. Its page for pets stays empty.</summary>
public sealed class UIMountAndPet : GUIBase
{
    /// <summary>
    /// In requests mounts are 2 and pets 1, the reverse of MountAndPet, so a cast enum value must
    /// not be sent.
    /// </summary>
    private const int WireMount = 2;
    private const int HeroesAcross = 4;
    private const int Golden = 7;
    /// <summary>
    /// Steps 2, 3 and 4 of this task are reached by opening the window, pressing the use button and
    /// going back.
    /// </summary>
    private const int Task = 13201;

    /// <summary>The tab to open.</summary>
    public static MountAndPet mountAndPets;
    public static EntranceType entranceTypes = EntranceType.Main;
    public static UIMountAndPet? Instance;

    public GUISingleButton backBtn, useBtn, buyBtn;
    public GUISingleCheckBoxGroup checkBoxs;

    /// <summary>The mount to select; -1 is the first.</summary>
    [NotContent] public long defaultSelectId = -1;
    [NotContent] public MountAndPet currentOperation;
    [NotContent] public UIMountNode? mountData;

    /// <summary>In the order of the list: the one in use, then the player's own.</summary>
    [NotContent] public List<UIMountNode> mountObjs = [];

    private GUISingleMultList mounts, heroes;
    private SpinWithMouse spin;
    private bool hasModel;

    private static MountAndPetNodeData Data => MountAndPetNodeData.Instance;

    public static void SetShowType(MountAndPet tab, EntranceType from) => (mountAndPets, entranceTypes) = (tab, from);

    protected override uint[] HearsOf =>
        [MessageID.pet_query_list_ret, MessageID.pet_set_defend_status_ret, MessageID.pet_update_mounts_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIMountAndPet;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // Draws the whole list again, because the mount now in use moves to the top;
        // currentMountID must be up to date by then.
        if (messageID == MessageID.pet_set_defend_status_ret && currentOperation == MountAndPet.Mount)
            ShowMount();
    }

    /// <summary>Lists the mounts and shows one.</summary>
    public void ShowMount()
    {
        mountObjs.Clear();
        // An owned mount goes to the front and any other to the end. With A and C owned, the rows
        // A, B, C give C, A, B: the owned ones end up in reverse order.
        foreach (var row in Data.GetMPlist())
            mountObjs.Insert(Data.IsHaveThisMount(row.mount_id) ? 0 : mountObjs.Count, row);
        if (mountObjs.Find(static row => row.mount_id == Data.currentMountID) is { } ridden)
        {
            mountObjs.Remove(ridden);
            mountObjs.Insert(0, ridden);
        }

        mounts.InSize(mountObjs.Count, 1);
        mounts.Info([.. mountObjs]);
        // FindIndex gives -1 when the id isn't in the list, as with the default of -1, and Max
        // turns that into the first row. The count is tested afterwards because an empty list also
        // leaves the index at 0.
        Data.seletIndex = Math.Max(0, mountObjs.FindIndex(row => row.mount_id == defaultSelectId));
        if (mountObjs.Count > 0)
            SetInfo(mountObjs[Data.seletIndex], MountAndPet.Mount);
    }

    public void SetInfo(UIMountNode row, MountAndPet kind)
    {
        if (kind != MountAndPet.Mount)
            return;
        // The riders are sorted by whether the hero is missing: false comes before true, and
        // OrderBy keeps the order of GetHerolist within both groups.
        mountData = row;
        // The player's own first.
        var riders = Data.GetHerolist(row.mount_types)
            .OrderBy(static id => playerData.GetInstance().GetHeroDataByID(FerrowUtil.StringToLong(id)) == null).ToArray();
        heroes.InSize(riders.Length, HeroesAcross);
        heroes.Info(riders);
        Write("MorPName", PetLook.ColouredName(row.name, Golden));
        Write("Des", row.describe);
        Write("Levellimit", row.need_lv.ToString(CultureInfo.InvariantCulture));
        // An addition of 0.25 gives 0.25 * 100 + 100 = 125%.
        Write("SpeedLabel", TI18N.GetLang(100790) + MathF.Round(row.movement_add * 100 + 100) + "%");
        var isOwn = Data.IsHaveThisMount(row.mount_id);
        buyBtn.Object.Active = false;
        useBtn.Object.Active = isOwn && row.mount_id != Data.currentMountID;
        Show("GetWayLabel", !isOwn);
        Write("GetWayLabel", GetWayDetail(row.mount_id));
        // Remembered so that BackHideMode clears the stage only if this window put a model there.
        hasModel = PetLook.ShowOnStage(FerrowUtil.StringToInt(row.model_id), PosType.petAndMountPos, ModelDataType.Mount, spin);
    }

    /// <summary>Where a mount comes from that the player doesn't have.</summary>
    public static string GetWayDetail(long id) =>
        id is 601000100 or 601000200 or 601000300 or 701000100 or 701000200 or 701000300 ? TI18N.GetLang(100791) : "";

    /// <summary>
    /// The second parameter counts only as an int: a boxed long doesn't match the pattern, and
    /// defaultSelectId then keeps its value.
    /// </summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [MountAndPet tab, ..])
            mountAndPets = tab;
        if (uiParams is [_, int mount, ..])
            defaultSelectId = mount;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        Instance = this;
        mounts = Object.Find<GUISingleMultList>("MountAndPet/MountAndPetList");
        heroes = Object.Find<GUISingleMultList>("HeroView/HeroList");
        spin = Object.Find<SpinWithMouse>("Model");
        backBtn.onClick = OnBackBtnClick;
        useBtn.onClick = OnUseBtnClick;
        buyBtn.onClick = OnBuyBtnClick;
        checkBoxs.onClick = OnCheckClick;
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Gold, MoneyType.Coupons]);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        // Nobody who opens the stables as such wants the empty page.
        checkBoxs.DefauleIndex = mountAndPets == MountAndPet.Pet ? 1 : 0;
        if (SublineTaskManager.Instance.startTaskId == Task)
            SublineTaskManager.Instance.GoOn(2);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        BackHideMode();
    }

    private void OnCheckClick(int index, bool isOn)
    {
        if (!isOn)
            return;
        // ShowType has to be set before ShowMount fills the list, because an item ignores its row
        // while ShowType is false.
        var isMounts = index == 0;
        (currentOperation, Data.ShowType) = (isMounts ? MountAndPet.Mount : MountAndPet.Pet, isMounts);
        Write("HandLab", TI18N.GetLang(isMounts ? 100788 : 100789));
        foreach (var part in (ReadOnlySpan<string>)["CanRide", "HeroView", "SpeedLabel"])
            Show(part, isMounts);
        PetLook.Send.SendGetHaveMountOrPetList(C2SMessageType.ActiveWait, isMounts ? WireMount : 1);
        if (isMounts)
            ShowMount();
        else
            mounts.InSize(0, 1);
    }

    private void OnUseBtnClick()
    {
        if (currentOperation == MountAndPet.Mount && mountData is { } row)
            MessageController.Instance.Send(MessageID.pet_set_defend_status_req,
                new JsonMap { ["arg1"] = WireMount, ["arg2"] = row.mount_id }, C2SMessageType.ActiveWait);
        if (SublineTaskManager.Instance.startTaskId == Task)
            SublineTaskManager.Instance.GoOn(3);
    }

    private void OnBuyBtnClick()
    {
        if (currentOperation != MountAndPet.Mount || mountData is null)
            return;
        // Runs before the next window opens, so that the model and the sound of this one don't
        // stay behind it.
        BackHideMode();
        Control.ShowGUI(UIPanelID.UIWelfare, EnumOpenUIType.Fullscreen, false, [4]);
    }

    /// <summary>
    /// Runs from the buy button and again when the window is destroyed. hasModel is reset so that
    /// the second run doesn't destroy a model that another window may have put on the stage by
    /// then.
    /// </summary>
    private void BackHideMode()
    {
        if (hasModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        hasModel = false;
        AudioController.Instance.StopUISound();
        if (entranceTypes != EntranceType.Hero)
            Control.PlayBGmByClose(GetUIKey());
    }

    private void OnBackBtnClick()
    {
        Control.HideGUI(GetUIKey());
        if (SublineTaskManager.Instance.startTaskId == Task)
            SublineTaskManager.Instance.GoOn(4);
        else
            SublineTaskManager.Instance.Leave();
    }

    private void Write(string part, string text) => Object.Find<GUISingleLabel>(part).text = text;

    private void Show(string part, bool isShown) => Object.Find(part)!.Active = isShown;
}

/// <summary>A mount in the list of the older stables.</summary>
public sealed class UIMountAndPetItem : GUISingleItemList
{
    public GUISingleButton icon;
    public SceneObject black, pitchOn, lockSprite, iconState;
    private UIMountNode? mountNode;

    public override void Info(object? obj)
    {
        if (!MountAndPetNodeData.Instance.ShowType || obj is not UIMountNode row)
            return;
        mountNode = row;
        var isOwn = MountAndPetNodeData.Instance.IsHaveThisMount(row.mount_id);
        icon.spriteName = row.icon_name;
        black.Active = lockSprite.Active = !isOwn;
        iconState.Active = isOwn && row.mount_id == MountAndPetNodeData.Instance.currentMountID;
    }

    protected override void InitItem() => icon.onClick = OnIconClick;

    /// <summary>
    /// Compared every frame, so the mark moves to another item without the list being filled again.
    /// </summary>
    protected override void OnFrame() => pitchOn.Active = index == MountAndPetNodeData.Instance.seletIndex;

    private void OnIconClick()
    {
        // The index is written here and SetInfo is called directly, so a click changes the details
        // but not the order of the list.
        MountAndPetNodeData.Instance.seletIndex = index;
        if (mountNode is { } row)
            UIMountAndPet.Instance.Alive()?.SetInfo(row, MountAndPet.Mount);
    }
}

/// <summary>A hero who can ride the shown mount. Those whom the player doesn't have are dark.</summary>
public sealed class MountHeroViewItem : GUISingleItemList
{
    private Sprite icon, frame;
    private long heroID;

    public override void Info(object? obj)
    {
        heroID = FerrowUtil.StringToLong(obj as string ?? "");
        // Without a row or a default skin the item keeps its earlier picture, although heroID is
        // already the new one.
        if (DatasManager.Instance.GetData<HeroPbData>(heroID) is not { } row
            || GameLibrary.GetDefaultHeroSkin(row) is not { } skin)
            return;
        var own = playerData.GetInstance().GetHeroDataByID(heroID);
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        // A hero whom the player doesn't have gets the frame of grade 1.
        frame.SpriteName = ItemData.GetFrameByGradeType(own?.grade ?? 1);
        icon.Grey = frame.Grey = own == null;
    }

    protected override void InitItem()
    {
        icon = Object.Find<Sprite>("Icon");
        frame = Object.Find<Sprite>("Frame");
    }
}
