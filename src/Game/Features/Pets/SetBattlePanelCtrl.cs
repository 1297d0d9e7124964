/*
 * Shows the places of the pet team and a list of the owned pets, and turns clicks into requests to
 * join, leave or lead. SetBattlePanelCtrl doesn't change the team itself: a server reply in
 * ReceiveData makes CreatePetItems rebuild both halves from PetModel. CreateFourItem has to run
 * first there, because it refills battleInfo, which HasRoom and IsThere read while the list is
 * built. Each PetSetBattleItemView draws one place as locked, empty or filled and sends its own
 * leave and leader requests.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The pet team: four places, and everyone who could take one.</summary>
public sealed class SetBattlePanelCtrl : GUIBase
{
    private const int PetsInView = 10;

    public static SetBattlePanelCtrl? instance;

    private static readonly uint[] Heard =
        [MessageID.pets_perch_on_ret, MessageID.pets_perch_off_ret, MessageID.pets_perch_leader_ret];

    public PetSetBattleItemView[] views = new PetSetBattleItemView[4];
    public Grid grid;
    public GUISingleButton upOrDownBtn;
    public SceneObject iconPrefab;
    public SceneObject rotateZSp;
    public MoveTween tp;
    public GUISingleLabel teamTitleTipLabel, teamTipLabel;

    public Dictionary<string, PetBattleItemView> itemViewDic = [];
    public bool isUpOrDown;

    /// <summary>Who is in the team; the leader comes first, free places are empty.</summary>
    public List<PetInfo> battleInfo = [];

    private static PetModel Model => PetModel.Instance;

    /// <summary>
    /// A petId of 0 marks the blank pets that CreateFourItem adds, and the place must also be open
    /// at the player's level. Indexes start at 0 but table places at 1. battleInfo needs an entry
    /// for each view, so CreateFourItem must have run before.
    /// </summary>
    private bool HasRoom =>
        Enumerable.Range(0, views.Length).Any(place => battleInfo[place].petId == 0 && PetSetBattleItemView.IsOpen(place + 1));

    protected override uint[] HearsOf => Heard;

    public override UIPanelID GetUIKey() => UIPanelID.SetBattlePanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (!Heard.Contains(messageID))
            return;
        PetLook.Say(messageID == MessageID.pets_perch_off_ret ? "unequip" : "equip");
        CreatePetItems();
    }

    public void CreatePetItems()
    {
        // Until the pet list has arrived, the panel is left as it is.
        if (!Model.isAreadGetPetList)
            return;
        CreateFourItem();
        FerrowUtil.HideItem(grid);
        itemViewDic.Clear();
        foreach (var pet in PetPanelCtrl.InOrder(Model.petInfos))
        {
            var row = PetLook.NextRow(grid, iconPrefab);
            var view = row.GetComponent<PetBattleItemView>()!;
            view.Init();
            view.slectCallBack = OnItemClick;
            view.Show(pet);
            // Marks the pets that a click could add now, by the same conditions that OnItemClick
            // checks. Change both together.
            view.IsWaiting = !pet.isPerch && HasRoom && !IsThere(pet);
            itemViewDic[pet.serverId] = view;
            row.Active = true;
        }

        grid.LayOut();
        // The button appears from the eleventh pet on.
        upOrDownBtn.Object.Active = Model.petInfos.Count > PetsInView;
    }

    public void CreateFourItem()
    {
        // True sorts before false when descending, so the leader lands at index 0 and is shown as
        // place 1. The others keep the model's order.
        battleInfo = [.. Model.petInfos.Where(static pet => pet.isPerch).OrderByDescending(static pet => pet.isTeam)];
        for (var place = 0; place < views.Length; place++)
        {
            // Blank pets fill the free places. With two in the team they are added at indexes 2
            // and 3, since Count grows along with the place.
            if (place == battleInfo.Count)
                battleInfo.Add(new PetInfo());
            views[place].Show(battleInfo[place], place + 1);
        }

        teamTitleTipLabel.text = PetLook.Words("CW_SZ_002");
    }

    public void OnItemClick(PetInfo pet)
    {
        // The order decides what the player is told: a team member is taken out, a second pet of
        // the same kind is refused even if there is room, and a full team comes last. The view
        // changes only with the reply.
        if (pet.isPerch)
            PetLook.Send.SendDown(pet.serverId);
        else if (IsThere(pet))
            Control.Tip(PetLook.Words("CW_SZ_008"));
        else if (HasRoom)
            PetLook.Send.SendUp(pet.serverId);
        else
            Control.Tip(PetLook.Words("CW_SZ_007"));
        if (SublineTaskManager.Instance.currTaskId == 13606)
            SublineTaskManager.Instance.GoOn(7);
    }

    /// <summary>To the end of a long list, and back to its beginning.</summary>
    public void OnRotateBtnClick()
    {
        isUpOrDown = !isUpOrDown;
        // Init starts the arrow at 180 with the list at its beginning; 0 goes with the end of the
        // list.
        rotateZSp.LocalAngles = new System.Numerics.Vector3(0, 0, isUpOrDown ? 0 : 180);
        tp.Play(backwards: !isUpOrDown);
        SetScrollView();
    }

    public void SetScrollView()
    {
        // A drag amount of 1 is the end of the list and 0 its beginning. Without a scroll view
        // above the grid nothing happens.
        if (ScrollView.Above(grid.Object) is { } view)
            view.SetDragAmount(isUpOrDown ? 1 : 0, 0, false);
    }

    /// <summary>Of each kind one comes along.</summary>
    private bool IsThere(PetInfo pet) => battleInfo.Exists(one => one.petId == pet.petId);

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        upOrDownBtn.onClick = OnRotateBtnClick;
        Control.AddPanleID(GetUIKey(), Object);
    }

    protected override void Init()
    {
        (teamTitleTipLabel.text, teamTipLabel.text) = (PetLook.Words("CW_SZ_006"), PetLook.Words("CW_SZ_005"));
        rotateZSp.LocalAngles = new System.Numerics.Vector3(0, 0, 180);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowMoney(false);
        CreatePetItems();
        if (SublineTaskManager.Instance.currTaskId == 13605)
            SublineTaskManager.Instance.GoOn(6);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        ShowMoney(true);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Control.RemovePanleID(GetUIKey());
    }

    /// <summary>
    /// The money display belongs to the surrounding pet panel. It is hidden while this panel is
    /// open and brought back by HideHandler, when the manager may already be gone.
    /// </summary>
    private static void ShowMoney(bool isShown)
    {
        if (UIPetPanelMgr.Instance.Alive()?.money is { } money && money != null)
            money.Active = isShown;
    }
}

/// <summary>A place in the pet team: who sits there, or at which level it opens.</summary>
public sealed class PetSetBattleItemView : GUISingleItemList
{
    public Label nameLabel, fightingLabel, lvLabel, unlockLvLabel;

    /// <summary>Shows the pet. The other one only stands behind it.</summary>
    public ModelView petParent;
    public SceneObject petParent1;
    public SceneObject lockSp;
    public GUISingleSprite skillIcon, petDownBattleBtn;
    public GUISingleButton setTeamBtn;

    public string? serverId;
    public long skillId;
    public PetInfo? info;
    public PetSkillNode? skillnode;
    public bool isLock;

    private SceneObject filled;

    /// <summary>
    /// Places count from 1. With an unlock level of 20, level 19 is refused and level 20 is enough;
    /// a place without a table row asks for level 0.
    /// </summary>
    internal static bool IsOpen(int place) =>
        playerData.GetInstance().selfData.level >= (Tables.Row<PetPositionUnlockNode>(place)?.unlockLevel ?? 0);

    public void Show(PetInfo info, int id)
    {
        this.info = info;
        isLock = !IsOpen(id);
        // A lock outweighs a pet: one assigned to a place that isn't open is not drawn.
        var isEmpty = isLock || info.serverId.Length == 0;
        // Null for a locked or empty place, which keeps OnSetTeamBtnClick from sending a request.
        serverId = isEmpty ? null : info.serverId;
        lockSp.Active = isLock;
        // Place 1 is the leader's, so only the other filled places offer to make their pet the
        // leader.
        setTeamBtn.Object.Active = !isEmpty && id != 1;
        filled.Active = !isEmpty;
        unlockLvLabel.Object.Active = isLock;
        if (isEmpty)
        {
            // Clears the model of whoever sat here before. The level text is also set for an open,
            // empty place, but its label stays hidden there.
            petParent.Model = "";
            unlockLvLabel.Text = FerrowUtil.WithLevel(PetLook.Words("CW_SZ_009"),
                Tables.Row<PetPositionUnlockNode>(id)?.unlockLevel ?? 0);
            return;
        }

        nameLabel.Text = Label.Escape(info.Name);
        nameLabel.Colour = FerrowUtil.GetRGBAColorByGrade(info.Grade, 0);
        fightingLabel.Text = $"{PetLook.Words("CW_SZ_003")}{FerrowUtil.Amount(info.fightScore)}";
        lvLabel.Text = $"{PetLook.Words("CW_SZ_004")}{info.lv}";
        // Only the first skill is shown. Without one the ID is 0, and the icon is hidden when the
        // table has no row for the ID.
        skillId = info.skills?.FirstOrDefault() ?? 0;
        skillnode = Tables.Row<PetSkillNode>(skillId);
        skillIcon.Object.Active = skillnode != null;
        PetLook.ShowSkill(skillIcon, skillId);
        // The path takes two lookups, from the pet to its model ID and from there to the path. A
        // missing pet row falls back to ID 0, a missing model row to an empty path.
        petParent.Model = Tables.Row<ModelNode>(info.Node?.model_id ?? 0)?.respath ?? "";
    }

    public void PetDownBattleBtn()
    {
        // A blank pet or none at all sends nothing.
        if (info is { isPerch: true })
            PetLook.Send.SendDown(info.serverId);
    }

    public void OnSetTeamBtnClick()
    {
        if (string.IsNullOrEmpty(serverId))
            GameDebug.LogError("记录的宠物服务器ID错误", DebugLevel.Exception);
        else
            PetLook.Send.SendSetTeamLeader(serverId);
    }

    public void skillIconDes(SceneObject go, bool state)
    {
        if (state)
            Control.ShowGUI(UIPanelID.PetSkillDes, [info?.Node?.petSkill ?? 0, go.LocalPosition, 0, info]);
    }

    protected override void InitItem()
    {
        filled = Object.Find("Filled")!;
        setTeamBtn.onClick = OnSetTeamBtnClick;
        petDownBattleBtn.onClick = PetDownBattleBtn;
        skillIcon.onPress = skillIconDes;
        setTeamBtn.text = PetLook.Words("CW_SZ_006");
    }
}
