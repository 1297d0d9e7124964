using Harbour.Engine;

namespace Harbour.Game;

// On the way home from a fight the player reads of the level that it has brought, and what that or the next one opens.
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
        var words = ShowUpgradeEffectPanel.Instance.Tell();
        newsIcon.Object.Active = newsName.Object.Active = newsOpens.Object.Active = words != null;
        if (words is { } told)
            (newsIcon.SpriteName, newsName.Text, newsOpens.Text) = told;
        AudioController.Instance.PlayUISound("level-up", false, true);
    }
}
