/*
 * Swaps one of a pet's passive skills for a skill item out of the bag. SetUI stores the old skill
 * and the pet, then ShowHandler builds one row per item and lets CanLearn decide which rows react,
 * so SetUI has to come first. A row's click reaches OnSkillClick, which opens the comparison;
 * OnChangeClick asks for confirmation, Learn sends the request, and ReceiveData closes the panel
 * when the answer arrives. UIPetHaveSkillCtrl works by itself and fills a grid from the list it is
 * handed.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of a pet's skills goes, another one out of the bag comes: both side by side.</summary>
public sealed class UIPetChangeSkill : GUIBase
{
    /// <summary>
    /// Pause between starting the reversed tweens and hiding the panel; if it were shorter than the
    /// tweens, their end would be cut off.
    /// </summary>
    private const float CloseSeconds = 0.2f;

    public GUISingleLabel leftSkillName, leftSkillDes, leftSkillCd, rightSkillName, rightSkillDes, rightSkillCd,
        defaultDes, title;
    public GUISingleButton rightChangeSkill;
    public GUISingleSprite mask;
    public Picture? leftBg, rightBg;

    /// <summary>The comparison.</summary>
    public SceneObject skillDes;

    public ItemData? slectOldSkillData, slectNewSkillData;
    public PetInfo? petInfo;

    /// <summary>What else the pet knows.</summary>
    public List<ItemData> skillData = [];
    /// <summary>
    /// The rows now in the grid. This panel makes and destroys them, so a row added to the grid
    /// without being recorded here would still be there at the next showing.
    /// </summary>
    public List<ChangeSkillItem> _goList = [];

    private Grid grid;
    private ScrollView scroll;
    private SceneObject template;

    protected override uint[] HearsOf => [MessageID.pets_equipment_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetChangeSkill;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID != MessageID.pets_equipment_ret)
            return;
        Control.Tip(PetLook.Words("CW_SX_031"));
        // The comparison has to go first, because Close would otherwise just fold it away and
        // leave the panel open.
        skillDes.Active = false;
        Close();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        scroll = Object.Find<ScrollView>("Scroll View");
        grid = Object.Find<Grid>("Scroll View/Grid");
        template = Object.Find("Prefab/ChangeSkillItem")!;
    }

    protected override void Init()
    {
        (defaultDes.text, title.text) = (PetLook.Words("CW_TH_003"), PetLook.Words("CW_TH_002"));
        rightChangeSkill.text = PetLook.Words("CW_TH_001");
        mask.onClick = Close;
        rightChangeSkill.onClick = OnChangeClick;
        skillDes.Active = false;
        defaultDes.Object.Active = true;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        slectOldSkillData = new ItemData(FerrowUtil.StringToInt($"{uiParams?.ElementAtOrDefault(0)}"));
        petInfo = uiParams?.ElementAtOrDefault(1) as PetInfo ?? petInfo;
        // Leaving out the skill to be replaced keeps its own passivity_type from blocking the
        // exchange: a pet with types 1 and 2 that gives up type 1 may learn another of type 1, but
        // none of type 2.
        skillData = petInfo?.passivitySkills.FindAll(skill => skill.Id != slectOldSkillData.Id) ?? [];
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        foreach (var row in _goList)
            row.Object.Destroy();
        _goList.Clear();
        foreach (var (place, skill) in PetLook.Goods.GetItemListByItmeType(ItemType.PetSkill)
            .OrderByDescending(static skill => skill.Node.grade).Index())
        {
            var row = template.Copy(grid.Object);
            // Rows are named 0, 1, 2 by falling grade; the sort is stable, so skills of equal
            // grade keep the order in which the bag gave them.
            row.Name = $"{place}";
            var view = row.GetComponent<ChangeSkillItem>()!;
            view.InitData(skill, CanLearn(skill), OnSkillClick);
            row.Active = true;
            _goList.Add(view);
        }

        grid.LayOut();
        scroll.ResetPosition();
    }

    /// <summary>Two of a kind don't go together.</summary>
    private bool CanLearn(ItemData skill) => skill.Id != slectOldSkillData?.Id
        && !skillData.Exists(known => known.Node.passivity_type == skill.Node.passivity_type);

    private void OnSkillClick(ItemData skill)
    {
        // Stays set after the comparison is hidden, since Learn reads it when the confirmation
        // comes.
        slectNewSkillData = skill;
        skillDes.Active = true;
        defaultDes.Object.Active = false;
        Describe(slectOldSkillData, leftSkillName, leftSkillDes, leftSkillCd);
        Describe(skill, rightSkillName, rightSkillDes, rightSkillCd);
    }

    private static void Describe(ItemData? skill, GUISingleLabel name, GUISingleLabel text, GUISingleLabel kind)
    {
        if (skill == null)
            return;
        name.text = PetLook.Goods.JointEquipNameColour(skill.Node.name, (GradeType)skill.Node.grade);
        (text.text, kind.text) = (skill.Node.describe ?? "", PetLook.Words("CW_TH_009"));
    }

    private void OnChangeClick()
    {
        // The calculator ignores its argument and yields the old skill's id, so GetItemName names
        // the skill that will be lost.
        var text = new StringEnricher { calculator = _ => slectOldSkillData?.Id ?? 0 };
        text.RegisterFunction("GetItemName", (Func<double, string>)(static id => ServerErrorCode.GetItemName((long)id)));
        HintBox.Instance.InitUI(text.EnrichString(PetLook.Words("CW_TH_006")), Learn, null, "确认", "取消");
        skillDes.Active = false;
        defaultDes.Object.Active = true;
    }

    private void Learn()
    {
        // Runs on confirmation. It sends ids and changes nothing on the pet here; the panel waits
        // for pets_equipment_ret.
        if (petInfo == null || slectNewSkillData == null || slectOldSkillData == null)
            return;
        MessageController.Instance.Send(MessageID.pets_equipment_req, new JsonMap
        {
            ["petInstanceId"] = petInfo.serverId, ["oldSkillId"] = slectOldSkillData.Id, ["newSkillId"] = slectNewSkillData.Id,
        }, C2SMessageType.ActiveWait);
    }

    /// <summary>First the comparison goes, then the panel.</summary>
    private void Close()
    {
        if (skillDes.Active)
        {
            skillDes.Active = false;
            defaultDes.Object.Active = true;
            return;
        }

        foreach (var tween in Object.GetComponents<Tween>())
            tween.PlayReverse();
        // Runs once after the pause, so the panel stays visible while its tweens play back.
        Tick.AddCallback(() => Control.HideGUI(GetUIKey()), CloseSeconds, 1);
    }
}

/// <summary>A skill out of the bag. Those that can't be learned are dark.</summary>
public sealed class ChangeSkillItem : GUISingleItemList
{
    public GUISingleSprite? icon, fram;
    public GUISingleLabel? count;
    public ItemData? data;
    public bool canClick;
    public Action<ItemData>? iconClick;

    public void InitData(ItemData data, bool canClick, Action<ItemData> iconClick)
    {
        (this.data, this.canClick, this.iconClick) = (data, canClick, iconClick);
        GetComponent<UIPetResolvePreviewItem>().Alive()?.InitData(data);
        if (Object.Find("Icon")?.GetComponent<Sprite>() is { } picture)
            picture.Colour = canClick ? Colour.White : Colour.Black;
    }

    protected override void OnComponentClick()
    {
        // A dark row swallows the click, so OnSkillClick gets just those skills that CanLearn
        // allowed when the row was built.
        if (canClick && data != null)
            iconClick?.Invoke(data);
    }
}

/// <summary>Things in a list, to look at: the skills that pets left behind.</summary>
public sealed class UIPetHaveSkillCtrl : GUIBase
{
    private const string Cell = "Prefab/UIPanel/iconPrefab";

    public GUISingleButton closeBtn;
    public Grid grid;

    public override UIPanelID GetUIKey() => UIPanelID.UIPetHaveSkill;

    protected override void OnLoad()
    {
        base.OnLoad();
        closeBtn.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // An empty list passes and gives an empty grid; a missing list, one of another type or a
        // missing prefab makes the panel log and hide itself.
        if (uiParams?.ElementAtOrDefault(0) is not List<ItemData> items
            || ResourceManager.Instance.LoadPrefab(Cell) is not { } template)
        {
            GameDebug.Log("数据不能为空", DebugLevel.None);
            Control.HideGUI(GetUIKey());
            return;
        }

        foreach (var item in items)
            FerrowUtil.CreateIconItem(grid, template, item, SovereignWelfareTipPosType.None, false);
        grid.LayOutLater();
    }
}
