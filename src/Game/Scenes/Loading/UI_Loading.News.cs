using Harbour.Engine;

namespace Harbour.Game;

// On the way home from a fight the player reads of the level that it has brought: what the hero learns in the next fight, else
// what opens.
public sealed partial class UI_Loading
{
    public SceneObject news;
    public Label newsLevel, newsName, newsOpens;
    public Sprite newsIcon;

    private void ShowNews()
    {
        news.Active = Global.isDungeonsUpgrade;
        if (!Global.isDungeonsUpgrade)
            return;
        Global.isDungeonsUpgrade = false;
        newsLevel.Text = $"{playerData.GetInstance().selfData.level}";
        AudioController.Instance.PlayUISound("level-up", false, true);
        var words = ShowUpgradeEffectPanel.Instance.Tell();
        if (GearFinds.Team.FirstOrDefault() is { } hero && SkillLesson.Ahead(hero) is var (skill, grows))
        {
            newsIcon.Atlas = ResourceManager.Instance.GetUIAtlas(skill.skill_atlas);
            (newsIcon.SpriteName, newsName.Text, newsOpens.Text) =
                (skill.skill_icon ?? "", skill.skill_name ?? "", TI18N.GetLang(grows ? "SkillGrows" : "SkillNew"));
            return;
        }

        newsIcon.Object.Active = newsName.Object.Active = newsOpens.Object.Active = words != null;
        if (words is { } told)
            (newsIcon.SpriteName, newsName.Text, newsOpens.Text) = told;
    }
}
