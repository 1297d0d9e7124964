/*
 * Fills one panel with a skill's name, level, text, wait, kind and tags. SetUI looks the skill up
 * from the parameters the panel is opened with, while a held battle button passes its values
 * straight to SetData. Both ways end in SetData, which finds the labels itself before it writes,
 * so neither caller has to prepare anything.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells what a skill does, as long as its icon is held.</summary>
public sealed class SkillDesPanel : GUIBase
{
    private const int Seconds = 100533;

    private Label skillName, skillLv, skillDes, skillCd, skillTag, skillType;
    private Sprite? skillTypedi;
    private SceneObject? mask;

    public override UIPanelID GetUIKey() => UIPanelID.SkillDescribePanel;

    /// <param name="lv">0 when nobody has told a level: then none is shown.</param>
    public void SetData(string? name, int lv, string? des, string cooling, int skilltype, string skilltag)
    {
        FindParts();
        skillName.Text = name ?? "";
        skillLv.Text = lv > 0 ? FerrowUtil.LevelText(lv) : "";
        skillDes.Text = des ?? "";
        skillCd.Text = $"CD: {cooling}{TI18N.GetLang(Seconds)}";
        // The number picks colour, text id and background together: 2 gives "[597ae6]", text
        // 102492 and "fashudi". Any other number than 1 to 3 gives kind 0, and the label and its
        // background stay untouched.
        var (colour, kind, back) = skilltype switch
        {
            1 => ("[c24c4c]", 102491, "wulidi"),
            2 => ("[597ae6]", 102492, "fashudi"),
            3 => ("[FFFFFFFF]", 102493, "wulidi"),
            _ => ("", 0, ""),
        };
        if (kind != 0)
        {
            skillType.Text = colour + TI18N.GetLang(kind);
            if (skillTypedi != null)
                skillTypedi.SpriteName = back;
        }

        skillTag.Object.Active = skilltag.Length > 0;
        skillTag.Text = "[44d090]" + skilltag;
    }

    /// <summary>A hero's skill by its place, or any skill by its id.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // The types must match exactly: a hero id boxed as int fails here, and the branch below
        // reads it as a skill id.
        if (uiParams is [long hero, int index, bool isOwn])
        {
            // A hero who isn't owned, or isn't found among the owned, is built anew from the id.
            // An index past the last skill writes nothing.
            var shown = (isOwn ? playerData.GetInstance().GetHeroDataByID(hero) : null) ?? new HeroData(hero);
            if (HeroAttributeData.Instance.GetSkillIconName(shown).ElementAtOrDefault(index) is { } skill)
                SetData(skill.skillName, skill.level, skill.des, Text(skill.cooling), skill.skilltype, GameLibrary.CheckBuffTags(skill.skillId, null));
        }
        else if (uiParams is [{ } id, ..])
        {
            // Going through text lets the id come as int, long or string.
            var skill = FerrowUtil.StringToLong(Convert.ToString(id, CultureInfo.InvariantCulture));
            if (Tables.Row<SkillNode>(skill) is { } row)
                SetData(row.skill_name, 0, row.des, Text(row.cooling), row.types, GameLibrary.CheckBuffTags(0, row));
            SetDepthToTop();
        }
    }

    private static string Text(float number) => NumberText.Of(number);

    private void FindParts()
    {
        // The first label stands for all: once it is found, later calls search nothing and the
        // click is bound only once.
        if (skillName != null)
            return;
        skillName = Object.Find<Label>("SkillName");
        skillLv = Object.Find<Label>("SkillLevel");
        skillDes = Object.Find<Label>("SkillDes");
        skillCd = Object.Find<Label>("SkillCd");
        skillTag = Object.Find<Label>("SkillTag");
        skillType = Object.Find<Label>("SkillType");
        skillTypedi = Object.Find("SkillType/di").Alive()?.GetComponent<Sprite>();
        mask = Object.Find("mask");
        if (mask != null)
            Notices.Of(mask).Click = _ => Control.HideGUI(GetUIKey());
    }
}
