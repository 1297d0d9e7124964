using Harbour.Engine;

namespace Harbour.Game;

// On the way home from a fight the player reads of the level that it has brought, and what opens with it.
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
        var opened = ShowUpgradeEffectPanel.Instance.FindUntold();
        newsIcon.Object.Active = newsName.Object.Active = newsOpens.Object.Active = opened != null;
        if (opened is not null)
        {
            (newsIcon.SpriteName, newsName.Text, newsOpens.Text) = (opened.icon_name, "[84CE67]" + opened.remark, opened.system_des);
            ShowUpgradeEffectPanel.Instance.NoteTold(opened);
        }

        AudioController.Instance.PlayUISound("level-up", false, true);
    }
}
