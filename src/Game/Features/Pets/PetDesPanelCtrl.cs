/*
 * Fills one page about a pet from either of two sources: a pet the player owns (PetInfo) or a kind
 * of pet from the tables (PetNode). SetUI stores the parameters; Init then wires the buttons,
 * starts the opening tween and picks InitClintUI or InitSeverDataUI by petEnumAttribute. Both draw
 * through ShowHead and ShowAttributes, stage the model, and set mainSkill, which the press handler
 * reads later. Leafing changes info and runs InitClintUI again. One tween serves both opening and
 * closing, and isAreadyShow tells OnAniamaFinish which of the two has ended.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who is described: one of the player's pets, or a kind of pet.</summary>
public enum PetEnumAttribute { None = 0, FromSever = 1, FromClint = 2 }

/// <summary>Everything about one pet: talents, attributes, skills. In the book the player can leaf on.</summary>
public sealed class PetDesPanelCtrl : GUIBase
{
    public GUISingleLabel titleLabel, hpTip, wuGongTip, moGongTip, wuFangTip, moFangTip, attributeTitle, skillTitle, talentTitle,
    petFightScore,
        hpValue, wuGongValue, moGongValue, wuFangValue, moFangValue, hp1Value, wuGong1Value, moGong1Value, wuFang1Value,
            moFang1Value;
    public GUISingleSprite nameSprite, hpVlaueSp, wuGongVlaueSp, moGongVlaueSp, wuFangVlaueSp, moFangVlaueSp, mainSkillIcon,
        skill1Icon,
        skill2Icon, skill3Icon, skill4Icon, skill1Fram, skill2Fram, skill3Fram, skill4Fram;
    public GUISingleLabel skillName, skillDes, skillCd;
    public GUISingleButton closeBtn, leftBtn, rightBtn;

    /// <summary>What the skill under the finger does.</summary>
    public SceneObject skillObj;

    /// <summary>
    /// Only FromClint takes the book path; with any other value, None included, the page is drawn
    /// from severInfo.
    /// </summary>
    public PetEnumAttribute petEnumAttribute;
    public PetInfo? severInfo;
    public PetNode? info;

    /// <summary>The kinds to leaf through, and the place of the one that is shown.</summary>
    public List<PetNode> petInfos = [];
    public int mIndex;
    public long mainSkill;

    /// <summary>The panel has opened and may close.</summary>
    public bool isAreadyShow;
    public ModelDataType modelDataType = ModelDataType.PetDetailsTip;

    private GrowTween petDesPaneltwScale;
    private SpinWithMouse dragSprite;
    /// <summary>
    /// Stays true once a model has been staged, so OnDoDestroy clears the showcase only if this
    /// page put something there.
    /// </summary>
    private bool hasModel;

    /// <summary>
    /// The place in this array is also the place in passivitySkills, so the order of the pairs
    /// decides which icon shows and explains which skill.
    /// </summary>
    private (GUISingleSprite Icon, GUISingleSprite Frame)[] Skills =>
        [(skill1Icon, skill1Fram), (skill2Icon, skill2Fram), (skill3Icon, skill3Fram), (skill4Icon, skill4Fram)];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetDesPanel;

    public void ChangePet() => InitClintUI();

    public void LeftBtnOnClick() => Leaf(-1);

    public void RightBtnOnClick() => Leaf(1);

    public void HandleSkillClick(long skill)
    {
        // ShowTip has already made skillObj active when it calls this, so a missing skill must
        // hide it again; otherwise the box would stay open without a skill to describe.
        if (skill == 0)
        {
            Control.Tip(PetLook.Words("CW_SX_032"));
            skillObj.Active = false;
            return;
        }

        PetSkillDes.Describe(skill, skillName, skillDes, skillCd);
    }

    /// <summary>
    /// The call stands left of || so that it runs for each pet leafed to. With the operands
    /// swapped, a true hasModel would skip it and the first model would stay. A later failure does
    /// not reset the flag.
    /// </summary>
    public void HandlePetModel(long model) =>
        hasModel = PetLook.ShowOnStage(model, PosType.OnlyShowModel, modelDataType, dragSprite) || hasModel;

    public void OncloseBtnClick() => petDesPaneltwScale.PlayReverse();

    /// <summary>
    /// Runs at the end of both directions of the tween. The first finish, after PlayForward, only
    /// sets the flag; the next one, after PlayReverse, finds it set and hides the page.
    /// </summary>
    public void OnAniamaFinish()
    {
        if (isAreadyShow)
            Control.HideGUI(GetUIKey());
        isAreadyShow = true;
    }

    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void OnLoad()
    {
        base.OnLoad();
        petDesPaneltwScale = GetComponent<GrowTween>()!;
        dragSprite = Object.Find<SpinWithMouse>("DragSprite");
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Expects the source, then a PetInfo or PetNode, then the list to leaf through. Each is
        // taken by a type test, so the second value fills only the field of its own type, and a
        // missing or mismatched one leaves its field as it was.
        petEnumAttribute = uiParams?.ElementAtOrDefault(0) as PetEnumAttribute? ?? petEnumAttribute;
        severInfo = uiParams?.ElementAtOrDefault(1) as PetInfo ?? severInfo;
        info = uiParams?.ElementAtOrDefault(1) as PetNode ?? info;
        petInfos = uiParams?.ElementAtOrDefault(2) as List<PetNode> ?? petInfos;
    }

    protected override void Init()
    {
        foreach (var (label, key) in ((GUISingleLabel, string)[])
        [
            (titleLabel, "CW_TJ_001"), (talentTitle, "CW_TJ_007"), (hpTip, "CW_TJ_008"), (wuGongTip, "CW_TJ_009"),
            (moGongTip, "CW_TJ_010"), (wuFangTip, "CW_TJ_011"), (moFangTip, "CW_TJ_012"), (attributeTitle, "CW_TJ_013"),
            (skillTitle, "CW_TJ_019"),
        ])
            label.text = PetLook.Words(key);
        closeBtn.onClick = OncloseBtnClick;
        leftBtn.onClick = LeftBtnOnClick;
        rightBtn.onClick = RightBtnOnClick;
        mainSkillIcon.onPress = (_, isDown) => ShowTip(mainSkill, isDown);
        // Each round has its own place, so each handler keeps its own number. The skill is looked
        // up at the press; with no severInfo or too few skills the id is 0, which HandleSkillClick
        // answers with a tip.
        foreach (var (place, (icon, _)) in Skills.Index())
            icon.onPress = (_, isDown) => ShowTip(severInfo?.passivitySkills.ElementAtOrDefault(place)?.Id ?? 0, isDown);
        petDesPaneltwScale.Finished = OnAniamaFinish;
        petDesPaneltwScale.PlayForward();
        var isBook = petEnumAttribute == PetEnumAttribute.FromClint;
        leftBtn.Object.Active = rightBtn.Object.Active = isBook;
        if (isBook)
            InitClintUI();
        else
            InitSeverDataUI();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        if (hasModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
    }

    private void ShowTip(long skill, bool isDown)
    {
        skillObj.Active = isDown;
        if (isDown)
            HandleSkillClick(skill);
    }

    private void Leaf(int by)
    {
        if (info == null || petInfos.Count == 0)
            return;
        // The page is opened with a chosen kind but no index, so its place is looked up by id. If
        // the list lacks it, leafing goes on from the former mIndex.
        if (petInfos.FindIndex(row => row.id == info.id) is >= 0 and var place)
            mIndex = place;
        // Adding Count keeps the sum from going negative, since % keeps the sign: with 5 kinds,
        // left from 0 gives (0 - 1 + 5) % 5 = 4, and right from 4 gives (4 + 1 + 5) % 5 = 0.
        mIndex = (mIndex + by + petInfos.Count) % petInfos.Count;
        info = petInfos[mIndex];
        InitClintUI();
    }

    /// <summary>A kind of pet at its best, as it hatches.</summary>
    private void InitClintUI()
    {
        if (info is not { } row)
            return;
        ShowHead(row.name, row.grade, row.HandbookPetAbility);
        // Talent and limit are the same number here, so both sides of the slash read alike. The
        // division by 1000 is of whole numbers and drops the rest: a base of 100 with a limit of
        // 2500 gives 100 + 2 = 102.
        ShowAttributes(
        [
            (row.hpGrowthRateLimit, row.hpGrowthRateLimit, row.hpBase + row.hpGrowthRateLimit / 1000, 0),
            (row.attackGrowthRateLimit, row.attackGrowthRateLimit, row.attackBase + row.attackGrowthRateLimit / 1000, 0),
            (row.magicGrowthRateLimit, row.magicGrowthRateLimit, row.magicBase + row.magicGrowthRateLimit / 1000, 0),
            (row.armorGrowthRateLimit, row.armorGrowthRateLimit, row.armorBase + row.armorGrowthRateLimit / 1000, 0),
            (row.magic_resistGrowthRateLimit, row.magic_resistGrowthRateLimit,
                row.magic_resistBase + row.magic_resistGrowthRateLimit / 1000, 0),
        ]);
        mainSkill = row.petSkill;
        PetLook.ShowSkill(mainSkillIcon, mainSkill);
        foreach (var (icon, frame) in Skills)
        {
            icon.Object.Active = false;
            frame.spriteName = "hui";
        }

        HandlePetModel(row.model_id);
    }

    private void InitSeverDataUI()
    {
        if (severInfo is not { } pet)
            return;
        ShowHead(pet.Name, pet.Grade, pet.fightScore);
        ShowAttributes(pet.Attributes);
        mainSkill = pet.skills?.FirstOrDefault() ?? 0;
        PetLook.ShowSkill(mainSkillIcon, mainSkill);
        foreach (var (place, (icon, frame)) in Skills.Index())
        {
            var skill = pet.passivitySkills.ElementAtOrDefault(place);
            icon.Object.Active = skill != null;
            if (skill != null)
                PetLook.ShowSkill(icon, frame, skill);
        }

        // Without a table row there is no model id, so the numbers are shown and the showcase is
        // left as it is.
        if (pet.Node is { } row)
            HandlePetModel(row.model_id);
    }

    private void ShowHead(string name, int grade, int power)
    {
        nameSprite.text = Label.Escape(name);
        nameSprite.Label!.Colour = FerrowUtil.GetRGBAColorByGrade(grade, 0);
        petFightScore.text = $"{PetLook.Words("CW_TJ_006")}{FerrowUtil.Amount(power)}";
    }

    private void ShowAttributes((int Talent, int Limit, int Base, int Trained)[] attributes)
    {
        (GUISingleSprite, GUISingleLabel, GUISingleLabel)[] parts =
        [
            (hpVlaueSp, hpValue, hp1Value), (wuGongVlaueSp, wuGongValue, wuGong1Value),
            (moGongVlaueSp, moGongValue, moGong1Value), (wuFangVlaueSp, wuFangValue, wuFang1Value),
            (moFangVlaueSp, moFangValue, moFang1Value),
        ];
        // Zip pairs by position and stops at the shorter side, so the attributes must come as hp,
        // attack, magic, armor, magic resist. A different order would put numbers beside the wrong
        // bars without any error.
        foreach (var (attribute, (bar, talent, value)) in attributes.Zip(parts))
        {
            bar.fillAmount = PetInfo.Share(attribute.Talent, attribute.Limit);
            talent.text = $"{FerrowUtil.Amount(attribute.Talent)}/{FerrowUtil.Amount(attribute.Limit)}";
            value.text = PetInfo.Written(attribute.Base, attribute.Trained);
        }
    }
}
