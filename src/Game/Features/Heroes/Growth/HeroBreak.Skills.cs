/*
 * Keeps the rows of passive skills and the one window that explains a skill. FindSkills looks up
 * the parts at Init, and each rebuild of the page calls ShowSkills, which hands every row in use
 * its hero, index and skill id. Both forms of OnTipClick fill the window through FillTip, but only
 * the shorter one opens and places it.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// The passive skills below the stars, and the window that tells about one.
public sealed partial class HeroBreak
{
    /// <summary>
    /// Local units for each row: the row at index 3 puts the window at y = -120.
    /// </summary>
    private const float TipStep = -40;

    /// <summary>The rows, made once.</summary>
    private readonly List<LittleSkill> skilllist = [];

    private GUISingleMultList SkillMultList;
    private SceneObject skillTipPanel, mask, lockIcon;
    private Label Tipskillname, Skilltype, Locktype, Des, Des1;
    private Sprite IconSp;

    /// <summary>Tells about a skill in a window beside its row.</summary>
    public void OnTipClick(HeroPassiveAttrNode skill, HeroPassiveAttrlevelNode? level, HeroPassiveData hero, int index,
        string levelText, bool isOpen)
    {
        // The mask comes and goes with the window, since a tap on it is what closes both.
        skillTipPanel.Active = mask.Active = true;
        skillTipPanel.LocalPosition = new(0, index * TipStep, 0);
        FillTip(skill, level, levelText, isOpen);
        FerrowUtil.SetLabelConfig(Tipskillname, 120015);
    }

    /// <summary>Brings an open window up to date.</summary>
    public void OnTipClick(HeroPassiveAttrNode skill, HeroPassiveAttrlevelNode? level, HeroPassiveData hero, int index,
        string levelText, bool isOpen,
        bool isRaised)
    {
        // A closed window stays closed and isn't filled; the next opening does that anyway.
        if (skillTipPanel.Active)
            FillTip(skill, level, levelText, isOpen);
    }

    public void HideTipPanel() => mask.Active = skillTipPanel.Active = false;

    private void FindSkills()
    {
        var panel = Object.Find("NewPanel")!;
        SkillMultList = panel.Find<GUISingleMultList>("SendList/MultList");
        panel.Find<Label>("SkillDes").Text = FerrowUtil.GetLanguageConfigValue("UI_YX_sx_001");
        skillTipPanel = panel.Find("skillTip")!;
        mask = panel.Find("mask")!;
        mask.GetComponent<GUISingleButton>()!.onClick = HideTipPanel;
        lockIcon = skillTipPanel.Find("lockIcon")!;
        IconSp = skillTipPanel.Find<Sprite>("IconSp");
        (Tipskillname, Skilltype, Locktype) = (TipLabel("SkillName"), TipLabel("Skilltype"), TipLabel("Locktype"));
        (Des, Des1) = (TipLabel("Des"), TipLabel("Des1"));
    }

    private Label TipLabel(string name) => skillTipPanel.Find<Label>(name);

    private void ShowSkills(HeroData hero, HeroPbData row)
    {
        var skills = row.passiveAttr?.value ?? [];
        // The first hero with skills settles how many rows are made. As long as there are none,
        // the next call tries again.
        if (skilllist.Count == 0 && skills.Count > 0)
        {
            SkillMultList.InSize(skills.Count, 1);
            skilllist.AddRange((SkillMultList.ItemList() ?? []).Select(static made => made.GetComponent<LittleSkill>()!));
        }

        foreach (var (i, skill) in skilllist.Index())
        {
            // With four rows and three skills, the row at index 3 is hidden and skipped, as
            // skills[3] doesn't exist.
            skill.Object.Active = i < skills.Count;
            if (i >= skills.Count)
                continue;
            skill.herodata = new HeroPassiveData { HeroId = hero.id, heronode = row };
            skill.index = i;
            skill.passiveIndex = skills[i];
            // Comes after the fields are set, so that the row refreshes for this hero and not for
            // the one before.
            skill.Refresh();
        }
    }

    private void FillTip(HeroPassiveAttrNode skill, HeroPassiveAttrlevelNode? level, string levelText, bool isOpen)
    {
        Tipskillname.Text = skill.passiveAttr_name;
        Skilltype.Text = TI18N.GetLang(102280);
        Des.Text = skill.description;
        IconSp.SpriteName = skill.passiveAttr_icon;
        IconSp.Grey = !isOpen;
        lockIcon.Active = !isOpen;
        Locktype.Text = isOpen ? TI18N.GetLang(100425) + levelText : TI18N.GetLang(102281);
        // The percentage shows only for an open skill; for a locked one the text is set but stays
        // hidden.
        Des1.Object.Active = isOpen;
        Des1.Text = skill.attrname + Text(LittleSkill.PercentOf(level)) + "%";
    }
}
