using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero of the player to choose for a long road, with the health they have left.</summary>
public sealed class UIEpeditionHeroIcon : EmbattleListItem
{
    public Slider hpSlider;
    public Sprite dead;

    /// <summary>As a part of all; heroes who haven't fought yet have all.</summary>
    public static float HealthOf(HeroData hero) =>
        hero.currentExpeditionHp < 0 || hero.finalAttrs[(int)AttrType.hp] <= 0 ? 1
        : hero.currentExpeditionHp / hero.finalAttrs[(int)AttrType.hp];

    public override void RefreshItemUI(HeroData hero)
    {
        base.RefreshItemUI(hero);
        hpSlider.Value = HealthOf(hero);
        dead.Object.Active = hero.currentExpeditionHp == 0;
    }
}

/// <summary>A hero of an opponent, with the health left from earlier fights.</summary>
public sealed class UIEpeditionEnemyHeroIcon : Component
{
    private const string Nobody = "bai", Star = "xing", FadedStar = "xing-hui";

    public Sprite dead, boder, icon;
    public SceneObject starGrid;
    public Label lvl;
    public Slider hpSlider;

    public void AssignedInfo(HeroData? hero)
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[icon.Object, lvl.Object, starGrid, hpSlider.Object])
            part.Active = hero != null;
        dead.Object.Active = hero is { currentExpeditionHp: 0 };
        boder.SpriteName = hero == null ? Nobody : ItemData.GetFrameByGradeType(hero.grade);
        if (hero == null)
            return;
        var stands = hero.currentExpeditionHp != 0;
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), hero.heroSkin?.iconName ?? "");
        icon.SetEnabled(stands);
        lvl.Text = FerrowUtil.Amount(hero.lvl);
        foreach (var (i, star) in starGrid.Children.Index())
        {
            star.Active = i < hero.star;
            star.GetComponent<Sprite>()!.SpriteName = stands ? Star : FadedStar;
        }

        starGrid.GetComponent<Layout>()?.LayOutLater();
        hpSlider.Value = UIEpeditionHeroIcon.HealthOf(hero);
    }
}
