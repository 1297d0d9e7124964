/*
 * Shows one row of a passive skill and asks the server to raise it. herodata and passiveIndex must
 * be set before Refresh, which reads the level from the selected hero's skillPassiveArrtDic.
 * UpSkill only sends the request; the reply reaches the listening rows through OnRaised, and a row
 * whose skill matches stores the level, refreshes and plays the gain. InitItem subscribes to that
 * reply and OnDestroyed ends the subscription.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of a hero's passive skills: its level and what the next one costs, or the stars that open it.</summary>
public sealed class LittleSkill : GUISingleItemList
{
    /// <summary>
    /// Skill and level share one key: skill 12 at level 7 is row 12007. A level of 1000 or more
    /// would run into the rows of the next skill.
    /// </summary>
    private const int LevelsOfSkill = 1000;
    private const float GainSeconds = 2;

    public HeroPassiveData? herodata;

    /// <summary>The skill's number.</summary>
    public int passiveIndex;

    private readonly List<SceneObject> gains = [];
    private Sprite IconSp;
    private Label SkillName, Level, CostNum, SkillType;
    private GUISingleButton Add, iconK;
    private SceneObject Unlock, Locl, UpEff, effpatrical;
    private HeroPassiveAttrNode? HeroPassiveAttrnode;
    private HeroPassiveAttrlevelNode? HeroPassiveAttrlevelnode;
    private bool isOpen;

    /// <summary>
    /// Falls back to 1 when no hero is selected or the skill has no entry yet.
    /// </summary>
    private int LevelNow => Global.selectHero?.skillPassiveArrtDic.GetValueOrDefault(passiveIndex, 1) ?? 1;

    /// <summary>What a skill gives at a level, in percent.</summary>
    public static double PercentOf(HeroPassiveAttrlevelNode? level) =>
        Math.Round((level?.passiveAttr_Attributes?.ElementAtOrDefault(1) ?? 0) * 100, 2);

    public void Refresh()
    {
        if (herodata?.heronode is not { } row || Global.selectHero is not { } hero
            || Tables.Row<HeroPassiveAttrNode>(passiveIndex) is not { } skill)
            return;
        // Kept for showEff and OnIconClick, which do nothing with the tip until a Refresh has got
        // this far.
        HeroPassiveAttrnode = skill;
        SkillName.Text = skill.passiveAttr_name;
        IconSp.SpriteName = skill.passiveAttr_icon;
        // The row's position in the list picks the stars needed. A missing entry counts as 0,
        // which leaves the skill open.
        var stars = row.passiveAttrUnlockStar?.value.ElementAtOrDefault(index) ?? 0;
        // A hero not yet owned is judged by the stars it starts with. Its skill can look open, but
        // level and cost stay hidden.
        isOpen = (hero.isHas ? hero.star : row.initStar) >= stars;
        Unlock.Active = Level.Object.Active = isOpen && hero.isHas;
        Locl.Active = IconSp.Grey = !isOpen;
        if (!isOpen)
        {
            SkillType.Text = TI18N.GetLang(102279).Replace("[N]", Text(stars), StringComparison.Ordinal);
            FerrowUtil.SetLabelConfig(SkillType, 102279);
            return;
        }

        hero.skillPassiveArrtDic.TryAdd(passiveIndex, 1);
        Level.Text = Text(LevelNow);
        HeroPassiveAttrlevelnode = LevelRow(LevelNow);
        // The second element is the amount to pay; 0 is shown if the level has no such entry.
        CostNum.Text = FerrowUtil.Amount(HeroPassiveAttrlevelnode?.upgradeExpend?.ElementAtOrDefault(1) ?? 0);
        // True while the skill is below the hero's level, the same bound that UpSkill checks.
        ChangeColorGray.Instance.ChangeUIToGray(Add.Object, LevelNow < hero.lvl);
    }

    /// <summary>
    /// A skill can't pass its hero: with the hero at level 20, a skill at 19 sends the request and
    /// one at 20 gets the tip. Nothing changes here, as the new level comes with the reply.
    /// </summary>
    public void UpSkill()
    {
        if (herodata == null || LevelNow >= Global.selectHero?.lvl)
        {
            Control.Tip(102290);
            return;
        }

        MessageController.Instance.Send(MessageID.common_up_hero_passive_attr_req,
            new JsonMap { ["heroId"] = (int)herodata.HeroId, ["passiveAttrId"] = passiveIndex }, C2SMessageType.ActiveWait);
    }

    /// <summary>What was gained floats up from the row.</summary>
    public void showEff()
    {
        // Compares the present level with the one below, so the new level must be stored already.
        // Shares of 0.05 and 0.035 give 5 - 3.5, shown as +1.5%.
        var gain = PercentOf(LevelRow(LevelNow)) - PercentOf(LevelRow(LevelNow - 1));
        // Clears the copies of an earlier rise, so that indexes 0 and 1 below mean the new ones.
        RemoveGains();
        gains.AddRange([UpEff.Copy(), effpatrical.Copy()]);
        FerrowUtil.SetParent(gains[0], Object);
        FerrowUtil.SetParent(gains[1], IconSp.Object);
        // Rounded again, since subtracting two doubles can leave a long tail of digits.
        gains[0].GetComponent<Label>()!.Text = $"{HeroPassiveAttrnode?.attrname}+{Text(Math.Round(gain, 2))}%";
        CallLater(RemoveGains, GainSeconds);
        if (HeroPassiveAttrnode is { } skill && herodata != null)
            HeroBreak.Instance.Alive()?.OnTipClick(skill, HeroPassiveAttrlevelnode, herodata, index, Level.Text, isOpen, true);
    }

    protected override void InitItem()
    {
        IconSp = Part<Sprite>("IconSp");
        (SkillName, Level) = (Part<Label>("SkillName"), Part<Label>("Level"));
        (CostNum, SkillType) = (Part<Label>("Unlock/CostSp/CostNum"), Part<Label>("Locl/SkillType"));
        (Add, iconK) = (Part<GUISingleButton>("Unlock/Add"), Part<GUISingleButton>("iconK"));
        (Unlock, Locl, UpEff) = (Object.Find("Unlock")!, Object.Find("Locl")!, Object.Find("upEff")!);
        effpatrical = Object.Find("IconSp/UI_QiangHua_01")!;
        Add.onClick = UpSkill;
        iconK.onClick = OnIconClick;
        MessageMediator.AddListener<CCompoundHandle.CompoundMsg>(MessageMediatType.common_up_hero_passive_attr_ret, OnRaised);
    }

    /// <summary>
    /// Without this the mediator would go on calling a row that is gone.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MessageMediator.RemoveListener<CCompoundHandle.CompoundMsg>(MessageMediatType.common_up_hero_passive_attr_ret, OnRaised);
    }

    private static string Text<T>(T number) where T : IFormattable => number.ToString(null, CultureInfo.InvariantCulture);

    private T Part<T>(string path) where T : Component => Object.Find<T>(path);

    private HeroPassiveAttrlevelNode? LevelRow(int level) =>
        Tables.Row<HeroPassiveAttrlevelNode>(passiveIndex * LevelsOfSkill + level);

    private void OnIconClick()
    {
        if (HeroPassiveAttrnode is { } skill && herodata != null)
            HeroBreak.Instance.Alive()?.OnTipClick(skill, HeroPassiveAttrlevelnode, herodata, index, Level.Text, isOpen);
    }

    private void OnRaised(CCompoundHandle.CompoundMsg msg)
    {
        var packet = msg.packet;
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) is not 0 and var fault)
        {
            // All rows hear of it, one speaks.
            if (index == 0)
                ServerErrorCode.ShowServerErrorTip(fault);
            return;
        }

        var skill = AscertainUtil.TryGetInt(packet.data, "passiveAttrId", 0);
        if (herodata == null || skill != passiveIndex || Global.selectHero is not { } hero)
            return;
        // Stored before the two calls below, which both read it through LevelNow.
        hero.skillPassiveArrtDic[skill] = AscertainUtil.TryGetInt(packet.data, "level", 0);
        Refresh();
        showEff();
    }

    private void RemoveGains()
    {
        foreach (var gain in gains.Where(static gain => gain != null))
            gain.Destroy();
        gains.Clear();
    }
}
