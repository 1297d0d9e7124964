using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One hero of a team that fights by itself: face, grade, stars, level and health.</summary>
public sealed class TeamIcon : Component
{
    public Sprite boder, icon;
    public Grid starGrid;
    public Label lvl;
    public Slider hpSlider;

    /// <summary>Marks whom everybody is to strike.</summary>
    public SceneObject wanted;

    /// <summary>Marks who is about to cast their greatest skill.</summary>
    public SceneObject windsUp;

    public void AssignedInfo(CharacterState cs)
    {
        if (cs.CharData is not HeroData hero)
            return;
        Object.Active = true;
        boder.SpriteName = ItemData.GetFrameByGradeType(hero.grade);
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), hero.heroSkin?.iconName ?? "");
        lvl.Text = hero.lvl.ToString(CultureInfo.InvariantCulture);
        foreach (var (i, star) in starGrid.Object.Children.Index())
            star.Active = i < hero.star;
        starGrid.LayOut();
        hpSlider.Value = 1;
    }

    public void SetWanted(bool isWanted) => wanted.Active = isWanted;

    public void SetWindsUp(bool isWindingUp) => windsUp.Active = isWindingUp;

    public void RefreshHPBar(CharacterState mCs) => hpSlider.Value = mCs.hpPercent;
}
